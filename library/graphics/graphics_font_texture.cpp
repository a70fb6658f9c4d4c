// Texts as pictures made by the device, for devices that draw letters better than we do. The pictures are kept
// as long as they are drawn.
#include <algorithm>

#include "engine/host.h"
#include "library/graphics/image.h"
#include "library/graphics/text_drawing.h"
#include "library/native/velmo_plugin.h"

namespace library {

namespace {

// Above this many pictures, a miss in FindFontTexture drops one old picture before it adds the new
// one. It is no hard limit: while the oldest was drawn within LONG_AGO frames, the list keeps
// growing.
constexpr std::size_t MANY = 100;
constexpr int64_t LONG_AGO = 5, EXPIRED = 40;  // frames

// Text, rgb, size and bold are the key. Alpha is left out, so a text that fades finds the same
// picture in each frame.
struct FontTexture {
    std::string text;
    uint32_t rgb;
    int size;
    bool bold;
    std::shared_ptr<Image> image;
    int64_t last_frame;
};

// The last one that was drawn comes first.
std::vector<FontTexture>& FontTextures() {
    // Made at the first call and not deleted, so no destructor of the list runs at exit.
    static auto* const textures = new std::vector<FontTexture>;
    return *textures;
}

}  // namespace

void Graphics::PushFontTexture(bool use) {
    useFontTextureStack_.push_back(font_.useFontTexture_);
    font_.useFontTexture_ = use;
}

void Graphics::PopFontTexture() {
    // A pop without a push changes nothing.
    if (useFontTextureStack_.empty()) return;
    font_.useFontTexture_ = useFontTextureStack_.back();
    useFontTextureStack_.pop_back();
}

void Graphics::SetDefaultUseFontTexture(bool use) { text_settings.use_font_texture = use; }
bool Graphics::GetDefaultUseFontTexture() { return text_settings.use_font_texture; }

std::shared_ptr<Image> Graphics::GetFontTexture(std::string_view text) { return FindFontTexture(text, false); }
std::shared_ptr<Image> Graphics::GetFontTextureBold(std::string_view text) { return FindFontTexture(text, true); }

// Looks the text up in the list and has the plugin make a picture on a miss. May return null; a
// null is not stored, so the next call asks the plugin again.
std::shared_ptr<Image> Graphics::FindFontTexture(std::string_view text, bool bold) const {
    std::vector<FontTexture>& all = FontTextures();
    const int64_t frame = engine::GetHost().frame;
    const int size = GetCell().size * Font::GetFontTextureScale() / 100;
    const uint32_t argb = GetLabelColor(), rgb = argb & 0xFFFFFF;
    const auto known = std::ranges::find_if(all, [&](const FontTexture& texture) {
        return texture.bold == bold && texture.size == size && texture.rgb == rgb && texture.text == text;
    });
    if (known != all.end()) {
        known->last_frame = frame;
        // Moves the hit to the front and keeps the order of the rest: A B C with a hit on C
        // becomes C A B. The least recently used picture is thus at the back, where the check
        // below looks.
        std::rotate(all.begin(), known, known + 1);
        return all.front().image;
    }

    // With 101 pictures, the last one goes if it was drawn 6 frames ago and stays if it was 5.
    if (all.size() > MANY && frame - all.back().last_frame > LONG_AGO) {
        all.back().image->Dispose();
        all.pop_back();
    }
    const auto color = static_cast<int32_t>(argb);
    // The outline grows with the scale in percent: a width of 2 at 150 gives 3.
    const auto width = static_cast<int32_t>(text_settings.outline_width * scale_ / 100);
    std::shared_ptr<Image> image =
        bold ? VelmoPlugin::MakeFontTextureBold(std::string(text), color, size, width, text_settings.outline_quality)
             : VelmoPlugin::MakeFontTexture(std::string(text), color, size);
    if (image) all.insert(all.begin(), {std::string(text), rgb, size, bold, image, frame});
    return image;
}

// The pictures are opaque: they fade by the render mode.
void Graphics::DrawFontTexture(std::string_view text, float x, float y) {
    const std::shared_ptr<Image> image = FindFontTexture(text, fontTextureBold_);
    if (!image) return;
    // A bold picture has its outline around the letters. Moving it back by the outline width puts
    // the letters themselves at x, y.
    if (fontTextureBold_) {
        x -= text_settings.outline_width;
        y -= text_settings.outline_width;
    }
    const int alpha = static_cast<int>(GetLabelColor() >> 24);
    const float scale = scale_ / 100;
    PushRenderMode();
    // The two ratios add up to 255, so GetRenderPass needs a single pass: alpha 128 gives 128 and
    // 127. At full alpha the current render mode stays.
    if (alpha < 255) SetRenderMode(OP_ADD, alpha, 255 - alpha);
    // The picture was made at the scaled size, so its size is divided by the scale again: 30
    // pixels at 150 percent take 20 units.
    DrawScaledImage(
        image.get(),
        {x, y, static_cast<float>(image->GetWidth()) / scale, static_cast<float>(image->GetHeight()) / scale},
        {0, 0, image->GetWidth(), image->GetHeight()});
    PopRenderMode();
}

void Graphics::RemoveExpiredFontTextures() {
    const int64_t frame = engine::GetHost().frame;
    std::erase_if(FontTextures(), [frame](const FontTexture& texture) {
        // Called once for each picture, so none is disposed of twice. At 41 frames without use a
        // picture goes, at 40 it stays.
        const bool is_expired = frame - texture.last_frame > EXPIRED;
        if (is_expired) texture.image->Dispose();
        return is_expired;
    });
}

void Graphics::DisposeFontTextures() {
    for (const FontTexture& texture : FontTextures()) texture.image->Dispose();
    FontTextures().clear();
}

}  // namespace library
