/*
 * Decides where the model in hand may stand and which commands apply to the cell at the cursor. A
 * single building is tested at its anchor: IsBuildPossible spreads it over its footprint, asks
 * CanCover about each cell, and then makes sure that the way in through the gates stays open.
 * Models laid by range go through GetRange, which gives the rectangle, and GetCellsToLay, which
 * picks the cells in it that take the model. The commands for moving, removing, inviting and
 * developing have their own tests, which look at what is there already.
 */
#include "game/forms/play/building/placement.h"

#include <algorithm>
#include <cstdlib>

#include "framework/script/script_engine.h"
#include "game/data/chip_model.h"
#include "game/data/specialty_town_data.h"
#include "game/save/save_data.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

using library::Dir;
using library::Location;
using library::Rect;
using library::Size;

namespace {

constexpr int32_t WALL_IN_ROW = 0, WALL_IN_COLUMN = 1;  // frames of the wall

bool IsOnLot(const MapChip& chip) { return chip.Map()->CheckLot(chip.Xi(), chip.Yi()); }

bool MayChangeGates() { return AppData::GetInstance().Check(SaveData::FLAG_BUILD_GATE); }

// The model's own say on whether it may give way.
bool AreRemovalTermsMet(const ChipModel& model) {
    // A model without a script sets no terms and may give way.
    return framework::ScriptData::CheckEmpty(model.removalTermScript_) ||
           static_cast<bool>(framework::ScriptEngine::Execute(model.removalTermScript_));
}

bool IsLaidByRange(const Placement& placement) {
    return placement.model.Check(ChipModel::FLAG_CONTINUE) && placement.from.IsEmpty();
}

// Only the two front walls take gates, each those that face its way.
bool IsWallForGate(const GameMap& map, const Placement& gate, const MapChip& chip) {
    const framework::ModelCore& core = library::Deref(gate.model.Core());
    if (chip.ModelId() != ChipModel::ID_WALL) return false;
    // In its base rotation a gate belongs in the bottom wall, in another one in the right wall.
    // The frame of the wall is compared too, so a piece that runs the other way is refused.
    if (core.GetRotation(gate.frame) == core.GetRotationBase())
        return chip.Yi() == map.wallBottom_ && chip.Frame() == WALL_IN_ROW;
    return chip.Xi() == map.wallRight_ && chip.Frame() == WALL_IN_COLUMN;
}

bool IsRoadCorner(const GameMap& map, const MapChip& chip) {
    // A neighbour that holds an amulet counts as road here, so an amulet already laid does not
    // spoil the corner next to it.
    const auto has_arm = [&](int32_t dir) {
        const MapChip* const next = map.GetMapChipFromLocation(GetCell(chip) + Dir::GetCellOffset(dir));
        return next && next->Check(ChipModel::FLAG_ROAD | ChipModel::FLAG_AMULET);
    };
    // One arm along each axis is enough: bends, junctions and crossings pass, a straight stretch
    // does not.
    return chip.Check(ChipModel::FLAG_ROAD) && (has_arm(Dir::UP) || has_arm(Dir::DOWN)) &&
           (has_arm(Dir::LEFT) || has_arm(Dir::RIGHT));
}

// One cell of a footprint.
bool CanCover(const GameMap& map, const Placement& placement, const MapChip* chip) {
    const ChipModel& model = placement.model;
    if (!chip || !chip->Model()) return false;
    // Gates are settled before the test of the lot, since they go into the wall, and IsPlaceFor
    // lets them stand off the town's land as well.
    if (model.Check(ChipModel::FLAG_GATE)) return IsWallForGate(map, placement, *chip);
    if (!IsOnLot(*chip)) return false;
    // A range may run over cells that already have its model. A building that is being moved may
    // not be set down on another of its kind.
    if (chip->Model() == &model) return IsLaidByRange(placement);
    if (model.id_ == ChipModel::ID_BRIDGE) return chip->ModelId() == ChipModel::ID_RIVER;
    // Another building bars the way whatever its terms are. Ground, plants without a building and
    // the like give way if their script agrees.
    if (chip->Building() || !AreRemovalTermsMet(*chip->Model())) return false;
    return !model.Check(ChipModel::FLAG_AMULET) || IsRoadCorner(map, *chip);
}

// On `inside` people come in through a gate: only what they can walk through may cover it.
bool BarsGate(const Placement& placement, const Location& anchor, const Location& inside, int32_t inward) {
    const ChipModel& model = placement.model;
    const Rect cells = GetFootprint(anchor, model.GetSize(placement.frame));
    // Amulets never bar a gate, and neither does a building that leaves the inner cell free.
    if (model.Check(ChipModel::FLAG_AMULET) || !cells.Contains(inside.Xi, inside.Yi)) return false;
    if (model.id_ != ChipModel::ID_KIDO && model.id_ != ChipModel::ID_BRIDGE) return true;
    // A ward gate or bridge on the inner cell must let people in straight from the gate. With the
    // gate at (10, 5) and an inward step of (-1, 0), it needs an entrance from cell (10, 5) in
    // that direction, leading to (9, 5).
    return std::ranges::none_of(GetEntrances(model, placement.frame, anchor), [&](const Entrance& entrance) {
        return entrance.direction == inward && entrance.cell + Dir::GetCellOffset(inward) == inside;
    });
}

bool KeepsGatesOpen(const GameMap& map, const Placement& placement, const Location& anchor) {
    // The question is put from both sides. A common building is held against each gate of the
    // town; a new gate is held against the one building that stands on its inner cell.
    if (!placement.model.Check(ChipModel::FLAG_GATE)) {
        return std::ranges::none_of(map.entryPoints_, [&](const GameMap::EntryPoint& entry) {
            return BarsGate(placement, anchor, entry->GetInGate(), entry->dir_);
        });
    }
    const library::Point middle = GetFootprint(anchor, placement.model.GetSize(placement.frame)).Center();
    // Two steps further round the four directions is the opposite one: a gate turned to 3 lets
    // people in towards 1.
    const int32_t inward = (library::Deref(placement.model.Core()).GetRotation(placement.frame) + 2) % Dir::END;
    const Location inside = Location(middle.X, middle.Y) + Dir::GetCellOffset(inward);
    const Building* const there = map.GetBuildingFromLocation(inside.Xi, inside.Yi);
    // What stands there is judged as if it were being placed now, with its own frame and anchor.
    // An empty inner cell bars nothing.
    return !there || !BarsGate({*there->Model(), there->Frame()}, there->RightBottom(), inside, inward);
}

bool IsToBeLaid(const GameMap& map, const Placement& placement, const MapChip& chip) {
    // Cells that already have the model are left out, so the result holds only those that would
    // change.
    if (!chip.Model() || chip.Model() == &placement.model) return false;
    if (placement.model.Check(ChipModel::FLAG_ROAD)) {
        const int32_t id = chip.ModelId();
        // IsBuildPossible accepts a road on each cell of the map, so what a road can really
        // replace is decided here: ground, cleared plots and other roads.
        if (id != ChipModel::ID_GROUND && id != ChipModel::ID_BUILD_GROUND && !chip.Check(ChipModel::FLAG_ROAD))
            return false;
    }
    // These are asked cell by cell. IsBuildPossible would test the 2 × 2 block of the cursor, and
    // one blocked cell would then refuse its neighbours as well.
    if (placement.model.Check(ChipModel::FLAG_LARGE_BUILD)) return CanCover(map, placement, &chip);
    return IsBuildPossible(map, placement, GetCell(chip));
}

bool HasNeighbour(const GameMap& map, const Rect& cells, int32_t modelId) {
    bool found = false;
    map.ForEachChip(GameMap::WithRing(cells), [&](const MapChip& chip) {
        // The ring takes in the cells it surrounds, so they are ruled out here and a building is
        // not its own neighbour.
        if (chip.ModelId() == modelId && IsOnLot(chip) && !cells.Contains(chip.Xi(), chip.Yi())) found = true;
    });
    return found;
}

int32_t RateNeighbour(const GameMap& map, const ChipModel& model, const MapChip& chip) {
    const ChipModel* const there = chip.Model();
    if (!there || there == &model) return 0;
    int32_t value = 0;
    for (const SpecialtyTownData* street : model.relativeSpecialtyTowns_) {
        // Streets that the player has not found yet are passed over, so the markers do not give
        // them away.
        if (street->state_ == SpecialtyTownData::STATE_UNFINDED || !street->ContainsCombination(*there)) continue;
        value = GOOD_PAIR;
        for (int32_t i = 0; i < std::ssize(street->combination_); ++i) {
            const int32_t third = street->GetCombinationModel(i);
            // With a street of A, B and C and A in hand, a cell with B gives 1, and 2 if C stands
            // beside B. Nothing rates higher, so the search ends there. A street of only two has
            // no third member and stays at 1.
            if (third != model.id_ && third != there->id_ && HasNeighbour(map, chip.GetFootprint(), third))
                return GOOD_STREET;
        }
    }
    return value;
}

}  // namespace

