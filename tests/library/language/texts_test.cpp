/*
 * Checks how single texts are translated, from a plain lookup up to worker threads reading during
 * a change of language. A text is looked up in the game's tables before the library's, its marks
 * and tabs are handled around that, and its arguments are filled in. The result is cached and
 * handed out by reference, so it has to stay valid until the end of the frame. Below that, the
 * cache and the helpers for marks are tested on their own, without a device or language.
 */
#include <atomic>
#include <thread>

#include "library/language/text_marks.h"
#include "library/language/translation_cache.h"
#include "library/language/translation_table.h"
#include "tests/library/language/language_test.h"

namespace library {
namespace {

using Texts = std::vector<std::pair<std::string_view, std::string_view>>;

// Has no setup beyond the Japanese device of its base, so tests for English call Speak themselves
// before anything is loaded.
class TranslationTest : public LanguageTest {
protected:
    static void Expect(const Texts& texts) {
        for (const auto& [text, translation] : texts) EXPECT_EQ(Language::TranslateText(text), translation) << text;
    }
};

TEST_F(TranslationTest, LeavesJapaneseAsItIs) {
    Language::Init();
    EXPECT_TRUE(Language::Japanese());
    EXPECT_EQ(Language::GetLanguageCode(), "ja-JP");
    // Even without translation a text is tidied: a backslash, which Japanese fonts show as the yen
    // sign, becomes ¥, and \b disappears.
    Expect({{"", ""}, {"はい", "はい"}, {"はい\tいいえ", "はい\tいいえ"}, {"\\100", "¥100"}, {"\b決定\b", "決定"}});
    EXPECT_EQ(Language::LT("<0>個 完了", 7), "7個 完了");
    EXPECT_EQ(Language::TranslateSoftLabel("決定"), "決定");
}

TEST_F(TranslationTest, TranslatesTheLibrarysTexts) {
    Speak("en", "US");
    Language::Init();
    EXPECT_TRUE(Language::English());
    EXPECT_EQ(Language::GetLanguageCode(), "en-US");
    // The lookup forgives differences in form. Pieces between tabs are translated one by one, and
    // 山, which has no translation, stays. Marks around a text are set aside, \r\n counts as \n,
    // and a color may be hexadecimal in either case or decimal. A leading \b bars translation, and
    // a translation may be empty.
    Expect({
        {"はい", "Yes"},
        {"退却", "Remove"},  // only a soft label
        {"設定します", ""},
        {"円", "¥"},
        {"\\100 = $1というレートです", "Note that ￥100 = ＄1."},
        {"\\5と山", "¥5と山"},
        {"\b決定", "決定"},
        {"はい\tいいえ\t山", "Yes\tNo\t山"},
        {"決定</si></co>", "Confirm</si></co>"},
        {"<po=c>決定", "<po=c>Confirm"},
        {"ﾌﾌﾌﾌ。\nどれにします", "Heh heh. Which do you want?"},
        {"ﾌﾌﾌﾌ。\r\nどれにします", "Heh heh. Which do you want?"},
        {"<co=0070FF><0>さん</co><br>を承認しました。", "<co=0070FF><0></co><br>added."},
        {"<co=0070ff><0>さん</co><br>を承認しました。", "<co=0070FF><0></co><br>added."},
        {"<co=0,112,255><0>さん</co><br>を承認しました。", "<co=0070FF><0></co><br>added."},
        {"フレンドが<co=254,233,1><0>人</co>増えました!", "You have <co=254,233,1><0></co> more friends!"},
        {"広告まで <0>秒", "Ad in <0> sec."},  // in the table of several languages
    });
    // Arguments are translated too, so 決定 arrives as "Confirm". A tab in an argument makes two of
    // it: "12\t5" fills both <0> and <1>.
    EXPECT_EQ(Language::LT("<0>さん", "決定"), "Confirm");
    EXPECT_EQ(Language::LT("ﾌﾟﾚｲ <0>時間<1>分", "12\t5"), "Play time: 12 hr 5 min");
    EXPECT_EQ(Language::LT("<0>個 完了", int64_t{-9'000'000'000'000'000'000}), "-9000000000000000000 completed");
    // An exception is written as the bare name of its type and its message.
    EXPECT_EQ(Language::LT("<0>", std::runtime_error("why")), "runtime_error: why");

    Language::ClearCache();
    // With false the text is not cut at its tabs, and as a whole it is in no table.
    EXPECT_EQ(Language::TranslateText("はい\tいいえ", false), "はい\tいいえ");
    EXPECT_EQ(Language::TranslateSoftLabel("退却"), "Remove");
    EXPECT_EQ(Language::TranslateSoftLabel("ヘルプ"), "Help");
    EXPECT_EQ(Language::TranslateSoftLabel("山"), "山");
}

TEST_F(TranslationTest, CanBeSwitchedOff) {
    Speak("en", "US");
    Language::Init();
    // Keeps the reference on purpose: the cached string must not go away when translation is
    // switched off.
    const std::string& translated = Language::TranslateText("はい");
    Language::SetTranslateEnable(false);
    EXPECT_EQ(translated, "Yes");  // stands until the end of the frame
    EXPECT_EQ(Language::TranslateText("はい"), "はい");
    EXPECT_EQ(Language::TranslateSoftLabel("退却"), "退却");
    Language::SetTranslateEnable(true);
    EXPECT_EQ(Language::TranslateText("はい"), "Yes");
}

TEST_F(TranslationTest, AsksTheGamesTablesFirst) {
    Speak("en", "US");
    // Rows without a second cell, like "lonely", are skipped. The two characters \n in a file
    // stand for a line break, in the text as in its translation.
    host.assets.files["xls.dat"] =
        Archive({{"softkey.txt", "決定\tOkay\r\nlonely\n"},
                 {"text.txt", "はい\tAye\n山\\n川\tHill\\nStream\n波～\t<po=r><co=ff0000>Wave\n\n"}});
    Language::LoadTranslateTable();
    // The position mark of "Wave" is dropped and its open color gets closed. Both forms of the
    // wave sign find the same row, and いいえ, which the game lacks, comes from the library.
    Expect({{"はい", "Aye"},
            {"山\n川", "Hill\nStream"},
            {"波～", "<co=ff0000>Wave</co>"},
            {"波〜", "<co=ff0000>Wave</co>"},
            {"いいえ", "No"}});
    EXPECT_EQ(Language::TranslateSoftLabel("決定"), "Okay");

    // LoadTranslateTable calls the function, whose rows then win over the file's "Aye". Of two
    // rows for one text the first counts, and a row with one cell is skipped.
    Language::RegistTranslateTable([] { Language::SetTextTable({{"はい", "Yup"}, {"はい", "Yo"}, {"short"}}); });
    Language::LoadTranslateTable();
    Expect({{"はい", "Yup"}});
    // The function is registered statically and would be called in later tests as well.
    Language::RegistTranslateTable(nullptr);
    Language::ClearTextTable();
    Language::ClearSoftLabelTable();
    Expect({{"はい", "Yes"}});
    EXPECT_EQ(Language::TranslateSoftLabel("決定"), "Confirm");
}

// A soft label of the game counts in Japanese too.
TEST_F(TranslationTest, RenamesJapaneseSoftLabels) {
    Language::SetSoftLabelTable({{"決定", "OK"}});
    EXPECT_EQ(Language::TranslateSoftLabel("決定"), "OK");
    // Plain texts fall back on the soft labels, so the new name shows here too.
    Expect({{"決定", "OK"}});
}

TEST_F(TranslationTest, ForcesTextsForDevelopers) {
    Speak("en", "US");
    // Files of the same name in the two language folders are laid side by side: 茶 and "Tea" are in
    // the same cell, so they become a pair. map/item.txt lies in neither folder.
    host.assets.files["xls.bytes"] = Archive(
        {{"japanese.lproj/item.txt", "1\t茶\t2"}, {"english.lproj/item.txt", "1\tTea\t2"}, {"map/item.txt", ""}});
    // The first column is a pattern and the second the text put in place of a match, which is then
    // translated itself: 山山川 becomes はい and so "Yes". The remark, the pattern that cannot be read
    // and the row without a tab do no harm.
    Put("force_translation.txt", "// remark\ttext\n[山川]+\tはい\n(\tbroken\nalone\n");
    Language::StartForceTranslation();
    Expect({{"茶", "Tea"}, {"\b茶\b", "Tea"}, {"高い山山川!", "高いYes!"}});
}

TEST_F(TranslationTest, WorkersReadWhileTheLanguageChanges) {
    Speak("en", "US");
    ASSERT_TRUE(Language::English());  // the device has been asked
    std::atomic<bool> ends = false;
    std::vector<std::thread> workers;
    for (int i = 0; i < 3; ++i) {
        workers.emplace_back([&] {
            // A worker may meet any moment of the loop below: the library's English, the game's
            // own table or Japanese. Nothing else may appear, such as a half-written text. A
            // failed ASSERT returns only from this lambda, so the thread ends and can still be
            // joined.
            while (!ends) {
                const std::string& text = Language::LT("<0>個 完了", 5);
                ASSERT_THAT(text, testing::AnyOf("5 completed", "5 done", "5個 完了"));
                ASSERT_THAT(Language::GetLanguageCode(), testing::AnyOf("en-US", "ja-JP"));
            }
        });
    }
    for (int i = 0; i < 200; ++i) {
        Language::SetTextTable({{"<0>個 完了", "<0> done"}});
        Language::LT("はい", i);
        Language::SetLanguagePack(std::string(Language::VELMO_JAPANESE), std::nullopt, false);
        // Old entries are thrown out while workers may still hold references to such texts.
        Language::RemoveExpiredTranslateCache();
        Language::SetLanguagePack(std::string(Language::VELMO_ENGLISH), std::nullopt, false);
    }
    // The workers have to end before the fixture goes away, as they read its language. Joining
    // also keeps the std::thread destructor from ending the program.
    ends = true;
    for (std::thread& worker : workers) worker.join();
}

TEST(TranslationCacheTest, KeepsWhatIsAskedForInEveryFrame) {
    TranslationCache cache;
    // Get calls the function only when it has no entry for the key, so is_new tells a miss from a
    // hit.
    const auto ask = [&](std::string_view text, bool filled = false, int32_t device = 0) {
        bool is_new = false;
        cache.Get({text, {}, filled, device}, [&] {
            is_new = true;
            return std::string(text);
        });
        return is_new;
    };
    EXPECT_TRUE(ask("a"));
    EXPECT_TRUE(ask("b"));
    EXPECT_TRUE(ask("a", true));  // other arguments and another device are other texts
    EXPECT_TRUE(ask("a", false, 1));
    // Only "a" is asked for again. The other three are still there after 19 ends of a frame and
    // gone after 21, while "a" remains although the last frame did not ask for it.
    for (int frame = 0; frame < 20; ++frame) {
        EXPECT_FALSE(ask("a"));
        EXPECT_EQ(cache.Size(), 4u);
        cache.EndFrame();
    }
    cache.EndFrame();
    EXPECT_EQ(cache.Size(), 1u);
    EXPECT_FALSE(ask("a"));
    EXPECT_TRUE(ask("b"));
    cache.Clear();
    EXPECT_TRUE(ask("a"));
}

TEST(TextMarks, CloseWhatIsOpen) {
    // Closing marks are added in the order in which the marks were opened, not in reverse.
    EXPECT_EQ(AdjustMacroScope("<co=ff0000><si=16>a"), "<co=ff0000><si=16>a</co></si>");
    // Two colors are opened and one is closed, so one </co> is added. The stray </co> at the front
    // closes nothing that follows, and a position mark needs no end.
    EXPECT_EQ(AdjustMacroScope("</co><co=1><co=2>a</co><st=1>b</st><po=c>"),
              "</co><co=1><co=2>a</co><st=1>b</st><po=c></co>");
    EXPECT_EQ(AdjustMacroScope("a<b"), "a<b");
}

TEST(TextMarks, WriteColorsInThreeWays) {
    // 60, 100 and 200 are 3c, 64 and c8. Spaces are allowed and hexadecimal letters become small.
    // Anything without three numbers or six digits stays as it is.
    EXPECT_EQ(ToHexColorMarks("<co= 60, 100 ,200>a</co><co=0070FF><co=1,2><co=x>"),
              "<co=3c64c8>a</co><co=0070ff><co=1,2><co=x>");
    EXPECT_EQ(ToDecimalColorMarks("<co=3c64c8>a</co><co=3c6>"), "<co=60,100,200>a</co><co=3c6>");
    // Only a mark with a small letter is taken out, together with its end.
    EXPECT_EQ(RemovePositionMarks("<po=c>a</po><po=C><po=>b"), "a<po=C><po=>b");
}

}  // namespace
}  // namespace library
