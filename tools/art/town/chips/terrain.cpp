/*
 * Draws the land around the buildings for a season: lawn, waste, cleared ground, forest, rocks,
 * roads and rivers. Flat chips are painted pixel by pixel through Tile, which hands a shader the
 * ground point under a pixel. Roads and rivers are painted once per key from MergeKeys, where
 * Inset turns the key of joined neighbours into a distance from the edge. Forest and hills are
 * plots with things on them, and OnWildGround lays a wasteland floor under those. Chance comes
 * from dice with seeds made of the variant, so the same call gives the same picture, and a change
 * in the order of draws changes what follows.
 */
#include "tools/art/town/chips/terrain.h"

#include <cmath>
#include <numbers>

#include "tools/art/base/chance.h"
#include "tools/art/town/film.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
namespace {

constexpr int VARIANTS = 8;

struct Tones {
    Colour grass, light, dark, earth, rim, grit;
};

// Spring and summer share the last line. The initialisers follow the order of the fields.
Tones TonesOf(Season season) {
    if (season == Season::Winter) return {White, Frost, Frost, Sand, BarkLight, White};
    if (season == Season::Autumn) return {GrassLight, GoldLight, Grass, Earth, Sand, Paper};
    return {Grass, GrassLight, Leaf, Earth, Sand, Paper};
}

// Land that cannot be built on is a tone darker than the town's lawns in every season.
struct WildTones {
    Colour ground, dry, dark;
    // The letters take the place of j, h and n, in this order, when WildGround recolours its
    // weeds.
    std::string_view weeds;  // tip, blade and root
};

WildTones WildTonesOf(Season season) {
    if (season == Season::Winter) return {Frost, White, TilePale, "qEN"};
    if (season == Season::Autumn) return {Grass, Sand, Leaf, "P76"};
    return {Leaf, Grass, LeafDark, "jin"};
}

// The picture of a flat chip; the shader gets the point of the cell and the pixel.
Picture Tile(const std::function<Colour(V3 at, Point pixel)>& shader) {
    Picture tile(CHIP_WIDTH, CHIP_HEIGHT);
    tile.Fill(tile.Area(), [&](int x, int y) {
        const V3 at = GroundAt(x - CHIP_WIDTH / 2, y);
        // The cell runs from 0 to 20, and the test lets one unit more through on each side, so
        // neighbouring chips overlap and no gap shows. A shader therefore gets points from just
        // below 0 to just under 21.
        return std::max(std::fabs(at.x - 10), std::fabs(at.y - 10)) < 11 ? shader(at, {x, y}) : Clear;
    });
    return tile;
}

// Puts a small thing somewhere well inside the diamond.
void Strew(Picture& tile, const Picture& thing, Dice& dice) {
    // Both draws come from the caller's dice, so the next thing lands elsewhere. One more thing
    // strewn early moves those that follow on the same tile.
    const double x = dice.Between(4, 16), y = dice.Between(4, 16);
    tile.Draw(thing, Seen({x, y, 0}) + Point{CHIP_WIDTH / 2 - thing.Width() / 2, -thing.Height() / 2});
}

Picture Tuft(Season season) {
    return Picture::Typed(season == Season::Winter ? "O.O\n.O." : season == Season::Autumn ? "i.i.i\n.iii." : "h.h.h\n.hhh.");
}

// What the season leaves lying about.
Picture Token(Season season, int kind) {
    constexpr std::string_view tokens[][2] = {
        {".W.\nW8W\n.W.", "C..\n..D"}, {"j.j\n.j.", ".9.\nh9h"}, {"4o\n.4", "8..\n.o8"}, {"vvv", ".vv\nvvvv"}};
    // The rows must stand in the order of the Season values. Only whether kind is odd or even
    // counts, and it must not be negative.
    return Picture::Typed(tokens[int(season)][kind % 2]);
}

// Grass with a frayed patch of another colour, if its radius is above 0.
Picture Meadow(Colour grass, int seed, Colour patch, double radius) {
    Dice dice(seed);
    const double cx = dice.Between(8, 12), cy = dice.Between(8, 12);
    return Tile([&](V3, Point pixel) {
        // The patch is made of flecks 3 wide and 2 high, shifted by one in odd rows, and a fleck
        // is judged by a single point, so it has one colour. Pixel 4, 2 is in row 1 and column (4
        // + 1) / 3 = 1.
        const int row = pixel.y / 2, column = (pixel.x + row % 2) / 3;
        const V3 at = GroundAt(column * 3 + 1 - CHIP_WIDTH / 2, row * 2);
        // The scatter adds up to 6 to the distance and frays the edge. With radius 10, a fleck
        // less than 4 from the middle is sure to be patched.
        const bool patched = std::hypot(at.x - cx, at.y - cy) + Scatter(column, row, seed) % 7 < radius;
        return patched ? patch : grass;
    });
}

Picture WildGround(Season season, int variant) {
    const WildTones t = WildTonesOf(season);
    Picture tile = Meadow(t.ground, 40 + variant, t.dry, variant == 3 ? 10 : variant == 5 ? 8 : 0);
    Picture tuft(5, 2);
    // Only the shape of the tuft is kept and filled with one dark colour. The picture of 5 by 2
    // holds the widest tuft.
    tuft.DrawFlat(Tuft(season), {}, t.dark);
    Dice dice(variant + 70);
    // Two tufts on even variants and three on odd ones.
    for (int i = 0; i <= 1 + variant % 2; ++i) Strew(tile, tuft, dice);
    if (variant % 3 != 0) Strew(tile, Picture::Typed("..j..j\nj.h.j.\n.hhjh.\n.nhhn.").Recoloured("jhn", t.weeds), dice);
    if (variant == 4) Strew(tile, Picture::Typed(".%%Z.\n%%ZZX\n.XXV."), dice);
    if (variant == 6) Strew(tile, Token(season, 0), dice);
    return tile;
}

// The key has one bit per cell in rows of five: bits 0 to 2 for dy -1, 5 to 7 for dy 0 and 10 to
// 12 for dy 1. Bit 6 is the cell itself. So 224, bits 5 to 7, joins both neighbours along x.
bool Joins(int key, int dx, int dy) { return key >> (5 * (dy + 1) + dx + 1) & 1; }

// How far a point lies inside a chip that joins these neighbours. It holds a little beyond the cell too.
double Inset(int key, double x, double y) {
    constexpr double ROUNDING = 10;
    double inset = ROUNDING;
    for (int dx : {-1, 1})
        for (int dy : {-1, 1}) {
            // Each of the four corners is looked at in turn, with the distances to its two edges.
            // An edge with a joined neighbour takes nothing away. For key 224 at y 3 the shortfall
            // is 10 - 3 = 7 and the inset 3, at any x, so the chips fit end to end. With no
            // neighbours the shape is a circle of radius 10 round the middle, and its corners are
            // below 0.
            const double to_x = dx < 0 ? x : CELL - x, to_y = dy < 0 ? y : CELL - y;
            const bool open_x = Joins(key, dx, 0), open_y = Joins(key, 0, dy);
            const double short_x = open_x ? 0 : std::max(0., ROUNDING - to_x);
            const double short_y = open_y ? 0 : std::max(0., ROUNDING - to_y);
            inset = std::min(inset, ROUNDING - std::hypot(short_x, short_y));
            // Both sides join here but the diagonal cell does not, so the ground outside bites a
            // small round piece out of this corner.
            if (open_x && open_y && !Joins(key, dx, dy))
                inset = std::min(inset, std::hypot(std::max(0., to_x), std::max(0., to_y)));
        }
    return inset;
}

// Edges wander in the same way in every cell, so that they meet.
double Wander(double x, double y) {
    constexpr double TURN = 2 * std::numbers::pi / CELL;
    // Both waves repeat after one cell along x or y, because their factors are whole numbers; any
    // others would break the edge between chips. The sum stays within .95 either way.
    return .5 * std::sin(TURN * (x + y)) + .45 * std::sin(3 * TURN * (x - y));
}

ChipSet Joined(const std::function<Picture(int key)>& paint) {
    ChipSet set;
    // The set keeps the order of the keys, so a chip's index is that of its key.
    for (int key : MergeKeys()) set.push_back({{{paint(key)}}});
    return set;
}

ChipSet Road(Season season, double verge, double wander, const Paving& surface) {
    const Tones t = TonesOf(season);
    return Joined([&](int key) {
        const auto on_road = [&](double x, double y) { return Inset(key, x, y) + wander * Wander(x, y) > verge; };
        return Tile([&](V3 at, Point) {
            // The point one unit back on both axes is one pixel higher in the picture. Off the
            // road with road above it is the near edge, which catches light; on the road with none
            // above it is the far edge, which gets the rim. Surface is asked only for points past
            // that rim.
            const bool above = on_road(at.x - 1, at.y - 1);
            if (!on_road(at.x, at.y)) return above ? t.light : t.grass;
            return above ? surface(at.x, at.y) : t.rim;
        });
    });
}

// Wild things on a floor of their own that lies under everybody.
ChipFrame OnWildGround(Season season, int variant, Plot& plot) {
    plot.walked_over = true;
    // The picture is kept inside the function by value, so it outlives this call. The sums turn a
    // ground point back into a pixel; floor is needed because x - y is negative in the left half.
    plot.Lay([floor = WildGround(season, variant)](double x, double y) {
        return floor.At(int(std::floor(x - y)) + CHIP_WIDTH / 2, int((x + y) / 2));
    });
    return plot.Frame(season);
}

}  // namespace

