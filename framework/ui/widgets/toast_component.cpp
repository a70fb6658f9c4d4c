/*
 * Shows short messages that rise slowly from the middle of a form, fade and remove themselves. Add
 * and TryAdd place a new one below those that the form already has, OnUpdate moves it and ends it,
 * and OnDraw fits the text to the view. Each toast also enters itself in a shared list of plain
 * pointers, from which Clear ends them all; it has to leave that list when it is disposed or
 * destroyed.
 */
#include "framework/ui/widgets/toast_component.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/types/graph.h"

namespace framework {

using library::FormBase;
using library::Graphics;
using library::JSystem;

namespace {

constexpr int64_t SHOW_TIME = 1500, FADE_TIME = 500;  // ms
constexpr float STEP = 12;                            // from one to the next
constexpr float EDGE = 2;                             // of the view; a text that would reach into it shrinks
constexpr int32_t FONT_SIZE = 10, SMALLEST_FONT = 4;

std::vector<ToastComponent*>& Toasts() {
    static auto& toasts = *new std::vector<ToastComponent*>;  // it outlasts them all
    return toasts;
}

}  // namespace

ToastComponent::ToastComponent(std::string message, uint32_t color)
    : ComponentBase(message),
      message_(std::move(message)),
      color_(color),
      time_(JSystem::CurrentTimeMillis()),
      lastTime_(time_) {
    Toasts().push_back(this);
}

// Does nothing if OnDispose or Clear has already taken it out.
ToastComponent::~ToastComponent() { std::erase(Toasts(), this); }

void ToastComponent::OnDispose() { std::erase(Toasts(), this); }

void ToastComponent::Clear() {
    // The list is emptied before the loop, because a toast that ends erases itself from it and
    // would disturb the iteration.
    for (ToastComponent* const toast : std::exchange(Toasts(), {})) toast->Dispose();
}

FormBase* ToastComponent::GetToastForm() {
    const FormManager& forms = FormManager::GetInstance();
    // Searches from the top down for a form that is not finishing; if all are, the top one has to
    // do.
    for (int32_t i = forms.GetFormsNum() - 1; i >= 0; --i) {
        if (forms.GetForm(i)->GetProcessMode() != FormManager::MODE_FINISH) return forms.GetForm(i);
    }
    return forms.GetTopForm();
}

bool ToastComponent::Add(FormBase* form, std::string_view message, uint32_t color) {
    // Having no form counts as done, so TryAdd reports true for it too.
    if (!form) return true;
    const VfGameView& view = VfGameView::GetInstance();
    library::PointF at = library::Point(view.GetGameWidth() / 2, view.GetGameHeight() / 2);
    const std::vector<ToastComponent*> toasts = form->GetComponents<ToastComponent>();
    const auto lowest = std::ranges::max_element(toasts, {}, [](const auto* toast) { return toast->Position().Y; });
    if (lowest != toasts.end()) {
        // In a view 240 high a toast starts at 120. If the lowest one is still at 115, the new one
        // goes to 127; if that has risen to 100, 120 is free again.
        at.Y = std::max(at.Y, (*lowest)->Position().Y + STEP);
        // Near the bottom a repeat of the lowest message is dropped, so the same text does not
        // pile up out of the view. The caller still gets true.
        if ((*lowest)->message_ == message && at.Y > view.GetGameHeight() - 30) return true;
    }
    form->AddComponent(std::make_shared<ToastComponent>(std::string(message), color), library::DisplayModes::Float, 10)
        ->SetPosition(at);
    return true;
}

bool ToastComponent::TryAdd(FormBase* form, std::string_view message, uint32_t color) {
    // Compares with all toasts of the form, whereas Add looks only at the lowest.
    const auto says_it = [&](const ToastComponent* toast) { return toast->message_ == message; };
    if (form && std::ranges::any_of(form->GetComponents<ToastComponent>(), says_it)) return false;
    return Add(form, message, color);
}

void ToastComponent::OnUpdate() {
    if (JSystem::MillisecondsSince(time_) > SHOW_TIME + FADE_TIME) return Dispose();
    if (Form() && Form() != FormManager::GetInstance().GetTopForm()) return Dispose();
    const int64_t now = JSystem::CurrentTimeMillis();
    // One unit for every 100 ms, however often updates come: about 20 units over its whole life.
    position_.Y -= static_cast<float>(now - std::exchange(lastTime_, now)) / 100;
}

void ToastComponent::OnDraw(Graphics& g, float x, float y, float /*width*/, float /*height*/) {
    // Negative until SHOW_TIME is over, then the time spent fading.
    const int64_t fading = JSystem::CurrentTimeMillis() - time_ - SHOW_TIME;
    const auto alpha = static_cast<int32_t>(library::Graph::Easing(int64_t{255}, int64_t{0}, FADE_TIME, fading, 0));
    const Graphics::ARGB color = Graphics::GetColorElements(color_);
    library::Font::PushLocalizeSetting(false);
    // The text is centred on x, so the nearer side sets its width. At x = 40 in a view 240 wide
    // that is 2 * (40 - 2) = 76.
    const float room = 2 * (std::min(x, VfGameView::GetInstance().GetGameWidth() - x) - EDGE);
    g.PushFont(FONT_SIZE);
    // Each round replaces the pushed font, so the single PopFont at the end is enough. At the
    // smallest size the text is drawn even if it is still too wide.
    for (int32_t size = FONT_SIZE - 1; size >= SMALLEST_FONT && g.StringWidth(message_) > room; --size) {
        g.PopFont();
        g.PushFont(size);
    }
    // The dark outline is drawn without the alpha value, so it is left out once the text starts to
    // fade; otherwise it would stay dark behind it.
    if (alpha == 255) {
        g.SetColor(color.R / 4, color.G / 4, color.B / 4);
        g.DrawString(message_, x, y + 0.5F, Graphics::ANCHOR_CENTER);
        g.DrawString(message_, x + 0.5F, y + 0.5F, Graphics::ANCHOR_CENTER);
        g.DrawString(message_, x + 0.5F, y, Graphics::ANCHOR_CENTER);
    }
    g.SetColor(color.R, color.G, color.B, alpha);
    g.DrawString(message_, x, y, Graphics::ANCHOR_CENTER);
    g.PopFont();
    library::Font::PopLocalizeSetting();
}

}  // namespace framework
