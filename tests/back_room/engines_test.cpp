// The screens that come with the framework, played as a guest of the back room would.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/testing/test_host.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/core/screens/vf_debug_form_engine.h"
#include "framework/core/boot/vf_main.h"
#include "framework/core/screens/vf_manual_form_engine.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/service/vf_coin.h"
#include "framework/service/vf_velmo_service.h"
#include "library/app/application_program.h"
#include "library/app/canvas.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/record_store.h"
#include "library/language/language.h"
#include "library/types/scope_exit.h"
#include "examples/back_room/back_room.h"

namespace back_room {
namespace {

using framework::FormManager;
using framework::FormStyles;
using framework::Gift;
using framework::Types;
using framework::VfFormBase;
using framework::VfSoftLabel;
using library::Canvas;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Runs the whole program against a TestHost: the tests feed in keys, touches and dialog answers,
// step the frames by hand and then look at the top form, the app's data and what the host
// recorded. The constructor starts the program and waits for the menu, so each test begins there.
// Press and Tap run a few frames themselves; after work that takes longer, RunUntil or
// RunUntilIdle has to come before the checks.
class BackRoom : public testing::Test {
protected:
    BackRoom() {
        Register();
        engine::MainThread::Adopt();
        program = std::make_unique<library::ApplicationProgram>([] { return std::make_unique<framework::VfMain>(); });
        program->OnCreate();
        program->OnStart();
        // The menu does not come up in a fixed number of frames, so it is waited for. Failing here
        // marks the test as failed but does not stop its body.
        EXPECT_TRUE(RunUntil([] { return FormName() == "MenuForm"; }));
    }
    ~BackRoom() override { program->OnQuit(); }

    void Frames(int frames = 1) {
        for (int i = 0; i < frames; ++i) host.loop.RunFrame(*program);
    }
    // Looks before it runs a frame, so a condition that already holds costs none. It gives up
    // after 1000 rounds and returns false, so that a test fails instead of hanging.
    bool RunUntil(const std::function<bool()>& condition) {
        for (int i = 0; i < 1000; ++i) {
            if (condition()) return true;
            Frames();
            engine::MainThread::WaitForTask(5);
        }
        return false;
    }
    void Press(int32_t key) {
        Canvas::GetInstance().KeyClick(key);
        Frames(2);
    }
    void Select() { Press(Canvas::KEY_SELECT); }
    // Takes game coordinates, counted from the top left. The scale ratio is a percentage, and the
    // host counts y from the bottom: at a ratio of 200 and a screen height of 960, y = 20 becomes
    // 960 - 40 = 920.
    void Tap(int32_t x, int32_t y) {
        const float scale = framework::VfGameView::GetInstance().GetScaleRatio() / 100;
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            host.host.input.OnTouch(0, phase, static_cast<float>(x) * scale,
                                    static_cast<float>(host.screen.height) - static_cast<float>(y) * scale);
            // A frame of its own for each phase, so that press and release do not arrive together.
            Frames();
        }
        Frames(4);
    }
    bool RunUntilIdle() {
        // The action just triggered may start its thread only in the next frame; asked at once,
        // the state could still be None from before.
        Frames();
        return RunUntil([] { return Form().Engine().ThreadState() == framework::ThreadController::States::None; });
    }

    // Looks up the top form anew at each call, so the result changes when a form opens or closes.
    // The cast throws if the top form is of another kind.
    static VfFormBase& Form() { return dynamic_cast<VfFormBase&>(*FormManager::GetInstance().GetTopForm()); }
    static std::string FormName() { return FormManager::GetInstance().GetTopForm()->ClassName(); }
    template <class T>
    T& Show(std::shared_ptr<T> engine, FormStyles style = FormStyles::Dialog) {
        engine->ShowForm(style);
        Frames();
        return *engine;
    }

