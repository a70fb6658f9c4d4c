/*
 * Keeps the models of one map cell and answers from them what shows, how high the floor is, where
 * walls stand and which places are blocked. A building is asked first; the layers follow from the
 * top, and the walks through them end at the first solid one. Changes to the layers or the
 * building drop the kept footing through ForgetFooting. BuildEnd and DestructEnd close an edit by
 * merging the frames around the cell and then renewing its step costs. Init has to give the cell
 * its map before places, models or neighbours can be looked up.
 */
#include "framework/map/vf_map_chip.h"

#include <algorithm>

#include "framework/map/merge_chip_set.h"
#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "library/io/log.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::At;
using library::Deref;
using library::Dir;
using library::Grid;
using library::Location;
using library::StreamUtil;

// --- Layers -------------------------------------------------------------------------------------------------

const ModelCore* Layer::Core() const { return modelId_ == -1 ? nullptr : &Deref(mc_->Map()).GetModel(modelId_); }

// A null model empties the layer but leaves its frame. The cell is not told, so its kept footing
// stays.
void Layer::SetCore(const ModelCore* core) { SetModelId(core ? core->Id() : -1, frame_); }

// An empty layer lets what is below show through, and is tested first because it has no model to
// ask.
bool Layer::IsSpace() const { return modelId_ == -1 || Core()->CheckSpace(frame_); }

bool Layer::Check(ModelCore::Flags flag) const { return modelId_ != -1 && Core()->Check(flag); }

bool Layer::Check(int64_t bits) const { return modelId_ != -1 && Core()->Check(bits); }

const ChipStructure::FrameSet* Layer::GetFrameSet() const {
    return modelId_ == -1 ? nullptr : Core()->GetFrameSet(frame_);
}

// Hands out a copy; changing it leaves the cell as it was.
Layer VfMapChip::GetLayer(int32_t index) const { return At(layers_, index); }

void VfMapChip::SetLayer(int32_t index, int32_t modelId, int32_t frame) {
    At(layers_, index).SetModelId(modelId, frame);
    ForgetFooting();
}

// Each layer points back to its cell, so those of another cell are made anew for this one instead
// of copied. They are gathered aside first, which lets `layers` be a view of this cell's own
// stack.
void VfMapChip::SetLayers(std::span<const Layer> layers) {
    std::vector<Layer> own;
    for (const Layer& layer : layers) own.emplace_back(*this, layer.ModelId(), layer.Frame());
    layers_ = std::move(own);
    ForgetFooting();
}

// The new layer becomes number 0 and the others move down by one, so indexes taken earlier no
// longer fit.
void VfMapChip::PushLayer(int32_t modelId, int32_t frame) {
    layers_.emplace(layers_.begin(), *this, modelId, frame);
    ForgetFooting();
}

void VfMapChip::PopLayer() {
    // An empty stack is allowed: DestructEnd also comes here for cells that have only a building.
    if (!layers_.empty()) layers_.erase(layers_.begin());
    ForgetFooting();
}

void VfMapChip::SetModelId(int32_t modelId, int32_t frame) {
    // Works on the layers even under a building, whereas ModelId() would then answer for the
    // building.
    if (layers_.empty()) {
        PushLayer(modelId, frame);
    } else {
        SetLayer(0, modelId, frame);
    }
}

// --- Its place ----------------------------------------------------------------------------------------------

void VfMapChip::Init(VfMap* map, int32_t floor, int32_t xi, int32_t yi) {
    map_ = map;
    SetPlace(floor, xi, yi);
    SetLayers({});
    Neighbor.fill({});
    // A cleared step would cost 0 and look free, so each is blocked until UpdateNeighborCost has
    // worked it out.
    for (RouteCost& step : Neighbor) step.Cost = BLOCKED_COST;
    Depth.Init();
    SurfaceColor = PointColor = -1;
}

void VfMapChip::SetPlace(int32_t floor, int32_t xi, int32_t yi) {
    // Floor 1, column 5 and row 7 give 0x01005007. The masks keep a column or row from spilling
    // into its neighbour's bits, so 4096 would become 0. A floor of −1 fills the top byte and
    // comes back through the signed cast in Floor().
    base_ = static_cast<uint32_t>(floor) << 24 | static_cast<uint32_t>((xi & 0xFFF) << 12 | (yi & 0xFFF));
}

std::string VfMapChip::ToString() const {
    const ModelCore* const core = Core();
    return "(" + std::to_string(Xi()) + "," + std::to_string(Yi()) + ") [" + std::to_string(ModelId()) + "]" +
           (core ? core->Name() : "");
}

int32_t VfMapChip::X() const { return Deref(map_).GetCellPosition(Xi(), Yi()).X; }

