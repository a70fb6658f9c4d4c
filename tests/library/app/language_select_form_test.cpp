/*
 * Opens the language list through VelmoPlugin, works it with keys, soft keys and touches, and
 * reads the choice back as the plugin reports it. The result has two parts and is taken by reading
 * it, so a second reading finds nothing. With Config::DEBUG two soft keys lead further: one loads
 * texts from a spreadsheet through a network that the test controls, the other writes the texts to
 * a file. Input goes through the host or the canvas and needs frames to take effect, so each
 * helper runs some.
 */
#include "library/app/screens/language_select_form.h"

#include <gmock/gmock.h>

#include "library/app/screens/dialog_form.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text/string_ex.h"
#include "tests/library/app/test_application.h"
#include "tests/library/io/kept_config.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Optional;

// Answers with the same file, or not at all.
class SheetNetwork : public engine::OfflineNetwork {
public:
    // Holds no data of its own but reads the network's fields at each question. A test can thus
    // ask first and decide afterwards whether the download ends, fails or brings bytes.
    struct Sheet : engine::Download {
        bool IsDone() const override { return network->is_done; }
        float Progress() const override { return 0; }
        const std::string& Error() const override { return network->error; }
        const std::vector<uint8_t>& Bytes() const override { return network->bytes; }
        const SheetNetwork* network = nullptr;
    };
    bool IsReachable() const override { return true; }
    std::unique_ptr<engine::Download> Get(const std::string& address) override {
        // The address is kept so that a test can compare what was asked for.
        asked = address;
        auto sheet = std::make_unique<Sheet>();
        sheet->network = this;
        return sheet;
    }
    std::unique_ptr<engine::Download> Post(const std::string&, const Form&) override { return nullptr; }
    bool OpenAddress(const std::string&) override { return false; }

    std::string asked, error;
    bool is_done = false;
    std::vector<uint8_t> bytes;
};

class LanguageSelect : public testing::Test {
protected:
    LanguageSelect() {
        Config::PRINT = Config::DEBUG = false;
        Config::GUI_DIALOG = Config::FORM_LANGUAGESELECT = true;
        Canvas::GetInstance().GetSurfaceManager()->GetFirstSurface()->SetScaleRatio(SCALE * 100);
        auto made = std::make_unique<SheetNetwork>();
        // The pointer is taken before the network moves into the host, which owns it from then on.
        // It is valid as long as the application lives.
        network = made.get();
        app.host.host.network = std::move(made);
        app.Frame(12);  // the first frames take no touches
    }

    void Open(int32_t languages, int32_t index) {
        std::vector<std::string> titles;
        for (int32_t i = 0; i < languages; ++i) titles.push_back("言語" + std::to_string(i));
        VelmoPlugin::StartLanguagePanel(titles, index, "", 0);
        app.Frame(2);
    }
    auto Result() { return VelmoPlugin::GetLanguagePanelResult(); }
    // Looks at the top form only, so a dialog that lies over the list makes this false although
    // the list is still below.
    bool IsOpen() { return app.Manager().GetTopForm()->GetId() == FormBase::FORMID_LANGUAGESELECT; }

    void Press(int key) {
        app.host.host.input.OnKey(key, true);
        app.Frame(2);
        app.host.host.input.OnKey(key, false);
        app.Frame(2);
    }
    void PressSoftKey(int32_t key) {
        // Soft keys are given straight to the canvas, not through the keyboard of the host.
        Canvas::GetInstance().KeyClick(key);
        app.Frame(3);
    }
    // In pixels of the game.
    void Tap(int x, int y) {
        engine::Input& input = app.host.host.input;
        // The host's y runs upwards, so the row is turned over after scaling.
        input.OnMouseMove(static_cast<float>(x) * SCALE, 720 - static_cast<float>(y) * SCALE);
        input.OnMouseButton(0, true);
        app.Frame(2);
        input.OnMouseButton(0, false);
        app.Frame(4);
    }

    static constexpr float SCALE = 3;
    KeptConfig config;
    TestApplication app;
    SheetNetwork* network;
};

TEST_F(LanguageSelect, TellsTheChosenLanguage) {
    struct Case {
        int32_t languages, index;
        std::vector<int> keys;
        std::string result;
    };
    // Up to six languages stand in one column, where up and down wrap and right does nothing.
    // Seven stand in two columns, where up and down step by two and left and right by one, all
    // modulo seven: from 0 up is 0 - 2 + 7 = 5, and from 6 down is 8 - 7 = 1.
    const Case cases[] = {
        {3, 1, {}, "1"},
        {3, 0, {engine::KEY_UP}, "2"},
        {6, 5, {engine::KEY_DOWN, engine::KEY_RIGHT}, "0"},  // one column
        {7, 0, {engine::KEY_UP}, "5"},
        {7, 6, {engine::KEY_DOWN}, "1"},
        {7, 6, {engine::KEY_RIGHT, engine::KEY_LEFT, engine::KEY_LEFT}, "5"},
    };
    for (const Case& c : cases) {
        Open(c.languages, c.index);
        for (const int key : c.keys) Press(key);
        Press(engine::KEY_RETURN);
        EXPECT_FALSE(IsOpen());
        EXPECT_THAT(Result(), ElementsAre(Optional(c.result), std::nullopt));
    }
    EXPECT_THAT(Result(), ElementsAre(std::nullopt, std::nullopt)) << "it was taken";
    EXPECT_EQ(Language::GetNewLanguageState(), Language::LANGUAGENEW_STATE_NONE);
}

