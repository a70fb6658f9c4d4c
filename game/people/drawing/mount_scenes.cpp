// Buying a mount, getting on it and getting off. The eagle has its own way of doing each: it flies in, and it drops its
// rider in passing.
#include <algorithm>

#include "game/data/vehicle_data.h"
#include "game/people/drawing/body_pose.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using library::At;
using library::Dir;
using library::Div;
using library::Graph;
using library::Graphics;
using library::IApplication;
using library::Mod;
using library::Point;
using library::PointF;
using library::Task;
using library::ToInt;

namespace {

// Draws one tick of a scene. DrawMountScene makes a new one for each drawing: it holds references
// to what it was given and works out the picture from tick_, so nothing is carried over to the
// next tick.
class MountScene {
public:
    MountScene(Graphics& g, const Human& rider, const BodyPose& pose, const VehicleData& mount, int32_t tick)
        : g_(g),
          rider_(rider),
          pose_(pose),
          mount_(mount),
          tick_(tick),
          standing_(mount.GetStandSebId() + rider.dir_),
          isEagle_(mount.id_ == VehicleData::ID_EAGLE) {}

    // Ticks 0 to 19 and 20 to 29 show the buyer on foot in two poses. At 30 he sits on the mount,
    // except that an eagle takes ticks 30 to 37 to swoop in and carries him from 38 on.
    void DrawPurchase() const {
        constexpr int32_t WAVES = 20, GETS_IT = 30;
        if (tick_ < GETS_IT) return DrawOnFoot(tick_ < WAVES ? R::Body::STAND_U : R::Body::HAND_U);
        if (!isEagle_) {
            return Draw(pose_.at.X, pose_.Row(), standing_, 0, FaceFlag::SmileEye | FaceFlag::OpenMouth,
                        GetHop(tick_ - GETS_IT));
        }
        if (tick_ < GETS_IT + SWOOP) {
            DrawOnFoot(R::Body::HAND_U);
            return DrawSwoop(standing_, tick_ - GETS_IT);
        }
        // The climb to altitude_ ends at tick 44, right before the eagle's banner comes up at 45.
        const int32_t height = Graph::Easing(0, mount_.altitude_, 6, tick_ - GETS_IT - SWOOP, 80);
        DrawFlyersShadow(g_, mount_, pose_.at.X, pose_.at.Y, height);
        Draw(pose_.at.X, pose_.Row() - static_cast<float>(height), standing_,
             GetWingFrame(mount_, standing_, tick_ - 34), FaceFlag::OpenEye | FaceFlag::OpenMouth);
    }

    void DrawGettingOn() const {
        constexpr int32_t MOUNTS = 5;
        // The eagle's rider is drawn on foot for the whole scene, because DrawSwoop shows the bird
        // with nobody on it.
        if (isEagle_ || tick_ < MOUNTS) DrawOnFoot(R::Body::STAND_U);
        if (isEagle_) DrawSwoop(mount_.GetMoveSebId() + rider_.dir_, tick_);
        else if (tick_ >= MOUNTS)
            DrawAtRest(pose_.Row() - static_cast<float>(mount_.altitude_), GetHop(tick_ - MOUNTS));
    }

    void DrawGettingOff() const {
        constexpr int32_t RISES = 5, IS_DOWN = 7;
        if (isEagle_) return DrawDrop();
        if (tick_ < IS_DOWN) return DrawAtRest(pose_.Row(), Point(0, 0, tick_ < RISES ? 0 : 1));
        // Point::Null leaves the seat empty, which a zero offset would not do: from here on the
        // rider is drawn beside his mount.
        DrawAtRest(pose_.Row(), Point::Null);
        const PointF beside = pose_.at + PointF(At(Human::RIDE_OFFSET, rider_.dir_));
        // Sorts him by the spot where he now stands and not by that of the mount.
        SetDepthAt(beside);
        // The mount's altitude is part of pose_.floor and has to come off again: with a floor of
        // 20 and an altitude of 16 he stands at 4.
        const float ground = pose_.floor - static_cast<float>(mount_.altitude_);  // not in the air, beside a cloud
        Draw(beside.X, beside.Y - ground, R::Body::STAND_U + rider_.dir_, 0, pose_.face);
    }

private:
    static constexpr int32_t SWOOP = 8;  // ticks

    // Lifts the rider by 2, 1 and 0 on the first three ticks, and by 0 from then on.
    static Point GetHop(int32_t tick) { return {0, 0, std::max(2 - tick, 0)}; }  // into the saddle

    void Draw(float x, float y, int32_t seb, int32_t frame, int32_t face, const Point& riderOffset = {0, 0}) const {
        AppDraw::DrawChara(g_, x, y, seb, frame, &rider_,
                           {.costume = rider_.costume_, .face = face, .rideOffset = riderOffset});
    }
    void SetDepthAt(const PointF& at) const { g_.SetDepth(rider_.map_->GetDepthPosition(at)); }
    PointF GetAhead(float steps) const { return PointF(Dir::GetIsometricOffset(rider_.dir_)) * steps; }
    int32_t GetIdleFrame(int32_t seb) const {
        // Fliers beat their wings by the application's clock, not by the scene's; other mounts
        // keep frame 0.
        return mount_.Check(VehicleData::FLAG_FLY) ? GetWingFrame(mount_, seb, IApplication::TotalFrames()) : 0;
    }

