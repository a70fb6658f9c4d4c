/*
 * Runs a small state machine in front of a black screen until the next form takes over. Update
 * lets Act run again for as long as the state changes, and SetState restarts the frame count that
 * the timed states compare with. Questions keep their dialog in dialogForm_, and a later Act picks
 * the result up with TakeAnswer. From Init the path is a wait and then the hand-over, while
 * StartCloudCheck enters a separate path in which a worker asks for newer saves.
 */
#include "library/app/screens/splash_form.h"

#include <utility>

#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/screens/dialog_form.h"
#include "library/app/forms/form_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "library/native/trophy.h"
#include "library/native/velmo_plugin.h"
#include "library/types/graph.h"

namespace library {

namespace {
constexpr std::string_view SPLASH_CANCEL = "ｷｬﾝｾﾙ";
constexpr int32_t FADE_MAX = 8;
constexpr float OUTLINE_WIDTH = 0.5f;
}  // namespace

void SplashForm::SetState(int32_t state) {
    state_ = state;
    frame_ = 0;
}

void SplashForm::SetTrophyData(int32_t trophyMax) {
    trophySkip_ = Config::DEBUG && trophyMax == -1;
    Trophy::SetData(trophyMax);
}

bool SplashForm::Init() {
    LibraryFormBase::Init();
    SetState(STATE_SPLASHWAIT);
    SetSoftLabel({}, {});
    saveAutoTextLayout_ = Graphics::IsAutoTextLayout();
    Graphics::SetAutoTextLayout(false);
    return true;
}

bool SplashForm::Finish() {
    LibraryFormBase::Finish();
    SetSoftLabel({}, {});
    // Empty if Init has not run, and then there is nothing to put back.
    if (saveAutoTextLayout_) Graphics::SetAutoTextLayout(*saveAutoTextLayout_);
    return true;
}

// --- States -------------------------------------------------------------------------------------------------

// A new state acts at once.
bool SplashForm::Update() {
    LibraryFormBase::Update();
    ++frame_;
    int32_t before;
    // Several states may pass in one update: with no answer pending, the ninth one in STATE_FADEIN
    // goes on through STATE_TROPHYINIT and STATE_CHECKBROKEN to STATE_READY and hands over. A
    // state that waits for a frame or an answer leaves state_ as it is and so ends the loop.
    do {
        before = state_;
        Act();
    } while (state_ != before);
    return true;
}

void SplashForm::Act() {
    switch (state_) {
    case STATE_SPLASHWAIT:
        // frame_ is raised before Act runs, so the 61st update after Init leaves this state.
        if (frame_ <= 60) break;
        Graphics::SetOutlineWidth(OUTLINE_WIDTH);
        SetState(STATE_READY);
        break;
    case STATE_FADEIN:
        if (frame_ > FADE_MAX) SetState(STATE_TROPHYINIT);
        break;
    case STATE_CHECKBROKEN: CheckBroken(); break;
    case STATE_TROPHYINIT:
        if (!trophySkip_) Trophy::Initialise();
        SetState(STATE_CHECKBROKEN);
        break;
    case STATE_RESTART: Restart(); break;
    case STATE_RESTORE: SetState(TakeAnswer() ? STATE_RESTART : STATE_READY); break;
    case STATE_AUTOSAVE:
        if (frame_ > 120) SetState(STATE_READY);
        break;
    case STATE_READY: HandOver(); break;
    case STATE_EXITGAME: ExitGame(); break;
    case STATE_ARCADESPLASH:
        if (!VelmoPlugin::IsEndArcadeSplash()) break;
        Graphics::SetOutlineWidth(OUTLINE_WIDTH);
        SetState(STATE_CLOUDLOAD);
        break;
    case STATE_CHECKSPACE:
    case STATE_CLOUDLOAD:
    case STATE_CLOUDWAIT: SetState(STATE_READY); break;
    case STATE_RESUMECHECK: CheckResume(); break;
    default: break;
    }
}

void SplashForm::CheckBroken() {
    const std::optional<int32_t> answer = TakeAnswer();
    // The answer is used up here, so STATE_RESTORE, entered on a yes, finds none in the same
    // update and goes on to STATE_READY.
    SetState(!answer ? STATE_READY : *answer == Dialog::BUTTON_YES ? STATE_RESTORE : STATE_RESTART);
}

// Takes two calls per question: the first asks, the one after the dialog takes the answer. A no
// leads to STATE_EXITGAME, whose notice leads back here, so the player goes round until the answer
// is yes.
void SplashForm::Restart() {
    if (const std::optional<int32_t> answer = TakeAnswer()) {
        SetState(*answer == Dialog::BUTTON_YES ? STATE_READY : STATE_EXITGAME);
    } else {
        Ask(Dialog::DIALOG_YESNO, "破損したセーブデータを削除して<br>ゲームを開始しますか？");
    }
}

void SplashForm::ExitGame() {
    if (TakeAnswer()) SetState(STATE_RESTART);
    else Ask(Dialog::DIALOG_INFO, "ゲームを終了してください。");
}

void SplashForm::HandOver() {
    if (nextForm_) FormManagerBase::GetInstance().ChangeCurrentForm(std::exchange(nextForm_, nullptr), false);
    Pop();
}

// --- Questions ----------------------------------------------------------------------------------------------

void SplashForm::Ask(int32_t type, std::string_view message) {
    Show(std::make_shared<DialogForm>(type, LT("メッセージ"), LT(message)));
}

void SplashForm::Show(std::shared_ptr<DialogForm> dialog) {
    dialogForm_ = std::move(dialog);
    Push(dialogForm_);
}

// None while nothing was asked. This form runs again once the dialog has closed.
std::optional<int32_t> SplashForm::TakeAnswer() {
    if (!dialogForm_) return std::nullopt;
    // dialogForm_ is emptied before the result is read, so an answer counts once. The old pointer
    // lives to the end of the expression and keeps the dialog alive for that read.
    return std::exchange(dialogForm_, nullptr)->result_;
}

// --- Saves of other devices ---------------------------------------------------------------------------------

void SplashForm::StartCloudCheck() {
    // Has to come after Init, which would set the state back to STATE_SPLASHWAIT.
    SetState(STATE_RESUMECHECK);
    SetSoftLabel("", std::string(SPLASH_CANCEL));
    // Cleared before the worker starts, or the outcome of an earlier check could be taken for this
    // one.
    tagChange_ = false;
    // The captured shared pointer keeps this form alive until the call returns, even after a
    // cancel.
    th_ = JThread([this, living = shared_from_this()] { tagChange_ = VelmoPlugin::iCloudCheckUpdateSync(); });
    th_.Start();
}

void SplashForm::CheckResume() {
    // The order of the tests matters. An answer comes first, because tagChange_ is still true then
    // and would open the dialog again. The worker comes before tagChange_, which says nothing
    // until it has ended.
    if (const std::optional<int32_t> answer = TakeAnswer()) {
        if (*answer == Dialog::BUTTON_YES) FormManagerBase::GetInstance().RemoveAllForms();
        else Pop();
    } else if (th_.IsAlive()) {
        if (!IsPushSoftLabel(SPLASH_CANCEL, 0)) return;
        th_ = {};  // nobody waits for its answer
        Pop();
    } else if (tagChange_) {
        const std::string labels = LT("データを受信してこの端末に上書きする") + "," + LT("このまま続けてプレイする");
        const auto dialog = std::make_shared<DialogForm>(
            Dialog::DIALOG_YESNO, LT("メッセージ"),
            LT("別の端末でiCloudのセーブデータが更新されました。<br>iCloudから受信すると現在のこの端末のデータに上書き"
               "されます。<br><br>このまま続けてプレイした後にセーブをすると、現在のデータがサーバーに上書きされます。"),
            labels, true);
        dialog->SetDrawBG(false);
        Show(dialog);
    } else {
        Pop();
    }
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SplashForm::Draw(Graphics& g) {
    constexpr int32_t HIDDEN_FRAMES = 3;
    const SizeF view = GetViewSize();
    g.FillRect(0, 0, view.Width, view.Height, Graphics::BLACK);
    const bool is_hidden = state_ == STATE_RESUMECHECK || (state_ == STATE_SPLASHWAIT && frame_ < HIDDEN_FRAMES);
    if (!is_hidden) DrawReady(g, view);
    if (state_ == STATE_AUTOSAVE) {
        g.PushFont(10);
        TextLayout::Draw(g,
                         "このゲームはオートセーブに対応しています。<br><br>このアイコンが表示されている間は<br>"
                         "電源を切らないでください。",
                         view.Width / 2, view.Height / 2 - 12, Graphics::WHITE,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
        g.PopFont();
    }
    if (state_ == STATE_RESUMECHECK) {
        Dedazive::DrawConnectingAnim(g, GetViewSize().Width / 2, GetViewSize().Height / 2 + 12, false);
    }
    if (state_ == STATE_FADEIN) {
        // The black cover goes from 255 at frame 0 to 0 at frame 8, and the next update leaves the
        // state.
        const int32_t alpha = Graph::Easing(255, 0, FADE_MAX, frame_, 0);
        g.FillRect(0, 0, view.Width, view.Height, Graphics::GetColorOfRGB(0, 0, 0, alpha));
    }
}

void SplashForm::DrawReady(Graphics& g, const SizeF& view) {
    // In a view of 320 by 240 the picture is placed at 296, 232 and the text ends at 272, 226.
    Dedazive::Doravure().Draw(g, view.Width - 24, view.Height - 8);
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold(LT("システム準備中"), view.Width - 48, view.Height - 14, Graphics::GetColorOfRGB(30, 30, 30),
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

}  // namespace library
