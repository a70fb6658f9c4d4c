// A line on the map with a zone around it. The map hears of every mover that is in the zone.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "library/types/geometry/point.h"

namespace framework {

class VfBuilding;
class VfMap;

class Door : public std::enable_shared_from_this<Door> {
public:
    explicit Door(VfMap& map) : map_(&map) {}

    void SetLine(const library::PointF& p1, const library::PointF& p2, float range);

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);  // the building follows when the whole save is read

    VfMap* map_;
    int64_t id_ = 0;
    library::PointF p1_, p2_;
    std::string arg_;  // for whoever made the door
    std::weak_ptr<VfBuilding> build_;
    float range_ = 0;         // how far the zone reaches to each side of the line
    library::PointF center_;  // of a circle that holds all who are near
    float radius_ = 0;
    std::array<library::PointF, 4> area_;  // the zone
    bool IsDispose = false;                // it was taken off the map
};

}  // namespace framework
