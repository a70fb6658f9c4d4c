/*
 * Runs a panel of cells under tabs, which a subclass fills through its hooks. Each update moves
 * the cursor by keys and hands a decided entry to OnChoose; each draw places the panel anew from
 * the sizes in the skin and registers the touch areas along with the pictures. A tapped tab comes
 * back through SetTouchValue. Both ways meet in page_, select_ and scrollValue_, which OpenTab and
 * MoveTo keep in step. Until frame_ reaches OPENING the panel grows and the cursor stands still.
 */
#include "game/forms/screens/build/grid_menu.h"

#include <algorithm>
#include <optional>

#include "framework/ui/view/vf_touch_guide.h"
#include "framework/world/world_component.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/app/input/joystick.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace game {

using library::Canvas;
using library::Rect;
using library::TouchOption;

namespace {

// Inside the panel's edge, in pixels. At the right lies the scroll bar.
constexpr int32_t TAB_INSET = 3, GRID_LEFT = 4, GRID_TOP = 5, GRID_RIGHT = 10, GRID_BOTTOM = 4;
constexpr int32_t GRID_GAP = 1;

}  // namespace

// The blur belongs to the world, not to this screen, so OnFinish has to take it off again. An
// override that leaves out this call breaks the pair.
void GridMenu::OnInit() { apdat_->World().SetBlur(true); }

void GridMenu::OnFinish() { apdat_->World().SetBlur(false); }

// --- The cursor ---------------------------------------------------------------------------------------------

void GridMenu::OnUpdate() {
    if (!IsOpen()) return;
    MoveCursor();
    // The cursor may rest on an empty cell, where there is nothing to choose.
    if (Decided() && HasSelection()) OnChoose();
}

void GridMenu::SetTouchValue(int32_t type, int32_t value) {
    if (type != GameView::VALUE_PAGE) return Screen::SetTouchValue(type, value);
    // A tap on the open tab changes nothing. Otherwise the remainder brings the old position into
    // the new tab: cell 14 among 6 entries becomes cell 2. The max avoids a division by zero for
    // an empty tab.
    if (value != page_) OpenTab(value, select_ % std::max(CountEntries(value), 1), 0);
}

int32_t GridMenu::CountRows() const {
    const library::Size grid = GetBuildTable();
    // Rounded up, then raised to the visible rows: 13 entries in 5 columns make 3 rows, but a
    // panel 4 rows high counts 4. So CountRows() minus the grid's height is never negative.
    return std::max((CountEntries(page_) + grid.Width - 1) / grid.Width, grid.Height);
}

// Beyond the first and the last column lie the other tabs, or with only one the other end of the row.
void GridMenu::MoveCursor() {
    Canvas& canvas = GetCanvas();
    const library::Size grid = GetBuildTable();
    int32_t column = select_ % grid.Width, row = select_ / grid.Width;
    StepUpDown(row, CountRows());
    if (CountTabs() == 1) {
        StepSideways(column, grid.Width);
        return MoveTo(column, row);
    }
    // column changes only if the key is down, as && stops before it. Going out at the left enters
    // the previous tab at the right end of its top row, or at its last entry if that row is
    // shorter.
    if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT) && --column < 0) return OpenTab(page_ - 1, grid.Width - 1, 0);
    if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) && ++column == grid.Width) return OpenTab(page_ + 1, 0, 0);
    // Settles the scrolling for this row before it is subtracted below; otherwise the row passed
    // on could lie outside the view.
    MoveTo(column, row);
    // Unlike the sideways keys these keep the column and the height on the screen: row 5 scrolled
    // by 3 lands in row 2 of the new tab.
    if (canvas.CheckKeyRepeat(Canvas::KEY_ZL)) return OpenTab(page_ - 1, column, row - scrollValue_);
    if (canvas.CheckKeyRepeat(Canvas::KEY_ZR)) return OpenTab(page_ + 1, column, row - scrollValue_);
}

void GridMenu::MoveTo(int32_t column, int32_t row) {
    const library::Size grid = GetBuildTable();
    select_ = row * grid.Width + column;
    // Scrolls no further than needed to show the row. With 3 visible rows, going to row 5 from
    // scroll 1 gives 3, so rows 3 to 5 show. The min stops the view at the last full panel of
    // rows.
    scrollValue_ = std::min(std::clamp(scrollValue_, row - grid.Height + 1, row), CountRows() - grid.Height);
}

void GridMenu::OpenTab(int32_t tab, int32_t column, int32_t row) {
    // Adding the count first lets -1 wrap round: with 3 tabs, -1 becomes 2 and 3 becomes 0.
    page_ = (tab + CountTabs()) % CountTabs();
    // Here the last index is the value and the wanted cell the upper limit. With 6 entries,
    // wanting cell 9 gives 5 and cell 2 gives 2; an empty tab gives 0, which HasSelection then
    // turns down. The wanted cell must not be negative.
    select_ = std::clamp(CountEntries(page_) - 1, 0, row * GetBuildTable().Width + column);
    scrollValue_ = 0;
    GameView::ClearMarker();
}

// --- Drawing ------------------------------------------------------------------------------------------------

