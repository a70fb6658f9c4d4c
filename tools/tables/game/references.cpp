// Rows that other rows, scripts or the game's code count on.
#include <algorithm>
#include <cstdio>

#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/script/script_data.h"
#include "game/data/item_effect_data.h"
#include "game/data/talk_data.h"
#include "game/state/scripts/custom_formula.h"
#include "library/types/text.h"
#include "tools/tables/game/numbers.h"

namespace pack {

namespace {

using framework::Contents;
using framework::ContentsType;
using framework::DataTable;
using game::CustomFormula;
using ScriptPointer = std::shared_ptr<framework::ScriptData>;

// From `second_base` on, a number means a row of a second table.
struct Target {
    // Only the pointer is kept, so the name must outlive the target. Literals do, and so does the
    // file name inside a table's format.
    const char* file = nullptr;
    const char* second_file = nullptr;
    // With a base of 1000, as for conditionTarget in quest.txt, 999 is row 999 of chips.txt and
    // 1003 is row 3 of charas.txt.
    int second_base = 0;
};

constexpr Target CHIPS{"chips.txt"}, PEOPLE{"charas.txt"}, ITEMS{"items.txt"}, JOBS{"jobs.txt"},
    MONSTERS{"monsters.txt"};
constexpr Target ITEM_OR_CHIP{"items.txt", "chips.txt", CustomFormula::MODEL_BASE};

// Each column and the table its numbers point into. A position is given where just one number of a
// list is a reference: battleEnemies has 0, so "4,2&7,1" has 4 and 7 looked up and leaves 2 and 1
// alone.
constexpr struct {
    const char *file, *column;
    Target target;
    int position = EVERY_NUMBER;
} REFERENCES[] = {
    {"charas.txt", "firstJob", JOBS},
    {"charas.txt", "travellerItems", ITEMS, 1},
    {"chips.txt", "buildCategory", {"build_categories.txt"}},
    {"chips.txt", "ground", CHIPS},
    {"combinations.txt", "facilities", CHIPS},
    {"combinations.txt", "aroundFacility", CHIPS},
    {"competitions.txt", "prizeItems", ITEMS, 0},
    {"competitions.txt", "participants", PEOPLE},
    {"competitions.txt", "resultEvent", {"events.txt"}},
    {"competitions.txt", "organizer", PEOPLE},
    {"gyoji.txt", "effectType", {"gyoji_effect.txt"}},
    {"item_effect.txt", "@id", ITEMS},
    {"items.txt", "category", {"category.txt"}},
    {"items.txt", "areas", {"areas.txt"}},
    {"jobs.txt", "workshops", CHIPS},
    {"jobs.txt", "changeTermJob", JOBS},
    {"jobs.txt", "termsResidentsJobs", JOBS},
    {"jobs.txt", "termsResidentsBuilds", CHIPS},
    {"monsters.txt", "attackBullet", {"bullets.txt"}},
    {"quest.txt", "battleEnemies", MONSTERS, 0},
    {"quest.txt", "battleBoss", MONSTERS},
    {"quest.txt", "battleTarget", CHIPS},
    {"quest.txt", "conditionTarget", {"chips.txt", "charas.txt", 1000}},
    {"quest.txt", "rewardItem", ITEM_OR_CHIP},
    {"quest.txt", "firstClient", PEOPLE},
    {"specialty_towns.txt", "combination", CHIPS},
    {"talk.txt", "chara", {"charas.txt", "monsters.txt", 10000}},
    {"talk.txt", "next", {"talk.txt"}},
    {"vehicles.txt", "build", CHIPS},
    {"vehicles.txt", "job", JOBS},
};

// Looks in the loaded tables, not in the sources, so they must be filled before. A file that no
// table has ends in the same error as a missing row.
void ExpectRow(const Target& target, int id, const Place& place) {
    // The target passed on has no second file, so this calls itself once at most.
    if (target.second_file && id >= target.second_base)
        return ExpectRow({target.second_file}, id - target.second_base, place);
    for (const DataTable* const table : framework::DataManager::GetTables()) {
        if (table->GetFormat().File == target.file && table->Find(id)) return;
    }
    throw SourceError(place, std::string(target.file) + " has no row " + std::to_string(id));
}

// The table of which an argument is a row; its file is null when it is none.
Target GetArgumentTarget(const Contents& use, std::size_t index) {
    const bool call = use.Type == ContentsType::Call;
    // The calls named here have their targets fixed in the code. For GIFT the first argument is an
    // item or a chip and the third a person; the others are not held against a table.
    if (call && use.Value == CustomFormula::GIFT) return index == 0 ? ITEM_OR_CHIP : index == 2 ? PEOPLE : Target{};
    if (call && index == 0) {
        if (use.Value == CustomFormula::ITEM) return ITEM_OR_CHIP;
        if (use.Value == CustomFormula::BUILD) return CHIPS;
        if (use.Value == CustomFormula::EMIGRATION || use.Value == CustomFormula::ARRIVE) return PEOPLE;
    }
    // Other uses are looked up in the formats of the properties, which list separate arguments for
    // a call and for reading a value.
    const auto& formats = CustomFormula::instance().GetPropertyFormats();
    const auto& format = *std::ranges::find(formats, use.Value, &framework::PropertyFormat::Id);
    const auto& kinds = call ? format.CallArgs : format.GetArgs;
    // An argument without a described kind, or whose kind has no table, gives a target with a null
    // file, which CheckFormula passes over.
    if (!kinds || index >= kinds->size() || !(*kinds)[index].method_) return {};
    return {(*kinds)[index].method_->GetFormat().File.c_str()};
}

// Goes through the arguments of each use, and through the arguments inside those first, so a call
// nested in another is checked too.
void CheckFormula(const framework::FormulaData& formula, const Place& place) {
    for (const Contents& use : formula.GetContents()) {
        for (std::size_t i = 0; use.Arguments && i < use.Arguments->size(); ++i) {
            const framework::FormulaData& argument = (*use.Arguments)[i];
            CheckFormula(argument, place);
            const auto parts = argument.GetContents();
            // Just an argument that is a single integer can be looked up. A sum or a call in its
            // place is skipped, though the uses inside it have been checked by the line above.
            if (parts.size() != 1 || parts[0].Type != ContentsType::Integer) continue;  // only known when it runs
            const Target target = GetArgumentTarget(use, i);
            if (target.file) ExpectRow(target, static_cast<int>(parts[0].Value), place);
        }
    }
}

// Finds the script columns by the type of their fields, so a new one is covered without an entry
// in a list.
void CheckScripts(const GameSources& sources, const DataTable& table) {
    for (const framework::DataField& field : table.GetFormat().Members.fields) {
        if (field.type != &framework::FIELD_TYPE<ScriptPointer>) continue;
        // A field is named after its column with an underscore added; the sources know the column
        // without it.
        const std::string_view column = field.name.substr(0, field.name.size() - 1);
        for (framework::IBaseData* const row : table.GetRows()) {
            // The rows of a table may have gaps, which are null here.
            const ScriptPointer script = row ? *static_cast<ScriptPointer*>(field.place(*row)) : nullptr;
            if (framework::ScriptData::CheckEmpty(script)) continue;
            // The index of a code serves as the line within the cell. Where the cell has fewer
            // lines, Find falls back on the line of the row.
            for (std::size_t line = 0; line < script->Codes.size(); ++line) {
                const auto& formula = script->Codes[line].formula_;
                if (formula) CheckFormula(*formula, sources.Find(table.GetFormat().File, row->id_, column, line));
            }
        }
    }
}

void CheckItemEffects(const GameSources& sources) {
    for (const game::ItemEffectData* const row : game::ItemEffectData::data()) {
        const Place place = sources.Find("item_effect.txt", row->id_, "effect");
        // The first number of each entry is a chip: in "3&1,2@5&1,2" these are 3 and 5.
        // ForEachNumber splits at "&" and "," alone, so this column is read from the loaded rows
        // instead.
        for (const game::IntTable& entry : row->effect_) ExpectRow(CHIPS, entry.at(0).at(0), place);
    }
}

// The talk window keeps its arguments for the first speaker alone.
void CheckLaterTurns(const GameSources& sources) {
    for (const game::TalkData* const talk : game::TalkData::data()) {
        // A talk with -1 has no further turn.
        if (talk->next_ == -1) continue;
        // The row must exist. CheckReferences has already looked up the "next" column of talk.txt
        // when it comes here.
        for (const std::string& page : game::TalkData::Get(talk->next_).text_) {
            if (page.find("<0>") == page.npos && page.find("<1>") == page.npos && page.find("<2>") == page.npos)
                continue;
            throw SourceError(sources.Find("talk.txt", talk->next_, "text"),
                              "a turn that follows another has no arguments");
        }
    }
}

}  // namespace

// Reads the headers as plain text, line by line. A line that begins with "class", the name of a
// row class and " :" sets the table, and the constants below it are looked up there until another
// such line.
void CheckRowsOfTheCode(const GameSources& sources) {
    for (const auto& [path, text] : sources.Texts()) {
        if (!path.ends_with(".h")) continue;
        const DataTable* table = nullptr;  // of the class that is being declared
        Place place{path};
        for (const std::string& line : library::SplitAll(text, "\n")) {
            ++place.line;
            for (const DataTable* const known : framework::DataManager::GetTables()) {
                if (line.starts_with("class " + std::string(known->GetFormat().Members.row_class) + " :"))
                    table = known;
            }
            // The blank before ID_ keeps the end of a longer name from matching. Moving on by one
            // after each match lets a line hold several constants.
            for (std::size_t at = 0; table && (at = line.find(" ID_", at)) != line.npos; ++at) {
                int id = 0;
                const bool is_count = line.compare(at, 8, " ID_END ") == 0;
                // The name is matched but not stored, so a result of 1 means that the number was
                // read: " ID_HERO = 12" gives 12. A mention without "= number" is skipped, and so
                // is ID_END, which is a count and no row.
                if (is_count || std::sscanf(line.c_str() + at, " ID_%*[A-Z0-9_] = %d", &id) != 1) continue;
                ExpectRow({table->GetFormat().File.c_str()}, id, place);
            }
        }
    }
}

void CheckReferences(const GameSources& sources) {
    // The cells come first, since CheckLaterTurns below follows numbers that are checked here.
    for (const auto& reference : REFERENCES) {
        ForEachNumber(sources, reference.file, reference.column, reference.position,
                      [&](int id, const Place& place) { ExpectRow(reference.target, id, place); });
    }
    for (const DataTable* const table : framework::DataManager::GetTables()) CheckScripts(sources, *table);
    CheckItemEffects(sources);
    CheckLaterTurns(sources);
}

}  // namespace pack
