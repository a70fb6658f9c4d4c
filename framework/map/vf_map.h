// The tile map: a grid of cells with the buildings on it, as one object of a world. It decides what is where and
// draws nothing itself; a game derives its own, with its classes of cells and buildings, and draws each item.
//
// Places are pixels of the world, cells are (xi, yi) = (column, row). A building's anchor is its bottom right cell.
#pragma once

#include <algorithm>
#include <array>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/map/cell_core.h"
#include "framework/map/cursor.h"
#include "framework/map/door.h"
#include "framework/map/map_lot.h"
#include "framework/map/map_setting.h"
#include "framework/map/vf_floor.h"
#include "framework/map/vf_stage.h"
#include "framework/map/view_mode.h"
#include "framework/mapobjects/route_map.h"
#include "framework/world/world_object.h"
#include "library/types/geometry/padding.h"

namespace library {
class JarInflater;
class ResourceManager;
}  // namespace library

namespace framework {

class IChipModel;
class LightMap;
class MapObject;
class MergeChipSet;
class StartPlaces;
enum class MergeVerifyType : int32_t;

class VfMap : public WorldObject {
public:
    using DepthModes = framework::DepthModes;
    using DepthLayer = framework::DepthLayer;
    using Buildings = std::vector<std::shared_ptr<VfBuilding>>;

    static constexpr int32_t DEPTH_CELL = 10;  // the depths within a cell in the Delux mode, and the gap on each side
    static constexpr int32_t DEPTH_CELL_PADDING = 2;
    static constexpr int32_t DEPTH_DIAGONAL = DEPTH_CELL + 2 * DEPTH_CELL_PADDING;  // from a cell to its neighbour
    static constexpr int32_t ONE_STEP_COST = 10;
    static constexpr int32_t MAX_SIDE = 4096;  // cells

    struct MapChangeInfo {
        library::Rect Area = library::Rect::Null;
        std::vector<int32_t> AddModels, RemoveModels;  // since the notice before
    };

    VfMap();
    ~VfMap() override;

    // ---- Loading ----

    void Load(const std::string& folder, const std::string& file);
    void Setup(int32_t stage);  // derives everything anew from the cells and buildings
    const std::string& FolderName() const { return folder_; }
    const std::string& FileName() const { return file_; }

    // A text of the folder's archive as [line][group][item]; none when it cannot be read.
    using TextMap = std::vector<std::vector<std::vector<std::array<int32_t, 2>>>>;

    // The classes of its parts.
    virtual std::unique_ptr<VfStage> MakeStage();
    virtual std::unique_ptr<VfFloor> MakeFloor();
    virtual std::unique_ptr<VfMapChip> MakeCell();
    virtual std::shared_ptr<VfBuilding> MakeBuilding();

    virtual library::ResourceManager* GetResource(int32_t /*seb*/) { return nullptr; }
    // Of its folder; an error when there is none.
    const ModelCore& GetModel(int32_t modelId) const {
        return library::Deref(library::At(library::Deref(models_), modelId));
    }

    // ---- Geometry ----

    const ViewMode& GetViewMode() const { return library::Deref(Setting).ViewMode; }
    DepthModes DepthMode() const { return library::Deref(Setting).DepthMode; }
    int32_t SIZE_W() const { return GetViewMode().ChipSize.Width; }
    int32_t SIZE_H() const { return GetViewMode().ChipSize.Height; }
    int32_t Width() const { return width_; }  // cells
    int32_t Height() const { return height_; }
    bool CheckDataRange(int32_t xi, int32_t yi) const { return xi >= 0 && xi < width_ && yi >= 0 && yi < height_; }
    static void CheckSize(int32_t width, int32_t height);  // as a file or a save tells it
    bool CheckLot(int32_t xi, int32_t yi) const { return Lot.Get(xi, yi); }

    // The top left of its picture.
    library::Point GetCellPosition(int32_t xi, int32_t yi) const {
        const ViewMode& view = GetViewMode();
        return {xi * view.XStep.X + yi * view.YStep.X, xi * view.XStep.Y + yi * view.YStep.Y};
    }
    library::Point GetCellPosition(const library::Location& loc) const { return GetCellPosition(loc.Xi, loc.Yi); }
    library::PointF GetCellPositionF(float xi, float yi) const;
    library::Point GetCellCenter(int32_t xi, int32_t yi) const;
    library::Point GetCellCenter(const library::Location& loc) const { return GetCellCenter(loc.Xi, loc.Yi); }

