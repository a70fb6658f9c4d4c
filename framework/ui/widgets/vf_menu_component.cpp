// The menu's entries and items, and what keys and touches do to them.
#include "framework/ui/widgets/vf_menu_component.h"

#include <algorithm>
#include <array>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_soft_label.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/io/config.h"
#include "library/language/language.h"
#include "library/types/text.h"

namespace framework {

using library::At;
using library::Canvas;
using library::Config;
using library::Id;
using library::Point;
using library::TouchEvent;

// Holds the list of entries that all menus share, builds a menu's items from it, and turns keys
// and touches into a selection, an open sub menu or a decision. The selection is an id, while the
// open, decided and clicked items are raw pointers into the item tree and have to be reset when
// that is emptied. An update first follows the key mode and restores the last selection, then
// advances the opening frames, and reads the keys at the end. Touches run beside this: they set
// the selection and click the decide key, which the key reading then picks up. On disposal the
// selection goes into the shared state, from which the next menu takes it.
struct VfMenuComponent::Shared {
    std::vector<MenuData> entries;
    std::shared_ptr<VfMenuComponent> sample;
    Id main_select, sub_select;  // with which the last menu ended
    bool expand_of_touch = false;
    // Where a finger came down on a main item, until it has moved: a sub item that opens under it is not meant.
    Point touch_point = Point::Null;

