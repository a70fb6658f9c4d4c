// The entry points, which follow the gates, and the choice among them.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

// Serves both vectors of entry points and a BuildingView. The empty case is caught first, because
// there is nothing to draw from and the caller expects null.
template <class List>
auto DrawOneOf(const List& list) -> std::remove_cvref_t<decltype(list[0])> {
    return list.empty() ? nullptr : list[framework::VfUtil::Random(static_cast<int32_t>(list.size()))];
}

// In steps along the grid, to the nearest of some cells.
int32_t StepsBetween(const library::Location& from, const library::Rect& cells) {
    // Zero when the column lies within the cells. For cells 10 to 12, column 7 gives 3, column 11
    // gives 0 and column 15 gives 3.
    const int32_t across = std::max({cells.X - from.Xi, from.Xi - (cells.Right() - 1), 0});
    const int32_t down = std::max({cells.Y - from.Yi, from.Yi - (cells.Bottom() - 1), 0});
    return across + down;
}

GameMap::EntryPoint ChooseNear(const std::vector<GameMap::EntryPoint>& points, const library::Rect& cells,
                               bool random) {
    constexpr int32_t NEAREST_WEIGHT = 100, LOSS_PER_STEP = 5;
    if (points.empty()) return nullptr;
    std::vector<int32_t> steps;
    for (const GameMap::EntryPoint& point : points) steps.push_back(StepsBetween(point->loc_, cells));
    const auto nearest = std::ranges::min_element(steps);
    if (!random) return points[nearest - steps.begin()];

    std::vector<int32_t> weights;
    // Only the way beyond the nearest point costs weight. For 4, 10 and 30 steps the weights are
    // 100, 70 and 0, so points 20 or more steps farther than the nearest are not drawn. The
    // nearest keeps 100, so there is something to choose.
    for (const int32_t far : steps) weights.push_back(std::max(0, NEAREST_WEIGHT - LOSS_PER_STEP * (far - *nearest)));
    return library::At(points, framework::VfUtil::RandomChoice(weights));
}

}  // namespace

// An entry point that a gate still faces stays, with its wait.
void GameMap::UpdateEntryPoints() {
    using library::Dir;
    std::vector<EntryPointInfo> wanted;
    for (const Building* const gate : GetGates()) {
        const library::Point middle = gate->GetFootprint().Center();
        const int32_t facing = gate->GetRotation();
        // A gate facing down gets a cell in the map's last row, any other gate one in the last
        // column, both in line with its middle.
        const library::Location edge =
            facing == Dir::DOWN ? library::Location(middle.X, Height() - 1) : library::Location(Width() - 1, middle.Y);
        // The opposite of the gate's facing, so that a step from the edge leads towards the gate.
        wanted.emplace_back(*this, edge, (facing + 2) % Dir::END);
    }
    // Backwards, so that an erase does not move the entries still to be visited.
    for (auto i = std::ssize(entryPoints_) - 1; i >= 0; --i) {
        const auto same =
            std::ranges::find(wanted.rbegin(), wanted.rend(), entryPoints_[i]->loc_, &EntryPointInfo::loc_);
        if (same == wanted.rend()) entryPoints_.erase(entryPoints_.begin() + i);
        else wanted.erase(std::next(same).base());
    }
    // The kept points remain the same shared objects, so whoever holds one sees no change; new
    // ones start without a wait.
    for (const EntryPointInfo& point : wanted) entryPoints_.push_back(std::make_shared<EntryPointInfo>(point));
}

GameMap::EntryPoint GameMap::GetEntryPoint() const {
    std::vector<EntryPoint> free = entryPoints_;
    std::erase_if(free, [](const EntryPoint& point) { return !point->CheckAppearPossible(); });
    // When every point is still waiting, one of them is drawn all the same, so null means that
    // there are no points.
    return DrawOneOf(free.empty() ? entryPoints_ : free);
}

GameMap::EntryPoint GameMap::GetEntryPoint(const library::Location& loc, bool random) const {
    return ChooseNear(entryPoints_, {loc.Xi, loc.Yi, 1, 1}, random);
}

GameMap::EntryPoint GameMap::GetEntryPoint(const Building* b, bool random) const {
    return b ? ChooseNear(entryPoints_, b->GetFootprint(), random) : DrawOneOf(entryPoints_);
}

GameMap::EntryPoint GameMap::GetEntryPoint(int32_t modelId, bool random) const {
    // Without a building of that model the draw gives null, and the call then falls back to any
    // entry point.
    return GetEntryPoint(DrawOneOf(BuildingsOf(modelId)), random);
}

}  // namespace game
