// A building's model, its place, its life and its save.
#include "framework/mapobjects/vf_building.h"

#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/map_object.h"
#include "framework/ui/vf_common_control.h"
#include "framework/world/world_component.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::At;
using library::Deref;
using library::Dir;
using library::Point;
using library::Rect;
using library::StreamUtil;

namespace {

template <class Visit>
void ForEachCell(const VfBuilding& building, Visit visit) {
    for (const std::vector<VfMapChip*>& row : building.mapchips_) {
        for (VfMapChip* cell : row) visit(Deref(cell));
    }
}

// The tasks with which a mover will queue at the building name it by its model and its anchor.
std::vector<library::Task*> FindQueueTasks(const MapObject& mover, const VfBuilding& building) {
    if (!mover.task_) return {};
    std::vector<library::Task*> tasks = mover.task_->SearchAll(MapTaskController::ID_QUEUE);
    std::erase_if(tasks, [&](const library::Task* task) {
        return (*task)[0] != building.ModelId() || (*task)[1] != building.xi_ || (*task)[2] != building.yi_;
    });
    return tasks;
}

void Tell(const library::Id& event, VfBuilding& building) {
    library::CommonControl::DoEvent(event, building.ModelId(), {{"b", &building}});
}

}  // namespace

VfBuilding::~VfBuilding() = default;

void VfBuilding::Init(VfMap* map, int32_t xi, int32_t yi) {
    SetMap(map);
    xi_ = xi;
    yi_ = yi;
    name_.clear();
    mapchips_.clear();
    Values.clear();
}

// --- Its model --------------------------------------------------------------------------------------------

bool VfBuilding::SetModelId(int32_t id, int32_t frame) {
    const ModelCore* const core = id == -1 ? nullptr : &Deref(map_).GetModel(id);
    // Nothing is made anew here, so the objects and the extension keep their state.
    if (core == core_ && frame == frame_) return false;
    SetLook(core, frame);
    ForgetFooting();
    SetFukidashiObject(nullptr);
    // The look must be set by now: the extension comes from core_, and the cells for the outer
    // lines from the new size.
    extension_ = MakeExtension();
    MakeOuterQueueLocations();

    Objects.clear();
    if (const ChipStructure::FrameSet* const set = GetFrameSet()) {
        for (const ChipObject& original : set->Objects) Adopt(Objects.emplace_back(original.Clone()), original);
    }
    return true;
}

// Frame set, size and rotation are derived from the model and the frame, so they are renewed
// together with them; without a model the rotation is −1.
void VfBuilding::SetLook(const ModelCore* core, int32_t frame) {
    core_ = core;
    frame_ = frame;
    frameSet_ = core ? core->GetFrameSet(frame) : nullptr;
    size_ = core ? core->GetSize(frame) : library::Size();
    rotation_ = core ? core->GetRotation(frame) : -1;
    NoteLineChange();
}

void VfBuilding::Adopt(ChipObject& object, const ChipObject& original) {
    object.original_ = &original;
    object.building_ = this;
}

// Keeps the objects and the extension, which SetModelId would make anew.
void VfBuilding::SetFrame(int32_t frame, bool refresh) {
    if (frame == frame_) return;
    if (refresh) RefreshWorld();
    SetLook(core_, frame);
    ForEachCell(*this, [](VfMapChip& cell) { cell.RenewFooting(); });
}

void VfBuilding::ForgetFooting() {
    ForEachCell(*this, [](VfMapChip& cell) { cell.ForgetFooting(); });
}

void VfBuilding::RefreshWorld() const {
    if (WorldComponent* const world = GetWorld()) world->Refresh();
}

WorldComponent* VfBuilding::GetWorld() const { return map_ ? map_->World : nullptr; }

// Row by row, each facing the building.
void VfBuilding::MakeOuterQueueLocations() {
    outerQueueLocations_.clear();
    // A building of 2 by 1 cells with its anchor at (5,5) covers columns 4 and 5 of row 5. Its
    // line cells are (4,4) and (5,4), then (3,5) and (6,5), then (4,6) and (5,6); the corners are
    // left out.
    const Rect area = GetFootprint();
    for (int32_t x = area.X; x < area.Right(); ++x) outerQueueLocations_.push_back({x, area.Y - 1, Dir::DOWN});
    for (int32_t y = area.Y; y < area.Bottom(); ++y) {
        outerQueueLocations_.push_back({area.X - 1, y, Dir::RIGHT});
        outerQueueLocations_.push_back({area.Right(), y, Dir::LEFT});
    }
    for (int32_t x = area.X; x < area.Right(); ++x) outerQueueLocations_.push_back({x, area.Bottom(), Dir::UP});
}

// Each call makes a new one. Its Init runs before the caller stores it, so extension_ still holds
// the former one meanwhile.
std::shared_ptr<VfBuildingExtension> VfBuilding::MakeExtension() {
    if (!core_ || !core_->typeExtension_) return nullptr;
    std::shared_ptr<VfBuildingExtension> extension = core_->typeExtension_();
    extension->Init(*this);
    return extension;
}

