/*
 * Starts the language system on a made-up device again and again and checks which pack it picks,
 * what it remembers and what it tells the player. The fixture puts packs and tables into the
 * host's assets; Start then sets the device's language, which also resets the static state, runs
 * Init and translates one greeting to show which pack won. Assets and settings have to be in place
 * before Start. The stored preferences outlive it, so several starts within one test act like
 * restarts of one installed program.
 */
#include "library/media/text_layout.h"
#include "library/types/errors.h"
#include "tests/library/language/language_test.h"

namespace library {
namespace {

// A program with packs of four languages, of which the player may choose.
class LanguageInitTest : public LanguageTest {
protected:
    // Init needs the format line and the template to place "#3" of a pack: number 3 is the text in
    // row 0, column 1 of text.txt, here "Hello". The Japanese beside it in column 0 is what the
    // tests ask for.
    LanguageInitTest() {
        Put("language_pack_format.txt", "text,10,9\n");
        Put("language_pack_template_en.txt", "3,text,0-1,Hello\n");
        host.assets.files["xls.dat"] = Archive({{"text.txt", "こんにちは\tHello\n"}});
        // The two Korean files share a language, and only one of them says 안녕, so the greeting
        // shows which is asked first. sub/de.csv and note.txt are there to be left out of the
        // list.
        host.assets.files["language.dat"] = Archive({
            {"config.inf", "[language settings]\ncode=ko\npriority=5\n"},
            {"zh-cn.csv", "@language,zh-CN\n#3,你好\n"},
            {"zh-tw.csv", "@language,zh-TW\n#3,您好\n"},
            {"ko_(cpy).csv", "@language,ko\n#3,copied\n"},
            {"ko_a.csv", "@language,ko\n#3,안녕\n"},
            {"fr.csv", "@title,Français\n@language,fr-FR\n#3,Bonjour\n"},
            {"sub/de.csv", "@language,de-DE\n"},
            {"note.txt", "none"},
        });
    }

