// The message box inside the application. Most callers want Dialog, which chooses how to ask.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "library/app/screens/library_form_base.h"
#include "library/media/text_layout.h"

namespace library {

class DialogForm : public LibraryFormBase {
public:
    static constexpr int32_t RESULT_OPEN = -99;
    static constexpr int32_t RESULT_BACK = -1;
    using OnFinishMethod = std::function<void(int32_t result)>;

    // `type` as in Dialog: it gives the usual buttons and what they answer. Of any other type, buttons answer
    // their number. `cmds` are labels with commas between them.
    DialogForm(int32_t type, std::string_view title, std::string_view message, std::string_view cmds = {},
               bool cmdsVertical = false);
    const char* ClassName() const override { return "DialogForm"; }
    bool IsMessageDialog() const override { return true; }

    static void Start(int32_t type, std::string_view title, std::string_view message, std::string_view cmds = {},
                      OnFinishMethod onFinish = {});
    static bool IsEnd();                                  // none is on top
    static int32_t GetResult() { return dialogResult_; }  // of the last one

    void SetOnFinish(OnFinishMethod method) { onFinish_ = std::move(method); }
    void SetDrawBG(bool draw) { bgDraw_ = draw; }                            // whether all else gets dark
    void ResizeWindow(int32_t windowW, int32_t windowH, int32_t lineSpace);  // −1: as the number of lines allows
    void Decide();                                                           // with the selected button
    void Back();

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

    int32_t result_ = RESULT_OPEN;
    int32_t number_ = 0;  // for who made it

private:
    struct Button {
        std::string text;
        int32_t result;
    };
    static std::vector<Button> MakeButtons(int32_t type, std::string_view cmds);
    int32_t GetButtonCount() const { return static_cast<int32_t>(buttons_.size()); }
    int32_t GetHeightWithoutMessage() const;
    static int32_t LimitHeight(int32_t height);
    void End(int32_t result);
    void CountRemoval();
    void DrawButton(Graphics& g, int32_t index, int32_t x, int32_t y) const;
    void AddTouches(int32_t index, int32_t x, int32_t y) const;

    static inline int32_t dialogResult_ = RESULT_OPEN;

    OnFinishMethod onFinish_;
    bool end_ = false;  // the next update closes it
    bool bgDraw_ = true;
    const bool cmdsVertical_;  // buttons lie below each other
    const std::string title_;
    std::string message_;
    TextLayout textLay_;
    std::vector<Button> buttons_;
    int32_t buttonWidth_;
    library::Size windowSize_;
    int32_t removeCount_ = 0;  // presses
};

}  // namespace library
