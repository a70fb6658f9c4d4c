#include "tools/art/people/figure.h"

#include "tools/art/people/clothes.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/things.h"

namespace art {
namespace {

constexpr int HEAD_SINK[] = {0, 1, 3, -2}, ARM_SINK[] = {0, 0, 2, -2};  // in rows, by build

// What a moment asks of the body.
struct Stance {
    int legs = 0;  // frame of the lower body, or -1 for none
    int sink = 0;  // rows by which the upper body goes down
    Arm near = Hang, far = Hang;
    Point nod{};  // the head alone
};

Stance Walking(int frame, bool front) {
    // Seen from behind the near foot steps away from the viewer, half a cycle later.
    const int step = (frame + (front ? 0 : 2)) & 3;
    constexpr Arm swing[] = {Behind, Hang, Ahead, Hang};
    return {step + 1, step & 1 ? -1 : 0, swing[step], swing[step ^ 2]};
}

Stance StanceOf(const Moment& m) {
    const bool front = IsFront(m.facing), beat = m.frame & 1;
    switch (m.pose) {
    case Pose::Stand:
    case Pose::Walk: {
        Stance s = m.pose == Pose::Walk ? Walking(m.frame, front) : Stance{};
        if (m.hands == Hands::Up) s.near = s.far = Raise;
        if (m.hands == Hands::Near || m.hands == Hands::Both) s.near = Grip;
        if (m.hands == Hands::Far || m.hands == Hands::Both) s.far = Grip;
        return s;
    }
    case Pose::Sit: return {5, 3, m.hands == Hands::Free ? Ahead : Grip, Behind, {}};
    case Pose::Ride: return {-1, 0, m.hands == Hands::Free ? Ahead : Grip, Behind, {}};
    case Pose::Work: return beat ? Stance{0, 1, Reach, Reach, {front ? 1 : -1, 0}} : Stance{0, 0, Raise, Raise, {}};
    case Pose::Wave: return {0, 0, beat ? Grip : Raise, Hang, {}};
    case Pose::Laugh: return {0, beat, Touch, Hang, {}};
    default: return {};
    }
}

// Where the hands are. All sleeves keep to these points, so a tool fits every garment.
Point HandOf(Arm arm, bool near) {
    switch (arm) {
    case Reach: return near ? Point{3, -8} : Point{7, -9};
    case Raise: return near ? Point{-8, -18} : Point{6, -18};
    default: return {near ? -8 : 8, -8};
    }
}

Point HeadOf(const Moment& m, Build build) {
    if (m.pose == Pose::Sleep) return PILLOW;
    const Stance s = StanceOf(m);
    return s.nod + Point{0, s.sink + HEAD_SINK[int(build)]};
}

bool HoldsTools(const Moment& m) {
    return m.pose != Pose::Wave && m.pose != Pose::Laugh && m.pose != Pose::Sleep && m.hands != Hands::Up;
}

Picture Canvas() { return Picture(64, 60, {32, 48}); }

}  // namespace

Moment Settled(Moment m) {
    if (m.pose == Pose::Sleep) m.facing = IsMirrored(m.facing) ? Facing::Down : Facing::Right;
    return m;
}

int FrameCount(Pose pose) {
    switch (pose) {
    case Pose::Walk: return 4;
    case Pose::Work:
    case Pose::Wave:
    case Pose::Laugh: return 2;
    default: return 1;
    }
}

Hands HandsOf(const Look& l) {
    if (l.load) return Hands::Up;
    const bool near = l.tool && !l.workOnly;
    if (l.chest || (near && l.other)) return Hands::Both;
    return near ? Hands::Near : l.other ? Hands::Far : Hands::Free;
}

Assembly Assemble(const Moment& when, Build build) {
    const Moment m = Settled(when);
    const Stance s = StanceOf(m);
    const bool front = IsFront(m.facing), mirrored = IsMirrored(m.facing), asleep = m.pose == Pose::Sleep;
    const Point body{0, asleep ? 0 : s.sink}, head = HeadOf(m, build), arms{0, s.sink + ARM_SINK[int(build)]};
    const bool swings = m.pose == Pose::Work && m.frame & 1,
               away = swings && !front;  // the tool points ahead, or is hidden by the body
    Assembly a;
    a.eyes = asleep ? Eyes::Closed : m.pose == Pose::Laugh ? Eyes::Smiling : Eyes::Open;
    a.mouthOpen = m.pose == Pose::Laugh;
    const auto put = [&](Layer layer, Point at, int turns = 0) {
        a.steps.push_back({layer, {mirrored ? -at.x : at.x, at.y}, turns});
    };
    const auto tools = [&] {
        if (!HoldsTools(m)) return;
        const Arm near = away ? Behind : s.near, far = away ? Hang : s.far;
        put(Layer::Tool, HandOf(near, true) + arms, swings ? (away ? 3 : 1) : 0);
        put(Layer::Other, HandOf(far, false) + arms);
    };
    if (front && !asleep) {
        put(Layer::Fall, head);
        put(Layer::Pack, body);
    }
    if (away) tools();
    put(Layer::Clothes, {});
    if (!away) tools();
    if (!asleep) put(Layer::Chest, body);
    put(Layer::Head, head);
    if (front) {
        put(Layer::Eyes, head);
        put(Layer::Mouth, head);
    }
    if (!asleep) put(m.hands == Hands::Up ? Layer::Load : Layer::Hat, head);
    if (!front && !asleep) put(Layer::Pack, body);
    if (m.pose == Pose::Stand || m.pose == Pose::Walk) put(Layer::Around, {});
    return a;
}

namespace {

// Stamps the typed pictures of one layer; the dyes and the direction stay the same.
class Painter {
public:
    Painter(const Look& look, const Moment& m) : look_(look), m_(m) {}
    void Put(const Art& art, Point at = {}, int frame = 0, int turns = 0) {
        if (art) Stamp(picture, art, look_.dyes, {at, IsMirrored(m_.facing), turns, true, frame});
    }
    void Put(const Part* part, Point at = {}) {
        if (part) Put(IsFront(m_.facing) ? part->front : part->back, at);
    }
    Picture picture = Canvas();

private:
    const Look& look_;
    const Moment& m_;
};

void PaintClothes(Painter& p, const Look& look, const Moment& m) {
    const bool front = IsFront(m.facing);
    if (look.whole) return p.Put(look.whole, {0, m.pose == Pose::Walk && (m.frame & 1) ? -3 : 0});  // it hops
    if (m.pose == Pose::Sleep) return p.Put(QUILT);
    const Stance s = StanceOf(m);
    const Top& top = *look.top;
    const auto arm = [&](Arm held, bool near) {
        if (!front && (held == Reach || held == Touch))
            held = held == Reach ? Behind : Hang;  // ahead of a body seen from the back
        p.Put((near ? top.sleeves->near : top.sleeves->far)[held],
              {near ? -top.girth : top.girth, s.sink + ARM_SINK[int(look.build)]});
    };
    arm(s.far, false);
    if (s.legs >= 0) p.Put(!front && look.lower->back ? look.lower->back : look.lower->frames, {}, s.legs);
    p.Put(&top.torso, {0, s.sink});
    arm(s.near, true);
    p.Put(look.over, {0, s.sink});
    if (m.pose == Pose::Ride) p.Put(lower::riding_leg, {0, -4});
    const Point head = HeadOf(m, look.build);
    for (int x = -2; x <= 2; ++x)
        Shade(p.picture, (IsMirrored(m.facing) ? -1 : 1) * head.x + x, head.y - 11);  // under the chin
}

void PaintHead(Painter& p, const Look& look, const Moment& m) {
    p.Put(look.skull ? look.skull : &head::skull);
    if (IsFront(m.facing)) p.Put(head::face);
    p.Put(look.brow);
    if (!look.hair) return;
    p.Put(&look.hair->cap);
    if (!IsFront(m.facing)) p.Put(&look.hair->fall);
}

// A layer without its outline.
Picture Fill(const Look& look, Layer layer, const Moment& m, int turns) {
    Painter p(look, m);
    const auto held = [&](const Art* tool) {
        if (!tool) return;
        const Point grip = GripOf(*tool);
        p.Put(*tool, Point{} - grip, 0, turns);
    };
    if (look.whole && layer != Layer::Clothes) return p.picture;
    const Assembly a = Assemble(m, look.build);
    switch (layer) {
    case Layer::Fall:
        if (look.hair) p.Put(&look.hair->fall);
        break;
    case Layer::Pack: p.Put(look.pack); break;
    case Layer::Clothes: PaintClothes(p, look, m); break;
    case Layer::Tool:
        if (m.pose == Pose::Work || !look.workOnly) held(look.tool);
        break;
    case Layer::Other: held(look.other); break;
    case Layer::Chest: p.Put(look.chest); break;
    case Layer::Head: PaintHead(p, look, m); break;
    case Layer::Eyes:
        p.Put(head::eyes[int(a.eyes)]);
        if (a.eyes == Eyes::Open) p.Put(look.glint);
        break;
    case Layer::Mouth:
        if (a.mouthOpen) p.Put(head::open_mouth);
        break;
    case Layer::Hat: p.Put(look.hat); break;
    case Layer::Load: p.Put(look.load ? look.load : &load::crate); break;
    case Layer::Around: p.Put(look.around); break;
    }
    return p.picture;
}

// What lies under a layer when a plain person wears it.
Picture DrawBelow(Layer layer, Facing facing, int turns) {
    static const Look plain{.dyes = {}, .hair = &hair::topknot, .top = &top::kosode, .lower = &lower::trousers};
    const bool tool = layer == Layer::Tool || layer == Layer::Other;
    const Moment m{turns ? Pose::Work : Pose::Stand, turns ? 1 : 0, facing, tool ? Hands::Both : Hands::Free};
    Picture p = Canvas();
    for (const Step& s : Assemble(m, Build::Tall).steps) {
        if (s.layer == layer) return tool ? p.WithOrigin(p.Origin() + s.at) : p;
        p.Draw(Fill(plain, s.layer, m, s.quarterTurns), s.at);
    }
    return p;
}

// The same, drawn once for all layers, so that figures can be drawn on many cores.
const Picture& Below(Layer layer, Facing facing, int turns) {
    constexpr int layers = int(Layer::Around) + 1, facings = 4, quarters = 4;
    static const std::vector<Picture> all = [] {
        std::vector<Picture> drawn;
        for (int i = 0; i < layers * facings * quarters; ++i)
            drawn.push_back(DrawBelow(Layer(i / quarters / facings), Facing(i / quarters % facings), i % quarters));
        return drawn;
    }();
    return all[std::size_t((int(layer) * facings + int(facing)) * quarters + turns)];
}

}  // namespace

Picture DrawLayer(const Look& look, Layer layer, const Moment& when, int turns) {
    const Moment m = Settled(when);
    const Picture p = Fill(look, layer, m, turns);
    if (layer == Layer::Eyes || layer == Layer::Mouth) return p;
    return p.OutlinedOver(Below(layer, m.facing, turns));
}

Picture DrawFigure(const Look& look, Moment m) {
    if (m.hands == Hands::Free) m.hands = HandsOf(look);
    Picture p(112, 72, {56, 56});
    for (const Step& s : Assemble(m, look.build).steps) p.Draw(DrawLayer(look, s.layer, m, s.quarterTurns), s.at);
    return p;
}

}  // namespace art
