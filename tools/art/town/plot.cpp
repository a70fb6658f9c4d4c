#include "tools/art/town/plot.h"

#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/town/film.h"

namespace art {
namespace {

// What stands before people is cut into bands of this many pixels of ground, each with a depth of its own.
constexpr int BAND = 6;
// Shadows lie this far behind their plot and floors that are walked over further still, both above the map's ground.
constexpr int SHADOW_BEHIND = 14, FLOOR_BEHIND = 60;
constexpr std::size_t MOST_LAMPS = 4;
constexpr double SWEPT = 11;  // floors, counters and tubs up to this height are kept free of snow

Rect Union(Rect a, Rect b) {
    const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Bottom(), b.Bottom()) - y};
}

Picture Blank(Rect area) { return Picture(area.w, area.h, {-area.x, -area.y}); }

bool Within(Footprint f, V3 p) { return p.x >= f.x0 && p.x < f.x1 && p.y >= f.y0 && p.y < f.y1; }

bool Hides(const Spot& s, V3 foot) { return s.filled && s.at.x + s.at.y > foot.x + foot.y + 2 && s.at.z > foot.z + 1; }

// Calls visit(x, y, colour) for the pixels of a cutout that no solid hides.
template <class Visit>
void EachShown(const Cutout& c, const Film& film, Visit visit) {
    const Point at = Seen(c.foot);
    EachPixel(c.picture.Area(), [&](int x, int y) {
        const Colour colour = c.picture.At(x, y);
        if (colour && !Hides(film.At(at.x + x, at.y + y), c.foot)) visit(at.x + x, at.y + y, colour);
    });
}

Rect AreaOf(const Cutout& c) {
    const Rect r = c.picture.Area();
    const Point at = Seen(c.foot);
    return {r.x + at.x, r.y + at.y, r.w, r.h};
}

// The spot that a pixel belongs to: a pixel of the outline belongs to what it bounds.
const Spot& Owner(const Film& film, int x, int y) {
    for (Point d : {Point{0, 0}, {0, 1}, {0, -1}, {1, 0}, {-1, 0}})
        if (const Spot& s = film.At(x + d.x, y + d.y); s.filled) return s;
    return film.At(x, y);
}

// The middles of the largest windows and lanterns that can be seen.
std::vector<Point> LampsOf(const Film& film) {
    struct Gleam {
        Point first, sum;
        int pixels;
    };
    std::vector<Gleam> gleams;
    EachPixel(film.Area(), [&](int x, int y) {
        if (const Spot& s = film.At(x, y); !s.filled || s.paint.glow == Glow::None) return;
        auto near = std::ranges::find_if(
            gleams, [&](const Gleam& g) { return std::abs(g.first.x - x) < 12 && std::abs(g.first.y - y) < 13; });
        if (near == gleams.end()) near = gleams.insert(near, {{x, y}, {}, 0});
        near->sum = near->sum + Point{x, y};
        ++near->pixels;
    });
    std::ranges::stable_sort(gleams, std::greater{}, &Gleam::pixels);
    std::vector<Point> lamps;
    for (const Gleam& g : gleams)
        if (g.pixels >= 5 && lamps.size() < MOST_LAMPS)
            lamps.push_back({FloorDiv(g.sum.x, g.pixels), FloorDiv(g.sum.y, g.pixels)});
    return lamps;
}

Colour InShadow(Colour c) { return c == White ? Frost : c == Frost ? TilePale : Darker(c); }

}  // namespace

Point Seen(V3 p) { return {int(std::lround(p.x - p.y)), int(std::lround((p.x + p.y) / 2 - p.z))}; }

Picture PictureOf(const Model& m) { return Film(Rays(m), AreaOf(m)).Developed().Outlined().Trimmed(); }

Plot::Plot(int wide, int deep, const Paving& yard) : wide(wide), deep(deep) {
    if (yard) Lay(yard);
}

Box Plot::Block(Box b, const Finish& side, const Finish& top) {
    Part();
    return AddBox(b, side, top);
}

void Plot::Post(double x, double y, double z0, double z1, double width, const Finish& f) {
    Part();
    Pole(x, y, z0, z1, width, f);
}

void Plot::Posts(Footprint at, double z0, double z1, double width, const Finish& f) {
    for (double x : {at.x0, at.x1})
        for (double y : {at.y0, at.y1}) Post(x, y, z0, z1, width, f);
}