// --- Cells --------------------------------------------------------------------------------------------------

Rect GetFootprint(const Location& anchor, const Size& size) {
    // The anchor is the last column and row: anchor (10, 8) with a size of 2 × 3 gives columns 9
    // to 10 and rows 6 to 8.
    return {anchor.Xi - size.Width + 1, anchor.Yi - size.Height + 1, size.Width, size.Height};
}

Rect GetSpan(const Location& a, const Location& b) {
    // The corners may come in either order, and both are counted: (7, 3) and (5, 6) give three
    // columns from 5 and four rows from 3.
    return {std::min(a.Xi, b.Xi), std::min(a.Yi, b.Yi), std::abs(a.Xi - b.Xi) + 1, std::abs(a.Yi - b.Yi) + 1};
}

Location GetCell(const MapChip& chip) { return {chip.Xi(), chip.Yi()}; }

Size GetCursorSize(const Placement& placement) {
    return placement.model.Check(ChipModel::FLAG_LARGE_BUILD) ? Size(2, 2) : placement.model.GetSize(placement.frame);
}

// Commands may hit any cell of a large building, while its place is told by the anchor. A chip
// without a building is returned as it is.
MapChip& GetAnchorChip(MapChip& chip) { return chip.Building() ? library::Deref(chip.Building()->Mapchip()) : chip; }

