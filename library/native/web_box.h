// A web page above the game's picture. Only a platform that has such views makes them; the desktop has none.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace library {

class Graphics;
class SurfaceBase;

class WebBox {
public:
    enum class LoadingStates : int32_t { None, Loading, Success, Failure };
    using Listener = std::function<void(const std::string& text)>;

    static inline std::unique_ptr<WebBox> (*Factory)() = nullptr;                      // the platform's
    static std::unique_ptr<WebBox> Create() { return Factory ? Factory() : nullptr; }  // null: there is none

    virtual ~WebBox() = default;  // closes it

    virtual void LoadUrl(const std::string& url) = 0;
    // In the coordinates of `g`, which draws on that surface.
    virtual void SetViewRect(const Graphics& g, const SurfaceBase& surface, int32_t x, int32_t y, int32_t w,
                             int32_t h) = 0;
    virtual void SetVisible(bool visible) = 0;

    bool Fullscreen = true;
    bool InvisibleLoading = false;  // hidden until a page is there
    bool ShowProgress = false;
    LoadingStates LoadingState = LoadingStates::None;
    bool IsDisposed = false;  // the player has closed it
    Listener OnLoadSuccess;   // gets the address
    Listener OnLoadFailure;   // what went wrong
    Listener OnMessage;       // of the page
};

}  // namespace library
