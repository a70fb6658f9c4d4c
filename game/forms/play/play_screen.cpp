// The play screen as the town and its people see it.
#include "game/state/play_screen.h"

#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"

namespace game::play_screen {

namespace {

// Null when there is no play screen, so each question here needs an answer for that case too.
GameForm* Find() { return AppData::GetInstance().frmGame_.get(); }

// False without a play screen. After a true answer Find() can be followed without another check,
// which GetArrivalFrame and GetPosting rely on.
bool IsIn(const GameForm::Setting& state) {
    const GameForm* const form = Find();
    return form && form->state_ == state;
}

}  // namespace

bool IsTop() { return AppData::GetInstance().IsTopForm(Find()); }

bool IsWatchingTown() { return IsIn(GameForm::STATE_MAIN); }
bool IsWatchingRaid() { return IsIn(GameForm::STATE_BATTLE); }
bool IsGuidingGuest() { return IsIn(GameForm::STATE_GUIDE); }
bool IsChoosingLand() { return IsIn(GameForm::STATE_DEVELOP); }

bool IsChangingTown() {
    const GameForm* const form = Find();
    return form && form->IsBuildState();
}

Human* GetFocus() {
    const GameForm* const form = Find();
    return form ? form->pointing_.focus_.get() : nullptr;
}

void SetFocus(Human* human) {
    if (GameForm* const form = Find()) form->pointing_.focus_ = human;
}

Human* GetCaughtHuman() {
    const GameForm* const form = Find();
    return form ? form->glide_.cursorHuman_.get() : nullptr;
}

std::optional<int32_t> GetArrivalFrame(const Human& human) {
    // Answers only for the very person who has arrived; others get nothing even while that state
    // lasts.
    if (!IsIn(GameForm::STATE_ARRIVED) || Find()->glide_.arrivedHuman_ != &human) return {};
    return Find()->glide_.catchFrame_;
}

std::optional<Posting> GetPosting() {
    // While shikigami are being picked up there is nothing to post, so the answer is empty.
    if (!IsIn(GameForm::STATE_SUMMON) || Find()->summoning_.selectSummonId_ == Summoning::PICK_UP) return {};
    return Posting{Find()->GetCursorLocation(), Find()->summoning_.selectSummonId_};
}

bool IsRaidFought() {
    const GameForm* const form = Find();
    return form && form->raid_.mode_ == GameForm::BattleModes::Battle;
}

bool IsRaidPaused() {
    const GameForm* const form = Find();
    return form && form->raid_.battlePause_;
}

std::optional<int32_t> GetAlarmFrame() {
    const GameForm* const form = Find();
    if (!form || form->raid_.mode_ != GameForm::BattleModes::Start) return {};
    // ChangeMode sets frame_ to 0, so this counts from the start of the alarm.
    return form->frame_;
}

void NoteBrokenHouse(Building& house) {
    GameForm* const form = Find();
    if (!form) return;
    form->raid_.brokenHouse_ = &house;
    // Starts the count in RaidFlow::MournBrokenHouse, for which 0 means that none is running.
    // Another house falling meanwhile takes the place of the first and begins the count again.
    form->raid_.brokenHouseFrame_ = 1;
}

}  // namespace game::play_screen
