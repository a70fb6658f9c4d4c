// A new play with money to spare, in which a test puts up what it needs.
#pragma once

#include <stdexcept>

#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/building/placement.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {

// Base for tests that work on buildings and items. Put prepares the town, Visit and ReadOn bring a
// screen to the top past notices, and Agree answers the question that a choice raises.
class FacilityTest : public GameTest {
protected:
    using Keys = library::Keys;
    static constexpr int64_t FORTUNE = 100000;

    // The money is set after the new game has begun, so tests can compare with FORTUNE whatever
    // sum a game starts with.
    FacilityTest() {
        NewGame();
        S::Money = FORTUNE;
    }

    // Finished, on the first free land.
    static Building& Put(int32_t modelId) {
        const Placement placement{ChipModel::Get(modelId)};
        for (int32_t yi = 0; yi < Map().wallBottom_; ++yi) {
            for (int32_t xi = 0; xi < Map().wallRight_; ++xi) {
                // Allowed land is not enough: a place with a road or a building on it is passed
                // over too, so that putting something up does not replace anything.
                if (!IsPlaceFor(Map(), placement, {xi, yi}) || !IsBare(placement.model, {xi, yi})) continue;
                return library::Deref(Map().Build(modelId, xi, yi, true)->Building());
            }
        }
        throw std::runtime_error("the town is full");
    }

    // Past whatever the advisor has to say about it.
    void Visit(const screens::ScreenPtr& screen) {
        Open(screen);
        ReadOn(*screen);
    }
    void ReadOn(const SubForm& screen) {
        // Also stops when the play itself is on top, which means that the screen has closed. The
        // limit of 500 presses ends the loop if neither comes up.
        for (int32_t i = 0; i < 500 && Top() != &screen && !IsPlayOnTop(); ++i) Press(Keys::Select);
        Frames(5);
    }
    void Agree() {
        Frames(5);
        // A failure here leaves only this helper; the calling test goes on.
        ASSERT_EQ(TopName(), "TYPE_DIALOG");
        TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::YES);
    }

private:
    static bool IsBare(const ChipModel& model, const library::Location& anchor) {
        bool is_bare = true;
        Map().ForEachChip(GetFootprint(anchor, model.GetSize(0)), [&](const MapChip& chip) {
            is_bare = is_bare && !chip.Building() && !chip.Check(ChipModel::FLAG_ROAD);
        });
        return is_bare;
    }
};

}  // namespace game
