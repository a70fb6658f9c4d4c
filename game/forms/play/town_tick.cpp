/*
 * Runs the town's background rules one tick at a time, from poverty relief and shop stock to
 * roads, travellers and helping shikigami. The public functions don't call one another but share
 * state in AppData, the save fields of S and the data records. Several keep a countdown there that
 * falls by one per call, so a second call in the same tick would make them run faster. While a
 * popup is open, StockShop puts off its deliveries and FinishUpgrades holds the work back.
 */
#include "game/forms/play/town_tick.h"

#include <algorithm>

#include "framework/core/forms/form_manager.h"
#include "framework/core/vf_util.h"
#include "framework/script/script_engine.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/shared/macro.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "library/types/graph.h"

namespace game::town_tick {

using framework::ScriptEngine;
using framework::VfUtil;

namespace {

constexpr int64_t POOR_BELOW = 1000;
constexpr int32_t POOR_TICKS = 100;

constexpr int32_t DELIVERY_TICKS = 200, DELIVERY_RETRY = 20;

// Ticks before the end of an upgrade.
constexpr int64_t UPGRADE_NOTICE = 10;
constexpr int32_t UPGRADE_NOTICE_TICKS = 40;  // that the notice is read before its script ends the work

constexpr int32_t ROAD_CHECK_TICKS = 100;

constexpr int32_t TRAVELLERS_AT_FIRST = 4;
constexpr int32_t TRAVELLER_WEIGHT = 125;  // of each, beside the times that it was passed over
constexpr int32_t TRAVELLER_WAIT = 100, TRAVELLER_WAIT_MIN = 20;

constexpr int32_t SHIKIGAMI_CHANCE = 10;  // per cent
constexpr int32_t SHIKIGAMI_ROLL_WAIT = 40, SHIKIGAMI_WAIT = 100;
constexpr int32_t SHIKIGAMI_STAMINA = 100;

// Called when the item's wait has run down to 0. An open popup gives it a new wait of 20, so
// StockShop counts down again and comes back here.
void Deliver(ItemData& item) {
    if (PopupMessage::Count() > 0) item.autoSalesWait_ = DELIVERY_RETRY;
    else if (item.saleShop_ == ItemData::SHOP_NONE) item.Find();
    else item.SetSaleNum(item.saleNumFirst_, true);
}

void AnnounceUpgrade(AppData& apdat, const Building& building) {
    const bool is_hall = building.ModelId() == ChipModel::ID_TOWN_HALL;
    const std::string text =
        Macro::LT(is_hall ? "『<co=60,100,200><0></co>』のｱｯﾌﾟｸﾞﾚｰﾄﾞ完了!!" : "『<co=60,100,200><0></co>』の改装完了!!",
                  building.GetModelName());
    const IntTable lines = {{CustomFormula::DELAY, UPGRADE_NOTICE_TICKS},
                            {CustomFormula::SPECIAL, static_cast<int32_t>(CustomFormula::Special::FinishUpgrade),
                             building.xi_, building.yi_, building.ModelId()}};
    apdat.popup_->Add(text, DataPack::From(&Character::Advisor()), std::make_shared<framework::ScriptData>(lines));
}

bool IsKnownTraveller(const Character& chara) {
    return chara.Check(Character::FLAG_TRAVELLER) && chara.state_ == Character::STATE_FINDED;
}

// One more for each square number of tens that all their steps as repeaters add up to.
int32_t GetTravellerCapacity() {
    int32_t total = 0;
    for (const Character* chara : Character::travellers_) {
        if (IsKnownTraveller(*chara)) total += chara->repeater_;
    }
    // Sums of 10, 40 and 90 add one, two and three places. With 50, 10 * 2 * 2 fits and 10 * 3 * 3
    // doesn't, so the capacity is 4 + 2 = 6.
    int32_t more = 0;
    while (10 * (more + 1) * (more + 1) <= total) ++more;
    return TRAVELLERS_AT_FIRST + more;
}

std::vector<Human*> GetStayingTravellers(const AppData& apdat) {
    std::vector<Human*> travellers;
    for (Human* human : apdat.World().GetObjects<Human>()) {
        if (human->type_ == Human::TYPE_TRAVELLER && !human->Check(Human::FLAG_EXIT)) travellers.push_back(human);
    }
    return travellers;
}

// Who has stayed away longest is the likeliest, and hardly anybody comes while he is here already. Null: nobody.
Character* ChooseTraveller(const std::vector<Human*>& staying) {
    const std::vector<Character*> known = Character::Select(IsKnownTraveller);
    std::vector<int32_t> weights;
    for (Character* chara : known) {
        const bool is_here = std::ranges::count(staying, chara->id_, &Human::charaId_) > 0;
        // The weight uses the count before the next line changes it: 25 times passed over gives
        // 150, against 1 for somebody who is here. A call changes these counts, so make just one
        // for a roll that is won.
        weights.push_back(is_here ? 1 : chara->travellerOutCount_ + TRAVELLER_WEIGHT);
        chara->travellerOutCount_ = is_here ? 0 : chara->travellerOutCount_ + 1;
    }
    const int32_t chosen = VfUtil::RandomChoice(weights);
    return chosen == -1 ? nullptr : library::At(known, chosen);
}

int32_t GetTravellerWait(const GameMap& map) {
    int32_t wait = TRAVELLER_WAIT;
    // The first gate shortens nothing. Each further one cuts the wait to 70 per cent, rounded
    // down: 100, 70, 49, 34, 23, and from the sixth gate on the floor of 20.
    for (std::size_t gate = 1; gate < map.GetGates().size(); ++gate) wait = wait * 70 / 100;
    return std::max(wait, TRAVELLER_WAIT_MIN);
}

// Null: all that the player has are out already.
const MonsterData* ChooseShikigami(const AppData& apdat) {
    const auto humans = apdat.World().GetObjects<Human>();
    const std::vector<MonsterData*> resting = MonsterData::Select([&](const MonsterData& monster) {
        // The type has to match too, since charaId_ is compared with a character's id for
        // travellers and with a monster's id here, and the two could be equal numbers.
        const auto is_it = [&](const Human* human) {
            return human->type_ == Human::TYPE_TOWN_SHIKIGAMI && human->charaId_ == monster.id_;
        };
        return monster.type_ == MonsterData::Types::Shikigami && monster.state_ == MonsterData::STATE_OPEN &&
               std::ranges::none_of(humans, is_it);
    });
    return resting.empty() ? nullptr : library::At(resting, VfUtil::Random(static_cast<int32_t>(resting.size())));
}

}  // namespace

void WatchPoverty(AppData& apdat) {
    if (apdat.CheckAlreadyEvent(EventData::ID_SECRET_MONEY1)) return;
    // A single tick with enough money sets the count back to 0. The cap holds it at 100, so the
    // event is tried again in each poor tick until it counts as done.
    S::RackMoneyCount = S::Money < POOR_BELOW ? std::min(S::RackMoneyCount + 1, POOR_TICKS) : 0;
    if (S::RackMoneyCount >= POOR_TICKS) apdat.ExecEvent(EventData::ID_SECRET_MONEY1);
}

bool RunAutoEvents(AppData& apdat) {
    // Once an event has put another form on top of this one, the rest of the list waits for a
    // later tick. Events that open nothing let the loop go on.
    const library::FormBase* const running = framework::FormManager::GetInstance().Current();
    for (const EventData* event : EventData::autoEvents_) {
        if (event->executed_ || !ScriptEngine::Execute(event->termsScript_)) continue;
        apdat.ExecEvent(event->id_);
        if (!apdat.IsTopForm(running)) return true;
    }
    return false;
}

// The cycle of an item is kept in autoSalesWait_: at 0 its terms are still tested, above 0 a
// delivery is under way and they are not looked at again. Meeting the terms sets 200 ticks, or 1
// if there is no first stock, so that the delivery comes in the next tick.
void StockShop() {
    for (ItemData* item : ItemData::autoSales_) {
        if (item->state_ != ItemData::STATE_UNFINDED) continue;
        if (item->autoSalesWait_ > 0) {
            if (--item->autoSalesWait_ == 0) Deliver(*item);
        } else if ((item->saleShop_ == ItemData::SHOP_NONE || !item->sales_) && item->CheckAppear()) {
            item->autoSalesWait_ = item->saleNumFirst_ < 1 ? 1 : DELIVERY_TICKS;
        }
    }
}

// The work waits for its notice, and for whatever else is being told.
void FinishUpgrades(AppData& apdat) {
    std::vector<Building*> upgrading;
    for (Building* building : apdat.Map().AllBuildings()) {
        if (building->IsUpgrading()) upgrading.push_back(building);
    }
    for (Building* building : upgrading) {
        const int64_t left = building->WorkingTimeMax - building->WorkingTime;
        if (left == UPGRADE_NOTICE) AnnounceUpgrade(apdat, *building);
        if (left >= Building::UPGRADE_HOLD) continue;
        // Setting the time back leaves exactly UPGRADE_HOLD, so the building stays just short of
        // its end until the popups and delayed scripts are gone.
        if (PopupMessage::Count() > 0 || ScriptEngine::GetDelayScripts() > 0)
            building->WorkingTime = building->WorkingTimeMax - Building::UPGRADE_HOLD;
        else apdat.DoUpgradeFinish(*building);
    }
}

void CheckRoads(AppData& apdat) {
    // Compared before it is lowered: a count of 100 lets the check run on the hundredth call, and
    // 0 lets it run at once.
    if (S::RoadCheck-- > 1) return;
    apdat.Map().RoadCheck();
    S::RoadCheck = ROAD_CHECK_TICKS;
}

void AdmitTravellers(AppData& apdat) {
    const GameMap& map = apdat.Map();
    for (const GameMap::EntryPoint& entry : map.entryPoints_) {
        if (entry->appearWait_ > 0) --entry->appearWait_;
    }
    const bool has_inn = !map.BuildingsOf(ChipModel::ID_INN1).empty() || !map.BuildingsOf(ChipModel::ID_INN2).empty();
    if (!apdat.Check(SaveData::FLAG_TRAVELLER) || !has_inn) return;
    if (S::TravellerWait > 0) {
        --S::TravellerWait;
        return;
    }

    // The fuller the town, the rarer the rolls and the worse their odds.
    const std::vector<Human*> staying = GetStayingTravellers(apdat);
    const auto present = static_cast<int32_t>(staying.size());
    const int32_t capacity = GetTravellerCapacity();
    // With 4 places, an empty town rolls on every 7th tick and one with 3 guests on every 10th;
    // with 10 or more places free it is every tick. The lower bound of 1 also keeps the % below
    // from dividing by zero.
    const int32_t interval = std::max(10 - std::max(capacity - present - 1, 0), 1);
    if (++S::TravellerCount % interval != 0) return;
    S::TravellerCount = 0;
    // The chance is 1 in 40 for an empty town and falls to 1 in 200 when one place is left. A full
    // town stops at the first test, so present stays within the range of the easing.
    if (present >= capacity || VfUtil::Random(library::Graph::Easing(40, 200, capacity - 1, present, -80)) != 0) return;

    if (Character* const traveller = ChooseTraveller(staying)) {
        apdat.AppearCustomer(*traveller);
        traveller->travellerOutCount_ = 0;
    }
    // Set even when nobody could be chosen; a lost roll doesn't get here and so costs no wait.
    S::TravellerWait = GetTravellerWait(map);
}

void ReleaseShikigami(AppData& apdat) {
    const Building* const hall = apdat.GetTownHall();
    // The countdown stands last, so it rests while the flag or the hall is missing.
    if (!apdat.Check(SaveData::FLAG_SHIKIGAMI_WORK) || !hall || S::ShikigamiWait-- > 1) return;
    const bool comes = VfUtil::Random(100) < SHIKIGAMI_CHANCE;
    S::ShikigamiWait = comes ? SHIKIGAMI_WAIT : SHIKIGAMI_ROLL_WAIT;
    const MonsterData* const shikigami = comes ? ChooseShikigami(apdat) : nullptr;
    if (!shikigami) return;

    const auto human = std::make_shared<Human>(&apdat.Map(), Human::TYPE_TOWN_SHIKIGAMI, shikigami->id_);
    human->Position = hall->GetUsagePosition(0, 0);
    human->dir_ = hall->GetRotation();
    human->stamina_ = SHIKIGAMI_STAMINA;
    apdat.World().Add(human);
}

}  // namespace game::town_tick
