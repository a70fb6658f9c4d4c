// From the player's hands through a whole frame to touch areas and keys.
#include <gmock/gmock.h>

#include "library/app/forms/ui_component.h"
#include "tests/library/app/touch_application.h"

namespace library {
namespace {

using engine::TouchPhase;

// Puts one form with a single touch area, from 100,100 to 500,500, on the screen and steps the
// frames by hand. The form's draw and update read the members option and asks_up anew each time,
// so a test changes them and then lets a frame pass. Update writes back selected and held_keys,
// which therefore show the state at the form's last update, not at the moment they are read.
class CanvasInput : public testing::Test, public TouchProgram {
protected:
    CanvasInput() {
        form->draw = [this](SurfaceBase& surface) {
            surface.AddTouchComponent(1, 100, 100, 400, 400, 0, option ? option() : nullptr);
        };
        form->update = [this] {
            if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) ++selected;
            if (asks_up) canvas.CheckKeyRepeat(Canvas::KEY_UP);
            held_keys = canvas.GetKeyState();
        };
        // The area must have been drawn once before a finger can hit it.
        Frames();
    }
    // Until nothing more comes.
    std::string TakeEvents() {
        // Gathers three frames. A frame that brought nothing leaves no mark, so the result does
        // not tell how many quiet frames lay between.
        std::string events;
        for (int i = 0; i < 3; ++i) {
            Frames();
            const std::string more = View().TakeEvents();
            if (!more.empty()) events += (events.empty() ? "" : " | ") + more;
        }
        return events;
    }

