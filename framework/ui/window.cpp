#include "framework/ui/window.h"

#include <string>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/widgets/message_dialog_component.h"
#include "framework/ui/r.h"
#include "framework/ui/widgets/scroll_component.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/core/vf_util.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/language/language.h"
#include "library/types/geometry/dir.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Dir;
using library::Graphics;
using library::Point;
using library::Rect;
using library::Seb;
using library::Sprite;
using library::TouchOption;

namespace {

// What the frames of the sprite sets are. A frame has the lines 0 to 8; title bar or tails follow.
constexpr int32_t FRAME = 0, BAR = 1, TOUCHED_BAR = 2, COLORS = 3;
constexpr int32_t LEFT_EDGE = 3, LAST_CORNER = 8, TITLE_LEFT = 9, TITLE_MIDDLE = 10, TITLE_RIGHT = 11, TAILS = 9;

constexpr int32_t NARROW_MARGIN = 8;
constexpr int32_t WINDOW_EDGE = 5;   // of the view, which windows and touches keep clear of
constexpr int32_t DESIGN_FONT = 12;  // for which the bars were drawn

VfFormBase* GetCurrentForm() { return dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetCurrentForm()); }

// --- Colours ------------------------------------------------------------------------------------------------

// A colour that is read from a picture once. `plain` stands in while the picture is missing.
struct Swatch {
    R::Component::SebIndex seb;
    int32_t frame, line;
    uint32_t plain;
    bool at_left = false;  // else in the middle
    uint32_t color = 0;

    uint32_t Get() {
        if (color != 0) return color;
        const Seb& set = R::Component::Find(seb);
        const Sprite sprite = set.GetSprite(frame, line);
        if (!set.GetImage(sprite.TexId)) return plain;
        return color = set.GetPixel(frame, line, at_left ? 0 : sprite.W / 2, sprite.H / 2) | Graphics::BLACK;
    }
};

constexpr uint32_t WINDOW_INK = 0xFF3A2A20, HIGHLIGHT = 0xFFFFE9A8, SAND = 0xFFD9BE8C;
constinit Swatch select_back{R::Component::BOX, BAR, 0, HIGHLIGHT};
constinit Swatch select_text{R::Component::BOX, COLORS, 1, WINDOW_INK};
constinit Swatch box_text{R::Component::BOX, COLORS, 0, WINDOW_INK};
constinit Swatch border{R::Component::BOX, FRAME, LEFT_EDGE, SAND, true};
constinit Swatch command_back{R::Component::WINDOW, BAR, 0, HIGHLIGHT};
constinit Swatch command_text{R::Component::WINDOW, COLORS, 2, WINDOW_INK};
constinit Swatch window_text{R::Component::WINDOW, COLORS, 1, WINDOW_INK};
constinit Swatch title_text{R::Component::WINDOW, COLORS, 0, WINDOW_INK};

// --- Windows ------------------------------------------------------------------------------------------------

Rect GetTitleBar() { return R::Component::Window().GetBRect(FRAME, TITLE_MIDDLE); }

Point Place(const Graphics* g, const Point& offset, int32_t width, int32_t height) {
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t room = view.GetGameHeight(), centred = room / 2 - height / 2;
    Point at = offset + Point(view.GetGameWidth() / 2 - width / 2, centred) + Window::WindowOffset;
    if (view.GetWidth() < view.GetHeight() && VfGamePad::GetInstance().IsOverlapStyle()) {
        at.Y -= view.GetSideSoftHeight() / 2 + 1;  // clear of the soft keys
    }
    if (!g) return at;
    if (g->GetScale() == library::Deref(library::IApplication::FindCurrentApp()).GetScaleRatio(false)) {
        at.Y = height > room - 25 ? centred + std::min(Window::WindowOffset.Y, (room - height) / 2 - 1)
                                  : std::min(at.Y, room - height - WINDOW_EDGE);
    }
    return at - Point(g->GetOriginX(), g->GetOriginY());
}

