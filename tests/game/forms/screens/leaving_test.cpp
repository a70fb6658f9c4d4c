// The ways out of the running game. Whatever the player leaves it from, the next start finds his town again.
#include <cstdlib>
#include <map>
#include <type_traits>

#include "engine/system/swallowed_errors.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/script/script_data.h"
#include "game/battle/combat/field.h"
#include "game/data/event_message_data.h"
#include "game/data/talk_data.h"
#include "game/forms/screens/screen_table.h"
#include "game/save/save_info.h"
#include "game/save/save_manager.h"
#include "game/state/scripts/custom_formula.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/support/sites.h"

namespace game {
namespace {

// What he would miss.
struct Belongings {
    // The initialisers read the running game, so creating a Belongings takes a snapshot of that
    // moment. Where the object is declared in a test therefore matters.
    int64_t money = S::Money, time = S::Gametime;
    std::size_t buildings = RunningGame::Map().AllBuildings().size();

    bool operator==(const Belongings& other) const {
        // One tick of difference is allowed in either direction; money and buildings have to agree
        // exactly.
        const bool is_same_moment = std::abs(time - other.time) <= AppData::FRAME_TIME;  // a key takes a tick
        return money == other.money && buildings == other.buildings && is_same_moment;
    }
    friend void PrintTo(const Belongings& town, std::ostream* out) {
        *out << town.money << " mon, " << town.buildings << " buildings at " << town.time;
    }
};

class Leaving : public GameTest {
protected:
    using enum ScreenType;
    using Keys = library::Keys;

    void SetUp() override {
        if (std::getenv("MIYAKO_SHOTS")) GTEST_SKIP() << "The screen that makes pictures cannot be minimised.";
    }

    static void Pay(int32_t price = 1) { App().SubMoney(price, AppData::REPORT_ETC); }
    // Changes both the money and the number of buildings, so that a save from before it cannot be
    // mistaken for the present town.
    void Build() {
        Pay(100);
        BuildNear(ChipModel::ID_CHAYA);
        CloseScreens();
    }
    void Answer(int32_t button) {
        Frames(5);
        ASSERT_EQ(TopName(), "TYPE_DIALOG");
        TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | button);
        Frames(5);
    }
    void StartRaid() {
        App().StartBattleMode(&ARequest(QuestData::Types::Battle), nullptr, false);
        ASSERT_TRUE(TickUntil([] { return Play().raid_.mode_ == GameForm::BattleModes::Battle; }, 1000));
    }

