// The real tables, each time with one mistake.
#include "tools/tables/game/table_checks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "engine/testing/test_host.h"
#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "game/data/tables.h"
#include "game/state/scripts/custom_formula.h"
#include "tests/folders.h"
#include "tools/tables/table_compiler.h"

namespace pack {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::ThrowsMessage;
using Texts = std::map<std::string, std::string>;

// The keys are paths relative to the source root, the form in which the mistakes name their files
// and the complaints repeat them.
Texts ReadSources() {
    Texts texts;
    for (const char* const folder : {"content/tables", "content/texts", "content/pictures", "game/data"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(tests::SourcePath(folder))) {
            const std::string path = file.path().lexically_relative(tests::SourcePath());
            // Headers count only below game/, where constants such as ID_NEWGAME are defined. From
            // the other folders only .txt files are taken.
            const bool is_header = path.starts_with("game/") && path.ends_with(".h");
            if (is_header || path.ends_with(".txt")) texts[path] = ReadText(file.path());
        }
    }
    return texts;
}

// Takes a copy, since GameSources consumes the texts. The tables are compiled before they are
// checked, and either step may refuse a mistake.
void Pack(Texts texts) {
    const GameSources sources(std::move(texts));
    CompileTables(sources.ToCompile());
    CheckGameTables(sources);
}

TEST(TableChecksTest, AMistakeIsRefusedWithItsFileAndLine) {
    const engine::TestHost host;
    framework::InitFramework();
    game::RegistTables();
    framework::ScriptEngine::SetFormulaEngine(game::CustomFormula::instance());
    const Texts sources = ReadSources();
    // The registrations above serve all runs below. The untouched sources must pass, or a refusal
    // would prove nothing about the planted mistake.
    ASSERT_NO_THROW(Pack(sources));

    // Numbers that are wrong today must be wrong tomorrow: the first free one is the next row's.
    const struct {
        // A message may show a number in another form: 1999 after [贈り物] is looked up as row 999.
        // It may also name another table, but the place remains that of the change: ID_NEWGAME is
        // blamed in the header, although the row is missing from events.txt.
        const char *file, *right, *wrong, *message;
    } mistakes[] = {
        {"content/tables/specialty_towns.txt", "11,34,8", "11,34,999999", "chips.txt has no row 999999"},
        {"content/tables/events.txt", "[会話]1000", "[会話]999999", "talk.txt has no row 999999"},
        {"content/tables/events.txt", "[贈り物]1089", "[贈り物]1999", "chips.txt has no row 999"},
        {"content/tables/events.txt", "イベント(HALL_BUILT)", "イベント(HALL_BILT)", "HALL_BILT"},
        {"content/tables/events.txt", "@1/5", "@1/13", "a date is"},
        {"game/data/event_data.h", "ID_NEWGAME = 100", "ID_NEWGAME = 999999", "events.txt has no row 999999"},
        {"content/tables/chips.txt", "\t1004\t", "\t1999\t", "season_chip has no sprite set 999"},
        {"content/tables/cultures.txt", "Food\t0\t0", "Food\t0\t9998", "Icon of com has no frame 9998"},
        {"content/tables/monsters.txt", "9,0,3,51,0,0,0,3,4&10,0,2", "9,0,3,51,0,0,0,3&10,0,2",
         "a stroke needs 9 entries"},
        {"content/tables/monsters.txt", "0,16,0,54,", "0,16,0,999,", "effect has no sprite set 999"},
        {"content/tables/monsters.txt", "17,0,3,51,0,0,0,2,4", "17,0,4,51,0,0,0,2,4", "has no command"},
        {"content/tables/monsters.txt", "2,4&18,0,1", "2,4&30,0,1", "is not within the motion's 30"},
        {"content/tables/talk.txt", "Settlers' plot</co> any", "Settlers' plot any", "has an open tag"},
        {"content/tables/talk.txt", "one gate,<br>one", "one gate, one", "wide, in a box of 172"},
        {"content/tables/talk.txt", "門が一つ。<br>夢", "門が一つ。夢", "wide, in a box of 172"},
        {"content/texts/data.txt", "体力\tVigour", "体力\tStamina", "is \"Vigour\" in content/tables/"},
    };
    for (const auto& mistake : mistakes) {
        Texts texts = sources;
        std::string& text = texts.at(mistake.file);
        // Only the first occurrence is changed, so the right text must be distinctive enough to
        // hit the intended row first.
        const std::size_t at = text.find(mistake.right);
        // Stops when a table no longer contains the text; otherwise replace would throw on npos
        // and hide the reason.
        ASSERT_NE(at, text.npos) << mistake.right;
        text.replace(at, std::string_view(mistake.right).size(), mistake.wrong);
        // The swap leaves everything before this position as it was, so the newlines there give
        // the line of the mistake, counted from 1. For a text on the first line that is 0 + 1.
        const auto line = std::ranges::count(std::string_view(text).substr(0, at), '\n') + 1;
        EXPECT_THAT([&] { Pack(texts); }, ThrowsMessage<std::runtime_error>(AllOf(
                                              HasSubstr(std::string(mistake.file) + ":" + std::to_string(line) + ": "),
                                              HasSubstr(mistake.message))));
    }
}

}  // namespace
}  // namespace pack
