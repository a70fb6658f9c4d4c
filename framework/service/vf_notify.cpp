#include "framework/service/vf_notify.h"

#include "framework/service/vf_velmo_service.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/online/random_id.h"

namespace framework {

using library::PlayerPrefs;

namespace {
constexpr std::string_view BATCH_PREFS = "_notification_batch";  // names the values that wait; it goes with them
}

std::string VfNotify::GetGiftId(int32_t index) const {
    constexpr std::size_t ID_DIGITS = 16;
    if (!PlayerPrefs::HasKey(BATCH_PREFS)) {
        PlayerPrefs::SetString(BATCH_PREFS, library::MakeRandomId(ID_DIGITS));
        PlayerPrefs::Save();
    }
    return PlayerPrefs::GetString(BATCH_PREFS) + " " + std::to_string(index);
}

void VfNotify::AddPushGift(const std::string& data, const std::string& id) {
    VfVelmoService::GetInstance().AddGifts({{Gift::Creators::Push, data, id}});
}

void VfNotify::RemoveAllValues() {
    PlayerPrefs::DeleteKey(BATCH_PREFS);
    ClearValues();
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
