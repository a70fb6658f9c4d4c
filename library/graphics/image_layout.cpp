/*
 * Reads a layout from bytes and finds the cut-outs of a part. The layers of all parts lie one
 * after another in a single list, and ends_ tells where each part stops, so a part is the piece
 * between two neighbouring ends. The spans that are handed out point into the layout and are good
 * only while it lives.
 */
#include "library/graphics/image_layout.h"

#include <algorithm>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/data_stream.h"

namespace library {

std::shared_ptr<const ImageLayout> ImageLayout::Read(std::span<const uint8_t> data) {
    auto layout = std::make_shared<ImageLayout>();
    ByteArrayInputStream bytes(data);
    DataInputStream stream(bytes);
    constexpr int32_t FREE_RECTANGLES = 0xFF;

    // The value 0xFF marks free rectangles, so a block can be 254 wide at most.
    const int32_t first = stream.ReadUnsignedByte();
    int32_t parts = 0;
    if (first == FREE_RECTANGLES) {
        parts = stream.ReadByte();
    } else {
        layout->block_width = first;
        layout->block_height = stream.ReadUnsignedByte();
        // The count is a signed byte; a negative one becomes 0 and gives a layout without parts.
        layout->columns = std::max<int32_t>(stream.ReadByte(), 0);
        layout->rows = std::max<int32_t>(stream.ReadByte(), 0);
        parts = layout->columns * layout->rows;
    }
    for (int32_t part = 0; part < parts; ++part) {
        const int32_t layers = stream.ReadByte();
        if (!layout->HasBlocks()) {
            Region region;
            for (int32_t* side : {&region.x, &region.y, &region.width, &region.height}) {
                *side = stream.ReadUnsignedByte();
            }
            layout->regions.push_back(region);
        }
        for (int32_t layer = 0; layer < layers; ++layer) {
            CutOut cut;
            for (int32_t* value :
                 {&cut.image, &cut.x, &cut.y, &cut.source_x, &cut.source_y, &cut.source_width, &cut.source_height}) {
                *value = stream.ReadShort();
            }
            layout->cut_outs_.push_back(cut);
        }
        // Written for a part without layers too: parts with 2, 0 and 3 layers give the ends 2, 2,
        // 5, and the second part is an empty span.
        layout->ends_.push_back(static_cast<uint32_t>(layout->cut_outs_.size()));
    }
    return layout;
}

// Regions are stored in step with the parts, so the index can be given to GetLayers.
int32_t ImageLayout::FindRegion(const Region& region) const {
    const auto found = std::find(regions.begin(), regions.end(), region);
    return found == regions.end() ? -1 : static_cast<int32_t>(found - regions.begin());
}

std::span<const CutOut> ImageLayout::GetLayers(int32_t part) const {
    if (part < 0 || static_cast<std::size_t>(part) >= ends_.size()) return {};
    const std::size_t begin = part == 0 ? 0 : ends_[static_cast<std::size_t>(part) - 1];
    return std::span(cut_outs_).subspan(begin, ends_[static_cast<std::size_t>(part)] - begin);
}

std::span<const CutOut> ImageLayout::GetLayers(int32_t column, int32_t row) const {
    // The column needs its own test: with 4 columns, column 4 of row 0 would otherwise become part
    // 4, the first block of row 1.
    if (column < 0 || row < 0 || column >= columns || row >= rows) return {};
    return GetLayers(row * columns + column);
}

}  // namespace library
