// An input file: what a player would do, a line for each step. This is how a test plays the game.
//
//   wait N                 lets N frames pass
//   tap X Y                clicks; positions are pixels from the upper left corner, as in a picture
//   drag X1 Y1 X2 Y2 N     holds the button and moves for N frames
//   key NAME               presses a key: a, 7, escape, left, f11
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

namespace engine {

class Input;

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
    enum class Kind { Wait, Drag, Key, Text, Shot, Quit };
    struct Step {
        Kind kind = Kind::Wait;
        float x = 0, y = 0, to_x = 0, to_y = 0;
        int frames = 0;  // before the last, in which a button or key is let go
        int key = 0;
        std::string text;
    };
    static Step Parse(std::string_view line);
    void PlayDrag(const Step& step, Input& input, int height) const;

    std::vector<Step> steps_;
    std::size_t next_ = 0;
    int frame_ = 0;  // of the current step
    std::optional<std::string> shot_;
    bool wants_quit_ = false;
};

}  // namespace engine
