// A building on a rectangle of cells. Its anchor is the frontmost of them, with the largest column and row.
//
// The map makes it, calls Init and SetModelId, gives it its cells and starts its construction; from then on it updates
// it once a tick, moves it with Replace and ends it with DestructEnd. A game derives its own class.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "framework/map/model_core.h"
#include "framework/mapobjects/vf_building_extension.h"
#include "framework/world/fukidashi_holder.h"
#include "library/types/errors.h"
#include "library/types/geometry/rect.h"

namespace framework {

class MapObject;

class VfBuilding : public FukidashiHolder, public std::enable_shared_from_this<VfBuilding> {
public:
    using Value = std::pair<std::string, int32_t>;
    static constexpr int32_t UNKNOWN = -1;

    VfBuilding() = default;
    ~VfBuilding() override;

    virtual void Init(VfMap* map, int32_t xi, int32_t yi);
    VfMap* Map() const { return map_; }
    virtual void SetMap(VfMap* map) { map_ = map; }

    std::string name_;  // its own; may be empty
    const ModelCore* core_ = nullptr;
    int32_t frame_ = 0;  // says its rotation too
    int32_t xi_ = 0, yi_ = 0;
    std::vector<std::vector<VfMapChip*>> mapchips_;  // [row][column], the anchor last
    std::shared_ptr<VfBuildingExtension> extension_;
    std::vector<ChipObject> Objects;
    std::vector<Value> Values;  // see GetParameter
    bool IsDisposed = false;

    // --- Its model --------------------------------------------------------------------------------------------

    // With new objects and a new extension; its cells stay. False: it has that model and frame already.
    virtual bool SetModelId(int32_t id, int32_t frame);
    bool SetModelId(int32_t id) { return SetModelId(id, frame_); }
    int32_t ModelId() const { return core_ ? core_->Id() : -1; }
    const ModelCore* Core() const { return core_; }
    int32_t Frame() const { return frame_; }
    int32_t GetFrame() const { return frame_; }
    void SetFrame(int32_t frame, bool refresh);  // its look alone

    library::Size GetSize() const { return size_; }
    library::Seb* GetSeb() const { return core_ ? core_->GetSeb() : nullptr; }
    const ChipStructure::FrameSet* GetFrameSet() const { return frameSet_; }
    int32_t GetRotation() const { return rotation_; }
    int32_t GetRotationBase() const { return core_ ? core_->GetRotationBase() : -1; }
    bool Check(ModelCore::Flags flag) const { return core_ && core_->Check(flag); }
    bool Check(int64_t bits) const { return core_ && core_->Check(bits); }  // of the model's row
    bool IsSpace() const { return !IsConstructing() && core_ && core_->CheckSpace(frame_); }

    virtual int32_t GetUpkeep() const { return 0; }
    virtual int32_t GetDestructCost() const { return 0; }
    std::string ToString() const;

    // Numbers by name, which are saved, and forgotten by ResetObjects.
    int32_t GetParameter(std::string_view key, int32_t defaultValue) const;
    void SetParameter(std::string_view key, int32_t value);

    std::shared_ptr<VfBuildingExtension> MakeExtension();  // null: its model has none
    // Null when it has none; one of another class is a CastError.
    template <class T>
    T* GetExtension() const {
        VfBuildingExtension* const extension = extension_.get();
        if (!extension || typeid(*extension) == typeid(T)) return static_cast<T*>(extension);
        if (T* const derived = dynamic_cast<T*>(extension)) return derived;
        throw library::CastError(ToString() + " has another extension");
    }

    // --- Its place --------------------------------------------------------------------------------------------

    VfMapChip* Mapchip() const;  // the anchor cell; null before it has cells
    library::Location RightBottom() const { return {xi_, yi_}; }
    library::Rect GetFootprint() const {  // in cells
        return {xi_ - size_.Width + 1, yi_ - size_.Height + 1, size_.Width, size_.Height};
    }
    library::Point GetCenter() const;