ChipSet Lawn(Season season) {
    ChipSet set;
    for (int variant = 0; variant < VARIANTS; ++variant) {
        Picture tile = Meadow(TonesOf(season).grass, variant, TonesOf(season).light, variant == 3 ? 9 : variant == 7 ? 7 : 0);
        Dice dice(variant + 11);
        if (variant % 3 == 1) Strew(tile, Tuft(season), dice);
        else Strew(tile, Token(season == Season::Spring ? Season::Summer : season, season == Season::Autumn), dice);
        if (variant == 5 || variant == 6) Strew(tile, Token(season, variant), dice);
        set.push_back({{{tile}}});
    }
    return set;
}

ChipSet Wasteland(Season season) {
    ChipSet set;
    for (int variant = 0; variant < VARIANTS; ++variant) set.push_back({{{WildGround(season, variant)}}});
    return set;
}

ChipSet ClearedPlot(Season season) {
    const Tones t = TonesOf(season);
    Picture tile = Tile([&](V3 at, Point) {
        // Furrows lie at y 2, 7, 12 and 17, with ends that differ: at 7 from x 3 to 15, at 12 from
        // 2 to 18.
        const bool raked = int(at.y) % 5 == 2 && at.x > 2 + int(at.y) % 3 && at.x < 18 - int(at.y) % 4;
        return raked ? t.earth : t.rim;
    });
    return {{{{tile}}}};
}

