#include "examples/back_room/back_room.h"

#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/screens/vf_debug_form_engine.h"
#include "framework/core/boot/vf_main.h"
#include "framework/core/screens/vf_manual_form_engine.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/core/screens/vf_title_form_engine.h"
#include "framework/service/billing/store_base.h"
#include "framework/service/vf_coin.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application_manager.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jthread.h"
#include "library/io/system/progress.h"
#include "library/io/system/time_util.h"
#include "library/types/geometry/dir.h"

namespace back_room {

using framework::FormManager;
using framework::FormStyles;
using framework::Types;
using framework::VfGameView;
using framework::VfSoftLabel;
using library::Canvas;
using library::Graphics;

namespace {

constexpr uint32_t SILK = 0xFFFBEBC8, INK = 0xFF2A1A32, SAND = 0xFFDDBB8C, WOOD = 0xFF85503F, GOLD = 0xFFFDD968;
constexpr std::array ACTS = {"女将と話す", "遊び方", "贈り物を受け取る", "メダルの店", "開発メニュー", "サポート"};
constexpr std::array SEASONS = {"春", "夏", "秋", "冬"};
constexpr int32_t LEFT = 20, TOP = 64, STEP = 26, WIDTH = 200;

void FillView(Graphics& g, uint32_t colour) {
    const VfGameView& view = VfGameView::GetInstance();
    g.FillRect(0, 0, static_cast<float>(view.GetGameWidth()), static_cast<float>(view.GetGameHeight()), colour);
}

class BootForm : public framework::VfFormBase {
public:
    BootForm() : VfFormBase(FormStyles::Boot) {}
    const char* ClassName() const override { return "BootForm"; }
    bool Init() override {
        auto& engine = GetEngine<framework::VfBootFormEngine>();
        engine.AddLoading([](const std::string&) {}, "nothing", 0);
        engine.SetOnLoadComplete([] {
            LoadOrnaments();
            FormManager::GetInstance().ChangeCurrentForm(std::make_shared<MenuForm>());
        });
        return true;
    }
};

class ManualForm : public framework::VfFormBase {
public:
    static constexpr Setting TYPE_MANUAL{0, "TYPE_MANUAL", VfSoftLabel::NONE, VfSoftLabel::MODORU};

    ManualForm() : VfFormBase(FormStyles::Dialog) {
        type_ = TYPE_MANUAL;
        SetEngine(std::make_shared<framework::VfManualFormEngine>(
            std::vector<std::string>{"<co=c8373c>道</co>を引き、\n茶屋を建てましょう。\n旅人が立ち寄ります。",
                                     "売り上げで 次の店を\n研究しましょう。", "1\n2\n3\n4"}));
    }
    const char* ClassName() const override { return "ManualForm"; }
};

class DeveloperForm : public framework::VfFormBase {
public:
    static constexpr Setting TYPE_MENU{0, "TYPE_MENU", VfSoftLabel::NONE, VfSoftLabel::MODORU};

    DeveloperForm() : VfFormBase(FormStyles::FullDialog) {
        type_ = TYPE_MENU;
        SetEngine(Types::FormEngine::Debug.Create());
    }
    const char* ClassName() const override { return "DeveloperForm"; }
    bool Update() override { return !VfSoftLabel::MODORU || Pop(); }
    void Draw(Graphics& /*g*/) override {
        auto& menu = GetEngine<framework::VfDebugFormEngine>();
        AppData& data = AppData::GetInstance();
        menu.AddLabel({"町"});
        menu.AddButton("お金を増やす", [&] { data.money_ += 100; });
        menu.AddIndex(
            "季節", SEASONS.at(static_cast<std::size_t>(data.season_)), 4, [&] { return data.season_; },
            [&](int64_t season) { data.season_ = static_cast<int32_t>(season); });
        menu.AddValue(
            "所持金", std::to_string(data.money_) + "両", 0, 9999, 50, [&] { return data.money_; },
            [&](int64_t money) { data.money_ = static_cast<int32_t>(money); });
        for (int i = 1; i <= 24; ++i) menu.AddButton("店 " + std::to_string(i), [] {});
    }
};

}  // namespace

const framework::DataFormat& Line::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(Line, pages_), "lines.txt"};
    return format;
}

void AppData::Init() { framework::VelmoEngine::GetInstance().Start(std::make_shared<BootForm>()); }

std::string NoticeEngine::GetItemName(const std::string& item, int32_t num) const {
    return item.starts_with("gold") ? std::to_string(num) + "両" : VfNoticeFormEngine::GetItemName(item, num);
}

void NoticeEngine::OnReceived(const std::string& item, int32_t num) {
    if (item.starts_with("gold")) AppData::GetInstance().money_ += num;
}

void Shop::Init() {
    using framework::BillingItem;
    SetTable(
        {{0, BillingItem::FLAG_CONSUME, "medal_100x20"}, {1, BillingItem::FLAG_CONSUME, "medal_240"}, {2, 0, "ad_on"}});
    GetItem(0)->name_ = "メダル100枚";
    GetItem(0)->price_ = "¥160";
    GetItem(1)->name_ = "メダル240枚";
    GetItem(2)->name_ = "広告なし";
    GetItem(2)->state_ = BillingItem::STATE_PURCHASED;
    GetItem(2)->provision_ = true;
}

bool Shop::LaunchPurchaseFlow(const framework::BillingItem& item) {
    library::IApplication::RunOnUiThread([&] {
        const int64_t time = library::TimeUtil::GetTimeMillis();
        NotePurchase(*GetItem(item.id_), framework::Purchase::Of(item.productId_, std::to_string(time), time));
    });
    UpdateApplyTask(true);
    return true;
}

