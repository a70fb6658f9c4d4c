/*
 * Checks what a language pack does to the game's own files and texts. The fixture describes a
 * small game: a template gives each text a number and its places, and a pack maps numbers to
 * translations. Choose installs a pack through SetLanguagePack, after which the archive reads as
 * translated and TranslateText answers from the same pack. Damaged packs, formulas that refer to
 * other numbers, row cutting and headers are tried against this game, and at the end damaged input
 * of many kinds.
 */
#include "library/graphics/font.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/language/language_pack.h"
#include "library/types/errors.h"
#include "tests/fuzz.h"
#include "tests/library/language/language_test.h"

namespace library {
namespace {

// A game with two goods and some texts, and the packs that a test puts into its archive.
class LanguagePackTest : public LanguageTest {
protected:
    LanguagePackTest() {
        // 10 and 9 are the codes of line break and tab, which separate rows and cells.
        Put("language_pack_format.txt", "item.txt,10,9\ntext,10,9\n");
        // A place is row-column, counted from 0: "0-1&2-1" puts number 1 into row 0 and row 2 of
        // item.txt, both times in column 1. A line starting with ",,," continues the text above,
        // so number 2 covers the two cells "Green" and "leaves".
        Put("language_pack_template_en.txt",
            "1,item,0-1&2-1,Tea\n"
            "2,item,0-2,Green\n,,,leaves\n"
            "3,text,0-1,Hello\n"
            "4,lib.language,0-0,Yes\n"
            "5,lib.language,0-0,\"Fresh, hot\"\n"
            "6,item,2-2,<po=c>Cake</po>\n"
            "7,item,3-0,Tea2\n");
        Put("language_pack_template_ja.txt", "4,lib.language,0-0,はい\n");
        host.assets.files["xls.dat"] = Archive({{"item.txt", "1\tTea\tGreen\tleaves\t9\nx\n2\tTea\tCake\nTea2"},
                                                {"text.txt", "こんにちは\tHello\nさようなら\tBye\n"}});
        Speak("en", "US");
        Language::Init();
    }

