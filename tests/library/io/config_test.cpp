/*
 * Checks how Config lays a game's named values over its defaults, builds the server addresses,
 * renames old file endings and looks up single entries in a text file. The settings are static and
 * shared by all tests, so the fixture's KeptConfig copies them at the start and puts them back at
 * the end; that is why tests may assign them directly. Create takes the game's list, whereas Init
 * takes an address and works from the settings as they stand at that call.
 */
#include "library/io/config.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/types/errors.h"
#include "tests/library/io/kept_config.h"

namespace library {
namespace {

class ConfigTest : public testing::Test {
protected:
    engine::TestHost host_;
    // Declared after the host, so it is destroyed first and restores the settings while the host
    // still exists.
    KeptConfig kept_;
};

TEST_F(ConfigTest, TheGamesValuesLieOverTheDefaults) {
    const ConfigValue game[] = {{"DEBUG", false},         {"PRINT", false}, {"LANG_FR_ENABLE", false}, {"PID", 100},
                                {"APPLI_NAME", "miyako"}, {"FOO", 1},       {"APPLI_TYPE", 3}};
    Config::Create(game);
    EXPECT_FALSE(Config::DEBUG || Config::PRINT || Config::LANG_FR_ENABLE);
    EXPECT_TRUE(Config::LANG_DE_ENABLE);
    EXPECT_EQ(Config::PID, 100);
    EXPECT_EQ(Config::APPLI_NAME, "miyako");
    EXPECT_EQ(Config::APPLI_TYPE, 2);  // only the editor changes it
}

TEST_F(ConfigTest, ADebugBuildOffersEveryLanguage) {
    // DEBUG is not in the list and stays true, which overrules the explicit false for French. In
    // the test above DEBUG is false and the same entry holds.
    const ConfigValue game[] = {{"LANG_FR_ENABLE", false}};
    Config::Create(game);
    EXPECT_TRUE(Config::LANG_FR_ENABLE);
}

TEST_F(ConfigTest, AnInnerApplicationKeepsTheDeveloperSwitches) {
    const ConfigValue game[] = {{"DEBUG", false}, {"MU_VC_APPEND_JA", true}, {"PID", 7}};
    // With false as second argument the two switches in the list are ignored, but PID is still
    // taken over.
    Config::Create(game, false);
    EXPECT_TRUE(Config::DEBUG);
    EXPECT_FALSE(Config::MU_VC_APPEND_JA);
    EXPECT_EQ(Config::PID, 7);
}

TEST_F(ConfigTest, ValuesOfAnotherTypeAreRefused) {
    const ConfigValue game[] = {{"PID", true}};
    EXPECT_THROW(Config::Create(game), CastError);
    EXPECT_FALSE(Config::Set("NO_SUCH_KEY", 1));
    // 25 is the value from before the refused call.
    EXPECT_EQ(Config::Get("PID"), ConfigValue::Value(25));
}

TEST_F(ConfigTest, TheEditorEmulatesBuilds) {
    // Has to be set before Create, which reads it: here "en" turns LANGUAGE from -1 into 1.
    host_.host.preferences->Set("BUILD_EMULATION", "en");
    const ConfigValue game[] = {{"NEXA_EDITOR", true}, {"APPLI_TYPE", 3}, {"LANGUAGE", -1}};
    Config::Create(game);
    EXPECT_EQ(Config::LANGUAGE, 1);
    EXPECT_EQ(Config::APPLI_TYPE, 3);
    EXPECT_EQ(Config::BUILD_TIMESTAMP, "20/9/13 21:26");
    // Only NEXA_EDITOR is left in the shortened list, and the missing entries are an error here,
    // not a reason to use defaults.
    EXPECT_THROW(Config::Create(std::span(game).first(1)), NullError);
}

TEST_F(ConfigTest, MakesTheServersAddresses) {
    Config::PID = 100;
    Config::Init("");
    const std::string folder = "https://portal.miyako.invalid/Qm4rWz8e/gm100/";
    EXPECT_EQ(Config::URL_PACKAGE, folder + "vw_android_ja.jar");
    EXPECT_EQ(Config::URL_RANKING, folder + "ranking.php?&pid=100");
    EXPECT_EQ(Config::URL_SITE, "https://portal.miyako.invalid/android/?pid=100&from=on50");
    EXPECT_EQ(Config::NUMB_SERVER, "https://account-dev.miyako.invalid/numb/");

    Config::DEBUG = false;
    Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
    Config::BUILD_TYPE = Config::BUILDTYPE_HATCH;
    // The changed settings show in the addresses only after another Init.
    Config::Init("");
    EXPECT_EQ(Config::URL_RANKING, folder + "../../cgi/ranking.php?&pid=100");
    EXPECT_EQ(Config::URL_SITE, "https://portal.miyako.invalid/iphone/?pid=100&from=on50");
    EXPECT_EQ(Config::NUMB_SERVER, "https://account.miyako.invalid/numb/");
    EXPECT_TRUE(Config::GUI_DIALOG);

    Config::APPLI_TYPE = Config::APPLITYPE_DOCOMO;
    Config::Init("http://old.invalid/a/b.jar");
    EXPECT_EQ(Config::URL_DATA, "http://old.invalid/a/903/");
    EXPECT_EQ(Config::URL_SITE, "http://old.invalid/?&from=gm100");
}

TEST_F(ConfigTest, RenamesOldFiles) {
    // Each ".gif" in the name is replaced, not just the last one.
    EXPECT_EQ(Config::ConvertExtension("a.gif.gif"), "a.png.png");
    EXPECT_EQ(Config::ConvertExtension("bgm.mld"), "bgm.ogg");
    Config::APPLI_TYPE = Config::APPLITYPE_DOCOMO;
    EXPECT_EQ(Config::ConvertExtension("bgm.mld"), "bgm.mld");
}

TEST_F(ConfigTest, ReadsTheDevelopersFile) {
    EXPECT_EQ(Config::GetConfigValue("name"), std::nullopt);
    // Only the fourth line counts: "names" is another key, "not plain" contains spaces, and the
    // third line has no value. Blanks around key and value are dropped, and the later name=2 does
    // not replace the first match.
    const std::string text = "names = 1\n name = not plain\r\nname\n\tname  =  Plain1 \r\nname=2";
    host_.files.files["config.inf"] = {text.begin(), text.end()};
    EXPECT_EQ(Config::GetConfigValue("name"), "Plain1");
    EXPECT_EQ(Config::GetConfigValue("nam"), std::nullopt);
}

}  // namespace
}  // namespace library