int32_t VfMapChip::Y() const { return Deref(map_).GetCellPosition(Xi(), Yi()).Y; }

library::Point VfMapChip::GetCenter() const {
    const VfMap& map = Deref(map_);
    return map.GetCellPosition(Xi(), Yi()) + library::Point(map.SIZE_W() / 2, map.SIZE_H() / 2);
}

float VfMapChip::GetDepth(DepthLayer layer) const { return Deref(map_).GetDepthLocation(Xi(), Yi(), layer); }

// --- What it shows ------------------------------------------------------------------------------------------

void VfMapChip::SetBuilding(VfBuilding* building) {
    // A plain pointer that does not keep the building alive; it has to be cleared before the
    // building goes.
    building_ = building;
    ForgetFooting();
}

// True for just one cell of a building, which lets work on the whole building be done once.
bool VfMapChip::IsSubstantialBuilding() const { return building_ && building_->xi_ == Xi() && building_->yi_ == Yi(); }

bool VfMapChip::IsConstructing() const { return building_ && building_->IsConstructing(); }

Location VfMapChip::GetPlaceInBuilding() const {
    // Counted from the building's first cell, so there must be a building and that cell must not
    // be null.
    const VfMapChip& first = Deref(At(At(Deref(building_).mapchips_, 0), 0));
    return {Xi() - first.Xi(), Yi() - first.Yi()};
}

int32_t VfMapChip::ModelId() const {
    if (building_) return building_->ModelId();
    return layers_.empty() ? -1 : layers_[0].ModelId();
}

const ModelCore* VfMapChip::Core() const {
    if (building_) return building_->Core();
    return layers_.empty() ? nullptr : layers_[0].Core();
}

int32_t VfMapChip::Frame() const {
    if (building_) return building_->Frame();
    return layers_.empty() ? 0 : layers_[0].Frame();
}

bool VfMapChip::Check(ModelCore::Flags flag) const {
    const ModelCore* const core = Core();
    return core && core->Check(flag);
}

// Needs a model on the cell, unlike Check, which answers false without one.
bool VfMapChip::CheckSpace() const { return Deref(Core()).CheckSpace(Frame()); }

const ChipStructure::FrameSet* VfMapChip::GetFrameSet() const {
    const ModelCore* const core = Core();
    return core ? core->GetFrameSet(Frame()) : nullptr;
}

int32_t VfMapChip::GetRotation() const {
    const ModelCore* const core = Core();
    return core ? core->GetRotation(Frame()) : -1;
}

int32_t VfMapChip::GetRotationBase() const {
    const ModelCore* const core = Core();
    return core ? core->GetRotationBase() : -1;
}

std::vector<std::array<int32_t, 2>> VfMapChip::GetOverlapChips() const {
    std::vector<std::array<int32_t, 2>> shown;
    if (building_) {
        shown.push_back({ModelId(), Frame()});
        if (!CheckSpace()) return shown;
    }
    for (const Layer& layer : layers_) {
        shown.push_back({layer.ModelId(), layer.Frame()});
        // The solid layer is still listed, and what lies below it is not. An empty layer counts as
        // space, so it is listed with model −1 and the walk goes on.
        if (!layer.IsSpace()) break;
    }
    return shown;
}

int32_t VfMapChip::GetSurfaceColor(int32_t emissiveColor) const {
    // −1 is a mark and not a colour, so no glow may be added to it.
    if (SurfaceColor == -1) return -1;
    const library::Color glow = emissiveColor;
    return library::Color(SurfaceColor.R() + glow.R(), SurfaceColor.G() + glow.G(), SurfaceColor.B() + glow.B());
}

// --- Edits --------------------------------------------------------------------------------------------------

void VfMapChip::BuildEnd(bool /*skip*/) {
    // Does nothing while the map is still loading or when the cell shows no model.
    if (!Core() || !map_->IsLoaded) return;
    map_->MergeAround(Xi(), Yi());
    UpdateNeighborCost();
}

void VfMapChip::DestructEnd(bool /*dust*/) {
    // The layer and the building both go before BuildEnd, so the merge sees what is left.
    PopLayer();
    SetBuilding(nullptr);
    BuildEnd(false);
}

