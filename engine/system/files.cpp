/*
 * Keeps the program's files below one folder, and reads assets from another. Names given to
 * FolderFiles pass through CheckedName, which refuses those that lead outside, before they become
 * paths. Content is written to a new file beside its target, brought to the disk and then renamed
 * over it, so that a reader finds the old content or the new, never a part. Missing files are an
 * ordinary answer, while other errors are thrown as FileError with advice for the player. Assets
 * are listed once at the start and then found by name, with or without extension.
 */
#include "engine/system/files.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <charconv>
#include <cstring>
#include <filesystem>
#include <system_error>
#include <utility>

namespace engine {

namespace {

namespace fs = std::filesystem;

// New content is written to a file of this name first: the prefix, the number of the process, a point and
// a count. It begins with no digit, so that nobody takes it for a numbered record.
constexpr std::string_view NEW_FILE = ".new-";

bool IsNewFile(std::string_view file_name) { return file_name.starts_with(NEW_FILE); }

// Each text begins with a full stop, as Fail puts it right behind the system's message.
std::string_view AdviceFor(FileError::Reason reason) {
    switch (reason) {
    case FileError::Reason::NotPermitted: return ". Allow the access, or choose another folder with --data.";
    case FileError::Reason::NoSpace: return ". Free some space, or choose another folder with --data.";
    case FileError::Reason::Other: break;
    }
    return "";
}

[[noreturn]] void Fail(const std::string& what, int error) {
    auto reason = FileError::Reason::Other;
    // A read-only file system counts as not permitted, a used-up quota as no space, since the same
    // advice helps.
    if (error == EACCES || error == EPERM || error == EROFS) reason = FileError::Reason::NotPermitted;
    if (error == ENOSPC || error == EDQUOT) reason = FileError::Reason::NoSpace;
    throw FileError(reason, what + ": " + std::strerror(error) + std::string(AdviceFor(reason)));
}

void Check(const std::error_code& error, const std::string& what) {
    if (error) Fail(what, error.value());
}

// A new one is nobody else's to read: it may hold the key of the player's account.
class OpenFile {
public:
    // The mode matters only when `flags` create the file. O_CLOEXEC keeps it from programs that
    // this one starts.
    OpenFile(const std::string& path, int flags) : file_(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~OpenFile() { Close(); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    explicit operator bool() const { return file_ >= 0; }
    int Get() const { return file_; }
    // Forgets the number before closing, so that the destructor does not close it a second time,
    // when it might already belong to another file. True when there was nothing to close.
    bool Close() { return file_ < 0 || ::close(std::exchange(file_, -1)) == 0; }

private:
    int file_;
};

// After any other error a file may well be there, and whoever takes it for missing overwrites it.
bool IsMissing(int error) { return error == ENOENT || error == ENOTDIR; }

// Follows links. None means that nothing is there; when that cannot be told, it throws.
std::optional<struct stat> FactsOf(const std::string& path) {
    struct stat facts {};
    if (::stat(path.c_str(), &facts) == 0) return facts;
    if (!IsMissing(errno)) Fail("cannot examine " + path, errno);
    return std::nullopt;
}

std::optional<std::vector<uint8_t>> ReadWholeFile(const std::string& path) {
    OpenFile file(path, O_RDONLY);
    if (!file && IsMissing(errno)) return std::nullopt;
    if (!file) Fail("cannot open " + path, errno);
    struct stat facts {};
    if (::fstat(file.Get(), &facts) != 0) Fail("cannot read " + path, errno);
    // A folder can be opened for reading too, but counts as no file here.
    if (!S_ISREG(facts.st_mode)) return std::nullopt;
    std::vector<uint8_t> bytes(static_cast<std::size_t>(facts.st_size));
    std::size_t filled = 0;
    while (filled < bytes.size()) {
        const ssize_t count = ::read(file.Get(), bytes.data() + filled, bytes.size() - filled);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail("cannot read " + path, errno);
        // The file has become shorter since its size was taken; the resize below cuts off the
        // rest. What was added meanwhile is not read.
        if (count == 0) break;
        filled += static_cast<std::size_t>(count);
    }
    bytes.resize(filled);
    return bytes;
}

// Complete and on the disk when it returns. Errors speak of `name`, the file that it is to become.
void WriteNewFile(const std::string& path, const std::string& name, std::span<const uint8_t> bytes) {
    OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC);
    if (!file) Fail("cannot write " + name, errno);
    while (!bytes.empty()) {
        const ssize_t count = ::write(file.Get(), bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) Fail("cannot write " + name, errno);
        // A write may take only a part, so the loop goes on with what is left.
        bytes = bytes.subspan(static_cast<std::size_t>(count));
    }
    // Must succeed before the caller renames the file, or after a power cut the final name could
    // stand for content that never arrived. Closing can report a late error as well.
    if (::fsync(file.Get()) != 0 || !file.Close()) Fail("cannot write " + name, errno);
}

// A new name must reach the disk too, or a power cut brings back what was there before.
void SyncParent(const std::string& path) {
    const OpenFile folder(fs::path(path).parent_path().string(), O_RDONLY | O_DIRECTORY);
    if (folder) ::fsync(folder.Get());
}

// Adds all files below the folder, their names with `prefix` in front; those being written are left out.
void AddFiles(const std::string& folder, const std::string& prefix, std::vector<std::string>& files) {
    std::error_code error;
    // A folder that cannot be opened skips the loop, and the last line of this function decides:
    // missing gives no files, anything else is thrown.
    fs::directory_iterator entry(folder, error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        const std::optional<struct stat> facts = FactsOf(entry->path().string());  // none: it has just gone
        if (!facts || IsNewFile(name)) continue;
        if (S_ISREG(facts->st_mode)) files.push_back(prefix + name);
        // Links to folders are not followed, as they could lead round in a circle. Links to files
        // are listed.
        if (S_ISDIR(facts->st_mode) && !entry->is_symlink())
            AddFiles(entry->path().string(), prefix + name + '/', files);
    }
    if (error && !IsMissing(error.value())) Fail("cannot list " + folder, error.value());
}

std::vector<std::string> ListFiles(const std::string& folder) {
    std::vector<std::string> files;
    AddFiles(folder, "", files);
    // File systems list in any order; sorting makes the result the same everywhere.
    std::sort(files.begin(), files.end());
    return files;
}

class FolderFiles final : public Files {
public:
    explicit FolderFiles(const std::string& folder) {
        std::error_code error;
        // Absolute, so that a later change of the working folder does not matter.
        folder_ = fs::absolute(folder, error).lexically_normal().string();
        Check(error, "cannot find " + folder);
        while (folder_.size() > 1 && folder_.back() == '/') folder_.pop_back();
        // Has to exist before it can be searched for abandoned files.
        MakeFolderAt(folder_);
        DeleteAbandonedFiles();
    }

