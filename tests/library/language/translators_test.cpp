// What translators get, and Hindi.
#include "library/language/language_pack.h"
#include "library/types/errors.h"
#include "tests/library/language/language_test.h"

namespace library {
namespace {

// Chosen so that most texts can be made from another: 2 shares its stem with 1, 4 adds a digit to
// 3, 5 is the stem of 1 alone, and 7 repeats 3. Number 6 is just a value, and 8 has two lines.
constexpr std::string_view TEXTS =
    "1,item,0-0,剣+1\n2,item,1-0,剣+2\n3,item,2-0,英雄\n4,item,3-0,英雄2\n5,item,4-0,剣\n6,item,5-0,+10\n"
    "7,item,6-0,英雄\n8,item,7-0,二\n,,,行\n";

// A pack in which every text still equals the one in TEXTS, as a translator would first receive
// it. Only the header differs between tests.
std::string MakePack(std::string_view header = "\"@title\",\"日本語\"") {
    return std::string(header) +
           "\n\"#00001\",\"剣+1\"\n\"#00002\",\"剣+2\"\n\"#00003\",\"英雄\"\n\"#00004\",\"英雄2\"\n\"#00005\",\"剣\"\n"
           "\"#00006\",\"+10\"\n\"#00007\",\"英雄\"\n\"#00008\",\"二\"\n,\"行\"";
}

class TranslatorsTest : public LanguageTest {};

TEST_F(TranslatorsTest, GetFormulasForVariants) {
    // "剣+1" without its last two characters is 剣, so number 2 becomes that stem and '+2', and
    // number 5 the stem alone. Where the whole text serves, MID has no end, as in number 4, and an
    // exact repeat is a plain reference. "+10" and the text of two lines stay written out.
    const OptimizedPack pack = OptimizeLanguagePack(MakePack(), TEXTS, false);
    EXPECT_EQ(pack.originalText,
              "\"@title\",\"日本語\"\n\"#00001\",\"剣+1\"\n\"#00002\",\"=MID(#00001,1,-2)&'+2'\"\n\"#00003\",\"英雄\"\n"
              "\"#00004\",\"=MID(#00003,1)&'2'\"\n\"#00005\",\"=MID(#00001,1,-2)\"\n\"#00006\",\"+10\"\n"
              "\"#00007\",\"=#00003\"\n\"#00008\",\"二\"\n,\"行\"");
    EXPECT_EQ(pack.copyText, "");
    EXPECT_FALSE(pack.fileFooter);
    // A pack with a header but no texts is refused.
    EXPECT_THROW(OptimizeLanguagePack("\"@title\",\"x\"", TEXTS, false), FormatError);
}

// What the formulas make of a translation.
TEST_F(TranslatorsTest, FormulasReadLikeTheirTexts) {
    std::string pack = OptimizeLanguagePack(MakePack(), TEXTS, false).originalText;
    // The lengths are in bytes: 剣 takes three in UTF-8, so "剣+1" is 5 and 英雄 is 6. Each is found
    // just once, because the other places now hold formulas.
    pack.replace(pack.find("剣+1"), 5, "Sword+1");
    pack.replace(pack.find("英雄"), 6, "Hero");
    LangPackTemplate texts = ReadTemplate(TEXTS);
    // Puts the translations into the template by number. The formulas are still plain text here
    // and get their values only from ResolveReferences, which has to come after every number is
    // filled.
    for (auto& [number, record] : ReadLangPackRecords(pack)) texts.numbers.at(number)->To = record.To;
    ResolveReferences(texts);
    std::vector<std::string> translations;
    for (const LangPackRecord& record : texts.records) translations.push_back(record.To[0]);
    // Two translated texts were enough for six: "Sword+1" gives "Sword+2" and "Sword", and "Hero"
    // gives "Hero2" and the second "Hero".
    EXPECT_EQ(translations,
              (std::vector<std::string>{"Sword+1", "Sword+2", "Hero", "Hero2", "Sword", "+10", "Hero", "二"}));
}

TEST_F(TranslatorsTest, NeedNotTranslateAgain) {
    Speak("zh", "CN");
    // An older pack counts if its language is that of the device, zh-CN, so the Taiwanese and
    // German ones are passed over. The template beside it tells which text its numbers stood for
    // then.
    host.assets.files["language.dat"] = Archive({
        {"old/pack_tc.csv", "\"@language\",\"zh-TW\"\n\"#00009\",\"no\"\n"},
        {"old/pack_sc.csv", "\"@title\",\"中文\"\n\"@language\",\"zh-CN\"\n\"#00009\",\"英\"\n\"#00010\",\"=#9\"\n"},
        {"old/language_pack_template_ja.txt", "9,item,9-9,英雄\n10,item,9-9,二\n,,,行\n"},
        {"other/pack.csv", "\"@language\",\"de-DE\"\n"},
    });
    const OptimizedPack pack = OptimizeLanguagePack(MakePack("\"@title\",\"日本語\"\n\"@author\",\"us\""), TEXTS, true);
    const std::string header = "\"@title\",\"中文\"\n\"@author\",\"\"";
    // Old and new are matched by text, not by number: 英雄 was number 9 and is now 3. Its
    // translation 英 is taken over, and the texts made from 英雄 follow as formulas. The title comes
    // from the old pack and the author is emptied.
    EXPECT_EQ(pack.copyText, header + "\n\"#00003\",\"英\"\n\"#00004\",\"=MID(#00003,1)&'2'\"\n\"#00007\",\"=#00003\"");
    EXPECT_TRUE(pack.originalText.starts_with(header + "\n\"#00001\""));
    // 英雄 begins with the same character, so this also shows that the texts carried over have left
    // the part that still needs translating.
    EXPECT_EQ(pack.originalText.find("英"), std::string::npos);
    // Taken from the end of the old file's name, pack_sc.
    EXPECT_EQ(pack.fileFooter, "sc");
}

TEST_F(TranslatorsTest, GetAllTexts) {
    Config::PID = 7;
    Config::OUTPUT_CSV_NAME = "miyako-1";
    // Quotes get doubled, marks are dropped, and texts of lib.language are left out together with
    // their further lines. The first line of number 3 is empty without its mark, so the second
    // takes its place.
    Put("language_pack_template_ja.txt",
        "1,a,0-0,<po=c>「\"茶\"」</po>\r\n,,,二行\r\n2,lib.language,0-0,有償\r\n,,,skipped\r\n3,a,0-0,<po=c>\r\n,,,山, 川\r\n");
    const Language::PackTemplate pack = Language::MakeLangPackTemplate(true, 205);
    // The hyphen of the configured name is left out of the file name.
    EXPECT_EQ(pack.file, "miyako1_ja.csv");
    EXPECT_EQ(pack.orgData,
              "\"@title\",\"日本語\"\n\"@language\",\"ja-JP\"\n\"@scale\",\"auto\"\n\"@appli\",\"7 - Do not change\"\n"
              "\"@version\",\"2.05 - Do not change\"\n\"@author\",\"velmoworks\"\n"
              "\"#00001\",\"「\"\"茶\"\"」\"\n,\"二行\"\n\"#00003\",\"山, 川\"");
    EXPECT_TRUE(host.files.files.contains("files/text.txt"));
    // Up to here only the Japanese template exists.
    EXPECT_THROW(Language::MakeLangPackTemplate(false, 205), IoError);

    // With a pack its translations stand there already.
    Config::DEBUG = true;
    Put("language_pack_template_en.txt", "1,a,0-0,Tea\n");
    // SetLanguagePack needs the game's archive, even an empty one.
    host.assets.files["xls.dat"] = Archive({});
    ASSERT_TRUE(Language::SetLanguagePack(std::nullopt, Utf8("@title,Français\n@language,fr-FR\n#1,Thé\n"), false));
    const Language::PackTemplate french = Language::MakeLangPackTemplate(true, 100);
    EXPECT_TRUE(french.orgData.starts_with("\"@title\",\"Français\"\n\"@language\",\"fr-FR\"\n"));
    // Number 1 shows the pack's single line, without the second Japanese one. Number 3 is not in
    // the pack and keeps its Japanese text to be translated.
    EXPECT_TRUE(french.orgData.ends_with("\n\"#00001\",\"Thé\"\n\"#00003\",\"山, 川\""));
}

TEST_F(TranslatorsTest, HindiStandsInTheOrderOfItsFont) {
    Put("language_pack_template_en.txt", "1,a,0-0,Tea\n");
    host.assets.files["xls.dat"] = Archive({});
    const auto speak_hindi = [] {
        return Language::SetLanguagePack(std::nullopt, StringEx::GetBytes("@language,hi\n#1,x\n"), false);
    };
    ASSERT_TRUE(speak_hindi());
    EXPECT_EQ(Language::UnicodeToChanakya("कि"), "कि") << "there is no such font";

    // The rows without a tab are passed over. The pack has to be set again afterwards, as the
    // first time there was no table.
    Put("hindi_glyphs.txt", "ऑ\t¥æò\nस्र\td\nक्\t€U\nक\t·¤\nा\tæ\n्\t÷\r\n\nbroken\n");
    ASSERT_TRUE(speak_hindi());
    // The font wants glyphs in the order they are drawn. The sign ि moves in front of its whole
    // cluster, and र् goes behind the next cluster and its vowel. क् has a glyph of its own before
    // म, but before र or at the end it is written as क and ्. A sign with no consonant stays where
    // it is.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"ऑ", "¥æò"},      {"स्र", "Ĥ"},    {"कि", "ç·¤"}, {"स्ति", "çस÷त"},
        {"मर्का", "म·¤æü"}, {"र्क", "र÷·¤"},  // nothing stands in front of it
        {"क्म", "Ķम"},      {"क्र", "·¤÷र"}, {"क्", "·¤÷"},  {"क\u093cा", "\u0958æ"},
        {"द्दू", "Î÷Îê"},    {"ि", "ि"},
    };
    for (const auto& [text, glyphs] : cases) EXPECT_EQ(Language::UnicodeToChanakya(text), glyphs) << text;
    Language::UnicodeToChanakyaEnable = false;
    EXPECT_EQ(Language::UnicodeToChanakya("कि"), "कि");
    // Static, so it is switched on again for later tests.
    Language::UnicodeToChanakyaEnable = true;
}

}  // namespace
}  // namespace library
