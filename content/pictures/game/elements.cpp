// Fire, dust, cloud and weather.
#include "content/pictures/game/game.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/logo.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/town/chips/defences.h"
#include "tools/art/town/parts.h"

namespace art::content {
namespace {

// A house's fire basket burns red, and blue while it wards off raiders. Hall and gates bring their own baskets.
void PaintFires(pack::Package& package) {
    const Picture basket = Sign("wbcbcbw\nV.V.w.w\n.VVwww.\n...b...\n..cbb..\n..c.b..\n.c...b.\n.c...b.");
    const pack::Piece stand = package.Image("Bonfire").Add(basket);
    const auto glow = [&](Colour colour, int step) {
        pack::Bitmap light(Ring(14, 1, colour).Area());
        for (int radius : {13 + step % 2, 9, 6}) light.Draw(pack::Bitmap(Ring(radius, radius, colour), 36));
        return package.Image("RedBall00").Add(light).Moved({0, -3});
    };
    pack::Frames house(14, {stand}), hall(4);
    for (int step = 0; const Picture& flame : chip::Flames()) {
        constexpr Point BOWL{0, -8};
        const pack::Piece red = package.Image("Flame0" + std::to_string(step)).Add(flame);
        const pack::Piece blue = package.Image("BonfireBlue").Add(flame.Recoloured("45890", "t$uvW"));
        ++step;
        hall[step] = {glow(Orange, step), red};
        house[step] = {glow(Orange, step).Moved(BOWL), stand, red.Moved(BOWL)};
        house[10 + step] = {glow(WaterLight, step).Moved(BOWL), stand, blue.Moved(BOWL)};
    }
    package.Set("Bonfire", house);
    package.Set("Bonfire2", hall);
}

// Puffs that swell, drift apart and dwindle; `splinters` fly out of them.
std::vector<Picture> Dust(int frames, int size, const Ramp& ramp, int splinters) {
    std::vector<Picture> all;
    for (int frame = 0; frame < frames; ++frame) {
        const double time = (frame + 1.) / frames, out = time * (2 - time),
                     swell = std::min(3 * time + .3, 1.55 - 1.35 * time);
        Picture p(80, 70, {40, 54});
        for (Point way : {Point{1, -9}, {-6, -6}, {7, -5}, {-10, -1}, {10, 0}, {-3, 1}, {4, 2}})
            p.Draw(Embossed(DiscShape(std::max(2, int(size * swell) - Wrap(way.x, 3))), ramp, 2),
                   {int(way.x * out * size / 9), int(way.y * out * size / 11 - time * size / 3) - 2});
        Dice dice(size);
        for (int i = 0; i < splinters && time < .9; ++i) {
            const double aside = dice.Between(-28, 28), up = dice.Between(80, 120);
            p.Draw(Sign((i + frame / 2) % 2 ? "edc" : "e\nd\nc"), {int(aside * time), int(up * time * (time - 1)) - 3});
        }
        all.push_back(p.Trimmed());
    }
    return all;
}

// The bank of cloud in the upper left corner of the view. Four of them close over it, however long, before they part.
Picture CornerCloud() {
    constexpr int WIDTH = 340, HEIGHT = 300, MARGIN = 12, ROW = 13;
    std::vector<Rect> streaks;
    for (int row = 0; row * ROW < HEIGHT - ROW; ++row)
        streaks.push_back({-MARGIN, row * ROW - 4, WIDTH - row * row / 4 - (row % 2 ? 34 : 0) - row % 3 * 8, ROW + 4});
    return GoldCloud(WIDTH, HEIGHT, streaks);
}

Picture UpsideDown(const Picture& p) { return Cornered(Pointing(Pointing(p, Way::Down), Way::Up)); }

// A tile of weather, in which every drop has fallen a little further than in the frame before.
std::vector<Picture> Falling(const Picture& drop, int count, Point step, int frames) {
    constexpr int TILE = 64;
    std::vector<Picture> all(frames, Picture(TILE, TILE));
    for (int frame = 0; frame < frames; ++frame)
        for (int i = 0; i < count; ++i) {
            const Point at{int(Scatter(i) % TILE) + step.x * frame, i * TILE / count + step.y * frame};
            EachPixel(drop.Area(),
                      [&](int x, int y) { all[frame].Put(Wrap(at.x + x, TILE), Wrap(at.y + y, TILE), drop.At(x, y)); });
        }
    return all;
}

}  // namespace

void PaintElements(pack::Package& package) {
    PaintFires(package);
    std::vector<Picture> rubble = Dust(14, 14, {{Mist, Mist, Plaster, Silk, White, White}}, 7);
    for (Picture& p : rubble) p = Moved(p, {20, 10});  // its place is the upper left corner of a cell's picture
    SetOn(package, "DestructRun", "Destruct", rubble);
    SetOn(package, "SowingSmoke", "SowingSmoke", Dust(6, 6, {{Sand, Sand, Earth, Paper, White, White}}, 0));

    const Picture upper = CornerCloud().Trimmed(), lower = UpsideDown(upper);
    SetOn(package, "Cloud", "Cloud", {upper, upper.Mirrored(), lower, lower.Mirrored()});
    SetOn(package, "Rain", "Rain", Falling(Picture::Typed(".O\n.O\n.v\nv.\nv.\nW."), 9, {0, 16}, 4));
    SetOn(package, "Blizzard", "Blizzard", Falling(Picture::Typed("WW\nWv"), 14, {-8, 8}, 8));
    std::vector<Picture> ripples;
    for (int reach = 2; reach < 7; ++reach) {
        Picture p(2 * reach, reach, {reach, reach / 2});
        p.Ellipse(p.Area(), Frost);
        ripples.push_back(p.Padded(1).Outlined(White).Recoloured("v", "."));
    }
    SetOn(package, "Ripple", "Ripple", ripples);
}

}  // namespace art::content
