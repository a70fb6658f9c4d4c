// The rules of one walker, in a small town where nothing else happens.
#include "game/people/human.h"

#include <set>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/battle/raid_town.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/people/building_choice.h"
#include "game/people/mounts.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/inn.h"
#include "game/town/map/game_map.h"
#include "library/types/scope_exit.h"
#include "tests/game/people/planned_town.h"

namespace game {
namespace {

using framework::VfUtil;
using library::Dir;

// Sets up a small town with one settled resident, which the tests steer directly through its
// fields and task list. TickUntil gives up after the number of ticks it is given and then returns
// false, so a rule that never comes true fails the test instead of hanging it.
class Walker : public PlannedTown {
protected:
    void SetUp() override {
        // The base class comes first, since the next line already needs its plan.
        PlannedTown::SetUp();
        resident = &plan->Settle(*TownPlan::GetSettlers().front());
    }
    // A random table set by a test would otherwise still govern the draws of the next one.
    void TearDown() override { VfUtil::SetRandomTable({}); }

    Human& Arrive(std::size_t who = 0) { return *App().AppearCustomer(*Character::travellers_.at(who)); }
    void LookAt(const Human& human, const std::string& name) {
        App().World().Camera.SetCenter(human.Position);
        Frames();
        Shot(name);
    }

    // As the player does it: the request is taken up, a room is kept, and the guest comes when it is time.
    QuestData& Invite(QuestData::InviteVehicles vehicle, Building& inn) {
        // Both calls in one test get this same row, so a second invitation starts the first quest
        // anew instead of opening another. One test below depends on that.
        QuestData& quest =
            *QuestData::Select([](const QuestData& row) { return row.type_ == QuestData::Types::Invite; }).at(0);
        quest.inviteVehicle_ = vehicle;
        App().AddMoney(1'000'000, AppData::REPORT_ETC);
        quest.Appear(false);
        quest.Start();
        S::ChallengeQuest = quest.id_;
        // The room is kept by writing the quest's id into the inn, so the inn must stand before
        // this is called.
        inn.GetExtension<Inn>()->inviteQuestId_ = quest.id_;
        return quest;
    }

