// A web page above the game's picture, in one of three ways. Main thread.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "library/types/geometry/rect.h"

namespace library {

class Graphics;
class SurfaceBase;
class WebBox;

// What shows a page. One that hears of the page's events tells its box.
class IWebView {
public:
    virtual ~IWebView() = default;  // closes it
    virtual void LoadUrl(const std::string& url) = 0;
    virtual void SetViewRect(const Rect& /*pixels*/) {}
    virtual void SetVisible(bool /*visible*/) {}
    virtual bool GoBack() { return false; }  // false: there is no page before
};

enum class WebBoxFlags : int32_t {
    Browser = 0,  // the player's own browser, which the game can neither place nor hide
    Old = 1,      // a view of the device's side
    Package = 2,  // a view that tells when a page is there, where the platform brings one
};

class WebBox {
public:
    enum class LoadingStates : int32_t { None, Loading, Success, Failure };
    using Listener = std::function<void(const std::string& text)>;

    static inline std::unique_ptr<IWebView> (*PackageFactory)(WebBox& box) = nullptr;  // the desktop has none

    // Null: there is no view of that kind here. `closed` is called when the player closes one of the device.
    static std::unique_ptr<WebBox> Create(std::function<void()> closed, WebBoxFlags flag);
    ~WebBox() { Dispose(); }
    WebBox(const WebBox&) = delete;
    WebBox& operator=(const WebBox&) = delete;

    void LoadUrl(const std::string& url);  // always over HTTPS
    void SetViewRect(const SurfaceBase& surface, Rect area);
    void SetViewRect(const Graphics& g, const SurfaceBase& surface, Rect area);  // from the origin of `g`
    void SetVisible(bool visible);
    bool Visible() const { return flag_ == WebBoxFlags::Browser || visibility_; }
    void Back();
    void Dispose();
    bool IsDispose() const { return !view_; }
    static bool GoBackInFullscreen();  // the back key; false: no page fills the screen

    // From the view.
    void OnLoaded(const std::string& url);
    void OnError(const std::string& text);
    void OnJS(const std::string& message);
    void OnWebViewClose();

    bool Fullscreen;
    bool InvisibleLoading = false;  // hidden until a page is there
    bool ShowProgress = false;      // the same, while its owner shows how far it is
    LoadingStates LoadingState = LoadingStates::None;
    std::string Url;
    Rect DisplayRect;
    Listener OnLoadSuccess, OnLoadFailure, OnMessage;

private:
    WebBox(std::function<void()> closed, WebBoxFlags flag)
        : Fullscreen(flag == WebBoxFlags::Browser), flag_(flag), closed_(std::move(closed)) {}

    const WebBoxFlags flag_;
    const std::function<void()> closed_;
    std::unique_ptr<IWebView> view_;
    bool visibility_ = false;
};

}  // namespace library
