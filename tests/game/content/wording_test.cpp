// Slips that a rule can name: what one text had wrong, no other says again.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "tests/folders.h"

namespace game {
namespace {

// The second text is the right wording or just the reason. It is only printed, never put in place
// of the first.
struct Slip {
    const char *words, *better;
};

// Found anywhere in a line, even inside a longer word. The last begins with a real tab, so it
// matches a column that starts with "= ".
constexpr Slip SLIPS[] = {
    {"おみやげ", "お土産"},
    {"下さい", "ください"},
    {"先生さん", "one title is enough"},
    {"殿さん", "one title is enough"},
    {"様さん", "one title is enough"},
    {"\t= ", "a sum in English begins with its sign"},
};

TEST(Wording, NoTextRepeatsAKnownSlip) {
    int texts = 0;
    for (const char* const folder : {"content/texts", "content/tables"}) {
        for (const auto& file : std::filesystem::directory_iterator(tests::SourcePath(folder))) {
            std::ifstream lines(file.path());
            int number = 0;
            for (std::string line; std::getline(lines, line);) {
                // Counted before comment lines are skipped, so that a failure points at the true
                // line of the file.
                ++number;
                if (line.starts_with('#')) continue;
                ++texts;
                for (const auto& [words, better] : SLIPS) {
                    if (line.find(words) != line.npos)
                        ADD_FAILURE_AT(file.path().c_str(), number) << words << " in \"" << line << "\": " << better;
                }
            }
        }
    }
    // Without this, empty folders would pass unnoticed.
    EXPECT_GT(texts, 5000);
}

}  // namespace
}  // namespace game
