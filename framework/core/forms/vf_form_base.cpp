/*
 * Wraps the hooks of a screen in the steps that every form shares, with an engine that is asked
 * before the form. An update first tells the results of ended dialogs, then turns pages, then runs
 * the form's own Update once or, in fast-forward, many times, and at last refreshes the soft keys.
 * Results wait in a table of the form that opened the dialog, or of one below it when the opener
 * is finishing. The constructor attaches an engine, and the code here relies on there being one
 * from then on.
 */
#include "framework/core/forms/vf_form_base.h"

#include <algorithm>
#include <climits>

#include "framework/core/data/base_data.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/core/vf_app_data.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/screens/vf_game_form_engine.h"
#include "framework/core/screens/vf_title_form_engine.h"
#include "framework/script/script_engine.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/view/vf_touch_guide.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/app/forms/ui_component.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::IApplication;
using library::TouchEvent;

namespace {

constexpr int64_t PAGE_REPEAT = 501;  // milliseconds until a held page arrow turns a page in every frame
// Masking keeps the upper 16 bits: 0x00030005 becomes 0x00030000.
constexpr int32_t KIND = ~0xFFFF;     // of a touch value; the rest is an index

// Wraps before the sum can overflow: after INT_MAX - 1 comes 0, so INT_MAX itself is never stored.
void Count(int32_t& counter) { counter = (counter + 1) % INT_MAX; }

// Dialog, FullDialog and Popup share the default case and so start with the same class of engine.
std::shared_ptr<FormEngine> MakeEngine(FormStyles style) {
    switch (style) {
    case FormStyles::Boot: return Types::FormEngine::Boot.Create();
    case FormStyles::Title: return Types::FormEngine::Title.Create();
    case FormStyles::Game: return Types::FormEngine::Game.Create();
    case FormStyles::Action: return Types::FormEngine::Action.Create();
    default: return Types::FormEngine::Dialog.Create();
    }
}

void ForgetTouchEffects() { TouchEffectManager::GetInstance().RemoveSurface(VfGameView::GetInstance()); }

}  // namespace

VfFormBase::VfFormBase(int32_t id, FormStyles style) : FormBase(id) { SetFormStyle(style); }

// The engine is shared and may outlive the form, so its pointer back to the form has to be cleared
// here.
VfFormBase::~VfFormBase() { Detach(); }

std::string VfFormBase::ToString() const {
    return std::string(ClassName()) + " type=" + type_.ToString() + ",state=" + state_.ToString();
}

// Replaces the engine in use, so an engine given through SetEngine is lost when the style is set
// after it.
void VfFormBase::SetFormStyle(FormStyles style) {
    formStyle_ = style;
    Attach(MakeEngine(style));
}

// The engine may have gone on to another form.
void VfFormBase::Detach() {
    if (engine_ && engine_->form_ == this) engine_->form_ = nullptr;
}

void VfFormBase::Attach(std::shared_ptr<FormEngine> engine) {
    // The old engine must stop pointing here before it is swapped out. If the new one still
    // belongs to another form, the lines below take it over, and that form's later Detach leaves
    // it alone because form_ no longer matches.
    Detach();
    engine_ = std::move(engine);
    engine_->form_ = this;
}

ThreadController::States VfFormBase::ThreadState() const {
    return thread_ ? thread_->State() : ThreadController::States::None;
}

void VfFormBase::ChangeState(const Setting& state) {
    if (state == state_) return;
    // The hook finds the new state already in state_ and gets the old one as its argument. Setting
    // the same state again does not call it.
    const Setting before = std::exchange(state_, state);
    OnChangeState(before);
}

// --- Steps --------------------------------------------------------------------------------------------------

bool VfFormBase::DoInit() {
    // A form that is opened a second time must not report the result of its earlier run.
    result_ = -1;
    IApplication::RunOnUiThread([] { Canvas::GetInstance().DecideKeyState(); });
    ForgetTouchEffects();
    return Init();
}

