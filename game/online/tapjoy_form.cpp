/*
 * Keeps a count of waiting tickets in the preferences and pays them out as coins through a form
 * with a short animation. Opening the form first settles a payout that was already booked, and a
 * key press after the animation makes a new one. Coins and tickets are stored apart, so a batch id
 * ties them together: the coins are booked and saved before the tickets are struck off.
 */
#include "game/online/tapjoy_form.h"

#include <algorithm>
#include <limits>

#include "framework/core/forms/form_manager.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_coin.h"
#include "framework/ui/window.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/shared/pen.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/online/service_forms.h"
#include "game/online/velmo_service.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/storage.h"
#include "library/media/resource_manager.h"
#include "library/types/graph.h"

namespace game {

using library::Graphics;
using library::PlayerPrefs;

namespace {
constexpr std::string_view BATCH_KEY = "_Tapjoy_batch";
}

int32_t Tapjoy::GetBalance() { return PlayerPrefs::GetInt(PREFS_KEY); }

void Tapjoy::AddBalance(int32_t add) {
    // The sum is made in 64 bits and then clamped: 5 tickets less 8 leave 0, and a sum beyond the
    // 32-bit limit stops there instead of wrapping.
    const int64_t balance = std::clamp<int64_t>(int64_t{GetBalance()} + add, 0, std::numeric_limits<int32_t>::max());
    PlayerPrefs::SetInt(PREFS_KEY, static_cast<int32_t>(balance));
    PlayerPrefs::Save();
}

void Tapjoy::HandOut() {
    framework::VfCoin::GetInstance().HandOut(framework::Ledger::GetBatchId(BATCH_KEY), GetBalance(),
                                             framework::VfCoin::LogType::Tapjoy);
    // Must come before the tickets are struck off. If the program stops in between, the ledger
    // still knows the batch and the next opening of the form takes the tickets away; in the
    // opposite order they could be lost unpaid.
    VelmoService::GetInstance().SaveAll();
    ForgetHandedOut();
}

void Tapjoy::ForgetHandedOut() {
    const std::string id = PlayerPrefs::GetString(BATCH_KEY);
    const framework::Promise* const promise = VelmoService::GetInstance().Billing().GetLedger().Find(id);
    // A batch that the ledger does not know was not booked, so its tickets stay.
    if (!promise) return;
    PlayerPrefs::DeleteKey(BATCH_KEY);
    // Takes off the amount of the promise, not the whole balance, so tickets added since then
    // remain. The save inside AddBalance also writes the removal of the key.
    SubBalance(framework::Provision::Of(promise->goods).Value(0));
}

bool TapjoyForm::AcquireBalance() {
    framework::FormManager& forms = framework::FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        // Looks through the whole stack, not just its top, since two open forms would both show
        // the same tickets.
        if (dynamic_cast<const TapjoyForm*>(forms.GetForm(i))) return false;
    }
    if (Tapjoy::GetBalance() < 1 || !VelmoService::GetInstance().IsGamePlaying()) return false;
    forms.Push(std::make_shared<TapjoyForm>());
    return true;
}

void TapjoyForm::ShowOfferwall() { ShowMessage(LT("通信に失敗しました")); }

TapjoyForm::TapjoyForm() : MyFormBase(FORMID_TAPJOY, framework::FormStyles::Dialog) {}

bool TapjoyForm::Init() {
    MyFormBase::Init();
    resBilling = library::ResourceManager::Create(std::nullopt, std::nullopt);
    resBilling->Load(library::Storage::Read(library::Storage::MEDIA_RESOURCE, false, "billing.dat").value());
    // Has to run before the balance is read, or tickets already paid would be shown and handed out
    // again. If none are left, the form closes itself.
    Tapjoy::ForgetHandedOut();
    balance = Tapjoy::GetBalance();
    return balance > 0 || Pop();
}

bool TapjoyForm::Update() {
    constexpr int32_t SPARKLE_FRAME = 4;
    if (frame == 0 || frame == SPARKLE_FRAME) apdat_->PlaySe(R::Sound::SE_01);
    // Counts 1, 2, 3 and so on, and starts again at 1 before the integer can overflow; it does not
    // come back to 0.
    frame = frame % (std::numeric_limits<int32_t>::max() - 1) + 1;
    if (!GetCanvas().CheckKeyPulse(library::Canvas::KEY_SELECT)) return true;
    // An early press skips to the end of the animation. Another press, from frame 50 on, hands out
    // the tickets.
    if (frame < MAKET_ITEM_GET_END_FRAME2) {
        frame = MAKET_ITEM_GET_END_FRAME2;
        return true;
    }
    Tapjoy::HandOut();
    return Pop();
}

void TapjoyForm::Draw(Graphics& g) {
    const framework::WindowInfo window = framework::Window::Draw(
        g, LT("報告"), {.width = 214, .height = 118, .side = 6, .header = 4, .footer = 7, .offset = {0, 13}});
    DrawStage(g, window.Box.Left, window.Box.Top);
    DrawWords(g, window.Box.Left, window.Box.Top);
    if (frame >= MAKET_ITEM_GET_END_FRAME2)
        R::Com::Push().DrawAnchor(g, window.Right - 8, window.Bottom - 6, anchor::BOTTOM_RIGHT);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void TapjoyForm::DrawStage(Graphics& g, int32_t left, int32_t top) const {
    const auto draw = [&](Sets set, int32_t x, int32_t y, int32_t shown = 0) {
        DrawSprite(g, Resource::GetSeb(resBilling, set), static_cast<float>(left + x), static_cast<float>(top + y),
                   shown);
    };
    draw(RESBILLING_FOUNDATION, 4, 6);
    draw(RESBILLING_JUMP_ASSIST01, 46, 70, frame < 20 ? 0 : frame);
    draw(RESBILLING_TICKET, 24, 15);
    draw(RESBILLING_GET, 44, 18);
    // Frames 4 to 19 step through pictures 0 to 3, four frames each.
    if (frame >= 4 && frame < 20) draw(RESBILLING_EFFECT00, 32, 23, (frame - 4) / 4);
}

void TapjoyForm::DrawWords(Graphics& g, int32_t left, int32_t top) const {
    constexpr int32_t WIDTH = 100, SLIDE = 10;
    const int32_t x = left + 98;
    {
        const ClipScope line(g, x, top + 16, WIDTH, 16);
        // In the first 10 frames the count slides in from 80 pixels to the left, and the clip
        // hides what is still outside its line.
        const int32_t shift = frame < SLIDE ? library::Graph::Easing(-80, 0, SLIDE, frame, -80) : 0;
        Pen(g, Rgb(0, 128, 255)).Center(LT("ﾁｹｯﾄ <0>枚", balance), x + WIDTH / 2 + shift, top + 16, WIDTH);
    }
    if (frame < MAKET_ITEM_GET_END_FRAME) return;
    // The clip grows by a pixel a frame and uncovers the words from the top, 10 pixels at frame
    // 35. The game's height caps it while the form stays open.
    const ClipScope revealed(g, x, top + 41, WIDTH, std::min(frame - MAKET_ITEM_GET_END_FRAME, view_->GetGameHeight()));
    Pen(g, Rgb(55, 55, 55)).Paragraph("アイテムが無事に\n届きました", {x, top + 41, WIDTH, 30}, anchor::LEFT);
}

bool TapjoyForm::Finish() {
    Resource::Dispose(resBilling);
    return MyFormBase::Finish();
}

}  // namespace game
