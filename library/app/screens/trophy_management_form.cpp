/*
 * Lists the ids that Trophy gives, with three actions behind them, and changes unlock states from
 * there. Init fills the list; trophies and actions then share one run of entry numbers, which the
 * keys, the touch areas and Choose use alike. Update moves the selection and carries out the
 * chosen entry, whose result goes to Log, and Draw shows that text at the bottom of the screen.
 * Drawing an entry also adds its touch area.
 */
#include "library/app/screens/trophy_management_form.h"

#include <algorithm>
#include <utility>

#include "library/app/canvas.h"
#include "library/app/platforms/steam_input_manager.h"
#include "library/graphics/graphics.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/string_util.h"
#include "library/native/trophy.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {
constexpr int32_t TROPHIES = 100;
constexpr int32_t STEP = 11;  // from line to line
}  // namespace

bool TrophyManagementForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", "戻る");
    trophyList_.clear();
    for (int32_t i = 0; i < TROPHIES; ++i) {
        // Numbers without an id are skipped, so a place in the list need not be the trophy's own
        // index: if 1 has none, trophy 2 stands at place 1. Switch and DrawTrophy therefore look
        // the index up by the id.
        if (auto id = Trophy::GetAchievementId(i)) trophyList_.push_back(std::move(*id));
    }
    return true;
}

bool TrophyManagementForm::Update() {
    constexpr int32_t LOG_FRAMES = 20;
    LibraryFormBase::Update();
    // With 30 trophies there are 33 entries, 0 to 32: ACTIONS, the last of its enum, is the number
    // of actions.
    SelectByKeys(Canvas::KEY_UP, Canvas::KEY_DOWN, GetTrophyCount() + ACTIONS);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) Choose(select_);
    else if (IsPushSoftLabel("戻る", 0)) Pop();
    // Counts after Choose, so the Update that logs a message is already the first of its 20.
    if (++logTime_ >= LOG_FRAMES) log_.clear();
    return true;
}

bool TrophyManagementForm::OnTouchEvent(const TouchEvent& event) {
    if (event.component && event.component->id == ID_DLGCMD) OnTouchDlgCmd(event.type, event.component->value, event);
    return false;
}

void TrophyManagementForm::Log(std::string text) {
    log_ = std::move(text);
    logTime_ = 0;
}

void TrophyManagementForm::Choose(int32_t entry) {
    const int32_t count = GetTrophyCount();
    if (entry < count) return Switch(At(trophyList_, entry));
    // With 30 trophies, entry 31 leaves 1, which is ALL_RESET.
    switch (entry - count) {
    case ALL_UNLOCK:
        for (int32_t i = 0; i < count; ++i) Trophy::Unlock(i, false);
        Log("全ての実績をアンロックしました");
        break;
    case ALL_RESET:
        Trophy::Clear();
        Log("全ての実績をリセットしました");
        break;
    case THANKS_RESET: ResetThanks(); break;
    default: break;
    }
}

void TrophyManagementForm::Switch(const std::string& id) {
    const int32_t index = Trophy::GetAchievementIndex(id);
    if (Trophy::IsUnlock(index)) {
        Trophy::Lock(index);
        Log("[" + id + "] をリセットしました");
    } else {
        Trophy::Unlock(index, true);
        Log("[" + id + "] をアンロックしました");
    }
}

// The shop's page for a review is offered again.
void TrophyManagementForm::ResetThanks() {
    PlayerPrefs::DeleteKey(SteamInputManager::PREF_STEAM_REVIEW);
    PlayerPrefs::Save();
    SteamInputManager::ReadReviewAgain();
    Log("フラグをリセットしました");
}

// --- Drawing ------------------------------------------------------------------------------------------------

void TrophyManagementForm::Draw(Graphics& g) {
    constexpr int32_t LEFT = 25, TOP = 10, COLUMN = 150, ROWS = 14;
    g.PushOrigin(0, 0, false);
    g.PushFont(8);
    // Undoes the pushes in reverse order, however Draw is left.
    const ScopeExit pop([&g] {
        g.PopFont();
        g.PopOrigin();
    });
    Darken(g, 192);
    int32_t width = 80;
    // Measured in the font just pushed. The widest id sets the place of the states, so that they
    // stand in line in a column.
    for (const std::string& id : trophyList_) width = std::max(width, g.StringWidth(id));

    int32_t x = LEFT, y = TOP, bottom = 0;
    for (int32_t i = 0; i < GetTrophyCount(); ++i) {
        DrawTrophy(g, i, x, y, width);
        y += STEP;
        // y goes back to TOP with each new column, so the lowest edge is kept apart. With 15
        // trophies the last row is at 164 and bottom becomes 175; the first line is then at 186
        // and "All Unlock" at 191.
        bottom = std::max(bottom, y);
        // Tested after the row is drawn: the first column takes 15 trophies, 0 to 14, and a full
        // later one 14.
        if (i > 0 && i % ROWS == 0) x += COLUMN, y = TOP;
    }
    const SizeF screen = GetScreenSize();
    const auto draw_line = [&](int32_t top) {
        g.FillRect(10, static_cast<float>(top), screen.Width - 20, 1, Graphics::WHITE);
    };
    draw_line(bottom + 11);
    DrawAction(g, ALL_UNLOCK, "All Unlock", x, bottom + 16);
    DrawAction(g, ALL_RESET, "All Reset", x, bottom + 27);
    draw_line(bottom + 38);
    DrawAction(g, THANKS_RESET, "Thanks Reset", x, bottom + 43);
    g.DrawString(log_, screen.Width / 2, screen.Height - 10, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM,
                 Graphics::YELLOW);
}

void TrophyManagementForm::DrawTrophy(Graphics& g, int32_t index, int32_t x, int32_t y, int32_t width) const {
    const std::string& id = At(trophyList_, index);
    const bool is_unlocked = Trophy::IsUnlock(Trophy::GetAchievementIndex(id));
    DrawText(g, index, "No." + StringUtil::Format(index, 2, ' ', true) + " " + id, x, y);
    g.DrawString(is_unlocked ? "[UNLOCK]" : "[------]", static_cast<float>(x + width + 20), static_cast<float>(y),
                 Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
    AddTouch(ID_DLGCMD, x, y - 2, GetScreenSize().Width, 16, VALUE_SELECT + index,
             TouchOption::Create(TouchOption::FLAG_MARKER));
}

void TrophyManagementForm::DrawAction(Graphics& g, int32_t action, std::string_view text, int32_t x, int32_t y) const {
    // The number that Choose takes apart again.
    const int32_t entry = GetTrophyCount() + action;
    DrawText(g, entry, text, x, y);
    AddTouch(ID_DLGCMD, x, y - 1, GetScreenSize().Width, 14, VALUE_SELECT + entry);
}

void TrophyManagementForm::DrawText(Graphics& g, int32_t entry, std::string_view text, int32_t x, int32_t y) const {
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    if (entry == select_) g.DrawString("○", left - 15, top, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
    g.DrawString(text, left, top, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

}  // namespace library
