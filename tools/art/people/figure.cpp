#include "tools/art/people/figure.h"

#include <cmath>
#include <string>

#include "tools/art/people/clothes.h"
#include "tools/art/people/faces.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/things.h"

namespace art {
namespace {

constexpr int HEAD_SINK[] = {0, 1, 3, -2}, ARM_SINK[] = {0, 0, 2, -2};  // in rows, by build

Picture Canvas() { return Picture(64, 60, {32, 48}); }

Point Seen(Facing facing, Point typed) { return {IsMirrored(facing) ? -typed.x : typed.x, typed.y}; }

Posture Walking(Facing facing, int frame) {
    // Seen from behind the near foot steps away from the viewer, half a cycle later.
    const int step = (frame + (IsFront(facing) ? 0 : 2)) & 3;
    constexpr Arm SWING[] = {Behind, Hang, Ahead, Hang};
    return {facing, Legs(step + 1), {0, step & 1 ? -1 : 0}, SWING[step], SWING[step ^ 2]};
}

void Occupy(Posture& s, Hands hands) {
    if (hands == Hands::Up) s.near = s.far = Raise;
    if (hands == Hands::Near || hands == Hands::Both) s.near = Grip;
    if (hands == Hands::Far || hands == Hands::Both) s.far = Grip;
}

// Where the hands are. All sleeves keep to these points, so a tool fits every garment.
Point HandOf(const Limb& limb, bool near) {
    if (limb.hand) return *limb.hand;
    switch (limb.arm) {
    case Reach: return near ? Point{3, -8} : Point{7, -9};
    case Raise: return near ? Point{-8, -18} : Point{6, -18};
    default: return {near ? -8 : 8, -8};
    }
}

// The letters of an arm from the shoulder to the hand.
class AimedArm {
public:
    static constexpr Rect AREA{-16, -26, 33, 32};

