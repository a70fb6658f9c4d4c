/*
 * Helpers that keep no state: tiling a picture, packing lists into bytes and back, easing, and
 * small conversions. Packed lists are a count followed by the values; WriteCounted and ReadCounted
 * both depend on that layout and have to change together. Both forms of Easing2 share one
 * template.
 */
#include "game/shared/util.h"

#include <algorithm>

#include "game/shared/draw_scopes.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"
#include "library/types/geometry/velmo_math.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;
using library::StreamUtil;

namespace {

template <class List, class Write>
library::Bytes WriteCounted(const List& values, Write write) {
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, static_cast<int32_t>(values.size()));
    for (const auto value : values) write(stream, value);
    return stream.ToByteArray();
}

template <class T>
std::vector<T> ReadCounted(std::span<const uint8_t> src, int32_t size, T (*read)(library::InputStream&)) {
    library::ByteArrayInputStream stream(src);
    const int32_t count = std::max(StreamUtil::ReadInt(stream), 0);
    // Checked before the vector is made, so a broken count can't ask for huge memory. With 16
    // bytes left, a count of 5 integers throws, since only 4 fit.
    if (count > stream.Available() / static_cast<int32_t>(sizeof(T))) throw library::FormatError("a list is cut short");
    // A negative size takes the stored count. Otherwise the result has exactly that size: 3 stored
    // values read with size 5 end in two zeros, and with size 2 the third stays unread.
    std::vector<T> values(static_cast<std::size_t>(size < 0 ? count : size));
    std::generate_n(values.begin(), std::min<std::ptrdiff_t>(count, std::ssize(values)), [&] { return read(stream); });
    return values;
}

template <class T>
T EaseThereAndBack(T v0, T v1, T length, T frame, T edging) {
    // Whole numbers round down, so a length of 15 goes there in 7 and back in 8. The way back
    // swaps the ends and negates the edging.
    const T half = length / 2;
    if (frame <= half) return Graph::Easing(v0, v1, half, frame, edging);
    return Graph::Easing(v1, v0, length - half, frame - half, -edging);
}

}  // namespace

void Util::DrawSebRepeat(library::Graphics& g, int32_t x, int32_t y, library::Seb& seb, int32_t frame, int32_t width,
                         int32_t height) {
    const library::Rect tile = seb.GetBRect(frame);
    // An empty tile would never move the loops below forward.
    if (tile.Width < 1 || tile.Height < 1) return;
    if (width == -1) width = tile.Width;
    if (height == -1) height = tile.Height;
    // The last tiles may stick out: a width of 25 with tiles of 10 starts them at 0, 10 and 20,
    // and the clip cuts off 5.
    const ClipScope clip(g, x, y, width, height);
    for (int32_t left = x; left < x + width; left += tile.Width) {
        for (int32_t top = y; top < y + height; top += tile.Height) seb.Draw(g, left, top, frame, -1);
    }
}

library::Bytes Util::BooleanToByteArray(const std::vector<bool>& bools) {
    return WriteCounted(bools, [](library::OutputStream& out, bool value) { StreamUtil::WriteBoolean(out, value); });
}

std::vector<bool> Util::ByteArrayToBoolean(std::span<const uint8_t> src, int32_t size) {
    return ReadCounted(src, size, StreamUtil::ReadBoolean);
}

library::Bytes Util::IntToByteArray(std::span<const int32_t> ints) {
    return WriteCounted(ints, [](library::OutputStream& out, int32_t value) { StreamUtil::WriteInt(out, value); });
}

std::vector<int32_t> Util::ByteArrayToInt(std::span<const uint8_t> src, int32_t size) {
    return ReadCounted(src, size, StreamUtil::ReadInt);
}

int32_t Util::GetSkipTimeMedal(int64_t time) {
    constexpr int64_t TIME_PER_MEDAL = 300;
    // Rounds up: 0 gives 0, 1 and 300 give 1, 301 gives 2.
    return static_cast<int32_t>((time + TIME_PER_MEDAL - 1) / TIME_PER_MEDAL);
}

int32_t Util::Easing2(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging) {
    return EaseThereAndBack(v0, v1, length, frame, edging);
}

float Util::Easing2(float v0, float v1, float length, float frame, float edging) {
    return EaseThereAndBack(v0, v1, length, frame, edging);
}

int32_t Util::GetDirect8(float vx, float vy) {
    constexpr int32_t SECTOR = 45;  // degrees
    const int32_t angle = library::ToInt(library::VelmoMath::VecToAngle(vx, -vy)) - SECTOR;
    // A remainder can be negative, so 360 is added and taken off again. Half a sector then centres
    // direction 0 on its angle: 338 to 359 and 0 to 22 give 0, 23 gives 1. The last remainder
    // turns an 8 back into 0.
    return ((angle % 360 + 360) % 360 + SECTOR / 2) / SECTOR % 8;
}

}  // namespace game
