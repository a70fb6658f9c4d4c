// The seven mounts, the ox cart and the horse race.
#include "content/pictures/body/studio.h"
#include "tools/art/people/clothes.h"
#include "tools/art/people/folk.h"

namespace art::content {

namespace {

constexpr int MOUNT_SHADOW = 364;  // an even number: it stays when the rider is left out

// The name makes both the sets and the images: Horse gives HorseStandU and RideHorse. With flies a
// frame gets no shadow on the ground, and without reined no reins are laid over the rider.
constexpr struct Vehicle {
    Mount mount;
    const char* name;
    bool flies = false, reined = true;
} VEHICLES[] = {{Mount::Horse, "Horse"},
                {Mount::Ox, "Cow"},
                {Mount::Camel, "Camel"},
                {Mount::Eagle, "Oowasi", true},
                {Mount::Turtle, "Turtle"},
                {Mount::Cloud, "Cloud", true, false},
                {Mount::Clockwork, "Car", false, false}};

// Below something that reaches so many steps ahead and behind.
Picture LongShadow(Facing facing, int steps, int width) {
    // Two pixels across go with one up or down. With 2 steps the centres reach 4 across and 2 up
    // or down on either side, with the ox cart's 6 steps 12 and 6.
    const Point step{facing == Facing::Right || facing == Facing::Up ? 2 : -2, IsFront(facing) ? 1 : -1};
    Picture shadow(96, 64, {48, 32});
    // The discs overlap in one colour, and the alpha goes on the finished picture in MountShadow,
    // so they don't darken each other where they meet.
    for (int i = -steps; i <= steps; ++i) shadow.Disc(i * step.x, i * step.y, width, width / 2.0, Night);
    return shadow.Trimmed();
}

Piece MountShadow(Studio& s, const Picture& shape) {
    return s.package.Image(MOUNT_SHADOW, "RideShadow").Add(pack::Mirrorable({shape, SHADOW_ALPHA}));
}

// Builds a frame from the ground up: shadow, the part behind the rider, the rider, the part before
// him, the reins. Later pieces cover earlier ones, so the order must stay.
Frames Riding(Studio& s, const Vehicle& vehicle, Facing f, Gait gait) {
    const std::string image = std::string("Ride") + vehicle.name;
    Frames frames;
    for (int i = 0; i < MOUNT_FRAMES; ++i) {
        const MountPicture m = DrawMount(MountOf(vehicle.mount), i, f, gait);
        Frame frame;
        if (!vehicle.flies) frame.push_back(MountShadow(s, LongShadow(f, 2, 8)));
        frame.push_back(s.Prop(image, m.behind));
        // Person draws the rider around his own foot point, and Moved then carries his pieces to
        // the seat together. He brings no shadow, since a mount on the ground has one already.
        frame = frame + Moved(s.Person(m.rider, {.shadow = false}), m.seat) + Frame{s.Prop(image, m.before)};
        if (vehicle.reined) frame.push_back(s.Prop(image + "Body", m.reins));
        frames.push_back(frame);
    }
    return frames;
}

// The four stables: the game puts one of the horses and one of the riders' coats in the place of the first.
class Race {
public:
    explicit Race(Studio& s) : s_(s) {
        for (int i = 0; i < 4; ++i) {
            // The sheets are joined in the order of STABLES, and HorseAt hands over its pictures
            // in that order too, so a horse and the coat of its rider share an index.
            horses_.Join(s.package.Image(310 + i));
            jockeys_.Join(s.package.Image(314 + i),
                          {.dyes = {.a = STABLES[i].cloth, .b = ramp::white, .d = STABLES[i].trim},
                           .top = &top::court_robe,
                           .lower = &lower::hakama});
        }
    }

    // The thing in hand is given as if the rider sat upright. It is moved by the lean first and
    // then with him to the seat, so it stays in his hand. The head nods by half the lean: 1 for a
    // lean of 2, none for 1.
    Frame Rider(Pace pace, int frame, Point lean, Limb near, Limb far, const Frame& in_hand = {}) {
        const Horse& horse = HorseAt(pace, frame);
        const Posture posture{Facing::Right, Legs::Astride, lean, near, far, {lean.x / 2, 0}};
        Picture shadow(40, 8, {20, 4});
        shadow.Disc(0, 0, 14, 2.6, Night);
        return Frame{MountShadow(s_, shadow.Trimmed()), horse.piece} +
               Moved(s_.Person(posture, {false, false, true, &jockeys_}) + Moved(in_hand, lean), horse.seat);
    }

private:
    static constexpr Tack STABLES[] = {{ramp::white, ramp::grey, ramp::blue, ramp::yellow, ramp::pink},
                                       {ramp::wood, ramp::soot, ramp::red, ramp::white, ramp::straw},
                                       {ramp::soot.Paler(), ramp::white, ramp::yellow, ramp::red, ramp::grey},
                                       {ramp::orange, ramp::white, ramp::jade, ramp::white, ramp::wood}};
    struct Horse {
        Piece piece;
        Point seat;
    };

