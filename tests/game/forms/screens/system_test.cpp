// Dialogs, menus, the settings and the beginning of a play.
#include "game/data/area_data.h"
#include "game/forms/screens/screen_table.h"
#include "game/shared/touch_guide.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

using SystemScreens = ScreenTest;

// The dialog starts on its middle button: deciding at once gives 1, one step to the right gives 2,
// counted from 0. Moving without deciding leaves -1.
TEST_F(SystemScreens, ADialogAnswersWithItsButtonOrWithNone) {
    const auto ask = [this](std::initializer_list<Keys> keys) {
        // The pointer is kept here so that the result can still be read after the dialog has
        // closed.
        const SubForm::Ptr dialog = SubForm::MakeDialog("?", "a\tb\tc", 1);
        Open(dialog);
        for (const Keys key : keys) Press(key);
        // Without a Select the dialog is still open, and would lie beneath the next one.
        if (IsOn(TYPE_DIALOG)) Back();
        return dialog->result_;
    };
    EXPECT_EQ(ask({Keys::Select}), 1);
    EXPECT_EQ(ask({Keys::Right, Keys::Select}), 2);
    EXPECT_EQ(ask({Keys::Right}), -1);
}

// Four pages and four presses: the talk must still be on top before each press, and the fourth one
// ends it. A press that turned two pages would fail at a later turn of the loop, one that turned
// none at the end.
TEST_F(SystemScreens, ATapAnywhereAndTheBackKeyTurnATalksPages) {
    Open(SubForm::MakeTalkForm(Character::ID_ADVISOR, {"一", "二", "三", "四"}, ""));
    Frames(10);
    for (const char* const press : {"tap 100 100", "tap 1200 300", "key escape", "key return"}) {
        EXPECT_EQ(TopName(), "TYPE_TALK") << press;
        Do(press);
    }
    EXPECT_TRUE(IsPlayOnTop());
}

// The escape key must leave the gift standing, while a tap, even far from a button, puts it away.
TEST_F(SystemScreens, ANoticeIsReadWithTheDecideKeyAlone) {
    screens::ShowGift({.item = &ItemData::Get(ItemData::ID_MONEY), .count = 5}, nullptr);
    Frames(60);
    Do("key escape\nwait 5");
    EXPECT_TRUE(IsOn(TYPE_GIFT));
    Do("tap 100 100\nwait 5");
    EXPECT_TRUE(IsPlayOnTop());
}

// The same 30 frames are run twice, with the menu open and after it has closed, so the second half
// proves that frames do move the time when nothing is in the way.
TEST_F(SystemScreens, TimeStandsStillBehindAScreen) {
    Open(screens::MakeMainMenu());
    const int64_t time = S::Gametime;
    Frames(30);
    EXPECT_EQ(S::Gametime, time);
    EXPECT_TRUE(screens::IsAnyOpen());
    Back();
    Frames(30);
    EXPECT_GT(S::Gametime, time);
    EXPECT_FALSE(screens::IsAnyOpen());
}

// The menu is closed and opened again after the flag is cleared, so that its entries are chosen
// anew. Building remains on offer even at 0.
TEST_F(SystemScreens, TheMenuOffersOnlyWhatTheStoryHasOpened) {
    Open(screens::MakeMainMenu());
    EXPECT_TRUE(Shows("買物") && Shows("政務殿"));
    Back();
    S::Flag = 0;
    Open(screens::MakeMainMenu());
    EXPECT_TRUE(Shows("建築"));
    EXPECT_FALSE(Shows("買物") || Shows("政務殿"));
}

TEST_F(SystemScreens, TheBelongingsHaveAButtonInTheMenu) {
    for (const char* const press : {"pad zl", "key f11"}) {
        Open(screens::MakeMainMenu());
        Do(press);
        EXPECT_EQ(TopName(), "TYPE_STOCK") << press;
        CloseScreens();
    }
}

