/*
 * Turns what notifications bring into gifts and keeps the bonuses a game has had in that game's
 * save. Gift ids are built from the batch id under BATCH_PREFS, so they must be fetched before
 * RemoveAllValues deletes that key.
 */
#include "framework/service/vf_notify.h"

#include "framework/service/ledger.h"
#include "framework/service/vf_velmo_service.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace framework {

namespace {
constexpr std::string_view BATCH_PREFS = "_notification_batch";
}

// The index keeps gifts of one batch apart: index 2 adds " 2" to the batch id. AddGifts skips an
// id that the ledger knows, so the same index must go with the same gift when a batch is handled
// again.
std::string VfNotify::GetGiftId(int32_t index) const {
    return Ledger::GetBatchId(BATCH_PREFS) + " " + std::to_string(index);
}

void VfNotify::AddPushGift(const std::string& data, const std::string& id) {
    VfVelmoService::GetInstance().AddGifts({{Gift::Creators::Push, data, id}});
}

void VfNotify::RemoveAllValues() {
    library::PlayerPrefs::DeleteKey(BATCH_PREFS);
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
