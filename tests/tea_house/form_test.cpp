// Screens, their engines and their workers, on the stack of a running game.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>

#include "framework/core/types.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/touch/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/io/exceptions.h"
#include "library/io/storage/player_prefs.h"
#include "tests/tea_house/tea_house_program.h"

namespace tea_house {
namespace {

using framework::FormEngine;
using framework::FormStyles;
using framework::ModeSetting;
using framework::SoftButton;
using framework::ThreadController;
using framework::VfFormBase;
using framework::VfGameView;
using framework::VfSoftLabel;
using library::Canvas;
using testing::ElementsAre;
using testing::IsEmpty;

// One log shared by the screens and the engine. Frame empties it before it runs, so an expectation
// sees just the steps of the frames asked for. RunUntilCalled searches it without emptying it.
std::vector<std::string> calls;

// Logs each hook an engine gets around the steps of its form. What PreUpdate returns is set
// through allows, so a test can hold the form's update back.
class RecordingEngine : public FormEngine {
public:
    void PreInit() override { calls.push_back("PreInit"); }
    void PostInit() override { calls.push_back("PostInit"); }
    bool PreUpdate() override {
        calls.push_back("PreUpdate");
        return allows;
    }
    void PostUpdate() override { calls.push_back("PostUpdate"); }
    void PreFinish() override { calls.push_back("PreFinish"); }
    void PostFinish() override { calls.push_back("PostFinish"); }
    // The left key gets a label and the right none: nullopt leaves the right key to the form,
    // which is why the soft key test then reads メニュー/いいえ.
    SoftLabels GetSoftLabels() override { return {VfSoftLabel::MENU, std::nullopt}; }

    bool allows = true;
};

// A form that logs each step as "name.step" and also serves as the interface of its own worker, so
// a ThreadController can be built from the screen alone.
class Screen : public VfFormBase, public framework::ThreadInterface {
public:
    // The type and the state each bring a left and a right label. They differ in both, so the key
    // row tells which of the two won.
    static constexpr Setting TYPE_LIST{0, "TYPE_LIST", VfSoftLabel::SITE, VfSoftLabel::MODORU};
    static constexpr Setting STATE_ASK{0, "STATE_ASK", VfSoftLabel::HAI, VfSoftLabel::IIE};

    explicit Screen(std::string name, FormStyles style = FormStyles::Game) : VfFormBase(style), name(std::move(name)) {}
    const char* ClassName() const override { return name.c_str(); }
    bool Init() override { return Call("Init"); }
    // The hook runs before the step is logged, and an empty one is skipped.
    bool Update() override {
        if (update) update();
        return Call("Update");
    }
    // Keeps the origin the form was drawn at, the one trace of where the stack placed it. It is as
    // old as the last Draw, so a moved form needs another frame before origin is read.
    void Draw(library::Graphics& g) override {
        Call("Draw");
        origin = {g.GetOriginX(), g.GetOriginY()};
    }
    bool Finish() override { return Call("Finish"); }

    // The work travels as the first argument. The any_cast asks for exactly std::function<int()>:
    // a bare lambda in there would throw std::bad_any_cast, so Workers::Start wraps it first.
    // Nothing is logged here, as calls has no lock and the work runs beside the frames.
    std::any OnThreadExecute(const ModeSetting&, const ThreadArgs& args) override {
        return std::any_cast<std::function<int()>>(args[0])();
    }
    void OnThreadSuccess(const ModeSetting&, const ThreadArgs&, const std::any& result) override {
        Call("Success" + std::to_string(std::any_cast<int>(result)));
        if (success) success();
    }
    // Call returns true, so this returns false: the failure is logged and passed on as not
    // handled, which is what brings up the question with the error text.
    bool OnThreadFailure(const ModeSetting&, const ThreadArgs&, const std::exception_ptr&) override {
        return !Call("Failure");
    }

    const std::string name;
    std::function<void()> update, success;
    library::Point origin;

private:
    // Returns true so that Init, Update and Finish can log and report success in one expression.
    bool Call(const std::string& step) const {
        calls.push_back(name + "." + step);
        return true;
    }
};

class Forms : public testing::Test {
protected:
    // The town gets its first steps inside Open, so the log is emptied last and the tests begin
    // with a screen that already runs.
    Forms() {
        game.Start();
        screen = game.Open(std::make_shared<Screen>("town"));
        calls.clear();
    }
    // Returns a copy of the log, so a later frame does not change a result that was kept.
    std::vector<std::string> Frame(int frames = 1) {
        calls.clear();
        game.Frames(frames);
        return calls;
    }
    // Goes to the manager directly and leaves no method to hear the result. The form takes its
    // first steps in the next frame, not here.
    std::shared_ptr<Screen> Push(const std::string& name, FormStyles style) {
        const auto form = std::make_shared<Screen>(name, style);
        framework::FormManager::GetInstance().Push(form);
        return form;
    }
    // Tells a missing label, shown as "-", from one that is set but has no text. "/" thus means
    // that both labels are set and blank.
    static std::string SoftKeys() {
        const Canvas& canvas = Canvas::GetInstance();
        return canvas.GetSoftLabelL().value_or("-") + "/" + canvas.GetSoftLabelR().value_or("-");
    }

