// What the application asks of the device's other programs. None of it exists here yet; any thread may ask.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

class AppPlugin {
public:
    AppPlugin() = delete;

    static void Init(int32_t language, bool log, std::string_view key);
    static void Finish();
    static void LaunchMailer(const std::string& subject, const std::string& text);
    // The button that the player chose; 1 clears the log.
    static int32_t ShowPurchaseLog(const std::string& title, int32_t num, const std::string& text, bool log);
};

// A web page in the application. The library has one (Webview); this never shows.
class WebBoxPlugin {
public:
    WebBoxPlugin() = delete;

    static bool Create();
    static void SetViewRect(int32_t x, int32_t y, int32_t width, int32_t height);
    static void LoadUrl(const std::string& url);
    static void Dispose();
    static bool Visible();
    static void SetVisible(bool visible);
};

}  // namespace framework
