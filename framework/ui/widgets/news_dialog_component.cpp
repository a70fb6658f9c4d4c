/*
 * Shows one long text layout through a window that is a page high. The first draw finds out the
 * inner width, lays the text out and counts the pages; later draws only shift the layout by whole
 * pages. OnUpdate turns the pages and sets the finished flag, but does nothing until that first
 * draw.
 */
#include "framework/ui/widgets/news_dialog_component.h"

#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"

namespace framework {

using library::Canvas;
using library::ToInt;

namespace {

constexpr uint32_t NEWS_INK = 0xFF252336;
constexpr int32_t NEWS_SIDE = 8, INSET = 9, LINE_SPACE = 6;

bool IsThai() { return library::Language::GetLanguageCode() == "th"; }
// Thai gets one line more on a page, 7 instead of 6 by default; LayOut and OnDraw must both count
// with this.
int32_t GetLines() { return NewsDialogComponent::NEWS_LINES + (IsThai() ? 1 : 0); }

}  // namespace

NewsDialogComponent::NewsDialogComponent(std::string name) : ComponentBase(std::move(name)) {
    SetForeColor(NEWS_INK);
    SetSize(DefaultWindowSize);
    SetDefaultLayer(-1);
    SetKeyInputMode(library::KeyInputModes::Modeless);
}

NewsDialogComponent::~NewsDialogComponent() = default;

void NewsDialogComponent::LayOut(int32_t width) {
    const int32_t lines = GetLines();
    textLay_ = std::make_unique<library::TextLayout>(false, false);
    textLay_->SetColor(NEWS_INK);
    textLay_->SetLineSpace(LINE_SPACE);
    // The last line has no space below it, so one LINE_SPACE comes off.
    textLay_->SetSize(width, lines * textLay_->GetLineStep() - LINE_SPACE + (IsThai() ? 2 : 0));
    textLay_->SetText(Text);
    textLay_->Flush();
    // Rounds up to whole pages. With a line step of 18, 13 lines are 228 high: (228 + 6) / 18 = 13
    // lines, and (13 + 5) / 6 = 3 pages.
    pagesNum_ = (library::Div(textLay_->GetHeight() + LINE_SPACE, textLay_->GetLineStep()) + lines - 1) / lines;
}

void NewsDialogComponent::OnDraw(library::Graphics& g, float x, float y, float width, float height) {
    const auto draw_window = [&](Window::Flags flags) {
        return Window::Draw(g, Title,
                            {.width = ToInt(width),
                             .height = ToInt(height + HeaderSize + FooterSize - 34),
                             .side = NEWS_SIDE,
                             .header = HeaderSize,
                             .footer = FooterSize,
                             .page = page_,
                             .pages = pagesNum_,
                             .flags = flags,
                             .offset = {ToInt(x), ToInt(y)}});
    };
    // The layout needs the width of the box, which only the window knows, so a hidden pass comes
    // first. The visible pass then has the right page count.
    if (!textLay_) LayOut(draw_window(Window::HideAll | Window::InvalidTouchClose).Box.Width() - 2 * INSET);
    WindowInfo = draw_window(Window::Default);

    const int32_t lines = GetLines(), step = textLay_->GetLineStep();
    // The height of a full page, even when the last one is shorter, so that the text starts at the
    // same place on all pages.
    const int32_t page_height = textLay_->GetFont().GetHeight() + (lines - 1) * step;
    textLay_->Draw(g, WindowInfo.Box.Left + INSET, WindowInfo.Box.Top + (WindowInfo.Box.Height() - page_height) / 2,
                   lines * page_ * step);
    VfGameView::AddTouch(VfGameView::ID_DLGCMD, library::TouchOption::Create(library::TouchOption::FLAG_MIN_PRIORITY));
}

void NewsDialogComponent::OnUpdate() {
    // Before the layout pagesNum_ is 0, and the select key would finish the dialog unseen.
    if (!textLay_) return;
    Canvas& canvas = Canvas::GetInstance();
    if (pagesNum_ > 0 && canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) page_ = (page_ + pagesNum_ - 1) % pagesNum_;
    if (pagesNum_ > 0 && canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) page_ = (page_ + 1) % pagesNum_;
    if (!canvas.CheckKeyPulse(Canvas::KEY_SELECT)) return;
    // Unlike the arrows, the select key does not wrap: on the last page it finishes.
    if (page_ + 1 < pagesNum_) {
        ++page_;
    } else {
        finished_ = true;
    }
}

}  // namespace framework