    // One frame passes while the window is hidden, and in it the game has to save. The rest of the
    // autosave is cancelled before the window is shown again, so that a later frame cannot
    // complete what was not ready in time.
    void Minimise() {
        Host().screen.visible = false;
        Frames();
        SaveManager::GetInstance().CancelAutoSave();  // what it has begun to write has had its time
        Host().screen.visible = true;
    }
    // Restarting lets the program end in an orderly way, in which it may still write. Putting the
    // copied files back undoes that, so the next start finds what was on the disk at the moment of
    // the kill.
    void BeKilled() {
        const auto files = Host().files.files;
        Restart([&] { Host().files.files = files; });
    }
    // Relies on one press of Up leading to the wanted entry in both menus. The frames between the
    // keys give the next one time to open.
    void QuitInMenu() {
        for (const Keys key : {Keys::Up, Keys::Select, Keys::Up, Keys::Select}) {
            Press(key);
            Frames(10);
        }
        Answer(MyFormBase::YES);
    }
    // The form throws from its first update, and the error has to come through to the caller.
    // Taking the recorded errors afterwards keeps this intended one from being held against the
    // test.
    void Fail() {
        struct Faulty : framework::VfFormBase {
            Faulty() : VfFormBase(framework::FormStyles::Popup) {}
            bool Update() override { throw library::StateError("a fault"); }
        };
        EXPECT_THROW(Open(std::make_shared<Faulty>()), std::runtime_error);
        engine::SwallowedErrors::Take();
    }
    // Loads into the running game and then takes a snapshot of it, so the town that was running is
    // gone. What is to be compared has to be measured before this call.
    static Belongings GetSaved() {
        RunningGame::App().LoadGame(SaveManager::SLOT_AUTO1);
        return {};
    }
};

// Closing a notice gives what it announces, so below one the town as it was before has to do: with all that the player had
// done. Each screen comes up above another state of the play screen; MIYAKO_STATES in the environment tries them all.
TEST_F(Leaving, TheTownIsSavedBelowAllScreensButNotices) {
    // For each exhibit the player pays once before the screen opens and once while it is there,
    // and is then minimised. Starting with 100, he has 99 before and 98 below the screen: an
    // ordinary screen has to save 98, a notice 99.
    GrowTown(*this);
    const std::vector<std::function<void()>> states = {
        [] { Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1); },
        [] { Play().BuildMode(&ChipModel::Get(ChipModel::ID_ROAD), -1); },
        [] { Play().DestructMode(); },
        [] { Play().ReplaceMode(nullptr); },
        [] { Play().DevelopMode(); },
        [] { Play().GuideMode(ARequest(QuestData::Types::Invite)); },
    };
    const auto try_screen = [this](const Exhibit& exhibit) {
        // A notice is recognised by having no right soft key; the effect of an item has none
        // either and yet is not one.
        const bool is_notice =
            ScreenEntry::Of(exhibit.type).keys.right == Soft::NONE && exhibit.type != TYPE_USE_ITEM_EFFECT;
        const bool is_saved = !is_notice && !exhibit.is_in_raid && exhibit.type != TYPE_RENT_INCOME;
        Frames();
        Pay();
        const int64_t before = S::Money;
        // This frame lets the game take note of the first payment before the screen opens, as that
        // is the state which a notice has to save.
        Frames();
        exhibit.open();
        Frames(3);
        Pay();
        Minimise();
        // Reads the money from the save's info without loading the game, so S::Money is still that
        // of the running town.
        const int64_t saved = SaveInfo::Load(SaveManager::SLOT_AUTO1)->money_;
        if (!exhibit.is_in_raid) {
            EXPECT_EQ(saved, is_saved ? S::Money.Value() : before) << "what he did before is lost";
        }
        // Deeds must stand still while nothing is done, or looking at a screen would cause one
        // save after another.
        const int64_t deeds = S::Deeds;
        Frames(6);
        EXPECT_EQ(S::Deeds, deeds) << "who only looks makes it save";
        CloseScreens();
    };
    // Runs on across the exhibits, so that neighbours get different states: with six of them the
    // first and the seventh exhibit that is not in a raid share one.
    std::size_t next = 0;
    for (const Exhibit& exhibit : GetExhibits()) {
        if (exhibit.type == TYPE_METHOD_LOADER) continue;  // closes at once
        const std::size_t tries = std::getenv("MIYAKO_STATES") && !exhibit.is_in_raid ? states.size() : 1;
        for (std::size_t i = 0; i < tries; ++i) {
            // A raid is started once and serves the exhibits after it. The play screen is brought
            // back to its usual state first, since an earlier exhibit may have left it in a
            // building mode.
            if (!exhibit.is_in_raid) states[next++ % states.size()]();
            else if (!App().IsBattleScene()) Play().ChangeBack(), StartRaid();
            SCOPED_TRACE(testing::Message() << ScreenEntry::Of(exhibit.type).name << " above " << Play().state_.Name());
            try_screen(exhibit);
        }
    }
}

// Each way starts from a new building and a payment, so a save left by the way before it would
// show as a difference. The restart after it stands for the player's next start, whatever state
// the way has left behind.
TEST_F(Leaving, ByAnyWayCostsNothing) {
    struct Way {
        const char* name;
        std::function<void()> take;
        bool from_menu = true;
    };
    const Way ways[] = {{"the window's cross", [this] { Restart(); }},
                        {"the menu's entry", [this] { QuitInMenu(); }},
                        {"Escape", [this] { Do("key escape\nwait 3"); }, false},
                        {"minimised and killed",
                         [this] {
                             Minimise();
                             BeKilled();
                         }},
                        {"an error", [this] { Fail(); }},
                        {"another language", [this] {
                             Restart();
                             framework::VelmoEngine::GetInstance().Reboot();
                             Frames(300);
                         }}};
    FoundQuietTown(*this);
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        Play().DestructMode();
        Build();
        Play().ChangeBack();
        Frames();
        if (way.from_menu) Open(screens::MakeMainMenu());
        // Taken after the menu has opened and right before leaving, because time that passes
        // beyond one tick would count as a loss.
        const Belongings now;
        way.take();
        Restart();
        EXPECT_EQ(GetSaved(), now);
        // Brings back the saved town in a normal play screen, from which the next way sets out.
        LoadGame(SaveManager::SLOT_AUTO1);
        CloseScreens();
    }
}