void Plot::Bar(V3 from, V3 to, double thick, const Finish& f) {
    Part();
    if (std::fabs(to.z - from.z) > std::hypot(to.x - from.x, to.y - from.y)) Stake(from, to, thick, f);
    else Beam({from, to}, thick, thick, f);
}

void Plot::Tub(V3 foot, double height, double radius, const Finish& side, const Finish& top) {
    Part();
    Drum(foot.x, foot.y, foot.z, foot.z + height, radius, side, top);
}

void Plot::Ball(V3 middle, V3 radii, const Finish& f) {
    Part();
    AddPuff(middle, radii, f);
}

void Plot::Turn(V3 foot, std::initializer_list<std::array<double, 2>> outline, const Finish& f) {
    Part();
    for (auto low = outline.begin(), high = low + 1; high != outline.end(); ++low, ++high)
        Cone(foot.x, foot.y, foot.z + (*low)[0], foot.z + (*high)[0], (*low)[1], (*high)[1], f);
}

Ridge Plot::Roof(Footprint eaves, double height, const RoofShape& shape) {
    Part();
    return AddRoof(*this, eaves, height, shape);
}

void Plot::Lay(const Paving& paving) { floors_.push_back(paving); }

void Plot::Lay(Footprint area, const Paving& paving) {
    Lay([=](double x, double y) { return Within(area, {x, y, 0}) ? paving(x, y) : Clear; });
}

void Plot::Put(V3 foot, const Picture& picture, bool before) { cutouts_.push_back({foot, picture, before}); }

void Plot::AddObject(std::string_view what, V3 foot, const std::vector<Picture>& pictures, Manner manner) {
    const int next = object_frames_.empty() ? 1 : object_frames_.rbegin()->first + 1;
    int frame = manner.first < 0 ? next : manner.first;
    objects.push_back({what, frame, int(pictures.size()), manner});
    for (const Picture& picture : pictures) object_frames_[frame++] = {{foot, picture, manner.before}, manner.rigid};
}

void Plot::AddLoop(std::string_view what, V3 foot, const std::vector<Picture>& pictures, int wait) {
    AddObject(what, foot, pictures, {.loop = int(pictures.size()), .wait = wait});
}

int Plot::TurnedFrame() const {
    if (!turns) return -1;
    if (turned_frame >= 0) return turned_frame;
    return object_frames_.empty() ? 1 : object_frames_.rbegin()->first + 1;
}

Point Plot::InChip(V3 p) const {
    return Seen(p) - Seen({(wide - 1) * CELL, (deep - 1) * CELL, 0}) + Point{CHIP_WIDTH / 2, 0};
}

Plot Plot::Turned() const {
    Plot turned = *this;
    static_cast<Model&>(turned) = Model::Turned();
    turned.neighbours = neighbours.Turned();
    std::swap(turned.wide, turned.deep);
    for (Paving& floor : turned.floors_) floor = [floor](double x, double y) { return floor(y, x); };
    for (V3& fire : turned.fires) std::swap(fire.x, fire.y);
    for (Cutout& c : turned.cutouts_) {
        std::swap(c.foot.x, c.foot.y);
        c.picture = c.picture.Mirrored();
        c.picture = c.picture.WithOrigin(c.picture.Origin() + Point{1, 0});  // the axis lies between two pixels
    }
    return turned;
}

