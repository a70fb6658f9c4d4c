/*
 * Runs an ordered list of surfaces as one screen: input, registration of touch areas and drawing
 * all pass through it. Drawing goes from the first surface to the last, while touches and keys go
 * the other way, so what lies on top is asked first. For touches DoEvents begins the frame on the
 * surfaces, merges their areas into one list by priority, offers the touch from its end and then
 * ends the frame on each surface. On top of the surfaces come the parts of the screen that the
 * device covers and some aids for the developer. The safe area is read from the device by
 * UpdateAutoSafeArea and kept, so that has to run before its sizes are asked for.
 */
#include "library/app/touch/surface_manager_base.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/input/joystick.h"
#include "library/app/screens/measuring_tool.h"
#include "library/app/touch/surface_base.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/io/system/profiler.h"
#include "library/io/system/time_util.h"
#include "library/media/dedazive.h"
#include "library/native/velmo_plugin.h"
#include "library/types/geometry/alignment.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t IMG_SAFE_AREA = 8;  // of the library's package

// The first error of several steps that must all be taken.
class FirstError {
public:
    template <class Step>
    void Catch(Step step) {
        try {
            step();
        } catch (...) {
            // Later errors are dropped, since they may only follow from the first. The steps after
            // a failed one still run.
            if (!error_) error_ = std::current_exception();
        }
    }
    // To be called after the last step. Without an error it does nothing.
    void Throw() const {
        if (error_) std::rethrow_exception(error_);
    }

private:
    std::exception_ptr error_;
};

}  // namespace

SurfaceManagerBase::SurfaceManagerBase() : measuringTool_(std::make_unique<MeasuringTool>()) {}

// The methods of the last touch areas go before what they may hold.
SurfaceManagerBase::~SurfaceManagerBase() {
    surfaceList_.clear();
    TouchOption::BeginFrame();
}

void SurfaceManagerBase::DoAdjustSurfaceLayout() {
    // Has to come first, because the shift below is added to where each surface stands at that
    // moment.
    AdjustSurfaceLayout();
    if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return;
    const engine::Screen& screen = *engine::GetHost().screen;
    const IApplication& application = IApplication::GetCurrentApp();
    // Centres the application on the screen: 1920 against 1280 pixels gives 960 - 640 = 320. Both
    // halves are rounded down by themselves.
    const int32_t dx = screen.Width() / 2 - application.GetWidth() / 2;
    const int32_t dy = screen.Height() / 2 - application.GetHeight() / 2;
    for (const auto& surface : surfaceList_) surface->SetLocation(surface->GetX() + dx, surface->GetY() + dy);
}

// --- Touches ------------------------------------------------------------------------------------------------

void SurfaceManagerBase::CollectAreas(const SurfaceBase& surface, Areas& areas) const {
    // Stores the address of the surface's own entry, not a copy. The result is useless as soon as
    // that surface's list changes.
    for (const Area& area : surface.GetComponents()) areas.push_back(&area);
}

void SurfaceManagerBase::Sort(Areas& areas) {
    // Stable, so areas of equal priority stay in the order of their surfaces. As OfferTouch begins
    // at the end, the one on the later surface is asked first.
    std::ranges::stable_sort(areas, {}, [](const Area* area) { return (*area)->GetPriority(); });
}

void SurfaceManagerBase::DoEvents() {
    // A copy, since a handler may open or close surfaces. The same ones that began the frame must
    // also end it.
    const SurfaceList surfaces = surfaceList_;
    // All surfaces begin before any area is collected, because DoBegin sorts the lists into which
    // the collected pointers lead.
    for (const auto& surface : surfaces) surface->DoBegin();
    FirstError error;
    error.Catch([&] {
        components_.clear();
        for (const auto& surface : surfaces) {
            CollectAreas(*surface, components_);
            surface->ProcessTouchDown();
        }
        Sort(components_);
        OfferTouch(components_);
    });
    // Emptied before the handlers run in DoEnd, as they may change the areas and leave these
    // pointers dangling.
    components_.clear();
    for (std::size_t i = surfaces.size(); i-- > 0;) {
        // Each surface is caught by itself. If one handler fails, the others still finish their
        // frame and unlock their input.
        error.Catch([&] { surfaces[i]->DoEnd(); });
    }
    error.Throw();

    if (Config::NEXA_EDITOR) TurnNotch();
    if (!surfaces.empty() && IApplication::IsPaintModeEnable()) measuringTool_->Update(*surfaces.front());
}

