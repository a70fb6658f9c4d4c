// Faces, exact text widths and glyphs. The real back end is FreeType with Debian's Japanese faces.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

enum FontStyle : int { FONT_NORMAL = 0, FONT_BOLD = 1, FONT_ITALIC = 2 };  // may be combined

using FaceId = int;  // 0 is none

class Fonts {
public:
    virtual ~Fonts() = default;

    // "Fonts/default-ja", "Fonts/default"; 0 when there is no face of that name.
    virtual FaceId Find(std::string_view name) = 0;

    // Pixels. Exactly the sum of the widths of its characters, which never change; a combining mark is
    // 0 wide. A style changes no width. A line break ends nothing here: callers split lines.
    virtual float Measure(FaceId face, std::string_view text, int size, int style) = 0;

    // One line into the current target and view, whose y must grow downwards. (x, y) is the upper left
    // corner of cells `size` high; the baseline lies at 0.88 of them. It is moved to a whole pixel of the
    // view, where letters are sharp. Nothing is wrapped or cut off.
    virtual void Draw(FaceId face, std::string_view text, int size, int style, float x, float y, uint32_t argb) = 0;
};

}  // namespace engine