    library::Rect GetAroundRect(int32_t range) const;
    // By model id, how many finished buildings and other cells lie in a band around it. Good until the next call.
    const std::vector<int32_t>& GetAroundChips(int32_t range);
    void UpdateNeighborCost();  // of its cells and the ring around them
    void InfluenceAround(int32_t range);
    virtual void UpdateAroundInfluence() {}  // something near it has changed

    // --- Its life ---------------------------------------------------------------------------------------------

    bool Update();
    void BuildEnd();
    void Replace(int32_t xi, int32_t yi, int32_t frame);
    void DestructEnd();
    void ClearQueue();  // sends away all who wait or stay

    void Serialize(library::OutputStream& stream);
    void Deserialize(library::InputStream& stream);

    // --- Work: its construction, an upgrade, or a mode of the game's. One at a time ---------------------------------

    enum class WorkingModes : int32_t { None = -1, Build = 100, Upgrade = 101 };

    struct WorkingData {
        int32_t Id = 0;
        bool Refresh = false;  // the world is drawn anew at its start and end
        bool KeepOut = false;  // at its end the ways around the building are found anew
    };
    static void RegistWork(int32_t id, bool refresh, bool keepOut);
    static int32_t RegistWork(bool refresh, bool keepOut);  // with the next id below 100
    static const WorkingData* GetWorkingData(int32_t id);   // null for −1 and for an id that nobody took

    int32_t WorkingMode = -1;
    int64_t WorkingTime = 0, WorkingTimeMax = 0;  // updates, or milliseconds in real time
    bool WorkingRealTime = false;
    bool IsWorkingAdvance = true;  // false holds the work up
    int32_t Counter = 0;           // updates since the last work started

    void StartWorking(int32_t mode, int64_t time, bool realtime);  // another work is dropped without its end
    void StartWorking(WorkingModes mode, int64_t time, bool realtime) {
        StartWorking(static_cast<int32_t>(mode), time, realtime);
    }
    void CompleteWorking();
    void CancelWorking();  // a construction ends the building
    bool IsWorking() const { return WorkingMode != -1; }
    bool IsConstructing() const { return WorkingMode == static_cast<int32_t>(WorkingModes::Build); }

    // --- Its objects ------------------------------------------------------------------------------------------

    // One of them, as it is about to be drawn.
    struct RenderObjectData {
        VfBuilding* Building = nullptr;
        int32_t H = 0;
        library::Seb* Seb = nullptr;
        int32_t Frame = 0;
        framework::DepthLayer DepthLayer = framework::DepthLayer::Normal;
        float DepthOffset = 0;
        library::Point Offset;
        ChipObject* Object = nullptr;

        void Render(library::Graphics& g) const;
    };

    void RenderObjects(library::Graphics& g, int32_t h, int32_t frame);
    bool HasObjectAt(const library::Point& place) const;  // one is seen there, in pixels of the world
    void ResetObjects();
    virtual bool IsDynamicRender() const;

    // A sprite set as a part of the building. The forms with a 2 mirror it also in a building that is turned without
    // being a mirror image; KeepFlip leaves it readable there.
    void RenderSeb(library::Graphics& g, int32_t h, library::Seb& seb, int32_t frame, DepthLayer depthLayer,
                   float depthOffset, library::Point offset) const;
    void RenderSebKeepFlip(library::Graphics& g, int32_t h, library::Seb& seb, int32_t frame, DepthLayer depthLayer,
                           float depthOffset, library::Point offset) const;
    void RenderSeb(library::Graphics& g, int32_t x, int32_t y, int32_t h, library::Seb& seb, int32_t frame,
                   DepthLayer depthLayer) const;

    library::PointF GetFukidashiPosition() const override;  // its middle, on the floor

    // --- Its visitors -----------------------------------------------------------------------------------------

    // A node group is one thing that people come for: its seats (usage nodes) and the line before them.
    int32_t GetNodeGroupNum() const;
    int32_t GetUsageNodeNum(int32_t nodeGroup) const;
    int32_t GetQueueNodeNum(int32_t nodeGroup) const;
    int32_t GetUsageCapacity(int32_t nodeGroup) const;
    const ChipStructure::QueueData* GetQueueData(int32_t nodeGroup) const;  // null: it has none
    const ChipStructure::ChipNode* GetUsageNode(int32_t nodeGroup, int32_t nodeId) const;

