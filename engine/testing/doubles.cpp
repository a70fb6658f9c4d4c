#include "engine/testing/doubles.h"

#include <utility>

namespace engine {

namespace {

class FailedDownload : public Download {
public:
    bool IsDone() const override { return true; }
    float Progress() const override { return 0; }
    const std::string& Error() const override { return error_; }
    const std::vector<uint8_t>& Bytes() const override { return bytes_; }

private:
    std::string error_ = "Offline";
    std::vector<uint8_t> bytes_;
};

std::string FolderPrefix(std::string_view folder) { return folder.empty() ? "" : std::string(folder) + '/'; }

}  // namespace

std::optional<std::vector<uint8_t>> MemoryFiles::Read(std::string_view name) {
    const std::lock_guard lock(mutex_);
    const auto found = files.find(name);
    if (found == files.end()) return std::nullopt;
    return found->second;
}

void MemoryFiles::Write(std::string_view name, std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    files[std::string(name)].assign(bytes.begin(), bytes.end());
}

bool MemoryFiles::Exists(std::string_view name) {
    const std::lock_guard lock(mutex_);
    if (files.contains(name)) return true;
    const std::string prefix = FolderPrefix(name);
    const auto next = files.lower_bound(prefix);
    return next != files.end() && next->first.starts_with(prefix);
}

int64_t MemoryFiles::Size(std::string_view name) {
    const std::lock_guard lock(mutex_);
    const auto found = files.find(name);
    return found == files.end() ? -1 : static_cast<int64_t>(found->second.size());
}

bool MemoryFiles::Delete(std::string_view name) {
    const std::lock_guard lock(mutex_);
    const std::string prefix = FolderPrefix(name);
    return std::erase_if(files,
                         [&](const auto& file) { return file.first == name || file.first.starts_with(prefix); }) > 0;
}

void MemoryFiles::Rename(std::string_view from, std::string_view to) {
    const std::lock_guard lock(mutex_);
    auto node = files.extract(std::string(from));
    if (node.empty()) throw FileError(FileError::Reason::Other, "No file " + std::string(from));
    files.erase(std::string(to));
    node.key() = to;
    files.insert(std::move(node));
}

std::vector<std::string> MemoryFiles::List(std::string_view folder) {
    const std::lock_guard lock(mutex_);
    const std::string prefix = FolderPrefix(folder);
    std::vector<std::string> names;
    for (auto file = files.lower_bound(prefix); file != files.end() && file->first.starts_with(prefix); ++file) {
        names.push_back(file->first.substr(prefix.size()));
    }
    return names;
}

std::optional<std::vector<uint8_t>> MemoryAssets::Read(std::string_view name) {
    const auto exact = files.find(name);
    if (exact != files.end()) return exact->second;
    for (const auto& [file, bytes] : files) {
        const std::size_t dot = file.rfind('.');
        if (dot != std::string::npos && std::string_view(file).substr(0, dot) == name) return bytes;
    }
    return std::nullopt;
}

std::unique_ptr<Download> OfflineNetwork::Get(const std::string&) { return std::make_unique<FailedDownload>(); }

std::unique_ptr<Download> OfflineNetwork::Post(const std::string&, const Form&) {
    return std::make_unique<FailedDownload>();
}

bool OfflineNetwork::OpenAddress(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://")) return false;
    opened.push_back(address);
    return true;
}

}  // namespace engine
