// What the last search of a map found out about one cell.
#pragma once

#include <cstdint>
#include <limits>

namespace framework {

struct RouteNode {
    static constexpr int32_t UNREACHED = std::numeric_limits<int32_t>::max();

    static constexpr int16_t FLAG_FIX = 1;    // reached
    static constexpr int16_t FLAG_QUEUE = 2;  // on the open list
    static constexpr int16_t FLAG_GOAL = 4;
    static constexpr int16_t FLAG_GOAL_GROUP = 8;    // under the building of a goal
    static constexpr int16_t FLAG_PRIORITY = 16;     // under such a building that walkers like to be in
    static constexpr int16_t FLAG_START_GROUP = 32;  // under the building of the start

    RouteNode(int32_t xi, int32_t yi) : Xi(static_cast<int16_t>(xi)), Yi(static_cast<int16_t>(yi)) {}

    bool IsFix() const { return Flag & FLAG_FIX; }
    bool IsQueue() const { return Flag & FLAG_QUEUE; }
    bool IsGoal() const { return Flag & FLAG_GOAL; }
    bool IsGoalGroup() const { return Flag & FLAG_GOAL_GROUP; }
    bool IsPriority() const { return Flag & FLAG_PRIORITY; }
    bool IsStartGroup() const { return Flag & FLAG_START_GROUP; }
    RouteNode Clone() const { return *this; }

    int32_t Cost = UNREACHED;   // of the way here; after a flood, its level
    int32_t Hcost = UNREACHED;  // with the estimate of the rest
    int16_t Xi, Yi;
    int16_t Dist = 0;  // steps
    int16_t Flag = 0;  // no byte, since a write to one makes the compiler read everything else again
    RouteNode* From = nullptr;
    int32_t Ticket = 0;  // its latest entry on the open list
    int16_t Dir = -1;    // of the step that led here; at the start the preferred one, or −1
};

}  // namespace framework
