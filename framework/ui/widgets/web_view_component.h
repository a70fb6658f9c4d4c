// A web page in a form. It ends when the player closes the page, and at once where the platform shows none; then
// addresses go to the browser.
#pragma once

#include <memory>
#include <string>

#include "framework/ui/widgets/component_base.h"
#include "library/online/web_box.h"

namespace framework {

class WebViewComponent : public ComponentBase {
public:
    WebViewComponent(std::string name, bool fullscreen);
    const char* ClassName() const override { return "WebViewComponent"; }
    bool IsUpdatedBelow() const override { return true; }  // to hide there

    void LoadUrl(const std::string& url);
    library::WebBox::LoadingStates LoadingState() const;
    library::WebBox* Box() const { return webBox_.get(); }  // for its settings and listeners; null: there is none

    std::string Url;  // for the owner

protected:
    void OnPreUpdate() override;
    void OnPreDraw(library::Graphics& g, library::SurfaceBase* surface) override;
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void VisibleChanged() override;
    void OnDispose() override { webBox_ = nullptr; }

private:
    std::unique_ptr<library::WebBox> webBox_;
};

}  // namespace framework
