// What lies behind the town, painted as on a folding screen: sky and hills between clouds of gold leaf.
#include <cmath>

#include "content/pictures/title/title.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/frames.h"
#include "tools/art/interface/shapes.h"

namespace content {
namespace {

using namespace art;

constexpr int SKY_HEIGHT = 600;  // more than the tallest view

// Bands of colour from the top down, each of which reaches into the next in long strokes.
Picture Banded(std::initializer_list<std::pair<int, Colour>> bands) {
    Picture p(SCENE_WIDTH, SKY_HEIGHT);
    for (const auto& [top, colour] : bands) {
        p.Fill({0, top, SCENE_WIDTH, SKY_HEIGHT}, colour);
        Dice dice(top);
        for (int x = 0; x < SCENE_WIDTH; x += 40)
            for (int above : {2, 5}) {
                const int length = (above == 2 ? 34 : 12) + dice.Roll(20);
                DrawAround(p, Picture(length, above == 2 ? 2 : 1, {}, colour),
                           {x + dice.Roll(24), top - above - dice.Roll(2)});
            }
    }
    return p;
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

Picture SkyClouds(bool night) {
    return Clouds(
        night, {0, 0, SCENE_WIDTH, SKY_HEIGHT},
        {{-30, -10, 1020, 15}, {130, -2, 150, 14},  {220, 6, 110, 14},  {420, -2, 190, 16},  {470, 8, 100, 14},
         {700, -2, 130, 16},   {186, 48, 120, 13},  {240, 56, 110, 13}, {480, 62, 130, 13},  {550, 52, 90, 14},
         {730, 34, 84, 13},    {700, 42, 76, 13},   {60, 146, 110, 14}, {110, 155, 110, 13}, {730, 150, 116, 14},
         {700, 159, 84, 12},   {340, 126, 104, 13}, {390, 134, 84, 12}, {-76, 206, 110, 13}, {-40, 214, 116, 13},
         {260, 204, 130, 14},  {560, 222, 120, 13}, {90, 270, 124, 14}, {800, 280, 100, 13}});
}

// Round, with a crown of colour that fades into the mist at its foot.
void PaintHill(Picture& layer, Point peak, int half_width, std::initializer_list<Colour> from_the_top, int blossom) {
    constexpr int FOOT = 110;
    const std::vector<Colour> tones = from_the_top;
    const auto ridge = [&](int x) {
        const double far = double(x) / half_width;
        return int((FOOT - peak.y) * (1 - std::exp(-2.2 * far * far)) + 1.4 * std::sin(x * .16 + peak.x) + 1.4);
    };
    Picture hill(2 * half_width, FOOT - peak.y, {half_width, 0});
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

// Seen from the front and from far away; the origin is under its middle.
Picture FarRoof(int half_width, int rise, const Ramp& tiles) {
    Picture p(2 * half_width, rise + 1, {half_width, rise + 1});
    p.Fill(p.Area(), [&](int x, int y) {
        const double out = std::abs(x + .5) - (half_width - rise * 1.6), slope = std::clamp(out / (rise * 1.6), 0., 1.);
        const int top = -2 - int((rise - 1) * (1 - slope) * (1 - slope) + .5), bottom = slope > .8 ? -2 : -1;
        return y < top || y > bottom ? Clear : tiles[y == top ? 4 : y == bottom ? 1 : x % 2 ? 3 : 2];
    });
    return p;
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
            p.Hline(i % 2 || i > 8 ? -1 : -2, floor - 4 - i, i % 2 || i > 8 ? 2 : 4, i % 2 ? GoldDark : Gold);
    return p.Trimmed();
}

}  // namespace

pack::Bitmap Sky(bool night) {
    if (!night) {
        Picture p = Banded({{0, WaterLight}, {176, Frost}, {260, Silk}});
        for (Point lead : {Point{-48 + SCENE_WIDTH, 134}, {196, 22}, {560, 112}})
            for (int i = 0; i < 3; ++i) p.Draw(FlyingCrane(i % 2 == 0), lead + Point{-17 * i, i == 1 ? 11 : 2 * i});
        p.Draw(SkyClouds(night));
        return p;
    }
    Picture p = Banded({{0, TileDeep}, {176, TileDark}, {250, Dusk}});
    Dice dice(7);
    for (int i = 0; i < 480; ++i) {
        const int x = dice.Roll(SCENE_WIDTH), y = dice.Roll(260);
        p.Draw(i % 16 ? Picture(1, 1, {}, i % 3 ? TileLight : Frost) : Sparkle(2, TilePale), {x, y});
    }
    // A wide view has the town before the lower moon, a tall one is too narrow for both.
    Picture moon = Over(Ring(23, 23, TileDark), Ring(17, 17, GoldPale));
    for (Rect sea : {Rect{-9, -9, 9, 7}, {1, -4, 8, 10}, {-8, 4, 6, 5}}) moon.Ellipse(sea, Earth);
    for (Point at : {Point{160, 32}, {SCENE_WIDTH - 92, 142}}) p.Draw(moon, at);
    pack::Bitmap sky = p;
    sky.Draw(ByNight(SkyClouds(night)));
    return sky;
}

// The origin lies 181 pixels above the lower edge of the view. The gold goes on below that, where the street ends early.
pack::Bitmap Hills(bool night) {
    constexpr Rect AREA{0, -84, SCENE_WIDTH, 330};
    Picture p(AREA.w, AREA.h, {0, -AREA.y});
    for (Point peak : {Point{40, -68}, {270, -44}, {470, -78}, {660, -50}, {830, -40}})
        PaintHill(p, peak, 190, {Tile, TileLight, TilePale, TilePale, Frost}, 0);
    p.Draw(Clouds(night, AREA, {{400, -48, 110, 12}, {470, -40, 110, 12}}));
    for (Point peak : {Point{150, -34}, {350, -30}, {560, -38}, {730, -24}, {890, -40}})
        PaintHill(p, peak, 150, {JadeDark, Jade, JadeLight, JadePale}, 22);
    for (Point peak : {Point{30, -8}, {246, -14}, {450, -6}, {650, -12}, {810, -6}})
        PaintHill(p, peak, 130, {LeafDark, Leaf, Grass, GrassLight}, 20);

    struct Hall {
        Point foot;
        int half_width, storeys;
        Ramp tiles;
    };
    constexpr Hall HALLS[] = {
        {{70, 8}, 14, 5, ramp::slate},   {{44, 14}, 15, 1, ramp::slate}, {{96, 15}, 17, 1, ramp::slate},
        {{268, 6}, 24, 2, ramp::jade},   {{232, 12}, 14, 1, ramp::jade}, {{304, 13}, 14, 1, ramp::jade},
        {{452, 10}, 12, 3, ramp::bark},  {{428, 16}, 16, 1, ramp::bark}, {{626, 8}, 21, 2, ramp::slate},
        {{660, 14}, 14, 1, ramp::slate}, {{790, 4}, 14, 5, ramp::bark},  {{884, 10}, 20, 2, ramp::slate}};
    Picture halls(AREA.w, AREA.h, p.Origin());
    for (const Hall& hall : HALLS) halls.Draw(FarHall(hall.half_width, hall.storeys, hall.tiles), hall.foot);
    p.Draw(halls);
    const Picture mist = Clouds(night, AREA,
                                {{-30, 26, 1020, 260},
                                 {20, 13, 110, 18},
                                 {84, 6, 70, 12},
                                 {206, 10, 124, 20},
                                 {170, 20, 60, 12},
                                 {398, 14, 100, 18},
                                 {476, 8, 64, 12},
                                 {590, 12, 100, 20},
                                 {750, 3, 76, 28},
                                 {850, 10, 80, 20}});
    p.Draw(mist);
    if (!night) return p;
    Light windows(AREA.w, AREA.h, p.Origin());
    EachPixel(AREA, [&](int x, int y) {
        if (halls.At(x, y) == Silk && !mist.At(x, y)) windows.Set(x, y, {165, 105, 0});
    });
    return ByNight(p, windows);
}

}  // namespace content
