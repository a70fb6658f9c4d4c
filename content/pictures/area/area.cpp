// The three lands, as the choice at a new game shows them. The advisor stands right of the middle, at the lower edge.
#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/interface/frames.h"
#include "tools/art/interface/scenery.h"
#include "tools/art/interface/shapes.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

constexpr Rect VIEW{0, 0, 260, 44};  // wider than what is shown, so that nothing comes round
constexpr int SHOWN = 176;

// Cuts the view to its left 176 columns and sets it 2 pixels in from each side, which leaves room
// for the bevel. The result is 180 x 48.
Picture Mounted(const Picture& view) {
    Picture p(SHOWN + 4, VIEW.h + 4, {}, WoodDeep);
    Bevel(p, p.Area().Inset(1), GoldLight, Gold, GoldDark, 0);
    p.Draw(view.Cropped({0, 0, SHOWN, VIEW.h}), {2, 2});
    return p;
}

void Grove(Picture& p, std::string_view dye, std::initializer_list<Point> feet) {
    // The letters j, i and h are exchanged in order for the three of `dye`, so "DCB" turns j into
    // D. The trunk, b, keeps its colour.
    const Picture tree = Sticker("..jji..\n.jjiii.\njjiiiih\niiihihh\n.hhhhh.\n...b...").Recoloured("jih", dye);
    for (Point foot : feet) p.Draw(Standing(tree), foot);
}

Picture Basin() {
    Picture p = BandedSky(VIEW.w, VIEW.h, {{0, WaterLight}, {16, Frost}});
    // Painted from back to front: pale peaks, green hills, ground, halls, trees and clouds.
    // Whatever comes later covers what is there.
    for (Point peak : {Point{20, 3}, {96, 8}, {160, 2}}) PaintHill(p, peak, 60, 34, {TileLight, TilePale}, 0);
    for (Point peak : {Point{0, 12}, {56, 15}, {140, 14}}) PaintHill(p, peak, 52, 36, {Jade, JadeLight, JadePale}, 0);
    // A road centred on x = 76 that widens towards the viewer: 7 pixels across at y = 28 and 37 at
    // y = 43. Rows 37 and 38 are a street across it.
    p.Fill({0, 28, VIEW.w, 16},
           [](int x, int y) { return std::abs(x - 76) < y - 24 || y == 37 || y == 38 ? Earth : Grass; });
    p.Draw(FarHall(21, 2, ramp::jade), {76, 31});
    p.Draw(FarHall(11, 3, ramp::slate), {22, 42});
    for (Point foot : {Point{46, 36}, {108, 35}, {134, 36}, {160, 37}}) p.Draw(FarHall(11, 1, ramp::slate), foot);
    Grove(p, "DCB", {{6, 40}, {38, 45}, {50, 46}, {100, 45}, {147, 44}, {170, 45}, {121, 32}});
    p.Draw(Clouds(false, VIEW, {{104, -4, 60, 11}, {134, 2, 60, 9}}));
    return p;
}

Picture Vale() {
    Picture p = BandedSky(VIEW.w, VIEW.h, {{0, BlueLight}, {14, Frost}});
    for (Point peak : {Point{70, 1}, {104, 6}}) PaintHill(p, peak, 34, 44, {White, TilePale, TileLight}, 0);
    for (Point peak : {Point{12, -3}, {160, -4}}) PaintHill(p, peak, 66, 46, {JadeDark, Jade, Jade, JadeLight}, 0);
    p.Fill({0, 24, VIEW.w, 20}, [](int x, int y) {  // terraces
        // Counts rows down from a wavy upper edge. At x = 20 the cosine adds 3, so y = 33 gives 5,
        // a golden terrace, and y = 35 gives 7, the leafy rim that closes each group of four rows.
        // Negative values lie above the fields.
        const int step = y - 31 + int(3 * std::cos((x - 20) * .045));
        return step < 0 ? Clear : step % 4 == 3 ? Leaf : step / 4 % 2 ? GoldLight : GrassLight;
    });
    // Slanting white streaks make the falling water. The pool is drawn afterwards and covers its
    // foot.
    p.Fill({142, 6, 6, 38}, [](int x, int y) { return (y + x * 3) % 7 < 3 ? White : WaterLight; });
    p.Ellipse({128, 37, 36, 12}, Water);
    p.Ellipse({138, 36, 14, 4}, White);
    for (Point foot : {Point{44, 34}, {70, 39}, {94, 36}})
        p.Draw(FarHall(11, 1, ramp::hemp).Recoloured("24S", "abd"), foot);
    Grove(p, "543", {{8, 16}, {24, 26}, {4, 34}, {134, 22}, {157, 14}, {168, 32}, {56, 45}});
    Grove(p, "98o", {{17, 12}, {14, 29}, {33, 21}, {126, 32}, {166, 20}});
    return p;
}

Picture Shore() {
    Picture p = BandedSky(VIEW.w, VIEW.h, {{0, WaterLight}, {12, Silk}});
    // Drawn before the sea, which hides whatever of it reaches below row 18.
    p.Draw(Ring(7, 7, Vermilion), {24, 13});
    PaintHill(p, {166, 4}, 56, 26, {Jade, JadeLight}, 0);
    p.Fill({0, 18, VIEW.w, 26}, [](int x, int y) {
        // How far a pixel lies to the land side of the shore, which runs down to the left: it is 0
        // at x = 149 in row 18 and at x = 118 in row 30. The sine makes the line uneven.
        const int inland = x - 150 + (y - 18) * 5 / 2 + int(4 * std::sin(y * .5));
        if (inland > 0) return inland < 6 ? Sand : inland < 44 ? Earth : Grass;
        // Surf next to the beach, then a band of shallow water.
        if (inland > -16) return inland > -5 ? White : WaterLight;
        // Glints on each third row. The square of y shifts them from row to row, so they do not
        // line up in columns.
        return y % 3 == 0 && Wrap(x + y * y, 26) < 6 ? WaterLight : y < 22 ? WaterDark : Water;
    });
    p.Draw(
        Sticker("KKKKKKKKKKKKKKK\n.5444444444443.\n...4...4...4...\n.5444444444443.\n...4.......4...\n...4.......4...\n"
                "...4.......4...\n...4.......4...\n..543.....543.."),
        {66, 22});
    const Picture boat = Sticker("....b.....\n..WWWWS...\n..WWWWS...\n..W33WS...\n..WWWWS...\nd...b....d\n.dddccccb.");
    for (Point at : {Point{14, 30}, {44, 14}}) p.Draw(boat, at);
    for (Point foot : {Point{154, 31}, {162, 42}}) p.Draw(FarHall(11, 1, ramp::bark).Recoloured("24S", "abe"), foot);
    Grove(p, "ihn", {{171, 26}, {141, 40}});
    for (int i = 0; i < 2; ++i) p.Draw(FlyingCrane(i == 0), {78 + 20 * i, 2 + 3 * i});
    return p;
}

}  // namespace

void Paint(pack::Package& package) {
    // The three pictures are told apart only by their place in this list, so their order matters.
    SetOn(package, "Bg", "Bg", {Mounted(Basin()), Mounted(Vale()), Mounted(Shore())});
}

}  // namespace art::content
