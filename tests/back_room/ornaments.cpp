// The framework's own pictures, cut out of one sheet.
#include <array>

#include "framework/ui/r.h"
#include "library/graphics/graphics.h"
#include "library/io/asset_reader.h"
#include "library/media/package_writer.h"
#include "tests/back_room/back_room.h"

namespace back_room {

using framework::R;
using library::Sprite;

namespace {

// Builds a small resource package in memory from one picture and hands it to the framework as its
// component resource. LoadOrnaments reads the sheet, MakePackage describes sprite sets cut out of
// it, and DrawHostess and DrawCoin draw two of them through DrawSet. Until the sheet has been
// loaded, these two draw nothing.
struct Piece {
    int32_t u, width, height;  // in the sheet, from its top
};
// One empty column lies between neighbours: HAND covers 0 to 19 and BUTTON starts at 21. A piece
// that changes its width moves all that follow.
constexpr Piece HAND{0, 20, 13}, BUTTON{21, 12, 30}, GIRL{34, 17, 27}, STEP{52, 20, 27}, COIN{73, 16, 16},
    PANEL{90, 64, 78}, PUSH{155, 9, 6}, TAG{165, 11, 10}, STAR{177, 13, 13}, SPARK{191, 7, 7};
constexpr int32_t HOSTESS = 0, MONEY = 1;  // sets that the framework does not use here

using Layer = std::vector<Sprite>;

Sprite Cut(int32_t frame, const Piece& piece, int32_t x, int32_t y) {
    return {.FrameNo = frame, .TexId = 0, .U = piece.u, .W = piece.width, .H = piece.height, .X = x, .Y = y};
}

// A picture that stays as it is for some frames.
Layer Still(const Piece& piece, int32_t x, int32_t y, int32_t first = 0, int32_t last = 0) {
    Layer layer = {Cut(first, piece, x, y)};
    // A second cut marks the last frame, counted from 0 and included: a hand from 0 to 3 fills a
    // set of 4 frames. With first equal to last one cut is enough.
    if (last != first) layer.push_back(Cut(last, piece, x, y));
    return layer;
}

std::vector<uint8_t> MakePackage(const library::Bytes& sheet) {
    library::PackageWriter writer;
    writer.AddFile("ornaments.png", sheet);
    writer.AddImage(0, {.file = "ornaments.png"});
    const auto add = [&](int32_t index, int32_t frames, std::vector<Layer> layers) {
        const std::string file = std::to_string(index) + ".seb";
        writer.AddFile(file, library::SebData::Source{frames, std::move(layers), {}});
        writer.AddSeb(index, {.file = file});
    };
    // Puts the origin between the feet: GIRL, 17 by 27, is drawn from -8, -27 and STEP, 20 by 27,
    // from -10, -27, so the figure stays in place when the two alternate.
    const auto feet = [](const Piece& piece) { return std::array{-piece.width / 2, -piece.height}; };
    add(HOSTESS, 1, {Still(GIRL, feet(GIRL)[0], feet(GIRL)[1])});
    add(MONEY, 1, {Still(COIN, -8, -8)});
    add(R::Component::FINGER, 4, {Still(HAND, -20, -6, 0, 3)});
    // The arrow is 3 lower at frame 8 and back at its height on 15, the last frame, so the loop
    // closes smoothly.
    add(R::Component::PUSH, 16, {{Cut(0, PUSH, -4, -5), Cut(8, PUSH, -4, -2), Cut(15, PUSH, -4, -5)}});
    add(R::Component::NOTICE_BG, 1, {Still(PANEL, 0, 0)});
    add(R::Component::NOTICE_EFFECT, 4, {Still(SPARK, 6, -14), Still(STAR, -18, -16, 1, 2), Still(STAR, 6, 0, 2, 3)});
    add(R::Component::GET, 1, {Still(TAG, 0, 0)});
    add(R::Component::CHARA1, 12,
        {Still(GIRL, feet(GIRL)[0], feet(GIRL)[1], 0, 10), Still(STEP, feet(STEP)[0], feet(STEP)[1], 11, 11)});
    const Sprite shade{
        .FrameNo = 0, .TexId = library::TEXID_FRECT, .W = 14, .H = 3, .X = -7, .Y = -2, .Color = 0x60000000};
    add(R::Component::CHARA_SHADOW, 1, {{shade}});
    std::vector<Layer> buttons;
    for (const int32_t x : {0, 100}) {
        // BUTTON is cut into a left end of 5, a middle of 1 and a right end of 6, together its 12
        // columns. The right end stops at x + 96, which leaves 4 before the second button at 100.
        buttons.push_back(Still({BUTTON.u, 5, 30}, x, 0));
        buttons.push_back(Still({BUTTON.u + 5, 1, 30}, x + 5, 0));
        buttons.push_back(Still({BUTTON.u + 6, 6, 30}, x + 90, 0));
    }
    add(R::Component::BILLING_COMMAND, 1, std::move(buttons));
    return writer.ToByteArray();
}

void DrawSet(library::Graphics& g, int32_t set, int32_t x, int32_t y) {
    if (!R::Component::resource) return;
    R::Component::resource->DrawSeb(g, static_cast<float>(x), static_cast<float>(y), set, 0);
}

}  // namespace

void LoadOrnaments() {
    const auto sheet = library::AssetReader::GetData("back_room/ornaments.png");
    // Without the sheet the resource stays as it was.
    if (!sheet) return;
    R::Component::resource = library::ResourceManager::Create();
    R::Component::resource->Load(MakePackage(*sheet));
}

void DrawHostess(library::Graphics& g, int32_t x, int32_t y) { DrawSet(g, HOSTESS, x, y); }
void DrawCoin(library::Graphics& g, int32_t x, int32_t y) { DrawSet(g, MONEY, x, y); }

}  // namespace back_room
