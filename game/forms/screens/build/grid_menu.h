// A panel of cells under a row of tabs, and a bar at the lower edge that says what the chosen cell is. The build menu
// and the summon menu are such. `page_` is the tab, `select_` the cell in it, `scrollValue_` its first visible row.
#pragma once

#include <cstdint>

#include "game/forms/screens/shared/screen.h"
#include "library/types/geometry/size.h"

namespace library {
class Seb;
}

namespace game {

class GridMenu : public Screen {
public:
    void SetTouchValue(int32_t type, int32_t value) override;

protected:
    struct Skin {
        library::Seb& box;    // of a cell; frame 1 is the chosen one
        library::Seb& tab;    // with several tabs, frame 1 is the open one
        library::Seb& color;  // a dot in each frame: outer line, inner line, middle line, ground
        library::Seb& bar;
    };

    using Screen::Screen;

    // --- What a menu is made of ---------------------------------------------------------------------------------

    virtual Skin GetSkin() const = 0;
    virtual library::Size GetBuildTable() const = 0;  // columns, and visible rows
    virtual int32_t CountTabs() const { return 1; }
    virtual int32_t CountEntries(int32_t tab) const = 0;

    virtual void OnChoose() = 0;  // the player has decided the entry `select_`

    // These draw on top of the skin, and may set `touchGuide_`.
    virtual void DrawCell(Graphics& g, const library::Rect& cell, int32_t index) = 0;
    virtual void DrawTab(Graphics& g, const library::Rect& area, int32_t tab) = 0;
    virtual void DrawBar(Graphics& g, const library::Rect& bar) = 0;  // about the entry `select_`

    // --- What it does. A menu that overrides one of these calls it ------------------------------------------------

    void OnInit() override;
    void OnUpdate() override;
    void OnDraw(Graphics& g) override;
    void OnFinish() override;

    bool HasSelection() const { return select_ >= 0 && select_ < CountEntries(page_); }
    bool IsOpen() const { return frame_ >= OPENING; }  // it has grown to its size, and takes keys

private:
    static constexpr int32_t OPENING = 3;  // frames

    int32_t CountRows() const;  // of the tab; empty ones fill the panel
    void MoveCursor();
    void MoveTo(int32_t column, int32_t row);
    void OpenTab(int32_t tab, int32_t column, int32_t row);

    library::Rect PlacePanel() const;
    library::Rect PlaceCell(const library::Rect& panel, int32_t index) const;
    void DrawPanel(Graphics& g, const library::Rect& panel);
    void DrawCells(Graphics& g, const library::Rect& panel);
    void DrawScrollBar(Graphics& g, const library::Rect& panel) const;
    void DrawTabs(Graphics& g, const library::Rect& panel);
    void DrawTabArrows(Graphics& g, const library::Rect& panel) const;
};

}  // namespace game
