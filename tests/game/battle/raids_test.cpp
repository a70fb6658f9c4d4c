// Whole raids on the real content. MIYAKO_ALL_RAIDS=1 plays every request and 30 steps of the ladder in each town, and
// prints who won.
#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "game/battle/combat/bullet.h"
#include "game/data/item_data.h"
#include "game/forms/screens/openers.h"
#include "game/people/fighter.h"
#include "game/shared/fukidashi.h"
#include "game/shared/macro.h"
#include "game/state/town.h"
#include "game/town/behaviours/house.h"
#include "tests/game/battle/raided_town.h"

namespace game {
namespace {

using Modes = GameForm::BattleModes;

// --- Each kind of raid, won and lost ----------------------------------------------------------------------------

class Raids : public RaidedTown {
protected:
    // Found marks the lessons as done, so a test about a lesson has to set executed_ back to false
    // itself.
    Raids() { Found(); }

    // A picture at each change of mode, and now and then in between.
    bool Film(const std::string& name, Player player) {
        // Without the variable this is a plain PlayOut and no time goes into drawing. The result
        // comes from PlayOut in both cases, so tests can use it in their checks.
        if (!std::getenv("MIYAKO_SHOTS")) return PlayOut(player);
        int32_t count = 0;
        return PlayOut(player, [&] {
            Frames();
            const bool is_fighting = Play().raid_.mode_ == Modes::Battle;
            // While the play screen is on top, a picture is taken just in the first two frames of
            // each period, 100 long in battle and 24 otherwise. Another screen on top gets its
            // picture at once.
            if (Play().frame_ % (is_fighting ? 100 : 24) >= 2 && IsPlayOnTop()) return;
            Frames(IsPlayOnTop() ? 1 : 30);
            // Counting from 100 keeps the numbers at three digits, so the files sort in the order
            // they were taken.
            Shot(name + "_" + std::to_string(100 + count++));
        });
    }
};

TEST_F(Raids, TheLessonWaitsForTheFirstShikigamiAndIsWonWithIt) {
    // Takes back what Found did for the lessons this raid goes through.
    for (const int32_t id : {EventData::ID_FEED_EXPLAIN, EventData::ID_SUMMON_EXPLAIN, EventData::ID_SUMMON_EXPLAIN2,
                             EventData::ID_SUMMON_EXPLAIN3, EventData::ID_FIRST_BATTLE_FINISH}) {
        EventData::Get(id).executed_ = false;
    }
    StartRequest(FIRST_REQUEST);
    ASSERT_TRUE(TickUntil([] { return Play().raid_.battlePause_; }, 500));
    // The pause must hold the raider in place: after 100 ticks it is still where it stood, however
    // long the player reads.
    const library::PointF stands = FightersOf(Human::TYPE_MONSTER).at(0)->Position;
    Ticks(100);
    EXPECT_EQ(FightersOf(Human::TYPE_MONSTER).at(0)->Position, stands);

    Frames(2);
    Shot("lesson_0_paused");
    Press(Soft::SUMMON);
    Frames(20);
    Shot("lesson_1_menu");
    // Presses on through the menu until the town waits for a place to summon to. The bound of 30
    // lets the checks below fail where an endless loop would hang.
    for (int32_t i = 0; i < 30 && Play().state_ != GameForm::STATE_SUMMON; ++i) Press(library::Keys::Select);
    CloseScreens();
    Frames(10);
    Shot("lesson_2_proposal");
    // The lesson has moved the cursor to its proposed cell already, so the test just confirms it.
    EXPECT_EQ(Play().GetCursorLocation(), Play().lesson_.battleTutorialSummon_);
    Press(library::Keys::Select);
    Ticks(30);
    Press(library::Keys::Select);
    Frames(10);
    Shot("lesson_3_summoned");
    Press(Soft::MODORU);
    EXPECT_EQ(FightersOf(Human::TYPE_SHIKIGAMI).size(), 2U);
    EXPECT_EQ(Play().lesson_.battleTutorial_, RaidLesson::TUTORIAL_NONE);

    // The player does nothing more, so the win is owed to the shikigami summoned in the lesson.
    EXPECT_TRUE(Film("lesson_4", Player::Idle));
    // The request is completed and its ticket handed over some time after the play screen is back,
    // hence the extra ticks.
    Ticks(200);
    EXPECT_EQ(QuestData::Get(FIRST_REQUEST).state_, QuestData::STATE_COMPLETED);
    EXPECT_EQ(ItemData::LandTicket().GetStock(), 1);
}

TEST_F(Raids, TheNextOneRunsAfterTheLessonWasGivenUp) {
    EventData::Get(EventData::ID_FEED_EXPLAIN).executed_ = false;
    StartRequest(FIRST_REQUEST);
    ASSERT_TRUE(TickUntil([] { return Play().raid_.battlePause_; }, 500));
    // Gives up in the middle of the lesson, while the battle is still paused. What the lesson
    // leaves behind must not hold up the next raid, which is fought to a win below.
    Play().Retire();
    EXPECT_FALSE(PlayOut(Player::Idle));
    EXPECT_NE(App().DoCheckBattleMode(nullptr, nullptr), std::nullopt);
    // An empty answer means that nothing stands in the way any more. The town needs this time to
    // recover from the lost raid before the request can start again.
    ASSERT_TRUE(TickUntil([] { return !App().DoCheckBattleMode(nullptr, nullptr); }, 1300));

    StartRequest(FIRST_REQUEST);
    EXPECT_TRUE(PlayOut(Player::Defending));
}

TEST_F(Raids, TheAlarmStandsAboveTheCardAndIsNotSoundedAgainAfterwards) {
    const std::string alarm = Macro::LT("お化け達があらわれた!!");
    // The hall already shows another balloon with time left, which the alarm has to replace at
    // once.
    Hall().SetFukidashi(Fukidashi::MICHIGANAI, 60, 0);
    StartTraining(1);
    EXPECT_NE(Hall().GetFukidashiId(), Fukidashi::MICHIGANAI);
    ASSERT_TRUE(RunUntil([] { return TopName() == "TYPE_VICTORY_CONDITION"; }));
    Frames(10);
    Shot("alarm");
    EXPECT_TRUE(Shows(alarm));
    PlayOut(Player::Idle);
    // The balloon must not come back with the town: the alarm is looked for during 60 more steps
    // and must not be found.
    EXPECT_FALSE(RunUntil([&] { return Shows(alarm); }, 60));
}

TEST_F(Raids, ABaitRaidThatIsLostCanBeFoughtAgain) {
    constexpr int32_t BANDITS_AFTER_GOLD = 32;
    StartRequest(BANDITS_AFTER_GOLD);
    EXPECT_EQ(Raid().feed_, BattleInfo::Feeds::Gold);
    EXPECT_FALSE(Film("bait_lost", Player::Idle));
    ASSERT_TRUE(TickUntil([] { return IsStanding(Hall()); }, 1300));

    // Trained only now, so that the first raid is lost. The hall has to stand again before this
    // one, since StartRequest asserts that nothing forbids the raid.
    RaidDefender::TrainFor(4);
    StartRequest(BANDITS_AFTER_GOLD);
    EXPECT_TRUE(Film("bait_won", Player::Defending));
}

TEST_F(Raids, ABossGreetsWaitsOutsideAndItsFallEndsTheRaid) {
    RaidDefender::TrainFor(15);
    StartRequest(BOSS_REQUEST);
    // The boss is presented before the fight, so this has to be waited for ahead of Film, which
    // runs the raid to its end.
    ASSERT_TRUE(TickUntil([] { return Raid().showBoss_; }, 200));
    EXPECT_TRUE(Film("boss_won", Player::Defending));
    EXPECT_EQ(MonsterData::Get(QuestData::Get(BOSS_REQUEST).battleBoss_).state_, MonsterData::STATE_FINDED);
    EXPECT_EQ(S::BattleWins, 1);
}

// From behind the town the raiders have a long way round it.
TEST_F(Raids, WhereverTheClearedLandLiesThereIsTimeToBeatThoseWhoComeFromThere) {
    const auto is_inside = [](const Human* raider) {
        return Map().CheckLot(raider->GetLocation().Xi, raider->GetLocation().Yi);
    };
    // Counted before any clearing starts. Each round founds the town anew with the same seed, so
    // the index i points to a different piece of land each time.
    const std::size_t areas = ListClearable().size();
    ASSERT_GT(areas, 5u);
    for (std::size_t i = 0; i < areas; ++i) {
        if (i > 0) Found();
        const LandArea& area = StartClearing(/*number=*/1, i);
        ASSERT_TRUE(TickUntilFighting());
        const auto have_all_come = [&] {
            // The hall is mended at each check, or it might fall and end the raid before the last
            // raider has come in.
            Hall().life_ = Hall().GetLifeMax();
            const bool is_over = Play().raid_.mode_ != Modes::Battle;
            // Two things are needed: nobody is left to appear, and those who are there have
            // reached the lot. A raid that is over also stops the wait, so that the time check
            // below can judge it.
            return is_over || (Raid().CurrentEntry().taskList_.empty() &&
                               std::ranges::all_of(FightersOf(Human::TYPE_MONSTER), is_inside));
        };
        ASSERT_TRUE(TickUntil(have_all_come, 2000));
        // Asks for more than 200 ticks of fighting time after the slowest have arrived; the map
        // position in the message tells which land failed.
        EXPECT_GT(Raid().timelimit_ - Raid().time_, 200) << area.mapXi_ << ", " << area.mapYi_;
        Play().Retire();
        PlayOut(Player::Idle);
    }
}

TEST_F(Raids, ARequestThatIsLostIsOfferedAgainAndTheHallIsRebuilt) {
    StartRequest(BOSS_REQUEST);
    EXPECT_FALSE(Film("boss_lost", Player::Idle));
    // A lost request goes back to the state in which it can be taken, and the town is no longer
    // bound to it.
    EXPECT_EQ(QuestData::Get(BOSS_REQUEST).state_, QuestData::STATE_FINDED);
    EXPECT_EQ(S::ChallengeQuest, -1);
    EXPECT_TRUE(TickUntil([] { return !App().DoCheckBattleMode(nullptr, nullptr); }, 3000));
}

TEST_F(Raids, WhoHasNoHomeIsNotSeenUntilItIsOver) {
    Human& homeless = *FightersOf(Human::TYPE_RESIDENTS).front();
    homeless.ChangeState(Human::STATE_NORMAL);
    // Without a home there is nowhere to shelter. The long wait keeps this resident from going off
    // on business of its own, so the reference stays good and the visibility is the raid's doing.
    homeless.home_ = nullptr;
    homeless.task_->AddWait(10'000);
    StartRequest(FIRST_REQUEST);
    EXPECT_FALSE(homeless.Visible());
    PlayOut(Player::Idle, [&] { EXPECT_FALSE(homeless.Visible()); });
    EXPECT_TRUE(homeless.Visible());
}

TEST_F(Raids, SellersLeaveTheirStallsAndTheSnowStays) {
    const std::vector<framework::ChipObject>& stall = BuildNear(ChipModel::ID_FISH_STORE).Objects;
    StartTraining(1);
    // The first object of the stall is the seller and goes away for the raid; the last one is the
    // snow and stays.
    EXPECT_FALSE(stall.front().Show);
    EXPECT_TRUE(stall.back().Show);
    PlayOut(Player::Idle);
    EXPECT_TRUE(stall.front().Show);
}

TEST_F(Raids, BarriersThatSpreadOverTheTownTurnNightIntoDay) {
    constexpr int32_t NIGHT_OF_THE_CASH_BOX = 32;
    StartRequest(NIGHT_OF_THE_CASH_BOX);
    ASSERT_TRUE(TickUntilFighting());
    ASSERT_TRUE(HotelTime::IsNight());
    // Skips the fight: the win is written in by hand and the closing scene started directly.
    // PlayOut reads the same field, which is why it returns true below.
    Play().raid_.battleResult_ = GameForm::BattleResult::Win;
    Play().ChangeMode(Modes::ResultOnmyoji);
    // The camera must follow nobody, or it would leave the hall again before the pictures are
    // taken.
    Play().Follow(nullptr);
    App().World().Camera.SetCenter(Hall().GetCenter());
    // The brightness is compared exactly, so the counts matter. It is 50 after these ticks and one
    // call of Frames, and 100 after nine more and another.
    Ticks(49);
    for (const int32_t brightness : {50, 100}) {
        Frames();
        Shot("barrier_" + std::to_string(brightness));
        EXPECT_EQ(S::MapBrightness, brightness);
        Ticks(9);
    }
    EXPECT_TRUE(HotelTime::IsDaytime());
    EXPECT_EQ(Play().raid_.mode_, Modes::Result);
    EXPECT_TRUE(PlayOut(Player::Idle));
    // The value is -1 again once the raid is over, so the scene's brightness does not linger in
    // the town.
    EXPECT_EQ(S::MapBrightness, -1);
}

TEST_F(Raids, NewLandOpensOnlyAfterItsBeastsAreBeaten) {
    LandArea& area = StartClearing(4);
    EXPECT_FALSE(Film("land_lost", Player::Idle));
    // Losing stops the development but does not waste the money: the next attempt at this land
    // costs nothing.
    EXPECT_FALSE(area.developNow_);
    EXPECT_EQ(App().GetDevelopCost(area), 0);
    ASSERT_TRUE(TickUntil([] { return IsStanding(Hall()); }, 1300));

    RaidDefender::TrainFor(area.enemyLevel_);
    // Must be the same land again, as the level trained for was read from it and its state is
    // checked at the end.
    ASSERT_EQ(&StartClearing(4), &area);
    EXPECT_TRUE(Film("land_won", Player::Defending));
    EXPECT_TRUE(TickUntil([&] { return area.state_ == LandArea::STATE_OPEND; }, 100));
}

TEST_F(Raids, TrainingClimbsAStepOnlyWhenItIsWon) {
    RaidDefender::TrainFor(6);
    for (const int32_t model : {ChipModel::ID_ARCHER, ChipModel::ID_VELMO_BOSATSU, ChipModel::ID_LIGHT})
        BuildNear(model);
    StartTraining(6);
    EXPECT_TRUE(Film("training_won", Player::Defending));
    CloseScreens();
    // Winning at 6 leads to 7, while the loss below leaves 25 as StartTraining set it.
    EXPECT_EQ(S::CombatLevel, 7);
    EXPECT_EQ(ItemData::LandTicket().GetStock(), 1);

    StartTraining(25);
    EXPECT_FALSE(Film("training_lost", Player::Idle));
    EXPECT_EQ(S::CombatLevel, 25);
    EXPECT_EQ(App().challengeBattle_, nullptr);
}

TEST_F(Raids, AGameThatEndsInTheMiddleOfOneGoesOnFromItsLastSave) {
    App().SaveGame(false);
    StartRequest(BOSS_REQUEST);
    // Asks for a save while the raid is on. Were it carried out there, the loaded game would have
    // monsters in it or a request still running; instead it goes on from the save made before the
    // raid.
    App().requestAutoSave_ = true;
    ASSERT_TRUE(TickUntilFighting());
    Frames(100);
    Restart();
    LoadGame();
    EXPECT_TRUE(FightersOf(Human::TYPE_MONSTER).empty());
    EXPECT_EQ(S::ChallengeQuest, -1);
    StartRequest(FIRST_REQUEST);
    EXPECT_TRUE(PlayOut(Player::Defending));
}

// --- All of them, in towns of all shapes ------------------------------------------------------------------------

enum class Shape { Young, WalledIn, Roadless, Wide };

// One town to try: land goes to Found, shape says how it is altered, and name ends up in the
// test's name, where letters and digits are what googletest accepts.
struct Site {
    int32_t land;
    Shape shape;
    const char* name;
};

// Plays a raid from beginning to end in a town of a given shape and compares the town before and
// after. Fight does the work: it founds the town, trains the player, describes the town, starts
// the raid and watches its ticks for a standstill.
class EveryRaid : public RaidedTown, public testing::WithParamInterface<Site> {
protected:
    static constexpr int32_t TRAINING = -1, CLEARING = -2;  // in place of a request; a clearing's level is its number

    // Fight passes the level as the seed, so raids of different levels meet different towns, and
    // the same raid meets the same town with either player.
    void FoundInShape(int64_t seed) {
        Found(GetParam().land, seed);
        GameMap& map = Map();
        if (GetParam().shape == Shape::WalledIn) {  // the hall, by other buildings
            for (int32_t i = 0; i < 24; ++i) BuildNear(ChipModel::ID_FISH_STORE, Hall().GetFootprint().Center());
        } else if (GetParam().shape == Shape::Roadless) {
            map.ForEachChip(map.Lot.Range(), [&](MapChip& chip) {
                // Roads that carry a building are spared, since destroying such a chip would take
                // more than the road.
                if (chip.Check(ChipModel::FLAG_ROAD) && !chip.Building()) map.Destruct(chip);
            });
        } else if (GetParam().shape == Shape::Wide) {  // out to beyond the river
            for (int32_t i = 0; i < 18; ++i) OpenLeftmostLand();
        }
        CloseScreens();
    }

    // Picks again at each call, because opening one piece can make its neighbours ready to open.
    // With equal columns the later row wins through the <=. If nothing beyond column 3 is ready,
    // it does nothing.
    static void OpenLeftmostLand() {
        LandArea* leftmost = nullptr;
        for (auto& row : Map().areaMap_) {
            for (LandArea& area : row) {
                const bool is_near = area.state_ == LandArea::STATE_FINDED && area.CanOpen() && area.mapXi_ > 3;
                if (is_near && (!leftmost || area.mapXi_ <= leftmost->mapXi_)) leftmost = &area;
            }
        }
        if (leftmost) Map().OpenArea(*leftmost, true, true);
    }

    // What a raid must leave as it found it.
    static std::string DescribeTown() {
        // Gates, the cost of the steps around the hall, the walls and the number of residents go
        // into one string, so that a failed comparison prints what differs.
        std::string text;
        for (const Building* const gate : Map().GetGates()) {
            text += gate->IsBroken() ? " broken gate" : " gate";
            for (const auto& part : gate->Objects) text += part.Show ? std::to_string(part.Frame) : "-";
        }
        for (const auto& step : Hall().Mapchip()->Neighbor) text += " " + std::to_string(step.ProhibitCost);
        Map().ForEachChip(Map().WholeArea(),
                          [&](const MapChip& chip) { text += chip.ModelId() == ChipModel::ID_WALL ? '#' : '.'; });
        return text + std::to_string(FightersOf(Human::TYPE_RESIDENTS).size());
    }

    // Something happens all the time: a raider moves, or somebody or something loses life.
    static std::size_t GetFingerprint() {
        // A hash of the fighters' lives, the raiders' cells and the buildings' lives. Residents
        // who walk about do not count, or they would hide a raid that has come to a halt.
        std::size_t print = 0;
        for (const Human* const h : AllWalkers())
            print = print * 31 + static_cast<std::size_t>(h->fighter_ ? h->fighter_->life_ : 0);
        for (const Human* const h : FightersOf(Human::TYPE_MONSTER))
            print = print * 31 + static_cast<std::size_t>(h->GetLocation().Xi * 64 + h->GetLocation().Yi);
        for (const Building* const b : Map().AllBuildings()) print = print * 31 + static_cast<std::size_t>(b->life_);
        return print;
    }

    static std::string DescribeFighters() {
        std::ostringstream text;
        for (const Human* const h : AllWalkers()) {
            if (!h->IsFighter()) continue;
            const Place place = Place::Of(*h);
            text << "\n  monster " << h->GetMonster()->id_ << " at " << place.x << "," << place.y << ", life "
                 << (h->fighter_ ? h->fighter_->life_ : 0) << ", task "
                 << (h->task_->First() ? h->task_->FirstId().Name() : "none");
        }
        return text.str();
    }

    // Returns whether the raid was won, and checks on the way that it ends and leaves nothing
    // behind. The town is described after the training and before the start, so that only the raid
    // itself can make a difference.
    bool Fight(int32_t request, int32_t level, Player player) {
        constexpr int32_t STUCK = 400;  // ticks
        SCOPED_TRACE("request " + std::to_string(request) + ", level " + std::to_string(level));
        FoundInShape(level);
        RaidDefender::TrainFor(level);
        const std::string before = DescribeTown();
        if (request == TRAINING) StartTraining(level);
        else if (request == CLEARING) RaidDefender::TrainFor(StartClearing(level).enemyLevel_);
        else StartRequest(request);
        // Set after the training, which for a clearing comes only once the raid has begun, since
        // the enemies' level is not known earlier.
        S::MagicPoint = BattleInfo::GetMPStart();
        const std::string clock = HotelTime::Calender().ToString();

        std::size_t print = 0;
        int32_t unchanged = 0;
        const bool is_won = PlayOut(player, [&] {
            unchanged = std::exchange(print, GetFingerprint()) == print ? unchanged + 1 : 0;
            // Compares for equality, so a standstill is reported and given up once at its 400th
            // tick and not again at each tick that follows.
            if (unchanged != STUCK) return;
            ADD_FAILURE() << "Everybody is stuck:" << DescribeFighters();
            Play().Retire();
        });
        EXPECT_EQ(DescribeTown(), before);
        // The calendar must stand still during the raid.
        EXPECT_EQ(HotelTime::Calender().ToString(), clock);
        EXPECT_TRUE(App().World().GetObjects<Bullet>().empty());
        // Nobody may be left over from the fight, and the residents who hid must have come out
        // again.
        for (const Human* const h : AllWalkers()) EXPECT_TRUE(!h->IsFighter() && h->state_ != Human::STATE_HIDE);
        for (const Building* const b : Map().AllBuildings()) EXPECT_TRUE(b->IsWorkingAdvance);
        return is_won;
    }
};

TEST_P(EveryRaid, EndsAndLeavesTheTownInOrder) {
    const bool all = std::getenv("MIYAKO_ALL_RAIDS") != nullptr;
    std::vector<std::pair<int32_t, int32_t>> raids;  // request, level
    for (const QuestData* const quest : QuestData::data()) {
        if (quest->type_ == QuestData::Types::Battle) raids.emplace_back(quest->id_, quest->battleLevel_);
    }
    for (int32_t level = 1; level <= 30; ++level) raids.emplace_back(TRAINING, level);
    for (int32_t number = 2; number <= 30; number += 4) raids.emplace_back(CLEARING, number);

    std::string defended, idle;
    for (std::size_t i = 0; i < raids.size(); ++i) {
        const auto [request, level] = raids[i];
        // Normally each town plays one raid, picked by its land and shape: the walled-in basin
        // takes (0 * 4 + 1) * 5 = 5 and the wide shore (2 * 4 + 3) * 5 = 55. A new site gets an
        // index of its own as long as its land and shape are not used together already.
        if (!all && i != static_cast<std::size_t>(GetParam().land * 4 + static_cast<int32_t>(GetParam().shape)) * 5)
            continue;
        defended += Fight(request, level, Player::Defending) ? 'W' : '.';
        idle += Fight(request, level, Player::Idle) ? 'W' : '.';
    }
    // A raid that is won without a defender would be no raid, so not a single W may appear here.
    // The defended ones may be lost, and are merely printed when the whole list is played.
    EXPECT_EQ(idle.find('W'), std::string::npos);
    if (all) std::printf("%-16s %s\n", GetParam().name, defended.c_str());
}

INSTANTIATE_TEST_SUITE_P(Towns, EveryRaid,
                         testing::Values(Site{0, Shape::Young, "YoungBasin"}, Site{0, Shape::WalledIn, "WalledInBasin"},
                                         Site{0, Shape::Wide, "WideBasin"}, Site{1, Shape::Young, "YoungHighland"},
                                         Site{1, Shape::Roadless, "RoadlessHighland"},
                                         Site{2, Shape::Young, "YoungShore"}, Site{2, Shape::Wide, "WideShore"}),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace game
