// What pages draw on. It counts in dots, the pixels of the game's pictures, each some screen pixels wide;
// y grows downwards.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/dialogs/gui.h"

namespace showroom {

using Box = engine::GuiRect;

class Sheet {
public:
    Sheet();  // as large as the screen now
    Sheet(const Sheet&) = delete;
    Sheet& operator=(const Sheet&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }
    int Scale() const { return scale_; }  // pixels to a dot

    // What follows counts from the upper left corner of the box and is cut off at its edges.
    void Enter(Box box);
    void Leave();

    void Fill(Box box, uint32_t argb);
    void Frame(Box box, uint32_t argb);                                 // one dot wide
    void Card(Box box, uint32_t fill, uint32_t light, uint32_t shade);  // with an outline of ink, corners off
    void Label(std::string_view text, float x, float y, uint32_t argb, int size = 12, int style = 0);
    void LabelCentred(std::string_view text, Box box, uint32_t argb, int size = 12);
    float LabelWidth(std::string_view text, int size = 12) const;
    void Picture(engine::TextureId texture, Box box, Box source = {0, 0, 1, 1}, uint32_t argb = 0xFFFFFFFF);

    // Lets the page draw on the GPU itself: dots from the upper left corner of the box, cut off there. z
    // runs from 0 in front to 100. Returns the area in pixels of the screen, from its lower left corner.
    engine::PixelArea UseGpu(Box box) const;

private:
    Box ToPixels(Box box) const;

    engine::FaceId face_ = 0;
    int scale_ = 1, width_ = 0, height_ = 0, screen_height_ = 0;
    std::vector<Box> entered_;  // one within the other
};

// A picture typed as rows of letters, each a colour of the game's palette; a point is clear.
struct TypedPicture {
    int width = 0, height = 0;
    std::vector<uint32_t> argb;  // row by row
};
TypedPicture ReadPicture(std::string_view rows);
engine::TextureId MakePicture(std::string_view rows);  // as a new texture

inline constexpr std::string_view FLOWER = R"(
.....BB.BB....
....BCCBCCB...
....BCCCCCB...
.BB.BCCCCCB.BB
BCCCBDCCDBCCCB
BCCCCD99DCCCCB
.BCCCD999DCCB.
..BBDD999DDBB.
..BCCCD9DCCCB.
.BCCCCDBDCCCCB
.BCCCCB.BCCCCB
.BCCBB...BBCCB
..BB.......BB.
)";

inline constexpr std::string_view HORSE = R"(
.....a...a....
....ca..ca....
...dcccaaa....
..ddccccaaa...
.ddccccccaaa..
.dcWkcccccaaa.
ddcckccccccaa.
dcccccccccccaa
eeccccbcccccaa
eeecbb.bcccca.
.kee...bccccaa
.......ccccca.
......44449933
......cccccccb
)";

}  // namespace showroom
