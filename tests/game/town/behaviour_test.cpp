// What single kinds of buildings do.
#include <cmath>

#include "game/data/character.h"
#include "game/people/human.h"
#include "game/town/behaviours/gicchouba.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/inn.h"
#include "game/town/behaviours/kagura.h"
#include "game/town/behaviours/kemari.h"
#include "game/town/behaviours/park.h"
#include "game/town/behaviours/sangaku.h"
#include "game/town/behaviours/sumogoya.h"
#include "tests/game/town/town_fixture.h"

namespace game {
namespace {

class BehaviourTest : public TownTest {
protected:
    // Puts the building on the same cell for every kind and returns its extension. The building
    // owns that extension, so the reference must not be used after the building is removed or the
    // town reloaded.
    template <class T>
    static T& PutFor(int32_t model) {
        return library::Deref(Put(model, 27, 21).GetExtension<T>());
    }
    static void Run(Behaviour& behaviour, int32_t ticks) {
        for (int32_t i = 0; i < ticks; ++i) behaviour.Update();
    }
    // The index is looked up afresh on each call, so it may name someone else once a human has
    // gone; keep the Id where the person matters.
    static Human& Resident(std::size_t index) { return *App().World().GetObjects<Human>()[index]; }
};

TEST_F(BehaviourTest, AHouseGrowsOnlyWhileItsResidentIsThere) {
    // skip is false so that the house stays under construction, the state in which
    // IsWorkingAdvance means something.
    Building& site = *Map().Build(ChipModel::ID_HOUSE2, 25, 20, 0, /*skip=*/false)->Building();
    House& house = *site.GetExtension<House>();
    house.Update();
    EXPECT_TRUE(site.IsWorkingAdvance) << "carpenters build a vacant one";
    house.charaId_ = Resident(0).charaId_;
    for (const int32_t state : {Human::STATE_NORMAL, Human::STATE_HOME}) {
        Resident(0).state_ = state;
        house.Update();
        EXPECT_EQ(site.IsWorkingAdvance, state == Human::STATE_HOME);
    }
}

TEST_F(BehaviourTest, AnInnKeepsItsGuestsThroughASaveAndForgetsWhoHasGone) {
    Inn& inn = PutFor<Inn>(ChipModel::ID_INN1);
    const int64_t staying = Resident(1).Id;
    inn.AddGuest(Resident(0));
    inn.AddGuest(Resident(1));
    // The invitation counts as one more stay, so two guests make 3, and 2 after one of them is
    // disposed of.
    inn.inviteQuestId_ = 5;
    EXPECT_EQ(inn.GetStayNum(), 3);
    Resident(0).Dispose();
    EXPECT_EQ(inn.GetStayNum(), 2);

    CloseScreens();
    SaveAndLoad();
    // Loading builds the objects anew, so the inn is found again by its cell and the guest by the
    // Id noted before.
    const Inn& loaded = *Cell(27, 21).Building()->GetExtension<Inn>();
    ASSERT_EQ(loaded.GetGuests().size(), 1U);
    EXPECT_EQ(loaded.GetGuests()[0]->Id, staying);
}

TEST_F(BehaviourTest, ThoseWhoAreElsewhereLoseTheirPlaceInThePark) {
    Park& park = PutFor<Park>(ChipModel::ID_PARK);
    // Neither entry has a right to its place: the resident is not in the park, and the other id is
    // made up.
    park.humanIds_ = {Resident(0).Id, 123456};
    park.ResetWait();
    Frames(20);
    EXPECT_THAT(park.humanIds_, testing::Each(Park::NOBODY));
    EXPECT_EQ(park.wait_, 180);
}

TEST_F(BehaviourTest, ALateSpectatorBooksAnotherShow) {
    Kagura& stage = PutFor<Kagura>(ChipModel::ID_KAGURA);
    EXPECT_EQ(stage.AddAudience(), 126);
    Run(stage, 19);
    EXPECT_EQ(stage.AddAudience(), 126);
    EXPECT_EQ(stage.GetDancerPose(), 3);
    Run(stage, 1);
    // Up to tick 19 a spectator is told 126, the length of one show. At tick 20 he is too late:
    // the 106 ticks left of this show and 126 of the next make 232, and the stage goes idle
    // exactly on the 232nd tick from here.
    EXPECT_EQ(stage.AddAudience(), 232);
    Run(stage, 231);
    EXPECT_EQ(stage.dancerState_, Kagura::STATE_RUN);
    Run(stage, 1);
    EXPECT_EQ(stage.dancerState_, Kagura::STATE_IDLE);
}

TEST_F(BehaviourTest, TheStarsOfTheAcrobatHallComeLateAndLeaveAtTheEnd) {
    Sangaku& hall = PutFor<Sangaku>(ChipModel::ID_SANGAKU);
    const framework::ChipObject& juggler = hall.GetBuilding().Objects[4];
    hall.AddAudience();
    Run(hall, 59);
    EXPECT_FALSE(juggler.Show);
    Run(hall, 21);
    EXPECT_TRUE(juggler.Show);
    EXPECT_EQ(juggler.Frame, juggler.InitialFrame() + 2);
    // This makes 162 ticks in all. The juggler was hidden at 59, on stage at 80, and is gone again
    // with the count back at 0.
    Run(hall, 82);
    EXPECT_FALSE(juggler.Show);
    EXPECT_EQ(hall.danceCount_, 0);
}

TEST_F(BehaviourTest, ASlapFlashesThreeFrames) {
    Sumogoya& hut = PutFor<Sumogoya>(ChipModel::ID_SUMOGOYA);
    hut.hariteFrame_ = 1;
    // Three updates show 8, 9 and 6; the fourth finds the picture resting on 6.
    for (const int32_t frame : {8, 9, 6, 6}) {
        hut.Update();
        EXPECT_EQ(hut.GetBuilding().Objects[1].Frame, frame);
    }
}

TEST_F(BehaviourTest, TheKemariBallComesDownAtItsReceiver) {
    EXPECT_EQ(Kemari::GetDropKemariTime(0, 5), 21);
    Kemari& ground = PutFor<Kemari>(ChipModel::ID_KEMARI);
    Human& kicker = Resident(0);
    // Kicks from slot 0 to one other occupied slot and returns where the ball comes down. The loop
    // is bounded at 30 ticks so that a ball that never lands fails the check on the phase instead
    // of hanging the test.
    const auto kick = [&](library::PointF from, int32_t receiver) {
        ground.OnResetObjects();
        ground.mode_ = Kemari::MODE_GROUP;
        ground.humanIds_[0] = kicker.Id;
        ground.humanIds_[receiver] = Resident(1).Id;
        ground.ball_ = Kemari::Ball{.pos_ = from, .speed_ = {}};
        ground.SetPhase(Kemari::PHASE_PLAY);
        kicker.targetNodeId_ = 0;
        ground.Kick(kicker);
        EXPECT_EQ(ground.to_, receiver);
        for (int32_t tick = 0; tick < 30 && ground.phase_ == Kemari::PHASE_PLAY; ++tick) ground.Update();
        EXPECT_EQ(ground.phase_, Kemari::PHASE_DOWN);
        return ground.ball_->pos_;
    };
    const auto seat = [&](int32_t slot) {
        return library::PointF(ground.GetBuilding().GetUsagePosition(Kemari::GROUP_NODES, slot));
    };
    for (const int32_t slot : {1, 2, 3}) EXPECT_LT((kick(seat(0), slot) - seat(slot)).Length(), 10) << slot;
    // Seat 1 is 200 away from here, but the ball covers only about 50 of that.
    const library::PointF far = seat(1) - library::PointF(200, 0);
    EXPECT_NEAR(kick(far, 1).X, far.X + 50, 8) << "as far as a kick goes";
}

TEST_F(BehaviourTest, TheMalletBallReboundsFromFlagOrWall) {
    Gicchouba& field = PutFor<Gicchouba>(ChipModel::ID_GICCHOUBA);
    const framework::ChipObject& flag = field.GetBuilding().Objects[2];
    for (const bool hits : {true, false}) {
        // The flag has turned by three frames after the hit, so it must be set back before the
        // miss is checked for 0.
        field.GetBuilding().ResetObjects();
        const library::PointF target = hits ? Gicchouba::FLAG_POSITION : Gicchouba::WALL_POSITION;
        field.ballPos_ = Gicchouba::BALL_POSITION;
        // At this speed the ball has gone 4/4.5 of the way after four ticks and would pass the
        // target on the fifth. The hit therefore falls on the fifth tick, and the ball has to be
        // at the target rather than beyond it.
        field.ballSpeed_ = (target - field.ballPos_) / 4.5f;
        field.ballState_ = Gicchouba::BALLSTATE_FLY;
        field.ballBound_ = 0;
        field.result_ = hits ? Gicchouba::RESULT_HIT : Gicchouba::RESULT_MISS;
        Run(field, 4);
        EXPECT_FALSE(field.justHit_);
        Run(field, 1);
        EXPECT_TRUE(field.justHit_);
        EXPECT_NEAR(field.ballPos_.X, target.X, 0.5);
        Run(field, 40);
        EXPECT_EQ(field.ballState_, Gicchouba::BALLSTATE_STOP);
        EXPECT_EQ(flag.Frame - flag.InitialFrame(), hits ? 3 : 0);
    }
}

}  // namespace
}  // namespace game