ChipFrame Plot::Frame(Season season, Footprint keep) const {
    const Footprint cells{0, 0, wide * CELL, deep * CELL};
    const int rows = (wide + deep) * CHIP_HEIGHT / 2;
    Rect area = Union(AreaOf(*this), {-deep * CHIP_WIDTH / 2, 0, (wide + deep) * CHIP_WIDTH / 2, rows});
    for (const Cutout& c : cutouts_) area = Union(area, AreaOf(c).Inset(-4));
    const Rays rays(*this), next_door(neighbours);
    const Film film(rays, area);

    // The things, and for each of their pixels that stands before people the band that it belongs to.
    Picture things = film.Developed().Outlined(), shade = Blank(area);
    if (season == Season::Winter) {
        const Picture snow = film.Snow();
        things.Fill(area, [&](int x, int y) { return film.At(x, y).at.z > SWEPT ? snow.At(x, y) : Clear; });
    }
    std::map<std::pair<int, int>, int> band_of;
    const auto band_at = [&](V3 p) { return std::clamp(int((p.x + p.y) / 2 / BAND), 0, rows / BAND); };
    EachPixel(area, [&](int x, int y) {
        if (!things.At(x, y)) return;
        const Spot& s = Owner(film, x, y);
        if (!Within(keep, s.at)) things.Erase(x, y);
        else if (s.before) band_of[{x, y}] = band_at(s.at);
    });
    std::vector<Cutout> back_to_front = cutouts_;
    std::ranges::stable_sort(back_to_front, {}, [](const Cutout& c) { return c.foot.x + c.foot.y; });
    for (const Cutout& c : back_to_front) {
        EachShown(c, film, [&](int x, int y, Colour colour) {
            things.Put(x, y, colour);
            if (c.before) band_of[{x, y}] = band_at(c.foot);
            else band_of.erase({x, y});
        });
        const Rect size = c.picture.Trimmed().Area();
        const Point at = Seen(c.foot);
        if (c.foot.z == 0 && size.h > 9) shade.Disc(at.x + size.w * .12, at.y, size.w * .36, size.w * .16, Night);
    }

    // Ground that the map lights corner by corner ends a pixel short at its front, so a floor reaches back over that.
    const Footprint paved{-1, -1, cells.x1, cells.y1};
    Picture floor = Blank(area), shadow = Blank(area);
    EachPixel(area, [&](int x, int y) {
        const V3 at = GroundAt(x, y);
        if (things.At(x, y)) return;
        Colour colour = Clear;
        for (auto paving = floors_.rbegin(); Within(paved, at) && !colour && paving != floors_.rend(); ++paving)
            colour = (*paving)(std::max(at.x, 0.), std::max(at.y, 0.));
        const bool shaded =
            Within(keep, at) && (shade.At(x, y) || IsShaded(rays, at, SUN, 200) || IsShaded(next_door, at, SUN, 200));
        if (colour) (walked_over ? floor : things).Put(x, y, shaded ? InShadow(colour) : colour);
        else if (shaded) shadow.Put(x, y, Night);
    });

    const Point top = InChip({});
    const auto in_chip = [&](const Picture& p) { return p.WithOrigin(p.Origin() - top); };
    ChipFrame frame{{{in_chip(things)},
                     {in_chip(floor), Stratum::Kind::Solid, top - Point{0, FLOOR_BEHIND}},
                     {in_chip(shadow), Stratum::Kind::Shadow, top - Point{0, SHADOW_BEHIND}}}};
    for (int band = 0; band <= rows / BAND; ++band) {
        Picture before = Blank(area);
        int sum = 0, pixels = 0;
        for (const auto& [at, its] : band_of)
            if (its == band) {
                before.Put(at.first, at.second, things.At(at.first, at.second));
                sum += at.first;
                ++pixels;
            }
        const Point depth{pixels ? sum / pixels : 0, band * BAND + BAND / 2};
        frame.strata.push_back({in_chip(before), Stratum::Kind::Solid, top + depth});
    }
    for (Point lamp : LampsOf(film)) frame.lamps.push_back(top + lamp);
    for (V3 fire : fires) frame.fires.push_back(InChip(fire));
    return frame;
}

ChipSet Plot::Develop(Season season) const {
    const int last = object_frames_.empty() ? 0 : object_frames_.rbegin()->first;
    ChipSet set(std::size_t(std::max(last, TurnedFrame()) + 1));
    set[0] = Frame(season);
    if (turns) set[std::size_t(TurnedFrame())] = Turned().Frame(season);
    if (object_frames_.empty()) return set;

    // What hides an object is left out of its picture, so that it can be drawn over the whole building.
    const Film film(Rays(*this), AreaOf(*this));
    for (const auto& [frame, object] : object_frames_) {
        const auto& [cutout, rigid] = object;
        if (frame == TurnedFrame()) continue;
        Picture shown = Blank(AreaOf(cutout));
        if (rigid) shown.Draw(cutout.picture, Seen(cutout.foot));
        else EachShown(cutout, film, [&](int x, int y, Colour colour) { shown.Put(x, y, colour); });
        Stratum stratum{shown.WithOrigin(shown.Origin() - InChip({}))};
        if (cutout.before) stratum.depth = InChip({cutout.foot.x, cutout.foot.y, 0});
        set[std::size_t(frame)].strata = {stratum};
    }
    return set;
}

}  // namespace art
