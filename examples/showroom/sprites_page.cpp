// Sprite sets: frames between keys, mirrored and reversed ones, anchors, blends, and parts at their own depth.

#include <array>

#include "library/graphics/graphics.h"
#include "examples/showroom/library_paint.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;
using library::Sprite;

// 40 wide and 10 high, the size at which MakeSprites cuts it for both fences of the paddock.
constexpr std::string_view FENCE = R"(
..99......99......99......99......99....
.k33kkkkkk33kkkkkk33kkkkkk33kkkkkk33k...
.k3433333334333333343333333433333334k...
.k33kkkkkk33kkkkkk33kkkkkk33kkkkkk33k...
.k33k....k33k....k33k....k33k....k33k...
.k34kkkkkk34kkkkkk34kkkkkk34kkkkkk34k...
.k3333333333333333333333333333333333k...
.k33kkkkkk33kkkkkk33kkkkkk33kkkkkk33k...
.k33k....k33k....k33k....k33k....k33k...
.kkkk....kkkk....kkkk....kkkk....kkkk...
)";

constexpr std::string_view LAMP = R"(
....WWWW....
..WWWWWWWW..
.WWWWWWWWWW.
.WWWWWWWWWW.
WWWWWWWWWWWW
WWWWWWWWWWWW
WWWWWWWWWWWW
WWWWWWWWWWWW
.WWWWWWWWWW.
.WWWWWWWWWW.
..WWWWWWWW..
....WWWW....
)";

// These values are indices: pictures count in the order of the AddPicture calls, sets in the order
// of the AddSeb calls in MakeSprites. Whoever inserts or moves one there must do the same here.
enum SpriteSource { HORSE_SPRITE, FLOWER_SPRITE, FENCE_SPRITE, LAMP_SPRITE };
enum Set { LEAP_SET, PADDOCK_SET, LAMP_SET, HORSE_SET };

// X and Y are the upper left corner as seen from the set's origin. The flower's -7, -13 with a
// size of 14 by 13 puts the origin at the middle of its lower edge.
Sprite Piece(int frame, int picture, int x, int y, int width, int height) {
    Sprite sprite;
    sprite.FrameNo = frame;
    sprite.TexId = picture;
    sprite.X = x;
    sprite.Y = y;
    sprite.W = width;
    sprite.H = height;
    return sprite;
}

// Works on its own copy and returns it, so it can wrap a call of Piece within a list. The top byte
// of the colour is its opacity: 0x80 is about half.
Sprite Coloured(Sprite sprite, int blend, uint32_t argb) {
    sprite.Blend = static_cast<uint8_t>(blend);
    sprite.Color = argb;
    return sprite;
}

std::shared_ptr<library::ResourceManager> MakeSprites() {
    PackageOfPictures pictures;
    for (const std::string_view rows : {HORSE, FLOWER, FENCE, LAMP}) pictures.AddPicture(rows);

    // A horse that leaps over a flower. It stands with its feet at the origin.
    pictures.AddSeb({9,
                     {{Piece(0, FLOWER_SPRITE, -7, -13, 14, 13), Piece(8, FLOWER_SPRITE, -7, -13, 14, 13)},
                      {Piece(0, HORSE_SPRITE, -37, -14, 14, 14), Piece(4, HORSE_SPRITE, -7, -32, 14, 14),
                       Piece(8, HORSE_SPRITE, 23, -14, 14, 14)}},
                     {}});
    // A paddock: the fence behind, and in front of it, 20 further down, the one before.
    pictures.AddSeb({1,
                     {{Piece(0, FENCE_SPRITE, -20, -10, 40, 10)},
                      {Piece(0, library::TEXID_HIDERECT, -20, 0, 40, 20)},
                      {Piece(0, FENCE_SPRITE, -20, 10, 40, 10)}},
                     {}});
    // One lamp in four frames, where the frame number equals the blend number. DrawBlends relies
    // on this when it passes its column as the frame.
    pictures.AddSeb(
        {4,
         {{Piece(0, LAMP_SPRITE, -6, -6, 12, 12), Coloured(Piece(1, LAMP_SPRITE, -6, -6, 12, 12), 1, 0x80FFFFFF),
           Coloured(Piece(2, LAMP_SPRITE, -6, -6, 12, 12), 2, 0x80FFFFFF),
           Coloured(Piece(3, LAMP_SPRITE, -6, -6, 12, 12), 3, 0x80FFFFFF)}},
         {}});
    pictures.AddSeb({1, {{Piece(0, HORSE_SPRITE, 0, 0, 14, 14)}}, {}});
    return pictures.Load();
}

class SpritesPage : public Page {
public:
    void Draw(Sheet& sheet, Box) override {
        DrawFrames(sheet);
        DrawMirrors(sheet);
        DrawAnchors(sheet);
        DrawBlends(sheet);
        DrawDepth(sheet);
    }

private:
    library::Seb& Get(Set set) const { return *package_->GetSeb(set); }

