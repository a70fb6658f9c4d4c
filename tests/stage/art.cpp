#include <algorithm>

#include "library/media/dedazive.h"
#include "tests/showroom/library_paint.h"
#include "tests/stage/stage.h"

namespace stage {

namespace {

using library::Dedazive;
using library::SebData;
using library::Sprite;

constexpr int32_t PIECE = 8;
constexpr int32_t REVIEW_SKIN = 34;  // a picture of its own

// Frames within frames: the letters of `rings` from the outside, the last one fills the rest. See ColourOf.
std::string MakeBox(int32_t width, int32_t height, std::string_view rings) {
    std::string rows;
    for (int32_t y = 0; y < height; ++y) {
        for (int32_t x = 0; x < width; ++x) {
            const int32_t from_side = std::min(x, width - 1 - x), from_end = std::min(y, height - 1 - y);
            const auto ring = static_cast<std::size_t>(std::min(from_side, from_end));
            rows += from_side + from_end == 0 ? '.' : rings[std::min(ring, rings.size() - 1)];
        }
        rows += '\n';
    }
    return rows;
}

Sprite Piece(int32_t picture, int32_t frame, int32_t u, int32_t v, int32_t width, int32_t height) {
    return {.FrameNo = frame, .TexId = picture, .U = u, .V = v, .W = width, .H = height, .X = u, .Y = v};
}

SebData::Source MakeWindow() {
    constexpr int32_t WINDOW = 0, TITLE = 1, BUTTONS = 2;
    SebData::Source seb{4, std::vector<std::vector<Sprite>>(12), {}};
    for (int32_t i = 0; i < 9; ++i) {
        seb.layers[static_cast<std::size_t>(i)].push_back(Piece(WINDOW, 0, i % 3 * PIECE, i / 3 * PIECE, PIECE, PIECE));
    }
    for (int32_t i = 0; i < 3; ++i) {
        const auto layer = static_cast<std::size_t>(i);
        seb.layers[9 + layer].push_back(Piece(TITLE, 0, i * PIECE, 0, PIECE, 21));
        for (int32_t frame = 1; frame < 4; ++frame) {
            seb.layers[layer].push_back(Piece(BUTTONS + frame - 1, frame, i * PIECE, 0, PIECE, 16));
        }
    }
    return seb;
}

}  // namespace

void LoadArt() {
    showroom::PackageOfPictures package;
    package.AddPicture(MakeBox(24, 24, "k98343eeW"));
    package.AddPicture(MakeBox(24, 21, "k9rL"));
    for (const char* const button : {"kceW", "k9rr", "kcde"}) package.AddPicture(MakeBox(24, 16, button));
    package.AddPicture(MakeBox(96, 96, "k9W"));
    package.AddPicture(MakeBox(310, 170, "k93W"));
    for (int32_t i = 7; i < REVIEW_SKIN; ++i) package.AddPicture(".\n");
    package.AddPicture(MakeBox(48, 48, "k98W") + MakeBox(48, 20, "k9L"));
    for (int32_t i = 0; i <= Dedazive::REVIEW; ++i) {
        if (i == Dedazive::WINDOW) package.AddSeb(MakeWindow());
        else if (i == Dedazive::CONNECTING_ANIM) package.AddSeb({1, {{Piece(5, 0, 0, 0, 96, 96)}}, {}});
        else if (i == Dedazive::SCREEN_CURSOR) package.AddSeb({1, {{Piece(6, 0, 0, 0, 310, 170)}}, {}});
        else package.AddSeb({1, {{}}, {}});
    }
    Dedazive::resource = package.Load();
}

}  // namespace stage
