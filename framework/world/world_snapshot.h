// For WorldComponent alone.
#pragma once

#include <algorithm>

#include "framework/world/world_component.h"

namespace framework {

// One of the world's lists as it was when a pass began. It borrows the world's buffer, so a pass takes no memory.
class WorldComponent::Snapshot {
public:
    // Of those who have come since the world's order stood at `since`.
    Snapshot(WorldComponent& world, const List& list, int64_t since = 0)
        : world_(world), list_(std::move(world.buffer_)) {
        const auto came_before = [since](const WorldObject* obj) { return obj->WorldOrder() < since; };
        list_.assign(since == 0 ? list.begin() : std::find_if(list.rbegin(), list.rend(), came_before).base(),
                     list.end());
    }
    // Of the world's objects, without those that sleep beyond the present tick. Nobody could foretell which, so there is
    // no branch for it.
    void LeaveOutSleepers() {
        auto end = list_.begin();
        auto wakes_at = world_.wakeTimes_.end() - std::ssize(list_);
        for (WorldObject* const obj : list_) {
            *end = obj;
            end += *wakes_at++ <= world_.ticks_;
        }
        list_.erase(end, list_.end());
    }
    ~Snapshot() { world_.buffer_ = std::move(list_); }
    Snapshot(const Snapshot&) = delete;
    Snapshot& operator=(const Snapshot&) = delete;

    // Of those who take part in the pass. Who is disposed before his turn misses it.
    template <class Action>
    void ForEach(WorldObject::Flags pass, Action action) const {
        for (WorldObject* const obj : list_) {
            if (obj->Check(pass) && !obj->IsDisposed) action(*obj);
        }
    }

private:
    WorldComponent& world_;
    List list_;
};

}  // namespace framework