// With an update time of 1000 the second would stand at 400 and the third at 401, both 40 whole
// per cent. The menu is expected to name the second, so an equal percentage does not displace the
// earlier one.
TEST_F(SystemScreens, TheMenuShowsTheTrainingThatIsFurthest) {
    const std::vector<MonsterData*> shikigami = MonsterData::GetList(MonsterData::Types::Shikigami);
    // The at() throws if the list has fewer than three, which keeps the plain indices below in
    // range.
    for (const int32_t index : {0, 1, 2}) shikigami.at(index)->StartUpdate();
    shikigami[1]->updateTime_ = shikigami[1]->GetUpdateTime() * 40 / 100;
    shikigami[2]->updateTime_ = shikigami[1]->updateTime_ + 1;  // no whole per cent more
    Open(screens::MakeMainMenu());
    EXPECT_TRUE(Shows("『" + shikigami[1]->name_ + "達』の育成"));
}

TEST_F(SystemScreens, AFingerPointsNoMoreToWhatHasBeenOpened) {
    const std::pair<int32_t, screens::ScreenPtr (*)()> WAYS[] = {
        {TouchGuide::ID_SHOP, screens::MakeShop},
        {TouchGuide::ID_QUEST, screens::MakeQuestList},
        {TouchGuide::ID_SHIKIGAMI_UP, screens::MakeShikigamiList},
        {TouchGuide::ID_COMPETITION, screens::MakeCompetitionSelect},
        {TouchGuide::ID_COMBAT_TRAINING, screens::MakeCombatTraining},
        {TouchGuide::ID_ITEM_PRODUCT, screens::MakeTownHallProduct}};
    // The guide is added first, because opening the screen is what must remove it.
    for (const auto& [guide, make] : WAYS) {
        App().TouchGuide()->Add(guide);
        Open(make());
        EXPECT_FALSE(App().TouchGuide()->IsExist(guide)) << guide;
        CloseScreens();
    }
}

// The amount is set just before saving, and Restart comes before LoadGame, so 4321 can come back
// only from what was saved.
TEST_F(SystemScreens, TheMenuKeySavesThePlay) {
    Open(screens::MakeMainMenu());
    S::Money = 4321;
    Press(Soft::SAVE);
    Frames(10);
    EXPECT_TRUE(Shows("ゲームセーブ完了"));
    Restart();
    LoadGame();
    EXPECT_EQ(S::Money, 4321);
}

TEST_F(SystemScreens, AListsCursorGoesRoundAndItsRowsFollow) {
    const std::vector<Character*> residents = App().GetResidentsList();
    Open(screens::MakeResidentsList());
    // Also makes sure that the list is longer than its window; otherwise the rows would have no
    // need to move.
    EXPECT_FALSE(Shows(residents.back()->name_));
    Press(Keys::Up);
    // Up from the first row lands on the last, and the window goes along, so the first row is out
    // of sight until Down leads round again.
    EXPECT_TRUE(Shows(residents.back()->name_));
    EXPECT_FALSE(Shows(residents.front()->name_));
    Press(Keys::Down);
    EXPECT_TRUE(Shows(residents.front()->name_));
}

TEST_F(SystemScreens, TheSameSortEntryAgainTurnsTheOrderRound) {
    std::vector<Character*> residents = App().GetResidentsList();
    const auto vigour = [](const Character* chara) { return chara->GetStatus(Character::STATUS_VIT); };
    // The menu calls back into this function's own list, held by reference. The screens are
    // therefore closed before the function ends.
    Open(screens::MakeSortMenu([&](const auto& order) { std::ranges::stable_sort(residents, order); }));
    Press(Keys::Down);
    Decide();
    EXPECT_TRUE(std::ranges::is_sorted(residents, std::less{}, vigour));
    Decide();
    EXPECT_TRUE(std::ranges::is_sorted(residents, std::greater{}, vigour));
    // If all had the same vigour, both orders above would hold without any sorting.
    EXPECT_GT(vigour(residents.front()), vigour(residents.back()));
    CloseScreens();
}

