// Files below the one folder that the program may write to, and the read-only files it comes with.
// Any thread. Names are relative, with '/'; one that leads out of the folder is refused.
#pragma once

#include <cstdint>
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

class Files {
public:
    virtual ~Files() = default;
    virtual std::string Folder() const = 0;                                       // its absolute path
    virtual std::optional<std::vector<uint8_t>> Read(std::string_view name) = 0;  // none when it is missing
    // Afterwards the file is the old or the new one, whatever happens meanwhile. Makes folders.
    virtual void Write(std::string_view name, std::span<const uint8_t> bytes) = 0;
    virtual bool Exists(std::string_view name) = 0;   // a file or a folder
    virtual int64_t Size(std::string_view name) = 0;  // −1 when it is missing
    virtual bool Delete(std::string_view name) = 0;   // a folder with all that is in it
    virtual void Rename(std::string_view from, std::string_view to) = 0;
    virtual std::vector<std::string> List(std::string_view folder) = 0;  // all files below it, relative to it, sorted
};

class Assets {
public:
    virtual ~Assets() = default;
    // By the exact name, else by the name without its extension.
    virtual std::optional<std::vector<uint8_t>> Read(std::string_view name) = 0;
    virtual bool Exists(std::string_view name) = 0;
};

}  // namespace engine
