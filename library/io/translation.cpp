// Stored texts in another language: StreamUtil::ReadTranslate and WriteTranslate.
#include <algorithm>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/types/text/jstring.h"
#include "library/types/text.h"

namespace library {
namespace {

constexpr std::string_view TABLE_FILE = "translate_table.txt";
constexpr int32_t LENGTH_MAX = 127;

// Numbers, addresses and order numbers of purchases have no translation.
bool IsEligible(std::string_view text) {
    const bool only_digits = std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
    return !only_digits && Length(text) <= LENGTH_MAX && !text.starts_with("http://") &&
           !text.starts_with("https://") && !text.starts_with("GPA.");
}

// Each entry of the table is one line.
std::string ToKey(std::string_view text) {
    std::string key = ReplaceAll(text, "\r\n", "\n");
    key = ReplaceAll(key, "\n", "\\n");
    key = ReplaceAll(key, "\t", "\\t");
    return ReplaceAll(key, "\b", "");
}

std::string FromKey(std::string_view key) { return ReplaceAll(ReplaceAll(key, "\\n", "\n"), "\\t", "\t"); }

class TranslateTable {
public:
    // Line by line: the stored text, a tab, its translation.
    explicit TranslateTable(std::string_view text) {
        for (const std::string& line : SplitAll(text, "\n")) {
            const std::vector<std::string> fields = SplitAll(line, "\t");
            if (fields.size() >= 2) Set(fields[0], fields[1]);
        }
    }

    const std::string* Find(const std::string& key) const {
        const auto found = index_.find(key);
        return found == index_.end() ? nullptr : &entries_[found->second].second;
    }

    bool Knows(const std::string& key) const { return index_.contains(key) || translations_.contains(key); }

    void Set(const std::string& key, const std::string& translation) {
        const auto [place, added] = index_.try_emplace(key, entries_.size());
        if (added) entries_.emplace_back(key, "");
        entries_[place->second].second = translation;
        translations_.insert(translation);
    }

    std::string ToText() const {
        std::string text;
        for (const auto& [key, translation] : entries_) {
            if (!text.empty()) text += '\n';
            text.append(key).append(1, '\t').append(translation);
        }
        return text;
    }

private:
    std::vector<std::pair<std::string, std::string>> entries_;  // in the order of the file
    std::unordered_map<std::string, std::size_t> index_;
    std::unordered_set<std::string> translations_;
};

std::string ReadTableFile() {
    try {
        const std::optional<Bytes> bytes = Storage::Read(Storage::MEDIA_RESOURCE, false, TABLE_FILE);
        return bytes ? JString::New(*bytes) : "";
    } catch (const std::exception&) {
        return "";  // no table is a table without entries
    }
}

std::mutex table_mutex;
TranslateTable* table = nullptr;  // read at its first use, then kept

// The file is read without the lock, for that may wait for the main thread.
std::unique_lock<std::mutex> LockTable() {
    std::unique_lock lock(table_mutex);
    if (table) return lock;
    lock.unlock();
    auto loaded = std::make_unique<TranslateTable>(ReadTableFile());
    lock.lock();
    if (!table) table = loaded.release();
    return lock;
}

}  // namespace

std::optional<std::string> StreamUtil::ReadTranslate(std::optional<std::string> text) {
    if (!TranslateEnable || !text || !IsEligible(*text)) return text;
    const auto lock = LockTable();
    const std::string* const translation = table->Find(ToKey(*text));
    return translation ? FromKey(*translation) : text;
}

// Collects the texts that a table must translate. Only for the developer who makes one.
void StreamUtil::WriteTranslate(std::optional<std::string_view> text) {
    if (!Config::NEXA_EDITOR || !TranslateEnable || !text || !IsEligible(*text)) return;
    const std::string key = ToKey(*text);
    const auto lock = LockTable();
    if (table->Knows(key)) return;
    Log::Info(std::to_string(Length(*text)) + ":" + key);
    table->Set(key, key);
    const std::string file = table->ToText();
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, TABLE_FILE,
                   std::span(reinterpret_cast<const uint8_t*>(file.data()), file.size()));
}

}  // namespace library
