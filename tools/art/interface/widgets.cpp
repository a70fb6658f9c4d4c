#include "tools/art/interface/widgets.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/art/interface/icons.h"

namespace art {
namespace {

struct ToneColours {
    Colour light, face, shade, lip, label, labelEdge;
};

const ToneColours& ColoursOf(Tone tone) {
    static constexpr ToneColours TONES[] = {
        {Coral, Vermilion, Red, RedDark, White, RedDark},        {Grass, Leaf, LeafDark, JadeDeep, White, JadeDeep},
        {BlueLight, Blue, WaterDeep, TileDeep, White, TileDeep}, {WoodPale, WoodLight, Wood, WoodDark, WoodDeep, Clear},
        {GoldPale, GoldLight, Gold, GoldDark, RedDeep, Clear},   {White, Paper, Earth, Sand, Ink, Clear},
    };
    return TONES[int(tone)];
}
constexpr ToneColours OFF{Stone, StoneDark, Heather, Dusk, Stone, Heather};

// The raised body shared by every button; returns where its face lies.
Rect ButtonBody(Picture& c, Rect r, const ToneColours& t, Press press, int cut) {
    if (press == Press::Down) {
        Plate(c, {r.x, r.y + 2, r.w, r.h - 2}, Ink, cut);
        const Rect face{r.x + 1, r.y + 3, r.w - 2, r.h - 4};
        Bevel(c, face, t.lip, t.shade, t.shade, cut - 1);
        return face;
    }
    Plate(c, r, Ink, cut);
    Plate(c, r.Inset(1), t.lip, cut - 1);
    const Rect face{r.x + 1, r.y + 1, r.w - 2, r.h - 5};
    Bevel(c, face, t.light, t.face, t.shade, cut - 1);
    c.Hline(face.x + 3, face.y + 2, 4, t.light);  // a glint, so that it looks polished
    c.Hline(face.x + 9, face.y + 2, 1, t.light);
    return face;
}

void WriteLabel(Picture& c, Rect r, std::string_view label, const ToneColours& t) {
    TextCentred(c, r, label, {t.label, Clear, t.labelEdge, true});
}

}  // namespace

void Button(Picture& c, Rect r, std::string_view label, Tone tone, Press press, std::string_view icon_name) {
    const ToneColours& t = press == Press::Off ? OFF : ColoursOf(tone);
    Rect face = ButtonBody(c, r, t, press, 3);
    if (r.w >= 100)  // long ones are held by gilded studs
        for (int x : {face.x + 5, face.Right() - 10}) {
            const int y = face.y + face.h / 2 - 2;
            Plate(c, {x, y, 5, 5}, press == Press::Off ? t.shade : GoldDeep, 1);
            Plate(c, {x, y, 4, 4}, press == Press::Off ? t.light : GoldLight, 1);
            c.Put(x + 1, y + 1, press == Press::Off ? t.light : White);
        }
    if (!icon_name.empty()) {
        const int gap = 3, whole = 16 + gap + TextWidth(label, true), left = face.x + (face.w - whole) / 2;
        const Picture& picture = Icon(icon_name);
        if (press == Press::Off) c.DrawFlat(picture, {left, face.y + (face.h - 16) / 2}, t.shade);
        else c.Draw(picture, {left, face.y + (face.h - 16) / 2});
        face = {left + 16 + gap, face.y, whole - 16 - gap, face.h};
    }
    WriteLabel(c, face, label, t);
}

void RoundButton(Picture& c, int x, int y, std::string_view icon_name, Tone tone, Press press) {
    const ToneColours& t = press == Press::Off ? OFF : ColoursOf(tone);
    const Rect face = ButtonBody(c, {x, y, 22, 24}, t, press, 5);
    if (press == Press::Off) c.DrawFlat(Icon(icon_name), {x + 3, face.y + (face.h - 16) / 2}, t.shade);
    else c.Draw(Icon(icon_name), {x + 3, face.y + (face.h - 16) / 2});
}

void Tab(Picture& c, Rect r, std::string_view icon_name, bool open) {
    if (!open) r = {r.x, r.y + 3, r.w, r.h - 3};
    c.Fill({r.x, r.y + 6, r.w, r.h - 6}, Ink);
    Plate(c, {r.x, r.y, r.w, 12}, Ink, 4);
    const Colour face = open ? Paper : Red, light = open ? White : Coral, shade = open ? Earth : RedDark;
    Plate(c, {r.x + 1, r.y + 1, r.w - 2, 11}, light, 3);
    c.Fill({r.x + 1, r.y + 6, r.w - 2, r.h - 6}, face);
    Plate(c, {r.x + 2, r.y + 2, r.w - 4, 10}, face, 2);
    c.Vline(r.x + 1, r.y + 4, r.h - 4, light);
    c.Vline(r.Right() - 2, r.y + 4, r.h - 4, shade);
    if (open) {
        c.Hline(r.x + 5, r.y + 1, r.w - 10, Vermilion);
        c.Hline(r.x + 4, r.y + 2, r.w - 8, Vermilion);
    }
    c.Draw(Icon(icon_name), {r.x + (r.w - 16) / 2, r.y + (open ? 5 : 3)});
}

Picture Tassel(Tone tone) {
    const ToneColours& t = ColoursOf(tone);
    const std::string to{PALETTE[t.light].letter, PALETTE[t.face].letter, PALETTE[t.shade].letter};
    return Sticker(R"(
...44...
..5..3..
..5443..
...43...
..9988..
.999887.
..5443..
.554433.
.545433.
.545433.
.545433.
.545433.
.5.4.3..
)")
        .Recoloured("543", to);
}

void TitleBar(Picture& c, Rect r, std::string_view title, Tone tone, Weave weave) {
    const ToneColours& t = ColoursOf(tone);
    c.Fill({r.x + 2, r.Bottom(), r.w - 4, 1}, Ink);  // its shadow on the window
    Plate(c, r, Ink, 2);
    Bevel(c, r.Inset(1), GoldPale, GoldLight, GoldDark, 1);
    const Rect cloth = r.Inset(3);
    c.Fill(cloth, Brocade(weave, t.shade, t.face));
    c.Hline(cloth.x, cloth.y, cloth.w, t.lip);
    const int w = TextWidth(title, true) + 22;  // a calm field for the words
    const Rect field{r.x + (r.w - w) / 2, r.y + 1, w, r.h - 2};
    Plate(c, {field.x - 1, field.y, field.w + 2, field.h}, GoldDeep, 3, Corner::Notch);
    Bevel(c, field, GoldPale, GoldLight, GoldDark, 3, Corner::Notch);
    Plate(c, field.Inset(2), t.lip, 3, Corner::Notch);
    TextCentred(c, field, title, {White, Clear, Clear, true});
}

void Gauge(Picture& c, Rect r, int value, int most, Tone tone) {
    const ToneColours& t = ColoursOf(tone);
    Plate(c, r, Ink, 2);
    Bevel(c, r.Inset(1), WoodDeep, WoodDeep, WoodDark, 1);
    const Rect tube = r.Inset(2);
    const int filled = std::clamp(tube.w * value / std::max(most, 1), 0, tube.w);
    for (int y = 0; y < tube.h; ++y) {
        const Colour shade = y < 2 ? t.light : y < tube.h - 2 ? t.face : t.shade;
        c.Hline(tube.x, tube.y + y, filled, shade);
    }
    if (filled > 2) c.Vline(tube.x + filled - 1, tube.y, tube.h, t.light);
    for (int x = tube.x + 14; x < tube.Right() - 4; x += 15) {  // the knots of the stalk
        const bool wet = x < tube.x + filled - 1;
        c.Vline(x, tube.y, tube.h, wet ? t.shade : Ink);
        if (wet) {
            c.Put(x + 1, tube.y, White);
            c.Put(x + 1, tube.y + 1, White);
        }
    }
}

void Stars(Picture& c, int x, int y, int lit, int of) {
    static const Picture star = Sticker(R"(
...0...
...9...
0999998
.99998.
.99988.
.98.88.
)");
    for (int i = 0; i < of; ++i) c.Draw(i < lit ? star : star.Recoloured("098", "vvO"), {x + i * 9, y});
}

namespace {

void ThoughtShape(Picture& shape, Rect body, int tail_x) {  // a cloud, and two bubbles below it
    const int lobes = std::max(body.w / 17, 2);
    for (int i = 0; i < lobes; ++i) {
        const int x = body.x + 2 + i * (body.w - 24) / (lobes - 1);
        shape.Ellipse({x, body.y - 3 + i % 2, 20, 16}, White);
        shape.Ellipse({x, body.Bottom() - 13 - i % 2, 20, 16}, White);
    }
    shape.Ellipse({body.x - 4, body.y + 2, 18, body.h - 4}, White);
    shape.Ellipse({body.Right() - 14, body.y + 2, 18, body.h - 4}, White);
    shape.Fill(body.Inset(5), White);
    shape.Ellipse({body.x + tail_x - 3, body.Bottom() + 5, 6, 5}, White);
    shape.Ellipse({body.x + tail_x - 6, body.Bottom() + 11, 3, 3}, White);
}

void ShoutShape(Picture& shape, Rect body) {  // teeth all round
    Plate(shape, body.Inset(2), White, 3);
    for (int k = 0; k < 4; ++k) {
        for (int x = body.x + 5; x < body.Right() - 8; x += 10) {
            shape.Hline(x + k, body.y + 1 - k, 7 - 2 * k, White);
            shape.Hline(x + k, body.Bottom() - 2 + k, 7 - 2 * k, White);
        }
        for (int y = body.y + 5; y < body.Bottom() - 8; y += 9) {
            shape.Vline(body.x + 1 - k, y + k, 7 - 2 * k, White);
            shape.Vline(body.Right() - 2 + k, y + k, 7 - 2 * k, White);
        }
    }
}

void SpeechShape(Picture& shape, Rect body, int tail, bool tail_left) {
    Plate(shape, body, White, 5);
    for (int k = 0; k < 7; ++k)
        if (tail_left) shape.Vline(body.x - 1 - k, body.y + tail + k / 2, 7 - k, White);
        else shape.Hline(body.x + tail + k / 2, body.Bottom() + k, 7 - k, White);
}

}  // namespace

void Balloon(Picture& c, Rect r, int tail, Talk talk, bool tail_left) {
    constexpr int margin = 16;
    const Rect body{margin, margin, r.w, r.h};
    Picture shape(r.w + 2 * margin, r.h + 2 * margin);
    if (talk == Talk::Think) ThoughtShape(shape, body, tail);
    else if (talk == Talk::Shout) ShoutShape(shape, body);
    else SpeechShape(shape, body, tail, tail_left);
    const Picture flat = shape;  // a darker lower edge gives the paper its thickness
    EachPixel(flat.Area(), [&](int x, int y) {
        if (flat.At(x, y) && (!flat.At(x, y + 1) || !flat.At(x + 1, y))) shape.Put(x, y, Earth);
    });
    c.Draw(shape.Outlined(talk == Talk::Shout ? RedDark : WoodDeep), {r.x - margin, r.y - margin});
}

void ThoughtIcon(Picture& c, int x, int y, std::string_view icon_name) {
    Balloon(c, {x, y, 22, 21}, 8);
    c.Draw(Icon(icon_name), {x + 3, y + 2});
}

namespace {

Picture Roller(int height) {  // an ivory rod with golden ends
    constexpr Colour shades[] = {WoodPale, White, Paper, Paper, Paper, Earth, Earth, Sand};
    const Picture knob = Picture::Typed("..dccb..\n..dccb..\n.998887.\n.998887.");
    Picture rod(10, height);
    for (int i = 0; i < 8; ++i) rod.Vline(1 + i, 5, height - 10, shades[i]);
    EachPixel(knob.Area(), [&](int x, int y) {
        rod.Put(1 + x, 1 + y, knob.At(x, y));
        rod.Put(1 + x, height - 2 - y, knob.At(x, y));
    });
    return rod.Outlined();
}

}  // namespace

void Handscroll(Picture& c, Rect r) {
    const Rect sheet{r.x + 5, r.y + 4, r.w - 10, r.h - 8};
    c.Fill(sheet.Inset(0, -1), WoodDeep);
    c.Fill(sheet, White);
    for (int y : {sheet.y, sheet.Bottom() - 3})
        c.Fill({sheet.x, y, sheet.w, 3}, [](int px, int py) { return (px + py) % 4 < 2 ? PurpleDark : Purple; });
    c.Hline(sheet.x, sheet.y + 3, sheet.w, GoldLight);
    c.Hline(sheet.x, sheet.Bottom() - 4, sheet.w, GoldLight);
    c.Vline(sheet.x + 5, sheet.y + 4, sheet.h - 8, Earth);
    c.Vline(sheet.x + 6, sheet.y + 4, sheet.h - 8, Paper);  // the roller's shadow
    for (int x : {r.x, r.Right() - 10}) c.Draw(Roller(r.h + 2), {x, r.y - 1});
}

void HangingPlaque(Picture& c, Rect r, std::string_view icon_name, std::string_view label, bool chosen) {
    static constexpr ToneColours PLAIN{Paper, WoodPale, WoodLight, Wood, WoodDeep, Clear};
    const ToneColours& t = chosen ? ColoursOf(Tone::Gold) : PLAIN;
    const bool low = r.w > r.h;  // the label stands beside the icon, not under it
    const int half = r.w / 2, rise = low ? 4 : 7, top = 4;
    Picture p(r.w, r.h);
    p.Polygon({{half, top}, {r.w - 1, top + rise}, {r.w - 1, r.h - 1}, {1, r.h - 1}, {1, top + rise}}, t.face);
    p = p.Outlined(Ink);
    p.Hline(2, r.h - 3, r.w - 4, t.shade);
    p.Vline(r.w - 3, top + rise + 1, r.h - top - rise - 4, t.shade);
    p.Vline(1, top + rise + 1, r.h - top - rise - 3, t.light);
    for (int i = 0; i < half; ++i)  // the little roof
        for (int k = 0; k < 3; ++k) {
            const int y = top + i * rise / half + k;
            p.Put(half - 1 - i, y, k == 0 ? Coral : k == 1 ? Red : RedDark);
            p.Put(half + i, y, k == 0 ? Vermilion : RedDark);
        }
    c.Vline(r.x + half - 1, r.y - 2, 6, RedDeep);
    c.Vline(r.x + half, r.y - 2, 6, Coral);  // the cord
    c.Draw(p, {r.x, r.y});
    const Rect words = low ? Rect{r.x + 21, r.y + 10, r.w - 23, 18} : Rect{r.x, r.y + 31, r.w, 18};
    c.Draw(Icon(icon_name), low ? Point{r.x + 4, r.y + 10} : Point{r.x + half - 8, r.y + 14});
    TextCentred(c, words, label, {chosen ? RedDeep : WoodDeep});
}

void MenuBar(Picture& c, Rect r, std::span<const MenuItem> items, int chosen) {
    c.Fill(r, RedDeep);
    c.Fill({r.x, r.y, r.w, 6}, Red);
    c.Hline(r.x, r.y - 1, r.w, Ink);
    c.Hline(r.x, r.y, r.w, Coral);
    c.Hline(r.x, r.y + 5, r.w, GoldLight);
    c.Hline(r.x, r.y + 6, r.w, Ink);
    const int n = int(items.size()), w = std::min((r.w - 2) / n - 4, 74), gap = (r.w - n * w) / (n + 1);
    for (int i = 0; i < n; ++i) {
        const MenuItem& item = items[std::size_t(i)];
        const Rect plaque{r.x + gap + (r.w - gap) * i / n, r.y + 4, w, r.h - 4};
        HangingPlaque(c, plaque, item.icon, item.label, i == chosen);
        if (!item.news.empty()) Notice(c, plaque.Right() - 10, plaque.y + 2, item.news);
    }
}

void PriceTag(Picture& c, int right, int y, std::string_view amount, bool affordable) {
    const int w = DigitsWidth(amount, DigitSize::Medium);
    Digits(c, right - w, y, amount, DigitSize::Medium, affordable ? GOLD_DIGITS : LOSS_DIGITS);
}

void ScrollBar(Picture& c, Rect r, int first, int shown, int of) {
    Plate(c, r, Wood, 2);
    Plate(c, r.Inset(1), Sand, 1);
    const int room = r.h - 2, top = room * first / of, length = std::max(room * shown / of, 8);
    Plate(c, {r.x, r.y + 1 + top, r.w, length}, RedDeep, 2);
    Bevel(c, {r.x + 1, r.y + 2 + top, r.w - 2, length - 2}, Coral, Vermilion, Red, 1);
}

void Rule(Picture& c, int x, int y, int width) {
    c.Hline(x, y, width, Sand);
    const int mid = x + width / 2;
    c.Hline(mid - 6, y, 12, Paper);
    for (int i : {-4, 0, 4}) {
        const Colour colour = i ? Wood : Vermilion;
        c.Put(mid + i, y - 1, colour);
        c.Put(mid + i, y + 1, colour);
        c.Hline(mid + i - 1, y, 3, colour);
    }
}

void Ribbon(Picture& c, int cx, int y, std::string_view words, Tone tone) {
    const ToneColours& t = ColoursOf(tone);
    const int half = (TextWidth(words, true) + 20) / 2;
    Picture cloth(2 * half + 36, 29);
    const int mid = cloth.Width() / 2;
    for (int side : {-1, 1})
        for (int j = 0; j < 16; ++j) {
            const int notch = 5 - std::abs(j - 8) * 5 / 8, length = 16 - notch;  // swallow tail
            const int from = side < 0 ? mid - half - 14 + notch : mid + half - 2;
            cloth.Hline(from, 9 + j, length, j == 0 ? t.face : t.shade);
        }
    cloth = cloth.Outlined();
    for (int side : {-1, 1})  // the fold behind
        for (int j = 0; j < 4; ++j) cloth.Hline(side < 0 ? mid - half + j : mid + half - 6, 24 + j, 6 - j, Ink);
    Plate(cloth, {mid - half - 1, 1, 2 * half + 2, 24}, Ink, 1);
    Bevel(cloth, {mid - half, 2, 2 * half, 22}, t.light, t.face, t.shade, 0);
    cloth.Hline(mid - half, 3, 2 * half, GoldLight);
    cloth.Hline(mid - half, 22, 2 * half, GoldLight);
    TextCentred(cloth, {mid - half, 2, 2 * half, 22}, words, {t.label, Clear, t.labelEdge, true});
    c.Draw(cloth, {cx - mid, y - 1});
}

void Notice(Picture& c, int x, int y, std::string_view count) {
    const int w = std::max(CaptionWidth(count) + 6, 11);
    Plate(c, {x, y, w, 12}, Ink, 4);
    Bevel(c, {x + 1, y + 1, w - 2, 10}, Coral, Vermilion, RedDark, 3);
    Caption(c, x + (w - CaptionWidth(count) + 1) / 2, y + 3, count, {White});
}

void NextMark(Picture& c, int x, int y) { c.Draw(Sticker("5544433\n.54443.\n..543..\n...3..."), {x, y}); }

Picture FingerCursor() {
    return Sticker(R"(
........GGG.......
....WW..FGGG......
.554WWGGGGGGG.....
5444WWGGGGGGGGGGGG
4494WWGGGGGGGGGGWG
4444WWGGGGGGGFFFFF
4494WWGGGFGGGF....
3443WWGGGFGGGG....
.333PPFGGFFFFF....
......FGFGGG......
.......FFFFF......
)");
}

namespace {

bool IsInComma(double dx, double dy, double turn) {  // a round head with a tail that runs after it
    constexpr double circle = 2 * std::numbers::pi;
    const double r = std::hypot(dx, dy), behind = std::fmod(turn - std::atan2(dy, dx) + 2 * circle, circle);
    return std::hypot(dx - 4.3 * std::cos(turn), dy - 4.3 * std::sin(turn)) < 2.7 ||
           (behind < 1.9 && r > 5 + behind * 1.35);
}

}  // namespace

Picture Spinner(int step) {  // three commas chase each other round a drum head
    Picture c(24, 24);
    c.Ellipse({0, 0, 24, 24}, Ink);
    c.Ellipse({1, 1, 22, 22}, Gold);
    c.Ellipse({2, 2, 20, 20}, GoldDeep);
    c.Ellipse({3, 3, 18, 18}, Paper);
    constexpr Colour colours[] = {Red, WaterDeep, LeafDark};
    EachPixel(c.Area(), [&](int x, int y) {
        const double dx = x - 11.5, dy = y - 11.5;
        for (int k = 0; k < 3; ++k)
            if (std::hypot(dx, dy) <= 8.2 && IsInComma(dx, dy, (k + step / 8.) * 2 * std::numbers::pi / 3))
                c.Put(x, y, colours[k]);
    });
    return c;
}

Picture SeasonBadge(Season season) {
    static constexpr const char* EMBLEMS[] = {
        R"(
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
)",
        R"(
..........4443....
.........544443...
.........544443...
.........444433...
..WWW.....4433....
.WuuuWW...........
WuWWWuuW..........
uW...WuuW...WWW...
uu...uuuuW.WuuuWW.
tuu.uuuuuuWuuuuuuW
tuuuuuWWuuuuuWWuuu
ttuuWWttWWuuWttWuu
tttttttttttttttttt
.ttssttttsstttsstt
..ttttttttttttttt.
...sssssssssssss..
.....ssssssss.....
)",
        R"(
......44......
.....5443.....
.....5443.....
.44..5443..43.
.544.5443.443.
.554454434433.
..5544444433..
55445444434443
.5444544344433
..55444444433.
...554444333..
..5444334443..
..443.cc.433..
......cc......
......c.......
)",
        R"(