    // Its middle stands for a seat that it lacks.
    void GetUsagePosition(int32_t nodeGroup, int32_t nodeId, library::Point& pos, int32_t& dir) const;
    library::Point GetUsagePosition(int32_t nodeGroup, int32_t nodeId) const;
    int32_t GetUsageHeight(int32_t nodeGroup, int32_t nodeId) const;

    // Behind the model's own nodes a place is made when it is first asked for, on the way to `start`, where the mover
    // stands. All slots of an outer line lie in the middle of its cell; the location −1 is the line at the nodes.
    void GetQueuePosition(MapObject* obj, const library::Point& start, int32_t nodeGroup, int32_t nodeId,
                          library::Point& pos, int32_t& dir);
    void GetOuterQueuePosition(MapObject* obj, const library::Point& start, int32_t nodeGroup,
                               int32_t outerQueueLocation, int32_t outerQueueIndex, library::Point& pos, int32_t& dir);
    void MakeQueuePosition(MapObject* obj, const library::Point& start, int32_t nodeGroup, int32_t nodeId);
    void RemoveQueuePositions(int32_t nodeGroup, int32_t beginQueueIndex);

    // Who has a seat stays, also on the way to it; who has a place in line queues. Without a group all groups count.
    // `searchTask` adds those who mean to come later; `includingRequestedSeats` counts seats in place of heads.
    int32_t GetStayNum(std::optional<int32_t> nodeGroup, bool onlyArrived, bool includingRequestedSeats) const;
    int32_t GetStayNum(bool onlyArrived, bool includingRequestedSeats) const {
        return GetStayNum(std::nullopt, onlyArrived, includingRequestedSeats);
    }
    int32_t GetQueueNum(std::optional<int32_t> nodeGroup, bool includingStay, bool searchTask,
                        bool includingRequestedSeats) const;
    int32_t GetQueueNum(bool includingStay, bool searchTask, bool includingRequestedSeats) const {
        return GetQueueNum(std::nullopt, includingStay, searchTask, includingRequestedSeats);
    }
    int32_t GetVisitorNum() const {  // who stay or queue in the first node group, counted anew only after a change
        if (visitorNum_ == UNKNOWN) visitorNum_ = GetQueueNum(0, true, false, false);
        return visitorNum_;
    }
    int32_t GetLastQueueIndex(int32_t nodeGroup) const;  // the one behind the last; −1: nobody is there
    int32_t GetLastOuterQueueIndex(int32_t nodeGroup, int32_t outerLocation) const;

    // In the order of the queue, those who stay first. Null: nobody.
    std::vector<MapObject*> GetQueueObjects(std::optional<int32_t> nodeGroup, bool includingStay) const;
    std::vector<MapObject*> GetQueueObjects(bool includingStay) const {
        return GetQueueObjects(std::nullopt, includingStay);
    }
    MapObject* GetQueueObject(int32_t nodeGroup) const;
    MapObject* GetQueueObject(int32_t nodeGroup, int32_t index) const;
    MapObject* GetOuterQueueObject(int32_t nodeGroup, int32_t outerLocation, int32_t index) const;
    std::vector<MapObject*> GetStayObjects(int32_t nodeGroup, bool onlyArrived) const;
    MapObject* GetStayObject(int32_t nodeGroup, bool onlyArrived) const;
    MapObject* GetStayObject(int32_t nodeGroup, int32_t nodeId, bool onlyArrived) const;

    bool CheckBlindArea(float x, float y) const;  // whether it hides somebody who stands there