WindowInfo LayOut(Graphics* g, bool has_title, const WindowShape& shape) {
    const Rect bar = GetTitleBar();
    const int32_t width = shape.width + shape.wider + Window::ScrollExpand;
    const int32_t height = shape.height + shape.taller + (has_title ? bar.Height : 0);
    const Point at = Place(g, shape.offset, width, height);

    WindowInfo info;
    info.g_ = g;
    info.Left = at.X;
    info.Top = at.Y;
    info.SetWidth(width);
    info.SetHeight(height);
    info.Box = {info.Left + shape.side, info.Top + bar.Bottom() + shape.header,
                info.Right - shape.side - Window::ScrollExpand, info.Bottom - shape.footer - 3};
    const Rect box = info.Box;
    info.Header = {box.Center().X, box.Y - 16};
    info.Footer = {box.Center().X, info.Bottom - shape.footer + 1};
    info.Area = {box.X + 10, box.Y + 10, box.Width - 20, box.Height - 20};
    return info;
}

// A question wants its answer.
bool CanCloseByTouch(Window::Flags flag) {
    if ((flag & Window::InvalidTouchClose) != 0 || library::Canvas::GetInstance().GetShowBackSoftKey() == -1) {
        return false;
    }
    const VfFormBase* const form = GetCurrentForm();
    const auto* const dialog = form ? form->GetComponent<MessageDialogComponent>() : nullptr;
    return !dialog || dialog->Buttons.size() < 2;
}

// Left and right of the window and below it. A finger that misses an arrow does not close it.
void AddBackAreas(const WindowInfo& window, bool has_arrows) {
    constexpr int32_t ARROW_ROW = 30;
    VfGameView& view = VfGameView::GetInstance();
    Graphics* const g = window.g_;
    const Point origin = g ? Point(g->GetOriginX(), g->GetOriginY()) : Point(0, 0);
    const int32_t top = has_arrows ? window.Top + ARROW_ROW : -origin.Y, bottom = view.GetGameHeight() - origin.Y;
    const auto add = [&](int32_t left, int32_t right, int32_t y) {
        if (right <= left || bottom <= y) return;
        const auto option = TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY);
        g ? VfGameView::AddTouch(*g, VfGameView::ID_BACK, left, y, right - left, bottom - y, 0, option)
          : view.AddTouchComponent(VfGameView::ID_BACK, left, y, right - left, bottom - y, 0, option);
    };
    add(WINDOW_EDGE - origin.X, window.Left, top);
    add(window.Right, view.GetGameWidth() - WINDOW_EDGE - origin.X, top);
    add(window.Left, window.Right, window.Bottom);
}

void DrawPageArrows(Graphics& g, const WindowInfo& window, bool press_keys) {
    VfFormBase* const form = GetCurrentForm();
    if (!form || !form->IsActive()) return;
    if (!form->windowPage_) form->windowPage_ = std::make_unique<VfFormBase::WindowPage>();
    form->windowPage_->add_ = 0;
    form->windowPage_->keyEnable_ = press_keys;

    const auto on_touch = [owner = form->weak_from_this()](const library::TouchEvent& event) {
        if (const auto turned = std::static_pointer_cast<VfFormBase>(owner.lock())) turned->OnTouchPagePress(event);
    };
    constexpr int32_t INSET = 18, CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    const int32_t y = window.Top + GetTitleBar().Center().Y;
    VfGameView::DrawPageArrow(g, window.Left + INSET, y, Dir::LEFT, -1, true, CENTRED, on_touch);
    VfGameView::DrawPageArrow(g, window.Right - INSET, y, Dir::RIGHT, -1, true, CENTRED, on_touch);
}

// Where the tail of a talk box points: to the side on which the speaker is farther away.
int32_t GetTailDirection(const Rect& box, const Point& speaker) {
    const auto beyond = [](int32_t at, int32_t begin, int32_t end) {
        return at <= begin ? at - begin - 1 : at >= end ? at - end + 1 : 0;
    };
    const int32_t dx = beyond(speaker.X, box.X, box.Right()), dy = beyond(speaker.Y, box.Y, box.Bottom());
    const bool is_beside = box.Contains(box.X, speaker.Y), is_in_line = box.Contains(speaker.X, box.Y);
    if (!is_beside && (is_in_line || std::abs(dx) < std::abs(dy))) return dy < 0 ? Dir::UP : Dir::DOWN;
    return dx < 0 ? Dir::LEFT : Dir::RIGHT;
}

