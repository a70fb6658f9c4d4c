// One cell of the tile map: a stack of layers, perhaps a building over them, and what the map derives from both.
#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "framework/map/chip_structure.h"
#include "framework/map/depth_layer.h"
#include "framework/map/model_core.h"
#include "framework/mapobjects/route_group.h"
#include "library/types/color.h"
#include "library/types/geometry/dir.h"

namespace framework {

class VfBuilding;
class VfMap;
class VfMapChip;

using ChipGrid = std::vector<std::vector<VfMapChip*>>;  // [row][column]; an entry may be null

// A model at a frame, lying on a cell. It is a value: the cell's own changes through VfMapChip::SetLayer.
class Layer {
public:
    Layer(const VfMapChip& mc, int32_t modelId, int32_t frame) : mc_(&mc) { SetModelId(modelId, frame); }

    int32_t ModelId() const { return modelId_; }  // −1: none
    int32_t Frame() const { return frame_; }
    void SetModelId(int32_t modelId, int32_t frame) {
        modelId_ = static_cast<int16_t>(modelId);
        frame_ = static_cast<int16_t>(frame);
    }

    const ModelCore* Core() const;
    void SetCore(const ModelCore* core);
    bool IsSpace() const;  // what lies below still shows and counts
    bool Check(ModelCore::Flags flag) const;
    bool Check(int64_t bits) const;  // of the model's row
    const ChipStructure::FrameSet* GetFrameSet() const;

private:
    const VfMapChip* mc_;
    int16_t modelId_ = -1, frame_ = 0;
};

class VfMapChip {
public:
    static constexpr int16_t BLOCKED_COST = 1000;  // of a step off the map, or where no model is

    // The step to a neighbour.
    struct RouteCost {
        int16_t Cost = 0;
        int16_t ProhibitCost = 0;  // where a correction closes the step
        int16_t PermitCost = 0;    // where a correction opens it
        bool OK = false;
        RouteGroup Groups;  // who may take it; empty: everybody
    };

    // What the models on a cell are to a walker.
    struct Footing {
        bool HasModel = false;
        bool Passing = false;   // the topmost model is a way
        bool Walkable = false;  // or a way shows through it
        bool HasObstacle = false;

        bool operator==(const Footing&) const = default;
    };

    // Of the two halves of a cell under a large building.
    struct DepthInfo {
        static constexpr int32_t NONE = std::numeric_limits<int32_t>::min();
        int32_t Left = NONE, Right = NONE, DepthShift = 0;

        void Init() { *this = {}; }
        bool IsEmpty() const { return Left == NONE; }
    };

    VfMapChip() = default;
    virtual ~VfMapChip() = default;
    VfMapChip(const VfMapChip&) = delete;
    VfMapChip& operator=(const VfMapChip&) = delete;

    virtual void Init(VfMap* map, int32_t floor, int32_t xi, int32_t yi);
    VfMap* Map() const { return map_; }
    std::string ToString() const;

    // Where it lies. Columns and rows go up to 4095.
    int32_t Xi() const { return static_cast<int32_t>(base_ >> 12 & 0xFFF); }
    int32_t Yi() const { return static_cast<int32_t>(base_ & 0xFFF); }
    int32_t Floor() const { return static_cast<int8_t>(base_ >> 24); }
    void SetXi(int32_t xi) { SetPlace(Floor(), xi, Yi()); }
    void SetYi(int32_t yi) { SetPlace(Floor(), Xi(), yi); }
    void SetFloor(int32_t floor) { SetPlace(floor, Xi(), Yi()); }
    int32_t X() const;  // the top left of its picture, in the world
    int32_t Y() const;
    library::Point GetCenter() const;
    float GetDepth(DepthLayer layer) const;

    // The layers, the top one first.
    const std::vector<Layer>& Layers() const { return layers_; }
    int32_t Length() const { return static_cast<int32_t>(layers_.size()); }
    Layer GetLayer(int32_t index) const;
    void SetLayer(int32_t index, int32_t modelId, int32_t frame);
    void SetLayers(std::span<const Layer> layers);  // also those of another cell
    void PushLayer(int32_t modelId, int32_t frame);
    void PopLayer();
    void SetModelId(int32_t modelId, int32_t frame);  // of the top layer, which is made if there is none

