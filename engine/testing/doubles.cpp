/*
 * Stands in for files, assets and web requests without leaving memory. MemoryFiles keeps one
 * sorted map of full names, in which a folder is just a prefix ending in a slash. Its methods lock
 * first and then pass names through NameToChange or NameToRead, which raise the failures a test
 * has set. Requests return a download that has already failed.
 */
#include "engine/testing/doubles.h"

#include <utility>

namespace engine {

namespace {

// Finished and failed from the start, so code that waits for IsDone goes on at its first question.
class RefusedDownload : public Download {
public:
    bool IsDone() const override { return true; }
    float Progress() const override { return 0; }
    const std::string& Error() const override { return error_; }
    const std::vector<uint8_t>& Bytes() const override { return bytes_; }

private:
    std::string error_ = "Offline";
    std::vector<uint8_t> bytes_;
};

// The slash keeps "ab" out of the folder "a". The root gives an empty prefix, which every name
// begins with.
std::string FolderPrefix(std::string_view folder) { return folder.empty() ? "" : std::string(folder) + '/'; }

}  // namespace

// The refusal comes before the name is checked, so a test gets its chosen reason even for a bad
// name. The root itself cannot be changed.
std::string MemoryFiles::NameToChange(std::string_view name) const {
    if (refusal) throw FileError(*refusal, "Refused to change " + std::string(name));
    std::string checked = CheckedName(name);
    if (checked.empty()) throw FileError(FileError::Reason::Other, "A file needs a name");
    return checked;
}

// Compares the exact name, so files inside a closed folder can still be read. An empty name
// passes, as List needs it for the root.
std::string MemoryFiles::NameToRead(std::string_view name) const {
    std::string checked = CheckedName(name);
    if (closed.contains(checked)) throw FileError(FileError::Reason::Other, "Cannot examine " + checked);
    return checked;
}

std::optional<std::vector<uint8_t>> MemoryFiles::Read(std::string_view name) {
    const std::lock_guard lock(mutex_);
    // The exchange lowers the flag, so one read fails and the one after it works.
    if (std::exchange(is_next_read_refused, false)) {
        throw FileError(FileError::Reason::Other, "Refused to read " + std::string(name));
    }
    const auto found = files.find(NameToRead(name));
    if (found == files.end()) return std::nullopt;
    return found->second;
}

void MemoryFiles::Write(std::string_view name, std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    files[NameToChange(name)].assign(bytes.begin(), bytes.end());
}

void MemoryFiles::MakeFolder(std::string_view name) {
    const std::lock_guard lock(mutex_);
    // The lookup alone makes the empty entry, and leaves one that is already there.
    files[FolderPrefix(NameToChange(name))];
}

bool MemoryFiles::Exists(std::string_view name) {
    const std::lock_guard lock(mutex_);
    const std::string checked = NameToRead(name);
    if (checked.empty() || files.contains(checked)) return true;
    const std::string prefix = FolderPrefix(checked);
    // Finds a folder nobody made: with "saves/1" in the map, "saves" exists, because the first
    // name not before "saves/" begins with it.
    const auto next = files.lower_bound(prefix);
    return next != files.end() && next->first.starts_with(prefix);
}

int64_t MemoryFiles::Size(std::string_view name) {
    const std::lock_guard lock(mutex_);
    const auto found = files.find(NameToRead(name));
    return found == files.end() ? -1 : static_cast<int64_t>(found->second.size());
}

bool MemoryFiles::Delete(std::string_view name) {
    const std::lock_guard lock(mutex_);
    const std::string checked = NameToChange(name);
    // A folder goes with all that is in it.
    const std::string prefix = FolderPrefix(checked);
    return std::erase_if(files,
                         [&](const auto& file) { return file.first == checked || file.first.starts_with(prefix); }) > 0;
}

void MemoryFiles::Rename(std::string_view from, std::string_view to) {
    const std::lock_guard lock(mutex_);
    const std::string old_name = NameToChange(from), new_name = NameToChange(to);
    decltype(files) moved;
    for (auto next = files.begin(); next != files.end();) {
        // Steps on first, because extracting the entry makes its iterator unusable for going
        // further.
        const auto file = next++;
        if (file->first != old_name && !file->first.starts_with(old_name + '/')) continue;
        auto node = files.extract(file);
        // From "a" to "b", "a/x" keeps its "/x" and becomes "b/x".
        node.key() = new_name + node.key().substr(old_name.size());
        moved.insert(std::move(node));
    }
    // Nothing has been taken out at this point, so a failed rename leaves the files as they were.
    if (moved.empty()) throw FileError(FileError::Reason::Other, "No file " + old_name);
    moved.merge(files);  // what was there under a new name is left behind
    files.swap(moved);
}

std::vector<std::string> MemoryFiles::List(std::string_view folder) {
    const std::lock_guard lock(mutex_);
    const std::string prefix = FolderPrefix(NameToRead(folder));
    std::vector<std::string> names;
    for (auto file = files.lower_bound(prefix); file != files.end() && file->first.starts_with(prefix); ++file) {
        // Files in deeper folders are listed too: "saves/a/b" appears under "saves" as "a/b".
        // Entries for made folders are left out.
        if (!file->first.ends_with('/')) names.push_back(file->first.substr(prefix.size()));
    }
    return names;
}

std::optional<std::vector<uint8_t>> MemoryAssets::Read(std::string_view name) {
    // Built anew for each read, so a test may change the files between reads.
    AssetNames names;
    for (const auto& file : files) names.Add(file.first);
    const std::string* file = names.Find(name);
    return file ? std::optional(files.at(*file)) : std::nullopt;
}

std::unique_ptr<Download> OfflineNetwork::Get(const std::string&) { return std::make_unique<RefusedDownload>(); }

std::unique_ptr<Download> OfflineNetwork::PostBytes(const std::string&, std::span<const uint8_t>) {
    return std::make_unique<RefusedDownload>();
}

std::unique_ptr<Download> OfflineNetwork::Post(const std::string&, const Form&) {
    return std::make_unique<RefusedDownload>();
}

// An address that is turned down is not written down either.
bool OfflineNetwork::OpenAddress(const std::string& address) {
    if (!IsWebAddress(address)) return false;
    opened.push_back(address);
    return true;
}

}  // namespace engine
