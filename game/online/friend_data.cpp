#include "game/online/friend_data.h"

#include <algorithm>
#include <array>
#include <limits>

#include "framework/core/boot/app_plugin.h"
#include "game/online/records.h"
#include "game/online/velmo_service.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/property.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/online/service_settings.h"
#include "library/types/jnumbers.h"
#include "library/types/text/url_encoder.h"

namespace game {

using library::Bytes;
using library::InputStream;
using library::OutputStream;
using library::StreamUtil;
using library::StringUtil;
using library::VelmoBase;

namespace {

enum : std::size_t { FRISAVEB_FRIEND_HISTORY, FRISAVEB_NEW_FRIEND, FRISAVEB_END };

std::optional<Friend> FriendIn(const Bytes& reply) {
    return reply.empty() ? std::nullopt : std::optional(Friend(library::ReplyText(reply)));
}

std::string InOwnLanguage(std::string_view japanese, std::string_view other) {
    return VelmoText::LT(library::Language::Japanese() ? japanese : other);
}

}  // namespace

// --- Records ------------------------------------------------------------------------------------------------

Friend::Friend(std::string_view src) {
    const std::vector<std::string> fields = StringUtil::Split(src, "|");
    const std::string name = fields.size() > 1 ? library::URLDecoder::Decode(fields[1]) : "";
    if (!fields.empty()) friendId_ = fields.front();
    name_ = name.ends_with('\b') ? name : name + '\b';
    const std::array numbers = {&state_, &minute_, &updated_};
    for (std::size_t i = 0; i < numbers.size() && i + 2 < fields.size(); ++i) {
        *numbers[i] = library::JInteger::ParseInt(fields[i + 2]);
    }
}

void Friend::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, friendId_);
    for (const int32_t number : {state_, minute_, updated_}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteString(stream, name_);
}

void Friend::Deserialize(InputStream& stream) {
    friendId_ = StreamUtil::ReadString(stream).value_or("");
    for (library::XInt* const number : {&state_, &minute_, &updated_}) *number = StreamUtil::ReadInt(stream);
    name_ = StreamUtil::ReadString(stream).value_or("");
}

void FriendPlayTimeData::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, friendId_);
    for (const int32_t number : {minute_, state_}) StreamUtil::WriteInt(stream, number);
}

void FriendPlayTimeData::Deserialize(InputStream& stream) {
    friendId_ = StreamUtil::ReadString(stream).value_or("");
    for (library::XInt* const number : {&minute_, &state_}) *number = StreamUtil::ReadInt(stream);
}

// --- The player himself -------------------------------------------------------------------------------------

FriendData& FriendData::GetInstance() { return VelmoService::GetInstance().Friends(); }

std::string FriendData::GetFriendName() const {
    const std::scoped_lock lock(mutex_);
    return name_;
}

void FriendData::SetFriendName(const std::string& name) {
    const std::scoped_lock lock(mutex_);
    name_ = name;
}

bool FriendData::IsEffectiveRegistName(std::string_view name, int32_t max) {
    return !library::Trim(name).empty() && (max == -1 || library::Length(name) <= max);
}

std::string FriendData::GetFriendID() { return VelmoBase::GetInstance().GetFriendId(); }

FriendData::Lists FriendData::GetLists() const {
    const std::scoped_lock lock(mutex_);
    return lists_;
}

int32_t FriendData::GetPlayBonus() const {
    const std::scoped_lock lock(mutex_);
    return std::min(PLAY_BONUS_MAX, ints_[FRISAVEI_MINUTE_DIFF] / PLAY_BONUS_INTERVAL_MINUTE);
}

// --- Requests -----------------------------------------------------------------------------------------------

void FriendData::CgiRegistFriend(const std::string& name, int64_t minute) {
    VelmoBase::Connect("friend/regist_friend.php" + VelmoBase::MakeQuery("name", name) +
                       (minute == -1 ? "" : VelmoBase::MakeQuery("m", minute)));
}

FriendData::Friends FriendData::CgiGetFriendList() {
    std::unique_lock lock(mutex_);
    lists_.friendList_ = lists_.applyList_ = {};
    lock.unlock();
    Friends friends, applicants;
    const std::string reply = library::ReplyText(VelmoBase::Connect("friend/friend_get.php"));
    for (const std::string& record : StringUtil::Split(reply, ",", true)) {
        const Friend other(record);
        if (other.state_ == Friend::STATE_APPLY) applicants.push_back(other);
        if (other.state_ == Friend::STATE_FRIEND) friends.push_back(other);
    }
    lock.lock();
    lists_.applyList_ = std::move(applicants);
    return lists_.friendList_ = std::move(friends);
}

Bytes FriendData::Ask(const std::string& what, std::string_view friendId, bool with_limit) const {
    if (!CheckRegistFriend()) throw library::StateError("the player has no friend name");
    return VelmoBase::Connect("friend/friend_" + what + ".php" +
                              VelmoBase::MakeQuery("friendid", std::string(friendId)) +
                              (with_limit ? VelmoBase::MakeQuery("max", FRIEND_MAX) : ""));
}

std::optional<Friend> FriendData::CgiSearchFriend(std::string_view friendId) const {
    return FriendIn(Ask("search", library::Trim(friendId), false));
}

std::optional<Friend> FriendData::CgiRandomFriend() const {
    return CheckRegistFriend() ? FriendIn(Ask("random", "", false)) : std::nullopt;
}

bool FriendData::UpdateRandomFriend() {
    std::optional<Friend> found;
    try {
        found = CgiRandomFriend();
    } catch (const std::exception& error) { library::Log::Info("UpdateRandomFriend", error); }
    const std::scoped_lock lock(mutex_);
    lists_.randomFriend_ = found;
    return found.has_value();
}

