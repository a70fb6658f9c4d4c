// Touch areas of a surface, its place on the screen, and what drawing code asks of it.
#include "library/app/touch/surface_base.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/ui_component.h"
#include "library/graphics/graphics.h"
#include "library/native/display_metrics.h"
#include "library/native/velmo_plugin.h"
#include "library/types/geometry/alignment.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

SurfaceBase::SurfaceBase() = default;

SurfaceBase::~SurfaceBase() = default;

// --- Touch areas --------------------------------------------------------------------------------------------

void SurfaceBase::BeginTouchRegist(Graphics& /*g*/) {
    // A count of 1 means that only this buffer holds the area. One that is still in a touch list
    // or elsewhere keeps its contents, since its holder may yet read them.
    for (const Area& area : componentBuffer_) {
        if (area.use_count() == 1) area->Init();
    }
    nextComponent_ = 0;
    registTouch_ = true;
}

void SurfaceBase::EndTouchRegist(Graphics& /*g*/) { registTouch_ = false; }

void SurfaceBase::SetTouchRegistEnable(bool enable) { registTouch_ = enable; }

// What is drawn into a picture may add areas at any time.
bool SurfaceBase::RegistTouch() const {
    const Graphics* const g = Graphics::GetCurrent();
    return registTouch_ || (g && !g->IsGUI());
}

SurfaceBase::Area SurfaceBase::TakeArea() {
    // Only areas that nobody else holds are used again. nextComponent_ just moves forwards, so no
    // area is handed out twice between two calls of BeginTouchRegist, even if its taker has let go
    // of it. When no free one is left, the buffer grows by one.
    while (nextComponent_ < componentBuffer_.size() && componentBuffer_[nextComponent_].use_count() > 1) {
        ++nextComponent_;
    }
    if (nextComponent_ == componentBuffer_.size()) componentBuffer_.push_back(std::make_shared<TouchComponent>());
    const Area& area = componentBuffer_[nextComponent_++];
    area->Init();
    return area;
}

TouchComponent* SurfaceBase::AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width, int32_t height,
                                               int32_t value, std::shared_ptr<TouchOption> option) {
    // The track of the scroll bar is a special case: while the pointer is down its area is filled
    // in and returned but does not enter components_, so searches there do not find it.
    bool is_registered = true;
    if (id == scrollBgComponent_) {
        if (!option) option = TouchOption::Create();
        // OnScrollBg reads these two numbers: how many entries a line has, 1 if the caller gave
        // none, and whether the track is horizontal.
        const int32_t per_line = option->args.empty() ? 1 : option->args.front();
        option->args = {per_line, height < width ? 1 : 0};
        is_registered = !touch_;  // the scroll bar goes on with a press that began here
        // A vertical track takes x and width from the bar, a horizontal one y and height. The bar
        // must have been added before the track, or the given place stays.
        if (const TouchComponent* const bar = is_registered ? GetScrollBarComponent() : nullptr) {
            if (width < height) {
                x = bar->x, width = bar->width;
            } else {
                y = bar->y, height = bar->height;
            }
        }
    }
    if (is_registered && !RegistTouch()) return nullptr;

    // Only x and width are stretched: with a scale of 0.5 and an offset of 10, an x of 40 becomes
    // 30 and a width of 100 becomes 50.
    if (const Graphics::StretchArea* const stretch = is_registered ? Graphics::GetStretchArea() : nullptr) {
        x = ToInt(stretch->scale * static_cast<float>(x) + static_cast<float>(stretch->x));
        width = ToInt(stretch->scale * static_cast<float>(width));
    }
    Area area = TakeArea();
    area->surface_ = this;
    area->id = id;
    area->x = x, area->y = y;
    area->width = width, area->height = height;
    area->value = value;
    area->option = std::move(option);
    // A weak reference, so the area does not keep its component alive. Whoever uses it has to lock
    // it and cope with null.
    if (UIComponent* const component = UIComponent::Current()) area->component = component->weak_from_this();
    return is_registered ? AddTouchComponent(std::move(area)) : area.get();
}

