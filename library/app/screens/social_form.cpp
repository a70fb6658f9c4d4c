/*
 * Shows a menu of seven game service actions and runs the chosen one. Update and Draw both branch
 * on state_: the menu takes keys and starts actions, and the loading state waits for a dialog or a
 * cancel. Loading ranks starts a worker that polls Leaderboard and passes what it finds to the
 * form on the UI thread, where ShowRanks opens the dialog; a later Update sees it and returns to
 * the menu. The chosen board and achievement are indexes into the data lists of Leaderboard and
 * Achievement, which may be empty.
 */
#include "library/app/screens/social_form.h"

#include <algorithm>
#include <array>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/screens/dialog_form.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "library/native/achievement.h"
#include "library/native/leaderboard.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jrandom.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// Indexed by the MENU_ constants, so the order here must follow them.
constexpr std::array<std::string_view, SocialForm::MENU_MAX> MENUS = {
    "Show Scores",       "Load Scores",        "Send Score",       "Show Achievements",
    "Load Achievements", "Unlock Achievement", "Reset Achievement"};
constexpr std::string_view SOFTLABEL_CANCEL = "ｷｬﾝｾﾙ";
constexpr int32_t MIDDLE_CENTRE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int32_t SOCIAL_ROW_HEIGHT = 28;

// For a list size used as a divisor: an empty list counts as 1, so that ChooseByKeys does not
// divide by zero and ends at index 0.
int32_t CountOrOne(std::size_t count) { return std::max(static_cast<int32_t>(count), 1); }

// A positive result means that Leaderboard holds the text to show. Anything else gets a fixed
// message, and a code without a case of its own is printed in brackets beneath a general one.
std::string DescribeResult(int32_t result) {
    if (result > 0) return Leaderboard::GetResultRankingLoad();
    switch (result) {
    case Leaderboard::RESULT_ERROR_CLOSE: return LibraryFormBase::LT("このランキングは現在開催していません。");
    case Leaderboard::RESULT_ERROR_NODATA: return LibraryFormBase::LT("このランキングにはまだ登録していません。");
    case Leaderboard::RESULT_ERROR_OS: return LibraryFormBase::LT("この機能をご利用になるには[iOS 14～]が必要です。");
    default: return LibraryFormBase::LT("順位を取得できませんでした。") + "\n\n(" + std::to_string(result) + ")";
    }
}

}  // namespace

bool SocialForm::Init() {
    LibraryFormBase::Init();
    SetState(STATE_MAINSELECT);
    return true;
}

bool SocialForm::Finish() {
    LibraryFormBase::Finish();
    SetSoftLabel({}, {});
    return true;
}

void SocialForm::SetState(int32_t state) {
    state_ = state;
    SetSoftLabel("", state == STATE_LEADERBOARD_RECV ? std::string(SOFTLABEL_CANCEL) : "戻る");
}

bool SocialForm::IsLogin() { return VelmoPlugin::IsAuthenticateNativeUser(); }

std::shared_ptr<DialogForm> SocialForm::MakeInductionDialog() {
    return std::make_shared<DialogForm>(
        Dialog::DIALOG_INFO, LT("メッセージ"),
        LT("この機能を利用するにはGame Centerへのログインが必要です。<br><br>設定アプリ > Game Center"));
}

// An action on a chosen board or achievement needs a list that is not empty. The other entries
// need no choice and stay enabled.
bool SocialForm::IsEnabledMenu(int32_t menuIndex) {
    switch (menuIndex) {
    case MENU_LOAD_SCORES:
    case MENU_SEND_SCORE: return !Leaderboard::GetData().empty();
    case MENU_UNLOCK_ACHIEVEMENT: return !Achievement::GetData().empty();
    default: return true;
    }
}

std::optional<std::string> SocialForm::GetMenuStringID(int32_t menuIndex) const {
    // Leaves before GetKey is asked for an index into an empty list.
    if (!IsEnabledMenu(menuIndex)) return std::nullopt;
    std::string key;
    if (menuIndex == MENU_LOAD_SCORES || menuIndex == MENU_SEND_SCORE) key = Leaderboard::GetKey(selectLDB_);
    if (menuIndex == MENU_UNLOCK_ACHIEVEMENT) key = Achievement::GetKey(selectACV_);
    return key.empty() ? std::nullopt : std::optional(key);
}

// --- Updates ------------------------------------------------------------------------------------------------

bool SocialForm::Update() {
    LibraryFormBase::Update();
    if (state_ == STATE_MAINSELECT) {
        UpdateMenu();
    } else if (state_ == STATE_LEADERBOARD_RECV) {
        // ShowRanks has set dialogForm_ if a result was shown. It is released below, so that the
        // next load does not end at once.
        const bool is_over = dialogForm_ || IsPushSoftLabel(SOFTLABEL_CANCEL, 0);
        dialogForm_ = nullptr;
        if (is_over) SetState(STATE_MAINSELECT);
    } else if (IsPushSoftLabel("戻る", 0)) {
        SetState(STATE_MAINSELECT);
    }
    return true;
}

