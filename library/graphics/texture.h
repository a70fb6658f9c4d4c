// A picture on the GPU. Its pixels can be read and written; what was written shows after Apply.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/gpu.h"

namespace library {

// Columns and rows of a picture, counted from its upper left corner.
struct TextureArea {
    int32_t x = 0, y = 0, width = 0, height = 0;
};

class Texture {
public:
    // Transparent black. Any thread.
    Texture(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter);
    // `pixels` holds a row of 0xAARRGGBB after the other, the top one first. Any thread.
    Texture(int32_t width, int32_t height, std::vector<uint32_t> pixels, engine::PixelFormat format,
            engine::TextureFilter filter);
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
    bool HasAlpha() const;

    // What follows runs on the main thread.

    engine::TextureId Id();  // sends the picture to the GPU when it is not there yet
    void SetFilter(engine::TextureFilter filter);
    void SetWrap(engine::TextureWrap wrap);

    // Colours are 0xAARRGGBB. Pixels outside read as 0 and are not written.
    uint32_t GetPixel(int32_t x, int32_t y);
    uint32_t GetPixelBilinear(float x, float y);
    void SetPixel(int32_t x, int32_t y, uint32_t argb);
    void GetPixels(TextureArea area, std::span<uint32_t> pixels);
    void SetPixels(TextureArea area, std::span<const uint32_t> pixels);
    void Fill(TextureArea area, uint32_t argb);
    void Apply();

private:
    int32_t width_ = 0, height_ = 0;
    engine::PixelFormat format_;
    engine::TextureFilter filter_;
    engine::TextureWrap wrap_ = engine::TextureWrap::Clamp;
    bool is_target_ = false;
    engine::TextureId id_ = 0;
    std::vector<uint32_t> pixels_;  // empty while only the GPU has them
};

}  // namespace library
