// PNG and JPEG files to pixels and back.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/gpu/pixel_block.h"

namespace engine {

struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;  // rows from the top down, as the files have them
};

// The same as the GPU takes it.
struct TexturePixels {
    int width = 0, height = 0;
    PixelBlock rgba;  // rows from the bottom up, red in the lowest byte
};

// None for bytes that are neither, are damaged, or claim more than 16384 pixels a side.
std::optional<Pixels> DecodePicture(std::span<const uint8_t> file);
std::optional<TexturePixels> DecodeTexture(std::span<const uint8_t> file);

std::vector<uint8_t> EncodePng(const Pixels& pixels);
// Of rows from the bottom up, as the GPU has them.
std::vector<uint8_t> EncodePngUpwards(int width, int height, std::span<const uint8_t> rgba);

}  // namespace engine
