// What touch areas hear of a press, a drag and a pinch.
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <functional>

#include "library/graphics/image.h"
#include "tests/library/app/touch_surface.h"

namespace library {
namespace {

// A test registers areas through the view's draw function and Draw, tells the surface of actions,
// and compares the text that Frame returns for what the view's areas heard.
class SurfaceEvents : public testing::Test, public TouchWorld {
protected:
    // One area of 100 × 100 at (100, 100) with the id 1.
    void AddArea(TouchOption::Ptr (*option)() = nullptr) {
        // The function is called at each drawing, so each registration gets an option of its own;
        // without a function the area has none.
        view->draw = [option](TouchSurface& surface) {
            surface.AddTouchComponent(1, 100, 100, 100, 100, 0, option ? option() : nullptr);
        };
        Draw();
    }
};

TEST_F(SurfaceEvents, OfAClickFrameByFrame) {
    AddArea();
    Down(150, 150);
    EXPECT_EQ(Frame(), "ENTER ON DOWN");
    EXPECT_TRUE(view->CheckTouch(1, 0));
    EXPECT_TRUE(view->CheckFirstTouch(1));
    EXPECT_EQ(Frame(), "ON");
    Move(170, 150);
    // The finger moved by 20, which is heard as a drag of the pressed area.
    EXPECT_EQ(Frame(), "DRAG ON");
    Up(160, 150);
    // Let go 10 from where it began, this is still a click, although the finger had been 20 away
    // in between.
    EXPECT_EQ(Frame(), "CLICK UP LEAVE LOST");
    EXPECT_FALSE(view->CheckTouch(1, 0));
    EXPECT_EQ(Frame(), "");
}

TEST_F(SurfaceEvents, OfOtherPresses) {
    struct Case {
        const char* name;
        std::vector<std::vector<std::array<float, 3>>> frames;  // action, x, y
        std::vector<std::string> expected;
    };
    // These are floats because they share an array with the coordinates; Tell gets them back as
    // integers.
    constexpr float DOWN = 0, UP = 1, MOVE = 2, CANCEL = 3;
    // CLICK and LOST belong to the press. An area that the finger left has lost it, so coming back
    // gives only ENTER ON and then UP LEAVE, just as for a finger that slid onto it from outside.
    // If one frame holds both the release and the next press, the old press ends with LEAVE LOST
    // and without a click.
    const Case cases[] = {
        {"a tap between two frames", {{{DOWN, 150, 150}, {UP, 150, 150}}}, {"DOWN CLICK UP LEAVE LOST"}},
        {"let go far from where it began",
         {{{DOWN, 110, 110}}, {{UP, 150, 150}}},
         {"ENTER ON DOWN", "DRAG UP LEAVE LOST"}},
        {"let go outside", {{{DOWN, 150, 150}}, {{UP, 50, 50}}}, {"ENTER ON DOWN", "LEAVE LOST"}},
        {"moved away and back",
         {{{DOWN, 150, 150}}, {{MOVE, 50, 50}}, {{MOVE, 150, 150}}, {{UP, 150, 150}}},
         {"ENTER ON DOWN", "LEAVE LOST", "ENTER ON", "UP LEAVE"}},
        {"slid onto it",
         {{{DOWN, 50, 50}}, {{MOVE, 150, 150}}, {{MOVE, 151, 150}}, {{UP, 151, 150}}},
         {"", "ENTER ON", "MOVE ON", "UP LEAVE"}},
        {"cancelled", {{{DOWN, 150, 150}}, {{CANCEL, 150, 150}}}, {"ENTER ON DOWN", "LEAVE LOST"}},
        {"pressed again before anybody looked",
         {{{DOWN, 150, 150}}, {{UP, 150, 150}, {DOWN, 150, 150}}, {{UP, 150, 150}}},
         {"ENTER ON DOWN", "LEAVE LOST ENTER ON DOWN", "CLICK UP LEAVE LOST"}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        AddArea();
        // The expected texts are matched by index, so a case needs one for each of its frames.
        for (std::size_t i = 0; i < c.frames.size(); ++i) {
            for (const auto& [action, x, y] : c.frames[i]) Tell(static_cast<int32_t>(action), x, y);
            EXPECT_EQ(Frame(), c.expected[i]);
        }
        // One more frame must be silent, which also shows that nothing is carried into the next
        // case.
        EXPECT_EQ(Frame(), "");
    }
}

TEST_F(SurfaceEvents, PositionsAreInUnitsOfTheSurface) {
    view->SetLocation(100, 50);
    // At 200 percent a unit is two pixels, so the area at (10, 10) begins at pixel 100 + 2 × 10 =
    // 120 and 50 + 2 × 10 = 70. A press at (119, 69) misses it; (121, 71) lies at 10.5 units and
    // is reported as 10.
    view->SetScaleRatio(200);
    view->draw = [](TouchSurface& surface) { surface.AddTouchComponent(1, 10, 10, 20, 20, 7); };
    Draw();
    Down(119, 69);
    EXPECT_EQ(Frame(), "");
    Up(119, 69);
    Frame();
    Down(121, 71);
    // Calls DoEvents and not Frame, so that the events stay in the list and their fields can be
    // read.
    manager->DoEvents();
    ASSERT_FALSE(view->events.empty());
    EXPECT_EQ(view->events[0].x, 10);
    EXPECT_EQ(view->events[0].y, 10);
    EXPECT_EQ(view->events[0].component->value, 7);
    // 1280 pixels at two to a unit.
    EXPECT_EQ(view->GetGameWidth(), 640);
}

TEST_F(SurfaceEvents, TheHighestAreaTakesTheTouch) {
    const std::shared_ptr<TouchSurface> above = AddSurface();
    // The drawing functions refer to these flags, and press draws anew, so a changed flag counts
    // from the next press on.
    int32_t flags[3] = {0, 0, 0};
    view->draw = [&](TouchSurface& surface) {
        surface.AddTouchComponent(1, 100, 100, 100, 100, 0, TouchOption::Create(flags[0]));
        surface.AddTouchComponent(2, 100, 100, 100, 100, 0, TouchOption::Create(flags[1]));
    };
    above->draw = [&](TouchSurface& surface) {
        surface.AddTouchComponent(3, 100, 100, 100, 100, 0, TouchOption::Create(flags[2]));
    };
    // Presses once and returns the ids of the areas that heard DOWN, those of the lower surface
    // first. It then lets go outside the areas and empties both lists, so that the next press
    // starts afresh.
    const auto press = [&] {
        Draw();
        Down(150, 150);
        manager->DoEvents();
        std::string ids;
        for (const auto& surface : {view, above}) {
            for (const TouchEvent& event : surface->events) {
                if (event.type == TouchEvent::TYPE_DOWN) ids += std::to_string(event.component->id);
            }
        }
        Up(0, 0);
        Frame();
        above->TakeEvents();
        return ids;
    };
    EXPECT_EQ(press(), "3") << "the later surface";
    // A high priority counts for more than the order of the surfaces.
    flags[0] = TouchOption::FLAG_MAX_PRIORITY;
    EXPECT_EQ(press(), "1");
    // The top priority wins over the maximum one even together with the minimum flag. Area 2 hears
    // the press first and passes it to 1, which has no such flag and keeps it from 3.
    flags[1] = TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_MIN_PRIORITY | TouchOption::FLAG_THROUGH;
    EXPECT_EQ(press(), "21") << "the top one lets it through";
    flags[0] = flags[1] = TouchOption::FLAG_MIN_PRIORITY;
    flags[2] = TouchOption::FLAG_CANCEL_TOUCH;
    EXPECT_EQ(press(), "") << "taken, and nobody hears of it";
}

TEST_F(SurfaceEvents, AreasOfOtherKindsDontCountWithSameId) {
    view->draw = [](TouchSurface& surface) {
        // This area hears nothing when a finger that pressed area 2 slides onto it, whereas a
        // plain area would hear ENTER ON.
        surface.AddTouchComponent(1, 100, 100, 100, 100, 0, TouchOption::Create(TouchOption::FLAG_SAME_ID));
        surface.AddTouchComponent(2, 300, 100, 100, 100, 0);
    };
    Draw();
    host.host.input.OnMouseButton(0, true);
    host.host.input.Update(0);
    Down(350, 150);
    Frame();
    Move(150, 150);
    EXPECT_EQ(Frame(), "LEAVE2 LOST2");
    Up(150, 150);
    EXPECT_EQ(Frame(), "");
    host.host.input.OnMouseButton(0, false);
    host.host.input.Update(0);
    Frame(), Frame();
    // A press that begins on the area itself is heard as usual.
    Down(150, 150);
    EXPECT_EQ(Frame(), "ENTER ON DOWN");
}

TEST_F(SurfaceEvents, AnAreaThatIsGoneIsCancelled) {
    AddArea();
    Down(150, 150);
    Frame();
    // Drawing again without a function registers nothing, so the pressed id no longer exists when
    // the next frame looks for it.
    view->draw = nullptr;
    Draw();
    EXPECT_EQ(Frame(), "CANCEL CANCEL");  // as pressed and as held
    Up(150, 150);
    EXPECT_EQ(Frame(), "");
}

TEST_F(SurfaceEvents, DragsInSteps) {
    // Steps of 40 in the vertical direction only.
    AddArea([] { return TouchOption::Drag(0, 40); });
    Down(150, 110);
    Frame();
    const auto drag = [&](float y) {
        Move(150, y);
        manager->DoEvents();
        Draw();
        // A copy, since the list is cleared before the values are returned.
        const TouchEvent event = view->events.at(0);
        view->events.clear();
        return std::pair(event.type, event.dy);
    };
    // A grid drag tells the steps since the last one, a plain drag the distance from the press.
    // From 110 to 190 is 80, two steps; 199 makes no new step and is 89 from the press; 145 is 45
    // back from 190, one step.
    EXPECT_EQ(drag(190), std::pair(TouchEvent::TYPE_GRID_DRAG, 2));
    EXPECT_EQ(drag(199), std::pair(TouchEvent::TYPE_DRAG, 89));
    EXPECT_EQ(drag(145), std::pair(TouchEvent::TYPE_GRID_DRAG, -1));
}

TEST_F(SurfaceEvents, DragsOverCells) {
    struct Case {
        float x;
        int32_t column, merged;
    };
    // Three columns of 100 each: x = 100 already belongs to column 1, and 299 still to column 2.
    // With columns 1 and 2 merged, 250 gives 1 instead of 2.
    for (const Case& c : {Case{250, 2, 1}, Case{100, 1, 1}, Case{299, 2, 1}, Case{5, 0, 0}}) {
        for (const bool merges : {false, true}) {
            view->draw = [merges](TouchSurface& surface) {
                const auto option = TouchOption::Drag(0, 0, 300, 100, 3, 1);
                if (merges) option->dragCell.insert(option->dragCell.end(), {1, 2});  // 1 and 2 count as one
                surface.AddTouchComponent(1, 0, 0, 300, 100, 0, option);
            };
            Draw();
            Down(150, 50);
            Frame();
            Move(c.x, 51);
            manager->DoEvents();
            EXPECT_EQ(view->events.at(0).type, TouchEvent::TYPE_CELL_DRAG);
            // dx is the column under the finger and not the way from the pressed one: the press
            // was in column 1, and x = 250 gives 2.
            EXPECT_EQ(view->events.at(0).dx, merges ? c.merged : c.column) << c.x;
            EXPECT_EQ(view->events.at(0).dy, 0);
            // Lets go outside the area, so that the next round begins without a touch.
            Up(0, 300);
            Frame();
        }
    }
}

// An off-screen picture has as many pixels as the surface shows, here two to a unit.
TEST_F(SurfaceEvents, OfAreasInAPicture) {
    view->SetLocation(100, 50);
    view->SetScaleRatio(200);
    const auto image = Image::CreateImage(64, 64, Image::Format::ARGB32, Image::Filter::Point);
    // 64 pixels count as 32 units, which gives the two pixels to a unit.
    image->SetStandardResolution(32, 32);
    const auto in_picture = std::make_shared<TouchComponent>();
    in_picture->id = 1;
    in_picture->x = 4, in_picture->y = 6, in_picture->width = 10, in_picture->height = 12;
    // The area belongs to the picture and is registered for the view when the picture is drawn.
    // Its position is in the picture's units.
    image->AddTouchTask({view, in_picture});

    struct Case {
        const char* name;
        std::function<void(Graphics&)> draw;
        std::array<int32_t, 4> area;
    };
    // Drawn at (20, 30), the area at (4, 6) comes to (24, 36). If the picture is drawn twice, the
    // first place counts and the area is registered once.
    const Case cases[] = {
        {"as it is", [&](Graphics& g) { g.DrawImage(image.get(), 20, 30); }, {24, 36, 10, 12}},
        {"drawn twice",
         [&](Graphics& g) { g.DrawImage(image.get(), 20, 30), g.DrawImage(image.get(), 0, 0); },
         {24, 36, 10, 12}},
        {"enlarged",
         [&](Graphics& g) {
             // 32 units are drawn as 64, so all within the picture doubles: 20 + 2 × 4 = 28 and 30
             // + 2 × 6 = 42.
             g.DrawScaledImage(image.get(), {20, 30, 64, 64}, {0, 0, 32, 32});
         },
         {28, 42, 20, 24}},
        {"below an origin and a matrix",
         [&](Graphics& g) {
             // The origin is added, and the matrix enlarges the picture from its own corner
             // without moving that corner: 5 + 20 + 2 × 4 = 33 and 5 + 30 + 2 × 6 = 47.
             g.PushOrigin(5, 5, true);
             g.PushMatrix(Matrix::Scale(2, 2));
             g.DrawImage(image.get(), 20, 30);
         },
         {33, 47, 20, 24}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // A new object for each case, because the last one pushes an origin and a matrix without
        // taking them back.
        Graphics g;
        g.ResetRender();
        // The rectangle and the scale must match the view's location and ratio above, or the areas
        // would not lie where the picture is seen.
        g.SetRenderRect(100, 50, 1280, 720);
        g.Scale(200);
        // Removes the area of the case before, so that the length of 1 speaks for this drawing
        // alone.
        view->ClearTouchComponent();
        view->BeginTouchRegist(g);
        c.draw(g);
        view->EndTouchRegist(g);
        ASSERT_EQ(view->GetComponentLength(), 1);
        const TouchComponent& area = *view->GetComponent(0);
        // The outer parentheses keep the macro from taking the commas in the braces as separators
        // of its arguments.
        EXPECT_EQ((std::array{area.x, area.y, area.width, area.height}), c.area);
    }
    // Unit (40, 50) lies within the area of the last case, which reaches from (33, 47) to (53,
    // 71).
    Down(100 + 2 * 40, 50 + 2 * 50);
    EXPECT_EQ(Frame(), "ENTER ON DOWN");
}

TEST_F(SurfaceEvents, AnErrorLeavesTheNextFrameClean) {
    const std::shared_ptr<TouchSurface> above = AddSurface();
    above->draw = [](TouchSurface& surface) { surface.AddTouchComponent(3, 0, 0, 1280, 720, 0); };
    AddArea();
    // The first event throws, so the rest of this frame's events are cut off while a new move is
    // already waiting.
    above->on_event = [&](const TouchEvent&) {
        Move(151, 150);  // waits for the next frame
        throw StateError("in a handler");
    };
    Down(150, 150);
    EXPECT_THROW(Frame(), StateError);
    above->on_event = nullptr;
    // What was heard before the error is dropped; the next text must not repeat ENTER or DOWN.
    above->events.clear();
    Frame();
    EXPECT_EQ(above->TakeEvents(), "DRAG3 ON3");
    Up(151, 150);
    Frame();
    // The press outlived the error: letting go 1 from where it began is still a click.
    EXPECT_EQ(above->TakeEvents(), "CLICK3 UP3 LEAVE3 LOST3");
}

TEST_F(SurfaceEvents, ClearingLetsGoOfEverythingButOnAPad) {
    AddArea();
    Down(150, 150);
    Frame();
    view->ClearTouchEvent();
    EXPECT_EQ(Frame(), "LEAVE LOST");
    Move(151, 150);
    EXPECT_EQ(Frame(), "") << "the next frame counts for nothing";
    Up(151, 150);
    EXPECT_EQ(Frame(), "ENTER UP LEAVE") << "no click of the old press";

    // The same steps with this class name: the touch stays held and goes on with ON, where LEAVE
    // LOST came before.
    view->class_name = "GamePad";
    Down(150, 150);
    Frame();
    view->ClearTouchEvent();
    EXPECT_EQ(Frame(), "ON");
}

// As when another screen opens under the finger.
TEST_F(SurfaceEvents, ClearingTellsEachAreaThatItsTouchHasEnded) {
    // Something happens between the last frame and the clearing, and the touch must still end
    // exactly once. A move that was waiting is told before the end, and a touch dropped already
    // does not end twice.
    const struct {
        const char* name;
        std::function<void()> meanwhile;
        const char* expected;
    } cases[] = {
        {"gone", [this] { view->ClearTouchComponent(); }, "CANCEL CANCEL"},
        {"moved", [this] { Move(180, 150); }, "DRAG LEAVE LOST"},
        {"dropped", [this] { view->DropTouches(); }, "LEAVE LOST"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        AddArea();
        Down(150, 150);
        Frame();
        c.meanwhile();
        view->ClearTouchEvent();
        EXPECT_EQ(Frame(), c.expected);
        EXPECT_EQ(Frame(), "");
    }
    // A press made by the program, without a finger. It is told from beginning to end although its
    // area is removed and the touches are cleared before any frame.
    view->TouchDown(1);
    view->ClearTouchComponent();
    view->ClearTouchEvent();
    EXPECT_EQ(Frame(), "ENTER DOWN LEAVE LOST");
}

TEST_F(SurfaceEvents, ClearingFromAHandlerCountsInTheNextFrame) {
    AddArea();
    view->on_event = [&](const TouchEvent& event) {
        // The touch is cleared while events are being told. The frame still finishes as it began,
        // and the end follows in the next one.
        if (event.type == TouchEvent::TYPE_DOWN) view->ClearTouchEvent();
    };
    Down(150, 150);
    EXPECT_EQ(Frame(), "ENTER ON DOWN");
    EXPECT_EQ(Frame(), "LEAVE LOST");
    EXPECT_FALSE(view->CheckTouch(1, 0));
}

// --- Two fingers ----------------------------------------------------------------------------------------------

class Pinching : public SurfaceEvents {
protected:
    void SetUp() override {
        // 1.5 pixels to a unit, so pinches come out as two thirds of the pixels.
        view->SetScaleRatio(150);
        view->draw = [](TouchSurface& surface) { surface.AddTouchComponent(1, 0, 0, 600, 400, 0); };
        Draw();
        Finger(MotionEvent::ACTION_DOWN, 0, 300, 300);
        Finger(MotionEvent::ACTION_DOWN, 1, 400, 300);
        // Handles both presses, so that each test begins with two fingers held 100 pixels apart.
        Frame();
    }
    void Finger(int32_t action, int32_t id, float x, float y) { Tell(action, {{id, x, y}}, false); }
    // Adds up the pinch of the events of one frame and empties the list, so each call tells only
    // the change since the last.
    int32_t TakePinch() {
        manager->DoEvents();
        Draw();
        int32_t pinch = 0;
        for (const TouchEvent& event : std::exchange(view->events, {})) pinch += event.pinch;
        return pinch;
    }
};

TEST_F(Pinching, AlsoWhenOneFingerRests) {
    Finger(MotionEvent::ACTION_MOVE, 1, 430, 300);
    // The distance grows from 100 to 130 pixels, and 30 / 1.5 = 20. Then the other finger takes
    // the 30 back, and at last both move to a distance of 160: 60 / 1.5 = 40.
    EXPECT_EQ(TakePinch(), 20);
    Finger(MotionEvent::ACTION_MOVE, 0, 330, 300);
    EXPECT_EQ(TakePinch(), -20);
    Tell(MotionEvent::ACTION_MOVE, {{0, 300, 300}, {1, 460, 300}}, false);
    EXPECT_EQ(TakePinch(), 40);
}

TEST_F(Pinching, LosesNothingOfASlowWay) {
    int32_t sum = 0;
    // Each step of one pixel is two thirds of a unit. If the fractions were dropped each time, the
    // sum would be 0 instead of 30 / 1.5 = 20.
    for (int32_t i = 1; i <= 30; ++i) {
        Finger(MotionEvent::ACTION_MOVE, 1, 400.0f + static_cast<float>(i), 300);
        sum += TakePinch();
    }
    EXPECT_EQ(sum, 20);
}

TEST_F(Pinching, BeginsWithItsOwnEventAndDragsNothing) {
    Finger(MotionEvent::ACTION_POINTER_2_UP, 1, 400, 300);
    Frame();
    // The second finger comes back and moves within the same frame, so the start of the pinch and
    // its first change must both be told, in this order.
    Finger(MotionEvent::ACTION_DOWN, 1, 450, 300);
    Finger(MotionEvent::ACTION_MOVE, 1, 480, 300);
    const std::string events = Frame();
    EXPECT_EQ(events.find("DRAG"), std::string::npos) << events;
    EXPECT_NE(events.find("NONE[11] "), std::string::npos) << events;
    EXPECT_LT(events.find("NONE[11]"), events.find("NONE[12]")) << events;
}

TEST_F(Pinching, EndsWithEitherFinger) {
    for (const int32_t lifted : {0, 1}) {
        // The shift binds before the bitwise or, so 256 is added for finger 0 and 512 for finger
        // 1.
        Finger(MotionEvent::ACTION_POINTER_UP | 256 << lifted, lifted, 300, 300);
        Frame();
        // The finger that is still down moves far, which must not count as a pinch.
        Finger(MotionEvent::ACTION_MOVE, 1 - lifted, 500, 300);
        EXPECT_EQ(TakePinch(), 0) << lifted;
        // Puts the lifted finger back, so that the next round starts with two again.
        Finger(MotionEvent::ACTION_DOWN, lifted, 300, 300);
        Frame();
    }
}

}  // namespace
}  // namespace library