    // For a touch, a raised cell in front hides the one behind it.
    library::Location GetCellLocation(float x, float y, bool touch = false) const {
        return touch ? GetTouchedCell(x, y) : GetViewMode().GetCell(x, y);
    }
    library::Location GetCellLocation(const library::PointF& pos, bool touch = false) const {
        return GetCellLocation(pos.X, pos.Y, touch);
    }
    CellCore GetCellCore(const library::Location& cell) const;
    library::PointF GetCellLocationF(float x, float y) const;
    library::PointF GetCellLocationF(const library::PointF& pos) const { return GetCellLocationF(pos.X, pos.Y); }
    library::Location GetCursorLocation() const;
    bool CheckCursorDataRange() const;
    bool CheckCellTouch(int32_t xi, int32_t yi, int32_t width, int32_t height, float tx, float ty) const;

    // Walkers know 3 × 3 places in each cell.
    void GetGridLocation(const library::PointF& pos, library::Location& loc, library::Location& grid) const;
    library::PointF GetGridPosition(const library::Location& loc, const library::Location& grid) const;
    library::PointF GetGridCenter(const library::Location& loc, const library::Location& grid) const;

    int32_t GetDepthOffset(DepthLayer layer) const;
    float GetDepthLocation(int32_t xi, int32_t yi, DepthLayer layer) const;
    float GetDepthLocation(const library::Location& loc, DepthLayer layer) const {
        return GetDepthLocation(loc.Xi, loc.Yi, layer);
    }
    float GetDepthPosition(const library::PointF& pos) const;
    float GetDepthPosition(float x, float y, float h) const { return GetDepthPosition({x, y, h}); }
    float GetDepthPosition(const library::PointF& pos, int32_t radius) const;  // stays behind a wall that it touches

    int32_t GetDirect(float vx, float vy) const final;
    int32_t GetMoveFrames(int32_t targetDistance, float speed) const;  // to walk so many cells
    int32_t GetMoveFrames(const RouteMap::RouteBuilding& target, float speed) const {
        return GetMoveFrames(target.Distance, speed);
    }

    // ---- Cells ----

    VfMapChip* GetMapchip(int32_t xi, int32_t yi) const;  // a RangeError outside the map

    // Null or 0 outside the map.
    VfMapChip* GetChipFromLocation(int32_t xi, int32_t yi) const {
        return CheckDataRange(xi, yi) ? (*mapchips_)[yi][xi] : nullptr;
    }
    VfMapChip* GetChip(float x, float y) const { return GetCell(x, y, false); }
    VfMapChip* GetMapChip(float x, float y) const;  // under the whole pixel
    VfMapChip* GetCell(float x, float y, bool touch) const;
    VfMapChip* GetCell(const library::PointF& pos, bool touch) const { return GetCell(pos.X, pos.Y, touch); }
    int32_t GetFloorHeight(float x, float y) const;
    std::span<const int32_t> GetRouteGroup(int32_t xi, int32_t yi) const;  // who may enter; empty: everybody

    // The cells of a rectangle that the map has, row by row.
    template <class Visit>
    void ForEachCell(const library::Rect& area, Visit&& visit) const {
        const int32_t right = std::min(area.Right(), width_), bottom = std::min(area.Bottom(), height_);
        for (int32_t yi = std::max(area.Y, 0); yi < bottom; ++yi) {
            for (int32_t xi = std::max(area.X, 0); xi < right; ++xi) {
                if (VfMapChip* chip = (*mapchips_)[yi][xi]) visit(*chip);
            }
        }
    }
    library::Rect WholeArea() const { return {0, 0, width_, height_}; }
    library::Rect GetAroundRect(const IChipModel& model, int32_t frame, int32_t xi, int32_t yi, int32_t range) const;

    int32_t GetDefaultGround(int32_t xi, int32_t yi) { return OnGetDefaultGround(xi, yi); }

    // Whether a layer of a cell (−1: its building) is, or continues, a model of a merge set.
    virtual bool OnMapChipMergeVerification(const MergeChipSet& data, int32_t modelId, MergeVerifyType type,
                                            const VfMapChip& mc, int32_t layer);

    // ---- Buildings ----