ChipSet Forest(Season season) {
    struct Tree {
        double x, y;
        bool cedar;
        int height;
    };
    const std::vector<Tree> stands[] = {{{10, 10, false, 34}},
                                        {{5, 11, true, 42}, {15, 11, true, 30}},
                                        {{11, 5, true, 38}, {8, 15, false, 24}},
                                        {{9, 11, false, 38}},
                                        {{10, 10, true, 46}},
                                        {{5, 10, false, 30}, {16, 12, false, 22}},
                                        {{10, 10, false, 32}}};
    ChipSet set;
    for (int variant = 0; const auto& stand : stands) {
        Plot plot(1, 1);
        for (const Tree& t : stand)
            plot.Put({t.x, t.y, 0}, t.cedar ? Cedar(season, t.height) : WildTree(season, t.height, variant + t.height));
        // The variant also seeds the trees above, so it may only be raised here, after its last
        // use.
        set.push_back(OnWildGround(season, variant++, plot));
    }
    return set;
}

ChipSet RockyHill(Season season) {
    struct Crag {
        double x, y, radius, height;
    };
    const std::vector<Crag> hills[] = {{{8, 8, 8, 26}, {15, 11, 5, 14}, {8, 15, 5, 9}},
                                       {{7, 11, 7, 15}, {13, 6, 6, 20}, {15, 15, 4, 6}},
                                       {{10, 9, 9, 13}, {6, 16, 4, 7}},
                                       {{11, 7, 7, 32}, {5, 12, 5, 19}, {14, 14, 6, 11}}};
    ChipSet set;
    for (int variant = 0; const auto& hill : hills) {
        Plot plot(1, 1);
        Dice dice(variant + 5);
        for (const Crag& c : hill) {  // a crooked column of five facets under a cap of moss
            constexpr int FACETS = 5;
            V3 foot[FACETS], shoulder[FACETS];
            for (int i = 0; i < FACETS; ++i) {
                // The shake of .2 is less than half a step, so the corners keep their order round
                // the column and the facets do not cross.
                const double angle = (i + dice.Between(-.2, .2)) * 2 * std::numbers::pi / FACETS + .7;
                const V3 out = V3{std::cos(angle), std::sin(angle), 0} * (c.radius * 1.15);
                foot[i] = V3{c.x, c.y, 0} + out;
                const double width = dice.Between(.5, .75), drop = dice.Between(1, 4);
                // The shoulder lies up to 4 below the top, so a crag has to be higher than 4. The
                // lowest here, 6, keeps at least 2.
                shoulder[i] = V3{c.x, c.y, c.height - drop} + out * width;
            }
            plot.Part();
            const V3 peak{c.x - 1, c.y - 1, c.height};
            for (int i = 0; i < FACETS; ++i) {
                // A facet needs the corners of the next one too, and the last joins the first, so
                // all corners are made before this loop.
                const int next = (i + 1) % FACETS;
                const V3 middle = (foot[i] + foot[next]) * .5;
                // Tells how far the facet looks to the right in the picture, below 0 for the left.
                // It picks the aspect, and facets far to the left get a lighter stone.
                const double side = (middle.x - c.x - middle.y + c.y) / c.radius;
                plot.Quad(foot[i], foot[next], shoulder[next], shoulder[i], side < .2 ? Aspect::Left : Aspect::Right,
                          {Grain::Strata, ramp::stone, side < -.7 ? 1 : 0}, {9. * i, 0, 9. * i + 9, c.height});
                plot.Quad(shoulder[i], shoulder[next], peak, peak, Aspect::Top,
                          c.height > 12 ? finish::leaves : finish::slab, {0, 0, 6, 6});
            }
        }
        // The cedar stands on the crag of height 13, with its foot 2 below the top so that it
        // seems rooted.
        if (variant == 2) plot.Put({10, 8, 11}, Cedar(season, 22));
        set.push_back(OnWildGround(season, variant++, plot));
    }
    return set;
}