bool VfFormBase::DoUpdate() {
    bool result = true;
    try {
        result = UpdateFrame();
    } catch (...) {
        // The soft keys are brought up to date even when the update fails, since the state may
        // have changed before the exception.
        UpdateSoftLabel();
        throw;
    }
    UpdateSoftLabel();
    const VfAppData* const data = VfAppData::GetInstance();
    if (data && data->TouchGuide()) data->TouchGuide()->UpdateVisibility();
    return result;
}

bool VfFormBase::UpdateFrame() {
    // Only in the first update: keys pressed before this form ran must not act on it.
    if (!std::exchange(updated_, true)) Canvas::GetInstance().ClearKeyBuffer();
    const int32_t frame = IApplication::TotalFrames();
    // A difference of 2 or more means that at least one frame passed without this form: last 100,
    // now 102, so 101 was missed. Forgetting the start times keeps an old press from counting as a
    // long hold.
    if (windowPage_ && lastUpdateFrame_ != 0 && frame - lastUpdateFrame_ >= 2) {
        windowPage_->beginLeft_ = windowPage_->beginRight_ = 0;  // what was held belongs to another form
    }
    lastUpdateFrame_ = frame;
    // Results come before everything else, because a method may open or close forms; then this
    // form's Update is left out for this frame.
    if (TellDialogResults()) return true;
    TurnPages();
    if (IsFastForward()) return FastForward();
    Count(update_);
    return Update();
}

// A held arrow turns a page at once, and after a while one in every frame.
void VfFormBase::TurnPages() {
    if (!windowPage_) return;
    WindowPage& page = *windowPage_;
    const int64_t now = library::JSystem::CurrentTimeMillis();
    const auto turns = [&](bool down, int64_t begin) { return down || (begin != 0 && now - begin >= PAGE_REPEAT); };
    // With a right press at 1000 ms, add_ is 1 in the next update, 0 while less than 501 ms have
    // passed, and 1 in each update from 1501 on. Right wins when both arrows turn.
    page.add_ = turns(page.rightDown_, page.beginRight_) ? 1 : turns(page.leftDown_, page.beginLeft_) ? -1 : 0;
    // Cleared here, not on release, so that a tap that begins and ends between two updates still
    // turns one page.
    page.leftDown_ = page.rightDown_ = false;
}

// The developer's key lets a second pass in each frame.
bool VfFormBase::IsFastForward() const {
    if (!Config::DEBUG) return false;
    Canvas& canvas = Canvas::GetInstance();
    // With the form editor in use, the key works only for the styles listed before Dialog, so the
    // order of FormStyles matters here.
    const bool is_skipped =
        canvas.CheckKeyState(Canvas::KEY_4) && (!Config::USE_FORMEDITOR || formStyle_ < FormStyles::Dialog);
    return is_skipped || canvas.IsGameSkip();
}

bool VfFormBase::FastForward() {
    Canvas& canvas = Canvas::GetInstance();
    // Gives the joystick back on every way out, also when Update throws.
    const library::ScopeExit end([&] { canvas.SetInvalidJoystick(false); });
    bool result = true;
    const int32_t updates = FormManager::GetInstance().FrameRate();
    // At a frame rate of 30 this makes up to 30 updates in one frame. It stops early once the form
    // is no longer usable or no longer on top, so a dialog that opens midway is not run past.
    for (int32_t i = 0; i < updates && CheckUsable(); ++i) {
        // The first pass still reads the joystick; the later ones must not take the same input
        // again.
        if (i > 0) canvas.SetInvalidJoystick(true);
        Count(update_);
        result = Update();
        if (!IsTop()) break;
    }
    return result;
}