void GridMenu::OnDraw(Graphics& g) {
    const ViewScope whole_view(g);
    {
        const bool is_scaled = !pad_->IsOverlapStyle();
        if (is_scaled) BeginWindow(g);
        // Closes the window when this block ends, before the bar is drawn, since the bar is placed
        // by the view and not by the window.
        const library::ScopeExit end([&] {
            if (is_scaled) EndWindow();
        });
        DrawPanel(g, PlacePanel());
    }
    library::Seb& picture = GetSkin().bar;
    // The zeros for x and width are filled in by GetBottomSize.
    Rect bar(0, view_->GetGameHeight() - picture.GetBRect().Height, 0, picture.GetBRect().Height);
    view_->GetBottomSize(bar.X, bar.Width);
    picture.DrawRect(g, bar.X, bar.Y, bar.Width, bar.Height, 0, library::Seb::WrapModes::Scale,
                     library::Seb::WrapModes::Scale);
    if (HasSelection()) DrawBar(g, bar);
}

// In the middle of the view, unless the bar needs that room.
Rect GridMenu::PlacePanel() const {
    const Skin skin = GetSkin();
    const library::Size grid = GetBuildTable();
    const Rect box = skin.box.GetBRect();
    // A row has one gap fewer than cells, hence the single GRID_GAP taken off. Five boxes 30 wide
    // make 4 + 155 - 1 + 10 = 168.
    const int32_t width = GRID_LEFT + grid.Width * (box.Width + GRID_GAP) - GRID_GAP + GRID_RIGHT;
    const int32_t height =
        skin.tab.GetBRect().Height + GRID_TOP + grid.Height * (box.Height + GRID_GAP) - GRID_GAP + GRID_BOTTOM;
    // The lowest top edge that still leaves 2 pixels between the panel and the bar.
    const int32_t lowest = view_->GetGameHeight() - skin.bar.GetBRect().Height - height - 2;
    return {view_->GetGameWidth() / 2 - width / 2, std::min(view_->GetGameHeight() / 2 - height / 2, lowest), width,
            height};
}

void GridMenu::DrawPanel(Graphics& g, const Rect& panel) {
    enum : int32_t { OUTER, INNER, MIDDLE, GROUND };
    const auto color = [this](int32_t frame) { return GetSkin().color.GetTextureColor(frame, 0); };
    // Width and height grow from 0 while x and y stay, so the panel opens from its top left
    // corner.
    const int32_t width = library::Graph::Easing(0, panel.Width, OPENING, frame_, 0);
    const int32_t height = library::Graph::Easing(0, panel.Height, OPENING, frame_, 0);
    {
        const ClipScope growing(g, panel.X, panel.Y, width, height);
        g.FillRect(panel.X, panel.Y, width, height, color(GROUND));
        DrawCells(g, panel);
    }
    g.DrawRect2(panel.X, panel.Y, width, height, color(OUTER));
    g.DrawRect2(panel.X + 1, panel.Y + 1, width - 2, height - 2, color(MIDDLE));
    // Shares its corner with the middle line but is a pixel smaller. It comes last so that the
    // middle line stays visible at the right and bottom alone.
    g.DrawRect2(panel.X + 1, panel.Y + 1, width - 3, height - 3, color(INNER));
    // Before the tabs and arrows, whose taps its wide margin would take.
    if (IsOpen()) DrawScrollBar(g, panel);
    {
        // Clips the tabs just while the panel grows; once it is open the optional stays empty.
        std::optional<ClipScope> growing;
        if (!IsOpen()) growing.emplace(g, panel.X, panel.Y, width, height);
        DrawTabs(g, panel);
    }
    if (CountTabs() > 1) DrawTabArrows(g, panel);
    // A guide set by a cell or tab during the opening is dropped here, so it can't linger into a
    // later frame.
    if (!IsOpen()) return touchGuide_.reset();

    const library::Size grid = GetBuildTable();
    const Rect cell = PlaceCell(panel, select_);
    // No finger for a row out of view. Scrolled by 2 with 3 visible rows, rows 2 to 4 qualify.
    if (select_ / grid.Width >= scrollValue_ && select_ / grid.Width < scrollValue_ + grid.Height) {
        DrawFinger(g, cell.X - 5, cell.Bottom() - 15);
    }
    if (touchGuide_) TouchGuide::Draw(g, *touchGuide_);  // here it is in the panel's own scale
    touchGuide_.reset();
}

Rect GridMenu::PlaceCell(const Rect& panel, int32_t index) const {
    const Skin skin = GetSkin();
    const Rect box = skin.box.GetBRect();
    const int32_t columns = GetBuildTable().Width, top = panel.Y + skin.tab.GetBRect().Height + GRID_TOP;
    // Scrolling shifts whole rows: in 5 columns, index 12 at scroll 1 is column 2 of the second
    // visible row. Indexes out of view give a place outside the grid.
    return {panel.X + GRID_LEFT + index % columns * (box.Width + GRID_GAP),
            top + (index / columns - scrollValue_) * (box.Height + GRID_GAP), box.Width, box.Height};
}

