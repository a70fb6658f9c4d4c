// What the player orders and pays for: trades, shikigami, requests and contests.
#include <set>

#include "game/forms/screens/battle/shikigami.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

class Orders : public ScreenTest {
protected:
    // Places of the answers in a question, as Answer takes them.
    static constexpr int32_t YES = 0, NO = 1;

    // Returns with the fight itself under way, past its approach, and with the screens closed that
    // came up on the way. A failed assertion here leaves only this helper, and the test goes on.
    void BeginRaid() {
        App().StartBattleMode(&ARequest(QuestData::Types::Battle), nullptr, false);
        ASSERT_TRUE(TickUntil([] { return Play().raid_.mode_ == GameForm::BattleModes::Battle; }, 1000));
        CloseScreens();
    }
};

TEST_F(Orders, ATrialCostsItsFeeWhetherItIsPassedOrNot) {
    Character& resident = AResident();
    // Tries for the job whose chance is nearest to the one asked for, and checks the fee either
    // way. With chances of 30 and 5, a call with 0 picks the 5.
    const auto try_for = [&](int32_t chance) -> JobData& {
        const auto nearness = [&](const JobData* job) {
            // The present job is put so far off that any other is preferred.
            return job->id_ == resident.job_ ? 999 : std::abs(resident.GetJobChangeRatio(*job) - chance);
        };
        JobData& job = *std::ranges::min(JobData::Select([](const JobData&) { return true; }), {}, nearness);
        CloseScreens();
        Open(screens::MakeJobChangeConfirm(resident, job));
        // The money is read anew on each call, as the first trial has already cost something.
        const int64_t money = S::Money;
        Decide();
        ReadAll(TYPE_JOBCHANGE_CHALLENGE);
        EXPECT_EQ(S::Money, money - job.changeCost_);
        Frames(2);
        return job;
    };
    // A chance near 0 is taken as a failure and one near 100 as a success.
    EXPECT_NE(try_for(0).id_, resident.job_);
    EXPECT_TRUE(IsOn(TYPE_JOBCHANGE_CONFIRM)) << "It asks again";
    const JobData& easy = try_for(100);
    EXPECT_EQ(resident.job_, easy.id_);
    EXPECT_FALSE(IsOn(TYPE_JOBCHANGE_CONFIRM));
}

TEST_F(Orders, TrainingTakesItsPointsOnlyAfterAYes) {
    MonsterData& shikigami = MonsterData::Get(MonsterData::ID_FIGHTER);
    const int32_t cost = shikigami.GetLevelupCost(), level = shikigami.level_;
    Open(screens::MakeShikigamiInfo(shikigami));
    // One point short, the press asks nothing and the page stays; with the exact cost it leads to
    // the question.
    S::Point = cost - 1;
    Decide();
    EXPECT_TRUE(IsOn(TYPE_SHIKIGAMI_INFO));
    S::Point = cost;
    Decide();
    Frames(5);
    Shot("train");
    Answer(NO);
    EXPECT_FALSE(shikigami.update_);
    // The second question also shows that the No took no points, since there were just enough for
    // one training.
    Decide();
    Answer(YES);
    EXPECT_EQ(S::Point, 0);
    ASSERT_TRUE(shikigami.update_);
    CloseScreens();

    ASSERT_TRUE(TickUntil([&] { return !shikigami.update_; }, 5000));
    // The flag falls before the level is compared, so some more ticks are given for the rise to be
    // complete.
    Ticks(50);
    EXPECT_EQ(shikigami.level_, level + 1);
}

TEST_F(Orders, APressTurnsOnePageOfTheTrainingHoweverLongItIsHeld) {
    const std::vector<MonsterData*> shikigami = GetSummonable();
    Open(screens::MakeShikigamiInfo(*shikigami.at(0)));
    // The key is never released. Within the wait the second page may come, but not the third.
    Host().host.input.OnKey(engine::KEY_RIGHT, true);
    EXPECT_FALSE(RunUntil([&] { return Shows(shikigami.at(2)->name_); }, 30));
    EXPECT_TRUE(Shows(shikigami.at(1)->name_));
}

