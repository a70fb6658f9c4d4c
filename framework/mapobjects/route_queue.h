// The open list of the route search: nodes by rising Hcost. Among equals a new node comes last, and one that was
// moved comes first; routes depend on that order.
//
// Nearly all estimates lie just above the head's, so one page of 4096 values is kept as a list for each value, and
// pushing and popping take constant time. The others wait in a heap until their page comes.
#pragma once

#include <array>
#include <bit>
#include <span>
#include <vector>

#include "framework/mapobjects/route_node.h"

namespace framework {

class RouteQueue {
public:
    void Clear();

    // All nodes that were pushed since then, some more than once.
    template <class Visit>
    void ForEachPushed(Visit visit) const {
        for (const Entry& entry : std::span(entries_).first(tickets_)) visit(*entry.node);
    }

    // Adds the node, or moves it to the place of its new Hcost.
    void Push(RouteNode& node) {
        const bool moved = node.IsQueue();
        const int32_t hcost = node.Hcost, ticket = tickets_++;
        if (ticket == room_) Grow();
        node.Flag |= RouteNode::FLAG_QUEUE;
        node.Ticket = ticket;
        entries_[ticket] = {&node, NONE};
        if (hcost >> PAGE_BITS == page_) {
            Link(hcost, ticket, moved);
        } else {
            PushFar(hcost, moved ? -ticket : ticket);
        }
    }

    // Null when it is empty.
    RouteNode* Pop() {
        for (;;) {
            const bool near = usedWords_ != 0 && !farBelow_;
            const int32_t ticket = near ? Unlink() : PopFar();
            if (ticket == NONE) return nullptr;
            RouteNode* node = entries_[ticket].node;
            if (node->Ticket != ticket) continue;  // the place that it was moved from
            node->Flag &= ~RouteNode::FLAG_QUEUE;
            return node;
        }
    }

private:
    static constexpr int32_t NONE = -1;
    static constexpr int32_t PAGE_BITS = 12;
    static constexpr int32_t PAGE_SIZE = 1 << PAGE_BITS;

    struct Entry {
        RouteNode* node;
        int32_t next;
    };
    struct List {
        int32_t first, last;
    };

    void Link(int32_t hcost, int32_t ticket, bool front) {
        const int32_t slot = hcost & (PAGE_SIZE - 1);
        List& list = lists_[slot];
        uint64_t& word = used_[slot >> 6];
        const uint64_t bit = uint64_t{1} << (slot & 63);
        if (!(word & bit)) {
            word |= bit;
            usedWords_ |= uint64_t{1} << (slot >> 6);
            list = {ticket, ticket};
        } else if (front) {
            entries_[ticket].next = list.first;
            list.first = ticket;
        } else {
            entries_[list.last].next = ticket;
            list.last = ticket;
        }
    }

    int32_t Unlink() {
        const int32_t index = std::countr_zero(usedWords_);
        uint64_t& word = used_[index];
        List& list = lists_[index << 6 | std::countr_zero(word)];
        const int32_t ticket = list.first;
        list.first = entries_[ticket].next;
        if (list.first == NONE) {
            word &= word - 1;
            if (word == 0) usedWords_ &= usedWords_ - 1;
        }
        return ticket;
    }

    void Grow();
    void PushFar(int32_t hcost, int32_t order);
    int32_t PopFar();

    std::vector<Entry> entries_;  // by ticket
    int32_t tickets_ = 0, room_ = 0;
    int32_t page_ = 0;
    std::array<List, PAGE_SIZE> lists_;
    std::array<uint64_t, PAGE_SIZE / 64> used_{};  // a bit for each list that has entries
    uint64_t usedWords_ = 0;                       // and one for each of those words
    std::vector<int64_t> far_;                     // Hcost and order in one number
    std::ptrdiff_t heaped_ = 0;                    // so many of them are a heap; most searches end before they need it
    bool farBelow_ = false;                        // its least lies before the page
};

}  // namespace framework
