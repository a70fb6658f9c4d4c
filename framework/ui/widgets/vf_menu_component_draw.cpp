// Where a menu's buttons lie, and how they look.
#include <algorithm>
#include <array>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/widgets/vf_menu_component.h"
#include "framework/core/vf_util.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Config;
using library::Graph;
using library::Graphics;
using library::Point;
using library::Rect;
using library::RectF;
using library::ScopeExit;
using library::ToInt;
using Styles = VfMenuComponent::Styles;

namespace {

// The three pieces of a button are stretched to its height first, so that nothing shows through below them.
void DrawButton(Graphics& g, const Rect& button, int32_t frame) {
    library::Seb& seb = R::Component::Menu();
    const auto stretch = [&](const library::Sprite& piece, int32_t x, int32_t width) {
        // The middle piece has no width left when the two ends fill the button.
        if (width <= 0) return;
        g.DrawScaledImage(seb.GetImage(piece.TexId).get(), Rect(x, button.Y, width, button.Height),
                          {piece.U, piece.V, piece.W, piece.H});
    };
    const library::Sprite left = seb.GetSprite(frame, 0), right = seb.GetSprite(frame, 2);
    // The ends keep their own width and only grow in height; the middle takes what remains between
    // them.
    stretch(left, button.X, left.W);
    stretch(right, button.Right() - right.W, right.W);
    stretch(seb.GetSprite(frame, 1), button.X + left.W, button.Width - left.W - right.W);
    seb.DrawHorizontalLayer(g, button.X, button.Y, button.Width, frame, 0);
}

// Under the icon, beside it, or in the middle.
Rect GetTextRect(const Rect& button, Styles style) {
    // A strip of 6 near the lower edge: in a button 29 high it reaches from 19 to 25.
    if (style == Styles::Icon) return {button.X + 1, button.Bottom() - 10, button.Width - 2, 6};
    // Classic leaves 23 on the left for the icon. A button 69 wide so has 69 - 23 - 2 = 44 for its
    // text. The other styles have equal margins.
    const int32_t left = style == Styles::Classic ? 23 : style == Styles::Sub ? 7 : 4;
    const int32_t right = style == Styles::Classic ? 2 : left;
    return {button.X + left, button.Center().Y - 6, button.Width - left - right, 12};
}

}  // namespace

// --- Layout -------------------------------------------------------------------------------------------------

library::Size VfMenuComponent::GetMenuSize(Styles style) const {
    // In the order of Styles, whose value is the index: a new style needs its width at the same
    // place.
    constexpr std::array WIDTHS = {71, 40, 78, 43};
    // The first test asks for the style of the menu, not of the argument, so the sub menu of an
    // Icon menu gets buttons as high as the icons. Sub and Command ask for the Classic height
    // through the virtual call, so an override of that one reaches them too.
    const int32_t height = IsIcon() ? 29 : style == Styles::Classic ? 26 : GetMenuSize(Styles::Classic).Height;
    return {library::At(WIDTHS, static_cast<int32_t>(style)), height};
}

library::Size VfMenuComponent::GetPitch(Styles style) const {
    const library::Size size = GetMenuSize(style);
    // Buttons are drawn 2 narrower than their size, so with this pitch text buttons touch each
    // other.
    if (!IsIcon()) return {size.Width - 2, size.Height};
    // The pitch is not scaled. In a single column at 0.9 an icon 29 high is drawn 26 high at a
    // pitch of 28, which leaves a gap of 2.
    return {size.Width + 2, size.Height + (Columns() <= 1 ? -1 : 4)};
}

library::Size VfMenuComponent::GetDrawnSize(Styles style) const {
    const library::Size size = GetMenuSize(style);
    return {ToInt(size.Width * Scale.X), ToInt(size.Height * Scale.Y)};
}

// What is too large keeps its upper left corner inside.
Rect VfMenuComponent::KeepInside(Rect rect) const {
    // The limits are the component's own area, from Position() to Position() plus Size().
    const Point corner(Position()), end(Position() + library::PointF(Size().Width, Size().Height));
    rect.X = VfUtil::Clamp(rect.X, corner.X, end.X - rect.Width);
    rect.Y = VfUtil::Clamp(rect.Y, corner.Y, end.Y - rect.Height);
    return rect;
}

