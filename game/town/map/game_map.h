// The map of the town: land that is opened block by block, a wall that follows it, gates, and the rules that look at
// the whole town again after every change. Its cells are MapChips and its buildings Buildings.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/map/vf_map.h"
#include "framework/world/live_ref.h"
#include "game/town/buildings/building.h"
#include "game/town/map/land_area.h"
#include "game/town/map/entry_point_info.h"
#include "game/town/map/map_chip.h"

namespace game {

class ChipModel;

// One of the map's own lists of buildings, seen without a copy. Nothing may be built or removed while it is walked.
class BuildingView {
public:
    using List = framework::VfMap::Buildings;

    struct Iterator {
        using difference_type = std::ptrdiff_t;
        using value_type = Building*;

        Building* operator*() const { return static_cast<Building*>(at->get()); }
        Iterator& operator++() { return ++at, *this; }
        Iterator operator++(int) { return {at++}; }
        bool operator==(const Iterator&) const = default;

        List::const_iterator at;
    };

    explicit BuildingView(const List& list) : list_(&list) {}

    Iterator begin() const { return {list_->begin()}; }
    Iterator end() const { return {list_->end()}; }
    int32_t size() const { return static_cast<int32_t>(list_->size()); }
    bool empty() const { return list_->empty(); }
    Building* operator[](int32_t index) const { return static_cast<Building*>(library::At(*list_, index).get()); }
    std::vector<Building*> Copy() const;  // to walk while the map is edited; good until the end of the map's update

private:
    const List* list_;
};

class GameMap : public framework::VfMap {
public:
    using Area = LandArea;
    using EntryPoint = std::shared_ptr<EntryPointInfo>;

    // In pixels, from the map's setting: the picture of a cell, and the way to its neighbour.
    static inline int32_t SIZE_W = 40, SIZE_H = 20, STEP_X = 20, STEP_Y = 10;
    static inline std::string mapChangedTime_;  // what the last pass over a change took: "0.35 ms"

    GameMap();
    ~GameMap() override;

    // ---- Cells and buildings, as the game's classes. Null: outside the map, or no building ----

    MapChip* GetMapchip(int32_t xi, int32_t yi) const { return Own(VfMap::GetMapchip(xi, yi)); }  // throws outside
    MapChip* GetMapChipFromLocation(int32_t xi, int32_t yi) const { return Own(GetChipFromLocation(xi, yi)); }
    MapChip* GetMapChipFromLocation(const library::Location& loc) const {
        return GetMapChipFromLocation(loc.Xi, loc.Yi);
    }
    MapChip* GetMapChip(float x, float y) const { return Own(VfMap::GetMapChip(x, y)); }
    static library::Rect WithRing(const library::Rect& cells) {  // and the cells around them
        return {cells.X - 1, cells.Y - 1, cells.Width + 2, cells.Height + 2};
    }
    template <class Visit>
    void ForEachChip(const library::Rect& area, Visit&& visit) const {  // those that the map has, row by row
        ForEachCell(area, [&](framework::VfMapChip& chip) { visit(static_cast<MapChip&>(chip)); });
    }

    Building* GetBuildingFromLocation(int32_t xi, int32_t yi) const {
        return static_cast<Building*>(VfMap::GetBuildingFromLocation(xi, yi));
    }
    std::shared_ptr<Building> GetBuilding(int32_t index) const;  // as a save names it; null for what is not on the list

    BuildingView AllBuildings() const { return BuildingView(buildings_); }  // in the order in which they were built
    BuildingView BuildingsOf(int32_t modelId) const { return BuildingView(library::At(modelTable_, modelId)); }
    std::vector<Building*> GetModelList(int32_t modelId, bool excludeConstructing) const;
    std::vector<Building*> GetVacantFacilities(int32_t modelId, int32_t nodeGroup) const;  // with a seat nobody wants
    std::vector<Building*> GetInnList() const;                                             // the finished ones
    std::vector<Building*> GetGates() const;
    void RoadCheck();  // buildings without a road say so

    // ---- Edits ----

    MapChip* Build(int32_t buildId, int32_t xi, int32_t yi, bool skip) {
        return Own(VfMap::Build(buildId, xi, yi, skip));
    }
    MapChip* Build(int32_t buildId, int32_t xi, int32_t yi, int32_t frame, bool skip) override;
    MapChip* Replace(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi, int32_t frame) override;
    MapChip* ReplaceAll(int32_t fromXi, int32_t fromYi, int32_t toXi, int32_t toYi) override;
    void Destruct(framework::VfMapChip& chip) override;  // with dust if its model raises any
    void Destruct(MapChip& chip, bool destructDust);
    void ChangeAtOnce(const std::function<void()>& edits);  // the rules look at the town once, after all of them

