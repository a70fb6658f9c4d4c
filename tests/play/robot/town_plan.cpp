#include "tests/play/robot/town_plan.h"

#include <algorithm>
#include <climits>
#include <deque>

#include "game/data/chip_model.h"
#include "game/forms/play/building/placement.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace robot {

using game::ChipModel;
using game::MapChip;
using library::Dir;
using library::Location;
using library::Rect;

namespace {

constexpr int32_t ROW_PITCH = 4, COLUMN_PITCH = 7;  // of the streets
constexpr int32_t UNREACHABLE = INT_MAX;
constexpr int32_t STREET_WORTH = 4;  // cells that a good neighbour makes up for

std::vector<int32_t> ListFrames(const ChipModel& model) {
    std::vector<int32_t> frames = {model.frame_};
    for (int32_t dir = 0; model.Core()->CheckRotate() && dir < Dir::END; ++dir) {
        const int32_t frame = model.Core()->GetRotationFrame(dir);
        if (frame != -1 && dir != model.Core()->GetRotation(model.frame_)) frames.push_back(frame);
    }
    return frames;
}

// A garden is worth most where many homes and shops see it.
int32_t CountAdmirers(const game::GameMap& map, const Rect& cells) {
    int32_t count = 0;
    map.ForEachChip(game::GameMap::WithRing(cells), [&](const MapChip& chip) {
        if (chip.Check(ChipModel::FLAG_HOUSE | ChipModel::FLAG_VISIT | ChipModel::FLAG_INN)) ++count;
    });
    return count;
}

}  // namespace

TownPlan::TownPlan(const game::GameMap& map) : map_(map) {
    std::vector<int32_t> in_row(static_cast<std::size_t>(map.Height())),
        in_column(static_cast<std::size_t>(map.Width()));
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        if (!chip.Check(ChipModel::FLAG_ROAD) || !map.CheckLot(chip.Xi(), chip.Yi())) return;
        ++library::At(in_row, chip.Yi());
        ++library::At(in_column, chip.Xi());
    });
    crossing_ = {static_cast<int32_t>(std::ranges::max_element(in_column) - in_column.begin()),
                 static_cast<int32_t>(std::ranges::max_element(in_row) - in_row.begin())};
}

bool TownPlan::IsStreet(const Location& cell) const {
    const MapChip* const chip = map_.GetMapChipFromLocation(cell);
    return (cell.Yi - crossing_.Yi) % ROW_PITCH == 0 || (cell.Xi - crossing_.Xi) % COLUMN_PITCH == 0 ||
           (chip && chip->Check(ChipModel::FLAG_ROAD));
}

bool TownPlan::IsBare(const Location& cell) const {
    if (!map_.CheckLot(cell.Xi, cell.Yi)) return false;
    const int32_t id = map_.GetMapChipFromLocation(cell)->ModelId();
    return id == ChipModel::ID_GROUND || id == ChipModel::ID_BUILD_GROUND;
}

int32_t TownPlan::GetDistance(const Location& cell) const {
    return std::abs(cell.Xi - crossing_.Xi) + std::abs(cell.Yi - crossing_.Yi);
}

// By cell, how many must be paved until it is a road that is joined to the others.
framework::Grid<int32_t> TownPlan::MeasurePaving(Layout layout) const {
    framework::Grid<int32_t> paving(map_.Height(), map_.Width(), UNREACHABLE);
    std::deque<Location> open;
    map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
        const bool is_road = chip.Check(ChipModel::FLAG_ROAD) && map_.CheckLot(chip.Xi(), chip.Yi());
        if (!is_road && !(layout == Layout::Anywhere && IsBare(game::GetCell(chip)))) return;
        paving[chip.Yi()][chip.Xi()] = 0;
        open.push_back(game::GetCell(chip));
    });
    for (; !open.empty(); open.pop_front()) {
        const Location cell = open.front();
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Location next = cell + Dir::GetCellOffset(dir);
            if (!IsBare(next) || !IsStreet(next) || paving[next.Yi][next.Xi] != UNREACHABLE) continue;
            paving[next.Yi][next.Xi] = paving[cell.Yi][cell.Xi] + 1;
            open.push_back(next);
        }
    }
    return paving;
}