// Below a screen the clock stands. The program is killed two seconds later.
TEST_F(Leaving, WhatHeDidBelowAScreenIsKept) {
    struct Deed {
        const char* name;
        std::function<void()> perform;
        std::function<int64_t()> measure;
    };
    GrowTown(*this);
    ItemData &research = *ItemData::researchItems_.front(), &gift = ItemData::LandTicket();
    QuestData& request = ARequest(QuestData::Types::Invest);
    // Gives the deed "an item used" something to take away.
    gift.AddStock(1);
    const Deed deeds[] = {
        {"a payment", [] { Pay(); }, [] { return S::Money.Value(); }},
        {"points spent", [] { App().SubPoint(1); }, [] { return S::Point.Value(); }},
        {"a research", [&] { research.StartResearch(); }, [&] { return research.state_; }},
        {"an item used", [&] { gift.SubStock(1); }, [&] { return gift.GetStock(); }},
        {"a request taken on", [&] { request.Start(); }, [&] { return request.state_; }},
    };
    Play().DestructMode();
    for (const Deed& deed : deeds) {
        Open(screens::MakeShop());
        const int64_t before = deed.measure();
        deed.perform();
        const int64_t after = deed.measure();
        // Proves that the deed shows in its measure; otherwise the comparison after loading would
        // hold even if nothing had been saved.
        ASSERT_NE(after, before) << deed.name;
        Frames(40);
        SaveManager::GetInstance().HasKeptAutoSave();
        LoadGame(SaveManager::SLOT_AUTO1);
        CloseScreens();
        EXPECT_EQ(deed.measure(), after) << deed.name;
        // Loading has replaced the play screen's state, so the mode is set again for the next
        // deed.
        Play().DestructMode();
    }
}

// What it announces is neither lost nor given twice.
TEST_F(Leaving, ANoticeComesAgain) {
    using F = CustomFormula;
    // Closes what is open first, which gives the player what it announces, and then sums up the
    // tables. The weights make exchanges visible: three of item 4 count 3 * 5 = 15 and three of
    // item 5 count 18, while the added 1 lets item 0 count as well.
    const auto measure = [this] {
        CloseScreens();
        Play().DestructMode();  // the clock stands
        std::map<std::string, int64_t> found{{"money", S::Money}, {"points", S::Point}};
        for (const ItemData* row : ItemData::data()) found["items"] += row->GetStock() * (1 + row->id_);
        for (const ChipModel* row : ChipModel::data()) found["models"] += row->state_ + 10 * std::ssize(row->stocks_);
        for (const JobData* row : JobData::data()) found["jobs"] += row->state_;
        for (const MonsterData* row : MonsterData::data()) found["shikigami"] += row->state_;
        for (const GyojiData* row : GyojiData::data()) found["rites"] += row->state_;
        for (const Character* row : Character::data()) found["people"] += row->state_;
        return found;
    };
    // The type is handed over as an empty value, as a lambda's template argument is awkward to
    // name in a call. At least one row has to be unfound, since front() on an empty list is
    // undefined.
    const auto first = []<class Row>(std::type_identity<Row>) {
        return Row::Select([](const Row& row) { return row.state_ == Row::STATE_UNFINDED; }).front()->id_;
    };
    const int32_t talk = (*TalkData::data().begin())->id_, message = (*EventMessageData::data().begin())->id_;
    const std::vector<std::vector<int32_t>> scripts[] = {
        {{F::TALK, talk, 0}, {F::MONEY, 500}, {F::TALK, talk, 0}},
        {{F::EVTMSG, message}, {F::MONEY, 500}},
        {{F::GIFT, ItemData::ID_MONEY, 500}},
        {{F::GIFT, ItemData::ID_SPORTSDRINK, 3}, {F::MONEY, 500}},
        {{F::BUILD, ChipModel::ID_GOKAIJO, 1}},
        {{F::JOB, first(std::type_identity<JobData>())}},
        {{F::SHIKIGAMI, first(std::type_identity<MonsterData>())}},
        {{F::GYOJI, first(std::type_identity<GyojiData>())}},
        {{F::MONEY, 7}, {F::GIFT, ItemData::ID_MONEY, 500}},
    };
    FoundQuietTown(*this);
    App().SaveGame(false);
    for (const auto& script : scripts) {
        SCOPED_TRACE(testing::PrintToString(script));
        // Starts from the same saved town each time, so that what an earlier run gave does not add
        // up. The last check makes sure that the script has opened something, as otherwise there
        // would be no notice to interrupt.
        const auto run = [&] {
            LoadGame(SaveManager::SLOT_SAVE1);
            Play().DestructMode();
            App().ExecuteScript(std::make_shared<framework::ScriptData>(script));
            Frames(3);
            ASSERT_FALSE(IsPlayOnTop());
        };
        run();
        const auto expected = measure();
        // The first run shows what the script gives when it is read undisturbed. Then it is
        // interrupted before any key and after two, which in the longer scripts can fall between
        // two notices or after the money has been paid.
        for (const int32_t presses : {0, 2}) {
            run();
            for (int32_t i = 0; i < presses; ++i) Press(Keys::Select);
            Minimise();
            // Whatever was still open has to come up again from the autosave, and measure() then
            // closes it and collects what it gives.
            LoadGame(SaveManager::SLOT_AUTO1);
            Frames(3);
            EXPECT_EQ(measure(), expected) << presses << " presses";
        }
    }
}

