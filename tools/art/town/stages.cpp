// Buildings under construction, made from the finished model: what stands so far is cut out of it,
// the rest is a frame of raw timber, and a scaffold of bamboo stands before both streets.
#include "tools/art/town/models.h"

namespace art {
using namespace finish;
namespace {

constexpr double STOREY = 24;

Box GroundOf(const Model& m) {  // the ground below the eaves
    Box b{1e9, 1e9, 0, -1e9, -1e9, 0};
    for (const Tri& t : m.tris)
        for (V3 p : {t.a, t.b, t.c})
            if (p.z < 6) b = {std::min(b.x0, p.x), std::min(b.y0, p.y), 0, std::max(b.x1, p.x), std::max(b.y1, p.y), 0};
    return b;
}

// Posts and plates of one storey, if wanted with the rafters of a roof.
void TimberFrame(Model& m, const Box& b, bool rafters) {
    const Finish raw = beam.Up(1);
    m.Part();
    for (double x : {b.x0, b.x1})
        for (double y : {b.y0, b.y1}) m.Pole(x, y, 0, STOREY + 2, 2, raw);
    for (double y : {b.y0, b.y1}) m.Beam({{b.x0, y, STOREY}, {b.x1, y, STOREY}}, 2, 2, raw);
    for (double x : {b.x0, b.x1}) m.Beam({{x, b.y0, STOREY}, {x, b.y1, STOREY}}, 2, 2, raw);
    if (!rafters) return;
    const double middle = (b.y0 + b.y1) / 2, ridge = STOREY + (b.y1 - b.y0) * .45;
    const int n = std::max(2, int((b.x1 - b.x0) / 9));
    for (int i = 0; i <= n; ++i) {
        const double x = b.x0 + (b.x1 - b.x0) * i / n;
        m.Part();
        m.Beam({{x, b.y0, STOREY + 1}, {x, middle, ridge}}, 1.4, 1.4, raw);
        m.Beam({{x, b.y1, STOREY + 1}, {x, middle, ridge}}, 1.4, 1.4, raw);
    }
    m.Part();
    m.Beam({{b.x0 - 2, middle, ridge}, {b.x1 + 2, middle, ridge}}, 2, 2, raw);
}

void Scaffold(Model& m, const Box& b, double height) {
    const Finish bamboo{Grain::Flat, ramp::gold, -1};
    const auto side = [&](V3 from, V3 to) {
        m.Part();
        const int n = std::max(1, int((to.x - from.x + to.y - from.y) / 20 + .5));
        for (int i = 0; i <= n; ++i) {
            const V3 p = from + (to - from) * (double(i) / n);
            m.Pole(p.x, p.y, 0, height + 5, 1.2, bamboo);
        }
        for (double z = 15; z <= height; z += 15) m.Beam({from + V3{0, 0, z}, to + V3{0, 0, z}}, 2.6, 1, planks.Up(1));
    };
    side({b.x0, b.y1, 0}, {b.x1, b.y1, 0});
    side({b.x1, b.y0, 0}, {b.x1, b.y1, 0});
}

void TimberHeap(Model& m, V3 at) {
    for (V3 log : {V3{0, 0, 0}, {0, 3, 0}, {1, 6, 0}, {0, 1.5, 3}, {1, 4.5, 3}}) {
        const V3 p = at + log;
        m.Part();
        m.AddBox({p.x, p.y, p.z, p.x + 16, p.y + 3, p.z + 3}, beam.Up(1));
    }
}

}  // namespace

Model AtStage(const Model& done, Stage stage) {
    if (stage == Stage::Done) return done;
    const bool begun = stage == Stage::Scaffold;
    const Box g = GroundOf(done), inner{g.x0 + 4, g.y0 + 4, 0, g.x1 - 4, g.y1 - 4, 0};
    Model m = done.CutOff(begun ? 3 : STOREY - 2);
    if (begun) {
        m.AddBox({g.x0 + 1, g.y0 + 1, 0, g.x1 - 1, g.y1 - 1, 3}, stone, paving);
        TimberHeap(m, {inner.x0 + 3, inner.y1 - 12, 3});
    }
    TimberFrame(m, inner, !begun);
    Scaffold(m, {g.x0 - 1, g.y0 - 1, 0, g.x1 + 2, g.y1 + 2, 0}, begun ? 15 : 45);
    return m;
}

}  // namespace art