// As soon as it is paid, without another press, in words or, where there are none here, in a talk.
TEST_F(Orders, WhateverThePlayerStartsSaysThatItHasBegun) {
    // A letter is the only item left in stock, so the list of items opens on it.
    for (ItemData* const item : ItemData::data()) item->stock_ = item->id_ == ItemData::ID_LETTER ? 1 : 0;
    // Each entry opens a screen whose first choice starts something. Without words, a talk is
    // expected as the sign of the start.
    const struct {
        const char* what;
        std::function<screens::ScreenPtr()> make;
        const char* words;
    } STARTS[] = {
        {"the Hall's next level", [] { return screens::MakeTownHallUpgrade(); }, "のアップグレード開始"},
        {"raising a spirit", [] { return screens::MakeShikigamiInfo(MonsterData::Get(1)); }, "の育成を開始!!"},
        {"making an item", screens::MakeTownHallProduct, "の作成を開始しました"},
        {"research", screens::MakeLaboratory, nullptr},
        {"rebuilding", screens::MakeUpgradeList, "の改装開始"},
        {"an investment", [] { return screens::MakeQuest({&ARequest(QuestData::Types::Invest)}); }, nullptr},
        {"a letter", screens::MakeItemList, nullptr},
        {"a purchase", screens::MakeShop, "を購入しました"},
    };
    for (const auto& [what, make, words] : STARTS) {
        SCOPED_TRACE(what);
        Open(make());
        Frames(10);
        Decide();
        Frames(10);
        // Only some of these ask before they begin.
        if (IsOn(TYPE_DIALOG)) Answer(YES);
        EXPECT_TRUE(RunUntil([&, text = words] { return text ? Shows(text) : IsOn(TYPE_TALK); }, 60)) << TopName();
        Shot(std::string("begun ") + what);
        CloseScreens();
        // The Hall has to be idle before the next start can be accepted. Its end can bring
        // notices, hence the second closing.
        ASSERT_TRUE(TickUntil([] { return !App().GetTownHall()->IsWorking(); }));
        CloseScreens();
    }
}

TEST_F(Orders, GoingBackFromACardCallsNoOtherShikigami) {
    const auto in_state = [](int32_t state) {
        return MonsterData::Select([state](const MonsterData& monster) {
            return monster.type_ == MonsterData::Types::Shikigami && monster.state_ == state;
        });
    };
    const size_t owned = in_state(MonsterData::STATE_OPEN).size();
    Open(screens::MakeShikigamiDraw());
    // Opening the draw marks three shikigami as found. They are compared as pointers in order, so
    // the second opening must offer the very same three.
    const auto called = in_state(MonsterData::STATE_FINDED);
    EXPECT_EQ(called.size(), 3U);
    // Going back is possible only once its key is shown.
    ASSERT_TRUE(RunUntil([] { return Soft::MODORU.IsShow(); }, 50));
    Back();
    Open(screens::MakeShikigamiDraw());
    EXPECT_EQ(in_state(MonsterData::STATE_FINDED), called);
    ReadAll(TYPE_GETSHKIGAMI_SELECT);
    ReadAll(TYPE_NEW_SHIKIGAMI);
    // Of the three cards just one is added to those the player owns.
    EXPECT_EQ(in_state(MonsterData::STATE_OPEN).size(), owned + 1);
}

TEST_F(Orders, ASummonNeedsItsManaAndClosesAllMenus) {
    for (MonsterData* const shikigami : MonsterData::GetList(MonsterData::Types::Shikigami))
        shikigami->StartUpdate();  // who is raised fights on
    BeginRaid();
    Open(screens::MakeMainMenu());
    Decide();
    Frames(5);
    // Without mana the press leaves the list open; with 9 the same press summons and closes the
    // list together with the menu below it.
    S::MagicPoint = 0;
    Decide();
    ASSERT_TRUE(IsOn(TYPE_SUMMON));
    S::MagicPoint = 9;
    Decide();
    EXPECT_EQ(SubForm::Find(TYPE_SUMMON), nullptr);
    EXPECT_EQ(SubForm::Find(TYPE_MAIN_MENU), nullptr);
    EXPECT_EQ(Play().state_, GameForm::STATE_SUMMON);
}

TEST_F(Orders, CombatTrainingBeginsARaidAndThenRests) {
    Open(screens::MakeCombatTraining());
    Frames(20);
    Decide();
    Answer(YES);
    // The rest is counted from the Yes on, before the raid has begun.
    EXPECT_GT(S::CombatWait, 0);
    EXPECT_TRUE(TickUntil([] { return App().IsBattleScene(); }, 100));
}

