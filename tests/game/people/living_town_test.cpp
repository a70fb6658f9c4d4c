// A full town on the real content lives on while it is rebuilt, and is watched on every tick: for four months, or in
// the long run for MIYAKO_TOWN_YEARS (3 to 12). MIYAKO_TOWN_SEED gives other towns.
#include <cstdlib>
#include <map>
#include <set>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/forms/title/title_form.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/inn.h"
#include "game/town/map/game_map.h"
#include "library/io/storage/record_store.h"
#include "tests/support/running_game.h"
#include "tests/support/town_plan.h"

namespace game {
namespace {

using framework::VfUtil;

// A month of game time divided by the time that passes in one tick.
constexpr int32_t TICKS_A_MONTH = GameCalender::TIME_MONTH / AppData::FRAME_TIME;
constexpr std::size_t RESIDENTS = 30;

// An unset variable gives the default. Text that is no number gives 0, so a misspelt number of
// years means the short run.
int32_t GetSetting(const char* name, int32_t otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

bool IsLongRun() { return GetSetting("MIYAKO_TOWN_YEARS", 0) > 0; }

// Looks at the town after each tick. The first thing that is wrong ends the test.
class TownWatch {
public:
    // FAIL and ASSERT leave only the function they stand in. After a failure in LookAt the loop
    // here goes on, and it is Live that ends the run, by asking HasFailure.
    void Look() {
        const AppData& app = AppData::GetInstance();
        std::set<int32_t> residents;
        std::size_t guests = 0;
        for (const Human* const human : app.World().GetObjects<Human>()) {
            LookAt(*human);
            guests += human->type_ == Human::TYPE_TRAVELLER && human->home_;
            if (human->type_ != Human::TYPE_RESIDENTS) continue;
            if (!residents.insert(human->charaId_).second) FAIL() << human->ToString() << " is there twice";
        }
        ASSERT_EQ(std::ssize(residents), app.GetResidentsNum());
        // The count is unsigned. If the inns list more guests than walk about, it wraps to a huge
        // number, which differs from 0 just as well.
        for (const Building* const inn : app.Map().GetInnList()) guests -= inn->GetExtension<Inn>()->GetGuests().size();
        ASSERT_EQ(guests, 0u) << "guests and the inns' books differ";
        LookAtAccount(app);
    }

    int32_t longest_wait = 0, months = 0, travellers = 0, rides = 0, harvests = 0;

private:
    // What is remembered of a human from tick to tick: for how many ticks in a row something has
    // lasted, and whether it rode or carried when last seen.
    struct Walker {
        int32_t idle = 0, seated = 0, waiting = 0, at_home = 0;
        bool rides = false, carries = false;
    };
    // Counts ticks in a row: three ticks that go on give 1, 2, 3, and the first that does not
    // gives 0 again.
    static int32_t Count(int32_t& ticks, bool goesOn) { return ticks = goesOn ? ticks + 1 : 0; }

    void LookAt(const Human& human) {
        constexpr int32_t LONGEST_STAY = 1500;  // with the wait for a fellow player from across the town
        Walker& seen = walkers_[human.Id];
        // Ids rise with each new human, so one above the highest seen so far is a newcomer and is
        // counted once.
        if (human.Id > newest_) newest_ = human.Id, travellers += human.type_ == Human::TYPE_TRAVELLER;
        // Counts beginnings, not ticks: the old value is taken out while the new one is put in,
        // and only a change from false to true adds 1. A ride of 200 ticks is one ride.
        rides += !std::exchange(seen.rides, human.rideOnVehicle_ != -1) && seen.rides;
        harvests += !std::exchange(seen.carries, human.carry_.has_value()) && seen.carries;

        const bool stands = human.Position == human.LastPosition, is_home = human.state_ == Human::STATE_HOME;
        const library::Id task = human.task_->FirstId();
        // Must stay ahead of the checks below, which follow this pointer.
        if (!human.GetMapchip()) FAIL() << human.ToString() << " has left the map";
        // Standing still is no fault for someone who has business in a building, works, is just
        // arriving or is shut in on a building site.
        const bool is_busy = human.TargetBuild() || task == HumanTask::ID_WORK || human.state_ == Human::STATE_ARRIVE ||
                             human.GetMapchip()->IsConstructing();  // a site has no way out
        if (human.MoveDistance > 6) FAIL() << human.ToString() << " has jumped";
        if (human.money_ < 0) FAIL() << human.ToString() << " is in debt";
        const int32_t patience = human.home_ ? 150 : 400;  // a stroll may lead to where it begins, several times over
        if (Count(seen.idle, stands && !is_home && !is_busy) > patience)
            FAIL() << human.ToString() << " is stuck on " << human.GetMapchip()->ToString();
        if (Count(seen.seated, human.targetNodeArrived_) > LONGEST_STAY) FAIL() << human.ToString() << " stays on";
        if (Count(seen.at_home, is_home) > 4 * TICKS_A_MONTH) FAIL() << human.ToString() << " never goes out";
        longest_wait = std::max(longest_wait, Count(seen.waiting, human.IsWaiting()));
        // A target building without a task left means that nothing will ever free the seat.
        if (human.TargetBuild() && human.task_->Empty()) FAIL() << human.ToString() << " keeps a seat that it has left";

        const Building* const building = human.TargetBuild();
        // The seat must name this very human. Those in a queue are passed over, as they hold no
        // seat yet.
        if (building && !human.IsWaiting() &&
            building->GetStayObject(human.targetNodeGroup_, human.targetNodeId_, false) != &human) {
            FAIL() << human.ToString() << " shares a seat in " << building->ToString();
        }
        // A guest's home is an inn and has no House extension, so the pointer is null and the
        // check applies to residents alone.
        const House* const house = human.home_ ? human.home_->FindExtension<House>() : nullptr;
        if (house && is_home && house->charaId_ != human.charaId_)
            FAIL() << human.ToString() << " is in another's house";
    }

    // What the month's account shows is what the treasury has gained, in every tick but the one that opens a new page.
    void LookAtAccount(const AppData& app) {
        const auto& [income, outgo] = app.recordReports_[AppData::REPORTTERM_MONTH];
        int64_t balance = 0;
        // Kinds from REPORT_CUSTOMER on are left out of the sum.
        for (int32_t kind = 0; kind < AppData::REPORT_CUSTOMER; ++kind) balance += income[kind] - outgo[kind];
        const int32_t month = HotelTime::Calender().Month();
        // In the tick that opens a page the opening sum is worked out backwards, so the check
        // below cannot fail there. With 1000 in the treasury and a balance of 200 the opening is
        // 800; when 50 more come in, 1050 must equal 800 + 250.
        if (std::exchange(month_, month) != month) ++months, opening_ = S::Money - balance;
        ASSERT_EQ(S::Money.Value(), opening_ + balance);
    }

    std::map<int64_t, Walker> walkers_;
    int64_t newest_ = -1, opening_ = 0;
    int32_t month_ = 0;
};

// Every kind of building that is visited, work for thirty, inns for the travellers, and shikigami in the fields.
class LivingTown : public RunningGame {
public:
    explicit LivingTown(int64_t seed) {
        NewGame(0, seed);
        TownPlan::SkipStory();
        TownPlan& plan = plan_.emplace(Map());
        plan.LayOut();
        std::vector<int32_t> models{ChipModel::ID_TOWN_HALL, ChipModel::ID_YASHIKI, ChipModel::ID_WAREHOUSE,
                                    ChipModel::ID_PARK,      ChipModel::ID_INN1,    ChipModel::ID_INN2};
        for (int32_t i = 0; i < 3; ++i) models.insert(models.end(), {ChipModel::ID_FARM, ChipModel::ID_FIELD});
        for (const ChipModel* const model : ChipModel::visitBuilds_) models.push_back(model->id_);
        const auto area = [](int32_t id) { return ChipModel::Get(id).sizeWidth_ * ChipModel::Get(id).sizeHeight_; };
        // Sites of more than 4 cells come first, as they are harder to fit in later. The sort is
        // stable, so within both groups the order of the list remains, and with it the same town
        // for the same seed.
        std::ranges::stable_sort(models, std::greater(), [&](int32_t id) { return area(id) > 4; });
        Map().ChangeAtOnce([&] {
            for (std::size_t i = 0; i < models.size(); ++i) {
                plan.Place(models[i], static_cast<TownPlan::Facing>(i % 2));
                // After every second building a settler moves in, until there are RESIDENTS of
                // them. All thirty are reached only with at least 59 models, since the last one
                // comes at i = 58.
                if (i % 2 == 0 && i / 2 < RESIDENTS)
                    Employ(*plan.Settle(*TownPlan::GetSettlers().at(i / 2)).GetCharacter());
            }
        });
        for (Character* const traveller : Character::travellers_) traveller->ChangeState(Character::STATE_FINDED);
        MonsterData::GetList(MonsterData::Types::Shikigami).front()->state_ = MonsterData::STATE_OPEN;
        App().On(SaveData::FLAG_TRAVELLER | SaveData::FLAG_SHIKIGAMI_WORK);
        App().AddMoney(10'000'000, AppData::REPORT_ETC);
    }

    // A building is moved, or pulled down and built anew, every 150 ticks. Now and then all is drawn.
    void Live(int32_t ticks, TownWatch* watch = nullptr) {
        for (int32_t tick = 1; tick <= ticks; ++tick) {
            // The count starts at 1, so the first change comes after 149 ticks. As 97 and 150 have
            // no common factor, drawing and rebuilding meet for the first time in tick 14550.
            if (tick % 150 == 0) Rebuild();
            if (tick % 97 == 0) CloseScreens(), Frames(), TownPlan::DropEffects();
            else Ticks();
            if (watch) watch->Look();
            // Picks up failures from Look and Rebuild, and names the building that was changed
            // last, which is where the search for the cause begins.
            if (testing::Test::HasFailure()) FAIL() << "in tick " << tick << ", after " << rebuilt_;
        }
        CloseScreens();
    }

    // But for what says that the play has just been taken up.
    library::Bytes Save() {
        S::WakeupNow = S::LackHouseNotice = 0;
        App().SaveGame(false);
        return library::RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1);
    }

    void Load() {
        TitleForm::ContinueGame(0);
        // The plan works on a map, so it is made anew once the game is loaded; the old one would
        // still refer to the map from before.
        plan_.emplace(Map());
    }

private:
    static void Employ(Character& chara) {
        // Spreads the residents over all jobs by their ids: with 12 jobs, id 14 would get job 2.
        chara.job_ = chara.id_ % static_cast<int32_t>(JobData::Select([](const JobData&) { return true; }).size());
        library::At(chara.jobRank_, chara.job_) = Character::JobRanks::Beginner;
        // Every even id owns a mount, marked by a ride count of 0. With 4 kinds, ids 2, 4, 6 and 8
        // would get kinds 1, 2, 3 and 0.
        if (chara.id_ % 2 == 0)
            library::At(chara.vehicleRideCount_, chara.id_ / 2 % chara.vehicleRideCount_.size()) = 0;
    }

    void Rebuild() {
        const BuildingView all = Map().AllBuildings();
        // Draws from the game's own random numbers, so the seed also settles what is rebuilt.
        // Another draw added here changes the course of every later tick.
        Building& building = *all[VfUtil::Random(all.size())];
        // A gate stays where it is, and a building at work is left alone. The turn is then skipped
        // and rebuilt_ keeps the earlier name.
        if (building.Check(ChipModel::FLAG_GATE) || building.IsWorking()) return;
        const auto facing = static_cast<TownPlan::Facing>(VfUtil::Random(2));
        rebuilt_ = building.ToString();
        // Half of the buildings are moved, the rest pulled down. The town hall is moved whatever
        // the draw says, so the town is never without it.
        if (VfUtil::Random(2) == 0 || building.ModelId() == ChipModel::ID_TOWN_HALL) {
            plan_->Move(building, facing);
            return;
        }
        // All that is needed later is read before Remove, after which the building must not be
        // touched. The pointer to the house is then only compared with null.
        const int32_t model = building.ModelId();
        const library::Location anchor = building.RightBottom();
        const auto old_facing = static_cast<TownPlan::Facing>(building.IsTurned());
        const House* const house = building.FindExtension<House>();
        if (Character* const owner = house ? Character::FromId(house->charaId_) : nullptr) owner->payImmigrant_ = true;
        plan_->Remove(building);
        // A house does not come back in its old place. A plot for an immigrant is put up instead,
        // and the former owner has been marked with payImmigrant_.
        if (house) plan_->Place(ChipModel::ID_IMMIGRANT);
        else plan_->PlaceAt(model, old_facing, anchor);
    }

    std::optional<TownPlan> plan_;
    std::string rebuilt_;
};

TEST(LivingTownTest, NobodyIsStuckLostOrDoubledAndTheAccountAddsUp) {
    const int32_t months = IsLongRun() ? 12 * GetSetting("MIYAKO_TOWN_YEARS", 0) : 4;
    LivingTown town(GetSetting("MIYAKO_TOWN_SEED", 1));
    TownWatch watch;
    std::map<int32_t, int32_t> visits;  // by model
    for (int32_t month = 0; month < months && !HasFailure(); ++month) {
        town.Live(TICKS_A_MONTH, &watch);
        // Visitors are gathered by model and set to 0 in the building, so that a visit counts in
        // one month only and the sums outlive the buildings.
        for (Building* const building : town.Map().AllBuildings())
            visits[building->ModelId()] += std::exchange(building->visitors_, 0);
        // Starting from 100 gives all names three digits, so the pictures sort by time: town_100,
        // town_103, town_106.
        if (month % 3 == 0) town.Shot("town_" + std::to_string(100 + month));
    }

    if (HasFailure()) return;
    int32_t all_visits = 0, masters = 0, repeaters = 0;
    for (const auto& [model, count] : visits) all_visits += count;
    for (const Character* const chara : town.App().GetResidentsList()) {
        masters += library::At(chara->jobRank_, chara->job_) == Character::JobRanks::Master;
    }
    for (const Character* const traveller : Character::travellers_) repeaters += traveller->repeater_;
    const auto is_visited = [&](const ChipModel* model) { return visits[model->id_] > 0; };
    const auto kinds = std::ranges::count_if(ChipModel::visitBuilds_, is_visited);
    EXPECT_GE(watch.months, months);
    // In the short run of 4 months this asks for more than 80 visits in all. The bounds below are
    // rounded down: 4 * 5 / 6 is 3 travellers, and 4 * 5 / 12 is 1 ride, to be exceeded.
    EXPECT_GT(all_visits, (IsLongRun() ? 42 : 20) * months);
    EXPECT_GT(watch.travellers, months * 5 / 6);
    EXPECT_GT(watch.rides, months * 5 / 12);
    // Harvests, masters and repeaters take time, so they are asked for only from three years on.
    if (months >= 36) {
        EXPECT_GT(kinds, std::ssize(ChipModel::visitBuilds_) * 3 / 4);
        EXPECT_GT(visits[ChipModel::ID_PARK], 0);
        EXPECT_GT(watch.harvests, months * 5 / 12);
        EXPECT_GT(masters, 0);
        EXPECT_GT(repeaters, 0);
    }
    EXPECT_GT(town.App().GetPoint(), 0);
    EXPECT_LT(watch.longest_wait, 2 * TICKS_A_MONTH);
    std::printf("%d visits to %d kinds, %d travellers, %d harvests, %d rides, %d masters, longest wait %d\n",
                all_visits, static_cast<int>(kinds), watch.travellers, watch.harvests, watch.rides, masters,
                watch.longest_wait);
}

TEST(LivingTownTest, TheSameSeedGivesTheSameSave) {
    const auto after = [](int64_t seed) {
        LivingTown town(seed);
        // The short run of 320 ticks takes in the rebuilding in ticks 150 and 300, so that the
        // draws made there are compared as well.
        town.Live(IsLongRun() ? TICKS_A_MONTH + 100 : 320);
        return town.Save();
    };
    const library::Bytes first = after(3);
    EXPECT_TRUE(first == after(3));
    // Shows that the comparison means something: a save that did not depend on the seed would pass
    // the line above and fail here.
    EXPECT_FALSE(first == after(4));
}

TEST(LivingTownTest, ALoadedTownSavesAsItWasAndGoesOn) {
    LivingTown town(GetSetting("MIYAKO_TOWN_SEED", 5));
    for (int32_t round = 0; round < (IsLongRun() ? 20 : 4) && !HasFailure(); ++round) {
        // A new watch for each round, as loading makes all humans anew and the old counts would
        // belong to others.
        TownWatch watch;
        // Each round rebuilds once, in tick 150, and saves 1, 2, 3 or more ticks later, so that
        // saves fall into different stages of the work.
        town.Live(151 + round, &watch);
        const library::Bytes saved = town.Save();
        town.Load();
        // No tick runs between loading and this save, so whatever differs was lost or altered by
        // saving or loading. The message gives the place of the first differing byte.
        const library::Bytes again = town.Save();
        EXPECT_TRUE(saved == again) << "round " << round << ": " << saved.size() << " and " << again.size()
                                    << " bytes, which differ from "
                                    << std::ranges::mismatch(saved, again).in1 - saved.begin();
        town.Frames();
    }
}

}  // namespace
}  // namespace game
