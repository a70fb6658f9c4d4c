/*
 * Decides which buildings a raid is after, and where and when each monster comes in.
 * ChooseRaidTargets has to run first, because the planner already reads the targets and their
 * model while it weighs the pieces of the wall. The planner then goes through the waves in order,
 * gives each a place of entry, turns its monsters into timed tasks, and adds the boss to the last
 * one. Breaches are used up as waves take them, so what is left for a later wave depends on the
 * earlier ones.
 */
#include "game/battle/raid_plan.h"

#include <algorithm>

#include "game/battle/battle_info.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/state/chance.h"
#include "game/town/behaviours/house.h"
#include "library/media/seb.h"

namespace game {

using library::Dir;
using library::Location;

namespace {

// --- Targets ----------------------------------------------------------------------------------------------------

// A request about one house is about its client's.
Building& ChooseCentralTarget(const BattleInfo& raid, const std::vector<Building*>& candidates, int32_t wanted) {
    Building& any = *PickOne(candidates);
    if (!raid.quest_ || wanted != 1) return any;
    for (Building* const b : candidates) {
        const House* const house = b->FindExtension<House>();
        if (house && house->charaId_ == raid.quest_->client_) return *b;
    }
    return any;
}

// --- The wall ---------------------------------------------------------------------------------------------------

// The pieces of the wall through which raiders like to break.
class Breaches {
public:
    Breaches(const GameMap& map, const BattleInfo& raid) : map_(map), raid_(raid) {
        map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
            if (const MapChip* const inner = FindInnerCell(chip)) list_.push_back({CellOf(chip), Weigh(chip, *inner)});
        });
        if (list_.empty()) return;
        const int32_t best = std::ranges::max(list_, {}, &Breach::weight).weight;
        // Only the best pieces stay: one of weight 90 is out as soon as there is one of 100. Those
        // left weigh the same, so Take favours none of them.
        std::erase_if(list_, [&](const Breach& breach) { return breach.weight < best; });
        KeepAwayFromTargets();
    }

    // Each serves once. Empty: none is left.
    Location Take() {
        const Breach* const drawn = PickByWeight(list_, &Breach::weight);
        if (!drawn) return Location::Null;
        const Location cell = drawn->cell;
        list_.erase(list_.begin() + (drawn - list_.data()));
        return cell;
    }

    // Pieces that Take has handed out are no longer among them. The limit itself is excluded:
    // below 5 means 4 cells at most.
    std::vector<Location> GetNear(const Location& cell, int32_t below) const {
        std::vector<Location> near;
        for (const Breach& breach : list_) {
            if (CellDistance(breach.cell, cell) < below) near.push_back(breach.cell);
        }
        return near;
    }

private:
    struct Breach {
        Location cell;
        int32_t weight;
    };

    // Of a straight piece of wall with the town on one side; null for every other cell.
    const MapChip* FindInnerCell(const MapChip& chip) const {
        constexpr int32_t FRAMES_PER_GRADE = 20, STRAIGHT_FRAMES = 4;
        if (chip.ModelId() != ChipModel::ID_WALL) return nullptr;
        // Each grade of wall has 20 frames, of which the first four are straight: 23 % 20 = 3 is
        // straight, 25 % 20 = 5 is not. The mirroring is taken off first, so that it does not
        // enter into the remainder.
        if (library::Seb::GetRemoveFlipFrame(chip.Frame()) % FRAMES_PER_GRADE >= STRAIGHT_FRAMES) return nullptr;
        const MapChip* inner = nullptr;
        for (const MapChip* const next : NeighborsOf(chip)) {
            if (!map_.CheckLot(next->Xi(), next->Yi())) continue;
            if (inner) return nullptr;
            inner = next;
        }
        return inner;
    }

    // Best where a road or open ground towards the front lies behind it, and no house stands next to that.
    int32_t Weigh(const MapChip& wall, const MapChip& inner) const {
        const library::Rect town = map_.Lot.Range();
        // The front is the last three tenths of the town's height: with Y 10 and Height 20, walls
        // from Yi 24 on weigh 100. The road is tested last, so it wins over a building.
        int32_t weight = wall.Yi() < town.Y + town.Height * 70 / 100 ? 50 : 100;
        if (inner.Building()) weight = inner.Check(ChipModel::FLAG_GARDEN) ? 2 : 1;
        if (inner.Check(ChipModel::FLAG_ROAD | ChipModel::FLAG_AMULET)) weight = 100;
        const bool is_close = std::ranges::any_of(NeighborsOf(inner), [&](const MapChip* next) {
            return next->Check(ChipModel::FLAG_HOUSE) || next->ModelId() == raid_.targetModel_->id_;
        });
        // 100 becomes 90 and 2 becomes 1; a weight of 1 would become 0 and could not be drawn,
        // hence the lower limit.
        return is_close ? std::max(weight * 90 / 100, 1) : weight;
    }

