/*
 * Turns key repeats into cursor and scroll positions, raises dialogs and closes screens, and draws
 * the framed windows, lists and footer lines that the sub-screens have in common. The fields
 * select_, scrollValue_ and page_ join the two halves: the key methods move them during an update,
 * and the drawing methods read them. Drawing also registers touch areas whose values stand for the
 * same fields, so keys and touches work on one state. A list screen has to give its scroll method
 * the same count and row number as DrawList, or the cursor can leave the visible rows.
 */
#include "game/forms/screens/shared/screen.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/core/vf_util.h"
#include "framework/ui/widgets/toast_component.h"
#include "framework/world/world_component.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "library/app/canvas.h"
#include "library/app/input/vm_input.h"
#include "library/app/touch/touch_option.h"
#include "library/io/config.h"

namespace game {

using framework::FormManager;
using framework::ToastComponent;
using framework::VfUtil;
using framework::Window;
using library::Canvas;
using library::Config;
using library::Rect;
using library::TouchOption;

namespace {

// The band starts 2 above the text. At the default pitch of 16 this leaves 2 pixels free between
// neighbouring bands; a pitch below 14 would make them overlap.
constexpr int32_t BAND_HEIGHT = 14;

// Moves one place and goes round at both ends. The back key wins if both keys repeat in the same
// frame.
bool StepByKeys(int32_t& value, int32_t count, int32_t back_key, int32_t next_key) {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t step = canvas.CheckKeyRepeat(back_key) ? -1 : canvas.CheckKeyRepeat(next_key) ? 1 : 0;
    // With one place there is nowhere to go, and a count of 0 would divide by zero below.
    if (step == 0 || count < 2) return false;
    // Adding count first keeps the remainder from turning negative: of 5 places, back from 0 gives
    // (0 + 5 - 1) % 5 = 4, and next from 4 gives 10 % 5 = 0.
    value = (value + count + step) % count;
    return true;
}

}  // namespace

// --- Keys -------------------------------------------------------------------------------------------------------

bool Screen::Decided() { return GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT); }

bool Screen::StepSideways(int32_t& value, int32_t count) {
    return StepByKeys(value, count, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
}

// Keys go round; the wheel stops at the ends.
bool Screen::StepUpDown(int32_t& value, int32_t count) {
    // The step is tried on a copy, so that a refused one leaves the caller's value alone.
    int32_t next = value;
    if (!StepByKeys(next, count, Canvas::KEY_UP, Canvas::KEY_DOWN)) return false;
    const float wheel = library::VmInput::GetMouseWheel();
    // A positive wheel goes up, which lowers the value; if the value has grown instead, it went
    // round. Of 5 rows, wheeling up from 0 gives 4, and 4 > 0 refuses it. The second half does the
    // same for the last row.
    if ((wheel > 0 && next > value) || (wheel < 0 && next < value)) return false;
    value = next;
    return true;
}

void Screen::ScrollControl(int32_t count, int32_t rows) {
    StepUpDown(select_, count);
    // Runs even when no key has moved the cursor, because a touch may have set select_ or the list
    // may have become shorter.
    ScrollUpdate(count, rows);
}

void Screen::ScrollControlLR(int32_t count, int32_t rows) {
    // The count is tested here because std::clamp below needs an upper bound that is not less than
    // 0.
    if (Config::Platform() != Config::Platforms::PS4 || count < 1) return;
    Canvas& canvas = GetCanvas();
    const int32_t step = canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)  ? 1
                         : canvas.CheckKeyRepeat(Canvas::KEY_LEFT) ? -1
                                                                   : 0;
    if (step == 0) return;
    // Goes to the first row of the neighbouring page, not by a fixed distance. With 12 rows, 5
    // visible and the cursor on 7, right gives (1 + 1) * 5 = 10 and left gives 0; right again from
    // 10 gives 15, cut to 11.
    select_ = std::clamp((select_ / rows + step) * rows, 0, count - 1);
    scrollValue_ = std::max(0, std::min(count - rows, select_));
}

void Screen::ScrollUpdate(int32_t count, int32_t rows) {
    if (count < 1) return;
    // Moves the view only as far as the cursor forces it: with 5 visible rows, the cursor on 7 and
    // the view at 0, the range is 3 to 7 and the view goes to 3. It needs at least one visible
    // row, or the bounds would be reversed.
    scrollValue_ = std::clamp(scrollValue_, select_ - rows + 1, select_);
    // A list shorter than the window makes count - rows negative. The outer max then gives 0,
    // where std::clamp with such a bound would be undefined.
    scrollValue_ = std::max(0, std::min(count - rows, scrollValue_));
}

