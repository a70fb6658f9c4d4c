// Notifications to the player, and what they bring into the game.
#pragma once

#include <string>
#include <vector>

#include "framework/service/i_velmo_service_data.h"
#include "library/online/notify_manager.h"

namespace framework {

class VfNotify : public library::NotifyManager, public IVelmoServiceData {
public:
    // What a notification has brought becomes a gift, then the values go.
    std::string GetGiftId(int32_t index) const;
    static void AddPushGift(const std::string& data, const std::string& id);
    void RemoveAllValues();

    std::string_view TAG() const override { return "NOTIFY"; }
    void NewGame(bool /*take*/) override { notifyBonus_.clear(); }
    void LoadGame(std::span<const uint8_t> data) override;
    library::Bytes WriteGame() override;

protected:
    std::vector<std::string> notifyBonus_;  // those that this game has had
};

}  // namespace framework
