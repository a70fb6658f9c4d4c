// The menu of commands: a block of buttons in columns, each of which may open a sub menu beside it. A game registers
// all its entries once, and derives a class that draws their labels (Types::MenuComponent):
//
//     ID_BUILD = VfMenuComponent::Regist("建築", 0, [] { return std::make_shared<BuildForm>(); });
//     …
//     menu_ = AddComponent(std::make_shared<MenuComponent>("menu", Styles::Classic));
//     menu_->AddMenu(ID_BUILD);
//     menu_->AddMenu(ID_SYSTEM, ID_SAVE);
//
// The next menu starts with the selection with which the last one ended.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/widgets/component_base.h"
#include "library/app/tasks/id.h"
#include "library/types/geometry/rect.h"

namespace framework {

class VfMenuComponent : public ComponentBase {
public:
    enum class Styles : int32_t {
        Classic,  // texts in a frame, from the upper left
        Icon,     // pictures that slide in at the lower right
        Sub,      // of every sub menu
        Command   // texts in a frame, at the bottom
    };
    enum class MenuStates : int32_t { Normal, Active, Dark };
    using OnDecideDelegate = std::function<std::shared_ptr<library::FormBase>()>;  // the form to open; may be null

    struct MenuItem;
    using MenuItems = std::vector<std::unique_ptr<MenuItem>>;
    struct MenuItem {
        library::Id Id;
        int32_t Icon = -1;
        bool Enable = true;  // it can be decided
        int32_t Column = 0;
        MenuItem* Parent = nullptr;
        MenuItems Childs;
        // Of the last draw.
        bool Visible = false;
        library::Rect DisplayRect;
        Styles DisplayStyle = Styles::Classic;

        std::string name_;
        std::string Name() const;  // translated
        std::string ToString() const;
    };

    static void InitClass();  // no entries yet
    static inline int32_t TID_MAINMENU = -1, TID_SUBMENU = -1;

    explicit VfMenuComponent(std::string name = "", Styles style = Styles::Classic);
    const char* ClassName() const override { return "VfMenuComponent"; }

    // --- The game's entries; their ids count from 0 -----------------------------------------------------------

    static library::Id Regist(std::string name, int32_t icon, OnDecideDelegate onDecide = nullptr);
    static library::Id Regist(std::string name, OnDecideDelegate onDecide = nullptr);

    static VfMenuComponent& GetSample();  // of the game's class and without items; it answers these three
    static bool IsVisible(library::Id menuId);
    static bool IsNew(library::Id menuId) { return GetSample().CheckParam(menuId, "new"); }
    // True for an item when it is for one in its sub menu, until that is open.
    bool CheckParam(library::Id menuId, std::string_view key);

    // --- Items. Entries that are not visible are left out -----------------------------------------------------

    static constexpr int32_t MAX_COLUMNS = 10;
    void AddMenu(library::Id menuId, bool enable = true) { AddMenu(0, menuId, enable); }
    void AddMenu(int32_t column, library::Id menuId, bool enable = true);
    void AddMenu(library::Id parentMenuId, library::Id menuId, bool enable = true);
    void Clear();

    MenuItem* GetMenuItem(int32_t menuId) const;  // also of a sub menu; null: there is none

    struct Cell {
        int32_t column, row;
    };
    Cell GetItemCellNum() const { return CountCells(menuItems_); }
    int32_t Columns() const { return GetItemCellNum().column; }
    // Rows count the main items that have been drawn.
    Cell GetCell(library::Id menuId) const;                    // −1, −1: there is none
    library::Id GetItemId(int32_t column, int32_t row) const;  // empty: the same

    library::Rect GetMenuRect() const { return GetMenuRect(openMainFrame_); }
    library::Rect GetSubRect() const;  // empty while none is open
    bool IsMoving() const { return openMainFrame_ < OPEN_LENGTH; }

    // --- What the player does; null and empty: nothing --------------------------------------------------------

    void Select(int32_t menuId) { select_ = menuId; }
    MenuItem* SelectedItem() const { return GetMenuItem(select_); }

    void Expand(int32_t menuId);  // an item without a sub menu closes the open one
    void Collapse();
    bool IsExpand() const { return expand_ != nullptr; }
    bool IsExpand(library::Id menuId) const { return expand_ && expand_->Id == menuId; }

