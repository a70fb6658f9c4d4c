/*
 * Fits the stock screens to this game: when events may run, how received items are named and
 * credited, and what the support screen is told. For notices, money is tested first throughout,
 * and other items are judged by their type in the shop. The support screen gathers its facts from
 * the friend data, the save slots and the last stored error.
 */
#include "game/forms/parts/engines/form_engines.h"

#include <algorithm>
#include <vector>

#include "game/forms/play/game_form.h"
#include "game/online/friend_data.h"
#include "game/online/my_billing.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/save/save_info.h"
#include "game/save/save_manager.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/app/application.h"
#include "library/io/log.h"
#include "library/io/string_util.h"

namespace game {

using framework::VfBilling;

bool GameFormEngine::IsEventExecutable() const {
    const auto* const play = dynamic_cast<const GameForm*>(Form());
    // A form of another kind on top fails the cast, so no event runs over it.
    return play && play->IsActive() && play->state_ == GameForm::STATE_MAIN;
}

// --- Notices ------------------------------------------------------------------------------------------------

namespace {

// A gift is named like a product of the shop, and need not be one.
std::string TypeOf(const std::string& item) {
    // The shop's own entry wins; an item that it does not list gets its type from its name.
    const std::shared_ptr<framework::BillingItem> product = VfBilling::GetInstance().GetItem(item);
    return product ? product->goods_.type : framework::Provision::Of(item).type;
}

}  // namespace

void NoticeFormEngine::DrawIcon(library::Graphics& g, int32_t x, int32_t y, const std::string& item) {
    if (!IsMoney(item)) return;
    // The scope halves the scale for this icon and restores it on return.
    const ScaleScope half(g, 0.5f);
    R::Com::Money().DrawAnchor(g, x, y, 0, library::Graphics::ANCHOR_CENTER | library::Graphics::ANCHOR_MIDDLE);
}

void NoticeFormEngine::PlaySe() { AppData::GetInstance().PlaySe(R::Sound::SE_01); }

bool NoticeFormEngine::IsKnown(const std::string& item) const {
    return IsMoney(item) || VfBilling::IsPaymentProduct(TypeOf(item)) || TypeOf(item) == MyBilling::AD_REMOVAL;
}

std::string NoticeFormEngine::GetItemName(const std::string& item, int32_t num) const {
    if (IsMoney(item)) return Macro::YEN(num);
    // Order matters here. A name with a comma is left to the framework before its type is looked
    // up, and whatever passes all tests is worded as medals, so a new kind of item needs its own
    // test above the last line.
    if (item.find(',') != std::string::npos) return VfNoticeFormEngine::GetItemName(item, num);
    if (TypeOf(item) == MyBilling::AD_REMOVAL) return Macro::LT("広告解除");
    return Macro::LT("メダル <0>枚", num);
}

void NoticeFormEngine::OnReceived(const std::string& item, int32_t num) {
    if (!IsMoney(item)) return VfNoticeFormEngine::OnReceived(item, num);
    // Money goes straight into the town's funds, so the framework must not handle it as well.
    AppData::GetInstance().AddMoney(num, AppData::REPORT_ETC);
}

// --- The coin shop ------------------------------------------------------------------------------------------

BillingFormEngine::BillingFormEngine(Modes mode, bool ownerDraw, bool customSoft) {
    Mode = mode;
    SetOwnerDraw(ownerDraw);
    SetCustomSoft(customSoft);
}

// --- The support --------------------------------------------------------------------------------------------

std::string SpFormEngine::GetName() {
    if (const FriendData& friends = FriendData::GetInstance(); friends.CheckRegistFriend())
        return friends.GetFriendName();
    std::vector<std::string> names;
    for (const int32_t slot : {SaveManager::SLOT_SAVE1, SaveManager::SLOT_SAVE2}) {
        // The try block is inside the loop so that one unreadable slot does not hide the name in
        // the other.
        try {
            const std::optional<SaveInfo> info = SaveInfo::Load(slot);
            // Two saves of the same name are listed once: "A" and "B" give "A,B", "A" and "A" give
            // "A".
            if (info && std::ranges::find(names, info->name_) == names.end()) names.push_back(info->name_);
        } catch (const std::exception& error) {
            library::Log::Info("SpFormEngine.GetName", error);  // a damaged save is what the player has come for
        }
    }
    std::erase(names, "");
    return library::StringUtil::Join(",", names);
}

std::string SpFormEngine::GetInfomation() {
    // Without current system data the stored error is left alone, and a later call can still fetch
    // it.
    if (!S::System::Current()) return "";
    std::string error = S::System::strError;
    // Cleared only after the copy is taken, or the text would be lost.
    S::System::strError = "";
    return error;
}

void SpFormEngine::OnReceived() { library::IApplication::GetCurrentApp().Gameover(); }

}  // namespace game