void FriendData::RefreshFriendList() {
    if (!CheckRegistFriend()) return;
    std::unique_lock lock(mutex_);
    lists_.friendDataUpdated_ = false;
    lock.unlock();
    const Friends friends = CgiGetFriendList();

    lock.lock();
    int64_t gained = 0;
    for (const Friend& other : friends) gained += Remember(other);
    for (const Friend& applicant : lists_.applyList_) Remember(applicant);
    for (const std::size_t sum : {FRISAVEI_MINUTE_DIFF, FRISAVEI_MINUTE_TOTAL}) {
        ints_[sum] = static_cast<int32_t>(std::min<int64_t>(gained + ints_[sum], std::numeric_limits<int32_t>::max()));
    }
    for (FriendPlayTimeData& known : lists_.friendHistory_) {
        const bool is_gone = std::ranges::find(friends, known.friendId_, &Friend::friendId_) == friends.end();
        if (known.state_ == Friend::STATE_FRIEND && is_gone) known.state_ = Friend::STATE_ENDED;
    }
    lock.unlock();
    VelmoBase::GetInstance().Save();
}

int64_t FriendData::Remember(const Friend& other) {
    auto& history = lists_.friendHistory_;
    const bool is_friend = other.state_ == Friend::STATE_FRIEND;
    auto known = std::ranges::find(history, other.friendId_, &FriendPlayTimeData::friendId_);
    if (known == history.end()) {
        lists_.friendDataUpdated_ = true;
        if (!is_friend) return 0;
        lists_.newFriendList_.push_back(other);
        known = history.insert(known, {other.friendId_, {}, {}});
    }
    known->state_ = other.state_;
    if (!is_friend) return 0;
    const int64_t before = std::exchange(known->minute_, other.minute_);
    return std::max<int64_t>(0, other.minute_ - before);
}

// --- Mails --------------------------------------------------------------------------------------------------

std::string FriendData::INTRODUCTION_SUBJECT() {
    return InOwnLanguage("フレンド申請 すまい日和帖", "Friend Request (Snug Roof Diary)");
}

std::string FriendData::INTRODUCTION_TEXT() {
    return InOwnLanguage(
               "すまい日和帖for Androidをインストールして\nフレンドで\nID：「<0>」\nを探してね。\n\nDLはこっちだよ\n",
               "Try Snug Roof Diary for Android and search for the ID \"<0>\" to find me.<br><br>"
               "You can download the app here:<br>") +
           library::ServiceSettings::Get().portal + "friend/?gm=" + std::to_string(library::Config::PID) + "&dl=store";
}

std::string FriendData::INTRODUCTION_APPLY_TEXT() {
    return InOwnLanguage("すまい日和帖for Androidで\nフレンド申請したよ!\n承認してね。",
                         "I'd like to be friends in Snug Roof Diary for Android. Please approve my request!");
}

void FriendData::ActionSendMail(const std::string& subject, const std::string& text) {
    framework::AppPlugin::LaunchMailer(subject, text);
}

// --- The save -----------------------------------------------------------------------------------------------

Bytes FriendData::Write() const {
    const std::scoped_lock lock(mutex_);
    library::ByteArrayOutputStream history, newcomers;
    WriteRecords(history, lists_.friendHistory_);
    WriteRecords(newcomers, lists_.newFriendList_);
    library::Property block;
    block.ints.emplace(ints_.begin(), ints_.end());
    block.strs = {{name_.Value()}};
    block.bins = {{history.ToByteArray(), newcomers.ToByteArray()}};
    return block.ToByteArray();
}

void FriendData::Load(std::span<const uint8_t> data) {
    library::Property block;
    block.ints.emplace(FRISAVEI_END);
    block.strs.emplace(1);
    block.bins.emplace(FRISAVEB_END);
    block.Load(data);
    const auto unpack = [&]<class Record>(std::size_t slot, std::vector<Record>& records) {
        library::ByteArrayInputStream stream((*block.bins)[slot].value_or(Bytes()));
        records = stream.Available() > 0 ? ReadRecords<Record>(stream) : std::vector<Record>();
    };
    const std::scoped_lock lock(mutex_);
    unpack(FRISAVEB_FRIEND_HISTORY, lists_.friendHistory_);
    unpack(FRISAVEB_NEW_FRIEND, lists_.newFriendList_);
    name_ = block.strs->front();
    std::ranges::copy(*block.ints, ints_.begin());
    ints_[FRISAVEI_MINUTE_PREVIOUS] = ints_[FRISAVEI_MINUTE_TOTAL];
}

// --- Drawing ------------------------------------------------------------------------------------------------

void DrawGradation(library::Graphics& g, const library::Rect& area, int32_t scroll, uint32_t from, uint32_t to) {
    constexpr int32_t BAND = 4;
    if (area.Width < 1) return;
    int32_t height = scroll % BAND != 0 ? scroll % BAND : BAND;
    for (int32_t y = area.Y, step = scroll / BAND; y < area.Bottom(); y += std::exchange(height, BAND), ++step) {
        const auto channel = [&](int32_t shift) {
            const double start = (from >> shift) & 0xFF, target = (to >> shift) & 0xFF;
            return static_cast<int32_t>(
                std::clamp(start + (target - start) / (area.Height / BAND + 1) * step, 0.0, 255.0));
        };
        g.SetColor(channel(16), channel(8), channel(0));
        g.FillRect(area.X, y, area.Width, std::min(height, area.Bottom() - y));
    }
}

}  // namespace game
