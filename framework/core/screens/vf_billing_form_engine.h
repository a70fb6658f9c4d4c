// The coin shop: what can be bought, and behind the help key what was bought, where the coins went, and an entry for
// codes of the support.
#pragma once

#include <any>
#include <cstdint>
#include <exception>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/forms/form_engine.h"
#include "framework/service/vf_coin.h"
#include "framework/ui/window.h"
#include "library/types/geometry/rect.h"

namespace framework {

struct BillingItem;

class VfBillingFormEngine : public FormEngine, public ThreadInterface {
public:
    enum class Modes : int32_t { List, Help };

    static constexpr ModeSetting THMODE_LIST{0, "THMODE_LIST", ModeSetting::DRAW | ModeSetting::INTERRUPTION};
    static constexpr ModeSetting THMODE_PURCHASE{1, "THMODE_PURCHASE", ModeSetting::DRAW};
    static constexpr ModeSetting THMODE_UPDATE{2, "THMODE_UPDATE", ModeSetting::DRAW};
    static constexpr ModeSetting THMODE_COMPENSATION{3, "THMODE_COMPENSATION", ModeSetting::DRAW};

    // An item as the list shows it.
    struct Product {
        int32_t Id = -1;  // −1: there is none
        std::string Price, ProductId, Name;
        bool Sold = false;
        int32_t Value = 0, Value2 = 0;  // coins paid for, and free ones with them
    };

    // Where the terms and the help pages lie, of the build; the second one for developers. Empty: they open nothing.
    static inline std::string PortalAddress, TestPortalAddress;

    VfBillingFormEngine() { SetThread(std::make_shared<ThreadController>(*this)); }

    Modes Mode = Modes::List;

    static Product GetProduct(int32_t billingId);
    static Product GetProduct(const BillingItem* item);
    void LaunchPurchaseFlow(int32_t billingId);
    static bool CheckServerState();  // else the player is told

    void PostInit() override;
    void PostUpdate() override;
    bool PreDraw(library::Graphics& g) override;
    void PostDraw(library::Graphics& g) override;
    library::TouchValue GetTouchValue(int32_t type, int32_t index) override;
    bool SetTouchValue(int32_t type, int32_t value) override;
    SoftLabels GetSoftLabels() override;

    std::any OnThreadExecute(const ModeSetting& mode, const ThreadArgs& args) override;
    void OnThreadSuccess(const ModeSetting& /*mode*/, const ThreadArgs& /*args*/, const std::any& /*result*/) override {
    }
    bool OnThreadFailure(const ModeSetting& mode, const ThreadArgs& args, const std::exception_ptr& error) override;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void SetItem(std::string item, int32_t num) {  // for a game's own shop
        item_ = std::move(item);
        num_ = num;
    }
    // What was bought, in mode Help.
    const std::vector<CoinSet>& BuyedCoinItems() const { return buyedCoinItems_; }
    int32_t BuyedCoinTotal() const { return buyedCoinTotal_; }  // that there were
    // What was bought, in mode Help.
    int32_t BuyedCoins() const { return buyedCoins_; }  // that are left

protected:
    // --- What the game brings ---------------------------------------------------------------------------------

    virtual void DrawIcon(library::Graphics& /*g*/, const library::Rect& /*rc*/, const BillingItem* /*item*/) {}
    virtual void DrawMedal(library::Graphics& /*g*/, const library::Rect& /*rc*/) {}
    virtual void JumpContract();   // the terms of use
    virtual void JumpUnreached();  // help for those who have not got what they bought

    std::string item_;
    int32_t num_ = 0;

private:
    void UpdateList();
    void UpdateHelp();
    void AskForCode();

    void DrawList(library::Graphics& g);
    void DrawHelp(library::Graphics& g);
    void DrawBuyedSet(library::Graphics& g, const WindowInfo& window, int32_t row, int32_t y);
    void DrawChange(library::Graphics& g, const WindowInfo& window, int32_t row, int32_t y);
    void DrawBuyedFooter(library::Graphics& g, const WindowInfo& window) const;
    static void DrawCoinFooter(library::Graphics& g, const WindowInfo& window);
    void DrawButtons(library::Graphics& g, const WindowInfo& window);

    int32_t select_ = 0;  // the item's id, or the row of the history
    int32_t page_ = 0;    // of the help: what was bought, and how the coins changed
    std::vector<CoinSet> buyedCoinItems_;
    int32_t buyedCoins_ = 0, buyedCoinTotal_ = 0;
};

}  // namespace framework
