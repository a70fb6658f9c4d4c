/*
 * Plays the title and the save slots by keys and taps, frame by frame, then checks which form is
 * on top, what text is shown and which values S holds. Title has the shared steps, while TwoSaves
 * and Suspended prepare their saves before a test's body begins. The usual path is to save,
 * restart, wait for the menu, open the slots, choose, and close what lies over the play. Each step
 * relies on where the last one left the cursor, so a choice cannot be added or dropped without
 * checking those after it.
 */
#include "framework/core/forms/form_manager.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/my_form_base.h"
#include "game/forms/parts/soft.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/shared/macro.h"
#include "game/forms/play/game_form.h"
#include "game/forms/title/boot_form.h"
#include "game/state/app_data.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using library::Keys;

class Title : public GameTest {
protected:
    static constexpr int32_t UNTIL_MENU = 60, OPENING = 10;  // frames

    // Moves down the given number of entries and selects; Choose(2) presses Down twice. The frames
    // at the end let the opened form settle, so that the next key reaches it and not the one
    // before.
    void Choose(int32_t down = 0) {
        for (int32_t i = 0; i < down; ++i) Press(Keys::Down);
        Press(Keys::Select);
        Frames(OPENING);
    }
    // Expects a program that has just started. A failed ASSERT leaves only this helper, and the
    // calling test goes on.
    void OpenSlots() {
        Frames(UNTIL_MENU);
        Choose();
        ASSERT_EQ(TopName(), "SaveForm");
    }
    // Ends right after a restart, so OpenSlots can follow. The tests look for this amount as
    // "4,321" on the screen and as 4321 in S.
    void LeaveASave() {
        NewGame();
        S::Money = 4321;
        App().SaveGame(false);
        Restart();
    }
    // For the game's own words, which go through Macro::LT first; Shows takes the text as it
    // stands on the screen.
    bool Says(std::string_view text) const { return Shows(Macro::LT(text)); }
};

TEST_F(Title, LeadsToANewPlay) {
    Frames(UNTIL_MENU);
    Shot("title");
    EXPECT_TRUE(Shows("ver "));
    OpenSlots();
    EXPECT_TRUE(Says("空きスロット"));
    Shot("slots_empty");
    Choose();
    Choose();
    EnterText("Nara");
    CloseScreens();
    EXPECT_THAT(S::strName.Value(), testing::StartsWith("Nara"));
}

TEST_F(Title, ComesAlsoWhenTheClockIsSetBack) {
    framework::FormManager::GetInstance().ChangeCurrentForm(std::make_shared<BootForm>());
    Frames(3);
    ASSERT_EQ(TopName(), "BootForm");
    // One hour back while the boot form is up. A wait that trusted the difference of two clock
    // readings would now last an hour too long.
    Host().clock.utc_milliseconds -= 3'600'000;
    EXPECT_TRUE(RunUntil([] { return TopName() == "TitleForm"; }));
}

TEST_F(Title, ContinuesASavedPlay) {
    LeaveASave();
    OpenSlots();
    EXPECT_TRUE(Shows("4,321"));
    Shot("slots");
    Choose();
    Shot("slot_menu");
    Choose();
    CloseScreens();
    EXPECT_EQ(S::Money.Value(), 4321);
}

TEST_F(Title, ContinuesWithAFullDisk) {
    LeaveASave();
    // Set only after LeaveASave, whose own save still has to reach the files.
    Host().files.refusal = engine::FileError::Reason::NoSpace;
    OpenSlots();
    Choose();
    Choose();
    CloseScreens();
    EXPECT_TRUE(IsPlayOnTop());
    EXPECT_EQ(S::Money.Value(), 4321);
    Host().files.refusal = {};
}

// A town by hand, and one that the game has saved two years later.
class TwoSaves : public Title {
protected:
    // The hand save holds 1111 and the automatic one 4321, so the money alone tells a test which
    // of them was loaded.
    void SetUp() override {
        NewGame();
        S::Money = 1111;
        App().SaveGame(false);
        Frames();
        S::Gametime = AppData::GetGameTime(3, 6, 2);
        S::Money = 4321;
        App().AutoSave();
        Restart();
        OpenSlots();
    }
    // Taps the button itself, because the cursor of these questions starts on "no" and Select
    // would decline.
    void Answer(int32_t button) {
        TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | button);
        Frames(OPENING);
    }
};

