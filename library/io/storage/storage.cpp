/*
 * Reads, writes and deletes named files on a chosen medium: a folder of the host's files, a list
 * in memory, or the packaged assets. Open fixes the medium and the subfolder; the operations on a
 * name convert it first and then branch on media_. For the folder media they build the host's path
 * with Path and go through OnFiles, which turns device errors into library exceptions. The heap
 * list, its mutex and the switch that suppresses writes are shared by all Storage objects, and the
 * static versions open one for a single call.
 */
#include "library/io/storage/storage.h"

#include <algorithm>
#include <atomic>
#include <mutex>

#include "engine/host.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

// The files of the heap medium in the order in which they were first written.
struct Heap {
    // Must be held from Find until the last use of its result, because inserting or erasing in the
    // vector invalidates iterators.
    std::mutex mutex;
    std::vector<std::pair<std::string, Bytes>> files;

    auto Find(std::string_view name) { return std::ranges::find(files, name, &std::pair<std::string, Bytes>::first); }
};

Heap& GetHeap() {
    static Heap* const heap = new Heap;  // workers may outlive the statics
    return *heap;
}

// Checked for the folder media only; writes to the heap medium go on.
std::atomic<bool> writes_suppressed = false;

Storage::SharedPlace& TheSharedPlace() {
    static Storage::SharedPlace place;
    return place;
}

// The device's errors become those of the library.
template <class Action>
auto OnFiles(Action action) {
    try {
        return action(Deref(engine::GetHost().files));
    } catch (const engine::FileError& error) {
        // Passes on the caught exception itself as well as its text; the other two errors carry
        // the text alone.
        if (error.reason == engine::FileError::Reason::NotPermitted) {
            throw NotPermitException(NotPermitException::PermissionType::Storage, error.what(),
                                     std::current_exception());
        }
        if (error.reason == engine::FileError::Reason::NoSpace) throw NoSpaceError(error.what());
        throw StorageError(error.what());
    }
}

std::string_view MediaFolder(int32_t media) { return media == Storage::MEDIA_RECORDSTORE ? "rs" : "files"; }

bool IsFolderName(std::string_view name) { return name.ends_with('/'); }

}  // namespace

void Storage::Setup(int32_t access, int32_t share, std::string_view root) {
    // Path parts can be appended to the root directly: "a" becomes "a/", and an empty root becomes
    // "/".
    TheSharedPlace() = {access, share, std::string(root) + (root.ends_with('/') ? "" : "/")};
}

const Storage::SharedPlace& Storage::GetSharedPlace() { return TheSharedPlace(); }

std::shared_ptr<Storage> Storage::Open(int32_t media, bool /*security*/, std::string_view assemblyName) {
    std::string folder;
    switch (media) {
    case MEDIA_DATAFOLDER:
    case MEDIA_RECORDSTORE: {
        // Removing each slash keeps the name to a single folder level: "a/b" on the data medium
        // gives "files/ab". If the name is empty, Config::ROOT_FOLDER stands in, and if that is
        // empty too, the medium's own folder is used.
        const std::string root = ReplaceAll(assemblyName.empty() ? Config::ROOT_FOLDER : assemblyName, "/", "");
        folder = std::string(MediaFolder(media)) + (root.empty() ? "" : "/" + root);
        break;
    }
    case MEDIA_HEAP:
        // A heap that is switched off throws, while an unknown number gives null; callers meet two
        // different failures.
        if (!Config::USE_HEAP_STORAGE) throw IoError("media not found");
        break;
    case MEDIA_RESOURCE: break;
    default: return nullptr;
    }
    // The constructor is private, which std::make_shared could not call.
    return std::shared_ptr<Storage>(new Storage(media, std::move(folder)));
}

std::optional<std::string> Storage::GetFolder(int32_t media) {
    if (media != MEDIA_DATAFOLDER && media != MEDIA_RECORDSTORE) return std::nullopt;
    return OnFiles([&](engine::Files& files) { return files.Folder() + '/' + std::string(MediaFolder(media)); });
}

// From here on no branch matches media_: reads give nothing, Exists is false, sizes are −1, and
// writes and deletions do nothing.
void Storage::Close() { media_ = MEDIA_MEMORY; }

std::string Storage::Path(std::string_view converted) const {
    // A relative "a.dat" in folder "files/x" becomes "files/x/a.dat". An absolute name loses the
    // data folder's prefix, since the host counts from there; with any other prefix it goes on
    // unchanged.
    if (!converted.starts_with('/')) return folder_ + '/' + std::string(converted);
    const std::string root = engine::GetHost().files->Folder() + '/';
    return std::string(converted.starts_with(root) ? converted.substr(root.size()) : converted);
}

