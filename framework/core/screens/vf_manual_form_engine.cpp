#include "framework/core/screens/vf_manual_form_engine.h"

#include <utility>

#include "framework/core/forms/vf_form_base.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/language/language.h"

namespace framework {

using library::Canvas;
using library::Graphics;
using library::Language;

namespace {

constexpr uint32_t MANUAL_INK = 0xFF1E1E1E;
constexpr int32_t MARGIN_X = 40, MARGIN_Y = 50;

}  // namespace

VfManualFormEngine::VfManualFormEngine(std::vector<std::string> manual)
    : Width(Language::Japanese() ? 186 : 226),
      LineSpace(Language::Japanese() ? 6 : 8),
      manual_(std::move(manual)),
      textLay_(!Language::Japanese(), false) {
    if (manual_.empty()) throw library::ArgumentError("a manual without pages");
}

void VfManualFormEngine::PostInit() {
    textLay_.SetSize(static_cast<float>(Width - MARGIN_X), static_cast<float>(Height - MARGIN_Y));
    textLay_.SetLineSpace(LineSpace);
    if (!Language::Japanese()) textLay_.SetFontSize(10);
    textLay_.SetTextCheckSize(-1);
    textLay_.SetColor(MANUAL_INK);
    ShowPage();
}

void VfManualFormEngine::ShowPage() {
    textLay_.SetText(manual_[static_cast<std::size_t>(page_)]);
    textLay_.Flush();
}

void VfManualFormEngine::PostUpdate() {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t before = page_;
    if (canvas.CheckKeyPulse(Canvas::KEY_SELECT) || canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        page_ = (page_ + 1) % PageCount();
    }
    if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) page_ = (page_ + PageCount() - 1) % PageCount();
    if (page_ != before) ShowPage();
    if (VfSoftLabel::MODORU) Form()->Pop();
}

bool VfManualFormEngine::PreDraw(Graphics& g) {
    const int32_t width = textLay_.GetRenderingWidth(), height = textLay_.GetRenderingHeight();
    wndInfo_ = Window::Draw(g, "遊び方",
                            {.width = width + MARGIN_X,
                             .height = height + MARGIN_Y,
                             .side = 8,
                             .header = 8,
                             .footer = 8,
                             .page = page_,
                             .pages = PageCount()});
    const library::Rect box = wndInfo_.Box;
    const int32_t top = box.Y + box.Height / 2 - height / 2;
    if (!IsLastPage()) {
        textLay_.Draw(g, static_cast<float>(box.X + box.Width / 2 - width / 2), static_cast<float>(top));
        return true;
    }
    const auto middle = static_cast<float>(wndInfo_.Center());
    const int32_t last_line = top + height - textLay_.GetLineHeight() - textLay_.GetLineStep();
    g.DrawString(Language::LT("このゲームについて"), middle, static_cast<float>(top), Graphics::ANCHOR_CENTER,
                 MANUAL_INK);
    g.DrawString(Language::LT(library::Config::APPLI_TITLE), middle, static_cast<float>(last_line),
                 Graphics::ANCHOR_CENTER, MANUAL_INK);
    return true;
}

}  // namespace framework
