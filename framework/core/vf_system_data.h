// What all games have in common: settings, scores, and what the online service keeps on the device.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/bytes.h"
#include "library/types/x_int.h"

namespace framework {

class VfSystemData {
public:
    static constexpr int32_t SYSBIN_VELMO_SERVICE = 0;
    static constexpr int32_t SYSBIN_END = 1;

    library::XInt Version;     // of the newest program that has written it
    library::XInt RegistWait;  // starts until the server is told of one

    std::vector<library::Bytes>& sysBins() { return sysBins_; }

private:
    std::vector<library::Bytes> sysBins_{SYSBIN_END};
};

}  // namespace framework