    std::string Folder() const override { return folder_; }

    std::optional<std::vector<uint8_t>> Read(std::string_view name) override { return ReadWholeFile(PathOf(name)); }

    // Missing folders on the way are made. When anything fails, the old content stays as long as
    // the rename has not happened.
    void Write(std::string_view name, std::span<const uint8_t> bytes) override {
        const std::string path = PathBelow(name);
        const std::string folder = path.substr(0, path.rfind('/'));
        MakeFolderAt(folder);
        // In the same folder, as a rename cannot cross file systems. Process 4711 begins with
        // ".new-4711.0"; the count is shared by all objects of the class, so that no two writes in
        // a process meet.
        const std::string new_path =
            folder + '/' + std::string(NEW_FILE) + std::to_string(::getpid()) + '.' + std::to_string(new_files_++);
        try {
            WriteNewFile(new_path, path, bytes);
            Replace(new_path, path);
        } catch (const FileError&) {
            ::unlink(new_path.c_str());
            // The half-written file is gone by now; the caller still learns of the error.
            throw;
        }
    }

    void MakeFolder(std::string_view name) override { MakeFolderAt(PathOf(name)); }

    bool Exists(std::string_view name) override { return FactsOf(PathOf(name)).has_value(); }

    // -1 when it is missing or no regular file, so that it differs from an empty one.
    int64_t Size(std::string_view name) override {
        const std::optional<struct stat> facts = FactsOf(PathOf(name));
        return facts && S_ISREG(facts->st_mode) ? static_cast<int64_t>(facts->st_size) : -1;
    }

