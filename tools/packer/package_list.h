// What the game's code expects of a package, as its "list.txt" says it. A line for each thing, # begins a comment:
//
//     set 15 Icon frames 38 layers 1 size 16x16
//     image 21 Icon size 160x64
//     seasons
//
// `frames` and `layers` are the least that the code draws, 1 if not given. `size` is that of the placeholder which
// stands in until the thing is painted. With `seasons` the package has a list of pictures for each season.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/packer/source_error.h"

namespace pack {

struct PackageList {
    struct Entry {
        int number = 0;
        std::string name;
        int frames = 1, layers = 1;
        int width = 16, height = 16;
    };
    std::vector<Entry> sets, images;
    bool seasons = false;

    static PackageList Parse(const std::string& file, std::string_view text);
};

}  // namespace pack
