// The quiet pastimes: animals, water, and being looked after.
#include "game/people/stays/scripts.h"
#include "game/town/behaviours/hunaasobi.h"
#include "game/town/behaviours/onsen.h"
#include "game/town/effects/my_effect.h"
#include "library/app/application.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"

namespace game::stays {

using framework::ChipObject;
using library::Dir;
using library::Graph;
using library::IApplication;
using library::Point;
using library::ToInt;

namespace {

// The visitor and the boat are one picture.
class Boat {
public:
    explicit Boat(Stay& stay) : s_(stay) {}

    void Moor(int32_t frames) {
        if (s_.For(frames)) Show(Dir::RIGHT, 0);
    }
    // Each direction has two frames, and the wave picks one of them.
    void Drift(int32_t frames, int32_t dir) {
        if (s_.For(frames)) Show(dir, UNDER_WAY + 2 * dir);
    }
    // The boat goes at the usual walking speed divided by 2.5, so a length of 40 takes 100 /
    // DEFAULT_MOVE_SPEED frames. The number of frames depends on the pond's points, and with it
    // the length of the whole ride.
    void Sail(const Point& from, const Point& to, int32_t dir) {
        const int32_t frames =
            ToInt(static_cast<float>(ToInt((to - from).Length())) / (Human::DEFAULT_MOVE_SPEED / 2.5f));
        if (!s_.For(frames)) return;
        Show(dir, UNDER_WAY + 2 * dir);
        // Frames in a step count from 0, so dividing by frames - 1 brings the boat to its goal on
        // the last one and the next leg starts without a jump.
        const auto along = [&](int32_t a, int32_t b) { return Graph::Easing(a, b, frames - 1, s_.FrameInStep(), 0); };
        s_.human.Position = Point(along(from.X, to.X), along(from.Y, to.Y));
    }

private:
    // For direction 3 the highest plain frame is 10 + 6 + 1 = 17, which stays below the 20 that is
    // added once the visit has turned out special.
    static constexpr int32_t UNDER_WAY = 10, DELIGHTED = 20;  // added to a frame

    // The wave follows the application's clock and not the stay's steps, so it rocks evenly across
    // the joins between them.
    void Show(int32_t dir, int32_t frame) {
        const int32_t wave = IApplication::TotalFrames() / 10 % 2;
        s_.human.dir_ = dir;
        s_.Pose(Body::HUNAASOBI, frame + wave + (s_.human.stayPaySpecial_ ? DELIGHTED : 0));
    }

