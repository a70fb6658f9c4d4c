// Interface art at sizes that nobody drew: windows of nine pieces, bars, gauges, tiles. Whatever the size of
// a dot, no seam may show and no neighbour on the picture may bleed in.

#include <array>
#include <string>

#include "library/graphics/graphics.h"
#include "examples/showroom/library_paint.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;
using Wrap = library::Seb::WrapModes;

// Nine pieces of 6 x 6; below them a bar of three pieces of 6 x 8, and a tile.
constexpr std::string_view PICTURES = R"(
.kkkkkkkkkkkkkkkk.
k99eeeeeeeeeeee98k
k98dddddddddddd88k
kedbbbbbbbbbbbbdbk
kedbkkkkkkkkkkbdbk
kedbkWWWWWWWWkbdbk
kedbkWWWWWWWWkbdbk
kedbkWWWWWWWWkbdbk
kedbkWWWDWWWWkbdbk
kedbkWWDCDWWWkbdbk
kedbkWWWDWWWWkbdbk
kedbkWWWWWWWWkbdbk
kedbkWWWWWWWWkbdbk
kedbkkkkkkkkkkbdbk
kedbbbbbbbbbbbbdbk
k9ddddddddddddd88k
k98bbbbbbbbbbbb88k
.kkkkkkkkkkkkkkkk.
..kkkkkkkkkkkkkk..
.k99999999999999k.
k8883338883338883k
k8833388833388833k
k8333888333888333k
k3338883338883338k
.k33333333333333k.
..kkkkkkkkkkkkkk..
rrrLrrBBBBBBBBBBBB
rrLrLrBBBBBBBBBBBB
rLrrrLBBBBBBBBBBBB
LrrLrrBBBBBBBBBBBB
rLrrrLBBBBBBBBBBBB
rrLrLrBBBBBBBBBBBB
)";

enum WindowsSet { WINDOW, BAR, TILE };

library::Sprite Piece(int frame, int u, int v, int width, int height) {
    library::Sprite sprite;
    sprite.FrameNo = frame;
    sprite.TexId = 0;
    sprite.U = u;
    sprite.V = v;
    sprite.W = width;
    sprite.H = height;
    return sprite;
}

std::shared_ptr<library::ResourceManager> MakeWindows() {
    PackageOfPictures pictures;
    pictures.AddPicture(PICTURES);
    std::vector<library::Sprite> window, bar;
    for (int i = 0; i < 9; ++i) window.push_back(Piece(i, i % 3 * 6, i / 3 * 6, 6, 6));
    for (int i = 0; i < 3; ++i) bar.push_back(Piece(i, i * 6, 18, 6, 8));
    pictures.AddSeb({9, {window}, {}});
    pictures.AddSeb({3, {bar}, {}});
    pictures.AddSeb({1, {{Piece(0, 0, 26, 6, 6)}}, {}});
    return pictures.Load();
}

class WindowsPage : public Page {
public:
    void Draw(Sheet& sheet, Box) override {
        DrawScales(sheet);
        DrawBars(sheet);
        DrawWraps(sheet);
    }

private:
    library::Seb& Get(WindowsSet set) const { return *package_->GetSeb(set); }

    void DrawScales(Sheet& sheet) {
        sheet.Label("大きさ  The same at 100, 200, 225 and 300 per cent", 10, 6, RED_DARK);
        const Box box = {10, 22, 386, 64};
        sheet.Fill(box, JADE);
        float left = 4;
        for (const float percent : {100.0f, 200.0f, 225.0f, 300.0f}) {
            const float scale = percent / 100 / static_cast<float>(sheet.Scale());  // dots of the page to one here
            const Box place = {box.x + left, box.y + 4, 42 * scale, 38 * scale};
            const LibraryPaint paint(g_, sheet, place, percent);
            Get(WINDOW).DrawRect(g_, 0, 0, 41, 27, 0);
            Get(BAR).DrawHorizontal(g_, 0, 28, 41, 0);
            left += 42 * scale + 6;
        }
        const LibraryPaint paint(g_, sheet, {box.x + 262, box.y + 4, 118, 56});
        for (int i = 0; i < 4; ++i) {
            const float x = static_cast<float>(30 * i), y = static_cast<float>(10 * i);
            Get(WINDOW).DrawRect(g_, x, y, 27 - 4 * i, 56 - 12 * i, 0);
        }
    }

    void DrawBars(Sheet& sheet) {
        sheet.Label("帯  Bars and gauges", 10, 94, RED_DARK);
        const Box box = {10, 110, 180, 56};
        sheet.Fill(box, EARTH);
        const LibraryPaint paint(g_, sheet, box);
        for (int i = 0; i < 4; ++i) {
            Get(BAR).DrawHorizontal(g_, 4, 4 + 12 * static_cast<float>(i), 8 + 24 * i, 0);
            Get(BAR).DrawRatio(g_, 104, 4 + 12 * static_cast<float>(i), 100 + 350 * static_cast<float>(i), 100, 1);
        }
    }

    void DrawWraps(Sheet& sheet) {
        static constexpr std::array<std::pair<Wrap, const char*>, 5> WRAPS = {{{Wrap::Repeat, "repeat"},
                                                                               {Wrap::Magnify, "magnify"},
                                                                               {Wrap::Scale, "scale"},
                                                                               {Wrap::Ratio, "ratio"},
                                                                               {Wrap::Clamp, "clamp"}}};
        sheet.Label("敷きつめ  Ways to cover an area", 206, 94, RED_DARK);
        for (std::size_t i = 0; i < WRAPS.size(); ++i) {
            const Box box = {206 + 39 * static_cast<float>(i), 110, 34, 40};
            sheet.Fill(box, SAND);
            sheet.LabelCentred(WRAPS[i].second, {box.x - 2, 153, 38, 8}, INK, 8);
            const LibraryPaint paint(g_, sheet, box);
            const float size = WRAPS[i].first == Wrap::Ratio ? 250 : 27;
            Get(TILE).DrawRect(g_, 3, 3, size, size, 0, WRAPS[i].first, WRAPS[i].first);
        }
    }

    Graphics g_;
    std::shared_ptr<library::ResourceManager> package_ = MakeWindows();
};

}  // namespace

std::unique_ptr<Page> MakeWindowsPage() { return std::make_unique<WindowsPage>(); }

}  // namespace showroom
