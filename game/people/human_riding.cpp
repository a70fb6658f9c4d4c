// How fast and how far somebody goes, whether it takes a mount for a trip, and where it gets on and off.
#include <algorithm>
#include <cstdlib>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/duties.h"
#include "game/people/mounts.h"
#include "game/town/map/game_map.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::Deref;
using library::Div;
using library::Id;
using library::Location;
using library::Point;
using library::PointF;
using library::Rect;
using library::Task;
using library::ToInt;

namespace {

// Stands in the place of a vehicle id, both for the mount in use and for the reserved one, where
// it means that nothing is reserved.
constexpr int32_t ON_FOOT = -1;
constexpr int32_t SHORTEST_RIDE = 6;  // cells
constexpr int32_t SHIKIGAMI_RANGE = 100;

// One candidate for a trip: a vehicle id or ON_FOOT, with the estimated frames for the whole way,
// for a mount including its ride frames.
struct WayToTravel {
    int32_t mount, frames;
};

int32_t GetTripLength(Human& human, const Building& target) {  // cells
    Location from = human.GetLocation();
    int32_t length = 0;
    for (const Location& cell : Deref(human.map_->Route).GetRoute(&human, from.Xi, from.Yi, target, human.dir_)) {
        // The cells of a route need not be neighbours, so whole stretches are added: from (2, 3)
        // over (2, 7) to (5, 7) makes 4 + 3 = 7. An empty route gives 0, which is too short for a
        // ride.
        length += std::abs(cell.Xi - from.Xi) + std::abs(cell.Yi - from.Yi);
        from = cell;
    }
    return length;
}

// The faster, the likelier. Nobody rides where walking is fastest.
int32_t DrawWayToTravel(const std::vector<WayToTravel>& ways) {
    // Needs at least one way, which ChooseMount makes sure of.
    const int32_t fastest = std::ranges::min(ways, {}, &WayToTravel::frames).frames;
    std::vector<int32_t> weights;
    for (const WayToTravel& way : ways) {
        // Squaring the pace widens the gap: if the fastest takes 60 frames, a mount that takes 120
        // has a pace of 50 and a weight of 25. Walking in 75 frames has 80, then 64, and is halved
        // to 32.
        const int32_t pace = Div(fastest * 100, way.frames), weight = pace * pace / 100;
        if (way.mount == ON_FOOT && weight >= 100) return ON_FOOT;
        weights.push_back(way.mount == ON_FOOT ? weight / 2 : weight);
    }
    const int32_t drawn = VfUtil::RandomChoice(weights);
    // Each way has added one weight, so the drawn index fits both lists. If nothing could be
    // drawn, the person walks.
    return drawn == -1 ? ON_FOOT : At(ways, drawn).mount;
}

int32_t ChooseMount(Human& human, int32_t cells) {
    const Character& chara = Deref(human.GetCharacter());
    const auto pixels = static_cast<float>(cells * ToInt(Point(GameMap::STEP_X, GameMap::STEP_Y).Length()));
    std::vector<WayToTravel> ways;
    // Walking is a choice only if the person's own range covers the trip.
    if (chara.move_ >= cells) ways.push_back({ON_FOOT, ToInt(pixels / chara.GetMoveSpeed())});

    int32_t hardiest = ON_FOOT, longest_range = 0;
    ForEachMount(human, [&](const VehicleData& mount) {
        // Drawn anew for each mount and trip; one that fails is out of the fallback too.
        if (!RollPercent(mount.ratio_)) return;
        const int32_t range = chara.move_ + mount.moveRange_;
        if (range > longest_range) hardiest = mount.id_, longest_range = range;
        if (range >= cells) ways.push_back({mount.id_, mount.GetRideFrames() + ToInt(pixels / GetMountSpeed(mount))});
    });
    // If nothing reaches far enough, the mount with the longest range is taken anyway: with a
    // range of 10, mounts of +5 and +8 and a trip of 30 cells, the second. If no mount passed its
    // roll, this is ON_FOOT.
    return ways.empty() ? hardiest : DrawWayToTravel(ways);
}

// Where the move that is running leads, if it is the last before `next`.
const Building* GetTripEnd(const Human& rider, const Task* next) {
    if (next && next->Id == HumanTask::ID_MOVE) return nullptr;
    // A state that follows the move tells which building is entered; other states fall through to
    // the targeted building.
    if (next && next->Id == HumanTask::ID_STATE) {
        const int32_t state = HumanTask::GetState(*next);
        if (state == Human::STATE_HOME) return rider.home_;
        if (state == Human::STATE_WORKSHOP) return rider.visit_;
    }
    return rider.TargetBuild();
}

// It has passed the middle of the road before the door.
bool IsTurningIn(const Human& rider, const Task& move, const Rect& footprint) {
    const MapChip* const chip = rider.GetMapchip();
    if (!chip || !chip->Check(ChipModel::FLAG_ROAD)) return false;
    const PointF goal(At(move.F, 0), At(move.F, 1));
    const Location goal_cell = rider.map_->GetCellLocation(goal);
    // The product is negative when the middle of the road and the goal lie on opposite sides of
    // the rider: 10 pixels behind and 15 ahead give -150. Before the middle both lie ahead and it
    // is positive.
    return footprint.Contains(goal_cell.Xi, goal_cell.Yi) &&
           (PointF(chip->GetCenter()) - rider.Position).Dot(goal - rider.Position) < 0;
}

void GetOff(Human& rider) {
    // Inserted instead of appended, because at the end of the queue it would come only after the
    // arrival.
    rider.task_->BeginInsert();
    rider.task_->AddRideOff();
}

void GetOffAtTripEnd(Human& rider) {
    const Task* task = rider.task_->First().get();
    // Taken before `task` may change to the child of a queue task, since what follows the trip
    // hangs on the outer task.
    const Task* const next = task->Next.get();
    if (task->Id == HumanTask::ID_QUEUE) {
        if (rider.targetQueueArrived_) return GetOff(rider);
        if (!task->Childs.empty()) task = task->Childs.front().get();
    }
    const Building* const end = task->Id == HumanTask::ID_MOVE ? GetTripEnd(rider, next) : nullptr;
    if (!end) return;

    const Location here = rider.GetLocation();
    // One cell more on each side: a footprint at (4, 4) of 2 by 2 is surrounded by (3, 3) of 4 by
    // 4.
    const Rect inside = end->GetFootprint(), around(inside.X - 1, inside.Y - 1, inside.Width + 2, inside.Height + 2);
    // Already inside, there is no room for getting off, so the mount just vanishes without a task.
    if (inside.Contains(here.Xi, here.Yi)) rider.rideOnVehicle_ = ON_FOOT;
    else if (around.Contains(here.Xi, here.Yi) && IsTurningIn(rider, *task, inside)) GetOff(rider);
}

void GetOnAtRoad(Human& human) {
    const Id first = human.task_->FirstId();
    // The reservation is kept until the person is really moving and stands on a road or plain
    // ground.
    if (first != HumanTask::ID_MOVE && first != HumanTask::ID_QUEUE) return;
    const MapChip* const chip = human.GetMapchip();
    if (!chip || !(chip->Check(ChipModel::FLAG_ROAD) || chip->ModelId() == ChipModel::ID_GROUND)) return;
    human.task_->BeginInsert();
    // The exchange clears the reservation, so getting on is queued once.
    human.task_->AddRideOn(std::exchange(human.rideOnVehicleResearve_, ON_FOOT));
}

float GetOwnSpeed(const Human& human) {
    if (human.rideOnVehicle_ != ON_FOOT) return GetMountSpeed(VehicleData::Get(human.rideOnVehicle_));
    if (human.type_ == Human::TYPE_MESSENGER) return Human::DEFAULT_MOVE_SPEED * 200 / 100;
    if (const Character* const chara = human.GetCharacter()) return chara->GetMoveSpeed();
    // Slower monsters make pauses instead.
    const int32_t percent = human.IsFighter() ? Deref(human.GetMonster()).moveSpeed_ : 0;
    // Only percentages from 100 up change the speed: 150 gives one and a half times the default,
    // 60 gives the default.
    return percent >= 100 ? Human::DEFAULT_MOVE_SPEED * static_cast<float>(percent) / 100 : Human::DEFAULT_MOVE_SPEED;
}

}  // namespace

