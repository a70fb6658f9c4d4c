// A walker's tick: all that runs by its own clock, then its task, then what follows from its steps.
#include "game/data/vehicle_data.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"

namespace game {

using library::Dir;
using library::Location;
using library::Mod;
using library::Point;

namespace {

// The length of the walking cycle on foot; moveMotionFrame_ runs from 0 to 3.
constexpr int32_t WALK_FRAMES = 4;

// False: it has faded away.
bool UpdateFade(Human& human) {
    // A negative value is a fade-in, counting down. The remainder keeps its sign, so with a length
    // of 10 it goes from −9 to −10 % 10 = 0, and the walker is fully there.
    if (human.fade_ < 0) {
        human.fade_ = (human.fade_ - 1) % GetFadeInTicks(human);
        return true;
    }
    // A positive value is a fade-out. When it wraps to 0 the walker is disposed of, and the caller
    // must do nothing more with it in this tick.
    human.fade_ = (human.fade_ + 1) % FADE_TICKS;
    if (human.fade_ == 0) human.Dispose();
    return human.fade_ != 0;
}

// Tick advances the clocks only if this is true, and IsQuiet relies on it as well. A new clock
// must be added here too, or it stands still while no other runs and the walker may rest in the
// middle of it.
bool HasRunningClocks(const Human& human) {
    return human.payChargeDelay_ || human.payStatusDelay_ || human.addSatisfactionDelay_ || human.massBuyCharge_ ||
           (human.addSatisfactionFrame_ | human.addRepeaterFrame_ | human.repeaterUpFrame_) != 0 ||
           (human.flyRiseFrame_ | human.faceFlagWait_) != 0;
}

void AdvanceClocks(Human& human) {
    UpdateDelayedPayments(human);
    UpdateSatisfactionGauge(human);
    if (human.massBuyCharge_) UpdateMassPurchase(human);
    // Zero means not running, so the wrap to 0 also stops this clock.
    if (human.flyRiseFrame_ > 0) human.flyRiseFrame_ = (human.flyRiseFrame_ + 1) % Human::FLY_RISE_TICKS;
    if (human.faceFlagWait_ > 0 && --human.faceFlagWait_ == 0) human.faceFlag_ = 0;
}

// The hearth is at the back of the house.
void PuffSmoke(const Human& human) {
    constexpr int32_t ROOF_HEIGHT = 18;
    if (GetTicksToSmoke(human) != 0 || human.type_ != Human::TYPE_RESIDENTS) return;
    if (!human.home_ || AppData::GetInstance().IsBattleScene()) return;
    const Building& home = *human.home_;
    if (home.IsConstructing() || home.IsBroken()) return;
    const Point hearth = home.GetCenter() + Dir::GetIsometricOffset((home.GetRotation() + 2) % Dir::END) * 2;
    MyEffect::AddHouseSmoke(hearth.X, hearth.Y, ROOF_HEIGHT);
}

// For one picture, at the usual pace. Only fighters ever have another, and a raid animates those by its own time.
int32_t GetTicksPerFrame(const Human& human) {
    if (human.type_ == Human::TYPE_MESSENGER || human.type_ == Human::TYPE_TOWN_SHIKIGAMI) return 3;
    return human.rideOnVehicle_ == -1 ? 4 : VehicleData::Get(human.rideOnVehicle_).motionMove_;
}

int32_t CountFrames(const Human& human) {
    if (human.rideOnVehicle_ == -1) return WALK_FRAMES;
    return R::Body::GetSeb(VehicleData::Get(human.rideOnVehicle_).GetMoveSebId()).Length();
}

// Standing still puts the cycle back to its start. For fighters both counters go on, but the
// picture is not changed here.
void AnimateWalk(Human& human) {
    if (human.MoveDistance <= 0) {
        human.moveFrame_ = human.moveMotionFrame_ = human.moveMotionWait_ = 0;
        return;
    }
    ++human.moveFrame_;
    ++human.moveMotionWait_;
    if (human.IsFighter() || human.moveMotionWait_ < GetTicksPerFrame(human)) return;
    // On foot at the usual pace, four ticks for each of four pictures make a cycle of 16 ticks.
    human.moveMotionFrame_ = Mod(human.moveMotionFrame_ + 1, CountFrames(human));
    human.moveMotionWait_ = 0;
}

void NoteStep(Human& human) {
    if (human.type_ == Human::TYPE_MONSTER) BreakObstacles(human);
    const Location cell = human.GetLocation();
    // The exchange stores the new cell and compares the old one with it, so stamina falls by one
    // for a change of cell and not for each step within it.
    if (std::exchange(human.lastCell_, cell) != cell) human.SubStamina(1);
}

void Tick(Human& human) {
    if (human.fade_ != 0 && !UpdateFade(human)) return;
    // While a raid is being watched everyone but the fighters stands still, clocks included. A
    // fighter goes on to the rest of the tick only if UpdateInRaid returns true.
    if (play_screen::IsWatchingRaid() && !(human.IsFighter() && UpdateInRaid(human))) return;
    if (HasRunningClocks(human)) AdvanceClocks(human);
    if (human.rideOnVehicle_ != -1 || human.rideOnVehicleResearve_ != -1) UpdateRiding(human);
    if (human.state_ == Human::STATE_HOME) PuffSmoke(human);
    if (!human.task_->Empty()) human.task_->Update();
    AnimateWalk(human);
    if (human.RecordPosition()) NoteStep(human);
}

}  // namespace

// Gives 0 when visitTime_ is 2, 22, 42 and so on; at 5 it gives (22 − 5) % 20 = 17. Adding a whole
// period first keeps the difference above zero.
int32_t GetTicksToSmoke(const Human& resident) {
    constexpr int32_t TICKS_A_PUFF = 20, FIRST_PUFF = 2;
    return (FIRST_PUFF + TICKS_A_PUFF - resident.visitTime_ % TICKS_A_PUFF) % TICKS_A_PUFF;
}

bool Human::IsQuiet() const { return fade_ == 0 && !HasRunningClocks(*this) && IsSettled(); }

// Someone at home is credited with the turns slept through, which keeps the rhythm of the smoke.
void Human::OnWake(int32_t turns) {
    if (state_ == STATE_HOME) visitTime_ += turns;
    MapObject::OnWake(turns);
}

// At home the smoke must be seen to here when the resident rests, as Tick does otherwise.
// Elsewhere WaitOn stands last, so it is called only once all the other conditions hold.
bool Human::Rest() {
    if (state_ == STATE_HOME) {
        const bool rests = task_->Empty() && IsQuiet();
        if (rests) PuffSmoke(*this);
        return rests;
    }
    const bool is_on_foot = rideOnVehicle_ == -1 && rideOnVehicleResearve_ == -1;
    return IsWaiting() && is_on_foot && IsQuiet() && !play_screen::IsWatchingRaid() && WaitOn();
}

void Human::OnUpdate() {
    errLine_ = 1000;
    Tick(*this);
    errLine_ = -1;
}

}  // namespace game
