#include "framework/ui/widgets/web_view_component.h"

#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"

namespace framework {

using library::ToInt;
using library::WebBox;

WebViewComponent::WebViewComponent(std::string name, bool fullscreen)
    : ComponentBase(std::move(name)), webBox_(WebBox::Create({}, library::WebBoxFlags::Package)) {
    if (webBox_) webBox_->Fullscreen = fullscreen;
}

void WebViewComponent::LoadUrl(const std::string& url) {
    if (webBox_) return webBox_->LoadUrl(url);
    library::Canvas::OpenBrowser(url);
}

WebBox::LoadingStates WebViewComponent::LoadingState() const {
    return webBox_ ? webBox_->LoadingState : WebBox::LoadingStates::None;
}

// The page lies above everything that the game draws, so it goes when another form comes. Its form shows it again.
void WebViewComponent::OnPreUpdate() {
    if (!webBox_ || webBox_->IsDispose()) return Dispose();
    const bool is_covered =
        Form() && DisplayMode() == library::DisplayModes::Form && Form() != FormManager::GetInstance().GetTopForm();
    const bool is_wanted = webBox_->InvisibleLoading ? LoadingState() == WebBox::LoadingStates::Success : Visible();
    const bool shows = is_wanted && !is_covered, has_come = is_covered && webBox_->Visible();  // it shows itself then
    if (shows != Visible() || has_come) SetVisible(shows);
}

void WebViewComponent::OnPreDraw(library::Graphics& /*g*/, library::SurfaceBase* /*surface*/) { OnPreUpdate(); }

void WebViewComponent::OnDraw(library::Graphics& g, float x, float y, float width, float height) {
    if (!webBox_ || webBox_->Fullscreen) return;
    webBox_->SetViewRect(g, VfGameView::GetInstance(), {ToInt(x), ToInt(y), ToInt(width), ToInt(height)});
}

void WebViewComponent::VisibleChanged() {
    if (webBox_) webBox_->SetVisible(Visible());
}

}  // namespace framework
