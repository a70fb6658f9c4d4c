// A conversation in a speech window: who speaks, and page after page of text that is typed out. The select key or a
// touch completes a page and turns it; behind the last one the form closes.
//
//     const auto talk = Types::FormEngine::Talk.Create();
//     talk->SetText(*TalkData::FromId(3), "茶屋");  // fills "<0>"
//     talk->ShowForm(FormStyles::Dialog);
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/forms/form_engine.h"
#include "framework/ui/window.h"
#include "library/media/text_layout.h"
#include "library/types/geometry/size.h"

namespace framework {

class ITalkData;
class VfDataPack;

class VfTalkFormEngine : public FormEngine {
public:
    using Speaker = std::shared_ptr<VfDataPack>;

    // `args` fill the pages of this line; those that follow it have none.
    void SetText(const ITalkData& talk, const std::string& args = "");
    void SetText(Speaker chara, std::vector<std::string> textList, const std::string& args = "");
    void SetText(Speaker chara, const std::string& text, const std::string& args = "");
    void SetText(const std::string& text, const std::string& args = "");  // the page that shows now

    static constexpr int32_t USUAL_HEADER = 10, USUAL_FOOTER = 28;
    int32_t HeaderSize = USUAL_HEADER, FooterSize = USUAL_FOOTER;  // of the window, above and below the text

    bool PreUpdate() override;
    bool PreDraw(library::Graphics& g) override;
    bool ProcessBackKey() override;  // turns the page at once

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    const Speaker& Chara() const { return chara_; }  // null: nobody
    const ITalkData* TalkData() const { return talkData_; }
    std::string GetPage() const { return textLay_ ? textLay_->GetText() : ""; }  // that shows now, filled in
    const std::string& Title() const { return title_; }
    void SetTitle(const std::string& title) { title_ = title; }
    const library::SizeF& Size() const { return size_; }  // of the window, with the usual header and footer
    void SetSize(const library::SizeF& size) { size_ = size; }
    uint32_t ForeColor() const { return foreColor_; }  // from the first text on
    void SetForeColor(uint32_t argb) { foreColor_ = argb; }
    const WindowInfo& WndInfo() const { return wndInfo_; }  // as it was drawn last

protected:
    // --- What the game draws --------------------------------------------------------------------------------

    virtual void DrawName(library::Graphics& g, const library::Rect& area, const VfDataPack& chara);
    virtual void DrawChara(library::Graphics& /*g*/, int32_t /*x*/, int32_t /*y*/, const VfDataPack& /*chara*/) {}
    static void DrawName(library::Graphics& g, const library::Rect& area, const std::string& name);

    std::vector<std::string> textList_;
    std::size_t textIndex_ = 0;
    std::optional<library::TextLayout> textLay_;

private:
    bool NextPage();

    std::string title_ = "会話ウィンドウ";
    Speaker chara_;
    const ITalkData* talkData_ = nullptr;
    library::SizeF size_{204, 123};
    uint32_t foreColor_ = 0xFF252336;
    WindowInfo wndInfo_{};
    std::string arguments_;
    bool show_ = true;
    bool processNext_ = false;  // the next update turns the page

    // Of the talk window that was there last: the next speaker comes a moment later.
    static inline const void* lastTalkChara_ = nullptr;
    static inline int64_t lastTalkTime_ = 0;  // ms
};

}  // namespace framework
