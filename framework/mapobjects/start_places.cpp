/*
 * Threads the movers of each place on a doubly linked chain, so that leaving one needs no search.
 */
#include "framework/mapobjects/start_places.h"

#include "framework/mapobjects/map_object.h"

namespace framework {

void StartPlaces::Move(MapObject& mover, int32_t from, int32_t to) {
    Link& link = mover.startLink_;
    // This must be the place of its last move.
    if (from != NOWHERE) {
        (link.previous ? link.previous->startLink_.next : first_[from]) = link.next;
        if (link.next) link.next->startLink_.previous = link.previous;
    }
    link = {};
    if (to == NOWHERE) return;
    link.next = std::exchange(first_[to], &mover);
    if (link.next) link.next->startLink_.previous = &mover;
}

}  // namespace framework
