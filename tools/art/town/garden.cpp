#include "tools/art/town/garden.h"

#include <cmath>

#include "tools/art/base/chance.h"

namespace art {
namespace {

// A typed picture that stands in the middle of its cell, (0, 10), with its lowest row on the ground.
Sprite Standing(int reach, const Picture& art) {
    const Picture p = art.Padded(1);
    return PaintedSprite(p.WithOrigin({p.Width() / 2, p.Height() - 12}).Outlined(), {8, 8, 12, 12}, reach);
}

Sprite Lying(Footprint ground, const Picture& floor) {
    Sprite s;
    s.floor = floor;
    s.ground = ground;
    return s;
}

}  // namespace

Sprite Pond() {
    struct Pool {
        double x, y, rx, ry;
    };
    constexpr Pool pools[] = {{4, 22, 30, 13}, {30, 26, 22, 10}};
    const auto inside = [&](int x, int y, double more) {
        for (const Pool& q : pools)
            if (std::hypot((x - q.x) / (q.rx + more), (y - q.y) / (q.ry + more * .7)) <= 1) return true;
        return false;
    };
    Picture p(96, 48, {34, 0});
    p.Fill(p.Area(), [&](int x, int y) {
        const int half = y > 24, stone = FloorDiv(x + 2 * half, 5);
        if (inside(x, y, 0)) return !inside(x, y - 2, 0) ? Heather : !inside(x, y - 5, 0) ? WaterDark : Water;
        if (inside(x, y, 3.5)) {  // a rim of rounded stones
            if (Wrap(x + 2 * half, 5) == 0) return StoneDark;
            return Scatter(stone, half) % 3 ? StoneLight : Stone;
        }
        return inside(x, y - 1, 3.5) ? Heather : Clear;
    });
    p.Hline(-6, 24, 6, WaterLight);
    p.Hline(14, 29, 8, WaterLight);
    p.Hline(26, 23, 4, Frost);
    p.Draw(Picture::Typed("..44W..\nW444W44\n..44W.."), {8, 21});
    p.Draw(Picture::Typed(".48.4\n48844\n.48.4"), {16, 30});  // carps
    p.Draw(Picture::Typed(".ij.\niihi\n.hh.\n..B."), {30, 27});
    p.Draw(Picture::Typed(".iij.\nihhii\n.hhh."), {-14, 21});  // water lilies
    return Lying({0, 0, 60, 40}, p);
}

Sprite SteppingStones() {
    Picture p(72, 40, {12, 0});
    for (int k = 0; k < 6; ++k) {
        const int x = 50 - k * 11, y = 34 - k * 5 - k % 2 * 3;
        p.Disc(x, y + 1, 4.2, 2.2, Heather);
        p.Disc(x, y, 4.2, 2.2, Stone);
        p.Disc(x - .6, y - .5, 3.2, 1.4, StoneLight);
    }
    return Lying({0, 0, 60, 20}, p);
}

Sprite Rocks(int kind) {
    constexpr std::string_view tall = R"(
...%%%Z......
..%%%%ZZZ....
.%%%%ZZZXX%%.
%%%%ZZZXXX%ZZ
ZZZZZXXXXXZXX
.XXXXVVVVVVVV
)",
                               small = R"(
..%ZZ...
.%%%ZZX.
%%%ZZZXX
ZZZXXXXV
.XVVVVV.
)";
    return Standing(7, Picture::Typed(kind % 2 ? small : tall));
}

Sprite Irises() {
    Picture p(24, 16);
    for (Point at : {Point{9, 0}, {2, 3}, {15, 3}, {7, 7}})
        p.Draw(Picture::Typed("..y..\n.yxy.\ny.9.y\n..i..\n.ii..\nh.i.h\nh.ih.\n.hih."), at);
    return Standing(0, p);
}

Sprite Crane() {
    return Standing(0, Picture::Typed(R"(
..44........
..Wk........
77Wk........
...W........
...WW.......
....WWWWW...
....WWWWWWkk
....SWWWWkkk
.....SSSS...
.....V.w....
.....V.w....
.....V.w....
)"));
}

Sprite Ducks() {
    const Picture drake = Picture::Typed(R"(
..HH.....
7IHgk....
..WW.EbEb
..bEEFFb.
...bbbb..
)");
    Picture p(20, 11);
    p.Draw(drake);
    p.Draw(drake.Recoloured("HIgW", "EFbE"), {10, 5});
    return Standing(0, p);
}

Sprite Cat() {
    return Standing(3, Picture::Typed(R"(
W..o......
WWWoo....o
WkWkW....o
WWBWWWooWW
.WWWWooWW.
..WWWWWWS.
..W.W.W.S.
)"));
}

Sprite Banner(const Ramp& cloth) {
    Picture p(12, 58);
    p.Vline(0, 2, 56, WoodLight);
    p.Vline(1, 2, 56, WoodDark);
    p.Hline(0, 3, 11, Wood);
    p.Fill({0, 0, 2, 2}, GoldLight);
    for (int k = 0; k < 34; ++k) {
        const int sway = k > 12 && k < 24;
        p.Hline(2 + sway, 4 + k, 9, cloth[3]);
        p.Put(2 + sway, 4 + k, cloth[2]);
        p.Put(10 + sway, 4 + k, cloth[2]);
    }
    p.Hline(2, 37, 9, cloth[2]);
    p.Disc(6.5, 13, 2.5, 2.5, White);
    p.Fill({6, 20, 2, 5}, White);
    p.Fill({7, 28, 2, 5}, White);
    return Standing(0, p);
}

Sprite CarpStreamers() {
    const Picture carp = Picture::Typed(R"(
..LLLLLLLL..........L.
.QQQQQQQQQQQQQL....LL.
WWWQWQWQWQQQQQQQQLLL..
WkWQQWQWQWQQWQQQQQL...
WWWQWQWQWQQQQQQQQLLL..
.NNNNNNNNNNNNNL....LL.
..LLLLLLLL..........L.
)");
    Picture p(26, 88);
    p.Vline(1, 4, 84, WoodLight);
    p.Vline(2, 4, 84, WoodDark);
    p.Draw(Picture::Typed(".99.\n9008\n9087\n.77."));
    p.Draw(carp, {3, 8});
    p.Draw(carp.Recoloured("LQN", "345"), {3, 18});
    p.Draw(carp.Recoloured("LQN", "st$"), {3, 28});
    return Standing(0, p);
}

}  // namespace art