// --- Rows ---------------------------------------------------------------------------------------------------

struct RowKind {
    R::Component::SebIndex seb;
    int32_t touch_id;
    Swatch &text, &active_text;
};
constexpr RowKind COMMAND{R::Component::WINDOW, VfGameView::ID_DLGCMD, window_text, command_text};
constexpr RowKind SELECT{R::Component::BOX, VfGameView::ID_DLGSEL, box_text, select_text};

void DrawRowBar(Graphics& g, Seb& seb, const Rect& row, bool is_touched) {
    const float scale = static_cast<float>(row.Height) / DESIGN_FONT;
    g.PushMatrix(library::Matrix::Scale(scale, scale));
    seb.DrawHorizontalLayer(g, row.X, row.Center().Y - library::ToInt(scale * seb.GetBRect(BAR).Height * 0.5F),
                            library::ToInt(row.Width / scale), is_touched ? TOUCHED_BAR : BAR, 0);
    g.PopMatrix();
}

void DrawRowCursor(Graphics& g, const Rect& row) {
    const VfFormBase* const form = GetCurrentForm();
    if (form && !form->IsActive()) return;
    const auto poke = static_cast<int32_t>(library::JSystem::CurrentTimeMillis() / 200 % 2) * 2;
    R::Component::Finger().Draw(g, row.Right() - 1 - poke, row.Center().Y - 3, Dir::LEFT, -1);
}

Rect DrawRow(Graphics& g, const RowKind& kind, const Window::TextRenderDelegate& render, const Point& corner,
             int32_t width, const Window::Row& row) {
    const Rect box(corner.X, corner.Y, width, g.GetFont().GetHeight());
    const bool can_touch = row.touch != Window::NO_TOUCH;
    if (row.active) {
        DrawRowBar(g, R::Component::Find(kind.seb), box,
                   can_touch && VfGameView::GetInstance().CheckTouch(kind.touch_id, row.touch));
    }
    if (g.GetColor() != Graphics::GRAY && g.GetColor() != Graphics::RED) {
        g.SetColor((row.active ? kind.active_text : kind.text).Get());
    }
    if (render) render(g, box.X, box.Y, width);
    if (row.active && row.cursor) DrawRowCursor(g, box);
    if (can_touch) VfGameView::AddTouch(g, kind.touch_id, box.X, box.Y, width, box.Height, row.touch, row.option);
    return box;
}

// Corner and width of a row around a text.
std::pair<Point, int32_t> FitRow(Graphics& g, std::string_view text, const Point& top, int32_t margin) {
    const int32_t width = g.StringWidth(text) + 2 * margin;
    const float left = Graphics::GetAnchorPositionF(top.X, 0, width, 0, Graphics::ANCHOR_CENTER)[0];
    return {Point(library::ToInt(left), top.Y), width};
}

}  // namespace

uint32_t Window::SelectBackColor() { return select_back.Get(); }
uint32_t Window::SelectTextColor() { return select_text.Get(); }
uint32_t Window::TextColor() { return box_text.Get(); }
uint32_t Window::CommandBackColor() { return command_back.Get(); }
uint32_t Window::CommandTextColor() { return command_text.Get(); }
uint32_t Window::BorderColor() { return border.Get(); }
uint32_t Window::WindowTextColor() { return window_text.Get(); }

// --- Windows ------------------------------------------------------------------------------------------------

