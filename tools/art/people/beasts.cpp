#include "tools/art/people/beasts.h"

#include <cmath>

#include "tools/art/people/clay.h"

namespace art {
namespace {

constexpr float SIDES[] = {1, -1};

// A moment of a beast's movement.
struct Stride {
    int frame = 0;
    float foot[4] = {}, raised[4] = {};  // ahead of the hip and above the ground: fore right, fore left, hind …
    float bob = 0, nod = 0, tail = 0, roll = 0;
};

Stride StrideOf(Gait gait, int frame) {
    Stride s{frame};
    if (gait == Gait::Stand) {
        s.nod = frame >= 2 ? -1.15f : 0;
        s.tail = frame == 1 ? 2.f : frame == 3 ? -2.f : 0;
        return s;
    }
    constexpr float SWING[] = {0, 2.6f, 0, -2.6f};
    for (int leg = 0; leg < 4; ++leg) {  // a trot: the diagonal pairs move together
        const int phase = (frame + (leg == 0 || leg == 3 ? 0 : 2)) % MOUNT_FRAMES;
        s.foot[leg] = SWING[phase];
        s.raised[leg] = phase == 1 ? 1.6f : 0;
    }
    s.bob = frame & 1 ? 1.15f : 0;
    s.tail = SWING[frame] / 2;
    s.roll = float(frame) / MOUNT_FRAMES;
    return s;
}

struct Seat {
    Spot saddle;
    Pose pose;
    std::optional<Spot> bit = {};  // where the reins end, on the left side
};

struct LegShape {
    float fore, hind, side, hip, thick;
};

void AddLegs(Clay& c, const Stride& s, LegShape shape, Ramp coat, Ramp hoof) {
    for (int leg = 0; leg < 4; ++leg) {
        const float at = leg < 2 ? shape.fore : shape.hind, y = leg & 1 ? shape.side : -shape.side;
        const float foot = at + s.foot[leg], up = s.raised[leg], hip = shape.hip + s.bob;
        const Ball knee{(at + foot) / 2 + (leg < 2 ? up * 0.6f : -0.7f), y, (hip + up) / 2 + 0.5f, shape.thick};
        c.Lump({at, y, hip, shape.thick + 1}, knee, coat);
        c.Lump(knee, {foot, y, up + 1.1f, shape.thick}, [=](Spot p) { return p.up < up + 1.7f ? hoof : coat; });
    }
    c.Lift(s.bob);
}

void AddEyes(Clay& c, Spot left) {
    const Picture eye = Picture::Typed("WK\nKK").WithOrigin({1, 1});
    for (float side : SIDES) c.Mark({left.ahead, left.left * side, left.up}, eye);
}

// A cloth with a border over the back, between two places along it and down to a height.
Coat Saddled(const Tack& t, float from, float to, float low) {
    return [=](Spot p) {
        if (p.ahead < from || p.ahead > to || p.up < low) return t.coat;
        return p.ahead < from + 1.2f || p.ahead > to - 1.2f || p.up < low + 1.2f ? t.trim : t.cloth;
    };
}

Seat Horse(Clay& c, const Tack& t, const Stride& s) {
    AddLegs(c, s, {6.5f, -7.5f, 2.6f, 9, 1.25f}, t.coat, ramp::umber);
    c.Lump({-7, 0, 11.2f, 4.7f}, {6, 0, 11.2f, 4.5f}, Saddled(t, -5.5f, 3.5f, 9.2f));
    const float stream = s.raised[0] > 3 || s.raised[2] > 3 ? 5 : 0;  // at a gallop the tail flies
    const Ball dock{-14, s.tail / 2, 13 + stream / 3, 2};
    c.Lump({-11, 0, 14.5f, 1.3f}, dock, t.mane);
    c.Lump(dock, {-15.5f - stream * 0.7f, s.tail, 6.5f + stream + s.tail * stream / 5, 1.2f}, t.mane);
    c.Covers(true);
    c.Lump({7.5f, 0, 12.5f, 3.7f}, {11.5f, 0, 18 + s.nod, 2.8f}, [&](Spot p) {
        return std::abs(p.ahead * 0.6f + p.up * 0.8f - 16.2f) < 0.8f ? t.cloth : t.coat;  // the breast band
    });
    c.Lift(s.bob + s.nod);
    c.Lump({13, 0, 19.6f, 3.8f}, {18.6f, 0, 16.2f, 2.6f}, [&](Spot p) {
        const float along = p.ahead * 0.85f - p.up * 0.52f;
        return along > 7.2f ? t.muzzle : along > 5.9f ? t.cloth : t.coat;
    });
    for (float side : SIDES) c.Lump({11.6f, side * 2, 22.5f, 1.2f}, {11.4f, side * 2.5f, 25.4f, 0.7f}, t.coat);
    c.Lump({6, 0, 16.3f, 1.4f}, {10, 0, 22, 1.8f}, t.mane);
    c.Lump({11.5f, 0, 23, 1.6f}, {14.6f, 0, 22.6f, 1.2f}, t.mane);
    AddEyes(c, {14.6f, 3.2f, 20});
    c.Lift(s.bob);
    return {{-1, 0, 15.5f}, Pose::Ride, Spot{16.5f, 2.6f, 16 + s.nod}};
}

Seat Ox(Clay& c, const Tack& t, const Stride& s, float at) {
    AddLegs(c, s, {at + 6, at - 7, 3.6f, 7, 1.7f}, t.coat, ramp::soot);
    c.Lump({at - 6.5f, 0, 10, 5.8f}, {at + 5.5f, 0, 10.5f, 6.2f}, Saddled(t, at - 6, at + 3.5f, 8.5f));
    const Ball tuft{at - 14, s.tail, 6, 1.3f};
    c.Lump({at - 12, 0, 13, 0.7f}, {tuft.ahead, tuft.left, tuft.up, 0.7f}, t.coat);
    c.Blob(tuft, t.mane);
    c.Covers(true);
    c.Lift(s.bob + s.nod);
    c.Lump({at + 9, 0, 12, 4.6f}, {at + 12, 0, 15, 3.8f},
           [&](Spot p) { return std::abs(p.ahead - at + p.up * 0.5f - 17.5f) < 0.9f ? t.cloth : t.coat; });
    c.Lump({at + 14, 0, 17, 4.2f}, {at + 18, 0, 13.6f, 2.9f},
           [&](Spot p) { return (p.ahead - at) * 0.76f - p.up * 0.65f > 4.6f ? t.muzzle : t.coat; });
    for (float side : SIDES) {
        const Ball bend{at + 13, side * 6.6f, 21.4f, 1.1f};
        c.Lump({at + 12, side * 4.2f, 17.5f, 1.2f}, {at + 11.5f, side * 6.6f, 16.8f, 1}, t.coat);
        c.Lump({at + 13.5f, side * 3, 20.2f, 1.2f}, bend, ramp::white);
        c.Lump(bend, {at + 13.5f, side * 6.2f, 25, 0.6f}, ramp::white);
        c.Mark({at + 20.2f, side * 1.4f, 13.6f}, Picture::Typed("a"));
    }
    c.Lump({at + 14, 0, 21, 1.3f}, {at + 15.6f, 0, 20.4f, 1.1f}, t.mane);
    const Ball bell{at + 14, 0, 8.6f, 1.6f};
    c.Blob(bell, ramp::gold);
    AddEyes(c, {at + 15.8f, 3.4f, 17.6f});
    c.Lift(s.bob);
    return {{at - 1, 0, 15.5f}, Pose::Ride, Spot{at + 16, 3, 13 + s.nod}};
}

Seat Camel(Clay& c, const Tack& t, const Stride& s) {
    AddLegs(c, s, {6, -7, 2.6f, 11, 1.1f}, t.coat, t.mane);
    c.Lump({-6.5f, 0, 13, 4.7f}, {5.5f, 0, 13, 4.6f}, Saddled(t, -4.5f, 3.5f, 10));
    c.Lump({-11, 0, 14, 0.7f}, {-13, s.tail, 8, 1.1f}, t.mane);
    c.Covers(true);
    for (float hump : {-7.5f, 5.5f})
        c.Lump({hump, 0, 15, 3.6f}, {hump, 0, 19, 2}, [&](Spot p) { return p.up > 19 ? t.mane : t.coat; });
    c.Lump({9, 0, 12.5f, 3.2f}, {14.5f, 0, 13.5f, 2.3f}, t.coat);
    c.Lump({14.5f, 0, 13.5f, 2.3f}, {16.5f, 0, 24 + s.nod, 1.9f},
           [&](Spot p) { return std::abs(p.up - 17) < 0.8f ? t.cloth : t.coat; });
    c.Lift(s.bob + s.nod + 2.3f);
    c.Lump({17, 0, 24.4f, 3.1f}, {22, 0, 23.4f, 2.1f}, [&](Spot p) {
        return p.ahead > 21.6f ? t.muzzle : p.ahead > 20.2f ? t.cloth : t.coat;
    });
    for (float side : SIDES) c.Lump({15.4f, side * 2.4f, 26, 0.9f}, {15, side * 3.4f, 27.4f, 0.7f}, t.mane);
    c.Lump({16, 0, 27.2f, 1.4f}, {17.4f, 0, 27.2f, 1.2f}, t.mane);
    AddEyes(c, {18.2f, 2.6f, 25.2f});
    c.Lift(s.bob);
    return {{-1, 0, 17.5f}, Pose::Ride, Spot{20, 2, 25 + s.nod}};
}

Seat Eagle(Clay& c, const Tack& t, const Stride& s) {
    constexpr float BEAT[] = {0.85f, 0.05f, -0.3f, -0.05f};  // of the wings, in radians
    const float beat = BEAT[s.frame];
    c.Lift(s.frame == 2 ? 1.15f : 0);
    for (int feather = -2; feather <= 2; ++feather)
        c.Lump({-8, float(feather) * 0.6f, 6, 1.6f},
               {-18.5f + float(std::abs(feather)), float(feather) * 2.6f, 6, 1.4f}, t.mane);
    for (float side : SIDES) c.Lump({0, side * 2, 2, 1.3f}, {-3, side * 2, 0.5f, 1.1f}, t.muzzle);
    c.Lump({-7, 0, 6, 3.4f}, {4, 0, 6, 5}, Saddled(t, -5.5f, 3, 6));
    for (float side : SIDES) {
        const auto out = [&](float ahead, float span, float thick) {
            const float tilt = beat * (1 + span / 40);
            return Ball{ahead, side * (3.5f + span * std::cos(tilt)), 7 + span * std::sin(tilt), thick};
        };
        for (int i = 0; i < 8; ++i) {  // the flight feathers fan out towards the tip
            const float root = 1.5f + 1.7f * float(i), spread = float(i * i) / 49;
            c.Lump(out(3, root, 1.4f), out(-7 + 10 * spread * spread, root + 1 + 9 * spread, 1.2f), [&](Spot p) {
                return std::hypot(p.left, p.up - 7) > 21 || p.ahead < -5 ? t.coat.Deeper() : t.coat;
            });
        }
        c.Lump(out(2.5f, 0, 2.9f), out(4, 13, 1.9f), t.coat.Paler());
    }
    c.Covers(true);
    c.Lump({7.5f, 0, 7.5f, 3.9f}, {11, 0, 10, 3.3f}, t.mane);
    c.Lift(s.frame == 2 ? 3.45f : 2.3f);
    c.Lump({11.5f, 0, 9, 3.3f}, {12.8f, 0, 10.5f, 3.6f}, t.mane);
    c.Lump({15.5f, 0, 10.4f, 1.9f}, {18.6f, 0, 9.8f, 1.3f}, t.muzzle);
    c.Lump({18.6f, 0, 9.8f, 1.3f}, {19.3f, 0, 7.8f, 0.7f}, t.muzzle);
    AddEyes(c, {14, 2.8f, 11.8f});
    c.Lift(s.frame == 2 ? 1.15f : 0);
    return {{-1, 0, 10.5f}, Pose::Sit, Spot{10, 3.4f, 9}};
}

// Six-sided plates: the seams lie where two of their middles are equally near.
bool IsSeam(Spot p) {
    float nearest = 99, next = 99;
    for (int row = -3; row <= 3; ++row)
        for (int column = -3; column <= 3; ++column) {
            const float d = std::hypot(p.ahead - 7 * (float(column) + (row & 1 ? 0.5f : 0)), p.left - 6 * float(row));
            next = std::min(next, std::max(d, nearest));
            nearest = std::min(nearest, d);
        }
    return next - nearest < 1.2f;
}

Seat Turtle(Clay& c, const Tack& t, const Stride& s) {
    for (int leg = 0; leg < 4; ++leg) {
        const float side = SIDES[leg & 1], end = leg < 2 ? 1 : -1;
        c.Lump({end * 7, side * 7, 3, 2.4f}, {end * 9.5f + s.foot[leg] * 0.7f, side * 11, 1.6f + s.raised[leg] / 2, 2},
               t.coat);
    }
    for (float strand : {-2.f, 0.f, 2.f})  // a tail of weed: great age
        c.Lump({-11, strand, 3, 1.6f}, {-19 + std::abs(strand), strand * 1.6f + s.tail, 1.2f, 1.1f}, ramp::white);
    c.Lump(
        {-1.5f, 0, -1, 11.6f}, {1.5f, 0, -1, 11.6f},
        [&](Spot p) { return p.up < 3.6f ? t.trim
                             : IsSeam(p) ? t.cloth
                                         : t.mane; }, 2);
    c.Covers(true);
    c.Lump({11, 0, 4, 2.7f}, {15, 0, 9 + s.nod, 2.5f}, t.coat);
    c.Lift(s.nod + s.bob + 2.3f);
    c.Lump({16, 0, 9, 3.9f}, {18.5f, 0, 8.4f, 3.3f}, [&](Spot p) { return p.up < 7.2f ? t.trim : t.coat; });
    AddEyes(c, {18.4f, 2.9f, 10.4f});
    c.Lift(0);
    return {{-1, 0, 10}, Pose::Sit, Spot{15, 2.6f, 6.5f}};
}

Seat Cloud(Clay& c, const Tack& t, const Stride& s) {
    constexpr Ball PUFFS[] = {{0, 0, 3, 5.5f},     {9, 0, 4, 4.6f},      {5.5f, 7, 3.4f, 4.2f}, {5.5f, -7, 3.4f, 4.2f},
                              {-3, 8, 3.4f, 4.4f}, {-3, -8, 3.4f, 4.4f}, {-9, 3.5f, 4, 4},      {-9, -3.5f, 4, 4}};
    const Coat coat = [&](Spot p) { return p.up < 2.2f ? t.cloth : t.coat; };
    c.Covers(true);
    int count = s.frame;
    for (Ball puff : PUFFS) {
        puff.radius += ++count % MOUNT_FRAMES < 2 ? 0.35f : -0.2f;  // it billows
        c.Blob(puff, coat);
    }
    constexpr float WAVE[] = {0, 1.2f, 0, -1.2f};
    for (int i = 0; i < 2; ++i)  // small ones trail behind
        c.Blob({-19.5f - 7.5f * float(i), WAVE[(s.frame + i) % MOUNT_FRAMES], 3, 2.6f - 0.9f * float(i)}, coat);
    return {{0, 0, 7.5f}, Pose::Sit};
}

Seat Clockwork(Clay& c, const Tack& t, const Stride& s) {
    const Coat panelled = [&](Spot p) { return p.up > 8.4f || p.up < 4.6f ? t.trim : t.cloth; };
    c.Covers(true);
    for (float side : SIDES) {
        c.Wheel({-6, side * 7.4f, 5}, 4.6f, s.roll, t.mane, t.coat.Paler());
        c.Wheel({8.5f, side * 6.4f, 3.2f}, 2.8f, s.roll, t.mane, t.coat.Paler());
    }
    c.Lift(s.bob);
    c.Box({-10, -5.6f, 3.6f}, {5, 5.6f, 9.2f}, [&](Spot p) {
        return p.up > 9 && std::abs(p.left) < 4.4f && p.ahead > -8.8f && p.ahead < 3.8f ? t.muzzle : panelled.at(p);
    });
    c.Box({5, -4.4f, 3.6f}, {12, 4.4f, 8}, t.coat);
    // The figurehead is a wooden rooster.
    c.Lump({9.5f, 0, 8, 2.4f}, {12, 0, 13.5f, 2.3f}, ramp::white);
    c.Lump({10.5f, 0, 16, 1.1f}, {12.8f, 0, 16.4f, 1.1f}, ramp::red);
    c.Lump({14, 0, 13.4f, 1}, {16, 0, 13, 0.6f}, ramp::gold);
    for (float side : SIDES) c.Mark({13, side * 1.8f, 14.2f}, Picture::Typed("K"));
    // The key turns as it runs down.
    const float turn = 3.1416f * s.roll + 0.3f;
    c.Lump({-9.5f, 0, 9, 0.9f}, {-11.5f, 0, 16, 0.9f}, t.trim);
    for (float side : SIDES)
        c.Wall(
            [&](float u, float v) {
                const float ring = 2.1f + v * 0.9f, out = side * (3 + ring * std::cos(u * 3.1416f));
                return Spot{-12 + out * std::sin(turn), out * std::cos(turn), 18 + ring * std::sin(u * 3.1416f)};
            },
            ramp::yellow);
    return {{-2, 0, 8.5f}, Pose::Sit};
}

Seat Knead(Clay& c, const NamedMount& m, const Stride& s) {
    switch (m.mount) {
    case Mount::Horse: return Horse(c, m.tack, s);
    case Mount::Ox: return Ox(c, m.tack, s, 0);
    case Mount::Camel: return Camel(c, m.tack, s);
    case Mount::Eagle: return Eagle(c, m.tack, s);
    case Mount::Turtle: return Turtle(c, m.tack, s);
    case Mount::Cloud: return Cloud(c, m.tack, s);
    case Mount::Clockwork: break;
    }
    return Clockwork(c, m.tack, s);
}

MountPicture Seated(const Clay& c, const Seat& seat, Facing facing) {
    MountPicture out{c.Whole(), c.Before(seat.saddle),
                     c.Project(seat.saddle) + Point{0, seat.pose == Pose::Ride ? 5 : 2},
                     PostureOf({seat.pose, 0, facing}), Picture(64, 64, {32, 44})};
    out.rider.tools = Tools::Away;
    if (!IsFront(facing)) out.rider.near = Grip;
    if (seat.bit) {
        Spot bit = *seat.bit;
        if (Heading::Of(facing).east > 0) bit.left = -bit.left;
        out.reins.Line(out.seat + PlaceIn(out.rider, IsFront(facing) ? Point{1, -8} : Point{-9, -9}), c.Project(bit),
                       RedDark);
    }
    out.reins = out.reins.Trimmed();
    return out;
}

}  // namespace

std::span<const NamedMount> Mounts() {
    using namespace ramp;
    static const NamedMount all[] = {
        {"grey_horse", Mount::Horse, {white, grey, blue, yellow, pink}},
        {"brown_horse", Mount::Horse, {wood, soot, red, yellow, straw}},
        {"ox", Mount::Ox, {straw, umber, purple, yellow, pink}},
        {"turtle", Mount::Turtle, {jade.Paler(), green, pine.Deeper(), straw, jade}},
        {"camel", Mount::Camel, {orange, umber, purple, white, straw}},
        {"eagle", Mount::Eagle, {umber, white, red, yellow, yellow}},
        {"cloud", Mount::Cloud, {white, white, purple.Paler(), white, white}},
        {"clockwork_cart", Mount::Clockwork, {wood, umber, red, yellow, purple}},
    };
    return all;
}

const NamedMount& MountOf(Mount mount) { return *std::ranges::find(Mounts().subspan(1), mount, &NamedMount::mount); }

MountPicture DrawMount(const NamedMount& m, int frame, Facing facing, Gait gait) {
    Clay c(m.mount == Mount::Eagle ? Heading::Of(facing) : Heading::Flank(facing));
    const Seat seat = Knead(c, m, StrideOf(gait, frame));
    return Seated(c, seat, facing);
}

Picture DrawRider(const NamedMount& m, const Look* rider, int frame, Facing facing, Gait gait) {
    const MountPicture mount = DrawMount(m, frame, facing, gait);
    Picture p(112, 100, {56, 78});
    p.Draw(mount.behind);
    if (rider) p.Draw(DrawFigure(*rider, mount.rider, {}), mount.seat);
    p.Draw(mount.before);
    if (rider) p.Draw(mount.reins);
    return p;
}

MountPicture DrawRaceHorse(const Tack& tack, Pace pace, int frame) {
    constexpr Stride GALLOP[] = {{0, {1.5f, -1, -6, -4}, {0, 0.5f, 4.5f, 3.5f}, 0, -2.3f, 1},
                                 {1, {-4, -2.5f, 3, 4.5f}, {3.5f, 2.5f, 0.5f, 0}, 0, -1.15f, -1},
                                 {2, {7, 5, -7, -5.5f}, {5.5f, 4, 3.2f, 2}, 2.3f, -1.15f, 0}};
    const Stride stride = pace == Pace::Gallop ? GALLOP[frame % 3]
                          : pace == Pace::Walk ? StrideOf(Gait::Walk, 1 + 2 * (frame & 1))
                                               : StrideOf(Gait::Stand, 3 * (frame & 1));
    Clay c({0.985f, 0.17f});
    const Seat seat = Horse(c, tack, stride);
    return Seated(c, seat, Facing::Right);
}

MountPicture DrawBoat(Facing facing, bool dragon) {
    constexpr float LENGTH = 18;
    Clay c(Heading::Of(facing));
    const auto gunwale = [](float u, float side) {
        return Spot{u * LENGTH, side * 6.4f * (1 - 0.62f * u * u * std::abs(u)), 4.2f + 3.6f * u * u * u * u};
    };
    const auto hull = [&](float u, float side, float v) {  // from the water up
        const Spot top = gunwale(u, side);
        const float t = (v + 1) / 2;
        return Spot{top.ahead * std::lerp(0.84f, 1.f, t), top.left * std::lerp(0.8f, 1.f, t), top.up * t};
    };
    const Ramp planks = dragon ? ramp::red : ramp::wood, rail = dragon ? ramp::yellow : ramp::wood.Paler().Paler();
    c.Wall([&](float u, float v) { return hull(u, v, -0.5f); }, ramp::umber.Deeper());
    for (float end : SIDES) {
        c.Wall([&](float u, float v) { return hull(end, u, v); }, planks);
        c.Wall([&](float u, float v) { return gunwale(end * (0.84f + 0.16f * u), v); },
               dragon ? ramp::soot.Paler() : ramp::wood);
    }
    c.Covers(true);
    for (float side : SIDES) {
        c.Wall([&](float u, float v) { return hull(u, side, v); }, planks);
        for (int i = -8; i < 8; ++i) {
            const Spot a = gunwale(float(i) / 8, side), b = gunwale(float(i + 1) / 8, side);
            c.Lump({a.ahead, a.left, a.up, 0.7f}, {b.ahead, b.left, b.up, 0.7f}, rail);
        }
    }
    if (dragon) {
        c.Lump({16, 0, 7, 2.2f}, {17, 0, 17, 1.8f}, ramp::jade);
        c.Lump({17.5f, 0, 19, 3}, {23, 0, 19, 1.9f}, [](Spot p) { return p.up < 18 ? ramp::red : ramp::jade; });
        for (float side : SIDES)
            c.Lump({16.5f, side * 1.5f, 21.5f, 0.8f}, {13.5f, side * 2.5f, 24, 0.6f}, ramp::yellow);
        c.Lump({-16.5f, 0, 7, 1.9f}, {-19, 0, 12, 0.9f}, ramp::jade);
        AddEyes(c, {18.6f, 2.5f, 20.2f});
    }
    return Seated(c, {{-2, 0, 2}, Pose::Sit}, facing);
}

Picture DrawOxCart(int frame, Facing facing) {
    constexpr float BACK = -27, FRONT = -7, MIDDLE = (BACK + FRONT) / 2, SIDE = 7.5f, FLOOR = 10, EAVES = 27;
    const Stride stride = StrideOf(Gait::Walk, frame);
    Clay c(Heading::Of(facing));
    for (float side : SIDES) {
        c.Wheel({MIDDLE, side * (SIDE + 2.4f), 10}, 9.4f, stride.roll, ramp::soot, ramp::red);
        c.Lump({BACK - 4, side * 6.8f, FLOOR, 0.9f}, {20, side * 6.8f, 12.5f, 0.9f}, ramp::maroon);
    }
    c.Box({BACK, -SIDE, FLOOR}, {FRONT, SIDE, EAVES}, [&](Spot p) {
        const float from_end = FRONT - MIDDLE - std::abs(p.ahead - MIDDLE), from_side = SIDE - std::abs(p.left);
        if (p.up < FLOOR + 1.5f || (from_end < 1.5f && from_side < 1.5f)) return ramp::soot;
        if (from_end < from_side)  // the blinds, with their ribbons
            return std::abs(std::abs(p.left) - 2.8f) < 0.7f ? ramp::red
                   : int(p.up / 1.155f) & 1                 ? ramp::yellow
                                                            : ramp::gold;
        if (p.up > 20.5f && p.up < 24 && from_end > 4) return int(p.ahead / 1.414f) & 1 ? ramp::white : ramp::red;
        return std::abs(p.up - 19) < 0.6f ? ramp::yellow : ramp::jade;
    });
    for (float end : {BACK - 0.6f, FRONT + 0.6f})  // a lady's sleeves hang out below them
        c.Lump({end, 3, FLOOR + 2, 1.7f}, {end, 3.6f, FLOOR - 2.5f, 1.9f}, [](Spot p) {
            return p.up > FLOOR ? ramp::pink : p.up > FLOOR - 2.2f ? ramp::white : ramp::purple;
        });
    const auto roof = [](float u, float v) {
        return Spot{MIDDLE + u * 14, v * (SIDE + 1.6f), EAVES + 4.6f * (1 - v * v) + 1.4f * u * u * u * u};
    };
    for (float end : {-0.72f, 0.72f})
        c.Wall(
            [&](float u, float v) {
                const Spot top = roof(end, u * 0.8f);
                return Spot{top.ahead, top.left, std::lerp(EAVES, top.up - 0.6f, (v + 1) / 2)};
            },
            ramp::soot);
    c.Wall(roof, [&](Spot p) {
        if (std::abs(p.ahead - MIDDLE) > 12.6f || std::abs(p.left) > SIDE + 0.7f) return ramp::yellow;
        return int(p.ahead + 40) % 6 == 0 ? ramp::grape : ramp::purple;
    });
    c.Lump({20, -8, 14, 1}, {20, 8, 14, 1}, ramp::maroon);
    Ox(c, MountOf(Mount::Ox).tack, stride, 12);
    return c.Whole();
}

}  // namespace art