    // True: the entry's form opens in the place of the menu's. Else the item is DecidedItem until that is cancelled.
    bool DecideMenu(MenuItem& menu);
    MenuItem* DecidedItem() const { return decided_; }
    void CancelDecide() { decided_ = nullptr; }
    MenuItem* ClickedItem() const { return clicked_; }  // in this update, also when it is disabled

    Styles Style;
    library::Point Offset;  // from the place that its style has
    library::PointF Scale{1, 1};
    bool Focused = true;          // else it is dimmed and takes no keys
    bool RestoreSubMenu = false;  // the next menu opens the same sub menu again
    uint32_t BorderShadowColor = 0xFF331912, BorderColor = 0xFF6C392E, BorderUpperColor = 0xFF5A2B20;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static bool IsGuide(library::Id menuId) { return GetSample().CheckParam(menuId, "guide"); }
    int32_t Rows() const { return GetItemCellNum().row; }
    const MenuItems& GetMenus() const { return menuItems_; }
    library::Id SelectedItemId() const;

protected:
    // --- What a game's class does -----------------------------------------------------------------------------

    // Label and icon, on top of the button.
    virtual void OnDrawMenuItem(library::Graphics& /*g*/, const library::Rect& /*button*/, MenuItem& /*menu*/,
                                const library::RectF& /*textRect*/, Styles /*style*/, MenuStates /*state*/) {}
    virtual void Decide(library::Id /*menuId*/) {}  // an entry that opened no form
    virtual bool OnCheckParam(library::Id /*menuId*/, std::string_view key) { return key == "visible"; }
    virtual library::Size GetMenuSize(Styles style) const;  // of a button

    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
    void OnDispose() override;

private:
    static constexpr int32_t OPEN_LENGTH = 3;  // updates
    static constexpr int32_t OPENED = 100;     // a frame long after that

    struct MenuData {
        std::string Name;
        int32_t Icon;
        OnDecideDelegate OnDecide;
    };
    struct Shared;  // by all menus
    static Shared& GetShared();

    static std::unique_ptr<MenuItem> MakeItem(library::Id menuId, bool enable);
    static Cell CountCells(const MenuItems& items);
    std::vector<MenuItem*> GetColumn(int32_t column) const;  // the items that have been drawn
    MenuItem* FindMainItem(library::Id menuId) const;
    bool IsIcon() const { return Style == Styles::Icon; }
    bool IsClassic() const { return Style == Styles::Classic; }

    // Layout and drawing
    library::Size GetPitch(Styles style) const;
    library::Size GetDrawnSize(Styles style) const;
    library::Rect KeepInside(library::Rect rect) const;
    library::Rect GetMenuRect(int32_t openFrame) const;
    MenuStates GetState(const MenuItem& item, Styles style) const;
    void DrawMenus(library::Graphics& g, const library::Rect& block, const MenuItems& items, Styles style,
                   int32_t openFrame);
    void DrawBorder(library::Graphics& g, const library::Rect& block) const;
    void DrawMenuItem(library::Graphics& g, const library::Point& at, MenuItem& item, Styles style);
    void AddTouchArea(library::Graphics& g, const MenuItem& item) const;
    void JumpScreenCursor() const;
    void DrawFinger(library::Graphics& g) const;

    // Keys and touches
    void FollowKeyMode();
    void RestoreSelection();
    void ReadKeys();
    void Click(MenuItem& item);
    void Enter(const MenuItem& item);
    void StepVertically(const MenuItem& from, int32_t step);
    void StepSideways(MenuItem& from, bool opens, bool is_new_press);
    void OnTouchMainMenu(const library::TouchEvent& event);
    void OnTouchSubMenu(const library::TouchEvent& event);

    MenuItems menuItems_;
    MenuItem *expand_ = nullptr, *decided_ = nullptr, *clicked_ = nullptr;
    int32_t select_ = -1;  // the id of a main item or a sub item
    int32_t openMainFrame_ = 0, openSubFrame_ = 0;
    bool isNew_ = true;  // until its first update
    bool resetJumpScreenCursor_ = true;
    bool hasKeyPad_;              // the player uses keys
    bool expandOfTouch_ = false;  // a touch opened the sub menu
};

}  // namespace framework
