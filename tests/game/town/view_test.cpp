// Where the view may go.
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"
#include "tests/support/view_trial.h"

namespace game {
namespace {

using library::Point;
using library::PointF;

framework::Camera& GetCamera() { return RunningGame::App().World().Camera; }

TEST(ViewTest, ShowsTheTownAndLittleSkyAtEveryCornerAndZoom) {
    constexpr int32_t PITCH = 8;  // cells
    constexpr library::Size WINDOWS[] = {{1280, 720}, {720, 1280}};
    for (const library::Size& window : WINDOWS) {
        RunningGame game({.width = window.Width, .height = window.Height});
        game.NewGame();
        for (const float opened : {0.f, 1.f}) {
            OpenLand(opened);
            for (const int32_t zoom : {50, 100, 200}) {
                GetCamera().SetZoom(zoom);
                for (const std::string& fault : FindBadViews(PITCH))
                    ADD_FAILURE() << fault << " at " << zoom << " % in a window " << window.Width << " wide, " << opened
                                  << " opened";
            }
        }
    }
}

class MovedView : public GameTest {
protected:
    MovedView() {
        NewGame();
        Frames(12);
        CloseScreens();
    }
};

TEST_F(MovedView, HandsKeysAndWalkersTakeItNoFartherIntoTheSky) {
    const float most = GetMostSky();
    for (const char* const way : {"640 200 640 640", "200 360 1100 360", "1100 360 200 360", "200 150 1100 640"}) {
        for (int32_t i = 0; i < 8; ++i) Do(std::string("drag ") + way + " 4");
        EXPECT_LT(MeasureSky(), most) << way;
        GetCamera().SetZoom(60);
        Frames(2);
        GetCamera().SetZoom(100);
        Frames(2);
        EXPECT_LT(MeasureSky(), most) << "after a look from afar";
    }
    Human& walker = *App().SearchHuman(*App().GetResidentsList().front());
    walker.Position = Map().GetCellCenter(22, 42);
    Play().Follow(&walker);
    Frames(12);
    EXPECT_LT(MeasureSky(), most);
}

TEST_F(MovedView, ReturnsToWhereThePlayerWasAfterSomebodyWasShown) {
    const Point home = Map().GetCellCenter(20, 18);
    GetCamera().SetCenter(PointF(home));
    Frames(3);
    const PointF before = GetCamera().Center();
    const auto get_distance = [&] { return (GetCamera().Center() - before).Length(); };
    Human& newcomer = *App().SearchHuman(*App().GetResidentsList().front());
    for (const auto show : {&GameForm::ArriveMode, &GameForm::ShowWalker}) {
        newcomer.Position = Map().GetCellCenter(22, 41);
        (Play().*show)(newcomer);
        Frames(15);
        EXPECT_GT(get_distance(), 100);
        TickUntil([&] { return get_distance() < 3; }, 130);
        EXPECT_EQ(Play().state_, GameForm::STATE_MAIN);
        EXPECT_LT(get_distance(), 3);
    }
    BuildNear(ChipModel::ID_CHAYA).AddTip(ItemData::Get(ItemData::ID_SPORTSDRINK), 1);
    CloseScreens();
    Play().ShowWalker(newcomer);
    Frames(15);
    EXPECT_LT(get_distance(), 3) << "he has been told to hurry to his first parcel";
}

}  // namespace
}  // namespace game