    // Declared before screen and so destroyed after it: the test's hold on the form ends while the
    // game still stands.
    TeaHouse game;
    std::shared_ptr<Screen> screen;
};

TEST_F(Forms, AnEngineSurroundsTheStepsOfItsForm) {
    const auto form = std::make_shared<Screen>("menu");
    auto& engine = form->SetEngine(std::make_shared<RecordingEngine>());
    framework::FormManager::GetInstance().Push(form);
    // The first frame of a form runs Init and an update as well. The town is absent from the list,
    // since a form of the Game style covers it entirely.
    EXPECT_THAT(Frame(),
                ElementsAre("PreInit", "menu.Init", "PostInit", "PreUpdate", "menu.Update", "PostUpdate", "menu.Draw"));
    // A refusal skips Update and PostUpdate, but the form is still drawn.
    engine.allows = false;
    EXPECT_THAT(Frame(), ElementsAre("PreUpdate", "menu.Draw"));
    EXPECT_EQ(engine.Frame(), 1);
    Frame();
    EXPECT_EQ(engine.Frame(), 1) << "only updates that took place count";
    // Pop only marks the end. The next frame finishes the form, and the town below is updated and
    // drawn within that same frame.
    form->Pop();
    EXPECT_THAT(Frame(), ElementsAre("PreFinish", "menu.Finish", "PostFinish", "town.Update", "town.Draw"));
}

TEST_F(Forms, TellTheirResultOnceToWhoOpenedThem) {
    const auto question = std::make_shared<Screen>("question", FormStyles::Dialog);
    std::vector<int> results;
    // The same form is pushed twice before any frame runs. The second method replaces the first,
    // which fails the test if it is ever called.
    screen->Push(question, [](VfFormBase&) { ADD_FAILURE() << "another method took its place"; });
    screen->Push(question, [&](VfFormBase& form) {
        results.push_back(form.result_);
        // Opening a form from within the method must not let the town run in between, nor lead to
        // a second call: three frames later results still holds a single 3.
        Push("thanks", FormStyles::Dialog);
    });
    Frame();
    question->Pop(3);
    EXPECT_THAT(Frame(), testing::Not(testing::Contains("town.Update"))) << "another form is on top now";
    Frame(2);
    EXPECT_THAT(results, ElementsAre(3));
}

TEST_F(Forms, AFormThatHasEndedIsHeardThroughTheOneBelow) {
    auto shop = Push("shop", FormStyles::Dialog);
    Frame();
    std::string heard;
    const auto receipt = std::make_shared<Screen>("receipt", FormStyles::Dialog);
    shop->Pop();
    // The shop has been popped but no frame has finished it yet. The method holds a bare pointer,
    // because a shared one would itself keep the shop alive and the test would show nothing about
    // who else does.
    shop->Push(receipt, [&heard, self = shop.get()](VfFormBase& form) { heard = self->name + form.ClassName(); });
    shop.reset();
    Frame();
    receipt->Pop();
    Frame(2);
    EXPECT_EQ(heard, "shopreceipt");
}

TEST_F(Forms, SoftKeysFollowTheStateThenTheKindThenTheEngine) {
    Frame();
    EXPECT_EQ(SoftKeys(), "/");
    // Each step adds a stronger source of labels and leaves the earlier ones set: the state wins
    // over the type, and the engine over the state for the keys it names.
    screen->type_ = Screen::TYPE_LIST;
    Frame();
    EXPECT_EQ(SoftKeys(), "ｻｲﾄ/戻る");
    screen->ChangeState(Screen::STATE_ASK);
    Frame();
    EXPECT_EQ(SoftKeys(), "はい/いいえ");
    auto& engine = screen->SetEngine(std::make_shared<RecordingEngine>());
    Frame();
    EXPECT_EQ(SoftKeys(), "メニュー/いいえ");
    // With custom keys on, the engine's label steps back and the state's はい shows again, although
    // the engine is still attached.
    engine.SetCustomSoft(true);
    Frame();
    EXPECT_EQ(SoftKeys(), "はい/いいえ");
    Canvas::GetInstance().KeyClick(Canvas::KEY_SOFT2);
    bool pushed = false;
    screen->update = [&] { pushed = pushed || VfSoftLabel::IIE; };
    Frame(2);
    EXPECT_TRUE(pushed);
}

TEST_F(Forms, DialogsLieInTheMiddleAndHideEachOtherButForPopUps) {
    const auto first = Push("first", FormStyles::Dialog);
    EXPECT_THAT(Frame(), testing::Contains("first.Draw"));
    const VfGameView& view = VfGameView::GetInstance();
    // A dialog without a position is centred as a square of 240: in a view 480 wide its left edge
    // would be at (480 - 240) / 2 = 120.
    EXPECT_EQ(first->origin, library::Point((view.GetGameWidth() - 240) / 2, (view.GetGameHeight() - 240) / 2));
    // A set position replaces the centring and the offset is added to it: 5 + 10 = 15 and 6 + 10 =
    // 16.
    first->SetPosition({5, 6});
    first->SetOffset({10, 10});
    Frame();
    EXPECT_EQ(first->origin, library::Point(15, 16));
    Push("hint", FormStyles::Popup);
    EXPECT_THAT(Frame(), testing::Contains("first.Draw"));
    Push("second", FormStyles::Dialog);
    EXPECT_THAT(Frame(), testing::Not(testing::Contains("first.Draw")));
}

TEST_F(Forms, AHeldPageArrowTurnsOnePageThenManyAfterHalfASecond) {
    // Set by hand, as a plain Screen brings no pages and the hook below reads add_ through this
    // pointer.
    screen->windowPage_ = std::make_unique<VfFormBase::WindowPage>();
    std::vector<int> turned;
    screen->update = [&] { turned.push_back(screen->windowPage_->add_); };
    const auto arrow = std::make_shared<library::TouchComponent>();
    arrow->id = VfGameView::ID_PAGE_R;
    screen->OnTouchPagePress({library::TouchEvent::TYPE_DOWN, arrow});
    Frame(13);  // of 50 ms
    // The press turns one page at once. Then nine frames pass without a turn, and from the
    // eleventh, 10 * 50 = 500 ms after the first, each frame turns one.
    EXPECT_THAT(turned, ElementsAre(1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1));
    // No release is ever sent. Covering the town with another form is enough to drop the arrow, so
    // the two frames after its return turn nothing.
    const auto other = Push("other", FormStyles::Dialog);
    Frame(3);
    other->Pop();
    turned.clear();
    Frame(2);
    EXPECT_THAT(turned, ElementsAre(0, 0)) << "what was held belongs to another form";
}

// --- Workers ------------------------------------------------------------------------------------------------

constexpr ModeSetting WAIT{0, "WAIT", ModeSetting::INTERRUPTION}, ASIDE{1, "ASIDE", ModeSetting::BACKGROUND};

class Workers : public Forms {
protected:
    Workers() { screen->SetThread(std::make_shared<ThreadController>(*screen)); }
    // A test that stops early may leave a worker waiting in Gate. This runs before the base class
    // takes the game down, so the worker can return.
    ~Workers() override { open = true; }

