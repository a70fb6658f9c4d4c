/*
 * Replays the noted requests of the last start as one packed batch and hands each stored answer to
 * the first request that equals it. Start reads the list from the preferences, sends it and files
 * the answers by position in before_; Answer looks there and notes new requests in now_; End
 * writes now_ back for the next time. Outside the span from Start to End, Answer gives nothing and
 * End does nothing. mutex_ guards the lists, and the batch is sent before it is taken.
 */
#include "library/online/client/connect_batching.h"

#include <algorithm>
#include <array>
#include <regex>
#include <utility>

#include "library/io/codecs/base64.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/system/jsystem.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/online/client/velmo_base.h"

namespace library {

namespace {

constexpr std::string_view PREF_BATCH = "BATCH_CONNECTION";
// Compared with the decoded address. The lineup entry is no raw string because it needs a real
// tab, hence its doubled backslashes; its "1" keeps it noted.
constexpr std::array BATCHED_REQUESTS = {R"(login\.php\?userid=[0-9]+)", R"(counter\.php\?values=boot\+1&)",
                                         R"(appli\.php\?mode=update)",   R"(regist_friend\.php)",
                                         R"(friend_get\.php)",           R"(arena_log\.php\?mode=list)",
                                         R"(gamedata\.php\?mode=get)",   "1\tlineup\\.php\\?mode=list",
                                         R"(friend_random\.php)"};

// The server is not sent the readable form.
Bytes PackCommands(const std::vector<ConnectCommand>& commands, bool readable) {
    // The count, then for each command its address, the decoded address if readable, and the body.
    // LoadCommands reads the decoded address too, so only the readable form can be loaded again.
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, static_cast<int32_t>(commands.size()));
    for (const ConnectCommand& command : commands) {
        StreamUtil::WriteString(stream, std::string_view(command.url_));
        if (readable) StreamUtil::WriteString(stream, std::string_view(command.decodeUrl_));
        StreamUtil::Write(stream, command.send_, true);
    }
    return std::move(stream).ToByteArray();
}

std::vector<ConnectCommand> LoadCommands() {
    constexpr int32_t SMALLEST_COMMAND = 12;  // bytes
    try {
        // A text that is not valid Base64 counts as an empty list, and no batch is sent.
        ByteArrayInputStream stream(Base64::Decode(PlayerPrefs::GetString(PREF_BATCH)).value_or(Bytes()));
        if (stream.Available() == 0) return {};
        std::vector<ConnectCommand> commands(static_cast<std::size_t>(StreamUtil::ReadCount(stream, SMALLEST_COMMAND)));
        for (ConnectCommand& command : commands) {
            command.url_ = StreamUtil::ReadString(stream).value_or("");
            command.decodeUrl_ = StreamUtil::ReadString(stream).value_or("");
            command.send_ = StreamUtil::Read(stream, true);
        }
        return commands;
    } catch (const Error& error) {  // they are only a guess at what will be asked
        Log::Info(PREF_BATCH, error);
        return {};
    }
}

// A log shows no keys.
std::string WithoutQuery(const ConnectCommand& command) {
    // Without a question mark find gives npos, and the whole address stays. gift.php?pw=5 becomes
    // gift.php.
    return command.decodeUrl_.substr(0, command.decodeUrl_.find('?'));
}

}  // namespace

bool ConnectBatching::Pattern::Matches(const ConnectCommand& command) const {
    // An underscore is a word character, so friend_get\.php is not found in my_friend_get.php. The
    // text must be valid regex syntax: std::regex throws on anything else, and does so here, not
    // in Start.
    return std::regex_search(command.decodeUrl_, std::regex("\\b" + text + "\\b"));
}

void ConnectBatching::Start(const std::vector<std::string>& morePatterns,
                            const std::function<Blocks(const Bytes&)>& sendBatch) {
    std::vector<ConnectCommand> commands = LoadCommands();
    if (!commands.empty()) {
        const int64_t begin = JSystem::CurrentTimeMillis();
        // No member has changed yet, so if this throws, the object stays as it was.
        Blocks answers = sendBatch(PackCommands(commands, false));
        std::string log = "通信バッチの実行結果(" + std::to_string(JSystem::CurrentTimeMillis() - begin) + "ms)";
        // Answers belong to commands by index alone. Where the server returns fewer, the remaining
        // commands keep an empty result_ and are asked one by one.
        for (std::size_t i = 0; i < std::min(answers.size(), commands.size()); ++i) {
            log += "\n" + std::to_string(i) + " " + WithoutQuery(commands[i]) + " " + std::to_string(answers[i].size());
            commands[i].result_ = std::move(answers[i]);
        }
        Log::Info(log);
    }
    std::vector<std::string> entries(BATCHED_REQUESTS.begin(), BATCHED_REQUESTS.end());
    entries.insert(entries.end(), morePatterns.begin(), morePatterns.end());

    const std::lock_guard lock(mutex_);
    patterns_.clear();
    // Without a tab, find gives npos and adding 1 wraps to 0, so the whole entry is the pattern.
    // With "1" and a tab in front, the text begins at index 2.
    for (const std::string& entry : entries)
        patterns_.push_back({entry.starts_with("1\t"), entry.substr(entry.find('\t') + 1)});
    before_ = std::move(commands);
    now_.clear();
    log_.clear();
    is_active_ = true;
}

std::optional<Blocks> ConnectBatching::Answer(const std::string& url, const Body& send, Reply form) {
    const std::lock_guard lock(mutex_);
    if (!is_active_ || url.find(".php") == std::string::npos) return std::nullopt;
    const auto is_same = [&](const ConnectCommand& command) { return command.Equals(url, send); };
    // A request is noted once, however often it is made. One that fits no pattern never enters
    // now_, so it is logged again each time.
    if (std::ranges::none_of(now_, is_same)) {
        const ConnectCommand command{url, VelmoBase::DecodeUrl(url), send, std::nullopt};
        const bool is_noted = std::ranges::any_of(patterns_, [&](const Pattern& p) { return p.Matches(command); });
        if (is_noted) now_.push_back(command);
        log_ += (is_noted ? "\n○\t" : "\n×\t") + WithoutQuery(command);
    }
    // A command whose answer is already used up is passed over, so a repeated request goes to the
    // server and gets fresh data.
    const auto answered = std::ranges::find_if(before_, [&](const auto& c) { return c.result_ && is_same(c); });
    if (answered == before_.end()) return std::nullopt;
    try {
        return ParseReply(*std::exchange(answered->result_, std::nullopt), form);
    } catch (const Error&) { return std::nullopt; }  // the server gets the chance to say it again
}

void ConnectBatching::End() {
    const std::lock_guard lock(mutex_);
    if (!std::exchange(is_active_, false)) return;
    // A kept pattern falls back on the last start only when nothing in now_ fits it. If the lineup
    // was asked with other parameters this time, only the new request stays, and old variants do
    // not pile up.
    for (const Pattern& pattern : patterns_) {
        const auto matches = [&](const ConnectCommand& command) { return pattern.Matches(command); };
        if (pattern.is_kept && std::ranges::none_of(now_, matches))
            std::ranges::copy_if(before_, std::back_inserter(now_), matches);
    }
    PlayerPrefs::SetString(PREF_BATCH, Base64::Encode(PackCommands(now_, true)));
    PlayerPrefs::Save();
    if (!log_.empty()) Log::Info("バッチ記録\t接続先" + log_);
}

}  // namespace library
