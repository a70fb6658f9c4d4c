/*
 * Holds typed settings in a map and stores them as one binary file. The constructor loads the
 * file, the typed getters look values up through Find, and Set, Delete and DeleteAll raise
 * changed_, without which Save does nothing. Reading mirrors packing, so the append functions and
 * the Reader must change together. mutex_ guards the map and the flag; save_mutex_ lets one Save
 * run at a time and is taken first.
 */
#include "engine/system/preferences.h"

#include <cstring>

#include "engine/system/files.h"
#include "engine/system/log.h"

namespace engine {

namespace {

// The file: eight letters, a check value of all that follows, then each entry as its kind (the place in
// Preferences::Value), its key and its value, both with their length in front. Numbers are little-endian.
constexpr std::string_view MARK = "MIYAKO-1";
// 8 + 8 = 16 bytes. A file without entries is exactly this long; a shorter one counts as damaged.
constexpr std::size_t HEADER_SIZE = MARK.size() + sizeof(uint64_t);

uint64_t CheckValue(std::span<const uint8_t> bytes) {  // FNV-1a
    uint64_t value = 0xCBF29CE484222325;
    for (const uint8_t byte : bytes) value = (value ^ byte) * 0x100000001B3;
    return value;
}

// T must be trivially copyable. The bytes are copied because the place where they land need not be
// aligned for T.
template <class T>
void Append(std::vector<uint8_t>& bytes, T number) {
    const std::size_t end = bytes.size();
    bytes.resize(end + sizeof(T));
    std::memcpy(bytes.data() + end, &number, sizeof(T));
}

// The length takes four bytes, so "ab" becomes six.
template <class Block>
void AppendBlock(std::vector<uint8_t>& bytes, const Block& block) {
    Append(bytes, static_cast<uint32_t>(block.size()));
    bytes.insert(bytes.end(), block.begin(), block.end());
}

// Reads what Append wrote. Past the end everything is 0 and empty.
class Reader {
public:
    // Only a view is kept, so the bytes must outlive the reader.
    explicit Reader(std::span<const uint8_t> bytes) : rest_(bytes) {}
    bool IsAtEnd() const { return rest_.empty(); }

    template <class T>
    T Number() {
        T number{};
        const auto bytes = Take(sizeof(T));
        // A number cut short gives 0, yet Take has used up what was left, so a loop that asks
        // IsAtEnd still ends.
        if (bytes.size() == sizeof(T)) std::memcpy(&number, bytes.data(), sizeof(T));
        return number;
    }

    template <class Block>
    Block ReadBlock() {
        // A length beyond the end is cut to what is there: 10 with 3 bytes left gives those 3.
        const auto bytes = Take(Number<uint32_t>());
        return Block(bytes.begin(), bytes.end());
    }

private:
    std::span<const uint8_t> Take(std::size_t count) {
        const auto taken = rest_.first(std::min(count, rest_.size()));
        rest_ = rest_.subspan(taken.size());
        return taken;
    }

