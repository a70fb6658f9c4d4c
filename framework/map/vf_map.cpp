// The map as an object of the world, and what it answers about its cells, buildings and doors.
#include "framework/map/vf_map.h"

#include <functional>

#include "framework/core/data/i_chip_model.h"
#include "framework/map/light_map.h"
#include "framework/map/merge_chip_set.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/start_places.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/world/world_component.h"

namespace framework {

using library::At;
using library::Deref;
using library::Location;
using library::PointF;
using library::ToInt;

namespace {

// The length of modelTypeTable_. A model's type_ is either −1 or an index below this, since
// UpdateModelTable goes through the checked At.
constexpr int32_t MODEL_TYPES = 64;
// Stands in for the first floor's grid while there are no floors, so that mapchips_ is never null
// and the cell lookups need no test for it.
constinit const ChipGrid NO_CELLS;

}  // namespace

VfMap::VfMap()
    : Cursor(std::make_unique<framework::Cursor>(*this)),
      Places(std::make_shared<StartPlaces>()),
      mapchips_(&NO_CELLS) {}

// Defaulted here because the header only declares LightMap, and a unique_ptr needs the complete
// type to delete it.
VfMap::~VfMap() = default;

void VfMap::ClearFloors() {
    // The grid belongs to the first floor, so the pointer has to leave it before floors_ is
    // cleared. With both sides at 0, CheckDataRange turns down every cell.
    mapchips_ = &NO_CELLS;
    width_ = height_ = 0;
    floors_.clear();
    floorHeight_ = {};
}

std::unique_ptr<VfStage> VfMap::MakeStage() { return std::make_unique<VfStage>(); }
std::unique_ptr<VfFloor> VfMap::MakeFloor() { return std::make_unique<VfFloor>(); }
std::unique_ptr<VfMapChip> VfMap::MakeCell() { return std::make_unique<VfMapChip>(); }
std::shared_ptr<VfBuilding> VfMap::MakeBuilding() { return std::make_shared<VfBuilding>(); }

void VfMap::OnUpdate() {
    WorldObject::OnUpdate();
    ApplyViewRange();
    UpdateInfluences();

    // A building's update may build and destroy. Those that leave the list meanwhile wait in removedBuildings_.
    updating_.clear();
    // The loop runs over a copy of plain pointers, because an update may add to or erase from
    // buildings_ and would break an iteration over it. A building added during the loop gets its
    // first update in the next tick.
    for (const auto& b : buildings_) updating_.push_back(b.get());
    for (VfBuilding* b : updating_) {
        // One that an earlier building in this same loop disposed of is still in updating_, and is
        // passed over here.
        if (!b->IsDisposed) b->Update();
    }
    removedBuildings_.clear();
}

void VfMap::OnDraw(library::Graphics& g) {
    WorldObject::OnDraw(g);
    ApplyViewRange();
}

WorldObject* VfMap::GetObject(int64_t id) const { return Deref(World).GetObject(id); }

Location VfMap::GetMoverLocation(const MapObject* obj) { return Deref(obj).GetLocation(); }

// --- Cells --------------------------------------------------------------------------------------------------

VfMapChip* VfMap::GetMapchip(int32_t xi, int32_t yi) const { return At(At(*mapchips_, yi), xi); }

VfMapChip* VfMap::GetMapChip(float x, float y) const {
    return GetChip(static_cast<float>(ToInt(x)), static_cast<float>(ToInt(y)));
}

VfMapChip* VfMap::GetCell(float x, float y, bool touch) const {
    const Location loc = GetCellLocation(x, y, touch);
    return GetChipFromLocation(loc.Xi, loc.Yi);
}

int32_t VfMap::GetFloorHeight(float x, float y) const {
    const VfMapChip* const chip = GetChip(x, y);
    return chip ? chip->GetFloorHeight() : 0;
}

int32_t VfMap::GetGroundHeight(float x, float y) const {
    const VfMapChip* const chip = GetChip(x, y);
    return chip ? chip->GetGroundHeight() : 0;
}

std::span<const int32_t> VfMap::GetRouteGroup(int32_t xi, int32_t yi) const {
    const VfMapChip* const chip = GetChipFromLocation(xi, yi);
    return chip ? chip->GetRouteGroup() : std::span<const int32_t>();
}

// The map's last column and row are never part of it.
library::Rect VfMap::GetAroundRect(const IChipModel& model, int32_t frame, int32_t xi, int32_t yi,
                                   int32_t range) const {
    // The anchor is the bottom right cell, so the model's left column is xi + 1 - Width. The right
    // and bottom bounds are exclusive. A 2 × 1 model at (5, 5) with range 1, far from the edges,
    // gives left 3, right 7, top 4 and bottom 7: columns 3 to 6 and rows 4 to 6.
    const library::Size size = Deref(ModelCore::GetCore(&model)).GetSize(frame);
    const int32_t left = std::max(0, xi + 1 - range - size.Width), top = std::max(0, yi + 1 - range - size.Height);
    const int32_t right = std::min(xi + range + 1, width_ - 1), bottom = std::min(yi + range + 1, height_ - 1);
    return {left, top, right - left, bottom - top};
}

bool VfMap::OnMapChipMergeVerification(const MergeChipSet& data, int32_t modelId, MergeVerifyType type,
                                       const VfMapChip& mc, int32_t layer) {
    const int32_t id = layer == -1 ? Deref(mc.Building()).ModelId() : At(mc.Layers(), layer).ModelId();
    const bool merges = data.frames_[0] != -1;
    // An empty layer fits only as the target of a set whose first frame is −1. As a neighbour it
    // never fits, even if modelIds_ should hold −1.
    if (id == -1) return type == MergeVerifyType::Target && !merges;
    if (type == MergeVerifyType::Target) return merges && id == modelId;
    return type == MergeVerifyType::Around &&
           (id == modelId || std::ranges::find(data.modelIds_, id) != data.modelIds_.end());
}

// Sets up nine scratch cells, with the model in the middle, and tries the folder's merge sets on
// them without touching the map's own cells. The middle entry of aroundModelId is ignored.
int32_t VfMap::GetMerge(int32_t modelId, const std::array<std::array<int32_t, 3>, 3>& aroundModelId) {
    VfMapChip cells[3][3];
    MergeChipSet::Around around;
    for (int32_t x = 0; x < 3; ++x) {
        for (int32_t y = 0; y < 3; ++y) {
            cells[x][y].Init(this, 0, x, y);
            // The argument is [row][column] while cells and around are [x][y], hence the swapped
            // indexes.
            cells[x][y].SetModelId(x == 1 && y == 1 ? modelId : aroundModelId[y][x], 0);
            around[x][y] = &cells[x][y];
        }
    }
    // The first pass passes over a match whose frame has CheckSpace true, and the second takes
    // those. Such a frame is therefore returned only when no set offers another. A match that
    // leaves id at −1 is taken in either pass.
    for (const bool spaces : {false, true}) {
        for (const MergeChipSet& set : MergeChipSet::Data(folder_)) {
            int32_t id = -1, frame = 0;
            if (!set.Merge(*this, cells[1][1], 0, around, id, frame)) continue;
            if (id == -1 || GetModel(id).CheckSpace(frame) == spaces) return frame;
        }
    }
    return -1;
}

// --- Buildings ----------------------------------------------------------------------------------------------

int32_t VfMap::IndexOf(const VfBuilding* b) const {
    if (!b) return -1;
    // Spares a search of the list for each reference while a save is written. The table is
    // consulted first, so it must be empty whenever buildings_ changes, or old indexes would come
    // back.
    if (const auto known = saveIndexes_.find(b); known != saveIndexes_.end()) return known->second;
    const auto found = std::ranges::find(buildings_, b, &std::shared_ptr<VfBuilding>::get);
    return found == buildings_.end() ? -1 : static_cast<int32_t>(found - buildings_.begin());
}

std::shared_ptr<VfBuilding> VfMap::GetBuilding(int32_t index) const {
    return index == -1 ? nullptr : At(buildings_, index);
}

VfBuilding* VfMap::GetBuilding(float x, float y) const {
    const VfMapChip* const chip = GetMapChip(x, y);
    return chip ? chip->Building() : nullptr;
}

VfBuilding* VfMap::GetBuildingFromLocation(int32_t xi, int32_t yi) const {
    const VfMapChip* const chip = GetChipFromLocation(xi, yi);
    return chip ? chip->Building() : nullptr;
}

void VfMap::RemoveBuilding(const VfBuilding* b) {
    const int32_t index = IndexOf(b);
    if (index == -1) return;
    // Render chips hold plain pointers to buildings, so they must be collected again before the
    // next drawing.
    renderChipsStale_ = true;
    // The list's reference is moved, not dropped: the building may be in the middle of its own
    // update. It is kept until the end of OnUpdate. The erase then lowers the index of every later
    // building by one.
    removedBuildings_.push_back(std::move(buildings_[index]));
    buildings_.erase(buildings_.begin() + index);
}

// Depends on the order of the list as well as on the places. Building 0 at (3, 4) with model 12
// adds "03412" to the text; a null entry adds its index alone.
int32_t VfMap::GetBuildingListHash(const Buildings& list) {
    std::string text;
    for (std::size_t i = 0; i < list.size(); ++i) {
        text += std::to_string(i);
        if (const VfBuilding* const b = list[i].get()) {
            text += std::to_string(b->xi_) + std::to_string(b->yi_) + std::to_string(b->ModelId());
        }
    }
    return static_cast<int32_t>(std::hash<std::string>()(text));
}

void VfMap::UpdateModelTable() {
    modelTable_.resize(Deref(models_).size());
    modelTypeTable_.resize(MODEL_TYPES);
    for (Buildings& list : modelTable_) list.clear();
    for (Buildings& list : modelTypeTable_) list.clear();
    // The flag lists are copies drawn from modelTable_, so they go whenever it is refilled.
    // GetBuildings makes them again on demand.
    modelFlagTable_.clear();
    for (const auto& b : buildings_) {
        const ModelCore* const core = b->Core();
        // Disposed buildings and those without a model are in none of the tables, so counts and
        // lists made from them leave these out too.
        if (!core || b->IsDisposed) continue;
        At(modelTable_, core->Id()).push_back(b);
        if (core->type_ != -1) At(modelTypeTable_, core->type_).push_back(b);
    }
}

// The first call for a flag gathers the list and remembers it, even when it is empty; later calls
// copy it until UpdateModelTable runs. The result is grouped by ascending model id, and within a
// model keeps the order of buildings_.
VfMap::Buildings VfMap::GetBuildings(int64_t flag) {
    for (const auto& [key, list] : modelFlagTable_) {
        if (key == flag) return list;
    }
    Buildings found;
    for (std::size_t id = 0; id < modelTable_.size(); ++id) {
        const auto& core = At(*models_, id);
        if (core && core->Check(flag)) found.insert(found.end(), modelTable_[id].begin(), modelTable_[id].end());
    }
    modelFlagTable_.emplace_back(flag, found);
    return found;
}

const VfMap::Buildings& VfMap::GetTypeMapChips(int32_t type) const { return At(modelTypeTable_, type); }

int32_t VfMap::GetModelNum(int32_t modelId, bool excludeConstructing) const {
    if (!GetModel(modelId).Check(ModelCore::Flags::Building)) return -1;
    return static_cast<int32_t>(std::ranges::count_if(
        At(modelTable_, modelId), [&](const auto& b) { return !(excludeConstructing && b->IsConstructing()); }));
}

VfMap::Buildings VfMap::GetModelList(int32_t modelId, bool excludeConstructing) const {
    if (!GetModel(modelId).Check(ModelCore::Flags::Building)) return {};
    Buildings list = At(modelTable_, modelId);
    if (excludeConstructing) std::erase_if(list, [](const auto& b) { return b->IsConstructing(); });
    return list;
}

// --- Doors --------------------------------------------------------------------------------------------------

int64_t VfMap::AddDoor(VfBuilding* build, const PointF& p1, const PointF& p2, float range, std::string arg) {
    Door& door = *doors_.emplace_back(std::make_shared<Door>(*this));
    // Ids only count up and are not given out again after a removal, so an old id finds no door
    // rather than a newer one.
    door.id_ = doorId_++;
    door.arg_ = std::move(arg);
    // A weak reference, so that a door does not keep its building alive.
    if (build) door.build_ = build->weak_from_this();
    door.SetLine(p1, p2, range);
    return door.id_;
}

template <class Test>
void VfMap::RemoveDoorsIf(Test test) {
    // Doors are flagged before they leave the list, because whoever got one from GetDoor shares it
    // and can still see IsDispose. Doors that were flagged elsewhere are swept out as well.
    for (const auto& door : doors_) door->IsDispose = door->IsDispose || test(*door);
    std::erase_if(doors_, [](const auto& door) { return door->IsDispose; });
}

void VfMap::RemoveDoor(int64_t id) {
    RemoveDoorsIf([id](const Door& door) { return door.id_ == id; });
}

void VfMap::RemoveDoors(const VfBuilding* b) {
    // The building must still be owned by a shared_ptr here, or lock gives null and its doors
    // stay. A null b matches the doors that have no building or whose building is gone.
    RemoveDoorsIf([b](const Door& door) { return door.build_.lock().get() == b; });
}

void VfMap::ClearDoors() {
    RemoveDoorsIf([](const Door&) { return true; });
}

std::shared_ptr<Door> VfMap::GetDoor(int64_t id) const {
    const auto found = std::ranges::find(doors_, id, &Door::id_);
    return found == doors_.end() ? nullptr : *found;
}

}  // namespace framework