    VfBuilding* Building() const { return building_; }
    void SetBuilding(VfBuilding* building);
    bool IsSubstantialBuilding() const;  // the anchor of its building
    bool IsConstructing() const;

    // What it shows: the building, or else the top layer.
    int32_t ModelId() const;  // −1: nothing
    const ModelCore* Core() const;
    int32_t Frame() const;
    bool Check(ModelCore::Flags flag) const;
    bool CheckSpace() const;
    const ChipStructure::FrameSet* GetFrameSet() const;
    int32_t GetRotation() const;
    int32_t GetRotationBase() const;
    std::vector<std::array<int32_t, 2>> GetOverlapChips() const;  // model and frame of all that shows, from the top

    // The end of an edit.
    virtual void BuildEnd(bool skip);
    virtual void DestructEnd(bool dust);  // takes the top layer off
    virtual void Merge();                 // roads, rivers and walls take the frames that join their neighbours
    void InfluenceAround(int32_t range);  // the buildings nearby will look at their surroundings again

    // Heights, in pixels. The floor includes the first solid model; the ground is what lies on that.
    int32_t GetFloorHeight() const;   // as the map keeps it
    int32_t GetFloorHeight2() const;  // worked out anew
    int32_t GetGroundHeight() const;
    virtual int32_t OnGetFloorHeight(int32_t /*modelId*/, int32_t floorHeight) const { return floorHeight; }

    // Walls on its edges. An edge is kept once, by the cell to its right or below it.
    bool GetBorder(int32_t dir) const;
    void SetBorder(int32_t dir, bool border);

    // Which of its 3 × 3 places are blocked, [row][column]; none when nothing on it has an obstacle.
    using Obstacle = std::array<std::array<bool, 3>, 3>;
    std::optional<Obstacle> GetObstacle() const;
    // The model's table, and where in that its places begin.
    const library::Grid<uint8_t>* GetObstacle(library::Location& offset) const;

    // Routes.
    RouteCost GetNeighborCost(int32_t dir, bool rev) const;  // this cell's side of a step out of it, or (rev) into it
    void UpdateNeighborCost();
    bool CheckRoute(int32_t dir) const;
    bool CheckRoute(int32_t dir, RouteGroup routeGroup) const;
    std::span<const int32_t> GetRouteGroup() const;  // who may enter; empty: everybody
    virtual int32_t GetMoveCost() const { return 100; }
    // Searches ask this of thousands of cells, so it is kept until a model or a frame on the cell changes.
    Footing GetFooting() const { return footing_ ? *footing_ : FindFooting(); }
    void ForgetFooting();
    void RenewFooting();  // after a change of frame, which seldom opens or closes a way

    // Light. −1: not set.
    int32_t GetSurfaceColor(int32_t emissiveColor) const;
    int32_t GetPointColor() const { return PointColor; }

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
    virtual void Load(library::InputStream& stream);  // from a map file

protected:
    virtual void OnSerialize(library::OutputStream&) const {}
    virtual void OnDeserialize(library::InputStream&) {}

private:
    void SetPlace(int32_t floor, int32_t xi, int32_t yi);
    void ReadLayers(library::InputStream& stream);
    library::Location GetPlaceInBuilding() const;  // from its top left cell
    int32_t GetBuildingHeight() const;
    void LogMissingHeight() const;
    VfMapChip* GetNext(int32_t dir) const;  // null outside the map
    int32_t GetLayerHeight(const Layer& layer) const;
    Footing FindFooting() const;

    friend class VfMap;

    // What a search reads lies together, at the front.
    VfBuilding* building_ = nullptr;
    mutable std::optional<Footing> footing_;

public:
    std::array<RouteCost, library::Dir::END> Neighbor;  // searches learn of a change by ForgetFooting
    library::Color SurfaceColor = -1;
    library::Color PointColor = -1;  // at its top corner
    DepthInfo Depth;

private:
    VfMap* map_ = nullptr;
    std::vector<Layer> layers_;
    uint32_t base_ = 0;  // floor, column and row in 8, 12 and 12 bits
    bool borderLeft_ = false;
    bool borderRight_ = false;  // the upper edge, which lies to the right in the isometric picture
};

}  // namespace framework