std::string VfBuilding::ToString() const {
    return "(" + std::to_string(xi_) + "," + std::to_string(yi_) + ") [" + std::to_string(ModelId()) + "]" +
           (core_ ? core_->Name() : "");
}

int32_t VfBuilding::GetParameter(std::string_view key, int32_t defaultValue) const {
    const auto found = std::ranges::find(Values, key, &Value::first);
    return found == Values.end() ? defaultValue : found->second;
}

// New keys go to the end, so Values, and with it the save, keeps the order in which they were
// first set.
void VfBuilding::SetParameter(std::string_view key, int32_t value) {
    const auto found = std::ranges::find(Values, key, &Value::first);
    if (found == Values.end()) Values.emplace_back(key, value);
    else found->second = value;
}

// --- Its place --------------------------------------------------------------------------------------------

VfMapChip* VfBuilding::Mapchip() const {
    return mapchips_.empty() || mapchips_.back().empty() ? nullptr : mapchips_.back().back();
}

// The mean of the middles of its cells. It must have cells, as their number is the divisor.
Point VfBuilding::GetCenter() const {
    Point sum;
    int32_t cells = 0;
    ForEachCell(*this, [&](const VfMapChip& cell) {
        sum = sum + cell.GetCenter();
        ++cells;
    });
    return sum / cells;
}

Rect VfBuilding::GetAroundRect(int32_t range) const {
    return Deref(map_).GetAroundRect(Deref(core_).ChipModel(), frame_, xi_, yi_, range);
}

const std::vector<int32_t>& VfBuilding::GetAroundChips(int32_t range) {
    const Rect area = GetAroundRect(range);
    getAroundChips_tmp.assign(ModelCore::Data(map_->FolderName()).size(), 0);
    getAroundChips_chk.clear();
    map_->ForEachCell(area, [&](const VfMapChip& cell) {
        const int32_t column = cell.Xi() - area.X, row = cell.Yi() - area.Y;
        // A cell is passed over here only if its row and its column both lie inside the band. With
        // range 2 and an area of 7 by 7, those from 2 to 4 do (1 < 2 and 4 < 5), so the middle 3
        // by 3 cells drop out and a band two cells wide is left.
        const bool inner =
            range / 2 < row && row < area.Height - range && range / 2 < column && column < area.Width - range;
        if (inner || cell.IsConstructing() || !cell.Core()) return;
        if (const VfBuilding* const building = cell.Building()) {
            // A building that reaches into the band with several cells counts once; cells without
            // a building count one by one.
            if (std::ranges::count(getAroundChips_chk, building) > 0) return;
            getAroundChips_chk.push_back(building);
        }
        ++At(getAroundChips_tmp, cell.ModelId());
    });
    return getAroundChips_tmp;
}

void VfBuilding::UpdateNeighborCost() {
    const Rect area = GetFootprint();
    Deref(map_).ForEachCell({area.X - 1, area.Y - 1, area.Width + 2, area.Height + 2},
                            [](VfMapChip& cell) { cell.UpdateNeighborCost(); });
}

void VfBuilding::InfluenceAround(int32_t range) {
    ForEachCell(*this, [range](VfMapChip& cell) { cell.InfluenceAround(range); });
}

// --- Its life ---------------------------------------------------------------------------------------------

void VfBuilding::BuildEnd() {
    OnBuildEnd();
    Tell(VfCommonControl::EVT_BUILD_FINISH, *this);
    ForEachCell(*this, [](VfMapChip& cell) { cell.BuildEnd(false); });
    if (!Deref(map_).IsLoaded) return;
    UpdateNeighborCost();
    UpdateAroundInfluence();
}

// The order matters: the queue is cleared and tasks are changed while the old anchor still stands,
// and the new cells are collected only after SetModelId has set the size for the new frame.
void VfBuilding::Replace(int32_t xi, int32_t yi, int32_t frame) {
    OnReplaceBegin(xi, yi, frame);
    ClearQueue();
    if (const WorldComponent* const world = GetWorld()) {
        for (const MapObject* mover : world->GetObjects<MapObject>()) {
            // FindQueueTasks compares with xi_ and yi_, so this must come before they change.
            // Movers who mean to come later are thus led to the new place.
            for (library::Task* task : FindQueueTasks(*mover, *this)) (*task)[1] = xi, (*task)[2] = yi;
        }
    }
    LeaveCells();
    xi_ = xi;
    yi_ = yi;
    // mapchips_ still lists the old cells here, so it is their footing that is forgotten.
    SetModelId(ModelId(), frame);
    // SetModelId returns early when the frame stays the same, and the lines would then lie around
    // the old place.
    MakeOuterQueueLocations();
    queuePositions_.clear();

    const Rect area = GetFootprint();
    mapchips_.clear();
    for (int32_t y = area.Y; y < area.Bottom(); ++y) {
        std::vector<VfMapChip*>& row = mapchips_.emplace_back();
        for (int32_t x = area.X; x < area.Right(); ++x) row.push_back(map_->GetMapchip(x, y));
    }
    ForEachCell(*this, [this](VfMapChip& cell) { cell.SetBuilding(this); });
    PlaceFukidashi();
    OnReplaceEnd();
}