    void DrawOnFoot(int32_t seb) const { Draw(pose_.at.X, pose_.Row(), seb + rider_.dir_, 0, pose_.face); }

    void DrawAtRest(float row, const Point& riderOffset) const {
        if (mount_.Check(VehicleData::FLAG_FLY)) DrawFlyersShadow(g_, mount_, pose_.at.X, pose_.at.Y, mount_.altitude_);
        Draw(pose_.at.X, row, standing_, GetIdleFrame(standing_), pose_.face, riderOffset);
    }

    void DrawEagleAlone(const PointF& over, int32_t height, int32_t seb) const {
        SetDepthAt(over);
        Draw(over.X, over.Y - static_cast<float>(height), seb, GetIdleFrame(seb), 0, Point::Null);
    }

    // From behind and above, down to where it picks its rider up.
    void DrawSwoop(int32_t seb, int32_t tick) const {
        // Negative steps lie behind the rider: the eagle comes from 20 behind him to 4 behind,
        // while its height sinks from altitude_ to -5.
        const PointF over =
            pose_.at + GetAhead(Graph::Easing(-20.f, -4.f, float{SWOOP}, static_cast<float>(tick), 0.f));
        const int32_t height = Graph::Easing(mount_.altitude_, -5, SWOOP, tick, 80);
        // Set for the shadow, which is drawn before DrawEagleAlone sets the depth itself.
        SetDepthAt(over);
        DrawFlyersShadow(g_, mount_, over.X, over.Y, height);
        DrawEagleAlone(over, height, seb);
    }

    void DrawDrop() const {
        constexpr int32_t FALL = 10;  // ticks
        const int32_t height = ToInt(pose_.floor), falling = Graph::Easing(height, 0, FALL, tick_, -80);
        // The facing is handed over as the frame here, not added to the set as it is for standing.
        if (falling > 0)
            Draw(pose_.at.X, pose_.at.Y - static_cast<float>(falling), R::Body::OOWASI_DROP, rider_.dir_, pose_.face);
        else Draw(pose_.at.X, pose_.at.Y, R::Body::STAND_U + rider_.dir_, 0, pose_.face);

        // The eagle stays over the rider until tick 10 and then flies on at his speed: at tick 13
        // it is 3 times GetMoveSpeed ahead.
        const PointF over = pose_.at + GetAhead(rider_.GetMoveSpeed() * static_cast<float>(std::max(tick_ - FALL, 0)));
        SetDepthAt(over);
        DrawFlyersShadow(g_, mount_, over.X, over.Y, height);
        // Opened after the shadow is drawn, so it fades the eagle alone, between ticks 10 and 15.
        const OpacityScope vanishing(g_, Graph::Easing(255, 0, 5, tick_ - FALL, 0));
        DrawEagleAlone(over, height, standing_);
    }

    Graphics& g_;
    const Human& rider_;
    const BodyPose& pose_;
    const VehicleData& mount_;
    const int32_t tick_;
    const int32_t standing_;  // the mount's set for the rider's facing
    const bool isEagle_;
};

}  // namespace

int32_t GetWingFrame(const VehicleData& mount, int32_t seb, int32_t ticks) {
    // Each picture lasts motionIdle_ ticks: with 4 ticks and a set of 3 pictures, tick 13 gives 13
    // / 4 = 3, which wraps to 0.
    return Mod(Div(ticks, mount.motionIdle_), R::Body::GetSeb(seb).Length());
}

void DrawFlyersShadow(Graphics& g, const VehicleData& mount, float x, float y, int32_t height) {
    const OpacityScope faint(g, mount.GetShadowAlpha(height));
    R::Body::OowashiShadow().Draw(g, x, y, 0, -1);
}

// Returns false, with nothing drawn, when the task is none of these scenes. Getting off takes the
// mount from the rider and not from the task, so it also needs a rideOnVehicle_ other than -1.
bool DrawMountScene(Graphics& g, const Human& rider, const BodyPose& pose, const Task& task) {
    const auto scene = [&](int32_t mount) { return MountScene(g, rider, pose, VehicleData::Get(mount), task.Frame); };
    if (task.Id == HumanTask::ID_GET_VEHICLE) scene(HumanTask::GetVehicleId(task)).DrawPurchase();
    else if (task.Id == HumanTask::ID_RIDE_ON) scene(HumanTask::GetVehicleId(task)).DrawGettingOn();
    else if (task.Id == HumanTask::ID_RIDE_OFF && rider.rideOnVehicle_ != -1)
        scene(rider.rideOnVehicle_).DrawGettingOff();
    else return false;
    return true;
}

}  // namespace game
