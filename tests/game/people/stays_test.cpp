// Every building that can be visited is visited, both ways round, by a resident and by a traveller. With MIYAKO_SHOTS
// the residents' stays leave a row of pictures each. To look at one building, by its id in chips.txt:
//
//     MIYAKO_BUILDING=14 MIYAKO_SHOTS=/tmp/shots build/dev/tests/test_game_people --gtest_filter='*EveryBuilding*'
#include <cstdlib>
#include <map>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/vehicle_data.h"
#include "game/people/building_choice.h"
#include "game/people/group_play.h"
#include "game/people/human.h"
#include "game/people/stays/stay.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/farm.h"
#include "game/town/behaviours/hunaasobi.h"
#include "game/town/behaviours/onsen.h"
#include "game/town/behaviours/park.h"
#include "game/town/behaviours/sangaku.h"
#include "game/town/map/game_map.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "tests/game/people/planned_town.h"

namespace game {
namespace {

using Facing = TownPlan::Facing;
using library::Location;

// Each test puts a building up with Build, brings people to its door with Bring, sends them in
// with Send and lets Watch run the game until they have left. Build uses the same plot again and
// again, so a test that loops must call Dismiss before the next building.
class Stays : public PlannedTown {
protected:
    static constexpr int32_t LONGEST_VISIT = 900;  // ticks, with the way there

    void SetUp() override {
        PlannedTown::SetUp();
        for (Character* const traveller : Character::travellers_)
            traveller->repeater_ = Character::REPEATER_MAX;  // no gifts
        home = &plan->Place(ChipModel::ID_HOUSE1);
        inn = &plan->Place(ChipModel::ID_INN1);
    }

    // In a block of its own, at the corner of two streets.
    Building& Build(int32_t model, Facing facing) {
        const Location corner = Map().entryPoints_.at(0)->GetInGate();
        // The anchor depends on the facing alone. With the gate at column 30 a building that faces
        // down is placed at column 21 and one that faces right at column 29, both in row
        // wallBottom_ - 10.
        const Location anchor(corner.Xi - (facing == Facing::Down ? 9 : 1), Map().wallBottom_ - 10);
        plan->PlaceAt(model, facing, anchor);
        Building& building = *Map().GetBuildingFromLocation(anchor.Xi, anchor.Yi);
        building.massBuyWait_ = INT32_MAX;
        building.SetFukidashiObject(nullptr);
        return building;
    }

    // It stands before the door with nothing to do, and goes home when it has done what it is told.
    Human& Bring(int32_t type, const Building& building, std::size_t who = 0) {
        Human& human = type == Human::TYPE_RESIDENTS ? plan->AddLodger(*TownPlan::GetSettlers().at(who), *home)
                                                     : plan->AddGuest(*Character::travellers_.at(who), *inn);
        human.ChangeState(Human::STATE_NORMAL);
        human.Position = Map().GetCellCenter(TownPlan::GetDoorstep(building));
        human.money_ = 150;  // too little for a mount
        return human;
    }

    // The line for the building is joined first and the stay is added behind it. The company holds
    // only the others, not the one who is sent, and it is moved from at the end, so is_seated has
    // to be worked out before.
    static void Send(Human& human, Building& building, std::vector<Human*> company = {}) {
        const bool is_seated = !company.empty() && SeatsPlayersInOrder(building);
        human.visit_ = &building;
        human.StartQueue(&building, is_seated ? GroupGame::GUEST_NODES : 0, is_seated ? 0 : -1, false);
        human.task_->AddStay(-1, -1, 0);
        ArrangeGame(human, building, std::move(company));
    }

