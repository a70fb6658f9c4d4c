// Who the player is for the service, and what the system save and each game keep of the client.
#include "library/io/log.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/online/client/velmo_base.h"
#include "library/types/jnumbers.h"

namespace library {

namespace {

constexpr int32_t CLIENT_RECORD_VERSION = 1;  // 0 had no time of the last coin log
constexpr int32_t SYSTEM_FLAG_BITS = 0xFFFF;

int32_t IdNumber(const std::string& id) { return JInteger::TryParseInt(id).value_or(-1); }

}  // namespace

std::string VelmoBase::GetUserId() const {
    const std::lock_guard lock(mutex_);
    return userId_;
}

std::string VelmoBase::GetFriendId() const {
    const std::lock_guard lock(mutex_);
    return friendId_;
}

std::string VelmoBase::GetNetUserId() const {
    const std::lock_guard lock(mutex_);
    return netUserId_;
}

void VelmoBase::SetNetUserId(const std::string& id) {
    const std::lock_guard lock(mutex_);
    netUserId_ = id;
}

int32_t VelmoBase::GetUserIdInt() const { return IdNumber(GetUserId()); }
int32_t VelmoBase::GetFriendIdInt() const { return IdNumber(GetFriendId()); }
int32_t VelmoBase::GetNetUserIdInt() const { return IdNumber(GetNetUserId()); }

int32_t VelmoBase::GetArgumentsNum() const {
    const std::lock_guard lock(mutex_);
    return static_cast<int32_t>(arguments_.size());
}

std::string VelmoBase::GetArgument(int32_t index) const {
    const std::lock_guard lock(mutex_);
    return index >= 0 && index < std::ssize(arguments_) ? At(arguments_, index) : "";
}

int32_t VelmoBase::GetArgumentInt(int32_t index) const {
    const std::string text = GetArgument(index);
    if (!text.starts_with("0x")) return JInteger::TryParseInt(text).value_or(0);
    try {
        return JInteger::ParseInt(text.substr(2), 16);
    } catch (const Error&) { return 0; }
}

// --- In the system save -------------------------------------------------------------------------------------

Bytes VelmoBase::Write() {
    if (!init_) return {};
    ByteArrayOutputStream stream;
    {
        const std::lock_guard lock(mutex_);
        StreamUtil::WriteByte(stream, CLIENT_RECORD_VERSION);
        StreamUtil::WriteString(stream, userId_);
        StreamUtil::WriteString(stream, friendId_);
        StreamUtil::WriteByte(stream, accountType_.load());
        StreamUtil::WriteInt(stream, startCount_);
        StreamUtil::WriteLong(stream, reserved_);
        StreamUtil::WriteInt(stream, flag_ & SYSTEM_FLAG_BITS);
        StreamUtil::WriteLong(stream, lastCoinTime_.load());
        for (const Counters& counters : counters_) {
            StreamUtil::WriteByte(stream, static_cast<int32_t>(counters.size()));
            for (const AccessCount& counter : counters) {
                StreamUtil::WriteString(stream, std::string_view(counter.name_));
                StreamUtil::WriteLong(stream, counter.value_);
            }
        }
    }
    connectTasks_.Serialize(stream);
    OnWrite(stream);
    return std::move(stream).ToByteArray();
}

void VelmoBase::Load(std::span<const uint8_t> data) {
    if (data.empty()) return;
    ByteArrayInputStream stream(data);
    {
        const std::lock_guard lock(mutex_);
        const int32_t version = StreamUtil::ReadByte(stream);
        userId_ = StreamUtil::ReadString(stream).value_or("");
        friendId_ = StreamUtil::ReadString(stream).value_or("");
        accountType_ = StreamUtil::ReadByte(stream);
        startCount_ = StreamUtil::ReadInt(stream);
        reserved_ = StreamUtil::ReadLong(stream);
        flag_ = StreamUtil::ReadInt(stream) & SYSTEM_FLAG_BITS;
        if (version > 0) lastCoinTime_ = StreamUtil::ReadLong(stream);
        for (Counters& counters : counters_) {
            counters.resize(static_cast<std::size_t>(StreamUtil::CheckCount(stream, StreamUtil::ReadByte(stream), 12)));
            for (AccessCount& counter : counters) {
                counter.name_ = StreamUtil::ReadString(stream).value_or("");
                counter.value_ = StreamUtil::ReadLong(stream);
            }
        }
    }
    connectTasks_.Deserialize(stream);
    OnLoad(stream);
}

// What could not be saved now goes with the next save.
void VelmoBase::TrySave() {
    try {
        Save();
    } catch (const std::exception& error) { Log::Info("Saving the client", error); }
}

// --- With a game --------------------------------------------------------------------------------------------

Bytes VelmoBase::WriteGame() {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, flag_ & ~SYSTEM_FLAG_BITS);
    OnWriteGame(stream);
    return std::move(stream).ToByteArray();
}

void VelmoBase::LoadGame(std::span<const uint8_t> data) {
    if (data.empty()) return NewGame(false);  // or it would have the coins of the game before
    if (ITapjoy* const offers = GetTapjoy()) offers->CallBalance();
    ByteArrayInputStream stream(data);
    flag_ = (StreamUtil::ReadInt(stream) & ~SYSTEM_FLAG_BITS) | (flag_ & SYSTEM_FLAG_BITS);
    OnLoadGame(stream);
    SetGameState(true);
}

void VelmoBase::NewGame(bool take) {
    if (ITapjoy* const offers = GetTapjoy()) offers->CallBalance();
    flag_ &= SYSTEM_FLAG_BITS;
    OnNewGame(take);
    SetGameState(true);
}

}  // namespace library