void VfFormBase::DoDraw(library::Graphics& g) {
    Count(draw_);
    VfGameView& view = VfGameView::GetInstance();
    {
        const bool is_idle = ThreadState() == ThreadController::States::None;
        // While the form's own worker is not idle, and that includes an outcome not yet handed
        // over, touch registration on the view is stopped for the time of Draw. The block ends the
        // stop before the connecting sign is drawn.
        const library::SurfaceBase::TouchRegistStop stop(is_idle ? nullptr : &view);
        Draw(g);
    }
    if (thread_ && thread_->IsDrawing()) {
        library::Dedazive::DrawConnectingAnim(g, view.GetGameWidth() / 2, view.GetGameHeight() / 2, false);
    }
}

bool VfFormBase::DoFinish() {
    ForgetTouchEffects();
    // Goes backwards and checks the size again, since removing one component may remove others.
    // With 5 components, if removing index 4 takes two more along, 2 are left: 3 and 2 are skipped
    // and 1 is next.
    for (std::size_t i = Components().size(); i-- > 0;) {
        if (i >= Components().size()) continue;  // one has removed others
        // A copy of the pointer keeps the component alive until its removal is complete.
        const std::shared_ptr<library::UIComponent> component = Components()[i];
        RemoveComponent(*component);
    }
    // The script goes on before the form's own Finish, and ReleaseRead comes last, after both have
    // run.
    if (script_) ScriptEngine::Execute(script_);
    const bool result = Finish();
    IBaseData::ReleaseRead(*this);
    return result;
}

// --- Other forms --------------------------------------------------------------------------------------------

bool VfFormBase::Push(const std::shared_ptr<VfFormBase>& form, OnDialogResultDelegate method) {
    const auto self = std::static_pointer_cast<VfFormBase>(shared_from_this());
    // A form that is finishing gets no further update in which to hear the result, so a form below
    // takes the entry. The entry also holds this form, because the method may have captured it.
    // With no such form below, the method is dropped and the push still goes ahead.
    if (GetProcessMode() != library::FormManagerBase::MODE_FINISH) {
        AddDialogResult({form, std::move(method), nullptr});
    } else if (VfFormBase* const heir = FindFormBelow()) {
        heir->AddDialogResult({form, std::move(method), self});
    }
    return FormBase::Push(form);
}

// This form has ended: the next one below that goes on hears of the results in its place.
VfFormBase* VfFormBase::FindFormBelow() const {
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = forms.GetFormIndex(this) - 1; i >= 0; --i) {
        auto* const form = dynamic_cast<VfFormBase*>(forms.GetForm(i));
        if (form && form->GetProcessMode() != library::FormManagerBase::MODE_FINISH) return form;
    }
    return nullptr;
}

void VfFormBase::AddDialogResult(DialogResult result) {
    // One entry for each form: pushing the same one again replaces its method instead of calling
    // both.
    const auto known = std::ranges::find(onDialogResultTable_, result.form, &DialogResult::form);
    if (known == onDialogResultTable_.end()) {
        onDialogResultTable_.push_back(std::move(result));
    } else {
        *known = std::move(result);
    }
}

// True when the stack is another one afterwards, so that this form is not updated now.
bool VfFormBase::TellDialogResults() {
    if (onDialogResultTable_.empty()) return false;
    const bool was_top = IsTop();
    const auto is_open = [](const DialogResult& result) {
        return result.form->GetProcessMode() != library::FormManagerBase::MODE_FINISH;
    };
    // Open forms move to the front and ended ones to the back, each group in its old order: A
    // open, B ended, C open, D ended becomes A, C, B, D, and then B and D are taken out.
    const auto first = std::stable_partition(onDialogResultTable_.begin(), onDialogResultTable_.end(), is_open);
    // Moved to a list of its own, because a method may call Push, which changes the table during
    // the loop.
    const std::vector<DialogResult> ended(std::make_move_iterator(first),
                                          std::make_move_iterator(onDialogResultTable_.end()));
    onDialogResultTable_.erase(first, onDialogResultTable_.end());  // a method may open the same form again
    for (const DialogResult& result : ended) {
        if (result.method) result.method(*result.form);
        // Cleared after the method, which can therefore still see dialog_. If the method has set
        // another dialog there, that one stays.
        if (dialog_ == result.form) dialog_ = nullptr;
    }
    return IsTop() != was_top || GetProcessMode() == library::FormManagerBase::MODE_FINISH;
}

