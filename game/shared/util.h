// Small helpers of the game, beside those of the framework.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "framework/core/vf_util.h"
#include "library/types/bytes.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace game {

class Util : public framework::VfUtil {
public:
    // From v0 to v1 in the first half of the length, and back in the second.
    static int32_t Easing2(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging);
    static float Easing2(float v0, float v1, float length, float frame, float edging);

    static int32_t GetDirect8(float vx, float vy);  // 0 to 7

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    // Tiles a frame over a rectangle. −1 for a size is the frame's own.
    static void DrawSebRepeat(library::Graphics& g, int32_t x, int32_t y, library::Seb& seb, int32_t frame,
                              int32_t width, int32_t height);
    // Like IntToByteArray and ByteArrayToInt.
    static library::Bytes BooleanToByteArray(const std::vector<bool>& bools);
    static std::vector<bool> ByteArrayToBoolean(std::span<const uint8_t> src, int32_t size = -1);
    static int32_t GetSkipTimeMedal(int64_t time);  // that it costs to skip so much
    // A count and the values. A reader's result has `size` elements, or with −1 as many as are stored; a count that
    // the bytes do not hold is an error.
    static library::Bytes IntToByteArray(std::span<const int32_t> ints);
    static std::vector<int32_t> ByteArrayToInt(std::span<const uint8_t> src, int32_t size = -1);
};

}  // namespace game
