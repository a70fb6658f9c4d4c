/*
 * Drives the forms through their steps and wraps those of a VfFormBase in the hooks of its engine.
 * DoMethod runs Init and Finish between the hooks itself, and leaves Update and Draw to UpdateForm
 * and DrawForm, where a thread or a hook can end the step early. Around the updates, the manager
 * remembers the top form and serves components of covered forms. App events are passed to the
 * common controls, with the last saves following on exit, and the end of a wait starts the script
 * kept for it.
 */
#include "framework/core/forms/form_manager.h"

#include <utility>

#include "framework/core/boot/vf_main.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/script/script_engine.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/app/forms/common_control.h"
#include "library/app/forms/ui_component.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/profiler.h"
#include "library/media/dedazive.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::CommonControl;
using library::Point;

namespace {

constexpr int32_t FRAME_RATE = 20;
constexpr int32_t DIALOG_SIZE = 240;  // of the area in the middle of the view in which dialogs draw

std::unique_ptr<FormManager> the_manager;

// The name is put together only while the profiler runs, as this is asked in every frame.
std::string SampleName(const VfFormBase& form, const char* step) {
    return library::Profiler::Enabled() ? form.ClassName() + std::string(step) : "";
}

// A hook may replace the engine that it belongs to.
std::shared_ptr<FormEngine> EngineOf(const VfFormBase& form) { return form.Engine().shared_from_this(); }

// After a crash the game may be half of one: what is on the disk is better.
void MakeLastSaves() {
    const VfMain* const program = VfMain::GetInstance();
    VfSaveManager* const saves = VfSaveManager::GetInstance();
    // Without a program object there is no sign of a crash, so the saves are made.
    if (saves && !(program && program->HasCrashed())) saves->MakeLastSaves();
}

// Only dialogs are moved. In a view of 400 by 320 the middle gives (80, 40); a position of the
// form's own replaces that, and the offset is added in both cases.
Point OriginOf(const VfFormBase& form, const VfGameView& view) {
    if (form.FormStyle() != FormStyles::Dialog) return {0, 0};
    const Point middle((view.GetGameWidth() - DIALOG_SIZE) / 2, (view.GetGameHeight() - DIALOG_SIZE) / 2);
    return (form.Position() ? form.Position() : middle) + form.Offset();
}

}  // namespace

FormManager& FormManager::GetInstance() {
    // Made on first use, and again if somebody asks after Release.
    if (!the_manager) the_manager.reset(new FormManager);
    return *the_manager;
}

void FormManager::Release() { the_manager.reset(); }

FormManager::FormManager() : frameRate_(FRAME_RATE) { SetTargetFps(FRAME_RATE); }

// --- The steps of a form ------------------------------------------------------------------------------------

bool FormManager::DoMethod(library::FormBase& base, CallMethodType method, library::Graphics* g) {
    auto* const form = dynamic_cast<VfFormBase*>(&base);
    // Forms of other classes have no engine and take the plain steps of the base class.
    if (!form) return FormManagerBase::DoMethod(base, method, g);
    switch (method) {
    case CallMethodType::Init:
        EngineOf(*form)->PreInit();
        form->DoInit();
        // The engine is asked for anew at each hook: if DoInit has set another one, that one gets
        // PostInit. The shared pointer keeps an engine alive while its hook runs, even if the form
        // lets go of it.
        EngineOf(*form)->PostInit();
        return true;
    case CallMethodType::Update: UpdateForm(*form); return true;
    case CallMethodType::Draw: DrawForm(*form, library::Deref(g)); return true;
    case CallMethodType::Resume: return form->DoResume();
    case CallMethodType::Suspend: form->Suspend(); return true;
    case CallMethodType::Finish:
        EngineOf(*form)->PreFinish();
        form->DoFinish();
        EngineOf(*form)->PostFinish();
        return true;
    }
    return true;
}

void FormManager::UpdateForm(VfFormBase& form) {
    // A dialog hidden until it is active may be drawn from its first update on.
    if (form.FormStyle() == FormStyles::Dialog) form.untilActiveHide_ = false;
    // A thread that returns false ends the update before the engine is touched, so its frame does
    // not advance. The local copy keeps the thread alive if it is replaced meanwhile.
    if (const auto thread = form.thread_; thread && !thread->Update()) return;
    const std::shared_ptr<FormEngine> engine = EngineOf(form);
    // Counts the completed updates before this one: the first sees 0, the next 1. An update that
    // was stopped early has not set the flag and is not counted.
    if (std::exchange(engine->updated_, false)) ++engine->frame_;
    if (const auto thread = engine->thread_; thread && !thread->Update()) return;
    if (!engine->PreUpdate()) return;
    // PreUpdate may have closed the form. Its own update is then left out, but PostUpdate still
    // follows.
    if (form.IsAlive()) {
        const library::SampleScope sample(SampleName(form, ".Update"));
        form.DoUpdate();
    }
    // DoUpdate may have replaced the engine, so the hook and the mark after it go to the present
    // one.
    EngineOf(form)->PostUpdate();
    form.Engine().updated_ = true;
}