Rect VfMenuComponent::GetMenuRect(int32_t openFrame) const {
    const library::Size pitch = GetPitch(Style), last = IsIcon() ? GetDrawnSize(Style) : GetMenuSize(Style);
    const Cell count = GetItemCellNum();
    // All cells but the last count with their pitch, the last with its full size, and the border
    // is added. One Classic column of 4 rows is 71 + 1 = 72 wide and 3 * 26 + 26 + 3 = 107 high.
    Rect block(Offset.X, Offset.Y, (count.column - 1) * pitch.Width + last.Width + (IsIcon() ? 0 : 1),
               (count.row - 1) * pitch.Height + last.Height + (IsIcon() ? 1 : 3));
    // Icon menus are aligned to the right and, like Command menus, to the bottom; Offset then
    // shifts them from there.
    if (IsIcon()) block.X += ToInt(Position().X + Size().Width) - block.Width;
    if (IsIcon() || Style == Styles::Command) block.Y += ToInt(Position().Y + Size().Height) - block.Height;
    if (Style == Styles::Command && VfGamePad::GetInstance().IsOverlapStyle()) block.Y -= 35;  // above the soft keys
    block = KeepInside(block);
    if (IsIcon()) {
        // Comes after KeepInside, which would pull the block back in. The shift starts with the
        // menu at the right edge of the game view and shrinks to 0 within OPEN_LENGTH.
        block.X += Graph::Easing(VfGameView::GetInstance().GetGameWidth() - block.X, 0, OPEN_LENGTH, openFrame, 80);
    }
    return block;
}

Rect VfMenuComponent::GetSubRect() const {
    if (!expand_) return Rect::Null;
    const auto index = std::ranges::find(menuItems_, expand_, &std::unique_ptr<MenuItem>::get) - menuItems_.begin();
    const Rect main = GetMenuRect();
    const int32_t pitch = GetPitch(Styles::Sub).Height;
    // The sub menu starts level with its item: for the third one in a Classic menu, 2 * 26 = 52
    // below the top of the block. KeepInside moves it up if it would reach too far down.
    const int32_t top = main.Y + static_cast<int32_t>(index) * pitch;
    const int32_t above_last = (static_cast<int32_t>(expand_->Childs.size()) - 1) * pitch;
    if (IsIcon()) {
        const library::Size size = GetDrawnSize(Styles::Sub);
        // An Icon menu stands at the right, so its sub menu appears on the left with a gap of 6.
        return KeepInside({main.X - size.Width - 6, top, size.Width, above_last + size.Height + 1});
    }
    const library::Size size = GetMenuSize(Styles::Sub);
    // A text menu has it on the right, and the two borders overlap by 1.
    return KeepInside({main.Right() - 1, top + 1, size.Width + 2, above_last + size.Height + 3});
}

// --- Drawing ------------------------------------------------------------------------------------------------

void VfMenuComponent::OnDraw(Graphics& g, float /*x*/, float /*y*/, float /*width*/, float /*height*/) {
    for (const auto& item : menuItems_) {
        // Cleared even for an empty menu, and set again only for what is drawn below, so that the
        // items of a closed sub menu do not keep their old state. The keys rely on this through
        // GetColumn.
        item->Visible = false;
        for (const auto& child : item->Childs) child->Visible = false;
    }
    if (menuItems_.empty()) return;

    g.PushOrigin(0, 0, false);
    const ScopeExit restore([&g] { g.PopOrigin(); });
    {
        const bool is_console = Config::Platform() == Config::Platforms::NSwitch || Config::IsPS4();
        // An unfocused menu is dimmed, except an Icon menu without a parent on these consoles
        // while no sub menu is open.
        const bool dims = !Focused && (expand_ || !(is_console && IsIcon() && !Parent()));
        dims ? g.PushRenderMode(Graphics::OP_REPL, 200, 0) : g.PushRenderMode();
        // Ends with this block, so the finger below is not dimmed with the menu.
        const ScopeExit plain([&g] { g.PopRenderMode(); });
        // A Classic sub menu is drawn over its main menu. For the other styles the main menu comes
        // last and covers the sub menu.
        if (IsClassic()) DrawMenus(g, GetMenuRect(), menuItems_, Style, openMainFrame_);
        if (expand_) DrawMenus(g, GetSubRect(), expand_->Childs, Styles::Sub, openSubFrame_);
        if (!IsClassic()) DrawMenus(g, GetMenuRect(), menuItems_, Style, openMainFrame_);
    }
    // Once, and only after the items have been drawn, since the cursor goes to a DisplayRect that
    // DrawMenus has just set.
    if (std::exchange(resetJumpScreenCursor_, false)) JumpScreenCursor();
    DrawFinger(g);
}

