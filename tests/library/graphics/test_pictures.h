// Small pictures for tests.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/gpu/picture_codec.h"

namespace library {

// A PNG file of pixels 0xAARRGGBB, row by row.
inline std::vector<uint8_t> MakePng(int width, int height, std::span<const uint32_t> argb) {
    engine::Pixels pixels{width, height, {}};
    for (const uint32_t pixel : argb) {
        for (const int shift : {16, 8, 0, 24}) pixels.rgba.push_back(static_cast<uint8_t>(pixel >> shift));
    }
    return engine::EncodePng(pixels);
}

inline std::vector<uint8_t> MakePng(int width, int height, uint32_t argb) {
    return MakePng(width, height, std::vector<uint32_t>(static_cast<std::size_t>(width * height), argb));
}

}  // namespace library
