/*
 * Checks how Input turns events into snapshots. The On... methods may be called many times between
 * two calls of Update, and State then shows one snapshot. A change that would hide an earlier one
 * of the same key, button or finger waits for a later snapshot, so game code that looks once a
 * frame misses none. Losing the focus ends whatever is down.
 */
#include "engine/input/input.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

// What the next snapshots say of a key: 'P' pressed, 'h' held on, 'R' released, '-' up.
std::string Follow(Input& input, int key, int snapshots) {
    std::string course;
    for (int i = 0; i < snapshots; ++i) {
        input.Update(0.05f);
        const InputState& state = input.State();
        course += state.pressed[key] ? 'P' : state.held[key] ? 'h' : state.released[key] ? 'R' : '-';
    }
    return course;
}

TEST(Input, NoPressIsLostBetweenTwoSnapshots) {
    struct Case {
        const char* before;  // '+' down, '.' up, '|' a snapshot
        const char* expected;
    };
    // In "+|.+" the key is held when the release and the new press arrive together: the release is
    // shown first, the press one snapshot later, hence "RPhh". A second '+' without a '.' between
    // and a '.' without a '+' change nothing.
    for (const Case& c : {Case{"+", "Phhh"}, Case{"+.", "PR--"}, Case{"+|.", "R---"}, Case{"+|.+", "RPhh"},
                          Case{"+|.+.", "RPR-"}, Case{"+.|+.", "RPR-"}, Case{"++.", "PR--"}, Case{"..", "----"}}) {
        Input input;
        for (const char step : std::string(c.before)) {
            if (step == '|') {
                input.Update(0.05f);
            } else {
                input.OnKey(KEY_RETURN, step == '+');
            }
        }
        EXPECT_EQ(Follow(input, KEY_RETURN, 4), c.expected) << c.before;
    }
}

TEST(Input, APressAndItsReleaseCountWhereTheyHappened) {
    Input input;
    input.OnMouseMove(10, 20);
    input.OnMouseButton(0, true);
    input.OnMouseMove(300, 20);
    input.OnMouseButton(0, false);
    input.OnMouseMove(500, 20);
    input.Update(0.05f);
    EXPECT_TRUE(input.State().mouse_pressed[0]);
    EXPECT_TRUE(input.State().mouse_held[0]);
    // The pointer waits with the button: 10 at the press, 300 at the release, and only then the
    // last place, 500. Otherwise a quick click would land where the mouse went afterwards.
    EXPECT_EQ(input.State().mouse_x, 10);
    input.Update(0.05f);
    EXPECT_TRUE(input.State().mouse_released[0]);
    EXPECT_EQ(input.State().mouse_x, 300);
    input.Update(0.05f);
    EXPECT_EQ(input.State().mouse_x, 500);
}

// Takes a new snapshot on each call, so two calls in a row show two different frames.
std::vector<std::pair<int, TouchPhase>> Phases(Input& input) {
    input.Update(0.05f);
    std::vector<std::pair<int, TouchPhase>> phases;
    for (const Touch& touch : input.State().touches) phases.emplace_back(touch.finger, touch.phase);
    return phases;
}

TEST(Input, TouchesGoThroughAllTheirPhases) {
    Input input;
    input.OnTouch(7, TouchPhase::Began, 10, 10);
    input.OnTouch(7, TouchPhase::Moved, 14, 10);
    input.OnTouch(3, TouchPhase::Began, 50, 50);
    input.OnTouch(3, TouchPhase::Ended, 50, 50);
    input.OnTouch(3, TouchPhase::Began, 60, 60);  // the same finger again, within one frame
    // Finger 7's move and finger 3's end are held back, since both fingers must first be seen as
    // Began. Finger 3 needs three snapshots for its three events.
    EXPECT_THAT(Phases(input), ElementsAre(std::pair(7, TouchPhase::Began), std::pair(3, TouchPhase::Began)));
    EXPECT_EQ(input.State().touches[0].x, 10);
    EXPECT_THAT(Phases(input), ElementsAre(std::pair(7, TouchPhase::Moved), std::pair(3, TouchPhase::Ended)));
    EXPECT_EQ(input.State().touches[0].dx, 4);
    EXPECT_THAT(Phases(input), ElementsAre(std::pair(7, TouchPhase::Stationary), std::pair(3, TouchPhase::Began)));
    input.Update(0.05f);
    // That is two snapshots of 0.05 after the one that showed the move; counted from Began it
    // would be 0.15.
    EXPECT_FLOAT_EQ(input.State().touches[0].seconds, 0.1f);
    input.OnFocusLost();
    EXPECT_THAT(Phases(input), ElementsAre(std::pair(7, TouchPhase::Canceled), std::pair(3, TouchPhase::Canceled)));
    // Finger 7 was cancelled, so a move without a new Began must not bring it back.
    input.OnTouch(7, TouchPhase::Moved, 1, 1);
    EXPECT_THAT(Phases(input), ElementsAre());
}

TEST(Input, LostFocusLetsGoOfEverything) {
    Input input;
    PadState pad;
    pad.connected = true;
    pad.buttons.set(static_cast<std::size_t>(PadButton::A));
    pad.left_x = 1;
    input.OnPad(pad);
    input.OnKey(KEY_A, true);
    input.OnMouseButton(1, true);
    input.Update(0.05f);
    EXPECT_TRUE(input.State().pad.buttons.any());
    input.OnFocusLost();
    input.Update(0.05f);
    // Only what is pressed or tilted is let go; the pad itself stays connected.
    EXPECT_TRUE(input.State().pad.connected);
    EXPECT_TRUE(input.State().pad.buttons.none());
    EXPECT_EQ(input.State().pad.left_x, 0);
    EXPECT_TRUE(input.State().released[KEY_A]);
    EXPECT_TRUE(input.State().mouse_released[1]);
}

TEST(Input, WheelAndTextAddUpAndEmptyAgain) {
    Input input;
    input.OnWheel(1);
    input.OnWheel(2);
    input.OnText("都");
    input.OnText("a");
    // Neither -1 nor KEY_COUNT is within 0 to KEY_COUNT - 1. Such numbers must not disturb the
    // rest of the snapshot.
    input.OnKey(-1, true);
    input.OnKey(KEY_COUNT, true);
    input.OnMouseButton(9, true);
    input.Update(0.05f);
    // Each unit of the wheel counts 0.1, so 1 + 2 gives 0.3.
    EXPECT_FLOAT_EQ(input.State().wheel, 0.3f);
    EXPECT_EQ(input.State().text, "都a");
    input.Update(0.05f);
    EXPECT_EQ(input.State().wheel, 0);
    EXPECT_EQ(input.State().text, "");
}

}  // namespace
}  // namespace engine
