/*
 * Stands between the host and the one game that runs, which a factory makes and this object owns
 * alone. OnCreate fills application_, and the other callbacks pass on to it. OnUpdate first asks
 * ApplicationManager for another game and, when there is one, swaps it in and starts it before the
 * frame's update. A factory that throws leaves application_ null, so several callbacks test it
 * first. OnQuit lets the application finish and then releases what the library shares, in a fixed
 * order.
 */
#include "library/app/application_program.h"

#include <utility>

#include "library/app/application.h"
#include "library/app/application_manager.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/splash_screen.h"
#include "library/graphics/graphics.h"
#include "library/graphics/graphics_font.h"
#include "library/graphics/offscreen.h"
#include "library/io/system/jthread.h"
#include "library/media/dedazive.h"
#include "library/media/sound_player.h"
#include "library/types/scope_exit.h"

namespace library {

ApplicationProgram::ApplicationProgram(Factory create) : create_(std::move(create)) {}

ApplicationProgram::~ApplicationProgram() = default;

void ApplicationProgram::OnCreate() {
    try {
        application_ = create_();
    } catch (const std::exception&) {
        // Set before the exception goes on, so the host learns that it must end. Create() stands
        // outside the try and does not set this flag when it throws.
        engine::GetHost().quit_requested = true;
        throw;
    }
    application_->Create();
}

void ApplicationProgram::OnStart() {
    if (application_) application_->Start();
}

void ApplicationProgram::OnUpdate() {
    // Another game takes the place of this one between two frames, when nothing of it runs.
    if (const Factory next = ApplicationManager::TakeNextApplication()) {
        // The old game is destroyed before the shared resources go and before the factory runs, so
        // two games never exist side by side.
        application_.reset();
        ApplicationManager::ReleaseAllResource();
        create_ = next;
        OnCreate();
        OnStart();
    }
    application_->Update();
}

// When the next game could not be made, the rest of the last frame runs without one.

void ApplicationProgram::OnLateUpdate() {
    if (application_) application_->LateUpdate();
}

void ApplicationProgram::OnInput() {
    if (application_) application_->TakeInput();
}

void ApplicationProgram::OnDraw() {
    if (application_) application_->Draw();
}

void ApplicationProgram::OnFocus(bool focused) { application_->ChangeFocus(focused); }

void ApplicationProgram::OnPause(bool paused) { application_->ChangePause(paused); }

int ApplicationProgram::GetTargetFrameRate() const {
    constexpr int USUAL = 20;
    // The splash screen has its own rate and comes before the form manager's; a manager that is
    // absent or names no positive rate leaves 20.
    if (application_ && application_->splash_) return SplashScreen::FRAME_RATE;
    const FormManagerBase* const manager = FormManagerBase::FindInstance();
    const int rate = manager ? manager->GetTargetFps() : 0;
    return rate > 0 ? rate : USUAL;
}

bool ApplicationProgram::KeepsPicture() const {
    const FormManagerBase* const manager = FormManagerBase::FindInstance();
    return manager && manager->IsDrawSkip();
}

bool ApplicationProgram::MayClose() { return !application_ || application_->MayEnd(); }

// Workers end first: they may use anything.
void ApplicationProgram::OnQuit() {
    // Quit() runs first, with everything still alive; the block follows when the scope is left,
    // even if Quit() throws.
    const ScopeExit end([this] {
        JThread::EndAll();
        application_.reset();
        Offscreen::DisposeAll();
        GraphicsFont::DisposeAll();
        Graphics::DisposeFontTextures();
        Dedazive::resource.reset();
        SoundPlayer::Dispose();
        Canvas::Release();
    });
    if (application_) application_->Quit();
}

}  // namespace library
