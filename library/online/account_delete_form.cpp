#include "library/online/account_delete_form.h"

#include <algorithm>
#include <utility>

#include "engine/system/digest.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/save/save_scheduler.h"
#include "library/app/screens/dialog_form.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/io/system/jthread.h"
#include "library/media/dedazive.h"
#include "library/native/plugin_base.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr const char* DELETE_TITLE = "アカウント削除";
constexpr std::array DELETE_MESSAGES = {
    "<co=ff0000>アカウントの削除</co>を行います。<br><br>ゲーム内の全データが削除され、<br>有償アイテムの権利も全て失います。<br>※削除後は<co=ff0000>復旧不可</co>となります<br><br>アカウントを削除しますか？",
    "四隅の<co=0000ff>ロックを解除</co>してから、<br>中央の<co=ff0000>削除ボタン</co>を押してください。",
    "最終確認です。<br><br>本当に<co=ff0000>アカウントを削除</co>してもよろしいですか？", "通信中",
    "アカウントの削除が完了しました。<br>ゲームを終了します。"};

constexpr int32_t DELETE_WINDOW_W = 212, DELETE_WINDOW_H = 200, DELETE_BUTTON_W = 99, DELETE_BUTTON_GAP = 6;

void DrawDeleteButton(Graphics& g, const std::string& label, int32_t x, int32_t y, bool is_lit, uint32_t color) {
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    Dedazive::Window().DrawHorizontalLayer(g, left, top, DELETE_BUTTON_W, is_lit ? 2 : 1, 0);
    TextLayout::Draw(g, label, Rect(x, y, DELETE_BUTTON_W, 16), color, 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// A save that is under way, or any later one, would bring the account back.
void WipeSaves() {
    if (auto* const saves = dynamic_cast<SaveScheduler*>(SaveRecorderBase::GetInstance())) saves->CancelAutoSave();
    RecordStore::OpenRecordStore(0)->RemoveAllRecord();
    Storage::SuppressWrites(true);
}

}  // namespace

AccountDeleteForm::AccountDeleteForm(std::string operation_mode, std::string other, int32_t touchDlgCmd,
                                     int32_t touchSwitch)
    : LibraryFormBase(FORMID_ACCOUNT_DELETE),
      operationMode_(std::move(operation_mode)),
      other_(std::move(other)),
      touchDlgCmd_(touchDlgCmd),
      touchSwitch_(touchSwitch) {}

bool AccountDeleteForm::Init() {
    LibraryFormBase::Init();
    ChangePage(PAGE_WARNING);
    return true;
}

std::string AccountDeleteForm::MakePassword() {
    constexpr std::size_t FIRST_DIGIT = 8, DIGITS = 16;
    const VelmoBase& client = VelmoBase::GetInstance();
    const std::string ids = client.GetFriendId() + client.GetUserId();
    return (Config::DEBUG ? engine::Sha1(ids) : engine::Sha256(ids)).substr(FIRST_DIGIT, DIGITS);
}

// --- Pages --------------------------------------------------------------------------------------------------

void AccountDeleteForm::ChangePage(int32_t page) {
    if (page < PAGE_WARNING) return void(Pop());
    page_ = static_cast<Page>(page);
    select_ = SELECT_NO;
    lock_.fill(true);
    SetSoftLabel("", page_ < PAGE_DELETING ? "戻る" : "");
    if (page_ == PAGE_DELETING) StartDeleting();
}

bool AccountDeleteForm::Update() {
    LibraryFormBase::Update();
    const bool decides = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    if (page_ == PAGE_DELETING) {
        FollowDeleting();
    } else if (page_ == PAGE_DONE) {
        if (decides) FormManagerBase::GetInstance().RemoveAllForms();
    } else if (decides && select_ == SELECT_YES) {
        ChangePage(page_ + 1);
    } else if (decides || IsPushSoftLabel("戻る", 0)) {
        ChangePage(page_ - 1);
    }
    return true;
}

void AccountDeleteForm::StartDeleting() {
    outcome_ = std::make_shared<std::atomic<Outcome>>(Outcome::Running);
    JThread([outcome = outcome_, mode = operationMode_, other = other_, then = deleteFunc_] {
        try {
            VelmoBase::GetInstance().ConnectUser(mode, other);
            OnMainThread([] { WipeSaves(); });
            if (then) then();
            *outcome = Outcome::Deleted;
        } catch (const std::exception& error) {
            Log::Info("Deleting the account", error);
            *outcome = Outcome::Failed;
        }
    }).Start();
}

void AccountDeleteForm::FollowDeleting() {
    if (const std::shared_ptr<DialogForm> question = std::exchange(dialogForm_, nullptr)) {
        question->result_ == Dialog::BUTTON_YES ? StartDeleting() : void(Pop());
    } else if (*outcome_ == Outcome::Deleted) {
        ChangePage(PAGE_DONE);
    } else if (*outcome_ == Outcome::Failed) {
        dialogForm_ = std::make_shared<DialogForm>(Dialog::DIALOG_YESNO, LT("メッセージ"),
                                                   LT("エラーが発生しました<br>リトライしますか？"));
        Push(dialogForm_);
    }
}

bool AccountDeleteForm::AreLocksOpen() const { return std::ranges::count(lock_, true) == 0; }

// --- Touches ------------------------------------------------------------------------------------------------

int32_t AccountDeleteForm::GetTouchValue(int32_t type, int32_t index) {
    return type == VALUE_BOOL ? At(lock_, index) : LibraryFormBase::GetTouchValue(type, index);
}

void AccountDeleteForm::SetTouchValue(int32_t type, int32_t value) {
    if (type != VALUE_BOOL) return LibraryFormBase::SetTouchValue(type, value);
    At(lock_, value) = !At(lock_, value);
    select_ = SELECT_NO;  // the button may have been touched while it was free
}

bool AccountDeleteForm::OnTouchEvent(const TouchEvent& event) {
    if (!event.component) return false;
    if (event.component->id == touchDlgCmd_) OnTouchDlgCmd(event.type, event.component->value, event);
    if (event.component->id == touchSwitch_ && event.type == TouchEvent::TYPE_UP)
        Set(event.component->value, *event.component);
    return false;
}

// --- Drawing ------------------------------------------------------------------------------------------------

void AccountDeleteForm::Draw(Graphics& g) {
    g.PushOrigin(0, 0, false);
    const ScopeExit pop([&g] { g.PopOrigin(); });
    Darken(g, 255);
    const Size view = GetViewSize();
    const int32_t x = (view.Width - DELETE_WINDOW_W) / 2, y = (view.Height - DELETE_WINDOW_H) / 2;
    DrawWindow(g, x, y, DELETE_WINDOW_W, DELETE_WINDOW_H, LT(DELETE_TITLE));

    std::string message = LT(At(DELETE_MESSAGES, static_cast<int>(page_)));
    if (page_ == PAGE_WARNING) {
        message += "<br>Password:<co=0000ff>" + MakePassword() + "</co>";
        if (std::ranges::count(ServiceSettings::Get().request_id_products, Config::PID) > 0) {
            message += "<br>RequestID:<co=0000ff>" + VelmoBase::GetInstance().GetUserId() + "</co>";
        }
    }
    TextLayout::Draw(g, message, Rect(x + 4, y + 28, DELETE_WINDOW_W - 8, DELETE_WINDOW_H - 62), COLOR_TEXT, 4,
                     Graphics::ANCHOR_TOP);
    if (page_ == PAGE_DELETING) return Dedazive::DrawConnectingAnim(g, false);
    page_ == PAGE_LOCKS ? DrawLocks(g, x, y) : DrawButtons(g, x, y);
}

void AccountDeleteForm::DrawLocks(Graphics& g, int32_t x, int32_t y) const {
    constexpr int32_t REACH = 32;
    for (int32_t i = 0; i < std::ssize(lock_); ++i) {
        const int32_t lock_x = x + 16 + i % 2 * 181, lock_y = y + 100 + i / 2 * 80;
        g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
        (At(lock_, i) ? Dedazive::Linked() : Dedazive::Unlinked())
            .Draw(g, static_cast<float>(lock_x), static_cast<float>(lock_y), 0, -1);
        g.PopMatrix();
        AddTouch(g, touchSwitch_, lock_x - REACH, lock_y - REACH, 2 * REACH, 2 * REACH, Tv(VALUE_BOOL, i));
    }
    const int32_t left = x + (DELETE_WINDOW_W - DELETE_BUTTON_W) / 2, top = y + 128;
    DrawDeleteButton(g, LT(DELETE_TITLE), left, top, AreLocksOpen(), AreLocksOpen() ? COLOR_SELECTED : COLOR_TEXT);
    if (AreLocksOpen()) AddTouch(g, touchDlgCmd_, left, top - 12, DELETE_BUTTON_W, 40, Tv(VALUE_SELECT, SELECT_YES));
}

void AccountDeleteForm::DrawButtons(Graphics& g, int32_t x, int32_t y) const {
    const int32_t middle = x + (DELETE_WINDOW_W - DELETE_BUTTON_W) / 2, top = y + DELETE_WINDOW_H - 22;
    if (page_ == PAGE_DONE) {
        DrawDeleteButton(g, LT("了解"), middle, top, true, COLOR_SELECTED);
        return AddTouch(touchDlgCmd_);
    }
    for (const Button button : {SELECT_YES, SELECT_NO}) {
        const int32_t left = middle + (DELETE_BUTTON_W + DELETE_BUTTON_GAP) * (button == SELECT_YES ? -1 : 1) / 2;
        const bool is_selected = select_ == button;
        DrawDeleteButton(g, LT(button == SELECT_YES ? "はい" : "いいえ"), left, top, is_selected,
                         is_selected ? COLOR_SELECTED : COLOR_TEXT);
        AddTouch(g, touchDlgCmd_, left, top - 12, DELETE_BUTTON_W, 40, Tv(VALUE_SELECT, button));
    }
}

}  // namespace library