    // The text of the game's only greeting after a start on such a device.
    std::string Start(const char* language, const char* country) {
        // Speak has to come first: it forgets the old locale and static fields, and Init then
        // chooses by the new ones.
        Speak(language, country);
        Language::Init();
        return Language::TranslateText("こんにちは");
    }
    std::vector<std::string> Files() const {
        std::vector<std::string> files;
        for (const Language::PackEntry& entry : Language::GetSystemLanguagePackFiles()) files.push_back(entry.file);
        return files;
    }
};

TEST_F(LanguageInitTest, ListsThePacksByPriority) {
    Start("en", "US");
    // Korean leads because config.inf gives it a priority. Its two files form one entry, joined by
    // a comma, with the "(cpy)" file behind the other although it comes first in the archive.
    EXPECT_EQ(Files(), (std::vector<std::string>{"ko_a.csv,ko_(cpy).csv", "*English", "*Japanese", "zh-cn.csv",
                                                 "zh-tw.csv", "fr.csv"}));
    EXPECT_EQ(Language::GetSystemLanguagePackFiles().back().title, "Français");
    EXPECT_TRUE(Language::IsLanguageSwitch());

    // The switches count at the next start, since Init builds the list anew.
    Config::LANG_CN_ENABLE = false;
    Config::LANG_FR_ENABLE = false;  // has no country: French of France stays
    Start("en", "US");
    EXPECT_THAT(Files(), testing::Not(testing::Contains("zh-cn.csv")));
    EXPECT_THAT(Files(), testing::Contains("fr.csv"));
}

TEST_F(LanguageInitTest, TakesTheDevicesLanguage) {
    struct Case {
        const char *language, *country;
        std::string_view greeting, file;
    };
    // A pack need not match the country exactly: SG takes the zh-CN pack, HK and an empty country
    // the zh-TW one, and CA the French of France.
    const Case cases[] = {
        {"ja", "JP", "Hello", "*Japanese"},  // the game's table counts in Japanese too
        {"en", "GB", "Hello", "*English"},  {"zh", "CN", "你好", "zh-cn.csv"}, {"zh", "SG", "你好", "zh-cn.csv"},
        {"zh", "HK", "您好", "zh-tw.csv"},  {"zh", "", "您好", "zh-tw.csv"},   {"fr", "CA", "Bonjour", "fr.csv"},
    };
    // The cases share their preferences, so each start finds the pack stored by the case before
    // and has to replace it, because the device's language has changed.
    for (const Case& c : cases) {
        EXPECT_EQ(Start(c.language, c.country), c.greeting) << c.language << c.country;
        EXPECT_EQ(PlayerPrefs::GetString("_language_pack"), c.file);
        EXPECT_EQ(PlayerPrefs::GetInt("_language_pack_match"), 1);
        EXPECT_EQ(Language::GetLanguagePackFile(), c.file);
    }
    // Nothing fits Italian: the most important one.
    EXPECT_EQ(Start("it", "IT"), "안녕");
    // The 0 tells a stopgap from a real match, which stores 1. The pack's name is stored in both
    // cases.
    EXPECT_EQ(PlayerPrefs::GetInt("_language_pack_match"), 0);
    EXPECT_EQ(PlayerPrefs::GetString("_language_pack"), "ko_a.csv,ko_(cpy).csv");
}

TEST_F(LanguageInitTest, RemembersThePlayersChoice) {
    Start("en", "US");
    // With true as the last argument the choice outlives the next start. It holds only while the
    // device keeps its language: going from en-US to en-GB is already enough to drop it.
    EXPECT_TRUE(Language::SetLanguagePack("fr.csv", std::nullopt, true));
    EXPECT_EQ(Start("en", "US"), "Bonjour");
    EXPECT_EQ(PlayerPrefs::GetInt("_language_pack_userchanged"), 1);
    EXPECT_EQ(Start("en", "GB"), "Hello") << "the device has another language now";

    // A pack from elsewhere is kept, and so is where it came from.
    EXPECT_FALSE(Language::SetLanguagePack("http://a/b.csv?c", std::nullopt, true));
    // The same address failed just before, when no data came with it. With data the pack is taken
    // and stored, so the next start on en-GB reads "Yo" without being given it again.
    EXPECT_TRUE(Language::SetLanguagePack("http://a/b.csv?c", Utf8("@title,Mine\n#3,Yo\n"), true));
    EXPECT_EQ(Language::GetCustomLanguagePackLocation(), "http://a/b.csv?c");
    EXPECT_EQ(Start("en", "GB"), "Yo");
    EXPECT_EQ(Start("ja", "JP"), "Hello");
}

TEST_F(LanguageInitTest, JapaneseBecomesEnglishAndBack) {
    Start("ja", "JP");
    // The names of the two built-in languages stand in place of a file name, so no data is needed.
    // Folder, language code and texts all have to follow the switch in both directions.
    EXPECT_TRUE(Language::SetLanguagePack(std::string(Language::VELMO_ENGLISH), std::nullopt, false));
    EXPECT_TRUE(Language::English());
    EXPECT_EQ(Language::TranslateText("はい"), "Yes");
    EXPECT_EQ(Language::GetFolder(), "English.lproj");
    EXPECT_TRUE(Language::SetLanguagePack(std::string(Language::VELMO_JAPANESE), std::nullopt, false));
    EXPECT_TRUE(Language::Japanese());
    EXPECT_EQ(Language::TranslateText("はい"), "はい");
    EXPECT_EQ(Language::GetLanguageCode(), "ja-JP");
}

TEST_F(LanguageInitTest, GoesOnWithWhatItUnderstands) {
    // A config.inf that makes no sense does not stop the start. Without packs the two built-in
    // languages remain.
    host.assets.files["language.dat"] = Archive({{"config.inf", "[language settings]\nnonsense\n"}});
    EXPECT_EQ(Start("en", "US"), "Hello");
    EXPECT_EQ(Files(), (std::vector<std::string>{"*Japanese", "*English"}));

    // With no assets at all only English is offered, and はい still becomes "Yes" from the library's
    // own texts.
    host.assets.files.clear();
    Start("en", "US");
    EXPECT_EQ(Files(), (std::vector<std::string>{"*English"}));
    EXPECT_EQ(Language::TranslateText("はい"), "Yes");

    // An absent format file was tolerated just now, but a line with two fields instead of three
    // throws.
    Put("language_pack_format.txt", "text,10\n");
    EXPECT_THROW(Start("en", "US"), FormatError);
}

TEST_F(LanguageInitTest, TellsOfNewLanguages) {
    Start("en", "US");
    EXPECT_EQ(Language::GetNewLanguageState(), Language::LANGUAGENEW_STATE_DISP);
    // Each start sets the state back to INIT and works it out again from the preferences. Saving
    // therefore silences the notice at the next start, and another stored value, here 2, brings it
    // back.
    Language::SaveNewLanguage();
    Start("en", "US");
    EXPECT_EQ(Language::GetNewLanguageState(), Language::LANGUAGENEW_STATE_NONE);
    PlayerPrefs::SetInt("_language_pack_new", 2);
    Start("en", "US");
    EXPECT_EQ(Language::GetNewLanguageState(), Language::LANGUAGENEW_STATE_DISP);
}

TEST_F(LanguageInitTest, HasOtherWordingsForControllers) {
    Config::NEXA_EDITOR = true;
    host.host.preferences->Set("JOYSTICK_EMULATION", std::string("Joystick"));
    host.host.preferences->Set("LANGUAGE_EMULATION", std::string("en-US"));
    // Lines are read in pairs, a wording and its replacement for controllers: "Yes" becomes "Sure"
    // and "No" becomes "Nope". The remark, the empty line, the \r and the mark before "Yes" do not
    // disturb the pairing, and "alone" has no partner.
    Put("console_en.txt", "// remark\n<po=c>Yes\nSure\r\nNo\n\nNope\nalone\n");
    // Only the first line counts here: the second is for Japanese and the third has no pair of
    // texts. The marks around "Press A" do not reach the result.
    host.assets.files["language.dat"] =
        Archive({{"cstext.txt", "en1: \"Confirm\" => \"<po=c>Press A</po>\"\nja: \"No\" => \"x\"\nen: broken\n"}});
    Start("en", "US");
    // The width is 5 for each letter, so "Yes" is 15 wide and "Sure" 20. A layout kept from the
    // other device would give the wrong number.
    const auto expect = [](std::string_view yes, std::string_view no, std::string_view confirm) {
        EXPECT_EQ(Language::TranslateText("はい"), yes);
        EXPECT_EQ(Language::TranslateText("<po=r>いいえ"), no);
        EXPECT_EQ(Language::TranslateText("決定"), confirm);
        // Also where a text was laid out before.
        EXPECT_EQ(TextLayout::StringWidthF(Font(), "はい"), 5 * static_cast<float>(yes.size()));
    };
    expect("Yes", "<po=r>No", "Confirm");
    Language::SetInputDevice(4, true);
    expect("Sure", "<po=r>Nope", "Press A");
    Language::SetInputDevice(1, false);
    expect("Yes", "<po=r>No", "Confirm");
}

TEST_F(LanguageInitTest, ReadsTheLibrarysOwnPack) {
    // Rows of the three files belong together by number. Only the first comma separates, so the
    // text of row 2 is "山, 川" with its comma.
    host.assets.files["langpack"] = Archive({{"ja.csv", "\"1\",\"茶\"\n2,山, 川\n3,alone\n"},
                                             {"en.csv", "1,Tea\n"},
                                             {"fr.csv", "\"1\",\"Thé\"\r\n\"2\",\"Mont\"\n\n"}});
    using Pairs = std::map<std::string, std::string>;
    // Case and country are ignored when no closer file exists. True makes the Japanese texts the
    // keys and false the English ones, which leaves one pair because en.csv has only row 1.
    EXPECT_EQ(Language::GetBuiltInLanguagePack("FR-ca", true), (Pairs{{"茶", "Thé"}, {"山, 川", "Mont"}}));
    EXPECT_EQ(Language::GetBuiltInLanguagePack("fr", false), (Pairs{{"Tea", "Thé"}}));
    EXPECT_EQ(Language::GetBuiltInLanguagePack("zh", true), Pairs());
    Start("fr", "FR");
    // The chosen fr.csv has no 茶, so the library's own pack supplies it.
    EXPECT_EQ(Language::TranslateText("茶"), "Thé");
}

}  // namespace
}  // namespace library
