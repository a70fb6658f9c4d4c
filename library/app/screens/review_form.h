// Asks for a review: a window with a figure that speaks, and one button that opens the shop's page.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "library/app/screens/library_form_base.h"

namespace library {

class ReviewForm : public LibraryFormBase {
public:
    static constexpr int32_t RESULT_NONE = -1;
    static constexpr int32_t RESULT_CANCEL = 0;
    static constexpr int32_t RESULT_REVIEW = 1;  // the page was opened

    // In the middle of a view of this size.
    ReviewForm(int32_t viewW, int32_t viewH, int32_t touchDlgCmd = ID_DLGCMD);
    const char* ClassName() const override { return "ReviewForm"; }

    void FadeIn() { fadeFrame_ = 0; }  // before it is pushed

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool OnTouchEvent(const TouchEvent& event) override;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void SetTitleText(std::string text) { titleMessage_ = std::move(text); }
    void SetFukidashiText(std::string text) { fukidashiMessage_ = std::move(text); }
    void SetThankyouText(std::string text) { thanksMessage_ = std::move(text); }
    void SetWriteText(std::string text) { writeMessage_ = std::move(text); }
    void SetEndText(std::string text) { endMessage_ = std::move(text); }
    void SetTitleColor(uint32_t color) { titleColor_ = color; }
    void SetFukidashiColor(uint32_t color) { fukidashiColor_ = color; }
    void SetSelectColor(uint32_t color) { selectColor_ = color; }
    void SetWriteColor(uint32_t color) { writeColor_ = color; }
    void SetFukidashiOffset(int32_t x, int32_t y) { fukidashiOffsetX_ = x, fukidashiOffsetY_ = y; }
    void SetFukidashiVisible(bool visible) { fukidashiVisible_ = visible; }
    int32_t GetResult() const { return result_; }

private:
    static constexpr int32_t SHOWN = -1;

    void OpenPage();
    void DrawFrame(Graphics& g, float x, float y) const;
    void DrawFukidashi(Graphics& g, float x, float y) const;
    void DrawButton(Graphics& g, float x, float y) const;

    const int32_t viewW_, viewH_;
    const int32_t touchDlgCmd_;
    int32_t frame_ = 0;
    int32_t fadeFrame_ = SHOWN;
    int32_t result_ = RESULT_NONE;

    std::string titleMessage_ = "おねがい";
    std::string fukidashiMessage_ = "よかったらストアでレビューしてね";
    std::string thanksMessage_ = "レビューありがとう!!";
    std::string writeMessage_ = "レビューする";
    std::string endMessage_ = "戻る";
    uint32_t titleColor_ = 0xFFFFFFFF;
    uint32_t fukidashiColor_ = 0xFF1E1E1E;
    uint32_t selectColor_ = 0xFF57F8FB;  // of the button
    uint32_t writeColor_ = 0xFF1E1E1E;   // of its text
    int32_t fukidashiOffsetX_ = 0, fukidashiOffsetY_ = 0;
    bool fukidashiVisible_ = true;
};

}  // namespace library