    std::span<const uint8_t> rest_;
};

// Writes no kind. Pack puts it in front of the key, because the reader needs it before the value.
void AppendValue(std::vector<uint8_t>& bytes, const Preferences::Value& value) {
    if (const auto* number = std::get_if<int32_t>(&value)) Append(bytes, *number);
    if (const auto* number = std::get_if<float>(&value)) Append(bytes, *number);
    if (const auto* text = std::get_if<std::string>(&value)) AppendBlock(bytes, *text);
    if (const auto* block = std::get_if<std::vector<uint8_t>>(&value)) AppendBlock(bytes, *block);
}

// The numbers are the places in Preferences::Value. Reordering its types would change the meaning
// of files already written. A kind of 3 or above is read as a block of bytes.
Preferences::Value ReadValue(Reader& reader, uint8_t kind) {
    switch (kind) {
    case 0: return reader.Number<int32_t>();
    case 1: return reader.Number<float>();
    case 2: return reader.ReadBlock<std::string>();
    default: return reader.ReadBlock<std::vector<uint8_t>>();
    }
}

// The next Save would bury what can still be rescued.
void KeepDamaged(Files& files, const std::string& name) {
    const std::string kept = name + ".damaged";
    LogLine("The settings in " + name + " are damaged and begin anew. The file is kept as " + kept + ".");
    try {
        // A failed rename is only logged, so that the constructor can go on with empty settings.
        files.Rename(name, kept);
    } catch (const FileError& error) { LogLine(error.what()); }
}

}  // namespace

Preferences::Preferences(Files& files, std::string file_name) : files_(files), file_name_(std::move(file_name)) {
    Load();
}

// Takes no lock, since it runs only in the constructor. An error thrown by Read is not caught
// here, so a file that cannot be read is not set aside as damaged.
void Preferences::Load() {
    const auto file = files_.Read(file_name_);
    if (!file) return;
    const std::span<const uint8_t> bytes(*file);
    // The size must be tested first: the comparison and both subspans rely on those 16 bytes.
    const bool is_whole =
        bytes.size() >= HEADER_SIZE && std::memcmp(bytes.data(), MARK.data(), MARK.size()) == 0 &&
        Reader(bytes.subspan(MARK.size())).Number<uint64_t>() == CheckValue(bytes.subspan(HEADER_SIZE));
    if (!is_whole) {
        KeepDamaged(files_, file_name_);
        return;
    }
    for (Reader reader(bytes.subspan(HEADER_SIZE)); !reader.IsAtEnd();) {
        const auto kind = reader.Number<uint8_t>();
        auto key = reader.ReadBlock<std::string>();
        values_.insert_or_assign(std::move(key), ReadValue(reader, kind));
    }
}

// The caller holds mutex_. The key "a" with an int32_t takes 1 + 4 + 1 + 4 = 10 bytes, which makes
// a file of 26.
std::vector<uint8_t> Preferences::Pack() const {
    std::vector<uint8_t> entries;
    for (const auto& [key, value] : values_) {
        Append(entries, static_cast<uint8_t>(value.index()));
        AppendBlock(entries, key);
        AppendValue(entries, value);
    }
    std::vector<uint8_t> file;
    file.reserve(HEADER_SIZE + entries.size());
    file.assign(MARK.begin(), MARK.end());
    Append(file, CheckValue(entries));
    file.insert(file.end(), entries.begin(), entries.end());
    return file;
}

// A value of another type counts as missing, so GetInt on a stored float gives the fallback. The
// result is a copy, because the entry may change once the lock is released.
template <class T>
std::optional<T> Preferences::Find(std::string_view key) const {
    const std::lock_guard lock(mutex_);
    const auto found = values_.find(key);
    if (found == values_.end()) return std::nullopt;
    const T* value = std::get_if<T>(&found->second);
    return value ? std::optional<T>(*value) : std::nullopt;
}

int32_t Preferences::GetInt(std::string_view key, int32_t fallback) const {
    return Find<int32_t>(key).value_or(fallback);
}

float Preferences::GetFloat(std::string_view key, float fallback) const { return Find<float>(key).value_or(fallback); }

std::string Preferences::GetString(std::string_view key, std::string_view fallback) const {
    return Find<std::string>(key).value_or(std::string(fallback));
}

std::optional<std::vector<uint8_t>> Preferences::GetBytes(std::string_view key) const {
    return Find<std::vector<uint8_t>>(key);
}

// Replaces a value of any type, and raises the flag even when the new value equals the old.
void Preferences::Set(std::string_view key, Value value) {
    const std::lock_guard lock(mutex_);
    values_.insert_or_assign(std::string(key), std::move(value));
    changed_ = true;
}

bool Preferences::Has(std::string_view key) const {
    const std::lock_guard lock(mutex_);
    return values_.contains(key);
}

void Preferences::Delete(std::string_view key) {
    const std::lock_guard lock(mutex_);
    const auto found = values_.find(key);
    if (found == values_.end()) return;
    values_.erase(found);
    changed_ = true;
}

void Preferences::DeleteAll() {
    const std::lock_guard lock(mutex_);
    values_.clear();
    changed_ = true;
}

std::vector<std::string> Preferences::Keys() const {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> keys;
    for (const auto& entry : values_) keys.push_back(entry.first);
    return keys;
}

// Packs under mutex_ but writes without it, so that readers need not wait for the file.
void Preferences::Save() {
    const std::lock_guard save_lock(save_mutex_);
    std::vector<uint8_t> file;
    {
        const std::lock_guard lock(mutex_);
        if (!changed_) return;
        file = Pack();
        // Cleared before the write, so that a Set during the write raises it again and the next
        // Save includes that change.
        changed_ = false;
    }
    try {
        files_.Write(file_name_, file);
    } catch (...) {
        // The file lacks these changes, so the next Save must try again.
        const std::lock_guard lock(mutex_);
        changed_ = true;
        throw;
    }
}

}  // namespace engine
