// The base of the sub-screens: keys, questions and lists, so that a screen is mostly what it alone does.
//
//     class TravellerList final : public Screen {
//     public:
//         TravellerList() : Screen(TYPE_TRAVELLER_LIST) {}
//
//     private:
//         void OnUpdate() override {
//             ScrollControl(Count(travellers_), ROWS);
//             if (Character* const chosen = Chosen(travellers_)) Push(screens::MakeTravellerInfo(*chosen));
//         }
//         void OnDraw(Graphics& g) override {
//             const WindowInfo window = DrawWindow(g, "旅人の一覧", {.taller = -15});
//             DrawList(g, window, {.count = Count(travellers_), .rows = ROWS}, [&](int32_t row, int32_t y) { … });
//             DrawHint(g, window, "選択して詳細を見ます");
//         }
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/window.h"
#include "game/forms/parts/window_size.h"
#include "game/forms/screens/shared/pen.h"
#include "game/forms/screens/sub_form.h"
#include "library/types/errors.h"

namespace game {

struct ListShape {
    int32_t count, rows;  // all of them, and how many are visible
    int32_t top = 8;      // of the first row's text, in the box
    int32_t pitch = 16;
    bool cursor = true;           // else the rows are only read
    bool marker = false;          // a tap only marks a row, and a second one decides it; else any decides
    std::string_view empty = {};  // said in the place of no rows
};

class Screen : public SubForm {
protected:
    using Graphics = library::Graphics;
    using WindowInfo = framework::WindowInfo;
    using WindowShape = framework::WindowShape;
    using SoftButton = framework::SoftButton;

    using SubForm::SubForm;

    template <class List>
    static int32_t Count(const List& list) {
        return static_cast<int32_t>(list.size());
    }

    // --- Keys. A touch arrives as the key that it stands for ----------------------------------------------------

    static bool Decided();  // true once for each press
    // Left and right, or up and down, move `value` round in `count` places. True: it has changed.
    static bool StepSideways(int32_t& value, int32_t count);
    static bool StepUpDown(int32_t& value, int32_t count);
    bool TurnPage(int32_t pages) { return StepSideways(page_, pages); }

    // Up and down move the cursor round a list, and the visible rows follow it.
    void ScrollControl(int32_t count, int32_t rows);
    void ScrollControlLR(int32_t count, int32_t rows);  // on a console left and right move it by as many rows as show
    void ScrollUpdate(int32_t count, int32_t rows);     // only the following
    void ScrollOnly(int32_t count, int32_t rows);       // of a list without a cursor
    void ResetCursor() { select_ = scrollValue_ = 0; }

    // The row under the cursor, and the same when the player has just decided it. Null: there is none.
    template <class T>
    T* Selected(const std::vector<T*>& rows) const {
        return select_ >= 0 && select_ < Count(rows) ? library::At(rows, select_) : nullptr;
    }
    template <class T>
    T* Chosen(const std::vector<T*>& rows) const {
        return Decided() ? Selected(rows) : nullptr;
    }

    // --- Questions and other screens ----------------------------------------------------------------------------

    void Tell(const std::string& text);                                // in a dialog
    void Confirm(const std::string& text, std::function<void()> yes);  // proposes it
    static void Refuse(std::string_view text);                         // in a red toast
    static void Report(std::string_view text);                         // what was done, in a blue one

    void LeadTo(const Ptr& next);       // when that ends with a result, this one ends with the same
    void ReplaceWith(const Ptr& next);  // this one closes at once
    static void ReturnToTown();         // all screens above the play screen close
    static void FollowWithCamera(Human& walker);
    bool IsHallBusy() const;  // it is being worked on, or broken: it takes no orders

    static std::string CountKinds(int32_t count) { return LT(count == 1 ? "1種類" : "<0>種類", count); }

    // --- Drawing ------------------------------------------------------------------------------------------------

    // What is written next is in `Ink::BODY`, unless it says otherwise.
    WindowInfo DrawWindow(Graphics& g, std::string_view title, const WindowShape& shape = {}) const;

    // Scroll bar, band, finger and touch areas. `draw_row` gets the top of the row's text, with the small font and the
    // row's colour set.
    using RowDrawer = std::function<void(int32_t row, int32_t y)>;
    void DrawList(Graphics& g, const WindowInfo& window, const ListShape& list, const RowDrawer& draw_row) const;
    // The bar alone. `cursorKind` is the touch value that moves along with it, or NO_CURSOR.
    static constexpr int32_t NO_CURSOR = -1;
    static void DrawScroll(Graphics& g, const WindowInfo& window, int32_t count, int32_t rows,
                           int32_t cursorKind = framework::VfGameView::VALUE_SELECT);
    static void AddScrollBar(Graphics& g, const library::Rect& bar, int32_t count, int32_t rows, int32_t cursorKind);
    void DrawFinger(Graphics& g, int32_t x, int32_t y) const;  // while this screen is on top

    // The line below the box: a hint, the one thing that can be done, or a choice whose cursor is that touch value.
    static void DrawHint(Graphics& g, const WindowInfo& window, std::string_view text, uint32_t color = Ink::HEADING);
    static void DrawCommand(Graphics& g, const WindowInfo& window, std::string_view text);
    struct Button {
        std::string_view text;
        bool enabled = true;  // else it is grey, and still answers
    };
    static void DrawButtons(Graphics& g, const WindowInfo& window, std::initializer_list<Button> buttons,
                            int32_t selected, int32_t cursorKind = framework::VfGameView::VALUE_SELECT);

    static void DecideByAnyTap();
    static void DrawPushMark(Graphics& g, const WindowInfo& window);  // in its corner: a tap goes on

    // Until EndWindow, what is drawn is scaled to fit the view.
    void BeginWindow(Graphics& g) const;
    void EndWindow() const;
};

}  // namespace game
