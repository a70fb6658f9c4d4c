#include "tools/packer/family.h"

namespace pack {

Rect Mirrorable(Rect area) { return {area.x, area.y, area.w + area.w % 2, area.h}; }
Bitmap Mirrorable(const Bitmap& bitmap) { return bitmap.Within(Mirrorable(bitmap.Area())); }

Piece Family::Add(const std::vector<Bitmap>& bitmaps) {
    Rect area;
    for (const Bitmap& bitmap : bitmaps) area = Union(area, bitmap.Area());
    area = Mirrorable(area);
    const Rect source = plan_.Add(Bitmap(area, ++cells_)).source;  // unlike any before, so it gets a place of its own
    for (std::size_t i = 0; i < sheets_.size(); ++i) sheets_[i]->Put(bitmaps.at(i).Within(area), {source.x, source.y});
    return sheets_.at(0)->Cut(source, {area.x, area.y});
}

}  // namespace pack
