#include "tools/art/interface/marks.h"

#include <cmath>
#include <numbers>

#include "tools/art/interface/icons.h"

namespace art {
namespace {

constexpr double TURN = 2 * std::numbers::pi;

Picture Drawn(std::string_view rows) { return Picture::Typed(rows).Padded(1).Outlined(Night).WithOrigin({}); }

bool IsInComma(double dx, double dy,
               double turn) {  // a round head with a tail that runs after it; the drum's radius is 12
    const double r = std::hypot(dx, dy), behind = std::fmod(turn - std::atan2(dy, dx) + 2 * TURN, TURN);
    return std::hypot(dx - 4.6 * std::cos(turn), dy - 4.6 * std::sin(turn)) < 2.9 ||
           (behind < 2 && r > 4.6 + behind * 1.55 && r < 7.7);
}

Picture Emblem(Season season) {
    switch (season) {
    case Season::Spring: return Icon("flower");
    case Season::Summer: return Icon("wave");
    case Season::Autumn: return Icon("maple");
    default: return Icon("snowflake");
    }
}

}  // namespace

Picture Finger(Way way) {
    const Picture hand = Drawn(R"(
.......GGG......
554W..GGGF......
544WGGGGGGGGGGGG
494WGGGGGGGGGGWG
444WGGGGGGFFFFFF
494WGGGGGGGG....
444SGGGGFFFF....
443SFGGGGGGF....
333S.FGGFFF.....
......FFFF......
)");
    return Pointing(hand.WithOrigin({14, 4}), way);
}

Picture GrabbingHand() {
    return Standing(Drawn(R"(
...55444443...
...44949433...
...WWWWWWSS...
...GGGGGGGF...
..GGGGGGGGGF..
.GGGGGGGGGGGF.
GGFGGGGGGGGGF.
GG.GGFGGFGGFGF
GF.GGFGGFGGFGF
.F.GFdGFdGFdF.
)"));
}

Picture LargeFinger(bool pressing) {
    const Picture hand = Drawn(R"(
.....GGG.............
....GWWGF............
....GWWGF............
....GGGGF............
....GGGGF............
....GGGGF............
....GGGGF............
....GGGGFdGGG........
....GGGGFdGGGFdGG....
....GGGGFdGGGFdGGFdG.
.GG.GGGGGFGGGFdGGFdGF
GGGdGGGGGGGGGGFGGFdGF
GGGFGGGGGGGGGGGGGGFGF
FGGGGGGGGGGGGGGGGGGGF
.FGGGGGGGGGGGGGGGGGGF
.FGGGGGGGGGGGGGGGGGFF
..FGGGGGGGGGGGGGGGGF.
...FGGGGGGGGGGGGGGFF.
....FFGGGGGGGGGGFFF..
.....FFFFFFFFFFFFF...
....WWWWWWWWWWWWWSS..
....SSSSSSSSSSSSSSU..
....555444444444433..
....549944994499433..
....549844984498433..
....444444444444333..
....333333333333322..
)")
                             .WithOrigin({7, 0});
    if (!pressing) return hand;
    constexpr int BENT = 3;  // the finger is seen shorter
    const Picture tip = hand.Cropped({-7, 0, hand.Width(), 4}).WithOrigin({7, 0});
    return Over(hand.Cropped({-7, 4 + BENT, hand.Width(), hand.Height()}).WithOrigin({7, -4}), tip).Trimmed();
}

std::vector<Picture> MoreMark() {
    const Picture mark = Embossed(TriangleShape(5, Way::Down), ramp::red);
    std::vector<Picture> frames;
    for (int down : {-1, -1, -1, -1, -1, 0, 0, 1, 1, 1, 0, 0}) frames.push_back(Moved(mark, {0, down}));
    return frames;
}

Picture DrumCrest(int size) {
    Picture p(size, size);
    const int step = std::max(size / 24, 1);
    int inset = 0;
    for (Colour ring : {Ink, GoldLight, GoldDark, Paper}) p.Ellipse(p.Area().Inset(step * inset++), ring);
    constexpr Colour COMMAS[] = {Red, WaterDeep, LeafDark};
    EachPixel(p.Area(), [&](int x, int y) {
        const double dx = (x + .5) * 24 / size - 12, dy = (y + .5) * 24 / size - 12;
        for (int k = 0; k < 3; ++k)
            if (IsInComma(dx, dy, k * TURN / 3)) p.Put(x, y, COMMAS[k]);
    });
    return Centred(p);
}

Picture SeasonBadge(Season season) {
    constexpr Colour FIELDS[] = {GrassLight, Frost, Paper, WaterDeep};
    const Colour field = FIELDS[int(season)];
    Picture p(22, 22), view(22, 22, {}, field);
    view.Draw(Emblem(season), {3, 3});
    p.Ellipse(p.Area(), Ink);
    p.Ellipse({1, 1, 20, 20}, [](int x, int y) { return x + y < 16 ? GoldPale : x + y < 27 ? Gold : GoldDark; });
    p.Ellipse({2, 2, 18, 18}, [&view](int x, int y) { return view.At(x, y); });
    return Centred(p);
}

Picture KemariBall(int size, int step) {  // two deerskins and the seam between them
    Picture p = Embossed(DiscShape(size - 2), ramp::white.Paler());
    const double turn = step * TURN / 8, middle = size % 2 ? 0 : .5;
    EachPixel(p.Area(), [&](int x, int y) {
        const double from_seam = (x + middle) * std::cos(turn) + (y + middle) * std::sin(turn);
        if (p.At(x, y) && p.At(x, y) != ramp::white[0] && std::abs(from_seam) < .6) p.Put(x, y, Vermilion);
    });
    return p;
}

std::vector<Picture> Burst(int reach, int frames, Colour colour) {
    std::vector<Picture> all;
    for (int frame = 0; frame < frames; ++frame) {
        const double time = (frame + 1.) / frames, out = 1 - (1 - time) * (1 - time), left = 1 - time;
        Picture p(2 * reach + 12, 2 * reach + 12, {reach + 6, reach + 6});
        if (frame == 0) p.Draw(Sparkle(reach * 2 / 3, colour));
        else if (time <= .6) p.Draw(Ring(int(reach * out * .8), time < .4 ? 2 : 1, time < .4 ? White : colour));
        for (int i = 0; frame > 0 && i < 8; ++i) {
            const double far = reach * out * (i % 2 ? .75 : 1);
            p.Draw(Sparkle(1 + int(left * (i % 2 ? 3 : 5)), colour),
                   {int(std::lround(far * std::cos(i * TURN / 8))), int(std::lround(far * std::sin(i * TURN / 8)))});
        }
        all.push_back(p);
    }
    return all;
}

Picture CatFace(bool winking) {
    Picture face = Drawn(R"(
.oo.......ww.
.oCo.....wCw.
.oCooWWWwwCw.
ooooWWWWWwwww
oooWWWWWWWWww
WWWKWWWWWKWWS
WWWKWWWWWKWWS
WCCWWWBWWWCCS
WWWWMWWWMWWSS
.SWWWMMMWWSS.
..SSSSSSSSS..
)");
    if (winking) face.Draw(Picture::Typed(".W.\nKKK"), {9, 6});
    return Centred(face);
}

Picture BeckoningCat(bool paw_up) {
    const Picture body = Drawn(R"(
...544444433......
..WWWW998WWSS.....
.WWWWW987WWWSS..oo
.WWWWWWWWWWWSS..oo
ooWWWWWWWUWWWSS.WS
oooWWWWWWUWWWSS.WS
oooWWWWWWUWWWwwWS.
ooWWWWWWWUWWSwwS..
.SWWWUSSSUSSSww...
..SSSU...WWSS.....
)");
    const Picture paw =
        Drawn(paw_up ? ".WW.\nWCCW\nWCCS\nWWWS\nWWWS\n.WWS\n.WWS\n..WS" : "WWW.\nWWWS\nSWWS\n.WWS\n..WS");
    const Picture cat = Over(body, CatFace(!paw_up), {8, -5});
    return Moved(Over(cat, paw, {-3, paw_up ? -6 : -3}), {-8, -body.Height()});
}

}  // namespace art
