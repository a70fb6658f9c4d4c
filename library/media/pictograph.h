// A named picture that stands between the words of a text.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "library/graphics/matrix.h"
#include "library/media/seb.h"

namespace library {

struct Pictograph {
    std::string Key = {};                    // by which texts name it
    std::shared_ptr<library::Seb> Seb = {};  // none: it shows nothing
    int32_t Frame = 0;                       // −1: animated
    int32_t Wait = 1;                        // draws of the text for each step of the animation; below 1 counts as 1
    int32_t X = 0, Y = 0;                    // offset from its place in the text; scaled with the font
    int32_t Margin = 0;                      // extra space behind it
    int32_t Scale = 100;                     // percent
    bool EnableColor = false;                // it takes the colour of the text
    Matrix Transform = {};
};

}  // namespace library