// --- Building -----------------------------------------------------------------------------------------------

std::vector<Entrance> GetEntrances(const ChipModel& model, int32_t frame, const Location& anchor) {
    using Cost = framework::ChipStructure::Cost;
    // A frame without a set yields no entrances, which callers treat like a building without a
    // door.
    const auto* const frame_set = model.Core()->GetFrameSet(frame);
    if (!frame_set) return {};
    std::vector<Entrance> entrances;
    const Rect cells = GetFootprint(anchor, model.GetSize(frame)), ring = GameMap::WithRing(cells);
    for (int32_t yi = ring.Y; yi < ring.Bottom(); ++yi) {
        for (int32_t xi = ring.X; xi < ring.Right(); ++xi) {
            if (cells.Contains(xi, yi)) continue;
            for (int32_t direction = 0; direction < library::Dir::END; ++direction) {
                const Location next = Location(xi, yi) + library::Dir::GetCellOffset(direction);
                // Only steps from the ring into the footprint count. From a corner of the ring no
                // single step leads inside, so corners never appear in the result.
                if (!cells.Contains(next.Xi, next.Yi)) continue;
                // Route is indexed from the upper left of the ring, not of the footprint. For a 2
                // × 2 building at anchor (10, 8) the ring begins at (8, 6), so cell (9, 9) is
                // looked up at row 3, column 1.
                const Cost route = library::At(frame_set->Route[yi - ring.Y][xi - ring.X], direction);
                if (route != Cost::Stop && route != Cost::None) entrances.push_back({{xi, yi}, direction});
            }
        }
    }
    return entrances;
}

bool IsBuildPossible(const GameMap& map, const Placement& placement, const Location& anchor) {
    // Comes first because roads, too, need an anchor on the map.
    if (!map.CheckDataRange(anchor.Xi, anchor.Yi)) return false;
    if (placement.model.Check(ChipModel::FLAG_ROAD)) return true;  // it passes over the cells that it cannot take

    const MapChip* const moved = placement.from ? map.GetMapChipFromLocation(placement.from) : nullptr;
    // The cells that a moved building leaves count as free, so it can be shifted by less than its
    // own size.
    const Rect left = moved ? moved->GetFootprint() : Rect::Null;
    const Rect cells = GetFootprint(anchor, GetCursorSize(placement));
    for (int32_t yi = cells.Y; yi < cells.Bottom(); ++yi) {
        for (int32_t xi = cells.X; xi < cells.Right(); ++xi) {
            // CanCover refuses null, so a footprint that hangs over the edge of the map fails
            // here.
            if (!left.Contains(xi, yi) && !CanCover(map, placement, map.GetMapChipFromLocation(xi, yi))) return false;
        }
    }
    return KeepsGatesOpen(map, placement, anchor);
}

bool IsPlaceFor(const GameMap& map, const Placement& placement, const Location& anchor) {
    // Only the anchor is held against the lot here; the other cells are tested by CanCover. Gates
    // are excepted because they stand in the wall.
    return (map.CheckLot(anchor.Xi, anchor.Yi) || placement.model.Check(ChipModel::FLAG_GATE)) &&
           IsBuildPossible(map, placement, anchor);
}