    void DrawFrames(Sheet& sheet) {
        sheet.Label("動き  Frames between keys", 10, 6, RED_DARK);
        const Box box = {10, 22, 236, 42};
        sheet.Fill(box, FROST);
        // While this object lives, g_ paints into the box and positions count from the corner of
        // the box, not of the page. That is why each of these methods writes its label and fills
        // its ground through the sheet first.
        const LibraryPaint paint(g_, sheet, box);
        // Frames 0, 4 and 8, which are the horse's three keys, at x = 42, 118 and 194.
        for (int i = 0; i < 3; ++i) Get(LEAP_SET).Draw(g_, 42 + 76 * static_cast<float>(i), 40, i * 4, -1);
        g_.PushRenderMode(Graphics::OP_ADD, 80, 175);
        // The frames between are laid over the middle picture. Only layer 1, the horse, is drawn
        // here; the flower in layer 0 would otherwise be added seven times and grow too bright.
        for (int frame = 1; frame < 8; ++frame) Get(LEAP_SET).Draw(g_, 118, 40, frame, 1);
        g_.PopRenderMode();
    }

    void DrawMirrors(Sheet& sheet) {
        sheet.Label("鏡  Mirrored", 262, 6, RED_DARK);
        const Box box = {262, 22, 134, 42};
        sheet.Fill(box, FROST);
        const LibraryPaint paint(g_, sheet, box);
        library::Seb& horse = Get(HORSE_SET);
        horse.DrawAnchor(g_, 18, 21, 0, 2 | 32);
        horse.DrawAnchor(g_, 50, 21, 10000, 2 | 32);
        // Reverse changes the set itself, which the package shares with DrawDepth and with the
        // next frame. It has to be taken back below, or the horses there would be turned as well.
        horse.Reverse(false, true);
        horse.DrawAnchor(g_, 84, 21, 0, 2 | 32);
        horse.DrawAnchor(g_, 116, 21, 10000, 2 | 32);
        horse.Reverse(false, false);
    }

    void DrawAnchors(Sheet& sheet) {
        sheet.Label("錨  Anchors", 10, 72, RED_DARK);
        const Box box = {10, 88, 118, 78};
        sheet.Fill(box, EARTH);
        const LibraryPaint paint(g_, sheet, box);
        for (int i = 0; i < 9; ++i) {
            const float x = 21 + 38 * static_cast<float>(i % 3), y = 13 + 26 * static_cast<float>(i / 3);
            // The column gives bit 1, 2 or 4 and the row 16, 32 or 64. For i = 5, column 2 and row
            // 1, the lamp is drawn at 97, 39 with 4 | 32. The red cross is centred on the point
            // given, so the lamp's place beside it shows what the anchor does.
            Get(LAMP_SET).DrawAnchor(g_, x, y, 0, (1 << i % 3) | (16 << i / 3));
            g_.FillRect(x - 3, y, 7, 1, RED);
            g_.FillRect(x, y - 3, 1, 7, RED);
        }
    }

    void DrawBlends(Sheet& sheet) {
        sheet.Label("光と影  Blends", 142, 72, RED_DARK);
        const Box box = {142, 88, 104, 78};
        sheet.Fill(box, LEAF);
        // The lower half is wood, so the lamps drawn at y = 39 lie across the seam and show one
        // blend on both grounds.
        sheet.Fill({box.x, box.y + 39, box.width, 39}, WOOD);
        const LibraryPaint paint(g_, sheet, box);
        for (int i = 0; i < 4; ++i) {
            const float x = 16 + 24 * static_cast<float>(i);
            Get(LAMP_SET).Draw(g_, x, 39, i, -1);
            // The scale holds for the upper lamp alone. Without the pop, it would also reach the
            // lower lamp and pile up from column to column.
            g_.PushMatrix(library::Matrix::Scale(1.5f, 1.5f));
            Get(LAMP_SET).Draw(g_, x, 14, i, -1);
            g_.PopMatrix();
            Get(LAMP_SET).Draw(g_, x, 64, i, -1);
        }
    }

    // Horses before, in and behind the paddock. They are drawn in one go; where they stand decides.
    void DrawDepth(Sheet& sheet) {
        sheet.Label("奥行き  Depth", 262, 72, RED_DARK);
        const Box box = {262, 88, 134, 78};
        sheet.Fill(box, LEAF);
        const LibraryPaint paint(g_, sheet, box);
        const auto horse = [&](float x, float y) {
            // Depth is the y at which the horse stands, so one further down the page covers one
            // further up, whichever is drawn first.
            g_.SetDepth(y);
            Get(HORSE_SET).DrawAnchor(g_, x, y, 0, 2 | 64);
        };
        // These stand at y = 32, 46 and 60. The fences end at 34 and 54, so the first horse is
        // behind the paddock, the second inside it and the third in front.
        for (int i = 0; i < 3; ++i) horse(24 + 10 * static_cast<float>(i), 32 + 14 * static_cast<float>(i));
        Get(PADDOCK_SET).Render(g_, 34, 34, 34, 0);
        // Drawn from the nearest, at 76, 70, to the furthest, at 125, 21. Painted in this order
        // without depth, each would wrongly cover the one before it.
        for (int i = 0; i < 8; ++i) horse(76 + 7 * static_cast<float>(i), 70 - 7 * static_cast<float>(i));
    }

    Graphics g_;
    std::shared_ptr<library::ResourceManager> package_ = MakeSprites();
};

}  // namespace

std::unique_ptr<Page> MakeSpritesPage() { return std::make_unique<SpritesPage>(); }

}  // namespace showroom