    bool Delete(std::string_view name) override {
        std::error_code error;
        const std::string path = PathBelow(name);
        // Takes a folder with all that is in it. Nothing there is no error, but gives false.
        const uintmax_t count = fs::remove_all(path, error);
        Check(error, "cannot delete " + path);
        return count > 0;
    }

    // Replaces a file that already has the name `to`, and makes the folder for it. Throws when
    // `from` is missing.
    void Rename(std::string_view from, std::string_view to) override {
        const std::string path = PathBelow(to);
        MakeFolderAt(path.substr(0, path.rfind('/')));
        Replace(PathBelow(from), path);
    }

    std::vector<std::string> List(std::string_view folder) override { return ListFiles(PathOf(folder)); }

private:
    std::string PathOf(std::string_view name) const {
        const std::string checked = CheckedName(name);
        // Names such as "" and "." come out empty and stand for the folder itself.
        return checked.empty() ? folder_ : folder_ + '/' + checked;
    }

    // Of something inside, never the folder itself.
    std::string PathBelow(std::string_view name) const {
        if (CheckedName(name).empty()) throw FileError(FileError::Reason::Other, "a file needs a name");
        return PathOf(name);
    }

    static void MakeFolderAt(const std::string& path) {
        std::error_code error;
        if (fs::is_directory(path, error)) return;
        // Parents first: for "/a/b/c" with only "/a" there, it makes "/a/b" and then "/a/b/c". It
        // ends at a folder that exists.
        if (const std::string parent = fs::path(path).parent_path().string(); parent != path) MakeFolderAt(parent);
        fs::create_directory(path, error);
        Check(error, "cannot make the folder " + path);
        // At each level, as every new folder is an entry in its parent that must reach the disk.
        SyncParent(path);
    }

    static void Replace(const std::string& from, const std::string& to) {
        if (::rename(from.c_str(), to.c_str()) != 0) Fail("cannot write " + to, errno);
        SyncParent(to);
    }

    // What a process left that ended while it wrote.
    void DeleteAbandonedFiles() {
        std::error_code error;
        // Collected first and deleted after the walk, so that the iterator does not lose its
        // footing.
        std::vector<fs::path> abandoned;
        for (fs::recursive_directory_iterator entry(folder_, error), end; entry != end; entry.increment(error)) {
            if (error) break;
            const std::string name = entry->path().filename().string();
            if (!IsNewFile(name)) continue;
            pid_t writer = 0;
            // Stops at the point behind the number. Without digits `writer` stays 0, and the file
            // counts as abandoned.
            std::from_chars(name.data() + NEW_FILE.size(), name.data() + name.size(), writer);
            // Signal 0 is not delivered, it only asks whether the process exists; EPERM means that
            // it does, but belongs to another user. This process's own number counts as abandoned,
            // as this object has written nothing yet.
            const bool is_running = writer > 0 && writer != ::getpid() && (::kill(writer, 0) == 0 || errno == EPERM);
            if (!is_running) abandoned.push_back(entry->path());
        }
        for (const fs::path& path : abandoned) fs::remove(path, error);
    }

    std::string folder_;
    static inline std::atomic<uint64_t> new_files_ = 0;
};

class FolderAssets final : public Assets {
public:
    explicit FolderAssets(const std::string& folder) : folder_(folder) {
        while (folder_.size() > 1 && folder_.back() == '/') folder_.pop_back();
        // Listed only here, so a file added later is not found.
        for (const std::string& file : ListFiles(folder_)) names_.Add(file);
    }

