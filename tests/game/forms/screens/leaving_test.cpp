// The ways out of the running game. Whatever the player leaves it from, the next start finds his town again.
#include <cstdlib>

#include "engine/system/swallowed_errors.h"
#include "framework/core/boot/velmo_engine.h"
#include "game/forms/screens/screen_table.h"
#include "game/save/save_info.h"
#include "game/save/save_manager.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/support/sites.h"

namespace game {
namespace {

// What he would miss.
struct Belongings {
    int64_t money = S::Money, time = S::Gametime;
    std::size_t buildings = RunningGame::Map().AllBuildings().size();

    bool operator==(const Belongings& other) const {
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

    void Build() {
        S::Money -= 100;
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
        App().SaveAtOnce();
        App().StartBattleMode(&ARequest(QuestData::Types::Battle), nullptr, false);
        ASSERT_TRUE(TickUntil([] { return Play().raid_.mode_ == GameForm::BattleModes::Battle; }, 1000));
    }

    void Minimise() {
        Host().screen.visible = false;
        Frames();
        SaveManager::GetInstance().CancelAutoSave();  // what it has begun to write has had its time
        Host().screen.visible = true;
    }
    void BeKilled() {
        const auto files = Host().files.files;
        Restart([&] { Host().files.files = files; });
    }
    void QuitInMenu() {
        for (const Keys key : {Keys::Up, Keys::Select, Keys::Up, Keys::Select}) {
            Press(key);
            Frames(10);
        }
        Answer(MyFormBase::YES);
    }
    void Fail() {
        struct Faulty : framework::VfFormBase {
            Faulty() : VfFormBase(framework::FormStyles::Popup) {}
            bool Update() override { throw library::StateError("a fault"); }
        };
        EXPECT_THROW(Open(std::make_shared<Faulty>()), std::runtime_error);
        engine::SwallowedErrors::Take();
    }
    static Belongings GetSaved() {
        RunningGame::App().LoadGame(SaveManager::SLOT_AUTO1);
        return {};
    }
};

// Closing a notice gives what it announces, so below one the town as it was before has to do.
TEST_F(Leaving, TheTownIsSavedBelowAllScreensButNotices) {
    GrowTown(*this);
    for (const Exhibit& exhibit : GetExhibits()) {
        if (exhibit.type == TYPE_METHOD_LOADER) continue;  // closes at once
        if (exhibit.is_in_raid && !App().IsBattleScene()) StartRaid();
        const bool is_notice = ScreenEntry::Of(exhibit.type).keys.right == Soft::NONE;
        const bool is_saved = !is_notice && !exhibit.is_in_raid && exhibit.type != TYPE_RENT_INCOME;
        exhibit.open();
        Frames(3);
        S::Money -= 1;
        Minimise();
        const int64_t saved = SaveInfo::Load(SaveManager::SLOT_AUTO1)->money_;
        EXPECT_EQ(saved == S::Money, is_saved) << ScreenEntry::Of(exhibit.type).name;
        CloseScreens();
    }
}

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
        const Belongings now;
        way.take();
        Restart();
        EXPECT_EQ(GetSaved(), now);
        LoadGame(SaveManager::SLOT_AUTO1);
        CloseScreens();
    }
}

TEST_F(Leaving, APurchaseDoesNotWaitForTheMorning) {
    GrowTown(*this);
    Frames(2);
    App().requestAutoSave_ = false;
    Open(screens::MakeShop());
    Press(framework::VfSoftLabel::MODORU);
    CloseScreens();
    EXPECT_FALSE(App().requestAutoSave_);
    Open(screens::MakeShop());
    S::Money -= 10;
    const int64_t money = S::Money;
    CloseScreens();
    Frames(5);
    SaveManager::GetInstance().CancelAutoSave();
    BeKilled();
    EXPECT_EQ(GetSaved().money, money);
}

TEST_F(Leaving, ARaidIsLostButNotTheTownBeforeIt) {
    GrowTown(*this);
    Build();
    const Belongings before;
    StartRaid();
    Do("key escape\nwait 5");
    Shot("quit_in_raid");
    Press(Keys::Select);  // the cursor is on "no"
    Frames(5);
    ASSERT_FALSE(Host().host.quit_requested);
    Do("key escape\nwait 5");
    Answer(MyFormBase::YES);
    ASSERT_TRUE(Host().host.quit_requested);
    Restart();
    EXPECT_EQ(GetSaved(), before);
}

}  // namespace
}  // namespace game