// From the highest area down, until one takes the touch.
void SurfaceManagerBase::OfferTouch(const Areas& areas) const {
    for (std::size_t i = areas.size(); i-- > 0;) {
        const Area& area = *areas[i];
        // The button is asked only if the area did not take the touch. Whichever succeeds ends the
        // search, so a button of an area below is not looked at.
        if (area->surface_->DoEvent(area) || ClickByButton(area)) return;
    }
}

// True when the controller's button that belongs to the area was pressed.
bool SurfaceManagerBase::ClickByButton(const Area& area) {
    // Holds the option by itself, so it lives on even if the method replaces the area's option.
    const std::shared_ptr<TouchOption> option = area->option;
    if (!option || !option->button || !option->onTouchEvent || !Joystick::CheckKeyPulse(option->button->button)) {
        return false;
    }
    // Moved out before the call, so another area that shares this option cannot fire it again. The
    // click is handed over at once and does not pass through the surface's queue.
    const TouchOption::OnTouchEventDelegate method = std::exchange(option->onTouchEvent, nullptr);  // once a frame
    method(TouchEvent(TouchEvent::TYPE_CLICK, area));
    return true;
}

bool SurfaceManagerBase::CheckTouchRightComponent(int32_t x, int32_t y) const {
    // A list of its own, so this can be asked at any time without touching components_. It needs
    // no sorting, as one match anywhere is enough.
    Areas areas;
    for (const auto& surface : surfaceList_) CollectAreas(*surface, areas);
    return std::ranges::any_of(areas, [&](const Area* area) {
        const TouchComponent& component = **area;
        return component.option && (component.option->flag & TouchOption::FLAG_RIGHT_CLICK) &&
               component.surface_->CheckTouchComponent(component, static_cast<float>(x), static_cast<float>(y));
    });
}

void SurfaceManagerBase::ClearTouchComponent() {
    for (const auto& surface : surfaceList_) surface->ClearTouchComponent();
}

void SurfaceManagerBase::BeginTouchRegist(Graphics& g) {
    for (std::size_t i = surfaceList_.size(); i-- > 0;) surfaceList_[i]->BeginTouchRegist(g);
    // After the loop, so that each surface has begun its registration before the options start
    // their new frame.
    TouchOption::BeginFrame();
}

void SurfaceManagerBase::EndTouchRegist(Graphics& g) {
    for (std::size_t i = surfaceList_.size(); i-- > 0;) surfaceList_[i]->EndTouchRegist(g);
}

// --- Keys ---------------------------------------------------------------------------------------------------

void SurfaceManagerBase::OnKeyDown(int32_t key) {
    // Each surface gets the key, the last one first. Unlike a touch, it is not taken by the first
    // that wants it.
    for (std::size_t i = surfaceList_.size(); i-- > 0;) surfaceList_[i]->OnKeyDown(key);
}

void SurfaceManagerBase::OnKeyDown(int32_t keyCode, const KeyEvent& event) {
    for (std::size_t i = surfaceList_.size(); i-- > 0;) surfaceList_[i]->OnKeyDown(keyCode, event);
}