// Left does nothing to the speed while it is locked and sets it to 1 once OpenHighspeed is set.
// The volume goes down by one and must still be there after a restart and in a new play, so it
// does not belong to a single play.
TEST_F(SystemScreens, DoubleSpeedIsLockedUntilAPlayIsFinishedAndSettingsLast) {
    // Looks the screen up at each call, since the one opened after the restart is another object.
    const auto speed = [] { return SubForm::Find(TYPE_CONFIG)->GetTouchValue(GameView::VALUE_GAMESPEED, 0); };
    const auto volume = [] { return SubForm::Find(TYPE_CONFIG)->GetTouchValue(GameView::VALUE_BGM_VOLUME, 0); };
    Open(screens::MakeConfig());
    Press(Keys::Left);
    EXPECT_EQ(speed(), 0);
    S::System::OpenHighspeed = 1;
    Press(Keys::Left);
    EXPECT_EQ(speed(), 1);

    const int32_t before = volume();
    Press(Keys::Down);
    Press(Keys::Left);
    Back();
    Restart();
    NewGame();
    Open(screens::MakeConfig());
    EXPECT_EQ(volume(), before - 1);
}

using NewPlays = GameTest;

// Also true when the selection has not been opened yet, so it says something only after Open.
bool HasBegun() { return SubForm::Find(SubForm::TYPE_AREA_SELECT) == nullptr; }

TEST_F(NewPlays, BeginOnAnOpenLandUnderANameWithoutTabs) {
    Open(screens::MakeAreaSelect(0));
    Press(library::Keys::Down);
    Press(library::Keys::Select);
    Frames(20);
    EXPECT_FALSE(Host().dialogs.IsTextEntryOpen()) << "The second land is locked";

    Press(library::Keys::Up);
    Press(library::Keys::Select);
    EnterText("京\t都");
    ASSERT_TRUE(RunUntil(HasBegun, 50));
    EXPECT_EQ(S::Area, 0);
    // The tab of the entered name has become a space.
    EXPECT_THAT(S::strName.Value(), testing::StartsWith("京 都"));
}

// With OpenHighspeed set the second land can be chosen, which the case before found locked. The
// question about the earlier play's data comes after the name and must be answered before the play
// begins, now in area 1.
TEST_F(NewPlays, AfterAFinishedOneAskAboutWhatIsCarriedOver) {
    S::System::OpenHighspeed = 1;
    Open(screens::MakeAreaSelect(0));
    Press(library::Keys::Down);
    Press(library::Keys::Select);
    EnterText("京");
    ASSERT_TRUE(RunUntil([this] { return Shows("周回データを使いますか？"); }, 50));
    Press(library::Keys::Select);
    ASSERT_TRUE(RunUntil(HasBegun, 50));
    EXPECT_EQ(S::Area, 1);
}

// Their lists are empty, and there is no hall yet.
TEST_F(NewPlays, BearEveryKeyOnEveryScreenThatNeedsNoSubject) {
    using enum library::Keys;
    FoundQuietTown(*this);
    for (int32_t type = 0; type < SCREEN_TYPES; ++type) {
        const ScreenEntry& entry = ScreenEntry::Of(ScreenType{type});
        const SubForm::Ptr screen = entry.make ? entry.make() : nullptr;
        // Types without a maker, and makers that return nothing for want of a subject, are passed
        // over.
        if (!screen || screen->Type() == ScreenType::TYPE_AREA_SELECT) continue;
        SCOPED_TRACE(entry.name);
        Open(screen);
        // Select comes last, since it may lead to another screen and the other keys would then
        // miss this one.
        for (const library::Keys key : {Up, Down, Right, Left, Soft1, Select}) Press(key);
        CloseScreens();
    }
}

}  // namespace
}  // namespace game
