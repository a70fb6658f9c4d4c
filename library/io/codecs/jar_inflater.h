// Resource archives: one packed file with many named entries. Names are matched without regard to case, and
// the variants for the language and the density of the display come first (AssetReader::GetAccessFilesList).
//
// An inflater can also stand for a folder of the packaged data, together with the archive named after it.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "library/io/streams/stream.h"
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

    // A file of the packaged data, which may carry ".bytes" behind its name.
    static std::unique_ptr<InputStream> GetResourceAsStream(const std::string& file);  // null: there is none
    static bool CheckResourceAsStream(const std::string& file);

    bool Exist(std::string_view name) const;
    std::optional<Bytes> GetData(std::string_view name) const;
    std::unique_ptr<InputStream> GetInputStream(std::string_view name) const;  // null when there is none
    int64_t GetSize(std::string_view name) const;                              // −1 when there is none
    std::vector<std::string> GetFiles() const;                                 // in lower case, in their order
    const std::optional<std::string>& GetDirectory() const { return directory_; }
    void Close();

    bool UseLanguagePack = true;  // texts come as the language pack of the player has them

private:
    struct FileInfo {
        std::string key;  // its name in lower case
        int32_t offset;
        int32_t size;
        uint8_t flag;
    };

    void Load(Bytes data);
    std::string ConvertExtension(std::string_view file) const;
    const FileInfo* Search(std::string_view name) const;
    std::optional<Bytes> ReadEntry(std::string_view name) const;

    Bytes data_;             // the whole archive
    std::size_t block_ = 0;  // where the contents begin in it
    std::vector<FileInfo> files_;
    std::unordered_map<std::string, std::size_t> index_;  // from the key to the place in files_
    std::optional<std::string> directory_;                // in folder mode, with "/" at its end
};

}  // namespace library
