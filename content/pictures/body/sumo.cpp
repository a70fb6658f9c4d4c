// Wrestlers, in the contest and in the town's hut. Their limbs go where no robe's do, so they are drawn from joints.
#include "content/pictures/body/studio.h"

namespace art::content {

namespace {

struct Bent {
    Point joint, end;  // elbow and hand, or knee and foot
};

// Of somebody who faces right.
struct Stance {
    // Every point is measured from the foot point, with negative y upwards, and not from the hip
    // or chest. To lean a body, its arms must be moved as well. The nod is added to the chest for
    // the head alone.
    Point hip, chest;
    Bent near_arm, far_arm, near_leg, far_leg;
    Point nod = {};
};

// A foot at y -1 stands on the ground and is drawn flat; at any other height it ends as a plain
// stick. So the -1 matters in these tables, for hands as well: the near hand of CROUCH rests on
// the ground at (2, -1).
constexpr Bent NEAR_STRAIGHT{{-3, -4}, {-3, -1}}, FAR_STRAIGHT{{3, -4}, {3, -1}}, NEAR_WIDE{{-7, -5}, {-7, -1}},
    FAR_WIDE{{7, -5}, {7, -1}}, NEAR_BRACED{{-5, -3}, {-9, -1}}, FAR_BRACED{{5, -5}, {4, -1}};
constexpr Stance PROUD{{0, -8}, {0, -11}, {{-9, -10}, {-6, -7}}, {{9, -10}, {6, -7}}, NEAR_STRAIGHT, FAR_STRAIGHT},
    AT_EASE{{0, -8}, {0, -11}, {{-7, -10}, {-8, -6}}, {{7, -10}, {8, -6}}, NEAR_STRAIGHT, FAR_STRAIGHT},
    SQUAT{{0, -6}, {0, -9}, {{-8, -9}, {-7, -6}}, {{8, -9}, {7, -6}}, NEAR_WIDE, FAR_WIDE},
    STAMP{{0, -5}, {1, -8}, {{-8, -9}, {-7, -6}}, {{9, -8}, {8, -5}}, {{-8, -4}, {-8, -1}}, {{8, -4}, {8, -1}}, {0, 1}},
    LEG_HIGH{
        {-1, -9}, {-4, -11}, {{-10, -9}, {-7, -5}}, {{3, -15}, {7, -14}}, {{-4, -4}, {-4, -1}}, {{7, -11}, {12, -17}},
        {-2, 0}},
    GUARD{{-1, -6}, {0, -9}, {{-2, -6}, {4, -9}}, {{8, -8}, {8, -13}}, NEAR_WIDE, FAR_WIDE, {-1, 1}},
    CLAP{{0, -6}, {0, -9}, {{-5, -7}, {2, -8}}, {{8, -7}, {4, -8}}, NEAR_WIDE, FAR_WIDE},
    SALT_BACK{{0, -7}, {-1, -10}, {{-9, -10}, {-12, -7}}, {{7, -9}, {6, -6}}, NEAR_BRACED, FAR_BRACED},
    SALT_THROWN{{0, -8}, {0, -11}, {{-8, -10}, {-7, -6}}, {{9, -15}, {12, -20}}, NEAR_BRACED, FAR_BRACED, {-1, 0}},
    CROUCH{{-2, -7}, {2, -8}, {{-1, -5}, {2, -1}}, {{8, -6}, {9, -2}}, {{-6, -4}, {-8, -1}}, FAR_BRACED, {2, 2}},
    THRUST{{-1, -7}, {2, -10}, {{-4, -8}, {1, -7}}, {{9, -11}, {14, -12}}, NEAR_BRACED, FAR_BRACED, {1, 1}},
    THRUST_AGAIN{{0, -7}, {3, -10}, {{6, -9}, {13, -9}}, {{8, -12}, {9, -10}}, {{-4, -4}, {-8, -1}}, {{6, -5}, {6, -1}},
                 {1, 1}},
    REELING{{0, -8}, {-3, -11}, {{-10, -12}, {-13, -16}}, {{5, -14}, {9, -17}}, NEAR_BRACED, {{6, -7}, {9, -5}},
            {-1, 0}},
    FALLEN{{0, -3}, {-2, -6}, {{-9, -5}, {-11, -1}}, {{6, -10}, {8, -14}}, {{3, -1}, {8, -2}}, {{7, -5}, {11, -7}},
           {-1, 0}},
    VICTOR{{0, -8}, {0, -11}, {{-9, -14}, {-10, -20}}, {{9, -14}, {10, -20}}, {{-5, -4}, {-5, -1}}, {{5, -4}, {5, -1}}},
    CHARGE{{-1, -8},           {3, -10}, {{4, -7}, {10, -8}}, {{9, -11}, {13, -11}}, {{-5, -5}, {-10, -4}},
           {{4, -5}, {3, -1}}, {2, 2}};

// The girth is the thickness of the trunk, and arms and legs are shares of it: 5.9 gives arms of
// about 2.1 and legs of about 2.6.
struct Wrestler {
    Ramp belt;
    bool woman;
    float girth;
};

// Builds the figure from back to front: far arm, legs, trunk, belt, near arm. From behind, the
// near arm goes under the trunk instead. The stance is a copy, because the view from behind turns
// its points over.
Picture Body(Stance s, const Wrestler& who, bool from_behind) {
    if (from_behind)
        for (Point* p : {&s.hip, &s.chest, &s.near_arm.joint, &s.near_arm.end, &s.far_arm.joint, &s.far_arm.end,
                         &s.near_leg.joint, &s.near_leg.end, &s.far_leg.joint, &s.far_leg.end})
            p->x = -p->x;
    // The shoulders lie this far to each side of the chest: a girth of 5.9 gives 4, one of 4.4
    // gives 3.
    const int ahead = from_behind ? -1 : 1, wide = int(who.girth) - 1;
    Sketch all;
    // A limb in front is parted from the body by a line of shade.
    const auto limb = [&](Point root, const Bent& bent, float thick, Ramp cloth) {
        Sketch own;
        // Upper arm and thigh of a woman are in cloth; forearm and shin are skin for everybody.
        own.Stick(bent.joint, bent.end, ramp::skin, thick - 0.5f)
            .Stick(root, bent.joint, who.woman ? cloth : ramp::skin, thick);
        if (bent.end.y == -1) {  // it rests flat on the ground
            // The sole is four pixels wide. From behind it starts one pixel further left, which
            // makes it the mirror image around the foot. Then the rows from 0 down are cleared, as
            // a thick stick would reach below the ground.
            own.Typed(bent.end + Point{-1 - from_behind, 0}, "SSss");
            EachPixel({-20, 0, 40, 3}, [&](int x, int y) { own.picture.Erase(x, y); });
        }
        const Picture edge = own.picture.Outlined(Wood);
        // The shade line is kept only where it falls on something already drawn and below the root
        // of the limb. So the limb grows out of shoulder or hip without a seam, and the outer edge
        // is left to the Outline at the end.
        all.picture.Fill(edge.Area(), [&](int x, int y) {
            return own.picture.At(x, y) || (all.picture.At(x, y) && y > root.y) ? edge.At(x, y) : Clear;
        });
    };
    const float arm = who.girth * 0.36f, leg = who.girth * 0.44f;
    limb(s.chest + Point{ahead * wide, -1}, s.far_arm, arm, ramp::white);
    limb(s.hip + Point{2 * ahead, 1}, s.far_leg, leg, ramp::indigo);
    limb(s.hip + Point{-2 * ahead, 1}, s.near_leg, leg, ramp::indigo);
    if (from_behind) limb(s.chest + Point{-ahead * wide, -1}, s.near_arm, arm, ramp::white);

    Sketch trunk;
    trunk.Stick(s.hip + Point{0, -1}, s.chest + Point{0, 1}, ramp::skin, who.girth);
    all.picture.Fill(trunk.picture.Area(), [&](int x, int y) {
        const Colour skin = trunk.picture.At(x, y);
        if (!skin) return Clear;
        // Reads the shade back from the skin colour, so that belt and shirt are lit like the body
        // beneath them.
        const int tone = skin == ramp::skin[4] ? 4 : skin == ramp::skin[3] ? 3 : 2;
        // In THRUST the chest is 3 ahead of the hip. Five pixels ahead of the hip, 5 * 3 / 8 gives
        // 1 and the belt sits a row lower; five behind, it sits a row higher.
        const int low = y - s.hip.y - (x - s.hip.x) * (s.chest.x - s.hip.x) / 8;  // the belt tilts with the body
        // Two rows make the band around the hip, and below it a strip three pixels wide runs on
        // down.
        if (low >= 0 && (low < 2 || std::abs(x - s.hip.x - ahead) < 2)) return who.belt[tone];
        return who.woman && low < 0 ? ramp::white[tone] : skin;
    });
    const Dyes belt{.a = who.belt};
    if (from_behind) all.Typed(s.hip + Point{-1, -1}, ".Aa.\nAAa1\n.a1.", belt);
    else all.Typed(s.hip + Point{-1, 2}, "AAaa1\nATta1\nTtTtf", belt);
    if (!from_behind && !who.woman) all.Typed(s.chest + Point{-2, 0}, "zz..zz");
    if (!from_behind) limb(s.chest + Point{-wide, -1}, s.near_arm, arm, ramp::white);
    return all.Outline();
}

// The head is placed by its foot point, 9 below the chest. SQUAT, with the chest at -9, leaves it
// at 0, and PROUD at -11 lifts it by 2. The stance here is still the one facing right, so the neck
// is turned over for the view from behind.
Frame WithHead(Studio& s, Piece body, const Stance& stance, bool from_behind) {
    const Point neck = stance.chest + stance.nod + Point{0, 9};
    return Frame{s.Shadow(), body} +
           s.Head(from_behind ? Facing::Left : Facing::Right, {from_behind ? -neck.x : neck.x, neck.y});
}

void PaintContest(Studio& s) {
    const Wrestler wrestlers[] = {
        {ramp::blue, false, 5.9f}, {ramp::red, false, 5.9f}, {ramp::jade, true, 5.1f}, {ramp::purple, true, 5.1f}};
    pack::Family sheets;
    for (int i = 0; i < 4; ++i) sheets.Join(s.package.Image(320 + i));
    // Draws a stance for all four wrestlers, in the order in which their sheets were joined. The
    // effect is a single picture that they share.
    const auto in = [&](const Stance& stance, Point at = {}, std::string_view effect = {}) {
        std::vector<pack::Bitmap> all;
        for (const Wrestler& who : wrestlers) all.push_back(Body(stance, who, false));
        Frame frame = WithHead(s, sheets.Add(all), stance, false);
        if (!effect.empty()) frame.push_back(s.Prop("SumouEff", Sketch().Typed(at, effect)));
        return frame;
    };
    constexpr std::string_view DUST = "..PP....\n.PPPp.P.\nPPPpq...\n.pq..Pp.",
                               SALT = "....P..P...\n..P..PP..P.\n.P.PP..P...\n..PP.P...P.\n.PP....P..P\nP....P.....",
                               SLAP = "..T\nT..\n...\n.PT\n...\nT..\n..T";
    // The place in this list is the number of the frame, 0 to 14; 15 stays empty and the charge is
    // 16. A slap starts 3 right of the pushing hand and 3 above it, so its seven rows are centred
    // on the hand: -15 to -9 for the hand at -12.
    Frames frames{in(PROUD),
                  in(AT_EASE),
                  in(SQUAT),
                  in(STAMP, {9, -3}, DUST),
                  in(LEG_HIGH),
                  in(GUARD),
                  in(CLAP),
                  in(SALT_BACK),
                  in(SALT_THROWN, {12, -29}, SALT),
                  in(CROUCH),
                  in(THRUST, {17, -15}, SLAP),
                  in(THRUST_AGAIN, {16, -12}, SLAP),
                  in(REELING),
                  in(FALLEN, {-17, -3}, DUST),
                  in(VICTOR)};
    PutAt(frames, 16, {in(CHARGE, {-18, -3}, DUST)});
    s.package.Set("Sumou", frames);
}

// Crouches, pushes twice, has fallen. Women are 5 further on, and who is seen from behind 10.
void PaintHut(Studio& s) {
    Frames frames;
    for (bool from_behind : {false, true})
        for (bool woman : {false, true}) {
            int frame = 10 * from_behind + 5 * woman;
            const Wrestler who{from_behind ? ramp::red : ramp::blue, woman, woman ? 4.4f : 5.1f};
            for (const Stance& stance : {CROUCH, THRUST, THRUST_AGAIN, FALLEN}) {
                // Prop is not told of a direction, since Body has already turned the figure.
                const Piece body = s.Prop(woman ? "Sumogoya01" : "Sumogoya00", Body(stance, who, from_behind));
                PutAt(frames, frame++, {WithHead(s, body, stance, from_behind)});
            }
        }
    s.package.Set("Sumogoya", frames);
}

}  // namespace

void PaintSumo(Studio& s) {
    PaintContest(s);
    PaintHut(s);
}

}  // namespace art::content
