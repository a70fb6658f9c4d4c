// After an edit, all that is derived from the cells and buildings of its area is made anew.
#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/world/world_component.h"
#include "library/io/log.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Deref;
using library::Dir;
using library::Grid;
using library::Rect;

namespace {

constexpr int32_t SUSPECT_NESTING = 10;

// One cell more on each side: {4, 5, 1, 1} becomes {3, 4, 3, 3}.
Rect WithRing(const Rect& area) { return {area.X - 1, area.Y - 1, area.Width + 2, area.Height + 2}; }

// Goes down the stack and stops after the first solid layer, so walls hidden beneath it add
// nothing. It only sets edges and clears none; ResetMapchipBorder must have cleared the old ones
// before.
void AddLayerBorders(VfMapChip& chip) {
    for (const Layer& layer : chip.Layers()) {
        const ModelCore* const core = layer.Core();
        if (core && core->size_.Width * core->size_.Height == 1) {
            const auto& borders = Deref(layer.GetFrameSet()).Borders;
            // Each entry holds a left and an upper edge. The table of a one-cell model therefore
            // has a second row and column: its lower wall is the upper edge of row 1, its right
            // wall the left edge of column 1.
            if (borders[0][0][0]) chip.SetBorder(Dir::LEFT, true);
            if (borders[0][0][1]) chip.SetBorder(Dir::UP, true);
            if (borders[1][0][1]) chip.SetBorder(Dir::DOWN, true);
            if (borders[0][1][0]) chip.SetBorder(Dir::RIGHT, true);
        }
        if (!layer.IsSpace()) break;
    }
}

void AddBuildingBorders(const VfMap& map, const VfBuilding& b) {
    const Rect area = b.GetFootprint();
    const auto& borders = Deref(b.GetFrameSet()).Borders;
    // One row and one column beyond the footprint are visited too, because the right and lower
    // walls are kept by the cells past them. A footprint of 2 × 3 cells reads 3 × 4 entries.
    map.ForEachCell({area.X, area.Y, area.Width + 1, area.Height + 1}, [&](VfMapChip& chip) {
        const auto [left, up] = borders[chip.Yi() - area.Y][chip.Xi() - area.X];
        if (left) chip.SetBorder(Dir::LEFT, true);
        if (up) chip.SetBorder(Dir::UP, true);
    });
}

// The depths of the cells under what a cell shows, when that is large; null otherwise.
const RenderDepth* GetDepthTable(const VfMap& map, const VfMapChip& chip) {
    // A model of one cell needs no table, and a building site whose ground shows is treated as
    // flat.
    const ModelCore* const core = chip.Core();
    if (!core || core->size_.Width * core->size_.Height == 1) return nullptr;
    if (chip.IsConstructing() && core->Check(ModelCore::Flags::ShowConstructGround)) return nullptr;
    return core->GetRenderDepth(map, chip.Frame(), false);
}

// `xi` and `yi` are those of the table's last cell.
void TakeDepth(const VfMap& map, VfMapChip& chip, const RenderDepth& table, int32_t xi, int32_t yi) {
    // All cells of a model are measured from the depth of its last cell. With 2 rows, 3 columns
    // and the last cell at (10, 7), cell (8, 6) reads row 6 − 7 + 1 = 0 and column 8 − 10 + 2 = 0.
    // A cell outside that rectangle must not be passed.
    const int32_t depth = library::ToInt(map.GetDepthLocation(xi, yi, DepthLayer::Normal));
    const auto [left, right] = table[chip.Yi() - yi + table.Rows() - 1][chip.Xi() - xi + table.Columns() - 1];
    chip.Depth = {depth + left, depth + right, 0};
}

}  // namespace

void VfMap::BeginUpdate() {
    // Only the outermost call starts a new area; nested ones go on collecting into the same one.
    if (beginUpdateCount_ <= 0) {
        updateArea_ = Rect::Null;
        IsUpdating = true;
    }
    // The tenth open call is logged, but it still counts and nothing is stopped.
    if (++beginUpdateCount_ >= SUSPECT_NESTING) {
        library::Log::Info("BeginUpdate と EndUpdate の呼び出し回数が一致していません");
    }
}

void VfMap::EndUpdate() {
    // Two nested pairs count 1, 2, 1, 0, and only the last call does the work.
    if (--beginUpdateCount_ > 0) return;
    // With no area reported the steps still run, on an empty area, so waiting influences and the
    // model table are dealt with all the same.
    MapChanged(updateArea_ ? updateArea_ : Rect());
}

void VfMap::AddUpdateArea(const Rect& area) {
    // The first area stands in for the null one, which would otherwise pull the union towards its
    // own corner. {2, 3, 2, 1} and then {5, 1, 1, 1} give {2, 1, 4, 3}.
    const Rect before = updateArea_ ? updateArea_ : area;
    updateArea_ = {std::min(before.X, area.X), std::min(before.Y, area.Y), 0, 0};
    updateArea_.SetRight(std::max(before.Right(), area.Right()));
    updateArea_.SetBottom(std::max(before.Bottom(), area.Bottom()));
}

void VfMap::ReportChange(const Rect& area) {
    if (IsUpdating) {
        AddUpdateArea(area);
    } else {
        MapChanged(area);
    }
}

