/*
 * Keeps the far part of the open list as 64-bit keys in one vector. PushFar only appends, and
 * PopFar first brings the newcomers into the heap. While farBelow_ is set, it hands out keys from
 * under the current page one by one; otherwise it moves on to the next page, links all of its
 * entries and unlinks the first.
 */
#include "framework/mapobjects/route_queue.h"

#include <algorithm>
#include <cstdlib>
#include <functional>

namespace framework {

namespace {

// A number of the heap sorts by its Hcost first, then by its order: the ticket, negated for a node that was moved.
constexpr int64_t ORDER_BIAS = int64_t{1} << 31;
int64_t MakeKey(int32_t hcost, int32_t order) { return (int64_t{hcost} << 32) + ORDER_BIAS + order; }
int32_t HcostOf(int64_t key) { return static_cast<int32_t>(key >> 32); }
// An order of −3 is stored as 2^31 − 3; without the bias it is −3 again, thus ticket 3.
int32_t TicketOf(int64_t key) { return static_cast<int32_t>(std::abs((key & 0xFFFFFFFF) - ORDER_BIAS)); }

}  // namespace

void RouteQueue::Clear() {
    tickets_ = 0;
    far_.clear();
    heaped_ = 0;
    used_.fill(0);
    usedWords_ = 0;
    page_ = 0;
    farBelow_ = false;
}

void RouteQueue::Grow() {
    room_ = std::max(2 * room_, 256);
    entries_.resize(room_);
}

void RouteQueue::PushFar(int32_t hcost, int32_t order) {
    far_.push_back(MakeKey(hcost, order));
    if (hcost >> PAGE_BITS < page_) farBelow_ = true;
}

int32_t RouteQueue::PopFar() {
    if (far_.empty()) return NONE;
    while (heaped_ < std::ssize(far_)) std::push_heap(far_.begin(), far_.begin() + ++heaped_, std::greater());
    const auto pop = [this] {
        std::ranges::pop_heap(far_, std::greater());
        --heaped_;
        const int64_t key = far_.back();
        far_.pop_back();
        return key;
    };
    const auto next_page = [this] { return HcostOf(far_.front()) >> PAGE_BITS; };
    if (farBelow_) {
        // These bypass the page, which stays where it is.
        const int32_t ticket = TicketOf(pop());
        farBelow_ = !far_.empty() && next_page() < page_;
        return ticket;
    }
    page_ = next_page();
    while (!far_.empty() && next_page() == page_) {
        const int64_t key = pop();
        Link(HcostOf(key), TicketOf(key), false);
    }
    return Unlink();
}

}  // namespace framework
