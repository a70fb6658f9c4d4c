#include "tools/art/people/beasts.h"

#include "tools/art/people/clay.h"

namespace art {
namespace {

// Four legs that trot: the diagonal pairs move together.
void AddLegs(Clay& clay, Ramp coat, Ramp hoof, float fore, float hind, float side, float height, float thick,
             int frame) {
    constexpr float swing[MOUNT_FRAMES] = {0, 2.5f, 0, -2.5f}, lift[MOUNT_FRAMES] = {0, 0, 2, 0};
    for (int leg = 0; leg < 4; ++leg) {
        const bool front = leg < 2, left = leg & 1;
        const int phase = (frame + (front == left ? 0 : 2)) % MOUNT_FRAMES;
        const float at = front ? fore : hind, foot = at + swing[phase], up = frame ? lift[phase] : 0,
                    y = left ? side : -side;
        clay.Add({{at, y, height, thick + 0.8f}, {foot, y, up + 3, thick}, coat});
        clay.Add({{foot, y, up + 1.2f, thick}, {foot + 0.7f, y, up + 1, thick}, hoof});
    }
}

Clay Horse(const Tack& t, float bob, int frame, Facing facing) {
    Clay c(facing);
    AddLegs(c, t.coat, ramp::umber, 8.5f, -9, 3.2f, 9 + bob, 1.6f, frame);
    c.Add({{-8, 0, 13 + bob, 5.8f}, {8, 0, 13 + bob, 5.4f}, t.coat});
    c.Add({{-13, 0, 17 + bob, 1.8f}, {-17, 0, 13 + bob, 2.4f}, t.mane});  // tail
    c.Add({{-17, 0, 13 + bob, 2.4f}, {-18, 0, 6 + bob, 1.6f}, t.mane});
    c.Add({{-3.5f, 0, 13.4f + bob, 6.3f}, {2.5f, 0, 13.4f + bob, 6.2f}, t.cloth});  // saddle cloth
    c.Add({{10, 0, 15 + bob, 4.2f}, {15, 0, 21 + bob, 3.4f}, t.coat, true});        // neck
    c.Add({{16, 0, 22.5f + bob, 4.5f}, {22, 0, 17.5f + bob, 3.2f}, t.coat, true});  // head
    c.Add({{23.5f, 0, 16 + bob, 3.1f}, {24.5f, 0, 15.2f + bob, 2.9f}, t.muzzle, true});
    for (float side : {2.4f, -2.4f})
        c.Add({{14.5f, side, 26 + bob, 1.3f}, {14.5f, side * 1.1f, 28.5f + bob, 0.9f}, t.coat, true});
    c.Add({{7, 0, 19 + bob, 1.9f}, {13, 0, 26 + bob, 2.2f}, t.mane, true});  // mane
    c.Add({{13, 0, 27 + bob, 2.2f}, {18, 0, 26.5f + bob, 1.5f}, t.mane, true});
    return c;
}

Clay Ox(const Tack& t, float bob, int frame, Facing facing) {
    Clay c(facing);
    AddLegs(c, t.coat, ramp::soot, 8, -9, 4.4f, 8 + bob, 2.1f, frame);
    c.Add({{-8, 0, 12 + bob, 7.2f}, {8, 0, 12.5f + bob, 7.4f}, t.coat});
    c.Add({{-15, 0, 16 + bob, 1}, {-17, 0, 7 + bob, 1}, t.coat});
    c.Add({{-17, 0, 6 + bob, 1.8f}, {-17, 0, 5 + bob, 1.6f}, t.mane});
    c.Add({{-4, 0, 12.6f + bob, 7.8f}, {2, 0, 12.6f + bob, 7.9f}, t.cloth});
    c.Add({{11, 0, 14 + bob, 5.6f}, {15, 0, 15 + bob, 5}, t.coat, true});
    c.Add({{17, 0, 16.5f + bob, 5.2f}, {22, 0, 12.5f + bob, 3.8f}, t.coat, true});
    c.Add({{24, 0, 11.5f + bob, 3.5f}, {25, 0, 11.5f + bob, 3.3f}, t.muzzle, true});
    for (float side : {1.f, -1.f}) {
        c.Add({{15.5f, side * 5, 18.5f + bob, 1.5f}, {15.5f, side * 8, 17.5f + bob, 1.2f}, t.coat, true});
        c.Add({{16.5f, side * 3, 21 + bob, 1.4f}, {17, side * 6, 23.5f + bob, 1.2f}, ramp::straw, true});
        c.Add({{17, side * 6, 23.5f + bob, 1.2f}, {18, side * 5.6f, 26.5f + bob, 0.7f}, ramp::straw, true});
    }
    return c;
}

Clay Turtle(const Tack& t, float, int frame, Facing facing) {
    Clay c(facing);
    const float row = frame & 1 ? 2 : 0;
    for (float side : {1.f, -1.f}) {
        c.Add({{8 + row, side * 10, 2.5f, 2.8f}, {11 + row, side * 15, 1.8f, 2}, t.coat});
        c.Add({{-9 - row, side * 9, 2.2f, 2.3f}, {-12 - row, side * 11, 1.6f, 1.8f}, t.coat});
    }
    c.Add({{-13, 0, 3, 2}, {-21, 0, 2.2f, 2.6f}, t.mane});  // a tail of weed: great age
    c.Add({{-1, 0, -3, 15.2f}, {1, 0, -3, 15.2f}, t.trim, false, 3});
    c.Add({{-1, 0, -1.5f, 14.2f}, {1, 0, -1.5f, 14.2f}, t.cloth, false, 5});
    constexpr float plates[][3] = {{0, 0, 1},
                                   {0.62f, 0, 0.78f},
                                   {-0.62f, 0, 0.78f},
                                   {0.31f, 0.58f, 0.75f},
                                   {0.31f, -0.58f, 0.75f},
                                   {-0.31f, 0.58f, 0.75f},
                                   {-0.31f, -0.58f, 0.75f}};
    for (auto [ahead, left, up] : plates) {
        const Ball plate{ahead * 11, left * 11, up * 11 - 1.5f, 3.9f};
        c.Add({plate, plate, t.mane});
    }
    c.Add({{13, 0, 5, 3.2f}, {17, 0, 8, 3}, t.coat, true});
    c.Add({{18, 0, 10.5f, 4.6f}, {20.5f, 0, 10, 4.2f}, t.coat, true});
    return c;
}

struct Kind {
    Clay (*knead)(const Tack&, float bob, int frame, Facing);
    float saddle;       // height of the seat
    Ball eye, nostril;  // on the left side; a nostril at 0 is none
    Pose pose;
};
constexpr Kind KINDS[] = {
    {Horse, 18.5f, {18.6f, 3.9f, 23, 0}, {24.5f, 2, 17.5f, 0}, Pose::Ride},
    {Ox, 19, {19, 4.6f, 17, 0}, {26.6f, 1.6f, 12.5f, 0}, Pose::Ride},
    {Turtle, 12, {21.5f, 3.4f, 12, 0}, {}, Pose::Sit},
};

void DrawEye(Picture& p, const Clay& beast, const Kind& kind, float bob, Facing facing) {
    const auto seen_side = [&](Ball b) {
        return beast.Project({b.ahead, facing == Facing::Right ? -b.left : b.left, b.up + bob, 0});
    };
    const Point eye = seen_side(kind.eye), nostril = seen_side(kind.nostril);
    p.Fill({eye.x, eye.y - 1, 2, 2}, Ink);
    p.Put(eye.x, eye.y - 1, White);
    if (kind.nostril.ahead > 0) p.Put(nostril.x, nostril.y, Ink);
}

}  // namespace

std::span<const NamedMount> Mounts() {
    static const NamedMount all[] = {
        {"grey_horse", Mount::Horse, {ramp::white, ramp::grey, ramp::blue, ramp::yellow, ramp::pink}},
        {"brown_horse", Mount::Horse, {ramp::wood, ramp::soot, ramp::red, ramp::yellow, ramp::straw}},
        {"ox", Mount::Ox, {ramp::soot, ramp::soot, ramp::red, ramp::yellow, ramp::pink}},
        {"turtle", Mount::Turtle, {ramp::jade, ramp::green, ramp::pine, ramp::straw, ramp::jade}},
    };
    return all;
}

MountPicture DrawMount(const NamedMount& m, int frame, Facing facing) {
    const Kind& kind = KINDS[int(m.mount)];
    const float bob = frame & 1 ? 1 : 0;
    const Clay beast = kind.knead(m.tack, bob, frame, facing);
    Picture trunk(88, 64, {44, 46}), fore = trunk;
    beast.Draw(trunk, false);
    beast.Draw(fore, true);
    if (IsFront(facing)) DrawEye(fore, beast, kind, bob, facing);
    MountPicture out{trunk, fore.OutlinedOver(trunk), beast.Project({-1, 0, kind.saddle + bob, 0}), kind.pose};
    out.seat.y += kind.pose == Pose::Ride ? 4 : 3;
    if (!IsFront(facing)) {  // seen from behind the neck is hidden by the rider, not he by it
        out.behind = fore;
        out.behind.Draw(trunk);
        out.before = Picture(1, 1);
    }
    out.behind = out.behind.Outlined();
    return out;
}

Picture DrawRider(const NamedMount& m, const Look* rider, int frame, Facing facing) {
    const MountPicture mount = DrawMount(m, frame, facing);
    Picture p(112, 100, {56, 78});
    p.Draw(mount.behind);
    if (rider) p.Draw(DrawFigure(*rider, {mount.pose, 0, facing}), mount.seat);
    p.Draw(mount.before);
    return p;
}

}  // namespace art
