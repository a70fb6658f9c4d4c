// What each kind of task does in one tick; Human::DoTask chooses among them. True ends the task.
#pragma once

#include "library/app/tasks/task.h"

namespace game {

class Human;

namespace steps {

// The pose of this tick: it is made when first asked for, and cleared before each run.
library::Task::PaintInfo& Paint(library::Task& task);
void SetFace(library::Task& task, int32_t face);  // of FaceFlag; it stays for the rest of the task

// small_tasks.cpp
bool Idle(Human& human, library::Task& task);
bool State(Human& human, library::Task& task);
bool FlagOn(Human& human, library::Task& task);
bool FlagOff(Human& human, library::Task& task);
bool ShowBalloon(Human& human, library::Task& task);
bool Event(Human& human, library::Task& task);
bool LookAround(Human& human, library::Task& task);
bool FadeOut(Human& human, library::Task& task);
bool ReturnHome(Human& human, library::Task& task);
bool ReturnExit(Human& human, library::Task& task);

// visit_tasks.cpp
bool Visit(Human& human, library::Task& task);
bool Talk(Human& human, library::Task& task);

// work_tasks.cpp
bool Work(Human& human, library::Task& task);
bool Harvest(Human& human, library::Task& task);

// guest_tasks.cpp
bool CheckInReady(Human& human, library::Task& task);
bool CheckIn(Human& human, library::Task& task);
bool InviteResult(Human& human, library::Task& task);
bool VehicleReady(Human& human, library::Task& task);
bool BoardVehicle(Human& human, library::Task& task);

// mount_tasks.cpp
bool GetVehicle(Human& human, library::Task& task);
bool MountVehicle(Human& human, library::Task& task);
bool RideOff(Human& human, library::Task& task);

// attack_task.cpp
bool Attack(Human& human, library::Task& task);
constexpr int32_t SWING_HIT = 10, SWING_END = 20;  // ticks of a monster's plain swing
void ShowSwing(const Human& human, library::Task& task, int32_t frame);

// raid_tasks.cpp
bool AttackBuild(Human& human, library::Task& task);
bool BuildBomb(Human& human, library::Task& task);
bool BonfireAttack(Human& human, library::Task& task);
bool Summon(Human& human, library::Task& task);
bool Guard(Human& human, library::Task& task);
bool Repair(Human& human, library::Task& task);

}  // namespace steps

}  // namespace game
