// The camera under fingers and keys, on a screen of 240 × 320.
#include <gtest/gtest.h>

#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "tests/fixtures/village.h"
#include "tests/fixtures/world_stage.h"

namespace framework {
namespace {

using engine::TouchPhase;
using library::Canvas;
using library::Point;
using library::PointF;
using library::TouchEvent;
using Border = WorldComponent::Border;

// Drives a camera through simulated fingers, pinches, keys and a pad, and compares where it stands
// with positions worked out by hand. Input goes in through the stage, frames or ticks are run so
// that the world and its camera take it up, and then position, centre, zoom or cursor is read.
// Each test gets a fresh fixture whose camera starts at (0, 0) with zoom 100, so the middle of the
// screen is the world point (120, 160). The expected numbers below build on that start.
class View : public testing::Test {
protected:
    void SetBorder(float left, float top, float right, float bottom) {
        world.SetBorder(Border::Left, left);
        world.SetBorder(Border::Top, top);
        world.SetBorder(Border::Right, right);
        world.SetBorder(Border::Bottom, bottom);
    }
    // The camera hears of it in the frame after this.
    void Finger(TouchPhase phase, float x, float y) {
        stage.Touch(phase, x, y);
        stage.Frames();
    }
    // Hands the pinch straight to the camera instead of through the stage, so the new zoom can be
    // checked at once, with no frame in between.
    void Pinch(int32_t amount) {
        TouchEvent e;
        e.pinch = amount;
        camera.TouchCamera(TouchEvent::TYPE_PINCH, 0, e);
    }