    // The player needs some room to stop them.
    void KeepAwayFromTargets() {
        constexpr int32_t ROOM = 5;  // cells
        std::vector<const Building*> guarded{AppData::GetInstance().GetTownHall()};
        for (const auto& target : raid_.targets_) guarded.push_back(target.get());
        const auto distance = [&](const Breach& breach) {
            int32_t least = INT32_MAX;
            for (const Building* const b : guarded) {
                map_.ForEachChip(b->GetFootprint(), [&](const MapChip& chip) {
                    least = std::min(least, CellDistance(breach.cell, CellOf(chip)));
                });
            }
            return least;
        };
        // If even the farthest piece is only 3 cells away, the room shrinks to 3. That piece
        // therefore stays, and the list does not become empty here.
        const int32_t room = std::min(ROOM, distance(std::ranges::max(list_, {}, distance)));
        std::erase_if(list_, [&](const Breach& breach) { return distance(breach) < room; });
    }

    const GameMap& map_;
    const BattleInfo& raid_;
    std::vector<Breach> list_;
};

// --- Waves ------------------------------------------------------------------------------------------------------

// On new land all come out of the wood. Otherwise the last wave comes up the road to a gate, and each earlier one
// breaks through the wall somewhere.
class WavePlanner {
public:
    using Entry = BattleInfo::Entry;

    WavePlanner(BattleInfo& raid, const MonsterData* boss)
        : raid_(raid), boss_(boss), map_(AppData::GetInstance().Map()), breaches_(map_, raid) {}

    void Plan(const AppData::Waves& waves) {
        // Taken before any wave, as it serves the first one, the later ones when no other is left,
        // and the road when there is no gate.
        firstBreach_ = breaches_.Take();
        for (std::size_t i = 0; i < waves.size(); ++i) {
            const bool is_last = i + 1 == waves.size();
            Entry entry = raid_.area_ ? EnterFromArea() : is_last ? EnterByRoad() : EnterByBreach(i == 0);
            // Boss and lieutenants are added after this, since Append counts from the last time in
            // the list. The split comes after them, as it must find the boss in the last group.
            Schedule(entry, waves[i]);
            if (is_last && boss_) Append(entry, boss_->id_).boss_ = true;
            if (!is_last && IsVelmo()) AppendLieutenant(entry, i);
            if (is_last && raid_.quest_ && raid_.level_ >= SPLIT_FROM_LEVEL) SplitAroundGate(entry);
            raid_.waveList_.push_back({{std::move(entry)}});
        }
    }

private:
    static constexpr int32_t SPLIT_FROM_LEVEL = 15;

    bool IsVelmo() const { return raid_.quest_ && raid_.quest_->Check(QuestData::FLAG_VELMO); }
    // Level 23 gives 150 - 5 * 4 = 130; from level 50 on it stays at 100.
    int32_t GetInterval() const { return IsVelmo() ? 60 : std::max(100, 150 - 5 * (raid_.level_ / 5)); }  // ticks

    Entry EnterFromArea() const {
        const library::Rect range = raid_.area_->GetRect();
        return {.enterRange_ = range, .enterPoint_ = range.Center()};
    }

    Entry EnterAt(const Location& cell, int32_t dir) const {
        // The first direction that leads from the cell into the town wins; dir is for a cell with
        // no such neighbour.
        for (int32_t inwards = 0; inwards < Dir::END; ++inwards) {
            const Location next = cell + Dir::GetCellOffset(inwards);
            if (map_.CheckLot(next.Xi, next.Yi)) return {.enterPoint_ = cell, .dir_ = inwards};
        }
        return {.enterPoint_ = cell, .dir_ = dir};
    }

    Entry EnterByRoad() const {
        const GameMap::EntryPoint road = map_.GetEntryPoint(raid_.targets_.front().get(), /*random=*/false);
        if (road) return EnterAt(road->GetAppearMonster(), road->dir_);
        if (!firstBreach_.IsEmpty()) return BreakIn(firstBreach_);
        return EnterAt(map_.Lot.Range().Center(), Dir::UP);  // a town with neither gate nor wall
    }

    Entry EnterByBreach(bool is_first) {
        if (firstBreach_.IsEmpty()) return EnterByRoad();
        // Only later waves draw another piece. When none is left they come through the first one
        // again.
        const Location another = is_first ? Location::Null : breaches_.Take();
        return BreakIn(another.IsEmpty() ? firstBreach_ : another);
    }

    Entry BreakIn(const Location& wall) const {
        Entry entry = EnterAt(wall, -1);
        entry.destrcutWalls_.push_back(wall);
        return entry;
    }

    // Three at once, and then three more at each interval, a tick apart.
    void Schedule(Entry& entry, const std::vector<int32_t>& monsters) const {
        constexpr int32_t GROUP = 3;
        int32_t later = -GROUP;
        for (const int32_t id : monsters) {
            // With an interval of 100 the times are 0, 0, 0, then 100, 101, 102, then 203, 204,
            // 205. The count keeps growing, so each further group falls three more ticks behind
            // the plain multiple.
            entry.taskList_.push_back({id, later < 0 ? 0 : GetInterval() * (later / GROUP + 1) + later});
            ++later;
        }
    }