bool CanBeginRange(const GameMap& map, const Placement& placement, const Location& corner) {
    bool has_room = false;
    // A range from the corner to itself is one cell, or four for models laid 2 × 2. One free cell
    // among them is enough to begin; which cells take the model is found later by GetCellsToLay.
    map.ForEachChip(GetRange(placement, corner, corner), [&](const MapChip& chip) {
        if (IsOnLot(chip) && !chip.Building()) has_room = true;
    });
    return has_room;
}

Rect GetRange(const Placement& placement, const Location& start, const Location& end) {
    const Rect span = GetSpan(start, end);
    if (!placement.model.Check(ChipModel::FLAG_LARGE_BUILD)) return span;
    // The 2 × 2 cursor reaches one column and one row back from its anchor, so the range grows on
    // that side only. From (5, 5) to (7, 5) it covers columns 4 to 7 and rows 4 to 5.
    return {span.X - 1, span.Y - 1, span.Width + 1, span.Height + 1};
}

std::vector<MapChip*> GetCellsToLay(const GameMap& map, const Placement& placement, const Rect& range) {
    std::vector<MapChip*> cells;
    map.ForEachChip(range, [&](MapChip& chip) {
        // Each cell is judged by the map as it is now, without regard to the others that are
        // picked in the same pass.
        if (IsToBeLaid(map, placement, chip)) cells.push_back(&chip);
    });
    return cells;
}

library::Grid<int32_t> FindGoodPlaces(const GameMap& map, const ChipModel& model) {
    library::Grid<int32_t> values(map.Height(), map.Width());
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        // Rows come first in the grid. Cells off the town's land keep 0.
        if (IsOnLot(chip)) values[chip.Yi()][chip.Xi()] = RateNeighbour(map, model, chip);
    });
    return values;
}

// --- The other commands -------------------------------------------------------------------------------------

bool CanReplace(const MapChip* mc) {
    if (!mc || !mc->Building()) return false;
    const ChipModel& model = library::Deref(mc->Model());
    // Asked before the lot, and settled by the flag alone: the model's state and removal terms
    // have no say for gates.
    if (model.Check(ChipModel::FLAG_GATE)) return MayChangeGates();
    if (model.id_ == ChipModel::ID_BRIDGE || !IsOnLot(*mc)) return false;
    // The town hall and houses can be moved even if their model could not be built anew or its
    // terms do not hold.
    if (model.id_ == ChipModel::ID_TOWN_HALL || model.Check(ChipModel::FLAG_HOUSE)) return true;
    return model.state_ == ChipModel::STATE_FINDED && model.IsBuildEnable() && AreRemovalTermsMet(model);
}

bool CanDestruct(const MapChip* mc) {
    if (!mc || !mc->Model()) return false;
    const ChipModel& model = *mc->Model();
    if (model.Check(ChipModel::FLAG_GATE)) return MayChangeGates();
    if (!IsOnLot(*mc)) return false;
    // A cleared plot can go at once, without the flag and the state that other models need.
    if (model.id_ == ChipModel::ID_BUILD_GROUND) return true;
    return model.Check(ChipModel::FLAG_DESTRUCT) && model.state_ == ChipModel::STATE_FINDED &&
           AreRemovalTermsMet(model);
}

// CanDestruct lets gates and cleared plots through before it reaches the terms, so they are asked
// for here. It also refuses a null chip or model, and therefore has to stand first.
bool CanDestructNow(const MapChip* mc) { return CanDestruct(mc) && AreRemovalTermsMet(*mc->Model()); }

// Plants grow dearer with their number, and are as quickly put back.
bool IsDear(const Building& building) {
    constexpr int64_t FEW_HUNDRED = 400;  // mon
    const ChipModel& model = library::Deref(building.Model());
    return !model.Check(ChipModel::FLAG_GARDEN) && model.GetBuildPrice() >= FEW_HUNDRED;
}

bool CanInvite(const MapChip* mc) {
    return mc && IsOnLot(*mc) && mc->Check(ChipModel::FLAG_INN) && !mc->IsConstructing();
}

bool CanDevelop(const GameMap& map, const Location& cell) {
    const LandArea* const area = map.GetArea(cell.Xi, cell.Yi);
    if (!area || !area->CanOpen()) return false;
    const Size size = area->GetSize();
    // GetArea alone is not enough: the cell must also lie in the rectangle that the area itself
    // covers.
    return Rect(area->mapXi_, area->mapYi_, size.Width, size.Height).Contains(cell.Xi, cell.Yi);
}

}  // namespace game