void Screen::ScrollOnly(int32_t count, int32_t rows) {
    if (GetCanvas().CheckKeyRepeat(Canvas::KEY_UP)) --scrollValue_;
    if (GetCanvas().CheckKeyRepeat(Canvas::KEY_DOWN)) ++scrollValue_;
    scrollValue_ = std::max(0, std::min(count - rows, scrollValue_));
}

// --- Questions and other screens --------------------------------------------------------------------------------

void Screen::Tell(const std::string& text) { Push(MakeDialog(text)); }

// The action is moved into the callback, so it lives on after the caller has returned. Whatever it
// captures must still exist when the question is answered; an answer other than YES does nothing.
void Screen::Confirm(const std::string& text, std::function<void()> yes) {
    Push(text, YES_NO, [yes = std::move(yes)](VfFormBase& question) {
        if (question.result_ == YES) yes();
    });
}

void Screen::Refuse(std::string_view text) { ToastComponent::Add(text, ToastComponent::Red); }

void Screen::Report(std::string_view text) { ToastComponent::Add(text, ToastComponent::Aqua); }

void Screen::LeadTo(const Ptr& next) {
    Push(next, [this](VfFormBase& ended) {
        // A result of -1 means that the player went back, so this screen stays. Any other is
        // handed down: where several screens are chained by LeadTo, one RESULT_DONE at the top
        // closes them in turn.
        if (ended.result_ != -1) Pop(ended.result_);
    });
}

void Screen::ReplaceWith(const Ptr& next) {
    Push(next);
    Pop();
}

// The play screen keeps its place, so that what the caller raises next comes to lie above it.
void Screen::ReturnToTown() {
    const FormManager& forms = FormManager::GetInstance();
    // The play screen has to be on the stack: its absence is an index of -1, and the loop would
    // then reach down to form 0. Going from the top down keeps the indices still to come valid.
    const int32_t town = forms.GetFormIndex(AppData::GetInstance().frmGame_.get());
    for (int32_t i = forms.GetFormsNum() - 1; i > town; --i) forms.GetForm(i)->Pop();
}

bool Screen::IsHallBusy() const {
    const Building* const hall = apdat_->GetTownHall();
    // Without a hall the answer is false, not busy.
    return hall && (hall->IsWorking() || hall->IsBroken());
}

void Screen::FollowWithCamera(Human& walker) {
    constexpr int32_t GLIDE_FRAMES = 6;
    AppData::GetInstance().World().Camera.SetFollowTarget(&walker, 1, GLIDE_FRAMES, 0);
}

// --- Windows and lists ------------------------------------------------------------------------------------------

Screen::WindowInfo Screen::DrawWindow(Graphics& g, std::string_view title, const WindowShape& shape) const {
    WindowShape paged = shape;
    // Replaces any page that the caller has put into the shape, so that the window shows the page
    // that TurnPage and touches move.
    paged.page = page_;
    const WindowInfo window = Window::Draw2(g, LT(title), paged);
    g.SetColor(Ink::BODY);
    return window;
}

void Screen::DrawList(Graphics& g, const WindowInfo& window, const ListShape& list, const RowDrawer& draw_row) const {
    const Rect box = window.Box;
    // With a cursor, the bar is told to carry the selection along; a list that is only read moves
    // just its scroll position.
    DrawScroll(g, window, list.count, list.rows, list.cursor ? GameView::VALUE_SELECT : NO_CURSOR);
    const FontScope font(g, SMALL_FONT);
    if (list.count == 0) {
        // Puts the message where the middle row would be: with top 8, pitch 16 and 5 rows it is 8
        // + 4 * 16 / 2 = 40, the place of the third row.
        const int32_t middle = box.Y + list.top + (list.rows - 1) * list.pitch / 2;
        Pen(g, Ink::BODY).Center(list.empty, box.Center().X, middle, window.Area.Width);
    }
    // Trusts scrollValue_ to be in range already, which is the work of the scroll methods in
    // OnUpdate. The min ends a short list early.
    for (int32_t row = scrollValue_; row < std::min(list.count, scrollValue_ + list.rows); ++row) {
        const int32_t y = box.Y + list.top + (row - scrollValue_) * list.pitch;
        const Rect band(box.X + 9, y - 2, box.Width - 18, BAND_HEIGHT);
        const bool is_selected = list.cursor && row == select_;
        if (is_selected) g.FillRect(band.X, band.Y, band.Width, band.Height, Window::SelectBackColor());
        g.SetColor(is_selected ? Window::SelectTextColor() : Ink::BODY);
        if (list.cursor) {
            // The upper bits name the field and the lower 16 the row, which is how
            // SubForm::FindTouchValue finds its way to select_.
            GameView::AddTouch(g, GameView::ID_SLIST, band.X, band.Y, band.Width, band.Height,
                               GameView::VALUE_SELECT | row,
                               TouchOption::Create(list.marker ? TouchOption::FLAG_MARKER : 0));
        }
        if (is_selected) DrawFinger(g, box.X, band.Center().Y);  // below the row's tag
        draw_row(row, y);
    }
}