void UpdateRiding(Human& human) {
    // GetOffAtTripEnd reads the first task without a check, so the queue must not be empty.
    if (human.rideOnVehicle_ != ON_FOOT && !human.task_->Empty()) GetOffAtTripEnd(human);
    if (human.rideOnVehicleResearve_ != ON_FOOT) GetOnAtRoad(human);
}

float Human::GetMoveSpeed() const {
    // A pause stops everybody, before any mount, haste or paralysis is considered.
    if (pauseWait_ > 0) return 0;
    float speed = GetOwnSpeed(*this);
    if (moveRapid_ > 0) speed *= moveRapid_;
    return paralysis_ > 0 ? speed * 0.5f : speed;
}

int32_t Human::GetMoveRange() const {
    if (type_ == TYPE_TOWN_SHIKIGAMI) return SHIKIGAMI_RANGE;
    int32_t further = 0;
    // The best mount counts, not the sum: +5 and +8 add 8. The chance of actually getting a mount,
    // which ChooseMount draws, is ignored here.
    ForEachMount(*this, [&](const VehicleData& mount) { further = std::max(further, mount.moveRange_); });
    return Deref(GetCharacter()).move_ + further;
}

void Human::SetRideVehicle(const Building& target) {
    if (type_ != TYPE_RESIDENTS || rideOnVehicle_ != ON_FOOT || carry_) return;
    bool has_mount = false;  // most have none, and are spared the search for the way
    ForEachMount(*this, [&](const VehicleData&) { has_mount = true; });
    const int32_t cells = has_mount ? GetTripLength(*this, target) : 0;
    // Written on every call that gets this far, so a short trip also cancels what an earlier one
    // had reserved.
    rideOnVehicleResearve_ = cells >= SHORTEST_RIDE ? ChooseMount(*this, cells) : ON_FOOT;
}

// Passengers do not know their cart, so all people are searched for the one that carries this
// person. Null means that it rides in none.
Human* Human::GetRideVehicle() const {
    for (Human* const cart : Deref(World).GetObjects<Human>()) {
        if (std::ranges::find(cart->passengers_, this, &HumanRef::get) != cart->passengers_.end()) return cart;
    }
    return nullptr;
}

}  // namespace game