bool VfFormBase::Pop(int32_t result) {
    // Set before the form leaves the stack, so that the opener's method finds it in result_.
    result_ = result;
    return FormBase::Pop();
}

bool VfFormBase::ComesAgain() const {
    // The script must point back to this very form; one that has since moved on to another form
    // does not count.
    return script_ && script_->HasOpenNotice() && script_->form_.lock().get() == this;
}

bool VfFormBase::IsTop() const { return FormManager::GetInstance().GetTopForm() == this; }

bool VfFormBase::IsActive() const {
    // On x86 the focus is not asked for, so a window in the background can still be active.
    const bool has_focus = Config::Platform() == Config::Platforms::x86 || App().Focus();
    return IsTop() && has_focus && !FormManager::GetInstance().IsWait();
}

// --- Soft keys ----------------------------------------------------------------------------------------------

// The worker that holds the form up, the form's own first.
const ThreadController* VfFormBase::BusyThread() const {
    constexpr auto IDLE = ThreadController::States::None;
    // Succeed and Failed count as busy too, until Update has handed over the outcome and the state
    // is None again.
    if (ThreadState() != IDLE) return thread_.get();
    return engine_->ThreadState() != IDLE ? engine_->Thread() : nullptr;
}

void VfFormBase::UpdateSoftLabel() {
    SoftButton left = VfSoftLabel::NONE, right = VfSoftLabel::NONE, middle;
    // A busy worker sets aside the labels of the state and of the engine. Both sides stay blank,
    // except for the back label while interruptible work is still running.
    if (const ThreadController* const thread = BusyThread()) {
        const bool is_running = thread->State() == ThreadController::States::Running;
        if (is_running && thread->Mode().Interruption()) right = VfSoftLabel::MODORU;
    } else {
        if (const Setting* const setting = CurrentSetting()) {
            left = setting->SoftL;
            right = setting->SoftR;
        }
        if (!engine_->CustomSoft()) {
            const FormEngine::SoftLabels labels = engine_->GetSoftLabels();
            // The engine replaces only the sides for which it gives a label; the other keeps that
            // of the state or kind.
            left = labels.left.value_or(left);
            right = labels.right.value_or(right);
        }
    }
    OnUpdateSoftLabel(left, right, middle);
    const bool is_overlap = VfGamePad::GetInstance().IsOverlapStyle();
    // The middle label goes to the third place, or to the fourth when the pad lies over the view;
    // the place not used is emptied.
    SetSoftLabel(left, right, is_overlap ? VfSoftLabel::EMPTY : middle, is_overlap ? middle : VfSoftLabel::EMPTY);
}

void VfFormBase::SetSoftLabel(const SoftButton& left, const SoftButton& right, const SoftButton& soft3,
                              const SoftButton& soft4) {
    const bool is_console = Config::Platform() == Config::Platforms::NSwitch ||
                            Config::Platform() == Config::Platforms::PS4 || Config::IsXboxConsole();
    const auto text = [](const SoftButton& button) { return SoftLabel(button.Name()); };
    const auto side_text = [&](const SoftButton& button) {
        // Only the two side keys lose this label on consoles; the third and fourth are passed on
        // as they are.
        return text(is_console && button == VfSoftLabel::SYURYOU ? VfSoftLabel::NONE : button);  // it has its own way
    };
    FormBase::SetSoftLabel(side_text(left), side_text(right), text(soft3), text(soft4));
}

bool VfFormBase::ProcessBackKey() {
    // The engine has the first say. After it, a full pad uses up the key press by being put away,
    // and only otherwise does the base class get it.
    if (engine_->ProcessBackKey()) return true;
    VfGamePad& pad = VfGamePad::GetInstance();
    if (pad.Style() != VfGamePad::Styles::Full) return FormBase::ProcessBackKey();
    pad.SetPullFullPad(false);
    pad.SaveSetting();
    return true;
}

