// The list files of a resource package: a line "index TAB entry" for each picture, sprite set or sound,
// an entry being the name of a file and its options, with commas between them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "library/graphics/image.h"

namespace library {

class ResourceList {
public:
    static constexpr int32_t MAX_INDEX = 99'999;

    // The entries at their places. A line without index takes the smallest free one; empty lines take a
    // place too. Throws a FormatError for an index that is no such number.
    static std::vector<std::string> Arrange(const std::vector<std::string>& lines);

    // Adds those lines of `base` whose index `lines` lack.
    static void Merge(std::vector<std::string>& lines, const std::vector<std::string>& base);

    // A file of another folder: it is loaded later, from an archive of its own.
    static bool IsForeign(std::string_view entry) { return entry.starts_with("../") || entry.starts_with("..\\"); }
};

// An entry of the list of pictures.
struct ImageEntry {
    std::string file;
    std::string palette = {};  // whose colours it takes
    Image::Format format = Image::Format::Default;
    Image::Filter filter = Image::Filter::Default;
    int32_t width = 0, height = 0;  // size at which it is drawn; 0: its own
    int32_t queue = 0;
    int32_t atlas = -1;
    bool bin = false;  // made when it is first drawn, of the bytes of the file
    bool res = false;  // the same, of the file in the package's folder

    static ImageEntry Parse(const std::string& entry);
    std::string ToString() const;
};

// An entry of the list of sprite sets.
struct SebEntry {
    std::string file;
    bool reverse_u = false, reverse_v = false;

    static SebEntry Parse(const std::string& entry);
    std::string ToString() const;
};

}  // namespace library
