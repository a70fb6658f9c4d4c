// The base of the screens that list the residents, with a page for each group of columns.
#pragma once

#include <vector>

#include "game/forms/screens/shared/screen.h"

namespace game {

class ResidentTable : public Screen {
protected:
    enum class Page { Own, Main, House, Job, Status };  // the first has the screen's own columns

    ResidentTable(ScreenType type, bool hasOwnPage);

    // --- What a screen does -------------------------------------------------------------------------------------

    virtual void OnChoose(Character& resident) = 0;
    virtual void DrawCorner(Graphics& g, const WindowInfo& window) const;  // before the headings
    virtual void DrawOwnHeadings(Graphics& /*g*/, const WindowInfo& /*window*/) const {}
    virtual void DrawOwnColumns(Graphics& /*g*/, const library::Rect& /*inside*/, const Character& /*resident*/,
                                int32_t /*y*/) const {}
    virtual bool IsMarked(const Character& /*resident*/) const { return false; }

    // --- What it has --------------------------------------------------------------------------------------------

    void OnUpdate() override;
    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& softR, SoftButton& softM) override;
    library::Point GetWindowShift() const override;                   // out of the sort menu's way
    WindowInfo DrawTable(Graphics& g, std::string_view title) const;  // all but its footer

    Page GetPage() const;
    void MoveCursor(int32_t row);

    std::vector<Character*> residents_;  // at first in the order in which they moved in
    bool is_choosing_ = true;            // else the table stands still, without a cursor
    bool marks_choice_ = false;          // a tap only marks a row, and a second one chooses it

private:
    static constexpr int32_t SHOW_RESIDENTS_H = 7;

    int32_t CountPages() const;
    void DrawHeadings(Graphics& g, const WindowInfo& window) const;
    void DrawRow(Graphics& g, const library::Rect& inside, const Character& resident, int32_t y) const;

    const bool has_own_page_;
};

}  // namespace game