WindowInfo Window::Draw(Graphics& g, Title title, const WindowShape& shape) {
    WindowInfo info = LayOut(&g, title.has_value(), shape);
    LastFrame = {info.Left + g.GetOriginX(), info.Top + g.GetOriginY(), info.Width(), info.Height()};
    const Flags flags = shape.flags;
    const bool has_arrows = (flags & (HidePage | HideWnd)) == 0 && shape.pages >= 2;
    if (CanCloseByTouch(flags)) AddBackAreas(info, has_arrows);

    std::string counted;
    if (shape.pages >= 1) {
        counted = library::Language::LT(title.value_or("")) + " " + std::to_string(shape.page + 1) + "/" +
                  std::to_string(shape.pages);
        title = counted;
    }
    if ((flags & HideWnd) == 0) info.Title = DrawWindow(g, info.Left, info.Top, info.Width(), info.Height(), title);
    if ((flags & HideBox) == 0) DrawBox(g, info.Box.Left, info.Box.Top, info.Box.Width(), info.Box.Height());
    if (has_arrows) DrawPageArrows(g, info, PageToKey && (flags & InvalidPageToKey) == 0);
    return info;
}

WindowInfo Window::Draw2(Graphics& g, Title title, const WindowShape& shape) {
    const auto widen = [](int32_t margin, int32_t usual) {
        return margin == WindowShape::NARROW ? NARROW_MARGIN : margin + usual;
    };
    WindowShape whole = shape;
    whole.side += DefaultSide;
    whole.header = widen(shape.header, DefaultHeader);
    whole.footer = widen(shape.footer, DefaultFooter);
    return Draw(g, title, whole);
}

WindowInfo Window::Measure(Title title, const WindowShape& shape) {
    const WindowInfo info = LayOut(nullptr, title.has_value(), shape);
    if (CanCloseByTouch(shape.flags)) AddBackAreas(info, false);
    return info;
}

int32_t Window::PageChange() {
    const VfFormBase* const form = GetCurrentForm();
    return form && form->windowPage_ ? form->windowPage_->add_ : 0;
}

// --- Their parts --------------------------------------------------------------------------------------------

Rect Window::DrawWindow(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, Title title) {
    Seb& seb = R::Component::Window();
    seb.DrawRectLayer(g, x, y, width, height, FRAME, 0);
    if (!title) return Rect::Null;

    // The bar keeps the distances from the frame's sides at which it was designed.
    const Sprite corner = seb.GetSprite(FRAME, LAST_CORNER);
    const Sprite left = seb.GetSprite(FRAME, TITLE_LEFT), right = seb.GetSprite(FRAME, TITLE_RIGHT);
    const Rect bar(x + left.X, y + left.Y, width - corner.X - corner.W + right.X + right.W - left.X, left.H);
    seb.DrawHorizontalLayer(g, bar.X, bar.Y, bar.Width, FRAME, TITLE_LEFT);
    g.SetColor(title_text.Get());
    g.DrawText(*title, bar.X + left.W, bar.Center().Y - g.GetFont().GetHeight() / 2, bar.Width - left.W - right.W,
               Graphics::ANCHOR_CENTER);  // between the ornaments
    return bar;
}

void Window::DrawBox(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    R::Component::Box().DrawRectLayer(g, x, y, width, height, FRAME, 0);
}

void Window::DrawTalk(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    R::Component::Talk().DrawRectLayer(g, x, y, width, height, FRAME, 0);
}

void Window::DrawTalk(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, const Point& fukiPosition) {
    DrawTalk(g, x, y, width, height);
    const Rect box(x, y, width, height);
    if (box.Contains(fukiPosition.X, fukiPosition.Y)) return;

    // A tail lies where it was designed on the smallest box, and slides along its side.
    Seb& seb = R::Component::Talk();
    const int32_t dir = GetTailDirection(box, fukiPosition);
    const Sprite corner = seb.GetSprite(FRAME, LAST_CORNER), tail = seb.GetSprite(FRAME, TAILS + dir);
    if (dir == Dir::UP || dir == Dir::DOWN) {
        x = VfUtil::Clamp(fukiPosition.X, x, box.Right() - 2 * tail.X - tail.W);
    } else {
        y = VfUtil::Clamp(fukiPosition.Y, y, box.Bottom() - 2 * tail.Y - tail.H);
    }
    if (dir == Dir::DOWN) y = box.Bottom() - corner.Y - corner.H;
    if (dir == Dir::RIGHT) x = box.Right() - corner.X - corner.W;
    seb.Draw(g, x, y, FRAME, TAILS + dir);
}