    int32_t IndexOf(const VfBuilding* b) const;                    // −1: not on the list
    std::shared_ptr<VfBuilding> GetBuilding(int32_t index) const;  // null for −1
    VfBuilding* GetBuilding(float x, float y) const;
    VfBuilding* GetBuildingFromLocation(int32_t xi, int32_t yi) const;
    void RemoveBuilding(const VfBuilding* b);  // from the list; for a building's OnDestructEnd
    static int32_t GetBuildingListHash(const Buildings& list);

    // From tables that each change notice makes anew.
    Buildings GetBuildings(int64_t flag);  // whose model's row has the flag
    Buildings GetModelList(int32_t modelId, bool excludeConstructing) const;
    virtual void UpdateModelTable();

    // From the mover's cell. T is a building's class.
    template <class T>
    std::vector<RouteMap::RouteBuilding> GetNearBuildings(MapObject* obj, const std::vector<T>& buildings,
                                                          int32_t seekMax) {
        const library::Location start = GetMoverLocation(obj);
        return library::Deref(Route).GetNearBuildings(obj, start.Xi, start.Yi, buildings, seekMax);
    }
    template <class T>
    std::vector<RouteMap::RouteBuilding> GetPassableBuildings(MapObject* obj, const std::vector<T>& buildings,
                                                              int32_t seekMax) {
        const library::Location start = GetMoverLocation(obj);
        return library::Deref(Route).GetPassableBuildings(obj, start.Xi, start.Yi, buildings, seekMax);
    }

    // ---- Edits. What does not lie wholly on the map is a RangeError, and changes nothing. ----

    // Whatever building is in the way is destroyed. With `skip` there is no time of construction.
    VfMapChip* Build(int32_t buildId, int32_t xi, int32_t yi, bool skip);
    virtual VfMapChip* Build(int32_t buildId, int32_t xi, int32_t yi, int32_t frame, bool skip);
    // Moves a building or the top layer. Frame −1 keeps the frame.
    virtual VfMapChip* Replace(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi, int32_t frame);
    virtual VfMapChip* ReplaceAll(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi);  // with all layers
    virtual void Destruct(VfMapChip& chip);  // its building, or else its top layer

    // ---- Changes ----

    // Edits between these are made known once, by the outermost end.
    void BeginUpdate();
    void EndUpdate();
    void AddUpdateArea(const library::Rect& area);
    void MapChanged() { MapChanged(WholeArea()); }
    void MapChanged(library::Rect area);

    void ResetMapchipBorder() { ResetMapchipBorder(WholeArea()); }
    void ResetMapchipBorder(const library::Rect& area);
    void UpdateFloorHeight() { UpdateFloorHeight(WholeArea()); }
    void UpdateFloorHeight(const library::Rect& area);
    void UpdateDepthMap() { UpdateDepthMap(WholeArea()); }
    void UpdateDepthMap(const library::Rect& area);
    static void UpdateDepthMap(VfMap& map, const ChipGrid& mapchips);  // of cells that are not the map's own
    void MergeAround(int32_t xi, int32_t yi);
    void UpdateNeighborRouteCost();
    void UpdateNeighborRouteCost(int32_t x, int32_t y, int32_t w, int32_t h);  // and the cells along its sides

    // ---- Doors ----

    void RemoveDoors(const VfBuilding* b);
    void ClearDoors();
    std::shared_ptr<Door> GetDoor(int64_t id) const;
    const std::vector<std::shared_ptr<Door>>& Doors() const { return doors_; }
    int64_t NextDoorId() const { return doorId_; }
    // In every tick that a mover spends in a door's zone.
    virtual void OnDoorEnter(MapObject& /*obj*/, int64_t /*doorId*/, VfBuilding* /*build*/, const std::string& /*arg*/,
                             const library::PointF& /*p1*/, const library::PointF& /*p2*/, int32_t /*frame*/) {}

    // ---- Drawing ----

    void RenderMapchips(library::Graphics& g, bool statics);
    virtual void ClearRenderChips() { renderChipsStale_ = true; }  // the next drawing finds its items anew

    library::Rect ViewRange() const;  // what the camera may show
    void SetViewRange(const MapLot& lot, const library::Padding& padding);
    void SetViewRange(std::span<VfMapChip* const> mapchips, const library::Padding& padding);
    void SetViewRange(int32_t x, int32_t y, int32_t width, int32_t height);
    void ApplyViewRange();
    virtual void UpdateViewRange() {}

