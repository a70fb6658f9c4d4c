/*
 * Shows dialogs in a test application, feeds keys and touches to the host's input, runs frames and
 * compares the result codes that the callbacks collect. A dialog takes one of two ways: with
 * Config::GUI_DIALOG it is a form inside the application and needs frames and input, without it
 * the host's box answers from a prepared list. Show returns before the answer is known, so a test
 * has to run frames between showing, pressing and checking. The flags in Config are static and
 * outlive a test, which is why they are put back.
 */
#include "library/app/dialog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "library/app/screens/dialog_form.h"
#include "library/io/storage/record_store.h"
#include "tests/library/app/test_application.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Dialogs : public testing::Test {
protected:
    Dialogs() {
        Config::GUI_DIALOG = true;
        // At 300 percent the screen of 1280 by 720 holds about 427 by 240 pixels of the game, the
        // measure that the touches below use.
        Canvas::GetInstance().GetSurfaceManager()->GetFirstSurface()->SetScaleRatio(SCALE * 100);
        app.Frame(12);  // the first frames take no touches
    }
    ~Dialogs() override { Config::GUI_DIALOG = false; }

    // The key stays down for two frames and up for two, so that the press is noticed and the next
    // press of the same key counts as a new one.
    void Press(int key) {
        app.host.host.input.OnKey(key, true);
        app.Frame(2);
        app.host.host.input.OnKey(key, false);
        app.Frame(2);
    }
    // In pixels of the game.
    void Tap(int x, int y) {
        engine::Input& input = app.host.host.input;
        // The host counts y from the bottom of the screen and the game from the top: a tap at (20,
        // 20) arrives as (60, 660).
        input.OnMouseMove(static_cast<float>(x) * SCALE, 720 - static_cast<float>(y) * SCALE);
        input.OnMouseButton(0, true);
        app.Frame(2);
        input.OnMouseButton(0, false);
        app.Frame(4);
    }
    // Answers are appended and not overwritten, so a callback that runs twice or not at all shows
    // up in the list.
    auto Answer() {
        return [this](int32_t result) { answers.push_back(result); };
    }

    static constexpr float SCALE = 3;
    TestApplication app;
    std::vector<int32_t> answers;
};

TEST_F(Dialogs, InsideTheApplicationAnswerByKeys) {
    struct Case {
        int32_t type;
        std::vector<std::string> buttons;
        std::vector<int32_t> results;  // from left to right
    };
    // An error answers OK on whichever button is pressed. A type that the dialog does not know,
    // here 7, answers with the index of the button, or with OK when it was given no buttons.
    const Case cases[] = {
        {Dialog::DIALOG_INFO, {}, {Dialog::BUTTON_OK}},
        {Dialog::DIALOG_ERROR, {"a", "b"}, {Dialog::BUTTON_OK, Dialog::BUTTON_OK}},
        {Dialog::DIALOG_YESNO, {}, {Dialog::BUTTON_YES, Dialog::BUTTON_NO}},
        {Dialog::DIALOG_YESNO, {"a", "b", "c"}, {Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL}},
        {Dialog::DIALOG_YESNOCANCEL, {}, {Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL}},
        {7, {"a", "b", "c"}, {0, 1, 2}},
        {7, {}, {Dialog::BUTTON_OK}},
    };
    for (const Case& test : cases) {
        // Each button gets a dialog of its own. The cursor starts at the left, so button i is
        // reached by i presses to the right: two presses and Return give BUTTON_CANCEL in a dialog
        // of three.
        for (std::size_t i = 0; i < test.results.size(); ++i) {
            Dialog dialog(test.type, "確認");
            dialog.SetButtons(test.buttons);
            answers.clear();
            dialog.Show(Answer());
            EXPECT_TRUE(Dialog::IsOpen());
            app.Frame();
            for (std::size_t step = 0; step < i; ++step) Press(engine::KEY_RIGHT);
            Press(engine::KEY_RETURN);
            EXPECT_THAT(answers, ElementsAre(test.results[i])) << test.type;
        }
    }
    EXPECT_FALSE(Dialog::IsOpen());
}

TEST_F(Dialogs, InsideTheApplicationAnswerToTouches) {
    const Dialog question(Dialog::DIALOG_YESNO, "確認"), note(Dialog::DIALOG_INFO, "確認");
    question.Show(Answer());
    app.Frame(2);
    // This is (263, 140), to the right of and a little below the middle of the game's screen.
    Tap(427 / 2 + 50, 240 / 2 + 20);  // on the right
    EXPECT_THAT(answers, ElementsAre(Dialog::BUTTON_NO));
    question.Show(Answer());
    app.Frame(2);
    Tap(20, 20);
    EXPECT_THAT(answers, ElementsAre(Dialog::BUTTON_NO)) << "beside the buttons";
    Press(engine::KEY_ESCAPE);
    EXPECT_THAT(answers, ElementsAre(Dialog::BUTTON_NO, DialogForm::RESULT_BACK));
    note.Show(Answer());
    app.Frame(2);
    // A note has nothing to choose, so a touch anywhere closes it with OK, while the same touch
    // left the question open.
    Tap(20, 20);
    EXPECT_THAT(answers, ElementsAre(Dialog::BUTTON_NO, DialogForm::RESULT_BACK, Dialog::BUTTON_OK));
}