TouchComponent* SurfaceBase::AddTouchComponent(std::shared_ptr<TouchComponent> component) {
    if (!RegistTouch()) return nullptr;
    TouchComponent* const area = component.get();
    // If the surface lists no areas now, the caller still gets its pointer, but no search finds
    // the area. The pointer does not own it: areas from TakeArea live on in componentBuffer_,
    // others need another owner.
    if (CanRegistComponent()) components_.push_back(std::move(component));
    return area;
}

// Gives up only this list's share. Areas in the touch lists stay as they are, and those that
// nobody else holds are free for TakeArea again.
void SurfaceBase::ClearTouchComponent() { components_.clear(); }

void SurfaceBase::SetScrollComponent(int32_t bgId, std::vector<int32_t> barIds) {
    scrollBgComponent_ = bgId;
    scrollBarComponents_ = std::move(barIds);
}

template <class Matches>
TouchComponent* SurfaceBase::FindArea(Matches matches) const {
    // The search goes in the order in which areas were added, so of several matches the earliest
    // wins.
    const auto found = std::ranges::find_if(components_, [&](const Area& area) { return matches(*area); });
    return found == components_.end() ? nullptr : found->get();
}

bool SurfaceBase::ExistTouchComponent(const TouchComponent& component) const {
    return GetComponent(component.id, component.value) != nullptr;
}

int32_t SurfaceBase::GetComponentLength() const { return static_cast<int32_t>(components_.size()); }

TouchComponent* SurfaceBase::GetComponent(int32_t index) const { return At(components_, index).get(); }

TouchComponent* SurfaceBase::GetComponent(int32_t id, int32_t value) const {
    return FindArea([&](const TouchComponent& area) { return area.id == id && area.value == value; });
}

TouchComponent* SurfaceBase::GetComponentId(int32_t id) const {
    return FindArea([&](const TouchComponent& area) { return area.id == id; });
}

TouchComponent* SurfaceBase::GetScrollBarComponent() const {
    return FindArea([&](const TouchComponent& area) {
        return std::ranges::find(scrollBarComponents_, area.id) != scrollBarComponents_.end();
    });
}

TouchComponent* SurfaceBase::GetScrollBgComponent() const { return GetComponentId(scrollBgComponent_); }

// --- What the player holds ----------------------------------------------------------------------------------

bool SurfaceBase::Has(const TouchPoints& points, int64_t key) {
    return std::ranges::any_of(points, [&](const TouchPoint& point) { return point.key == key; });
}

bool SurfaceBase::HasId(const TouchPoints& points, int32_t id) {
    return std::ranges::any_of(points, [&](const TouchPoint& point) {
        // The id alone may occur in several components, so the area's own component has to match
        // the one that is being drawn.
        return TouchComponent::GetId(point.key) == id && point.component->IsOf(UIComponent::Current());
    });
}

bool SurfaceBase::IsPressedNext(int32_t id, int32_t value) const {
    // An area that is waiting to be pressed by the next frame counts as held already, before the
    // touch lists have it. All the checks below rely on this.
    return touchDownComponent_ && touchDownComponent_->GetKey() == TouchComponent::GetKey(id, value);
}

bool SurfaceBase::IsPressedNext(int32_t id) const { return touchDownComponent_ && touchDownComponent_->id == id; }

bool SurfaceBase::CheckTouch(int32_t id, int32_t value) const {
    return IsPressedNext(id, value) || Has(lastTouchList_, TouchComponent::GetKey(id, value));
}

bool SurfaceBase::CheckTouch(int32_t id) const { return IsPressedNext(id) || HasId(lastTouchList_, id); }

bool SurfaceBase::CheckFirstTouch(int32_t id, int32_t value) const {
    return IsPressedNext(id, value) || Has(startTouchList_, TouchComponent::GetKey(id, value));
}

bool SurfaceBase::CheckFirstTouch(int32_t id) const { return IsPressedNext(id) || HasId(startTouchList_, id); }

bool SurfaceBase::CheckHitPointRect(int32_t x, int32_t y, int32_t rcx, int32_t rcy, int32_t rcw, int32_t rch) {
    // The left and top edges belong to the rectangle, the right and bottom ones do not: with rcx
    // 10 and rcw 5, x from 10 to 14 is inside. A width or height of 0 holds no point.
    return rcx <= x && x < rcx + rcw && rcy <= y && y < rcy + rch;
}

