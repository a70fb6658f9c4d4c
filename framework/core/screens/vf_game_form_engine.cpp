#include "framework/core/screens/vf_game_form_engine.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "framework/core/save/vf_save_manager.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_notify.h"
#include "framework/service/vf_velmo_service.h"

namespace framework {

namespace {

// What follows the prefix, when that is one character of the set or more.
std::optional<std::string> MatchValue(const std::string& value, std::string_view prefix, std::string_view set) {
    if (!value.starts_with(prefix) || value.size() == prefix.size()) return std::nullopt;
    std::string rest = value.substr(prefix.size());
    if (rest.find_first_not_of(set) != std::string::npos) return std::nullopt;
    return rest;
}

// A notification's value as the text of a gift: "medal_3" is a product, "evt_12_3" a script. None: it has no gift.
std::optional<std::string> ToGift(const std::string& value) {
    if (MatchValue(value, "medal_", "0123456789")) return value;
    std::optional<std::string> numbers = MatchValue(value, "evt_", "0123456789_");
    if (!numbers) return std::nullopt;
    std::ranges::replace(*numbers, '_', ',');
    return "@" + *numbers;
}

}  // namespace

void VfGameFormEngine::PostDraw(library::Graphics& /*g*/) {
    VfSaveManager* const saves = VfSaveManager::GetInstance();
    if (std::exchange(hasUpdated_, false) && saves) saves->OnGameRuns();
}

void VfGameFormEngine::PostUpdate() {
    hasUpdated_ = true;
    if (!IsEventExecutable()) return;
    VfVelmoService& service = VfVelmoService::GetInstance();
    VfNotify& notify = service.Notify();
    for (int32_t i = notify.GetValuesNum() - 1; i >= 0; --i) {
        if (const auto gift = ToGift(notify.GetValue(i).value_or("")))
            VfNotify::AddPushGift(*gift, notify.GetGiftId(i));
    }
    if (notify.GetValuesNum() > 0) notify.RemoveAllValues();
    service.Billing().ResumePurchases();
    service.Billing().RunDueTasks();
    service.ShowGifts();
}

}  // namespace framework
