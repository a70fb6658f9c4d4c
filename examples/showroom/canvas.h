// Lets a page draw with the game's own drawing context: dots from the page's upper left corner.
#pragma once

#include <memory>
#include <string_view>

#include "library/graphics/graphics.h"
#include "examples/showroom/sheet.h"

namespace showroom {

class Canvas {
public:
    // Until the canvas is gone, the sheet must not be drawn on.
    Canvas(Sheet& sheet, Box page);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    library::Graphics& operator*() { return g_; }
    library::Graphics* operator->() { return &g_; }

private:
    library::Graphics g_;
    Sheet& sheet_;
    Box paper_;  // the page on the sheet
};

// As MakePicture.
std::shared_ptr<library::Image> MakeImage(std::string_view rows);

}  // namespace showroom