    // Declared before the program, so it is destroyed after it and is still there while the
    // program ends.
    engine::TestHost host;
    std::unique_ptr<library::ApplicationProgram> program;
};

TEST_F(BackRoom, ATalkTypesItsPagesAndFollowsItsRows) {
    const auto hostess = std::make_shared<Speaker>("女将");
    // The rows are built from the last to the first, because each one points to the row that
    // follows it.
    Line last(hostess, {"さようなら。"}), silent(hostess, {}, &last);
    Line first(hostess, {"ようこそ、<0>へ。", "お茶はいかがですか。"}, &silent);
    const auto engine = std::make_shared<TalkEngine>();
    // The second text takes the place of <0> in the first row.
    engine->SetText(first, "京");
    Show(engine);
    EXPECT_EQ(engine->Page(), "ようこそ、京へ。");
    Select();
    EXPECT_EQ(engine->Page(), "ようこそ、京へ。") << "the rest of it is shown first";
    Select();
    EXPECT_EQ(engine->Page(), "お茶はいかがですか。");
    // Back drops the rest of the row, here nothing more than the page on show, and goes on to the
    // next row that has a text.
    Form().ProcessBackKey();
    Frames(5);
    EXPECT_EQ(engine->Page(), "さようなら。") << "at once, and past the row that says nothing";
    // One key is enough here, while the first page took one to complete it and another to turn it.
    Select();
    EXPECT_EQ(FormName(), "MenuForm");
}

TEST_F(BackRoom, AnotherSpeakerComesAMomentLater) {
    const auto say = [&](const std::shared_ptr<Speaker>& who) {
        const auto engine = std::make_shared<TalkEngine>();
        engine->SetText(who, "。");
        Show(engine);
        // Show has run one frame, so 1 means that the talk started at once and 0 that it is still
        // waiting.
        return Form().update_;
    };
    const auto hostess = std::make_shared<Speaker>("女将"), guest = std::make_shared<Speaker>("客");
    // The last speaker is remembered beyond a single test, so this first talk only sets a known
    // one; its counter is not checked.
    say(hostess);  // may wait for the last speaker of another test
    Frames(6);
    EXPECT_EQ(say(hostess), 1);
    EXPECT_EQ(say(hostess), 1);
    EXPECT_EQ(say(guest), 0);
    Frames(5);
    // The wait is over within these five frames, and the form has begun to count.
    EXPECT_GT(Form().update_, 0);
}

TEST_F(BackRoom, AManualTurnsItsPagesInACircle) {
    const auto manual = std::make_shared<framework::VfManualFormEngine>(std::vector<std::string>{"1", "2", "3"});
    Show(manual);
    // Left from page 1 wraps to page 3, and right from there wraps back to 1. Two selects then
    // lead over 2 to 3.
    Press(Canvas::KEY_LEFT);
    EXPECT_TRUE(manual->IsLastPage());
    Press(Canvas::KEY_RIGHT);
    EXPECT_FALSE(manual->IsLastPage());
    Select();
    Select();
    EXPECT_TRUE(manual->IsLastPage());
    // A manual needs at least one page.
    EXPECT_THROW(framework::VfManualFormEngine({}), library::ArgumentError);
}

TEST_F(BackRoom, TheTitlesButtonOffersAnotherLanguageWhichEndsTheGameWithAWord) {
    using library::Language;
    // The language is static and would reach into later tests. The guard resets it on every way
    // out, also when the ASSERT below returns early.
    const library::ScopeExit forget([] { Language::InitStaticFields(); });
    const auto tap_button = [&] {
        const auto& view = framework::VfGameView::GetInstance();
        Frames(12);  // the first frames take no touches
        // 20 units in from the right and the bottom edge, where the button lies when there is one.
        Tap(view.GetGameWidth() - 20, view.GetGameHeight() - 20);
    };
    tap_button();
    EXPECT_THAT(host.dialogs.questions, IsEmpty()) << "there is no choice, so there is no button";

    library::JarDeflater packs;
    constexpr std::string_view SWITCH = "[language settings]\ncode=ja\npriority=2\nflag=switch\n";
    packs.Add("config.inf", {reinterpret_cast<const uint8_t*>(SWITCH.data()), SWITCH.size()});
    constexpr std::string_view FRENCH = "@title,Français\n@language,fr-FR\n";
    packs.Add("fr.csv", {reinterpret_cast<const uint8_t*>(FRENCH.data()), FRENCH.size()});
    // Packed into an archive and laid among the assets, as a game with a second language would
    // carry it.
    host.assets.files["language.dat"] = packs.ToByteArray();
    // The program has been running without this file, so the file list and the language fields are
    // reset before Init reads them again.
    library::AssetReader::ClearFileList();
    Language::InitStaticFields();
    Language::Init();
    const auto languages = Language::GetSystemLanguagePackFiles();
    const auto english = std::ranges::find(languages, Language::VELMO_ENGLISH, &Language::PackEntry::file);
    ASSERT_NE(english, languages.end());
    // The answer is a row of the dialog, so the place of English is looked up in the list and not
    // assumed.
    host.dialogs.answers = {static_cast<int>(english - languages.begin())};
    tap_button();
    EXPECT_TRUE(Language::English());
    EXPECT_EQ(host.dialogs.questions.size(), 2u) << "which language, and that the game ends";
    EXPECT_TRUE(host.host.quit_requested);
}

// --- Gifts --------------------------------------------------------------------------------------------------

TEST_F(BackRoom, EveryAcceptedGiftIsGivenOnceAndSaved) {
    framework::VfSaveManager& saves = *framework::VfSaveManager::GetInstance();
    saves.NewGame(0, {});
    auto& service = framework::VfVelmoService::GetInstance();
    // Taken before the gifts come, so the check does not depend on how many forms the menu needs.
    const int32_t forms = FormManager::GetInstance().GetFormsNum();
    service.AddGift(Gift::Creators::Push, "gold_500");
    // This text and the next cannot be given. They must neither open a notice of their own nor
    // hold up the gift behind them.
    service.AddGift(Gift::Creators::Compensation, "@broken||1");
    service.AddGift(Gift::Creators::Compensation, "@9999,1");  // a property of a later version
    service.AddGift(Gift::Creators::Compensation, "gold_30_5");
    EXPECT_EQ(FormManager::GetInstance().GetFormsNum(), forms + 1) << "one notice for all";
    Frames(30);
    // The first select only cuts the animation short; the gift is given by the second, when the
    // notice closes. The later gift takes the same two.
    Select();
    EXPECT_EQ(AppData::GetInstance().money_, 0) << "only the animation has ended";
    Select();
    EXPECT_EQ(AppData::GetInstance().money_, 500);
    Frames(3);
    Select();
    Select();
    // 500 + 30: the last part of "gold_30_5" adds nothing to the money.
    EXPECT_EQ(AppData::GetInstance().money_, 530);
    Frames(2);
    EXPECT_EQ(FormName(), "MenuForm");
    saves.CancelAutoSave();
    EXPECT_GT(library::RecordStore::ReadRecord(0, 1).size(), 0u);
}

// --- Shop ---------------------------------------------------------------------------------------------------

TEST_F(BackRoom, TheShopSellsAndTellsWhatWasBought) {
    Show(Types::FormEngine::Billing.Create());
    ASSERT_TRUE(RunUntil([] { return Form().update_ > 0; })) << "the shelves are filled first";
    Select();
    // The purchase runs on its own for a while. The cast to a pointer yields null for other
    // engines, so the wait can go on until the notice is on top.
    ASSERT_TRUE(RunUntil([] { return dynamic_cast<NoticeEngine*>(&Form().Engine()) != nullptr; }));
    Frames(2);
    // While the notice is open the coins are not yet there; closing it brings them.
    EXPECT_EQ(framework::VfCoin::GetInstance().GetPayCoin(), 0);
    Select();
    Select();
    EXPECT_EQ(framework::VfCoin::GetInstance().GetPayCoin(), 100);
    ASSERT_TRUE(RunUntilIdle()) << "the shop takes no keys until its purchase has ended";
    VfSoftLabel::HELP.Push();
    Frames(3);
    const auto& help = Form().GetEngine<framework::VfBillingFormEngine>();
    // The label reached the shop, which shows its help without opening another form.
    EXPECT_EQ(help.Mode, framework::VfBillingFormEngine::Modes::Help);
    EXPECT_EQ(help.BuyedCoins(), 100);
    Press(Canvas::KEY_RIGHT);
    // Going back takes two pushes, one out of the help and one out of the shop.
    VfSoftLabel::MODORU.Push();
    Frames(3);
    VfSoftLabel::MODORU.Push();
    Frames(3);
    EXPECT_EQ(FormName(), "MenuForm");
}

// --- Support ------------------------------------------------------------------------------------------------

class Support : public BackRoom {
protected:
    // The texts of the dialogs since the last time, when the transfer has ended.
    std::vector<std::string> Told() {
        // These frames let the key start the transfer, and those after the wait let its last
        // dialog appear.
        Frames(2);
        EXPECT_TRUE(RunUntilIdle());
        Frames(2);
        std::vector<std::string> texts;
        // The exchange empties the host's list, so the next call returns only what has come since.
        for (const auto& question : std::exchange(host.dialogs.questions, {})) texts.push_back(question.text);
        return texts;
    }
    std::vector<std::string> Enter(const std::string& code, bool accepted = true) {
        Select();
        // Set after the key that opens the entry and before Told runs the frames in which the
        // result is taken.
        host.dialogs.entry_result = {accepted, code};
        return Told();
    }
    // Fetched once the base is built, and so after Register has run.
    Service& desk = Service::GetInstance();
};

TEST_F(Support, SavesAreSentWhenThePlayerAgreesAndTriesAgain) {
    framework::VfSpFormEngine::Show();
    Frames(2);
    // Answers are used in order, one for each question: 0 is the first choice, 1 the second.
    host.dialogs.answers = {1};  // no
    Select();
    EXPECT_THAT(Told(), ElementsAre(HasSubstr("お問合せデータを送信します")));
    EXPECT_THAT(desk.saves_, IsEmpty());

    desk.failures_ = 2;
    // Yes to sending, yes to the retry after the first failure, no after the second. That uses up
    // both failures, so the next attempt gets through.
    host.dialogs.answers = {0, 0, 1};
    Select();
    EXPECT_THAT(Told(), ElementsAre(HasSubstr("送信します"), HasSubstr("リトライ"), HasSubstr("リトライ")));
    EXPECT_THAT(desk.saves_, IsEmpty());

    Select();
    EXPECT_THAT(Told(), ElementsAre(HasSubstr("送信します"), HasSubstr("送信を完了しました")));
    // The desk has to hold exactly the bytes that SendSave makes from the current saves.
    EXPECT_EQ(desk.saves_["1"], framework::VfSpFormEngine::SendSave());
    VfSoftLabel::MODORU.Push();
    Frames(3);
    EXPECT_EQ(FormName(), "MenuForm");
    EXPECT_FALSE(host.host.quit_requested);
}

TEST_F(Support, ACodeBringsSavesOrSaysWhyNot) {
    framework::VfSaveManager& saves = *framework::VfSaveManager::GetInstance();
    saves.NewGame(0, {});
    saves.SaveGame(false);
    const library::Bytes before = framework::VfSpFormEngine::SendSave();
    // Overwrites the saved game, so that the comparison at the end can hold only if the received
    // one was really written.
    library::RecordStore::WriteRecord(0, 1, library::Bytes{1, 2, 3});
    // The state with the overwritten record; every failed attempt below must leave it untouched.
    const auto files = host.files.files;
    // "cut" lacks the last byte, and "other" is a single byte that is no save at all.
    desk.saves_ = {{"good", before}, {"save", before}, {"cut", {before.begin(), before.end() - 1}}, {"other", {1}}};
    framework::VfSpFormEngine::Show();
    Frames(2);
    Press(Canvas::KEY_DOWN);

    // Closing the entry without accepting asks the service for nothing and shows no dialog.
    EXPECT_THAT(Enter("good", false), IsEmpty());
    EXPECT_THAT(Enter("none"), ElementsAre("ファイルが見つかりません。"));
    EXPECT_THAT(Enter("save"), ElementsAre("ファイルが見つかりません。")) << "that one is the developer's";
    EXPECT_THAT(Enter("other"), ElementsAre("データが壊れています。"));
    EXPECT_THAT(Enter("cut"), ElementsAre("データが壊れています。"));
    EXPECT_EQ(host.files.files, files);
    // From here the host refuses to write files, so a code that was received correctly still
    // cannot be stored.
    host.files.refusal = engine::FileError::Reason::NoSpace;
    EXPECT_THAT(Enter("good"), ElementsAre("空き容量が足りません。"));
    host.files.refusal = engine::FileError::Reason::Other;
    EXPECT_THAT(Enter("good"), ElementsAre("データを保存できません。"));
    host.files.refusal.reset();
    // A code may be used up only after its saves are stored; otherwise a full disk would lose them
    // for good.
    EXPECT_TRUE(desk.saves_.contains("good")) << "the support has the only one";
    EXPECT_THAT(Enter("good"), ElementsAre("受信完了しました。"));
    EXPECT_FALSE(desk.saves_.contains("good"));
    EXPECT_EQ(host.dialogs.entries.back().text, "good") << "the last code is offered";
    // The overwritten record is gone and the saves are byte for byte those from the start.
    EXPECT_EQ(framework::VfSpFormEngine::SendSave(), before);
    EXPECT_EQ(FormName(), "MenuForm");
}

TEST_F(Support, AnErrorIsReportedAtOnceAndEndsTheGame) {
    library::PlayerPrefs::SetString(framework::VelmoEngine::PREF_ERROR, "the kettle burst");
    // With an exception the form goes straight to the report: the only dialog is the one that says
    // it was sent, with no question before it.
    framework::VfSpFormEngine::Show(std::make_exception_ptr(library::StateError("burst")));
    Frames(2);
    Press(Canvas::KEY_DOWN);  // there is no other choice
    Select();
    EXPECT_THAT(Told(), ElementsAre(HasSubstr("送信を完了しました")));
    // The text comes from the stored preference and not from the exception, whose own text is just
    // "burst".
    EXPECT_EQ(desk.information_, "error=the kettle burst");
    // Removed once sent, so that it is not reported again.
    EXPECT_FALSE(library::PlayerPrefs::HasKey(framework::VelmoEngine::PREF_ERROR));
    VfSoftLabel::MODORU.Push();
    Frames(5);
    // After an error there is no way back into the game, while leaving the same form without one
    // returns to the menu.
    EXPECT_TRUE(host.host.quit_requested);
}

// --- The developer's menu -----------------------------------------------------------------------------------

class Rows : public VfFormBase {
public:
    Rows() : VfFormBase(FormStyles::FullDialog) { SetEngine(Types::FormEngine::Debug.Create()); }
    void Draw(library::Graphics& /*g*/) override { rows(GetEngine<framework::VfDebugFormEngine>()); }
    std::function<void(framework::VfDebugFormEngine& menu)> rows;
};

TEST_F(BackRoom, TheDevelopersMenuSkipsLabelsAndKeepsItsPages) {
    const auto form = std::make_shared<Rows>();
    int64_t value = 95;
    int clicks = 0;
    const auto first_page = [&](framework::VfDebugFormEngine& menu) {
        menu.AddLabel({"label"});
        menu.AddButton("button", [&] { ++clicks; });
        menu.AddIndex("index", "", 3, [](int32_t) {});
        menu.AddValue(
            "value", "", 0, 100, 10, [&] { return value; }, [&](int64_t v) { value = v; });
    };
    form->rows = first_page;
    FormManager::GetInstance().Push(form);
    Frames(2);
    const auto& menu = form->GetEngine<framework::VfDebugFormEngine>();
    // The menu opens on the label at 0, and down leads to the button.
    Press(Canvas::KEY_DOWN);
    Select();
    EXPECT_EQ(clicks, 1);
    Press(Canvas::KEY_DOWN);
    // Left from 0 wraps round to the last of the three choices, 2.
    Press(Canvas::KEY_LEFT);
    EXPECT_EQ(menu.GetIndex("index"), 2);
    Press(Canvas::KEY_DOWN);
    Press(Canvas::KEY_RIGHT);
    // 95 + 10 would be 105, so the value stops at its upper limit.
    EXPECT_EQ(value, 100);
    form->rows = [](framework::VfDebugFormEngine& other) { other.AddLabel({"only labels"}); };
    Frames(2);
    // A page without anything to choose must not send the search for the next row round forever.
    Press(Canvas::KEY_UP);
    EXPECT_EQ(menu.CurrentIndex(), 0);
    form->rows = first_page;
    Frames(2);
    // Coming back to the first page finds the row that was chosen when it was left.
    EXPECT_EQ(menu.Current(), "value");
}

}  // namespace
}  // namespace back_room
