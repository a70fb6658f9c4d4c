// For objects that come and go in every tick: the room of one that went is kept for the next of its class, which spares
// the heap.
//
//     const std::shared_ptr<Task> task = MakePooled<Task>(id);
#pragma once

#include <memory>
#include <new>
#include <utility>

#include "library/types/scope_exit.h"

namespace library {

// In a debug build none is kept, so that the sanitizers see who uses an object that is gone.
#ifdef NDEBUG
inline constexpr bool KEEPS_ROOMS = true;
#else
inline constexpr bool KEEPS_ROOMS = false;
#endif

// The allocator behind it. Each thread has rooms of its own.
template <class T, bool keeps = KEEPS_ROOMS>
class Pool {
public:
    using value_type = T;
    template <class Other>
    struct rebind {
        using other = Pool<Other, keeps>;
    };

    Pool() = default;
    template <class Other>
    Pool(const Pool<Other, keeps>& /*other*/) {}
    friend bool operator==(const Pool& /*a*/, const Pool& /*b*/) { return true; }

    T* allocate(std::size_t count) {
        if (!keeps || count != 1 || !first_) return std::allocator<T>().allocate(count);
        return reinterpret_cast<T*>(std::exchange(first_, first_->next));
    }
    void deallocate(T* memory, std::size_t count) {
        if (!keeps || count != 1) return std::allocator<T>().deallocate(memory, count);
        static_assert(sizeof(T) >= sizeof(Room) && alignof(T) >= alignof(Room));
        if (!first_) FreeAtThreadEnd();
        first_ = new (memory) Room{first_};
    }

private:
    struct Room {
        Room* next;
    };

    static void FreeAtThreadEnd() {
        static thread_local const ScopeExit end([] {
            while (first_) {
                Room* const room = std::exchange(first_, first_->next);
                std::allocator<T>().deallocate(reinterpret_cast<T*>(room), 1);
            }
        });
    }

    static inline constinit thread_local Room* first_ = nullptr;
};

template <class T, class... Arguments>
std::shared_ptr<T> MakePooled(Arguments&&... arguments) {
    return std::allocate_shared<T>(Pool<T>(), std::forward<Arguments>(arguments)...);
}

}  // namespace library
