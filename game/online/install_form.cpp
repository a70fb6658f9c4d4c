#include "game/online/install_form.h"

#include <utility>

#include "framework/core/forms/form_manager.h"
#include "game/forms/parts/game_view.h"
#include "game/online/login_form.h"
#include "game/online/service_forms.h"
#include "game/online/velmo_service.h"
#include "library/app/canvas.h"
#include "library/io/codecs/base64.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/online/apps/velmo_club.h"
#include "library/online/velmo_account.h"
#include "library/online/service_settings.h"
#include "library/types/jtime_zone.h"

namespace game {

using library::VelmoAccount;
using library::VelmoBase;

namespace {

void TellOfFailure() { ShowMessage(VelmoText::LT("通信に失敗しました")); }

std::string QueryWithCode(const std::string& code) {
    return "?" + VelmoBase::MakeQuery("code", code).substr(1) +
           VelmoBase::MakeQuery("tmzone", library::JTimeZone::GetDefault().GetID()) +
           VelmoBase::MakeQuery("_lh", library::Language::GetLanguageCode());
}

// "result|message|record"
BonusItem ReadBonus(const std::string& reply) {
    const auto record = library::Base64::Decode(library::At(library::StringUtil::Split(reply, "|"), 2));
    return BonusItem(record.value_or(library::Bytes()));
}

}  // namespace

InstallForm::InstallForm(const Setting& type, std::string arg)
    : MyFormBase(FORMID_INSTALL_BONUS, framework::FormStyles::Dialog), arg_(std::move(arg)) {
    type_ = type;
}

// Each has done its work when it comes to the top again.
bool InstallForm::Update() {
    if (std::exchange(has_begun_, true)) return Pop();
    if (type_ == TYPE_INSTALL_BONUS) AskForCode();
    if (type_ == TYPE_WEB_VIEW) ShowPage();
    if (type_ == TYPE_BOOT_WAIT) AskForBonus();
    if (type_ == TYPE_NO_INSTALL && !library::Canvas::OpenBrowser(library::VelmoClub::SITE_URL())) TellOfFailure();
    return true;
}

void InstallForm::Post(const std::string& script, std::function<void(const std::string&)> then) {
    const auto ask =
        [url = library::ServiceSettings::Get().AccountPages() + "recv_app_data/" + script,
         body = InstallManager::GetInstance().WriteSendData(VelmoAccount::UserObjectId())](HttpForm::ResultData& data) {
            data.Values["reply"] = library::ReplyText(VelmoBase::Connect(url, body));
        };
    Push(std::make_shared<HttpForm>(
        ask, [then = std::move(then)](HttpForm::ResultData& data) { then(data.Values["reply"]); }));
}

void InstallForm::AskForCode() {
    VelmoService::GetInstance().SaveAll();
    if (!VelmoAccount::IsLogined()) return LoginForm::OpenLoginPage();
    Post("oneTimePassword.php?tmtyp=1", [](const std::string& code) {
        if (code.empty()) return TellOfFailure();
        framework::FormManager& forms = framework::FormManager::GetInstance();
        if (InstallManager::GetInstance().EnableTodayBonus())
            forms.Push(std::make_shared<InstallForm>(TYPE_BOOT_WAIT, code));
        forms.Push(std::make_shared<InstallForm>(
            TYPE_WEB_VIEW, library::ServiceSettings::Get().AccountPages() + "installList.php" + QueryWithCode(code)));
    });
}

void InstallForm::ShowPage() {
    const int32_t view_width = view_->GetGameWidth(), view_height = view_->GetGameHeight();
    const int32_t width = view_width * 95 / 100, height = view_height * 80 / 100;
    web_ = library::WebBox::Create([] {}, library::WebBoxFlags::Browser);
    web_->LoadUrl(arg_);
    web_->SetViewRect(*view_, {(view_width - width) / 2, (view_height - height) / 2, width, height});
}

void InstallForm::AskForBonus() {
    Post("getBonus.php" + QueryWithCode(arg_), [](const std::string& reply) {
        if (reply.empty()) return;
        InstallManager& installs = InstallManager::GetInstance();
        try {
            if (const BonusItem bonus = ReadBonus(reply); installs.EnableBonusItemData(bonus))
                installs.ExecuteApplyBonus(bonus);
        } catch (const library::Error& error) {
            library::Log::Info("Install bonus error", error);
            return TellOfFailure();
        }
        VelmoService::GetInstance().SaveAll();
    });
}

}  // namespace game
