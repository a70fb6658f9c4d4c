// Makes the picture of a styled text out of a picture of the screen on which the text was drawn in key
// colours: red letters, a white and a black outline around them, on blue.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "library/graphics/graphics_font.h"
#include "library/types/geometry/rect.h"

namespace library {

class GraphicsFontPicture {
public:
    using Colour = GraphicsFont::Colour;

    GraphicsFontPicture(int32_t width, int32_t height) : width_(width), height_(height), pixels_(Count()) {}

    int32_t Width() const { return width_; }
    Colour& At(int32_t x, int32_t y) { return pixels_[Index(x, y)]; }
    const Colour& At(int32_t x, int32_t y) const { return pixels_[Index(x, y)]; }

    // What is not background within `area`, with a margin all around. 0 pixels wide when there is nothing.
    GraphicsFontPicture CutOut(const Rect& area, int32_t margin) const;
    void Smooth();                                                      // the steps of slanted edges
    GraphicsFontPicture Convert(const GraphicsFont::Data& data) const;  // to the colours of the text, trimmed
    std::shared_ptr<Image> ToImage() const;

    // Whether red, green and blue differ by less than `max`, of 255.
    static bool CheckPixel(const Colour& p1, const Colour& p2, float max);
    // Marks the pixels of a line that lie on the steps of a slanted edge.
    static void AntiAliasing(std::span<const Colour> line, std::vector<bool>& check);

private:
    std::size_t Count() const { return static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_); }
    std::size_t Index(int32_t x, int32_t y) const {
        return static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) + static_cast<std::size_t>(x);
    }
    bool Contains(int32_t x, int32_t y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
    void SmoothLines(const GraphicsFontPicture& source, bool vertical);
    GraphicsFontPicture Trim() const;

    int32_t width_, height_;
    std::vector<Colour> pixels_;  // from the top down
};

}  // namespace library