// The first twenty are in the order in which the game swaps the corners of rivers: 12 to 19 are 4 to 11 with the
// diagonal cells wet too.
std::span<const int> MergeKeys() {
    // An example of such a pair: 2240 joins x + 1 and y + 1, and 6336 is the same with 4096, bit
    // 12, for the diagonal between them. The array is static, so the span stays valid.
    static constexpr int keys[] = {7399, 2114, 224,  2274, 2240, 98,   194,  2144, 2242, 2272, 226,  2146,
                                   6336, 99,   198,  3168, 6342, 7392, 231,  3171, 64,   66,   192,  2112,
                                   96,   230,  2246, 6338, 6368, 3170, 3296, 227,  2147, 2278, 6370, 3298,
                                   2275, 2279, 6374, 7394, 3299, 6375, 7398, 7395, 3303};
    return keys;
}

ChipSet EarthRoad(Season season) {
    const Tones t = TonesOf(season);
    return Road(season, 1.4, 1, [&](double x, double y) {
        // Pebble and grit sit at fixed pixels counted from the middle, so they repeat at the same
        // spot in each chip where the road covers them.
        const Point at{int(std::floor(x - y)), int((x + y) / 2)};
        if (at.y == 7 && (at.x == 3 || at.x == 4)) return t.rim;
        return at.y == 12 && at.x >= -6 && at.x < -4 ? t.grit : t.earth;
    });
}

ChipSet MountainPath(Season season) {
    const Tones t = TonesOf(season);
    return Road(season, 2.6, 1.6, [&](double x, double y) {
        // The third number is the stone's radius. The stone is tested before its shadow, which
        // lies one unit nearer to the eye, so only a crescent of the shadow shows.
        for (V3 stone : {V3{7, 7, 3}, {13, 13, 2.6}}) {
            if (std::hypot(x - stone.x, y - stone.y) < stone.z) return t.earth;
            if (std::hypot(x - stone.x - 1, y - stone.y - 1) < stone.z) return Darker(t.rim);
        }
        return t.rim;
    });
}

ChipSet PavedRoad(Season season) { return Road(season, .8, 0, ground::Flagstones()); }

ChipSet River(Season season) {
    const Tones t = TonesOf(season);
    const bool icy = season == Season::Winter;
    return Joined([&](int key) {
        // Above 0 is water and below it land; the size tells roughly how far off the bank is.
        const auto wet = [&](double x, double y) { return Inset(key, x, y) + .6 * Wander(x, y) - 2.2; };
        return Tile([&](V3 at, Point pixel) {
            const auto wet_above = [&](double by) { return wet(at.x - by, at.y - by) > 0; };
            const double here = wet(at.x, at.y);
            // The order of the tests matters, as each one relies on those before it having failed.
            // Grass comes first, then a shore 1.3 wide: lit grass where water lies behind it, else
            // sand.
            if (here < -1.3) return t.grass;
            if (here <= 0) return icy ? Frost : wet_above(1.5) ? t.light : Sand;
            // A step of 2 back on both axes is 2 pixels up. So the far bank shows two pixels of
            // earth, one darker and two of deep water below it, and only then do the light edge
            // and the ripples get their turn.
            if (!wet_above(2)) return icy ? TilePale : Bark;  // the far bank is seen from the front
            if (!wet_above(3)) return icy ? TileLight : BarkDark;
            if (!wet_above(5)) return WaterDark;
            if (here < 1.2) return icy ? Frost : WaterLight;
            const bool ripple =
                (pixel.y == 8 && pixel.x >= 19 && pixel.x < 25) || (pixel.y == 13 && pixel.x >= 14 && pixel.x < 17);
            return ripple ? WaterLight : Water;
        });
    });
}

}  // namespace art::chip