    std::optional<std::vector<uint8_t>> Read(std::string_view name) override {
        // The path is built from the listed name and not from the one asked for, so only files
        // found at the start can be read.
        const std::string* file = names_.Find(name);
        return file ? ReadWholeFile(folder_ + '/' + *file) : std::nullopt;
    }

    bool Exists(std::string_view name) override { return names_.Find(name) != nullptr; }

private:
    std::string folder_;
    AssetNames names_;
};

std::string_view WithoutExtension(std::string_view name) {
    // npos + 1 wraps around to 0.
    const std::size_t begin = name.rfind('/') + 1;  // 0 when there is none
    const std::size_t point = name.rfind('.');
    // "a/b.ogg" gives "a/b". A point in a folder's name, as in "a.b/c", or at the start of the
    // file's, as in "a/.b", begins no extension.
    return point == std::string_view::npos || point <= begin ? name : name.substr(0, point);
}

}  // namespace

std::unique_ptr<Files> OpenFiles(const std::string& folder) { return std::make_unique<FolderFiles>(folder); }

// Locks the folder itself, so no lock file is left behind; the system drops the lock when the
// process ends, however it ends.
FolderLock::FolderLock(const std::string& folder) : file_(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    if (file_ < 0) Fail("cannot open " + folder, errno);
    // Only a lock held by somebody else stops the start. With any other error the game goes on
    // without one.
    if (::flock(file_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;  // some file systems have no locks
    ::close(file_);
    // The destructor does not run when a constructor throws, which is why the folder was closed by
    // hand just before.
    throw FileError(FileError::Reason::Other, "The game is already running with the saves in " + folder +
                                                  ". End it first, or choose another folder with --data.");
}

// Closing also gives up the lock.
FolderLock::~FolderLock() { ::close(file_); }

std::unique_ptr<Assets> OpenAssets(const std::string& folder) { return std::make_unique<FolderAssets>(folder); }

// Brings a name into one form: "a//./b/" becomes "a/b". ".." is refused wherever it stands, even
// in "a/../b", which would stay inside.
std::string CheckedName(std::string_view name) {
    const auto refuse = [&] {
        throw FileError(FileError::Reason::Other, "\"" + std::string(name) + "\" leads out of the folder");
    };
    // A zero byte would end the path early in the system's calls, which would then open another
    // file than the one checked.
    if (name.starts_with('/') || name.find('\0') != std::string_view::npos) refuse();
    std::string checked;
    for (std::size_t begin = 0; begin < name.size();) {
        // For the last part no slash is found, and the size takes its place.
        const std::size_t end = std::min(name.find('/', begin), name.size());
        const std::string_view part = name.substr(begin, end - begin);
        begin = end + 1;
        if (part == "..") refuse();
        if (part.empty() || part == ".") continue;
        if (!checked.empty()) checked += '/';
        checked += part;
    }
    return checked;
}

// When files differ only in their extension, the first in the alphabet gets the stem: of "a.png"
// and "a.jpg" it is "a.jpg", in whatever order they are added.
void AssetNames::Add(const std::string& file) {
    files_.emplace(file, file);
    const auto [stem, is_new] = stems_.emplace(WithoutExtension(file), file);
    if (!is_new) stem->second = std::min(stem->second, file);
}

// The result points into the tables of this object; null when nothing fits.
const std::string* AssetNames::Find(std::string_view name) const {
    const auto find = [](const auto& names, std::string_view key) {
        const auto found = names.find(key);
        return found == names.end() ? nullptr : &found->second;
    };
    // From exact to loose: with "title.ogg" there, "title.ogg" is found here, "title" by the next
    // line and "title.wav" by the last. The middle step keeps a name like "a.b", meant for
    // "a.b.png", from being cut to "a" first.
    if (const std::string* file = find(files_, name)) return file;
    if (const std::string* file = find(stems_, name)) return file;
    return find(stems_, WithoutExtension(name));
}

}  // namespace engine
