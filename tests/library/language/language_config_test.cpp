/*
 * Feeds settings texts to LanguageConfig and checks the priority and flags that it answers for a
 * language code. The answer also depends on Config::LANGUAGE, Config::LANG_EN_ENABLE and
 * settings.enable_, so the tests set these before they load or ask.
 */
#include "library/language/language_config.h"

#include "library/types/errors.h"
#include "tests/fuzz.h"
#include "tests/library/language/language_test.h"

namespace library {
namespace {

class LanguageConfigTest : public LanguageTest {
protected:
    void Load(std::string_view text) { settings.Load(Utf8(text)); }
    std::pair<int32_t, int32_t> Get(std::string_view code) const {
        const LanguageConfig::Settings found = settings.GetLanguageSettings(code);
        return {found.priority_, found.flag_};
    }

    LanguageConfig settings;
    static constexpr int32_t SWITCH = LanguageConfig::Switch, CREATE = LanguageConfig::Create,
                             DISABLE = LanguageConfig::Disable;
};

TEST_F(LanguageConfigTest, ReadsPrioritiesAndFlags) {
    // Lines before the first section, remarks and unknown keys are passed over. Case does not
    // matter in sections, codes and flags.
    Load(
        "ignored = [before\r\n"
        "; remark\n"
        "[ Config ]\nversion = 12\nother = x\n"
        "[global settings]\nflag = create\n"
        "[language settings]\n"
        "code = ZH\npriority = 3\n"
        "code=fr!\npriority=3\nflag=switch\n"
        "code=de\npriority=\n"
        "code=it\nflag=Switch | disable\n");
    EXPECT_EQ(settings.version_, 12);
    // The numbers fit priority * 100 plus a place counted down from the four entries: zh has 300 +
    // 4, fr 300 + 3, and de, whose empty priority counts as -1, has -100 + 2. Without a priority,
    // it stays at 0. The flag left out comes from the global section.
    EXPECT_EQ(Get("zh-TW"), std::pair(304, CREATE));
    // The mark behind the code adds DISABLE to the entry's own flag.
    EXPECT_EQ(Get("FR"), std::pair(303, DISABLE | SWITCH));
    EXPECT_EQ(Get("de"), std::pair(-98, CREATE));
    EXPECT_EQ(Get("it"), std::pair(0, SWITCH | DISABLE));
}

TEST_F(LanguageConfigTest, PrefersTheSectionsOfTheBuild) {
    // A section with the suffix of the build goes before the plain ones, wherever it stands. Among
    // plain ones the first counts, so the later disable has no effect. The section for ja belongs
    // to neither build, and its nonsense raises no error.
    constexpr std::string_view text =
        "[global settings]\nflag=create\n[global settings.en]\nflag=switch\n[global settings]\nflag=disable\n"
        "[language settings ja]\nnonsense\n[language settings mu]\ncode=pt\nflag=disable\n";
    Config::LANGUAGE = Language::ENGLISH;
    Load(text);
    EXPECT_EQ(settings.flag_, SWITCH);
    Config::LANGUAGE = -1;
    Load(text);
    EXPECT_EQ(settings.flag_, CREATE);
    EXPECT_EQ(Get("pt-BR").second, DISABLE);
}

TEST_F(LanguageConfigTest, NamesTheLineThatItDoesNotUnderstand) {
    // The line is told without outer blanks and with its tabs as blanks. A priority before any
    // code is an error as well, as it has no entry to belong to.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"\n\r\n[config]\nversion=1x\n", "3:version=1x"},
        {"[global settings]\n\tflag =\tfast \n", "2:flag = fast"},
        {"[language settings]\nhello\n", "2:hello"},
        {"[language settings]\npriority=1\n", "2:priority=1"},
    };
    for (const auto& [text, line] : cases) {
        try {
            Load(text);
            ADD_FAILURE() << text;
        } catch (const FormatError& error) {
            EXPECT_EQ(error.what(), "Failed to load language setting.\r\n" + std::string(line));
        }
    }
}

TEST_F(LanguageConfigTest, LeavesTheRestToTheBuild) {
    struct Case {
        int32_t build;
        bool english, archive;
        std::string_view code;
        std::pair<int32_t, int32_t> expected;
    };
    // No text is loaded, so the answers come from the build alone. Build 1 ranks en at 200 and ja
    // at 100 with DISABLE. With archive off, no row has SWITCH or CREATE. An unknown build such as
    // 7 answers with zeros.
    const Case cases[] = {
        {0, true, true, "ja", {200, 0}},
        {-1, false, false, "ja", {0, 0}},
        {0, true, true, "fr", {0, DISABLE}},
        {1, true, true, "en", {200, SWITCH | CREATE}},
        {1, true, true, "ja", {100, DISABLE}},
        {1, true, true, "fr", {0, SWITCH | CREATE}},
        {1, true, false, "en", {0, 0}},
        {1, true, false, "ja", {0, DISABLE}},
        {-1, true, true, "en", {100, SWITCH | CREATE}},
        {-1, true, true, "ja", {200, SWITCH | CREATE}},
        {-1, true, true, "fr", {0, SWITCH | CREATE}},
        {-1, true, false, "ja", {200, 0}},
        {-1, true, false, "en", {0, DISABLE}},
        {7, true, true, "ja", {0, 0}},
    };
    for (const Case& c : cases) {
        Config::LANGUAGE = -1;
        // The rows for build -1 rank ja over en, so this has to hold under that setting before a
        // row can count.
        ASSERT_TRUE(Language::Japanese());
        Config::LANGUAGE = c.build;
        Config::LANG_EN_ENABLE = c.english;
        settings.enable_ = c.archive;
        EXPECT_EQ(Get(c.code), c.expected) << c.build << c.english << c.archive << c.code;
    }
}

TEST_F(LanguageConfigTest, SurvivesDamage) {
    Fuzz({Utf8("[config]\nversion=1\n[global settings.mu]\nflag=switch|create\n[language settings]\ncode=ja!\n"
               "priority=2\nflag=disable\n")},
         [&](std::span<const uint8_t> bytes) {
             settings.Load(bytes);
             // Asks for the code in the sample, so that entries read from damaged text are used
             // and not just stored.
             settings.GetLanguageSettings("ja");
         });
}

}  // namespace
}  // namespace library