    // Until all have left it. Returns the ticks for which the first of them stayed.
    int32_t Watch(const Building& building, const std::vector<Human*>& visitors, const std::string& name = "") {
        // TargetBuild decides who is still there, so the way to the door and the waiting keep the
        // loop going too, though they are not counted in stayed.
        const auto is_there = [&](const Human* human) { return human->TargetBuild() == &building; };
        int32_t stayed = 0;
        bool is_inside = true;
        for (int32_t tick = 0; tick < LONGEST_VISIT && std::ranges::any_of(visitors, is_there); ++tick) {
            // Only the first of the visitors is timed, from the tick his queue step is over until
            // the building is no longer his target. The order of the list therefore matters to
            // whoever uses the result.
            const bool stays = visitors.front()->task_->FirstId() != HumanTask::ID_QUEUE && is_there(visitors.front());
            stayed += stays;
            // With pictures every 22 ticks they fall on 15, 37 and 59 and are named _115, _137 and
            // _159, so that they sort by time. Draw runs a frame itself, which is why this turn
            // must not call Ticks as well.
            if (stays && stayed % GetTicksBetweenPictures() == 15 && !name.empty())
                Draw(building, name + "_" + std::to_string(100 + stayed));
            else Ticks();
            for (Human* const visitor : visitors) {
                ExpectToUseTheDoor(*visitor, building);
                if (visitor->task_->FirstId() != HumanTask::ID_STAY) continue;
                is_inside &= visitor->GetBuilding() == &building;
                ExpectToLookAwake(*visitor, building);
            }
        }
        EXPECT_TRUE(is_inside)
            << "The painter's AddPlace puts a visitor into the street, where others may call him away";
        EXPECT_FALSE(std::ranges::any_of(visitors, is_there)) << visitors.front()->task_->ToString();
        return stayed;
    }

    // Drawing is most of what these tests cost.
    static int32_t GetTicksBetweenPictures() { return std::getenv("MIYAKO_SHOTS") ? 22 : 66; }

    // A step counts only if it crosses the edge of the footprint, inwards or outwards. Then one of
    // its two cells must lie just past the front edge. It is to be called after every tick, since
    // it sees no more than the step from LastPosition to the present place.
    static void ExpectToUseTheDoor(const Human& human, const Building& building) {
        const Location from = Map().GetCellLocation(human.LastPosition), to = human.GetLocation();
        const library::Rect inside = building.GetFootprint();
        if (inside.Contains(from.Xi, from.Yi) == inside.Contains(to.Xi, to.Yi) || building.Core()->Passing()) return;
        // The larger coordinate is the outer cell for both directions of walking. With columns 10
        // to 12 inside and Right at 13, a step between 12 and 13 passes, one between 9 and 10
        // gives 10 and fails, and one along column 12 through the side gives 12 and fails.
        const bool is_at_front = building.IsTurned() ? std::max(from.Xi, to.Xi) == inside.Right()
                                                     : std::max(from.Yi, to.Yi) == inside.Bottom();
        EXPECT_TRUE(is_at_front) << "through a wall, from " << from.ToString() << " to " << to.ToString();
    }

    // Who has slept through a frame of his stay looks as if its script had run.
    static void ExpectToLookAwake(Human& visitor, const Building& building) {
        library::Task& stay = *visitor.task_->First();
        const int32_t frame = stay.Frame;
        // Wake makes up for a frame slept through and moves Frame on. If Frame has not moved, the
        // visitor was awake and there is nothing to compare.
        visitor.Wake();
        if (stay.Frame == frame) return;
        const auto look = [&] {
            library::ByteArrayOutputStream stream;
            if (stay.Paint) stay.Paint->Serialize(stream);
            for (const framework::ChipObject& object : building.Objects) object.Serialize(stream);
            for (const int32_t part : visitor.gadget_) library::StreamUtil::WriteInt(stream, part);
            return stream.ToByteArray();
        };
        const library::Bytes asleep = look();
        // Takes back the frame that Wake added, so that Update runs that same frame again, this
        // time through the script. A stay that Wake brought from 40 to 41 starts from 40 once
        // more.
        --stay.Frame, --stay.Count;
        visitor.task_->Update();
        EXPECT_EQ(look(), asleep) << "in frame " << stay.Frame;
    }

    void Draw(const Building& building, const std::string& name) {
        App().World().Camera.SetCenter(library::PointF(building.GetCenter()) - library::PointF(0, 10));
        Frames();
        Shot(name);
    }

    // At rest means that each object is as visible as in original_ and stands at its InitialFrame.
    // An object that a script has switched on and not off again fails here.
    static void ExpectAtRest(const Building& building) {
        if (building.ModelId() == ChipModel::ID_RANCH) return;  // its animals graze by themselves
        for (const framework::ChipObject& object : building.Objects) {
            EXPECT_EQ(object.Show, object.original_->Show) << "object " << object.Id;
            EXPECT_EQ(object.Frame, object.InitialFrame()) << "object " << object.Id;
        }
    }

