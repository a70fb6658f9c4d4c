#include "game/forms/parts/engines/form_engines.h"

#include <algorithm>
#include <vector>

#include "game/forms/play/game_form.h"
#include "game/online/friend_data.h"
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

bool GameFormEngine::IsEventExecutable() const {
    const auto* const play = dynamic_cast<const GameForm*>(Form());
    return play && play->IsActive() && play->state_ == GameForm::STATE_MAIN;
}

// --- Notices ------------------------------------------------------------------------------------------------

void NoticeFormEngine::DrawIcon(library::Graphics& g, int32_t x, int32_t y, const std::string& item) {
    if (!IsMoney(item)) return;
    const ScaleScope half(g, 0.5f);
    R::Com::Money().DrawAnchor(g, x, y, 0, library::Graphics::ANCHOR_CENTER | library::Graphics::ANCHOR_MIDDLE);
}

void NoticeFormEngine::PlaySe() { AppData::GetInstance().PlaySe(R::Sound::SE_01); }

std::string NoticeFormEngine::GetItemName(const std::string& item, int32_t num) const {
    return IsMoney(item) ? Macro::YEN(num) : VfNoticeFormEngine::GetItemName(item, num);
}

void NoticeFormEngine::OnReceived(const std::string& item, int32_t num) {
    if (!IsMoney(item)) return VfNoticeFormEngine::OnReceived(item, num);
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
        try {
            const std::optional<SaveInfo> info = SaveInfo::Load(slot);
            if (info && std::ranges::find(names, info->name_) == names.end()) names.push_back(info->name_);
        } catch (const std::exception& error) {
            library::Log::Info("SpFormEngine.GetName", error);  // a damaged save is what the player has come for
        }
    }
    std::erase(names, "");
    return library::StringUtil::Join(",", names);
}

std::string SpFormEngine::GetInfomation() {
    if (!S::System::Current()) return "";
    std::string error = S::System::strError;
    S::System::strError = "";
    return error;
}

void SpFormEngine::OnReceived() { library::IApplication::GetCurrentApp().Gameover(); }

}  // namespace game
