/*
 * Ties the kinds of guide to the menu: RegistKinds walks the ids from ID_BUILD to ID_ITEM_PRODUCT,
 * which must have no gaps, and gives FLAG_MENU to those for which GetMenu names an entry, 0 to the
 * others.
 */
#include "game/forms/parts/touch_guide.h"

#include "game/forms/parts/menu_component.h"

namespace game {

void TouchGuide::RegistKinds() {
    for (int32_t id = ID_BUILD; id <= ID_ITEM_PRODUCT; ++id)
        Regist(id, GetMenu(id) == library::Id::Empty ? 0 : FLAG_MENU);
}

library::Id TouchGuide::GetMenu(int32_t id) {
    switch (id) {
    case ID_BUILD:
    case ID_DEVELOP: return MenuComponent::ID_BUILD;
    case ID_SHOP: return MenuComponent::ID_SHOP;
    case ID_QUEST:
    case ID_SHIKIGAMI_UP:
    case ID_ITEM_PRODUCT: return MenuComponent::ID_TOWN_HALL;
    case ID_COMPETITION: return MenuComponent::ID_COMPETITION;
    case ID_COMBAT_TRAINING: return MenuComponent::ID_COMBAT_TRAINING;
    case ID_USE_LETTER:
    case ID_USE_SHIKIFUDA: return MenuComponent::ID_STOCK;
    }
    return library::Id::Empty;
}

}  // namespace game