Rect Window::DrawCommand(Graphics& g, std::string_view text, const Point& top, const Row& row) {
    const auto [corner, width] = FitRow(g, text, top, row.margin);
    return DrawCommandBox(g, text, corner, width, row);
}

Rect Window::DrawSelect(Graphics& g, std::string_view text, const Point& top, const Row& row) {
    const auto [corner, width] = FitRow(g, text, top, row.margin);
    return DrawSelectBox(g, text, corner, width, row);
}

Rect Window::DrawCommandBox(Graphics& g, std::string_view text, const Point& corner, int32_t width, const Row& row) {
    const auto write = [text](Graphics& into, int32_t left, int32_t top, int32_t room) {
        into.DrawText(text, left, top + (DESIGN_FONT - into.GetFont().GetHeight()) * 0.5F, room,
                      Graphics::ANCHOR_CENTER);
    };
    return DrawCommandBox(g, write, corner, width, row);
}

Rect Window::DrawCommandBox(Graphics& g, const TextRenderDelegate& render, const Point& corner, int32_t width,
                            const Row& row) {
    Row command = row;
    if (row.touch != NO_TOUCH) {  // the bar shows the touch
        command.option = (row.option ? row.option : TouchOption::Create())->DenyFlag(TouchOption::FLAG_TOUCH_LIGHT);
    }
    return DrawRow(g, COMMAND, render, corner, width, command);
}

Rect Window::DrawSelectBox(Graphics& g, std::string_view text, const Point& corner, int32_t width, const Row& row) {
    const auto write = [text](Graphics& into, int32_t left, int32_t top, int32_t room) {
        into.DrawText(text, left, top, room, Graphics::ANCHOR_CENTER);
    };
    return DrawSelectBox(g, write, corner, width, row);
}

Rect Window::DrawSelectBox(Graphics& g, const TextRenderDelegate& render, const Point& corner, int32_t width,
                           const Row& row) {
    return DrawRow(g, SELECT, render, corner, width, row);
}

// --- WindowInfo ---------------------------------------------------------------------------------------------

Graphics& WindowInfo::Target() const { return library::Deref(g_); }

Rect WindowInfo::DrawCommand(std::string_view text, const Point& top, const Window::Row& row) const {
    return Window::DrawCommand(Target(), text, top, row);
}

Rect WindowInfo::DrawSelect(std::string_view text, const Point& top, const Window::Row& row) const {
    return Window::DrawSelect(Target(), text, top, row);
}

void WindowInfo::DrawBox(int32_t x, int32_t y, int32_t width, int32_t height) const {
    Window::DrawBox(Target(), x, y, width, height);
}

void WindowInfo::DrawTalk(int32_t x, int32_t y, int32_t width, int32_t height) const {
    Window::DrawTalk(Target(), x, y, width, height);
}

void WindowInfo::DrawTalk(int32_t x, int32_t y, int32_t width, int32_t height, const Point& fukiPosition) const {
    Window::DrawTalk(Target(), x, y, width, height, fukiPosition);
}

void WindowInfo::SetTextColor(bool selected) const {
    Target().SetColor(selected ? Window::SelectTextColor() : Window::TextColor());
}

ScrollComponent& WindowInfo::DrawScrollBar(int32_t minimum, int32_t maximum, int32_t largeChange) const {
    constexpr const char* NAME = "_scroll";
    library::FormBase& form = library::Deref(FormManager::GetInstance().GetCurrentForm());
    auto* bar = form.GetComponent<ScrollComponent>(NAME);
    if (!bar) {
        const auto made = std::make_shared<ScrollComponent>(NAME, ScrollComponent::Orientations::Vertical,
                                                            ScrollComponent::ScrollStyles::ScrollBar, 0, 100, 10);
        bar = form.AddComponent(made, library::DisplayModes::Manual).get();
    }
    bar->SetRange(minimum, maximum, largeChange);
    bar->AutoSelection = false;
    bar->SetPosition(Box.Left, Box.Top + 1, Box.Width() + Window::ScrollOffset + Window::ScrollExpand + 4,
                     Box.Height() - 2);
    bar->Draw(Target());
    return *bar;
}

}  // namespace framework
