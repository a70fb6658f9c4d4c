/*
 * Reads the whole input file into steps at construction, so a mistake in it shows before anything
 * is played. Play then feeds the current step to Input once a frame, and `frame_` counts the
 * frames within that step. A step lasts `frames` + 1 calls, and what it holds down is let go in
 * the last of them. Places are counted from the top in the file and from the bottom in Input, so
 * they are flipped on the way. Call Play before Input::Update, so that the snapshot has the step
 * in it.
 */
#include "engine/input/input_steps.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <stdexcept>
#include <utility>

#include "engine/input/input.h"

namespace engine {

namespace {

constexpr std::array<std::pair<std::string_view, int>, 18> KEY_NAMES = {{
    {"backspace", KEY_BACKSPACE},
    {"tab", KEY_TAB},
    {"return", KEY_RETURN},
    {"escape", KEY_ESCAPE},
    {"space", KEY_SPACE},
    {"delete", KEY_DELETE},
    {"enter", KEY_PAD_ENTER},
    {"up", KEY_UP},
    {"down", KEY_DOWN},
    {"right", KEY_RIGHT},
    {"left", KEY_LEFT},
    {"home", KEY_HOME},
    {"end", KEY_END},
    {"rshift", KEY_RIGHT_SHIFT},
    {"lshift", KEY_LEFT_SHIFT},
    {"rctrl", KEY_RIGHT_CONTROL},
    {"lctrl", KEY_LEFT_CONTROL},
    {"meta", KEY_LEFT_META},
}};

constexpr std::array<std::pair<std::string_view, PadButton>, 10> PAD_NAMES = {{
    {"a", PadButton::A},
    {"b", PadButton::B},
    {"x", PadButton::X},
    {"y", PadButton::Y},
    {"l", PadButton::LeftShoulder},
    {"r", PadButton::RightShoulder},
    {"up", PadButton::Up},
    {"down", PadButton::Down},
    {"left", PadButton::Left},
    {"right", PadButton::Right},
}};

// The whole word must be a number: "12x" throws. So does an empty word, which is how a line with
// too few words is caught.
template <class Number>
Number ParseNumber(std::string_view word) {
    Number number{};
    const char* const end = word.data() + word.size();
    const auto [stop, error] = std::from_chars(word.data(), end, number);
    if (error != std::errc() || stop != end) throw std::invalid_argument("no number: " + std::string(word));
    return number;
}

int ParseFrames(std::string_view word) {
    const int frames = ParseNumber<int>(word);
    if (frames < 1) throw std::invalid_argument("less than one frame");
    return frames;
}

int ParseKey(std::string_view name) {
    // A single character is its own key number, as with "a" and 97. This also keeps the key "f"
    // away from the function keys below.
    if (name.size() == 1 && name[0] > ' ') return name[0];
    const auto named = std::ranges::find(KEY_NAMES, name, &std::pair<std::string_view, int>::first);
    if (named != KEY_NAMES.end()) return named->second;
    if (name.starts_with('f')) {
        const int number = ParseNumber<int>(name.substr(1));
        // "f11" gives 282 + 11 - 1 = 292, which is KEY_F11; "f13" falls through to the throw.
        if (number >= 1 && number <= 12) return KEY_F1 + number - 1;
    }
    throw std::invalid_argument("no key: " + std::string(name));
}

// The controller while only this button is held.
PadState ParsePad(std::string_view name) {
    PadState pad;
    pad.connected = true;
    const auto named = std::ranges::find(PAD_NAMES, name, &std::pair<std::string_view, PadButton>::first);
    // The triggers are analog values and not buttons, so they are missing from PAD_NAMES.
    if (name == "zl") {
        pad.left_trigger = 1;
    } else if (name == "zr") {
        pad.right_trigger = 1;
    } else if (named != PAD_NAMES.end()) {
        pad.buttons.set(static_cast<std::size_t>(named->second));
    } else {
        throw std::invalid_argument("no button: " + std::string(name));
    }
    return pad;
}

// Takes the first word off the line.
std::string_view TakeWord(std::string_view& line) {
    // find_first_not_of gives npos when nothing is left; the min turns that into the line's size,
    // and the word comes out empty.
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    const std::string_view word = line.substr(0, line.find(' '));
    // Takes just one space after the word, so further spaces at the start of a text are kept.
    line.remove_prefix(std::min(word.size() + 1, line.size()));
    return word;
}

}  // namespace

InputSteps::InputSteps(std::string_view lines) {
    for (int number = 1; !lines.empty(); ++number) {
        std::string_view line = lines.substr(0, lines.find('\n'));
        // The last line may lack its line break, so the min keeps this from reaching past the end.
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        // Skipped lines still raise `number`, so an error names the line as an editor shows it.
        if (line.empty() || line[0] == '#') continue;
        try {
            steps_.push_back(Parse(line));
        } catch (const std::invalid_argument& error) {
            throw std::invalid_argument("Line " + std::to_string(number) + " of the input file: " + error.what());
        }
    }
}

InputSteps::Step InputSteps::Parse(std::string_view line) {
    const std::string_view name = TakeWord(line);
    // Each call takes the next word off `line`, so the order of the calls below is the order of
    // the words in the file.
    const auto number = [&] { return ParseNumber<float>(TakeWord(line)); };
    Step step;
    if (name == "wait") {
        // "wait 3" stores 2, and a step lasts one frame more than it stores.
        step.frames = ParseFrames(TakeWord(line)) - 1;
    } else if (name == "tap") {
        step.kind = Kind::Drag;
        step.x = step.to_x = number();
        step.y = step.to_y = number();
        // Down in frame 0, up in frame 1.
        step.frames = 1;
    } else if (name == "drag" || name == "finger" || name == "pinch") {
        step.kind = name == "drag" ? Kind::Drag : name == "finger" ? Kind::Finger : Kind::Pinch;
        step.x = number();
        step.y = number();
        step.to_x = number();
        step.to_y = number();
        // "drag" with N = 3 stores 4 and lasts five frames: the press at the start, three moves
        // that end at the goal, and the release there.
        step.frames = ParseFrames(TakeWord(line)) + 1;
    } else if (name == "wheel") {
        step.kind = Kind::Wheel;
        step.key = ParseNumber<int>(TakeWord(line));
    } else if (name == "pad") {
        step.kind = Kind::Pad;
        step.pad = ParsePad(TakeWord(line));
        step.frames = 1;
    } else if (name == "key") {
        step.kind = Kind::Key;
        step.key = ParseKey(TakeWord(line));
        step.frames = 1;
    } else if (name == "text" || name == "shot") {
        step.kind = name == "text" ? Kind::Text : Kind::Shot;
        // Empties `line`, so that the check for leftover words below passes however many words the
        // text has.
        step.text = std::exchange(line, {});
        if (step.text.empty()) throw std::invalid_argument("nothing follows " + std::string(name));
    } else if (name == "quit") {
        step.kind = Kind::Quit;
    } else {
        throw std::invalid_argument("no step: " + std::string(name));
    }
    if (!TakeWord(line).empty()) throw std::invalid_argument("too many words");
    return step;
}

void InputSteps::Play(Input& input, int height) {
    if (next_ >= steps_.size()) return;
    const Step& step = steps_[next_];
    switch (step.kind) {
    case Kind::Wait: break;
    case Kind::Drag: PlayDrag(step, input, height); break;
    case Kind::Finger: PlayFinger(0, FindPlace(step, height), step, input); break;
    case Kind::Pinch: PlayPinch(step, input, height); break;
    case Kind::Wheel: input.OnWheel(static_cast<float>(step.key)); break;
    // Down in the first frame and up in the second, which is the step's last.
    case Kind::Key: input.OnKey(step.key, frame_ == 0); break;
    case Kind::Pad: PlayPad(step, input); break;
    case Kind::Text: input.OnText(step.text); break;
    case Kind::Shot: shot_ = step.text; break;
    case Kind::Quit: wants_quit_ = true; break;
    }
    // With `frames` at 0 the step is over after this one call; the next step begins in the next
    // frame.
    if (++frame_ <= step.frames) return;
    frame_ = 0;
    ++next_;
}

// At the goal in the last frame but one; let go in the last.
float InputSteps::GetWay(const Step& step) const {
    // With `frames` at 4 the way is 0, 1/3, 2/3, 1 and, cut by the min, 1 again. A tap has
    // `frames` at 1, which would divide by 0, and is at its goal from the start.
    return step.frames > 1 ? std::min(1.0f, float(frame_) / float(step.frames - 1)) : 1;
}

InputSteps::Place InputSteps::FindPlace(const Step& step, int height) const {
    const float way = GetWay(step);
    // On a screen 600 high, a y of 100 from the top becomes 500 from the bottom.
    return {step.x + (step.to_x - step.x) * way, float(height) - (step.y + (step.to_y - step.y) * way)};
}

void InputSteps::PlayDrag(const Step& step, Input& input, int height) const {
    const Place place = FindPlace(step, height);
    // The move comes first because OnMouseButton notes the mouse's place at that moment.
    input.OnMouseMove(place.x, place.y);
    if (frame_ == 0) input.OnMouseButton(0, true);
    if (frame_ == step.frames) input.OnMouseButton(0, false);
}

void InputSteps::PlayFinger(int finger, Place place, const Step& step, Input& input) const {
    const bool ends = frame_ == step.frames;
    // Finger and pinch steps have `frames` of at least 2, so the first frame is never also the
    // last.
    const TouchPhase phase = frame_ == 0 ? TouchPhase::Began : ends ? TouchPhase::Ended : TouchPhase::Moved;
    input.OnTouch(finger, phase, place.x, place.y);
}

void InputSteps::PlayPinch(const Step& step, Input& input, int height) const {
    // Here `to_x` and `to_y` are the two distances. From 100 to 200, half the way gives 150, so
    // each finger is 75 from the middle.
    const float half = (step.to_x + (step.to_y - step.to_x) * GetWay(step)) / 2;
    PlayFinger(0, {step.x - half, float(height) - step.y}, step, input);
    PlayFinger(1, {step.x + half, float(height) - step.y}, step, input);
}

void InputSteps::PlayPad(const Step& step, Input& input) const {
    PadState idle;
    idle.connected = true;
    // The idle pad stays connected, so only the button or trigger is let go.
    input.OnPad(frame_ == 0 ? step.pad : idle);
}

// Clears the name as it hands it out, so one shot is not saved again in later frames.
std::optional<std::string> InputSteps::TakeShot() { return std::exchange(shot_, std::nullopt); }

}  // namespace engine
