/*
 * Adds to a save what a game needs beside its slots: the zone and offset of its clock, the system
 * blocks and the state of the scripts. Reading it sets the clock and the scripts of the whole
 * program, not just this object.
 */
#include "framework/core/save/vf_save_data.h"

#include "framework/script/script_engine.h"
#include "library/io/streams/stream_util.h"
#include "library/io/system/time_util.h"
#include "library/types/jtime_zone.h"

namespace framework {

using library::JTimeZone;
using library::StreamUtil;
using library::TimeUtil;

// The slots are copied here, so one added later is missing from a save that already exists.
VfSaveData::VfSaveData() : SaveDataBase(slots_, SYSBIN_END), timezone_(JTimeZone::GetDefault().GetID()) {}

// A game must load also on a device that does not know its zone.
void VfSaveData::SetTimeZone(const std::string& id) {
    // The id is kept even if the device does not know it, so the next save writes it back
    // unchanged.
    timezone_ = id;
    TimeUtil::SetTimeZone(JTimeZone::GetTimeZone(id).value_or(JTimeZone::GetDefault()));
}

void VfSaveData::OnInnerSerialize(library::OutputStream& stream) {
    StreamUtil::WriteInt(stream, 0);
    StreamUtil::WriteInt(stream, 0);
    StreamUtil::WriteString(stream, timezone_);
    StreamUtil::WriteLong(stream, TimeUtil::TimeOffset());
    // SerializeRest has already written these blocks once. The second list has its own place in
    // the record, and the reader must take it before the scripts.
    WriteSysBins(stream);
    ScriptEngine::Serialize(stream);
}

void VfSaveData::OnInnerDeserialize(library::InputStream& stream) {
    // Both numbers are ignored, but they must be read to reach the zone.
    StreamUtil::ReadInt(stream);
    StreamUtil::ReadInt(stream);
    SetTimeZone(StreamUtil::ReadString(stream).value_or(""));
    TimeUtil::SetTimeOffset(StreamUtil::ReadLong(stream));
    ReadSysBins(stream);
    ScriptEngine::Deserialize(stream);
}

}  // namespace framework
