/*
 * Passes the application's life events and requests on to singletons and static helpers: the
 * client, notifications, analytics, advertisements and web views. The object registers itself
 * through Set when it is built and withdraws when it is destroyed. Suspending runs OnQuit first
 * and resuming ends in OnFocus, so a change to either of those also changes the larger event. The
 * state held here is the current banner and a flag that keeps account fetches from overlapping.
 */
#include "library/online/client_services.h"

#include <utility>

#include "library/app/application.h"
#include "library/io/config.h"
#include "library/io/system/clock_time.h"
#include "library/online/ads/ad_mob_view.h"
#include "library/online/ads/interstitial_ad.h"
#include "library/online/analytics_tracker.h"
#include "library/online/client/velmo_base.h"
#include "library/online/notify_manager.h"
#include "library/online/service_settings.h"
#include "library/online/velmo_account.h"
#include "library/online/web_box.h"

namespace library {

ClientServices::ClientServices() {
    Set(this);
    ClockTime::SetConnectTime([] {
        // The connection object is held in a local until the lambda ends, so it outlives the call
        // below it. The lambda captures nothing and therefore does not depend on this object's
        // life.
        const ConnectObject connection = VelmoBase::ReadyConnection();
        VelmoBase::GetInstance().ConnectTime();
    });
}

// Defined here, where AdMobView is a complete type, because destroying banner_ needs its full
// definition.
ClientServices::~ClientServices() { Set(nullptr); }

// --- The application's life ---------------------------------------------------------------------------------

void ClientServices::OnCreate() { AnalyticsTracker::Setup(); }

void ClientServices::OnSuspend() {
    OnQuit();
    IApplication::GetCurrentApp().StartAsyncConnectThread();
}

void ClientServices::OnResume() {
    if (NotifyManager* const notices = NotifyManager::GetInstance()) notices->DoCancel();
    AnalyticsTracker::DispatchPageView();
    OnFocus();
}

void ClientServices::OnFocus() {
    // The order of the two tests matters: the flag is raised only if a login page was opened. A
    // second focus during a fetch finds the flag already true and returns.
    if (!VelmoAccount::IsOpendLoginPage || std::exchange(isFetchingAccount_, true)) return;
    // The callback holds `this`, so the object must still exist when the answer comes. Until then
    // no further fetch starts.
    VelmoAccount::UpdateUserObjectId([this] { isFetchingAccount_ = false; });
}

void ClientServices::OnQuit() {
    if (NotifyManager* const notices = NotifyManager::GetInstance()) notices->DoNotify();
}

void ClientServices::OnTerminate() { VelmoBase::GetInstance().Finish(); }

void ClientServices::UpdateNotices() {
    if (NotifyManager* const notices = NotifyManager::GetInstance()) notices->UpdateValues();
}

// --- The client ---------------------------------------------------------------------------------------------

void ClientServices::Update() { VelmoBase::GetInstance().Update(); }
void ClientServices::AllowReservedSave() { VelmoBase::GetInstance().SetReserveSaveEnable(true); }
bool ClientServices::IsPlaying() const { return VelmoBase::GetInstance().IsGamePlaying(); }
void ClientServices::SetGameState(bool playing) { VelmoBase::GetInstance().SetGameState(playing); }
void ClientServices::Save() { VelmoBase::GetInstance().Save(); }

bool ClientServices::HasAsyncConnects() {
    const VelmoBase& client = VelmoBase::GetInstance();
    return !VelmoBase::OfflineMode && client.IsLogin() && client.GetAsyncConnectNum() > 0;
}

void ClientServices::ExecuteAsyncConnects() {
    const ConnectObject connection = VelmoBase::ReadyConnection();
    VelmoBase::GetInstance().ExecuteConnectTask();
}

std::optional<std::string> ClientServices::GetStorePage(const std::string& url) {
    constexpr std::string_view LINK = "market://details?id=";
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE || !url.starts_with(LINK)) return std::nullopt;
    const std::string package = url.substr(LINK.size(), url.find('&') - LINK.size());
    for (const GameAppli& app : VelmoBase::GetInstance().GetAppList(false, false)) {
        const bool is_it = app.AndPkg == package || app.IOSPkg == package;
        // A match without an IOSId does not end the search; a later entry may still supply the
        // page.
        if (is_it && !app.IOSId.empty()) return ServiceSettings::Get().portal + "app/id" + app.IOSId;
    }
    return std::nullopt;
}

void ClientServices::ReportLanguage(const std::vector<std::string>& page, bool now) {
    AnalyticsTracker::TrackPageView(true, ServiceSettings::Get().language_tracking_id, page);
    if (now) AnalyticsTracker::DispatchPageView();
}

// --- Advertisements and pages -------------------------------------------------------------------------------

bool ClientServices::ShowBanner(int32_t size, const std::string& unit, int32_t location) {
    // The new banner is created before the assignment destroys the old one. If Create gives null,
    // the old banner is gone as well and the result is false.
    banner_ = AdMobView::Create(size, ChooseAdUnitId(unit), location);
    return banner_ != nullptr;
}

void ClientServices::RemoveBanner() { banner_ = nullptr; }

OnlineServices::BannerStates ClientServices::GetBannerState() const {
    if (!banner_) return BannerStates::None;
    // IsStart is asked first, so a banner that has loaded but was not started still counts as
    // Waiting.
    return !banner_->IsStart() ? BannerStates::Waiting
           : banner_->IsLoad() ? BannerStates::Loaded
                               : BannerStates::Started;
}

void ClientServices::StartBanner() {
    if (banner_) banner_->Start();
}

int32_t ClientServices::GetBannerHeight() const { return AdMobView::GetAdHeight(banner_.get()); }
void ClientServices::DrawAdvertisement(Graphics& g) { InterstitialAd::DrawLoading(g); }
bool ClientServices::GoBackInWeb() { return WebBox::GoBackInFullscreen(); }

}  // namespace library