// The advisor speaks as soon as the first road is chosen.
TEST_F(Leaving, ATalkWhileBuildingCostsNoBuilding) {
    FoundQuietTown(*this);
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_IMMIGRANT), -1);
    const int32_t before = Map().AllBuildings().size();
    Press(Keys::Select);
    ASSERT_GT(Map().AllBuildings().size(), before);
    // Taken with the new building in place and before the talk, so the save has to contain that
    // building.
    const Belongings now;
    App().ExecEvent(EventData::ID_BUILD_OPERATION_EXPL);
    Frames(3);
    ASSERT_EQ(TopName(), "TYPE_TALK");
    Restart();
    EXPECT_EQ(GetSaved(), now);
}

TEST_F(Leaving, AFullDiskIsNoQuietEnd) {
    // These are the answers to the host's own question. The game's dialog, which QuitInMenu()
    // answers, uses MyFormBase::YES instead.
    constexpr int YES = 0, NO = 1;
    for (const bool by_window : {false, true}) {
        for (const int answer : {NO, YES}) {
            SCOPED_TRACE(testing::Message() << by_window << answer);
            FoundQuietTown(*this);
            Open(screens::MakeMainMenu());
            Host().files.refusal = engine::FileError::Reason::NoSpace;
            Host().dialogs.questions.clear();
            // Laid ready in advance, because the question is asked and answered within the frames
            // in which the game tries to quit.
            Host().dialogs.answers = {answer};
            Host().screen.closed = by_window;
            by_window ? Frames(2) : QuitInMenu();
            ASSERT_EQ(Host().dialogs.questions.size(), 1);
            EXPECT_THAT(Host().dialogs.questions[0].text, testing::HasSubstr("セーブできませんでした"));
            EXPECT_EQ(Host().host.quit_requested, answer == YES);
            // The disk accepts files again before the restart, so that the next round does not
            // begin with a refusal.
            Host().files.refusal = {};
            Restart();
        }
    }
}

TEST_F(Leaving, APurchaseIsSavedAsItsScreenCloses) {
    GrowTown(*this);
    Open(screens::MakeShop());
    Pay();
    const int64_t money = S::Money;
    Press(framework::VfSoftLabel::MODORU);
    Frames();
    // Has to come before the kill, which keeps nothing but the files that are already written.
    SaveManager::GetInstance().HasKeptAutoSave();
    BeKilled();
    EXPECT_EQ(GetSaved().money, money);
}

TEST_F(Leaving, ARaidIsLostButNotTheTownBeforeIt) {
    GrowTown(*this);
    Build();
    Frames();
    // Taken before the raid begins; the raid's own course must not show in what is found after the
    // restart.
    const Belongings before;
    StartRaid();
    Do("key escape\nwait 5");
    Shot("quit_in_raid");
    Press(Keys::Select);  // the cursor is on "no"
    Frames(5);
    ASSERT_FALSE(Host().host.quit_requested);
    // The refusal has left the raid running, so the question can be raised a second time and be
    // answered with yes.
    Do("key escape\nwait 5");
    Answer(MyFormBase::YES);
    ASSERT_TRUE(Host().host.quit_requested);
    Restart();
    EXPECT_EQ(GetSaved(), before);
}

}  // namespace
}  // namespace game