void Screen::DrawScroll(Graphics& g, const WindowInfo& window, int32_t count, int32_t rows, int32_t cursorKind) {
    // Stands 2 pixels to the right of the box and is one pixel shorter at each end: a box 100 high
    // gets a bar of 98.
    AddScrollBar(g, {window.Box.Right + 2, window.Box.Top + 1, 3, window.Box.Height() - 2}, count, rows, cursorKind);
}

void Screen::AddScrollBar(Graphics& g, const Rect& bar, int32_t count, int32_t rows, int32_t cursorKind) {
    // VALUE_SCROLL leads to scrollValue_, the field that the keys move as well. The second area
    // covers the same rectangle with the lowest priority.
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, bar.X, bar.Y, bar.Width, bar.Height, GameView::VALUE_SCROLL,
                       TouchOption::Create({count, rows, cursorKind}));
    GameView::AddTouch(g, GameView::ID_SCROLLBG, bar.X, bar.Y, bar.Width, bar.Height, 0,
                       TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

void Screen::DrawFinger(Graphics& g, int32_t x, int32_t y) const {
    if (IsTop()) R::Com::FingerR().Draw(g, x, y);
}

// --- The line below the box -------------------------------------------------------------------------------------

void Screen::DrawHint(Graphics& g, const WindowInfo& window, std::string_view text, uint32_t color) {
    Pen(g, color).Center(text, window.Footer.X, window.Footer.Y, window.Box.Width() - 6);
}

void Screen::DrawCommand(Graphics& g, const WindowInfo& window, std::string_view text) {
    g.SetColor(Graphics::BLACK);
    window.DrawCommand(text, window.Footer, {.margin = 13, .touch = GameView::VALUE_DUMMY});
}

void Screen::DrawButtons(Graphics& g, const WindowInfo& window, std::initializer_list<Button> buttons, int32_t selected,
                         int32_t cursorKind) {
    int32_t index = 0;
    for (const Button& button : buttons) {
        const auto place =
            VfUtil::GetDivisionArea(window.Box.Left + 8, window.Box.Right - 8, 16, index, Count(buttons));
        const bool is_selected = index == selected;
        // Being disabled changes only the colour. The touch value is given all the same, so the
        // screen itself has to refuse the choice.
        g.SetColor(button.enabled ? Graphics::BLACK : Graphics::GRAY);
        // The kind decides which cursor the buttons share: with VALUE_SELECT2 the third one stands
        // for place 2 of select2_, and a list on the same screen can keep select_.
        window.DrawCommandBox(button.text, {place.Left, window.Footer.Y}, place.Width(),
                              {.active = is_selected, .touch = cursorKind | index});
        ++index;
    }
}

void Screen::DecideByAnyTap() { GameView::AddTouch(GameView::ID_DLGCMD); }

void Screen::DrawPushMark(Graphics& g, const WindowInfo& window) {
    R::Com::Push().DrawAnchor(g, window.Right - 8, window.Bottom - 6, anchor::BOTTOM_RIGHT);
}

void Screen::BeginWindow(Graphics& g) const {
    constexpr int32_t WIDTH = 240, HEIGHT = 270;  // that leave room for the soft keys in the corners
    // The fixed size is passed only in the pad's overlap style. Either way the call has to be
    // paired with EndWindow.
    pad_->IsOverlapStyle() ? view_->BeginWindow(g, WIDTH, HEIGHT) : view_->BeginWindow(g);
}

void Screen::EndWindow() const { view_->EndWindow(); }

}  // namespace game