void VfMap::MapChanged(Rect area) {
    const MapChangeInfo info{area, updateBuildModels_, updateDestructModels_};
    // Raised here too, so that a ReportChange from one of the steps below only widens updateArea_
    // and does not start a second run inside this one.
    IsUpdating = true;
    // Runs however the function is left. It is declared after `info`, so mapChangeInfo_ is put
    // back before the object it points to is gone.
    const library::ScopeExit end([this, outer = std::exchange(mapChangeInfo_, &info)] {
        updateBuildModels_.clear();
        updateDestructModels_.clear();
        mapChangeInfo_ = outer;
        IsUpdating = false;
    });

    UpdateModelTable();
    ResetMapchipBorder(area);
    UpdateInfluences();
    ClearRenderChips();
    UpdateFloorHeight(area);
    OnMapChanged(area);
    UpdateDepthMap(area);
    // The ring is included because a changed cell can alter the frames with which its neighbours
    // join it.
    ForEachCell(WithRing(area), [](VfMapChip& chip) { chip.Merge(); });
    // A map without a world is finished here. The world is woken last, when the derived values are
    // in place.
    if (!World) return;
    World->WakeAll();
    World->Refresh();
}

void VfMap::UpdateInfluences() {
    while (!influenceBuildings_.empty()) {
        // Taken off the list before it is told, so buildings queued during the call join this same
        // loop. The local pointer keeps the building alive meanwhile.
        const std::shared_ptr<VfBuilding> b = std::move(influenceBuildings_.front());
        influenceBuildings_.erase(influenceBuildings_.begin());
        if (!b->IsDisposed) b->UpdateAroundInfluence();
    }
}

// The edges along the area's sides belong to the cells around it as well, so those have their say again.
void VfMap::ResetMapchipBorder(const Rect& area) {
    // Clearing is a pass of its own: an edge is shared by two cells, and the next cell would wipe
    // a wall just set by the one before.
    ForEachCell(area, [](VfMapChip& chip) {
        for (int32_t dir = 0; dir < Dir::END; ++dir) chip.SetBorder(dir, false);
    });
    const Rect around = WithRing(area);
    ForEachCell(around, [&](VfMapChip& chip) {
        AddLayerBorders(chip);
        const VfBuilding* const b = chip.Building();
        // A building covers many cells but needs adding once, at its last cell within the ring. If
        // it ends in column 12 and the ring in column 10, the cell in column 10 stands in for it.
        const bool is_last_cell = b && chip.Xi() == std::min(b->xi_, around.Right() - 1) &&
                                  chip.Yi() == std::min(b->yi_, around.Bottom() - 1);
        if (is_last_cell) AddBuildingBorders(*this, *b);
    });
}

void VfMap::UpdateFloorHeight(const Rect& area) {
    if (floorHeight_.IsEmpty()) floorHeight_ = Grid<int32_t>(height_, width_);
    ForEachCell(area, [this](const VfMapChip& chip) { floorHeight_[chip.Yi()][chip.Xi()] = chip.GetFloorHeight2(); });
}

void VfMap::UpdateDepthMap(const Rect& area) {
    ForEachCell(area, [this](VfMapChip& chip) {
        // Cleared first, so a cell that has lost its building does not keep the old depth.
        chip.Depth.Init();
        const VfBuilding* const b = chip.Building();
        if (const RenderDepth* const table = b ? GetDepthTable(*this, chip) : nullptr) {
            TakeDepth(*this, chip, *table, b->xi_, b->yi_);
        }
    });
}

void VfMap::UpdateDepthMap(VfMap& map, const ChipGrid& mapchips) {
    // Rows may differ in length and hold nulls. The lower end needs no check, as the rows asked
    // for never go past the current one.
    const auto cell_at = [&](int32_t xi, int32_t yi) {
        return yi >= 0 && xi >= 0 && xi < std::ssize(mapchips[yi]) ? mapchips[yi][xi] : nullptr;
    };
    // A model reaches only up and to the left, where the cells are cleared already.
    for (int32_t yi = 0; yi < std::ssize(mapchips); ++yi) {
        for (int32_t xi = 0; xi < std::ssize(mapchips[yi]); ++xi) {
            VfMapChip* const chip = mapchips[yi][xi];
            if (!chip) continue;
            chip->Depth.Init();
            const RenderDepth* const table = chip->Length() > 0 ? GetDepthTable(map, *chip) : nullptr;
            if (!table) continue;
            // Spreads the table from the model's last cell: 2 rows at row 3 cover rows 2 and 3.
            // TakeDepth indexes by the cells' own columns and rows, so cells side by side in the
            // grid must be so in their coordinates too. Where two models overlap, the later one
            // wins.
            for (int32_t y = yi + 1 - table->Rows(); y <= yi; ++y) {
                for (int32_t x = xi + 1 - table->Columns(); x <= xi; ++x) {
                    if (VfMapChip* const below = cell_at(x, y)) TakeDepth(map, *below, *table, chip->Xi(), chip->Yi());
                }
            }
        }
    }
}

void VfMap::MergeAround(int32_t xi, int32_t yi) {
    // The cell goes first, so that its neighbours join its new frame. It lies in the ring as well
    // and is merged again there.
    Deref(GetMapchip(xi, yi)).Merge();
    ForEachCell(WithRing({xi, yi, 1, 1}), [](VfMapChip& chip) { chip.Merge(); });
}

void VfMap::UpdateNeighborRouteCost() { UpdateNeighborRouteCost(0, 0, width_, height_); }

void VfMap::UpdateNeighborRouteCost(int32_t x, int32_t y, int32_t w, int32_t h) {
    ForEachCell(WithRing({x, y, w, h}), [&](VfMapChip& chip) {
        // Leaves out the four corners of the ring, which share no edge with the area. For a single
        // cell that makes five cells instead of nine.
        const bool in_columns = chip.Xi() >= x && chip.Xi() < x + w, in_rows = chip.Yi() >= y && chip.Yi() < y + h;
        if (in_columns || in_rows) chip.UpdateNeighborCost();
    });
}

}  // namespace framework
