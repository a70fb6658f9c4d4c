// The cells of a map that the player may use. A lot in which nothing was set allows them all.
#pragma once

#include <vector>

#include "library/types/geometry/rect.h"

namespace framework {

class VfMap;

class MapLot {
public:
    explicit MapLot(const VfMap& map) : map_(map) {}

    void Clear();
    bool Get(int32_t xi, int32_t yi) const;        // false outside the map
    void Set(int32_t xi, int32_t yi, bool value);  // the range grows, whatever the value
    library::Rect Range() const;                   // around all cells that were set

    // Only the first cell of each row is saved: a game fills its lot again when the map is set up.
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

private:
    void Resize(int32_t width, int32_t height);
    bool InGrid(int32_t xi, int32_t yi) const { return xi >= 0 && xi < width_ && yi >= 0 && yi < height_; }

    const VfMap& map_;
    std::vector<bool> lot_;  // row by row
    int32_t width_ = 0, height_ = 0;
    library::Rect range_;
    bool empty_ = true;
};

}  // namespace framework
