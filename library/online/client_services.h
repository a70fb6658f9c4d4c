// Hands what the application tells of its life to the client, the notifications, the analytics, the advertisements and
// the web views. It serves the application for as long as it lives.
#pragma once

#include <memory>

#include "library/app/online_services.h"

namespace library {

class AdMobView;

class ClientServices : public OnlineServices {
public:
    ClientServices();
    ~ClientServices() override;

    void OnCreate() override;
    void OnSuspend() override;
    void OnResume() override;
    void OnFocus() override;
    void OnQuit() override;
    void OnTerminate() override;
    void UpdateNotices() override;
    void Update() override;
    void AllowReservedSave() override;
    bool IsPlaying() const override;
    void SetGameState(bool playing) override;
    bool HasAsyncConnects() override;
    void ExecuteAsyncConnects() override;
    void Save() override;
    std::optional<std::string> GetStorePage(const std::string& url) override;
    bool ShowBanner(int32_t size, const std::string& unit, int32_t location) override;
    void RemoveBanner() override;
    BannerStates GetBannerState() const override;
    void StartBanner() override;
    int32_t GetBannerHeight() const override;
    void ReportLanguage(const std::vector<std::string>& page, bool now) override;
    bool GoBackInWeb() override;
    void DrawAdvertisement(Graphics& g) override;

private:
    std::unique_ptr<AdMobView> banner_;
    bool isFetchingAccount_ = false;
};

}  // namespace library