    // One interval after the last task, so 202 after 102, and 0 in an empty wave. The reference
    // holds until the list grows again.
    BattleInfo::Task& Append(Entry& entry, int32_t monsterId) const {
        const int32_t time = entry.taskList_.empty() ? 0 : entry.taskList_.back().time_ + GetInterval();
        return entry.taskList_.emplace_back(BattleInfo::Task{monsterId, time});
    }

    void AppendLieutenant(Entry& entry, std::size_t wave) const {
        constexpr std::array<int32_t, 2> LIEUTENANTS = {56, 53};
        if (wave < LIEUTENANTS.size()) Append(entry, LIEUTENANTS[wave]);
    }

    // Empty: there is none on that line.
    Location FindGate(const Entry& entry) const {
        // Steps from the place of entry in its direction until a gate turns up or the lookup finds
        // no more cells.
        for (Location cell = entry.enterPoint_; const MapChip* const chip = map_.GetMapChipFromLocation(cell);
             cell = cell + Dir::GetCellOffset(entry.dir_)) {
            if (chip->Check(ChipModel::FLAG_GATE)) return cell;
        }
        return Location::Null;
    }

    // In a strong raid only the first and the last group take the gate; the others break the wall beside it.
    void SplitAroundGate(Entry& entry) const {
        constexpr int32_t NEAR_GATE = 5, SAME_GROUP = 40;  // cells, ticks
        const Location gate = FindGate(entry);
        const std::vector<Location> walls = breaches_.GetNear(gate, NEAR_GATE);
        if (gate.IsEmpty() || walls.empty()) return;

        // Pointers into taskList_, which must not grow while they are in use.
        std::vector<std::vector<BattleInfo::Task*>> groups;
        for (BattleInfo::Task& task : entry.taskList_) {
            // Groups are read back from the times. A trio spans 2 ticks and an interval is at
            // least 60, so a limit of 40 tells them apart.
            if (groups.empty() || task.time_ - groups.back().front()->time_ > SAME_GROUP) groups.emplace_back();
            groups.back().push_back(&task);
        }
        // Of four groups the second and third are sent to the wall; with fewer than three nothing
        // changes. The piece is drawn once for each group, so the group stays together.
        for (std::size_t i = 1; i + 1 < groups.size(); ++i) {
            const Location wall = PickOne(walls);
            for (BattleInfo::Task* const task : groups[i]) task->enterPoint_ = wall;
        }
    }

    BattleInfo& raid_;
    const MonsterData* boss_;
    const GameMap& map_;
    // Has to be declared after map_, which its constructor is given.
    Breaches breaches_;
    Location firstBreach_ = Location::Null;
};

}  // namespace

void ChooseRaidTargets(BattleInfo& raid, int32_t modelId, int32_t wanted) {
    const AppData& apdat = AppData::GetInstance();
    std::vector<Building*> candidates;
    if (modelId != -1) candidates = apdat.GetBattleTargets(&ChipModel::Get(modelId));
    if (candidates.empty()) {  // also when all of that model are being worked on
        raid.targetModel_ = &ChipModel::Get(ChipModel::ID_TOWN_HALL);
        raid.targets_ = {library::Deref(apdat.GetTownHall()).Shared()};
        raid.targetNum_ = 1;
        return;
    }

    // They are drawn from the three tenths that stand nearest to one, the nearer the likelier.
    wanted = std::max(wanted, 1);
    const Location center = ChooseCentralTarget(raid, candidates, wanted).RightBottom();
    const auto distance = [&](const Building* b) { return CellDistance(b->RightBottom(), center); };
    std::ranges::stable_sort(candidates, {}, distance);
    const auto count = static_cast<int32_t>(candidates.size());
    // Of 20 candidates the nearest 6 stay, or 8 if 8 are wanted. With 5 candidates and 8 wanted
    // all 5 stay, and targetNum_ is 5.
    candidates.resize(static_cast<std::size_t>(std::min(count, std::max(count * 30 / 100, wanted))));
    const int32_t farthest = distance(candidates.back());

    raid.targetModel_ = &ChipModel::Get(modelId);
    raid.targetNum_ = std::min(wanted, static_cast<int32_t>(candidates.size()));
    for (int32_t i = 0; i < raid.targetNum_; ++i) {
        // The added 1 keeps even the farthest in the draw: distances 0, 2 and 5 give weights 6, 4
        // and 1. So there is always one to be drawn here.
        Building* const drawn =
            *PickByWeight(candidates, [&](const Building* b) { return farthest - distance(b) + 1; });
        raid.targets_.push_back(drawn->Shared());
        // So that no building is drawn twice.
        std::erase(candidates, drawn);
    }
}

void PlanRaidWaves(BattleInfo& raid, const AppData::Waves& waves, const MonsterData* boss) {
    // A raid without monsters still gets one empty wave, so that a boss has one to come in.
    WavePlanner(raid, boss).Plan(waves.empty() ? AppData::Waves(1) : waves);
}

}  // namespace game