    // The arguments hold std::any, so the type is spelled out here to match the cast in
    // OnThreadExecute.
    void Start(const ModeSetting& mode, std::function<int()> work) {
        screen->Thread()->Start(mode, {std::function<int()>(std::move(work))});
    }
    // Work that lasts until the test sets open, so a test decides when a worker ends and needs no
    // guess at timing. One flag serves all gates: opening it lets every waiting worker go.
    std::function<int()> Gate(int result) {
        return [this, result] {
            while (!open) library::JThread::Sleep(1);
            return result;
        };
    }
    // A call that is already in the log counts at once, so a test that waits for the same name
    // again must empty the log first.
    bool RunUntilCalled(const std::string& call) {
        return game.RunUntil([&] { return std::ranges::find(calls, call) != calls.end(); });
    }

    // Written by the test and read by the workers at the same time, hence atomic.
    std::atomic<bool> open = false;
};

TEST_F(Workers, HoldTheFormUpUnlessTheyWorkAside) {
    Start(WAIT, Gate(7));
    // While a worker of the INTERRUPTION mode runs, the form is drawn but not updated. The
    // BACKGROUND one started below lets the updates go on.
    EXPECT_THAT(Frame(3), ElementsAre("town.Draw", "town.Draw", "town.Draw"));
    screen->UpdateSoftLabel();
    Frame();
    EXPECT_EQ(SoftKeys(), "/戻る");
    Start(ASIDE, Gate(8));  // nothing more is heard of the first
    EXPECT_THAT(Frame(), ElementsAre("town.Update", "town.Draw"));
    // Starts the next worker from within the success of the last, so the controller must accept a
    // new start at that point.
    screen->success = [&] { Start(WAIT, [] { return 9; }); };
    open = true;
    ASSERT_TRUE(RunUntilCalled("town.Success8"));
    // Otherwise the success of 9 would start yet another worker, and the state at the end would
    // not be None.
    screen->success = nullptr;
    ASSERT_TRUE(RunUntilCalled("town.Success9"));
    EXPECT_THAT(calls, testing::Not(testing::Contains("town.Success7")));
    EXPECT_EQ(screen->ThreadState(), ThreadController::States::None);
}

TEST_F(Workers, FailuresThatNobodyHandlesAreShown) {
    struct Case {
        const ModeSetting& mode;
        std::function<int()> work;
        std::string text;
    };
    // An IoError is shown as a general connection message and its own "x" is dropped, while the
    // text of a VelmoException reaches the player as it is.
    for (const Case& c : {Case{ASIDE, []() -> int { throw library::IoError("x"); }, ""},
                          Case{WAIT, []() -> int { throw library::IoError("x"); }, "通信エラーが発生しました"},
                          Case{WAIT, []() -> int { throw library::VelmoException("売り切れ"); }, "売り切れ"}}) {
        calls.clear();
        Start(c.mode, c.work);
        ASSERT_TRUE(RunUntilCalled("town.Failure"));
        EXPECT_EQ(game.LastQuestion(), c.text);
    }
}

TEST_F(Workers, KeepTheirFormUntilTheyHaveEnded) {
    // Watches the form without holding it. Once the form is replaced and screen is reset, the
    // running worker is what still keeps it, and opening the gate must let it go.
    const std::weak_ptr<Screen> form = screen;
    Start(WAIT, Gate(1));
    framework::FormManager::GetInstance().ChangeCurrentForm(std::make_shared<Screen>("other"));
    screen.reset();
    Frame(2);
    EXPECT_FALSE(form.expired());
    open = true;
    EXPECT_TRUE(game.RunUntil([&] { return form.expired(); }));
}

// --- Played -----------------------------------------------------------------------------------------------------

TEST(Menu, ATouchOrdersATeaAndAnotherPaysForIt) {
    TeaHouse game;
    game.Start();
    ASSERT_TRUE(game.RunToMenu());
    game.Frames(12);  // the first frames take no touches
    // Takes game coordinates with y from the top, while the input counts y from the bottom in
    // screen pixels. At a ratio of 200 on a screen 640 high, (100, 130) goes in as (200, 640 - 260
    // = 380). Each phase gets a frame of its own, so that press and release are not merged.
    const auto tap = [&](int32_t x, int32_t y) {
        const float scale = VfGameView::GetInstance().GetScaleRatio() / 100;
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            game.host.host.input.OnTouch(0, phase, static_cast<float>(x) * scale,
                                         static_cast<float>(game.host.screen.height) - static_cast<float>(y) * scale);
            game.Frames();
        }
        game.Frames(2);
    };
    tap(100, 130);  // the second row
    const auto* const order = framework::FormManager::GetInstance().GetForm<OrderForm>();
    ASSERT_TRUE(order);
    ASSERT_TRUE(game.RunUntil([&] { return order->state_ == OrderForm::STATE_SERVE; }));
    game.Frames(2);
    // The middle of the centred dialog: its left edge plus half of its width of 240.
    tap((VfGameView::GetInstance().GetGameWidth() - 240) / 2 + 120, 153);
    EXPECT_EQ(TeaHouse::TopForm(), "MenuForm");
    EXPECT_EQ(AppData::GetInstance().sum_, 90);
}

// --- What came while the game was closed ----------------------------------------------------------------------

// Leaves the gifts where they are.
class PatientNotice : public framework::VfNoticeFormEngine {
public:
    bool PreUpdate() override { return true; }
};

TEST(Notifications, BecomeGiftsOnAPlayScreen) {
    TeaHouse game;
    framework::Types::FormEngine::Notice.Set<PatientNotice>();
    // Five entries, of which two are well formed. evt_12_3 turns into "@12,3" and medal_100 stays
    // as it is; the unknown names and the medal without a number give no gift. The later entry
    // comes first in the list.
    library::PlayerPrefs::SetString("_notification_data", "medal_100\nevt_12_3\nmovie_ad\nfoo\nmedal_x");
    game.Start();
    framework::VfSaveManager::GetInstance()->NewGame(0, {});
    game.Open(std::make_shared<Screen>("town"));
    std::vector<std::string> gifts;
    for (const framework::Gift& gift : framework::VfVelmoService::GetInstance().Gifts()) gifts.push_back(gift.Data);
    EXPECT_THAT(gifts, ElementsAre("@12,3", "medal_100"));
    EXPECT_EQ(library::PlayerPrefs::GetString("_notification_data"), "");
}

}  // namespace
}  // namespace tea_house
