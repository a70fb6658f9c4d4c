// The tasks that only people know. Their numbers and the order of their arguments are in saved games.
//
// Each builder stands in the file of its theme, beside the names of its arguments and the step that runs it.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "framework/mapobjects/map_task_controller.h"

namespace game {

class Building;
class Human;

class HumanTask : public framework::MapTaskController {
    static constexpr std::string_view OWNER = "game.HumanTask";

public:
    static constexpr library::Id ID_STAY{0, OWNER, "ID_STAY"};
    static constexpr library::Id ID_IDLE{1, OWNER, "ID_IDLE"};
    static constexpr library::Id ID_STATE{2, OWNER, "ID_STATE"};
    static constexpr library::Id ID_FLAG_ON{3, OWNER, "ID_FLAG_ON"};
    static constexpr library::Id ID_FLAG_OFF{4, OWNER, "ID_FLAG_OFF"};
    static constexpr library::Id ID_RETURN_EXIT{5, OWNER, "ID_RETURN_EXIT"};
    static constexpr library::Id ID_FUKIDASHI{6, OWNER, "ID_FUKIDASHI"};
    static constexpr library::Id ID_EVENT{7, OWNER, "ID_EVENT"};
    static constexpr library::Id ID_ATTACK_BUILD{8, OWNER, "ID_ATTACK_BUILD"};
    static constexpr library::Id ID_SUMMON{9, OWNER, "ID_SUMMON"};
    static constexpr library::Id ID_ATTACK{10, OWNER, "ID_ATTACK"};
    static constexpr library::Id ID_BUILD_BOMB{11, OWNER, "ID_BUILD_BOMB"};
    static constexpr library::Id ID_BONFIRE_ATTACK{12, OWNER, "ID_BONFIRE_ATTACK"};
    static constexpr library::Id ID_REPAIR{13, OWNER, "ID_REPAIR"};
    static constexpr library::Id ID_HARVEST{14, OWNER, "ID_HARVEST"};
    static constexpr library::Id ID_CHECKIN_READY{15, OWNER, "ID_CHECKIN_READY"};
    static constexpr library::Id ID_CHECKIN{16, OWNER, "ID_CHECKIN"};
    static constexpr library::Id ID_LOOK_AROUND{17, OWNER, "ID_LOOK_AROUND"};
    static constexpr library::Id ID_INVITE_RESULT{18, OWNER, "ID_INVITE_RESULT"};
    static constexpr library::Id ID_FADE_OUT{19, OWNER, "ID_FADE_OUT"};
    static constexpr library::Id ID_VEHICLE_READY{20, OWNER, "ID_VEHICLE_READY"};
    static constexpr library::Id ID_RIDEON{21, OWNER, "ID_RIDEON"};  // into the ox cart
    static constexpr library::Id ID_RETURN_HOME{22, OWNER, "ID_RETURN_HOME"};
    static constexpr library::Id ID_WORK{23, OWNER, "ID_WORK"};
    static constexpr library::Id ID_GUARD{24, OWNER, "ID_GUARD"};
    static constexpr library::Id ID_TALK{25, OWNER, "ID_TALK"};
    static constexpr library::Id ID_GET_VEHICLE{26, OWNER, "ID_GET_VEHICLE"};
    static constexpr library::Id ID_RIDE_ON{27, OWNER, "ID_RIDE_ON"};  // onto its own mount
    static constexpr library::Id ID_RIDE_OFF{28, OWNER, "ID_RIDE_OFF"};
    static constexpr int32_t ID_END = 29;  // the next task gets this number, and moves it on

    static constexpr int32_t PAINT_FACE = 0;  // the first of a task's Paint->Args; the second is then the face

    using MapTaskController::AddDir;
    using MapTaskController::AddFukidashi;
    using MapTaskController::MapTaskController;

    // Small steps.
    void AddIdle(int32_t time);
    void AddState(int32_t state);
    static int32_t GetState(const library::Task& task);  // of such a one
    void AddFlagOn(int32_t flag);
    void AddFlagOff(int32_t flag);
    void AddDir(int32_t dir, const Building& b);  // mirrored with the building
    library::Task& AddFukidashi(int32_t fukidashiId, int32_t time, int32_t delay) override;
    void AddEvent(int32_t id, std::string args, const std::vector<int32_t>& argi);
    void AddLookAround();
    void AddFadeOut();
    void AddReturnHome();
    void AddReturnExit();

    // Visits. The stay takes place wherever it has its seat by then; −1 is that seat's group or node.
    void AddStay(int32_t nodeGroup, int32_t nodeId, int32_t stayAction);
    void AddTalk(const Human& partner, bool isTalk, std::span<const int32_t> statusUp);  // the listener's status, gain

    // Work.
    void AddWork();
    void AddHarvest();

    // Guests.
    void AddCheckInReady(const Building& inn);
    void AddCheckIn(const Building& inn);
    void AddInviteResult();
    void AddVehicleReady(int32_t xi, int32_t yi);  // the ox cart comes to that cell
    void AddRideOn(int64_t vehicleId);             // the cart's id in the world

    // Mounts, by their row.
    void AddGetVehicle(int32_t vehicleId);
    void AddRideOn(int32_t vehicleId);
    void AddRideOff();
    static int32_t GetVehicleId(const library::Task& task);  // of ID_GET_VEHICLE and ID_RIDE_ON

    // Raids. The cell is a building's anchor.
    void AddAttack(const Human& target, int32_t attackIndex);
    void AddAttackBuild(int32_t xi, int32_t yi, int32_t atkX, int32_t atkY);
    static int32_t GetAttackIndex(const library::Task& task);           // of ID_ATTACK
    static library::Location GetAttackCell(const library::Task& task);  // these two of ID_ATTACK_BUILD
    static library::Point GetAttackPoint(const library::Task& task);
    void AddBuildBomb(int32_t xi, int32_t yi);
    void AddBuildBonfireAttack(int32_t xi, int32_t yi);
    void AddSummon();
    void AddGuard();
    void AddRepair(int32_t xi, int32_t yi);
};

}  // namespace game