    fixture::WorldStage stage;
    // Both references reach into the stage, so they must be declared after it: members are
    // initialised in the order of their declaration.
    WorldComponent& world = *stage.world;
    Camera& camera = world.Camera;
};

// The finger first makes one larger move so that the drag is under way, and only then is the world
// point beneath it noted. From there it creeps, and that point may drift from the finger by less
// than 1.5 world units.
TEST_F(View, ThePlaceUnderTheFingerStaysThereAtEveryZoom) {
    for (const int32_t zoom : {50, 75, 100, 130, 200}) {
        camera.SetZoom(zoom);
        Finger(TouchPhase::Began, 40, 60);
        Finger(TouchPhase::Moved, 50, 70);
        stage.Frames();
        const PointF held = world.GetWorldPosition(50, 70);
        for (int i = 1; i <= 40; ++i) {  // slowly
            // The division is one of integers, so y gains a pixel on each second step. After 40
            // steps the finger is at (90, 90), where it is lifted below.
            const auto x = static_cast<float>(50 + i), y = static_cast<float>(70 + i / 2);
            Finger(TouchPhase::Moved, x, y);
            stage.Frames();
            ASSERT_LT((world.GetWorldPosition(x, y) - held).Length(), 1.5f) << zoom << " % after " << i;
        }
        // The finger lies still for three frames before it leaves. Without them the speed of the
        // last steps could still be there at the release and be taken for a flick.
        stage.Frames(3);
        const PointF rested = camera.Position();
        Finger(TouchPhase::Ended, 90, 90);
        stage.Frames(10);
        EXPECT_EQ(camera.Position(), rested) << "a resting finger throws nothing";
        EXPECT_FALSE(camera.IsTouch());
    }
}

TEST_F(View, CoastsAfterAFlickUntilItIsCaught) {
    // The finger runs 30 pixels a frame, from 200 to 110. The frame run with the release is the
    // one in which the camera hears of the last move, hence the position of 90.
    const auto flick = [&] {
        Finger(TouchPhase::Began, 200, 100);
        for (const float x : {170.f, 140.f, 110.f}) Finger(TouchPhase::Moved, x, 100);
        Finger(TouchPhase::Ended, 110, 100);
        return camera.Position().X;
    };
    const float let_go = flick();
    EXPECT_EQ(let_go, 90);
    stage.Frames(20);
    // The coasting is a geometric series: 30 + 30 · 0.57 + 30 · 0.57² and so on comes to 30 /
    // 0.43, about 69.8. Changing the damping factor means changing 0.57 here.
    EXPECT_NEAR(camera.Position().X - let_go, 30 / (1 - 0.57), 2);

    flick();
    // A new finger that does not move must stop the coasting. One more frame lets the touch arrive
    // before the position is noted.
    Finger(TouchPhase::Began, 100, 100);
    stage.Frames();
    const PointF caught = camera.Position();
    stage.Frames(5);
    EXPECT_EQ(camera.Position(), caught);
}

TEST_F(View, ATremblingTapIsStillATap) {
    // With ClickEnable off the handler is still told of the click, and MoveToTouchEnable still
    // takes the camera there.
    camera.ClickEnable = false;
    camera.MoveToTouchEnable = true;
    std::vector<Point> clicks;
    camera.TouchEventHandler = [&](int32_t type, int32_t, const TouchEvent& e) {
        if (type == TouchEvent::TYPE_CLICK) clicks.emplace_back(e.x, e.y);
    };
    camera.SetPosition(1000, 500);
    Finger(TouchPhase::Began, 30, 40);
    // Two pixels are too few for a drag: the camera stays where it is, and the release counts as a
    // click at the last place of the finger.
    Finger(TouchPhase::Moved, 32, 40);
    Finger(TouchPhase::Ended, 32, 40);
    EXPECT_EQ(camera.Position(), PointF(1000, 500));
    stage.Frames();
    // Clicks are reported in world coordinates: 1000 + 32 and 500 + 40.
    EXPECT_EQ(clicks, std::vector{Point(1032, 540)});
    stage.Frames(8);
    EXPECT_EQ(camera.Center(), PointF(1032, 540));
    EXPECT_EQ(world.Cursor(), Point(1032, 540));
}

// A pinch that would carry the zoom past 100 stops there: 115 - 30 would be 85, and 80 + 25 would
// be 105, yet both give 100. On the way up the next two pinches of 20 are swallowed as well, and
// the 1 after them gets through.
TEST_F(View, APinchRestsAtTheSharpSizeAndKeepsTheMiddle) {
    // Noted before the first pinch, so the check in the loop covers the drift of the whole
    // sequence, down to 35 and up again.
    const PointF middle = camera.Center();
    Pinch(15);
    EXPECT_EQ(camera.Zoom(), 115);  // a new one does not rest
    Pinch(-30);
    EXPECT_EQ(camera.Zoom(), 100);
    Pinch(-20);
    EXPECT_EQ(camera.Zoom(), 80);
    for (const int32_t amount : {25, 20, 20}) {
        Pinch(amount);
        EXPECT_EQ(camera.Zoom(), 100);
    }
    Pinch(1);
    EXPECT_EQ(camera.Zoom(), 101);
    Pinch(-999);
    EXPECT_EQ(camera.Zoom(), 35);
    // The lower limit depends on the input device. It was 35 before; with touch it is 50, so a
    // pinch of 1 from 35 lands on 50 and not on 36.
    Canvas::GetInstance().SetCurrentInputDevice(Canvas::InputDevices::Touch);
    stage.Frames();
    Pinch(1);
    EXPECT_EQ(camera.Zoom(), 50);
    // From 50 to 200 takes 150 pinches of 1. The others are left for the rest at 100 and for
    // pushing against the upper limit.
    for (int i = 0; i < 300; ++i) {
        Pinch(1);
        ASSERT_LE((camera.Center() - middle).Length(), 1.5f) << camera.Zoom();
    }
    EXPECT_EQ(camera.Zoom(), 200);
}

TEST_F(View, TwoFingersZoom) {
    // The fingers start 40 pixels apart and end 200 apart. Both are reported before the frame
    // runs, so the camera sees them move together. The steps are whole numbers, which a float
    // holds exactly, so the comparison with 20 is reliable.
    for (float apart = 20; apart <= 100; apart += 10) {
        const TouchPhase phase = apart == 20 ? TouchPhase::Began : TouchPhase::Moved;
        stage.Touch(phase, 120 - apart, 160, 0);
        stage.Touch(phase, 120 + apart, 160, 1);
        stage.Frames();
    }
    EXPECT_GT(camera.Zoom(), 130);
}

TEST_F(View, ReachesEachSideOfTheWorldAtEveryZoomAndCentresASmallOne) {
    SetBorder(-100, 0, 900, 400);
    for (const int32_t zoom : {100, 200}) {
        camera.SetZoom(zoom);
        camera.SetPosition(5000, 5000);
        // The lower right corner of the screen must show the lower right corner of the world. At
        // zoom 100 the screen covers 240 × 320 world units, at 200 half as much each way, so the
        // limit for the position moves with the zoom.
        EXPECT_EQ(world.GetWorldPosition(240, 320), PointF(900, 400));
        camera.SetPosition(-5000, -5000);
        EXPECT_EQ(camera.Position(), PointF(-100, 0));
    }
    // Now the screen covers 480 × 640, which is higher than the world's 400. No position can fill
    // it, so the world is centred at (0 + 400) / 2.
    camera.SetZoom(50);
    EXPECT_EQ(camera.Center().Y, 200);
    world.SetCursor(Point(2000, -7));
    // The cursor stops 6 short of the right border, but may stand on the upper one.
    EXPECT_EQ(world.Cursor(), Point(894, 0));
}

TEST_F(View, GlidesToAPointAndFollowsSomebodyUntilItIsDragged) {
    int finished = 0;
    camera.SetTrackPoint(520, 160, 4, 0, [&] { ++finished; });
    stage.Ticks(2);
    // Half of the 4 ticks cover half of the 400 units from 120 to 520, so the glide is even. The
    // ten ticks after it run past the end, and the callback must still come just once.
    EXPECT_EQ(camera.Center(), PointF(320, 160));
    stage.Ticks(10);
    EXPECT_EQ(camera.Center(), PointF(520, 160));
    EXPECT_EQ(finished, 1);

    const auto runner = world.Add(std::make_shared<WorldObject>(WorldObject::Flags::Update));
    runner->Position.H = 10;
    runner->Speed = {3, 0};
    camera.SetFollowTarget(runner.get(), 1, 6, 0);
    stage.Ticks(20);
    // Twenty ticks at speed 3 bring the runner to 60, and the camera has caught up by then. His
    // height of 10 is taken from y, since what is higher appears further up.
    EXPECT_EQ(camera.Center(), PointF(60, -10));
    camera.TouchDragCamera(5, 0);
    EXPECT_FALSE(camera.IsTracking());

    camera.SetFollowTarget(runner.get(), 1, 6, 0);
    // The camera was given a bare pointer, so it has to let go of a target that is disposed.
    runner->Dispose();
    stage.Ticks(10);
    EXPECT_EQ(camera.FollowTarget(), nullptr);
    EXPECT_FALSE(camera.IsTracking());
}

TEST_F(View, KeysMoveTheCursorAlongTheStreetsEverFaster) {
    // Each step runs a frame first, because a second call within the same frame must leave the
    // cursor where it is. The keys stay down between the steps, which lets the speed build up.
    const auto step = [&] {
        stage.Frames();
        const Point before = world.Cursor();
        EXPECT_TRUE(camera.MoveCursor({0, 0, 240, 320}, true).IsMove());
        camera.MoveCursor({0, 0, 240, 320}, true);  // only once a frame
        return world.Cursor() - before;
    };
    stage.host.host.input.OnKey(engine::KEY_UP, true);
    stage.host.host.input.OnKey(engine::KEY_RIGHT, true);
    // Up and right together go two across for one up, the slope of the streets. The first step is
    // (4, -2), the seventh (8, -4) and the twenty-eighth (10, -5).
    EXPECT_EQ(step(), Point(4, -2));
    for (int i = 0; i < 5; ++i) step();
    EXPECT_EQ(step(), Point(8, -4));
    for (int i = 0; i < 20; ++i) step();
    EXPECT_EQ(step(), Point(10, -5));
    EXPECT_EQ(Point(camera.Center()), world.Cursor());
}

TEST_F(View, TheTiltOfAStickSetsTheSpeed) {
    // Unlike the keys, a stick needs no run-up: the step follows the tilt at once, 6 for half and
    // 12 for full. Its y points up while that of the world points down, hence the -12.
    const auto step = [&](float x, float y) {
        engine::PadState pad;
        pad.connected = true;
        pad.left_x = x, pad.left_y = y;
        stage.host.host.input.OnPad(pad);
        stage.Frames(2);
        const Point before = world.Cursor();
        camera.MoveCursor({0, 0, 240, 320}, true);
        return world.Cursor() - before;
    };
    EXPECT_EQ(step(0.5f, 0), Point(6, 0));
    EXPECT_EQ(step(1, 0), Point(12, 0));
    EXPECT_EQ(step(0, 1), Point(0, -12));
}

// With swiping off, the finger sets the cursor instead of dragging the view. At 230 it is 10
// pixels from the right edge, near enough for one MoveCursor to push the camera 3 units.
TEST_F(View, WithoutSwipingAFingerAtTheSidePushesIt) {
    camera.SwipeEnable = false;
    Finger(TouchPhase::Began, 230, 150);
    stage.Frames();
    EXPECT_EQ(world.Cursor(), Point(230, 150));
    EXPECT_TRUE(camera.MoveCursor({0, 0, 240, 320}, true).TouchScreenRight());
    EXPECT_EQ(camera.Position(), PointF(3, 0));
    Finger(TouchPhase::Ended, 230, 150);
    stage.Frames();
    EXPECT_FALSE(camera.MoveCursor({0, 0, 240, 320}, true).IsMove());
}

TEST_F(View, KnowsTheCellsThatItSees) {
    library::Location begin, end;
    camera.GetMapArea(begin, end);
    // Without a map there are no cells to see, and both ends come back empty.
    EXPECT_TRUE(begin.IsEmpty() && end.IsEmpty());
    fixture::Village village;
    const auto map = world.Add(std::make_shared<fixture::VillageMap>());
    village.Load(*map, fixture::Village::Plain(60, 25));
    camera.SetCenter(map->GetCellCenter(20, 20));
    camera.GetMapArea(begin, end);
    EXPECT_EQ(begin, library::Location(9, 9));
    // The view reaches 11 cells to each side of (20, 20). That gives 31 for x, while y is cut to
    // 24, the last of the 25 rows; the end is thus itself a cell of the map.
    EXPECT_EQ(end, library::Location(31, 24));
}

}  // namespace
}  // namespace framework
