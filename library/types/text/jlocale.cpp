#include "library/types/text/jlocale.h"

#include <mutex>
#include <optional>

#include "engine/host.h"
#include "library/io/config.h"
#include "library/native/java_plugin.h"

namespace library {

const JLocale JLocale::CANADA("en", "CA");
const JLocale JLocale::CANADA_FRENCH("fr", "CA");
const JLocale JLocale::CHINA("zh", "CN");
const JLocale JLocale::CHINESE("zh");
const JLocale JLocale::ENGLISH("en");
const JLocale JLocale::FRANCE("fr", "FR");
const JLocale JLocale::FRENCH("fr");
const JLocale JLocale::GERMAN("de");
const JLocale JLocale::GERMANY("de", "DE");
const JLocale JLocale::ITALIAN("it");
const JLocale JLocale::ITALY("it", "IT");
const JLocale JLocale::JAPAN("ja", "JP");
const JLocale JLocale::JAPANESE("ja");
const JLocale JLocale::KOREA("ko", "KR");
const JLocale JLocale::KOREAN("ko");
const JLocale JLocale::PRC("zh", "CN");
const JLocale JLocale::ROOT("");
const JLocale JLocale::SIMPLIFIED_CHINESE("zh", "CN");
const JLocale JLocale::TAIWAN("zh", "TW");
const JLocale JLocale::TRADITIONAL_CHINESE("zh", "TW");
const JLocale JLocale::UK("en", "GB");
const JLocale JLocale::US("en", "US");

namespace {

JLocale AskDevice() {
    if (Config::NEXA_EDITOR) {
        const std::string emulated = engine::GetHost().preferences->GetString("LANGUAGE_EMULATION");
        const std::size_t dash = emulated.find('-');
        if (dash != std::string::npos) return JLocale(emulated.substr(0, dash), emulated.substr(dash + 1));
        if (!emulated.empty()) return JLocale(emulated);
    }
    const auto [language, country] = JavaPlugin::GetDefaultLocale();
    return JLocale(language, country);
}

struct Default {
    std::mutex mutex;
    std::optional<JLocale> locale;
};
Default& TheDefault() {
    static Default* const locale = new Default;  // workers may outlive the statics
    return *locale;
}

}  // namespace

JLocale JLocale::GetDefault() {
    {
        const std::lock_guard lock(TheDefault().mutex);
        if (TheDefault().locale) return *TheDefault().locale;
    }
    JLocale asked = AskDevice();  // without the lock: the main thread may have to answer, and want it too
    const std::lock_guard lock(TheDefault().mutex);
    if (!TheDefault().locale) TheDefault().locale = std::move(asked);
    return *TheDefault().locale;
}

void JLocale::ForgetDefault() {
    const std::lock_guard lock(TheDefault().mutex);
    TheDefault().locale.reset();
}

}  // namespace library
