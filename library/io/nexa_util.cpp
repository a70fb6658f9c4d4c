/*
 * Compares version numbers, writes the finished frame to a PNG file and turns textures into PNG
 * bytes or replaces them. CaptureScreenshot works in two steps: the path is checked during the
 * call, and the pixels are read and stored later in a task posted to the main thread. LoadImage
 * and Resize never change a texture; they build a new one and swap the caller's pointer, so
 * another holder of the old texture keeps it.
 */
#include "library/io/nexa_util.h"

#include <algorithm>

#include "engine/host.h"
#include "engine/gpu/picture_codec.h"
#include "library/graphics/texture.h"
#include "library/io/log.h"
#include "library/native/data_path.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

// "2018.4.0f1" is 2018, 4, 0.
std::vector<int32_t> ReadVersion(std::string_view text) {
    text = Trim(text);
    std::vector<int32_t> numbers;
    for (const std::string& part : SplitAll(text.substr(0, text.find_first_not_of("0123456789.")), ".")) {
        numbers.push_back(JInteger::ParseInt(part));
    }
    return numbers;
}

}  // namespace

bool NexaUtil::CheckNexaVersion(std::string_view version) {
    const std::vector<int32_t> engine = ReadVersion(NexaVersion), asked = ReadVersion(version);
    // Only the parts that both versions have are compared. With the engine at 2018.4.0, "2018.4"
    // passes after two equal parts, while "2018.4.1" fails because 0 is less than 1.
    const std::size_t common = std::min(engine.size(), asked.size());
    return !std::lexicographical_compare(engine.begin(), engine.begin() + static_cast<std::ptrdiff_t>(common),
                                         asked.begin(), asked.begin() + static_cast<std::ptrdiff_t>(common));
}

void NexaUtil::CaptureScreenshot(const std::string& path) {
    // Checked before the task is posted, so a bad path throws to the caller.
    const std::optional<std::string> name = NameInDataFolder(path);
    if (!name) throw ArgumentError("not in the data folder: " + path);
    Log::Info("CaptureScreenshot " + *name);
    // Tasks run when the frame is complete.
    engine::MainThread::Post([name = *name] {
        const engine::Host& host = engine::GetHost();
        const engine::PixelArea area = {0, 0, host.screen->Width(), host.screen->Height()};
        const std::vector<uint8_t> pixels = host.gpu->ReadPixels(0, area);
        host.files->Write(name, engine::EncodePngUpwards(area.width, area.height, pixels));
    });
}

std::vector<uint8_t> NexaUtil::EncodeToPNG(Texture& texture) {
    return texture.EncodePng({0, 0, texture.Width(), texture.Height()});
}

bool NexaUtil::LoadImage(std::shared_ptr<Texture>& texture, std::span<const uint8_t> data) {
    // Format and filter carry over from the old texture, which stays in place when decoding fails.
    auto loaded = Texture::Decode(data, Deref(texture).Format(), texture->Filter());
    if (!loaded) return false;
    texture = std::move(loaded);
    return true;
}

bool NexaUtil::Resize(std::shared_ptr<Texture>& texture, int32_t width, int32_t height) {
    if (width < 1 || height < 1) return false;
    // Only size, format and filter are handed on, not the old pixels.
    texture = std::make_shared<Texture>(width, height, Deref(texture).Format(), texture->Filter());
    return true;
}

}  // namespace library