    // Compares squares, so the limit is a distance of 3: a finger that moved by (2, 2) gives 8 and
    // rests, one that moved by (3, 0) gives 9 and does not. Without a stored point nothing rests.
    bool IsResting(const TouchEvent& event) const {
        return touch_point && (Point(event.x, event.y) - touch_point).Length2() < 9;
    }
};

namespace {

// `step` further than `item`, round and round. Null: it is not in the list.
template <class Items>
const VfMenuComponent::MenuItem* FindNeighbour(const Items& items, const VfMenuComponent::MenuItem& item,
                                               int32_t step) {
    // Compares addresses, not ids. The &* lets one template serve both the owned items of a sub
    // menu and the plain pointers of GetColumn.
    const auto found = std::ranges::find_if(items, [&](const auto& other) { return &*other == &item; });
    if (found == items.end()) return nullptr;
    // The size is added before the remainder so that a step back from the first item stays
    // positive: with 3 items, index 0 and step -1 this gives (0 - 1 + 3) % 3 = 2, the last one.
    return &*items.begin()[(found - items.begin() + step + std::ssize(items)) % std::ssize(items)];
}

}  // namespace

VfMenuComponent::Shared& VfMenuComponent::GetShared() {
    static Shared& shared = *new Shared;  // no component ends after the program
    return shared;
}

void VfMenuComponent::InitClass() {
    // Entries, sample and remembered selection go together, since ids are positions in the list
    // and earlier ones would point to other entries. Registration has to come after this call.
    GetShared() = {};
    CreateTouchArea(TID_MAINMENU, &VfMenuComponent::OnTouchMainMenu);
    CreateTouchArea(TID_SUBMENU, &VfMenuComponent::OnTouchSubMenu);
}

// The key mode is read here so that the first update sees no change of mode and does not jump into
// a sub menu by itself.
VfMenuComponent::VfMenuComponent(std::string name, Styles style)
    : ComponentBase(std::move(name)), Style(style), hasKeyPad_(VfGamePad::GetInstance().IsKeyMode()) {
    SetKeyInputMode(library::KeyInputModes::Modeless);
    constexpr int32_t COLORS = 4;
    const library::Seb& seb = R::Component::Menu();
    // On this return the colours keep their defaults from the header.
    if (seb.CheckEmpty(COLORS)) return;
    BorderShadowColor = seb.GetTextureColor(COLORS, 0);
    BorderColor = seb.GetTextureColor(COLORS, 1);
    BorderUpperColor = seb.GetTextureColor(COLORS, 2);
}

std::string VfMenuComponent::MenuItem::Name() const {
    return std::string(library::TrimWhiteSpace(library::Language::LT(name_)));
}

std::string VfMenuComponent::MenuItem::ToString() const {
    return "MenuItem [" + std::to_string(Id.Value()) + ":" + Name() + "]";
}

// --- The game's entries -------------------------------------------------------------------------------------

Id VfMenuComponent::Regist(std::string name, int32_t icon, OnDecideDelegate onDecide) {
    std::vector<MenuData>& entries = GetShared().entries;
    entries.push_back({std::move(name), icon, std::move(onDecide)});
    // The id is the position in the list: the third entry gets 2. Entries are not removed singly,
    // so an id stays good until InitClass.
    return Id(static_cast<int32_t>(entries.size()) - 1);
}

Id VfMenuComponent::Regist(std::string name, OnDecideDelegate onDecide) {
    return Regist(std::move(name), -1, std::move(onDecide));
}

VfMenuComponent& VfMenuComponent::GetSample() {
    Shared& shared = GetShared();
    // Made on first use, through the type that the game has put into Types, so that its own
    // OnCheckParam answers. As it has no items, CheckParam passes the question straight on.
    if (!shared.sample) shared.sample = Types::MenuComponent.Create();
    return *shared.sample;
}

bool VfMenuComponent::IsVisible(Id menuId) {
    const bool is_console =
        Config::Platform() == Config::Platforms::NSwitch || Config::IsPS4() || Config::IsXboxConsole();
    const std::string& name = At(GetShared().entries, menuId.Value()).Name;
    // Quitting is not offered on consoles. This compares the registered name, before translation,
    // in its half-width and full-width spelling; an entry under another name is not caught.
    if (is_console && (name == "ｹﾞｰﾑ終了" || name == "ゲーム終了")) return false;
    return GetSample().CheckParam(menuId, "visible");
}

bool VfMenuComponent::CheckParam(Id menuId, std::string_view key) {
    if (menuItems_.empty()) return OnCheckParam(menuId, key);
    const MenuItem* const item = GetMenuItem(menuId);
    // An open item answers false even for a flag of its own, as its sub items now show theirs. An
    // id that is not in this menu gets false too.
    if (!item || item == expand_) return false;
    return OnCheckParam(item->Id, key) ||
           std::ranges::any_of(item->Childs, [&](const auto& child) { return OnCheckParam(child->Id, key); });
}

// --- Items --------------------------------------------------------------------------------------------------

std::unique_ptr<VfMenuComponent::MenuItem> VfMenuComponent::MakeItem(Id menuId, bool enable) {
    const MenuData& entry = At(GetShared().entries, menuId.Value());
    auto item = std::make_unique<MenuItem>();
    item->Id = menuId;
    item->name_ = entry.Name;
    item->Icon = entry.Icon;
    item->Enable = enable;
    return item;
}

void VfMenuComponent::AddMenu(int32_t column, Id menuId, bool enable) {
    // CountCells and DrawMenus count rows in arrays of MAX_COLUMNS, indexed by this column.
    if (column < 0 || column >= MAX_COLUMNS)
        throw library::RangeError("column " + std::to_string(column) + " of a menu");
    if (!IsVisible(menuId)) return;
    // The first item is selected until the one comes with which the last menu ended. With 3, 5 and
    // 7 added and 5 remembered, the selection goes 3, then 5, and stays. An entry that is left out
    // above cannot become the selection.
    if (menuItems_.empty() || menuId == GetShared().main_select) select_ = menuId;
    menuItems_.emplace_back(MakeItem(menuId, enable))->Column = column;
}

void VfMenuComponent::AddMenu(Id parentMenuId, Id menuId, bool enable) {
    if (!IsVisible(parentMenuId) || !IsVisible(menuId)) return;
    // The parent has to be added before its sub items, else they are dropped silently. Only main
    // items are looked up, so menus are two levels deep. The Parent pointer stays good while the
    // list grows, because the items are held by unique_ptr and do not move themselves.
    if (MenuItem* const parent = FindMainItem(parentMenuId)) {
        parent->Childs.emplace_back(MakeItem(menuId, enable))->Parent = parent;
    }
}

void VfMenuComponent::Clear() {
    // These point into the items that are about to be destroyed. The selection is an id and may
    // stay: it finds nothing until items are added again.
    expand_ = decided_ = clicked_ = nullptr;
    menuItems_.clear();
}

VfMenuComponent::MenuItem* VfMenuComponent::FindMainItem(Id menuId) const {
    const auto found = std::ranges::find(menuItems_, menuId, &MenuItem::Id);
    return found == menuItems_.end() ? nullptr : found->get();
}

// Goes through each main item and then its sub items, so an entry that was added in several places
// is found at the first of them.
VfMenuComponent::MenuItem* VfMenuComponent::GetMenuItem(int32_t menuId) const {
    for (const auto& item : menuItems_) {
        if (item->Id == menuId) return item.get();
        const auto child = std::ranges::find(item->Childs, Id(menuId), &MenuItem::Id);
        if (child != item->Childs.end()) return child->get();
    }
    return nullptr;
}

VfMenuComponent::Cell VfMenuComponent::CountCells(const MenuItems& items) {
    std::array<int32_t, MAX_COLUMNS> rows{};
    Cell count{0, 0};
    for (const auto& item : items) {
        // The increment both counts the item and gives the height of its column so far. Items in
        // columns 0, 0 and 2 give 3 columns and 2 rows: the empty column 1 counts. Sub items keep
        // column 0, so a sub menu is one column wide.
        count = {std::max(count.column, item->Column + 1), std::max(count.row, ++At(rows, item->Column))};
    }
    return count;
}

std::vector<VfMenuComponent::MenuItem*> VfMenuComponent::GetColumn(int32_t column) const {
    std::vector<MenuItem*> items;
    for (const auto& item : menuItems_) {
        if (item->Visible && item->Column == column) items.push_back(item.get());
    }
    return items;
}

VfMenuComponent::Cell VfMenuComponent::GetCell(Id menuId) const {
    const MenuItem* const item = FindMainItem(menuId);
    if (!item) return {-1, -1};
    int32_t row = 0;
    // The loop needs no end check, as FindMainItem took the item from this same list. Sub items
    // have no cell.
    for (auto above = menuItems_.begin(); above->get() != item; ++above) {
        if ((*above)->Visible && (*above)->Column == item->Column) ++row;
    }
    return {item->Column, row};
}

Id VfMenuComponent::GetItemId(int32_t column, int32_t row) const {
    const std::vector<MenuItem*> items = GetColumn(column);
    return row >= 0 && row < std::ssize(items) ? At(items, row)->Id : Id::Empty;
}

// --- Selection and decision ---------------------------------------------------------------------------------

Id VfMenuComponent::SelectedItemId() const {
    const MenuItem* const item = SelectedItem();
    return item ? item->Id : Id::Empty;
}

void VfMenuComponent::Expand(int32_t menuId) {
    MenuItem* const item = GetMenuItem(menuId);
    // An item that is already open keeps its opening frame, so a finger that enters it again does
    // not restart the animation.
    if (item == expand_) return;
    expand_ = item && !item->Childs.empty() ? item : nullptr;
    if (!expand_) return;
    // The main menu finishes its own opening at once, because GetSubRect is measured from where it
    // stands at the moment.
    openMainFrame_ = OPENED;
    openSubFrame_ = 0;
}

void VfMenuComponent::Collapse() {
    expand_ = nullptr;
    expandOfTouch_ = false;
    // The selection would otherwise stay on a sub item that is no longer shown.
    if (const MenuItem* const item = SelectedItem(); item && item->Parent) select_ = item->Parent->Id;
}

bool VfMenuComponent::DecideMenu(MenuItem& menu) {
    const Id id = menu.Id;  // the callback may change the menu
    // A copy, so that the callback outlives a change of the entries during its own call. After
    // that call `menu` may be gone and is not touched again; only the id is.
    const OnDecideDelegate open = At(GetShared().entries, id.Value()).OnDecide;
    if (std::shared_ptr<library::FormBase> form = open ? open() : nullptr) {
        FormManager::GetInstance().Push(std::move(form));
        if (Form()) Form()->Pop();
        return true;
    }
    // Set before Decide, so that an override can read DecidedItem or cancel it. The lookup by id
    // gives null if the callback removed the item.
    decided_ = GetMenuItem(id);
    Decide(id);
    return false;
}

void VfMenuComponent::RestoreSelection() {
    const Shared& last = GetShared();
    // A remembered main item needs nothing here, as AddMenu has selected it already. This is for a
    // sub item, and its parent has to be in this menu too.
    if (last.sub_select == Id::Empty || !GetMenuItem(last.main_select)) return;
    Expand(last.main_select);
    if (GetMenuItem(last.sub_select)) select_ = last.sub_select;
    if (last.expand_of_touch) expandOfTouch_ = true;
}

void VfMenuComponent::OnDispose() {
    const MenuItem* const item = SelectedItem();
    // Menus of other styles, and those without a selection, leave what an earlier menu remembered.
    if (!item || !(IsClassic() || IsIcon())) return;
    const bool keeps_sub = item->Parent && RestoreSubMenu;
    Shared& shared = GetShared();
    // A sub item is remembered through its parent. If ID_SAVE under ID_SYSTEM was selected and
    // RestoreSubMenu is off, the next menu starts on ID_SYSTEM with its sub menu closed.
    shared.main_select = item->Parent ? item->Parent->Id : item->Id;
    shared.sub_select = keeps_sub ? item->Id : Id::Empty;
    shared.expand_of_touch = keeps_sub && expandOfTouch_;
}

// --- Keys ---------------------------------------------------------------------------------------------------

void VfMenuComponent::OnUpdate() {
    // A click is reported until the next update starts, so it is cleared before the keys are read.
    clicked_ = nullptr;
    FollowKeyMode();
    if (IsIcon() && Columns() <= 1) Scale = {0.9F, 0.9F};
    // Waits for the first update because the items are added after construction. It comes before
    // ReadKeys so that a key acts on the restored selection.
    if (std::exchange(isNew_, false)) RestoreSelection();
    openMainFrame_ = std::min(openMainFrame_ + 1, OPENED);
    if (expand_) openSubFrame_ = std::min(openSubFrame_ + 1, OPENED);
    if (Focused) ReadKeys();
}

// Who takes up the keys finds himself in the open sub menu.
void VfMenuComponent::FollowKeyMode() {
    const bool had_keys = std::exchange(hasKeyPad_, VfGamePad::GetInstance().IsKeyMode());
    if (hasKeyPad_ && !had_keys && expand_ && expand_ == SelectedItem()) Enter(*expand_);
}

// A sub menu opens with the key that points to where it appears, and closes with the opposite one.
void VfMenuComponent::ReadKeys() {
    Canvas& canvas = Canvas::GetInstance();
    const auto read_step = [&canvas](int32_t back, int32_t forth) {
        return canvas.CheckKeyRepeat(back) ? -1 : canvas.CheckKeyRepeat(forth) ? 1 : 0;
    };
    const int32_t down = read_step(Canvas::KEY_UP, Canvas::KEY_DOWN);
    // Up and down go first: with a diagonal the sideways key is ignored.
    const int32_t right = down == 0 ? read_step(Canvas::KEY_LEFT, Canvas::KEY_RIGHT) : 0;
    const bool opening_pressed = canvas.CheckKeyPulse(IsClassic() ? Canvas::KEY_RIGHT : Canvas::KEY_LEFT);
    MenuItem* const selected = SelectedItem();

    if (down != 0 || right != 0) {
        if (!selected) return Select(GetItemId(0, 0));
        if (down != 0) return StepVertically(*selected, down);
        // Right opens in a Classic menu and left in the others: for Icon a press to the left gives
        // false == false, which is true.
        return StepSideways(*selected, (right > 0) == IsClassic(), opening_pressed);
    }
    if (canvas.CheckKeyPulse(Canvas::KEY_SELECT) && selected) return Click(*selected);
    if ((IsClassic() || IsIcon()) && canvas.CheckKeyPulse(IsClassic() ? Canvas::KEY_LEFT : Canvas::KEY_RIGHT)) {
        if (selected && selected->Parent) Collapse();
    } else if (expand_ && !expandOfTouch_ && VfSoftLabel::MODORU.IsPush()) {
        // Reached only when keys opened the sub menu; one that a touch opened stays.
        Collapse();
    }
}

void VfMenuComponent::Click(MenuItem& item) {
    // Set before the check of Enable, so that a click on a disabled item can still be answered,
    // with a sound or a message for instance.
    clicked_ = &item;
    if (!item.Enable) return;
    if (item.Childs.empty()) {
        DecideMenu(item);
    } else {
        // After a touch the sub menu just opens and the selection stays on the main item. With
        // keys it moves to the first sub item.
        expandOfTouch_ ? Expand(item.Id) : Enter(item);
    }
}

void VfMenuComponent::Enter(const MenuItem& item) {
    // Does nothing if the item is open already; then just the selection moves in.
    Expand(item.Id);
    if (!item.Childs.empty()) select_ = item.Childs.front()->Id;
}

void VfMenuComponent::StepVertically(const MenuItem& from, int32_t step) {
    const MenuItem* const to = from.Parent ? FindNeighbour(from.Parent->Childs, from, step)
                                           : FindNeighbour(GetColumn(from.Column), from, step);
    // Happens for a main item that has not been drawn yet, since GetColumn leaves it out.
    if (!to) return;
    select_ = to->Id;
    // A sub menu opened by touch follows the selection: it changes to that of the new main item,
    // or closes if there is none.
    if (expandOfTouch_ && !to->Parent) Expand(select_);
}

// A key that is only held decides nothing.
void VfMenuComponent::StepSideways(MenuItem& from, bool opens, bool is_new_press) {
    if (!from.Parent && !from.Visible) return;
    if (const int32_t columns = Columns(); !from.Parent && columns > 1) {
        // With several columns the sideways keys change column and open nothing. From column 0 of
        // 3, a step back gives (0 - 1 + 3) % 3 = 2.
        const int32_t column = (from.Column + (opens ? 1 : -1) + columns) % columns;
        const std::vector<MenuItem*> items = GetColumn(column);
        // Keeps the row, or takes the last one of a shorter column: from row 4 into a column of 2
        // items leads to row 1. An empty column leaves the selection as it is.
        if (!items.empty()) select_ = At(items, std::min<int32_t>(GetCell(from.Id).row, items.size() - 1))->Id;
    } else if (!opens) {
        if (from.Parent) Collapse();
    } else if (from.Enable && !from.Childs.empty()) {
        Enter(from);
    } else if (from.Enable && IsClassic() && is_new_press) {
        DecideMenu(from);
    }
}

// --- Touches ------------------------------------------------------------------------------------------------

// The selection follows the finger; where that is lifted, the decide key is clicked.
void VfMenuComponent::OnTouchMainMenu(const TouchEvent& event) {
    Shared& shared = GetShared();
    if (event.type == TouchEvent::TYPE_DOWN) shared.touch_point = {event.x, event.y};
    if (event.type == TouchEvent::TYPE_DRAG && !shared.IsResting(event)) shared.touch_point = Point::Null;
    if (event.type != TouchEvent::TYPE_UP && event.type != TouchEvent::TYPE_ENTER) return;

    select_ = event.component->value;
    // On a console the first touch of an unfocused menu just gives it the focus; nothing opens or
    // is clicked.
    if (Config::IsConsole() && !std::exchange(Focused, true)) return;
    if (Enable()) {
        Expand(select_);
        // Has to be set before the click below is read, as Click would otherwise move the
        // selection into the sub menu.
        expandOfTouch_ = true;
    }
    if (event.type == TouchEvent::TYPE_UP) Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
}

void VfMenuComponent::OnTouchSubMenu(const TouchEvent& event) {
    Shared& shared = GetShared();
    // Worked out before the point is cleared below, or lifting the finger would count as a choice
    // in the sub menu that has just opened under it.
    const bool is_resting = shared.IsResting(event), is_up = event.type == TouchEvent::TYPE_UP;
    if (event.type == TouchEvent::TYPE_DOWN || is_up || (event.type == TouchEvent::TYPE_DRAG && !is_resting)) {
        shared.touch_point = Point::Null;
    }
    if (is_resting || !(is_up || event.type == TouchEvent::TYPE_ENTER)) return;
    select_ = event.component->value;
    if (is_up) Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
}

}  // namespace framework
