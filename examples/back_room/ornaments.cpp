// The back room's own pictures, cut out of one sheet.
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/storage/asset_reader.h"
#include "examples/back_room/back_room.h"

namespace back_room {

namespace {

struct Piece {
    int32_t u, width, height;  // in the sheet, from its top
};
constexpr Piece GIRL{34, 17, 27}, COIN{73, 16, 16};

void Draw(library::Graphics& g, const Piece& piece, int32_t x, int32_t top) {
    library::Image* const sheet = AppData::GetInstance().ornaments_.get();
    if (sheet) g.DrawImage(sheet, x - piece.width / 2, top, piece.u, 0, piece.width, piece.height);
}

}  // namespace

void LoadOrnaments() {
    const auto sheet = library::AssetReader::GetData("back_room/ornaments.png");
    if (sheet)
        AppData::GetInstance().ornaments_ =
            library::Image::Load(*sheet, library::Image::Format::Default, library::Image::Filter::Point);
}

void DrawHostess(library::Graphics& g, int32_t x, int32_t y) { Draw(g, GIRL, x, y - GIRL.height); }
void DrawCoin(library::Graphics& g, int32_t x, int32_t y) { Draw(g, COIN, x, y - COIN.height / 2); }

}  // namespace back_room
