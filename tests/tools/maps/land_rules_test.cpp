/*
 * Compiles a small town map as it stands and then once for each planted mistake, and checks that
 * the land rules answer with the place and the reason. Each case swaps one piece of the correct
 * text for a wrong one, so a complaint can be traced to that change. Lines are counted within the
 * text, from its first line.
 */
#include <gmock/gmock.h>

#include "library/types/text.h"
#include "tools/maps/map_compiler.h"

namespace pack {
namespace {

// The first row of the grid is line 16.
constexpr char LAND[] = R"(setting 40x20
model 1 ROAD open
model 3 GROUND open
model 4 WASTE open
model 6 HUT
model 9 WALL
model 90 GATE 3x1
map land.mab land
    legend = ROAD
    legend . GROUND
    legend , WASTE
    legend h HUT GROUND
    legend W WALL
    legend G GATE ROAD
    grid
    ,,,,,,,,,,,,,
    ,,,,,,,,,,,,,
    ,,,,,,,,,,,,,
    ,,,,,,,,,,,,,
    ,,,,WWWWWW,,,
    ,,,,W....W,,,
    ,,,,W.h..W,,,
    ,,,,W..=.W,,,
    ,,,,W.==.W,,,
    ,,,,WWGGGW,,,
    ,,,,,,,=,,,,,
    ,,,,,,,==,,,,
    ,,,,,,,===,,,
)";

TEST(LandRules, NameWhatTheGameWouldStumbleOver) {
    // Shows that the unspoiled text passes; otherwise a message below could come from LAND itself.
    EXPECT_NO_THROW(CompileMaps({{"a", LAND}}));
    const struct {
        const char *right, *wrong, *message;
    } cases[] = {
        {"W.h..W", "..h..W", "a:22: column 5: the wall has a gap"},
        {"W.h..W", "W....W", "a:8: the first residents need a hut"},
        {",,,,W....W", ",h,,W....W", "a:21: column 2: a hut stands outside"},
        {"WWWWWW", "WWGGGW", "a:20: column 7: a gate stands in the wall's last"},
        {"WWGGGW,,,\n    ,,,,,,,=", "WWWWWW,,,\n    ,,,,,,,,", "a:8: the wall needs a gate"},
        {",,,,,,,=,,,,,", ",,,,,.,=,,,,,", "a:26: column 6: the game takes the wall away"},
        {",,,,,,,===", ",,,,,,,,==", "a:28: column 8: a road must lead"},
        {"W.==.W", "W.=..W", "a:24: column 8: a road must lead"},
        {"    ,,,,,,,===,,,\n", "", "a:8: the 3 rows behind the town"},
        {"    ,,,,W....W,,,\n", "", "a:8: the 3 rows of the town"},
        {"grid\n    ,,,,,,,,,,,,,", "grid", "a:8: the 4 rows before the town"},
    };
    for (const auto& mistake : cases) {
        EXPECT_THAT(
            [&] {
                CompileMaps({{"a", library::ReplaceAll(LAND, mistake.right, mistake.wrong)}});
            },
            testing::ThrowsMessage<SourceError>(testing::HasSubstr(mistake.message)));
    }
}

}  // namespace
}  // namespace pack
