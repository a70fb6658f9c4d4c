/*
 * Runs the coin shop, which is one class in two modes: List sells the items, Help shows the
 * history and takes a support code. The update methods turn keys and soft labels into jobs for the
 * worker thread, OnThreadExecute does the job there, and the drawing methods ask the thread's
 * state to show that it is busy. Keys, touch and drawing share select_ and page_; select_ is an
 * item id in List but a row in Help. Mode must therefore be set before PostInit, which prepares
 * the window by it.
 */
#include "framework/core/screens/vf_billing_form_engine.h"

#include "framework/core/types.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/service/main_panel.h"
#include "framework/service/billing/store_base.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/io/config.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::Dialog;
using library::Language;
using WorkerStates = ThreadController::States;

// --- The shelves --------------------------------------------------------------------------------------------

VfBillingFormEngine::Product VfBillingFormEngine::GetProduct(int32_t billingId) {
    // The temporary pointer keeps the item alive until the call has returned, and the Product that
    // comes back is filled without holding on to it.
    return GetProduct(VfBilling::GetInstance().GetItem(billingId).get());
}

// Without an item the Product stays empty. UpdateList relies on this: an empty ProductId means
// that nothing can be bought.
VfBillingFormEngine::Product VfBillingFormEngine::GetProduct(const BillingItem* item) {
    if (!item) return {};
    Product product;
    product.Id = item->id_;
    product.ProductId = item->productId_;
    product.Name = item->name_;
    product.Sold = item->state_ != BillingItem::STATE_SALE;
    // Sold out goes before a price that is known; the dots stand in while an item on sale has no
    // price text yet.
    product.Price = product.Sold ? "売り切れ" : item->price_.empty() ? "…" : item->price_;
    product.Value = item->GetProvisionValue(0);
    product.Value2 = item->GetProvisionValue(1);
    return product;
}

// An item that is not on sale starts a refresh of the shop instead of a purchase. An unknown id
// throws at Deref, so callers check it first, as UpdateList does.
void VfBillingFormEngine::LaunchPurchaseFlow(int32_t billingId) {
    const std::shared_ptr<BillingItem> item = VfBilling::GetInstance().GetItem(billingId);
    const bool is_sold = library::Deref(item).state_ != BillingItem::STATE_SALE;
    // The argument is the shared_ptr itself: it holds the item for the worker, and OnThreadExecute
    // casts to exactly this type.
    Thread()->Start(is_sold ? THMODE_UPDATE : THMODE_PURCHASE, {item});
}

bool VfBillingFormEngine::CheckServerState() {
    if (VfBilling::GetInstance().IsInitialized()) return true;
    Dialog dialog(Dialog::DIALOG_INFO, "ｴﾗｰ");
    dialog.SetText("Playストアへ接続出来ません\nアカウントを確認してください");
    dialog.Show();
    return false;
}

// --- Work ---------------------------------------------------------------------------------------------------

std::any VfBillingFormEngine::OnThreadExecute(const ModeSetting& mode, const ThreadArgs& args) {
    // Each mode takes its arguments by exact type: a std::string for the code, a shared_ptr for
    // the purchase. A different type at the start of the job would make any_cast throw. Every
    // other mode falls through to the refresh at the end, which THMODE_LIST and THMODE_UPDATE
    // share.
    VfBilling& billing = VfBilling::GetInstance();
    if (mode == THMODE_COMPENSATION) {  // the code is used up now, so its gifts are saved before anything else
        VfBilling::AddCompensationGift(
            VfVelmoService::GetInstance().ConnectGift(std::any_cast<std::string>(library::At(args, 0))));
        return {};
    }
    if (mode == THMODE_PURCHASE) {
        const auto item = std::any_cast<std::shared_ptr<BillingItem>>(library::At(args, 0));
        // Without a connection the dialog has told the player already, and the job ends normally,
        // not as a failure.
        if (CheckServerState()) billing.LaunchPurchaseFlow(*item);
        return {};
    }
    billing.UpdateBillingItems(true);
    billing.UpdateApplyTask(true);
    return {};
}

bool VfBillingFormEngine::OnThreadFailure(const ModeSetting& mode, const ThreadArgs& /*args*/,
                                          const std::exception_ptr& /*error*/) {
    // The first fetch failed, so there is no list to stay for and the window closes. After a
    // failed purchase, refresh or code it stays open.
    if (mode == THMODE_LIST) Form()->Pop();
    return mode == THMODE_UPDATE;
}

// --- What the player does -----------------------------------------------------------------------------------

void VfBillingFormEngine::PostInit() {
    // Only List needs the worker here; Help builds its history at once from the coins on the
    // device.
    if (Mode == Modes::List) return Thread()->Start(THMODE_LIST);
    for (const CoinSet& set : VfCoin::GetInstance().GetCoinList()) {
        // Sets with the id −1 are kept out of both the sums and the history.
        if (set.ItemId == -1) continue;
        // The two sums differ: what is left, and what the items provide. A set with 30 left of an
        // item worth 100 and an empty one worth 50 give 30 and 150. Both are added to the fields,
        // so this must run once per window.
        buyedCoins_ += set.Num;
        buyedCoinTotal_ += GetProduct(set.ItemId).Value;
        buyedCoinItems_.push_back(set);
    }
}

void VfBillingFormEngine::PostUpdate() { Mode == Modes::List ? UpdateList() : UpdateHelp(); }

