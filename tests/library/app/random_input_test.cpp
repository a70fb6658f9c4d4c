// Whatever the player does and whatever forms do while they hear of it: nothing stays held, locked or alive.
#include <gtest/gtest.h>

#include <random>

#include "tests/library/app/touch_application.h"

namespace library {
namespace {

// The test parameter seeds chance_, from which the random choices here are drawn, so each instance
// plays its own sequence. While is_wild_ is set, forms and areas act at random through Misbehave;
// once it is cleared they only draw and listen.
class RandomInput : public testing::TestWithParam<uint32_t>, public TouchProgram {
protected:
    static constexpr int32_t AREAS = 12, FINGERS = 3;

    // Gives 0 to below - 1. below must be positive, since it is the divisor.
    int Random(int below) { return static_cast<int>(chance_() % static_cast<uint32_t>(below)); }

    // Each handler may push a form, end one, throw, forget all input or press a key.
    void Misbehave() {
        if (!is_wild_) return;
        FormManagerBase& forms = FormManagerBase::GetInstance();
        Canvas& canvas = Canvas::GetInstance();
        // Cases 0 to 7 out of 60 do something, so about 2 calls in 15 cause trouble and the others
        // fall through to default.
        switch (Random(60)) {
        case 0:
            // The limit keeps the stack of forms from growing through the thousand rounds.
            if (forms.GetFormsNum() < 8) forms.Push(MakeForm());
            break;
        case 1:
            // Asks CountForms and not GetFormsNum, because a popped form can still be in the list,
            // and the last usable one has to stay.
            if (CountForms() > 1) forms.Pop();
            break;
        case 2: throw StateError("a handler's error");
        case 3: canvas.ClearKeyBuffer(); break;
        case 4: forms.ChangeCurrentForm(MakeForm()); break;
        // Shifts by 0 to 30, so one bit is set and the value stays positive in 32 bits.
        case 5: canvas.KeyClick(1 << Random(31)); break;
        // The id may belong to an area that the last drawing left out.
        case 6: View().TouchDown(Random(AREAS)); break;
        case 7: forms.SetWait(Random(5)); break;
        default: break;
        }
    }

    // Without those that were popped already: the last one stays.
    static int CountForms() {
        const FormManagerBase& forms = FormManagerBase::GetInstance();
        int count = 0;
        for (int32_t i = 0; i < forms.GetFormsNum(); ++i) count += FormManagerBase::CheckUsable(*forms.GetForm(i));
        return count;
    }

    std::shared_ptr<FormBase> MakeForm() {
        const auto form = std::make_shared<TouchForm>();
        Arm(*form);
        return form;
    }

    // The handlers keep a pointer to the fixture, so it has to outlive the forms it has armed.
    void Arm(TouchForm& form) {
        form.update = [this] { Misbehave(); };
        form.draw = [this](SurfaceBase& surface) {
            for (int32_t id = 0; id < AREAS; ++id) {
                if (is_wild_ && Random(20) == 0) continue;  // comes and goes
                const auto option = TouchOption::Create(is_wild_ ? 1 << Random(14) : 0);
                if (is_wild_ && Random(3) == 0) option->dragGridW = option->dragGridH = 20;
                // Handlers are still attached when things are calm, but Misbehave then returns at
                // once.
                if (Random(2) == 0) option->OnTouchEvent([this](const TouchEvent&) { Misbehave(); });
                // Four columns and three rows, 300 × 240 apart but 320 × 260 large, so neighbours
                // overlap by 20. Id 5 lies at (300, 240).
                surface.AddTouchComponent(id, id % 4 * 300, id / 4 * 240, 320, 260, 1, option);
            }
        };
    }

