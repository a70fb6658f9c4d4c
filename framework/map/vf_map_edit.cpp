// Building, moving and destroying.
#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/ui/vf_common_control.h"
#include "framework/core/vf_util.h"
#include "library/media/seb.h"

namespace framework {

using library::Deref;
using library::Rect;
using library::Seb;

namespace {

constexpr int32_t INFLUENCE_RANGE = 2;

// The anchor is the lower right cell. A model of 3 x 2 at (10, 7) covers the columns 8 to 10 and
// the rows 6 to 7.
Rect GetFootprint(const ModelCore& core, int32_t frame, int32_t xi, int32_t yi) {
    const library::Size size = core.GetSize(frame);
    return {xi - size.Width + 1, yi - size.Height + 1, size.Width, size.Height};
}

Rect AreaOf(const VfMapChip& chip) { return {chip.Xi(), chip.Yi(), 1, 1}; }

// By the weights of the model's frames; none when it has no such choice.
std::optional<int32_t> DrawFrame(const ModelCore& core) {
    int32_t total = 0;
    for (const auto& [frame, weight] : core.random_) total += weight;
    // Leaves before drawing, so a model without weights uses up no random number.
    if (total <= 0) return std::nullopt;
    int32_t rest = VfUtil::Random(total);
    for (const auto& [frame, weight] : core.random_) {
        // With the weights 1 and 3, a draw of 0 gives the first frame, and 1, 2 or 3 the second.
        if ((rest -= weight) < 0) return frame;
    }
    return std::nullopt;
}

// A building that stays on the cell is left as it is.
void ClearLayers(VfMapChip& chip) {
    if (chip.Building()) chip.SetLayers({});
    while (chip.Length() > 0) chip.DestructEnd(true);
}

}  // namespace

// The rows come first: cells[y][x], counted from the area's upper left. A cell off the map is
// refused here, which is why callers fetch the site before they change anything.
ChipGrid VfMap::GetCells(const Rect& area) const {
    ChipGrid cells;
    for (int32_t yi = area.Y; yi < area.Bottom(); ++yi) {
        std::vector<VfMapChip*>& row = cells.emplace_back();
        for (int32_t xi = area.X; xi < area.Right(); ++xi) row.push_back(&Deref(GetMapchip(xi, yi)));
    }
    return cells;
}

void VfMap::ClearSite(const ChipGrid& site, const VfBuilding* keep) {
    for (const std::vector<VfMapChip*>& row : site) {
        for (VfMapChip* chip : row) {
            // The building is asked for anew at each cell, because destroying one also takes it
            // off its other cells in the site. A building being moved is passed as keep, since its
            // new site may overlap the old one.
            if (chip->Building() && chip->Building() != keep) Destruct(*chip);
        }
    }
}

// Builds the default ground on a cell without layers, and tells whether it did. ReplaceAll needs
// the answer, because Build has then already reported the cell.
bool VfMap::RefillGround(VfMapChip& chip) {
    const int32_t ground = chip.Length() == 0 ? GetDefaultGround(chip.Xi(), chip.Yi()) : -1;
    if (ground != -1) Build(ground, chip.Xi(), chip.Yi(), true);
    return ground != -1;
}

// The cells around may have merged into other frames, so their neighbours are looked at too.
void VfMap::UpdateRoutesAround(const Rect& area) {
    // One cell at (5, 5) becomes the 3 x 3 cells from (4, 4).
    UpdateNeighborRouteCost(area.X - 1, area.Y - 1, area.Width + 2, area.Height + 2);
}

// --- Building -----------------------------------------------------------------------------------------------

VfMapChip* VfMap::Build(int32_t buildId, int32_t xi, int32_t yi, bool skip) {
    // The other form draws once more. Plays from a seed count on both draws.
    const int32_t frame = buildId == -1 ? 0 : DrawFrame(GetModel(buildId)).value_or(GetModel(buildId).frame_);
    // While loading, the other form doesn't draw, and the frame chosen here stands.
    return Build(buildId, xi, yi, frame, skip);
}

VfMapChip* VfMap::Build(int32_t buildId, int32_t xi, int32_t yi, int32_t frame, bool skip) {
    const ModelCore& core = GetModel(buildId);
    // While loading, the frame given by the caller is kept, so a map shows the frames in its file.
    if (const std::optional<int32_t> drawn = IsLoading ? std::nullopt : DrawFrame(core)) {
        // The difference between a flipped frame and its plain number is the flip alone. Added to
        // the drawn frame, it keeps the building turned the way the caller asked.
        frame = (Seb::IsFlipFrame(frame) ? frame - Seb::GetRemoveFlipFrame(frame) : 0) + *drawn;
    }
    const Rect area = GetFootprint(core, frame, xi, yi);
    VfMapChip& anchor = Deref(GetMapchip(xi, yi));
    if (core.Check(ModelCore::Flags::Building)) {
        PlaceBuilding(core, area, frame, skip);
    } else {
        PlaceChip(core, anchor, frame);
    }
    // During a load nothing is told cell by cell: Load and Setup work out merging, routes and
    // borders for the whole map at the end.
    if (IsLoaded) {
        updateBuildModels_.push_back(buildId);
        ReportChange(area);
    }
    return &anchor;
}

void VfMap::PlaceBuilding(const ModelCore& core, const Rect& area, int32_t frame, bool skip) {
    // Fetched before anything is made or destroyed, so a site that is refused leaves the map as it
    // was.
    const ChipGrid site = GetCells(area);
    const std::shared_ptr<VfBuilding> b = MakeBuilding();
    b->Init(this, area.Right() - 1, area.Bottom() - 1);
    b->SetModelId(core.Id(), frame);
    // The old buildings have to go before the cells get the new one. Done later, this would find
    // the new building on the cells and destroy it.
    ClearSite(site, nullptr);
    b->mapchips_ = site;
    // The cells get a plain pointer. The entry in buildings_ is what keeps the building alive.
    ForEachCell(area, [&](VfMapChip& chip) { chip.SetBuilding(b.get()); });
    buildings_.push_back(b);

    b->StartWorking(VfBuilding::WorkingModes::Build, core.buildTime_, core.isBuildRealtime_);
    library::CommonControl::DoEvent(VfCommonControl::EVT_BUILD_START, core.Id(), {{"b", b.get()}});
    if (core.buildTime_ < 1 || skip) {
        b->CompleteWorking();
    } else if (IsLoaded) {
        MergeAround(b->xi_, b->yi_);
        UpdateRoutesAround(area);
    }
    if (IsLoaded) b->InfluenceAround(INFLUENCE_RANGE);
}

void VfMap::PlaceChip(const ModelCore& core, VfMapChip& chip, int32_t frame) {
    // A frame with space is laid over what is there as a further layer. Any other is set as the
    // cell's model.
    if (core.CheckSpace(frame)) {
        chip.PushLayer(core.Id(), frame);
    } else {
        chip.SetModelId(core.Id(), frame);
    }
    chip.BuildEnd(true);
    if (IsLoaded) {
        UpdateRoutesAround(AreaOf(chip));
        chip.InfluenceAround(INFLUENCE_RANGE);
    }
}

// --- Moving -------------------------------------------------------------------------------------------------

VfMapChip* VfMap::Replace(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi, int32_t frame) {
    VfMapChip& from = Deref(GetMapchip(fromXi, fromYi));
    // Read now, because the cell no longer has this model after Destruct below.
    const int32_t build_id = from.ModelId();
    if (frame == -1) frame = from.Frame();
    // Also serves as the check of the new site, before the lists and the cells are touched.
    const ChipGrid site = GetCells(GetFootprint(GetModel(build_id), frame, toXi, toYi));

    updateDestructModels_.push_back(build_id);
    updateBuildModels_.push_back(build_id);
    if (from.Building()) {
        // Held for the whole move, so the building can't be freed while its cells change hands.
        const std::shared_ptr<VfBuilding> b = from.Building()->shared_from_this();
        ClearSite(site, b.get());
        MoveBuilding(*b, toXi, toYi, frame);
    } else {
        Destruct(from);
        Build(build_id, toXi, toYi, frame, true);
    }
    return GetMapchip(toXi, toYi);
}

void VfMap::MoveBuilding(VfBuilding& b, int32_t xi, int32_t yi, int32_t frame) {
    // The footprint follows the building, so the old one is taken before the move.
    const Rect from = b.GetFootprint();
    b.Replace(xi, yi, frame);
    for (int32_t y = from.Bottom() - 1; y >= from.Y; --y) {
        for (int32_t x = from.Right() - 1; x >= from.X; --x) {
            VfMapChip& left = Deref(GetMapchip(x, y));
            left.InfluenceAround(INFLUENCE_RANGE);
            // Only cells left without any layer get ground. Those with layers under the building
            // keep them.
            RefillGround(left);
        }
    }
    const Rect to = b.GetFootprint();
    UpdateRoutesAround(from);
    UpdateRoutesAround(to);
    b.InfluenceAround(INFLUENCE_RANGE);
    ReportChange(from);
    ReportChange(to);
}

VfMapChip* VfMap::ReplaceAll(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi) {
    VfMapChip& from = Deref(GetMapchip(fromXi, fromYi));
    VfMapChip& to = Deref(GetMapchip(toXi, toYi));
    // Without this the layers would be copied onto themselves and then cleared as those of the old
    // cell.
    if (&from == &to) return &to;
    const bool moved = from.IsSubstantialBuilding();
    if (moved) GetCells(GetFootprint(Deref(from.Core()), from.Frame(), toXi, toYi));  // refuses a site off the map

    updateDestructModels_.push_back(from.ModelId());
    updateBuildModels_.push_back(from.ModelId());
    // If the building moves by less than its own size, it may already cover the target. It is then
    // not destroyed, but moved by Replace below.
    if (to.Building() && to.Building() != from.Building()) Destruct(to);
    ClearLayers(to);
    // The layers are taken over before the building moves and before the old cell is cleared, or
    // there would be nothing left to copy.
    to.SetLayers(from.Layers());
    if (moved) Replace(fromXi, fromYi, toXi, toYi, -1);
    ClearLayers(from);
    const bool refilled = RefillGround(from);

    // Moving the building and building the ground have told of their cells.
    std::vector<VfMapChip*> untold;
    // After a move with new ground neither cell is left to tell of. After a move without ground
    // only the old one is, and without a move both are.
    if (!moved || !refilled) untold.push_back(&from);
    if (!moved) untold.push_back(&to);
    for (VfMapChip* chip : untold) {
        chip->InfluenceAround(INFLUENCE_RANGE);
        UpdateRoutesAround(AreaOf(*chip));
    }
    // Comes after the loop above, so that both cells have their new routes before either is
    // reported.
    for (const VfMapChip* chip : untold) ReportChange(AreaOf(*chip));
    return &to;
}

// --- Destroying ---------------------------------------------------------------------------------------------

void VfMap::Destruct(VfMapChip& chip) {
    // The model and the area are noted first, since the cell may show another model, or none,
    // afterwards.
    const ModelCore* const core = chip.Core();
    Rect area = AreaOf(chip);
    if (chip.Building()) {
        // Keeps the building alive after DestructEnd, as it is still used for its influence
        // around.
        const std::shared_ptr<VfBuilding> b = chip.Building()->shared_from_this();
        area = b->GetFootprint();
        b->DestructEnd();
        b->InfluenceAround(INFLUENCE_RANGE);
    } else {
        chip.DestructEnd(true);
        RefillGround(chip);
        chip.InfluenceAround(INFLUENCE_RANGE);
    }
    if (IsLoaded) UpdateRoutesAround(area);
    // A cell without a model had nothing to destroy, so no model is noted, but the area is still
    // reported.
    if (core) updateDestructModels_.push_back(core->Id());
    ReportChange(area);
}

}  // namespace framework
