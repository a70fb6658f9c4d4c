/*
 * Feeds small scripts to InputSteps and reads the result from Input. In each frame Play hands the
 * events of the current step to the Input, and Update then turns them into a snapshot. Scripts
 * count y from the top, snapshots from the bottom, so Play needs the height. Faulty scripts are
 * refused by the constructor, before any frame is played.
 */
#include "engine/input/input_steps.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "engine/input/input.h"

namespace engine {
namespace {

constexpr int HEIGHT = 100;

// One letter a frame: pressed, held, released, or nothing.
std::string PlayMouse(InputSteps& steps, int frames, std::string& places) {
    Input input;
    std::string diary;
    for (int i = 0; i < frames; ++i) {
        steps.Play(input, HEIGHT);
        input.Update(0.05f);
        const InputState& state = input.State();
        // A snapshot with a press also counts the button as held, so pressed has to be asked
        // first.
        diary += state.mouse_pressed[0] ? 'P' : state.mouse_held[0] ? 'h' : state.mouse_released[0] ? 'R' : '-';
        places += std::to_string(int(state.mouse_x)) + ',' + std::to_string(int(state.mouse_y)) + ' ';
    }
    return diary;
}

TEST(InputSteps, TapsAndDragsMoveTheMouse) {
    InputSteps steps("# a click and a pull\ntap 10 20\nwait 2\n\ndrag 0 0 30 60 3\r\n");
    std::string places;
    // The tap takes two frames and the wait two more; the comment and the empty line take none.
    // The drag presses at its start, moves 30 / 3 = 10 right and 60 / 3 = 20 down in each of three
    // frames, then lets go in a fifth.
    EXPECT_EQ(PlayMouse(steps, 10, places), "PR--PhhhR-");
    EXPECT_EQ(places, "10,80 10,80 10,80 10,80 0,100 10,80 20,60 30,40 30,40 30,40 ");
}

TEST(InputSteps, KeysTextShotsAndTheEnd) {
    InputSteps steps("key escape\nkey f11\nkey 7\ntext 都 の 名\nshot a b.png\nquit");
    Input input;
    const auto play = [&] {
        steps.Play(input, HEIGHT);
        input.Update(0.05f);
    };
    for (const int key : {int{KEY_ESCAPE}, int{KEY_F11}, int{'7'}}) {
        play();
        EXPECT_TRUE(input.State().pressed[static_cast<std::size_t>(key)]);
        play();
        EXPECT_TRUE(input.State().released[static_cast<std::size_t>(key)]);
    }
    play();
    EXPECT_EQ(input.State().text, "都 の 名");
    // The shot is the step after the text, so nothing may be ready yet. Taking it later also
    // empties it.
    EXPECT_EQ(steps.TakeShot(), std::nullopt);
    play();
    EXPECT_EQ(steps.TakeShot(), "a b.png");
    EXPECT_EQ(steps.TakeShot(), std::nullopt);
    EXPECT_FALSE(steps.WantsQuit());
    play();
    EXPECT_TRUE(steps.WantsQuit());
}

TEST(InputSteps, FingersWheelAndController) {
    InputSteps steps("finger 10 20 30 20 2\npinch 50 50 20 40 1\nwheel -2\npad left\npad zr");
    Input input;
    std::string diary;
    while (!steps.IsOver()) {
        steps.Play(input, HEIGHT);
        input.Update(0.05f);
        const InputState& state = input.State();
        for (const Touch& touch : state.touches) {
            // Indexed by the phase's number, so the letters must stand in the order of TouchPhase.
            constexpr std::string_view PHASES = "BMSEC";
            diary += PHASES[static_cast<std::size_t>(touch.phase)] + std::to_string(touch.finger) + ':' +
                     std::to_string(int(touch.x)) + ',' + std::to_string(int(touch.y)) + ' ';
        }
        if (state.wheel != 0) diary += "wheel " + std::to_string(int(state.wheel * 10));
        if (state.pad.right_trigger > 0) diary += "zr ";
        diary += state.pad.buttons[static_cast<std::size_t>(PadButton::Left)] ? "< " : "| ";
    }
    // The pinch is centred on 50,50: a distance of 20 puts the fingers at 40 and 60, one of 40 at
    // 30 and 70. A pad button takes a frame down and a frame up.
    EXPECT_EQ(diary,
              "B0:10,80 | M0:20,80 | M0:30,80 | E0:30,80 | "
              "B0:40,50 B1:60,50 | M0:30,50 M1:70,50 | E0:30,50 E1:70,50 | wheel -2| < | zr | | ");
}

TEST(InputSteps, AWrongLineIsNamed) {
    for (const char* line : {"jump 1", "tap 1", "tap 1 2 3", "tap a 2", "wait 0", "wait", "key nothing", "key f13",
                             "text", "drag 1 2 3 4", "wheel", "pad z", "pinch 1 2 3", "quit now"}) {
        try {
            // The good first line makes the faulty one number 2, which shows that lines are
            // counted from 1.
            InputSteps("wait 1\n" + std::string(line));
            ADD_FAILURE() << line;
        } catch (const std::invalid_argument& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("Line 2 ")) << error.what();
        }
    }
}

}  // namespace
}  // namespace engine
