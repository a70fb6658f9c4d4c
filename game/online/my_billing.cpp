/*
 * Fills the shop's table with coin packs and applies what was bought: gifts go to the compensation
 * list, the removal of advertisements frees the screen's rotation, and payment products add coins.
 * Cancelling the removal fixes the orientation again. Both ways go through SetOrientation, which
 * hands the value to the top form and saves at once.
 */
#include "game/online/my_billing.h"

#include "framework/core/forms/form_manager.h"
#include "framework/service/vf_coin.h"
#include "framework/ui/view/vf_game_view.h"
#include "game/data/character.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/online/velmo_service.h"
#include "library/app/application.h"
#include "library/io/log.h"

namespace game {

using framework::ApplyTask;
using framework::FormManager;

namespace {

constexpr int32_t TURNS_FREELY = -1;

void SetOrientation(int32_t orientation) {
    // A top form of another type does not get the value, but the save below still runs.
    if (auto* const top = dynamic_cast<framework::VfFormBase*>(FormManager::GetInstance().GetTopForm())) {
        top->SetTouchValue(framework::VfGameView::VALUE_ORIENTATION, orientation);
    }
    try {
        // A failed save is just logged, so that the purchase or cancellation that led here runs to
        // its end.
        VelmoService::GetInstance().Save();
    } catch (const std::exception& error) { library::Log::Info("Saving the orientation", error); }
}

void TellOfWiderScreen() {
    FormManager& forms = FormManager::GetInstance();
    library::FormBase* const top = forms.GetTopForm();  // each goes below the one before it
    forms.Push(top, SubForm::MakeEvent(
                        EventKind::Happy,
                        VelmoText::LT("画面が広くなって<br>さらに<co=60,100,200>横回転</co>も<br>可能になりました!")));
    for (const char* const words :
         {"無事に広告表示が解除されたようですね！",
          "さらに、画面の回転に対応しました!!ﾒﾆｭｰ｢ｼｽﾃﾑ｣-｢設定変更｣から横回転のON/OFFが切り替えられます。",
          "画面も変わって新しい気分で<br>経営を進めていきましょう!"}) {
        forms.Push(top, SubForm::MakeTalk(Character::ID_ADVISOR, VelmoText::LT(words)));
    }
}

}  // namespace

void MyBilling::Init() {
    constexpr int32_t COINS = framework::BillingItem::FLAG_CONSUME | framework::BillingItem::FLAG_GAMEONLY;
    SetTable({{10, COINS, "medal_240_case0"},
              {11, COINS, "medal_700_case0"},
              {12, COINS, "medal_1800_case0"},
              {13, COINS, "medal_4000_case0"},
              {14, COINS, "medal_6500_case0"}});
}

void MyBilling::OnProvisioning(const ApplyTask& task) {
    // Tested before the product's type, so a gift does not also count as a purchase of that type.
    if (task.IsGiftScript()) {
        AddCompensationGift({task.gift_});
    } else if (task.goods_.type == AD_REMOVAL) {
        SetOrientation(TURNS_FREELY);
        // The rotation is freed either way; without a notice the player simply gets no talk about
        // it.
        if (task.notice_) TellOfWiderScreen();
    } else if (IsPaymentProduct(task.goods_.type)) {
        framework::VfCoin& coins = framework::VfCoin::GetInstance();
        // The first amount is booked with the purchased item. The second is an extra without an
        // item, and is left out when it is 0 or less.
        coins.AddCoin(task.GetProvisionValue(0), task.item_.get());
        if (const int32_t extra = task.GetProvisionValue(1); extra > 0) coins.AddCoin(extra, nullptr);
    }
}

// With advertisements the screen stands upright.
void MyBilling::OnCancel(const ApplyTask& task) {
    constexpr int32_t ORIENTATIONS = 4;
    if (task.goods_.type != AD_REMOVAL) return;
    const library::IApplication& app = library::IApplication::GetCurrentApp();
    // A screen wider than it is high is turned one step further to stand upright; the remainder
    // wraps orientation 3 plus 1 to 0.
    SetOrientation((app.GetOrientation() + (app.GetWidth() > app.GetHeight() ? 1 : 0)) % ORIENTATIONS);
}

bool MyBilling::CheckPlayingGame() {
    const FormManager& forms = FormManager::GetInstance();
    // While forms are changing the answer is no, even where the base class would say yes.
    if (forms.IsFormChanging()) return false;
    if (VfBilling::CheckPlayingGame()) return true;
    // The count comes first because form 0 exists only when there are forms. It must be a usable
    // GameForm in its main state.
    const auto* const play = forms.GetFormsNum() > 0 ? dynamic_cast<const GameForm*>(forms.GetForm(0)) : nullptr;
    return play && play->CheckUsable() && play->state_ == GameForm::STATE_MAIN;
}

}  // namespace game
