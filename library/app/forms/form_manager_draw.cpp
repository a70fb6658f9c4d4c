// The picture of a frame: the surfaces, and in the game's own surface the forms from the bottom up.
#include <algorithm>
#include <utility>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/joystick.h"
#include "library/app/online_services.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/forms/ui_component.h"
#include "library/graphics/font.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/media/dedazive.h"
#include "library/types/scope_exit.h"

namespace library {

// Called once the updates are done. Paint reaches the forms through the surface manager, and
// afterwards the top form is made ready for its next update.
void FormManagerBase::OnDraw() {
    if (formStack_.empty()) return;
    Canvas& canvas = Canvas::GetInstance();
    if (asyncThread_) canvas.SetSoftLabels({"", "", std::nullopt, std::nullopt});
    PreDraw();
    if (Config::COUNT_ENABLE) {
        Config::drawImageCount_ = Config::drawStringCount_ = Config::drawShapeCount_ = 0;
        Config::drawImageArea_ = Config::drawSourceImageArea_ = 0;
    }
    // Runs from 0 to INT32_MAX - 1 and then starts again at 0, so the addition cannot overflow.
    Config::checkCount_ = (Config::checkCount_ + 1) % INT32_MAX;
    if (SurfaceManagerBase* const manager = canvas.GetSurfaceManager()) manager->ClearTouchComponent();
    // The skip holds for one frame. A method waiting in afterPaint_ then stays there until a frame
    // is painted.
    if (!std::exchange(drawskip_, false)) Paint();

    // UpdateForms begins an update only from this mode. It is set even when painting was skipped,
    // or a form left in MODE_DRAW would get no further update.
    if (FormBase* const top = GetTopForm(); top && top->IsAlive()) top->formProcMode_ = MODE_PREUPDATE;
    Drawn();
    ResourceManager::CloseJarCache();
    EndIfTerminating();
}

void FormManagerBase::Paint() {
    Canvas& canvas = Canvas::GetInstance();
    SurfaceManagerBase* const manager = canvas.GetSurfaceManager();
    if (manager) manager->DoAdjustSurfaceLayout();
    const FormBase* const top = GetTopForm();
    MeshManager::CountEmptyFrames = top && top->CheckMainWindow();
    {
        Graphics& g = canvas.BeginPaint();
        // Ends the painting even when something below throws. The inner block makes it end before
        // afterPaint_ runs, so a capture reads a finished frame.
        const ScopeExit end([&] { canvas.EndPaint(); });
        canvas.ResetJoystickButtonDraw();
        // A changed surface asks for one full drawing; Draw clears drawall_ again.
        if (std::exchange(surfaceChanged_, false)) drawall_ = true;
        if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
            Dedazive::SteamBg().DrawRect(g, 0, 0, static_cast<float>(g.GetWidth()), static_cast<float>(g.GetHeight()),
                                         0, Seb::WrapModes::Repeat, Seb::WrapModes::Repeat);
        }
        Joystick::UpdateOnceButtons();
        if (manager) {
            // Touch areas are registered while things are drawn. The print form is drawn before
            // EndTouchRegist, so it falls within the same span as the surfaces.
            manager->BeginTouchRegist(g);
            manager->Draw(g);
        }
        if (printForm_) DrawPrintForm(g);
        if (manager) {
            manager->EndTouchRegist(g);
            manager->DrawComponents(g);
        }
        OnlineServices::Get().DrawAdvertisement(g);
        canvas.DrawJoystickButtons(g);
        canvas.DrawTouchEffect(g);
        if (const SurfaceBase* const first = manager ? manager->GetFirstSurface() : nullptr;
            first && Profiler::Visible()) {
            Profiler::Draw(g, first->GetX(), first->GetY(), first->GetWidth(), first->GetHeight());
        }
    }
    Image::UnuseExpirationImages();
    // Taken out before the call, so it runs once and may itself set a method for the next frame.
    if (const auto method = std::exchange(afterPaint_, nullptr)) method();
}

// --- Forms --------------------------------------------------------------------------------------------------

void FormManagerBase::Draw(Graphics& g) {
    // Cleared on an error too, so a request for a full drawing lasts for one call.
    const ScopeExit clear([this] { drawall_ = false; });
    try {
        // While the thread that changes forms is at work, the forms are not drawn and DrawChange
        // fills the surface instead. An error in either branch is logged, and the rest of Paint
        // goes on.
        if (asyncThread_) {
            DrawChange(g);
        } else {
            DrawForms(g);
        }
    } catch (const std::exception& error) { Log::Swallowed("Drawing the forms", error); }
}

