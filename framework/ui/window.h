// The standard window: a frame with a title, and a box in it for the content. Until the pictures of the frame are
// there it is drawn in plain colours.
#pragma once

#include <cstdint>
#include <string_view>

#include "library/types/point.h"
#include "library/types/rect.h"

namespace library {
class Graphics;
}

namespace framework {

struct WindowInfo {
    int32_t Left, Top, Right, Bottom;
    library::Point Footer;  // where a line below the box is centred
    library::Rect Box;
    library::Rect Area;  // of the content, inside the box
};

class Window {
public:
    Window() = delete;

    static constexpr uint32_t SelectBackColor = 0xFFFFE9A8, TextColor = 0xFF3A2A20;

    // In the middle of the view. The numbers are added to the usual measures; −1 for a header or a footer: none.
    static WindowInfo Draw2(library::Graphics& g, int32_t width, int32_t height, std::string_view title, int32_t side,
                            int32_t header, int32_t footer);
};

}  // namespace framework
