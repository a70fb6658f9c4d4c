#include "framework/ui/window.h"

#include <algorithm>
#include <string>

#include "framework/core/form_manager.h"
#include "framework/ui/scroll_component.h"
#include "framework/ui/r.h"
#include "framework/ui/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/language/language.h"

namespace framework {

using library::Graphics;
using library::Point;
using library::Rect;
using library::TouchOption;

namespace {

// Lacquer with a line of gold, and paper.
constexpr uint32_t OUTLINE = 0xFF5A1830, LACQUER = 0xFFB8324A, GOLD = 0xFFE8B84A, SILK = 0xFFFBEBCB;
constexpr uint32_t PAPER = 0xFFFFFDF2, BORDER = 0xFFD9BE8C, LETTERS = 0xFFFFF6D8;
constexpr int32_t TITLE_HEIGHT = 20, NARROW = 8;

void FillRect(Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom, uint32_t color) {
    g.FillRectPoint(static_cast<float>(left), static_cast<float>(top), static_cast<float>(right),
                    static_cast<float>(bottom), color);
}

// Without its corners.
void FillRounded(Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom, uint32_t color) {
    FillRect(g, left + 1, top, right - 1, bottom, color);
    FillRect(g, left, top + 1, right, bottom - 1, color);
}

void DrawFrame(Graphics& g, const WindowInfo& window, const std::string& title) {
    const auto& [left, top, right, bottom, header, footer, box, area] = window;
    FillRounded(g, left, top, right, bottom, OUTLINE);
    FillRounded(g, left + 1, top + 1, right - 1, bottom - 1, LACQUER);
    FillRect(g, left + 3, top + TITLE_HEIGHT - 2, right - 3, bottom - 3, GOLD);
    FillRect(g, left + 4, top + TITLE_HEIGHT - 1, right - 4, bottom - 4, SILK);
    g.DrawString(title, static_cast<float>(window.Center()), static_cast<float>(top + 4), Graphics::ANCHOR_CENTER,
                 LETTERS);
}

void DrawBox(Graphics& g, const Rect& box) {
    FillRounded(g, box.X - 1, box.Y - 1, box.Right() + 1, box.Bottom() + 1, BORDER);
    FillRect(g, box.X, box.Y, box.Right(), box.Bottom(), PAPER);
}

void AddBackAreas(Graphics& g, const WindowInfo& window, bool has_arrows) {
    if (library::Canvas::GetInstance().GetShowBackSoftKey() == -1) return;
    constexpr int32_t EDGE = 5;
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t left = EDGE - g.GetOriginX(), right = view.GetGameWidth() - EDGE - g.GetOriginX();
    const int32_t top = has_arrows ? window.Top + 30 : -g.GetOriginY();
    const int32_t bottom = view.GetGameHeight() - g.GetOriginY();
    const auto add = [&](int32_t x, int32_t y, int32_t width, int32_t height) {
        if (width < 1 || height < 1) return;
        VfGameView::AddTouch(g, VfGameView::ID_BACK, x, y, width, height, 0,
                             TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    };
    add(left, top, window.Left - left, bottom - top);
    add(window.Right, top, right - window.Right, bottom - top);
    add(window.Left, window.Bottom, window.Right - window.Left, bottom - window.Bottom);
}

void DrawPageArrows(Graphics& g, VfFormBase& form, const WindowInfo& window) {
    if (!form.windowPage_) form.windowPage_ = std::make_unique<VfFormBase::WindowPage>();
    form.windowPage_->add_ = 0;
    form.windowPage_->keyEnable_ = true;
    constexpr int32_t REACH = 20;  // of a finger around an arrow
    const int32_t y = window.Top + TITLE_HEIGHT / 2;
    const auto draw = [&](int32_t id, int32_t x) {
        R::System::DrawArrow(g, x, y, id == VfGameView::ID_PAGE_R ? 1 : 3, true);
        const std::weak_ptr<library::FormBase> owner = form.weak_from_this();
        VfGameView::AddTouch(g, id, x - REACH, y - REACH, 2 * REACH, 2 * REACH, VfGameView::VALUE_DUMMY,
                             TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY)
                                 ->OnTouchEvent([owner](const library::TouchEvent& event) {
                                     const auto turned = std::static_pointer_cast<VfFormBase>(owner.lock());
                                     if (turned) turned->OnTouchPagePress(event);
                                 }));
    };
    draw(VfGameView::ID_PAGE_L, window.Left + 18);
    draw(VfGameView::ID_PAGE_R, window.Right - 18);
}

VfFormBase* GetCurrentForm() { return dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetCurrentForm()); }

}  // namespace