    AimedArm(const Sleeves::Cut& cut, Point hand, bool near) {
        for (int y = 0; y < AREA.h; ++y) letters_ += std::string(std::size_t(AREA.w), '.') + '\n';
        const float from_x = near ? -3.3f : 3.3f, from_y = -9.8f;
        const float dx = float(hand.x) - from_x, dy = float(hand.y) - from_y, length = std::hypot(dx, dy);
        const auto along = [&](int x, int y) {
            return std::clamp(((float(x) - from_x) * dx + (float(y) - from_y) * dy) / (length * length), 0.f, 1.f);
        };
        const auto is_arm = [&](int x, int y) {
            const float t = std::min(along(x, y), 1 - 1.2f / length);
            return std::hypot(float(x) - from_x - t * dx, float(y) - from_y - t * dy) <= cut.width;
        };
        const auto is_sleeve = [&](int x, int y) {
            for (int up = 0; up <= cut.drape; ++up)
                if (is_arm(x, y - up) && (up == 0 || along(x, y - up) > 0.2f)) return true;
            return false;
        };
        EachPixel(AREA, [&](int x, int y) {
            if (!is_sleeve(x, y)) return;
            const bool bare = cut.cloth < 1 && along(x, y) >= cut.cloth, low = !is_sleeve(x, y + 1);
            const int tone = low ? 0 : near && (!is_sleeve(x, y - 1) || !is_sleeve(x - 1, y)) ? 2 : 1;
            At(x, y) = low && cut.drape && !is_arm(x, y) ? 'c' : (bare ? "zsS" : "1aA")[tone];
        });
        EachPixel({hand.x - (dx > 0), hand.y - (dy >= 0), 2, 2},
                  [&](int x, int y) { At(x, y) = y == hand.y - (dy >= 0) ? 'S' : 's'; });
    }
    Art Typed() const { return {AREA.x, AREA.y, letters_}; }

private:
    char& At(int x, int y) { return letters_.at(std::size_t((y - AREA.y) * (AREA.w + 1) + x - AREA.x)); }
    std::string letters_;
};

// Stamps the typed pictures of one layer; the dyes and the direction stay the same.
class Painter {
public:
    Painter(const Dyes& dyes, Facing facing) : dyes_(dyes), facing_(facing) {}
    void Put(const Art& art, Placing how = {}) {
        how.mirrored = how.mirrored != IsMirrored(facing_);
        if (art) Stamp(picture, art, dyes_, how);
    }
    void Put(const Part* part, Point at = {}) {
        if (part) Put(IsFront(facing_) ? part->front : part->back, {.at = at});
    }
    Picture picture = Canvas();

private:
    const Dyes& dyes_;
    Facing facing_;
};

Picture Clothes(const Look& look, const Posture& s) {
    Painter p(look.dyes, s.facing);
    const bool front = IsFront(s.facing);
    if (look.whole) {
        p.Put(look.whole, {0, s.lean.y < 0 ? -3 : 0});  // it hops
        return p.picture;
    }
    if (s.asleep) {
        p.Put(QUILT);
        return p.picture;
    }
    const Top& top = *look.top;
    const auto arm = [&](Limb limb, bool near) {
        const Point at = s.lean + Point{0, ARM_SINK[int(look.build)]}, girth{near ? -top.girth : top.girth, 0};
        if (limb.hand) return p.Put(AimedArm(top.sleeves->cut, *limb.hand - girth, near).Typed(), {.at = at + girth});
        if (!front && (limb.arm == Reach || limb.arm == Touch))
            limb.arm = limb.arm == Reach ? Behind : Hang;  // ahead of a body seen from the back
        p.Put((near ? top.sleeves->near : top.sleeves->far)[limb.arm], {.at = at + girth});
    };
    // Hands that are busy ahead of somebody are behind him when he turns his back; else the far one comes round.
    const bool far_before = front && s.far.hand && s.far.hand->y > -12, near_behind = !front && s.near.hand;
    if (!far_before) arm(s.far, false);
    if (near_behind) arm(s.near, true);
    if (s.legs <= Legs::Sitting) {
        const bool own_back = !front && look.lower->back;
        p.Put(own_back ? look.lower->back : look.lower->frames,
              {.mirrored = !front && !own_back && s.legs == Legs::Sitting, .frame = int(s.legs)});
    }
    p.Put(&top.torso, s.lean);
    if (s.legs == Legs::Astride) p.Put(lower::riding_leg, {.at = {0, -5}});
    const bool over_arms = !s.near.hand && !s.far.hand && s.near.arm != Raise;
    if (!over_arms) p.Put(look.over, s.lean);
    if (far_before) arm(s.far, false);
    if (!near_behind) arm(s.near, true);
    if (over_arms) p.Put(look.over, s.lean);
    const Point chin = PlaceIn(s, {0, HEAD_SINK[int(look.build)] - 11});
    for (int x = -2; x <= 2; ++x) Shade(p.picture, chin.x + x, chin.y);
    if (s.legs == Legs::Sitting)  // an apron ends on the ground
        EachPixel({-16, 0, 33, 4}, [&](int x, int y) { p.picture.Erase(x, y); });
    return p.picture;
}

Picture Body(const Look& look, Posture s) {
    const Art* const tool = s.tools == Tools::Carried && look.work_only ? nullptr : look.tool;
    if (s.tools == Tools::Carried) Occupy(s, HandsOf(look));
    const Picture clothes = Clothes(look, s);
    if (look.whole || s.asleep) return clothes.Outlined();

    const bool away = s.tools == Tools::Swung && !IsFront(s.facing);  // the body hides what points ahead
    const auto held = [&](const Art* thing, const Limb& limb, bool near, int turns) {
        Painter p(look.dyes, s.facing);
        const Point hand = HandOf(limb, near) + s.lean + Point{0, ARM_SINK[int(look.build)]};
        if (thing) p.Put(*thing, {.at = hand - GripOf(*thing), .quarter_turns = turns});
        return away ? p.picture.Outlined() : p.picture.OutlinedOver(clothes);
    };
    Picture body = Canvas();
    if (!away) body.Draw(clothes.Outlined());
    if (s.tools != Tools::Away && s.tools != Tools::Overhead) {
        body.Draw(held(tool, away ? Behind : s.near, true, s.tools != Tools::Swung ? 0 : away ? 3 : 1));
        body.Draw(held(look.other, away ? Hang : s.far, false, 0));
    }
    if (away) body.Draw(clothes.Outlined());
    if (look.chest && s.tools != Tools::Away) {
        Painter p(look.dyes, s.facing);
        p.Put(look.chest, s.lean);
        body.Draw(p.picture.OutlinedOver(clothes));
    }
    return body;
}

void PaintHead(Painter& p, const Look& look, bool front, Expression expression) {
    p.Put(look.skull ? look.skull : &head::skull);
    if (front) p.Put(head::face, {.casts = false});
    for (const Part* part : {look.mark, look.brow})
        if (part) p.Put(front ? part->front : part->back, {.casts = false});
    if (look.hair) p.Put(&look.hair->cap);
    if (look.hair && !front) p.Put(&look.hair->fall);
    if (front) {
        p.Put(look.eyes ? *look.eyes : eyes::plain, {.casts = false, .frame = int(expression.eyes)});
        if (expression.eyes == Eyes::Open) p.Put(look.glint);
        if (expression.mouth_open) p.Put(head::open_mouth, {.casts = false});
    }
    p.Put(look.knot);
    p.Put(look.ornament);
}

// A layer other than the body, without its outline.
Picture Fill(const Look& look, Layer layer, Facing facing, Expression expression) {
    const bool of_head = layer == Layer::Head || layer == Layer::Fall;
    const Dyes* const own = of_head ? look.head_dyes : layer == Layer::Hat ? look.hat_dyes : nullptr;
    Painter p(own ? *own : look.dyes, facing);
    switch (layer) {
    case Layer::Fall: p.Put(look.hair ? &look.hair->fall : nullptr); break;
    case Layer::Pack: p.Put(look.pack); break;
    case Layer::Straps: p.Put(look.straps ? *look.straps : Art{}); break;
    case Layer::Head: PaintHead(p, look, IsFront(facing), expression); break;
    case Layer::Hat: p.Put(look.hat); break;
    case Layer::Load: p.Put(look.load ? look.load : &load::crate); break;
    case Layer::Around: p.Put(look.around); break;
    case Layer::Body: break;
    }
    return p.picture;
}

// What lies under a layer when a plain person wears it. Drawn once, so that figures can be drawn on many cores.
const Picture& Below(Layer layer, Facing facing) {
    constexpr int LAYERS = int(Layer::Around) + 1, FACINGS = 4;
    static const std::vector<Picture> all = [] {
        const Look plain{.hair = &hair::swept, .top = &top::kosode, .lower = &lower::trousers};
        std::vector<Picture> drawn(LAYERS * FACINGS);
        for (int f = 0; f < FACINGS; ++f) {
            const Posture standing{.facing = Facing(f)};
            Picture so_far = Canvas();
            for (const Step& step : Assemble(standing)) {
                drawn[std::size_t(int(step.layer) * FACINGS + f)] = so_far;
                so_far.Draw(step.layer == Layer::Body ? Clothes(plain, standing)
                                                      : Fill(plain, step.layer, standing.facing, {}));
            }
            drawn[std::size_t(int(Layer::Load) * FACINGS + f)] = so_far;
        }
        return drawn;
    }();
    return all[std::size_t(int(layer) * FACINGS + int(facing))];
}

}  // namespace

int FrameCount(Pose pose) {
    switch (pose) {
    case Pose::Walk: return 4;
    case Pose::Work:
    case Pose::Wave:
    case Pose::Laugh: return 2;
    default: return 1;
    }
}

Hands HandsOf(const Look& look) {
    if (look.load) return Hands::Up;
    const bool near = look.tool && !look.work_only;
    if (look.chest || (near && look.other)) return Hands::Both;
    return near ? Hands::Near : look.other ? Hands::Far : Hands::Free;
}

Posture PostureOf(const Moment& m) {
    const bool front = IsFront(m.facing), beat = m.frame & 1;
    Posture s{.facing = m.facing};
    switch (m.pose) {
    case Pose::Stand: break;
    case Pose::Walk: s = Walking(m.facing, m.frame); break;
    case Pose::Sit: s = {m.facing, Legs::Sitting, {0, 3}, Ahead, Behind}; break;
    case Pose::Ride: s = {m.facing, Legs::Astride, {}, Ahead, Behind}; break;
    case Pose::Work:
        if (beat) return {m.facing, Legs::Standing, {0, 1}, Reach, Reach, {front ? 1 : -1, 0}, Tools::Swung};
        return {.facing = m.facing, .near = Raise, .far = Raise, .tools = Tools::Lifted};
    case Pose::Wave: return {.facing = m.facing, .near = beat ? Grip : Raise};
    case Pose::Laugh: return {.facing = m.facing, .lean = {0, beat}, .near = Touch};
    case Pose::Sleep: return {.facing = IsMirrored(m.facing) ? Facing::Down : Facing::Right, .asleep = true};
    }
    s.tools = m.hands == Hands::Up ? Tools::Overhead : Tools::Carried;
    Occupy(s, m.hands);
    return s;
}

Point PlaceIn(const Posture& s, Point typed) { return Seen(s.facing, typed + s.lean); }

std::vector<Step> Assemble(const Posture& s, Build build) {
    if (s.asleep) return {{Layer::Body, {}}, {Layer::Head, Seen(s.facing, PILLOW)}};
    const Point back = PlaceIn(s, {}), head = PlaceIn(s, s.nod + Point{0, HEAD_SINK[int(build)]});
    const Step crown{s.tools == Tools::Overhead ? Layer::Load : Layer::Hat, head};
    std::vector<Step> steps;
    if (IsFront(s.facing))
        steps = {{Layer::Pack, back},   {Layer::Fall, head}, {Layer::Body, {}},
                 {Layer::Straps, back}, {Layer::Head, head}, crown};
    else steps = {{Layer::Body, {}}, {Layer::Head, head}, crown, {Layer::Pack, back}};
    if (s.legs < Legs::Sitting) steps.push_back({Layer::Around, {}});
    return steps;
}

Picture DrawLayer(const Look& look, Layer layer, const Posture& s, Expression expression) {
    if (layer == Layer::Body) return Body(look, s);
    if (look.whole) return Canvas();
    const Picture fill = Fill(look, layer, s.facing, expression);
    // A pack on a turned back keeps its line: it must stand out from any clothes.
    return layer == Layer::Pack ? fill.Outlined() : fill.OutlinedOver(Below(layer, s.facing));
}

Picture DrawFigure(const Look& look, const Posture& s, Expression expression) {
    Picture p(112, 72, {56, 56});
    for (const Step& step : Assemble(s, look.build)) p.Draw(DrawLayer(look, step.layer, s, expression), step.at);
    return p;
}

Picture DrawFigure(const Look& look, Moment m) {
    if (m.hands == Hands::Free) m.hands = HandsOf(look);
    const Eyes eyes = m.pose == Pose::Sleep ? Eyes::Closed : m.pose == Pose::Laugh ? Eyes::Smiling : Eyes::Open;
    return DrawFigure(look, PostureOf(m), {eyes, m.pose == Pose::Laugh});
}

}  // namespace art
