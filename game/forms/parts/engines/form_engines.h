// What the game adds to the framework's stock screens.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/core/screens/vf_game_form_engine.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/core/screens/vf_sp_form_engine.h"

namespace game {

class GameFormEngine : public framework::VfGameFormEngine {
public:
    bool IsEventExecutable() const override;  // while the player only watches the town
};

// Of all that can come from the server, the game knows money and what its shop may sell.
class NoticeFormEngine : public framework::VfNoticeFormEngine {
public:
    using VfNoticeFormEngine::VfNoticeFormEngine;

    static bool IsMoney(std::string_view item) { return item.starts_with("gold"); }

protected:
    void DrawIcon(library::Graphics& g, int32_t x, int32_t y, const std::string& item) override;
    void PlaySe() override;
    bool IsKnown(const std::string& item) const override;
    std::string GetItemName(const std::string& item, int32_t num) const override;
    void OnReceived(const std::string& item, int32_t num) override;
};

// The coin shop. What it sells is none of the game's items, and has no icon.
class BillingFormEngine : public framework::VfBillingFormEngine {
public:
    explicit BillingFormEngine(Modes mode = Modes::List, bool ownerDraw = false, bool customSoft = false);
};

class SpFormEngine : public framework::VfSpFormEngine {
public:
    std::string GetName() override;        // the player's, or else those of the saved capitals
    std::string GetInfomation() override;  // why the last save failed; it is told once
    void OnReceived() override;
};

}  // namespace game