WindowInfo Window::Draw(Graphics& g, const Point& offset, int32_t width, int32_t height, std::string_view title,
                        int32_t side, int32_t header, int32_t footer, Flags flag, int32_t page, int32_t pagesNum) {
    const VfGameView& view = VfGameView::GetInstance();
    height += TITLE_HEIGHT;
    WindowInfo info;
    info.Left = offset.X + view.GetGameWidth() / 2 - width / 2 - g.GetOriginX();
    info.Top = offset.Y + view.GetGameHeight() / 2 - height / 2 - g.GetOriginY();
    info.Right = info.Left + width;
    info.Bottom = info.Top + height;
    const int32_t left = info.Left + side, top = info.Top + TITLE_HEIGHT + header;
    const int32_t right = info.Right - side, bottom = info.Bottom - footer - 3;
    info.Box = Rect(left, top, right - left, bottom - top);
    info.Area = Rect(left + 10, top + 10, right - left - 20, bottom - top - 20);
    const int32_t middle = left + (right - left) / 2;
    info.Header = {middle, top - 16};
    info.Footer = {middle, info.Bottom - footer + 1};

    AddBackAreas(g, info, pagesNum >= 2);
    std::string text = library::Language::LT(title);
    if (pagesNum >= 1) text += " " + std::to_string(page + 1) + "/" + std::to_string(pagesNum);
    DrawFrame(g, info, text);
    if ((flag & HideBox) == 0) DrawBox(g, info.Box);
    VfFormBase* const form = GetCurrentForm();
    if (pagesNum >= 2 && form && form->IsActive()) DrawPageArrows(g, *form, info);
    return info;
}

WindowInfo Window::Draw2(Graphics& g, const Point& offset, int32_t width, int32_t height, std::string_view title,
                         int32_t side, int32_t header, int32_t footer, Flags flag, int32_t page, int32_t pagesNum) {
    return Draw(g, offset, width + 218, height + 186, title, side + 8, header == -1 ? NARROW : header + 24,
                footer == -1 ? NARROW : footer + 21, flag, page, pagesNum);
}

void Window::DrawTalk(Graphics& g, const Rect& box, const Point& tail) {
    FillRounded(g, box.X, box.Y, box.Right(), box.Bottom(), OUTLINE);
    const auto bottom = static_cast<float>(box.Bottom()), tip = static_cast<float>(tail.Y + 2);
    const auto x = static_cast<float>(std::clamp(tail.X, box.X + 8, box.Right() - 8));
    g.FillTriangle(x - 6, bottom - 1, x + 6, bottom - 1, x, tip, OUTLINE);
    FillRounded(g, box.X + 1, box.Y + 1, box.Right() - 1, box.Bottom() - 1, PAPER);
    g.FillTriangle(x - 5, bottom - 2, x + 5, bottom - 2, x, tip - 2, PAPER);
}

ScrollComponent& WindowInfo::DrawScrollBar(Graphics& g, int32_t minimum, int32_t maximum, int32_t largeChange) const {
    VfFormBase& form = library::Deref(GetCurrentForm());
    auto* bar = form.GetComponent<ScrollComponent>("_scroll");
    if (!bar) {
        bar = form.AddComponent(std::make_shared<ScrollComponent>("_scroll", minimum, maximum, largeChange),
                                library::DisplayModes::Manual)
                  .get();
        bar->AutoSelection = false;
    }
    bar->SetRange(minimum, maximum, largeChange);
    bar->SetPosition(static_cast<float>(Box.X), static_cast<float>(Box.Y + 1), static_cast<float>(Box.Width + 4),
                     static_cast<float>(Box.Height - 2));
    bar->Draw(g);
    return *bar;
}

}  // namespace framework
