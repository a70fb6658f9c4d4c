// How far a worker has come, for a screen to show.
#pragma once

#include <atomic>
#include <cstdint>

namespace library {

class Progress {
public:
    int32_t Value() const { return value_; }
    void SetValue(int32_t value) { value_ = value; }

private:
    std::atomic<int32_t> value_ = 0;
};

}  // namespace library
