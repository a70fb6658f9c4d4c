/*
 * Lists the residents in rows and spreads their figures over pages of columns that share the same
 * rows and cursor. OnUpdate handles scrolling, page turns, the choice and the sort menu, and hands
 * a chosen resident to the derived screen's OnChoose. DrawTable draws the window, headings and
 * rows and returns the window, so that the derived screen can add its footer. GetPage turns the
 * page number into a Page, and headings and rows both switch on it, so a column has to be changed
 * in both. Sorting rearranges residents_ itself, which derived screens index with the same row
 * numbers.
 */
#include "game/forms/screens/people/resident_table.h"

#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/people/abilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/g_util.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"

namespace game {

using framework::Window;
using library::At;
using library::Graphics;
using library::Point;
using library::Rect;

namespace {

// The right edge of the column of a status.
int32_t GetStatusColumn(const Rect& inside, int32_t status) {
    // The last status ends at the right edge and each earlier one 31 further left. If STATUS_END
    // were 5, status 4 would end at Right, status 3 at Right - 31 and status 0 at Right - 124.
    // Headings and figures both use this, which keeps them aligned.
    return inside.Right() - 31 * (Character::STATUS_END - 1 - status);
}

void DrawJobColumns(Graphics& g, const Rect& inside, const Character& resident, int32_t y) {
    // Without a job the name and the mastery stay blank, but the wage is drawn all the same.
    if (const JobData* const job = resident.GetJob()) {
        Pen(g).Left(job->name_, inside.X + 62, y, 50);
        DrawMastery(g, resident, *job, inside.Right() - 54, y, 26);
    }
    Pen(g).Money(resident.GetWage(), inside.Right(), y, 38);
}

void DrawStatusColumns(Graphics& g, const Rect& inside, const Character& resident, int32_t y) {
    Pen(g).Left(Macro::LT("<0>ﾏｽ", resident.move_), inside.X + 22, y, 38);
    for (int32_t status = 0; status < Character::STATUS_END; ++status) {
        DrawNumber(g, R::Com::Num17(), resident.GetStatus(status), GetStatusColumn(inside, status), y, anchor::RIGHT);
    }
}

}  // namespace

ResidentTable::ResidentTable(ScreenType type, bool hasOwnPage)
    : Screen(type), residents_(AppData::GetInstance().GetResidentsList()), has_own_page_(hasOwnPage) {
    // This sorts the screen's own vector by the residents' number. Being stable, it leaves
    // residents with equal numbers in the order in which the list came.
    std::ranges::stable_sort(residents_, {}, &Character::residentsNo_);
}

// Page::Status is 4, which is also the number of pages after Own. A screen with its own page has
// 5, and one without has 4. A new Page must go before Status for this to hold.
int32_t ResidentTable::CountPages() const { return static_cast<int32_t>(Page::Status) + (has_own_page_ ? 1 : 0); }

// Without an own page the numbers are shifted by one to skip Page::Own: page_ 0 becomes Main and 3
// becomes Status. With one, 0 is Own and 4 is Status.
ResidentTable::Page ResidentTable::GetPage() const { return static_cast<Page>(page_ + (has_own_page_ ? 0 : 1)); }

void ResidentTable::MoveCursor(int32_t row) {
    // select_ has to be set before the scroll position is updated for it. The row counts in the
    // present sort order of residents_.
    select_ = row;
    ScrollUpdate(Count(residents_), SHOW_RESIDENTS_H);
}

void ResidentTable::OnUpdate() {
    ScrollControl(Count(residents_), SHOW_RESIDENTS_H);
    TurnPage(CountPages());
    // A choice takes precedence: if both come in the same update, the sort key is not looked at.
    if (Character* const resident = Chosen(residents_)) {
        OnChoose(*resident);
    } else if (Soft::SORT.IsPush()) {
        // The menu runs this later, so the table must still exist by then. Residents who tie under
        // the new order keep their previous sequence, so sorting by one order and then another
        // combines the two. The cursor is reset because its old row may now hold somebody else.
        Push(screens::MakeSortMenu([this](const screens::ResidentOrder& order) {
            std::ranges::stable_sort(residents_, order);
            ResetCursor();
        }));
    }
}

void ResidentTable::OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& /*softM*/) {
    if (is_choosing_) softL = Soft::SORT;
}

Point ResidentTable::GetWindowShift() const { return {IsOnTop(TYPE_SORT_MENU) ? 25 : 0, 0}; }

// --- Drawing ----------------------------------------------------------------------------------------------------

