#include "tools/art/interface/scenery.h"

#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/interface/logo.h"
#include "tools/art/interface/shapes.h"

namespace art {
namespace {

Picture FarRoof(int half_width, int rise, const Ramp& tiles) {
    Picture p(2 * half_width, rise + 1, {half_width, rise + 1});
    p.Fill(p.Area(), [&](int x, int y) {
        const double out = std::abs(x + .5) - (half_width - rise * 1.6), slope = std::clamp(out / (rise * 1.6), 0., 1.);
        const int top = -2 - int((rise - 1) * (1 - slope) * (1 - slope) + .5), bottom = slope > .8 ? -2 : -1;
        return y < top || y > bottom ? Clear : tiles[y == top ? 4 : y == bottom ? 1 : x % 2 ? 3 : 2];
    });
    return p;
}

}  // namespace

void DrawAround(Picture& layer, const Picture& thing, Point at) {
    for (int turn : {-layer.Width(), 0, layer.Width()}) layer.Draw(thing, at + Point{turn, 0});
}

Picture Clouds(bool night, Rect area, const std::vector<Rect>& streaks) {
    constexpr int BEYOND = 24;  // painted on both sides, so that the edges fit
    std::vector<Rect> all;
    for (int turn : {-area.w, 0, area.w})
        for (Rect r : streaks) all.push_back({r.x + turn + BEYOND, r.y - area.y, r.w, r.h});
    const Picture gold = GoldCloud(area.w + 2 * BEYOND, area.h, all).Cropped({BEYOND, 0, area.w, area.h});
    return Moved(night ? gold.Recoloured("0986", "WvOQ") : gold, {0, area.y});
}

Picture BandedSky(int width, int height, std::initializer_list<std::pair<int, Colour>> bands) {
    Picture p(width, height);
    for (const auto& [top, colour] : bands) {
        p.Fill({0, top, width, height}, colour);
        Dice dice(top);
        for (int x = 0; x < width; x += 40)
            for (int above : {2, 5}) {
                const int length = (above == 2 ? 34 : 12) + dice.Roll(20);
                DrawAround(p, Picture(length, above == 2 ? 2 : 1, {}, colour),
                           {x + dice.Roll(24), top - above - dice.Roll(2)});
            }
    }
    return p;
}

void PaintStars(Picture& sky, int count, int depth) {
    Dice dice(7);
    for (int i = 0; i < count; ++i) {
        const int x = dice.Roll(sky.Width()), y = dice.Roll(depth);
        sky.Draw(i % 16 ? Picture(1, 1, {}, i % 3 ? TileLight : Frost) : Sparkle(2, TilePale), {x, y});
    }
}

Picture FullMoon() {
    Picture moon = Over(Ring(23, 23, TileDark), Ring(17, 17, GoldPale));
    for (Rect sea : {Rect{-9, -9, 9, 7}, {1, -4, 8, 10}, {-8, 4, 6, 5}}) moon.Ellipse(sea, Earth);
    return moon;
}

Picture FlyingCrane(bool wings_up) {
    return Picture::Typed(wings_up ? R"(
.....kk..........
......kWW........
......SWWW.......
.......SWW.......
.......SWWW....4.
kkkkkSWWWWWWkkWW8
......SSSSS......
)"
                                   : R"(
...............4.
kkkkkSWWWWWWkkWW8
......SWWWS......
......SWWW.......
.....kSWW........
.....kkS.........
)");
}

void PaintHill(Picture& layer, Point peak, int half_width, int foot, std::initializer_list<Colour> from_the_top,
               int blossom) {
    const std::vector<Colour> tones = from_the_top;
    const auto ridge = [&](int x) {
        const double far = double(x) / half_width;
        return int((foot - peak.y) * (1 - std::exp(-2.2 * far * far)) + 1.4 * std::sin(x * .16 + peak.x) + 1.4);
    };
    Picture hill(2 * half_width, foot - peak.y, {half_width, 0});
    hill.Fill(hill.Area(), [&](int x, int y) {
        const int depth = y - ridge(x), wave = std::abs(Wrap(x, 14) - 7) / 2;
        if (depth < 0) return Clear;
        const int shade = x > y / 3 + std::abs(Wrap(y, 12) - 6) ? 0 : 16;  // the light comes from the left
        const int band = depth < 1 ? 0 : 1 + (y + depth + wave * 2 + shade) / 40;
        return tones[std::min<std::size_t>(band, tones.size() - 1)];
    });
    Dice dice(peak.x);
    const Picture cherry = Picture::Typed("..DDD..\n.DDDCC.\nDDCCCCB\n.CCBBB.\n...m..."),
                  pine = Picture::Typed("..n..\n.nng.\n..g..\nnnngg\n..a..");
    for (int i = 0; i < blossom; ++i) {
        const int x = dice.Roll(half_width * 3 / 2) - half_width * 3 / 4, y = ridge(x) + dice.Roll(26) - 1;
        const bool blooms = dice.Roll(3) > 0;
        for (Point at : {Point{0, 0}, {5, 2}, {-3, 3}}) hill.Draw(blooms ? cherry : pine, Point{x, y} + at);
    }
    DrawAround(layer, hill, peak);
}

Picture FarHall(int half_width, int storeys, const Ramp& tiles) {
    Picture p(2 * half_width + 2, 90, {half_width + 1, 90});
    int floor = 0;
    for (int storey = 0; storey < storeys; ++storey, floor -= 9) {
        const int half = half_width - storey * (storeys > 2 ? 1 : 3), wall = half - 5;
        p.Fill({-wall, floor - 6, 2 * wall, 6}, [&](int x, int y) {
            return y == floor - 6 ? RedDark : (x + wall) % 3 == 0 || x == wall - 1 ? Vermilion : Silk;
        });
        p.Draw(FarRoof(half, storey + 1 == storeys ? 7 : 4, tiles), {0, floor - 5});
    }
    if (storeys > 2)  // a pagoda ends in a gilded spire
        for (int i = 0; i < 13; ++i)
            p.Hline(i % 2 || i > 8 ? -1 : -2, floor - 1 - i, i % 2 || i > 8 ? 2 : 4, i % 2 ? GoldDark : Gold);
    return p.Trimmed();
}

}  // namespace art
