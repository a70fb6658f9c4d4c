// A named picture that stands between the words of a text.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "library/graphics/matrix.h"
#include "library/media/seb.h"

namespace library {

struct Pictograph {
    // A wait below 1 counts as 1.
    Pictograph(std::string key, std::shared_ptr<library::Seb> seb, int32_t frame, int32_t wait, int32_t x, int32_t y,
               int32_t margin, int32_t scale, bool enableColor)
        : Seb(std::move(seb)),
          Frame(frame),
          Wait(wait < 1 ? 1 : wait),
          X(x),
          Y(y),
          Margin(margin),
          Scale(scale),
          EnableColor(enableColor),
          key_(std::move(key)) {}

    const std::string& Key() const { return key_; }

    std::shared_ptr<library::Seb> Seb;
    int32_t Frame;   // −1: animated
    int32_t Wait;    // draws of the text for each step of the animation
    int32_t X, Y;    // offset from its place in the text; scaled with the font
    int32_t Margin;  // extra space behind it
    Matrix Transform;
    int32_t Scale;     // percent
    bool EnableColor;  // it takes the colour of the text

private:
    std::string key_;
};

}  // namespace library
