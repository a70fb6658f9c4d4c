/*
 * Carries one stored state from none through waiting to showing, so that progress survives a
 * restart. Start sets the wait, Update counts frames towards it and pushes the form, and
 * ChangeState writes state and frame out at once. Frames counted between two changes stay in
 * memory, so an interrupted wait resumes from the last stored count.
 */
#include "library/app/screens/review_manager.h"

#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/review_form.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/io/storage/player_prefs.h"

namespace library {

namespace {
constexpr std::string_view PREF_STATE = "@REVIEW_MANAGER_STATE", PREF_FRAME = "@REVIEW_MANAGER_WAIT";
}

void ReviewManager::Initialize() {
    state_ = PlayerPrefs::GetInt(PREF_STATE);
    frame_ = PlayerPrefs::GetInt(PREF_FRAME);
    initialized_ = true;
}

void ReviewManager::InitializeOnce() {
    if (!initialized_) Initialize();
}

void ReviewManager::ChangeState(int32_t state, int32_t frame) {
    state_ = state;
    frame_ = frame;
    Save();
}

void ReviewManager::Save() {
    PlayerPrefs::SetInt(PREF_STATE, state_);
    PlayerPrefs::SetInt(PREF_FRAME, frame_);
    PlayerPrefs::Save();
}

void ReviewManager::Start(int32_t wait) {
    InitializeOnce();
    if (state_ == STATE_START && !wait_) wait_ = wait;  // the last run ended meanwhile: it waits once more
    if (state_ != STATE_NONE) return;
    wait_ = wait;
    ChangeState(STATE_START, 0);
    if (wait != -1) return;
    Show();
    ChangeState(STATE_FINISH, 0);
}

bool ReviewManager::Update() {
    InitializeOnce();
    // With a wait of 3 the third call moves to STATE_SHOW and goes straight on to show the form.
    // Until Start has been called in this run, wait_ is empty and nothing is counted.
    if (state_ == STATE_START && wait_ && ++frame_ >= *wait_) ChangeState(STATE_SHOW, 0);
    // A stored STATE_SHOW comes back without form_, so a new run shows the form again.
    if (state_ != STATE_SHOW || form_) return false;
    Show();
    return true;
}

void ReviewManager::Show() {
    const SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager();
    const SurfaceBase* const view = surfaces ? surfaces->GetFirstSurface() : nullptr;
    if (!view) return;
    form_ = std::make_shared<ReviewForm>(view->GetGameWidth(), view->GetGameHeight());
    if (wait_ != -1) form_->FadeIn();
    FormManagerBase::GetInstance().Push(form_);
}

void ReviewManager::Reset() {
    form_ = nullptr;
    ChangeState(STATE_NONE, 0);
}

bool ReviewManager::IsFinish() {
    InitializeOnce();
    return state_ == STATE_FINISH;
}

}  // namespace library
