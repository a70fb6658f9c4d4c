// The map's life: how it is set up and saved, what it answers about its buildings, and its edits.
#include "game/town/map/game_map.h"

#include "framework/ui/view/vf_game_view.h"
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/resources/resource.h"
#include "game/town/effects/my_effect.h"
#include "game/town/save_versions.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::Deref;
using library::Rect;
using library::StreamUtil;

namespace {

constexpr int32_t VIEW_MARGIN = 200;  // pixels that the camera's middle may leave the town

// Old saves have two lists of entry points, which are now found from the gates.
void SkipEntryLists(library::InputStream& stream) {
    constexpr int32_t RECORD_BYTES = 32;  // a model, two cells and a direction
    for (int32_t list = 0; list < 2; ++list) {
        // A list is a count and its records. Their bytes are read and dropped, so that the stream
        // then stands at the flag that OnDeserialize reads next.
        StreamUtil::Read(stream, StreamUtil::ReadCount(stream, RECORD_BYTES) * RECORD_BYTES);
    }
}

}  // namespace

std::vector<Building*> BuildingView::Copy() const {
    std::vector<Building*> copy;
    copy.reserve(list_->size());
    for (Building* const b : *this) copy.push_back(b);
    return copy;
}

GameMap::GameMap() = default;
GameMap::~GameMap() = default;

// These two give the map cells and buildings of the game's classes, which is what lets Own and
// BuildingView cast without a check.
std::unique_ptr<framework::VfMapChip> GameMap::MakeCell() { return std::make_unique<MapChip>(); }
std::shared_ptr<framework::VfBuilding> GameMap::MakeBuilding() { return std::make_shared<Building>(); }

library::ResourceManager* GameMap::GetResource(int32_t seb) {
    // Picture sets numbered from SEASONAL_SETS upwards come from the season's resources, the lower
    // ones from the common ones.
    return (seb >= ChipModel::SEASONAL_SETS ? Resource::seasonChip : Resource::chip).get();
}

int32_t GameMap::OnGetDefaultGround(int32_t /*xi*/, int32_t /*yi*/) { return ChipModel::ID_GROUND; }

// --- Setting up ---------------------------------------------------------------------------------------------

void GameMap::OnSettingLoaded() {
    SIZE_W = GetViewMode().ChipSize.Width;
    SIZE_H = GetViewMode().ChipSize.Height;
    STEP_X = SIZE_W / 2;
    // Rounded up, unlike STEP_X: a height of 21 gives 11, while a width of 21 would give 10.
    STEP_Y = (SIZE_H + 1) / 2;
}

void GameMap::OnSetup(int32_t /*stage*/) {
    // Sized before UpdateMapChanged, which counts into it by row id.
    combinations_.assign(CombinationData::data().size(), 0);
    // The exchange clears the flag as it is read, and the flag is saved, so a loaded town is not
    // opened a second time. The opening sets area states, from which UpdateLot then fills Lot; the
    // view range is taken from Lot and so has to come after that.
    if (std::exchange(firstSetup_, false)) OpenFirstTown();
    UpdateLot();
    UpdateMapChanged();
    UpdateViewRange();
    UpdateEntryPoints();
}

void GameMap::UpdateViewRange() {
    const framework::VfGameView& view = framework::VfGameView::GetInstance();
    const int32_t across = view.GetGameWidth() / 2 + VIEW_MARGIN, down = view.GetGameHeight() / 2 + VIEW_MARGIN;
    SetViewRange(Lot, library::Padding(across, down, across, down));
}

void GameMap::SetGrid(bool grid) {
    // The exchange hands back the old value, so setting the grid to what it already is costs no
    // redraw.
    if (std::exchange(grid_, grid) != grid) Redraw();
}

void GameMap::Redraw() {
    if (World) World->Refresh();
}

// --- Its save -----------------------------------------------------------------------------------------------

void GameMap::OnSerialize(library::OutputStream& stream) const {
    StreamUtil::WriteBoolean(stream, firstSetup_);
    StreamUtil::WriteSize(stream, initialLandSpace_);
    StreamUtil::WriteInt(stream, wallRight_);
    StreamUtil::WriteInt(stream, wallBottom_);
    // Columns go before rows, as OnDeserialize expects. The first row speaks for the others
    // because rows are made equally long.
    StreamUtil::WriteInt(stream, static_cast<int32_t>(library::At(areaMap_, 0).size()));
    StreamUtil::WriteInt(stream, static_cast<int32_t>(areaMap_.size()));
    for (const std::vector<Area>& row : areaMap_) {
        for (const Area& area : row) area.Serialize(stream);
    }
}

void GameMap::OnDeserialize(library::InputStream& stream) {
    // Old saves have these lists in front of everything else, so they must be passed before the
    // first field is read.
    if (!SaveHas(TownRecord::NoEntryLists)) SkipEntryLists(stream);
    firstSetup_ = StreamUtil::ReadBoolean(stream);
    initialLandSpace_ = StreamUtil::ReadSize(stream);
    // A save without the front walls leaves both members as they were.
    if (SaveHas(TownRecord::FrontWalls)) {
        wallRight_ = StreamUtil::ReadInt(stream);
        wallBottom_ = StreamUtil::ReadInt(stream);
    }
    const int32_t columns = StreamUtil::ReadInt(stream);
    const int32_t rows = StreamUtil::ReadInt(stream);
    // An area covers at least one cell, so there cannot be more areas than cells along a side.
    // Checking before the assign keeps a damaged count from asking for a huge grid.
    if (columns < 1 || columns > Width() || rows < 1 || rows > Height()) {
        throw library::FormatError("a land of " + std::to_string(columns) + " x " + std::to_string(rows) + " areas");
    }
    // The areas are made anew with their map and then filled from the stream, so pointers from
    // GetArea do not outlive a load.
    areaMap_.assign(rows, std::vector<Area>(columns, Area(*this)));
    for (std::vector<Area>& row : areaMap_) {
        for (Area& area : row) area.Deserialize(stream);
    }
}

