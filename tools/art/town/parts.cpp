#include "tools/art/town/parts.h"

#include <cmath>
#include <numbers>

#include "tools/art/base/chance.h"
#include "tools/art/base/typed.h"

namespace art {
using namespace finish;

namespace roofing {

RoofSkin Tiles(const Ramp& ramp, int lift) {
    return {.cover = {Grain::Tiles, ramp, lift}, .edge = {Grain::TileEnds, ramp}, .crest = {Grain::Ridge, ramp, lift}};
}

RoofSkin Glazed(const Ramp& ramp) {
    RoofSkin skin = Tiles(ramp);
    skin.board = gold.Up(1);
    skin.gable = red;
    skin.rafters = {Grain::Rafters, ramp::red};
    return skin;
}

RoofSkin Bark() {
    return {.cover = {Grain::Shingles, ramp::bark},
            .edge = {Grain::Planks, ramp::bark, 1},
            .board = gold.Up(1),
            .crest = {Grain::Ridge, ramp::bark, 1},
            .rafters = {Grain::Rafters, ramp::red}};
}

RoofSkin Boards() {
    return {.cover = {Grain::Boards, ramp::wood, 1}, .edge = beam, .board = raw, .gable = boards, .crest = timber};
}

RoofSkin Thatch() {
    const Finish cut{Grain::Lattice, ramp::gold, -1};
    return {.cover = thatch, .edge = cut, .board = cut, .gable = lattice, .crest = {Grain::Bales, ramp::wood, 1}};
}

}  // namespace roofing

RoofShape Gabled(const RoofSkin& skin, char ridge, double pitch) { return Hipped(skin, 0, ridge, pitch); }

RoofShape Hipped(const RoofSkin& skin, double hip, char ridge, double pitch) {
    return {.ridge = ridge,
            .hip = hip,
            .low = std::max(.5, pitch - .35),
            .high = pitch,
            .lift = 1.5,
            .reach = 8,
            .thick = 2,
            .inset = 2,
            .verge = 1.5,
            .ridge_height = 1.5,
            .ridge_width = 2.5,
            .show_rafters = false,
            .skin = skin};
}

RoofShape Swung(const RoofSkin& skin, double hip, char ridge) {
    return {.ridge = ridge,
            .hip = hip,
            .high = 1.1,
            .lift = 4,
            .reach = 12,
            .thick = 2.5,
            .inset = 3,
            .verge = 2,
            .ridge_height = 2.5,
            .ridge_width = 3,
            .skin = skin};
}

RoofShape Thatched(double hip, char ridge) {
    RoofShape shape = Hipped(roofing::Thatch(), hip, ridge, 1.4);
    shape.lift = 0;
    shape.thick = 3;
    shape.ridge_width = 3.5;
    return shape;
}

void LeanTo(Plot& p, Footprint f, double height, double rise, const Finish& cover, const Finish& edge) {
    Facade(p, {f.x0, f.y0, 0}, Aspect::Left, f.x1 - f.x0)
        .Awning(0, height + rise, f.x1 - f.x0, f.y1 - f.y0, rise, cover, edge);
}

Box Walls(Plot& p, Box box, const Finish& wall, const Finish& posts, double skirt) {
    p.Block(box, wall);
    const double height = box.z1 - box.z0;
    for (Facade side : {Left(p, box), Right(p, box)}) {
        if (skirt > 0) side.Panel(0, 0, side.width, skirt, boards);
        side.Panel(0, skirt, side.width, 1, posts);
        const int bays = std::max(1, int(side.width / 11));
        for (int i = 0; i <= bays; ++i) {
            const double thick = side.width > 20 ? 2 : 1;
            side.Panel(std::round((side.width - thick) * i / bays), 0, thick, height, posts);
        }
    }
    return box;
}

void Screen(Plot& p, V3 from, V3 to, double height, const Ramp& cloth) {
    const bool along_x = from.y == to.y;
    const double length = along_x ? to.x - from.x : to.y - from.y;
    p.Part();
    Facade side(p, along_x ? from : to, along_x ? Aspect::Left : Aspect::Right, length);
    side.Panel(0, 2, length, height - 2, {Grain::Stripes, cloth, !along_x});
    side.Panel(0, height - 2, length, 2, Plain(cloth, -1));
    for (V3 end : {from, to}) p.Post(end.x, end.y, end.z, end.z + height + 2, 1.2, timber);
}

void Fence(Plot& p, std::initializer_list<V3> way, double height, const Finish& f, double gap) {
    p.Part();
    for (auto from = way.begin(), to = from + 1; to != way.end(); ++from, ++to) {
        const V3 run = *to - *from;
        const int n = std::max(1, int(std::hypot(run.x, run.y) / gap + .5));
        for (int i = 0; i <= n; ++i) {
            const V3 at = *from + run * (double(i) / n);
            p.Pole(at.x, at.y, at.z, at.z + height, 1.1, f);
        }
        for (double z = height - 2.5; z > 1.5; z -= 5) p.Beam({*from + V3{0, 0, z}, *to + V3{0, 0, z}}, .5, 1, f.Up(1));
    }
}

void Lantern(Plot& p, V3 top, const Ramp& paper) {
    p.Tub(top - V3{0, 0, 1}, 1, 1, ink, ink);
    p.Turn(top, {{-7, 1.2}, {-5.5, 2.1}, {-2.5, 2.1}, {-1, 1.2}}, {Grain::Flat, paper, paper != ramp::red, Glow::Lamp});
}

void Jar(Plot& p, V3 foot, double size, const Ramp& glaze) {
    p.Ball(foot + V3{0, 0, size}, {size, size, size * 1.1}, Plain(glaze));
    p.Tub(foot + V3{0, 0, size * 1.8}, size * .5, size * .55, Plain(glaze, 1), Plain(glaze, -3));
}

void Cask(Plot& p, V3 foot) {
    p.Tub(foot, 7, 3, plaster, Plain(ramp::gold));
    for (double z : {0., 6.}) p.Cone(foot.x, foot.y, foot.z + z, foot.z + z + 1, 3.1, 3.1, gold.Up(-1));
    p.Cone(foot.x, foot.y, foot.z + 2.5, foot.z + 4.5, 3.1, 3.1, red);
}

void Bale(Plot& p, V3 foot) { p.Ball(foot + V3{0, 0, 2.8}, {5.5, 3, 2.9}, {Grain::Bales, ramp::gold}); }

void Rock(Plot& p, V3 foot, double size) {
    p.Ball(foot + V3{0, 0, size * .3}, {size, size * .85, size * .8}, slab.Up(-1));
    p.AddPuff(foot + V3{-size * .3, 0, size * .7}, {size * .6, size * .6, size * .6}, slab.Up(-1));
}

void Sunshade(Plot& p, V3 foot, double height, double radius, const Ramp& paper) {
    p.Post(foot.x, foot.y, foot.z, foot.z + height + radius * .45 + 2, 1, timber);
    p.Part();
    constexpr int RIBS = 12;
    const V3 middle = foot + V3{0, 0, height}, top = middle + V3{0, 0, radius * .45}, hem{0, 0, -1.5};
    const auto rim = [&](double rib) {
        const double angle = 2 * std::numbers::pi * rib / RIBS;
        return V3{std::cos(angle), std::sin(angle), 0} * radius;
    };
    for (int i = 0; i < RIBS; ++i) {
        const V3 a = middle + rim(i), b = middle + rim(i + 1);
        p.Quad(a, b, top, top, Aspect::Top, Plain(paper, i % 2 - 1), {0, 0, 4, radius});
        p.Quad(a + hem, b + hem, b, a, Aspect::Left, Plain(paper, -1), {0, 0, 4, 1});
    }
}

void Brazier(Plot& p, V3 foot) {
    p.Post(foot.x, foot.y, foot.z, foot.z + 1.5, 3, slab);
    p.Pole(foot.x, foot.y, foot.z, foot.z + 7, 1, timber);
    p.Turn(foot, {{5.5, 1}, {9, 2.6}}, {Grain::Lattice, ramp::slate});
    p.Tub(foot + V3{0, 0, 9}, .5, 2.2, raw, beam);
    p.fires.push_back(foot + V3{0, 0, 9});
}

void GardenLantern(Plot& p, V3 foot) {
    const auto [x, y, z] = foot;
    p.Post(x, y, z, z + 5, 2.5, slab);
    p.Post(x, y, z + 5, z + 6, 5, slab);
    const Box fire = p.Block({x - 2, y - 2, z + 6, x + 2, y + 2, z + 11}, slab.Up(-1));
    for (Facade side : {Left(p, fire), Right(p, fire)}) side.Panel(1, 1, 2, 3, flame);
    p.Turn(foot, {{11, 4}, {14, 1}, {16, .6}}, slab);
}

void Torii(Plot& p, V3 middle, double width, double height) {
    const auto [x, y, z] = middle;
    for (double side : {-width / 2, width / 2}) {
        p.Post(x + side, y, z, z + 2, 2.4, ink);
        p.Pole(x + side, y, z + 2, z + height, 1.8, red);
    }
    p.Bar({x - width / 2 - 2, y, z + height - 5}, {x + width / 2 + 2, y, z + height - 5}, 1.5, red);
    std::vector<V3> lintel;
    for (int i = -4; i <= 4; ++i) lintel.push_back({x + (width / 2 + 3) * i / 4, y, z + height + std::pow(i / 3.4, 4)});
    p.Part();
    p.Beam(lintel, 2, 1.5, red);
    for (V3& at : lintel) at.z += 1.5;
    p.Beam(lintel, 2.6, 1.2, Plain(ramp::slate, -1));
}

namespace ground {
namespace {

Point PixelOf(double x, double y) { return {int(std::floor(x - y)), int(std::floor((x + y) / 2))}; }

// True on short dashes, of which one place in `rarity` has one.
bool Dash(double x, double y, int length, uint32_t rarity) {
    const Point at = PixelOf(x, y);
    return Wrap(at.y, 2) == 0 && Scatter(FloorDiv(at.x + at.y, length), at.y, 4) % rarity == 0;
}

}  // namespace

Paving Of(Colour colour) {
    return [=](double, double) { return colour; };
}

Paving Yard() {
    return [](double x, double y) { return Dash(x, y, 2, 26) ? Sand : Earth; };
}

Paving Lawn(Season season) {
    if (season == Season::Winter) return [](double x, double y) { return Dash(x, y, 3, 24) ? Frost : White; };
    if (season == Season::Autumn) return [](double x, double y) { return Dash(x, y, 2, 20) ? Gold : GrassLight; };
    return [](double x, double y) { return Dash(x, y, 2, 20) ? GrassLight : Grass; };
}

Paving Gravel() {
    return [](double, double y) { return Wrap(int(y), 5) == 0 ? Plaster : Silk; };
}

Paving Flagstones() {
    return [](double x, double y) {
        const int row = int(y) / 10, along = int(x) + row * 5;
        if (int(y) % 10 == 0 || along % 10 == 0) return Stone;
        return Scatter(along / 10, row, 3) % 6 == 0 ? Silk : StoneLight;
    };
}

Paving Round(double cx, double cy, double radius, const Paving& paving) {
    return [=](double x, double y) { return std::hypot(x - cx, y - cy) < radius ? paving(x, y) : Clear; };
}

Paving Pond(const std::vector<Pool>& pools, Colour deep, Colour water, Colour ripple) {
    const auto inside = [=](double x, double y, double more) {
        return std::ranges::any_of(pools, [&](const Pool& o) {
            return std::hypot((x - o.x) / (o.rx + more), (y - o.y) / (o.ry + more)) <= 1;
        });
    };
    return [=](double x, double y) {
        if (inside(x, y, 0)) {
            if (!inside(x - 1.5, y - 1.5, 0)) return Heather;  // the far bank is seen from the front
            if (!inside(x - 3.5, y - 3.5, 0)) return deep;
            return Dash(x, y, 4, 11) ? ripple : water;
        }
        if (!inside(x, y, 2.4)) return inside(x - 1, y - 1, 2.4) ? Heather : Clear;
        const Point at = PixelOf(x, y);
        const int along = at.x + FloorDiv(at.y, 3) * 2;
        if (Wrap(along, 5) == 0) return StoneDark;
        return Scatter(FloorDiv(along, 5), FloorDiv(at.y, 3)) % 3 ? StoneLight : Stone;
    };
}

}  // namespace ground

Picture Sign(std::string_view text, int frame) {
    const std::vector<std::string_view> rows = RowsOf(text, frame);
    const int width = int(std::ranges::max(rows, {}, &std::string_view::size).size()), height = int(rows.size());
    Picture sign(width + 2, height + 2, {1, 1});
    for (int y = 0; y < height; ++y)
        for (int x = 0; char letter : rows[std::size_t(y)]) sign.Put(x++, y, ColourOf(letter));
    return sign.Outlined().WithOrigin({width / 2 + 1, height + 1});
}

std::vector<Picture> Signs(std::string_view text) {
    const std::string_view rest = text.substr(text.find_first_not_of('\n'));
    std::vector<Picture> frames;
    for (int i = 0; i <= std::ranges::count(rest.substr(0, rest.find('\n')), '|'); ++i) frames.push_back(Sign(text, i));
    return frames;
}

std::vector<Picture> Steam(int height, Colour light, Colour shade) {
    constexpr int FRAMES = 6, PUFFS = 3;
    std::vector<Picture> frames;
    for (int frame = 0; frame < FRAMES; ++frame) {
        Picture p(24, height + 10, {10, height + 6});
        for (int puff = 0; puff < PUFFS; ++puff) {  // each swells as it rises, and is gone at the top
            const double t = (puff + double(frame) / FRAMES) / PUFFS, x = std::sin(t * 6) * 1.6 + t * 3;
            const double r = 1 + (1 + height / 12.) * std::sin(std::pow(t, 1.4) * std::numbers::pi);
            p.Disc(x + .5, -t * height + .7, r, r * .85, shade);
            p.Disc(x, -t * height, r * .9, r * .75, light);
        }
        frames.push_back(p);
    }
    return frames;
}

std::vector<Picture> Streamer(const Ramp& cloth, int height, std::string_view crest) {
    const Picture mark = Picture::Typed(crest.empty() ? ".WWW.\nWWWWW\nWWWWW\n.WWW.\n.....\n..W..\n..W.." : crest);
    const int length = std::min(height - 10, 20), width = mark.Width() + 2;
    std::vector<Picture> frames;
    for (int frame = 0; frame < 4; ++frame) {
        Picture p(width + 6, height + 4, {2, height + 2});
        p.Vline(0, -height, height, Wood);
        p.Hline(0, 1 - height, width + 1, WoodLight);
        for (int y = 0; y < length; ++y) {
            const int sway = y > 4 && Wrap(y - frame * 3, 12) < 6;
            for (int x = 0; x < width; ++x) {
                const Colour marked = mark.At(x - 1, y - 2);
                p.Put(1 + x + sway, 2 - height + y, marked ? marked : cloth[x == width - 1 || y == length - 1 ? 2 : 3]);
            }
        }
        frames.push_back(p.Outlined());
    }
    return frames;
}

}  // namespace art
