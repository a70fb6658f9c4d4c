// Resource archives: one packed file with many named entries. Names are matched without regard to case, and
// the variants for the language and the density of the display come first (AssetReader::GetAccessFilesList).
//
// An inflater can also stand for a folder of the packaged data, together with the archive named after it.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "library/io/stream.h"
#include "library/types/bytes.h"

namespace library {

class JarInflater {
public:
    static constexpr uint8_t FLAG_DEFLATE = 1;  // a compressed entry, which is refused

    explicit JarInflater(Bytes data);
    explicit JarInflater(InputStream& stream);
    explicit JarInflater(std::string_view directory);  // of the packaged data
    explicit JarInflater(const char* directory) : JarInflater(std::string_view(directory)) {}
    static std::unique_ptr<JarInflater> OpenPackaged(std::string_view name);  // an archive that must be there

    bool Exist(std::string_view name) const;
    std::optional<Bytes> GetData(std::string_view name) const;
    std::unique_ptr<InputStream> GetInputStream(std::string_view name) const;  // null when there is none
    int64_t GetSize(std::string_view name) const;                              // −1 when there is none
    std::vector<std::string> GetFiles() const;                                 // in lower case, in their order
    const std::optional<std::string>& GetDirectory() const { return directory_; }
    void Close();

    bool UseLanguagePack = true;  // texts come as the language pack of the player has them

    // Set by the localisation: gives the bytes of an entry as the current language pack wants them.
    using LanguagePack = std::function<Bytes(std::string_view name, Bytes data)>;
    static void SetLanguagePack(LanguagePack convert);

private:
    struct FileInfo {
        std::string Name;
        int32_t Offset;
        int32_t Size;
        uint8_t Flag;
    };

    Bytes data_;
    std::size_t block_ = 0;  // where the contents begin in data_
    std::vector<FileInfo> files_;
    std::unordered_map<std::string, std::size_t> index_;  // lower-case name to place in files_
    std::optional<std::string> directory_;
};

}  // namespace library
