// In the fields, on the building site, and with the harvest on the way to the store.
#include <cmath>

#include "content/pictures/body/studio.h"

namespace art::content {

namespace {

constexpr Part RICE_BALE = AllRound({-10, -28, R"(
...YYjYYYYjYYyjyy....
..kYYrYYYYrYYyryyyk..
.kYYyRYyYyRyYyRyykYk.
.kYyyryyyyryyyrykYyyk
.kyYyryYyyrykyrykyvyk
.kyyyjykyyjyyyjykyyyk
..kykjkykkjkykjkkkyk.
...kkjkkkkjkkkjkkkk..
)"});
// Both loads end on the same row, as -30 plus 10 rows and -28 plus 8 come to the same, so either
// rests equally on the head. Their odd widths, 17 and 21, put the middle column at 0.
constexpr Part TREASURE = AllRound({-8, -30, R"(
.....T...P..T....
...TTTtRTTtLTt...
..TTtTTtTtTTttf..
.TTRRRRRRRRrrrtf.
.TRRrrrrrrrrrrjf.
.TTTTTttPTtttttf.
.TRrrrrTTtrrrjjf.
.TRrrrrT#trrrjjf.
.TRrrrrrfrrrrjjf.
.TTtttttttttttff.
)"});

// The load is drawn as a layer of its own, by a look that has nothing else, and goes over the
// finished person as a separate piece. PlaceIn moves it along with the posture. The hands go up
// whatever the moment says.
Frame Carrying(Studio& s, Moment moment, const Part& load, std::string_view image) {
    moment.hands = Hands::Up;
    const Posture posture = PostureOf(moment);
    const Piece on_head = s.Prop(image, DrawLayer({.load = &load}, Layer::Load, posture).Trimmed());
    return s.Person(posture, UNLADEN) + Frame{on_head.Moved(PlaceIn(posture, {}))};
}

Frames Hauling(Studio& s, Facing f, const Part& load, std::string_view image) {
    Frames frames;
    // The walk begins with step 3, so frame 0 is not step 0.
    for (int step : {3, 0, 1, 2}) frames.push_back(Carrying(s, {Pose::Walk, step, f}, load, image));
    return frames;
}

// 0 upright with the seedlings, 1 bent with one of them, 2 it is in the mud.
Frames Planting(Studio& s, Facing f) {
    constexpr std::string_view SEEDLING = "L.L\n.l.\n.i.", BUNDLE = "L.L.L\nLLlLl\n.lLl.\n.Yyk.\n.ili.";
    // Hand and bundle are given for an upright body. The things get the lean added here, while
    // Person receives the bare points with the lean beside them. In the last frame the hand (3,
    // -2) and the lean (2, 2) make the grip (5, 0).
    const auto plant = [&](Point lean, Point hand, Point nod, bool splash) {
        Sketch things;
        const Point bundle = Point{9, -9} + lean, grip = hand + lean;
        things.Typed(bundle - Point{2, 5}, BUNDLE).Outline().Hand(bundle);
        // An upright planter holds the bundle alone; the single seedling appears once he bends. It
        // sits a pixel higher in the splash, which is drawn after it and so lies over it.
        if (lean.y > 0) things.Typed(grip + Point{0, splash ? -3 : -2}, SEEDLING).Hand(grip);
        if (splash) things.Typed(grip + Point{-3, 1}, "P.....P\n.AA.AA.\n..AAA..", {.a = ramp::water});
        return s.Person({f, Legs::FarAhead, lean, {hand.x, hand.y}, {9, -9}, nod}, UNLADEN) +
               Frame{s.Prop("Worker", things, f)};
    };
    return {plant({}, {-1, -7}, {}, false), plant({1, 1}, {2, -7}, {1, 0}, false),
            plant({2, 2}, {3, -2}, {1, 1}, true)};
}

// A moment of a blow with a long tool.
struct Blow {
    // The hand is measured before the lean is added, but the tip is where it ends up on the
    // picture. Changing the lean of a blow therefore moves the grip and turns the tool.
    Point lean, hand, tip;
    bool strikes = false;
};
enum class Implement : uint8_t { Hoe, Mallet };

Frames Striking(Studio& s, Facing f, Implement implement, std::initializer_list<Blow> blows) {
    Frames frames;
    for (const Blow& blow : blows) {
        const Point grip = blow.hand + blow.lean, way = blow.tip - grip;
        // Turns the handle by a quarter and goes that far from the tip. With the grip at (5, -6)
        // and the tip at (16, -2), the way is (11, 4) and the blade runs to (15, 2). Grip and tip
        // must differ, or the length to divide by is zero.
        const auto across = [&](float far) {  // from the tip, the way that the blow goes
            const float scale = far / float(std::hypot(way.x, way.y));
            return blow.tip + Point{int(std::lround(float(-way.y) * scale)), int(std::lround(float(way.x) * scale))};
        };
        Sketch head, tool;
        // The head of the mallet stands across its handle: upright when the handle lies more
        // sideways than up, lying when the tool is raised. The offsets put its middle on the tip.
        const bool upright = std::abs(way.x) > std::abs(way.y);
        if (implement == Implement::Hoe) {
            head.Stick(blow.tip, across(4), ramp::iron, 1.1f);
        } else {
            head.Typed(blow.tip - (upright ? Point{1, 3} : Point{3, 1}),
                       upright ? "YYyk\nvvvv\nYYyk\nYyyk\nYyyk\nvvvv\nYyyk" : "YvYYYvy\nYvYyyvy\nyvyyyvk\nkvkkkvk");
        }
        tool.Rod(grip, blow.tip, ramp::wood).Below(head.Outline()).Hand(grip);
        if (blow.strikes && implement == Implement::Hoe)
            tool.Typed(blow.tip + Point{-5, -3}, "w........W\n.......w..\n.W........\n........vw");
        if (blow.strikes && implement == Implement::Mallet)
            tool.Typed(blow.tip + Point{-5, 1}, "T.........T\n.P.......P.\n...........\nTP.......PT");
        // A hand behind -4 has swung back, and the far arm just points ahead. Otherwise the far
        // hand grips the handle too, 2 further on and 1 higher: (6, -8) for a near hand at (4,
        // -7).
        const bool over_shoulder = blow.hand.x < -4;
        const Limb far = over_shoulder ? Limb(Ahead) : Limb(blow.hand.x + 2, blow.hand.y - 1);
        frames.push_back(
            s.Person({f, Legs::FarAhead, blow.lean, {blow.hand.x, blow.hand.y}, far, {blow.lean.x, 0}}, UNLADEN) +
            Frame{s.Prop("Worker", tool, f)});
    }
    return frames;
}

}  // namespace

void PaintWork(Studio& s) {
    s.SetFour("CarryStand", [&](Facing f) { return Frames{Carrying(s, {.facing = f}, RICE_BALE, "Carry")}; });
    s.SetFour("CarryWalk", [&](Facing f) { return Hauling(s, f, RICE_BALE, "Carry"); });
    s.package.Set("CarryOtakara", Hauling(s, Facing::Down, TREASURE, "CarryOtakara"));

    constexpr Point HIGH{-8, -15}, LOW{4, -7};
    // The U is not a direction letter of SetFour here: that set faces Down, and the one without a
    // letter faces Right.
    for (const auto& [suffix, f] : {std::pair{"", Facing::Right}, {"U", Facing::Down}}) {
        s.package.Set(std::string("Farm") + suffix, Planting(s, f));
        s.package.Set(std::string("Plow") + suffix, Striking(s, f, Implement::Hoe,
                                                             {{{}, LOW, {15, -15}},
                                                              {{}, HIGH, {-9, -28}},
                                                              {{}, HIGH, {-14, -26}},
                                                              {{1, 1}, LOW, {16, -2}, true},
                                                              {{1, 1}, LOW, {16, -2}},
                                                              {{}, LOW, {14, -2}}}));
    }
    // After the strike the same pose comes again with the tip 2 higher and without the marks, so
    // the mallet springs back before it is lifted.
    s.package.Set("Build", Striking(s, Facing::Right, Implement::Mallet,
                                    {{{}, HIGH, {-9, -24}},
                                     {{}, HIGH, {-14, -22}},
                                     {{}, LOW, {12, -15}},
                                     {{1, 1}, LOW, {14, -5}, true},
                                     {{1, 1}, LOW, {14, -7}},
                                     {{}, LOW, {11, -15}}}));
}

}  // namespace art::content
