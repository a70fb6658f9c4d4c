// For WorldComponent alone.
#pragma once

#include "framework/world/world_component.h"

namespace framework {

// One of the world's lists as it was when a pass began. It borrows the world's buffer, so a pass takes no memory.
class WorldComponent::Snapshot {
public:
    Snapshot(WorldComponent& world, const List& list) : world_(world), list_(std::move(world.buffer_)) { list_ = list; }
    ~Snapshot() { world_.buffer_ = std::move(list_); }
    Snapshot(const Snapshot&) = delete;
    Snapshot& operator=(const Snapshot&) = delete;

    // Who is disposed before his turn misses it.
    template <class Action>
    void ForEach(Action action) const {
        for (WorldObject* const obj : list_) {
            if (!obj->IsDisposed) action(*obj);
        }
    }

private:
    WorldComponent& world_;
    List list_;
};

}  // namespace framework
