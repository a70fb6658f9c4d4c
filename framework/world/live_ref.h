// A link to a building or an object of the world that may be kept for any time: it owns nothing, and reads as null
// from the moment its target is disposed. It is used like a plain pointer.
#pragma once

#include <memory>

#include "library/types/errors.h"

namespace framework {

template <class T>
class LiveRef {
public:
    LiveRef() = default;
    LiveRef(std::nullptr_t) {}
    LiveRef(T* target) : target_(target) {  // a shared_ptr must own it
        if (target) life_ = target->weak_from_this();
    }

    T* get() const { return life_.expired() || target_->IsDisposed ? nullptr : target_; }
    operator T*() const { return get(); }
    T* operator->() const { return &**this; }
    T& operator*() const { return library::Deref(get()); }

private:
    T* target_ = nullptr;
    std::weak_ptr<const void> life_;
};

}  // namespace framework
