// A player of the whole game. It may look at the game's state to make up its mind, but acts only through its hands, on
// the screens that a person would use: it is given no money, sets no flag and skips no date.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "game/forms/play/game_form.h"
#include "game/forms/screens/screen_type.h"
#include "tests/play/robot/hands.h"
#include "tests/play/robot/town_plan.h"

namespace game {
class ItemData;
class KemariForm;
class MonsterData;
class QuestData;
}  // namespace game

namespace robot {

enum class Temper {
    Careful,   // follows the hints and keeps something in its purse
    Careless,  // builds anything anywhere, forgets most chores and leaves raids to themselves
    Idle       // only closes what opens
};

class Robot {
public:
    Robot(game::RunningGame& game, Temper temper, uint32_t seed = 1);

    // From the title. With `take_over` a later play begins with what the earlier ones left.
    void BeginPlay(int32_t land, bool take_over = true);
    void ContinuePlay();  // of the first slot
    void PlayUntil(const std::function<bool()>& done);
    void PlayUntil(int32_t year, int32_t month);
    static bool HasEnded();  // the play has been scored
    void Save();

    Hands& GetHands() { return hands_; }
    // Where the screens did not do what it expected. It goes on all the same.
    const std::vector<std::string>& Stumbles() const { return stumbles_; }
    std::function<void(const std::string& what)> on_stumble;

private:
    // robot.cpp
    void OpenSlots();
    void ReadAway();
    void Kick(const game::KemariForm& contest);
    void BackToTown();
    void Attempt(const std::string& name, const std::function<void()>& errand);
    void DoChores();
    void OpenBySoftKey(std::string_view label, game::ScreenType screen);
    void OpenMenu(std::initializer_list<std::string_view> path, game::ScreenType screen);
    void Reach(game::ScreenType screen);
    void Agree();
    void AgreeIfAsked();
    bool CanSpend(int64_t price) const;
    static bool IsWealthy();
    bool Chance(int32_t percent);

    // robot_building.cpp
    void BuildWhatIsNeeded();
    bool HasAllKinds() const;
    bool IsGuidedTo(const game::ChipModel& model) const;
    int64_t GetHallSavings() const;
    void FormStreet();
    void BuildBridge();
    void BuildWardGate();
    void BuildGate();
    bool ClearGround(const std::optional<Clearing>& clearing);
    void ChooseCommand(std::string_view name, const game::GameForm::Setting& state);
    void OpenLand();
    void PickTips();
    void TakeFromBuildMenu(std::string_view name, int32_t tab);
    void Build(game::ChipModel& model, const Site& site);
    void Move(const game::ChipModel& model, const library::Location& from, const Site& site);
    void Pave(const std::vector<library::Location>& cells);
    void Confirm();

    // robot_errands.cpp
    void Research();
    void Renovate();
    void Shop();
    void UseItems();
    void TakeItem(const game::ItemData& item, bool for_resident);
    void UseDirectly(const game::ItemData& item);
    void UseOnBuilding(const game::ItemData& item);
    void UseOnResident(const game::ItemData& item);
    static bool IsHallFree();
    bool CanSpareWisdom(int32_t points) const;
    void TakeRequests();
    bool IsReadyFor(const game::QuestData& quest);
    void UpgradeHall();
    void MakeItems();
    void LookAround();
    void ChangeJobs();
    void EnterContest();
    void OpenHall(std::string_view entry, game::ScreenType screen);

    // robot_raids.cpp
    void TrainShikigami();
    void Drill();
    void Defend();
    void PostAmulet();
    bool TakeFromSummonMenu(std::string_view name, const game::GameForm::Setting& state);
    void Summon(const game::MonsterData& shikigami, const library::Location& cell);

    Hands hands_;
    const Temper temper_;
    std::minstd_rand whims_;  // its own, so that the game's chance is left alone
    std::optional<TownPlan> plan_;
    std::map<std::string, int64_t> pauses_;  // until when a chore is left alone, in the game's time
    std::map<int32_t, int32_t> attempts_;    // by request
    std::vector<std::string> failing_;       // chores that went wrong the last time
    int64_t next_chores_ = 0;
    std::set<int32_t> streets_begun_;
    std::set<int32_t> outdone_;  // models that made room for others, which they are not to take back
    bool lacks_room_ = false;
    int64_t saving_for_ = 0;     // the price of the next building, which luxuries must leave
    int32_t wisdom_wanted_ = 0;  // for the next research
    bool hall_is_due_ = false;   // nothing new is begun in it
    std::size_t pages_read_ = 0;
    int32_t summons_ = 0, drilled_level_ = -1;
    std::vector<std::string> stumbles_;
};

}  // namespace robot
