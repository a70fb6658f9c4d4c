// Standing, walking, talking, sitting and eating.
#include "content/pictures/body/studio.h"
#include "tools/art/people/folk.h"
#include "tools/art/people/layout.h"

namespace art::content {

namespace {

constexpr Point SEATED{0, 3};

Posture Nodding(Posture posture, Point nod) {
    posture.nod = nod;
    return posture;
}

Frames Breathing(Studio& s, Facing facing) {
    const Posture standing = PostureOf({.facing = facing});
    return {s.Person(standing), s.Person(Nodding(standing, {0, 1}))};
}

Frame Bust(Studio& s, Facing facing) {
    Frame frame = s.Person({.facing = facing}, {.shadow = false, .luggage = false});
    for (Piece& piece : frame) {
        Rect above = piece.Area();
        above.h = std::min(above.h, BUST.Bottom() - above.y);
        piece = piece.Part(above).Moved({0, -BUST.Bottom()});
    }
    return frame;
}

// 0 holds something out, 1 claps, 2 cheers.
Frames Handing(Studio& s, Facing f) {
    const Frame cheer = s.Person({f, Legs::NearPassing, {0, -1}, Raise, Raise});
    if (IsFront(f))
        return {s.Person({.facing = f, .near = {2, -8}, .far = {9, -10}}),
                s.Person({.facing = f, .near = {5, -9}, .far = {7, -9}, .nod = {0, 1}}), cheer};
    return {s.Person({.facing = f, .near = {-9, -12}, .far = {8, -12}}),
            s.Person({.facing = f, .near = {-7, -13}, .far = Behind, .nod = {0, 1}}), cheer};
}

// 0 giggles, 1 bows.
Frames Laughing(Studio& s, Facing f) {
    const int ahead = IsFront(f) ? 1 : -1;
    return {
        s.Person({.facing = f, .near = Touch}),
        s.Person({.facing = f, .lean = {ahead, 1}, .near = Ahead, .far = Behind, .nod = {ahead, IsFront(f) ? 2 : 1}})};
}

// 0 rests, 1 reaches out, 2 has the hands together. From the front 2 and 3 hold a bowl, 4 and 5 eat from it, 6 holds
// a plate and 7 eats from that, 8 holds a cup and 9 drinks.
Frames Sitting(Studio& s, Facing f) {
    const auto sit = [&](Limb near, Limb far, Point nod = {}) {
        return s.Person({f, Legs::Sitting, SEATED, near, far, nod});
    };
    if (!IsFront(f)) return {sit(Ahead, Behind), sit({-10, -13}, Behind, {-1, 0}), sit({-8, -10}, Behind, {-1, 1})};
    const auto over = [&](const Sketch& sketch) { return s.Prop("Hashi", sketch, f); };
    const auto chopsticks = [&](Point hand, Point tip) {
        return over(Sketch()
                        .Stick(hand - Point{2, 1}, tip, ramp::maroon)
                        .Stick(hand + Point{-2, 1}, tip + Point{0, 1}, ramp::wood)
                        .Hand(hand));
    };
    const Limb low{1, -7}, high{0, -10}, holding{8, -7};
    return {sit(Ahead, Behind),
            sit(Ahead, {11, -10}, {1, 0}),
            sit(low, holding) + Frame{s.Food(f, {5, -2})},
            sit(low, holding) + Frame{s.Food(f, {5, -2}), chopsticks({-1, -5}, {4, -5})},
            sit(high, holding, {0, 1}) + Frame{s.Food(f, {6, -2}), chopsticks({0, -7}, {5, -6})},
            sit(high, holding) + Frame{s.Food(f, {6, -3}), chopsticks({-2, -7}, {2, -10})},
            sit(low, holding) + Frame{s.Plate(f, {7, -1})},
            sit(high, holding) + Frame{s.Plate(f, {7, -1}), s.Food(f, {2, -7}), over(Sketch().Hand({0, -7}))},
            sit(low, holding) + Frame{s.Food(f, {4, -3}), over(Sketch().Hand({1, -4}))},
            sit(high, holding, {-1, 0}) + Frame{s.Food(f, {3, -7}), over(Sketch().Hand({1, -7}))}};
}

}  // namespace

void PaintEveryday(Studio& s) {
    s.SetFour("Stand", [&](Facing f) { return Breathing(s, f); });
    s.SetFour("Walk", [&](Facing f) {
        Frames frames;  // the strides are 1 and 3: a kick at the ball shows them
        for (int step : {3, 0, 1, 2}) frames.push_back(s.Person(PostureOf({Pose::Walk, step, f})));
        return frames;
    });
    s.SetFour("Hand", [&](Facing f) { return Handing(s, f); });
    s.SetFour("Laugh", [&](Facing f) { return Laughing(s, f); });
    s.SetFour("Sit", [&](Facing f) { return Sitting(s, f); });
    s.SetFour("Look", [&](Facing f) {
        const Posture standing = PostureOf({.facing = f});
        return Frames{s.Person(standing), s.Person(Nodding(standing, {1, 0})), s.Person(Nodding(standing, {-1, 0}))};
    });
    s.package.Set("Bustup", {Bust(s, Facing::Right), Bust(s, Facing::Right)});

    // These two are drawn at the count of the program's frames, undivided.
    for (const auto& [name, facing] : {std::pair{"TalkL", Facing::Down}, {"TalkR", Facing::Right}}) {
        Frames frames;
        for (const Frame& frame : Breathing(s, facing)) frames.insert(frames.end(), 12, frame);
        s.package.Set(name, frames);
    }

    // Counted from the corner of the head's cell; the game moves it down by 2 unless a hat was drawn.
    const Picture drop = Sketch().Typed({7, -24}, ".A.\n.A.\nPAa\nAaa\n.a.", {.a = ramp::water}).Outline();
    s.package.Set("Sweat", {{s.Prop("Sweat", drop).Moved({-HEAD_CELL.x, -HEAD_CELL.y})}});
}

}  // namespace art::content