TEST_F(TwoSaves, TheHandStandsOnTheNewerAndOnlyAYesOpensTheOlder) {
    Shot("two_saves");
    Choose(1);
    Choose();
    ASSERT_EQ(TopName(), "TYPE_DIALOG");
    // The question names the newer town, the one that going on with the older would cost him.
    EXPECT_TRUE(Shows("「みやこ」（3年6月）が"));
    Shot("continue_older");
    Choose();  // the cursor is on "no"
    ASSERT_EQ(TopName(), "SaveForm");
    // No Down this time: the cursor is still on the older save.
    Choose();
    Choose();
    Answer(MyFormBase::YES);
    CloseScreens();
    EXPECT_EQ(S::Money.Value(), 1111);
}

// It is put aside before the game saves itself there.
TEST_F(TwoSaves, OneThatCannotBeReadStopsNobody) {
    auto& files = Host().files.files;
    const auto whole = files.at("rs/0003");
    // Flips one bit in the middle and leaves the length as it was, so only a look at the contents
    // can reveal the damage.
    Restart([&] { files["rs/0003"][whole.size() / 2] ^= 1; });
    const auto kept = files.at("rs/0003");
    OpenSlots();
    Choose();
    Choose();
    CloseScreens();
    // The damaged file was the newer save with 4321; 1111 shows that the hand save has taken its
    // place.
    EXPECT_EQ(S::Money.Value(), 1111);
    App().AutoSave();
    SaveManager::GetInstance().CancelAutoSave();
    EXPECT_TRUE(files.at("rs/0003_replaced") == kept);
    EXPECT_FALSE(files.at("rs/0003") == kept);
}

// Whoever sets the clock of his device does not make his town older.
TEST_F(TwoSaves, TheTownsOwnTimeDecidesWhichIsNewer) {
    constexpr int64_t NINE_HOURS = 9 * 3'600'000;
    LoadGame(SaveManager::SLOT_AUTO1);
    CloseScreens();
    // By the device's clock the hand save now lies nine hours ahead of everything saved after it,
    // though its town is the older one.
    Host().clock.utc_milliseconds += NINE_HOURS;
    App().SaveGame(false);
    Host().clock.utc_milliseconds -= NINE_HOURS;
    S::Money = 5555;
    Ticks(50);
    Restart();
    OpenSlots();
    Choose();
    Choose();
    CloseScreens();
    // The fifty ticks may have earned something, hence "at least". The hand save would give 4321.
    EXPECT_GE(S::Money, 5555);
}

// The calendar does not show what he has done since.
TEST_F(TwoSaves, ADeedMakesATownNewer) {
    LoadGame(SaveManager::SLOT_AUTO1);
    CloseScreens();
    Play().DestructMode();
    Frames();
    App().SaveGame(false);
    App().SubMoney(1, AppData::REPORT_ETC);
    // Read before the restart. The hand save holds one more than this, so the amount tells the two
    // saves apart.
    const int64_t money = S::Money;
    Frames();
    Restart();
    OpenSlots();
    Choose();
    Choose();
    CloseScreens();
    EXPECT_EQ(S::Money, money);
}

// The question is only for what would be lost.
TEST_F(TwoSaves, TwoLikeTownsNeedNoQuestion) {
    LoadGame(SaveManager::SLOT_AUTO1);
    CloseScreens();
    Play().DestructMode();
    // Here the deed comes before the hand save, so both saves contain it and going on with either
    // loses nothing.
    App().SubMoney(1, AppData::REPORT_ETC);
    Frames(2);
    App().SaveGame(false);
    Restart();
    OpenSlots();
    Choose(1);
    Choose();
    CloseScreens();
    EXPECT_TRUE(IsPlayOnTop());
}

// Its date is an earlier one.
TEST_F(TwoSaves, AnotherTownInTheirPlaceIsTheNewer) {
    NewGame();
    // No save by hand follows; the amount has to survive through what the game saves by itself.
    S::Money = 2222;
    Restart();
    OpenSlots();
    Choose();
    Choose();
    CloseScreens();
    EXPECT_EQ(S::Money.Value(), 2222);
}

TEST_F(TwoSaves, ReturnAloneGoesOnWithTheNewer) {
    Choose();
    Choose();
    CloseScreens();
    EXPECT_GE(S::Gametime, AppData::GetGameTime(3, 6, 2));
}

TEST_F(TwoSaves, ANewGameNamesTheTownThatNobodyWouldAskAboutLater) {
    Choose();
    Choose(1);
    // The slot chosen is the newer one's, yet the question names the older town of the hand save.
    EXPECT_TRUE(Shows("「みやこ」（1年4月）が"));
    Shot("new_game_over_two");
    Choose();  // the cursor is on "no"
    Press(framework::VfSoftLabel::MODORU);
    Choose(1);
    Choose(1);
    EXPECT_TRUE(Shows("今のセーブデータに"));
}

