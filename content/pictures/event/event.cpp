// The pictures of notices: a scene, the townsfolk who cheer or sigh in it, and the box in which a novelty is shown.
#include <cmath>
#include <numbers>

#include "tools/art/base/chance.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/frames.h"
#include "tools/art/interface/tableau.h"
#include "tools/art/people/beasts.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

using enum Season;

constexpr int HEIGHT = 82;
constexpr int CHEER_FRAMES = 16;

// --- Scenes. Their middle stays calm, for what the game puts there ---------------------------------------------

Picture Capital() {
    Tableau t(HEIGHT, Tableau::Sky::Day);
    t.Hills(Spring);
    t.Lay(Tableau::Floor::Paving);
    t.Roofs();
    t.Wall();
    t.Hall(90, 5, ramp::jade);
    for (int x : {2, 178}) t.Draw(Upright(CherryTree(Spring, x % 3)), {x, 56});
    return t;
}

Picture Village() {
    Tableau t(HEIGHT, Tableau::Sky::Day);
    t.Hills(Spring);
    t.Lay(Tableau::Floor::Lawn);
    t.Ellipse({-30, 55, 240, 50}, [](int x, int y) { return y % 2 == 0 && Scatter(x / 3, y) % 17 == 0 ? Sand : Earth; });
    for (int x : {38, 144}) t.Cottage(x);
    t.Draw(Upright(PineTree(Spring)), {6, 54});
    t.Draw(Upright(CherryTree(Spring)), {176, 55});
    for (int x : {64, 116}) t.Draw(Shrub(Spring, 5), {x, 50});
    return t;
}

Picture RainyDay() {
    Tableau t(HEIGHT, Tableau::Sky::Rain);
    t.Hills(Summer);
    t.Lay(Tableau::Floor::Earth);
    t.Roofs();
    t.Wall();
    t.Draw(Upright(Willow(Winter)), {14, 56});
    t.Moonlight();
    t.Draw(t.Recoloured("rLQN", "wVUT").Cropped({0, 0, t.Width(), t.Height()}));
    for (Point at : {Point{34, 70}, {100, 58}, {150, 74}}) t.Disc(at.x, at.y, 15, 2.6, TilePale);
    t.Strew(Picture::Typed("..v\n..v\n.v.\n.v.\nv..\nv.."), 46);
    return t;
}

// The end of a play: all whom one has met look at the town that they have made.
Picture TwelfthSpring() {
    Tableau t(HEIGHT, Tableau::Sky::Evening);
    t.Hills(Spring);
    t.Lay(Tableau::Floor::Paving);
    t.Roofs();
    t.Wall();
    t.Hall(90, 7, ramp::jade);
    for (Point at : {Point{6, 58}, {34, 52}, {146, 52}, {174, 58}}) t.Draw(Upright(CherryTree(Spring, at.x % 3)), at);
    const auto rope = [](int x) { return 17 - (x - 90) * (x - 90) / 900; };
    for (int x = 0; x < Tableau::WIDTH; ++x) t.Put(x, rope(x), WoodDark);
    for (int x = 14; x < Tableau::WIDTH; x += 19) t.Draw(Sign("909\n9W9\n8W8\n898"), {x, rope(x) + 4});
    constexpr struct {
        std::string_view trade;
        Point foot;
        bool on_left;
    } CROWD[] = {{"farmer", {20, 72}, true},      {"carpenter", {40, 78}, true},       {"tea_girl", {62, 73}, true},
                 {"court_lady", {80, 79}, true},  {"child_with_a_top", {97, 74}, false}, {"courtier", {114, 79}, false},
                 {"old_man", {134, 73}, false},   {"priestess", {154, 78}, false}};
    for (const auto& [trade, foot, on_left] : CROWD)
        t.Stand(Extra(trade, on_left ? Facing::Up : Facing::Left).BareHanded().Stands(), foot);
    t.Strew(Picture::Typed("DC"), 40);
    return t;
}

// --- People --------------------------------------------------------------------------------------------------