std::optional<Bytes> Storage::Read(std::string_view filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_RESOURCE) return AssetReader::GetData(name);
    if (media_ == MEDIA_HEAP) {
        Heap& heap = GetHeap();
        const std::lock_guard lock(heap.mutex);
        const auto file = heap.Find(name);
        // The bytes are copied while the lock is still held, so a later Write cannot change the
        // result.
        return file == heap.files.end() ? std::nullopt : std::optional(file->second);
    }
    if (!IsFolderMedia()) return std::nullopt;
    return OnFiles([&](engine::Files& files) { return files.Read(Path(name)); });
}

bool Storage::Exists(std::string_view filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_RESOURCE) return AssetReader::Exist(name);
    // GetSize converts the name once more, so this relies on conversion leaving a converted name
    // as it is. Delete relies on the same when it calls Exists.
    if (media_ == MEDIA_HEAP) return GetSize(name) >= 0;
    if (!IsFolderMedia()) return false;
    return OnFiles([&](engine::Files& files) {
        const std::string path = Path(name);
        // A size below 0 tells a folder from a file: "a/" must exist without a size, "a" must have
        // one, and an empty file with size 0 counts as there.
        return IsFolderName(name) ? files.Exists(path) && files.Size(path) < 0 : files.Size(path) >= 0;
    });
}

void Storage::Write(std::string_view filename, std::span<const uint8_t> data) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_HEAP) {
        Heap& heap = GetHeap();
        const std::lock_guard lock(heap.mutex);
        auto file = heap.Find(name);
        // A new file goes to the end, and a rewritten one keeps its place, which keeps GetFiles in
        // the order of first writing.
        if (file == heap.files.end()) file = heap.files.insert(file, {name, Bytes()});
        file->second.assign(data.begin(), data.end());
    } else if (IsFolderMedia() && !writes_suppressed) {
        OnFiles([&](engine::Files& files) {
            // For a folder name the data is ignored.
            IsFolderName(name) ? files.MakeFolder(Path(name)) : files.Write(Path(name), data);
        });
    }
}

void Storage::Rename(std::string_view from, std::string_view to) const {
    // Renaming on the heap or resource medium does nothing and reports nothing.
    if (!IsFolderMedia() || writes_suppressed) return;
    const std::string old_name = Config::ConvertExtension(from), new_name = Config::ConvertExtension(to);
    OnFiles([&](engine::Files& files) { files.Rename(Path(old_name), Path(new_name)); });
}

void Storage::Delete(std::string_view filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_HEAP) {
        Heap& heap = GetHeap();
        const std::lock_guard lock(heap.mutex);
        const auto file = heap.Find(name);
        // A missing name is passed over silently; the folder branch gets the same effect by asking
        // Exists first.
        if (file != heap.files.end()) heap.files.erase(file);
    } else if (IsFolderMedia() && !writes_suppressed && Exists(name)) {
        OnFiles([&](engine::Files& files) { files.Delete(Path(name)); });
    }
}

int32_t Storage::GetSize(std::string_view filename) const {
    // The folder media ask the host for the size alone; the others fetch the whole content and
    // measure it.
    if (IsFolderMedia()) {
        const std::string path = Path(Config::ConvertExtension(filename));
        return static_cast<int32_t>(OnFiles([&](engine::Files& files) { return files.Size(path); }));
    }
    const std::optional<Bytes> data = Read(filename);
    return data ? static_cast<int32_t>(data->size()) : -1;
}

std::vector<std::string> Storage::GetFiles() const {
    // The resource medium and a closed storage fall through to an empty list.
    if (IsFolderMedia()) return OnFiles([&](engine::Files& files) { return files.List(folder_); });
    std::vector<std::string> names;
    if (media_ == MEDIA_HEAP) {
        Heap& heap = GetHeap();
        const std::lock_guard lock(heap.mutex);
        for (const auto& file : heap.files) names.push_back(file.first);
    }
    return names;
}

std::optional<Bytes> Storage::Read(int32_t media, bool security, std::string_view filename) {
    return Deref(Open(media, security)).Read(filename);
}

void Storage::Write(int32_t media, bool security, std::string_view filename, std::span<const uint8_t> data) {
    Deref(Open(media, security)).Write(filename, data);
}

bool Storage::Exists(int32_t media, std::string_view filename) { return Deref(Open(media)).Exists(filename); }

void Storage::Delete(int32_t media, std::string_view filename) { Deref(Open(media)).Delete(filename); }

void Storage::SuppressWrites(bool suppress) { writes_suppressed = suppress; }

bool Storage::_filenameCheck(std::string_view filename) {
    // Splits at the last point: "save.dat" gives 4 and 3 and passes, ".dat" gives 0 and fails.
    // Without a point, substr takes the whole name and the extension counts as 0.
    const std::size_t point = filename.rfind('.');
    const int32_t length = Length(filename.substr(0, point));
    const int32_t extension = point == std::string_view::npos ? 0 : Length(filename.substr(point + 1));
    return length >= 1 && length <= FILENAME_MAX_LENGTH && extension <= FILEEXT_MAX_LENGTH;
}

}  // namespace library
