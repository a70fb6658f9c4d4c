/*
 * Shows the kinds of balloons in sheets of up to 30 over an English town and searches the drawn
 * texts for Japanese characters.
 */
#include <algorithm>

#include "framework/world/balloon_object.h"
#include "framework/world/world_component.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

constexpr int32_t COLUMNS = 5, KINDS = 30, LENGTH = 12;  // of a sheet of balloons over the town

void ShowSheet(int32_t first) {
    framework::WorldComponent& world = RunningGame::App().World();
    for (int32_t kind = first; kind < std::min<int32_t>(first + KINDS, Fukidashi::END); ++kind) {
        const bool is_status = kind == Fukidashi::STATUS_UP || kind == Fukidashi::STATUS_UP2;
        const std::any arg = is_status ? std::any(Fukidashi::StatusGain{1, 3}) : std::any(12);
        // The eighth of a sheet has 7 before it: column 2 and row 1, so it stands at 210, 88 from
        // the camera.
        const library::Point place((kind - first) % COLUMNS * 75 + 60, (kind - first) / COLUMNS * 28 + 60);
        Fukidashi::Add(world, kind, LENGTH, 0, arg)->Position = world.Camera.Position() + place;
    }
}

TEST(Balloons, AllSpeakEnglish) {
    RunningGame game({.language = "en"});
    game.NewGame();
    for (int32_t first = 0; first < Fukidashi::END; first += KINDS) {
        ShowSheet(first);
        game.Frames(LENGTH / 2);
        game.Shot("balloons" + std::to_string(first));
        // An empty screen would pass the search below.
        EXPECT_GT(game.Texts().size(), 20u);
        for (const engine::DrawnText& drawn : game.Texts()) {
            // In UTF-8 kana start at 0xE3 and kanji run up to 0xE9. Bytes inside a character stay
            // below 0xC0, so none is taken for a start.
            const auto leads_kana_or_kanji = [](unsigned char byte) { return byte >= 0xE3 && byte <= 0xEF; };
            EXPECT_TRUE(std::ranges::none_of(drawn.text, leads_kana_or_kanji)) << drawn.text;
        }
        // Lets this sheet run out before the next one is laid over the same places.
        game.Frames(LENGTH);
    }
}

}  // namespace
}  // namespace game