    std::vector<std::vector<std::array<int32_t, 4>>> queuePositions_;  // by group and place: x, y, height, facing
    std::vector<std::array<int32_t, 3>> outerQueueLocations_;          // the cells along its sides: xi, yi, facing

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    const std::vector<std::vector<VfMapChip*>>& Mapchips() const { return mapchips_; }
    library::Location LeftTop() const { return {xi_ - 1, yi_ - 1}; }  // whatever its size
    int32_t GetHeight() const { return 0; }
    bool CheckEnable() const { return !IsConstructing(); }
    void RenderSeb2(library::Graphics& g, int32_t h, library::Seb& seb, int32_t frame, DepthLayer depthLayer,
                    float depthOffset, library::Point offset) const;
    void RenderSeb2(library::Graphics& g, int32_t x, int32_t y, int32_t h, library::Seb& seb, int32_t frame,
                    DepthLayer depthLayer) const;
    library::PointF GetRotateVector(library::PointF vec) const;  // see GetRotatePoint
    int32_t GetModelId() const { return ModelId(); }
    // From the model's picture to that of a mirrored building.
    library::PointF GetRotatePoint(library::PointF pos) const;
    int32_t GetQueueArrivedNum(std::optional<int32_t> nodeGroup, bool includingStay, bool searchTask,
                               bool includingRequestedSeats) const;
    int32_t GetQueueArrivedNum(bool includingStay, bool searchTask, bool includingRequestedSeats) const {
        return GetQueueArrivedNum(std::nullopt, includingStay, searchTask, includingRequestedSeats);
    }
    int32_t GetOuterQueueNum(int32_t nodeGroup, int32_t outerLocation) const;

protected:
    virtual void OnUpdate() {}
    virtual void OnBuildEnd() {}
    virtual void OnReplaceBegin(int32_t /*xi*/, int32_t /*yi*/, int32_t /*frame*/) {}
    virtual void OnReplaceEnd() {}
    virtual void OnDestructEnd() {}
    virtual void OnSerialize(library::OutputStream&) {}
    virtual void OnDeserialize(library::InputStream&) {}
    virtual void OnStartWorking(int32_t /*workingMode*/) {}
    virtual void OnCompleteWorking(int32_t /*workingMode*/) {}
    virtual void OnCancelWorking() {}
    // False: the object is not drawn.
    virtual bool OnRenderObject(library::Graphics&, library::Point /*pos*/, library::Seb&, int32_t /*frame*/,
                                RenderObjectData&) {
        return true;
    }

private:
    friend class MapObject;

    void AddVisitor(MapObject& mover);
    void RemoveVisitor(const MapObject& mover);
    void NoteVisitors() {  // somebody has come or gone
        visitorNum_ = UNKNOWN;
        NoteLineChange();
    }
    void NoteLineChange();  // and wakes those who wait
    template <class Test, class Mover = MapObject>
    MapObject* FindVisitor(std::optional<int32_t> nodeGroup, Test test) const {
        for (Mover* const mover : visitors_) {
            const bool is_in_group = !nodeGroup || mover->targetNodeGroup_ == *nodeGroup;
            if (is_in_group && mover->IsInWorld() && test(*mover)) return mover;
        }
        return nullptr;
    }
    template <class Test>
    int32_t CountVisitors(std::optional<int32_t> nodeGroup, bool searchTask, bool seats, Test test) const;
    template <class Test>
    std::vector<MapObject*> ListVisitors(std::optional<int32_t> nodeGroup, Test test) const;

    void SetLook(const ModelCore* core, int32_t frame);
    void Adopt(ChipObject& object, const ChipObject& original);
    WorldComponent* GetWorld() const;
    void MakeOuterQueueLocations();
    void LeaveCells();
    void ForgetFooting();
    void AdvanceWork();
    void RefreshWorld() const;
    library::Point GetAnchorPosition() const;
    bool IsFlip() const;
    WorldComponent* GetFukidashiWorld() const override { return GetWorld(); }
    bool IsFukidashiIgnored() const override;

    VfMap* map_ = nullptr;
    const ChipStructure::FrameSet* frameSet_ = nullptr;  // these three belong to core_ and frame_
    library::Size size_;
    int32_t rotation_ = -1;
    int64_t workingLastTime_ = 0;       // of the clock, in milliseconds
    std::vector<MapObject*> visitors_;  // whose target it is, in the world's order; they come and go by themselves
    mutable int32_t visitorNum_ = UNKNOWN;
    int64_t lineChanges_ = 0;  // counts whatever a visitor may decide by: who is there, seats, places and arrivals
    std::vector<int32_t> getAroundChips_tmp;
    std::vector<const VfBuilding*> getAroundChips_chk;
};

}  // namespace framework
