// Pictures and widths of single characters, made by FreeType from the faces that Debian installs.
//
// All texts are set in one face of one weight, drawn anew for each size, so that they look alike in every window.
// Japanese letters and digits fill whole or half cells, as the screens' layouts expect; Latin letters are as wide as
// they need.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Letter {
    int left = 0, top = 0;  // from the upper left corner of its cell
    int width = 0, height = 0;
    std::vector<uint8_t> alpha;  // rows from the top down
};

class Letters {
public:
    static constexpr int CELL = 64;  // the width of a square letter. A power of two, so that sums of widths are exact.
    static constexpr char32_t NARROW = 0x200000;  // with a square letter: that letter in half a cell

    // Looks below `folder` for the faces; those that are missing or damaged are logged and left out.
    explicit Letters(std::string folder = "/usr/share/fonts");
    ~Letters();

    int Width(char32_t character);  // of CELL; 0 for marks and controls
    float Measure(std::string_view text, int size);

    // The picture for a cell of `size` pixels. What no face has is a square.
    Letter Draw(char32_t character, int size, int style);

private:
    class Faces;
    int FindWidth(char32_t character);

    std::unique_ptr<Faces> faces_;
    std::vector<int8_t> widths_;  // by character, −1 when not known yet
};

}  // namespace engine
