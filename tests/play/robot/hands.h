// How the robot meets the game: it reads the texts on the screen, and it clicks and presses keys. Everything that it
// does is a line of an input file, and is kept.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "library/types/geometry/location.h"
#include "tests/support/running_game.h"

namespace robot {

// The screen is not what a player would expect at this point.
struct Stumble : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Hands {
public:
    explicit Hands(game::RunningGame& game) : game_(game) {}

    std::function<void()> on_frame;  // after each one

    void Wait(int32_t frames = 1);
    void WaitFor(const std::function<bool()>& condition, std::string_view what, int32_t most = 200);
    void Step(const std::string& line);  // of an input file
    void Key(std::string_view name);
    void Decide() { Key("return"); }

    // Texts are named in Japanese. Where one stands several times, it means the one drawn last.
    std::optional<library::Point> Find(std::string_view text) const;  // its middle, in pixels
    bool Sees(std::string_view text) const { return Find(text).has_value(); }
    void Tap(std::string_view text);
    void TapButton(int32_t id, int32_t value);  // a touch area that has a picture in place of a text
    // An entry of a menu, a list or a grid: it is looked for with these keys in turn, tapped, and decided.
    void Choose(std::string_view text, std::initializer_list<std::string_view> keys = {"down"});
    void ChooseRow(int32_t row);

    static library::Point ToPixel(const library::Point& place);  // of the world
    void PointAt(const library::Location& cell);                 // drags the cursor of a command there
    void TapPlace(const library::Point& place);                  // of the world

    [[noreturn]] void Fail(const std::string& what) const;  // a Stumble, which says what was on the screen
    std::string TakeSteps();                                // since the program started; they end with it

private:
    void RunFrame();
    void NoteWait(int64_t until);  // a number of frames
    void Click(const library::Point& pixel);
    void Drag(const library::Point& from, const library::Point& to);
    bool LookAt(const library::Point& place);

    game::RunningGame& game_;
    std::string steps_;
    int64_t noted_frames_ = 0;
};

}  // namespace robot