// At rest in frame 0; then he jumps with his arms up, twice in a loop.
Picture Cheering(std::string_view trade, Facing facing, int frame, int delay) {
    constexpr int JUMP[] = {0, 2, 4, 5, 4, 2, 0, 0};
    const Extra who = Extra(trade, facing).BareHanded();
    if (frame == 0) return who.Stands().Trimmed();
    const int up = JUMP[(frame + delay) % 8];
    if (up == 0) return who.Laughs(0).Trimmed();
    const Posture arms_up{.facing = facing, .near = Raise, .far = Raise};
    Look look = LookOfTrade(trade);
    look.around = nullptr;
    return Moved(DrawFigure(look, arms_up, {Eyes::Smiling, true}).Trimmed(), {0, -up});
}

Picture Sighing(std::string_view trade, Facing facing, int sunk) {
    Look look = LookOfTrade(trade);
    look.around = nullptr;
    const Picture figure = DrawFigure(look, {.facing = facing, .nod = {0, 1 + sunk}}, {Eyes::Closed}).Trimmed();
    return Over(figure, Sign(".v.\nvWu\nvuu\n.u."), {facing == Facing::Right ? -8 : 8, 2 * sunk - 16});
}

// Four of them at the sides of a scene, on a picture of its size.
Picture Crowd(const std::function<Picture(std::string_view trade, Facing, int index)>& pose) {
    struct Bystander {
        std::string_view trade;
        Point foot;
    };
    constexpr Bystander CROWD[] = {{"carpenter", {18, 68}}, {"tea_girl", {40, 76}}, {"courtier", {162, 68}}, {"child_with_a_top", {141, 76}}};
    Picture p(Tableau::WIDTH, HEIGHT);
    for (int i = 0; const auto& [trade, foot] : CROWD) {
        p.Draw(pose(trade, foot.x < Tableau::WIDTH / 2 ? Facing::Right : Facing::Down, i++), foot);
    }
    return p;
}

// Paper that flutters down; it comes round to where it began after a loop.
Picture Confetti(int frame) {
    constexpr int ROWS = 3, FALL = 32;
    Picture p(Tableau::WIDTH, HEIGHT);
    for (int i = 0; i < 10; ++i) {
        constexpr Colour DYES[] = {Vermilion, GoldLight, White, Rose, JadePale};
        const int x = (i < 5 ? 4 : 70) + 11 * i, turn = (frame / 2 + i) % 4;
        for (int row = 0; row < ROWS; ++row) {
            const int y = row * FALL + (frame * FALL / CHEER_FRAMES + 13 * i) % FALL - 6;
            p.Fill({x + (turn == 1) - (turn == 3) + y / 9 % 2, y, turn % 2 ? 1 : 2, 2}, DYES[i % 5]);
        }
    }
    return p;
}

std::vector<Picture> Loop(const std::function<Picture(int frame)>& paint) {
    std::vector<Picture> frames;
    for (int frame = 0; frame < CHEER_FRAMES; ++frame) frames.push_back(paint(frame));
    return frames;
}

std::vector<Picture> Large(const std::function<Picture(std::string_view trade, Facing)>& pose) {
    return Enlarged({Moved(pose("farmer", Facing::Right), {0, 1}), Moved(pose("tea_girl", Facing::Right), {0, 1}),
                     Moved(pose("courtier", Facing::Down), {0, 1})});
}

std::vector<Picture> PackHorse() {
    const Picture load = Sign("...tt$$t....\n..t$WWtts...\n.eeeeeeddd..\nee6eeee6ddc.\nep7pppp7qqc.\nqq6qqqq6q7c.\n.77777777c..");
    std::vector<Picture> frames;
    for (int frame = 0; frame < MOUNT_FRAMES; ++frame) {
        const MountPicture horse = DrawMount(MountOf(Mount::Horse), frame, Facing::Down);
        frames.push_back(Over(Over(horse.behind, load, horse.seat - Point{0, 3}), horse.before).Trimmed());
    }
    return frames;
}

// --- Boxes ---------------------------------------------------------------------------------------------------