......WW......
....W.WW.W....
.....WWWW.....
.WW...WW...WW.
.WWW..WW..WWW.
...WW.WW.WW...
.W..WWWWWW..W.
.W..WWWWWW..W.
...WW.WW.WW...
.WWW..WW..WWW.
.WW...WW...WW.
.....WWWW.....
....W.WW.W....
......WW......
)"};
    static constexpr Colour FIELD[][3] = {
        {GrassLight, Grass, Leaf}, {White, Frost, BlueLight}, {GoldPale, Paper, Earth}, {Blue, WaterDeep, TileDeep}};
    const auto& field = FIELD[int(season)];
    Picture c(28, 28);
    c.Ellipse({0, 0, 28, 28}, Ink);
    c.Ellipse({1, 1, 26, 26}, GoldDark);
    c.Ellipse({1, 1, 25, 25}, GoldPale);
    c.Ellipse({2, 2, 24, 24}, Gold);
    c.Ellipse({3, 3, 22, 22}, GoldDeep);
    c.Ellipse({4, 4, 20, 20}, field[0]);
    c.Ellipse({5, 5, 19, 19}, field[1]);
    const Picture emblem = Picture::Typed(EMBLEMS[int(season)]).Padded(1).WithOrigin({});
    c.Draw(season == Season::Winter || season == Season::Summer ? emblem : emblem.Outlined(),
           {14 - emblem.Width() / 2, 14 - emblem.Height() / 2});
    return c;
}

