// What the library asks of the engine below it: its version, and pictures as files.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class Texture;

class NexaUtil {
public:
    NexaUtil() = delete;

    static inline std::string NexaVersion = "2018.4.0";      // what the device's side is told
    static bool CheckNexaVersion(std::string_view version);  // "5.6.4": that one or a later one
    static int64_t GetMobeHeapSize() { return 0; }
    static int64_t GetMobeUsedSize() { return 0; }

    // Main thread. The next frame goes to the file as PNG; it is not there before that.
    static void CaptureScreenshot(const std::string& path);
    static std::vector<uint8_t> EncodeToPNG(Texture& texture);
    // These put another texture in place of the given one. LoadImage answers whether the file was a picture.
    static bool LoadImage(std::shared_ptr<Texture>& texture, std::span<const uint8_t> data);
    static bool Resize(std::shared_ptr<Texture>& texture, int32_t width, int32_t height);
};

}  // namespace library