    Stay& s_;
};

}  // namespace

// The script runs from the top on every tick, and only the step that holds the current frame acts.
// The steps before the last add up to 20 + 60 + 12 + 10 + 12 + 8 = 122 frames.
End Fishing(Stay& s) {
    constexpr int32_t ROD = 0;
    enum : int32_t { WAITS, BOBS, HAS_A_BITE, PULLS, LANDS_IT, SHOWS_IT };
    s.PlayEach(10, Body::SIT_D, {0, 1});
    if (s.Now()) s.Object(ROD).Show = false, s.Charge();
    // Slow bobbing, changed every 10 frames, gives way to a change every 2 frames when something
    // nibbles.
    s.Alternate(60, 10, Body::FISHING, WAITS, BOBS);
    s.Alternate(12, 2, Body::FISHING, HAS_A_BITE, BOBS);
    s.Play(10, Body::FISHING, HAS_A_BITE);
    if (s.Now()) s.Face(JOYFUL), s.Satisfy();
    s.Alternate(12, 2, Body::FISHING, PULLS, LANDS_IT);
    s.PlayEach(4, Body::FISHING, {PULLS, LANDS_IT});
    if (s.Now()) s.Face(FaceFlag::SmileEye);
    if (s.From(20)) s.Pose(Body::FISHING, SHOWS_IT);
    return End::BySteps;
}

// The pose set first is the one that shows wherever no later step replaces it. Nothing is paid
// here, so charge and satisfaction are left to PayByModel.
End RanchFence(Stay& s) {
    const int32_t sit = s.human.targetNodeId_ == 0 ? Body::SIT_U : Body::SIT_L;
    s.Pose(sit);
    s.Wait(10);
    s.Alternate(80, 10, sit, 1, 2);
    if (s.From(20)) s.Face(FaceFlag::SmileEye);
    return End::BySteps;
}

// Each of the two places has its animal.
End PettingYard(Stay& s) {
    const int32_t node = s.human.targetNodeId_;
    // The node is also the index of the animal, so any other place has to be turned away before
    // Object is called.
    if (node != 0 && node != 1) return End::ByLength;
    const int32_t sit = node == 0 ? Body::SIT_L : Body::SIT_U, hand = node == 0 ? Body::HAND_L : Body::HAND_U;
    ChipObject& animal = s.Object(node);
    s.Pose(sit);
    // Four beats of 10 frames: on the odd ones, frames 10 to 19 and 30 to 39 of the step, the hand
    // is out and the animal shows its next frame.
    if (s.For(40)) {
        const int32_t is_stroked = s.Beat(10) % 2;
        animal.Frame = animal.InitialFrame() + is_stroked;
        if (is_stroked) s.Pose(hand);
    }
    // The last beat was a stroke, and an object keeps its frame until somebody sets it.
    if (s.Now()) animal.Frame = animal.InitialFrame();
    s.PlayEach(10, sit, {0, 1, 2, 1, 2, 0});
    return End::BySteps;
}

// Ends by length and not by steps: Run puts a quiet visitor to sleep until the next change of a
// step, but the boat moves on every frame within one.
End BoatRide(Stay& s) {
    Hunaasobi& pond = s.Behaviour<Hunaasobi>();
    const auto [mooring, bend, far_end] = pond.GetShipPoints();
    Boat boat(s);
    s.Pose(Body::STAND_D);
    s.Wait(10);
    // The pond's own boat is hidden while the visitor's picture contains one, and shown again when
    // they land.
    if (s.Now()) {
        s.Charge();
        s.human.Position = mooring;
        pond.showShip_ = false;
    }
    boat.Moor(20);
    boat.Sail(mooring, bend, Dir::RIGHT);
    boat.Sail(bend, far_end, Dir::UP);
    boat.Drift(5, Dir::UP);
    boat.Drift(5, Dir::DOWN);
    if (s.Now()) s.Satisfy();
    // The way back runs through the same points in reverse, so the boat is at its mooring when the
    // pond shows it again.
    boat.Sail(far_end, bend, Dir::DOWN);
    boat.Sail(bend, mooring, Dir::LEFT);
    boat.Drift(5, Dir::RIGHT);
    boat.Moor(10);
    if (s.Now()) {
        pond.showShip_ = true;
        Point landing;
        // The ride has left the visitor on the water, so the place at the building has to be asked
        // for anew.
        s.building.GetUsagePosition(0, 0, landing, s.human.dir_);
        s.human.Position = landing;
    }
    s.Wait(10);
    return End::ByLength;
}

End MakeUp(Stay& s) {
    enum : int32_t { ARTIST, MIRROR };                                 // objects
    // Work alternates between a first frame and the one after it: 3 and 4 for powder, 5 and 6 for
    // paint, 7 and 8 for the comb.
    enum : int32_t { READY = 2, POWDERS, PAINTS = 5, COMBS = 7 };      // the artist's frames, two for each
    enum : int32_t { FACE_PAINTED = 11, FACE_COMBED, FACE_FINISHED };  // in the mirror
    const auto work = [&](int32_t frames, int32_t each, int32_t first) {
        if (s.For(frames)) s.Object(ARTIST).Frame = first + s.Beat(each) % 2;
    };
    s.Pose(Body::SIT_R);
    s.Wait(10);
    s.Animate(10, ARTIST, {READY});
    work(12, 2, POWDERS);
    // The powdering is split in two only so that the mirror can appear 12 frames into it.
    if (s.Now()) s.Object(MIRROR).Show = true;
    work(8, 2, POWDERS);
    if (s.Now()) s.Satisfy();
    s.Animate(10, ARTIST, {READY});
    work(16, 4, PAINTS);
    if (s.Now()) s.Object(MIRROR).Frame = FACE_PAINTED;
    s.Animate(10, ARTIST, {READY});
    work(24, 4, COMBS);
    if (s.Now()) s.Object(MIRROR).Frame = FACE_COMBED;
    s.Animate(2, ARTIST, {READY});
    if (s.Now()) MyEffect::AddMakeup(ToInt(s.human.Position.X), ToInt(s.human.Position.Y), 12);
    s.Wait(20);
    // The charge comes late, after 122 of the 142 frames, while the satisfaction came at 40.
    if (s.Now()) s.Charge(), s.Object(MIRROR).Frame = FACE_FINISHED;
    s.Wait(20);
    return End::BySteps;
}

End BathHouse(Stay& s) {
    enum : int32_t { FIRE, STOKER, STEAM };                    // objects
    enum : int32_t { LIFTS_LOG = 11, FEEDS, INHALES, BLOWS };  // the stoker's frames
    s.KeepUnmirrored();
    // Mirroring is switched off because the head has a frame of its own for a turned building.
    s.Pose(Body::HEAD, s.building.IsTurned() ? 1 : 0);
    // No step comes before this, so it happens once, at the very start. Under no condition it
    // would add up on every tick.
    if (s.Now()) s.MoveBy(s.Mirror(15), 4);  // into the tub
    s.Wait(10);
    // Five frames of 10 each, after a wait of 10: the fire and the steam appear at frame 60.
    s.Animate(10, STOKER, {LIFTS_LOG, FEEDS, LIFTS_LOG, FEEDS, INHALES});
    if (s.Now()) s.Object(FIRE).Show = s.Object(STEAM).Show = true;
    s.Animate(6, STOKER, {BLOWS, INHALES});
    if (s.Now()) s.Satisfy();
    s.Animate(6, STOKER, {BLOWS, INHALES, BLOWS, INHALES});
    s.Animate(20, STOKER, {BLOWS, INHALES});
    if (s.Now()) s.human.Position = s.building.GetCenter();
    // HasRunOut adds 20 frames for a traveller after the script's own steps, and the script is
    // still run during them.
    if (s.IsOver()) s.PoseAsFacing(Body::STAND_U);  // a traveller lingers, but not as a head on the floor
    return End::BySteps;
}

// The script pays nothing itself; PayByModel does so at the percents that the model gives.
End HotSpring(Stay& s) {
    s.KeepUnmirrored();
    s.Pose(Body::ONSEN, GetBathingFrame(s.human.dir_));
    if (s.Now()) s.Face(FaceFlag::LineEye);
    s.Wait(160);
    return End::ByLength;
}

}  // namespace game::stays
