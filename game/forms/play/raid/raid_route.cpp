// Where the raiders will walk: marked on the ground as a warning, and noted for the shikigami, who face them.
#include <algorithm>

#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/forms/play/raid/raid_flow.h"
#include "game/state/app_data.h"

namespace game {

namespace {

constexpr int32_t UNMARKED = -1;

// Visits the cells that its queued moves will enter, with the direction of each step, until `visit` answers false.
template <class Visit>
void TraceMoves(const Human& raider, Visit visit) {
    using library::Dir;
    library::Location cell = raider.GetLocation();
    for (const library::Task* task = raider.task_->First().get(); task; task = task->Next.get()) {
        if (task->Id != HumanTask::ID_MOVE) continue;
        const library::Location goal = raider.map_->GetCellLocation(GetMoveTarget(*task));
        while (CellDistance(cell, goal) > 0) {
            const int32_t dir = goal.Xi != cell.Xi ? (goal.Xi > cell.Xi ? Dir::RIGHT : Dir::LEFT)
                                                   : (goal.Yi > cell.Yi ? Dir::DOWN : Dir::UP);
            cell = cell + Dir::GetCellOffset(dir);
            MapChip* const chip = raider.map_->GetMapChipFromLocation(cell);
            if (!chip || !visit(*chip, dir)) return;
        }
    }
}

bool TakesShikigami(const MapChip& chip) {
    return chip.Map()->CheckLot(chip.Xi(), chip.Yi()) && chip.Check(ChipModel::FLAG_SUMMON);
}

// Early on their way, though not right behind a gate: before a house, or else where it is brightest. Null: nowhere.
const MapChip* FindAmbush(const GameMap& map, const library::Grid<int32_t>& steps) {
    constexpr std::size_t FIRST_FEW = 5;
    std::vector<const MapChip*> way;
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        const MapChip* const below = NeighborOf(map, CellOf(chip), library::Dir::DOWN);
        const bool is_at_gate = below && below->Check(ChipModel::FLAG_GATE);
        if (steps[chip.Yi()][chip.Xi()] != UNMARKED && TakesShikigami(chip) && !is_at_gate) way.push_back(&chip);
    });
    std::ranges::stable_sort(way, {}, [&](const MapChip* chip) { return steps[chip->Yi()][chip->Xi()]; });
    way.resize(std::min(way.size(), FIRST_FEW));
    for (const MapChip* const chip : way) {
        if (std::ranges::any_of(NeighborsOf(*chip),
                                [](const MapChip* next) { return next->Check(ChipModel::FLAG_HOUSE); }))
            return chip;
    }
    return way.empty() ? nullptr
                       : std::ranges::max(way, {}, [](const MapChip* chip) { return Human::GetLandBonus(chip); });
}

// Null: there is no room for one in the whole town.
const MapChip* FindPostNear(const Building& target) {
    const MapChip* nearest = nullptr;
    const auto distance = [&](const MapChip& chip) { return CellDistance(CellOf(chip), target.RightBottom()); };
    target.Map()->ForEachChip(target.Map()->Lot.Range(), [&](const MapChip& chip) {
        if (TakesShikigami(chip) && (!nearest || distance(chip) < distance(*nearest))) nearest = &chip;
    });
    return nearest;
}

}  // namespace

// A mark stays for a while, and longer the later the raiders come by.
void GameForm::UpdateRaidRoute() {
    constexpr int32_t MARK_TIME = 100, PER_STEP = 2;  // ticks
    const GameMap& map = apdat_->Map();
    library::Grid<int32_t>& marks = raid_.raidRoute_ = {map.Height(), map.Width(), UNMARKED};
    for (Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
        raider->UpdateAttackTargetBuild();
        raider->DoAttackBuild();
        int32_t step = 0;
        TraceMoves(*raider, [&](const MapChip& chip, int32_t /*dir*/) {
            int32_t& mark = marks[chip.Yi()][chip.Xi()];
            mark = std::max(mark, ++step);
            return true;
        });
    }
    if (lesson_.battleTutorial_ != RaidLesson::TUTORIAL_NONE) {
        const MapChip* post = FindAmbush(map, marks);
        if (!post) post = FindPostNear(*library::Deref(apdat_->battleInfo_).targets_.front());
        lesson_.battleTutorialSummon_ = post ? CellOf(*post) : library::Location::Null;
    }
    for (int32_t& mark : marks) {
        if (mark != UNMARKED) mark = MARK_TIME + PER_STEP * mark;
    }
}

int32_t GetMarchTicks(const GameMap& map, const Building& target) {
    int32_t longest = 0;
    for (Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
        const library::Location from = raider->GetLocation();
        const auto way = map.Route->GetRoute(raider, from.Xi, from.Yi, target, -1);
        const auto inside = std::ranges::find_if(way, [&](const auto& cell) { return map.CheckLot(cell.Xi, cell.Yi); });
        const auto cells = static_cast<int32_t>(inside - way.begin());
        longest = std::max(longest, map.GetMoveFrames(cells, raider->GetMoveSpeed()));
    }
    return longest;
}

void UpdateRaidDirections(GameMap& map) {
    constexpr int32_t AHEAD = 3;  // cells
    std::vector<Human*> raiders = FightersOf(Human::TYPE_MONSTER);
    std::erase_if(raiders, [](const Human* raider) { return !IsInAction(*raider) || !raider->GetMapchip(); });

    // A cell keeps its note while a raider stands on it.
    std::vector<std::pair<MapChip*, int32_t>> kept;
    for (const Human* const raider : raiders) kept.emplace_back(raider->GetMapchip(), raider->GetMapchip()->raidDir_);
    map.ForEachChip(map.WholeArea(), [](MapChip& chip) { chip.raidDir_ = 0; });
    for (const auto& [chip, directions] : kept) chip->raidDir_ = directions;

    for (const Human* const raider : raiders) {
        int32_t left = AHEAD;
        TraceMoves(*raider, [&](MapChip& chip, int32_t dir) {
            chip.raidDir_ |= 1 << dir;
            return --left > 0;
        });
    }
}

}  // namespace game
