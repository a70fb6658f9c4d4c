// What one owner sees of the keys from frame to frame.
#include <gtest/gtest.h>

#include "tests/library/app/touch_surface.h"

namespace library {
namespace {

class Keypads : public testing::Test, public TouchWorld {
protected:
    // A letter for each frame: whether the key was held in it.
    std::string Repeats(std::string_view frames, int32_t other_begin = 0, int32_t other_end = 0) {
        // In the frames "#" is a frame in which the key is pressed, and in the answer a frame in
        // which the repeat check is true.
        std::string answers;
        int32_t frame = 0;
        for (const char state : frames) {
            ++frame;
            // Frames count from 1 and the end is not included: 3 and 6 press the other key in
            // frames 3, 4 and 5. The default of 0 and 0 presses it in none.
            const bool other = frame >= other_begin && frame < other_end;
            if (state == '#') canvas.KeyClick(Canvas::KEY_RIGHT);
            if (other) canvas.KeyClick(Canvas::KEY_1);
            // Clicks are only collected until this call, which settles the state of the frame, so
            // it stands between the click and the check.
            canvas.DecideKeyState();
            answers += canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) ? '#' : '.';
        }
        return answers;
    }
};

TEST_F(Keypads, RepeatAHeldKey) {
    // The press counts at once, then nine frames are silent, and from the eleventh on each frame
    // counts.
    EXPECT_EQ(Repeats("##############"), "#.........####");
    canvas.ClearKeyBuffer();
    // Letting go ends the wait, so the fourth frame is a fresh press.
    EXPECT_EQ(Repeats("##.##"), "#..#.");
    canvas.ClearKeyBuffer();
    // The other key is last down in frame 5, so the wait starts over in frame 6 and the repeat
    // begins ten frames later, in frame 16.
    EXPECT_EQ(Repeats("####################", 3, 6), "#..............#####") << "another key breaks it";
    canvas.ClearKeyBuffer();
    Keypad::InvalidKeyRepeat = false;
    canvas.SetKeyRepeatInterval(1);
    EXPECT_EQ(Repeats("###"), "###");
    // The canvas is shared between tests, so the interval goes back to ten frames.
    canvas.SetKeyRepeatInterval(10);
}

TEST_F(Keypads, HearADoublePress) {
    struct Case {
        const char* frames;
        bool is_double;
    };
    // Up to four empty frames may lie between the two presses, and five are too many. Holding the
    // key is a single press.
    for (const Case& c : {Case{"#.#", true}, Case{"#....#", true}, Case{"#.....#", false}, Case{"##", false}}) {
        canvas.ClearKeyBuffer();
        Repeats(c.frames);
        EXPECT_EQ(canvas.CheckKeyDouble(Canvas::KEY_RIGHT), c.is_double) << c.frames;
    }
}

TEST_F(Keypads, PulseOnceForEachPress) {
    canvas.KeyDown(Canvas::KEY_SELECT, true);
    // The press is not visible before the state of the frame has been decided.
    EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_SELECT));
    canvas.DecideKeyState();
    // GetKeyPulse only looks, while CheckKeyPulse takes the pulse away, so the second check finds
    // none although the key is still held.
    EXPECT_TRUE(canvas.GetKeyPulse(Canvas::KEY_SELECT));
    EXPECT_TRUE(canvas.CheckKeyPulse(Keys::Select));
    EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_SELECT));
    canvas.DecideKeyState();
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_SELECT));
    EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_SELECT));
    canvas.KeyUp(Canvas::KEY_SELECT);
    canvas.DecideKeyState();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_SELECT));

    // With false the key counts as held but gives no pulse.
    canvas.KeyDown(Canvas::KEY_LEFT, false);
    canvas.KeyDown(Canvas::KEY_SOFT1, true);
    canvas.DecideKeyState();
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_LEFT));
    EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_LEFT));
    EXPECT_TRUE(canvas.CheckKeyPulse(Canvas::KEY_SOFT1));
    canvas.DecideKeyState();
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_SOFT1)) << "a soft key is a click";

    // Gives a pulse without waiting for the next decision and leaves no held state behind.
    canvas.KeyClickImmediate(Canvas::KEY_RIGHT);
    EXPECT_TRUE(canvas.CheckKeyPulse(Canvas::KEY_RIGHT));
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_RIGHT));
}

TEST_F(Keypads, KnowThatMinusOneIsNoKey) {
    canvas.KeyDown(Canvas::KEY_SELECT, true);
    // As a mask of keys -1 has all bits set, so without special care it would press, and match,
    // each key at once.
    canvas.KeyDown(Keys::None, true);
    canvas.DecideKeyState();
    EXPECT_EQ(canvas.GetKeyState(), Canvas::KEY_SELECT);
    EXPECT_FALSE(canvas.CheckKeyState(Keys::None));
    EXPECT_FALSE(canvas.CheckKeyPulse(canvas.GetShowBackSoftKey()));
}

TEST_F(Keypads, HearNothingWhileInputIsGuarded) {
    canvas.KeyDown(Canvas::KEY_SELECT, true);
    canvas.DecideKeyState();
    canvas.SetInputGuard(100);
    EXPECT_FALSE(canvas.CheckKeyState(Canvas::KEY_SELECT));
    // A guard of 100 milliseconds still holds at 99 and is over at exactly 100.
    host.clock.Advance(99);
    EXPECT_FALSE(canvas.CheckKeyPulse(Canvas::KEY_SELECT));
    host.clock.Advance(1);
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_SELECT));
    canvas.SetInputGuard(100);
    // Measured by the clock alone, the guard would now last a minute longer. A time before its
    // start ends it instead.
    host.clock.utc_milliseconds -= 60'000;  // the clock is set back
    EXPECT_TRUE(canvas.CheckKeyState(Canvas::KEY_SELECT));
}

TEST_F(Keypads, SoftLabelsShowWhenTheyAreUpdated) {
    canvas.SetSoftLabel("", "Menu");
    // Labels given as a pair wait for UpdateSoftLabel. The form with an index, used further down,
    // works at once.
    EXPECT_EQ(canvas.GetSoftLabelR(), "");
    canvas.UpdateSoftLabel();
    EXPECT_EQ(canvas.GetSoftLabelR(), "Menu");
    EXPECT_EQ(canvas.GetSoftLabel(2), std::nullopt);
    EXPECT_EQ(canvas.GetShowMenuSoftKey(), Canvas::KEY_SOFT2);
    EXPECT_EQ(canvas.GetShowBackSoftKey(), -1);
    // The label decides which key means back, and neither this nor taking the word off the list
    // depends on capital letters.
    canvas.SetSoftLabel(Canvas::SOFT_KEY_1, "CANCEL");
    EXPECT_EQ(canvas.GetShowBackSoftKey(), Canvas::KEY_SOFT1);
    canvas.UnregistBackSoftLabel("Cancel");
    EXPECT_EQ(canvas.GetShowBackSoftKey(), -1);
    EXPECT_THROW(canvas.SetSoftLabel(4, "?"), RangeError);
}

}  // namespace
}  // namespace library
