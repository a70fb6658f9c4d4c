/*
 * Checks that an allocator keeps freed memory for the next object of the same thread. Reuse is
 * proved by comparing addresses, which are taken before the object goes.
 */
#include "library/types/pool.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

namespace library {
namespace {

struct Guest {
    std::string name = "nobody";
};

std::shared_ptr<Guest> Lodge() { return std::allocate_shared<Guest>(Pool<Guest, true>()); }

TEST(Pool, KeepsTheRoomOfOneThatWentForTheNext) {
    std::shared_ptr<Guest> first = Lodge(), second = Lodge();
    EXPECT_NE(first, second);
    // Too long for the string's internal buffer, so reusing the room without running the
    // destructor would leak it.
    first->name = "somebody with a name that takes memory of its own";
    const Guest* const room = first.get();
    first = nullptr;
    const std::shared_ptr<Guest> next = Lodge();
    EXPECT_EQ(next.get(), room);
    EXPECT_EQ(next->name, "nobody");
}

// What a thread has kept is freed when it ends, which the sanitizer watches.
TEST(Pool, ThreadsHaveRoomsOfTheirOwn) {
    std::shared_ptr<Guest> mine = Lodge(), moving = Lodge();
    const Guest *const here = mine.get(), *const there = moving.get();
    mine = nullptr;
    std::thread([&] {
        EXPECT_NE(Lodge().get(), here);
        // The last reference goes in this thread, so the room stays here although the main thread
        // made it. It is handed out before the one freed just above.
        moving = nullptr;
        EXPECT_EQ(Lodge().get(), there);
    }).join();
    EXPECT_EQ(Lodge().get(), here);
}

}  // namespace
}  // namespace library