    // The visitors go first, so that none is left with a building that has been pulled down, and
    // the effects last, so that the next building on this plot starts with a clean picture. The
    // caller must be done with both.
    void Dismiss(const std::vector<Human*>& visitors, Building& building) {
        for (Human* const visitor : visitors) visitor->Dispose();
        Map().Destruct(*building.Mapchip(), false);
        TownPlan::DropEffects();
    }

    static std::string GetName(const Building& building) {
        return std::to_string(100 + building.ModelId()) + (building.IsTurned() ? "r" : "d");
    }

    Building *home = nullptr, *inn = nullptr;
};

// Frames of a resident's stay, where they are the script's own and depend on no draw.
const std::map<int32_t, int32_t> SCRIPT_LENGTHS = {
    {ChipModel::ID_FISH_STORE, 100},  {ChipModel::ID_VEGETABLE_STORE, 100}, {ChipModel::ID_FLOWER_STORE, 100},
    {ChipModel::ID_RICE, 115},        {ChipModel::ID_UDONYA, 115},          {ChipModel::ID_KORIYA, 115},
    {ChipModel::ID_CHAYA, 110},       {ChipModel::ID_SAKAYA, 110},          {ChipModel::ID_MANJU, 25 + 75},
    {ChipModel::ID_SOBA, 25 + 65},    {ChipModel::ID_KARAGASHI, 25 + 75},   {ChipModel::ID_TOUKEI, 120},
    {ChipModel::ID_GOKAIJO, 160},     {ChipModel::ID_GICCHOUBA, 134},       {ChipModel::ID_TSURIDONO, 142},
    {ChipModel::ID_RANCH, 110},       {ChipModel::ID_HUREAI, 100},          {ChipModel::ID_KESYOU, 142},
    {ChipModel::ID_YUYA, 136},        {ChipModel::ID_ONSEN, 160},           {ChipModel::ID_DAIBUTSU, 125},
    {ChipModel::ID_SHRINE, 134},      {ChipModel::ID_KANGEN, 130},          {ChipModel::ID_KAGURA, 126 + 20},
    {ChipModel::ID_SANGAKU, 162 + 20}};

// Four runs, each type of visitor with each facing. The buildings are looped over inside the test,
// because googletest makes the parameters before SetUpTestSuite has started the game.
class EveryBuilding : public Stays, public testing::WithParamInterface<std::tuple<int32_t, Facing>> {};

TEST_P(EveryBuilding, IsVisitedPaidOnceAndLeftAsItWas) {
    const auto [type, facing] = GetParam();
    const char* const only = std::getenv("MIYAKO_BUILDING");
    // Without MIYAKO_BUILDING all but the park are wanted. A park needs two people who meet, so it
    // has a test of its own, and naming its id here finds no building.
    const auto is_wanted = [&](const ChipModel* model) {
        return model->id_ != ChipModel::ID_PARK && (!only || std::to_string(model->id_) == only);
    };
    ASSERT_TRUE(std::ranges::any_of(ChipModel::visitBuilds_, is_wanted))
        << "nobody visits " << only << ": has it the flag VISIT in chips.txt?";
    for (const ChipModel* const model : ChipModel::visitBuilds_) {
        if (!is_wanted(model)) continue;
        SCOPED_TRACE(model->name_ + " " + std::to_string(model->id_));
        Building& building = Build(model->id_, facing);
        Human& visitor = Bring(type, building, static_cast<std::size_t>(facing == Facing::Right));
        int32_t least = 0, most = 0;
        // The bounds are read before anybody pays. With 10 and 15, a visitor who is charged twice
        // has spent at least 20 and fails the upper one.
        building.GetTotalCharge(least, most);
        Send(visitor, building);
        const int32_t stayed = Watch(building, {&visitor}, type == Human::TYPE_RESIDENTS ? GetName(building) : "");

        EXPECT_EQ(building.visitors_, 1);
        EXPECT_GE(visitor.consumeMoney_, least);
        EXPECT_LE(visitor.consumeMoney_, most);
        EXPECT_TRUE(visitor.stayPayCharge_ && visitor.stayPaySatisfaction_)
            << "Neither its script nor payChargeFrame and paySatisfactionFrame in chips.txt say when both are due";
        EXPECT_EQ(visitor.lastStayModelId_, model->id_);
        if (const auto length = SCRIPT_LENGTHS.find(model->id_); length != SCRIPT_LENGTHS.end()) {
            // The table is for residents; a traveller takes 20 ticks more, which makes 120 at the
            // fish store. Buildings that are not in the table are held only to LONGEST_VISIT.
            EXPECT_EQ(stayed, length->second + (type == Human::TYPE_TRAVELLER ? 20 : 0));
        }
        ExpectAtRest(building);
        // Watch stops when the building is no longer the visitor's target, which can be before he
        // is through the door. These 50 ticks cover the way out.
        for (int32_t tick = 0; tick < 50; ++tick) Ticks(), ExpectToUseTheDoor(visitor, building);
        EXPECT_NE(visitor.GetBuilding(), &building);
        Dismiss({&visitor}, building);
    }
}

INSTANTIATE_TEST_SUITE_P(, EveryBuilding,
                         testing::Combine(testing::Values(Human::TYPE_RESIDENTS, Human::TYPE_TRAVELLER),
                                          testing::Values(Facing::Down, Facing::Right)));

TEST_F(Stays, ThoseWhoWaitStandOnTheStreetAndAllGetTheirTurn) {
    for (const int32_t model : {ChipModel::ID_RICE, ChipModel::ID_MANJU, ChipModel::ID_OTERA, ChipModel::ID_HUREAI,
                                ChipModel::ID_TSURIDONO, ChipModel::ID_ONSEN}) {
        for (const Facing facing : {Facing::Down, Facing::Right}) {
            SCOPED_TRACE(model);
            Building& building = Build(model, facing);
            std::vector<Human*> visitors;
            // Three more than there is room for, so that some must wait. With room for 2 there are
            // 5 visitors, and visitors_ has to reach 5 at the end.
            for (int32_t i = 0; i < building.GetUsageCapacity(0) + 3; ++i) {
                Send(*visitors.emplace_back(&Bring(Human::TYPE_RESIDENTS, building, i)), building);
            }
            Ticks(model == ChipModel::ID_MANJU ? 28 : 60);
            Draw(building, GetName(building) + "9_line");
            for (const Human* const visitor : visitors) {
                // Only those who wait for group 0 must be outside. Who waits for a later group of
                // nodes may do so indoors.
                if (visitor->IsWaiting() && visitor->targetNodeGroup_ == 0) {
                    EXPECT_EQ(visitor->GetBuilding(), nullptr);
                }
            }
            Watch(building, visitors);
            EXPECT_EQ(building.visitors_, std::ssize(visitors));
            Dismiss(visitors, building);
        }
    }
}

TEST_F(Stays, EverybodyInAGameOfSeveralPaysAndIsSatisfied) {
    struct Case {
        int32_t model, players, charges;  // for each
    };
    for (const Case game : {Case{ChipModel::ID_TOUKEI, 2, 1},
                            {ChipModel::ID_SUMOGOYA, 2, 1},
                            {ChipModel::ID_KEMARI, 2, 2},
                            {ChipModel::ID_KEMARI, 4, 4}}) {
        for (const Facing facing : {Facing::Down, Facing::Right}) {
            SCOPED_TRACE(std::to_string(game.model) + " for " + std::to_string(game.players));
            Building& building = Build(game.model, facing);
            std::vector<Human*> players;
            for (int32_t i = 0; i < game.players; ++i) {
                players.push_back(&Bring(i == 1 ? Human::TYPE_TRAVELLER : Human::TYPE_RESIDENTS, building, i));
            }
            if (facing == Facing::Right) std::ranges::reverse(players);  // the chooser is updated last
            int32_t least = 0, most = 0;
            building.GetTotalCharge(least, most);
            // The front of the list chooses the game, and Watch times the same person. After the
            // reversal that is the last one brought.
            Send(*players.front(), building, {players.begin() + 1, players.end()});
            EXPECT_GT(Watch(building, players, GetName(building) + std::to_string(game.players)), 150);
            for (const Human* const player : players) {
                EXPECT_GE(player->consumeMoney_, least * game.charges);
                EXPECT_LE(player->consumeMoney_, most * game.charges);
                if (game.players == 2) { EXPECT_TRUE(player->stayPaySatisfaction_); }
            }
            EXPECT_FALSE(GroupGame::Of(building)->IsArranged());
            ExpectAtRest(building);
            Dismiss(players, building);
        }
    }
}

TEST_F(Stays, NobodyWaitsForEverForAPlayerWhoIsCalledAway) {
    for (const int32_t model : {ChipModel::ID_TOUKEI, ChipModel::ID_SUMOGOYA, ChipModel::ID_KEMARI}) {
        // Player 0 chose the game and player 1 was asked along. Each of them is taken away after 1
        // tick, when the visit has barely begun, and after 45 and 110, further into it.
        for (const auto& [leaver, tick] : {std::pair{0, 1}, {1, 1}, {0, 45}, {1, 45}, {0, 110}, {1, 110}}) {
            SCOPED_TRACE(std::to_string(model) + ": " + std::to_string(leaver) + " at " + std::to_string(tick));
            Building& building = Build(model, Facing::Down);
            const std::vector players{&Bring(Human::TYPE_RESIDENTS, building, 0),
                                      &Bring(Human::TYPE_RESIDENTS, building, 1)};
            Send(*players[0], building, {players[1]});
            Ticks(tick);
            library::At(players, leaver)->Dispose();
            Human* const other = library::At(players, 1 - leaver);
            // Watch is the real test: if the other goes on waiting for his partner, it runs to
            // LONGEST_VISIT and fails. The leaver is disposed of already, so only the other is
            // watched and dismissed.
            Watch(building, {other});
            EXPECT_FALSE(GroupGame::Of(building)->IsArranged());
            Dismiss({other}, building);
        }
    }
}

TEST_F(Stays, TwoWhoMeetInAParkLearnWhatWasPlanned) {
    Building& building = plan->Place(ChipModel::ID_PARK);
    const std::vector pair{&Bring(Human::TYPE_RESIDENTS, building, 0), &Bring(Human::TYPE_RESIDENTS, building, 1)};
    const auto add_up = [&] {
        return framework::VfUtil::Sum(pair[0]->GetCharacter()->status_) +
               framework::VfUtil::Sum(pair[1]->GetCharacter()->status_);
    };
    pair[1]->interactWill_ = 100;
    // UsePark may say no, so it is asked again until it agrees; the fifty-first refusal fails the
    // test.
    for (int32_t tries = 0; !UsePark(*pair[0]); ++tries) ASSERT_LT(tries, 50);
    const Park& park = *building.GetExtension<Park>();
    // Taken before the visit, when statusUp_ already holds what was planned. Gains of 3 and 2 on a
    // sum of 100 must give 105 once both have left, whichever of the two gets them.
    int32_t expected = add_up();
    for (const Park::Lesson& lesson : park.statusUp_) expected += lesson.gain;
    EXPECT_THAT(park.statusUp_.size(), testing::AllOf(testing::Ge(2u), testing::Le(4u)));

    Watch(building, pair, GetName(building));
    EXPECT_EQ(add_up(), expected);
    EXPECT_EQ(pair[0]->interactWill_ + pair[1]->interactWill_, 0);
    EXPECT_FALSE(UsePark(*pair[0]));  // the park rests
}

TEST_F(Stays, AFarmerIsPaidReapsAndSellsTheHarvest) {
    plan->Place(ChipModel::ID_WAREHOUSE);
    for (const auto& [model, times] : {std::pair{ChipModel::ID_FARM, 1}, {ChipModel::ID_FIELD, 2}}) {
        Building& field = Build(model, Facing::Down);
        Human& farmer = Bring(Human::TYPE_RESIDENTS, field);
        field.GetExtension<Farm>()->crops_ = 900;
        const int32_t purse = farmer.Money(), wage = farmer.GetCharacter()->GetWage();
        Send(farmer, field);
        Watch(field, {&farmer}, GetName(field));
        EXPECT_EQ(farmer.Money(), purse + wage);

        ASSERT_TRUE(TickUntil([&] { return farmer.carry_.has_value(); }, 20));
        EXPECT_EQ(*farmer.carry_, field.GetLandValue() * times);
        EXPECT_EQ(field.GetExtension<Farm>()->crops_, 0);
        // A reference, so it shows the later payment, while expected is a copy made before it. The
        // load has to be read at that point too, since the delivery empties carry_.
        const int64_t& income =
            App().recordReports_[AppData::REPORTTERM_YEAR][AppData::REPORTTYPE_IN][AppData::REPORT_FACILITY];
        const int64_t expected = income + *farmer.carry_;
        ASSERT_TRUE(TickUntil([&] { return !farmer.carry_; }, LONGEST_VISIT));
        EXPECT_EQ(income, expected);
        Dismiss({&farmer}, field);
    }
}

TEST_F(Stays, TheBathStaysTheirsUntilTheLastOfThemHasLeft) {
    Building& spring = Build(ChipModel::ID_ONSEN, Facing::Down);
    Human &first = Bring(Human::TYPE_RESIDENTS, spring), &second = Bring(Human::TYPE_RESIDENTS, spring);
    int32_t& gender = spring.GetExtension<Onsen>()->gender_;
    gender = first.GetGender();
    Send(first, spring);
    // The wait of 50 ticks and the head start of 40 let the second come later, so that he still
    // has the bath when the first leaves. Were he gone too, gender_ would be ANYBODY at that
    // check.
    second.task_->AddWait(50);
    Ticks(40);
    Send(second, spring);
    Watch(spring, {&first});
    EXPECT_EQ(gender, second.GetGender());
    Watch(spring, {&second});
    EXPECT_EQ(gender, Onsen::ANYBODY);
}

TEST_F(Stays, ABathWhoseBatherNeverCameIsOpenToTheOtherSex) {
    Building& spring = Build(ChipModel::ID_ONSEN, Facing::Down);
    Human &bather = Bring(Human::TYPE_RESIDENTS, spring), &guest = Bring(Human::TYPE_TRAVELLER, spring);
    // Genders are 0 and 1, so the subtraction names the other one. The bath is thereby closed to
    // the guest, whatever the bather is.
    spring.GetExtension<Onsen>()->gender_ = 1 - guest.GetGender();
    Send(bather, spring);
    EXPECT_FALSE(BuildingChoice(guest).ChooseOuting());
    // No tick has passed since Send, so the bather has never been inside; CallAway alone must open
    // the bath again.
    Stay::CallAway(bather);
    EXPECT_TRUE(BuildingChoice(guest).ChooseOuting());
}

TEST_F(Stays, WhoIsCalledAwayFromThePondLeavesTheBoatAtItsJetty) {
    Building& pond = Build(ChipModel::ID_HUNAASOBI, Facing::Down);
    // A reference to the live flag: it is false while the boat is out and must be true again
    // straight after CallAway, with no tick between.
    const bool& is_moored = pond.GetExtension<Hunaasobi>()->showShip_;
    Human& visitor = Bring(Human::TYPE_RESIDENTS, pond);
    Send(visitor, pond);
    ASSERT_TRUE(TickUntil([&] { return !is_moored; }, LONGEST_VISIT));
    Stay::CallAway(visitor);
    EXPECT_TRUE(is_moored);
    EXPECT_EQ(visitor.TargetBuild(), nullptr);
}

TEST_F(Stays, WorkOnABuildingSendsItsVisitorAwayUnpaidAndFreesTheSeat) {
    Building& shop = Build(ChipModel::ID_RICE, Facing::Down);
    Human& visitor = Bring(Human::TYPE_RESIDENTS, shop);
    Send(visitor, shop);
    // The work has to start while the visit is under way but before the charge is paid, or the
    // check for no money spent would fail. The first object coming into view marks that moment.
    ASSERT_TRUE(TickUntil([&] { return shop.Objects[0].Show; }, LONGEST_VISIT));
    shop.StartWorking(Building::WorkingModes::Upgrade, 1000, false);
    Ticks();
    EXPECT_EQ(visitor.TargetBuild(), nullptr);
    EXPECT_EQ(visitor.consumeMoney_, 0);
    ExpectAtRest(shop);
}

TEST_F(Stays, AShowGoesOnForWhoIsStillThereAndLeavesTheStageTidyForNobody) {
    Building& hall = Build(ChipModel::ID_SANGAKU, Facing::Down);
    Sangaku& stage = *hall.GetExtension<Sangaku>();
    // Object 4 shows while the dance runs; object 6 stays for as long as somebody watches, even
    // when the dancer is idle again.
    const auto is_playing = [&] { return hall.Objects[4].Show; };
    std::vector<Human*> visitors;
    for (const std::size_t who : {0, 1}) Send(*visitors.emplace_back(&Bring(Human::TYPE_RESIDENTS, hall, who)), hall);
    ASSERT_TRUE(TickUntil(is_playing, LONGEST_VISIT));
    Stay::CallAway(*visitors[0]);
    EXPECT_TRUE(is_playing());
    EXPECT_EQ(stage.dancerState_, Sangaku::STATE_RUN);
    ASSERT_TRUE(TickUntil([&] { return stage.dancerState_ == Sangaku::STATE_IDLE; }, stage.FRAME_LENGTH));
    EXPECT_TRUE(hall.Objects[6].Show) << "until the spectator has left";

    stage.AddAudience();  // somebody comes in as the last one leaves
    Stay::CallAway(*visitors[1]);
    EXPECT_EQ(stage.danceCount_, 1);
    // A dance that nobody is left to see must still run out and tidy up after itself; one tick
    // past FRAME_LENGTH has to be enough for that.
    Ticks(stage.FRAME_LENGTH + 1);
    ExpectAtRest(hall);

    Send(*visitors[0], hall);
    ASSERT_TRUE(TickUntil(is_playing, LONGEST_VISIT));
    hall.StartWorking(Building::WorkingModes::Upgrade, 1000, false);
    Ticks(stage.FRAME_LENGTH);
    ExpectAtRest(hall);
}

TEST_F(Stays, AMassPurchasePaysFiveTimesTheMostAndHoldsTheStayUntilItsShowIsOver) {
    Building& shop = Build(ChipModel::ID_FISH_STORE, Facing::Down);
    Human& buyer = Bring(Human::TYPE_TRAVELLER, shop);
    Send(buyer, shop);
    ASSERT_TRUE(TickUntil([&] { return shop.visitors_ == 1; }, LONGEST_VISIT));
    buyer.stayMassBuy_ = true;
    buyer.massBuyCharge_ = Human::MassPurchase{0, 5 * shop.GetCharge()};
    // Watch starts late here, so its result is only the rest of the stay after the visit was
    // counted. That makes 159 ticks, where a traveller's whole ordinary stay takes 120.
    EXPECT_EQ(Watch(shop, {&buyer}, "mass"), 80 + 79);
    EXPECT_EQ(buyer.consumeMoney_, 5 * shop.GetCharge());
    EXPECT_GT(buyer.addSatisfactionValue_, 0);
}

TEST_F(Stays, WhoBuysTheWholeStockDoesNotThinkOfAMount) {
    constexpr int32_t CAMEL = 2;
    Building& draper = Build(VehicleData::Get(CAMEL).build_, Facing::Down);
    Human& buyer = Bring(Human::TYPE_RESIDENTS, draper);
    // PayCharge is called without a stay, so what it needs is set here. The 1000 replaces the 150
    // from Bring, which is too little for a mount and would hide the difference between the two
    // payments.
    buyer.stayPayFacility_ = &draper;
    buyer.money_ = 1000;
    buyer.stayMassBuy_ = true;
    buyer.massBuyCharge_ = Human::MassPurchase{0, 5 * draper.GetCharge()};
    // The mass purchase has to come first, while stayGetVehicle_ is still -1. The ordinary payment
    // afterwards sets it to 2 and shows that the buyer could have had the mount all along.
    buyer.PayCharge(draper, 0);
    EXPECT_EQ(buyer.stayGetVehicle_, -1);
    buyer.stayMassBuy_ = false;
    buyer.PayCharge(draper, 0);
    EXPECT_EQ(buyer.stayGetVehicle_, CAMEL);
}

}  // namespace
}  // namespace game