    bool Choose(std::string_view pack) { return Language::SetLanguagePack("http://pack", Utf8(pack), false); }
    static std::string Read(const std::string& file) {
        // Reads the way the game does, so what comes back is already translated, not the bytes
        // that the fixture stored.
        const auto data = JarInflater::OpenPackaged("xls.dat")->GetData(file);
        return std::string(data->begin(), data->end());
    }
};

TEST_F(LanguagePackTest, TranslatesTheGame) {
    // Covers the spellings a pack may use: numbers with or without leading zeros, doubled quotes
    // for one quote, quoted names and a code in lower case. A row like "note,ignored", which
    // starts with neither @ nor #, is passed over.
    ASSERT_TRUE(
        Choose("@title,Français\n\"@language\",\"fr-fr\"\n@scale,90%\nnote,ignored\n"
               "\"#00001\",\"Thé \"\"fin\"\"\"\n#2,Vert\n#3,Bonjour\n#4,Oui\n#6,Gâteau\n,\"rond, sec\"\n"));
    EXPECT_EQ(Language::GetLanguageCode(), "fr-FR");
    EXPECT_EQ(Language::GetLanguage(), Language::Languages::French);
    EXPECT_EQ(Language::GetLanguagePackFolders(), (std::vector<std::string>{"fr-FR", "fr"}));
    EXPECT_EQ(Font::GetScale(), 90);
    // A translation may have another number of cells than its text. "Green" and "leaves" became
    // the single "Vert", and "Cake" became two cells, each with the marks of the template. The
    // other cells of a row keep their order around them.
    EXPECT_EQ(Read("item.txt"),
              "1\tThé \"fin\"\tVert\t9\nx\n2\tThé \"fin\"\t<po=c>Gâteau</po>\t<po=c>rond, sec</po>\nTea2");
    EXPECT_EQ(Language::TranslateText("こんにちは"), "Bonjour");
    // The template has no number for this text, so the game's table answers.
    EXPECT_EQ(Language::TranslateText("さようなら"), "Bye");
    EXPECT_EQ(Language::TranslateText("はい"), "Oui");
    EXPECT_EQ(Language::TranslateText("いいえ"), "No");  // the pack does not have it
    EXPECT_EQ(AssetReader::GetAccessFilesList("a.txt").back(), "a.txt");
    EXPECT_THAT(AssetReader::GetAccessFilesList("a.txt"), testing::Contains("fr/a.txt"));
    {
        Language::UseResourceLanguage = false;
        EXPECT_THAT(AssetReader::GetAccessFilesList("a.txt"), testing::Not(testing::Contains("fr/a.txt")));
        // The switch is static and would stay off for later tests.
        Language::UseResourceLanguage = true;
    }

    // Leaving the pack also has to undo its font scale, from 90 back to 100.
    ASSERT_TRUE(Language::SetLanguagePack(std::string(Language::VELMO_ENGLISH), std::nullopt, false));
    EXPECT_EQ(Language::GetLanguageCode(), "en-US");
    EXPECT_EQ(Language::TranslateText("こんにちは"), "Hello");
    EXPECT_EQ(Language::TranslateText("はい"), "Yes");
    EXPECT_EQ(Font::GetScale(), 100);
}

TEST_F(LanguagePackTest, StaysAsItWasWhenAPackIsDamaged) {
    ASSERT_TRUE(Choose("@language,fr\n#3,Bonjour\n"));
    // Each pack fails for its own reason, some after usable rows: a number that the template does
    // not have, a row without a comma, an open quote, and a MID that starts at character 9 of the
    // five in "Hallo". A pack counts as a whole or not at all, so code and texts stay French.
    for (const std::string_view pack : {"@language,de\n#3,Hallo\n#99,x\n", "#3,Hallo\nno comma", "#3,\"\n",
                                        "@language,de\n#1,\"=MID(#3,9)\"\n#3,Hallo"}) {
        EXPECT_FALSE(Choose(pack)) << pack;
        EXPECT_EQ(Language::GetLanguageCode(), "fr");
        EXPECT_EQ(Language::TranslateText("こんにちは"), "Bonjour");
    }
    // The pack is fine this time, but the game's archive is gone, so the switch is refused too.
    host.assets.files.erase("xls.dat");
    EXPECT_FALSE(Choose("@language,de\n#3,Hallo\n"));
    EXPECT_EQ(Language::TranslateText("こんにちは"), "Bonjour");
}

TEST_F(LanguagePackTest, FollowsReferences) {
    // MID counts characters from 1, and a negative number counts from the end. For "Thé vert",
    // MID(#1,1,-4) drops the last four and leaves "Thé ", and MID(#1,-4) keeps just those four.
    // Where a formula leads to no translation, the text stays "Hello".
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"=#00001", "Thé vert"},
        {" = #1", "Thé vert"},
        {"=MID(#00001,1,-4)&'2'", "Thé 2"},
        {"=MID(#1,-4)", "vert"},
        {"=mid(#1,2,-1)", "hé ver"},
        {"=MID('abc',2,1)", "=MID('abc',2,1)"},  // refers to nothing: a text
        {"=#2", "Hello"},                        // which has no translation
        {"=MID(#2,1)&'2'", "Hello"},
        {"=#7", "Hello"},  // a circle
        {"= #1 in the shop", "= #1 in the shop"},
    };
    for (const auto& [formula, expected] : cases) {
        // Number 1 stands last in the pack, so references have to work forwards as well.
        ASSERT_TRUE(Choose("#3," + std::string(formula) + "\n#7,=#3\n#1,Thé vert\n")) << formula;
        EXPECT_EQ(Language::TranslateText("こんにちは"), expected) << formula;
    }
    // Marks are set aside meanwhile.
    ASSERT_TRUE(Choose("#6,=MID(#1,1)&'!'\n#1,Thé\n"));
    EXPECT_EQ(Read("item.txt").substr(0, 99), "1\tThé\tGreen\tleaves\t9\nx\n2\tThé\t<po=c>Thé!</po>\nTea2");