// A frame grows from its corner while it opens, and uncovers its buttons.
void VfMenuComponent::DrawMenus(Graphics& g, const Rect& block, const MenuItems& items, Styles style,
                                int32_t openFrame) {
    const int32_t percent = Graph::Easing(0, 100, OPEN_LENGTH, openFrame, 0);
    const auto opened = [percent](int32_t length) { return Graph::Easing(0, length, 100, percent, 0); };
    const Rect border(block.X, block.Y, opened(block.Width), opened(block.Height));
    // The width of the border has been reduced by the opening already and is reduced again here,
    // so the buttons appear a little behind the frame. When it is fully open both have their whole
    // size.
    const library::Size uncovered(opened(border.Width - 2), opened(GetMenuSize(style).Height));
    if (!IsIcon()) DrawBorder(g, border);

    const library::Size pitch = GetPitch(style), size = GetDrawnSize(style);
    const int32_t columns = CountCells(items).column;
    std::array<int32_t, MAX_COLUMNS> rows{};
    for (const auto& item : items) {
        // Classic counts columns from the left, the others from the right: with 3 columns, column
        // 0 then lies at place 2. A sub menu has one column, so both ways give 0.
        const int32_t column = IsClassic() ? item->Column : columns - 1 - item->Column;
        const int32_t row = library::At(rows, item->Column)++;
        const Point at(block.X + 1 + column * pitch.Width, block.Y + 1 + row * pitch.Height);
        {
            // The clip starts 20 above and to the left of the button and is 20 larger, so it ends
            // exactly at the uncovered size: what sticks out at the upper left is not cut. Icon
            // menus slide in instead and uncover nothing.
            IsIcon() ? g.PushClip() : g.PushClip(at.X - 20, at.Y - 20, uncovered.Width + 20, uncovered.Height + 20);
            const ScopeExit restore([&g] { g.PopClip(); });
            DrawMenuItem(g, at, *item, style);
        }
        item->Visible = true;
        // The size as scaled, for the finger, the cursor and the touch area. AddTouchArea reads
        // these fields, so they have to be set before it.
        item->DisplayRect = {at.X, at.Y, size.Width - 2, size.Height};
        item->DisplayStyle = style;
        AddTouchArea(g, *item);
    }
}

void VfMenuComponent::DrawBorder(Graphics& g, const Rect& block) const {
    g.DrawRect2(block.X, block.Y, block.Width, block.Height, BorderShadowColor);
    // One less in width and height, which leaves the shadow colour as a line at the right and the
    // bottom.
    g.FillRect(block.X, block.Y, block.Width - 1, block.Height - 1, BorderColor);
    g.FillRect(block.X, block.Y, block.Width - 1, 1, BorderUpperColor);
}

VfMenuComponent::MenuStates VfMenuComponent::GetState(const MenuItem& item, Styles style) const {
    const bool is_icon = style == Styles::Icon;
    // Goes with the exception in OnDraw: such a menu is not dimmed, so it shows no selection while
    // it has no focus.
    if (is_icon && Config::IsConsole() && !Parent() && !Focused) return MenuStates::Normal;
    if (item.Id == select_) return MenuStates::Active;
    if (!expand_ || style == Styles::Sub) return MenuStates::Normal;
    const MenuItem* const selected = SelectedItem();
    // While a sub menu is open, the main items step back except the parent of the selection. With
    // ID_SAVE selected under ID_SYSTEM, ID_SYSTEM stays lit and ID_BUILD is dark.
    if (!selected || selected->Parent != &item) return MenuStates::Dark;
    return is_icon && expandOfTouch_ ? MenuStates::Normal : MenuStates::Active;
}

