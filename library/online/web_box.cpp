/*
 * Puts a web page above the game's picture through a view that the box's flag chooses. Create
 * builds the box and its view together and gives null when there is no view. Loading, placing and
 * hiding are passed on to that view; its events come back through OnLoaded, OnError, OnJS and
 * OnWebViewClose. Package boxes enter a shared list when they load a page; the back key searches
 * it, and Dispose takes them out again.
 */
#include "library/online/web_box.h"

#include <algorithm>
#include <vector>

#include "library/app/canvas.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/native/plugin_base.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr JavaClassRef DEVICE_WEB_BOX{"plugin.WebBox"};

class BrowserView final : public IWebView {
    void LoadUrl(const std::string& url) override { Canvas::OpenBrowser(url); }
};

class DeviceWebView final : public IWebView {
public:
    static std::unique_ptr<IWebView> Create() {
        // The calls carry no handle, only the name of the class. The object is made only after a
        // yes, so that its destructor sends no "dispose" for a view that was refused.
        return PluginBase::CallStatic<bool>(DEVICE_WEB_BOX, "create", {}) ? std::make_unique<DeviceWebView>() : nullptr;
    }
    ~DeviceWebView() override {
        // A destructor is noexcept unless it says otherwise: an exception that left it would end
        // the program, so it is logged.
        try {
            Call("dispose", {});
        } catch (const std::exception& error) { Log::Swallowed("Closing a web view", error); }
    }
    void LoadUrl(const std::string& url) override { Call("loadUrl", {url}); }
    void SetViewRect(const Rect& area) override { Call("setViewRect", {area.X, area.Y, area.Width, area.Height}); }
    void SetVisible(bool visible) override { Call("setVisible", {visible}); }

private:
    static void Call(std::string_view method, const JValues& arguments) {
        PluginBase::CallStatic(DEVICE_WEB_BOX, method, arguments);
    }
};

// Those of the package that have loaded a page, the newest last.
std::vector<WebBox*>& WebList() {
    // Never deleted, so that a box destroyed while the program ends can still erase itself from
    // the list.
    static auto* const list = new std::vector<WebBox*>;
    return *list;
}

}  // namespace

std::unique_ptr<WebBox> WebBox::Create(std::function<void()> closed, WebBoxFlags flag) {
    // std::make_unique cannot reach the private constructor.
    std::unique_ptr<WebBox> box(new WebBox(std::move(closed), flag));
    switch (flag) {
    case WebBoxFlags::Browser: box->view_ = std::make_unique<BrowserView>(); break;
    case WebBoxFlags::Old: box->view_ = DeviceWebView::Create(); break;
    case WebBoxFlags::Package: box->view_ = PackageFactory ? PackageFactory(*box) : nullptr; break;
    }
    if (!box->view_) return nullptr;
    if (const SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager()) {
        const SurfaceBase* const view = surfaces->GetFirstSurface();  // until its owner gives it a place
        if (view) box->SetViewRect(*view, {0, 0, view->GetGameWidth(), view->GetGameHeight()});
    }
    return box;
}

void WebBox::LoadUrl(const std::string& url) {
    Url = ReplaceAll(url, "http://", "https://");
    // Only a package view reports its page. The other kinds count as loaded at once, since nothing
    // would move them out of Loading.
    const bool has_events = flag_ == WebBoxFlags::Package;
    LoadingState = has_events ? LoadingStates::Loading : LoadingStates::Success;
    if (has_events) {
        SetVisible(!InvisibleLoading && !ShowProgress);
        // A box that loads twice stands here twice; the erase in Dispose removes both entries.
        WebList().push_back(this);
    }
    Deref(view_).LoadUrl(Url);
}

void WebBox::SetViewRect(const SurfaceBase& surface, Rect area) {
    const auto scaled = [&](int32_t length) {
        // The ratio is in percent: at 150 a length of 10 becomes 15. The 0.01 keeps a product that
        // float arithmetic left just below a whole number from losing one pixel.
        return ToInt(surface.GetScaleRatio() * static_cast<float>(length) / 100 + 0.01f);
    };
    DisplayRect = {surface.GetX() + scaled(area.X), surface.GetY() + scaled(area.Y), scaled(area.Width),
                   scaled(area.Height)};
    if (view_) view_->SetViewRect(DisplayRect);
}

void WebBox::SetViewRect(const Graphics& g, const SurfaceBase& surface, Rect area) {
    // The origin is added before the scaling, so it is scaled too: origin 5 and X 10 at 200
    // percent lie 30 pixels from the surface's left edge.
    SetViewRect(surface, {area.X + g.GetOriginX(), area.Y + g.GetOriginY(), area.Width, area.Height});
}

void WebBox::SetVisible(bool visible) {
    visibility_ = visible;
    if (view_) view_->SetVisible(visible);
}

void WebBox::Back() {
    // The default GoBack gives false, so a browser or device box closes at the first Back.
    if (view_ && !view_->GoBack()) Dispose();
}

void WebBox::Dispose() {
    view_ = nullptr;
    visibility_ = false;
    std::erase(WebList(), this);
}

bool WebBox::GoBackInFullscreen() {
    // From the newest page to the oldest, passing over those that do not fill the screen.
    const auto box =
        std::find_if(WebList().rbegin(), WebList().rend(), [](const WebBox* each) { return each->Fullscreen; });
    if (box == WebList().rend()) return false;
    (*box)->Back();
    return true;
}

void WebBox::OnLoaded(const std::string& url) {
    // Only the first report after LoadUrl counts; a later one, or one after an error, is dropped.
    if (LoadingState != LoadingStates::Loading) return;
    LoadingState = LoadingStates::Success;
    if (OnLoadSuccess) OnLoadSuccess(url);
    SetVisible(true);
}

void WebBox::OnError(const std::string& text) {
    if (LoadingState != LoadingStates::Loading) return;
    LoadingState = LoadingStates::Failure;
    // Visibility stays as it was: a page hidden while loading is not shown by a failure.
    if (OnLoadFailure) OnLoadFailure(text);
}

// The browser is given only addresses of the web and of the shop, whatever the page asks for.
void WebBox::OnJS(const std::string& message) {
    constexpr std::string_view JUMP = "jump@";
    // Only the comparison ignores case. The address is cut from the message itself and keeps its
    // capitals.
    if (AsciiToLower(message).starts_with(JUMP)) {
        Canvas::OpenBrowser(message.substr(JUMP.size()));
    } else if (OnMessage) {
        OnMessage(message);
    }
}

void WebBox::OnWebViewClose() {
    const std::function<void()> closed = closed_;  // which may delete this box
    // Before the callback, which thus finds the box disposed; afterwards no member is touched.
    Dispose();
    if (closed) closed();
}

}  // namespace library