void GridMenu::DrawCells(Graphics& g, const Rect& panel) {
    const library::Size grid = GetBuildTable();
    const int32_t first = scrollValue_ * grid.Width;
    // Runs over the visible cells, filled or not. Those past the last entry get an empty box and a
    // touch area that cancels the tap, and DrawCell isn't called for them, so subclasses needn't
    // check the index.
    for (int32_t index = first; index < first + grid.Width * grid.Height; ++index) {
        const Rect cell = PlaceCell(panel, index);
        const bool has_entry = index < CountEntries(page_);
        GetSkin().box.Draw(g, cell.X, cell.Y, index == select_ ? 1 : 0, -1);
        if (has_entry) DrawCell(g, cell, index);
        const auto option =
            TouchOption::Create(TouchOption::FLAG_MARKER | (has_entry ? 0 : TouchOption::FLAG_CANCEL_TOUCH));
        option->Margin(index % grid.Width == 0 ? 10 : 0, 0, 0, 0);  // a list's own would reach into the next cell
        GameView::AddTouch(g, GameView::ID_SLIST, cell.X, cell.Y, cell.Width, cell.Height,
                           GameView::VALUE_SELECT | index, option);
    }
}

// It takes no tap from the cells, and its cursor steps by whole rows.
void GridMenu::DrawScrollBar(Graphics& g, const Rect& panel) const {
    const library::Size grid = GetBuildTable();
    // Counts the filled rows alone, without the minimum of CountRows, so a short tab reports fewer
    // rows than the panel shows.
    const int32_t rows = (CountEntries(page_) + grid.Width - 1) / grid.Width;
    const int32_t top = panel.Y + GetSkin().tab.GetBRect().Height + 6;
    const Rect bar(panel.Right() - 8, top, 3, panel.Bottom() - 5 - top);
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, bar.X, bar.Y, bar.Width, bar.Height, GameView::VALUE_SCROLL,
                       TouchOption::Create({rows, grid.Height, GameView::VALUE_SELECT, grid.Width})
                           ->Margin(2, 40, 0, 0));  // a list's own would reach over the last column
    GameView::AddTouch(g, GameView::ID_SCROLLBG, bar.X, bar.Y, bar.Width, bar.Height, 0,
                       TouchOption::Create({grid.Width}, TouchOption::FLAG_MIN_PRIORITY));
}

void GridMenu::DrawTabs(Graphics& g, const Rect& panel) {
    library::Seb& picture = GetSkin().tab;
    // The added gap makes up for the last tab having none after it. A panel 168 wide with 3 tabs
    // gives 163 / 3 - 1 = 53; pixels lost in the division stay free at the right.
    const int32_t tabs = CountTabs(), width = (panel.Width - 2 * TAB_INSET + GRID_GAP) / tabs - GRID_GAP;
    for (int32_t tab = 0; tab < tabs; ++tab) {
        const Rect area(panel.X + TAB_INSET + tab * (width + GRID_GAP), panel.Y + TAB_INSET, width,
                        picture.GetBRect().Height);
        picture.DrawHorizontalLayer(g, area.X, area.Y, area.Width, tab == page_ && picture.Length() > 1 ? 1 : 0, 0);
        DrawTab(g, area, tab);
        // A single tab is a mere heading and takes no taps.
        if (tabs == 1) continue;
        // A pixel wider on both sides, so that no tap falls into the gap between two tabs.
        GameView::AddTouch(g, GameView::ID_BUILDTAB, area.X - 1, area.Y, area.Width + 2, area.Height,
                           GameView::VALUE_PAGE | tab, TouchOption::Create()->Margin(0, 0, 30, 3));
    }
}

// Each presses its key, as if the cursor went that way.
void GridMenu::DrawTabArrows(Graphics& g, const Rect& panel) const {
    if (GetKeyMode() == framework::KeyModes::Joystick) {
        using library::Joystick;
        constexpr int32_t BESIDE = 12;
        const int32_t y = panel.Y + 11;
        if (pad_->IsOverlapStyle()) return Joystick::ShowOnceButtonZLZR(g, panel.X, y, panel.Width, type_.Name(), 100);
        // Below the view lies a soft key in the middle, which takes ZR and shows it.
        return Joystick::ShowOnceButton(g, Joystick::ZL, panel.X - BESIDE, y, type_.Name(), 100);
    }
    // Steps through 6, 7, 8 and 9 pixels, five frames each, then starts over. Both arrows use it,
    // so they move apart together.
    const int32_t beside = 6 + frame_ % 20 / 5, y = panel.Y + 9;  // swaying
    GameView::AddTouch(g, GameView::ID_ARROW, panel.X - beside, y, R::Com::Barw(), library::Dir::LEFT,
                       GameView::KEYID_LEFT, TouchOption::Create()->Margin(50, -10, 20, 0));
    GameView::AddTouch(g, GameView::ID_ARROW, panel.Right() + beside, y, R::Com::Barw(), library::Dir::RIGHT,
                       GameView::KEYID_RIGHT, TouchOption::Create()->Margin(-10, 50, 20, 0));
}

}  // namespace game
