#include "tests/support/careless_hand.h"

#include <algorithm>
#include <array>
#include <functional>

#include "game/data/chip_model.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "framework/world/world_component.h"

namespace game {

void CarelessHand::Play(int32_t steps) {
    for (int32_t i = 0; i < steps && !game_.Host().host.quit_requested; ++i) {
        if (!S::Current() || !RunningGame::App().frmGame_) return;  // it has left the town
        if (RunningGame::IsPlayOnTop()) {
            if (RunningGame::Play().state_ == GameForm::STATE_MAIN && Draw(2) == 0) Begin();
            else if (Draw(20) == 0) RunningGame::Play().ChangeBack();
        }
        const bool is_about_to_quit = game_.Shows("ゲームを終了") || game_.Shows("終了すると最後の");
        game_.Do(is_about_to_quit ? "key escape" : ChooseStep());
    }
}

void CarelessHand::Begin() {
    GameForm& play = RunningGame::Play();
    const std::vector<Building*> buildings = RunningGame::Map().AllBuildings().Copy();
    Building* const building =
        buildings.empty() ? nullptr : buildings[static_cast<std::size_t>(Draw(std::ssize(buildings)))];
    if (building && Draw(4) > 0) RunningGame::App().World().SetCursor(building->GetCenter());
    const std::vector<ChipModel*> models = ChipModel::Select([](const ChipModel& m) { return m.IsBuildPossible(); });
    const std::array<std::function<void()>, 11> begun = {
        [&] { play.DestructMode(); },
        [&] { play.command_.replaceRangeMode_ = false, play.ReplaceMode(nullptr); },
        [&] { play.command_.replaceRangeMode_ = true, play.ReplaceMode(nullptr); },
        [&] { play.BuildMode(models[static_cast<std::size_t>(Draw(std::ssize(models)))], -1); },
        [&] { game_.Open(screens::MakeCombatTraining()); },
        [&] { game_.Open(screens::MakeQuestList()); },
        [&] { game_.Open(screens::MakeTownHall()); },
        [&] { game_.Open(screens::MakeUpgradeList()); },
        [&] {
            if (const auto items = screens::MakeItemList()) game_.Open(items);
        },
        [&] { game_.Open(screens::MakeResidentsList()); },
        [&] {
            if (building && building->Check(ChipModel::FLAG_SELECT)) play.SelectChip(*building->Mapchip());
        },
    };
    begun[static_cast<std::size_t>(Draw(begun.size()))]();
    game_.Frames(5);
}

std::string CarelessHand::ChooseStep() {
    constexpr std::array KEYS = {"return", "return", "return", "return", "return", "return", "space",
                                 "escape", "up",     "down",   "left",   "right",  "tab",    "lshift",
                                 "rshift", "1",      "2",      "3",      "c",      "r"};
    const auto point = [this] {
        const int32_t x = Draw(game_.Host().host.screen->Width());
        return std::to_string(x) + " " + std::to_string(Draw(game_.Host().host.screen->Height()));
    };
    switch (Draw(8)) {
    case 0: return "tap " + point();
    case 1: {
        const std::string from = point();
        return "drag " + from + " " + point() + " 4";
    }
    case 2: return "wait 10";
    case 3:
    case 4: return TapSomewhere();
    default: return "key " + std::string(KEYS[static_cast<std::size_t>(Draw(KEYS.size()))]);
    }
}

// On something that can be pressed.
std::string CarelessHand::TapSomewhere() {
    const bool on_keys = Draw(6) == 0;
    const library::SurfaceBase& surface = on_keys ? static_cast<library::SurfaceBase&>(GamePad::GetInstance())
                                                  : static_cast<library::SurfaceBase&>(GameView::GetInstance());
    const auto& areas = surface.GetComponents();
    if (areas.empty()) return "wait 1";
    const library::TouchComponent& area = *areas[static_cast<std::size_t>(Draw(std::ssize(areas)))];
    const auto [x, y] = surface.LocalTouchToScreen(area.x + area.width / 2, area.y + area.height / 2);
    return "tap " + std::to_string(std::max(x, 0)) + " " + std::to_string(std::max(y, 0));
}

}  // namespace game