// The cell of a street before one of its entrances that is nearest to a road.
std::optional<Location> TownPlan::FindDoor(const ChipModel& model, int32_t frame, const Location& anchor,
                                           const framework::Grid<int32_t>& paving) const {
    using Cost = framework::ChipStructure::Cost;
    const Rect cells = game::GetFootprint(anchor, model.GetSize(frame));
    const Rect ring = game::GameMap::WithRing(cells);
    const auto* const frame_set = model.Core()->GetFrameSet(frame);
    std::optional<Location> door;
    int32_t least = UNREACHABLE;
    map_.ForEachChip(ring, [&](const MapChip& chip) {
        for (int32_t dir = 0; dir < Dir::END && paving[chip.Yi()][chip.Xi()] < least; ++dir) {
            const Location inside = game::GetCell(chip) + Dir::GetCellOffset(dir);
            if (!cells.Contains(inside.Xi, inside.Yi)) continue;
            const Cost cost =
                frame_set ? library::At(frame_set->Route[chip.Yi() - ring.Y][chip.Xi() - ring.X], dir) : Cost::Move;
            if (cost == Cost::Stop || cost == Cost::None) continue;
            door = game::GetCell(chip);
            least = paving[chip.Yi()][chip.Xi()];
        }
    });
    return door;
}

// Rivers and rocks cut the streets short.
std::optional<Site> TownPlan::FindSite(ChipModel& model, const Whim& whim) const {
    const std::optional<Site> site = FindSite(model, whim, Layout::Streets);
    return site || model.Check(ChipModel::FLAG_GARDEN) ? site : FindSite(model, whim, Layout::Anywhere);
}

std::optional<Site> TownPlan::FindSite(ChipModel& model, const Whim& whim, Layout layout) const {
    const framework::Grid<int32_t> paving = MeasurePaving(layout), good = game::FindGoodPlaces(map_, model);
    const bool needs_road = model.Check(ChipModel::FLAG_ROAD_CHECK);
    std::optional<Site> best;
    Location best_door = Location::Null;
    int32_t least = INT_MAX;

    const auto consider = [&](const Location& anchor, int32_t frame) {
        const Rect cells = game::GetFootprint(anchor, model.GetSize(frame));
        if (!game::IsPlaceFor(map_, {model, frame}, anchor)) return;
        bool blocks_street = false;
        map_.ForEachChip(cells, [&](const MapChip& chip) {
            blocks_street |=
                layout == Layout::Streets ? IsStreet(game::GetCell(chip)) : chip.Check(ChipModel::FLAG_ROAD);
        });
        const std::optional<Location> door = FindDoor(model, frame, anchor, paving);
        if (blocks_street || (needs_road && !door)) return;

        int32_t neighbour = 0;
        map_.ForEachChip(game::GameMap::WithRing(cells),
                         [&](const MapChip& chip) { neighbour = std::max(neighbour, good[chip.Yi()][chip.Xi()]); });
        int32_t cost = GetDistance(anchor) - STREET_WORTH * neighbour + (whim ? whim(anchor) : 0);
        if (needs_road) cost += paving[door->Yi][door->Xi] / 2;
        else
            cost += (door ? 10 : 0) - 3 * CountAdmirers(map_, cells);  // the streets' sides are for those who need them
        if (cost >= least) return;
        least = cost;
        best = Site{anchor, frame, {}};
        best_door = needs_road ? *door : Location::Null;
    };
    for (const int32_t frame : ListFrames(model))
        map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& chip) { consider(game::GetCell(chip), frame); });

    for (Location cell = best_door; cell && paving[cell.Yi][cell.Xi] > 0;) {
        best->road.push_back(cell);
        const int32_t left = paving[cell.Yi][cell.Xi] - 1;
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Location next = best->road.back() + Dir::GetCellOffset(dir);
            if (map_.CheckDataRange(next.Xi, next.Yi) && paving[next.Yi][next.Xi] == left) cell = next;
        }
    }
    return best;
}

// At the end of a street.
std::optional<Site> TownPlan::FindGateSite(ChipModel& gate) const {
    std::optional<Site> best;
    for (const int32_t frame : ListFrames(gate)) {
        const library::Size size = gate.GetSize(frame);
        map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
            const Location anchor = game::GetCell(chip), inside = anchor - 1;
            if (size.Width * size.Height != 3 || !game::IsPlaceFor(map_, {gate, frame}, anchor)) return;
            const bool ends_street = size.Width == 1 ? (inside.Yi - crossing_.Yi) % ROW_PITCH == 0
                                                     : (inside.Xi - crossing_.Xi) % COLUMN_PITCH == 0;
            if (ends_street && (!best || GetDistance(anchor) < GetDistance(best->anchor)))
                best = Site{anchor, frame, {}};
        });
    }
    return best;
}

const game::LandArea* TownPlan::FindLandToOpen() const {
    const game::LandArea* best = nullptr;
    int32_t least = INT_MAX;
    for (const std::vector<game::LandArea>& row : map_.areaMap_) {
        for (const game::LandArea& area : row) {
            if (!area.CanOpen()) continue;
            int32_t cost = GetDistance(area.GetCells().Center());
            map_.ForEachChip(area.GetCells(),
                             [&](const MapChip& chip) { cost += chip.Check(ChipModel::FLAG_LEFTOVER); });
            if (cost < std::exchange(least, std::min(least, cost))) best = &area;
        }
    }
    return best;
}

}  // namespace robot