    // Each number repeats the one before it 99 times. From 16 letters, number 6 would grow to 16 ×
    // 99^5, about 152 billion, so the pack has to be refused before it is written out.
    std::string endless = "#1,aaaaaaaaaaaaaaaa\n";
    for (int i = 2; i < 7; ++i) {
        endless += "#" + std::to_string(i) + ",=";
        for (int k = 0; k < 99; ++k) endless += "MID(#" + std::to_string(i - 1) + ",1)";
        endless += '\n';
    }
    EXPECT_FALSE(Choose(endless));
}

TEST_F(LanguagePackTest, CutsLinesWithEscapedSeparators) {
    ASSERT_TRUE(Choose("#1,Thé\n#7,Thé2\n"));
    const auto convert = [](std::string_view text) {
        // Folder and case of the name do not matter: "a/Item.txt" is treated as item.txt.
        const Bytes bytes = Language::ConvertLanguagePack("a/Item.txt", Utf8(text));
        return std::string(bytes.begin(), bytes.end());
    };
    // The tab after a backslash belongs to its cell, so "Tea" is still in column 1.
    EXPECT_EQ(convert("a\\\tb\tTea\tc\t"), "a\\\tb\tThé\tc");
    EXPECT_EQ(convert("a\tTea\t"), "a\tThé\t");
    EXPECT_EQ(convert("\tTea\n"), "\tThé\n");
    // Row 0 exists but has no column 1, where number 1 belongs. Rows 2 and 3 are absent from the
    // inputs above as well, and that is accepted.
    EXPECT_THROW(convert("a"), FormatError);
    const Bytes other = Utf8("a\tTea");
    // A name or an ending that the format file does not list leaves the bytes untouched.
    EXPECT_EQ(Language::ConvertLanguagePack("other.txt", other), other);
    EXPECT_EQ(Language::ConvertLanguagePack("item.csv", other), other);
}

TEST_F(LanguagePackTest, ReadsHeaders) {
    // Names of headers ignore case, the code loses its spaces and underscore, and the version
    // keeps only its number. Headers end at the first text, so the late title does not replace
    // "Deutsch".
    const auto info = Language::GetLanguagePackInfo(Utf8(
        "\"@Title\",\"Deutsch\"\n@language,\" de_CH \"\n@scale,auto\n@appli,25\n@version, v2.05 - x\n#1,a\n@title,late\n"));
    EXPECT_EQ(info.Title, "Deutsch");
    EXPECT_EQ(info.Code, "deCH");
    EXPECT_EQ(info.Scale, "auto");
    EXPECT_EQ(info.Appli, "25");
    EXPECT_EQ(info.Version, "2.05");
    // For zh-hk a fixed title wins over the pack's own.
    EXPECT_EQ(Language::GetLanguagePackInfo(Utf8("@language,zh-hk\n@title,x")).Title, "中文(繁體)");
    EXPECT_FALSE(Language::GetLanguagePackInfo(std::nullopt).Title);
    EXPECT_FALSE(Language::GetTitle("fr-FR"));
}

TEST_F(LanguagePackTest, SurvivesDamage) {
    // The seeds hold what is hardest to read: headers, quotes, continued texts, a formula, and a
    // circle from 6 to 1 to 3 and back to 6. No result is compared; the calls only have to cope.
    const std::vector<Bytes> packs = {
        Utf8("@title,a\n@language,fr-fr\n@scale,auto\n#3,Bonjour\n,du\n#1,\"=MID(#3,1,-2)&'2'\"\n"),
        Utf8("#6,=#1\n#1,=#3\n#3,=#6\n#7,\"a\"\"b\"\n")};
    Fuzz(packs, [](std::span<const uint8_t> bytes) {
        const Bytes data(bytes.begin(), bytes.end());
        Language::GetLanguagePackInfo(data);
        Language::SetLanguagePack(std::nullopt, data, false);
        Language::TranslateText("こんにちは");
    });
    Fuzz({host.assets.files["language_pack_template_en.txt"]}, [](std::span<const uint8_t> bytes) {
        // The template is read with the same care as packs, and its references are followed too,
        // since damage may turn a text into a formula.
        LangPackTemplate texts = ReadTemplate({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        ResolveReferences(texts);
    });
}

}  // namespace
}  // namespace library
