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

}  // namespace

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