bool SurfaceBase::CheckTouchComponent(const TouchComponent& component, float x, float y) const {
    const LocalPoint at = ToLocal(x, y);
    return component.Contains(at.x, at.y);
}

// --- Place --------------------------------------------------------------------------------------------------

SurfaceBase::LocalPoint SurfaceBase::ToLocal(double x, double y) const {
    // On a surface at x_ 100 with a ratio of 200, the screen's x 150 is 50 pixels in, which makes
    // 25 units.
    const double scale = static_cast<double>(scaleRatio_) / 100;
    return {ToInt((x - x_) / scale), ToInt((y - y_) / scale)};
}

// A unit that is only partly on the screen counts, or a strip along the edge would never be drawn on.
int32_t SurfaceBase::GetGameLength(int32_t pixels) const {
    // Subtracting 0.01 keeps a rounding error of the float from adding a unit. At a ratio of 300,
    // 300 pixels give 99.99 and so 100 units, while 301 give 100.32 and so 101.
    const int32_t length = ToInt(std::ceil(static_cast<float>(pixels) * 100 / scaleRatio_ - 0.01f));
    // Inside a window the graphics have another scale than the surface, and more units fit: at 150
    // instead of 300, a length of 100 becomes 200. Outside of drawing graphics_ is null and the
    // plain length counts.
    if (!graphics_ || graphics_->GetScale() == scaleRatio_) return length;
    return ToInt(static_cast<float>(length) * 100 / (graphics_->GetScale() * 100 / scaleRatio_));
}

int32_t SurfaceBase::GetGameWidth() const { return GetGameLength(width_); }

int32_t SurfaceBase::GetGameHeight() const { return GetGameLength(height_); }

void SurfaceBase::OnDraw(Graphics& g) {
    graphics_ = &g;
    windowScales_.clear();
    // Runs even if Draw throws, so graphics_ does not outlive the drawing. Windows that are still
    // open are forgotten without setting their scale back.
    const ScopeExit end([this] {
        graphics_ = nullptr;
        windowScales_.clear();
    });
    Draw(g);
}

void SurfaceBase::BeginWindow(Graphics& g) {
    const auto [width, height] = IApplication::GetCurrentApp().GetViewport();
    BeginWindow(g, width, height);
}

void SurfaceBase::BeginWindow(Graphics& g, int32_t viewWidth, int32_t viewHeight) {
    // The smallest ratio wins, so the view fits both ways, and 100 as a limit means it is never
    // enlarged. A width of 300 units for a view of 400 gives 75, and a surface ratio of 200 then
    // draws at 150.
    const int32_t ratio = std::min({100, Div(GetGameWidth() * 100, viewWidth), Div(GetGameHeight() * 100, viewHeight)});
    if (ratio == 100) return;
    // The old scale has to be saved before the next line replaces it; EndWindow puts it back.
    windowScales_.push_back({&g, g.GetScale()});
    g.Scale(scaleRatio_ * static_cast<float>(ratio) / 100);
}

void SurfaceBase::EndWindow() {
    // A view that fitted has opened no window, so there may be nothing to undo. Otherwise the
    // window opened last is closed first, on the graphics it was opened with.
    if (windowScales_.empty()) return;
    const WindowScale window = windowScales_.back();
    windowScales_.pop_back();
    window.g->Scale(window.before);
}

bool SurfaceBase::IsWindowMode() const { return !windowScales_.empty(); }

int32_t SurfaceBase::GetTouchOffset() const {
    constexpr float OFFSET = -18, DPI = 320;  // so many pixels on such a screen
    const Canvas& canvas = Canvas::GetInstance();
    int32_t offset = 0;
    // At a density of 640 and a resolution ratio of 50 this is 640 * -18 / 320 * 50 / 100, so -18
    // pixels. The status bar below counts even when this part is switched off.
    if (IApplication::TouchOffset()) {
        offset = ToInt(static_cast<float>(DisplayMetrics::DensityDPI()) * OFFSET / DPI *
                       IApplication::GetCurrentApp().GetResolutionScaleRatio() / 100);
    }
    if (!canvas.IsFullscreen() && canvas.GetStatusBarPosition() == 0) offset -= canvas.GetStatusBarHeight();
    return offset;
}

