/*
 * Opens the account server's login page or the player's own page in the browser, once the address
 * has been built one parameter at a time. A parameter that needs enciphering interrupts the chain,
 * which goes on in the callback with the rest of the list, so the browser opens when the list is
 * empty. The button shows whether the account is linked, and touches on it lead to CheckOpenPage
 * or, after a long hold, to unlinking.
 */
#include "game/online/login_form.h"

#include <functional>
#include <string>
#include <vector>

#include "framework/ui/view/vf_game_view.h"
#include "game/online/service_forms.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/jsystem.h"
#include "library/media/dedazive.h"
#include "library/online/client/velmo_base.h"
#include "library/online/velmo_account.h"
#include "library/online/service_settings.h"
#include "library/types/text/url_encoder.h"

namespace game {

using library::Config;
using library::TouchEvent;
using library::VelmoAccount;

namespace {

constexpr int32_t VALUE_ACCOUNT = 1;

struct PageParameter {
    const char* name;
    std::string value;
    const char* kind = nullptr;  // null: it goes as it is
    const char* error = nullptr;
};

// Adds one parameter after the other to the address, and opens it when they are all there.
void OpenPage(std::string url, std::vector<PageParameter> parameters) {
    if (parameters.empty()) {
        VelmoAccount::IsOpendLoginPage = true;
        library::Canvas::OpenBrowser(url);
        return;
    }
    const PageParameter next = parameters.front();
    parameters.erase(parameters.begin());
    // The first name follows the "?" directly and later ones get an "&", as in
    // "login.html?keyword1=…&keyword2=…".
    url += (url.ends_with('?') ? "" : "&") + std::string(next.name) + "=";
    // A plain value is appended without URL encoding, so it must hold nothing that an address
    // gives a meaning to.
    if (!next.kind) return OpenPage(url + next.value, parameters);
    // The lambda copies the address and the remaining list, because this call may have returned
    // before the answer comes. An empty answer ends the chain with a message, and no page opens.
    VelmoAccount::Encipher(next.value, next.kind, [=](const std::string& enciphered) {
        if (enciphered.empty()) return ShowMessage(VelmoAccount::ErrorText(next.error));
        OpenPage(url + library::URLEncoder::Encode(enciphered), parameters);
    });
}

std::vector<PageParameter> WhoAsks(const char* productError, const char* friendError) {
    return {{"keyword1", std::to_string(Config::PID), VelmoAccount::ENC_KEY_0, productError},
            {"keyword2", VelmoAccount::Key()},
            {"keyword3", library::VelmoBase::GetInstance().GetFriendId(), VelmoAccount::ENC_KEY_4, friendError}};
}

}  // namespace

void LoginForm::OpenLoginPage() {
    OpenPage(library::ServiceSettings::Get().AccountScripts() + "html/login.html?",
             WhoAsks(VelmoAccount::ENC_PID_ERR_01, VelmoAccount::ENC_FRIID_ERR_01));
}

void LoginForm::OpenMyPage() {
    std::vector<PageParameter> parameters = WhoAsks(VelmoAccount::ENC_PID_ERR_02, VelmoAccount::ENC_FRIID_ERR_02);
    // Put in front, so the user's id is enciphered first and its failure is told before the others
    // are tried.
    parameters.insert(parameters.begin(), {"keyword", VelmoAccount::UserObjectId(), VelmoAccount::ENC_KEY_3,
                                           VelmoAccount::ENC_USRID_ERR_01});
    OpenPage(library::ServiceSettings::Get().AccountPages() + "mypage.php?", parameters);
}

void LoginForm::CheckOpenPage() {
    // The choice waits for the callback, since the update may change whether the account counts as
    // logged in.
    VelmoAccount::UpdateUserObjectId([] { VelmoAccount::IsLogined() ? OpenMyPage() : OpenLoginPage(); });
}

void LoginForm::DrawButton(library::Graphics& g, int32_t x, int32_t y) {
    using library::Dedazive;
    framework::DrawHalfSizeButton(g, VelmoAccount::IsLogined() ? Dedazive::Linked() : Dedazive::Unlinked(), x, y,
                                  VALUE_ACCOUNT);
}

bool LoginForm::OnTouchEvent(const TouchEvent& event) {
    constexpr int64_t LONG_PRESS = 5000;
    if (!event.component || event.component->id != framework::VfGameView::ID_DLGSEL ||
        event.component->value != VALUE_ACCOUNT) {
        return true;
    }
    const int64_t now = library::JSystem::CurrentTimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN) touchBegin = now;
    if (event.type == TouchEvent::TYPE_UP) CheckOpenPage();
    // Exactly 5000 ms is not yet a long press. Clearing touchBegin below makes one hold unlink
    // just once, as later events stop at the zero test until the next press.
    if (event.type != TouchEvent::TYPE_ON || touchBegin == 0 || now - touchBegin <= LONG_PRESS) return false;
    touchBegin = 0;
    VelmoAccount::Unlink();
    library::Log::Info("アカウント連携をリセットしました");
    OpenLoginPage();
    return true;
}

}  // namespace game
