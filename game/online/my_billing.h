// What the shop has for this game, and what a purchase does in it.
#pragma once

#include <string_view>

#include "framework/service/billing/vf_billing.h"

namespace game {

class MyBilling : public framework::VfBilling {
public:
    static constexpr std::string_view AD_REMOVAL = "ad";  // a kind of product

    void Init() override;

protected:
    void OnProvisioning(const framework::ApplyTask& task) override;
    void OnCancel(const framework::ApplyTask& task) override;
    bool CheckPlayingGame() override;
};

}  // namespace game
