/*
 * Works out which menu entries have something waiting and draws the marks for it: a "new" sign, a
 * count and a pointing finger. The functions in the first unnamed namespace and GetBadge read the
 * live game data whenever they are asked, so no mark is stored between draws. Drawing runs from
 * OnDraw through the base class to OnDrawMenuItem, which notes the guided entry in touchGuide_,
 * and OnDraw adds the finger once all entries are down. Decide stands apart from this and handles
 * the two entries that leave the play.
 */
#include "game/forms/parts/menu_component.h"

#include <algorithm>

#include "framework/core/forms/form_manager.h"
#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/parts/my_form_base.h"
#include "game/forms/screens/items/laboratory.h"
#include "game/forms/title/title_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"

namespace game {

using library::Graphics;

// --- What waits behind an entry -----------------------------------------------------------------------------

namespace {

// Stops at the first row that passes and answers false for an empty list. The rows are pointers
// that are dereferenced untested, so none may be null.
template <class Rows, class Test>
bool HasAny(const Rows& rows, Test test) {
    for (const auto* const row : rows) {
        if (test(*row)) return true;
    }
    return false;
}

// An empty list gives 0. A yes/no test works as the count too, since true adds 1 and false adds 0.
template <class Rows, class Count>
int32_t SumOver(const Rows& rows, Count count) {
    int32_t sum = 0;
    for (const auto* const row : rows) sum += count(*row);
    return sum;
}

// STATE_FINDED is read through the row, so each data class is compared with its own constant. A
// class used here needs state_, new_ and that constant.
constexpr auto IS_NEWLY_FOUND = [](const auto& row) { return row.state_ == row.STATE_FINDED && row.new_; };

// In a raid a new model counts only if it also has FLAG_BATTLE, so the same model can mark the
// entry in the town and not in battle.
bool HasNewModel(bool in_raid) {
    return HasAny(ChipModel::data(), [&](const ChipModel& model) {
        return model.IsNew() && model.IsBuildPossible() && (!in_raid || model.Check(ChipModel::FLAG_BATTLE));
    });
}

// A shikigami counts in STATE_OPEN, not in the STATE_FINDED that IS_NEWLY_FOUND tests. For an
// amulet the newness is that of its related model, which may be null and is tested first, and at
// least one must be in stock.
bool HasNewSummon() {
    const auto is_new_shikigami = [](const MonsterData& row) { return row.state_ == row.STATE_OPEN && row.new_; };
    const auto is_new_amulet = [](const ItemData& item) {
        return item.category_ == CategoryData::ID_AMULET && item.stock_ > 0 && item.relativeModel_ &&
               item.relativeModel_->new_;
    };
    return HasAny(MonsterData::GetList(MonsterData::Types::Shikigami), is_new_shikigami) ||
           HasAny(ItemData::data(), is_new_amulet);
}

// Items carry their own saleNew_ mark, while a model on sale counts as new until it is acquired.
bool HasNewGoods() {
    return HasAny(ItemData::data(), [](const ItemData& item) { return item.saleNum_ > 0 && item.saleNew_; }) ||
           HasAny(ChipModel::data(), [](const ChipModel& model) { return model.saleNum_ > 0 && !model.acquired_; });
}

// A building whose upgradeNew_ is set still gives no mark while CanUpgrade says no.
bool HasNewResearch(const GameMap& map) {
    return HasAny(ItemData::researchItems_, IS_NEWLY_FOUND) ||
           HasAny(map.AllBuildings(), [](const Building& b) { return b.upgradeNew_ && b.CanUpgrade(); });
}

bool HasNews(library::Id menuId) {
    const AppData& app = AppData::GetInstance();
    switch (menuId) {
    // The cheap tests of scene and save flag stand before the scans of the lists, which are then
    // skipped. An entry without a case here has no news.
    case MenuComponent::ID_BUILD: return HasNewModel(app.IsBattleScene());
    case MenuComponent::ID_SUMMON: return app.IsBattleScene() && HasNewSummon();
    case MenuComponent::ID_SHOP: return app.Check(SaveData::FLAG_SHOP) && HasNewGoods();
    case MenuComponent::ID_LABO: return HasNewResearch(app.Map());
    case MenuComponent::ID_COMPETITION: return HasAny(CompetitionData::data(), IS_NEWLY_FOUND);
    case MenuComponent::ID_GYOJI: return HasAny(GyojiData::data(), IS_NEWLY_FOUND);
    case MenuComponent::ID_VEHICLE: return HasAny(VehicleData::data(), IS_NEWLY_FOUND);
    case MenuComponent::ID_TOWN_HALL: return HasAny(QuestData::data(), IS_NEWLY_FOUND);
    case MenuComponent::ID_COMBAT_TRAINING: return S::CombatNew == 1;
    }
    return false;
}

// The entry to which a kind of guide leads; empty: none.
library::Id GetGuidedMenu(int32_t guide) {
    // Several kinds may share one entry: ID_QUEST, ID_SHIKIGAMI_UP and ID_ITEM_PRODUCT all lead to
    // the town hall, although ID_SHIKIGAMI_UP is also the name of a menu entry.
    switch (guide) {
    case TouchGuide::ID_BUILD:
    case TouchGuide::ID_DEVELOP: return MenuComponent::ID_BUILD;
    case TouchGuide::ID_SHOP: return MenuComponent::ID_SHOP;
    case TouchGuide::ID_QUEST:
    case TouchGuide::ID_SHIKIGAMI_UP:
    case TouchGuide::ID_ITEM_PRODUCT: return MenuComponent::ID_TOWN_HALL;
    case TouchGuide::ID_COMPETITION: return MenuComponent::ID_COMPETITION;
    case TouchGuide::ID_COMBAT_TRAINING: return MenuComponent::ID_COMBAT_TRAINING;
    case TouchGuide::ID_USE_LETTER:
    case TouchGuide::ID_USE_SHIKIFUDA: return MenuComponent::ID_STOCK;
    }
    return library::Id::Empty;
}

bool IsGuidedTo(library::Id menuId) {
    const framework::VfTouchGuide& guide = library::Deref(AppData::GetInstance().TouchGuide());
    return guide.IsShowFlag(TouchGuide::FLAG_MENU) && GetGuidedMenu(guide.GetShowId()) == menuId;
}

}  // namespace

void MenuComponent::RegistGuides() {
    // Counts through the ids, so the kinds must be numbered without gaps from ID_BUILD to
    // ID_ITEM_PRODUCT. The flag is derived from GetGuidedMenu, so a kind that gains an entry there
    // gets FLAG_MENU here by itself.
    for (int32_t id = TouchGuide::ID_BUILD; id <= TouchGuide::ID_ITEM_PRODUCT; ++id)
        TouchGuide::Regist(id, GetGuidedMenu(id) == library::Id::Empty ? 0 : TouchGuide::FLAG_MENU);
}

int32_t MenuComponent::GetBadge(library::Id menuId) {
    // A negative saleNum_ counts as 0 and cannot eat into the others: 3, -1 and 2 give 5, not 4.
    const auto on_sale = [](const auto& row) { return std::max(row.saleNum_, 0); };
    switch (menuId) {
    case ID_SHOP: return SumOver(ItemData::data(), on_sale) + SumOver(ChipModel::data(), on_sale);
    case ID_LABO: return screens::CountLaboratoryWork();
    case ID_TOWN_HALL: return SumOver(QuestData::data(), [](const QuestData& quest) { return quest.IsOpen(); });
    }
    return 0;
}

bool MenuComponent::OnCheckParam(library::Id menuId, std::string_view key) {
    if (key == "new") return HasNews(menuId);
    if (key == "guide") return IsGuidedTo(menuId);
    // Every entry is visible as far as this class is concerned, and an unknown key answers false.
    return key == "visible";
}

// --- Drawing ------------------------------------------------------------------------------------------------

namespace {

void DrawMenuBadge(Graphics& g, const MenuComponent::MenuItem& menu, const library::RectF& button) {
    if (menu.Id == MenuComponent::ID_MANAGE) return;
    // A parent shows its own count plus those of its direct children, so work behind a closed sub
    // menu can be seen from outside.
    int32_t count = MenuComponent::GetBadge(menu.Id);
    for (const auto& child : menu.Childs) count += MenuComponent::GetBadge(child->Id);
    if (count < 1) return;
    // A parent at X 100 gets the right edge of its number at 123; an entry without children gets
    // it one pixel past its own right edge.
    const float right = menu.Childs.empty() ? button.Right() + 1 : button.X + 23;  // clear of the sub menu
    const ScaleScope small(g, 0.67f);
    GUtil::DrawNumImage(g, R::Com::Num18(), {.header = "c", .value = count}, right, button.Bottom(),
                        Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

}  // namespace

void MenuComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    // OnDrawMenuItem only ever sets the pointer, so without this reset the entry of an earlier
    // draw would keep the finger after its guide has ended.
    touchGuide_ = nullptr;
    VfMenuComponent::OnDraw(g, x, y, width, height);
    // Clearing the pointer also makes HasHand answer false, in step with what is on the screen.
    if (touchGuide_ && IsExpand() && !touchGuide_->Parent) touchGuide_ = nullptr;  // another's sub menu lies there
    if (touchGuide_) TouchGuide::Draw(g, TouchGuide::RightOf(touchGuide_->DisplayRect));
}

void MenuComponent::OnDrawMenuItem(Graphics& g, const library::Rect& button, MenuItem& menu,
                                   const library::RectF& textRect, Styles /*style*/, MenuStates state) {
    constexpr int32_t BELOW_TOP_BAR = 23;  // the first entry lies close under it
    constexpr uint32_t PLAIN = Rgb(255, 252, 219), ACTIVE = Rgb(25, 38, 93), DISABLED = Rgb(200, 198, 172);
    if (menu.Icon != -1) R::Com::MenuIcon().Draw(g, button.X + 3, button.Y + 3, menu.Icon, -1);
    DrawMenuBadge(g, menu, button);
    // Disabled is tested first and so wins over active.
    g.SetColor(!menu.Enable ? DISABLED : state == MenuStates::Active ? ACTIVE : PLAIN);
    g.DrawText(menu.Name(), textRect.X, textRect.Y, textRect.Width, Graphics::ANCHOR_CENTER);
    // The veil comes after icon, badge and name, which it darkens, and before the "new" sign,
    // which stays bright.
    if (state == MenuStates::Dark) g.FillRect(button.X, button.Y, button.Width, button.Height, Rgb(0, 0, 0, 64));
    // An entry at Y 0 gets its sign at 23, one at Y 40 gets it at 40.
    if (CheckParam(menu.Id, "new")) AppDraw::DrawNew(g, button.X, std::max(button.Y, BELOW_TOP_BAR), 0, 0.3f);
    if (CheckParam(menu.Id, "guide")) touchGuide_ = &menu;
}

// --- Leaving the play ---------------------------------------------------------------------------------------

void MenuComponent::Decide(library::Id menuId) {
    // The answer arrives after this call has returned, so the callback keeps its own copy of the
    // plain function pointer. NO is preselected and does nothing here, while closing the question
    // without an answer closes the menus too.
    const auto ask = [this](const std::string& question, void (*leave)()) {
        library::Deref(dynamic_cast<MyFormBase*>(Form()))
            .Push(question, MyFormBase::YES_NO, MyFormBase::NO, [leave](framework::VfFormBase& answer) {
                if (answer.result_ == MyFormBase::YES) leave();
                if (answer.result_ == MyFormBase::NO_ANSWER) screens::CloseMenus();
            });
    };
    if (menuId == ID_EXIT) ask(screens::GetQuitQuestion(), [] { library::IApplication::GetCurrentApp().Gameover(); });
    if (menuId == ID_TITLE) {
        ask(Macro::LT("ゲームを保存せず\nタイトルへ戻りますか？"),
            [] { framework::FormManager::GetInstance().ChangeCurrentForm(AppData::GetInstance().frmTitle_); });
    }
}

}  // namespace game