    // Draws a horse once for each pace and frame, in the tack of every stable. The gallop serves
    // the frames from 20, 30 and 40 alike. The reference stays good when more are drawn, as a map
    // doesn't move its entries.
    const Horse& HorseAt(Pace pace, int frame) {
        const auto [found, is_new] = drawn_.try_emplace({pace, frame});
        if (!is_new) return found->second;
        std::vector<pack::Bitmap> all;
        for (const Tack& tack : STABLES) {
            const MountPicture m = DrawRaceHorse(tack, pace, frame);
            all.push_back(m.behind);
            // One seat is kept for all the stables, the last one drawn, so tack must not shift it.
            found->second.seat = m.seat;
        }
        found->second.piece = horses_.Add(all);
        return found->second;
    }

    Studio& s_;
    pack::Family horses_;
    Costumes jockeys_;
    std::map<std::pair<Pace, int>, Horse> drawn_;
};

// 0 and 1 wait, 2 is ready, from 10 it walks, from 20 gallops, from 30 with the whip, from 40 as the winner.
void PaintRace(Studio& s) {
    Race race(s);
    const Limb rein{3, -8}, far_rein{7, -9};
    const Piece fan = s.Prop(
        "Fan", Sketch()
                   .Typed({-13, -27}, "..TTTTt..\n.TTTRRttf\nTTTRRrrtf\n.TTtrrtf.\n..Ttttf..\n...ttf...\n....v....")
                   .Outline());
    Frames frames{race.Rider(Pace::Stand, 0, {}, rein, far_rein), race.Rider(Pace::Stand, 1, {}, rein, far_rein),
                  race.Rider(Pace::Stand, 0, {2, 1}, rein, far_rein)};
    for (int i = 0; i < 2; ++i) PutAt(frames, 10 + i, {race.Rider(Pace::Walk, i, {}, rein, far_rein)});
    for (int i = 0; i < 3; ++i) {
        // Measured from the upright rider, with negative y upwards. The tip starts above the hand,
        // swings behind it and ends below: 9 pixels higher at first, 5 lower at last.
        constexpr Point HAND[] = {{-8, -16}, {-9, -12}, {-8, -7}}, TIP[] = {{-9, -25}, {-17, -16}, {-15, -2}};
        const Piece whip = s.Prop("Worker", Sketch().Rod(HAND[i], TIP[i], ramp::yellow).Hand(HAND[i]));
        PutAt(frames, 20 + i, {race.Rider(Pace::Gallop, i, {1, i == 1}, rein, far_rein)});
        // HAND places both the arm and the whip, so the two can't come apart.
        PutAt(frames, 30 + i, {race.Rider(Pace::Gallop, i, {2, 1}, {HAND[i].x, HAND[i].y}, far_rein, {whip})});
        PutAt(frames, 40 + i, {race.Rider(Pace::Gallop, i, {}, Raise, far_rein, {fan.Moved({i == 1, 1})})});
    }
    s.package.Set("Keiba", frames);
}

}  // namespace

void PaintRiding(Studio& s) {
    // Makes eight sets for each mount, two gaits in four directions.
    for (const Vehicle& vehicle : VEHICLES)
        for (const auto& [name, gait] : {std::pair{"Stand", Gait::Stand}, {"Walk", Gait::Walk}})
            s.SetFour(std::string(vehicle.name) + name,
                      [&, gait = gait](Facing f) { return Riding(s, vehicle, f, gait); });

    Picture below_wings(32, 16, {16, 8});  // the game makes it as faint as the height asks
    // Unlike the shadows of MountShadow this one is stored without alpha, and in a set of its own,
    // as the flying frames have none.
    below_wings.Disc(0, 0, 10.5, 4.5, Night);
    s.package.Set("OowashiShadow", {{s.Prop("RideOowasi", below_wings.Trimmed())}});
    // One set holds all four directions here, a frame for each in the order of DIRECTIONS.
    Frames falling;
    for (Facing f : DIRECTIONS)
        falling.push_back(s.Person({f, Legs::NearPassing, {0, -1}, Raise, Raise}, {.shadow = false}));
    s.package.Set("OowasiDrop", falling);

    s.SetFour("Gissha", [&](Facing f) {
        Frames frames;
        for (int i = 0; i < MOUNT_FRAMES; ++i)
            frames.push_back({MountShadow(s, LongShadow(f, 6, 12)), s.Prop("Gissha", DrawOxCart(i, f))});
        return frames;
    });
    PaintRace(s);
}

}  // namespace art::content