    // ---- Land ----

    Area* GetArea(int32_t xi, int32_t yi);  // of a cell; null outside the map
    const Area* GetArea(int32_t xi, int32_t yi) const;
    // With `develop` it is cleared and the wall moves out; `debug` spares the player the news.
    void OpenArea(Area& area, bool develop, bool debug);
    library::Size GetLandSpace() const;  // the columns and rows before the first usable cell
    void UpdateLot();
    void UpdateViewRange() override;

    void UpdateWalls();                         // all anew, around the opened land
    library::Grid<uint8_t> GetWallMap() const;  // [yi][xi]: 1 inside the walls, where the first house stands

    // ---- Gates. Null: the town has none ----

    void UpdateEntryPoints();
    EntryPoint GetEntryPoint() const;  // any, a free one if there is one
    // The nearest; with `random`, one of the near ones.
    EntryPoint GetEntryPoint(const library::Location& loc, bool random) const;
    EntryPoint GetEntryPoint(const Building* b, bool random) const;  // any for null
    EntryPoint GetEntryPoint(int32_t modelId, bool random) const;    // to some building of that model

    // ---- What follows from a change ----

    void UpdateMapChanged();  // all of these and the town's develop points; every edit runs it by itself
    void UpdateAroundCombination();
    void UpdateLighting();
    void UpdateLandValue();
    void UpdateSpecialtyTowns();
    void UpdateBridge();

    int32_t GetLandValueBonus(int32_t xi, int32_t yi, int32_t width, int32_t height) const;  // from its top left cell
    // Around something that changes land values: the buildings then show what they have gained or lost.
    void BeginLandValue();
    void EndLandValue(bool ignoreDown, bool sparkles = true);

    // ---- Drawing ----

    bool Grid() const { return grid_; }
    void SetGrid(bool grid);
    void Redraw();  // the things that stand still, too
    uint32_t GetAmbientColor() const;
    int32_t GetFadeAlpha(float x, float y) const;  // 255, falling to 0 over the map's outermost cells
    // A frame on the ground around the cells of a model anchored at (xi, yi), or around those from `loc` on.
    void DrawMapChipRange(library::Graphics& g, int32_t xi, int32_t yi, const ChipModel& model, int32_t frame) const;
    void DrawMapChipRange(library::Graphics& g, const library::Location& loc, int32_t height,
                          const library::Size& size) const;
    void OnDraw(library::Graphics& g) override;

    std::unique_ptr<framework::VfMapChip> MakeCell() override;
    std::shared_ptr<framework::VfBuilding> MakeBuilding() override;
    library::ResourceManager* GetResource(int32_t seb) override;

    std::vector<std::vector<Area>> areaMap_;  // [row][column]; an area stays where it is until the next load
    int32_t wallRight_ = 0, wallBottom_ = 0;  // the front walls' column and row: the town never grows beyond
    std::vector<EntryPoint> entryPoints_;
    std::vector<int32_t> combinations_;  // by row of CombinationData: how many buildings have it
    bool fastUpdate_ = false;            // the next change leaves the combinations as they are
    bool showBlindChip_ = false;         // the player is choosing a cell

protected:
    void OnSettingLoaded() override;
    void OnInitialLoad() override;
    void OnSetup(int32_t stage) override;
    void OnMapChanged(const library::Rect& area) override;
    int32_t OnGetDefaultGround(int32_t xi, int32_t yi) override;
    void OnSerialize(library::OutputStream& stream) const override;
    void OnDeserialize(library::InputStream& stream) override;

    void OnStaticRenderMapChip(library::Graphics& g, framework::VfMapChip& chip, framework::IChipModel& model,
                               int32_t frame, int32_t groundHeight, int32_t floorHeight,
                               framework::VfBuilding* building) override;
    void OnDynamicRenderMapChip(library::Graphics& g, framework::VfMapChip& chip, framework::IChipModel& model,
                                int32_t frame, int32_t groundHeight, int32_t floorHeight,
                                framework::VfBuilding* building) override;
    void OnPostStaticRender(library::Graphics& g) override;

private:
    static MapChip* Own(framework::VfMapChip* chip) { return static_cast<MapChip*>(chip); }

    void OpenFirstTown();
    void ClearLand(const Area& area, const library::Rect& wild);
    void LayGround(const MapChip& chip);

    bool grid_ = false;
    bool firstSetup_ = true;  // the land inside the walls is not opened yet
    library::Size initialLandSpace_;
    std::vector<std::pair<framework::LiveRef<Building>, int32_t>> beforeLandValues_;
};

}  // namespace game
