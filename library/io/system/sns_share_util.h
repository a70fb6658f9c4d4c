// Hands a text, a link and a picture to the device, for the player to share.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class SNSShareUtil {
public:
    SNSShareUtil() = delete;
    using OnCaptureCompleted = std::function<void()>;

    static void ShareText(std::string_view text, const std::string& url);
    // Returns at once. The picture may still be being written: it is shared when it is there.
    static void Share(const std::string& text, const std::string& url, const std::string& imagePath);
    static void ShareScreenshot2(std::string_view text, const std::string& url, const OnCaptureCompleted& method);
    // No longer shares anything: calls the method after two seconds.
    static void ShareScreenshot(std::string_view text, const std::string& url, OnCaptureCompleted method);
    static std::vector<std::string> GetCaptureTables();  // width:height,file name

private:
    static std::string Translate(std::string_view text);
};

}  // namespace library
