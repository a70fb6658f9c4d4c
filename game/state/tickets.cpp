/*
 * Tells whether one more of an item could still do something, by comparing the stock with the uses
 * left in this play. Land tickets are counted over the land map, letters over the strangers who
 * can be invited, and ID_SHIKIFUDA over the monsters that can be called. Other items have no
 * limit.
 */
#include "game/state/tickets.h"

#include <algorithm>
#include <limits>

#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// The largest int32_t, so any smaller stock passes the comparison in IsNeeded.
constexpr int32_t WITHOUT_END = std::numeric_limits<int32_t>::max();

template <class Test>
int32_t CountLand(Test test) {
    int32_t count = 0;
    for (const std::vector<LandArea>& row : AppData::GetInstance().Map().areaMap_) {
        for (const LandArea& area : row) count += test(area);
    }
    return count;
}

// Sooner or later it will be next to the town, and nobody has paid for it yet.
bool IsWild(const LandArea& area) {
    const GameMap& map = AppData::GetInstance().Map();
    const bool is_found = area.state_ == LandArea::STATE_FINDED, is_hidden = area.state_ == LandArea::STATE_UNFINDED;
    // The edge is left out on every side: with wallRight_ at 10, columns 1 to 9 count.
    const bool is_within =
        area.mapXi_ > 0 && area.mapYi_ > 0 && area.mapXi_ < map.wallRight_ && area.mapYi_ < map.wallBottom_;
    // Hidden land counts whatever its flags say; found land drops out once developNow_ or
    // occurEnemy_ is set.
    return is_within && (is_hidden || (is_found && !area.developNow_ && !area.occurEnemy_));
}

// Of this kind that can still be used up in this play.
int32_t CountUses(const ItemData& item) {
    switch (item.id_) {
    case ItemData::ID_LAND_TICKET: return CountLand(IsWild);
    case ItemData::ID_LETTER: return static_cast<int32_t>(tickets::SelectInvitable().size());
    case ItemData::ID_SHIKIFUDA: return static_cast<int32_t>(MonsterData::SelectCallable().size());
    default: return WITHOUT_END;
    }
}

}  // namespace

std::vector<Character*> tickets::SelectInvitable() {
    std::vector<Character*> strangers = Character::Select([](const Character& chara) {
        return chara.Check(Character::FLAG_RESIDENTS) && chara.state_ == Character::STATE_UNFINDED && chara.migLetter_;
    });
    std::ranges::stable_sort(strangers, {}, &Character::sort_);
    return strangers;
}

// With three uses left, a stock of two gives true and a stock of three false.
bool tickets::IsNeeded(const ItemData& item) { return item.stock_ < CountUses(item); }

}  // namespace game