    void Play() {
        engine::Input& input = host.host.input;
        const auto x = static_cast<float>(Random(1280)), y = static_cast<float>(Random(720));
        const int finger = Random(FINGERS);
        // Nothing checks that the events fit together: a finger may move or end without having
        // begun, or begin twice.
        switch (Random(16)) {
        case 0:
        case 1: input.OnTouch(finger, engine::TouchPhase::Began, x, y); break;
        case 2:
        case 3:
        case 4: input.OnTouch(finger, engine::TouchPhase::Moved, x, y); break;
        case 5: input.OnTouch(finger, engine::TouchPhase::Ended, x, y); break;
        case 6: input.OnTouch(finger, engine::TouchPhase::Canceled, x, y); break;
        case 7: input.OnMouseMove(x, y); break;
        case 8: input.OnMouseButton(Random(2), Random(2) == 0); break;
        case 9: input.OnWheel(static_cast<float>(Random(5) - 2)); break;
        case 10:
        case 11: input.OnKey(Random(engine::KEY_COUNT), Random(2) == 0); break;
        case 12: {
            engine::PadState pad;
            pad.connected = true;
            pad.buttons = static_cast<uint32_t>(chance_());
            pad.left_x = static_cast<float>(Random(3) - 1);
            input.OnPad(pad);
            break;
        }
        case 13:
            if (Random(10) == 0) input.OnFocusLost();
            break;
        case 14:  // a question holds the program up
            // The input is updated twice with no frame of the program between.
            if (Random(10) == 0) input.OnFocusLost(), input.Update(0), input.Update(0);
            break;
        default: break;
        }
    }

    std::mt19937 chance_{GetParam()};
    bool is_wild_ = true;
};

TEST_P(RandomInput, LeavesNothingBehind) {
    Arm(*form);
    // Gives up the fixture's own reference, which would otherwise keep this form alive and spoil
    // the count at the end.
    form.reset();
    FormManagerBase& forms = FormManagerBase::GetInstance();
    Canvas& canvas = Canvas::GetInstance();
    for (int i = 0; i < 1000; ++i) {
        // Random(4) gives 0 to 3, so one to four events come before each round of frames.
        for (int step = Random(4); step >= 0; --step) Play();
        Frames();
    }
    // Shows that handlers did throw during the run; otherwise the checks below would prove less.
    EXPECT_GT(application->errors, 0);

    // The player lets go, and the forms are quiet again.
    is_wild_ = false;
    host.host.input.OnFocusLost();
    host.host.input.OnPad({});
    // Leaves time for the releases to be handled before anything is checked.
    Frames(20);
    for (int32_t id = 0; id < AREAS; ++id) {
        EXPECT_FALSE(View().CheckTouch(id, 1)) << id;
        EXPECT_FALSE(View().CheckFirstTouch(id, 1)) << id;
    }
    EXPECT_FALSE(View().IsTouch());

    EXPECT_EQ(canvas.GetKeypadState(), 0);
    EXPECT_EQ(canvas.GetKeyState(), 0);

    // A tap is a tap.
    ASSERT_GT(forms.GetFormsNum(), 0);
    const auto last = std::make_shared<TouchForm>();
    last->draw = [](SurfaceBase& surface) { surface.AddTouchComponent(1, 0, 0, 1280, 720, 0); };
    int selected = 0;
    last->update = [&] { selected += canvas.CheckKeyPulse(Canvas::KEY_SELECT); };
    forms.ChangeCurrentForm(last);
    Frames(4);
    // Drops what was heard so far, so that the comparison sees only this tap.
    View().events.clear();
    Touch(0, engine::TouchPhase::Began, 300, 300);
    Frames(2);
    Touch(0, engine::TouchPhase::Ended, 300, 300);
    Frames(2);
    EXPECT_EQ(View().TakeEvents(), "ENTER ON DOWN ON CLICK UP LEAVE LOST");
    host.host.input.OnKey(engine::KEY_SPACE, true);
    Frames(2);
    // The key is held for two frames but pulses once, while GetKeyState goes on reporting it.
    EXPECT_EQ(selected, 1);
    EXPECT_EQ(canvas.GetKeyState(), Canvas::KEY_SELECT);
    EXPECT_EQ(TouchForm::alive, 1) << "only the last form is there";
}

// Range leaves out its end, so the seeds are 1 to 8.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomInput, testing::Range(1u, 9u));

}  // namespace
}  // namespace library
