/*
 * Plays out questions, text entries and passing notes on the dialogs from CreateDialogs, and
 * checks how panels are planned and lines broken. A question blocks, so Ask puts up a loop with
 * scripted steps and gets the index of a button back. A text entry does not block, so Type and
 * Press feed dialog_input and NextFrame takes it through update and drawing, after which Shows
 * reads the texts of that frame.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <string>

#include "engine/frame_loop.h"
#include "engine/dialogs/panel.h"
#include "engine/dialogs/panel_dialogs.h"
#include "engine/testing/test_host.h"

namespace engine {
namespace {

const std::vector<std::string> BUTTONS = {"はい", "いいえ", "あとで"};

class DialogsTest : public ::testing::Test {
protected:
    DialogsTest() {
        test.host.options.fixed_clock = true;
        test.host.dialogs = CreateDialogs(test.host);
    }

    Dialogs& dialogs() { return *test.host.dialogs; }
    // The loop is not run by name: it has to be alive while the question makes its frames. Fresh
    // input keeps keys held in an earlier question out of this one.
    int Ask(const std::string& steps, int focus = 0) {
        test.host.dialog_input = {};
        const FrameLoop loop(test.host, InputSteps(steps));
        return dialogs().Ask("記録", "上書きしますか？", BUTTONS, focus);
    }
    // Plans the same panel as Ask shows, so the places agree. The plan counts in units of the
    // interface and a tap in pixels, hence the scale.
    std::string TapOnButton(std::size_t button) const {
        const PanelPlan plan =
            PlanPanel({"記録", "上書きしますか？", BUTTONS, 0}, test.screen.width, test.screen.height);
        const GuiRect& area = plan.buttons.at(button);
        const auto scale = static_cast<float>(plan.scale);
        return "tap " + std::to_string((area.x + area.width / 2) * scale) + " " +
               std::to_string((area.y + area.height / 2) * scale);
    }

    // Text entry, one frame after the other.
    void Open(const TextEntry& entry) {
        // While headless, an entry is accepted as it stands without waiting for a key.
        test.host.options.headless = false;
        dialogs().StartTextEntry(entry);
    }
    void Type(const std::string& text) {
        test.host.dialog_input.OnText(text);
        NextFrame();
    }
    void Press(int key, int other_held = 0) {
        if (other_held) test.host.dialog_input.OnKey(other_held, true);
        test.host.dialog_input.OnKey(key, true);
        NextFrame();
        test.host.dialog_input.OnKey(key, false);
        if (other_held) test.host.dialog_input.OnKey(other_held, false);
        NextFrame();
    }
    // Input is updated before the dialogs read its state, and the texts are cleared just before
    // drawing, so Shows sees this frame alone.
    void NextFrame() {
        test.clock.Advance(50);
        test.host.dialog_input.Update(0.05f);
        dialogs().Update(test.host.dialog_input.State());
        test.fonts.texts.clear();
        test.host.gui.Begin(test.screen.width, test.screen.height);
        dialogs().Draw(test.host.gui);
    }
    bool Shows(const std::string& text) const {
        return std::ranges::any_of(test.fonts.texts, [&](const DrawnText& drawn) { return drawn.text == text; });
    }

    TestHost test;
};

// The focus moves in a ring: three steps forward from 0 end at 0, one back ends at 2, and d, s, a
// make 0 + 1 + 1 - 1 = 1. Escape and backspace give the last button.
TEST_F(DialogsTest, AQuestionIsAnsweredByKeys) {
    EXPECT_EQ(Ask("wait 3\nkey return"), 0);
    EXPECT_EQ(Ask("key right\nkey return"), 1);
    EXPECT_EQ(Ask("key tab\nkey down\nkey tab\nkey enter"), 0);
    EXPECT_EQ(Ask("key left\nkey return"), 2);
    EXPECT_EQ(Ask("key escape"), 2);
    EXPECT_EQ(Ask("key d\nkey s\nkey a\nkey space"), 1);
    EXPECT_EQ(Ask("key backspace"), 2);
    EXPECT_EQ(Ask("key return", 1), 1);
}

TEST_F(DialogsTest, AQuestionIsAnsweredWithAController) {
    EXPECT_EQ(Ask("wait 3\npad a"), 0);
    EXPECT_EQ(Ask("wait 3\npad right\npad a"), 1);
    EXPECT_EQ(Ask("wait 3\npad b"), 2);
}

TEST_F(DialogsTest, AQuestionIsAnsweredByTaps) {
    for (std::size_t i = 0; i < BUTTONS.size(); ++i) EXPECT_EQ(Ask(TapOnButton(i)), static_cast<int>(i));
    // Beside the buttons; and one that is let go elsewhere.
    EXPECT_EQ(Ask("tap 5 5\nkey escape"), 2);
    std::string drag = TapOnButton(1);
    drag.replace(0, 3, "drag");
    EXPECT_EQ(Ask(drag + " 5 5 3\nkey escape"), 2);
}

// Steps that run out give the first button; a quit gives the last, and the return after it is not
// heard.
TEST_F(DialogsTest, WithoutAnybodyToAnswerTheFirstIsChosen) {
    EXPECT_EQ(Ask(""), 0);
    EXPECT_EQ(Ask("wait 5"), 0);
    EXPECT_EQ(dialogs().Ask("", "", {}), 0) << "no frames run";
    EXPECT_EQ(Ask("wait 5\nquit\nkey return"), 2) << "closing the program is no yes";
}

// The task runs within the frames of the outer question. Escape answers the inner one, with 1 as
// its last button, and the return is left for the outer.
TEST_F(DialogsTest, TasksRunAndMayAskThemselves) {
    int inner = -1;
    MainThread::Post([&] { inner = dialogs().Ask("", "inner", {"a", "b"}); });
    EXPECT_EQ(Ask("wait 2\nkey escape\nwait 2\nkey return"), 0);
    EXPECT_EQ(inner, 1);
    EXPECT_FALSE(dialogs().IsModal());
}

// The limit of 14 counts two for each of these letters, so seven of the pasted ones fit once the
// tab is dropped.
TEST_F(DialogsTest, TextIsEntered) {
    Open({"都の名前", "京\b", "決定", "戻る", 14});
    EXPECT_TRUE(dialogs().IsModal());
    // Drops the selection of the proposal, which typing would otherwise replace.
    Press(KEY_END);
    Type("みやこ\n");
    EXPECT_TRUE(Shows("京みやこ"));
    EXPECT_TRUE(test.screen.text_input);
    Press(KEY_HOME, KEY_LEFT_SHIFT);
    Press('x', KEY_LEFT_CONTROL);
    EXPECT_EQ(test.screen.clipboard, "京みやこ");
    test.screen.clipboard = "花の\tみやこ、そのまた先";
    Press('v', KEY_LEFT_CONTROL);
    EXPECT_FALSE(dialogs().TakeTextEntryResult());
    Press(KEY_RETURN);
    EXPECT_FALSE(dialogs().IsTextEntryOpen());
    EXPECT_FALSE(test.screen.text_input);
    const std::optional<TextEntryResult> result = dialogs().TakeTextEntryResult();
    ASSERT_TRUE(result);
    EXPECT_TRUE(result->accepted);
    EXPECT_EQ(result->text, "花のみやこ、そ");
    EXPECT_FALSE(dialogs().TakeTextEntryResult()) << "once";

    Open({"都の名前", "京", "決定", "戻る", 14});
    Type("wasd ");  // in place of the proposal, and no choice of a button
    Press(KEY_RETURN);
    EXPECT_EQ(dialogs().TakeTextEntryResult()->text, "wasd ");

    Open({"都の名前", "京", "決定", "戻る", 14});
    Press(KEY_ESCAPE);
    EXPECT_FALSE(dialogs().TakeTextEntryResult()->accepted);
}

TEST_F(DialogsTest, WithoutAnybodyToTypeTheTextIsAcceptedAsItIs) {
    dialogs().StartTextEntry({"都の名前", "京", "決定", "戻る", 14});
    NextFrame();
    EXPECT_EQ(dialogs().TakeTextEntryResult()->text, "京");
}

TEST_F(DialogsTest, KeysBelongToACompositionWhileItLasts) {
    Open({"都の名前", "京", "決定", "戻る", 14});
    Press(KEY_END);
    // A composition that is not empty takes backspace and return for itself, and shows at the
    // caret before it is part of the text.
    test.screen.composition = "みや";
    Press(KEY_BACKSPACE);
    Press(KEY_RETURN);
    EXPECT_TRUE(dialogs().IsTextEntryOpen());
    EXPECT_TRUE(Shows("京みや"));
    // The return that ends it arrives together with the text.
    test.screen.composition = "";
    test.host.dialog_input.OnText("都");
    Press(KEY_RETURN);
    EXPECT_TRUE(dialogs().IsTextEntryOpen());
    Press(KEY_RETURN);
    EXPECT_EQ(dialogs().TakeTextEntryResult()->text, "京都");
}

// All of this arrives within one frame, so the edits must follow the order of events. Traced: abc,
// ab, abd, abed, ad, axd; then axd is copied whole and added at the end. A limit of 0 leaves room
// for all six letters.
TEST_F(DialogsTest, KeysOfOneFrameKeepTheirOrder) {
    Open({"", "", "決定", "", 0});
    Input& input = test.host.dialog_input;
    const auto hit = [&](std::initializer_list<int> keys) {
        for (const int key : keys) {
            input.OnKey(key, true);
            input.OnKey(key, false);
        }
    };
    input.OnText("abc");
    hit({KEY_BACKSPACE});
    input.OnText("d");
    hit({KEY_LEFT});
    input.OnText("e");
    hit({KEY_BACKSPACE, KEY_BACKSPACE});
    input.OnText("x");
    input.OnKey(KEY_LEFT_CONTROL, true);
    hit({'a', 'c', KEY_END, 'v'});
    input.OnKey(KEY_LEFT_CONTROL, false);
    Press(KEY_RETURN);
    EXPECT_EQ(dialogs().TakeTextEntryResult()->text, "axdaxd");
}

TEST_F(DialogsTest, AHeldKeyRepeats) {
    Open({"", "あいうえおかきくけこ", "決定", "", 0});
    Press(KEY_END);
    test.host.dialog_input.OnKey(KEY_BACKSPACE, true);
    // Eight frames of 50 ms take one letter off the ten; after that delay, the next three frames
    // take three more.
    for (int i = 0; i < 8; ++i) NextFrame();
    EXPECT_TRUE(Shows("あいうえおかきくけ"));
    for (int i = 0; i < 3; ++i) NextFrame();
    EXPECT_TRUE(Shows("あいうえおか"));
}

// 300 ms are six frames of 50: frame 1 shows the first note, frame 7 the second, frame 14 nothing.
TEST_F(DialogsTest, NotesFollowEachOther) {
    dialogs().ShowToast("一", 300);
    dialogs().ShowToast("二", 300);
    dialogs().ShowToast("", 300);
    EXPECT_FALSE(dialogs().IsModal());
    NextFrame();
    EXPECT_TRUE(Shows("一"));
    EXPECT_FALSE(Shows("二"));
    for (int i = 0; i < 6; ++i) NextFrame();
    EXPECT_FALSE(Shows("一"));
    EXPECT_TRUE(Shows("二"));
    for (int i = 0; i < 7; ++i) NextFrame();
    EXPECT_TRUE(test.fonts.texts.empty());
}

TEST(Panel, BreaksLinesAsJapaneseIsBroken) {
    const TestHost test;
    struct Case {
        const char* text;
        float letters;  // that fit
        std::vector<std::string> lines;
    };
    // A full letter is 16 wide, a half one 8. た goes down with 。, which may not begin a line, and
    // 「 goes down as it may not end one. A space at a break is dropped, a word too long is cut,
    // and a break at the end leaves an empty line.
    for (const Case& c : {Case{"", 5, {""}},
                          {"みやこ", 5, {"みやこ"}},
                          {"春が来た。花", 4, {"春が来", "た。花"}},
                          {"ああ「春」", 3, {"ああ", "「春」"}},
                          {"前の記録に 上書きしますか？", 11, {"前の記録に", "上書きしますか？"}},
                          {"one two three", 4, {"one two", "three"}},
                          {"abcdefgh", 2, {"abcd", "efgh"}},
                          {"一\n\n二\n", 5, {"一", "", "二", ""}}}) {
        EXPECT_EQ(BreakLines(c.text, c.letters * 16), c.lines) << c.text;
    }
}

TEST(Panel, FitsAnyScreen) {
    const TestHost test;
    std::string text;
    for (int i = 0; i < 12; ++i) text += "長い話がいつまでも続いて、まだ終わらない。";
    for (const auto& [width, height] : {std::pair{1280, 720}, {720, 1280}, {2560, 1600}, {480, 320}}) {
        const PanelPlan plan = PlanPanel({"題", text, {"はい", "いいえ"}, 0}, width, height);
        const auto scale = static_cast<float>(plan.scale);
        EXPECT_GE(plan.title.y, 0) << width;
        EXPECT_GE(plan.window.x, 0) << width;
        EXPECT_LE((plan.window.y + plan.window.height) * scale, static_cast<float>(height)) << width;
    }
}

// Shows compares whole texts, so the title must be drawn in pieces that keep a letter and its
// separate half-width mark together.
TEST_F(DialogsTest, LettersKeepTheirVoicingMarks) {
    Open({.title = "ﾀﾞｳﾝﾛｰﾄﾞ", .text = {}, .positive = "ﾊﾟ", .negative = {}});
    NextFrame();
    EXPECT_TRUE(Shows("ﾀﾞ") && Shows("ﾄﾞ") && Shows("ﾊﾟ"));
}

// A width of 0 says that the bar holds no title; its words become lines of the panel, two for the
// one with a line break and two for the one that is too long.
TEST_F(DialogsTest, ATitleThatIsTooMuchForItsBarStandsAboveTheWords) {
    EXPECT_GT(PlanPanel({"名前", "", {"決定"}, 100}, 480, 720).title.width, 0);
    for (const char* const title : {"サポート\n専用", "お問合せのコードを入力して下さい"}) {
        const PanelPlan plan = PlanPanel({title, "", {"決定"}, 100}, 480, 720);
        EXPECT_EQ(plan.title.width, 0) << title;
        EXPECT_EQ(plan.lines.size(), 2u) << title;
    }
}

}  // namespace
}  // namespace engine
