#pragma once

namespace framework {

// The developer's switches.
class Debug {
public:
    Debug() = delete;

    static inline bool Script = false;  // formulas and scripts log each of their steps
};

}  // namespace framework
