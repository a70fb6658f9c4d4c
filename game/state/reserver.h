// Two records of what is to happen later. Saves carry them; no rule makes one.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "library/types/geometry/location.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

// Visitors who are expected.
struct Reserver {
    static constexpr int32_t LEAST_BYTES = 74;  // in a save

    Reserver() = default;
    explicit Reserver(int32_t charaId) : charas_(std::vector{charaId}) {}

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    std::optional<std::vector<int32_t>> charas_;
    int32_t wait_ = 0;
    int64_t time_ = 0, skipTime_ = 0;
    int32_t questId_ = -1;  // cancelling that request cancels them too
    bool event_ = false, boom_ = false;
    library::Location enter_, exit_, gate_;
    bool apeearGate_ = false, guest_ = false, stay_ = false, thief_ = false;
    int32_t vehicleId_ = -1;
};

// An event that was put off.
struct DelayEvent {
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    int32_t delayId_ = -1;
    int32_t line_ = 0, wait_ = 0, hour_ = -1;
    int32_t rideChara_ = -1;
    std::string args_;
    std::vector<int32_t> argi_;
};

}  // namespace game
