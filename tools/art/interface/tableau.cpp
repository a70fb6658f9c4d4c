#include "tools/art/interface/tableau.h"

#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/base/light.h"
#include "tools/art/interface/scenery.h"

namespace art {
namespace {

// Seen from its long side: it widens towards the eaves, whose ends swing up by `swing`. Stands on its origin.
Picture FrontRoof(int half_width, int height, int swing, const Ramp& ramp, bool thatched) {
    Picture p(2 * half_width + 4, height + swing + 4, {half_width + 2, height + swing + 2});
    p.Fill(p.Area().Inset(1), [&](int x, int y) {
        const double out = std::abs(x + .5) / half_width, lift = swing * std::pow(out, 6);
        const double up = -y - lift, share = up / height;
        if (up < 0 || -y > height || out > 1 - (thatched ? .35 * share : .3 * std::sqrt(share))) return Clear;
        if (-y > height - 2) return ramp[thatched ? 2 : 4];
        if (up < 2) return thatched || Wrap(x, 3) == 0 ? ramp[1] : ramp[4];
        const bool groove = thatched ? Scatter(x, y / 3) % 4 == 0 : Wrap(x, 3) == 0;
        return ramp[(share > .55 ? 4 : 3) - groove - (thatched ? 0 : 1 - (x < 0))];
    });
    return p.Outlined(ramp[0]);
}

}  // namespace

Tableau::Tableau(int height, Sky sky) : Picture(WIDTH, height) {
    switch (sky) {
    case Sky::Day: Draw(BandedSky(WIDTH, height, {{0, WaterLight}, {22, Frost}, {36, Silk}})); break;
    case Sky::Evening: Draw(BandedSky(WIDTH, height, {{0, Purple}, {12, Rose}, {24, Coral}, {35, GoldLight}})); break;
    case Sky::Night: Draw(BandedSky(WIDTH, height, {{0, TileDeep}, {26, TileDark}})); break;
    case Sky::Rain: Draw(BandedSky(WIDTH, height, {{0, Dusk}, {14, Heather}, {30, Mist}})); break;
    }
    if (sky == Sky::Night) PaintStars(*this, 40, 36);
    if (sky == Sky::Day) Draw(Clouds(false, Area(), {{-8, -4, 62, 11}, {20, 3, 44, 10}, {128, 2, 60, 11}}));
    sky_ = *this;
}

void Tableau::Hills(Season season) {
    for (Point peak : {Point{36, 17}, {128, 12}}) {
        if (season == Season::Winter) PaintHill(*this, peak, 70, HORIZON + 4, {TilePale, White, Frost}, 0);
        else PaintHill(*this, peak, 70, HORIZON + 4, {TileLight, TilePale, TilePale}, 0);
    }
    for (Point peak : {Point{4, 30}, {84, 29}, {160, 27}}) {
        if (season == Season::Winter) PaintHill(*this, peak, 60, HORIZON + 4, {TilePale, Frost}, 0);
        else if (season == Season::Autumn) PaintHill(*this, peak, 60, HORIZON + 4, {GoldDeep, Orange, Gold}, 0);
        else PaintHill(*this, peak, 60, HORIZON + 4, {Jade, JadeLight, JadePale}, season == Season::Spring ? 3 : 0);
    }
}

void Tableau::Roofs() {
    Draw(FarHall(9, 3, ramp::slate), {22, HORIZON - 6});
    Draw(FarHall(14, 1, ramp::slate), {46, HORIZON - 8});
    Draw(FarHall(15, 1, ramp::slate), {138, HORIZON - 8});
    Draw(FarHall(15, 2, ramp::jade), {164, HORIZON - 7});
}

void Tableau::Wall() {
    Fill({0, HORIZON - 14, WIDTH, 14}, [](int x, int y) {
        const int up = HORIZON - y;
        if (up == 14) return TileDeep;
        if (up > 9) return up == 13 ? TilePale : x % 3 ? TileLight : Tile;
        if (up < 3) return x % 7 ? Stone : StoneDark;
        return up == 9 ? TileDeep : x % 30 < 2 ? Wood : up == 8 ? Plaster : Silk;
    });
}

void Tableau::Hall(int middle, int bays, const Ramp& roof) {
    constexpr int BAY = 12, FLOOR = HORIZON - 2, EAVES = HORIZON - 21;
    const int half = bays * BAY / 2;
    Fill({middle - half, EAVES, 2 * half + 2, FLOOR - EAVES}, [&](int x, int y) {
        const int in_bay = (x - middle + half) % BAY, down = y - EAVES;
        const bool is_door = std::abs((x - middle + half) / BAY * 2 + 1 - bays) < 2;
        if (down < 3) return down < 2 ? RedDeep : RedDark;
        if (in_bay < 2) return in_bay ? Red : Vermilion;
        if (down < 6) return down == 5 ? Red : Silk;
        if (is_door) return down < 11 ? (down == 10 ? Jade : down % 2 ? Gold : GoldDark) : WoodDeep;
        return down > 7 && down < 15 && in_bay > 3 && in_bay < 10 ? (in_bay % 2 ? JadeLight : Jade) : Silk;
    });
    Fill({middle - half - 5, FLOOR, 2 * half + 12, 5}, [](int x, int y) {
        return y == FLOOR ? Silk : y == FLOOR + 4 ? Heather : x % 8 ? Stone : StoneDark;
    });
    for (int step = 0; step < 3; ++step) {
        Hline(middle - 10 - step, FLOOR + 1 + 2 * step, 22 + 2 * step, StoneLight);
        Hline(middle - 10 - step, FLOOR + 2 + 2 * step, 22 + 2 * step, StoneDark);
    }
    Draw(FrontRoof(half + 12, 17, 4, roof, false), {middle + 1, EAVES});
    const Picture tail = Sticker("9..\n09.\n998\n.87");
    const int ridge = (half + 12) * 7 / 10;
    Draw(tail, {middle - ridge, EAVES - 22});
    Draw(Cornered(tail.Mirrored()), {middle + ridge - 3, EAVES - 22});
}

void Tableau::Cottage(int middle, bool lit) {
    constexpr int HALF = 15, EAVES = HORIZON - 13;
    Fill({middle - HALF, EAVES, 2 * HALF + 1, 16}, [&](int x, int y) {
        const int along = x - middle + HALF, down = y - EAVES;
        if (down < 2 || down == 15 || along % 10 == 0) return WoodDeep;
        if (along / 10 == 1) return lit ? GoldPale : Night;
        if (down > 10) return along % 3 ? Wood : WoodDark;
        const bool is_window = down > 3 && down < 9 && along % 10 > 2 && along % 10 < 8;
        return is_window ? (along % 2 ? (lit ? GoldPale : White) : WoodDark) : Earth;
    });
    Draw(FrontRoof(HALF + 6, 16, 0, ramp::gold, true), {middle, EAVES});
}

void Tableau::Curtain(const Ramp& cloth) {
    constexpr int TOP = HORIZON - 17, SPAN = 36;
    Fill({0, TOP, WIDTH, 19}, [&](int x, int y) {
        const int sag = std::min(std::min(x % SPAN, SPAN - x % SPAN) / 5, 2), down = y - TOP - sag;
        if (down < 0) return Clear;
        if (down < 2 || y == TOP + 18) return cloth[down == 1 ? 2 : 1];
        const bool in_fold = x % 6 == 5;
        return x / 6 % 2 ? (in_fold ? Plaster : White) : cloth[in_fold ? 2 : 3];
    });
    for (int x = 0; x < WIDTH; x += SPAN) {
        Fill({x - 1, TOP - 2, 2, 21}, WoodDark);
        Fill({x - 1, TOP - 4, 2, 2}, Gold);
    }
}

void Tableau::Lay(Floor floor, Season season) {
    Fill({0, HORIZON, WIDTH, Height()}, [&](int x, int y) {
        const int down = y - HORIZON;
        const bool dash = y % 2 == 0 && Scatter((x + y) / 4, y, 2) % 13 == 0;
        switch (floor) {
        case Floor::Lawn:
            if (season == Season::Autumn) return down < 2 ? Grass : dash ? Gold : GrassLight;
            return down < 2 ? Leaf : dash ? GrassLight : Grass;
        case Floor::Earth: return down < 2 || dash ? Sand : Earth;
        case Floor::Snow: return down < 2 || dash ? Frost : White;
        default: {  // its joints run towards the middle of the scene
            const int row = int(std::sqrt(down * 1.2)), last_row = int(std::sqrt(std::max(down - 1, 0) * 1.2));
            const auto column = [&](int at) { return FloorDiv((at - WIDTH / 2) * 30, (20 + down) * 10); };
            return down < 2 || row != last_row || column(x) != column(x - 1) ? Stone : StoneLight;
        }
        }
    });
}

void Tableau::Moonlight() {
    EachPixel(Area(), [&](int x, int y) {
        const Colour c = At(x, y);
        if (c == sky_.At(x, y) || c == GoldPale) return;
        const Rgb rgb = RgbOf(c);
        const int light = (2 * rgb.r + 5 * rgb.g + rgb.b) / 8;
        Put(x, y, light < 80 ? TileDeep : light < 160 ? TileDark : light < 228 ? Tile : TileLight);
    });
}

void Tableau::Glow(Point middle, int reach) {
    Disc(middle.x, middle.y, reach, reach * .3, Heather);
    Disc(middle.x, middle.y, reach * .72, reach * .21, BarkLight);
    Disc(middle.x, middle.y, reach * .42, reach * .12, Earth);
}

void Tableau::Stand(const Picture& thing, Point foot) {
    const int half = std::min(thing.Trimmed().Width() * 2 / 5, 16);
    Ellipse({foot.x - half + 1, foot.y - 2, 2 * half, 4}, [&](int x, int y) {
        return At(x, y) == White ? Frost : Inside(x, y) ? Darker(At(x, y)) : Clear;
    });
    Draw(thing, foot);
}

void Tableau::Mat(Rect area, const Ramp& cloth) {
    for (int row = 0; row < area.h; ++row) {
        const int in = (area.h - 1 - row) / 2;
        Hline(area.x + in, area.y + row, area.w - 2 * in, cloth[row == area.h - 1 ? 1 : row == 0 ? 2 : 3]);
    }
}

void Tableau::Strew(const Picture& flake, int count, Point drift) {
    for (int i = 0; i < count; ++i) {
        const int x = i * WIDTH / count + int(Scatter(i, 1) % 9), y = int(Scatter(i, 2) % unsigned(Height()));
        Draw(flake, {Wrap(x + drift.x, WIDTH), Wrap(y + drift.y, Height())});
    }
}

Picture Fire(int width, int height, int beat) {
    Picture p(width + 2, height + 2, {width / 2 + 1, height + 1});
    p.Fill(p.Area().Inset(1), [&](int x, int y) {
        const double across = (x + .5) * 2 / width, period = std::max(4, width / 4);
        const double tongue = std::abs(std::fmod(x + 99 + beat * period / 2, period) / period - .5) * 2;
        const double top = height * (1 - std::pow(std::abs(across), 1.5)) * (.68 + .32 * tongue), heat = (top + y) / height;
        return heat < 0 ? Clear : heat < .16 ? Vermilion : heat < .34 ? Coral : heat < .55 ? GoldLight : GoldPale;
    });
    return p.Outlined(Red);
}

}  // namespace art
