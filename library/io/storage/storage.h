// Files by medium. Names are relative to the medium's folder, or absolute inside the program's data folder;
// each passes through Config::ConvertExtension. A name that ends in "/" is a folder: writing it makes the folder,
// and deleting it takes all that is in it.
//
// A refused access is a NotPermitException, every other failure an IoError. Any thread.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class Storage {
public:
    static constexpr int32_t MEDIA_MEMORY = 0;       // no storage
    static constexpr int32_t MEDIA_DATAFOLDER = 1;   // what the program writes itself
    static constexpr int32_t MEDIA_HEAP = 2;         // in memory, while Config::USE_HEAP_STORAGE is set
    static constexpr int32_t MEDIA_RESOURCE = 3;     // what the program comes with; read only
    static constexpr int32_t MEDIA_RECORDSTORE = 4;  // the saves

    static constexpr int32_t ACCESS_UIM = 1;
    static constexpr int32_t ACCESS_PLATFORM = 2;
    static constexpr int32_t ACCESS_SERIES = 4;
    static constexpr int32_t SHARE_APPLICATION = 8;
    static constexpr int32_t SHARE_CONTENTS_PROVIDER = 16;
    static constexpr int32_t FILENAME_MAX_LENGTH = 8;
    static constexpr int32_t FILEEXT_MAX_LENGTH = 3;

    // The program's place on a storage that it shares with others. It is only remembered: no medium lies there.
    struct SharedPlace {
        int32_t access = 0;
        int32_t share = 0;
        std::string root;  // ends in "/"
    };
    static void Setup(int32_t access, int32_t share, std::string_view root);

    // Null for a number that is no medium. `assemblyName` is that of a hosted module with a folder of its own.
    static std::shared_ptr<Storage> Open(int32_t media, bool security = false, std::string_view assemblyName = {});
    static std::optional<std::string> GetFolder(int32_t media);  // the absolute path; none but for 1 and 4

    void Close();
    std::optional<Bytes> Read(std::string_view filename) const;
    bool Exists(std::string_view filename) const;
    // The old file or the new one is there afterwards, whatever happens meanwhile.
    void Write(std::string_view filename, std::span<const uint8_t> data) const;
    void Rename(std::string_view from, std::string_view to) const;  // files of a folder
    void Delete(std::string_view filename) const;
    int32_t GetSize(std::string_view filename) const;  // −1 when it is missing
    std::vector<std::string> GetFiles() const;         // also those in folders below; sorted

    // Opens, does one thing and closes. A number that is no medium is a NullError.
    static std::optional<Bytes> Read(int32_t media, bool security, std::string_view filename);
    static void Write(int32_t media, bool security, std::string_view filename, std::span<const uint8_t> data);
    static bool Exists(int32_t media, std::string_view filename);
    static void Delete(int32_t media, std::string_view filename);

    // The device is left as it is while a recorded play is made or shown.
    static void SuppressWrites(bool suppress);

    static bool _filenameCheck(std::string_view filename);  // 8 characters, a point and 3 more

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static const SharedPlace& GetSharedPlace();

private:
    Storage(int32_t media, std::string folder) : media_(media), folder_(std::move(folder)) {}

    bool IsFolderMedia() const { return media_ == MEDIA_DATAFOLDER || media_ == MEDIA_RECORDSTORE; }
    std::string Path(std::string_view converted) const;  // as the host's files have it

    int32_t media_;
    std::string folder_;  // below the program's data folder
};

}  // namespace library
