/*
 * Answers questions about the raid in progress, finds where raiders come in and who stands on a
 * cell, and works out the result. Much of what it reads lies outside the object: magic points in
 * S, buildings and the challenge in AppData, fighters among the walkers. The answers therefore
 * follow the world as it is at the call. MakeResult must run while survivors, magic points and
 * `brokens_` still show the end of the raid. Its records point back to this object, which has to
 * outlive them for GetName to work.
 */
#include "game/battle/battle_info.h"

#include <algorithm>

#include "framework/script/script_data.h"
#include "game/battle/challenge_battle.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/people/fighter.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/town/behaviours/house.h"

namespace game {

using library::Dir;
using library::Location;

namespace {

// Not in the last column or row, and if possible not on what outlasts the clearing of the land, such as a river.
Location ChooseCellIn(const library::Rect& range, const GameMap& map) {
    std::vector<Location> all, clear;
    // A range 4 wide offers its first 3 columns, while one that is 1 wide keeps its only column
    // instead of becoming empty.
    map.ForEachChip({range.X, range.Y, std::max(range.Width - 1, 1), std::max(range.Height - 1, 1)},
                    [&](MapChip& chip) {
                        all.push_back(CellOf(chip));
                        if (!chip.Check(ChipModel::FLAG_LEFTOVER)) clear.push_back(CellOf(chip));
                    });
    // When every cell holds such leftovers, they are all allowed, so that there is still something
    // to pick from.
    return PickOne(clear.empty() ? all : clear);
}

// What a line of the result is worth, before the raid's level counts.
int32_t GetResultFactor(BattleInfo::ResultRecord::Types type, int32_t value) {
    using Types = BattleInfo::ResultRecord::Types;
    constexpr int32_t HALVED_FROM = 50;
    if (type == Types::Win) return 100;
    if (type == Types::Broken) return -10 * value;
    const int32_t factor = value * (type == Types::Shikigami ? 2 : 3);
    // Beyond 50 only half counts: 20 magic points give 60, which becomes 50 + 10 / 2 = 55.
    return factor > HALVED_FROM ? HALVED_FROM + (factor - HALVED_FROM) / 2 : factor;
}

}  // namespace

int32_t BattleInfo::GetMPStart() { return GetMPMax(); }
int32_t BattleInfo::GetMPMax() { return S::MpmaxUp + 9; }
int32_t BattleInfo::GetMPHeal() { return S::MphealUp + 100; }
int32_t BattleInfo::GetMPHealWave() { return S::MphealUp / 3 + 3; }

// Only beasts come by day.
bool BattleInfo::IsNight() const {
    if (!quest_) return false;
    const IntList& types = quest_->monsterTypes_;
    // Only a list with beasts as its single type means day; an empty list or a mixed one means
    // night.
    return types.size() != 1 || types[0] != static_cast<int32_t>(MonsterData::Types::Animal);
}

bool BattleInfo::IsTraining() const { return quest_ && quest_->IsDummy(); }

bool BattleInfo::CheckGreetingBoss() const {
    return quest_ && quest_->battleBoss_ != -1 && !framework::ScriptData::CheckEmpty(quest_->battleStart_);
}

bool BattleInfo::IsTarget(const Building& b) const {
    return std::ranges::any_of(targets_, [&](const auto& target) { return target.get() == &b; });
}

bool BattleInfo::IsProtected(const Building& b) const {
    const House* const house = b.FindExtension<House>();
    return house && house->protect_ && !IsTarget(b);
}

// Needs a town hall; DoCheckBattleMode refuses a raid without one.
library::Point BattleInfo::GetOnmyojiPosition() const {
    const Building& hall = library::Deref(AppData::GetInstance().GetTownHall());
    return hall.GetCenter() + Dir::GetIsometricOffset(hall.GetRotation()) * 8;
}

BattleInfo::Entry& BattleInfo::CurrentEntry() { return library::At(library::At(waveList_, waveIndex_).entries_, 0); }

// Small ones take turns at the three places along the side of the cell that faces the town.
library::PointF BattleInfo::GetAppearPoint(const Entry& entry, const MonsterData& monster,
                                           const Location& appearLoc) const {
    const GameMap& map = AppData::GetInstance().Map();
    // The raider's own cell goes first, then a cell from the entry's range, then its fixed point.
    // The range is drawn from anew at each call, so two calls for one raider can give different
    // points.
    const Location cell = !appearLoc.IsEmpty()          ? appearLoc
                          : entry.enterRange_.IsEmpty() ? entry.enterPoint_
                                                        : ChooseCellIn(entry.enterRange_, map);
    if (monster.Check(MonsterData::FLAG_BIG)) return AppData::GetCellCenter(cell.Xi, cell.Yi);
    // With appearCount_ at 0, 1 and 2 the places are 1, 2 and 0, so the first comes in at the
    // middle. An entry without a direction uses the same place for all.
    const Place place =
        entry.dir_ == -1 ? Place::In(cell, 0, 0) : Place::OnEdge(cell, entry.dir_, (appearCount_ + 1) % 3);
    return place.Center(map);
}

BattleInfo::GridObjects BattleInfo::GetGridObject(const Location& loc, int32_t type, bool searchTask,
                                                  const Human* exclude) {
    GridObjects grid{};
    for (Human* const fighter : AllWalkers()) {
        if (fighter == exclude || !fighter->IsFighter() || (type != -1 && fighter->type_ != type)) continue;
        const Place place = Place::Of(*fighter, searchTask);
        // A slot holds one fighter: if two share a place, the later in the list replaces the
        // earlier. Slots without a fighter stay null.
        if (place.IsIn(loc)) library::At(library::At(grid, place.Slot().Yi), place.Slot().Xi) = fighter;
    }
    return grid;
}

void BattleInfo::MakeResult() {
    using Types = ResultRecord::Types;
    const int32_t level = quest_ ? quest_->GetBattleLevel() : area_ ? area_->enemyLevel_ : 0;
    const auto survivors =
        std::ranges::count_if(FightersOf(Human::TYPE_SHIKIGAMI), [](Human* h) { return h->fighter_->life_ > 0; });
    // Only what counts towards the score may be listed here, because the loop below scores and
    // sums every record. The total and the prizes are added after it for that reason.
    resultRecords_ = {{this, Types::Win, -1},
                      {this, Types::Shikigami, static_cast<int32_t>(survivors)},
                      {this, Types::MagicPoint, S::MagicPoint},
                      {this, Types::Broken, brokens_}};
    resultScore_ = 0;
    for (ResultRecord& record : resultRecords_) {
        // At level 4 the factor is multiplied by 250 / 50 = 5, so a win brings 500 and two broken
        // buildings cost 100. Multiplying before dividing keeps the fraction until the end.
        record.score_ = GetResultFactor(record.type_, record.value_) * (25 * level + 150) / 50;
        resultScore_ += record.score_;
    }
    resultRecords_.push_back({this, Types::Total, -1, resultScore_});

    resultPrize_.clear();
    const auto add_prize = [this](int32_t item, int32_t amount) {
        // The record's value is the index of its prize, so it must be added before the prize makes
        // the list longer.
        resultRecords_.push_back({this, Types::Prize, static_cast<int32_t>(resultPrize_.size())});
        resultPrize_.push_back(DataPack::Make(&ItemData::Get(item), amount));
    };
    if (const auto& ladder = AppData::GetInstance().challengeBattle_; ladder && IsTraining()) {
        for (const auto [item, amount] : ladder->prizeList_) add_prize(item, amount);
    }
    // A score of 500 gives 12 points; a low or negative one still gives 1.
    add_prize(ItemData::ID_POINT, std::max(resultScore_ / 40, 1));
}

// Strikes down either the raiders now in action or all the targets, and leaves the ending itself
// to the usual checks.
void BattleInfo::DebugResult(bool win) {
    if (win) {
        for (Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
            if (IsInAction(*raider)) raider->Damage(raider->fighter_->life_, /*shock=*/true, nullptr, nullptr);
        }
    } else {
        for (const auto& target : targets_) target->Damage(target->GetLifeMax());
    }
    // Skips to the last wave and drops its raiders yet to come, so that nothing more is waited
    // for.
    waveIndex_ = static_cast<int32_t>(waveList_.size()) - 1;
    for (Entry& entry : waveList_.back().entries_) entry.taskList_.clear();
}

std::string BattleInfo::ResultRecord::GetName() const {
    switch (type_) {
    case Types::Win:
        if (info_->IsTraining()) return Macro::LT("『戦闘演習』成功!!");
        return info_->quest_ ? Macro::LT("『<0>』成功!!", info_->quest_->GetName()) : Macro::LT("撃退成功!!");
    case Types::Broken: return Macro::LT("　建物の被害");
    case Types::Shikigami: return Macro::LT("　無事な式神");
    case Types::MagicPoint: return Macro::LT("　残った呪力");
    case Types::Total: return Macro::LT("合計");
    // Prizes have no name here; what they are is found in resultPrize_.
    default: return "";
    }
}

std::string BattleInfo::ResultRecord::GetValue() const {
    switch (type_) {
    case Types::Broken: return Macro::LT("<0>個", value_);
    case Types::Shikigami: return Macro::LT("<0>体", value_);
    case Types::MagicPoint: return Macro::LT("<0>Ｐ", value_);
    // No amount for the player: a win and the total carry −1, a prize its index.
    default: return std::to_string(value_);
    }
}

}  // namespace game
