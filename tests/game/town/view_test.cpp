// Where the view goes in a town.
#include "framework/world/world_component.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using library::PointF;

// Checks the camera by its position in the world and takes no pictures.
class ViewTest : public GameTest {
protected:
    ViewTest() {
        NewGame();
        Frames(12);
        CloseScreens();
    }
    static framework::Camera& Camera() { return App().World().Camera; }
};

TEST_F(ViewTest, OnlyTheBorderStopsADrag) {
    constexpr float NEAR = 50;
    for (const int32_t zoom : {100, 200}) {
        Camera().SetZoom(zoom);
        Frames();
        const library::RectangleF& border = App().World().GetBorder();
        // Both are positions of the view's upper left corner. `last` is the border's far corner
        // less the size of the view, which depends on the zoom and so is worked out anew for each
        // one.
        const PointF first(border.left, border.top);
        const PointF last(border.right - static_cast<float>(Camera().GetGameWidth()),
                          border.bottom - static_cast<float>(Camera().GetGameHeight()));
        // Starts 50 short of the corner and drags 900 by 490, so the border has to stop the view
        // exactly there.
        Camera().SetPosition(first + PointF(NEAR, NEAR));
        Do("drag 200 150 1100 640 4");
        EXPECT_EQ(Camera().Position(), first) << zoom;
        Camera().SetPosition(last - PointF(NEAR, NEAR));
        Do("drag 1100 640 200 150 4");
        EXPECT_EQ(Camera().Position(), last) << zoom;
    }
}

TEST_F(ViewTest, StaysWhereANewcomerWasShown) {
    Human& newcomer = *App().SearchHuman(*App().GetResidentsList().front());
    newcomer.Position = Map().GetCellCenter(22, 41);
    // Measured to the fixed cell and not to the newcomer, who may have walked on.
    const auto get_distance = [&] { return (Camera().Center() - PointF(Map().GetCellCenter(22, 41))).Length(); };
    Play().ArriveMode(newcomer);
    EXPECT_TRUE(TickUntil([&] { return Play().state_ == GameForm::STATE_MAIN; }, 60));
    Ticks(200);
    EXPECT_LT(get_distance(), 30);
    screens::ShowWalker(newcomer);
    Ticks(200);
    // Unlike the arrival, ShowWalker keeps the view on the person, still so after 200 ticks.
    EXPECT_EQ(Play().GetFollowedHuman(), &newcomer);
}

}  // namespace
}  // namespace game
