// Files below the one folder that the program may write to, and the read-only files it comes with.
// Any thread. Names are relative, with '/'; one that leads out of the folder is refused.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class FileError : public std::runtime_error {
public:
    enum class Reason { NotPermitted, NoSpace, Other };
    FileError(Reason reason, const std::string& message) : std::runtime_error(message), reason(reason) {}
    Reason reason;
};

// Only what is known not to be there is missing. Where the device refuses to say, every operation throws.
class Files {
public:
    virtual ~Files() = default;
    virtual std::string Folder() const = 0;                                       // its absolute path
    virtual std::optional<std::vector<uint8_t>> Read(std::string_view name) = 0;  // none when it is missing
    // Afterwards the file is the old or the new one, whatever happens meanwhile. Makes folders.
    virtual void Write(std::string_view name, std::span<const uint8_t> bytes) = 0;
    virtual void MakeFolder(std::string_view name) = 0;
    virtual bool Exists(std::string_view name) = 0;   // a file or a folder
    virtual int64_t Size(std::string_view name) = 0;  // −1 when it is missing
    virtual bool Delete(std::string_view name) = 0;   // a folder with all that is in it
    virtual void Rename(std::string_view from, std::string_view to) = 0;
    virtual std::vector<std::string> List(std::string_view folder) = 0;  // all files below it, relative to it, sorted
};

// The files below `folder`, which is made when it is missing. Throws a FileError.
std::unique_ptr<Files> OpenFiles(const std::string& folder);

// Keeps a second program out of a folder for as long as it lives: each would overwrite the other's saves.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);  // a FileError when another has it
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int file_;
};

// The name without doubled or closing slashes. Throws a FileError when it leads out of the folder.
std::string CheckedName(std::string_view name);

class Assets {
public:
    virtual ~Assets() = default;
    // By the exact name, else by the name without its extension.
    virtual std::optional<std::vector<uint8_t>> Read(std::string_view name) = 0;
    virtual bool Exists(std::string_view name) = 0;
};

// The files that lie below `folder` now. A missing folder has none.
std::unique_ptr<Assets> OpenAssets(const std::string& folder);

// Finds an asset's file for the names it answers to.
class AssetNames {
public:
    void Add(const std::string& file);
    const std::string* Find(std::string_view name) const;  // null when there is none

private:
    std::map<std::string, std::string, std::less<>> files_;
    std::map<std::string, std::string, std::less<>> stems_;  // the first file of each in the alphabet
};

}  // namespace engine