TEST_F(LanguageSelect, IsLeftByTheBackKey) {
    Open(3, 1);
    Press(engine::KEY_ESCAPE);
    EXPECT_FALSE(IsOpen());
    EXPECT_THAT(Result(), ElementsAre(std::nullopt, std::nullopt));
}

TEST_F(LanguageSelect, TakesTouches) {
    Open(3, 0);
    // The panel is 24 + 3 * 28 = 108 high around the middle at 120, so it starts at 66. The second
    // row starts at 118, and 132 is its middle.
    Tap(213, 120 - 54 + 24 + 28 + 14);  // the second of three rows
    EXPECT_THAT(Result(), ElementsAre(Optional(std::string("1")), std::nullopt));
    Open(8, 0);
    // Eight languages make four rows of 26, so the panel is 128 high. The second row holds the
    // entries 2 and 3, and 300 is right of the middle.
    Tap(300, 120 - 64 + 24 + 26 + 13);  // the second row on the right
    EXPECT_THAT(Result(), ElementsAre(Optional(std::string("3")), std::nullopt));
}

TEST_F(LanguageSelect, TriesTheTextsOfASpreadsheet) {
    Config::DEBUG = true;
    Open(3, 0);
    PressSoftKey(Canvas::KEY_SOFT3);
    EXPECT_FALSE(IsOpen()) << "a dialog tells that there is no spreadsheet";
    Press(engine::KEY_RETURN);

    Config::CSV_ID = "id";
    // The names are separated by a slash, and each is offered as a choice. One press down
    // therefore picks "the second".
    Config::CSV_NAMES = "first/the second";
    // The list from before is still open and is closed first, so that the next one starts fresh.
    Press(engine::KEY_ESCAPE);
    Open(3, 0);
    PressSoftKey(Canvas::KEY_SOFT3);
    Press(engine::KEY_DOWN);
    Press(engine::KEY_RETURN);
    EXPECT_EQ(network->asked, LanguageSelectForm::GetSpreadsheetURL("id", "the second"));
    EXPECT_TRUE(IsOpen());
    // The download only ends here, after the list was seen to stay open while it was loading.
    network->is_done = true;
    network->error = "no such sheet";
    app.Frame(3);
    Press(engine::KEY_RETURN);
    Press(engine::KEY_RETURN);
    EXPECT_TRUE(IsOpen()) << "back in the list";

    // The network still counts as done, so with the error gone the next request succeeds as soon
    // as it is asked.
    network->error.clear();
    network->bytes = StringEx::GetBytes("@title,Français\n#1,Thé\n");
    app.host.assets.files["language_pack_template_en.txt"] = StringEx::GetBytes("1,a,0-0,Tea\n");
    app.host.assets.files["xls.dat"] = std::vector<uint8_t>(12);
    PressSoftKey(Canvas::KEY_SOFT3);
    Press(engine::KEY_RETURN);
    app.Frame(2);
    Press(engine::KEY_RETURN);
    EXPECT_EQ(Language::GetLanguagePackFile(), "CustomCsv");
    // The cast gives null for any other kind of form, and the check after it stops the test before
    // the pointer is used.
    const auto* const dialog = dynamic_cast<const DialogForm*>(app.Manager().GetTopForm());
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->number_, 39);
    // The loaded texts are static state and would otherwise reach the tests that follow.
    Language::InitStaticFields();
}

TEST_F(LanguageSelect, WritesTheTextsForTranslators) {
    Config::DEBUG = true;
    Config::OUTPUT_CSV_NAME = "texts";
    app.host.assets.files["language_pack_template_ja.txt"] = StringEx::GetBytes("1,a,0-0,茶\n");
    // The title of the language decides the ending of the file: the simplified Chinese one gives
    // _SC. The texts themselves come from the Japanese template.
    VelmoPlugin::StartLanguagePanel({"中文(简体)"}, 0, "", 0);
    app.Frame(2);
    PressSoftKey(Canvas::KEY_SOFT1);
    // A file that was not written reads as empty here, so the test then fails at the comparison
    // below.
    const std::vector<uint8_t> file = app.host.files.files["files/Localize/texts_SC.csv"];
    // Lines end in CR LF, each cell is quoted, and the number 1 is filled up to five digits.
    EXPECT_THAT(std::string(file.begin(), file.end()), HasSubstr("\r\n\"#00001\",\"茶\""));
}

}  // namespace
}  // namespace library
