// One piece of a frame of a sprite set: what is drawn, from where in its picture, and where it goes.
#pragma once

#include <cstdint>

namespace library {

// Instead of a picture's number.
constexpr int32_t TEXID_NONE = -1;
constexpr int32_t TEXID_FRECT = -2;     // filled rectangle
constexpr int32_t TEXID_RECT = -3;      // its outline
constexpr int32_t TEXID_LINE = -4;      // from (X, Y) to (X + W, Y + H)
constexpr int32_t TEXID_HIDELINE = -8;  // marker of a depth line, never drawn
constexpr int32_t TEXID_HIDERECT = -9;  // marker of a depth rectangle, never drawn

struct Sprite {
    int32_t FrameNo = -1;
    int32_t TexId = TEXID_NONE;  // index into the package's pictures, or one of the above
    int32_t U = 0, V = 0;        // upper left corner in the picture
    int32_t W = 0, H = 0;
    int32_t X = 0, Y = 0;  // from the origin of the set
    bool ReverseU = false, ReverseV = false;
    uint8_t Blend = 0;            // 0 as the context says, 1 translucent, 2 light, 3 shadow
    uint32_t Color = 0xFFFFFFFF;  // 0xAARRGGBB

    bool IsEmpty() const { return FrameNo < 0; }  // the layer shows nothing at that frame
    explicit operator bool() const { return !IsEmpty(); }
    constexpr bool operator==(const Sprite&) const = default;
};

}  // namespace library