void VfBillingFormEngine::UpdateList() {
    if (!OwnerDraw() && Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) {
        // The id is checked again here, as select_ may name no item. The key ends the update
        // either way, so it never reaches the soft labels as well.
        if (!GetProduct(select_).ProductId.empty()) LaunchPurchaseFlow(select_);
        return;
    }
    if (CustomSoft()) return;
    if (VfSoftLabel::MODORU) {
        Form()->Pop();
    } else if (VfSoftLabel::HELP) {
        const std::shared_ptr<VfBillingFormEngine> help = Types::FormEngine::Billing.Create();
        // Set before the form is shown, as PostInit, the soft labels and the drawing all go by it.
        help->Mode = Modes::Help;
        help->ShowForm(FormStyles::Dialog);
    }
}

void VfBillingFormEngine::UpdateHelp() {
    Canvas& canvas = Canvas::GetInstance();
    if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT) || canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        // With two pages, left and right do the same: 0 becomes 1 and 1 becomes 0.
        page_ = 1 - page_;
        // The lists differ in length, so a row of one page may not exist on the other.
        select_ = 0;
    }
    if ((!OwnerDraw() && canvas.CheckKeyPulse(Canvas::KEY_SELECT)) || CustomSoft()) return;
    if (VfSoftLabel::MODORU) {
        Form()->Pop();
    } else if (VfSoftLabel::PASSWORD) {
        AskForCode();
    }
}

void VfBillingFormEngine::AskForCode() {
    constexpr int32_t MAX_LENGTH = 12;
    const auto panel = std::make_shared<MainPanel>(Language::LT("サポート専用\nｼｮｯﾌﾟｺｰﾄﾞを入力して下さい"), "",
                                                   MAX_LENGTH, MainPanel::InputMode::Number, Language::LT("ｼｮｯﾌﾟｺｰﾄﾞ"));
    // The panel answers later, when the window may be gone; the weak pointer then makes the answer
    // do nothing. No answer or an empty one starts no job either.
    panel->Show([self = weak_from_this()](const MainPanel::Result& code) {
        const std::shared_ptr<FormEngine> engine = self.lock();
        if (engine && code && !code->empty()) engine->Thread()->Start(THMODE_COMPENSATION, {*code});
    });
}

library::TouchValue VfBillingFormEngine::GetTouchValue(int32_t type, int32_t /*index*/) {
    if (OwnerDraw()) return {};
    if (type == VfGameView::VALUE_SELECT) return select_;
    if (type == VfGameView::VALUE_PAGE) return page_;
    return {};
}

// The counterpart of GetTouchValue, with the same types. A new page resets the row, as the keys do
// in UpdateHelp. Types other than these two, and any touch under OwnerDraw, are refused with
// false.
bool VfBillingFormEngine::SetTouchValue(int32_t type, int32_t value) {
    if (OwnerDraw()) return false;
    if (type == VfGameView::VALUE_SELECT) {
        select_ = value;
        return true;
    }
    if (type != VfGameView::VALUE_PAGE) return false;
    page_ = value;
    select_ = 0;
    return true;
}

// Must match what the update methods ask for: HELP is handled only in UpdateList, PASSWORD only in
// UpdateHelp.
FormEngine::SoftLabels VfBillingFormEngine::GetSoftLabels() {
    return {Mode == Modes::List ? VfSoftLabel::HELP : VfSoftLabel::PASSWORD, VfSoftLabel::MODORU};
}

namespace {

// "" without an address: then nothing opens.
std::string GetPortal() {
    return Config::DEBUG ? VfBillingFormEngine::TestPortalAddress : VfBillingFormEngine::PortalAddress;
}

std::string GetDevice() { return Config::APPLI_TYPE == Config::APPLITYPE_IPHONE ? "iphone" : "android"; }

// The path begins with the device's name and has no slash before it, so the portal address must
// end with one.
void OpenPage(const std::string& path) {
    const std::string portal = GetPortal();
    if (!portal.empty()) Canvas::OpenBrowser(portal + path);
}

}  // namespace

// Every language but Japanese gets the pages below /en.
void VfBillingFormEngine::JumpContract() {
    OpenPage(GetDevice() + (Language::Japanese() ? "" : "/en") + "/policy/app_" + std::to_string(Config::PID) +
             "_terms.html");
}

void VfBillingFormEngine::JumpUnreached() {
    OpenPage(GetDevice() + (Language::Japanese() ? "" : "/en") + "/faq/faq_" + std::to_string(Config::PID) +
             ".html#billing");
}

// --- What the player sees -----------------------------------------------------------------------------------

bool VfBillingFormEngine::PreDraw(library::Graphics& g) {
    // Only the first fetch hides the window. A refresh does the same work but leaves the list in
    // sight, because its mode differs.
    if (ThreadState() == WorkerStates::None || Thread()->Mode() != THMODE_LIST) return true;
    if (ThreadState() == WorkerStates::Running) library::Dedazive::DrawConnectingAnim(g, false);
    return false;
}

void VfBillingFormEngine::PostDraw(library::Graphics& g) {
    if (!OwnerDraw()) Mode == Modes::List ? DrawList(g) : DrawHelp(g);
    // Drawn after the window and so on top of it: during a purchase the list stays visible beneath
    // the animation.
    if (ThreadState() == WorkerStates::Running && Thread()->Mode() == THMODE_PURCHASE) {
        library::Dedazive::DrawConnectingAnim(g, false);
    }
}

}  // namespace framework
