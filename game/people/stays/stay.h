// One tick of somebody's stay in a building.
//
// A script tells the whole stay from its first step to its last, and runs from the top in every tick. Only the steps
// that the stay's frame falls into take effect. In one that ends BySteps the visitor sleeps through his steps:
//
//     Stay::End Fishing(Stay& s) {
//         s.Play(10, Body::SIT_D, 0);      // frames 0 to 9 show this pose
//         if (s.Now()) s.Charge();         // on frame 10
//         s.Play(60, Body::FISHING, 1);    // frames 10 to 69
//         return Stay::End::BySteps;
//     }
//
// Scripts are written for the unturned building; pose and offsets are mirrored for a turned one.
#pragma once

#include <cstdint>
#include <initializer_list>

#include "framework/map/chip_object.h"
#include "game/people/human.h"
#include "game/town/buildings/building.h"

namespace game {

class Stay {
public:
    enum class End {
        ByLength,  // it is over after its last step; a traveller lingers a little
        BySteps,   // the same, and nothing changes within a step or a Beat
        NotYet,    // these two: the script knows better
        Now,
        Paused,     // nothing is paid and nothing ends in this tick
        HandedOn,   // over, and the tasks that it has queued go on with the visit
        Abandoned,  // over, with nothing paid or gained
    };
    using Script = End (*)(Stay& stay);

    Stay(Human& visitor, Building& place, library::Task& task);
    bool Tick();  // true: the stay is over

    // Somebody drops all that it meant to do. If that was a stay, the building is not left in the middle of its script.
    static void CallAway(Human& human);

    // --- Time ---------------------------------------------------------------------------------------------------

    int32_t Frame() const { return task_.Frame; }
    void Rewind(int32_t frame) { task_.Frame = frame; }
    End Hold();  // the next tick has this frame again

    bool For(int32_t frames) {  // a step; true within it
        const bool is_within = task_.FrameChecker.Check(frames);
        if (is_within) stepEnd_ = task_.FrameChecker.Length;
        return is_within;
    }
    bool From(int32_t frames) {  // true within it and for ever after
        const bool is_reached = task_.FrameChecker.End(frames);
        if (is_reached) stepEnd_ = task_.FrameChecker.Length;
        return is_reached;
    }
    bool Now() { return For(0); }  // true on the frame between two steps
    void Wait(int32_t frames) { For(frames); }
    int32_t FrameInStep() const { return task_.FrameChecker.Frame; }
    int32_t Beat(int32_t frames);  // counts the step by so many frames each
    bool IsOver() const { return task_.FrameChecker.IsFinished(); }

    // --- The visitor. `seb` is a set of R::Body -----------------------------------------------------------------

    void Pose(int32_t seb, int32_t frame = 0);  // in this tick, unless a later step shows another
    void PoseAsFacing(int32_t seb, int32_t frame = 0);
    void Play(int32_t frames, int32_t seb, int32_t frame = 0);  // a step in that pose
    void PlayEach(int32_t frames, int32_t seb, std::initializer_list<int32_t> poses);
    void Alternate(int32_t frames, int32_t each, int32_t seb, int32_t first, int32_t second);
    void KeepUnmirrored() { mirrors_ = false; }

    void Face(int32_t face);  // of FaceFlag, until it is changed
    void ClearFace();
    library::Task::PaintInfo& Paint();

    // What the building serves, and how far it is used up. A plate has a frame of its own.
    void TakeGadget(bool withPlate = false);
    void SetGadget(int32_t state);
    void SetPlate(int32_t frame);

    int32_t Mirror(int32_t x) const { return building.IsTurned() ? -x : x; }
    void MoveBy(int32_t x, int32_t y);  // as it is given

    // --- The building -------------------------------------------------------------------------------------------

    framework::ChipObject& Object(int32_t index) const;
    void Animate(int32_t frames, int32_t object, std::initializer_list<int32_t> objectFrames);  // a step for each
    template <class T>
    T& Behaviour() const {
        return library::Deref(building.GetExtension<T>());
    }

    // --- What it comes to ---------------------------------------------------------------------------------------

    void Charge() { human.PayCharge(building, 0); }
    void Satisfy(int32_t balloon = Human::BALLOON_OF_BUILDING);  // specially or not, by chance
    void Delight(int32_t balloon);
    void Disappoint(int32_t balloon = Human::BALLOON_OF_BUILDING);

    Human& human;
    Building& building;
    const ChipModel& model;

private:
    bool Run();
    void BeginVisit();
    bool HasRunOut(End end);
    void PayByModel();
    bool WaitsForMassPurchase();
    void Leave();
    void TidyUp();
    void MirrorPose();
    int32_t GetFrameAt(int32_t percent) const { return percent * task_.FrameChecker.Length / 100; }
    int32_t FindNextChange() const;

    library::Task& task_;
    int32_t stepEnd_ = 0, beatEnd_ = INT32_MAX;  // the first frames after the step and the beat of this tick
    bool mirrors_ = true;
};

}  // namespace game
