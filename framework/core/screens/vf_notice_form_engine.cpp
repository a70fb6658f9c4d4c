#include "framework/core/screens/vf_notice_form_engine.h"

#include <algorithm>
#include <vector>

#include "framework/core/data/data_pointer.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/script/script_engine.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/window.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/media/balloon.h"
#include "library/media/text_layout.h"
#include "library/types/errors.h"
#include "library/types/graph.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace framework {

using library::Canvas;
using library::Graph;
using library::Graphics;
using library::Language;
using library::Rect;

namespace {

constexpr int32_t TEXT_FRAME = 25;    // the text begins to show
constexpr int32_t ACCEPT_FRAME = 50;  // the player may accept
constexpr int32_t NEXT_GIFT_FRAME = 12;

struct ScriptGift {
    std::vector<int32_t> code;  // a property and its arguments
    std::vector<int32_t> argi;  // of the script
};

// "@12,3|texts|4,5"
ScriptGift ReadScript(const std::string& text) {
    const std::vector<std::string> parts = library::SplitAll(text.substr(1), "|");
    const auto read = [&](std::size_t part) {
        if (part >= parts.size() || parts[part].empty()) return std::vector<int32_t>();
        return DataPointer(DataPointer::Cells{parts[part]}).ReadInts();
    };
    return {read(0), read(2)};
}

// Behind the first "_": "gold_500" is 500, and so is "gold_500,Thank you".
int32_t GetCount(const std::string& item) {
    const std::vector<std::string> parts = library::SplitAll(item.substr(0, item.find(',')), "_");
    if (parts.size() < 2) return 1;
    return library::JInteger::TryParseInt(parts[1]).value_or(0);
}

}  // namespace

// --- What has come ------------------------------------------------------------------------------------------

void VfNoticeFormEngine::PostInit() {
    next_ = Mode == Modes::Gift;
    noticeMode_ = Mode;
}

bool VfNoticeFormEngine::PreUpdate() {
    if (!next_) {
        if (!Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) return true;
        if (Frame() < ACCEPT_FRAME) {
            SetFrame(ACCEPT_FRAME);
            return true;
        }
        Accept();
    }
    if (Mode == Modes::Gift) return ShowNextGift();
    if (applyTask_) VfBilling::GetInstance().Provisioning(*applyTask_);
    Form()->Pop();
    return false;
}

// A gift may be anything that the shop sells, too.
void VfNoticeFormEngine::Accept() {
    next_ = true;
    if (applyTask_ || Mode == Modes::Gift) OnReceived(item_.value_or(""), num_);
    if (Mode != Modes::Gift) return;
    VfBilling::GetInstance().Provisioning({nullptr, item_.value_or(""), ApplyTask::TYPE_PROVISION, true});
    VfVelmoService::GetInstance().TakeGift();
}

bool VfNoticeFormEngine::ShowNextGift() {
    VfVelmoService& service = VfVelmoService::GetInstance();
    if (service.Gifts().empty()) {
        VfSaveManager* const saves = VfSaveManager::GetInstance();
        if (saves && saves->save()) saves->AutoSave();
        Form()->Pop();
        return false;
    }
    const Gift gift = service.Gifts().front();
    if (gift.Data.starts_with("@")) {
        item_.reset();
        num_ = 0;
        continuous_ = false;
        service.TakeGift();
        RunScript(gift.Data);
        return true;
    }
    if (!IsKnown(gift.Data)) {  // as a script of a later version
        service.TakeGift();
        library::Log::Info("gift " + gift.Data + " is nothing that this version knows");
        return true;
    }
    SetItem(gift.Data, GetCount(gift.Data));
    noticeMode_ = gift.Creator == Gift::Creators::Push ? Modes::Push : Modes::Compensation;
    SetFrame(continuous_ ? NEXT_GIFT_FRAME : 0);
    next_ = false;
    continuous_ = true;
    return true;
}

void VfNoticeFormEngine::RunScript(const std::string& text) const {
    try {
        const ScriptGift script = ReadScript(text);
        if (!script.code.empty()) ScriptEngine::Execute(script.code, nullptr, script.argi);
    } catch (const library::Error& error) {  // it may be meant for a later version; the others still count
        library::Log::Info("gift " + text, error);
    }
}

// A gift may bring its name: "gold_500,Thank you".
std::string VfNoticeFormEngine::GetItemName(const std::string& item, int32_t num) const {
    const std::string name = item.substr(item.find(',') + 1);
    return num < 2 ? name : name + " x " + std::to_string(num);
}

std::string VfNoticeFormEngine::GetText(const std::string& /*item*/, int32_t /*num*/) const {
    return Language::LT("アイテムが無事に\n届きました");
}

