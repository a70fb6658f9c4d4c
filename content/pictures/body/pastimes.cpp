// Fishing, boating, archery, go, music, mallet ball, baths and poems.
#include "content/pictures/body/studio.h"
#include "tools/art/people/clothes.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/faces.h"
#include "tools/art/people/things.h"

namespace art::content {

namespace {

// Seated figures are drawn 3 lower. Hands passed to Seated are counted before that shift and hands
// drawn on a prop after it: the far hand at {10, -17} meets the one on the shown fish at {10,
// -14}.
constexpr Point ON_THE_FLOOR{0, 3};
constexpr Dyes WET{.a = ramp::water};

Frame Seated(Studio& s, Facing f, Limb near, Limb far, Point nod = {}) {
    return s.Person({f, Legs::Sitting, ON_THE_FLOOR, near, far, nod}, UNLADEN);
}

// Broken rings on the water, in one of three moments.
Sketch& Ripple(Sketch& sketch, Point at, int radius, int moment) {
    // A scratch picture of a sketch's own size: the disc is drawn filled here, and only chosen
    // pixels of its rim go over to the sketch.
    Picture ring = Sketch().picture;
    ring.Disc(at.x, at.y, radius + moment * 0.8, (radius + moment * 0.8) / 2.4, moment == 2 ? Frost : White);
    EachPixel(ring.Area(), [&](int x, int y) {
        const bool edge = !ring.At(x - 1, y) || !ring.At(x + 1, y) || !ring.At(x, y + 1);
        // Keeps the near side, from the row above the middle downwards, and breaks it at every
        // seventh column. The gaps drift two columns to the left with each moment: columns 2 and 9
        // at first, then 0 and 7.
        if (edge && y >= at.y - 1 && (x + 40 + moment * 2) % 7 != 0) sketch.picture.Put(x, y, ring.At(x, y));
    });
    return sketch;
}

// 0 and 1 wait, 2 a bite, in 3 and 4 the fish is in the air, 5 shows it round.
Frames Fishing(Studio& s) {
    constexpr Facing F = Facing::Down;
    constexpr Point GRIP{4, -5}, FLOAT{17, 10};
    constexpr std::string_view FISH[] = {"..R..\n.R#r.\nRRrrj\nPRrrj\nPPrj.\n.Prj.\n..rj.\n.R.rj",
                                         "..R..\n.R#r.\nRRrrj\nPRrrj\n.PRrj\n..Prj\n.Rr..\nR.j.."};
    // Builds the whole tackle in one sketch: rod and hand first, then whatever hook adds. The
    // sketch follows the body in the frame and so covers it, which is why the hand is drawn again
    // on the rod.
    const auto angler = [&](Point bend, Point tip, Point nod, const std::function<void(Sketch&)>& hook) {
        Sketch rod;
        rod.Rod(GRIP - Point{2, -1}, bend, tip, ramp::yellow).Hand(GRIP);
        hook(rod);
        return Seated(s, F, {3, -8}, {6, -9}, nod) + Frame{s.Prop("Turizao", rod, F)};
    };
    // dip is the moment of the ripples and also how far the float sinks: its row is 8, then 9. At
    // 2, the bite, a splash is added and the head moves by one, as dip / 2 is 1 only then.
    const auto waiting = [&](Point bend, Point tip, int dip) {
        return angler(bend, tip, {dip / 2, 0}, [&](Sketch& rod) {
            Ripple(rod.Stick(tip + Point{0, 2}, FLOAT, ramp::white), FLOAT, 3, dip)
                .Typed(FLOAT + Point{0, dip - 2}, dip < 2 ? "Rr\nPp" : "");
            if (dip == 2) rod.Typed(FLOAT + Point{-3, -4}, "P.....P\n..P.A..\n.A...P.\n..PPP..", WET);
        });
    };
    // From flap 0 to 1 the rod's tip and the fish sink by one pixel while the drops fall by three,
    // from row -4 to -1.
    const auto landing = [&](int flap) {
        const Point tip{14, -24 + flap}, mouth{15, -12 + flap};
        return angler({10, -23}, tip, {-1, 0}, [&](Sketch& rod) {
            rod.Stick(tip + Point{0, 2}, mouth, ramp::white)
                .Typed(mouth + Point{-5, 8 + 2 * flap}, "A........P\n..........\n..P....A..", WET);
            // Outlined in a sketch of its own, so that the line and the rod get no outline.
            rod.picture.Draw(Sketch().Typed(mouth - Point{2, 0}, FISH[flap]).Outline());
        });
    };
    const Picture shown = Sketch().Typed({8, -14}, FISH[0]).Outline().Hand({10, -14});
    return {waiting({10, -14}, {17, -15}, 0),
            waiting({10, -14}, {17, -14}, 1),
            waiting({13, -16}, {17, -7}, 2),
            landing(0),
            landing(1),
            Seated(s, F, Ahead, {10, -17}) + Frame{s.Prop("Turizao", shown, F)}};
}

// From 0 the boat lies moored, from 10 it has two frames for each direction. From 20 the same with the dragon boat.
Frames Boating(Studio& s) {
    Frames frames;
    for (int dragon = 0; dragon < 2; ++dragon)
        for (int direction = 0; direction < 4; ++direction) {
            const Facing f = DIRECTIONS[direction];
            const MountPicture boat = DrawBoat(f, dragon);
            for (int rock = 0; rock < 2; ++rock) {
                Sketch wake;
                const Point stern{IsFront(f) ? -8 : 8, IsFront(f) ? -2 : 6};
                // Two rings mirrored about {0, 2} are in opposite moments, 0 and 2, and change
                // places as the boat rocks.
                Ripple(Ripple(wake, stern, 6, rock * 2), Point{0, 4} - stern, 6, 2 - rock * 2);
                // The order of the pieces is their depth: ripples, the boat's part behind, rider,
                // the part before, paddle. All but the ripples sink by a pixel on the second rock.
                const auto afloat = [&](const Frame& rider, const Frame& paddle) {
                    const Piece ripples = s.Prop("Hunaasobi", wake, f);
                    const Piece behind = s.Prop("Hunaasobi", boat.behind), before = s.Prop("Hunaasobi", boat.before);
                    return Frame{ripples} + Moved(Frame{behind} + Moved(rider, boat.seat) + Frame{before} +
                                                      Moved(paddle, boat.seat),
                                                  {0, rock});
                };
                const Wearing aboard{.shadow = false, .luggage = false};
                // The moored boat is seen from one side only and has no paddle; it fills 0 and 1,
                // or 20 and 21 for the dragon boat.
                if (f == Facing::Right) PutAt(frames, 20 * dragon + rock, {afloat(s.Person(boat.rider, aboard), {})});

                // The grip on the paddle is the rider's hand carried down by the seated shift.
                // From the front the blade goes from -7 to -12 as rock goes from 0 to 1, from
                // behind the other way.
                const Point hand{-6 - rock, -8 - rock}, grip = hand + ON_THE_FLOOR,
                                                        blade = Point{IsFront(f) == rock ? -12 : -7, 4};
                const auto paddle = [&](Ramp ramp) -> Picture {
                    return Sketch()
                        .Stick(blade + Point{0, -1}, blade + Point{0, 1}, ramp, 1.1f)
                        .Outline()
                        .Rod(grip, blade - Point{0, 2}, ramp)
                        .Hand(grip);
                };
                // The dragon boat in the last direction on its second rock has number 20 + 10 + 2
                // * 3 + 1 = 37.
                PutAt(frames, 20 * dragon + 10 + 2 * direction + rock,
                      {afloat(s.Person({f, Legs::Sitting, ON_THE_FLOOR, {hand.x, hand.y}, Behind}, aboard),
                              {s.ByGender(200, paddle(ramp::straw), paddle(ramp::red), f)})});
            }
        }
    return frames;
}

// 0 is ready, 1 draws, 2 has let go.
Frames Archery(Studio& s) {
    const auto archer = [&](Point grip, Limb far, std::optional<Point> nock) {
        // A drawn bow bends: its ends come 2 towards the archer and its belly goes 2 away from
        // him.
        const int bent = nock ? 2 : 0;
        const Point top = grip + Point{2 + bent, -10 + bent / 2}, bottom = grip + Point{1 + bent, 8};
        const Point middle = nock.value_or(grip + Point{2, 0});
        Sketch bow;
        bow.Stick(top, middle, ramp::white).Stick(middle, bottom, ramp::white);
        bow.Rod(top - Point{1, 0}, grip + Point{-5 - bent, -1}, bottom - Point{1, 0}, ramp::red).Hand(grip);
        // The arrow is there only while the string is drawn, so it is gone in the frame after the
        // shot.
        if (nock) bow.Rod(*nock, grip - Point{6, 3}, ramp::yellow).Typed(grip - Point{8, 4}, "Mm\nnn");
        // The bow lies beneath the archer, so his shadow has to be put first by itself and left
        // out of his figure; otherwise it would fall over the bow.
        return Frame{s.Shadow(), s.Prop("Koyumiya", bow)} +
               s.Person({Facing::Left, Legs::FarAhead, {}, {grip.x + 2, grip.y}, far},
                        {.shadow = false, .luggage = false});
    };
    return {archer({-11, -9}, Hang, {}), archer({-13, -13}, {7, -13}, Point{-5, -10}),
            archer({-13, -13}, {10, -13}, {})};
}

// Thinks, lifts a stone, sets it. He plays black from 0, she white from 5.
Frames Go(Studio& s) {
    constexpr Facing F = Facing::Right;
    Frames frames;
    for (int woman = 0; woman < 2; ++woman) {
        const auto stones = [&](std::optional<Point> in_hand) {
            Sketch sketch;
            const Dyes stone{.a = woman ? ramp::white : ramp::soot};
            sketch.Typed({-9, -2}, "wAaAw\nWWwwv\n.wvv.", stone);
            if (in_hand) sketch.Typed(*in_hand, "Aa", stone);
            return Frame{s.Prop(woman ? "Igo01" : "Igo00", sketch.Outline())};
        };
        PutAt(frames, 5 * woman,
              {Seated(s, F, Touch, Behind, {0, 1}) + stones({}), Seated(s, F, Ahead, {9, -15}) + stones(Point{9, -14}),
               Seated(s, F, Ahead, {10, -7}, {1, 0}) + stones(Point{10, -3})});
    }
    return frames;
}

// At rest, and two beats. He plays the flute from 0, she the koto from 5.
Frames Music(Studio& s) {
    constexpr Facing F = Facing::Down;
    const auto flute = [&](Point from, Point to, Point first, Point second) {
        return Frame{s.Prop("Kangen00", Sketch().Rod(from, to, ramp::red).Typed(to, "T").Hand(first).Hand(second), F)};
    };
    const auto koto = [&](Point first, Point second) {
        Sketch sketch;
        sketch
            .Typed({-7, -7}, R"(
................WWw..
............WWWWwRrw.
........WWWWPwwwwrjv.
....WWWWwPwwwwPwwvv..
.WWWwwPwwwwPwwvvv.v..
RrWwwwwwPwwvvv.......
Rrjwwwwvvvv..........
.jvvvvv..............
.v...................
)")
            .Outline();
        // The hands come after the outline and lie over the strings, in place of those the
        // instrument covers.
        return Frame{s.Prop("Kangen01", sketch.Hand(first).Hand(second), F)};
    };
    Frames frames{Seated(s, F, {1, -7}, {8, -7}) + flute({-3, -3}, {9, -5}, {1, -3}, {8, -4}),
                  Seated(s, F, {-6, -11}, {0, -11}) + flute({2, -9}, {-10, -8}, {-6, -8}, {-1, -8}),
                  Seated(s, F, {-6, -11}, {0, -11}, {1, 1}) + flute({3, -8}, {-9, -10}, {-6, -9}, {-1, -8})};
    PutAt(frames, 5,
          {Seated(s, F, {1, -7}, {8, -7}) + koto({1, -4}, {8, -5}),
           Seated(s, F, {-3, -6}, {8, -7}, {-1, 1}) + koto({-3, -3}, {8, -6}),
           Seated(s, F, {1, -7}, {10, -12}, {1, 0}) + koto({1, -4}, {10, -9})});
    return frames;
}

// Takes aim, draws back, is at the top, hits, follows through.
Frames MalletBall(Studio& s) {
    const struct {
        Point hand, tip, nod;
    } swings[] = {{{2, -6}, {6, 3}, {1, 1}},
                  {{-4, -7}, {-13, -2}, {1, 1}},
                  {{-8, -13}, {-13, -23}, {0, 1}},
                  {{3, -6}, {9, 2}, {1, 1}},
                  {{8, -13}, {14, -23}, {}}};
    Frames frames;
    for (const auto& [hand, tip, nod] : swings) {
        Sketch mallet;
        mallet.Rod(hand, tip, ramp::yellow)
            .Below(Sketch().Typed(tip - Point{2, 1}, "TRRRt\ntrrjf").Outline())
            .Hand(hand);
        // The fourth frame is the blow: three are already stored when it is drawn. Only it has the
        // white sweep.
        if (frames.size() == 3) mallet.Curve({-12, -3}, {-7, 4}, {4, 4}, White);
        // The hands follow the grip only within limits: with the grip at {8, -13} the near one
        // stops at {4, -10}, and at {-8, -13} the far one stays at {-1, -8}.
        frames.push_back(s.Person({Facing::Right,
                                   Legs::FarAhead,
                                   {},
                                   {std::min(hand.x, 4), std::max(hand.y, hand.x > 0 ? -10 : -20)},
                                   {std::max(hand.x, -1), hand.x < 0 ? -8 : hand.y},
                                   nod},
                                  UNLADEN) +
                         Frame{s.Prop("Gicchouba", mallet)});
    }
    return frames;
}

// The water line is at the origin.
Frame Bather(Studio& s, Facing f, int moment, bool shoulders) {
    // The head is 2 lower without shoulders, and bobs down by one in the middle moment.
    const Point head{0, (shoulders ? 9 : 11) + (moment == 1)};
    Sketch water;
    if (shoulders) water.Typed({-6, -3}, "..SSSSzzsss..\n.SSSSSSSssss.\nSSSSSSSSSsssz\n.aAaaAAaaAaa.", WET);
    const auto towel = [](Ramp ramp) -> Picture {
        return Sketch().Typed({-3, -24}, ".AAAAa.\nAAPAPa1\n.11111.", {.a = ramp}).Outline();
    };
    Piece face = s.Head(f, head)[0];
    Rect dry = face.Area();
    // Keeps the rows from the top of the head down to 0, the water line: a top at -14 gives a
    // height of 15.
    dry.h = 1 - dry.y;  // long hair is under water
    // The face covers the water and the towel covers the face. The towel is moved by the same
    // offset, so it bobs along with the head.
    return {s.Prop("Onsen", Ripple(water, {}, 8, moment), f), face.Part(dry),
            s.ByGender(202, towel(ramp::white), towel(ramp::pink), f).Moved(head)};
}

// 0 waits, 1 recites, 2 rejoices, 3 and 4 weep; from 10 the poet walks.
void PaintPoets(Studio& s) {
    Costumes poets;
    const auto join = [&](int number, bool woman, Ramp robe, Ramp below) {
        poets.Join(s.package.Numbered(number, "Poem"), {.dyes = {.a = robe,
                                                                 .b = below,
                                                                 .c = woman ? ramp::yellow : ramp::white,
                                                                 .d = ramp::soot,
                                                                 .pattern = Pattern::Dots},
                                                        .top = &top::court_robe,
                                                        .lower = woman ? &lower::train : &lower::hakama,
                                                        .hat = woman ? &hat::blossoms : &hat::tall_cap,
                                                        .tool = &tool::brush,
                                                        .other = &tool::poem_strip});
    };
    // 330 and 334 share one dress, as do 332 and 336; 331 and 333 have colours of their own.
    for (int number : {330, 334}) join(number, false, ramp::blue, ramp::white);
    for (int number : {332, 336}) join(number, true, ramp::pink, ramp::jade);
    join(331, false, ramp::red, ramp::grape);
    join(333, true, ramp::purple, ramp::red);

    // Keeps the address of poets, which therefore has to outlive each drawing below.
    const Wearing dress{true, false, true, &poets, true};
    for (const auto& [name, f] : {std::pair{"Poem", Facing::Right}, {"PoemU", Facing::Down}}) {
        Frames frames{s.Person(PostureOf({.facing = f}), dress),
                      s.Person({f, Legs::Standing, {}, {2, -9}, {9, -12}, {}, Tools::Lifted}, dress),
                      s.Person({f, Legs::NearPassing, {0, -1}, Raise, Raise, {}, Tools::Lifted}, dress)};
        for (int sob = 0; sob < 2; ++sob)
            frames.push_back(s.Person({f, Legs::Sitting, ON_THE_FLOOR, Touch, Hang, {sob, 1}}, dress));
        // Frames 5 to 9 stay empty, so the four steps are 10 to 13.
        for (int step = 0; step < 4; ++step)
            PutAt(frames, 10 + step, {s.Person(PostureOf({Pose::Walk, step, f}), dress)});
        s.package.Set(name, frames);
    }
}

}  // namespace

void PaintPastimes(Studio& s) {
    s.package.Set("Fishing", Fishing(s));
    s.package.Set("Hunaasobi", Boating(s));
    s.package.Set("Koyumiya", Archery(s));
    s.package.Set("Igo", Go(s));
    s.package.Set("Kangen", Music(s));
    s.package.Set("Gicchouba", MalletBall(s));
    s.package.Set("Head", {Bather(s, Facing::Down, 0, false), Bather(s, Facing::Right, 0, false)});
    // Each direction has five numbers and uses three: direction 2 at moment 1 is 5 * 2 + 1 = 11.
    Frames soaking;
    for (int direction = 0; direction < 4; ++direction)
        for (int moment = 0; moment < 3; ++moment)
            PutAt(soaking, 5 * direction + moment, {Bather(s, DIRECTIONS[direction], moment, true)});
    s.package.Set("Onsen", soaking);
    PaintPoets(s);
}

}  // namespace art::content
