// What the shop has for this game, and what a purchase does in it.
#pragma once

#include "framework/service/billing/vf_billing.h"

namespace game {

class MyBilling : public framework::VfBilling {
public:
    void Init() override;

protected:
    void OnProvisioning(const framework::ApplyTask& task) override;
    void OnCancel(const framework::ApplyTask& task) override;
    bool CheckPlayingGame() override;
};

}  // namespace game