// --- Touches ------------------------------------------------------------------------------------------------

bool VfFormBase::DoTouchEvent(const TouchEvent& event) { return engine_->OnTouchEvent(event) && OnTouchEvent(event); }

namespace {

void LogTouchValue(int32_t kind) { library::Log::Info(VfGameView::GetTouchValueName(kind)); }

}  // namespace

int32_t VfFormBase::DoGetTouchValue(int32_t type, int32_t index) {
    const int32_t kind = type & KIND;
    if (kind == VfGameView::VALUE_DUMMY) return 0;
    // An engine that has a value answers for the form, whose own GetTouchValue is then not called.
    if (const library::TouchValue value = engine_->GetTouchValue(kind, index)) return value.Value;
    try {
        return GetTouchValue(kind, index);
    } catch (...) {
        // Logs which kind of value was asked for, then lets the same exception go on to the
        // caller.
        LogTouchValue(kind);
        throw;
    }
}

void VfFormBase::DoSetTouchValue(int32_t type, int32_t value) {
    const int32_t kind = type & KIND;
    // True from the engine means that it has taken the value, so the form does not see it.
    if (kind == VfGameView::VALUE_DUMMY || engine_->SetTouchValue(kind, value)) return;
    try {
        SetTouchValue(kind, value);
    } catch (...) {
        LogTouchValue(kind);
        throw;
    }
}

void VfFormBase::OnTouchPagePress(const TouchEvent& event) {
    const bool is_right = library::Deref(event.component).id == VfGameView::ID_PAGE_R;
    const int32_t key = is_right ? Canvas::KEY_RIGHT : Canvas::KEY_LEFT;
    // Without a page window an arrow always acts as a key; with one, only if keyEnable_ is set,
    // since the window turns its pages through add_.
    const bool presses_key = !windowPage_ || windowPage_->keyEnable_;
    const auto set_begin = [&](int64_t time) {
        if (windowPage_) (is_right ? windowPage_->beginRight_ : windowPage_->beginLeft_) = time;
    };
    switch (event.type) {
    case TouchEvent::TYPE_DOWN:
        PagePressTime_ = library::JSystem::CurrentTimeMillis();
        if (presses_key) Canvas::GetInstance().KeyDown(key, true);
        // Starts the hold that TurnPages measures; the flag set next makes the first page turn at
        // once.
        set_begin(PagePressTime_);
        if (windowPage_) (is_right ? windowPage_->rightDown_ : windowPage_->leftDown_) = true;
        break;
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_CANCEL:
        if (presses_key) Canvas::GetInstance().KeyUp(key);
        // Ends the repeat but leaves the down flag, so a press that no update has seen yet still
        // counts.
        set_begin(0);
        break;
    case TouchEvent::TYPE_CLICK:
        VfGameView::GetInstance().AddArrowEffect(*event.component, !is_right, !is_right);
        break;
    default: break;
    }
}

// --- Small questions ----------------------------------------------------------------------------------------

bool VfFormBase::CanRotatateScreen() const { return !Config::LANDSCAPE_GAME; }
// These helpers ask the shared objects anew at each call and keep nothing in the form.
KeyModes VfFormBase::GetKeyMode() { return VfGamePad::GetInstance().GetKeyMode(); }
bool VfFormBase::IsKeyMode() { return GetKeyMode() != KeyModes::None; }
library::Alignment VfFormBase::GetSensorHousing() { return VfGameView::GetInstance().GetSensorHousing(); }
bool VfFormBase::Jp() { return library::Language::Japanese(); }
bool VfFormBase::En() { return library::Language::English(); }
IApplication& VfFormBase::App() { return IApplication::GetCurrentApp(); }
Canvas& VfFormBase::GetCanvas() { return Canvas::GetInstance(); }

}  // namespace framework
