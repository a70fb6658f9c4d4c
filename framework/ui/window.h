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

class ScrollComponent;

struct WindowInfo {
    int32_t Left, Top, Right, Bottom;
    library::Point Header;  // where a line above the box is centred
    library::Point Footer;  // where a line below it is
    library::Rect Box;
    library::Rect Area;  // of the content, inside the box

    int32_t Center() const { return Left + (Right - Left) / 2; }
    // At the right side of the box. It belongs to the form that draws.
    ScrollComponent& DrawScrollBar(library::Graphics& g, int32_t minimum, int32_t maximum, int32_t largeChange) const;
};

class Window {
public:
    static inline int32_t ScrollOffset = 0;  // moves the scroll bar to the right

    Window() = delete;

    enum Flags : int32_t { Default = 0, HideBox = 4 };

    static constexpr uint32_t SelectBackColor = 0xFFFFE9A8, SelectTextColor = 0xFF3A2A20, TextColor = 0xFF3A2A20;

    // In the middle of the view. With several pages there are arrows in the title, and its form turns the pages:
    // it may say so to the left and right keys. What is touched beside the window presses the back key.
    static WindowInfo Draw(library::Graphics& g, const library::Point& offset, int32_t width, int32_t height,
                           std::string_view title, int32_t side, int32_t header, int32_t footer, Flags flag = Default,
                           int32_t page = 0, int32_t pagesNum = 0);
    // The numbers are added to the usual measures; −1 for a header or a footer: none.
    static WindowInfo Draw2(library::Graphics& g, const library::Point& offset, int32_t width, int32_t height,
                            std::string_view title, int32_t side, int32_t header, int32_t footer, Flags flag = Default,
                            int32_t page = 0, int32_t pagesNum = 0);
    static WindowInfo Draw2(library::Graphics& g, int32_t width, int32_t height, std::string_view title, int32_t side,
                            int32_t header, int32_t footer) {
        return Draw2(g, {0, 0}, width, height, title, side, header, footer);
    }

    // A box of speech whose tail hangs down above `tail`.
    static void DrawTalk(library::Graphics& g, const library::Rect& box, const library::Point& tail);
};

}  // namespace framework
