#include "framework/service/vf_notify.h"

#include "framework/service/vf_velmo_service.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace framework {

void VfNotify::AddPushGift(const std::string& data) {
    VfVelmoService::GetInstance().AddGift(Gift::Creators::Push, data);
}

void VfNotify::LoadGame(std::span<const uint8_t> data) {
    library::ByteArrayInputStream stream(data);
    notifyBonus_ = library::StreamUtil::ReadArray<std::vector<std::string>>(stream, 4);
}

library::Bytes VfNotify::WriteGame() {
    library::ByteArrayOutputStream stream;
    library::StreamUtil::WriteArray(stream, notifyBonus_, 4);
    return std::move(stream).ToByteArray();
}

}  // namespace framework