void VfBuilding::DestructEnd() {
    const auto keep = weak_from_this().lock();  // the hook takes it off the map's list
    OnDestructEnd();
    if (const WorldComponent* const world = GetWorld()) {
        for (MapObject* mover : world->GetObjects<MapObject>()) {
            // Unlike in Replace there is no new place to lead them to, so a mover with even one
            // such task has its whole task_ cleared. A task that was found also shows that task_
            // is not null.
            if (FindQueueTasks(*mover, *this).empty()) continue;
            mover->ClearQueue();
            mover->task_->Clear();
        }
    }
    Tell(VfCommonControl::EVT_BUILD_DESTRUCT, *this);
    SetFukidashiObject(nullptr);
    IsDisposed = true;
    LeaveCells();
}

// It still knows them afterwards.
void VfBuilding::LeaveCells() {
    ForEachCell(*this, [this](VfMapChip& cell) {
        // A cell that another building has taken since keeps that one.
        if (cell.Building() == this) cell.SetBuilding(nullptr);
    });
    Deref(map_).RemoveDoors(this);
}

void VfBuilding::ClearQueue() {
    if (!GetWorld()) return;
    // GetQueueObjects returns a list of its own, so movers may drop out of visitors_ while this
    // goes through it; true takes in those who stay.
    for (MapObject* mover : GetQueueObjects(true)) {
        if (mover->task_) mover->task_->Clear();
        mover->ClearQueue();
    }
}

// --- Its save ---------------------------------------------------------------------------------------------

void VfBuilding::Serialize(library::OutputStream& stream) {
    // The fields carry no marks, so Deserialize must read them in this very order and with the
    // same widths.
    for (const int32_t number : {ModelId(), xi_, yi_, frame_}) StreamUtil::WriteShort(stream, number);
    StreamUtil::WriteString(stream, name_);
    StreamUtil::WriteBoolean(stream, IsDisposed);
    StreamUtil::WriteInt(stream, WorkingMode);
    StreamUtil::WriteLong(stream, WorkingTime);
    StreamUtil::WriteLong(stream, WorkingTimeMax);
    StreamUtil::WriteBoolean(stream, WorkingRealTime);
    StreamUtil::WriteLong(stream, workingLastTime_);
    StreamUtil::WriteShort(stream, static_cast<int32_t>(Objects.size()));
    for (const ChipObject& object : Objects) object.Serialize(stream);
    StreamUtil::WriteShort(stream, static_cast<int32_t>(Values.size()));
    for (const auto& [key, value] : Values) {
        StreamUtil::WriteString(stream, key);
        StreamUtil::WriteInt(stream, value);
    }
    StreamUtil::WriteObject(stream, extension_);
    OnSerialize(stream);
}

// The map must be set before, as SetModelId looks the model up in it. The cells are not part of
// the data.
void VfBuilding::Deserialize(library::InputStream& stream) {
    const int32_t id = StreamUtil::ReadShort(stream);
    for (int32_t* number : {&xi_, &yi_, &frame_}) *number = StreamUtil::ReadShort(stream);
    SetModelId(id, frame_);
    name_ = StreamUtil::ReadString(stream).value_or("");
    IsDisposed = StreamUtil::ReadBoolean(stream);
    WorkingMode = StreamUtil::ReadInt(stream);
    // A saved work must have been registered with RegistWork before loading; −1 means no work and
    // passes.
    if (IsWorking() && !GetWorkingData(WorkingMode)) throw library::FormatError(ToString() + " does an unknown work");
    WorkingTime = StreamUtil::ReadLong(stream);
    WorkingTimeMax = StreamUtil::ReadLong(stream);
    WorkingRealTime = StreamUtil::ReadBoolean(stream);
    workingLastTime_ = StreamUtil::ReadLong(stream);

    Objects.clear();
    for (int32_t index = 0, count = StreamUtil::CheckCount(stream, StreamUtil::ReadShort(stream), 8); index < count;
         ++index) {
        // The index pairs each saved object with its original, so both lists must have the same
        // order. It is adopted before it reads, so that it knows its original and its building by
        // then.
        Adopt(Objects.emplace_back(), At(Deref(GetFrameSet()).Objects, index));
        Objects.back().Deserialize(stream);
    }
    Values.clear();
    for (int32_t count = StreamUtil::CheckCount(stream, StreamUtil::ReadShort(stream), 8); count > 0; --count) {
        // Read in a statement of its own, since C++ does not fix the order in which a call's
        // arguments are evaluated.
        const std::string key = StreamUtil::ReadString(stream).value_or("");
        SetParameter(key, StreamUtil::ReadInt(stream));
    }
    // Made after Values are read, so its Init already finds the saved numbers; without saved data
    // it stays as Init left it.
    extension_ = MakeExtension();
    if (StreamUtil::ReadBoolean(stream)) {
        if (!extension_) throw library::FormatError(ToString() + " was saved with an extension that it does not have");
        extension_->Deserialize(stream);
    }
    OnDeserialize(stream);
}

}  // namespace framework
