// The files that the program comes with. A name is looked up in folders for the density of the display and
// for the language first, the plain name last. Any thread.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "library/io/streams/stream.h"
#include "library/types/bytes.h"

namespace library {

class AssetReader {
public:
    AssetReader() = delete;

    static constexpr int32_t DPI_LDPI = 0;
    static constexpr int32_t DPI_MDPI = 1;
    static constexpr int32_t DPI_HDPI = 2;
    static constexpr int32_t DPI_XHDPI = 3;

    // From now on top-level ".dat" and ".bytes" files are deciphered with the current key of Encrypter.
    static void SetSecurity(bool encrypt);

    static bool Exist(std::string_view file);  // by its plain name
    static std::optional<Bytes> GetData(std::string_view file);
    static std::unique_ptr<InputStream> GetInputStream(std::string_view file);  // null when there is none
    static std::optional<Bytes> GetCustomResource(std::string_view customFolder, std::string_view file);
    static std::vector<std::string> GetAccessFilesList(std::string_view file);  // all its names, in search order
    static void ClearFileList();                                                // read it again at the next question
};

}  // namespace library
