// The pose: first what somebody of its kind looks like standing or walking, then what its task, a raid and the place
// make of that.
#include "game/people/drawing/body_pose.h"

#include "game/battle/battle_info.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/data/vehicle_data.h"
#include "game/people/fighter.h"
#include "game/people/figure_draw.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/buildings/building.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using library::At;
using library::Deref;
using library::Dir;
using library::Graph;
using library::IApplication;
using library::Mod;
using library::Task;

namespace {

// The set that faces up, of a person, of a messenger's horse or of a mount.
int32_t GetBodySet(const Human& human, bool isMoving) {
    // A messenger's horse comes before a mount and a mount before a load, so a rider who carries
    // something is shown in the mount's set. Callers add the direction to the id.
    if (human.type_ == Human::TYPE_MESSENGER) return isMoving ? R::Body::HORSE_WALK_U : R::Body::HORSE_STAND_U;
    if (const VehicleData* const mount = VehicleData::FromId(human.rideOnVehicle_)) {
        return isMoving ? mount->GetMoveSebId() : mount->GetStandSebId();
    }
    if (human.carry_) return isMoving ? R::Body::CARRY_WALK_U : R::Body::CARRY_STAND_U;
    return isMoving ? R::Body::WALK_U : R::Body::STAND_U;
}

int32_t GetMonsterSet(const Human& human, bool isMoving) {
    if (human.carry_) return isMoving ? R::Monster::CARRY_WALK_U : R::Monster::CARRY_STAND_U;
    return isMoving ? R::Monster::WALK_U : R::Monster::STAND_U;
}

bool IsRaidHalted() {
    const BattleInfo* const raid = AppData::GetInstance().battleInfo_.get();
    return play_screen::IsRaidPaused() || (raid && raid->isCountUp_);
}

void SetFighterGait(BodyPose& pose, const Human& fighter) {
    // A halted fighter stands, even with some MoveDistance left, and takes its ticks from the
    // application, so it keeps moving in place whatever frame_ does.
    const bool is_halted = IsRaidHalted(), is_moving = !is_halted && fighter.MoveDistance > 0;
    const int32_t ticks = is_halted ? IApplication::TotalFrames() : fighter.frame_;
    // Ticks for one picture: at tick 20 a moving FLAG_WALK monster is at frame 5 and others are at
    // frame 2, before the set's length wraps them.
    const int32_t pace = is_moving && Deref(fighter.GetMonster()).Check(MonsterData::FLAG_WALK) ? 4 : 10;
    pose.seb = GetMonsterSet(fighter, is_moving) + fighter.dir_;
    pose.frame = Mod(ticks / pace, R::Monster::GetSeb(pose.seb).Length());
}

void SetGait(BodyPose& pose, const Human& human) {
    const bool is_moving = human.MoveDistance > 0;
    const int32_t ticks = is_moving ? human.moveMotionFrame_ * 4 : human.frame_;
    if (human.IsFighter()) {
        SetFighterGait(pose, human);
    } else if (human.type_ == Human::TYPE_TOWN_SHIKIGAMI) {
        pose.seb = GetMonsterSet(human, is_moving) + human.dir_;
        pose.frame = MonsterSet::GetFrame(pose.seb, ticks, true);
    } else if (human.type_ == Human::TYPE_VEHICLE) {
        pose.seb = R::Body::GISSHA_U + human.dir_;
        pose.frame = Mod(human.moveMotionFrame_, R::Body::GetSeb(pose.seb).Length());
    } else {
        pose.seb = GetBodySet(human, is_moving) + human.dir_;
        const VehicleData* const mount = VehicleData::FromId(human.rideOnVehicle_);
        // Wings beat by the application's frames and not by ticks, so standing or walking does not
        // change their clock.
        pose.frame = mount && mount->Check(VehicleData::FLAG_FLY)
                         ? GetWingFrame(*mount, pose.seb, IApplication::TotalFrames())
                         : BodySet::GetFrame(pose.seb, ticks, true);
    }
}

// What the building does to the face of somebody who likes it very much.
int32_t GetPleasedFace(const Human& visitor) {
    const Building* const building = visitor.TargetBuild();
    switch (building && visitor.stayPaySpecial_ ? Deref(building->Model()).fukidashiFace_ : 0) {
    case 1: return FaceFlag::SmileEye;
    case 2: return FaceFlag::LineEye;
    default: return 0;
    }
}

void ApplyTask(BodyPose& pose, const Human& human, const Task& task) {
    // Set before the paint is looked at, so that a talk without one still smiles; a PAINT_FACE
    // below replaces the smile.
    if (task.Id == HumanTask::ID_TALK) pose.face = FaceFlag::SmileEye;
    const Task::PaintInfo* const paint = task.Paint.get();
    if (!paint) return;
    pose.at = pose.at + paint->Pos;
    if (paint->Args.size() == 2 && paint->Args[0] == HumanTask::PAINT_FACE) pose.face = paint->Args[1];
    // The frame chosen by SetGait belongs to another set and could be past the end of this one, so
    // it restarts at 0 unless the paint names a frame too. -1 keeps what is there.
    if (paint->Seb != -1) pose.seb = paint->Seb, pose.frame = 0;
    if (paint->Frame != -1) pose.frame = paint->Frame;
    // Added to the face rather than put in its place, so a face from the paint stays.
    if (task.Id == HumanTask::ID_STAY) pose.face |= GetPleasedFace(human);
}

void ApplyBlows(BodyPose& pose, const Human& fighter) {
    // Death hides a guard and a guard hides a hit. One of these replaces the task's picture, while
    // the shift that the task made stays and the push is added to it.
    const int32_t reaction = fighter.state_ == Human::STATE_DEAD               ? R::Monster::DEAD_U
                             : fighter.task_->FirstId() == HumanTask::ID_GUARD ? R::Monster::GUARD_U
                             : fighter.fighter_->damageFrame_ > 0              ? R::Monster::DAMAGE_U
                                                                               : -1;
    if (reaction != -1) pose.seb = MonsterSet::GetSeb(reaction, fighter.dir_), pose.frame = 0;

    // Who is beaten by a blow lies where it threw him; others are only pushed back for a moment.
    const int32_t pushed = fighter.fighter_->blowFrame_ > 0 ? Graph::Easing(0, 30, 5, fighter.fighter_->blowFrame_, 80)
                                                            : Graph::Easing(0, 5, 3, fighter.fighter_->shockFrame_, 80);
    // Only X moves. Once a blow has eased all the way, somebody facing LEFT is drawn at X + 30 and
    // somebody facing RIGHT at X - 30.
    pose.at.X += static_cast<float>(fighter.dir_ == Dir::LEFT || fighter.dir_ == Dir::DOWN ? pushed : -pushed);
    constexpr std::array<float, 5> BOUNCE = {0, 2, 2, 1, 0};
    pose.at.H += At(BOUNCE, fighter.fighter_->boundFrame_);
}

// It cries out, and then sits down in the ruins.
void ApplyGrief(BodyPose& pose, const Human& resident) {
    constexpr int32_t CRY = 40;
    if (resident.destructHomeCount_ < CRY) {
        // Five counts with sweat, five without: 0 to 4 sweat, 5 to 9 do not, and so on up to 39.
        // OnDynamicRender adds one after each drawing.
        const bool sweats = resident.destructHomeCount_ / 5 % 2 == 0;
        pose.face = FaceFlag::OpenEye | FaceFlag::OpenMouth | (sweats ? FaceFlag::Sweat : 0);
    } else {
        pose.face = FaceFlag::LineEye;
        pose.seb = R::Body::SIT_D;
        pose.frame = 0;
    }
}

// A seat's own height includes the floor under it.
void ApplyFloor(BodyPose& pose, const Human& human, const Task* task) {
    pose.floor = static_cast<float>(human.GetFloorHeight());
    const std::optional<Human::FloorInfo> floor = human.GetFloorInfo();
    if (!floor) return;
    if (!task || task->Id != HumanTask::ID_STAY) pose.floor += static_cast<float>(floor->height);
    // A floor's body, such as bathing, gives way to a picture from the task and is only for those
    // with a character.
    if (floor->body == -1 || !human.GetCharacter() || (task && task->Paint && task->Paint->Seb != -1)) return;
    pose.seb = BodySet::GetSeb(floor->body, human.dir_);
    // Taken as it comes: GetBathingFrame already counts the direction in, so dir_ 2 gives 10 to
    // 12.
    pose.frame = floor->frame;
}

}  // namespace

// Each step works on what those before it left, so the order decides what wins: a hit replaces the
// task's picture, grief replaces the face and in the end the picture too, and a bath replaces the
// gait. ApplyFloor also runs without a task and copes with null.
BodyPose BodyPose::Of(const Human& human) {
    BodyPose pose{.at = human.Position, .face = human.faceFlag_};
    const Task* const task = human.task_->First().get();
    SetGait(pose, human);
    if (task) ApplyTask(pose, human, *task);
    if (human.IsFighter()) ApplyBlows(pose, human);
    if (human.IsGrieving()) ApplyGrief(pose, human);
    ApplyFloor(pose, human, task);
    return pose;
}

// Asked both for the pose and by OnDynamicRender, so that the crying and the count it runs on
// start and stop together. Somebody without a home does not grieve.
bool Human::IsGrieving() const {
    return type_ == TYPE_RESIDENTS && AppData::GetInstance().IsBattleScene() && home_ && home_->IsBroken();
}

}  // namespace game