void SurfaceManagerBase::OnKeyUp(int32_t keyCode, const KeyEvent& event) {
    for (std::size_t i = surfaceList_.size(); i-- > 0;) surfaceList_[i]->OnKeyUp(keyCode, event);
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SurfaceManagerBase::Draw(Graphics& g) {
    // Read once, so that a surface which changes the setting while it draws cannot leave a batch
    // open or end one that was never begun.
    const bool is_batched = autoGLRender_;
    for (const auto& surface : surfaceList_) {
        const SampleScope sample(surface->ClassName());
        g.ResetRender();
        if (is_batched) g.BeginGLRender(autoGLRenderClipEnable_);
        currentSurface_ = surface.get();
        // Also runs when OnDraw throws, so currentSurface_ does not point to a surface that is no
        // longer drawing and the batch is closed.
        const ScopeExit end([&] {
            currentSurface_ = nullptr;
            if (is_batched) g.EndGLRender(false);
        });
        surface->OnDraw(g);
    }
    DrawSafeArea(g);
    if (Config::NEXA_EDITOR && VelmoPlugin::IsBezelless()) DrawNotch(g);
    // What follows uses the first surface, which must exist.
    if (surfaceList_.empty()) return;
    if (Config::DEBUG && IApplication::IsPaintModeEnable()) measuringTool_->Draw(g, *surfaceList_.front());
    if (Canvas::GetInstance().IsTimeSkip()) DrawSkippedTime(g);
}

// Shows the developer where the player can touch.
void SurfaceManagerBase::DrawComponents(Graphics& g) {
    for (const auto& surface : surfaceList_) {
        const float scale = surface->GetScaleRatio() / 100;
        // Place and size are scaled and made whole pixels one by one, while the surface's own
        // position is added unscaled.
        const auto to_pixels = [&](int32_t length) {
            return static_cast<float>(ToInt(scale * static_cast<float>(length)));
        };
        for (std::size_t i = surface->GetComponents().size(); i-- > 0;) {
            const TouchComponent& area = *surface->GetComponents()[i];
            const float x = static_cast<float>(surface->GetX()) + to_pixels(area.x);
            const float y = static_cast<float>(surface->GetY()) + to_pixels(area.y);
            const float width = to_pixels(area.width), height = to_pixels(area.height);
            g.SetRenderMode(Graphics::OP_ADD, 32, 223);
            g.FillRect(x, y, width, height, Graphics::AQUA);
            // Back to normal drawing, or the outline would be added to the colours beneath it like
            // the filling.
            g.SetRenderMode();
            // One less on each side keeps the outline inside the filling: a width of 50 covers the
            // pixels 0 to 49.
            g.DrawRect(x, y, width - 1, height - 1, Graphics::RED);
        }
    }
}

// Gives left, top, width and height, all 0 without surfaces. Surfaces at 0, 0 of 100 by 50 and at
// 80, 20 of 60 by 60 give 0, 0, 140, 80.
std::array<int32_t, 4> SurfaceManagerBase::GetBoundingRect() const {
    if (surfaceList_.empty()) return {};
    int32_t left = INT32_MAX, top = INT32_MAX, right = INT32_MIN, bottom = INT32_MIN;
    for (const auto& surface : surfaceList_) {
        left = std::min(left, surface->GetX());
        top = std::min(top, surface->GetY());
        right = std::max(right, surface->GetX() + surface->GetWidth());
        bottom = std::max(bottom, surface->GetY() + surface->GetHeight());
    }
    return {left, top, right - left, bottom - top};
}

// The time that has passed since the developer began to skip it.
void SurfaceManagerBase::DrawSkippedTime(Graphics& g) const {
    // Draw calls this only when there is at least one surface.
    const SurfaceBase& surface = *surfaceList_.front();
    g.SetRenderRect(surface.GetX(), surface.GetY(), surface.GetWidth(), surface.GetHeight());
    g.Scale(surface.GetScaleRatio());
    const auto x = static_cast<float>(surface.GetGameWidth() / 2), y = static_cast<float>(surface.GetGameHeight() / 2);
    // The frame is one unit larger than the box on each side, and the text ends 5 units before the
    // box's right edge, at x + 35 against x + 40.
    g.DrawRect(x - 41, y - 8, 82, 16, Graphics::RED);
    g.FillRect(x - 40, y - 7, 80, 14, Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.DrawString(TimeUtil::GetTimeDigital(Canvas::GetInstance().GetSkippedTime(), true, true), x + 35, y,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE, Graphics::WHITE);
    // Scale and render rectangle are set back, or whatever is drawn next would be scaled and
    // placed like this surface.
    g.Scale(100);
    g.ClearRenderRect();
}

// --- What the device covers ---------------------------------------------------------------------------------

bool SurfaceManagerBase::IsDrawAutoSafeArea() {
    const engine::Screen& screen = *engine::GetHost().screen;
    switch (Config::SAFEAREA_TYPE_BOTTOM) {
    case Config::SAFEAREA_B_NONE: return false;
    // A square screen counts as upright, so exactly one of the two orientations applies.
    case Config::SAFEAREA_B_PORTRAIT: return screen.Height() >= screen.Width();
    case Config::SAFEAREA_B_LANDSCAPE: return screen.Height() < screen.Width();
    default: return true;
    }
}

void SurfaceManagerBase::UpdateAutoSafeArea() {
    // Empty means that nothing is to be kept free, and GetAutoSafeArea then answers 0 for each
    // side.
    safeArea_ = IsDrawAutoSafeArea() ? VelmoPlugin::GetSafeArea() : std::nullopt;
}

int32_t SurfaceManagerBase::GetAutoSafeArea(int32_t safeIndex) {
    // The index wraps around after four, so 5 reads the same side as 1. The stored value is
    // trebled: 34 becomes 102.
    return safeArea_ ? 3 * At(*safeArea_, safeIndex % 4) : 0;
}

void SurfaceManagerBase::DrawSafeArea(Graphics& g) const {
    if (!IsDrawAutoSafeArea()) return;
    const int32_t height = GetAutoSafeArea(VelmoPlugin::SAFEAREA_BOTTOM);
    // The image is fetched only if there is a strip to cover. With a height of 102 on a screen of
    // 2400 the strip begins at 2298 and spans the full width.
    Image* const image = height > 0 ? Dedazive::GetImage(IMG_SAFE_AREA) : nullptr;
    if (!image) return;
    const engine::Screen& screen = *engine::GetHost().screen;
    g.DrawScaledImage(image, Rect(0, screen.Height() - height, screen.Width(), height),
                      {0, 0, image->GetWidth(), image->GetHeight()});
}

// A phone's rounded corners, camera and home bar, drawn twice their size over the developer's screen.
void SurfaceManagerBase::DrawNotch(Graphics& g) {
    // The values are handed to Draw as frame numbers, so their order has to match the frames of
    // the animation.
    enum Frame : int32_t { UPPER_LEFT, UPPER_RIGHT, LOWER_LEFT, LOWER_RIGHT, HOUSING_LEFT, HOUSING_RIGHT, HOME_BAR };
    const engine::Screen& screen = *engine::GetHost().screen;
    const auto width = static_cast<float>(screen.Width()), height = static_cast<float>(screen.Height());
    const bool is_wide = width > height;
    const auto draw = [&](Frame frame, float x, float y, float scale_x = 2) {
        // Each call pushes and pops its own matrix, so the scale of one part does not carry over
        // to the next.
        g.PushMatrix(Matrix::Scale(scale_x, 2));
        Dedazive::IPhoneX().Draw(g, x, y, frame, -1);
        g.PopMatrix();
    };
    if (is_wide) {
        draw(UPPER_LEFT, 0, 0);
        draw(UPPER_RIGHT, width, 0);
    }
    draw(LOWER_LEFT, 0, height);
    draw(LOWER_RIGHT, width, height);
    const Alignment housing = VelmoPlugin::GetSensorHousing();
    if (housing == Alignment::Left) draw(HOUSING_LEFT, 0, height / 2);
    if (housing == Alignment::Right) draw(HOUSING_RIGHT, width, height / 2);
    // On an upright screen the bar is drawn at 1.4 times its width and not twice.
    draw(HOME_BAR, width / 2, height, is_wide ? 2 : 2 * 0.7f);
}

// The developer clicks the camera to move it to the other side.
void SurfaceManagerBase::TurnNotch() {
    constexpr float REACH = 310, WIDTH = 70;  // pixels
    const engine::Host& host = engine::GetHost();
    const engine::InputState& input = host.input.State();
    if (!VelmoPlugin::IsBezelless() || !input.mouse_pressed[0]) return;
    const auto height = static_cast<float>(host.screen->Height());
    // Measures the distance from the middle of the height. On a screen of 1000 a click at 200 is
    // 300 away and counts, one at 150 is 350 away and does not.
    if (std::abs(height - input.mouse_y - height / 2) > REACH) return;
    // A reference, so the assignments below change the plugin's own setting.
    Alignment& side = VelmoPlugin::sensorHousingAlignment_;
    if (side == Alignment::Left) {
        if (input.mouse_x < WIDTH) side = Alignment::Right;
    } else if (side == Alignment::Right && input.mouse_x >= static_cast<float>(host.screen->Width()) - WIDTH) {
        side = Alignment::Left;
    }
}

}  // namespace library