void VfMenuComponent::DrawMenuItem(Graphics& g, const Point& at, MenuItem& item, Styles style) {
    const library::Size size = GetMenuSize(style);
    // Unscaled, as the matrix below does the scaling; the size from GetDrawnSize would be scaled
    // twice.
    Rect button(at.X, at.Y, size.Width - 2, size.Height);
    const bool is_scaled = Scale.X != 1 || Scale.Y != 1;
    style == Styles::Icon ? g.PushFont(6) : g.PushFont();
    if (is_scaled) {
        g.PushMatrix(library::Matrix::Scale(Scale.X, Scale.Y));
        g.BeginLocalCoordination(button.X, button.Y);
    }
    // Undone in the reverse order of the pushes, also when the game's OnDrawMenuItem throws.
    const ScopeExit restore([&] {
        if (is_scaled) {
            g.EndLocalCoordination();
            g.PopMatrix();
        }
        g.PopFont();
    });

    const MenuStates state = GetState(item, style);
    g.SetColor(Graphics::BLACK);
    // Frames 0 and 1 are the plain and the active text button, 2 and 3 those of an Icon menu, its
    // sub menu included. Dark uses the plain frame; the state is passed on, so a game's class can
    // show the difference.
    DrawButton(g, button, (IsIcon() ? 2 : 0) + (state == MenuStates::Active ? 1 : 0));
    OnDrawMenuItem(g, button, item, GetTextRect(button, style), style, state);
}

// A text button reaches far beyond itself; the view shares what neighbours have in common.
void VfMenuComponent::AddTouchArea(Graphics& g, const MenuItem& item) const {
    const library::Size size = GetMenuSize(item.DisplayStyle);
    const float gap = IsIcon() ? 2 : 0;
    const RectF area(item.DisplayRect.X - gap, item.DisplayRect.Y - gap, size.Width * Scale.X + 2 * gap,
                     size.Height * Scale.Y + 2 * gap);
    if (item.DisplayStyle == Styles::Icon) {
        // At scale 1 the area runs from X - 2 to X + 42, while that of the neighbour on the right
        // starts at X + 40; cutting 2 makes them meet. Column 0 is the rightmost and has no such
        // neighbour.
        VfGameView::AddTouch(g, TID_MAINMENU, area.X, area.Y, area.Width - (item.Column == 0 ? 0 : 2), area.Height,
                             item.Id.Value());
        return;
    }
    const int32_t id = item.DisplayStyle == Styles::Sub ? TID_SUBMENU : TID_MAINMENU;
    // The collision bit comes from the id of the touch area, so main and sub items get different
    // ones unless their ids differ by a multiple of 32. The mask keeps the shift within the 32
    // bits.
    VfGameView::AddTouch(g, id, area.X, area.Y - 10, area.Width + 40, area.Height + 20, item.Id.Value(),
                         library::TouchOption::Create()->Collision(static_cast<int32_t>(1U << (id & 31))));
}

void VfMenuComponent::JumpScreenCursor() const {
    const MenuItem* const selected = SelectedItem();
    // Without a selection it is the first item. There is one, because OnDraw has returned before
    // this for an empty menu.
    const Point at = (selected ? selected : menuItems_.front().get())->DisplayRect.Center();
    // What is left of an Icon menu's way in. Subtracting it sends the cursor to where the button
    // will come to rest; for text menus it is 0.
    const int32_t sliding = GetMenuRect().X - GetMenuRect(OPENED).X;
    const float ratio = VfGameView::GetInstance().GetScaleRatio();
    // The ratio is in percent: at 150 a place at 200 becomes 300 on the screen.
    library::Canvas::GetInstance().JumpScreenCursor(ratio * (at.X - sliding) / 100, ratio * at.Y / 100);
}

void VfMenuComponent::DrawFinger(Graphics& g) const {
    const MenuItem* const selected = SelectedItem();
    if (!hasKeyPad_ || !selected || !Focused || !Form() || Form() != FormManager::GetInstance().GetTopForm()) return;
    const Rect& button = selected->DisplayRect;
    // The finger stands to the right of a text button and points back at it, unless fewer than 20
    // remain to the edge of the view; then, and for icons, it points from the left side.
    if (!IsIcon() && button.Right() < VfGameView::GetInstance().GetGameWidth() - 20) {
        R::Component::DrawFinger(g, button.Right() + 1, button.Center().Y, library::Dir::LEFT);
    } else {
        R::Component::DrawFinger(g, button.X + (IsIcon() ? 3 : -3), button.Center().Y, library::Dir::RIGHT);
    }
}

}  // namespace framework
