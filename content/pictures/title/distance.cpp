// What lies behind the town, painted as on a folding screen: sky and hills between clouds of gold leaf.
#include "content/pictures/title/title.h"

namespace art::content {
namespace {

// Paints the sky and the hills as two separate bitmaps, each for day or night. Both build up from
// the back to the front, so what is drawn later hides what lies behind it, and the gold clouds can
// swallow birds, slopes and the feet of buildings. By night the sky has colours of its own, while
// clouds and hills are painted as by day and then darkened.
constexpr int SKY_HEIGHT = 600;  // more than the tallest view

Picture SkyClouds(bool night) {
    return Clouds(
        night, {0, 0, SCENE_WIDTH, SKY_HEIGHT},
        {{-30, -10, 1020, 15}, {130, -2, 150, 14},  {220, 6, 110, 14},  {420, -2, 190, 16},  {470, 8, 100, 14},
         {700, -2, 130, 16},   {186, 48, 120, 13},  {240, 56, 110, 13}, {480, 62, 130, 13},  {550, 52, 90, 14},
         {730, 34, 84, 13},    {700, 42, 76, 13},   {60, 146, 110, 14}, {110, 155, 110, 13}, {730, 150, 116, 14},
         {700, 159, 84, 12},   {340, 126, 104, 13}, {390, 134, 84, 12}, {-76, 206, 110, 13}, {-40, 214, 116, 13},
         {260, 204, 130, 14},  {560, 222, 120, 13}, {90, 270, 124, 14}, {800, 280, 100, 13}});
}

}  // namespace

pack::Bitmap Sky(bool night) {
    if (!night) {
        Picture p = BandedSky(SCENE_WIDTH, SKY_HEIGHT, {{0, WaterLight}, {176, Frost}, {260, Silk}});
        // Three flights of three cranes. The followers trail their leader by 17 and 34 pixels and
        // lie 11 and 4 lower, with the wings alternating. They come before the clouds, which may
        // hide them.
        for (Point lead : {Point{-48 + SCENE_WIDTH, 134}, {196, 22}, {560, 112}})
            for (int i = 0; i < 3; ++i) p.Draw(FlyingCrane(i % 2 == 0), lead + Point{-17 * i, i == 1 ? 11 : 2 * i});
        p.Draw(SkyClouds(night));
        return p;
    }
    Picture p = BandedSky(SCENE_WIDTH, SKY_HEIGHT, {{0, TileDeep}, {176, TileDark}, {250, Dusk}});
    PaintStars(p, 480, 260);
    // A wide view has the town before the lower moon, a tall one is too narrow for both.
    for (Point at : {Point{160, 32}, {SCENE_WIDTH - 92, 142}}) p.Draw(FullMoon(), at);
    // Only the clouds pass through ByNight. Stars, moon and sky already have their night colours
    // and would be darkened a second time if the clouds were drawn into p first.
    pack::Bitmap sky = p;
    sky.Draw(ByNight(SkyClouds(night)));
    return sky;
}

// The origin lies 181 pixels above the lower edge of the view. The gold goes on below that, where the street ends early.
pack::Bitmap Hills(bool night) {
    constexpr int FOOT = 110;
    constexpr Rect AREA{0, -84, SCENE_WIDTH, 330};
    // The picture covers the heights -84 to 245. The highest peak, at -78, just fits; a higher one
    // needs a larger AREA.
    Picture p(AREA.w, AREA.h, {0, -AREA.y});
    for (Point peak : {Point{40, -68}, {270, -44}, {470, -78}, {660, -50}, {830, -40}})
        PaintHill(p, peak, 190, FOOT, {Tile, TileLight, TilePale, TilePale, Frost}, 0);
    p.Draw(Clouds(night, AREA, {{400, -48, 110, 12}, {470, -40, 110, 12}}));
    for (Point peak : {Point{150, -34}, {350, -30}, {560, -38}, {730, -24}, {890, -40}})
        PaintHill(p, peak, 150, FOOT, {JadeDark, Jade, JadeLight, JadePale}, 22);
    for (Point peak : {Point{30, -8}, {246, -14}, {450, -6}, {650, -12}, {810, -6}})
        PaintHill(p, peak, 130, FOOT, {LeafDark, Leaf, Grass, GrassLight}, 20);

    struct Hall {
        Point foot;
        int half_width, storeys;
        Ramp tiles;
    };
    // Drawn in this order, so the low halls stand before the tall one of their group. The first
    // tower spans about 56 to 84, and its neighbours reach in to 59 and from 79.
    constexpr Hall HALLS[] = {
        {{70, 8}, 14, 5, ramp::slate},   {{44, 14}, 15, 1, ramp::slate}, {{96, 15}, 17, 1, ramp::slate},
        {{268, 6}, 24, 2, ramp::jade},   {{232, 12}, 14, 1, ramp::jade}, {{304, 13}, 14, 1, ramp::jade},
        {{452, 10}, 12, 3, ramp::bark},  {{428, 16}, 16, 1, ramp::bark}, {{626, 8}, 21, 2, ramp::slate},
        {{660, 14}, 14, 1, ramp::slate}, {{790, 4}, 14, 5, ramp::bark},  {{884, 10}, 20, 2, ramp::slate}};
    // The halls get a picture of their own, with the same origin, so that the search for lit
    // windows below meets no Silk from other layers.
    Picture halls(AREA.w, AREA.h, p.Origin());
    for (const Hall& hall : HALLS) halls.Draw(FarHall(hall.half_width, hall.storeys, hall.tiles), hall.foot);
    p.Draw(halls);
    // The first bank reaches from 26 past the lower edge of the picture; the smaller ones rise
    // above it.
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
        // A window is a Silk pixel of a hall. Those behind the mist are left out, or their light
        // would shine through the gold.
        if (halls.At(x, y) == Silk && !mist.At(x, y)) windows.Set(x, y, {165, 105, 0});
    });
    return ByNight(p, windows);
}

}  // namespace art::content
