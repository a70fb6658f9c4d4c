// How a picture is put together from cut-outs of other pictures, as an option file (".opt") says.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace library {

struct CutOut {
    int32_t image = -1;    // −1: the picture itself, else an index into its package
    int32_t x = 0, y = 0;  // where it sits inside the part
    int32_t source_x = 0, source_y = 0, source_width = 0, source_height = 0;
    constexpr bool operator==(const CutOut&) const = default;
};

// The picture consists of parts: either blocks of one size, row by row, or free rectangles. Each part
// has layers of cut-outs, drawn in order.
class ImageLayout {
public:
    struct Region {
        int32_t x = 0, y = 0, width = 0, height = 0;
        constexpr bool operator==(const Region&) const = default;
    };

    // Throws an EOFException when the data ends too early.
    static std::shared_ptr<const ImageLayout> Read(std::span<const uint8_t> data);

    int32_t block_width = -1, block_height = -1;  // −1: free rectangles
    int32_t columns = 0, rows = 0;                // of blocks
    std::vector<Region> regions;                  // of free rectangles

    bool HasBlocks() const { return block_width >= 0; }
    int32_t FindRegion(const Region& region) const;  // −1 when it is none of the parts
    std::span<const CutOut> GetLayers(int32_t part) const;
    std::span<const CutOut> GetLayers(int32_t column, int32_t row) const;  // empty outside the picture

private:
    std::vector<CutOut> cut_outs_;
    std::vector<uint32_t> ends_;  // of each part in cut_outs_
};

}  // namespace library