    void SetCursorObject(std::unique_ptr<framework::Cursor> cursor) { Cursor = std::move(cursor); }

    // ---- As an object of the world ----

    // The world's other objects. For the forms with a class, include the world's header.
    WorldObject* GetObject(int64_t id) const;
    template <class T>
    T* GetObject(int64_t id) const {  // one of another class is a CastError
        WorldObject* const obj = GetObject(id);
        T* const found = dynamic_cast<T*>(obj);
        if (obj && !found) throw library::CastError(obj->ToString());
        return found;
    }
    template <class T, class Holder = WorldComponent>
    T* GetObject() const {
        return library::Deref(static_cast<Holder*>(World)).template GetObject<T>();
    }
    template <class T, class Holder = WorldComponent>
    auto GetObjects() const {
        return library::Deref(static_cast<Holder*>(World)).template GetObjects<T>();
    }

    void OnUpdate() override;
    void OnDraw(library::Graphics& g) override;
    void OnStaticRender(library::Graphics& g) override;
    void OnDynamicRender(library::Graphics& g) override;
    void SerializeLocal(library::OutputStream& stream) const override;
    void DeserializeLocal(library::InputStream& stream) override;  // Setup follows when the whole save is read

    MapLot Lot{*this};
    std::unique_ptr<MapSetting> Setting;
    std::unique_ptr<RouteMap> Route;  // these two are made by Setup
    std::unique_ptr<LightMap> Light;
    std::unique_ptr<framework::Cursor> Cursor;
    const std::shared_ptr<StartPlaces> Places;  // of its movers, who may outlive it
    int32_t StageNo = 0;
    bool IsLoading = false;
    bool IsLoaded = false;
    bool IsSetuped = false;
    bool IsUpdating = false;       // edits are being gathered, or a change is being made known
    bool WarningSetup = false;     // the map comes from a save
    bool IgnoreFukidashi = false;  // buildings say nothing while the map is set up

    Buildings buildings_;                // in the order in which they were built; saves name them by their index
    std::vector<Buildings> modelTable_;  // by model id
    Buildings influenceBuildings_;       // something changed near them
    std::vector<std::unique_ptr<VfStage>> stages_;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    int32_t GetWidthNum() const { return width_; }
    int32_t GetHeightNum() const { return height_; }
    const ChipGrid& Mapchips() const { return *mapchips_; }
    const ChipGrid& GetMapchips() const { return *mapchips_; }
    VfMapChip* GetMapChipFromLocation(int32_t xi, int32_t yi) const { return GetChipFromLocation(xi, yi); }
    int32_t GetGroundHeight(float x, float y) const;
    static std::optional<TextMap> LoadText(const std::string& folder, const std::string& file);
    library::Location GetTouchedCell(float x, float y) const;
    // The frame that a model would take among these, [row][column]; −1 when it does not merge.
    int32_t GetMerge(int32_t modelId, const std::array<std::array<int32_t, 3>, 3>& aroundModelId);
    Buildings GetBuildings() const { return buildings_; }  // a copy, which edits do not disturb
    Buildings& GetUpdateBuildings() { return updateBuildings_; }
    const Buildings& GetTypeMapChips(int32_t type) const;
    int32_t GetModelNum(int32_t modelId, bool excludeConstructing) const;     // −1: no model of a building
    const MapChangeInfo* GetMapChangeInfo() const { return mapChangeInfo_; }  // null unless one is being made known
    int64_t AddDoor(VfBuilding* build, const library::PointF& p1, const library::PointF& p2, float range,
                    std::string arg);
    void RemoveDoor(int64_t id);
    // One more item after the map's own, until they are found anew. Not from the hook that draws an item.
    void AddRenderChip(bool isStatic, VfMapChip& chip, IChipModel& model, int32_t frame, int32_t groundHeight,
                       int32_t floorHeight, VfBuilding* building, float depthOffset);

protected:
    virtual void OnSettingLoaded() {}
    virtual void OnInitialLoad() {}  // from the map file only
    virtual void OnLoaded() {}       // also from a save
    virtual void OnSetup(int32_t /*stage*/) {}
    virtual void OnMapChanged(const library::Rect& /*area*/) {}
    virtual int32_t OnGetDefaultGround(int32_t /*xi*/, int32_t /*yi*/) { return -1; }  // fills an emptied cell

