// The back room: a small game whose screens are nothing but the framework's form engines. It is played by hand, by an
// input file and by tests.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "framework/core/data/i_talk_data.h"
#include "framework/core/vf_app_data.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/core/screens/vf_talk_form_engine.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/vf_data_pack.h"

namespace library {
class Image;
}

namespace back_room {

void Register();       // the game with the framework, once
void LoadOrnaments();  // the hostess and the coin, when they are there
void DrawHostess(library::Graphics& g, int32_t x, int32_t y);
void DrawCoin(library::Graphics& g, int32_t x, int32_t y);

class AppData : public framework::VfAppData {
public:
    void Init() override;
    static AppData& GetInstance() { return static_cast<AppData&>(*VfAppData::GetInstance()); }

    int32_t money_ = 0;
    int32_t season_ = 0;
    std::string answer_;  // of the guest, after a talk
    std::shared_ptr<library::Image> ornaments_;
};

class Speaker : public framework::VfDataPack {
public:
    explicit Speaker(std::string name) { Init(std::move(name)); }
    std::string Name() const override { return *Get<std::string>(); }
};

class Line : public framework::BaseData<Line, framework::ITalkData> {
public:
    Line() = default;
    Line(std::shared_ptr<Speaker> speaker, std::vector<std::string> pages, Line* next = nullptr)
        : speaker_(std::move(speaker)), pages_(std::move(pages)), next_(next) {}
    static const framework::DataFormat& GetFormat();

    ITalkData* GetNext() const override { return next_; }
    const std::vector<std::string>& GetText() const override { return pages_; }
    std::shared_ptr<framework::VfDataPack> GetChara() const override { return speaker_; }

private:
    std::shared_ptr<Speaker> speaker_;
    std::vector<std::string> pages_;
    Line* next_ = nullptr;
};

class TalkEngine : public framework::VfTalkFormEngine {
public:
    std::string Page() const { return textLay_ ? textLay_->GetText() : ""; }

protected:
    void DrawChara(library::Graphics& g, int32_t x, int32_t y, const framework::VfDataPack& /*chara*/) override {
        DrawHostess(g, x, y);
    }
};

// Money items are the player's as soon as they are accepted.
class NoticeEngine : public framework::VfNoticeFormEngine {
protected:
    void DrawIcon(library::Graphics& g, int32_t x, int32_t y, const std::string& /*item*/) override {
        DrawCoin(g, x, y);
    }
    std::string GetItemName(const std::string& item, int32_t num) const override;
    void OnReceived(const std::string& item, int32_t num) override;
};

// A shop that sells at once.
class Shop : public framework::VfBilling {
public:
    void Init() override;
    void UpdateBillingItems(bool /*detail*/) override {}  // it has no store to ask
    bool LaunchPurchaseFlow(const framework::BillingItem& item) override;

protected:
    void OnProvisioning(const framework::ApplyTask& task) override;
};

// A support desk that keeps what it is sent under the code "1". A transfer takes a while.
class Service : public framework::VfVelmoService {
public:
    static Service& GetInstance() { return static_cast<Service&>(VfVelmoService::GetInstance()); }

    bool HasSupport() const override { return true; }
    void SpOut(library::Progress& progress, std::span<const uint8_t> data, const std::string& name,
               const std::string& information, const std::exception_ptr& error) override;
    library::Bytes SpIn(library::Progress& progress, const std::string& code) override;
    void SpDelete(const std::string& code) override { saves_.erase(code); }

    std::map<std::string, library::Bytes> saves_;  // by code
    std::string information_;                      // that came with the last ones
    int32_t failures_ = 0;                         // so many transfers break off

private:
    void Transfer(library::Progress& progress);
};

// A list of what can be opened.
class MenuForm : public framework::VfFormBase {
public:
    MenuForm() : VfFormBase(framework::FormStyles::Title) {}
    const char* ClassName() const override { return "MenuForm"; }
    bool Update() override;
    void Draw(library::Graphics& g) override;
    int32_t GetTouchValue(int32_t /*type*/, int32_t /*index*/) override { return select_; }
    void SetTouchValue(int32_t type, int32_t value) override;

private:
    void Open();
    void Talk();

    int32_t select_ = 0;
};

}  // namespace back_room
