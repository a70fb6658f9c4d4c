/*
 * Writes the two records to a save and reads them back, field by field. The stream carries no
 * field names, so each Deserialize must read the same types in the same order as its Serialize; a
 * change to one side alone would shift all that follows.
 */
#include "game/state/reserver.h"

#include "library/io/streams/stream_util.h"

namespace game {

using library::StreamUtil;

namespace {
constexpr int32_t COUNT_BYTES = 4;  // before a list of numbers
}

// LEAST_BYTES in the header depends on this layout and has to be adjusted when a field is added or
// removed.
void Reserver::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteArray(stream, charas_, COUNT_BYTES);
    StreamUtil::WriteInt(stream, wait_);
    StreamUtil::WriteLong(stream, time_);
    StreamUtil::WriteLong(stream, skipTime_);
    StreamUtil::WriteInt(stream, questId_);
    for (const bool mark : {event_, boom_}) StreamUtil::WriteBoolean(stream, mark);
    for (const library::Location& cell : {enter_, exit_, gate_}) StreamUtil::WriteLocation(stream, cell);
    for (const bool mark : {apeearGate_, guest_, stay_, thief_}) StreamUtil::WriteBoolean(stream, mark);
    StreamUtil::WriteInt(stream, vehicleId_);
}

void Reserver::Deserialize(library::InputStream& stream) {
    // The type passed on is the optional one, unlike the plain vector of DelayEvent.
    charas_ = StreamUtil::ReadArray<decltype(charas_)>(stream, COUNT_BYTES);
    wait_ = StreamUtil::ReadInt(stream);
    time_ = StreamUtil::ReadLong(stream);
    skipTime_ = StreamUtil::ReadLong(stream);
    questId_ = StreamUtil::ReadInt(stream);
    // Pointers, because a braced list of the fields themselves would hold copies and the values
    // read would be lost.
    for (bool* const mark : {&event_, &boom_}) *mark = StreamUtil::ReadBoolean(stream);
    for (library::Location* const cell : {&enter_, &exit_, &gate_}) *cell = StreamUtil::ReadLocation(stream);
    for (bool* const mark : {&apeearGate_, &guest_, &stay_, &thief_}) *mark = StreamUtil::ReadBoolean(stream);
    vehicleId_ = StreamUtil::ReadInt(stream);
}

void DelayEvent::Serialize(library::OutputStream& stream) const {
    for (const int32_t number : {delayId_, line_, wait_, hour_, rideChara_}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteString(stream, std::string_view(args_));
    StreamUtil::WriteArray(stream, argi_, COUNT_BYTES);
}

void DelayEvent::Deserialize(library::InputStream& stream) {
    for (int32_t* const number : {&delayId_, &line_, &wait_, &hour_, &rideChara_})
        *number = StreamUtil::ReadInt(stream);
    // ReadString may yield no string; args_ cannot express that and becomes empty.
    args_ = StreamUtil::ReadString(stream).value_or("");
    argi_ = StreamUtil::ReadArray<decltype(argi_)>(stream, COUNT_BYTES);
}

}  // namespace game