void VfMapChip::Merge() {
    VfMap& map = Deref(map_);
    MergeChipSet::Around around;
    for (int32_t x = 0; x < 3; ++x) {
        // Indexed by column and then row, with this cell at [1][1]. Places off the map are null.
        for (int32_t y = 0; y < 3; ++y) around[x][y] = map.GetChipFromLocation(Xi() + x - 1, Yi() + y - 1);
    }
    const std::vector<MergeChipSet>& sets = MergeChipSet::Data(map.FolderName());
    // Each set is tried in both passes, and a result of the wrong kind is dropped until its own
    // pass. A result of −1 has no model to ask and is taken in either.
    for (const bool spaces : {false, true}) {  // solid frames first
        for (const MergeChipSet& set : sets) {
            // −1 stands for the building. Only the anchor cell begins there, so a large building
            // is not merged again from each of its cells.
            for (int32_t layer = IsSubstantialBuilding() ? -1 : 0; layer < Length(); ++layer) {
                int32_t id = -1, frame = 0;
                if (!set.Merge(map, *this, layer, around, id, frame)) continue;
                if (id != -1 && map.GetModel(id).CheckSpace(frame) != spaces) continue;
                if (layer == -1) {
                    building_->SetModelId(id, frame);
                } else {
                    // Written at once, so the sets that follow work from the new frame.
                    SetLayer(layer, id, frame);
                }
            }
        }
    }
}

void VfMapChip::InfluenceAround(int32_t range) {
    VfMap::Buildings& waiting = Deref(map_).influenceBuildings_;
    // Reaches two cells up and left whatever the range, and `range` cells down and right. From
    // column 10 with range 2 that is columns 8 to 12.
    map_->ForEachCell({Xi() - 2, Yi() - 2, range + 3, range + 3}, [&](const VfMapChip& near) {
        VfBuilding* const b = near.building_;
        if (!b || b == building_ || near.layers_.empty()) return;
        // A building is met on several of its cells but waits only once.
        if (std::ranges::none_of(waiting, [b](const auto& other) { return other.get() == b; })) {
            // The shared pointer keeps the building alive until UpdateInfluences comes to it, so
            // it must itself be held by one.
            waiting.push_back(b->shared_from_this());
        }
    });
}

// --- Heights, borders and obstacles -------------------------------------------------------------------------

int32_t VfMapChip::GetBuildingHeight() const {
    // The building must be there and have a frame set. An error from here is caught in
    // GetFloorHeight2 but passes through GetGroundHeight.
    const Location place = GetPlaceInBuilding();
    return OnGetFloorHeight(building_->ModelId(), Deref(building_->GetFrameSet()).Height[place.Yi][place.Xi]);
}

int32_t VfMapChip::GetLayerHeight(const Layer& layer) const {
    const ChipStructure::FrameSet* const set = layer.GetFrameSet();
    return set ? OnGetFloorHeight(layer.ModelId(), set->Height[0][0]) : 0;
}

void VfMapChip::LogMissingHeight() const {
    using library::Log;
    using std::to_string;
    const ChipGrid& cells = building_->mapchips_;
    Log::Info("X:" + to_string(building_->Frame()));
    Log::Info("A:" + to_string(cells.size()));
    const ChipStructure::FrameSet* const set = building_->GetFrameSet();
    // Checked before GetPlaceInBuilding, which needs the first cell and would raise another error
    // while the first is being handled.
    if (cells.empty() || cells[0].empty() || !cells[0][0] || !set) return;
    const Location place = GetPlaceInBuilding();
    Log::Info("B:" + to_string(cells[0].size()));
    Log::Info("C:" + to_string(place.Yi) + "/" + to_string(set->Height.Rows()));
    Log::Info("D:" + to_string(place.Xi) + "/" + to_string(set->Height.Columns()));
}

int32_t VfMapChip::GetFloorHeight() const {
    VfMap& map = Deref(map_);
    // The first question fills the grid. Later ones read what the last MapChanged left, so between
    // an edit and its EndUpdate the old height is returned.
    if (map.floorHeight_.IsEmpty()) map.UpdateFloorHeight();
    return map.floorHeight_[Yi()][Xi()];
}

int32_t VfMapChip::GetFloorHeight2() const {
    // Adds up from the top, the first solid model included. A see-through building of 8 over a
    // see-through layer of 4 and a solid one of 16 gives 28; GetGroundHeight stops before the
    // solid one and gives 12.
    int32_t height = 0;
    if (building_) {
        try {
            // If this fails the height stays 0, the error is logged, and the layers below a
            // see-through building are still added.
            height = GetBuildingHeight();
        } catch (const library::Error&) { LogMissingHeight(); }
        if (!building_->IsSpace()) return height;
    }
    for (const Layer& layer : layers_) {
        height += GetLayerHeight(layer);
        if (!layer.IsSpace()) break;
    }
    return height;
}

int32_t VfMapChip::GetGroundHeight() const {
    // Nothing beneath a solid building counts as ground.
    if (building_ && !building_->IsSpace()) return 0;
    int32_t height = building_ ? GetBuildingHeight() : 0;
    for (const Layer& layer : layers_) {
        // Tested before adding, the reverse of GetFloorHeight2, so the solid layer's own height
        // stays out.
        if (!layer.IsSpace()) break;
        height += GetLayerHeight(layer);
    }
    return height;
}