class Suspended : public Title {
protected:
    // A town that only the game itself has saved.
    Suspended() {
        NewGame();
        // This only sets a flag; the frames below carry the save out, with the money already
        // changed.
        App().requestAutoSave_ = true;
        S::Money = 4321;
        Frames(OPENING);
        Restart();
        OpenSlots();
    }
};

TEST_F(Suspended, IsOfferedFirstAndGoesOnIntoTheNormalSlot) {
    EXPECT_TRUE(Says("中断データから再開"));
    Shot("suspended");
    Choose();
    Choose();
    CloseScreens();
    EXPECT_EQ(S::Money.Value(), 4321);
    // Going on does not fill the normal slot yet; only the save by hand does.
    EXPECT_FALSE(SaveManager::GetInstance().ExistsGame(SaveManager::SLOT_SAVE1));
    App().SaveGame(false);
    EXPECT_TRUE(SaveManager::GetInstance().ExistsGame(SaveManager::SLOT_SAVE1));
}

TEST_F(Suspended, IsGivenUpForANewGameOnlyAfterAYes) {
    Choose(1);
    EXPECT_TRUE(Shows("今のセーブデータに"));
    Shot("suspended_overwrite");
    Choose();  // the cursor is on "no"
    ASSERT_EQ(TopName(), "SaveForm");
    // After the "no" the cursor is still on the new game, so one choice brings the question back.
    Choose();
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::YES);
    Frames(OPENING);
    EXPECT_EQ(TopName(), "TYPE_AREA_SELECT");
}

TEST_F(Title, DeletesASaveOnlyAfterAYes) {
    LeaveASave();
    OpenSlots();
    Choose(1);
    // Deleting is the third entry, two steps down.
    Choose(2);
    Shot("delete");
    Choose();  // the cursor is on "no"
    EXPECT_TRUE(SaveManager::GetInstance().ExistsGame(0));
    Choose();
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::YES);
    // Looks at the slot only after a new start, so the deletion must have reached the files.
    Restart();
    EXPECT_FALSE(SaveManager::GetInstance().ExistsGame(0));
}

TEST_F(Title, ASaveWithoutItsSummaryIsNoEmptySlot) {
    LeaveASave();
    // Empties the summary and leaves the save; the 4,321 on the screen must then come from the
    // save itself.
    S::System::binSaveInfo(0).Value().clear();
    OpenSlots();
    EXPECT_TRUE(Shows("4,321"));
    Choose();
    Choose();
    CloseScreens();
    EXPECT_EQ(S::Money.Value(), 4321);
}

TEST_F(Title, ASummaryWithoutItsSaveIsRefusedWithAWord) {
    LeaveASave();
    // Gives slot 1 the summary of slot 0 without any save behind it, so it looks filled until it
    // is loaded.
    S::System::binSaveInfo(1) = S::System::binSaveInfo(0).Value();
    OpenSlots();
    Press(Keys::Right);
    Choose();
    Choose();
    Frames(OPENING);
    EXPECT_TRUE(Says("ゲームの読み込みに失敗しました"));
    Shot("load_failed");
    Choose();
    EXPECT_EQ(TopName(), "TitleForm");
}

TEST_F(Title, ShowsTheHighScoresAndTheStreetByNight) {
    S::System::Highscore = 12345;
    S::System::strHighscoreName = "Nara";
    S::System::TitleMode = 1;
    // The scores and the title mode must be written before the restart, which reads them anew.
    App().SaveSystem();
    Restart();
    Frames(400);
    Shot("title_night");
    EXPECT_FALSE(Says("開始"));  // the menu makes room for the street
    // The first key only brings the hidden menu back; the others then move to the high scores.
    Do("key return\nwait 20\nkey right\nkey down");
    Choose();
    EXPECT_TRUE(Shows("12,345"));
    Shot("high_score");
    Press(Keys::Right);
    EXPECT_TRUE(Shows("0文"));
}

TEST_F(Title, EndsTheProgramAfterAYes) {
    Frames(UNTIL_MENU);
    Press(Soft::SYURYOU);
    Frames(OPENING);
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::YES);
    Frames(OPENING);
    EXPECT_TRUE(Host().host.quit_requested);
}

// Makes its own game instead of using the fixture, because the language must be set before the
// program starts.
TEST(TitleInEnglish, FollowsTheDevice) {
    RunningGame game({.language = "en"});
    game.Frames(60);
    game.Shot("title_en");
    EXPECT_TRUE(game.Shows("Start"));
}

}  // namespace
}  // namespace game
