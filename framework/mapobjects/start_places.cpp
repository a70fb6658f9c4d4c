#include "framework/mapobjects/start_places.h"

namespace framework {

void StartPlaces::Move(MapObject& mover, int32_t from, int32_t to) {
    if (from != NOWHERE) std::erase(movers_[from], &mover);
    if (to != NOWHERE) movers_[to].push_back(&mover);
}

}  // namespace framework
