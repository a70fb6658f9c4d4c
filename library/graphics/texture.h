// A picture on the GPU. Its pixels can be read and written; what was written shows after Apply.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/gpu/gpu.h"
#include "engine/gpu/pixel_block.h"

namespace library {

// Part of a picture, counted from its upper left corner.
struct TextureArea {
    int32_t x = 0, y = 0, width = 0, height = 0;
};

class Texture {
public:
    // Black, transparent if the format can be. Any thread.
    Texture(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // From a PNG or JPEG file; null when it cannot be read. Any thread.
    static std::shared_ptr<Texture> Decode(std::span<const uint8_t> file, engine::PixelFormat format,
                                           engine::TextureFilter filter);
    // One that can be drawn into. Main thread.
    static std::shared_ptr<Texture> CreateTarget(int32_t width, int32_t height, engine::PixelFormat format,
                                                 engine::TextureFilter filter);

    int32_t Width() const { return width_; }
    int32_t Height() const { return height_; }
    engine::PixelFormat Format() const { return format_; }
    engine::TextureFilter Filter() const { return filter_; }
    bool IsTarget() const { return is_target_; }
    bool HasAlpha() const { return format_ == engine::PixelFormat::Argb32 || format_ == engine::PixelFormat::Argb4444; }

    static uint32_t Mix(uint32_t a, uint32_t b, float part);  // two colours, channel by channel

    // What follows runs on the main thread.

    // Sends the picture to the GPU when it is not there yet.
    engine::TextureId Id() { return id_ != 0 ? id_ : Upload(); }
    void SetFilter(engine::TextureFilter filter);
    void SetWrap(engine::TextureWrap wrap);

    // Colours are 0xAARRGGBB, areas rows from the top down. Pixels outside read as 0 and are not written.
    uint32_t GetPixel(int32_t x, int32_t y);
    uint32_t GetPixelBilinear(float x, float y);  // whole numbers are the pixels themselves
    std::vector<uint32_t> GetPixels(TextureArea area) const;
    static constexpr uint32_t CLEAR_BELOW = 3;  // of 255: a hundredth
    struct AlphaUse {
        int64_t clear = 0, translucent = 0;  // pixels
    };
    AlphaUse CountAlpha() const;
    void SetPixels(TextureArea area, std::span<const uint32_t> pixels);  // nothing for a target
    void Fill(TextureArea area, uint32_t argb);
    void Apply();
    std::vector<uint8_t> EncodePng(TextureArea area) const;

private:
    Texture(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter,
            engine::PixelBlock pixels);
    engine::TextureId Upload();
    void ApplySampling();
    uint32_t Store(uint32_t argb) const;  // the colour as it is kept
    engine::PixelBlock Read(TextureArea area) const;
    void Write(TextureArea area, std::span<const uint32_t> block);
    bool CutToPicture(TextureArea& area) const;  // false when nothing is left

    int32_t width_, height_;
    engine::PixelFormat format_;
    engine::TextureFilter filter_;
    engine::TextureWrap wrap_ = engine::TextureWrap::Clamp;
    bool is_target_ = false;
    engine::TextureId id_ = 0;
    engine::Gpu* gpu_ = nullptr;  // that has it

    // As the GPU takes them: rows from the bottom up, red in the lowest byte. Given up once the GPU has
    // them, until somebody asks for single pixels.
    engine::PixelBlock pixels_;
    int32_t first_changed_ = INT32_MAX, last_changed_ = -1;  // rows of pixels_ that the GPU lacks
};

}  // namespace library