void Shop::OnProvisioning(const framework::ApplyTask& task) {
    if (!IsPaymentProduct(task.productId_)) return;
    framework::VfCoin::GetInstance().AddCoin(task.GetProvisionValue(0), task.item_.get());
}

void Service::SpOut(library::Progress& progress, std::span<const uint8_t> data, const std::string& /*name*/,
                    const std::string& information, const std::exception_ptr& /*error*/) {
    Transfer(progress);
    saves_["1"].assign(data.begin(), data.end());
    information_ = information;
}

library::Bytes Service::SpIn(library::Progress& progress, const std::string& code) {
    Transfer(progress);
    return saves_[code];
}

void Service::Transfer(library::Progress& progress) {
    for (int32_t percent = 25; percent <= 100; percent += 25) {
        library::JThread::Sleep(50);
        progress.SetValue(percent);
    }
    if (failures_ == 0) return;
    --failures_;
    throw library::IoError("the line is dead");
}

// --- Menu ---------------------------------------------------------------------------------------------------

void MenuForm::SetTouchValue(int32_t type, int32_t value) {
    if (type == VfGameView::VALUE_SELECT) select_ = value;
}

bool MenuForm::Update() {
    Canvas& canvas = Canvas::GetInstance();
    const auto count = static_cast<int32_t>(ACTS.size());
    if (canvas.CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + count - 1) % count;
    if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + 1) % count;
    if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) Open();
    return true;
}

void MenuForm::Draw(Graphics& g) {
    FillView(g, SAND);
    g.PushFont(16);
    g.DrawString("奥の間", LEFT, 20, Graphics::ANCHOR_DEFAULT, INK);
    g.PopFont();
    const AppData& data = AppData::GetInstance();
    DrawCoin(g, 130, 30);
    g.DrawString(std::to_string(data.money_) + "両", 142, 24, Graphics::ANCHOR_DEFAULT, INK);
    g.DrawString(data.answer_, LEFT, 44, Graphics::ANCHOR_DEFAULT, WOOD);
    for (int32_t i = 0; i < static_cast<int32_t>(ACTS.size()); ++i) {
        const int32_t y = TOP + i * STEP;
        const auto top = static_cast<float>(y);
        g.FillRect(LEFT, top, WIDTH, STEP - 4, WOOD);
        g.FillRect(LEFT + 1, top + 1, WIDTH - 2, STEP - 6, i == select_ ? GOLD : SILK);
        g.DrawString(ACTS[static_cast<std::size_t>(i)], LEFT + 10, top + 5, Graphics::ANCHOR_DEFAULT, INK);
        VfGameView::AddTouch(g, VfGameView::ID_DLGSEL, LEFT, y, WIDTH, STEP - 4, VfGameView::VALUE_SELECT | i);
    }
    framework::R::Component::DrawFinger(g, LEFT + 2, TOP + select_ * STEP + 11, library::Dir::RIGHT);
    auto& engine = GetEngine<framework::VfTitleFormEngine>();
    engine.DrawSubtitlesIfNeeded(g, 120, TOP + STEP * static_cast<int32_t>(ACTS.size()) + 4);
    engine.DrawLanguageButtonIfNeeded(g, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

void MenuForm::Open() {
    auto& service = framework::VfVelmoService::GetInstance();
    switch (select_) {
    case 0: return Talk();
    case 1: Push(std::make_shared<ManualForm>()); break;
    case 2:
        service.AddGift(framework::Gift::Creators::Push, "gold_500");
        service.AddGift(framework::Gift::Creators::Compensation, "gold_30");
        break;
    case 3: Types::FormEngine::Billing.Create()->ShowForm(FormStyles::Dialog); break;
    case 4: Push(std::make_shared<DeveloperForm>()); break;
    default: framework::VfSpFormEngine::Show(); break;
    }
}

void MenuForm::Talk() {
    static const auto hostess = std::make_shared<Speaker>("女将"), guest = std::make_shared<Speaker>("旅の歌人");
    static Line last(guest, {"では、一杯いただこう。"});
    static Line first(
        hostess, {"ようこそ、<co=c8373c><0></co>へ。", "遠くから いらしたのですね。\nお茶は いかがですか。"}, &last);
    const auto form = std::make_shared<VfFormBase>(FormStyles::Dialog);
    static_cast<framework::VfTalkFormEngine&>(form->SetEngine(Types::FormEngine::Talk.Create()))
        .SetText(first, "奥の間");
    Push(form, [](VfFormBase&) {
        library::Dialog question(library::Dialog::DIALOG_YESNO, "女将");
        question.SetText("もう一杯 いかがですか？");
        question.Show([](int32_t button) {
            AppData::GetInstance().answer_ =
                button == library::Dialog::BUTTON_YES ? "もう一杯いただいた" : "ごちそうさま";
        });
    });
}

// --- The program --------------------------------------------------------------------------------------------

void Register() {
    framework::InitFramework();
    Types::AppData.Set<AppData>();
    Types::FormEngine::Talk.Set<TalkEngine>();
    Types::FormEngine::Notice.Set<NoticeEngine>();
    Types::Billing.Set<Shop>();
    Types::VelmoService.Set<Service>();
    framework::DataManager::SetTables<Line>();
    static bool is_known = false;
    if (std::exchange(is_known, true)) return;
    library::ApplicationModule module;
    module.name = "back_room";
    module.create = [] { return std::make_unique<framework::VfMain>(); };
    module.config = {
        {"PID", 2}, {"APPLI_NAME", "back_room"}, {"APPLI_TITLE", "みやこ"}, {"DEBUG", false}, {"SHOW_FPS", false}};
    library::ApplicationManager::Regist(std::move(module));
}

}  // namespace back_room
