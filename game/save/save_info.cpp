/*
 * Packs the summary of a save slot into bytes and reads it back. ToBytes and Load have to keep the
 * same order of date, name and money, and the slot number is not among the bytes but comes from
 * the caller.
 */
#include "game/save/save_info.h"

#include <utility>

#include "game/save/s.h"
#include "game/state/game_calender.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::StreamUtil;

SaveInfo SaveInfo::Of(int32_t slot, const GameCalender& date, std::string name, int64_t money) {
    // Year 3, month 4, week 2 becomes 3040002, which Year(), Month() and Week() take apart again.
    // That needs a month below 100.
    return {slot, date.Year() * YEAR + date.Month() * MONTH + date.Week(), std::move(name), money};
}

SaveInfo SaveInfo::OfCurrentPlay(int32_t slot) { return Of(slot, HotelTime::Calender(), S::strName, S::Money); }

std::optional<SaveInfo> SaveInfo::Load(int32_t slot) {
    const library::Bytes& stored = S::System::binSaveInfo(slot).Value();
    if (stored.empty()) return std::nullopt;
    library::ByteArrayInputStream stream(stored);
    SaveInfo info;
    info.id_ = slot;
    info.date_ = StreamUtil::ReadLong(stream);
    info.name_ = StreamUtil::ReadString(stream).value_or("");
    info.money_ = StreamUtil::ReadLong(stream);
    return info;
}

library::Bytes SaveInfo::ToBytes() const {
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteLong(stream, date_);
    StreamUtil::WriteString(stream, name_);
    StreamUtil::WriteLong(stream, money_);
    return std::move(stream).ToByteArray();
}

}  // namespace game