// --- Its buildings ------------------------------------------------------------------------------------------

std::shared_ptr<Building> GameMap::GetBuilding(int32_t index) const {
    return index >= 0 && index < AllBuildings().size() ? AllBuildings()[index]->Shared() : nullptr;
}

std::vector<Building*> GameMap::GetModelList(int32_t modelId, bool excludeConstructing) const {
    std::vector<Building*> list = BuildingsOf(modelId).Copy();
    if (excludeConstructing) std::erase_if(list, [](const Building* b) { return b->IsConstructing(); });
    return list;
}

std::vector<Building*> GameMap::GetVacantFacilities(int32_t modelId, int32_t nodeGroup) const {
    std::vector<Building*> list = BuildingsOf(modelId).Copy();
    std::erase_if(list, [nodeGroup](const Building* b) {
        // Guests who stay count as well as those in the queue, but requested seats do not. With a
        // capacity of 4, a building with 3 taken stays on the list and one with 4 is dropped.
        // Buildings under construction are not sorted out here.
        const int32_t taken =
            b->GetQueueNum(nodeGroup, /*includingStay=*/true, /*searchTask=*/false, /*includingRequestedSeats=*/false);
        return taken >= b->GetUsageCapacity(nodeGroup);
    });
    return list;
}

std::vector<Building*> GameMap::GetInnList() const {
    std::vector<Building*> inns;
    // Going by model groups the result by model, not by the order of building.
    for (const ChipModel* const model : ChipModel::data()) {
        if (!model->Check(ChipModel::FLAG_INN)) continue;
        for (Building* const inn : BuildingsOf(model->id_)) {
            if (!inn->IsConstructing()) inns.push_back(inn);
        }
    }
    return inns;
}

std::vector<Building*> GameMap::GetGates() const {
    std::vector<Building*> gates;
    // Gates under construction are included, so UpdateEntryPoints gives them an entry point too.
    for (const int32_t model : ChipModel::GATE_MODELS) {
        for (Building* const gate : BuildingsOf(model)) gates.push_back(gate);
    }
    return gates;
}

void GameMap::RoadCheck() {
    for (const ChipModel* const model : ChipModel::roadCheckBuilds_) {
        for (Building* const b : BuildingsOf(model->id_)) b->RoadCheck();
    }
}

// --- Edits --------------------------------------------------------------------------------------------------

MapChip* GameMap::Build(int32_t buildId, int32_t xi, int32_t yi, int32_t frame, bool skip) {
    return Own(VfMap::Build(buildId, xi, yi, frame, skip));
}

MapChip* GameMap::Replace(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi, int32_t frame) {
    return Own(VfMap::Replace(fromXi, fromYi, toXi, toYi, frame));
}

MapChip* GameMap::ReplaceAll(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi) {
    return Own(VfMap::ReplaceAll(fromXi, fromYi, toXi, toYi));
}

void GameMap::Destruct(framework::VfMapChip& chip) {
    Destruct(*Own(&chip), Own(&chip)->Check(ChipModel::FLAG_DESTRUCT_DUST));
}

void GameMap::Destruct(MapChip& chip, bool destructDust) {
    // The building and its cells are read first, because the chip may no longer know them once the
    // map has removed it.
    const Building* const building = chip.Building();
    const Rect cells = chip.GetFootprint();
    if (destructDust && World) {
        // The dust is added while the cells still stand, at the ground height they have now.
        ForEachChip(cells, [this](const MapChip& cell) {
            MyEffect::Add(*this, MyEffect::Types::Destruct, library::Point(cell.X(), cell.Y(), cell.GetGroundHeight()));
        });
    }
    ChangeAtOnce([&] {
        // A building is removed through its own main cell, whichever of its cells was passed in.
        VfMap::Destruct(building ? Deref(building->Mapchip()) : chip);
        ForEachChip(cells, [this](const MapChip& cell) {
            // Just the cells left as building ground are covered; what else the removal leaves
            // there stays. Doing this in the same update means that the rules see the finished
            // ground and run once.
            if (cell.ModelId() == ChipModel::ID_BUILD_GROUND) LayGround(cell);
        });
    });
}

void GameMap::LayGround(const MapChip& chip) { Build(ChipModel::ID_GROUND, chip.Xi(), chip.Yi(), /*skip=*/true); }

void GameMap::ChangeAtOnce(const std::function<void()>& edits) {
    // Inside a running update the edits simply join it, and the outermost call ends it. ClearLand
    // runs this way under OpenArea, so the Destruct calls in it do not set off a pass for each
    // building.
    if (IsUpdating) return edits();
    BeginUpdate();
    try {
        edits();
    } catch (...) {
        // Without this a failed edit would leave the map updating, and later changes would wait
        // for an end that does not come. The normal EndUpdate stands outside the try, so that an
        // exception from it does not end the update twice.
        EndUpdate();
        throw;
    }
    EndUpdate();
}

}  // namespace game
