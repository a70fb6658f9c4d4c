// Pictures and widths of single characters, made by FreeType from the faces that Debian installs.
//
// The game's face is made of dots. It stays sharp where its dots are whole pixels, so sizes near a multiple
// of 12, 14 or 16 pixels are set in letters drawn for just so many dots. Only the sizes between, below 12
// and from 18 to 22, are smoothed outlines.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Letter {
    int left = 0, top = 0;  // from the upper left corner of its cell
    int width = 0, height = 0;
    std::vector<uint8_t> alpha;  // rows from the top down
};

// How the letters of a size are made: each dot is `scale` pixels wide. Fine ones have twice as many dots as
// they were drawn for, of half the width. 0 dots are smoothed outlines.
struct Cut {
    int dots = 0;
    int scale = 1;
    bool fine = false;

    float DotWidth() const { return static_cast<float>(scale) * (fine ? 0.5f : 1.0f); }
    bool operator==(const Cut&) const = default;
};

// `dot` is the width that dots should have, 0 for any.
Cut CutFor(int size, float dot = 0);

class Letters {
public:
    // Looks below `folder` for the faces; those that are missing or damaged are logged and left out.
    explicit Letters(std::string folder);
    ~Letters();

    // In halves of the size: 2, 1 for Latin letters and half-width katakana, 0 for marks and controls.
    int Width(char32_t character);

    // The picture for a cell of `dots` in one pixel for each dot. Empty when that face lacks the character.
    Letter DrawDots(char32_t character, int dots, int style);
    Letter DrawFine(char32_t character, int dots, int style);  // the same with its steps halved

    // The smoothed picture for a cell of `size` pixels. What no face has is a square.
    Letter DrawSmooth(char32_t character, int size, int style);

private:
    class Faces;
    int FindWidth(char32_t character);

    std::unique_ptr<Faces> faces_;
    std::vector<int8_t> widths_;  // by character, −1 when not known yet
};

}  // namespace engine
