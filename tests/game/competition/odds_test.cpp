// The rules alone, over many seeds.
#include <cmath>

#include "game/data/event_data.h"
#include "game/forms/play/game_form.h"
#include "game/state/screens.h"
#include "tests/game/competition/contest_test.h"

namespace game {
namespace {

// CountWins sets up the residents and calls Hold once for each seed. Hold drives one contest's
// form by hand, a frame at a time, and hands back the rank.
class OddsTest : public ContestTest {
protected:
    static constexpr int32_t SEEDS = 30;
    enum class Player { Watches, Plays };

    OddsTest() {
        NewGame();
        for (EventData* event : EventData::data()) event->executed_ = true;  // nobody explains anything
    }

    // Percent.
    int32_t CountWins(CompetitionData& contest, int32_t power, Player player) {
        MakeChampions(power);
        // CountWins runs four times on the same contest, so without this the residents' ids would
        // pile up in member_.
        contest.member_.clear();
        for (const Character* resident : App().GetResidentsList()) contest.member_.push_back(resident->id_);
        int32_t wins = 0;
        // The check for a fatal failure stops the count at the first contest that does not end, as
        // the ASSERT in Hold leaves only its lambda.
        for (int32_t seed = 0; seed < SEEDS && !HasFatalFailure(); ++seed) {
            framework::VfUtil::SetRandomSeed(seed);
            wins += Hold(contest, player) == 1;
        }
        // Rounded down: 7 wins of 30 give 23 and 8 give 26, so the bound of 25 below asks for 8
        // wins.
        return wins * 100 / SEEDS;
    }

private:
    // The town's place.
    int32_t Hold(CompetitionData& contest, Player player) {
        constexpr int32_t FIVE_MINUTES = 6000;
        screens::HoldCompetition(contest);
        // This pointer keeps the form alive after Pop, for resultRank_ is read last.
        const std::shared_ptr<CompetitionForm> form = App().frmComp_;
        Frames();
        for (int32_t step = 0; step < FIVE_MINUTES && !form->IsIn(Scenes::Result); ++step) {
            if (dynamic_cast<PoemForm*>(form.get()) && form->IsIn(Scenes::Enter)) form->frame_ = 60;  // no line-up
            if (const auto move = ChooseMove(*form); move && player == Player::Plays) {
                if (move->key == Keys::Select) form->select_ = move->button;
                library::Canvas::GetInstance().KeyClickImmediate(move->key);
            }
            form->Update();
            // A position that is no longer finite ends the loop early, and the ASSERT below then
            // reports a contest without a result.
            if (!IsAllFinite(*form)) break;
        }
        // ASSERT_TRUE returns without a value, which a function that gives an int32_t can't do,
        // hence the lambda.
        [&] { ASSERT_TRUE(form->IsIn(Scenes::Result)) << contest.name_; }();
        form->Pop();
        Frames();
        return form->resultRank_;
    }

    // One infinite or NaN coordinate spoils the sum, so a single test covers all three. Forms of
    // other kinds, and a KemariForm that has no ball yet, pass.
    static bool IsAllFinite(const CompetitionForm& form) {
        const auto isFinite = [](const auto& thing) {
            return std::isfinite(thing->pos_.X + thing->pos_.Y + thing->pos_.H);
        };
        if (const auto* sumo = dynamic_cast<const SumoForm*>(&form)) return isFinite(sumo->my_);
        if (const auto* race = dynamic_cast<const KeibaForm*>(&form))
            return std::ranges::all_of(race->horses_, isFinite);
        const auto* kemari = dynamic_cast<const KemariForm*>(&form);
        return !kemari || !kemari->ball_ ||
               (isFinite(kemari->ball_) && std::ranges::all_of(kemari->kickers_, isFinite));
    }
};

TEST_F(OddsTest, EveryContestEndsAndRewardsTimingAndStrength) {
    // The mean of the best team that the robot's town has about the time when each row opens.
    constexpr std::array CHAMPIONS = {27, 25, 36, 45, 61, 58, 68, 72, 108, 80, 71, 80};
    for (CompetitionData* contest : CompetitionData::data()) {
        const int32_t usual = library::At(CHAMPIONS, contest->id_);
        const int32_t watching = CountWins(*contest, usual, Player::Watches);
        // Multiplied before it is divided, to stay in whole numbers: 27 gives 18 here and 35 for
        // the strong team.
        const int32_t weak = CountWins(*contest, usual * 7 / 10, Player::Plays);
        const int32_t even = CountWins(*contest, usual, Player::Plays);
        const int32_t strong = CountWins(*contest, usual * 13 / 10, Player::Plays);
        SCOPED_TRACE(contest->name_);
        RecordProperty("row" + std::to_string(contest->id_),
                       testing::PrintToString(IntList{watching, weak, even, strong}));
        EXPECT_GT(even, watching);
        EXPECT_GT(strong, weak);
        EXPECT_GE(even, 25);
    }
}

}  // namespace
}  // namespace game
