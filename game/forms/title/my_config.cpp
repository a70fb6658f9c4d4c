/*
 * Lists the settings of this build as pairs of name and value. Those with a value of their own
 * come first, and the many that are off are appended by a small helper. Each call builds a new
 * list, so a caller may change its copy.
 */
#include "game/forms/title/my_config.h"

namespace game {

std::vector<library::ConfigValue> MyConfig::GetValues() {
    std::vector<library::ConfigValue> values = {
        {"APPLI_TYPE", library::Config::APPLITYPE_ANDROID},
        {"APPLI_VERSION", 102},
        {"PID", 1},
        {"APPLI_NAME", "miyako"},
        {"APPLI_TITLE", "Miyako"},

        // The device chooses between the two languages of the package, until the player does.
        {"LANGUAGE", -1},
        {"TRANSLATE", true},
        {"LANG_EN_ENABLE", true},
        {"FORM_LANGUAGESELECT", true},
        {"LOCALIZE_FONT_SCALE", true},

        {"SCREEN_ROTATION", true},
        {"LOWDEPTH_TEST", true},
        {"HTTPS", true},
        {"TRACE_URL", true},
        {"AD_SIZE", 0},
        {"AD_UNIT_ID", ""},
    };
    // Appends each name with false. It writes to values by reference, so it has to be called
    // before the return.
    const auto switch_off = [&](std::initializer_list<std::string_view> names) {
        for (const std::string_view name : names) values.push_back({name, false});
    };
    // English is the exception, switched on in the list above. A name should stand in one of the
    // two places only.
    switch_off({"LANG_CN_ENABLE", "LANG_TW_ENABLE", "LANG_KR_ENABLE", "LANG_HI_ENABLE", "LANG_TR_ENABLE",
                "LANG_RU_ENABLE", "LANG_PT_ENABLE", "LANG_ES_ENABLE", "LANG_IT_ENABLE", "LANG_DE_ENABLE",
                "LANG_FR_ENABLE", "LANG_TH_ENABLE", "LANG_AR_ENABLE"});
    switch_off({"FULLSCREEN", "ADMOB_ENABLE", "ICLOUD"});
    switch_off({"INTERNET"});  // until the data folder names a server
    switch_off({"DEBUG", "PRINT", "PTW", "COUNT_ENABLE", "USE_UNUSE_CHECK", "SHOW_DEBUG", "SHOW_FPS", "SHOW_MEM",
                "DEBUG_SLOW", "NEXA_EDITOR"});
    return values;
}

}  // namespace game