Screen::WindowInfo ResidentTable::DrawTable(Graphics& g, std::string_view title) const {
    const WindowInfo window = DrawWindow(g, title,
                                         {.height = WindowSize::WINDOW20_HEIGHT,
                                          .pages = CountPages(),
                                          .flags = is_choosing_ ? Window::Default : Window::HidePage});
    {
        // The small font lasts until the end of this block, so the rows drawn by DrawList get the
        // font that was set before.
        const FontScope font(g, SMALL_FONT);
        DrawCorner(g, window);
        DrawHeadings(g, window);
    }
    DrawList(g, window,
             {.count = Count(residents_),
              .rows = SHOW_RESIDENTS_H,
              .top = 9,
              .cursor = is_choosing_,
              .marker = marks_choice_},
             [&](int32_t row, int32_t y) { DrawRow(g, window.Area, *At(residents_, row), y); });
    return window;
}

void ResidentTable::DrawCorner(Graphics& g, const WindowInfo& window) const {
    // The count may be 80 wide from the left edge. The Job headings start at 62 and the Status
    // headings at 22, so it would run into them.
    if (GetPage() != Page::Main && GetPage() != Page::House) return;
    Pen(g, Ink::HEADING).Left(LT("住民 <0>人", Count(residents_)), window.Area.X, window.Header.Y + 1, 80);
}

void ResidentTable::DrawHeadings(Graphics& g, const WindowInfo& window) const {
    const Pen pen(g, Ink::HEADING);
    const int32_t left = window.Area.X, right = window.Area.Right(), y = window.Header.Y + 1;
    switch (GetPage()) {
    case Page::Own: return DrawOwnHeadings(g, window);
    case Page::Main:
        pen.Right("俸祿", right - 50, y, 32);
        pen.Right("貯銭", right, y, 46);
        return;
    case Page::House:
        pen.Center("住宅", right - 66, y, 34);
        pen.Right("地価", right, y, 46);
        return;
    case Page::Job:
        pen.Left("職業", left + 62, y, 40);
        pen.Center("熟練度", right - 54, y, 40);
        pen.Right("俸祿", right, y, 32);
        return;
    case Page::Status:
        pen.Left("移動", left + 22, y, 34);
        for (int32_t status = 0; status < Character::STATUS_END; ++status) {
            pen.Right(At(Character::STATUSNAMES, status), GetStatusColumn(window.Area, status), y, 29);
        }
        return;
    }
}

void ResidentTable::DrawRow(Graphics& g, const Rect& inside, const Character& resident, int32_t y) const {
    // Compared by address, since the rows are the objects that residents_ points to. Where the
    // cursor stands on a marked row, the fill is left out and the outline and check stay.
    const bool is_marked = IsMarked(resident), has_cursor = is_choosing_ && &resident == Selected(residents_);
    if (is_marked && !has_cursor) g.FillRect(inside.X - 2, y - 3, inside.Width + 4, 16, TAKEN_GROUND);
    if (is_marked) g.DrawRect2(inside.X - 2, y - 3, inside.Width + 4, 16, TAKEN_BAND);
    DrawFace(g, resident, inside.X, y - 4);
    if (is_marked) DrawSprite(g, R::Com::Check(), inside.X + 7, y + 2);
    const Pen pen(g);
    // The Status page has its first figure where the name would be, so the face alone identifies
    // the row. On the Job page the name is held to 40, ending at 60, because the job's name starts
    // at 62.
    if (GetPage() != Page::Status) pen.Left(resident.name_, inside.X + 20, y, GetPage() == Page::Job ? 40 : 62);

    // May be null, and then the savings and the house columns stay blank. A resident with a walker
    // but no home also leaves the house page empty.
    const Human* const walker = resident.human_;
    switch (GetPage()) {
    case Page::Own: return DrawOwnColumns(g, inside, resident, y);
    case Page::Main:
        pen.Money(resident.GetWage(), inside.Right() - 50, y, 44);
        if (walker) pen.Money(walker->Money(), inside.Right(), y, 46);
        return;
    case Page::House:
        if (!walker || !walker->home_) return;
        pen.Center(walker->home_->Model()->name_, inside.Right() - 66, y, 60);
        GUtil::DrawNumLandValue(g, walker->home_->GetLandValue(), inside.Right(), y, anchor::RIGHT);
        return;
    case Page::Job: return DrawJobColumns(g, inside, resident, y);
    case Page::Status: return DrawStatusColumns(g, inside, resident, y);
    }
}

}  // namespace game
