// What the town gets for growing: finer gates, and a bonus for its develop points.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {
// A change of grade replaces the gates, and rising develop points earn bonuses.
// S::TowndevelopBonus holds the threshold that was reached last, or NO_BONUS_YET.
// GetNextTownDevelopBonus derives the next one from it (30, 50, 70 and so on), and
// DoTownDevelopBonus catches up on those reached since.
constexpr int32_t NO_BONUS_YET = -1;
constexpr int32_t FIRST_BONUS_AT = 30, BONUS_EVERY = 20;  // develop points
constexpr int32_t FIRST_BONUS = 1500, BONUS_RISE = 1000;  // money
}  // namespace

void AppData::SetTownGrade(int32_t grade) {
    S::TownGrade = grade;
    struct Site {
        int32_t xi, yi, frame;
    };
    GameMap& map = Map();
    // Places and frames are copied first, since Destruct removes the buildings they are read from.
    std::vector<Site> sites;
    for (const int32_t model : ChipModel::GATE_MODELS) {
        for (const Building* const gate : map.BuildingsOf(model)) sites.push_back({gate->xi_, gate->yi_, gate->frame_});
    }
    for (const Site& site : sites) map.Destruct(*map.GetMapchip(site.xi, site.yi), /*destructDust=*/true);
    const int32_t model = library::Deref(town_).GetGateModel().id_;
    for (const Site& site : sites) map.Build(model, site.xi, site.yi, site.frame, /*skip=*/true);
    World().Refresh();
}

int32_t AppData::GetNextTownDevelopBonus() const {
    return S::TowndevelopBonus == NO_BONUS_YET ? FIRST_BONUS_AT : S::TowndevelopBonus + BONUS_EVERY;
}

// The event pays the money and hands out the prizes, which come with every bonus but the first.
void AppData::DoTownDevelopBonus() {
    int32_t money = 0, prizes = 0;
    // With 75 points and no bonus so far, the loop takes 30, 50 and 70: 1500 + 2500 + 3500 = 7500
    // money and two prizes.
    while (library::Deref(town_).developPoints_ >= GetNextTownDevelopBonus()) {
        // Must be worked out before the next line moves the threshold. For 50 it is (50 - 30) / 20
        // = 1.
        const int32_t earlier = (GetNextTownDevelopBonus() - FIRST_BONUS_AT) / BONUS_EVERY;
        S::TowndevelopBonus = GetNextTownDevelopBonus();
        money += FIRST_BONUS + earlier * BONUS_RISE;
        if (earlier > 0) ++prizes;
    }
    if (prizes > 0) {
        // Pieces still waiting to be handed out are added to, so the item keeps a single entry.
        const auto waiting = std::ranges::find(townDevelopPrize_, ItemData::ID_SPORTSDRINK, &Prize::itemId);
        if (waiting != townDevelopPrize_.end()) waiting->count += prizes;
        else townDevelopPrize_.push_back({ItemData::ID_SPORTSDRINK, prizes});
    }
    if (money > 0) ExecRepeatingEvent(EventData::ID_TOWNDEV_BONUS, Macro::YEN(money), {money});
}

int32_t AppData::GetDevelopCost(const LandArea& area) const { return area.occurEnemy_ ? 0 : 1; }

}  // namespace game
