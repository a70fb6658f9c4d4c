#include "tools/packer/sheet.h"

#include <algorithm>

namespace pack {

namespace {

constexpr int SHELF_WIDTH = 256;  // a wider bitmap has a shelf to itself
constexpr int GAP = 1;            // so that no neighbour bleeds in when a piece is scaled

}  // namespace

Piece Sheet::Add(const Seasonal& seasons) {
    Rect area;
    for (const Bitmap& season : seasons) area = Union(area, season.Area());
    std::vector<Bitmap> looks;
    for (const Bitmap& season : seasons) looks.push_back(season.Within(area));
    if (std::ranges::all_of(looks, [&](const Bitmap& look) { return look.HasPixelsOf(looks[0]); })) looks.resize(1);
    return Find(looks);
}

Piece Sheet::Find(std::span<const Bitmap> looks) {
    const Rect area = looks[0].Area();
    if (area.w <= 0 || area.h <= 0) return {};
    for (const Entry& entry : entries_) {
        if (std::ranges::equal(entry.looks, looks, &Bitmap::HasPixelsOf)) {
            return Cut({entry.corner.x, entry.corner.y, area.w, area.h}, {area.x, area.y});
        }
    }
    return Keep(looks, MakeRoom(area.w, area.h));
}

Piece Sheet::Keep(std::span<const Bitmap> looks, Point corner) {
    const Rect area = looks[0].Area(), source{corner.x, corner.y, area.w, area.h};
    // What is put below or beside a shelf's end closes the shelf.
    std::erase_if(shelves_, [&](const Shelf& shelf) {
        return source.Right() > shelf.used && source.y < shelf.top + shelf.height && source.Bottom() > shelf.top;
    });
    entries_.push_back({corner, {looks.begin(), looks.end()}});
    area_.w = std::max(area_.w, source.Right());
    area_.h = std::max(area_.h, source.Bottom());
    return Cut(source, {area.x, area.y});
}

Point Sheet::MakeRoom(int width, int height) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves_) {
        // The lowest shelf can still grow.
        const bool fits = height <= shelf.height || shelf.top + shelf.height == area_.h;
        if (fits && shelf.used + width <= SHELF_WIDTH &&
            (!best || (height <= shelf.height && shelf.height < best->height)))
            best = &shelf;
    }
    if (!best) best = &shelves_.emplace_back(Shelf{area_.h > 0 ? area_.h + GAP : 0, height, 0});
    const Point corner{best->used, best->top};
    best->used += width + GAP;
    best->height = std::max(best->height, height);
    return corner;
}

bool Sheet::IsSeasonal() const {
    return std::ranges::any_of(entries_, [](const Entry& entry) { return entry.looks.size() > 1; });
}

Bitmap Sheet::Render(int season) const {
    Bitmap sheet(area_);
    for (const Entry& entry : entries_) {
        const Bitmap& look = entry.looks[static_cast<std::size_t>(season) % entry.looks.size()];
        sheet.Draw(look, entry.corner - Point{look.Area().x, look.Area().y});
    }
    return sheet;
}

}  // namespace pack
