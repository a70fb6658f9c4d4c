// What the game's code expects of a package, as its "list.txt" says it. A line for each thing, # begins a comment:
//
//     set 3 Bar frames 2 layers 3
//     set 15 Icon shows 0-26,30-37 exactly 16x16
//     image 21 Icon size 160x64
//     seasons
//
// `frames N`: the code draws the first N, 1 if nothing is said; `shows` names them where there are gaps. None of them
// may be empty. A building's turned frame, and those that play by themselves, are not counted. `layers` is the least
// number that the code reads. Each of those frames measures `exactly` so much, or fits `within` it; `size` asks nothing.
// All three give the size of the placeholder which stands in until the thing is painted. With `seasons` the package has a
// list of pictures for each season.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/packer/source_error.h"

namespace pack {

inline constexpr int MAX_FRAMES = 9999;  // higher numbers mean mirrored frames

struct PackageList {
    enum class Fit { Any, Exactly, Within };
    struct Entry {
        int number = 0;
        std::string name;
        std::vector<int> shown = {0};  // rising
        int layers = 1;
        int width = 16, height = 16;
        Fit fit = Fit::Any;

        int Frames() const { return shown.back() + 1; }
    };
    std::string file;
    std::vector<Entry> sets, images;
    bool seasons = false;

    static PackageList Parse(const std::string& file, std::string_view text);
};

}  // namespace pack