// Rays turn behind a rim of lacquer and gold: three steps bring each to the place of the next. −1: no rays.
Picture ShowBox(int width, int step, Colour field, Colour rays, const Ramp& rim) {
    constexpr int SIDE = 60, RAYS = 10;
    Picture p(width, SIDE);
    Plate(p, p.Area(), rim[0], 2);
    Bevel(p, p.Area().Inset(1), rim[3], rim[2], rim[1], 1);
    p.Fill(p.Area().Inset(2), Gold);
    p.Fill(p.Area().Inset(3), [&](int x, int y) {
        const double dx = x + .5 - width / 2., dy = y + .5 - SIDE * .56;
        const double turn = (std::atan2(dy, dx) / (2 * std::numbers::pi) + 1) * RAYS - step / 3.;
        return step >= 0 && (std::hypot(dx, dy) < 9 || turn - std::floor(turn) < .5) ? rays : field;
    });
    for (Point at : {Point{0, 0}, {width - 5, 0}, {0, SIDE - 5}, {width - 5, SIDE - 5}}) p.Draw(Sticker("098\n987\n877"), at);
    return p;
}

std::vector<Picture> Turning(int width, Colour field, Colour rays, const Ramp& rim) {
    return {ShowBox(width, 0, field, rays, rim), ShowBox(width, 1, field, rays, rim), ShowBox(width, 2, field, rays, rim)};
}

std::vector<Picture> operator+(std::vector<Picture> first, const std::vector<Picture>& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

void PaintBoxes(pack::Package& package) {
    const std::vector<Picture> bright = Turning(60, GoldLight, GoldPale, ramp::red);
    std::vector<Picture> centred;
    for (const Picture& box : bright) centred.push_back(Centred(box));
    SetOn(package, "Box", "Box", centred);
    SetOn(package, "Box2", "Box", std::vector{ShowBox(60, -1, Paper, Paper, ramp::red)} + bright);
    SetOn(package, "WideBox", "WideBox", Turning(110, GoldLight, GoldPale, ramp::red));
    SetOn(package, "ShikigamiBox", "Shikigamigetwindow",
          Turning(60, Purple, PurpleLight, ramp::purple) + Turning(60, RosePale, White, ramp::purple));
}

}  // namespace

void Paint(pack::Package& package) {
    package.Set("Bg", {{package.Image("Bg00").Add(Capital())}, {package.Image("Bg01").Add(RainyDay())},
                       {package.Image("Bg02").Add(TwelfthSpring())},
                       {package.Image("Bg03").Add(Village())}});
    PaintBoxes(package);
    SetOn(package, "Daba", "Daba", PackHorse());
    SetOn(package, "Confetti", "Confetti", Loop(Confetti));

    pack::Frames cheering;
    for (int frame = 0; frame < CHEER_FRAMES; ++frame) {
        const Picture crowd = Crowd([&](auto trade, Facing facing, int i) { return Cheering(trade, facing, frame, 3 * i); });
        cheering.push_back({package.Image("Mini1").Add(crowd)});
        if (frame > 0) cheering.back().push_back(package.Image("Confetti").Add(Confetti(frame)));
    }
    package.Set("MiniHappy", cheering);
    SetOn(package, "MiniSad", "Mini2", Loop([](int frame) {
              return Crowd([&](auto trade, Facing facing, int i) { return Sighing(trade, facing, (frame / 8 + i) % 2); });
          }));
    SetOn(package, "MiniHappy2", "Chara", Loop([](int frame) { return Cheering("tea_girl", Facing::Right, frame, 0); }));
    SetOn(package, "MiniHappy3", "Chara", Loop([](int frame) { return Cheering("carpenter", Facing::Down, frame, 4); }));
    SetOn(package, "GoodsStaff", "Chara", {Extra("pedlar", Facing::Down).Offers().Trimmed()});

    SetOn(package, "Chara", "Chara", Large([](auto trade, Facing facing) { return Cheering(trade, facing, 0, 0); }));
    SetOn(package, "Chara0", "Chara0", Large([](auto trade, Facing facing) { return Cheering(trade, facing, 1, 0); }));
    SetOn(package, "Chara1", "Chara1", Large([](auto trade, Facing facing) { return Sighing(trade, facing, 0); }));
}

}  // namespace art::content