// --- What the player sees -----------------------------------------------------------------------------------

bool VfNoticeFormEngine::PreDraw(Graphics& g) {
    if (!item_) return true;
    const int32_t frame = Frame();
    const WindowInfo window =
        Window::Draw(g, "報告", {.width = 220, .height = 112, .side = 8, .header = 8, .footer = 8});
    const Rect box = window.Box;
    library::Seb& panel = R::Component::NoticeBg();
    panel.Draw(g, static_cast<float>(box.X + 4), static_cast<float>(box.Y + 6), 0, -1);
    DrawChara(g, box.X + 46, box.Y + 70, frame < 20 ? 0 : frame);

    const int32_t icon_x = box.X + 31, icon_y = box.Y + 22;
    DrawIcon(g, icon_x, icon_y, *item_);
    R::Component::Get().Draw(g, static_cast<float>(box.X + 44), static_cast<float>(box.Y + 18), 0, -1);
    if (frame >= 4 && frame <= 19) {
        R::Component::NoticeEffect().DrawAnchor(g, static_cast<float>(icon_x), static_cast<float>(icon_y),
                                                (frame - 4) / 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
    if (frame == 4) PlaySe();

    const int32_t left = box.X + panel.GetBRect(0).Width + 12;
    DrawText(g, {left, box.Y, box.Right() - left - 6, box.Height}, Graph::Easing(-80, 0, 10, frame, -80));
    if (frame >= ACCEPT_FRAME) R::Component::DrawPush(g, window.Right - 17, window.Bottom - 14);
    VfGameView::AddTouch(VfGameView::ID_DLGCMD);
    return true;
}

// The name slides in, then the text comes down.
void VfNoticeFormEngine::DrawText(Graphics& g, const Rect& area, int32_t shift) {
    constexpr int32_t TEXT_TOP = 41, TEXT_HEIGHT = 30, LINE_SPACE = 4;
    const auto left = static_cast<float>(area.X), width = static_cast<float>(area.Width);
    g.SetColor(0, 128, 255);
    g.DrawText(GetItemName(*item_, num_), left + static_cast<float>(shift), static_cast<float>(area.Y + 16), width,
               Graphics::ANCHOR_CENTER);
    if (Language::Japanese() && applyTask_ && applyTask_->GetProvisionValue(1) > 0 && Frame() >= 10) {
        DrawCoins(g, static_cast<float>(shift + area.X + area.Width / 2), static_cast<float>(area.Y + 9));
    }
    if (Frame() < TEXT_FRAME) return;
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t top = area.Y + TEXT_TOP;
    const std::string text =
        noticeMode_ == Modes::Push ? Language::LT("ﾌﾟｯｼｭ通知により\nﾎﾞｰﾅｽが届きました") : GetText(*item_, num_);
    g.SetClip(static_cast<float>(-g.GetOriginX()), static_cast<float>(top), static_cast<float>(view.GetGameWidth()),
              static_cast<float>(std::min(Frame() - TEXT_FRAME, view.GetGameHeight() - top)));
    library::TextLayout::Draw(g, text, {left, static_cast<float>(top), width, TEXT_HEIGHT},
                              Graphics::GetColorOfRGB(55, 55, 55), LINE_SPACE, Graphics::ANCHOR_LEFT);
    g.ClearClip();
}

void VfNoticeFormEngine::DrawCoins(Graphics& g, float x, float y) const {
    const auto coins = [this](int32_t index) { return std::to_string(applyTask_->GetProvisionValue(index)) + "枚"; };
    library::Balloon("有償 " + coins(0) + " + 無償 " + coins(1), Graphics::GetColorOfRGB(60, 100, 200)).Draw(g, x, y);
}

void VfNoticeFormEngine::DrawChara(Graphics& g, int32_t x, int32_t y, int32_t frame) {
    constexpr int32_t CYCLE = 39, HALF = 10, STAND = 10, JUMP = 11;
    const auto f = static_cast<float>(frame % CYCLE);
    const float height = f < HALF       ? Graph::Easing(0.0F, 8.0F, 9.0F, f, 80.0F)
                         : f < 2 * HALF ? Graph::Easing(8.0F, 0.0F, 9.0F, f - HALF, -80.0F)
                                        : 0;
    const auto rise = static_cast<float>(library::ToInt(height + 0.5F));
    const auto left = static_cast<float>(x), ground = static_cast<float>(y);
    if (rise > 0) R::Component::CharaShadow().Draw(g, left, ground, 0, -1);
    R::Component::Chara1().Draw(g, left, ground - rise, rise > 0 ? JUMP : STAND, -1);
}

}  // namespace framework
