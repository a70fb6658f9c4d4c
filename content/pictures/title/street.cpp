// The nearest layer. Heights are counted from its lower edge: the cart rolls at -60, people pass from -85 to -40.
#include <algorithm>

#include "content/pictures/title/title.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/town/catalogue.h"

namespace art::content {
namespace {

// The origin is the lower left corner: y runs from -248 in the top row to -1 in the bottom one. A
// higher y therefore lies nearer to the viewer.
constexpr Rect AREA{0, -248, SCENE_WIDTH, 248};
// Borders between the bands of ground, from far to near. GroundAt tests them from the top down and
// lets each test rely on the ones before it, so the values must keep rising.
constexpr int GARDENS = -132, FORECOURT = -108, PAVING = -78, PAVING_END = -48, VERGE = -36, CANAL = -27;

struct Spot {
    std::string_view name;
    int x, y;      // of the middle of its foot
    int kind = 0;  // of a plant; 1 turns a building or a person to the right
};

constexpr Spot BUILDINGS[] = {
    {"town_hall", 0, -92},        {"dyer", 134, -93},
    {"sake_house", 200, -95},     {"fan_maker", 292, -93, 1},
    {"watch_tower", 352, -108},   {"shrine", 462, -108},
    {"red_gate", 420, -89},       {"stone_lantern", 388, -92},
    {"stone_lantern", 458, -87},  {"tea_house", 574, -95},
    {"parasol", 620, -92},        {"bench", 600, -87},
    {"noble_hall", 690, -116},    {"stall_dumplings", 668, -88},
    {"stall_fish", 722, -88, 1},  {"cloth_shop_green", 800, -94, 1},
    {"stall_fruit", 858, -90},    {"street_lantern", 84, -87},
    {"street_lantern", 250, -87}, {"street_lantern", 526, -87},
    {"street_lantern", 760, -87}, {"street_lantern", 892, -87},
    {"barrels", 170, -88},        {"rice_bales", 336, -88},
};
constexpr Spot PLANTS[] = {
    {"cherry", 70, -106},  {"cherry", 92, -126, 1}, {"cherry", 246, -108, 1}, {"pine", 236, -128},
    {"willow", 330, -124}, {"cherry", 388, -112},   {"pine", 400, -130, 1},   {"cherry", 524, -108, 2},
    {"bamboo", 540, -126}, {"cherry", 626, -118},   {"pine", 752, -124},      {"cherry", 858, -122, 1},
    {"cherry", 894, -106}, {"pine", 912, -128, 1},  {"maple", 166, -128},
};
// Piece takes only the name, so a kind given here would change nothing.
constexpr Spot PIECES[] = {{"banner_purple", -46, -89},   {"banner_purple", 48, -89}, {"banner_red", 500, -92},
                           {"carp_streamers", 846, -112}, {"cat", 272, -87},          {"ducks", 140, -13},
                           {"crane", 370, -15},           {"ducks", 640, -13},        {"crane", 800, -14}};
constexpr Spot PEOPLE[] = {{"guard", -28, -88},
                           {"tea_girl", 552, -88, 1},
                           {"priestess", 440, -87},
                           {"child_with_a_top", 222, -88, 1},
                           {"sweeper", 104, -88, 1},
                           {"court_lady", 630, -87},
                           {"lady_with_umbrella", 878, -87}};

// A sprite with the point where its own origin goes. The foot is kept apart from that point
// because it decides what hides what.
struct Placed {
    Sprite sprite;
    Point at;
    int foot;
};

// Measures the day picture without its clear border, so that the visible foot lands on the spot,
// wherever the sprite has its origin. With a trimmed area of x -5, width 11 and bottom 0, a spot
// at 100, -88 puts the origin at 100 + 5 - 5 = 100, -88.
Placed Place(Sprite sprite, const Spot& spot) {
    const Rect r = sprite.day.Trimmed().Area();
    return {std::move(sprite), {spot.x - r.x - r.w / 2, spot.y - r.Bottom()}, spot.y};
}

// Gathers everything that stands in the street, the farthest first. Street hands the same list to
// Ground, to its own drawing loop and to Lamps, so shadows, pictures and lights agree on place and
// order.
std::vector<Placed> BackToFront(bool night) {
    std::vector<Placed> all;
    // A hedge along the far edge, one bush every 16 pixels, varied by its number: at x = 80 it is
    // the fifth, so it gets kind 1 and its foot at -128 + 2 = -126.
    for (int x = 0; x < SCENE_WIDTH; x += 16)
        all.push_back(Place(Plant("bush", Season::Spring, x / 16 % 2), {{}, x, GARDENS + 4 + x / 16 % 3}));
    for (const Spot& spot : BUILDINGS) all.push_back(Place(Thing(spot.name, spot.kind), spot));
    for (const Spot& spot : PLANTS) all.push_back(Place(Plant(spot.name, Season::Spring, spot.kind), spot));
    for (const Spot& spot : PIECES) all.push_back(Place(Piece(spot.name), spot));
    for (const Spot& spot : PEOPLE) {
        const Look& look = LookOfTrade(spot.name);
        const Picture figure =
            DrawFigure(look, {Pose::Stand, 0, spot.kind ? Facing::Right : Facing::Down, HandsOf(look)});
        // By night the figures stay out of the list, and so cast no shadow either.
        if (!night) all.push_back(Place(PaintedSprite(figure, {-2, -2, 2, 2}, 8), spot));
    }
    // Stable, so things with equal feet keep the order of the loops above: the priestess at -87 is
    // drawn after the street lanterns at -87.
    std::ranges::stable_sort(all, {}, &Placed::foot);
    return all;
}

// Decides one pixel from its place alone, band by band from the top. The irregular edges move by 0
// to 2 pixels in steps 4 pixels wide.
Colour GroundAt(int x, int y) {
    const int ragged = int(Scatter(x / 4) % 3);
    if (y < FORECOURT + ragged) return Grass;
    if (y >= PAVING && y < PAVING_END) {  // flags, laid along the cells of the town
        // Two border rows at each long side: the second is solid dark, the first has a joint every
        // 12 pixels.
        if (y < PAVING + 2 || y >= PAVING_END - 2)
            return y == PAVING + 1 || y == PAVING_END - 1 ? StoneDark : x % 12 ? Silk : Stone;
        // Two sets of slanting lines cut the paving into diamonds 24 wide and 12 high.
        if (Wrap(x + 2 * y, 24) < 2 || Wrap(x - 2 * y, 24) < 2) return Stone;
        // The numbers of the two slanting strips name a flag, so all its pixels get one colour.
        // Wrapping them at 960 / 24 = 40 makes a flag cut by the right edge go on at the left: at
        // y = -60, both x = 0 and x = 960 give strips 35 and 5.
        return Scatter(Wrap(FloorDiv(x + 2 * y, 24), SCENE_WIDTH / 24),
                       Wrap(FloorDiv(x - 2 * y, 24), SCENE_WIDTH / 24)) %
                       7
                   ? StoneLight
                   : Silk;
    }
    // Also reached by the forecourt above the paving, which is the same earth.
    if (y < VERGE + ragged - 2) return Scatter(x / 2, y) % 90 ? Earth : Sand;
    if (y < CANAL - 3) return Scatter(x, y / 2) % 14 ? Grass : GrassLight;
    // The canal wall: two light rows, then stones with joints every 10 pixels, moved by 5 between
    // the upper and the lower course, and a closing dark row.
    if (y < CANAL + 4)
        return y < CANAL - 1 ? StoneLight : y == CANAL + 3 || (x + (y < CANAL + 1) * 5) % 10 == 0 ? Heather : StoneDark;
    if (y < CANAL + 6) return WaterDark;
    return y % 3 == 0 && Scatter((x + y * 5) / 6, y) % 6 == 0 ? WaterLight : Water;
}

Picture Ground(const std::vector<Placed>& things) {
    // The copy is taken while the picture is still empty, and so shadows starts out clear.
    Picture p(AREA.w, AREA.h, {0, AREA.h}), shadows = p;
    p.Fill({0, GARDENS, SCENE_WIDTH, -GARDENS}, GroundAt);
    Dice dice(3);
    for (int i = 0; i < 150; ++i) {  // fallen petals
        const int x = dice.Roll(SCENE_WIDTH), y = -8 - dice.Roll(96);
        p.Hline(x, y, 2, i % 3 ? RoseLight : RosePale);
    }
    // Shadows are collected apart and applied once, after the petals. Where two overlap, the
    // ground is darkened only one step, and petals in the shade darken too.
    for (const Placed& thing : things) DrawAround(shadows, thing.sprite.shadow, thing.at);
    // Relies on Fill leaving a pixel alone where the answer is Clear. Nothing is darkened above
    // the ground, where p itself is clear.
    p.Fill(AREA, [&](int x, int y) { return p.At(x, y) && shadows.At(x, y) ? Darker(p.At(x, y)) : Clear; });
    return p;
}

// The pools of light on the ground, then each thing with its own lamps, hiding those behind it.
Light Lamps(const std::vector<Placed>& things) {
    Light lamps(AREA.w, AREA.h, {0, AREA.h});
    // Visits the joint area of the three pictures, since light may reach beyond the outline of the
    // thing. Only x wraps, as the scene repeats sideways: -5 becomes 955.
    const auto each_pixel = [&](auto visit) {
        for (const Placed& thing : things)
            EachPixel(pack::Union(thing.sprite.day.Area(),
                                  pack::Union(thing.sprite.lamps.Area(), thing.sprite.windows.Area())),
                      [&](int x, int y) {
                          const Sprite& s = thing.sprite;
                          visit(Wrap(thing.at.x + x, SCENE_WIDTH), thing.at.y + y, s.day.At(x, y) != Clear,
                                s.windows.At(x, y) + s.lamps.At(x, y));
                      });
    };
    // Pools that overlap do not add up: the one with more red wins.
    each_pixel([&](int x, int y, bool solid, Rgb light) {
        if (!solid && light.r > lamps.At(x, y).r) lamps.Set(x, y, light);
    });
    // Needs its own pass after all the pools, or the pool of a near thing would shine on the walls
    // behind it. Solid pixels without light are written as well, which puts out lamps they cover.
    each_pixel([&](int x, int y, bool solid, Rgb light) {
        if (solid) lamps.Set(x, y, light);
    });
    return lamps;
}

}  // namespace

pack::Bitmap Street(bool night) {
    const std::vector<Placed> things = BackToFront(night);
    Picture p = Ground(things);
    for (const Placed& thing : things) DrawAround(p, thing.sprite.day, thing.at);
    // Drawn after the things, so it lies in front of them. The lowest bank runs from -30 to 990,
    // past both edges, and leaves no gap where the scene repeats.
    const Picture mist = Clouds(night, {0, -32, SCENE_WIDTH, 48},
                                {{-30, -7, 1020, 40},
                                 {-120, -15, 210, 16},
                                 {-70, -23, 116, 14},
                                 {190, -14, 130, 16},
                                 {230, -22, 70, 14},
                                 {440, -15, 130, 16},
                                 {470, -23, 70, 14},
                                 {690, -14, 80, 16}});
    p.Draw(mist);
    pack::Bitmap layer({0, 0, AREA.w, AREA.h});
    // Moves the origin from the lower left corner to the upper left one that the finished layer
    // uses.
    layer.Draw(night ? ByNight(p, Lamps(things)) : pack::Bitmap(p), {0, AREA.h});
    return layer;
}

}  // namespace art::content