// From the highest form that hides what lies below it, up to the top, or to the form that waits if that can be seen.
FormManagerBase::DrawRange FormManagerBase::GetDrawRange() const {
    DrawRange range = {0, GetFormsNum() - 1};
    // Without the framework the range is the whole stack, and DrawForms decides for each form.
    if (!Config::FRAMEWORK) return range;
    const auto hides = [](const FormBase& form) {
        return form.IsFilledScreen() && form.IsAlive() && !form.IsShowLowerForm();
    };
    range.first = range.last;
    while (range.first > 0 && !hides(*GetForm(range.first))) --range.first;
    // With five forms of which number 2 hides those below, the range is 2 to 4. If form 3 waits,
    // it becomes 2 to 3; a waiting form 1 is covered and changes nothing.
    if (const int32_t waiting = GetFormIndex(GetWaitForm()); waiting >= range.first) range.last = waiting;
    return range;
}

// True if each form above index, up to last, lets lower ones show. For index equal to last there
// is nothing to check, so the last form of the range is always drawn.
bool FormManagerBase::IsShownThrough(int32_t index, int32_t last) const {
    for (int32_t i = index + 1; i <= last && i < GetFormsNum(); ++i) {
        if (!GetForm(i)->IsShowLowerForm()) return false;
    }
    return true;
}

void FormManagerBase::DrawForms(Graphics& g) {
    // Under the framework a full drawing is not honoured; what is seen follows from the range and
    // from the forms themselves.
    if (Config::FRAMEWORK) drawall_ = false;
    const DrawRange range = GetDrawRange();
    // Each form starts with this font, whatever the one before it has set.
    const Font font = g.GetFont();
    for (int32_t i = range.first; i <= range.last && i < GetFormsNum(); ++i) {
        // The copy keeps the form alive if its own drawing takes it off the stack. For the same
        // reason the loop asks for the number of forms each time.
        const FormPtr form = formStack_[static_cast<std::size_t>(i)];
        const bool is_window = Config::FRAMEWORK ? form->IsFilledScreen() : form->CheckMainWindow();
        if (drawall_ || is_window || IsShownThrough(i, range.last)) DrawForm(g, form, font, i == range.last);
    }
    DrawFloatingComponents(g);
}

void FormManagerBase::DrawForm(Graphics& g, const FormPtr& form, const Font& font, bool is_top) {
    SurfaceBase* const surface = SurfaceManagerBase::CurrentSurface();
    // Nothing takes touches during a wait. Otherwise the last form of the range does, and a lower
    // one if the surface allows it.
    const bool takes_touches = !IsWait() && (is_top || (surface && surface->CanForceRegistTouch(*form)));
    const SurfaceBase::TouchRegistStop stop(takes_touches ? nullptr : surface);
    if (!form->IsAlive()) return;
    const bool is_batched = SurfaceManagerBase::IsAutoGLRender();
    if (is_batched) g.BeginGLRender(true);
    // Closes the batch when the hook throws as well, so that begin and end stay paired.
    const ScopeExit end([&] {
        if (is_batched) g.EndGLRender(false);
    });
    g.SetFont(font);
    CallHook(*form, CallMethodType::Draw, &g);
}

// Goes over the whole stack, including forms outside the range, so a floating component shows even
// when its form is covered. It runs after the forms and so draws on top of them.
void FormManagerBase::DrawFloatingComponents(Graphics& g) {
    const SurfaceBase::TouchRegistStop stop(IsWait() ? SurfaceManagerBase::CurrentSurface() : nullptr);
    for (std::size_t i = 0; i < formStack_.size(); ++i) {
        const FormPtr form = formStack_[i];
        for (std::size_t c = 0; c < form->Components().size(); ++c) {
            const std::shared_ptr<UIComponent> component = form->Components()[c];
            if (component->DisplayMode() == DisplayModes::Float) component->Draw(g);
        }
    }
}

// Only a mark for the next Draw; nothing is drawn here.
void FormManagerBase::DrawAllForms(bool /*flush*/) { drawall_ = true; }

// --- While forms change -------------------------------------------------------------------------------------