void SocialForm::UpdateMenu() {
    ChooseByKeys();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // The login comes first: without it even a disabled entry leads to the hint on how to log
        // in.
        if (!IsLogin()) Push(MakeInductionDialog());
        else if (IsEnabledMenu(select_)) Run(select_);
    }
    if (IsPushSoftLabel("戻る", 0)) Pop();
}

void SocialForm::ChooseByKeys() {
    const int32_t before = select_;
    SelectByKeys(Canvas::KEY_UP, Canvas::KEY_DOWN, MENU_MAX);
    if (select_ != before) return;
    const int32_t step = canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)    ? -1
                         : canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT) ? 1
                                                                      : 0;
    // Entries 0 to 2 use the boards and 3 to 6 the achievements, so this depends on the order of
    // the MENU_ constants.
    const bool is_board = select_ < MENU_SHOW_ACHIEVEMENTS;
    const int32_t count = CountOrOne(is_board ? Leaderboard::GetData().size() : Achievement::GetData().size());
    int32_t& chosen = is_board ? selectLDB_ : selectACV_;
    // Adding count keeps the sum from going negative: with 5 boards, a step of -1 from 0 gives 0 -
    // 1 + 5 = 4, and +1 from 4 gives 10, which wraps to 0. A step of 0 still brings an index back
    // into range if the list has become shorter.
    chosen = Mod(chosen + step + count, count);
}

void SocialForm::Run(int32_t menuIndex) {
    switch (menuIndex) {
    case MENU_SHOW_SCORES: Leaderboard::Show(); break;
    case MENU_LOAD_SCORES: LoadRanks(); break;
    case MENU_SEND_SCORE: SendScore(); break;
    case MENU_SHOW_ACHIEVEMENTS: Achievement::Show(); break;
    case MENU_LOAD_ACHIEVEMENTS: Achievement::LoadAll(); break;
    case MENU_UNLOCK_ACHIEVEMENT: Achievement::Unlock(selectACV_, 100, true); break;
    case MENU_RESET_ACHIEVEMENT: Achievement::ResetAll(); break;
    default: break;
    }
}

void SocialForm::SendScore() const {
    const int32_t score = JRandom(static_cast<int32_t>(JSystem::CurrentTimeMillis())).NextInt(100);
    Leaderboard::Send(selectLDB_, score);
    Log::Info(Leaderboard::GetKey(selectLDB_) + "へ\n" + std::to_string(score) + "点 を送信しました。");
}

// Ends without a word when the player leaves meanwhile.
void SocialForm::LoadRanks() {
    Leaderboard::StartRankingLoad();
    // Must come before the worker starts, since that one gives up as soon as it finds another
    // state.
    SetState(STATE_LEADERBOARD_RECV);
    // The worker holds a weak pointer, so between its polls it does not keep a closed form alive.
    // It asks Leaderboard on its own thread but touches the form on the UI thread alone.
    JThread([weak = std::weak_ptr<FormBase>(shared_from_this())] {
        while (true) {
            const int32_t result = Leaderboard::IsEndRankingLoad();
            const bool is_over = IApplication::RunOnUiThread([&] {
                const auto form = std::dynamic_pointer_cast<SocialForm>(weak.lock());
                // True ends the worker: the form is gone or closed, or a cancel has left the
                // loading state.
                if (!form || !form->IsAlive() || form->state_ != STATE_LEADERBOARD_RECV) return true;
                if (result == Leaderboard::RESULT_CONNECTING) return false;
                form->ShowRanks(result);
                return true;
            });
            if (is_over) return;
            Log::Info("SocialForm.Run(" + std::to_string(result) + ")");
            JThread::Sleep(50);
        }
    }).Start();
}

