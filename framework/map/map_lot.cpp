/*
 * Keeps one flag for each cell and the rectangle around all cells that were set. Until the first
 * Set, empty_ makes Get and Range answer from the map itself; afterwards only cells set to true
 * are allowed.
 */
#include "framework/map/map_lot.h"

#include "framework/map/vf_map.h"
#include "library/io/streams/bit_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::Rect;
using library::StreamUtil;

namespace {

// A length of 0 means that there is no range yet. Start 3 and length 1 become 3 and 3 when index 5
// is added.
void Include(int32_t& start, int32_t& length, int32_t index) {
    const int32_t end = length == 0 ? index + 1 : std::max(start + length, index + 1);
    start = length == 0 ? index : std::min(start, index);
    length = end - start;
}

}  // namespace

void MapLot::Resize(int32_t width, int32_t height) {
    VfMap::CheckSize(width, height);
    width_ = width;
    height_ = height;
    lot_.assign(width * height, false);
}

void MapLot::Clear() {
    Resize(map_.Width(), map_.Height());
    range_ = {};
    empty_ = true;
}

bool MapLot::Get(int32_t xi, int32_t yi) const {
    if (empty_) return map_.CheckDataRange(xi, yi);
    return InGrid(xi, yi) && lot_[yi * width_ + xi];
}

void MapLot::Set(int32_t xi, int32_t yi, bool value) {
    // The grid gets the size of the map only now, at the first Set.
    if (lot_.empty()) Clear();
    if (!InGrid(xi, yi)) return;
    // From here on a cell that was not set is refused, even if this value is false.
    empty_ = false;
    lot_[yi * width_ + xi] = value;
    Include(range_.X, range_.Width, xi);
    Include(range_.Y, range_.Height, yi);
}

Rect MapLot::Range() const { return empty_ ? map_.WholeArea() : range_; }

void MapLot::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, map_.Width());
    StreamUtil::WriteInt(stream, map_.Height());
    StreamUtil::WriteObject(stream, range_);
    StreamUtil::WriteBoolean(stream, empty_);
    library::BitArrayOutputStream bits;
    for (int32_t yi = 0; yi < height_; ++yi) bits.Write(InGrid(0, yi) && lot_[yi * width_]);
    StreamUtil::Write(stream, bits.ToByteArray(), true);
}

void MapLot::Deserialize(library::InputStream& stream) {
    const library::Size size = StreamUtil::ReadSize(stream);
    range_ = StreamUtil::ReadObject<Rect>(stream);
    empty_ = StreamUtil::ReadBoolean(stream);
    // Clears all flags, so it must come before the bits are read; they fill column 0 alone.
    Resize(size.Width, size.Height);
    library::BitArrayInputStream bits(StreamUtil::Read(stream, true).value_or(library::Bytes()));
    for (int32_t yi = 0; InGrid(0, yi); ++yi) lot_[yi * width_] = bits.Read() == 1;
}

}  // namespace framework
