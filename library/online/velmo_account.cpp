/*
 * Links the installation to an account through its key and the player's browser. OpenLoginPage has
 * the server encipher the product, opens the login page with it and the key, and then waits on a
 * worker until IsOpendLoginPage is cleared. That happens when enciphering or opening fails, or
 * when UpdateUserObjectId gets its answer. The key and the account's id live in PlayerPrefs, and
 * an id that is not empty means signed in.
 */
#include "library/online/velmo_account.h"

#include <memory>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/system/jthread.h"
#include "library/language/language.h"
#include "library/online/random_id.h"
#include "library/online/service_settings.h"
#include "library/types/text/url_encoder.h"

namespace library {

namespace {

void KeepAccountSetting(std::string_view key, const std::string& value) {
    PlayerPrefs::SetString(key, value);
    PlayerPrefs::Save();
}

}  // namespace

std::string VelmoAccount::Key() {
    constexpr std::size_t DIGITS = 12;
    // The new key is saved at once, since the server knows the installation by it and a lost key
    // would lose the link.
    if (PlayerPrefs::GetString(PREF_KEY).empty()) KeepAccountSetting(PREF_KEY, MakeRandomId(DIGITS));
    return PlayerPrefs::GetString(PREF_KEY);
}

std::string VelmoAccount::UserObjectId() { return PlayerPrefs::GetString(PREF_USROBJID); }

void VelmoAccount::Unlink() { KeepAccountSetting(PREF_USROBJID, ""); }

bool VelmoAccount::OpenLoginPage() {
    constexpr int64_t POLL = 100;  // milliseconds
    if (IApplication::CheckUiThread()) throw StateError("UIスレッドからは開けません");
    // Shared with the callback, which may be called when this method has already returned.
    const auto failure = std::make_shared<std::string>();
    const auto open = [failure](const std::string& product) {
        const bool is_open = !product.empty() &&
                             Canvas::OpenBrowser(ServiceSettings::Get().AccountScripts() + "html/login.html?keyword1=" +
                                                 URLEncoder::Encode(product) + "&keyword2=" + Key());
        if (is_open) return;
        *failure = ErrorText(ENC_PID_ERR_01);
        // Cleared after the text is written: the waiting worker reads the text as soon as it sees
        // the flag fall.
        IsOpendLoginPage = false;
    };
    // Set before the request starts. Set later, it could overwrite the clearing by a quick
    // failure, and the loop below would not end.
    IsOpendLoginPage = true;
    IApplication::RunOnUiThread([&] { Encipher(std::to_string(Config::PID), ENC_KEY_0, open); }, true);
    while (IsOpendLoginPage) JThread::Sleep(POLL);
    if (!failure->empty()) throw VelmoException(*failure, *failure);
    return IsLogined();
}

void VelmoAccount::UpdateUserObjectId(std::function<void()> then) {
    IApplication::DoProcOnSrv(ServiceSettings::Get().AccountScripts() + "getUsrObjId.php", {Key()},
                              [then](const std::string& id) {
                                  // An empty answer leaves the stored account alone, so a failure
                                  // does not sign the player out. The id is stored before the flag
                                  // is cleared, because OpenLoginPage then asks IsLogined.
                                  if (!id.empty()) KeepAccountSetting(PREF_USROBJID, id);
                                  IsOpendLoginPage = false;
                                  if (then) then();
                              });
}

void VelmoAccount::Encipher(const std::string& value, const char* kind, std::function<void(const std::string&)> then) {
    IApplication::DoProcOnSrv(ServiceSettings::Get().AccountScripts() + "getEncKeyOpenSSL.php", {value, kind},
                              std::move(then));
}

std::string VelmoAccount::ErrorText(const char* code) {
    return Language::LT("サーバーエラーが発生しました。") + "\n(" + code + ")";
}

}  // namespace library
