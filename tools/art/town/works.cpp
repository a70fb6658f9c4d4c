// The red gate before the shrine, and the watch tower.
#include <cmath>

#include "tools/art/town/models.h"

namespace art {
using namespace finish;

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
