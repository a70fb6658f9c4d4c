// Answers questions as a test has laid out, and writes down what was asked.
#pragma once

#include <deque>
#include <string>
#include <utility>
#include <vector>

#include "engine/dialogs/dialogs.h"

namespace engine {

class RecordingDialogs : public Dialogs {
public:
    struct Question {
        std::string title, text;
        std::vector<std::string> buttons;
        int focus;
    };
    std::vector<Question> questions;
    std::deque<int> answers;  // used up in order; then the first button
    std::vector<TextEntry> entries;
    std::optional<TextEntryResult> entry_result;  // set it to close the open text entry
    std::vector<std::string> toasts;

    int Ask(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
            int focus = 0) override {
        questions.push_back({title, text, buttons, focus});
        if (answers.empty()) return 0;
        const int answer = answers.front();
        answers.pop_front();
        return answer;
    }

    void StartTextEntry(const TextEntry& entry) override {
        entries.push_back(entry);
        entry_result.reset();
        open_ = true;
    }
    bool IsTextEntryOpen() const override { return open_ && !entry_result; }
    std::optional<TextEntryResult> TakeTextEntryResult() override {
        if (entry_result) open_ = false;
        return std::exchange(entry_result, std::nullopt);
    }

    void ShowToast(const std::string& text, int /*milliseconds*/) override { toasts.push_back(text); }

    bool IsModal() const override { return false; }
    void Update(const InputState& /*input*/) override {}
    void Draw(Gui& /*gui*/) override {}

private:
    bool open_ = false;
};

}  // namespace engine
