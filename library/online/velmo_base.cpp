/*
 * Stands in for a game service by keeping state only: Init stores the saved bytes, and Start,
 * which requires Init, marks the start as complete.
 */
#include "library/online/velmo_base.h"

#include <utility>

#include "library/types/errors.h"

namespace library {

void VelmoBase::Init(int32_t /*ver*/, const std::string& /*devHost*/, const std::string& /*pubHost*/, Bytes data,
                     int32_t /*networkLevel*/) {
    // Tests and sets the flag in one step, so a second call leaves the first data in place.
    if (std::exchange(init_, true)) return;
    data_ = std::move(data);
}

void VelmoBase::Start() {
    if (!init_) throw StateError("VelmoServiceが初期化されていません");
    start_ = true;
}

void VelmoBase::SpOut(Progress& /*progress*/, std::span<const uint8_t> /*data*/, const std::string& /*name*/,
                      const std::string& /*information*/, const std::exception_ptr& /*error*/) {
    // Throws instead of returning, so that the caller cannot take the saves for sent.
    throw IoError("there is no support service");
}

Bytes VelmoBase::SpIn(Progress& /*progress*/, const std::string& /*code*/) { return {}; }

}  // namespace library
