// What the configuration does when the program starts.

#include <algorithm>
#include <iterator>

#include "engine/host.h"
#include "library/app/input/action_replay.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/jcalendar.h"

namespace library {

namespace {

// Addresses that lead nowhere: the game runs without its service.
constexpr char PORTAL[] = "https://portal.miyako.invalid/";
constexpr char APP_PORTAL[] = "https://apps.miyako.invalid/";
constexpr char ACCOUNT[] = "https://account.miyako.invalid/";
constexpr char ACCOUNT_DEV[] = "https://account-dev.miyako.invalid/";
constexpr char NOTIFICATION[] = "https://notification.miyako.invalid/";
constexpr char NOTIFICATION_DEV[] = "https://notification-dev.miyako.invalid/";
constexpr char CAMPAIGN_DOMAIN[] = ".campaign.invalid";
constexpr char PC_STORE_PAGE[] = "https://store.invalid/developer/miyako/";

// What an application inside another one cannot change.
constexpr std::string_view ROOT_KEYS[] = {
    "DEBUG",       "PTW",           "COUNT_ENABLE",   "PRINT",         "USE_UNUSE_CHECK", "NUMPADCONTROL",
    "NEXA_EDITOR", "AD_UNIT_ID",    "DEBUG_CMD",      "DEBUG_SEND_SC", "DEBUG_CMD_DEV",   "SHOW_DEBUG",
    "SHOW_FPS",    "SHOW_MEM",      "MUTE_SE",        "FPS_UNLIMITED", "SHOW_GUIDEPOINT", "DEBUG_SLOW",
    "DEBUG_FAST",  "DEBUG_MONEYUP", "MU_VC_APPEND_JA"};

void SetUpEditor() {
    // Any other value, or none, leaves LANGUAGE as it is.
    const std::string emulated = engine::GetHost().preferences->GetString("BUILD_EMULATION");
    if (emulated == "mu") Config::LANGUAGE = -1;
    if (emulated == "ja") Config::LANGUAGE = 0;
    if (emulated == "en") Config::LANGUAGE = 1;
    // A timestamp that the game has set itself is kept.
    if (Config::BUILD_TIMESTAMP.empty()) {
        Config::BUILD_TIMESTAMP = JCalendar::GetInstance().GetString("[YY]/[M]/[D] [HH]:[mm]");
    }
}

void EnableLanguages() {
    using C = Config;
    // Goes through pointers to the settings themselves, so a new language must be added to this
    // list as well.
    for (bool* language :
         {&C::LANG_EN_ENABLE, &C::LANG_CN_ENABLE, &C::LANG_TW_ENABLE, &C::LANG_KR_ENABLE, &C::LANG_TH_ENABLE,
          &C::LANG_FR_ENABLE, &C::LANG_DE_ENABLE, &C::LANG_IT_ENABLE, &C::LANG_ES_ENABLE, &C::LANG_PT_ENABLE,
          &C::LANG_RU_ENABLE, &C::LANG_AR_ENABLE, &C::LANG_HI_ENABLE, &C::LANG_TR_ENABLE}) {
        *language = true;
    }
}

std::string AndroidPage(const std::string& page) {
    switch (Config::BUILD_TYPE) {
    // The parentheses are needed: they make a std::string first. PORTAL and a literal are both
    // character arrays, which cannot be added to each other.
    case Config::BUILDTYPE_AMAZON: return PORTAL + ("android/amazon/" + page);
    case Config::BUILDTYPE_AU: return PORTAL + ("android/au/" + page);
    // This shop has one page of its own; the product number and language in `page` are not used.
    case Config::BUILDTYPE_CARRIER:
        return std::string(Config::DEBUG ? "https://stg" : "https://www") + CAMPAIGN_DOMAIN +
               "/cs/cpsite.html?id=" + (Config::DEBUG ? "miyako-debug" : "miyako");
    default: return PORTAL + ("android/" + page);
    }
}

// Where the player reads about the product; `other` where no shop has a page for it.
std::string SitePage(const std::string& pid, const std::string& other) {
    // For product 25 this is "?pid=25&from=on50", with "en/" in front unless it is the Japanese
    // package.
    const std::string page = (Language::JapanesePackage() ? "?pid=" : "en/?pid=") + pid + "&from=on50";
    switch (Config::APPLI_TYPE) {
    case Config::APPLITYPE_ANDROID: return AndroidPage(page);
    case Config::APPLITYPE_IPHONE: return PORTAL + ("iphone/" + page);
    case Config::APPLITYPE_STEAM: return PC_STORE_PAGE;
    default: return other;
    }
}

}  // namespace

void Config::Create(std::span<const ConfigValue> game, bool root) {
    // Without values the steps for the editor and the languages are left out too.
    if (game.empty()) return;
    const ConfigValue* application_type = nullptr;
    for (const ConfigValue& value : game) {
        if (!root && std::find(std::begin(ROOT_KEYS), std::end(ROOT_KEYS), value.name) != std::end(ROOT_KEYS)) continue;
        if (value.name == "APPLI_TYPE") {
            // Only remembered here. It is applied below when NEXA_EDITOR is on; otherwise
            // APPLI_TYPE keeps the value it had. The pointer leads into `game`, which lasts for
            // the whole call.
            application_type = &value;
        } else {
            Set(value.name, value.value);
        }
    }
    // Asked after the loop, so the game's own NEXA_EDITOR counts wherever it stands in the list.
    if (NEXA_EDITOR) {
        SetUpEditor();
        Set("APPLI_TYPE", Deref(application_type).value);
    }
    // Comes last and therefore overrides any language that the game has just switched off.
    if (DEBUG) EnableLanguages();
}

// Has to run after Create, because the addresses are built from PID, APPLI_NAME, APPLI_TYPE,
// BUILD_TYPE and DEBUG as they are at this moment. Later changes to those do not reach the
// addresses.
void Config::Init(std::string_view source_url) {
    const std::string pid = std::to_string(PID);
    std::string base(source_url);
    // On a modern device `source_url` is dropped altogether and the package address is made from
    // the product's number and name.
    if (IsModernDevice()) base = PORTAL + ("Qm4rWz8e/gm" + pid + "/" + APPLI_NAME + ".jar");
    // Keeps everything up to the last slash: "a/b/c.jar" gives "a/b/". Without a slash npos + 1
    // wraps to 0 and the folder is empty.
    const std::string folder = base.substr(0, base.rfind('/') + 1);
    const std::size_t host = base.find("://");
    // Scheme and host with one slash behind them. The search starts 3 characters on, past "://",
    // so that it finds the slash after the host. If no path follows, the whole base is taken;
    // without a scheme the result is empty.
    const std::string root = host == std::string::npos ? "" : base.substr(0, base.find('/', host + 3)) + "/";
    // On Android the scripts lie beside the package, elsewhere in a cgi folder two levels up.
    const std::string scripts = APPLI_TYPE == APPLITYPE_ANDROID ? folder : folder + "../../cgi/";

    URL_PACKAGE = base;
    URL_RANKING = scripts + "ranking.php?&pid=" + pid;
    URL_REGIST_SCORE = scripts + "regist_score.php?&pid=" + pid;
    URL_GET_SCORE = scripts + "get_score.php?&pid=" + pid;
    URL_DATA = folder + "903/";
    URL_SP = folder + "save.php?&pid=" + pid;
    URL_PHP = folder + "php/";
    // The second argument is used only for application types without a page in SitePage.
    URL_SITE = SitePage(pid, root + "?&from=gm" + pid);
    URL_REVIEW = APP_PORTAL + ("?gid=" + pid + "&action=write-review");

    // An active replay also selects the development account servers, even with DEBUG off. The
    // notification server below depends on DEBUG alone.
    const bool develops = DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
    const std::string account = develops ? ACCOUNT_DEV : ACCOUNT;
    VELMO_ACOUNT_SERVER = account + "web/";
    NUMB_SERVER = account + "numb/";
    VELMO_NOTIFICATION_SERVER = std::string(DEBUG ? NOTIFICATION_DEV : NOTIFICATION) + "android/notification/cgi/";

    if (BUILD_TYPE == BUILDTYPE_HATCH) GUI_INPUTPANEL = GUI_DIALOG = FORM_LANGUAGESELECT = true;
    if (IsConsole()) SCREEN_ROTATION = false;
}

std::string Config::GetPlatform() { return JSystem::GetProperty("microedition.platform").value_or(""); }

}  // namespace library
