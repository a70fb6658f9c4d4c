#pragma once

#include <memory>

namespace framework {

class MapObject;

// The developer's switches.
class Debug {
public:
    Debug() = delete;

    static inline bool Script = false;  // formulas and scripts log each of their steps
    static inline bool Route = false;   // with Config::PRINT, a search for a route logs a picture of what it has seen
    static inline std::weak_ptr<MapObject> DebugObject;  // while it searches, Route is on
};

}  // namespace framework