void SocialForm::ShowRanks(int32_t result) {
    dialogForm_ = std::make_shared<DialogForm>(Dialog::DIALOG_INFO, LT("メッセージ"), DescribeResult(result));
    dialogForm_->SetDrawBG(false);
    Push(dialogForm_);
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SocialForm::Draw(Graphics& g) {
    g.PushOrigin(0, 0, false);
    const ScopeExit pop([&g] { g.PopOrigin(); });
    if (state_ == STATE_MAINSELECT) {
        DrawMenu(g);
    } else if (state_ == STATE_LEADERBOARD_RECV) {
        const library::Size view = GetViewSize();
        g.FillRect(0, 0, static_cast<float>(view.Width), static_cast<float>(view.Height),
                   Graphics::GetColorOfRGB(0, 0, 0, 64));
        Dedazive::DrawConnectingAnim(g, view.Width / 2, view.Height / 2 + 12, false);
    } else {
        DrawList(g);
    }
}

void SocialForm::DrawMenu(Graphics& g) const {
    constexpr int32_t WIDTH = 152, TITLE = 24;
    const int32_t height = SOCIAL_ROW_HEIGHT * MENU_MAX + TITLE;
    const int32_t x = GetViewSize().Width / 2 - WIDTH / 2, y = GetViewSize().Height / 2 - height / 2;
    DrawWindow(g, x, y, WIDTH, height, "");
    const std::string login = "(" + LT(IsLogin() ? "ログイン済み" : "未ログイン") + ")";
    TextLayout::Draw(g, LT("Game Center") + login, Rect(x + 3, y + 4, WIDTH - 6, 13), COLOR_TITLE, 0, MIDDLE_CENTRE);
    for (int32_t i = 0; i < MENU_MAX; ++i) DrawMenuItem(g, i, x, y + TITLE + SOCIAL_ROW_HEIGHT * i);
}

void SocialForm::DrawMenuItem(Graphics& g, int32_t index, int32_t x, int32_t y) const {
    const bool is_selected = index == select_;
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    // Greys the bar but not the text. Push and pop ask the same question and must get the same
    // answer, or the blend modes get out of step.
    if (!IsEnabledMenu(index)) g.PushBlendMode(Graphics::BLEND_COLOR, 128, 128, 128, 255);
    Dedazive::Window().DrawHorizontalLayer(g, left + 16, top + 6, 118, is_selected ? 2 : 1, 0);
    if (!IsEnabledMenu(index)) g.PopBlendMode();

    const std::optional<std::string> key = GetMenuStringID(index);
    std::string text = LT(At(MENUS, index));
    if (key) {
        text += "\n(" + *key + ")";
        // Pushed just for an entry with a key; the return further down skips PopFont for the
        // others.
        g.PushFont(8);
    }
    TextLayout::Draw(g, text, {left + 20, top + 4, 110, 20}, is_selected ? COLOR_SELECTED : COLOR_TEXT, 0,
                     MIDDLE_CENTRE);
    AddTouch(ID_DLGCMD, x, y, 150, SOCIAL_ROW_HEIGHT, VALUE_SELECT + index);
    if (!key) return;
    g.PopFont();
    DrawArrow(g, index, x, y, Canvas::JOYSTICK_INDEX_Left, Canvas::KEYID_LEFT);
    DrawArrow(g, index, x + 150, y, Canvas::JOYSTICK_INDEX_Right, Canvas::KEYID_RIGHT);
}

// Selects the entry and chooses another board or achievement for it.
void SocialForm::DrawArrow(Graphics& g, int32_t index, int32_t x, int32_t y, int32_t button, int32_t key) {
    g.PushMatrix(Matrix::Scale(0.3f, 0.3f));
    Dedazive::DrawButtons(g, x, y + SOCIAL_ROW_HEIGHT / 2, button, 0, false);
    g.PopMatrix();
    // A square of 28 around the arrow's x: at x = 84 it reaches from 70 to 98, so half of it
    // overlaps the touch area of the entry itself.
    AddTouch(ID_ARROW, x - SOCIAL_ROW_HEIGHT / 2, y, SOCIAL_ROW_HEIGHT, SOCIAL_ROW_HEIGHT, VALUE_SELECT + index,
             TouchOption::Create()->ExtendValues(VALUE_KEY + key));
}

void SocialForm::DrawList(Graphics& g) const {
    constexpr int32_t WIDTH = 224, ROW = 32, TITLE_BAR = 30;
    constexpr float ROWS = 39;
    // At the full height of 320 the window is 304 high and the list 280. The list starts 22 below
    // the window's top, so 22 + 280 = 302 leaves 2 at the bottom.
    const int32_t height = std::min(GetViewSize().Height, 320);
    const int32_t x = GetViewSize().Width / 2 - WIDTH / 2, y = GetViewSize().Height / 2 - height / 2 + 8;
    DrawWindow(g, x, y, WIDTH, height - 16, LT(At(MENUS, Mod(state_, 3))));
    const auto left = static_cast<float>(x), top = static_cast<float>(y + TITLE_BAR - 8);
    const auto list_height = static_cast<float>(height - 40);
    g.FillRect(left, top, WIDTH, list_height, COLOR_TITLE);
    // 39 rows of 32 make 1248, far more than fits, so the clip cuts them off; in a list 280 high
    // the ninth row is the last one in sight.
    g.PushClip(left, top, WIDTH, list_height);
    for (float row = 0; row < ROWS; ++row) {
        g.DrawRect(left, top + row * ROW, WIDTH - 1, ROW - 1, Graphics::GetColorOfRGB(30, 30, 30));
    }
    g.PopClip();
}

void SocialForm::DrawButtonImage(Graphics& g, Image* img, int32_t buttonX, int32_t buttonY, int32_t buttonW,
                                 int32_t buttonH, bool focus) {
    constexpr float LARGER = 1.1f;
    const auto width = static_cast<float>(buttonW);
    float x = static_cast<float>(buttonX) - width / 2;
    float y = static_cast<float>(buttonY) - static_cast<float>(buttonH) / 2;
    if (focus) {
        // With a width of 100 the image grows to 110, so it starts 5 further left and, by the same
        // shift, 5 higher.
        const float shift = (LARGER * width - width) / 2;
        x -= shift, y -= shift;
        g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
        g.PushMatrix(Matrix::Scale(LARGER, LARGER));
    }
    g.DrawImage(img, x, y);
    if (!focus) return;
    g.PopMatrix();
    g.PopBlendMode();
}

}  // namespace library
