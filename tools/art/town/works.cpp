// The works of the town: walls, gates, the bridge, the watch tower.
#include <cmath>

#include "tools/art/town/models.h"

namespace art {
using namespace finish;

Model TownWall(double length) {
    Model m;
    m.AddBox({0, 5, 0, length, 15, 8}, stone);
    m.Part();
    const Box b = m.AddBox({0, 6, 8, length, 14, 22}, plaster);
    Left(m, b).Panel(0, 6, length, 2, plaster.Up(-1));
    m.Part();
    AddRoof(m, {0, 2, length, 18}, 22, {.low = .7, .high = .7, .lift = 0, .ridgeHeight = 2, .ridgeWidth = 3});
    return m;
}

Model GardenWall(double length) {
    Model m;
    const Box b = m.AddBox({0, 7, 0, length, 11, 7}, plaster);
    for (Facade side : {Left(m, b), Right(m, b)}) side.Panel(0, 0, side.width, 2, slab.Up(-1));
    m.Part();
    AddRoof(m, {0, 5, length, 13}, 8,
            {.low = .5,
             .high = .5,
             .lift = 0,
             .thick = 2,
             .inset = 1,
             .ridgeHeight = 1,
             .ridgeWidth = 2,
             .showRafters = false,
             .skin = {.board = {Grain::Flat, ramp::slate, -1}, .gable = {Grain::Flat, ramp::slate, -1}}});
    return m;
}

namespace {

// One of the two masonry blocks beside the passage, with a door leaf folded back against it.
void GateTower(Model& m, double x0, double x1, double door) {
    const Box foot = m.AddBox({x0, 2, 0, x1, 30, 20}, stone, slab);
    m.Part();
    m.AddBox({x0 + 1, 3, 20, x1 - 1, 29, 36}, plaster);
    m.Part();
    Facade leaf = Left(m, foot).Bay(door, 0, 5, 1);
    leaf.Panel(0, 0, 5, 26, boards);
    leaf.Panel(0, 12, 5, 2, timber);
    leaf.Panel(0, 24, 5, 2, timber);
    for (double v : {4., 8., 17., 21.}) leaf.Art(1, v, "9.9");
}

}  // namespace

Model TownGate() {
    Model m;
    GateTower(m, 0, 17, 12);
    m.Before(true);  // people pass between the towers
    GateTower(m, 43, 60, 0);
    m.AddBox({8, 27, 27, 52, 32, 31}, beam.Up(1));
    m.Part();
    m.AddBox({0, 1, 33, 60, 31, 37}, timber, planks);
    m.Part();
    const Box hall = m.AddBox({3, 4, 37, 57, 27, 58}, plaster);
    for (Facade wall : {Left(m, hall), Right(m, hall)}) {
        const int bays = int(wall.width / 11);
        for (int i = 0; i < bays; ++i) {
            wall.Panel(2 + i * (wall.width - 2) / bays, 4, 8, 9, slats);
            wall.Panel(2 + i * (wall.width - 2) / bays, 3, 8, 1, timber);
        }
        for (int i = 0; i <= bays; ++i) wall.Panel((wall.width - 2) * i / bays, 0, 2, 21, red);
        wall.Panel(0, 13, wall.width, 2, red);
    }
    Railing(m, {1, 2, 0, 59, 30, 0}, 37, 5, red);
    m.Part();
    const Ridge top = AddRoof(m, {-4, -4, 64, 35}, 58,
                              {.hip = 10, .high = 1.1, .lift = 4, .skin = {.rafters = {Grain::Rafters, ramp::red}}});
    for (V3 e : {top.a, top.b}) m.Pole(e.x, e.y, e.z - 1, e.z + 4, 3, gold);
    m.AddLamp({30, 34, 20}, 40);
    return m;
}

Model RedGate() {
    Model m;
    for (double x : {7., 33.}) {
        m.Drum(x, 10, 0, 5, 3, ink, ink);
        m.Drum(x, 10, 5, 36, 2.2, red, red);
        m.Part();
    }
    m.Beam({{3, 10, 26}, {37, 10, 26}}, 2.5, 3, red);
    m.AddBox({18, 9, 29, 22, 11.5, 36}, gold);
    m.Part();
    std::vector<V3> path;
    for (int i = 0; i <= 12; ++i) path.push_back({20 + (i / 6. - 1) * 24, 10, 36 + 4 * std::pow(i / 6. - 1, 4)});
    m.Beam(path, 4, 3, red);
    m.Part();
    for (V3& p : path) p.z += 3;
    m.Beam(path, 5.5, 2, {Grain::Flat, ramp::slate, -1});
    return m;
}

Model Bridge(double span) {
    Model m;
    constexpr int n = 24;
    const auto height = [](double f) { return 12 * (1 - (2 * f - 1) * (2 * f - 1)); };
    // A band that follows the arch: its floor, or the beam below it.
    const auto band = [&](double x0, double low, double x1, double high, Aspect face, const Finish& f) {
        for (int i = 0; i < n; ++i) {
            const double y0 = span * i / n, y1 = span * (i + 1) / n, z0 = height(double(i) / n),
                         z1 = height(double(i + 1) / n);
            m.Quad({x0, y1, z1 + low}, {x1, face == Aspect::Top ? y1 : y0, (face == Aspect::Top ? z1 : z0) + low},
                   {x1, y0, z0 + high}, {x0, face == Aspect::Top ? y0 : y1, (face == Aspect::Top ? z0 : z1) + high},
                   face, f, 0, y1, 30, y0);
        }
    };
    const auto side = [&](double x) {  // rails and posts with golden caps
        std::vector<V3> upper, lower;
        for (int i = 0; i <= n; ++i) {
            const double f = double(i) / n;
            upper.push_back({x, span * f, height(f) + 8});
            lower.push_back({x, span * f, height(f) + 4});
        }
        m.Beam(upper, 1.6, 1.6, red);
        m.Beam(lower, 1, 1, red);
        for (int i = 0; i <= 6; ++i) {
            const double y = span * i / 6, z = height(i / 6.);
            m.Pole(x, y, z - 2, z + 10, 2, red);
            m.Pole(x, y, z + 10, z + 12, 2, gold);
        }
    };
    band(5, 0, 35, 0, Aspect::Top, planks.Up(1));
    m.Part();
    side(5);
    m.Before(true);
    band(35, -4, 35, 1, Aspect::Right, red);
    side(35);
    return m;
}

Model WatchTower() {
    Model m;
    constexpr double top = 50;
    m.AddBox({1, 1, 0, 19, 19, 3}, stone, slab);
    m.Part();
    for (double x : {3., 17.})
        for (double y : {3., 17.}) m.Stake({x, y, 3}, {10 + (x - 10) * .7, 10 + (y - 10) * .7, top}, 2.2, beam);
    for (double z : {14., 26., 38.}) {
        const double r = 7 * (1 - .3 * z / top);
        m.Beam({{10 - r, 10 + r, z}, {10 + r, 10 + r, z}}, 1.2, 2, timber);
        m.Beam({{10 + r, 10 + r, z}, {10 + r, 10 - r, z}}, 1.2, 2, timber);
    }
    for (int i = 0; i < 12; ++i)
        m.AddBox({7, 17 - i * .3, 5. + i * 4, 13, 17.8 - i * .3, 6. + i * 4}, beam.Up(1));  // the ladder
    for (double x : {7., 13.}) m.Stake({x, 17.5, 3}, {x, 14, top}, 1, beam.Up(1));
    m.Part();
    const Box floor = m.AddBox({0, 0, top, 20, 20, top + 2}, planks, planks);
    for (double x : {3., 17.})
        for (double y : {3., 17.}) m.Pole(x, y, top + 2, top + 20, 2, red);
    m.Part();
    m.Pole(10, 10, top + 15, top + 18, 1, ink);
    m.Cone(10, 10, top + 8, top + 14, 3.5, 2.5, gold);  // the alarm bell
    Railing(m, {1, 1, 0, 19, 19, 0}, floor.z1, 7, red);
    m.Part();
    AddRoof(m, {-3, -3, 23, 23}, top + 20, {.hip = 13, .lift = 2, .reach = 10});
    m.Pole(10, 10, top + 30, top + 36, 2, gold);
    m.AddLamp({10, 10, top + 10}, 30);
    return m;
}

}  // namespace art
