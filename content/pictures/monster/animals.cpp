// Beasts and giants, kneaded of clay.
#include <cmath>

#include "content/pictures/monster/monster.h"
#include "tools/art/people/beasts.h"
#include "tools/art/people/clay.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/spirits.h"
#include "tools/art/people/things.h"

namespace art::content {

namespace {

using namespace ramp;

// The factor for whatever comes in pairs: 1 is the creature's left, -1 its right. It is also
// indexed with leg & 1, so the order matters.
constexpr float SIDES[] = {1, -1};
constexpr Ramp dusky{{Ink, Night, Dusk, Heather, Mist, Plaster}},
    icy{{WaterDeep, WaterDark, Water, WaterLight, Frost, White}};

// What an act asks of any body.
struct Move {
    // Models look at the act itself only for what the numbers below can't say, such as a raised
    // arm or an open mouth.
    Act act;
    float step, sway, nod;  // a foot ahead; a tail to the left; the head up
    // The first closes the eyes in pain, the second chooses the larger eyes; both are worked out
    // by Kneaded.
    bool suffers, is_large;
};

using Model = std::function<void(Clay&, const Move&)>;
// How a beaten body comes to lie. Backwards also means that the body is shown nearly from the
// front throughout and tilts less.
enum class Falls : uint8_t { OnItsSide, OnItsBack, Backwards };

// Wraps a model in a function that draws one act from one side. For each picture it looks up the
// motion, sets the bearing and kneads fresh clay, so nothing is carried over from one picture to
// the next. The model is copied into the function, because the result outlives this call.
Monster Kneaded(int id, float scale, float shadow, const Model& model, Falls falls = Falls::OnItsSide) {
    const auto draw = [=](Act act, Facing f) {
        constexpr struct {
            float step, sway, nod, pitch;
        } BY_ACT[ACTS] = {{0, 0, 0, 0},         {0, 1.5f, -1, 0},  {2.4f, 1, 0, 0},
                          {-2.4f, -1, 0, 0},    {1, 0, 0, 0.4f},   {3, 0, -1, -0.15f},
                          {0, 0, -2.5f, -0.1f}, {-1, 2, 1, 0.25f}, {1.5f, 0, 0, 0}};
        // The rows above are found by the number of the act, so they must follow the order of the
        // Act values.
        const auto [step, sway, nod, pitch] = BY_ACT[int(act)];
        // A tilted body would sink at one end, so it is also raised in proportion: 0.4 at scale 1
        // lifts it by 2. Bodies that fall backwards get a third of the tilt and no lift.
        Bearing bearing{scale, 0, falls == Falls::Backwards ? pitch / 3 : pitch,
                        falls == Falls::Backwards ? 0 : std::abs(pitch) * 5 * scale};
        // These three replace the bearing from the table. Lying down needs a lift of its own, and
        // the one on its back needs most, 9 times the scale, since what was up is now beneath it.
        if (act == Act::Beaten && falls == Falls::OnItsSide) bearing = {scale, 1.1f, 0, scale};
        if (act == Act::Beaten && falls == Falls::OnItsBack) bearing = {scale, 2.7f, 0, 9 * scale};
        if (act == Act::Beaten && falls == Falls::Backwards) bearing = {scale, 0, 0.2f, 0};
        // Those who fall backwards face mostly towards us, or away with both signs turned for a
        // back view; the pair is very nearly of length one. All others are seen from the flank.
        Clay c(falls == Falls::Backwards ? Heading{IsFront(f) ? 0.34f : -0.34f, IsFront(f) ? 0.94f : -0.94f}
                                         : Heading::Flank(f),
               bearing);
        // Acts are compared by order here: Hurt and what follows it count as suffering. Only
        // scales above 1.4 get large eyes, so a creature of 1.3 still has small ones.
        model(c, {act, step, sway, nod, act >= Act::Hurt, scale > 1.4f});
        return c.Whole();
    };
    return {id, draw, shadow};
}

// Takes the left eye and mirrors it across the middle, so it suits only heads that sit on the
// body's centre line. Suffering wins over glowing.
void AddEyes(Clay& c, const Move& m, Spot left, bool glow = false) {
    const char* const small = m.suffers ? "..\nKK" : glow ? "KK\n99" : "WK\nKK";
    const char* const large = m.suffers ? "KK..\n..KK\nKK.."
                              : glow    ? ".99.\n9049\n9449\n.99."
                                        : "KK..\nWKKK\nWKKW\n.WW.";
    // The flag adds as 0 or 1: the origin is 1 in the 2 by 2 eye and 2 in the 4 by 4 one, the
    // centre of either.
    const Picture eye = Picture::Typed(m.is_large ? large : small).WithOrigin({1 + m.is_large, 1 + m.is_large});
    for (float side : SIDES) c.Mark({left.ahead, left.left * side, left.up}, eye);
}

// ---- on four legs ----------------------------------------------------------------------------------

enum class Ears : uint8_t { Pointed, Round, Small };
// None adds no clay at all; the chimera uses it to make room for its snake.
enum class Tail : uint8_t { Stub, Curled, Brush, Long, None };

// The proportions of a quadruped in units of clay before scaling. Animals fills it by position, so
// the order of the fields matters. The last two may be left out: more adds what is peculiar to the
// beast once its head is placed.
struct Beast {
    Coat coat;
    Ramp face, muzzle, tip;    // of the tail
    float length, girth, leg;  // half the back; the body's radius; below the body
    float head, snout;         // its radius; how far the nose stands out
    Ears ears;
    Tail tail;
    std::function<void(Clay&, Ball head, const Move&)> more = {};
    bool glows = false;
};

// Builds the beast from its proportions: legs, trunk, tail, neck, head, ears, eyes and then its
// extras. The returned model keeps its own copy of b, so the caller may pass a temporary.
Model FourLegged(const Beast& b) {
    return [=](Clay& c, const Move& m) {
        // The height of the spine follows from leg and girth, and almost everything else is placed
        // from it. Slender bodies get legs of at least 1.15: a girth of 2.5 would give only 0.8.
        const float back = b.leg + b.girth * 0.7f, thick = std::max(1.15f, b.girth * 0.32f);
        for (int leg = 0; leg < 4; ++leg) {
            // Legs 0 and 1 are the front pair, 2 and 3 the hind pair; even ones are on the left.
            const float at = (leg < 2 ? 1 : -1) * b.length, y = SIDES[leg & 1] * b.girth * 0.55f;
            // In a walk the diagonal pairs go together: legs 0 and 3 swing by step, 1 and 2
            // against it. In a strike both front legs reach ahead and both hind legs push back,
            // which makes a leap.
            const float swing = m.act == Act::Strike   ? (leg < 2 ? m.step : -m.step)
                                : leg == 0 || leg == 3 ? m.step
                                                       : -m.step;
            c.Lump({at, y, back - 1, thick + 0.7f}, {at + swing, y, thick, thick}, b.coat);
        }
        c.Lump({-b.length, 0, back, b.girth * 0.92f}, {b.length * 0.8f, 0, back + 0.4f, b.girth}, b.coat);
        const float rump = -b.length - b.girth * 0.7f, top = back + b.girth * 0.5f;
        // The brush changes colour 5 units above its root. For the fox the root is at about 7.8,
        // so the tip begins near 12.8.
        const Coat tipped = [&](Spot p) { return p.up > top + 5 ? b.tip : b.face; };
        if (b.tail == Tail::Stub) c.Lump({rump, 0, top, 1}, {rump - 1.6f, m.sway / 2, top + 1, 1.1f}, b.tip);
        if (b.tail == Tail::Curled) c.Lump({rump, 0, top + 1, 1.5f}, {rump + 1.5f, m.sway, top + 4.4f, 2.1f}, b.tip);
        if (b.tail == Tail::Brush) {
            // The thickest point is shared by two lumps, so the brush swells and then tapers
            // without a gap.
            const Ball fat{rump - 4, m.sway, top + 3, 2.9f};
            c.Lump({rump, 0, top, 1.3f}, fat, tipped);
            c.Lump(fat, {rump - 4.5f, m.sway * 2, top + 8.5f, 0.9f}, tipped);
        }
        if (b.tail == Tail::Long) c.Lump({rump, 0, top - 1, 1.3f}, {rump - 6, m.sway * 1.5f, top - 2, 1.7f}, b.tip);

        // The head rides higher on longer legs, but only up to a leg of 5; the stag, with 8, would
        // otherwise carry it far above his neck.
        const Ball h{b.length + b.girth * 0.5f + 2.2f, 0, back + std::min(b.leg, 5.f) * 0.9f + 2.6f + m.nod, b.head};
        c.Lump({b.length, 0, back + 1, b.girth * 0.7f}, {h.ahead - 1, 0, h.up - 1, b.head * 0.6f}, b.face);
        const float nose = h.ahead + b.head * 0.6f + b.snout, blunt = b.head * 0.42f;
        c.Blob(h, b.face);
        c.Lump({h.ahead + b.head * 0.4f, 0, h.up - 1.2f, blunt + 0.7f}, {nose, 0, h.up - 1.5f, blunt}, b.muzzle);
        // Only a striking beast has its mouth open: a red lump below the snout.
        if (m.act == Act::Strike)
            c.Lump({h.ahead + 2, 0, h.up - b.head, 1.3f}, {nose - 1, 0, h.up - b.head - 1, 1.1f}, red);
        c.Mark({nose + blunt * 0.8f, 0, h.up - 1}, Picture::Typed("KK").WithOrigin({1, 0}));
        for (float side : SIDES) {
            // Roots the ear on the upper side of the skull. Kind decides two things: how far the
            // ear rises, and whether its end stays broad (round ears) or narrows.
            const Ball root{h.ahead - 1, side * b.head * 0.6f, h.up + b.head * 0.72f,
                            b.ears == Ears::Small ? 1.2f : 1.7f};
            const float tall = b.ears == Ears::Pointed ? 3.6f : b.ears == Ears::Small ? 1.6f : 0.6f;
            c.Lump(root, {root.ahead - 0.4f, root.left * 1.25f, root.up + tall, b.ears == Ears::Round ? 1.7f : 0.6f},
                   b.face);
        }
        AddEyes(c, m, {h.ahead + b.head * 0.62f, b.head * 0.66f, h.up + b.head * 0.3f}, b.glows);
        // Last, and with the final head, nod included, so that horns or a mane move with it.
        if (b.more) b.more(c, h, m);
    };
}

// Splits two colours at a height measured in the model. Despite its name it also parts the giants'
// hair and helmets. Exactly at the limit the upper colour applies.
Coat Bellied(Ramp coat, Ramp belly, float below) {
    return [=](Spot p) { return p.up < below ? belly : coat; };
}

void Tusks(Clay& c, Ball h, const Move&) {
    for (float side : SIDES)
        c.Lump({h.ahead + h.radius, side * 2.6f, h.up - 2.4f, 1},
               {h.ahead + h.radius + 1.8f, side * 3.8f, h.up + 1.6f, 0.6f}, white);
}

void Antlers(Clay& c, Ball h, const Move&) {
    // The fork is the end of one lump and the start of two, so the antler stays in one piece; all
    // points hang on the head's centre and nod with it.
    for (float side : SIDES) {
        const Ball fork{h.ahead - 2, side * 3.6f, h.up + 8, 0.7f}, tip{h.ahead - 4, side * 6, h.up + 12.5f, 0.6f};
        c.Lump({h.ahead - 0.5f, side * 1.4f, h.up + 3, 0.8f}, fork, straw);
        c.Lump(fork, tip, straw);
        c.Lump(fork, {h.ahead + 2.5f, side * 4, h.up + 11, 0.6f}, straw);
        c.Blob({tip.ahead, tip.left, tip.up, 1.4f}, pink);
    }
}

void CurledHorns(Clay& c, Ball h, const Move&) {
    for (float side : SIDES) {
        const Ball top{h.ahead - 2, side * 3, h.up + 7.6f, 0.9f};
        c.Lump({h.ahead, side * 1.8f, h.up + 3, 1.1f}, top, rust);
        c.Lump(top, {h.ahead - 7.5f, side * 3.4f, h.up + 7, 0.6f}, rust);
    }
    c.Lump({h.ahead + 3, 0, h.up - 3.5f, 1.4f}, {h.ahead + 3, 0, h.up - 6.5f, 0.7f}, grey);
}

// Nine blobs 0.7 radians apart come to 6.3, just about a full circle, so they close a ring round
// the head. They sit 3 behind its centre and leave the face free.
void Mane(Clay& c, Ball h, Ramp ramp) {
    for (int i = 0; i < 9; ++i)
        c.Blob({h.ahead - 3, h.radius * std::sin(float(i) * 0.7f), h.up + h.radius * std::cos(float(i) * 0.7f), 2.1f},
               ramp);
}

// The root stays put and the tip swings by sway. Its lowest part is two shades paler, which reads
// as the hot core.
void Flame(Clay& c, Spot at, Ramp ramp, float size, float sway) {
    c.Lump({at.ahead, at.left, at.up, size}, {at.ahead - 0.5f, at.left + sway, at.up + size * 2.2f, 0.5f},
           [=](Spot p) { return p.up < at.up + size * 0.4f ? ramp.Paler().Paler() : ramp; });
}

// A wood grows on his back, with a gate to it.
void Hill(Clay& c, Ball h, const Move& m) {
    // The rest is placed from the body, not the head, and fits only this boar's proportions: with
    // leg 3 and girth 5.6 the back rises to about 13, so trunks and posts that start at 11 are
    // rooted inside it. Change one and the other must follow.
    Tusks(c, h, m);
    for (Spot tree : {Spot{-5, 1.5f, 14}, {-2, -2.5f, 13.5f}, {0.5f, 2.5f, 15}}) {
        c.Lump({tree.ahead, tree.left, 11, 0.5f}, {tree.ahead, tree.left, tree.up + 1, 0.5f}, wood);
        c.Lump({tree.ahead, tree.left, tree.up + 1.6f, 2.1f}, {tree.ahead, tree.left, tree.up + 5.4f, 0.4f}, green);
    }
    for (float side : SIDES) c.Lump({4.4f, side * 1.7f, 11, 0.45f}, {4.4f, side * 1.7f, 16, 0.45f}, red);
    c.Lump({4.4f, -2.8f, 16.2f, 0.55f}, {4.4f, 2.8f, 16.2f, 0.55f}, red);
}

void Chimera(Clay& c, Ball h, const Move& m) {
    // The mane follows the head, but the snake below uses fixed places that suit this beast's
    // rump. It stands in for the tail, which its entry leaves out.
    Mane(c, h, umber);
    const Ball bend{-13, m.sway, 13, 1.3f}, snake{-9.5f, m.sway, 20, 2.1f};
    c.Lump({-9, 0, 9, 1.3f}, bend, jade);
    c.Lump(bend, {-12, m.sway, 19, 1.3f}, jade);
    c.Lump({-12, m.sway, 19.5f, 1.5f}, snake, jade);
    for (float side : SIDES) c.Mark({snake.ahead, snake.left + side * 1.8f, snake.up + 0.8f}, Picture::Typed("K"));
}

// ---- the heron ---------------------------------------------------------------------------------------

void Heron(Clay& c, const Move& m) {
    constexpr float Y = 12;
    // The wings are open only in these three acts; otherwise each is a single folded lump. The
    // loop for the feathers tests it too and then does nothing.
    const bool spread = m.act == Act::WindUp || m.act == Act::Strike || m.act == Act::Hurt;
    // The angle of the open wings in radians: slightly below level when striking, raised
    // otherwise.
    const float beat = m.act == Act::Strike ? -0.15f : 0.3f;
    for (float side : SIDES) {
        c.Lump({0, side * 2.4f, Y, 0.55f}, {side * m.step, side * 2.4f, 0.5f, 0.55f}, rust);
        if (!spread)
            c.Lump({1.5f, side * 2.6f, Y + 0.5f, 2.6f}, {-9, side * 1.4f, Y - 1, 1.3f},
                   [](Spot p) { return p.ahead < -4.5f ? slate : white; });
        for (int i = 0; spread && i < 5; ++i) {
            // A point at a distance along the wing, which the angle above turns up or down. The
            // factor side mirrors it, so both wings come from the same numbers.
            const auto out = [&](float ahead, float span, float thick) {
                return Ball{ahead, side * (2.5f + span * std::cos(beat)), Y + 1 + span * std::sin(beat), thick};
            };
            // The feather ends follow i * i, from 4.5 behind to 1.9 ahead, so the outer ones fan
            // forward. The outer two are dark.
            c.Lump(out(2, 1.6f * float(i), 1.7f), out(-4.5f + 0.4f * float(i * i), 2 + 2.9f * float(i), 1.1f),
                   i < 3 ? white : slate);
        }
    }
    c.Lump({-3, 0, Y - 0.5f, 2.8f}, {1.5f, 0, Y + 0.5f, 3.7f}, white);
    // For a strike the head darts from 4.5 to 10 ahead; the neck ends at it and stretches along,
    // and so do crest, beak and eyes.
    const Ball bend{6.5f, 0, Y + 4, 1.4f}, h{m.act == Act::Strike ? 10.f : 4.5f, 0, Y + 13 + m.nod * 2, 2.9f};
    c.Lump({3, 0, Y + 1, 1.9f}, bend, white);
    c.Lump(bend, {h.ahead, 0, h.up, 1.2f}, white);
    c.Blob(h, white);
    c.Lump({h.ahead - 1, 0, h.up + 2, 1}, {h.ahead - 7, 0, h.up - 0.5f, 0.55f}, indigo);
    c.Lump({h.ahead + 2.6f, 0, h.up - 0.3f, 1.2f}, {h.ahead + 9, 0, h.up - 0.6f, 0.55f}, yellow);
    AddEyes(c, m, {h.ahead + 1.2f, 2.4f, h.up + 0.8f});
}

// ---- with many legs, or none ---------------------------------------------------------------------------

void ManyLegs(Clay& c, const Move& m, int pairs, float reach, float knee, const Coat& coat) {
    // Each leg is two lumps that meet at a joint of the given knee height, three quarters of the
    // way out. The feet end near the ground at the full reach.
    for (int i = 0; i < pairs; ++i)
        for (float side : SIDES) {
            // With four pairs the roots lie at 2.5, 0.1, -2.3 and -4.7, and the feet are spread
            // further than that. A leg swings against its neighbour and against the one across, so
            // some are always planted while others move.
            const float at = 2.5f - 2.4f * float(i), fan = at * 1.9f + (i & 1 ? side : -side) * m.step * 0.6f;
            const Ball joint{fan * 0.8f, side * reach * 0.75f, knee, 0.95f};
            c.Lump({at, side * 3, 5, 1.1f}, joint, coat);
            c.Lump(joint, {fan * 1.15f, side * reach, 0.5f, 0.6f}, coat);
        }
}

void Spider(Clay& c, const Move& m) {
    ManyLegs(c, m, 4, 13, 11, [](Spot p) { return int(std::abs(p.left) / 2.5f) & 1 ? yellow : dusky.Deeper(); });
    // The 20 keeps the sum above zero for the cast, so the stripes stay equally wide behind the
    // middle of the body.
    c.Lump({-6, 0, 10, 6}, {-7, 0, 10.5f, 6},
           [](Spot p) { return int(p.ahead * 0.45f + p.up * 0.3f + 20) & 1 ? rust : dusky.Deeper(); });
    const Ball h{3.5f, 0, 6.5f + m.nod / 2, 4.3f};
    c.Blob(h, grape);
    for (float side : SIDES) {
        c.Lump({7, side * 1.5f, h.up - 1.6f, 0.9f}, {8, side * 1, h.up - 4.6f, 0.4f}, white);
        c.Lump({3.5f, side * 2.2f, h.up + 3.4f, 0.9f}, {3.5f, side * 3.2f, h.up + 6.4f, 0.4f}, white);
    }
    AddEyes(c, m, {7.4f, 1.9f, h.up + 1.3f}, true);
}

void Tortoise(Clay& c, const Move& m) {
    // On guard the legs are drawn in from 5.6 to about 2.5 at the sides and the head from 11 to
    // about 5 ahead.
    const float out = m.act == Act::Guard ? 0.45f : 1;
    for (int leg = 0; leg < 4; ++leg)
        c.Blob({(leg < 2 ? 4.5f : -4.5f) + (leg % 3 ? m.step : -m.step) / 2, SIDES[leg & 1] * 5.6f * out, 2, 2.1f},
               jade.Paler());
    c.Lump(
        {-1, 0, 3, 7.4f}, {0, 0, 3, 7.4f},
        [](Spot p) {
            if (p.up < 3.6f) return straw;
            if (p.up > 9.2f) return green;
            // The seams between the plates: one ring at height 6.6, and lines where the sine
            // passes zero. That happens seven times round the shell and not at the back, where
            // atan2 jumps.
            return std::abs(p.up - 6.6f) < 0.5f || std::abs(std::sin(std::atan2(p.left, p.ahead) * 3.5f)) < 0.22f
                       ? stone.Deeper().Deeper()
                       : stone;
        },
        2);
    // Here u is the angle and v + 1 the radius, so the sheet becomes a flat oval at height 2.2, a
    // floor that closes the shell from below.
    c.Wall(
        [](float u, float v) {
            return Spot{-0.5f + 3.6f * (v + 1) * std::cos(u * 3.1416f), 3.5f * (v + 1) * std::sin(u * 3.1416f), 2.2f};
        },
        straw);
    const Ball h{11 * out + (m.act == Act::Strike ? 3 : 0), 0, 10.5f + m.nod, 3.9f};
    c.Lump({5, 0, 4, 2}, {h.ahead, 0, h.up, 2}, jade.Paler());
    c.Blob(h, jade.Paler());
    AddEyes(c, m, {h.ahead + 1.9f, 2.8f, h.up + 1.2f});
}

// A strike throws the head 5 ahead; the curve spreads that along the body by t * t, so the tail
// hardly moves.
void Dragon(Clay& c, const Move& m) {
    const float reach = m.act == Act::Strike ? 5 : 0;
    // Takes t from 0 to 1. The angle runs from -4.4 to 3, a little over one turn, while the coil
    // narrows and the body climbs from 3 to 22, its radius growing from 1 to 3.4. At t = 1 the
    // sideways terms vanish: the head lies on the centre line, as AddEyes needs.
    const auto along = [&](float t) {  // from the tail through a coil up to the head
        const float turn = t * 7.4f - 4.4f, wide = 8.5f * (1 - 0.55f * t * t);
        return Ball{wide * std::cos(turn) * (1 - t) + (2 + reach) * t * t - 2 * std::sin(t * 6),
                    wide * std::sin(turn) * (1 - t * t) + m.sway * (1 - t), 3 + (19 + m.nod) * t * t,
                    1 + 2.4f * std::min(1.f, t * 3.5f)};
    };
    for (int i = 0; i < 24; ++i) {
        // Each piece ends exactly where the next begins, so the 24 lumps form an unbroken body.
        const Ball a = along(float(i) / 24), b = along(float(i + 1) / 24);
        // The yellow belly appears only on the front of the upper half, where the body stands
        // upright; further down, each third piece is blue as a band.
        c.Lump(a, b, [&](Spot p) { return p.ahead > a.ahead + 2 && i > 12 ? yellow : i % 3 ? icy.Deeper() : blue; });
        // Spines grow from the odd pieces only, towards the back and up.
        if (i % 2)
            c.Lump({a.ahead - a.radius * 0.6f, a.left, a.up + a.radius * 0.7f, 1},
                   {a.ahead - a.radius - 0.6f, a.left, a.up + a.radius + 1.2f, 0.4f}, white);
    }
    const Ball neck = along(1), h{neck.ahead + 1.5f, neck.left, neck.up + 2, 4};
    Mane(c, {h.ahead, h.left, h.up, 3.2f}, white);
    c.Blob(h, icy.Deeper());
    c.Lump({h.ahead + 2, h.left, h.up - 0.6f, 2.6f}, {h.ahead + 7, h.left, h.up - 0.4f, 2}, icy.Deeper());
    c.Lump({h.ahead + 2, h.left, h.up - 3, 1.4f}, {h.ahead + 6.4f, h.left, h.up - 3 - reach / 2, 1}, red);
    for (float side : SIDES) {
        c.Lump({h.ahead - 1, side * 2, h.up + 3.4f, 0.9f}, {h.ahead - 4.6f, side * 3.6f, h.up + 9, 0.5f}, yellow);
        c.Lump({h.ahead + 7, side * 2, h.up, 0.4f}, {h.ahead + 7, side * 6, h.up - 3, 0.4f}, yellow);
    }
    AddEyes(c, m, {h.ahead + 2, 3, h.up + 1.8f});
}

void GhostCarriage(Clay& c, const Move& m) {
    for (float side : SIDES) {
        // Walking and swaying both go into the wheel's turn, so it rolls one way or the other with
        // the step.
        c.Wheel({-2, side * 11.5f, 10}, 9.4f, m.step / 8 + m.sway / 6, soot, purple);
        c.Lump({0, side * 8, 9, 0.9f}, {22, side * 8, 4, 0.9f}, grape);
        Flame(c, {8, side * 17, 26 + m.sway * side}, icy, 2.6f, m.sway);
    }
    c.Box({-11, -9, 9}, {9, 9, 28}, [](Spot p) {
        // The box is centred on ahead -1, hence the + 1. Pixels near an edge in both directions
        // are the corner posts; the rest is slatted by height.
        return std::abs(p.left) > 7.6f && std::abs(p.ahead + 1) > 8.6f ? soot
               : int(p.up / 2.3f) & 1                                  ? lake
                                                                       : slate.Deeper();
    });
    // The roof spans 13 each way from the middle, 3 beyond the box, and arches from 28 at the
    // eaves to 33 at the ridge. Its two ends are trimmed in another colour.
    c.Wall(
        [](float u, float v) {
            return Spot{-1 + u * 13, v * 11, 28 + 5 * (1 - v * v)};
        },
        [](Spot p) { return std::abs(p.ahead + 1) > 11.4f ? rust : grape; });
    c.Lump({8, 0, 21, 7}, {8, 0, 17, 7.6f},
           [](Spot p) { return p.up > 24 || std::abs(p.left) > 6.2f ? soot : powdered; });
    // The face fills the front of the carriage; it is a mark and not clay, so it can be swapped
    // whole when the carriage suffers.
    c.Mark({15.2f, 0, 19},
           Picture::Typed(
               m.suffers ? "...........\nKK.......KK\n..KK...KK..\n...........\n...........\n....222....\n....222...."
                         : "KK.......KK\n.9KK...KK9.\n.99K...K99.\n...........\n.2.......2.\n..2W2W2W2..\n...22222...")
               .WithOrigin({5, 3}));
}

// ---- giants ------------------------------------------------------------------------------------------

struct Giant {
    Ramp skin, armour, cord, trousers;
    // Decides more than the headgear: Knot stands for the giant with bare skin, a club and a
    // floating scarf, the other two for armoured ones with a blade.
    enum { Knot, Horns, Crescent } crown;
};

// Builds legs, body, arms with the weapon, head and headgear, in that order. The order matters
// because of the lift in the middle: what comes after it sinks with the body.
Model Towering(const Giant& g) {
    return [=](Clay& c, const Move& m) {
        const bool sits = m.act == Act::Beaten, bare = g.crown == Giant::Knot;
        // Lacing in bands by height: of three bands of 1.155 each, two show the armour and one the
        // cord.
        const Coat laced = [&](Spot p) { return int(p.up / 1.155f) % 3 ? g.armour : g.cord; };
        // A beaten giant sits, his body 7 lower; otherwise the nod makes him bob a little.
        const float sunk = sits ? -7 : m.nod * 0.8f;
        for (float side : SIDES) {
            // Sitting, both feet go 10 ahead; walking, they swing in opposite directions.
            const Ball foot{sits ? 10 : side * m.step * 1.3f, side * 5, 2.2f, 2.6f};
            c.Lump({0, side * 3.6f, 11 + sunk, 4}, foot, [&](Spot p) {
                return p.up > 5 || sits ? g.trousers : bare ? g.skin : soot;
            });
            c.Blob({foot.ahead + 2, foot.left, 1.8f, 2.2f}, bare ? g.skin : soot);
        }
        // Comes after the legs, which add sunk to the hips by hand, so that the feet stay on the
        // ground while everything above goes down.
        c.Lift(sunk);
        c.Lump({0, 0, 10, 8}, {0, 0, 14, 6}, bare ? Bellied(g.armour, yellow, 9.4f) : laced, 8);
        c.Lump({0, -1.6f, 19, 6.2f}, {0, 1.6f, 19, 6.2f}, [&](Spot p) {
            return p.up < 16 ? g.cord : bare ? g.skin : laced.at(p);
        });
        for (float side : SIDES) {
            // The weapon is in the right hand, so winding up and striking move only that arm; the
            // left keeps to its ordinary swing.
            const bool armed = side < 0, high = armed && m.act == Act::WindUp, low = armed && m.act == Act::Strike;
            const Ball hand = high                  ? Ball{-1, -12, 33, 2.7f}
                              : low                 ? Ball{12, -5, 17, 2.7f}
                              : m.act == Act::Guard ? Ball{8, side * 3, 20, 2.7f}
                                                    : Ball{3 - side * m.step, side * 12.5f, 16, 2.7f};
            // The hand is told from the sleeve by its distance from the hand's centre, so the
            // colour follows wherever the arm goes.
            c.Lump({0, side * 8, 22, 3.2f}, hand, [&](Spot p) {
                return bare || std::hypot(p.ahead - hand.ahead, p.left - hand.left, p.up - hand.up) < 3 ? g.skin
                                                                                                        : g.trousers;
            });
            if (!bare) c.Lump({0, side * 8.4f, 23.5f, 3.4f}, {0, side * 10.5f, 20.5f, 3.5f}, laced);
            // The left hand holds nothing, and a sitting giant has lost his weapon.
            if (!armed || sits) continue;
            // From the hand to the weapon's point. In a strike the hand is at {12, -5, 17}, and
            // adding {16, 5, -6} brings the point to {28, 0, 11}, in front of the middle.
            const Spot way = high ? Spot{-9, -2, 13} : low ? Spot{16, 5, -6} : Spot{2, -2.5f, 19};
            const auto on = [&](float t, float r) {
                return Ball{hand.ahead + way.ahead * t, hand.left + way.left * t, hand.up + way.up * t, r};
            };
            // Starts a quarter of the length behind the hand, so that a grip shows below the fist.
            // The club widens to 2.8, the blade hardly at all.
            c.Lump(on(-0.25f, 1), on(1, bare ? 2.8f : 1.3f), bare ? gold : white);
            c.Blob(on(0.2f, 2), yellow);
        }
        const Ball h{1, 0, 31, 7};
        // On the bare giant the crown and back of the head are hair. On the others all but the
        // front is laced like the armour, as a guard for the neck.
        c.Blob(h, [&](Spot p) {
            return bare ? (p.up > 35.5f || p.ahead < -1.5f ? lake : g.skin) : p.ahead < 1.5f ? laced.at(p) : g.skin;
        });
        // Three faces: pain comes first, then the calm one of the crescent wearer, and a snarl for
        // the rest.
        c.Mark({9.5f, -1, 33},
               Picture::Typed(m.suffers ? ".........\nKK.....KK\n..K...K..\nKK.....KK\n.........\n...222...\n...222..."
                              : g.crown == Giant::Crescent
                                  ? ".........\nKKK...KKK\n.WK...WK.\n.WK...WK.\n.........\n.........\n...222..."
                                  : "KK.....KK\n.KKK.KKK.\n.WWK.WWK.\n.WWK.WWK.\n.........\n.KKKKKKK.\n.K2WWW2K.")
                   .WithOrigin({4, 3}));
        if (bare) {
            c.Lump({0, 0, 38, 1.6f}, {0, 0, 42, 2.8f}, Bellied(lake, red, 40));
            // Fourteen pieces of 0.27 radians run a little more than half a circle, behind his
            // back and over his head. Each ends where the next starts, and with sway the odd
            // joints shift, so the scarf ripples.
            for (int i = 0; i < 14; ++i) {  // the scarf that floats around him
                const auto at = [&](int k) {
                    return Ball{-5, 14 * std::cos(float(k) * 0.27f - 0.32f),
                                27 + 15 * std::sin(float(k) * 0.27f - 0.32f) + m.sway * float(k % 2) / 2, 1.2f};
                };
                c.Lump(at(i), at(i + 1), jade.Paler());
            }
            // The bare giant is finished here; the helmet and its ornament are for the armoured
            // ones.
            return;
        }
        c.Lump({0, 0, 33.5f, 7.6f}, {0, 0, 33.5f, 7.6f},
               Bellied(g.crown == Giant::Horns ? soot.Paler() : white, yellow, 36), 34.8f);
        for (float side : SIDES) {
            // The same two lumps make both ornaments: horns bend at 4 and spread to 8, the
            // crescent bends at 6.5 and closes in to 6.
            const Ball bend{6, side * (g.crown == Giant::Horns ? 4 : 6.5f), g.crown == Giant::Horns ? 43.f : 41.5f,
                            1.5f};
            c.Lump({7, 0, 38.5f, 1.9f}, bend, yellow);
            c.Lump(bend, {6, side * (g.crown == Giant::Horns ? 8 : 6), 48, 0.6f}, yellow);
        }
    };
}

// The one monster here that isn't clay: it puts together a drawn mount and a drawn rider, and so
// brings its own function from act and facing to picture.
Monster ShadowRider(int id) {
    const auto draw = [](Act act, Facing f) {
        static const Art eyes{-1, -16, "TT..TT\n.T...T"};
        const NamedMount steed{"shadow", Mount::Horse, {dusky.Deeper(), icy, grape, purple, dusky.Deeper()}};
        const Look rider{.dyes = {.skin = soot, .a = grape, .b = soot, .c = dusky},
                         .eyes = &eyes,
                         .top = &top::armour,
                         .lower = &lower::tassets,
                         .hat = &hat::soldier_hat,
                         .tool = &tool::spear};
        const bool moves = act == Act::StepA || act == Act::StepB || act == Act::Strike;
        // Standing uses stride 0 and the first step 1; all other acts, the second step among them,
        // use 3. The gait is a walk only for steps and strikes.
        MountPicture horse = DrawMount(steed,
                                       act == Act::Stand   ? 0
                                       : act == Act::StepA ? 1
                                                           : 3,
                                       f, moves ? Gait::Walk : Gait::Stand);
        // A strike takes the posture of work; in other acts the horse says how its rider sits and
        // he carries the spear. Either way the legs are set to Astride afterwards, as the posture
        // of work knows nothing of a horse.
        Posture posture = act == Act::Strike ? PostureOf({Pose::Work, 1, f}) : horse.rider;
        if (act != Act::Strike) posture.tools = Tools::Carried;
        posture.legs = Legs::Astride;
        // He leans back, away from where he is facing, so the sign depends on whether he is seen
        // from the front.
        if (act == Act::WindUp || act == Act::Hurt) posture.lean = {IsFront(f) ? -2 : 2, 0};
        Picture p(96, 80, {48, 60});
        // Beaten, he sits on the ground alone; returning here leaves the horse out.
        if (act == Act::Beaten) return DrawFigure(rider, {f, Legs::Sitting, {0, 3}, Behind, Ahead, {-1, 1}}, {});
        // The rider goes between the two halves of the horse, so that its near parts cover his far
        // ones.
        p.Draw(horse.behind);
        p.Draw(DrawFigure(rider, posture, {}), horse.seat);
        p.Draw(horse.before);
        return p;
    };
    return {id, draw, 11};
}

}  // namespace

// clang-format off
std::vector<Monster> Animals() {
    using enum Ears;
    using enum Tail;
    // The sine makes the border between moss and hide wavy; wooded does the same for the boar,
    // lower and with a gentler wave.
    const Coat mossy = [](Spot p) { return p.up + std::sin(p.ahead * 1.3f) > 11 ? green : wood; };
    const Coat wooded = [](Spot p) { return p.up + 0.7f * std::sin(p.ahead * 1.5f) > 9.5f ? grass : white; };
    // Two stripes in three are orange. The 30 keeps the sum positive along the whole body, since a
    // negative remainder would upset the count.
    const Coat tiger = [](Spot p) { return int(p.ahead + std::sin(p.up) + 30) % 3 ? orange : soot; };
    const auto fox_fire = [](Clay& c, Ball h, const Move& m) {
        c.Lump({h.ahead - 2, 0, h.up - 3.4f, 2.6f}, {h.ahead, 0, h.up - 5.6f, 1}, red);
        Flame(c, {h.ahead + 4, 8, h.up + 4 - m.sway}, icy, 1.9f, m.sway / 2);
    };
    const auto shrine_dog = [](Clay& c, Ball h, const Move&) {
        Mane(c, h, jade);
        c.Blob({h.ahead + 1, 0, h.up - 5.6f, 1.6f}, yellow);
    };
    const auto sickles = [](Clay& c, Ball h, const Move& m) {
        for (float side : SIDES) {
            // Half the step goes to the elbow, and the blade is placed from it, so the sickles
            // swing as one with the legs while their height stays fixed.
            const Ball elbow{h.ahead + m.step / 2, side * 5, 2, 1};
            c.Lump(elbow, {elbow.ahead + 5, side * 6, 4, 1}, iron.Paler());
            c.Lump({elbow.ahead + 5, side * 6, 4, 1}, {elbow.ahead + 6.5f, side * 6, 8, 0.5f}, iron.Paler());
        }
    };
    const auto ruff = [](Clay& c, Ball h, const Move&) { c.Lump({h.ahead - 2.6f, 0, h.up - 2, 4.2f}, {h.ahead, 0, h.up - 6, 1.4f}, white); };
    // Each entry gives the monster's number, its scale, the size of its shadow and its model.
    // Without a last argument it falls on its side. The hulls of tortoise and spider turn over,
    // and giants and carriage fall backwards, which also shows them from the front.
    return {
        Kneaded(2, 1.15f, 9, Tortoise, Falls::OnItsBack),
        Kneaded(3, 1.12f, 7, FourLegged({Bellied(sky, white, 3), sky, white, white, 3.6f, 3.2f, 4, 4.2f, 2, Pointed, Brush, fox_fire})),
        Kneaded(4, 1, 5, Heron),
        Kneaded(5, 1.15f, 7.5f, FourLegged({white, white, white, jade, 3.6f, 4, 3.4f, 4.8f, 1.4f, Small, Curled, shrine_dog})),
        Kneaded(6, 1.1f, 8, FourLegged({Bellied(orange, white, 3.4f), orange, white, umber, 5.5f, 2.5f, 2.6f, 3.7f, 1, Round, Brush, sickles})),
        Kneaded(12, 1.45f, 14, Dragon),
        Kneaded(13, 1, 12, Towering({red, jade, yellow, white, Giant::Knot}), Falls::Backwards),
        Kneaded(15, 1.12f, 7, FourLegged({Bellied(rust, straw, 4), rust, straw, straw, 4, 3.2f, 4.4f, 4, 1.8f, Pointed, Curled})),
        Kneaded(18, 1.1f, 9, FourLegged({Bellied(dusky, grey, 4), dusky, grey, grey, 5, 3.5f, 5.2f, 3.9f, 2.8f, Pointed, Long, ruff, true})),
        Kneaded(22, 1, 8, FourLegged({mossy, wood, straw, white, 4.8f, 3.6f, 8, 3.6f, 2, Small, Stub, Antlers})),
        Kneaded(24, 1.12f, 9, FourLegged({Bellied(white, grey, 3), white, grey, white, 4.4f, 5, 5, 3.9f, 1.8f, Small, Stub, CurledHorns})),
        Kneaded(26, 2, 19, FourLegged({wooded, white, pink, grey, 5, 5.6f, 3, 4.8f, 2.2f, Small, Stub, Hill})),
        ShadowRider(35),
        Kneaded(38, 1, 18, GhostCarriage, Falls::Backwards),
        Kneaded(49, 1.3f, 11, FourLegged({tiger, wood.Paler(), red, jade, 5, 4.4f, 4.6f, 4.5f, 0.8f, Round, None, Chimera})),
        Kneaded(50, 1.7f, 19, Spider, Falls::OnItsBack),
        Kneaded(67, 1, 12, Towering({tanned, red, soot, maroon, Giant::Horns}), Falls::Backwards),
        Kneaded(69, 1, 12, Towering({powdered, white, sky, indigo, Giant::Crescent}), Falls::Backwards),
    };
}
// clang-format on

}  // namespace art::content
