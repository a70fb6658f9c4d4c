// Questions, text entry and short notes that the host draws itself above the running frame.
// Main thread only.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

class Gui;
struct InputState;

struct TextEntry {
    std::string title;
    std::string text;  // to begin with
    std::string positive, negative;
    int max_width = 0;  // half-width characters count 1, others 2; 0 for no limit
};

struct TextEntryResult {
    bool accepted = false;  // by the first button
    std::string text;
};

class Dialogs {
public:
    virtual ~Dialogs() = default;

    // Blocks until a button is chosen, while frames show and main-thread tasks run. Answers its index;
    // Escape chooses the last. `focus` is the one that the decide key chooses at first. Without a screen the first is
    // chosen, unless an input file says otherwise.
    virtual int Ask(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
                    int focus = 0) = 0;

    // Does not block: the panel lies over the frames until it is done. One at a time.
    virtual void StartTextEntry(const TextEntry& entry) = 0;
    virtual bool IsTextEntryOpen() const = 0;
    virtual std::optional<TextEntryResult> TakeTextEntryResult() = 0;  // once

    virtual void ShowToast(const std::string& text, int milliseconds) = 0;

    // The frame loop calls these. While IsModal, the program below gets no input.
    virtual bool IsModal() const = 0;
    virtual void Update(const InputState& input) = 0;
    virtual void Draw(Gui& gui) = 0;
};

}  // namespace engine