    Canvas& canvas = Canvas::GetInstance();
    engine::Input& input = host.host.input;
    std::function<TouchOption::Ptr()> option;
    int selected = 0;
    int32_t held_keys = 0;
    bool asks_up = false;
};

TEST_F(CanvasInput, AFingerAndAMouseClick) {
    Touch(0, TouchPhase::Began, 200, 200);
    Frames();
    Touch(0, TouchPhase::Ended, 203, 200);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | CLICK UP LEAVE LOST");
    EXPECT_EQ(canvas.GetCurrentInputDevice(), Canvas::InputDevices::Touch);

    // The mouse's height counts from the lower edge, so 720 - 200 is the same point as the
    // finger's 200 from the top.
    input.OnMouseMove(200, 720 - 200);
    input.OnMouseButton(0, true);
    input.OnMouseButton(0, false);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | CLICK UP LEAVE LOST");
    EXPECT_EQ(canvas.GetCurrentInputDevice(), Canvas::InputDevices::Mouse);
}

// Two thumbs rest or tap by turns: where the one moves or lifts is no drag of the other.
TEST_F(CanvasInput, OnlyTheFingerThatPressedDrags) {
    Touch(0, TouchPhase::Began, 150, 300);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | ON");
    Touch(1, TouchPhase::Began, 450, 300);
    EXPECT_EQ(TakeEvents(), "ON | LEAVE LOST");
    // The second finger has already taken the click away, so lifting the first brings UP without
    // CLICK.
    Touch(0, TouchPhase::Ended, 150, 300);
    EXPECT_EQ(TakeEvents(), "ENTER UP LEAVE");
    Touch(0, TouchPhase::Began, 150, 300);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | ON");
    // The gap between the fingers only goes from 300 to about 300.007 units.
    Touch(1, TouchPhase::Moved, 450, 302);  // as far away as before, so it is no pinch
    EXPECT_EQ(TakeEvents(), "ON | MOVE ON | ON");
    Touch(1, TouchPhase::Ended, 450, 300);
    EXPECT_EQ(TakeEvents(), "ON | UP LEAVE LOST");
    Touch(0, TouchPhase::Ended, 150, 300);
    EXPECT_EQ(TakeEvents(), "ENTER UP LEAVE");
}

// Else a question that appears while the player drags the map is answered when he lets go.
TEST_F(CanvasInput, APressGoesOnInNoOtherForm) {
    const auto above = std::make_shared<TouchForm>();
    // The upper form has the same area in the same place, so a press that went on across the
    // change of forms would show up as events there.
    above->draw = form->draw;
    input.OnMouseMove(200, 720 - 200);
    input.OnMouseButton(0, true);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | ON");
    form->Push(above);
    Frames(5);
    View().TakeEvents();
    input.OnMouseMove(250, 720 - 200);
    EXPECT_EQ(TakeEvents(), "");
    input.OnMouseButton(0, false);
    EXPECT_EQ(TakeEvents(), "");
    input.OnMouseButton(0, true);
    input.OnMouseButton(0, false);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | CLICK UP LEAVE LOST");
}

TEST_F(CanvasInput, TheRightButtonPressesOnlyAreasThatWantIt) {
    input.OnMouseMove(200, 720 - 200);
    input.OnMouseButton(1, true);
    input.OnMouseButton(1, false);
    EXPECT_EQ(TakeEvents(), "");
    option = [] { return TouchOption::Create(TouchOption::FLAG_RIGHT_CLICK); };
    // The new option takes effect when the area is drawn again, so a frame must pass before the
    // click.
    Frames();
    input.OnMouseButton(1, true);
    input.OnMouseButton(1, false);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | CLICK UP LEAVE LOST");
}

TEST_F(CanvasInput, AFingerThatNobodySawGoIsCancelled) {
    Touch(0, TouchPhase::Began, 200, 200);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | ON");
    input.OnFocusLost();  // a question takes the fingers, and its frames are none of the program's
    // The input moves on twice without a frame of the program, so the canvas does not see the
    // finger end and has to notice by itself that it is gone.
    input.Update(0);
    input.Update(0);
    EXPECT_EQ(TakeEvents(), "ON | LEAVE LOST");
    Touch(0, TouchPhase::Began, 200, 200);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | ON");
}

TEST_F(CanvasInput, AfterClearingAFingerCountsOnlyWhenItComesAgain) {
    Touch(0, TouchPhase::Began, 200, 200);
    TakeEvents();
    // From here on the finger is unknown: its move and its end are ignored, and only a new Began
    // makes it count.
    canvas.ClearKeyBuffer();
    EXPECT_EQ(TakeEvents(), "LEAVE LOST");
    Touch(0, TouchPhase::Moved, 300, 200);
    EXPECT_EQ(TakeEvents(), "");
    Touch(0, TouchPhase::Ended, 300, 200);
    EXPECT_EQ(TakeEvents(), "");
    Touch(0, TouchPhase::Began, 200, 200);
    EXPECT_EQ(TakeEvents(), "ENTER ON DOWN | ON");
}

TEST_F(CanvasInput, FingersOfOneFrameComeInOrder) {
    std::vector<std::string> actions;
    struct Spy : TouchSurface {
        std::vector<std::string>& actions;
        explicit Spy(std::vector<std::string>& list) : actions(list) {}
        void OnReceiveTouchEvent(const MotionEvent& event) override {
            std::string text = std::to_string(event.GetAction());
            for (const MotionEvent::Pointer& pointer : event.Pointers()) text += " " + std::to_string(pointer.id);
            actions.push_back(text);
        }
    };
    canvas.GetSurfaceManager()->GetSurfaceList().push_back(std::make_shared<Spy>(actions));
    using testing::ElementsAre;
    Touch(0, TouchPhase::Began, 200, 200);
    Touch(33, TouchPhase::Began, 300, 200);
    Frames();
    // Two fingers that land in one frame are told as two events, in the order they came. The
    // exchange empties the list, so that each step shows only its own events.
    EXPECT_THAT(std::exchange(actions, {}), ElementsAre("0 0", "517 33"));
    Touch(33, TouchPhase::Moved, 300, 220);
    Frames();
    EXPECT_THAT(std::exchange(actions, {}), ElementsAre("2 33"));
    Touch(0, TouchPhase::Moved, 210, 200);
    // The move of one finger must be told before the end of the other, though both fall in the
    // same frame.
    Touch(33, TouchPhase::Ended, 300, 220);
    Frames();
    EXPECT_THAT(std::exchange(actions, {}), ElementsAre("2 0", "518 33"));
    Touch(0, TouchPhase::Ended, 210, 200);
    Frames(3);
    EXPECT_THAT(std::exchange(actions, {}), ElementsAre("1 0"));
}

TEST_F(CanvasInput, KeysReachTheFormOnce) {
    input.OnKey(engine::KEY_SPACE, true);
    Frames(3);
    // The pulse comes once for a press, although the key is held for three frames; the held state
    // stays on.
    EXPECT_EQ(selected, 1);
    EXPECT_EQ(held_keys, Canvas::KEY_SELECT);
    input.OnKey(engine::KEY_SPACE, false);
    Frames();
    EXPECT_EQ(held_keys, 0);
    EXPECT_EQ(canvas.GetCurrentInputDevice(), Canvas::InputDevices::Keyboard);

    input.OnKey(engine::KEY_SPACE, true);
    Frames();
    canvas.SetDisableKeyBits(Canvas::KEY_SELECT);
    input.OnKey(engine::KEY_SPACE, false);
    Frames();
    EXPECT_EQ(held_keys, 0) << "it was disabled while it was held";
    input.OnKey(engine::KEY_RETURN, true);
    Frames();
    EXPECT_EQ(held_keys, 0);
}

TEST_F(CanvasInput, TheBackKeyPressesTheSoftKeyThatMeansBack) {
    int pressed = 0, back = 0;
    // Replaces the fixture's update, so selected no longer counts here and held_keys has to be set
    // again.
    form->update = [&] {
        if (canvas.CheckKeyPulse(Canvas::KEY_SOFT3)) ++pressed;
        if (canvas.CheckKeyPulse(Canvas::KEY_BACK)) ++back;
        held_keys = canvas.GetKeyState();
    };
    form->SetSoftLabel("", "", "Back");
    Frames();
    // The second round would miss its pulse if the first had left the key pressed.
    for (int i = 1; i <= 2; ++i) {
        input.OnKey(engine::KEY_ESCAPE, true);
        input.OnKey(engine::KEY_ESCAPE, false);
        Frames(3);
        EXPECT_EQ(pressed, i);
        EXPECT_EQ(back, i);
        EXPECT_EQ(held_keys, 0);
    }
}

TEST_F(CanvasInput, AKeyThatIsLetGoUnderAnotherFormIsNotStuck) {
    const auto above = std::make_shared<TouchForm>();
    input.OnKey(engine::KEY_RIGHT, true);
    Frames(2);
    EXPECT_EQ(held_keys, Canvas::KEY_RIGHT);
    form->Push(above);
    Frames(2);
    input.OnKey(engine::KEY_RIGHT, false);
    Frames(2);
    above->Pop();
    // held_keys changes only in the lower form's update, so that form has to run again before the
    // value means anything.
    Frames(2);
    EXPECT_EQ(held_keys, 0);
}

class ModalComponent : public UIComponent {
public:
    ModalComponent() : UIComponent("modal") {
        SetKeyInputMode(KeyInputModes::Modal);
        // Enabled from the start, since a disabled modal component is passed over when the focus
        // is looked for.
        SetEnable(true);
    }
    const char* ClassName() const override { return "ModalComponent"; }
};

TEST_F(CanvasInput, TheHighestModalComponentGetsTheKeys) {
    const auto above = std::make_shared<TouchForm>();
    form->Push(above);
    Frames();
    EXPECT_EQ(&canvas.GetFocusKeypad(), &canvas.CurrentKeypad());
    // The order of the forms comes before the number: 2000 on the covered form does not take the
    // keys from the upper form.
    const auto hidden = form->AddComponent(std::make_shared<ModalComponent>(), DisplayModes::Form, 2000);
    EXPECT_EQ(&canvas.GetFocusKeypad(), &canvas.CurrentKeypad()) << "it lies below";
    const auto on_top = above->AddComponent(std::make_shared<ModalComponent>(), DisplayModes::Form, 800);
    EXPECT_EQ(&canvas.GetFocusKeypad(), on_top->Keypad());
    // Float comes before both: a number of 5 on the lower form beats 800 on the upper one.
    const auto floating = form->AddComponent(std::make_shared<ModalComponent>(), DisplayModes::Float, 5);
    EXPECT_EQ(&canvas.GetFocusKeypad(), floating->Keypad());
    floating->SetEnable(false);
    EXPECT_EQ(&canvas.GetFocusKeypad(), on_top->Keypad());
}

TEST_F(CanvasInput, AKeyThatIsLetGoUnderAModalComponentIsNotStuck) {
    input.OnKey(engine::KEY_RIGHT, true);
    Frames(2);
    // The component takes the keys while the arrow is held, so the release must free the form's
    // own key although the form no longer has the focus.
    const auto modal = form->AddComponent(std::make_shared<ModalComponent>());
    input.OnKey(engine::KEY_RIGHT, false);
    Frames(2);
    modal->SetEnable(false);
    Frames(2);
    EXPECT_EQ(held_keys, 0);
}

TEST_F(CanvasInput, TheWheelScrollsAsTheFormAsks) {
    const auto turn = [&](float notches) {
        int32_t seen = 0;
        input.OnWheel(notches);
        for (int i = 0; i < 3; ++i) {
            Frames();
            // The wheel presses its key only for a short time, so the states of three frames are
            // joined.
            seen |= held_keys;
        }
        return seen;
    };
    EXPECT_EQ(turn(1), Canvas::KEY_LEFT);
    EXPECT_EQ(turn(-1), Canvas::KEY_RIGHT);
    input.OnKey('x', true);  // any key ends the sideways turn
    Frames();
    input.OnKey('x', false);
    // Asking for the up key is how the form shows that it scrolls upright. It does not ask for
    // KEY_DOWN, yet the wheel gives that too.
    asks_up = true;
    Frames(2);
    EXPECT_EQ(turn(1), Canvas::KEY_UP);
    EXPECT_EQ(turn(-1), Canvas::KEY_DOWN);
}

// A list of 20 entries, 5 of them shown, beside a scroll bar of 200 units.
class ListForm : public TouchForm {
public:
    static constexpr int32_t TOP = 0x10000;
    ListForm() {
        draw = [this](SurfaceBase& surface) {
            const auto bar = TouchOption::Create({20, 5, -1}, TouchOption::FLAG_MAX_PRIORITY);
            // One entry takes 200 / 20 = 10 units, so the bar is 5 * 10 = 50 tall and moves 10 for
            // each entry. The drag has to count in the same steps, or the bar would run away from
            // the finger.
            bar->dragGridH = 10;
            surface.AddTouchComponent(2, 600, 100 + top * 10, 30, 50, TOP, bar);
            surface.AddTouchComponent(3, 590, 100, 50, 200, 0);
        };
    }
    int32_t GetTouchValue(int32_t type, int32_t) override { return type == TOP ? top : 0; }
    void SetTouchValue(int32_t type, int32_t value) override {
        if (type == TOP) top = value;
    }
    int32_t top = 0;
};

TEST_F(CanvasInput, ThePressedTrackJumpsAndTheBarGoesOnWithTheFinger) {
    const auto list = std::make_shared<ListForm>();
    // Ties the bar to the track, so that a press on the track can bring the bar under the finger
    // and go on as a drag of it.
    View().SetScrollComponent(3, {2});
    View().on_event = [&](const TouchEvent& event) {
        if (event.component->id == 2 && event.type == TouchEvent::TYPE_GRID_DRAG) list->top += event.dy;
    };
    form->Push(list);
    Frames(3);
    Touch(0, TouchPhase::Began, 610, 210);
    Frames(3);
    // The finger is 110 below the top of the track: 20 * 110 / 200 = 11, less 5 / 2 = 2, gives 9.
    // The bar then reaches from 190 to 240, with the finger on it.
    EXPECT_EQ(list->top, 20 * 110 / 200 - 5 / 2);
    Touch(0, TouchPhase::Moved, 610, 222);
    Frames(2);
    Touch(0, TouchPhase::Moved, 610, 234);
    Frames(2);
    // The finger has gone 24 units, from 210 to 234. That is two whole steps of 10, so 9 becomes
    // 11.
    EXPECT_EQ(list->top, 9 + 2);
    Touch(0, TouchPhase::Moved, 610, 700);
    Frames(2);
    EXPECT_EQ(list->top, 11) << "off the bar it is let go";
}

class WheelZoom : public CanvasInput {
protected:
    struct ZoomingView : TouchSurface {
        int32_t GetMouseWheelMode() const override { return 2; }
    };
    WheelZoom() {
        auto& surfaces = canvas.GetSurfaceManager()->GetSurfaceList();
        const auto view = std::make_shared<ZoomingView>();
        view->draw = View().draw;
        surfaces.front() = view;
        form->draw = [](SurfaceBase& surface) { surface.AddTouchComponent(1, 0, 0, 1280, 720, 0); };
        Frames();
    }
    int32_t Turn(float notches) {
        input.OnWheel(notches);
        Frames(2);
        int32_t pinch = 0;
        // Emptied with each turn, so the sum holds only the pinch of this one: 20 for one notch,
        // hence 40 for 2 and -60 for -3.
        for (const TouchEvent& event : std::exchange(View().events, {})) pinch += event.pinch;
        return pinch;
    }
};

TEST_F(WheelZoom, MovesTwoFingersApart) {
    EXPECT_EQ(Turn(1), 20);
    EXPECT_EQ(Turn(2), 40);
    EXPECT_EQ(Turn(-3), -60);
    Frames(12);
    EXPECT_EQ(View().TakeEvents().find("ON DOWN"), std::string::npos);
    EXPECT_FALSE(View().CheckTouch(1, 0)) << "it ends by itself";
}

TEST_F(WheelZoom, MakesRoomForAClick) {
    Turn(1);
    input.OnMouseMove(600, 400);
    input.OnMouseButton(0, true);
    input.OnMouseButton(0, false);
    // The wheel's touch is given up first and the mouse press begins in the same step, so the
    // click is not lost.
    EXPECT_EQ(TakeEvents(), "ON | LEAVE LOST ENTER ON DOWN | CLICK UP LEAVE LOST");
}

// --- Keys -----------------------------------------------------------------------------------------------------

TEST_F(CanvasInput, TheFirstKeyOfAllMayBeAnyKey) {
    input.OnKey('c', true);
    Frames();
    EXPECT_EQ(held_keys, Canvas::KEY_SOFT4);
}

// --- Controller -----------------------------------------------------------------------------------------------

class Controller : public CanvasInput {
protected:
    // Sends the whole state of the pad, not a change: buttons that are not listed count as
    // released, so an empty list lets go of all.
    void Press(std::initializer_list<engine::PadButton> buttons) {
        engine::PadState pad;
        pad.connected = true;
        for (const engine::PadButton button : buttons) pad.buttons.set(static_cast<std::size_t>(button));
        input.OnPad(pad);
    }
    void PressTriggers(float left, float right) {
        engine::PadState pad;
        pad.connected = true;
        pad.left_trigger = left;
        pad.right_trigger = right;
        input.OnPad(pad);
    }
};

TEST_F(Controller, PressesTheKeysOfTheForm) {
    Press({engine::PadButton::A, engine::PadButton::Left});
    Frames(2);
    EXPECT_EQ(selected, 1);
    EXPECT_EQ(held_keys, Canvas::KEY_SELECT | Canvas::KEY_LEFT);
    EXPECT_EQ(canvas.GetCurrentInputDevice(), Canvas::InputDevices::Joystick);
    EXPECT_TRUE(Joystick::IsShown());
    Press({});
    Frames(2);
    EXPECT_EQ(held_keys, 0);
    // From now on A means the 5 key in this form, and SELECT is no longer among the held keys.
    form->SetJoystickAKeycode(engine::KEY_0 + 5);
    Press({engine::PadButton::A});
    Frames();
    EXPECT_EQ(held_keys, Canvas::KEY_5);
}

TEST_F(Controller, TheTriggersArePressedByThemselvesOrForTheMiddleSoftKey) {
    std::string pressed;
    form->update = [&] {
        if (canvas.CheckKeyRepeat(Canvas::KEY_ZL)) pressed += "ZL ";
        if (canvas.CheckKeyRepeat(Canvas::KEY_ZR)) pressed += "ZR ";
        if (canvas.CheckKeyPulse(Canvas::KEY_SOFT3)) pressed += "soft3 ";
    };
    const auto press = [&](float left, float right) {
        PressTriggers(left, right);
        Frames();
        PressTriggers(0, 0);
        Frames(2);
        return std::exchange(pressed, {});
    };
    EXPECT_EQ(press(1, 0), "ZL ");
    EXPECT_EQ(press(0, 1), "ZR ");
    form->SetSoftLabel("", "", "辞典");
    Frames();
    // With a third label set, the right trigger presses that soft key in place of ZR.
    EXPECT_EQ(press(0, 1), "soft3 ");
}

TEST_F(Controller, ClicksTheAreaWithItsButton) {
    int clicks = 0;
    option = [&] {
        return TouchOption::Create()->Button(Joystick::X, 0, 0, 0, 100)->OnTouchEvent([&](const TouchEvent& event) {
            clicks += event.type == TouchEvent::TYPE_CLICK;
        });
    };
    Frames();
    Press({engine::PadButton::X});
    Frames(3);
    // Holding the button is not yet a click; that is counted on release.
    EXPECT_EQ(clicks, 0);
    Press({});
    Frames(3);
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace library
