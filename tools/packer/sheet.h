// One picture of a package while it is being filled.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "tools/packer/piece.h"

namespace pack {

inline constexpr int SEASONS = 4;
using Seasonal = std::array<Bitmap, SEASONS>;  // spring to winter, with one origin; they may differ in size

class Sheet {
public:
    explicit Sheet(int number) : number_(number) {}

    // Finds room for the whole bitmap, clear margins too, and answers the piece that shows it with its origin at the
    // set's. Equal pixels are kept once.
    Piece Add(const Bitmap& bitmap) { return Find({&bitmap, 1}); }
    Piece Add(const Seasonal& seasons);
    // The same with its upper left corner at a given place, for pictures whose layout the code knows.
    Piece Put(const Bitmap& bitmap, Point corner) { return Keep({&bitmap, 1}, corner); }
    // Whatever lies there, or in the picture that the code puts in this one's place.
    Piece Cut(Rect source, Point at = {}) const { return {number_, source, at}; }

    int Number() const { return number_; }
    Rect Area() const { return area_; }
    bool IsSeasonal() const;
    Bitmap Render(int season = 0) const;

private:
    struct Entry {
        Point corner;
        std::vector<Bitmap> looks;  // one, or one for each season
    };
    struct Shelf {
        int top, height, used;
    };

    Piece Find(std::span<const Bitmap> looks);
    Piece Keep(std::span<const Bitmap> looks, Point corner);
    Point MakeRoom(int width, int height);

    int number_;
    Rect area_;
    std::vector<Entry> entries_;
    std::vector<Shelf> shelves_;
};

}  // namespace pack
