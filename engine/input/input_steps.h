// An input file: what a player would do, a line for each step. This is how a test plays the game.
//
//   wait N                 lets N frames pass
//   tap X Y                clicks; positions are pixels from the upper left corner, as in a picture
//   drag X1 Y1 X2 Y2 N     holds the button and moves for N frames
//   finger X1 Y1 X2 Y2 N   the same with a finger on the screen; a flick when N is small
//   pinch X Y D1 D2 N      two fingers around a place move from one distance to another
//   wheel N                turns the wheel of the mouse, upwards when N is above 0
//   key NAME               presses a key: a, 7, escape, left, f11
//   pad NAME               presses a button of the controller: a, b, x, y, l, r, zl, zr, up, down, left, right
//   text WORDS             types the rest of the line
//   shot FILE              saves this frame as a PNG picture
//   quit                   ends the program after this frame
//
// Empty lines and those that begin with # count for nothing.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/input.h"

namespace engine {

class InputSteps {
public:
    InputSteps() = default;
    explicit InputSteps(std::string_view lines);  // throws std::invalid_argument with the number of the line

    // What happens in the next frame. `height` is the screen's.
    void Play(Input& input, int height);
    std::optional<std::string> TakeShot();  // the file that this frame is to be saved in; once
    bool WantsQuit() const { return wants_quit_; }
    bool IsOver() const { return next_ >= steps_.size(); }

private:
    enum class Kind { Wait, Drag, Finger, Pinch, Wheel, Key, Pad, Text, Shot, Quit };
    struct Step {
        Kind kind = Kind::Wait;
        float x = 0, y = 0, to_x = 0, to_y = 0;  // of a pinch: the place, and both distances
        int frames = 0;                          // before the last, in which a button or key is let go
        int key = 0;                             // or turns of the wheel
        PadState pad;                            // with its button held
        std::string text;
    };
    static Step Parse(std::string_view line);
    struct Place {
        float x, y;
    };
    float GetWay(const Step& step) const;  // 0 to 1
    Place FindPlace(const Step& step, int height) const;
    void PlayDrag(const Step& step, Input& input, int height) const;
    void PlayFinger(int finger, Place place, const Step& step, Input& input) const;
    void PlayPinch(const Step& step, Input& input, int height) const;
    void PlayPad(const Step& step, Input& input) const;

    std::vector<Step> steps_;
    std::size_t next_ = 0;
    int frame_ = 0;  // of the current step
    std::optional<std::string> shot_;
    bool wants_quit_ = false;
};

}  // namespace engine