void FormManagerBase::DrawChange(Graphics& g) {
    const int64_t now = JSystem::CurrentTimeMillis();
    // 0 means that the change has not been drawn yet, so a method of its own starts at 0 ms.
    if (asyncBeginTime_ == 0) asyncBeginTime_ = now;
    if (asyncMethod_) {
        asyncMethod_(g, now - asyncBeginTime_);
        return;
    }
    const auto [width, height] = GetSurfaceSize();
    g.FillRect(0, 0, static_cast<float>(width), static_cast<float>(height), Graphics::BLACK);
    DrawLoadingSign(g, "Loading");
}

// Unlike DrawChange, this lays a tint over the picture already there instead of a black surface. A
// method set for the change replaces both the tint and the sign.
void FormManagerBase::DrawLoading(Graphics& g, int32_t screenAlpha, uint32_t screenColor, std::string_view text) {
    if (asyncMethod_) {
        asyncMethod_(g, JSystem::CurrentTimeMillis() - asyncBeginTime_);
        return;
    }
    g.PushOrigin(0, 0, false);
    const auto [width, height] = GetSurfaceSize();
    if (screenAlpha > 0) {
        // The two shares add up to 255: an alpha of 100 mixes 100 of the colour with 155 of the
        // picture, and 300 is cut to 255, which leaves nothing of the picture.
        g.PushRenderMode(Graphics::OP_ADD, std::min(screenAlpha, 255), 255 - std::min(screenAlpha, 255));
        g.FillRect(0, 0, static_cast<float>(width), static_cast<float>(height), screenColor);
        g.PopRenderMode();
    }
    DrawLoadingSign(g, text);
    g.PopOrigin();
}

// The words in the lower right corner, and beside them what turns by 30 degrees every 100 ms.
void FormManagerBase::DrawLoadingSign(Graphics& g, std::string_view text) {
    constexpr float MARGIN = 4, SIGN_HEIGHT = 20, SIGN_SCALE = 0.13f;
    const auto [width, height] = GetSurfaceSize();
    const auto right = static_cast<float>(width), bottom = static_cast<float>(height);
    g.PushFont(8);
    const auto words = static_cast<float>(g.StringWidth(text));
    // After 1750 ms there are 17 steps; 17 % 12 is 5, which gives 150 degrees. A full turn takes
    // 1.2 seconds.
    const int64_t steps = (JSystem::CurrentTimeMillis() - asyncBeginTime_) / 100;
    g.PushMatrix(Matrix::Scale(SIGN_SCALE, SIGN_SCALE));
    g.PushMatrix(Matrix::Rotate(static_cast<float>(steps % 12 * 30)));
    // On a surface 240 wide with words 40 wide, x is 240 - 20 - 4 = 216, the middle of the words
    // that start at 196.
    Dedazive::ConnectingAnim().Draw(g, right - words / 2 - MARGIN, bottom - SIGN_HEIGHT);
    g.PopMatrix();
    g.PopMatrix();
    g.DrawString(text, right - words - MARGIN, bottom - MARGIN, Graphics::ANCHOR_BOTTOM, Graphics::WHITE);
    g.PopFont();
}

std::array<int32_t, 2> FormManagerBase::GetSurfaceSize() {
    const SurfaceBase* const surface = SurfaceManagerBase::CurrentSurface();
    if (surface) return {surface->GetGameWidth(), surface->GetGameHeight()};
    // Without a surface the size is zero, so the fills cover nothing.
    return {0, 0};
}

// --- The print form -----------------------------------------------------------------------------------------

void FormManagerBase::SetPrintForm(FormPtr form) {
    // The old form finishes before the new one is initialised. Null just removes it. The print
    // form is not on the stack, so its hooks are called here.
    if (printForm_) CallHook(*printForm_, CallMethodType::Finish);
    printForm_ = std::move(form);
    if (printForm_) CallHook(*printForm_, CallMethodType::Init);
}

void FormManagerBase::DrawPrintForm(Graphics& g) {
    // The surfaces drawn before may have left their own origin and clip. The caller has checked
    // that there is a print form.
    g.SetOrigin(0, 0);
    g.ClearClip();
    try {
        CallHook(*printForm_, CallMethodType::Draw, &g);
    } catch (const std::exception& error) { Log::Swallowed("Drawing a form", error); }
}

}  // namespace library