void TopBar(Picture& c, int width, const TownState& s) {
    c.Fill({0, 0, width, 25}, Red);
    c.Hline(0, 0, width, Coral);
    c.Fill({0, 20, width, 2}, RedDark);
    c.Hline(0, 22, width, GoldLight);
    c.Hline(0, 23, width, GoldDark);
    c.Hline(0, 24, width, Ink);
    c.Draw(SeasonBadge(s.season), {1, 1});
    int x = 32;
    for (const auto& [number, unit] : {std::pair{s.year, "年"}, std::pair{s.month, "月"}}) {
        const std::string n = std::to_string(number);
        Digits(c, x, 7, n, DigitSize::Medium, WHITE_DIGITS);
        x += DigitsWidth(n, DigitSize::Medium) + 2;
        Text(c, x, 3, unit, {White, RedDeep, Clear, true});
        x += 17;
    }
    for (const TownState::Count& count : s.counts) {  // numbers sunk into dark lacquer
        const int w = DigitsWidth(count.amount, DigitSize::Medium) + 26;
        if (x + w > width - 24) break;
        DrawFrame(c, Frame::Well, {x + 9, 4, w - 9, 15});
        c.Draw(Icon(count.icon), {x + 2, 3});
        Digits(c, x + w - 4 - DigitsWidth(count.amount, DigitSize::Medium), 7, count.amount, DigitSize::Medium,
               count.tone);
        x += w + 3;
    }
}

}  // namespace art
