#include "tools/art/interface/frames.h"

#include <algorithm>

#include "tools/art/base/chance.h"

namespace art {

namespace {

int CutOfRow(int row, int cut, Corner corner) {
    if (row >= cut) return 0;
    if (corner == Corner::Notch) return cut;
    static constexpr int ROUND[7][6] = {{}, {1}, {2, 1}, {3, 1, 1}, {4, 2, 1, 1}, {5, 3, 2, 1, 1}, {6, 4, 3, 2, 1, 1}};
    return ROUND[std::min(cut, 6)][row];
}

Shader Woven(Colour ground, Colour thread, std::string_view rows) {
    const Picture tile = Picture::Typed(rows);
    return [=](int x, int y) { return tile.At(Wrap(x, tile.Width()), Wrap(y, tile.Height())) ? thread : ground; };
}

}  // namespace

// ---- shapes ---------------------------------------------------------------

void Plate(Picture& c, Rect r, Colour colour, int cut, Corner corner) {
    for (int j = 0; j < r.h; ++j) {
        const int in = CutOfRow(std::min(j, r.h - 1 - j), cut, corner);
        c.Hline(r.x + in, r.y + j, r.w - 2 * in, colour);
    }
}

void Bevel(Picture& c, Rect r, Colour light, Colour face, Colour shade, int cut, Corner corner) {
    Plate(c, r, shade, cut, corner);
    Plate(c, {r.x, r.y, r.w - 1, r.h - 1}, light, cut, corner);
    Plate(c, r.Inset(1), face, corner == Corner::Notch ? cut : std::max(cut - 1, 0), corner);
}

// ---- materials ------------------------------------------------------------

Shader Brocade(Weave weave, Colour ground, Colour thread) {
    switch (weave) {
    case Weave::Waves:
        return [=](int x, int y) {  // rows of fans, the lower row in front
            for (int row = y / 4 + 2; row >= y / 4 - 1; --row) {
                const int dx = Wrap(x + (row & 1) * 8, 16) - 8, dy = row * 4 + 4 - y;
                const int d = dx * dx + dx + dy * dy + dy;  // distance from a centre between pixels
                if (dy >= 0 && d < 66) return (d >= 46 || (d >= 16 && d < 30)) ? thread : ground;
            }
            return ground;
        };
    case Weave::Checks:
        return Woven(ground, thread, R"(
KKK...
KKK...
KKK...
...KKK
...KKK
...KKK
)");
    default:
        return Woven(ground, thread, R"(
...KKK...K
.KK...KK.K
.K.....KK.
K.......K.
K.......K.
K.......K.
.K.....KK.
.KK...KK.K
...KKK...K
KK.....KK.
)");
    }
}

Shader WoodGrain(Colour face, Colour grain, Colour glint) {
    return [=](int x, int y) {  // planks 12 high; the pattern repeats every 48 x 24
        const int plank = (y / 12) & 1, row = y % 12, i = (x + plank * 21) % 48;
        if (row == 0) return grain;
        if (row == 1) return glint;
        if (row == 5 && i >= 4 && i < 27) return grain;
        if (row == 8 && i >= 22 && i < 40) return grain;
        return face;
    };
}

// ---- nine-piece frames ----------------------------------------------------

void NineSlice::Draw(Picture& to, Rect r) const {
    const int e = edge, mw = art.Width() - 2 * e, mh = art.Height() - 2 * e;
    const auto source = [e](int i, int length, int middle, int whole) {
        if (i < e) return i;
        if (i >= length - e) return whole - (length - i);
        return e + (i - e) % middle;
    };
    for (int j = 0; j < r.h; ++j)
        for (int i = 0; i < r.w; ++i)
            to.Put(r.x + i, r.y + j, art.At(source(i, r.w, mw, art.Width()), source(j, r.h, mh, art.Height())));
}

namespace {

const char* const CORNER_FITTING = R"(
.66666666666.
6000000000986
6099999998876
60988888877..
6098778876...
609781876....
6098778 6....
609888776....
6098876......
609876.......
69887........
68776........
.666.........
)";

void PutOnCorners(Picture& c, const Picture& upper_left) {
    // The metal is lit from the upper left on every corner: only shapes are mirrored.
    const int far = c.Width() - upper_left.Width(), low = c.Height() - upper_left.Height();
    Picture lower_left(upper_left.Width(), upper_left.Height());
    EachPixel(lower_left.Area(),
              [&](int x, int y) { lower_left.Put(x, lower_left.Height() - 1 - y, upper_left.At(x, y)); });
    const auto flipped = [](const Picture& p) { return p.Mirrored().WithOrigin({}); };
    c.Draw(upper_left);
    c.Draw(flipped(upper_left).Recoloured("0", "9"), {far, 0});
    c.Draw(lower_left.Recoloured("0", "9"), {0, low});
    c.Draw(flipped(lower_left).Recoloured("09", "98"), {far, low});
}

NineSlice MakeFrame(Frame kind) {
    NineSlice f{Picture(48, 48), 16};
    Picture& c = f.art;
    const Rect all{0, 0, 48, 48};
    switch (kind) {
    case Frame::Window:
        Plate(c, all, Ink, 3);
        Bevel(c, all.Inset(1), Coral, Red, RedDark, 2);
        Plate(c, all.Inset(4), RedDeep, 1);
        Bevel(c, all.Inset(5), GoldLight, GoldDeep, Gold, 0);
        Bevel(c, all.Inset(7), Earth, Paper, Paper, 0);
        PutOnCorners(c, Picture::Typed(CORNER_FITTING));
        break;
    case Frame::Card:
        f.edge = 5;
        Plate(c, all, Sand, 3, Corner::Notch);
        Plate(c, all.Inset(1), White, 3, Corner::Notch);
        break;
    case Frame::Well:
        f.edge = 4;
        Plate(c, all, RedDeep, 2);
        Plate(c, {1, 1, 47, 47}, Red, 2);
        Plate(c, all.Inset(1), Ink, 1);
        break;
    case Frame::Slot:
        f.edge = 5;
        Plate(c, all, Wood, 2);
        Bevel(c, all.Inset(1), Sand, Earth, White, 1);
        break;
    case Frame::Board:
        c = Picture(60, 60);
        f.edge = 6;
        Plate(c, {0, 0, 60, 60}, Ink, 2);
        Bevel(c, {1, 1, 58, 58}, WoodPale, WoodLight, WoodDark, 1);
        c.Fill({2, 2, 56, 56}, WoodGrain(WoodLight, Wood, WoodPale));
        break;
    case Frame::Portrait:
        f.edge = 12;
        Plate(c, all, Ink, 2);
        Bevel(c, all.Inset(1), GoldPale, Gold, GoldDark, 1);
        c.Fill(all.Inset(2), Brocade(Weave::Checks, PurpleDark, Night));
        Bevel(c, all.Inset(7), GoldDark, Night, GoldLight, 0);
        c.Fill(all.Inset(9), Frost);
        break;
    case Frame::Count: break;
    }
    return f;
}

}  // namespace

const NineSlice& SliceOf(Frame kind) {
    static const std::vector<NineSlice> all = [] {
        std::vector<NineSlice> made;
        for (int i = 0; i < int(Frame::Count); ++i) made.push_back(MakeFrame(Frame(i)));
        return made;
    }();
    return all[int(kind)];
}

}  // namespace art
