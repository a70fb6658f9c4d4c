#include "library/online/velmo_base.h"

#include <utility>

#include "library/types/errors.h"

namespace library {

void VelmoBase::Init(int32_t /*ver*/, const std::string& /*devHost*/, const std::string& /*pubHost*/, Bytes data,
                     int32_t /*networkLevel*/) {
    if (std::exchange(init_, true)) return;
    data_ = std::move(data);
}

void VelmoBase::Start() {
    if (!init_) throw StateError("VelmoServiceが初期化されていません");
    start_ = true;
}

}  // namespace library