bool VfMapChip::GetBorder(int32_t dir) const {
    if (dir == Dir::LEFT) return borderLeft_;
    if (dir == Dir::UP) return borderRight_;
    // The right and lower edges belong to the next cell. At the end of the map there is none, and
    // the answer is false.
    const VfMapChip* const next = dir == Dir::RIGHT || dir == Dir::DOWN ? GetNext(dir) : nullptr;
    return next && (dir == Dir::RIGHT ? next->borderLeft_ : next->borderRight_);
}

void VfMapChip::SetBorder(int32_t dir, bool border) {
    if (dir == Dir::LEFT) borderLeft_ = border;
    if (dir == Dir::UP) borderRight_ = border;
    VfMapChip* const next = dir == Dir::RIGHT || dir == Dir::DOWN ? GetNext(dir) : nullptr;
    // Writes into the neighbour, so a loop over an area also changes cells just outside it. At the
    // map's edge the wall is dropped.
    if (next) (dir == Dir::RIGHT ? next->borderLeft_ : next->borderRight_) = border;
}

VfMapChip* VfMapChip::GetNext(int32_t dir) const {
    const auto [dx, dy] = At(Dir::CELL_OFFSET, dir);
    return Deref(map_).GetChipFromLocation(Xi() + dx, Yi() + dy);
}

const Grid<uint8_t>* VfMapChip::GetObstacle(Location& offset) const {
    // Each cell has 3 places a side in the table. The cell in column 2 and row 1 of its building
    // begins at column 6 and row 3, and GetObstacle reads columns 6 to 8 and rows 3 to 5. The
    // offset is set even when null is returned.
    offset = building_ ? GetPlaceInBuilding() * 3 : Location();
    const ChipStructure::FrameSet* const set = GetFrameSet();
    return set && !set->Obstacle.IsEmpty() ? &set->Obstacle : nullptr;
}

std::optional<VfMapChip::Obstacle> VfMapChip::GetObstacle() const {
    // The kept footing lets cells without an obstacle leave before a table is looked up. When it
    // says yes the table has to exist, so a stale footing would fail at Deref.
    if (!GetFooting().HasObstacle) return std::nullopt;
    Location offset;
    const Grid<uint8_t>& table = Deref(GetObstacle(offset));
    Obstacle places;
    for (int32_t row = 0; row < 3; ++row) {
        for (int32_t column = 0; column < 3; ++column) {
            places[row][column] = table[offset.Yi + row][offset.Xi + column] != 0;
        }
    }
    return places;
}

// --- Saves --------------------------------------------------------------------------------------------------

void VfMapChip::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(base_));
    // The count takes one byte and each layer two shorts; ReadLayers relies on exactly this order
    // and these sizes.
    library::wire::WriteCount(stream, Length(), 1);
    for (const Layer& layer : layers_) {
        StreamUtil::WriteShort(stream, layer.ModelId());
        StreamUtil::WriteShort(stream, layer.Frame());
    }
    // Saved as a place in the map's list, since a pointer means nothing in a later run.
    StreamUtil::WriteInt(stream, Deref(map_).IndexOf(building_));
    OnSerialize(stream);
}

void VfMapChip::Deserialize(library::InputStream& stream) {
    // Brings back floor, column and row in one go, replacing those given by Init.
    base_ = StreamUtil::ReadUnsignedInt(stream);
    ReadLayers(stream);
    // The map's buildings must be in its list already, or the index finds nothing to point to.
    SetBuilding(Deref(map_).GetBuilding(StreamUtil::ReadInt(stream)).get());
    OnDeserialize(stream);
}

// A map file holds only layers here, so the cell keeps its place and its building.
void VfMapChip::Load(library::InputStream& stream) { ReadLayers(stream); }

void VfMapChip::ReadLayers(library::InputStream& stream) {
    // Also drops the kept footing. The loop adds layers directly, so nothing may ask for the
    // footing until it is done.
    SetLayers({});
    // 4 is the size of one layer in bytes, two shorts.
    for (auto count = StreamUtil::CheckCount(stream, StreamUtil::ReadByte(stream), 4); count > 0; --count) {
        // Read in a statement of its own, because C++ does not fix the order in which arguments
        // are evaluated; two reads in one call could swap model and frame.
        const int32_t model_id = StreamUtil::ReadShort(stream);
        layers_.emplace_back(*this, model_id, StreamUtil::ReadShort(stream));
    }
}

}  // namespace framework
