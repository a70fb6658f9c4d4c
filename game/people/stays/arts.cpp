// Worship, the arts, and the audiences of the two stages.
#include "game/data/character.h"
#include "game/people/stays/scripts.h"
#include "game/town/behaviours/kagura.h"
#include "game/town/behaviours/sangaku.h"

namespace game::stays {

using framework::ChipObject;
using library::At;
using library::Point;

namespace {

// Coins into the box, and a moment of silence. It takes 35 frames.
void MakeOffering(Stay& s) {
    s.Pose(Body::STAND_U);
    s.Wait(10);
    // A script is gone through from its top in every tick. Wait and Play move its timeline on, and
    // Now picks the one tick in which a single event falls due, here after 10 frames.
    if (s.Now()) s.Charge();
    s.Play(10, Body::HAND_U);
    s.Wait(15);
}

void ScatterFeed(ChipObject& feed, int32_t lastFrame) {
    constexpr int32_t NOTHING = 0;
    feed.Show = true;
    feed.Frame = 1;
    // The loop goes one past lastFrame to end on the empty picture. For 9 it queues pictures 2 to
    // 9 and then 0, with nine waits of 2, or 18 in all, which fits into the 20 frames of the
    // hand's movement that follows.
    for (int32_t frame = 2; frame <= lastFrame + 1; ++frame) {
        feed.AddTask(ChipObject::Task::Wait(2));
        feed.AddTask(ChipObject::Task::SetFrame(frame <= lastFrame ? frame : NOTHING));
    }
}

End FeedDoves(Stay& s) {
    enum : int32_t { DOVES, FEED };  // objects
    constexpr int32_t DOVES_FLY_OFF = 9;
    s.Pose(Body::STAND_R);
    s.Wait(20);
    if (s.Now()) ScatterFeed(s.Object(FEED), 9);
    s.Play(20, Body::HAND_R);
    s.Wait(5);
    if (s.Now()) s.Object(DOVES).Show = true;
    s.Wait(10);
    if (s.Now()) s.Satisfy(Fukidashi::KAWAII);
    if (s.Now() && s.human.stayPaySpecial_) s.Face(FaceFlag::SmileEye);
    s.Wait(30);
    if (s.Now()) ScatterFeed(s.Object(FEED), 6);
    s.Play(20, Body::HAND_R);
    s.Wait(20);
    if (s.Now()) {
        ChipObject& doves = s.Object(DOVES);
        // The doves' own animation is stopped before the picture is set by hand. They are hidden
        // by a queued task, so the picture of them flying off is still seen for a moment.
        doves.Play = false;
        doves.Frame = DOVES_FLY_OFF;
        doves.AddTask(ChipObject::Task::Wait(2));
        doves.AddTask(ChipObject::Task::SetShow(false));
    }
    s.Wait(10);
    return End::BySteps;
}

End HaveTeaInGarden(Stay& s) {
    s.Pose(Body::SIT_R);
    s.Wait(20);
    if (s.Now()) s.TakeGadget();
    Drink(s, Body::SIT_R, 20, Cup::Upright);
    // The comma keeps both calls under the one condition; as two statements, the second would run
    // in every tick.
    if (s.Now()) s.Satisfy(Fukidashi::MATTARI), s.Face(FaceFlag::LineEye);
    // With the first sip this makes five stretches of 20 frames, ending with the cup drained.
    for (const Cup cup : {Cup::Tilted, Cup::Upright, Cup::Tilted, Cup::Drained}) Drink(s, Body::SIT_R, 20, cup);
    return End::BySteps;
}

// After so many bars the spectator begins to clap. The stage says how long it is until a whole show has been seen.
End WatchShow(Stay& s, Performance& stage, int32_t warmsUp, int32_t face) {
    constexpr int32_t BAR = 10;  // frames
    // A reference into the stage's own list, one entry for each place. AddAudience fills it in the
    // first tick, and later ticks read the same length back from there.
    int32_t& show = At(stage.audienceTime_, s.human.targetNodeId_);
    s.Pose(Body::STAND_U);
    if (s.Now()) show = stage.AddAudience();
    const int32_t bar = s.Beat(BAR);
    if (bar == warmsUp) s.Face(face);
    // The two pictures alternate from bar to bar, beginning with 1: if warmsUp is 2, bar 2 shows
    // 1, bar 3 shows 0 and bar 4 shows 1 again.
    if (bar >= warmsUp) s.Pose(Body::HAND_U, 1 - (bar - warmsUp) % 2);
    // The three waits, show − 80, 60 and 20, add up to the whole show. One of 200 frames satisfies
    // at 120, charges at 180 and ends at 200.
    s.Wait(show - 80);
    if (s.Now()) s.Satisfy();
    s.Wait(60);
    if (s.Now()) s.Charge();
    s.Wait(20);
    if (s.From(20)) s.Pose(Body::STAND_U);
    return End::BySteps;
}

}  // namespace

// The offering takes 35 frames, kneeling 15, prayer 50, kneeling again 15 and the last pause 10:
// 125 in all. The eyes are closed for the prayer only, so ClearFace must come right after it.
End GreatBuddha(Stay& s) {
    constexpr int32_t KNEELS = 0, PRAYS = 2;
    MakeOffering(s);
    s.Play(15, Body::SIT_U, KNEELS);
    if (s.Now()) s.Face(FaceFlag::LineEye), s.Satisfy(Fukidashi::NAMUNAMU);
    s.Play(50, Body::SIT_U, PRAYS);
    if (s.Now()) s.ClearFace();
    s.Play(15, Body::SIT_U, KNEELS);
    s.Wait(10);
    return End::BySteps;
}

End Shrine(Stay& s) {
    constexpr int32_t BOWS = 1;
    MakeOffering(s);
    s.PlayEach(4, Body::HAND_U, {0, 0, 1, 0, 1, 1});  // two claps
    s.Wait(10);
    if (s.Now()) s.Face(FaceFlag::LineEye), s.Satisfy(Fukidashi::MUNYAMUNYA);
    s.Play(50, Body::LAUGH_U, BOWS);
    if (s.Now()) s.ClearFace();
    s.Wait(10);
    s.Play(5, Body::LAUGH_U, BOWS);
    return End::BySteps;
}

End Poetry(Stay& s) {
    constexpr int32_t MASTER = 0, MASTER_APPLAUDS = 2;
    enum : int32_t { PONDERS, RECITES, REJOICES };
    s.Pose(Body::POEM_U, PONDERS);
    s.Wait(10);
    if (s.Now()) s.Charge();
    // For covers a stretch of time and its body runs in every tick of it, unlike Now. The mouth
    // opens and shuts every 4 frames.
    if (s.For(48)) {
        s.Pose(Body::POEM_U, RECITES);
        s.Face(FaceFlag::LineEye | (s.Beat(4) % 2 == 0 ? FaceFlag::OpenMouth : 0));
    }
    if (s.For(20)) s.Pose(Body::POEM_U, RECITES), s.ClearFace();
    if (s.Now()) s.Satisfy(Human::BALLOON_NONE);

    const bool is_masterly = s.human.stayPaySpecial_;
    if (s.Now()) {
        s.Face(is_masterly ? JOYFUL : FaceFlag::SmileEye);
        if (is_masterly) s.building.SetFukidashi(Point(s.Mirror(2), 0, 6), Fukidashi::OMIGOTO, BALLOON_SHORT, 0);
    }
    if (s.For(40)) {
        s.Object(MASTER).Frame = MASTER_APPLAUDS + s.Beat(4) % 2;
        if (is_masterly && s.Beat(8) % 2 == 0) s.Pose(Body::POEM_U, REJOICES);
    }
    // Ten more frames for a masterly poem, 128 instead of 118. The flag shapes the timeline, so it
    // must not change while the script runs.
    if (is_masterly) s.Wait(10);
    // The master's picture was set by hand above and has to be put back for the next visitor.
    if (s.IsOver()) s.building.ResetChipObjects();
    return End::BySteps;
}

// The place taken in the building decides which script is played; a place without one just stays
// its usual length.
End Aviary(Stay& s) {
    switch (s.human.targetNodeId_) {
    case 0: return FeedDoves(s);
    case 1: return HaveTeaInGarden(s);
    default: return End::ByLength;
    }
}

// A man plays the flute standing, a woman the koto.
End MusicHall(Stay& s) {
    enum : int32_t { TEACHER, NOTES, MUSIC_STAND };  // objects
    constexpr int32_t NOTES_RISE = 10;
    struct Bar {
        int32_t pupil, teacher;
    };
    struct Lesson {
        Bar tuning, upbeat, downbeat, resting;
        float forward;  // pixels by which the pupil is drawn lower
    };
    // Each pair holds the pupil's picture and the teacher's frame. The flute uses 0 to 3 and the
    // koto 5 to 7, and the koto player is drawn 4 pixels lower.
    constexpr Lesson FLUTE{{1, 2}, {2, 3}, {1, 2}, {0, 1}, 0}, KOTO{{5, 5}, {7, 7}, {6, 6}, {5, 5}, 4};
    const bool is_man = s.human.GetGender() == Character::GENDER_MALE;
    const Lesson& lesson = is_man ? FLUTE : KOTO;
    // Sets pupil, teacher and notes together, so that they cannot fall out of step.
    const auto play = [&](const Bar& bar, bool sounds) {
        s.Pose(Body::KANGEN, bar.pupil);
        s.Paint().Pos = {0, lesson.forward};
        s.Object(TEACHER).Frame = bar.teacher;
        s.Object(NOTES).Show = sounds;
    };
    s.Pose(Body::STAND_U);
    s.Wait(10);
    if (s.Now()) s.Face(FaceFlag::LineEye), s.Object(MUSIC_STAND).Show = !is_man;
    if (s.For(20)) play(lesson.tuning, false);
    if (s.For(80)) {
        const bool is_upbeat = s.Beat(10) % 2 == 0;
        play(is_upbeat ? lesson.upbeat : lesson.downbeat, true);
        // The flag counts as 0 or 1, so the notes switch between frames 10 and 11 with each beat.
        s.Object(NOTES).Frame = NOTES_RISE + is_upbeat;
    }
    if (s.Now()) s.ClearFace();
    if (s.For(20)) play(lesson.resting, false);
    return End::BySteps;
}

// Clapping starts after two bars, or 20 frames; among the acrobats below after one, and with wide
// eyes.
End KaguraStage(Stay& s) { return WatchShow(s, s.Behaviour<Kagura>(), 2, FaceFlag::SmileEye); }

End AcrobatHall(Stay& s) { return WatchShow(s, s.Behaviour<Sangaku>(), 1, FaceFlag::SmileEye | FaceFlag::OpenEye); }

}  // namespace game::stays
