#include "game/state/tickets.h"

#include <algorithm>
#include <limits>

#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/save/save_data.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

constexpr int32_t WITHOUT_END = std::numeric_limits<int32_t>::max();

template <class Test>
int32_t CountLand(Test test) {
    int32_t count = 0;
    for (const std::vector<LandArea>& row : AppData::GetInstance().Map().areaMap_) {
        for (const LandArea& area : row) count += test(area);
    }
    return count;
}

bool IsBeingCleared(const LandArea& area) { return area.state_ == LandArea::STATE_FINDED && area.developNow_; }

// Sooner or later it will be next to the town, and nobody has paid for it yet.
bool IsWild(const LandArea& area) {
    const GameMap& map = AppData::GetInstance().Map();
    const bool is_found = area.state_ == LandArea::STATE_FINDED, is_hidden = area.state_ == LandArea::STATE_UNFINDED;
    const bool is_within =
        area.mapXi_ > 0 && area.mapYi_ > 0 && area.mapXi_ < map.wallRight_ && area.mapYi_ < map.wallBottom_;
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

// Work that a raid has interrupted goes on without a tablet.
std::string_view GetLandRefusal(const ItemData& tablet) {
    const AppData& app = AppData::GetInstance();
    const auto is_free = [&app](const LandArea& area) { return area.CanOpen() && app.GetDevelopCost(area) < 1; };
    if (CountLand([](const LandArea& area) { return area.CanOpen(); }) == 0)
        return CountLand(IsBeingCleared) > 0 ? "開拓中の土地が開くまでお待ちください"
                                             : "開拓できる土地がもうありません";
    if (tablet.stock_ > 0 || CountLand(is_free) > 0) return "";
    if (tablet.saleNum_ > 0 && app.Check(SaveData::FLAG_SHOP)) return "開拓札は「買物」で買えます";
    return app.Check(SaveData::FLAG_COMBAT_TRAINING) ? "開拓札は「戦闘演習」でもらえます" : "開拓札は要望のお礼でもらえます";
}

}  // namespace

std::vector<Character*> tickets::SelectInvitable() {
    std::vector<Character*> strangers = Character::Select([](const Character& chara) {
        return chara.Check(Character::FLAG_RESIDENTS) && chara.state_ == Character::STATE_UNFINDED && chara.migLetter_;
    });
    std::ranges::stable_sort(strangers, {}, &Character::sort_);
    return strangers;
}

bool tickets::IsNeeded(const ItemData& item) { return item.stock_ < CountUses(item); }

std::string_view tickets::GetRefusal(const ItemData& item) {
    if (item.id_ == ItemData::ID_LAND_TICKET) return GetLandRefusal(item);
    if (CountUses(item) > 0) return "";
    return item.id_ == ItemData::ID_LETTER ? "紹介できる人がもういません" : "もう新しい式神はいません";
}

}  // namespace game
