// The tables' numbers of sprite sets, pictures and frames, held against the lists of the packages.
#include <algorithm>

#include "tools/packer/package_list.h"
#include "tools/tables/game/numbers.h"

namespace pack {

namespace {

constexpr int FIRST_CLOTHES = 100;      // among the pictures of "body"
constexpr int FIRST_SEASON_SET = 1000;  // of a model's sprite sets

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

void ExpectListed(const std::vector<PackageList::Entry>& entries, int number, const std::string& what,
                  const Place& place) {
    if (std::ranges::find(entries, number, &PackageList::Entry::number) != entries.end()) return;
    throw SourceError(place, what + " " + std::to_string(number));
}

void CheckSets(const GameSources& sources) {
    const PackageList chips = ReadList(sources, "chip"), seasons = ReadList(sources, "season_chip");
    ForEachNumber(sources, "chips.txt", "seb", EVERY_NUMBER, [&](int set, const Place& place) {
        if (set < FIRST_SEASON_SET) ExpectListed(chips.sets, set, "chip has no sprite set", place);
        else ExpectListed(seasons.sets, set - FIRST_SEASON_SET, "season_chip has no sprite set", place);
    });
    const PackageList bullets = ReadList(sources, "bullet");
    ForEachNumber(sources, "bullets.txt", "image", EVERY_NUMBER, [&](int set, const Place& place) {
        ExpectListed(bullets.sets, set, "bullet has no sprite set", place);
    });
}

}  // namespace

void CheckPictures(const GameSources& sources) {
    CheckSets(sources);
    for (const auto& use : PICTURES) {
        const PackageList list = ReadList(sources, use.package);
        ForEachNumber(sources, use.file, use.column, EVERY_NUMBER, [&](int picture, const Place& place) {
            ExpectListed(list.images, use.base + picture, std::string(use.package) + " has no picture", place);
        });
    }
    for (const auto& use : FRAMES) {
        const PackageList list = ReadList(sources, use.package);
        const auto set = std::ranges::find(list.sets, use.set, &PackageList::Entry::name);
        ForEachNumber(sources, use.file, use.column, EVERY_NUMBER, [&](int frame, const Place& place) {
            if (set != list.sets.end() && std::ranges::binary_search(set->shown, frame)) return;
            throw SourceError(place,
                              std::string(use.set) + " of " + use.package + " has no frame " + std::to_string(frame));
        });
    }
}

}  // namespace pack