TEST_F(Orders, InvestmentsRunSideBySideUpToTheirLimit) {
    const auto open = QuestData::Select([](const QuestData& quest) {
        return quest.type_ == QuestData::Types::Invest && quest.state_ == QuestData::STATE_FINDED;
    });
    // Runs once more than the limit allows: with a limit of 3, the passes 0 to 2 start an
    // investment and pass 3 is refused, without a question, a payment or a change of state. This
    // needs one more open investment than the limit, or at() throws.
    for (int32_t i = 0; i <= App().GetInvestMax(); ++i) {
        QuestData& quest = *open.at(i);
        const bool has_room = i < App().GetInvestMax();
        Open(screens::MakeQuest({&quest}));
        const int64_t money = S::Money;
        Decide();
        if (has_room) Answer(YES);
        EXPECT_EQ(quest.state_, has_room ? QuestData::STATE_CHALLENGE : QuestData::STATE_FINDED);
        EXPECT_EQ(S::Money, money - (has_room ? quest.GetCost() : 0));
        CloseScreens();
    }
    // Investments do not take the single place of the request being pursued.
    EXPECT_EQ(S::ChallengeQuest, -1);
}

TEST_F(Orders, OnlyOneOtherRequestIsPursuedAtATime) {
    QuestData& raid = ARequest(QuestData::Types::Battle);
    // Any other request in this place blocks the raid, and the refusal leaves its page open for
    // the next press.
    S::ChallengeQuest = ARequest(QuestData::Types::Invite).id_;
    Open(screens::MakeQuest({&raid}));
    Decide();
    EXPECT_TRUE(Shows("他の依頼を挑戦中です"));
    S::ChallengeQuest = -1;
    // Without this flag the player is asked before the raid; with it the request starts at the
    // first press.
    S::Flag = S::Flag & ~SaveData::FLAG_ONMYOJI;
    Decide();
    Answer(NO);
    EXPECT_FALSE(IsOn(TYPE_QUEST)) << "its page closes with the question";
    EXPECT_EQ(S::ChallengeQuest, -1);
    S::Flag = S::Flag | SaveData::FLAG_ONMYOJI;
    Open(screens::MakeQuest({&raid}));
    Decide();
    EXPECT_EQ(S::ChallengeQuest, raid.id_) << "who knows the diviner is not asked";
    EXPECT_TRUE(TickUntil([] { return App().IsBattleScene(); }, 100));
}

TEST_F(Orders, ARaidIsGivenUpAfterAYesAndGoingBackClosesTheMenuToo) {
    BeginRaid();
    Open(screens::MakeMainMenu());
    Press(Keys::Up);  // to the last entry, where the next menu begins
    Decide();
    Frames(5);
    EXPECT_TRUE(Shows("リタイアしますか？"));
    // Back in the question closes the menu as well, whereas a No further down returns to it.
    Back();
    EXPECT_TRUE(IsPlayOnTop());
    // The menu opens on the entry where it was left, so no key is needed to reach the last one.
    Open(screens::MakeMainMenu());
    Decide();
    Answer(NO);
    EXPECT_TRUE(IsOn(TYPE_MAIN_MENU));
    Decide();
    Answer(YES);
    EXPECT_NE(Play().raid_.mode_, GameForm::BattleModes::Battle);
}

TEST_F(Orders, ATeamLeavesWhenItIsFullAndASecondChoiceTakesAMemberOut) {
    auto& contest = LongestNamed<CompetitionData>([](const CompetitionData& row) { return row.GetMemberMax() == 3; });
    Open(screens::MakeCompetitionMember(contest));
    // The first press takes a member in and the second takes the same one out. Were that member
    // still in, the team would be full after two more, and the check before the third choice would
    // fail.
    Decide();
    Decide();
    for (int32_t member = 0; member < 3; ++member) {
        EXPECT_FALSE(Shows("出発する"));
        Press(Keys::Down);
        Decide();
    }
    EXPECT_TRUE(Shows("出発する"));
    Decide();
    CloseScreens();
    EXPECT_EQ(contest.state_, CompetitionData::STATE_READY);
    // A set drops duplicates, so this means three different members.
    EXPECT_EQ(std::set(contest.member_.begin(), contest.member_.end()).size(), 3U);
}

TEST_F(Orders, PoetsStartInTheOrderThatThePlayerGaveThem) {
    Character* const poet = &AResident();
    // The same resident stands three times, told apart only by the power.
    const std::vector<screens::Poet> team = {{poet, 1}, {poet, 2}, {poet, 3}};
    std::vector<int32_t> order;
    Open(screens::MakePoemFormation(team, team, [&](const auto& own) {
        for (const screens::Poet& starter : own) order.push_back(starter.power);
    }));
    // The first poet is picked up, Up wraps round to the last, and the second Select swaps them:
    // 1, 2, 3 becomes 3, 2, 1.
    for (const Keys key : {Keys::Select, Keys::Up, Keys::Select}) Press(key);
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | 3);
    Answer(YES);
    // Exactly three entries also mean that the callback ran once.
    EXPECT_THAT(order, testing::ElementsAre(3, 2, 1));
}

}  // namespace
}  // namespace game