    virtual void OnPreStaticRender(library::Graphics&) {}
    virtual void OnPostStaticRender(library::Graphics&) {}
    virtual void OnPreDynamicRender(library::Graphics&) {}
    virtual void OnPostDynamicRender(library::Graphics&) {}
    // One layer, or a building at its anchor. It stands at the ground height and reaches up to the floor height.
    virtual void OnStaticRenderMapChip(library::Graphics&, VfMapChip& /*chip*/, IChipModel& /*model*/,
                                       int32_t /*frame*/, int32_t /*groundHeight*/, int32_t /*floorHeight*/,
                                       VfBuilding* /*building*/) {}
    virtual void OnDynamicRenderMapChip(library::Graphics&, VfMapChip& /*chip*/, IChipModel& /*model*/,
                                        int32_t /*frame*/, int32_t /*groundHeight*/, int32_t /*floorHeight*/,
                                        VfBuilding* /*building*/) {}

private:
    friend class VfMapChip;

    struct RenderChip {
        RenderChip(VfMapChip& chip, IChipModel& model, int32_t frame, int32_t groundHeight, int32_t floorHeight,
                   VfBuilding* building, float depthOffset)
            : Chip(&chip),
              Model(&model),
              Building(building),
              Frame(frame),
              GroundHeight(static_cast<int16_t>(groundHeight)),
              FloorHeight(static_cast<int16_t>(floorHeight)),
              DepthOffset(depthOffset) {}

        VfMapChip* Chip;
        IChipModel* Model;
        VfBuilding* Building;
        int32_t Frame;
        int16_t GroundHeight, FloorHeight;
        float DepthOffset;
    };

    void BeginLoad(const library::JarInflater& archive);
    void CheckSetting() const;
    void ClearFloors();
    VfFloor& AddFloor(library::InputStream& stream, const library::Size& size);
    void ReadMapFile(library::InputStream& stream);
    void ReadBuildings(library::InputStream& stream);

    static library::Location GetMoverLocation(const MapObject* obj);
    template <class Test>
    void RemoveDoorsIf(Test test);

    ChipGrid GetCells(const library::Rect& area) const;  // an error unless they are all there
    void ClearSite(const ChipGrid& site, const VfBuilding* keep);
    void PlaceBuilding(const ModelCore& core, const library::Rect& area, int32_t frame, bool skip);
    void PlaceChip(const ModelCore& core, VfMapChip& chip, int32_t frame);
    void MoveBuilding(VfBuilding& b, int32_t xi, int32_t yi, int32_t frame);
    bool RefillGround(VfMapChip& chip);
    void UpdateRoutesAround(const library::Rect& area);
    void ReportChange(const library::Rect& area);
    void UpdateInfluences();

    void CollectRenderChips();
    void CollectBuilding(VfMapChip& chip);
    void CollectLayers(VfMapChip& chip, int32_t floorHeight, float depthOffset);
    library::Padding GetZoomedPadding() const;

    std::string folder_, file_;
    const ModelCore::List* models_ = nullptr;  // the folder's
    std::vector<std::unique_ptr<VfFloor>> floors_;
    const ChipGrid* mapchips_;  // of the first floor
    int32_t width_ = 0, height_ = 0;
    library::Grid<int32_t> floorHeight_;

    std::vector<Buildings> modelTypeTable_;
    std::vector<std::pair<int64_t, Buildings>> modelFlagTable_;
    Buildings updateBuildings_;   // the game's; only saved here
    Buildings removedBuildings_;  // freed at the end of the update
    std::vector<VfBuilding*> updating_;
    int64_t deserializedBuildingHash_ = -1;
    mutable std::unordered_map<const VfBuilding*, int32_t> saveIndexes_;  // only while it is being saved

    int32_t beginUpdateCount_ = 0;
    library::Rect updateArea_ = library::Rect::Null;
    std::vector<int32_t> updateBuildModels_, updateDestructModels_;
    const MapChangeInfo* mapChangeInfo_ = nullptr;

    std::vector<std::shared_ptr<Door>> doors_;
    int64_t doorId_ = 0;

    std::vector<RenderChip> staticRenderChips_, dynamicRenderChips_;
    bool renderChipsStale_ = true;
    library::Rect viewRange_ = library::Rect::Null;
    library::Padding viewPadding_ = library::Padding::Null;
};

}  // namespace framework