TEST_F(Dialogs, EachTellsItsOwnAnswer) {
    const Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    std::vector<std::string> told;
    dialog.Show([&](int32_t result) { told.push_back("below " + std::to_string(result)); });
    // The same dialog is shown twice at once. The later one lies on top and takes Return, then
    // Escape reaches the one below, and each calls the callback of its own Show.
    dialog.Show([&](int32_t result) { told.push_back("above " + std::to_string(result)); });
    app.Frame();
    Press(engine::KEY_RETURN);
    Press(engine::KEY_ESCAPE);
    EXPECT_THAT(told, ElementsAre("above 4", "below -1"));
}

TEST_F(Dialogs, OpenTheirPageWhenThePlayerAgrees) {
    for (const bool inside : {false, true}) {
        Config::GUI_DIALOG = inside;
        Dialog dialog(Dialog::DIALOG_YESNO, "お知らせ");
        // What follows the tab is the address to open and is not part of the text. The <br>
        // becomes a line break in the host's box.
        dialog.SetText("一行<br>二行\thttps://miyako.invalid/news");
        // The host's answers are indices of buttons: first 1 for no, then 0 for yes. The round
        // inside the application is answered by keys instead.
        app.host.dialogs.answers = {1, 0};
        dialog.Show(Answer());
        app.Frame();
        if (inside) Press(engine::KEY_ESCAPE);
        EXPECT_THAT(app.host.network.opened, IsEmpty());
        dialog.Show(Answer());
        app.Frame();
        if (inside) Press(engine::KEY_RETURN);
        EXPECT_EQ(app.host.network.opened.size(), 1u);
        // The next round begins by expecting that no page was opened, so this one's must go.
        app.host.network.opened.clear();
    }
    // Both rounds in order: the host's box gives no and yes, then the form gives -1 for Escape and
    // yes for Return.
    EXPECT_THAT(answers, ElementsAre(Dialog::BUTTON_NO, Dialog::BUTTON_YES, -1, Dialog::BUTTON_YES));
    EXPECT_EQ(app.host.dialogs.questions.front().text, "一行\n二行");
}

TEST_F(Dialogs, OnThePCTenPressesDeleteAllSaves) {
    // The type is copied when the guard is made, before the loop changes it, and comes back even
    // if an assertion leaves the test early.
    const library::ScopeExit restore([type = Config::APPLI_TYPE] { Config::APPLI_TYPE = type; });
    const auto has_save = [] { return RecordStore::OpenRecordStore(0)->ExistRecord(1); };
    for (const int32_t type : {Config::APPLITYPE_ANDROID, Config::APPLITYPE_STEAM}) {
        Config::APPLI_TYPE = type;
        // The save is written anew in each round, so no round depends on what the one before left.
        RecordStore::WriteRecord(0, 1, Bytes{7});
        const Dialog note(Dialog::DIALOG_INFO, "確認");
        note.Show(Answer());
        app.Frame();
        // Nine presses must still leave the save alone. The tenth deletes it, and only under the
        // Steam type.
        for (int32_t press = 0; press < 9; ++press) Press(engine::KEY_0);
        EXPECT_TRUE(has_save());
        Press(engine::KEY_0);
        EXPECT_EQ(has_save(), type != Config::APPLITYPE_STEAM);
        // Closes the note, so that the next round starts without an open dialog.
        Press(engine::KEY_RETURN);
    }
}

// For builds whose device has no boxes. These return at once.
TEST_F(Dialogs, OfTheApplicationAnswerLater) {
    IApplication& application = IApplication::GetCurrentApp();
    application.StartGUI_Dialog(Dialog::DIALOG_YESNO, "確認", "橋を架けますか？");
    app.Frame();
    EXPECT_FALSE(application.IsEndGUI());
    // Escape is told as BUTTON_NO here, while a dialog that is shown directly tells RESULT_BACK.
    Press(engine::KEY_ESCAPE);
    EXPECT_TRUE(application.IsEndGUI());
    EXPECT_EQ(application.GetGUI_Result(), Dialog::BUTTON_NO);

    application.StartGUI_Input("名前", "都", 0, "決定", "やめる");
    EXPECT_FALSE(application.IsEndGUI());
    // No frame runs between the two questions to IsEndGUI, so asking is itself what fetches the
    // entered text.
    app.host.dialogs.entry_result = {true, "平安京"};
    EXPECT_TRUE(application.IsEndGUI());
    EXPECT_EQ(application.GetGUIInput(), "平安京");
}

}  // namespace
}  // namespace library