void FormManager::DrawForm(VfFormBase& form, library::Graphics& g) {
    const bool is_dialog = form.FormStyle() == FormStyles::Dialog;
    if (is_dialog && !IsDialogVisible(form)) return;
    const VfGameView& view = VfGameView::GetInstance();
    const Point origin = OriginOf(form, view);
    // Unlike in UpdateForm, one engine is held for the whole drawing, so PreDraw and PostDraw go
    // to the same object.
    const std::shared_ptr<FormEngine> engine = EngineOf(form);
    {
        if (is_dialog) g.PushOrigin(static_cast<float>(origin.X), static_cast<float>(origin.Y));
        // Takes the origin back on every way out, also when PreDraw returns false or something
        // throws; otherwise the forms drawn next would be shifted.
        const library::ScopeExit end([&] {
            if (is_dialog) g.PopOrigin();
        });
        if (!engine->PreDraw(g)) return;
        if (form.IsAlive()) {
            const library::SampleScope sample(SampleName(form, ".Draw"));
            form.DoDraw(g);
        }
        engine->PostDraw(g);
    }
    // The dialog's origin has been taken back by now, so it is added by hand. A false PreDraw
    // leaves this out as well.
    if (engine->thread_ && engine->thread_->IsDrawing()) {
        library::Dedazive::DrawConnectingAnim(g, origin.X + view.GetGameWidth() / 2,
                                              origin.Y + view.GetGameHeight() / 2, false);
    }
}

// Only pop-ups may lie above it.
bool FormManager::IsDialogVisible(const VfFormBase& form) const {
    if (form.untilActiveHide_) return false;
    // Goes down from the top until it meets the form. Under a pop-up alone a dialog is visible;
    // under another dialog it is not, even if a pop-up lies above both.
    for (int32_t i = GetFormsNum() - 1; i >= 0; --i) {
        if (GetForm(i) == &form) return true;
        const auto* const above = dynamic_cast<const VfFormBase*>(GetForm(i));
        if (!above || above->FormStyle() != FormStyles::Popup) return false;
    }
    return true;
}

// --- A frame ------------------------------------------------------------------------------------------------

void FormManager::PreUpdate() {
    FormManagerBase::PreUpdate();
    const library::FormBase* const top = GetTopForm();
    if (library::Config::DEBUG) {
        const auto* const form = dynamic_cast<const VfFormBase*>(top);
        if (form && form->FormStyle() < FormStyles::Dialog &&
            Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK)) {
            onPushAsterisk_ = true;
            SetSlow(true);
        } else if (std::exchange(onPushAsterisk_, false)) {
            // Happens once, when the key is released or the top form no longer qualifies, and not
            // in every frame without the key.
            SetSlow(false);
        }
    }
    if (top) lastTopFormId_ = top->GetId();
}

// Some components go on while other forms cover theirs.
void FormManager::Updated() {
    for (int32_t i = 0; i < GetFormsNum(); ++i) {
        // Holds the form, and below each component, for as long as the update may remove them from
        // their lists.
        const std::shared_ptr<library::FormBase> form = GetForm(i)->shared_from_this();
        // Backwards, so that a component that removes itself does not make the loop skip another.
        for (std::size_t c = form->Components().size(); c-- > 0;) {
            if (c >= form->Components().size()) continue;  // one has removed others
            const std::shared_ptr<library::UIComponent> component = form->Components()[c];
            if (component->IsUpdatedBelow()) component->Update();
        }
    }
    // Wraps to 0 before it could overflow: INT32_MAX - 1 is the highest value.
    loopCounter_ = (loopCounter_ + 1) % INT32_MAX;
}

void FormManager::OnProcessEvent(const library::AppEvent& event) {
    switch (event.Type) {
    case library::AppEventType::Hidden: CommonControl::DoEvent(CommonControl::EVT_HIDDEN); break;
    case library::AppEventType::Sleep: CommonControl::DoEvent(CommonControl::EVT_SLEEP); break;
    case library::AppEventType::Browser:
        CommonControl::DoEvent(CommonControl::EVT_BROWSER, 0, {{"url", library::At(event.Args, 0)}});
        break;
    case library::AppEventType::Exit:
        CommonControl::DoEvent(CommonControl::EVT_EXIT);
        // After the event, so that what the controls do on exit comes before the saves.
        MakeLastSaves();
        break;
    case library::AppEventType::Resume: CommonControl::DoEvent(CommonControl::EVT_RESUME); break;
    }
}

// --- Waits --------------------------------------------------------------------------------------------------

void FormManager::SetWait(int32_t frame) {
    FormManagerBase::SetWait(frame);
    // Otherwise only an update clears this, and a dialog that waits before its first one would
    // stay hidden until then.
    if (auto* const form = dynamic_cast<VfFormBase*>(GetCurrentForm())) form->untilActiveHide_ = false;
}

void FormManager::OnWaitFinished() {
    // The member is emptied before the script runs, so a script that starts a new wait can leave
    // its own successor there.
    if (auto script = std::exchange(waitScript_, nullptr)) ScriptEngine::Execute(std::move(script));
}

}  // namespace framework