std::array<int32_t, 2> SurfaceBase::ScreenTouchToLocal(int32_t x, int32_t y) const {
    // The offset is in pixels of the screen, so it is added before the conversion to units;
    // LocalTouchToScreen takes it off after its own conversion. Both round to whole numbers, so
    // going there and back may not return the exact start.
    const LocalPoint at = ToLocal(x, y + GetTouchOffset());
    return {at.x, at.y};
}

std::array<int32_t, 2> SurfaceBase::LocalTouchToScreen(int32_t x, int32_t y) const {
    const double scale = static_cast<double>(scaleRatio_) / 100;
    return {ToInt(x * scale + x_), ToInt(y * scale + y_ - GetTouchOffset())};
}

bool SurfaceBase::IsBezelless() const {
    if (!VelmoPlugin::IsBezelless()) return false;
    const Canvas& canvas = Canvas::GetInstance();
    // On a canvas at least as wide as high every surface counts; on an upright one only a surface
    // that reaches down to its lower edge.
    return canvas.GetWidth() >= canvas.GetHeight() || y_ + height_ >= canvas.GetHeight();
}

Alignment SurfaceBase::GetSensorHousing() const {
    return IsBezelless() ? VelmoPlugin::GetSensorHousing() : Alignment::None;
}

Padding SurfaceBase::GetBezellessSafeArea() const {
    constexpr int32_t ROUNDING = 14;  // of a notch: what is drawn may reach into it
    const auto insets = IsBezelless() ? VelmoPlugin::GetSafeArea() : std::nullopt;
    if (!insets) return {};
    // The result is in units of a ratio of 300: an inset of 44 less the rounding is 30, which
    // stays 30 at a ratio of 300 and becomes 60 at 150.
    const auto scale = [this](int32_t pixels) { return ToInt(static_cast<float>(pixels) * 300 / scaleRatio_); };
    const auto side = [&](int32_t index) { return scale(std::max(At(*insets, index) - ROUNDING, 0)); };
    const Alignment housing = GetSensorHousing();
    const engine::Screen& screen = *engine::GetHost().screen;
    Padding area;
    // Only the side with the housing is kept free, and an inset smaller than ROUNDING counts as 0.
    if (housing == Alignment::Left) area.Left = side(VelmoPlugin::SAFEAREA_LEFT);
    if (housing == Alignment::Right) area.Right = side(VelmoPlugin::SAFEAREA_RIGHT);
    // The bottom inset counts only on a screen wider than high, and in full, without taking off
    // ROUNDING.
    if (screen.Height() < screen.Width()) area.Bottom = scale((*insets)[VelmoPlugin::SAFEAREA_BOTTOM]);
    return area;
}

Point SurfaceBase::GetMouseCursor() const {
    Point cursor = IApplication::GetCurrentApp().GetMouseCursor();
    // An empty point means there is no mouse, so it must be returned before the conversion could
    // turn it into a position.
    if (cursor.IsEmpty()) return cursor;
    cursor.X = ToInt(static_cast<float>(cursor.X - x_) * 100 / scaleRatio_);
    cursor.Y = ToInt(static_cast<float>(cursor.Y - y_) * 100 / scaleRatio_);
    return cursor;
}

Point SurfaceBase::GetMouseCursor(int32_t viewX, int32_t viewY, int32_t cursorX, int32_t cursorY, int32_t camX,
                                  int32_t camY, int32_t zoom) const {
    // While the first mouse button is held there is no cursor at all; without a mouse the given
    // one is used.
    if (engine::GetHost().input.State().mouse_held[0]) return Point::Null;
    const Point cursor = GetMouseCursor();
    if (cursor.IsEmpty()) return {cursorX, cursorY, 0};
    // The zoom is in percent: with a camera at 500, a view at 20, a cursor at 120 and a zoom of
    // 50, the x is 500 + 10000 / 50, so 700.
    return {camX + Div((cursor.X - viewX) * 100, zoom), camY + Div((cursor.Y - viewY) * 100, zoom), 0};
}

}  // namespace library