    Human* resident = nullptr;
};

// The four directions are diagonals on the screen, two across to one up or down, so it takes the
// signs of both steps to tell them apart. A walker that does not move gets UP.
TEST_F(Walker, FacesTheWayItGoes) {
    EXPECT_EQ(Human::GetHumanDirect(2, -1), Dir::UP);
    EXPECT_EQ(Human::GetHumanDirect(2, 1), Dir::RIGHT);
    EXPECT_EQ(Human::GetHumanDirect(-2, 1), Dir::DOWN);
    EXPECT_EQ(Human::GetHumanDirect(-2, -1), Dir::LEFT);
    EXPECT_EQ(Human::GetHumanDirect(0, 0), Dir::UP);
}

// State, flags and the start of the fade take no tick of their own. If those four tasks took one
// tick each, the idling for 3 would end after seven ticks, not after the four that are counted
// here.
TEST_F(Walker, DoesAChainOfSmallTasksInOneTickAndFadesInSeven) {
    resident->task_->AddState(Human::STATE_HIDE);
    resident->task_->AddFlagOn(Human::FLAG_CHECKOUT | Human::FLAG_RACK_MONEY);
    resident->task_->AddFlagOff(Human::FLAG_CHECKOUT);
    resident->task_->AddFadeOut();
    resident->task_->AddIdle(3);
    Ticks(3);
    // Both flags went on and FLAG_CHECKOUT went off again, which shows that the tasks ran in the
    // order in which they were added.
    EXPECT_EQ(resident->flag_, Human::FLAG_RACK_MONEY);
    EXPECT_EQ(resident->task_->FirstId(), HumanTask::ID_IDLE);
    Ticks();
    EXPECT_TRUE(resident->task_->Empty());

    // The reference turns false once the human is gone. The plain pointer would not tell, and must
    // not be used after that.
    const Human::HumanRef fading = resident;
    // The fade began in the first tick and four have passed. Three more leave the human there, and
    // the eighth, seven after the start, takes it away.
    Ticks(3);
    EXPECT_TRUE(fading);
    Ticks();
    EXPECT_FALSE(fading);
}

// Each position is recorded twice, but a repeated one adds nothing. The newest is at index 0, so
// index 30 holds 40 - 30 = 10; were the doubles kept, it would hold 25.
TEST_F(Walker, KeepsATrailOf31Positions) {
    for (int32_t step = 1; step <= 40; ++step) {
        resident->Position.X = static_cast<float>(step);
        resident->RecordPosition();
        resident->RecordPosition();
    }
    ASSERT_EQ(resident->positionRecord_.Size(), 31);
    EXPECT_EQ(resident->positionRecord_[0].x_, 40);
    EXPECT_EQ(resident->positionRecord_[30].x_, 10);
}

// --- Choosing -----------------------------------------------------------------------------------------------

TEST_F(Walker, DrawsAmongTheNearlyBestAndShunsALongLine) {
    Building &near = plan->Place(ChipModel::ID_RICE), &far = plan->Place(ChipModel::ID_RICE);
    // Repeats the draw 50 times and returns which buildings came up, so that a building with a
    // fair chance is all but sure to be in the set.
    const auto get_picks = [&](int32_t farCells) {
        std::set<const Building*> picks;
        const BuildStays both{{&near, 0, {.Distance = 1}}, {&far, 0, {.Distance = farCells}}};
        for (int32_t i = 0; i < 50; ++i)
            picks.insert(BuildingChoice(*resident).ChoiceBuildPassableList(both, 30)->Building);
        return picks;
    };
    using testing::UnorderedElementsAre;
    // At distances of 1 and 10 both are good enough to be drawn. At 30 the far one is still within
    // the limit, but too much worse than the near one to have a chance.
    EXPECT_THAT(get_picks(10), UnorderedElementsAre(&near, &far));
    EXPECT_THAT(get_picks(30), UnorderedElementsAre(&near));

    // Four walkers now queue at the near building, and this weighs more than the 29 cells by which
    // the other is farther away.
    for (int32_t i = 0; i < 4; ++i)
        plan->AddLodger(*resident->GetCharacter(), *resident->home_).StartQueue(&near, 0, -1, false);
    EXPECT_THAT(get_picks(30), UnorderedElementsAre(&far));
    // The limit of 30 is inclusive: 30 was accepted above, while 31 gives no choice at all, even
    // with nothing else on the list.
    EXPECT_FALSE(BuildingChoice(*resident).ChoiceBuildPassableList({{&far, 0, {.Distance = 31}}}, 30));
}

TEST_F(Walker, WithAnEmptyPurseWorksButOnlyFromHome) {
    plan->Place(ChipModel::ID_RICE);
    const Building& workplace = plan->Place(resident->GetCharacter()->GetJob()->workshops_.front());
    // The rice shop is ruled out by the empty purse, so one draw is enough: the workplace is the
    // one outing left.
    EXPECT_EQ(BuildingChoice(*resident).ChooseOuting().value().Building, &workplace);
    // In STATE_NORMAL the resident is out in the streets. Work is then no longer offered either,
    // and the result is empty.
    resident->ChangeState(Human::STATE_NORMAL);
    EXPECT_FALSE(BuildingChoice(*resident).ChooseOuting());
}

TEST_F(Walker, HasNoAppetiteForAMonthAfterAVisitAndForgetsItAfterTwo) {
    plan->Place(ChipModel::ID_RICE);
    Human& guest = plan->AddGuest(*Character::travellers_.front(), plan->Place(ChipModel::ID_INN1));
    // Replaces the log with one visit that lies the given time back and counts how many of 200
    // draws lead to an outing. The log is written anew for each count, since choosing may itself
    // remove the entry.
    const auto count_wishes = [&](int64_t ago) {
        guest.visitLog_ = {{ChipModel::ID_RICE, HotelTime::Time() - ago}};
        int32_t wishes = 0;
        for (int32_t i = 0; i < 200; ++i) wishes += BuildingChoice(guest).ChooseOuting().has_value();
        return wishes;
    };
    // The appetite comes back in the course of the second month: close to nothing after one, about
    // half after one and a half, which is 100 of 200 draws, and in full after two.
    EXPECT_LT(count_wishes(GameCalender::TIME_MONTH), 10);
    EXPECT_NEAR(count_wishes(GameCalender::TIME_MONTH * 3 / 2), 100, 30);
    EXPECT_EQ(count_wishes(GameCalender::TIME_MONTH * 2), 200);
    // No tick has run since the log was written, so it is the choice itself that drops an entry of
    // two months.
    EXPECT_TRUE(guest.visitLog_.empty());
}

// --- Money --------------------------------------------------------------------------------------------------

TEST_F(Walker, PaysTheTownInFullWhateverItsPurseHolds) {
    Building& shop = plan->Place(ChipModel::ID_RICE);
    const int64_t treasury = S::Money;
    // The purse holds 30 and the charge is 100. Treasury and shop both book the full 100, and the
    // purse stops at 0 instead of going to -70.
    resident->money_ = 30;
    resident->PayCharge(100, &shop);
    EXPECT_EQ(S::Money, treasury + 100);
    EXPECT_EQ(resident->Money(), 0);
    EXPECT_EQ(shop.thisMonthProfit_, 100);

    Human& traveller = Arrive();
    // A traveller is charged differently. Of the 5000 only 1000 reach the treasury, which makes
    // 1100 with the payment before, and its Money() still says 1000 afterwards. Without a building
    // no shop books the sum.
    traveller.PayCharge(5000, nullptr);
    EXPECT_EQ(S::Money, treasury + 1100);
    EXPECT_EQ(traveller.Money(), 1000);
}

TEST_F(Walker, PaysTheLowChargeWhereBadNeighboursHavePushedTheHighOneBelowIt) {
    Building& shop = plan->Place(ChipModel::ID_RICE);
    // The upper bound may equal the lower one or fall below it. The lower one then holds, so 20 is
    // paid even where the upper bound is 5.
    for (const int32_t most : {20, 19, 5}) EXPECT_EQ(resident->GetCharge(&shop, 20, most), 20);
}

TEST_F(Walker, MastersItsJobOnceAndGetsNoWageFromAWorkplaceThatIsGone) {
    Character& chara = *resident->GetCharacter();
    Building& workplace = plan->Place(chara.GetJob()->workshops_.front());
    // With the building as first argument PayCharge is the wage for a shift, not a payment by the
    // walker. The three shifts beyond expMax_ must not announce the mastery again, so one entry
    // stays in jobMasterTask_.
    for (int32_t shift = 0; shift < chara.GetJob()->expMax_ + 3; ++shift) resident->PayCharge(workplace, 0);
    EXPECT_EQ(library::At(chara.jobRank_, chara.job_), Character::JobRanks::Master);
    EXPECT_EQ(App().jobMasterTask_.size(), 1u);

    resident->money_ = 0;
    // The wage of 5 is not paid at once but kept in payChargeDelay_. The workplace is removed
    // before it falls due, and the wage must then be dropped without touching the building that is
    // gone.
    resident->PayCharge(workplace, 5);
    plan->Remove(workplace);
    Ticks(10);
    EXPECT_EQ(resident->Money(), 0);
    EXPECT_FALSE(resident->payChargeDelay_);
}

TEST_F(Walker, RebuildsItsHouseOutOfItsSavings) {
    const ChipModel& better = *ChipModel::houses_.at(1);
    // The first value in data_ is what the house costs. The surplus of 7 must be all that is left
    // once the rebuilding has been paid.
    resident->money_ = better.data_.front() + 7;
    Ticks();
    // The pointer home_ is read again after the tick, because the rebuilding may put another
    // building in its place.
    EXPECT_EQ(resident->home_->ModelId(), better.id_);
    EXPECT_EQ(Map().BuildingsOf(better.id_).size(), 1);
    EXPECT_EQ(resident->Money(), 7);
    EXPECT_TRUE(resident->home_->IsConstructing());
    EXPECT_TRUE(TickUntil([&] { return !resident->home_->IsWorking(); }, 5000));
}

// --- Satisfaction -------------------------------------------------------------------------------------------

TEST_F(Walker, GainsLessAndLessFromWhatSurpassesItsClaim) {
    Building& shop = plan->Place(ChipModel::ID_RICE);
    Human& guest = Arrive();
    ChipModel& model = *shop.Model();
    // The models are shared by all tests in the process, so the affinities are put back even if an
    // assertion leaves this test early.
    const library::ScopeExit restore([&, affinities = model.affinities_] { model.affinities_ = affinities; });
    model.affinities_.assign(model.affinities_.size(), 2);  // the roll is 80 to 99 percent of the quality
    guest.inviteQuestId_ = QuestData::Select([](const QuestData&) { return true; }).front()->id_;
    const int32_t claim = guest.GetClaimValue(guest.GetClaimLevel());
    ASSERT_LT(claim, 20);  // a tenth of it is one point

    VfUtil::SetRandomTable({99});  // the best roll, and no special pleasure
    // The first 12 points above the claim bring 11, the next 8 only 4 more, and the 900 from 100
    // to 1000 no more than 15.
    for (const auto& [surplus, gain] : {std::pair{0, 0}, {12, 11}, {20, 15}, {50, 20}, {100, 23}, {1000, 38}}) {
        // Searches for the quality that gives the wanted satisfaction: up until it is reached,
        // then down while it is exceeded. This needs the fixed roll, as with changing rolls the
        // loops would chase a moving value.
        model.qualityUp_ = 0;
        while (guest.GetSatisfaction(shop) < claim + surplus) ++model.qualityUp_;
        while (guest.GetSatisfaction(shop) > claim + surplus) --model.qualityUp_;
        // Gains add up in this field, so it starts at zero to show the gain of this round alone.
        guest.addSatisfactionValue_ = 0;
        guest.PaySatisfaction(shop, 0, Human::SatisfactionTypes::Auto, Human::BALLOON_NONE);
        EXPECT_EQ(guest.addSatisfactionValue_, gain) << surplus;
    }
    guest.inviteQuestId_ = -1;
}

TEST_F(Walker, CountsAGainIntoItsGaugeAndBecomesARepeaterWhenThatIsFull) {
    Building& inn = plan->Place(ChipModel::ID_INN1);
    Human& guest = plan->AddGuest(*Character::travellers_.front(), inn);
    Character& chara = *guest.GetCharacter();
    guest.ChangeState(Human::STATE_NORMAL);
    guest.Position = Map().GetCellCenter(TownPlan::GetDoorstep(inn));
    // Keeps the guest on the doorstep for longer than the 54 ticks counted below, so that it does
    // not walk off while the gauge fills.
    guest.task_->AddWait(200);
    // The gauge lacks 4 points and 12 are added. The character becomes a repeater at once; what
    // follows is only the display catching up.
    chara.satisfaction_ = chara.GetSatisfactionMax() - 4;
    guest.AddSatisfaction(12, &inn);
    EXPECT_GT(chara.repeater_, 0);

    Ticks(19);
    // The display counts 2 points a tick down to 8, then 1 a tick. At 8 the 4 missing points have
    // been counted in, the gauge is full, and the repeater effect starts in that same tick.
    for (const int32_t left : {12, 10, 8, 7, 6}) {
        EXPECT_EQ(guest.addSatisfactionValue_, left);
        EXPECT_EQ(guest.repeaterUpFrame_ > 0, left <= 8);
        Ticks();
    }
    LookAt(guest, "repeater");
    Ticks(30);
    EXPECT_EQ(guest.addSatisfactionFrame_, 0);
    // Once the count is over, the numbers on show must agree with those the character has had
    // since the gain.
    EXPECT_EQ(guest.addSatisfactionNow_, chara.satisfaction_);
    EXPECT_EQ(guest.addRepeaterNow_, chara.repeater_);
}

// --- Guests -------------------------------------------------------------------------------------------------

TEST_F(Walker, AsATravellerChecksInPaysAndLeavesByTheGate) {
    for (const auto facing : {TownPlan::Facing::Down, TownPlan::Facing::Right}) {
        Building& building = plan->Place(ChipModel::ID_INN1, facing);
        const Inn& inn = *building.GetExtension<Inn>();
        // A reference instead of a pointer, since the end of the visit is recognised by its
        // turning false.
        const Human::HumanRef guest = &Arrive();
        ASSERT_TRUE(TickUntil([&] { return guest->Check(Human::FLAG_CHECKIN); }, 500));
        EXPECT_GT(building.thisMonthProfit_, 0);
        EXPECT_EQ(inn.GetStayNum(), 1);
        ASSERT_TRUE(TickUntil([&] { return guest->Check(Human::FLAG_EXIT); }, 2500));
        EXPECT_EQ(inn.GetStayNum(), 0);
        EXPECT_TRUE(TickUntil([&] { return !guest; }, 500));
        // The next round must find only its own inn, or the traveller could check in at the old
        // one.
        plan->Remove(building);
    }
}

TEST_F(Walker, AsATravellerGivesUpAfterTwoWeeksWithoutARoom) {
    Inn& inn = *plan->Place(ChipModel::ID_INN1).GetExtension<Inn>();
    // Fills the inn with guests who wait 5000 ticks, far beyond the 1000 for which the late one is
    // watched, so that no room falls free in between.
    while (inn.GetStayNum() < inn.GetStayMax()) {
        plan->AddGuest(*Character::travellers_.back(), inn.GetBuilding()).task_->AddWait(5000);
    }
    const Human& late = Arrive();
    ASSERT_TRUE(TickUntil([&] { return late.Check(Human::FLAG_EXIT); }, 1000));
    EXPECT_FALSE(late.checkIn_);
    EXPECT_GE(HotelTime::Time() - late.appearTime_, 2 * GameCalender::TIME_WEEK);
}

TEST_F(Walker, AsAnInvitedGuestGivesItsVerdictAndIsGoneHoweverItTravels) {
    using enum QuestData::InviteVehicles;
    Building& inn = plan->Place(ChipModel::ID_INN1);
    for (const auto& [vehicle, is_pleased] : {std::pair{None, false}, {Horse, false}, {Cow, false}, {Cow, true}}) {
        SCOPED_TRACE(static_cast<int32_t>(vehicle));
        QuestData& quest = Invite(vehicle, inn);
        // The four rounds share one quest row, whose count of failures goes on from round to
        // round. It is therefore compared with its value at the start of the round.
        const int32_t failures = quest.inviteFailedCount_;
        ASSERT_TRUE(TickUntil([&] { return quest.human_ != nullptr; }, 5000));
        const Human::HumanRef guest = quest.human_;
        Ticks(60);
        LookAt(*(guest->GetRideVehicle() ? guest->GetRideVehicle() : guest.get()), "invited_comes");
        ClearStreets();
        EXPECT_FALSE(guest->Visible()) << "in a raid";
        LowerDefences();
        ASSERT_TRUE(TickUntil([&] { return guest->Check(Human::FLAG_CHECKIN); }, 1000));
        Ticks(200);
        // Overwrites what the guest has felt so far. With 45 the verdict is good and with 0 it is
        // a failure, which adds 1 to the count through !is_pleased.
        guest->inviteSatisfaction_ = is_pleased ? 45 : 0;
        ASSERT_TRUE(TickUntil([&] { return guest->state_ == Human::STATE_NORMAL; }, 1500));
        Ticks(25);
        LookAt(*guest, "invited_leaves");
        ASSERT_TRUE(TickUntil([&] { return !guest; }, 1000));
        EXPECT_EQ(quest.inviteFailedCount_, failures + !is_pleased);
        EXPECT_EQ(inn.GetExtension<Inn>()->GetStayNum(), 0);
        // The one human left is the resident from SetUp, so nothing that came with the guest may
        // stay behind either.
        EXPECT_EQ(App().World().GetObjects<Human>().size(), 1u);
    }
}

TEST_F(Walker, IsAtHomeDuringARaid) {
    resident->ChangeState(Human::STATE_NORMAL);
    // The resident stands at the gate, far from its door, and has a wait of 100 to do. Clearing
    // the streets must put it into its house without a walk and in spite of that task.
    resident->Position = Map().GetCellCenter(Map().entryPoints_.at(0)->GetInGate());
    resident->task_->AddWait(100);
    ClearStreets();
    EXPECT_EQ(resident->state_, Human::STATE_HOME);
    EXPECT_EQ(resident->GetBuilding(), resident->home_);
    LowerDefences();
}

TEST_F(Walker, AsAnInvitedGuestWithoutItsInnDoesNotSpoilTheNextInvitation) {
    Building& inn = plan->Place(ChipModel::ID_INN1);
    QuestData& quest = Invite(QuestData::InviteVehicles::Horse, inn);
    ASSERT_TRUE(TickUntil([&] { return quest.human_ && quest.human_->Check(Human::FLAG_CHECKIN); }, 5000));
    const Human::HumanRef guest = quest.human_;
    Map().Destruct(*inn.Mapchip());
    ASSERT_TRUE(TickUntil([&] { return guest->Check(Human::FLAG_EXIT); }, 500));

    // The first guest is still on its way out when the same quest row is started again. Its
    // departure must not close the new invitation, so the quest has to be in STATE_CHALLENGE after
    // it has gone.
    Invite(QuestData::InviteVehicles::Horse, plan->Place(ChipModel::ID_INN1));
    ASSERT_TRUE(TickUntil([&] { return !guest; }, 1000));
    EXPECT_EQ(quest.state_, QuestData::STATE_CHALLENGE);
}

TEST_F(Walker, InAnOxCartWaitsForARoomAsLongAsOnFoot) {
    using enum QuestData::InviteVehicles;
    for (const auto vehicle : {Horse, Cow}) {
        SCOPED_TRACE(static_cast<int32_t>(vehicle));
        Building& inn = plan->Place(ChipModel::ID_INN1);
        QuestData& quest = Invite(vehicle, inn);
        ASSERT_TRUE(TickUntil([&] { return quest.human_ != nullptr; }, 5000));
        const Human::HumanRef guest = quest.human_;
        // The inn goes while the guest is still on its way, and for 200 ticks there is none. The
        // guest must not leave in that time, but take a room in the next inn.
        Map().Destruct(*inn.Mapchip());
        Ticks(200);
        Building& next = plan->Place(ChipModel::ID_INN1);
        // Also stops when the guest has gone, so that the reference is not followed when empty.
        // The next line tells which of the two it was.
        EXPECT_TRUE(TickUntil([&] { return !guest || guest->Check(Human::FLAG_CHECKIN); }, 1000));
        EXPECT_TRUE(guest);
        if (guest) guest->Dispose();
        Ticks(400);
        plan->Remove(next);
    }
}

// --- Mounts and shikigami -----------------------------------------------------------------------------------

TEST_F(Walker, BuysEachMountRidesItHomeAndGetsOffAtTheDoor) {
    Character& chara = *resident->GetCharacter();
    const library::Location gate = Map().entryPoints_.at(0)->GetInGate();
    for (const VehicleData* const mount : VehicleData::data()) {
        SCOPED_TRACE(mount->name_);
        const std::string name = "mount" + std::to_string(mount->id_);
        resident->ChangeState(Human::STATE_NORMAL);
        resident->Position = Map().GetCellCenter(gate.Xi - 12, Map().wallBottom_ - 9);
        // One coin short of the price, yet the mount is bought and the purse ends at 0, not at -1.
        // A ride count of 0 stands for a mount that is owned but has not been ridden.
        resident->money_ = mount->price_ - 1;
        resident->task_->AddGetVehicle(mount->id_);
        Ticks(33), LookAt(*resident, name + "_1"), Ticks(22), LookAt(*resident, name + "_2");
        EXPECT_EQ(resident->Money(), 0);
        EXPECT_EQ(library::At(chara.vehicleRideCount_, mount->id_), 0);

        resident->task_->Clear();
        resident->rideOnVehicle_ = -1;
        resident->ReturnHome();
        // Set after ReturnHome, so that a mount picked there cannot take the place of the one this
        // round is about.
        resident->rideOnVehicleResearve_ = mount->id_;
        ASSERT_TRUE(TickUntil([&] { return resident->task_->FirstId() == HumanTask::ID_RIDE_ON; }, 10));
        Ticks(4), LookAt(*resident, name + "_3"), Ticks(30), LookAt(*resident, name + "_4");
        EXPECT_EQ(resident->GetMoveSpeed(), GetMountSpeed(*mount));
        ASSERT_TRUE(TickUntil([&] { return resident->task_->FirstId() == HumanTask::ID_RIDE_OFF; }, 400));
        EXPECT_EQ(resident->GetLocation(), TownPlan::GetDoorstep(*resident->home_));
        Ticks(7), LookAt(*resident, name + "_5");
        ASSERT_TRUE(TickUntil([&] { return resident->state_ == Human::STATE_HOME; }, 100));
        EXPECT_EQ(library::At(chara.vehicleRideCount_, mount->id_), 1);
    }
}

TEST_F(Walker, TakesItsHorseOnlyForALongTrip) {
    library::At(resident->GetCharacter()->vehicleRideCount_, int32_t{VehicleData::ID_HORSE}) = 0;
    const auto count_rides = [&](int32_t cellsAway) {
        const library::Location door = TownPlan::GetDoorstep(*resident->home_);
        // The 1 is added because the cell at the door counts too: 5 cells away means four steps
        // from the door.
        resident->Position = Map().GetCellCenter(door.Xi - cellsAway + 1, door.Yi);
        int32_t rides = 0;
        for (int32_t i = 0; i < 200; ++i) {
            resident->SetRideVehicle(*resident->home_);
            rides += resident->rideOnVehicleResearve_ == VehicleData::ID_HORSE;
        }
        return rides;
    };
    EXPECT_EQ(count_rides(5), 0);
    // The ratio is a percentage, so 200 tries should give twice its value. A ratio of 40, say,
    // would mean about 80 rides.
    EXPECT_NEAR(count_rides(20), 2 * VehicleData::Get(VehicleData::ID_HORSE).ratio_, 30);
}

TEST_F(Walker, AShikigamiWorksUntilItIsTiredAndGoesBackIntoTheHall) {
    // Keeps the resident idle for longer than all the waits below together, which come to less
    // than 9000 ticks.
    resident->task_->AddWait(10'000);
    const Building& hall = plan->Place(ChipModel::ID_TOWN_HALL);
    for (const int32_t model : {ChipModel::ID_FARM, ChipModel::ID_FIELD, ChipModel::ID_WAREHOUSE}) plan->Place(model);
    const int32_t row = MonsterData::GetList(MonsterData::Types::Shikigami).front()->id_;
    const Human::HumanRef spirit =
        App().World().Add(std::make_shared<Human>(&Map(), Human::TYPE_TOWN_SHIKIGAMI, row)).get();
    spirit->Position = hall.GetUsagePosition(0, 0);
    // The stamina must last for one full round of working, carrying and delivering, and still run
    // out within the 5000 ticks at the end.
    spirit->stamina_ = 400;
    ASSERT_TRUE(TickUntil([&] { return spirit->task_->FirstId() == HumanTask::ID_WORK; }, 300));
    LookAt(*spirit, "spirit_works");
    ASSERT_TRUE(TickUntil([&] { return spirit->carry_.has_value(); }, 3000));
    Ticks(25), LookAt(*spirit, "spirit_carries");
    EXPECT_TRUE(TickUntil([&] { return !spirit->carry_; }, 500));
    EXPECT_TRUE(TickUntil([&] { return !spirit; }, 5000));
}

}  // namespace
}  // namespace game
