#include "library/online/apps/lineup_manager.h"

#include <algorithm>
#include <numeric>

#include "library/graphics/image.h"
#include "library/io/codecs/compressor.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"
#include "library/online/client/velmo_base.h"
#include "library/types/jnumbers.h"
#include "library/types/jrandom.h"

namespace library {

namespace {

constexpr const char* LINEUP_ARCHIVE = "lineup.dat";
constexpr const char* LINEUP_LIST = "list.bin";
constexpr const char* LINEUP_TIME = "update.txt";
constexpr int32_t LAST_PRODUCT = INT16_MAX - 1;  // their number is saved in 16 bits

std::optional<Bytes> ReadPackagedLineup(const std::string& name) {
    std::optional<Bytes> bytes = Storage::Read(Storage::MEDIA_RESOURCE, false, LINEUP_ARCHIVE);
    if (!bytes) return std::nullopt;
    const JarInflater archive(std::move(*bytes));
    return archive.Exist(name) ? archive.GetData(name) : std::nullopt;
}

// What was received is newer than what came with the game.
std::optional<Bytes> ReadNewestLineup(const std::string& name) {
    std::optional<Bytes> stored = LineupManager::GetPreferences(name);
    return stored && !stored->empty() ? stored : ReadPackagedLineup(name);
}

std::string StoreLink(const std::string& package) {
    const std::string own = VelmoPlugin::GetPackageName();
    return "market://details?id=" + package + "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
           own.substr(own.rfind('.') + 1) + "_title%26utm_campaign%3Dbanner";
}

bool FetchBanner(LineupData& entry) {
    try {
        if (entry.LoadImage()) return true;
        const Blocks files = VelmoBase::GetInstance().ConnectLineupImage(entry.GetFileName());
        if (!files.empty()) LineupManager::PutPreferences(entry.GetFileName(), files.front());
        return entry.LoadImage();
    } catch (const std::exception& error) {
        Log::Info(entry.GetFileName(), error);
        return false;
    }
}

}  // namespace

// --- One banner ---------------------------------------------------------------------------------------------

LineupData::LineupData(int32_t gameId, std::string_view src) : gameId_(gameId) {
    const std::vector<std::string> parts = StringUtil::Split(src, "@");
    explain_ = At(parts, 0);
    url_ = At(parts, 1);
    file_ = At(parts, 2);
    priority_ = JInteger::ParseInt(At(parts, 3));
    for (const std::string& row : StringUtil::Split(At(parts, 4), "&")) {
        const std::vector<int32_t> numbers = StringUtil::SplitIntegers(row, ",");
        ratio_.emplace_back(At(numbers, 0), At(numbers, 1));
    }
    if (gameId < 0 || gameId > LAST_PRODUCT) throw FormatError("no product " + std::to_string(gameId));
    if (file_.find_first_of("/\\") != std::string::npos) throw FormatError("a banner's picture outside its folder");
    if (!url_.empty() && !url_.starts_with("http://") && !url_.starts_with("https://")) url_ = StoreLink(url_);
}

int32_t LineupData::GetRatio() const {
    if (explain_.empty() || url_.empty() || ratio_.empty() || gameId_ == Config::PID) return 0;
    if (std::ranges::count(VelmoBase::GetInstance().GetAppList(true, true), gameId_, &GameAppli::Pid) == 0) return 0;
    for (const auto& [game, weight] : std::span(ratio_).subspan(1)) {
        if (game == Config::PID && weight != -1) return weight;
    }
    return std::max(ratio_.front().second, 0);
}

bool LineupData::LoadImage() {
    if (image_) return true;
    std::optional<Bytes> file = ReadPackagedLineup(GetFileName());
    if (!file) file = LineupManager::GetPreferences(GetFileName());
    if (file) image_ = Image::Load(*file, Image::Format::Default, Image::Filter::Default);
    return image_ != nullptr;
}

// --- All of them --------------------------------------------------------------------------------------------

void LineupManager::Start(int32_t num) {
    if (!Storage::Exists(Storage::MEDIA_RESOURCE, LINEUP_ARCHIVE)) return;
    try {
        const Blocks newer =
            VelmoBase::GetInstance().ConnectLineupList(ReplyText(ReadNewestLineup(LINEUP_TIME).value_or(Bytes())));
        if (newer.size() >= 2) {
            PutPreferences(LINEUP_LIST, newer[0]);
            PutPreferences(LINEUP_TIME, newer[1]);
        }
    } catch (const std::exception& error) { Log::Info("The line-up", error); }  // the old one does
    if (!LoadStoredList()) return;
    for (const auto& entry : lineupList_)
        showCount_.resize(std::max(showCount_.size(), static_cast<std::size_t>(entry->GetGameId()) + 1));
    Lineups chosen = Choose(num);
    if (std::ssize(chosen) < num) return UnloadImage();
    showLineups_ = std::move(chosen);
    for (const auto& entry : showLineups_) ++At(showCount_, entry->GetGameId());
}

LineupManager::Lineups LineupManager::Choose(int32_t num) {
    constexpr int64_t NEVER_SHOWN = 10'000'000;
    std::vector<int64_t> weights;
    for (const auto& entry : lineupList_) {
        const bool is_new = At(showCount_, entry->GetGameId()) == 0 && entry->GetPriority() >= 1;
        weights.push_back(entry->GetRatio() + (is_new ? NEVER_SHOWN : 0));
    }
    JRandom chance;
    Lineups chosen;
    for (int64_t sum = 0; std::ssize(chosen) < num && (sum = std::reduce(weights.begin(), weights.end())) > 0;) {
        std::size_t i = 0;
        for (int64_t lot = std::abs(chance.NextLong()) % sum; lot >= weights[i]; ++i) lot -= weights[i];
        if (FetchBanner(*lineupList_[i])) chosen.push_back(lineupList_[i]);
        weights[i] = 0;
    }
    return chosen;
}

const LineupManager::Lineups& LineupManager::GetLineups() {
    if (lineupList_.empty() && Storage::Exists(Storage::MEDIA_RESOURCE, LINEUP_ARCHIVE)) LoadStoredList();
    return lineupList_;
}

bool LineupManager::LoadStoredList() {
    const std::optional<Bytes> list = ReadNewestLineup(LINEUP_LIST);
    if (list) LoadLineupList(*list);
    return list.has_value();
}

// A line for each app: its number, then an entry for each language. A language without any takes the one before it.
void LineupManager::LoadLineupList(std::span<const uint8_t> data) {
    try {
        std::vector<Lineups> by_language(static_cast<std::size_t>(std::max(Language::Get(), 0)) + 1);
        for (const std::string& line : StringUtil::Split(ReplyText(Compressor::Expand(data)), "\n", true)) {
            const std::vector<std::string> cells = StringUtil::Split(line, "\t");
            for (std::size_t i = 0; i + 1 < cells.size() && i < by_language.size(); ++i) {
                const auto entry = std::make_shared<LineupData>(JInteger::ParseInt(cells[0]), cells[i + 1]);
                if (entry->GetRatio() > 0) by_language[i].push_back(entry);
            }
        }
        while (by_language.size() > 1 && by_language.back().empty()) by_language.pop_back();
        lineupList_ = std::move(by_language.back());
    } catch (const Error& error) { Log::Info("The line-up", error); }
}

void LineupManager::UnloadImage() {
    for (const auto& entry : lineupList_) entry->UnloadImage();
}

void LineupManager::Load(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    showCount_.resize(static_cast<std::size_t>(StreamUtil::CheckCount(stream, StreamUtil::ReadShort(stream), 1)));
    for (int32_t& count : showCount_) count = StreamUtil::ReadByte(stream);
}

Bytes LineupManager::Write() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteShort(stream, static_cast<int32_t>(showCount_.size()));
    for (const int32_t count : showCount_) StreamUtil::WriteByte(stream, count);
    return std::move(stream).ToByteArray();
}

bool LineupManager::ExistPreferences(const std::string& key) {
    return Storage::Exists(Storage::MEDIA_DATAFOLDER, "lineup/" + key);
}

std::optional<Bytes> LineupManager::GetPreferences(const std::string& key) {
    return Storage::Read(Storage::MEDIA_DATAFOLDER, false, "lineup/" + key);
}

void LineupManager::PutPreferences(const std::string& key, std::span<const uint8_t> data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "lineup/" + key, data);
}

}  // namespace library
