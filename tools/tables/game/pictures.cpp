// The tables' numbers of sprite sets, pictures and frames, held against the lists of the packages.
#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "tools/packer/package_list.h"
#include "tools/tables/game/numbers.h"

namespace pack {

namespace {

using game::ChipModel;
using game::MonsterData;

constexpr int FIRST_CLOTHES = 100;  // among the pictures of "body"

// Columns whose numbers are pictures of a package. The base is added before the lookup, so clothes
// 3 in jobs.txt must be picture 103 of "body", while backs 3 is picture 3 of the same package.
constexpr struct {
    const char *file, *column, *package;
    int base = 0;
} PICTURES[] = {
    {"charas.txt", "head", "head"},
    {"charas.txt", "cap", "cap"},
    {"charas.txt", "bodies", "body", FIRST_CLOTHES},
    {"charas.txt", "talk", "resident"},
    {"chips.txt", "gadget", "gadget"},
    {"jobs.txt", "clothes", "body", FIRST_CLOTHES},
    {"jobs.txt", "hats", "cap"},
    {"jobs.txt", "backs", "body"},
    {"monsters.txt", "image", "monster"},
};

// Columns whose numbers are frames of one named sprite set in a package.
constexpr struct {
    const char *file, *column, *package, *set;
} FRAMES[] = {
    {"areas.txt", "map", "area", "Bg"},
    {"build_categories.txt", "icon", "com", "Icon"},
    {"category.txt", "icon", "com", "Icon"},
    {"chips.txt", "icon", "com", "Icon"},
    {"competitions.txt", "background", "competition", "Wndbg"},
    {"cultures.txt", "icon", "com", "Icon"},
    {"gyoji.txt", "image", "gyoji", "Bg"},
    {"items.txt", "icon", "com", "Icon"},
    {"quest.txt", "icon", "game", "IconQuest"},
    {"vehicles.txt", "icon", "com", "Icon"},
};

PackageList ReadList(const GameSources& sources, const std::string& package) {
    return PackageList::Parse("content/pictures/" + package + "/list.txt", sources.GetPictureList(package));
}

// The text in `what` is the start of the message and the number completes it, as in "chip has no
// sprite set 12".
void ExpectListed(const std::vector<PackageList::Entry>& entries, int number, const std::string& what,
                  const Place& place) {
    if (std::ranges::find(entries, number, &PackageList::Entry::number) != entries.end()) return;
    throw SourceError(place, what + " " + std::to_string(number));
}

void CheckSets(const GameSources& sources) {
    const PackageList chips = ReadList(sources, "chip"), seasons = ReadList(sources, "season_chip");
    ForEachNumber(sources, "chips.txt", "seb", EVERY_NUMBER, [&](int set, const Place& place) {
        // One column covers two packages. Numbers below SEASONAL_SETS are sets of "chip"; from
        // there on the count starts again, so SEASONAL_SETS itself is set 0 of "season_chip".
        if (set < ChipModel::SEASONAL_SETS) ExpectListed(chips.sets, set, "chip has no sprite set", place);
        else ExpectListed(seasons.sets, set - ChipModel::SEASONAL_SETS, "season_chip has no sprite set", place);
    });
    const PackageList bullets = ReadList(sources, "bullet");
    ForEachNumber(sources, "bullets.txt", "image", EVERY_NUMBER, [&](int set, const Place& place) {
        ExpectListed(bullets.sets, set, "bullet has no sprite set", place);
    });
}

// A step of an attack that lacks an entry, or comes after the motion, would only be noticed in a raid.
void CheckAttackStep(const game::IntList& step, int32_t motion_length, const PackageList& effects, const Place& place) {
    // Indexed by the command, which is the third number of a step. The entries count the whole
    // step, the tick and the command included, so a blow with its 3 has nothing after the command.
    constexpr struct {
        const char* what;
        std::size_t entries;
        bool shows_set;
    } COMMANDS[] = {{"an effect", 7, true}, {"a blow", 3, false}, {"a recoil", 3, false}, {"a stroke", 9, true}};
    // A step of fewer than three numbers gets -1 and fails the next test. After that test step[0]
    // and step[2] can be read without asking for the size again.
    const int32_t command = step.size() > 2 ? step[2] : -1;
    if (command < 0 || command >= std::ssize(COMMANDS)) throw SourceError(place, "a step of an attack has no command");
    const auto& [what, entries, shows_set] = COMMANDS[command];
    // The inner parentheses make a std::string first, as two plain C strings cannot be added.
    if (step.size() < entries) throw SourceError(place, what + (" needs " + std::to_string(entries)) + " entries");
    if (shows_set) ExpectListed(effects.sets, step[3], "effect has no sprite set", place);
    // Ticks run from 0 to one less than the length: with a motion of 20, tick 19 passes and 20
    // does not. An attack whose length is -1 can have no steps at all, and the message then gives
    // its length as 0.
    if (step[0] < 0 || step[0] >= motion_length) {
        throw SourceError(place, what + (" at tick " + std::to_string(step[0])) + " is not within the motion's " +
                                     std::to_string(std::max(motion_length, 0)));
    }
}

void CheckAttacks(const GameSources& sources) {
    const PackageList effects = ReadList(sources, "effect");
    for (const MonsterData* const monster : MonsterData::data()) {
        // Found once for the whole monster, so an error names the start of its attackScript cell
        // and not the single step.
        const Place place = sources.Find("monsters.txt", monster->id_, "attackScript");
        for (int32_t attack = 0; attack < std::ssize(monster->attackScript_); ++attack) {
            const int32_t length = monster->GetAttackMotionLength(attack);
            bool strikes = length == -1;  // the plain swing does
            for (const game::IntList& step : monster->attackScript_[attack]) {
                CheckAttackStep(step, length, effects, place);
                // Reading step[2] relies on CheckAttackStep, which has just thrown for a step
                // without a command.
                strikes |= step[2] == MonsterData::CMDID_SHOT;
            }
            if (!strikes) throw SourceError(place, "an attack has a motion, but no blow");
        }
    }
}

}  // namespace

// The first mismatch throws and ends the whole check, so a run reports one fault at a time.
void CheckPictures(const GameSources& sources) {
    CheckSets(sources);
    CheckAttacks(sources);
    for (const auto& use : PICTURES) {
        const PackageList list = ReadList(sources, use.package);
        ForEachNumber(sources, use.file, use.column, EVERY_NUMBER, [&](int picture, const Place& place) {
            ExpectListed(list.images, use.base + picture, std::string(use.package) + " has no picture", place);
        });
    }
    for (const auto& use : FRAMES) {
        const PackageList list = ReadList(sources, use.package);
        // A package without the named set is no error by itself. It becomes one at the first
        // number in the column, which then has no frame to match.
        const auto set = std::ranges::find(list.sets, use.set, &PackageList::Entry::name);
        ForEachNumber(sources, use.file, use.column, EVERY_NUMBER, [&](int frame, const Place& place) {
            // The binary search needs the frames in `shown` to be in ascending order.
            if (set != list.sets.end() && std::ranges::binary_search(set->shown, frame)) return;
            throw SourceError(place,
                              std::string(use.set) + " of " + use.package + " has no frame " + std::to_string(frame));
        });
    }
}

}  // namespace pack
