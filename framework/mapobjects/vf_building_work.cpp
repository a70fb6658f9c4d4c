// A building's tick, and the work that runs in it.
#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "library/io/system/time_util.h"

namespace framework {

using library::Deref;
using WorkingData = VfBuilding::WorkingData;

namespace {

constexpr auto BUILD = static_cast<int32_t>(VfBuilding::WorkingModes::Build);
constexpr auto UPGRADE = static_cast<int32_t>(VfBuilding::WorkingModes::Upgrade);

// By id.
std::vector<std::optional<WorkingData>>& GetModes() {
    // Built at the first call, so Build and Upgrade are known before any RegistWork, whichever
    // code asks first.
    static std::vector<std::optional<WorkingData>> modes = [] {
        std::vector<std::optional<WorkingData>> own(UPGRADE + 1);
        own[BUILD] = {BUILD, true, true};
        own[UPGRADE] = {UPGRADE, true, true};
        return own;
    }();
    return modes;
}

WorkingData GetMode(int32_t id) {
    // This returns a copy, with defaults for -1 or an unused id, so it stays valid if the list
    // grows later.
    const WorkingData* const data = VfBuilding::GetWorkingData(id);
    return data ? *data : WorkingData();
}

}  // namespace

void VfBuilding::RegistWork(int32_t id, bool refresh, bool keepOut) {
    // Ids skipped by the growth stay empty and count as unregistered. An id that is already in use
    // is overwritten.
    if (id >= std::ssize(GetModes())) GetModes().resize(static_cast<std::size_t>(id) + 1);
    library::At(GetModes(), id) = {id, refresh, keepOut};
}

int32_t VfBuilding::RegistWork(bool refresh, bool keepOut) {
    // The search goes down from Build while the id below is free, and so ends just above the
    // highest one in use. If Build were 5 with 0 and 1 taken, the result would be 2.
    int32_t id = BUILD;
    while (id > 0 && !GetWorkingData(id - 1)) --id;
    if (id == BUILD) throw library::StateError("no id is left for a work mode");
    RegistWork(id, refresh, keepOut);
    return id;
}

const WorkingData* VfBuilding::GetWorkingData(int32_t id) {
    if (id == -1) return nullptr;
    const std::optional<WorkingData>& data = library::At(GetModes(), id);
    return data ? &*data : nullptr;
}

bool VfBuilding::Update() {
    // Work comes first, so the objects, the extension and OnUpdate already see a completion from
    // this tick.
    if (IsWorking()) AdvanceWork();
    ++Counter;
    for (ChipObject& object : Objects) object.Update();
    if (const auto extension = extension_) extension->Update();  // which may change the model, and so end itself
    OnUpdate();
    return false;
}

void VfBuilding::AdvanceWork() {
    int64_t step = 1;
    if (WorkingRealTime) {
        const int64_t now = library::TimeUtil::GetTimeMillis();
        // The time is taken over even while work is paused, so a pause isn't caught up on
        // afterwards.
        step = now - std::exchange(workingLastTime_, now);
    }
    if (!IsWorkingAdvance) return;
    // A clock set back gives a negative step, which is ignored. The sum stops at the maximum: 950
    // plus 100 of 1000 gives 1000.
    if (step >= 1) WorkingTime = std::min(WorkingTime + step, WorkingTimeMax);
    if (WorkingTime >= WorkingTimeMax) CompleteWorking();
}

void VfBuilding::StartWorking(int32_t mode, int64_t time, bool realtime) {
    const bool refresh = GetMode(mode).Refresh;
    WorkingTimeMax = time;
    WorkingTime = 0;
    WorkingRealTime = realtime;
    WorkingMode = mode;
    workingLastTime_ = library::TimeUtil::GetTimeMillis();
    Counter = 0;
    NoteLineChange();
    ForgetFooting();
    OnStartWorking(mode);
    Deref(map_).ClearRenderChips();
    if (refresh) RefreshWorld();
}

void VfBuilding::CompleteWorking() {
    if (!IsWorking()) return;
    const auto keep = weak_from_this().lock();  // a hook may destroy it
    VfMap& map = Deref(map_);
    // The mode is cleared before the hooks run, so that one of them can start new work, which is
    // then found in WorkingMode below.
    const int32_t mode = std::exchange(WorkingMode, -1);
    ForgetFooting();
    if (mode == BUILD) {
        BuildEnd();
        if (!map.IsUpdating) map.MapChanged(GetFootprint());
    }
    OnCompleteWorking(mode);
    if (map.IsUpdating) return;

    // Both modes matter, since the finished work may have closed the building to walkers and the
    // next may do so again.
    const WorkingData done = GetMode(mode), next = GetMode(WorkingMode);
    if (done.Refresh || next.Refresh) RefreshWorld();
    if (mode != BUILD && (done.KeepOut || next.KeepOut)) UpdateNeighborCost();
    map.ClearRenderChips();
    map.UpdateFloorHeight();
}

void VfBuilding::CancelWorking() {
    if (!IsWorking()) return;
    const auto keep = weak_from_this().lock();
    const int32_t mode = WorkingMode;
    if (mode == BUILD) {
        // The footprint is read before DestructEnd, while the building still stands.
        const library::Rect area = GetFootprint();
        DestructEnd();
        UpdateNeighborCost();  // the site was closed to walkers
        if (!map_->IsUpdating) map_->MapChanged(area);
    }
    OnCancelWorking();
    if (GetMode(mode).Refresh) RefreshWorld();
    // The mode stays set while the hooks run. If OnCancelWorking started work in another mode,
    // that work is kept.
    if (WorkingMode == mode) WorkingMode = -1;
}

}  // namespace framework
