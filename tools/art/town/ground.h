// The floor of the town: cells of grass, earth, stone and water, painted as one surface, so that
// borders can be soft where nature made them. It is calmer and lighter than all that stands on it.
#pragma once
#include "tools/art/base/picture.h"
#include "tools/art/base/season.h"

namespace art {

enum class Floor : uint8_t { Grass, Garden, Earth, Flags, Gravel, Water };

class Ground {
public:
    static constexpr int REACH = 40;       // cells from -REACH to REACH in both directions
    static constexpr int WATER_DEPTH = 8;  // pixels from the bank down to the water

    explicit Ground(Season season)
        : season_(season), cells_(std::size_t((2 * REACH + 1) * (2 * REACH + 1)), Floor::Grass) {}
    void Lay(Floor, int x, int y, int wide = 1, int deep = 1);
    Floor At(int x, int y) const;

    void Paint(Picture&) const;  // the picture's origin is the upper corner of cell (0, 0)
    static Point CellAt(int x, int y) {
        const Spot s = SpotAt(x, y);
        return {s.cellX, s.cellY};
    }

private:
    // A pixel of the ground: its cell, and its place in the cell in half pixels, 0 to 39.
    struct Spot {
        int cellX, cellY, u, v;
    };
    static Spot SpotAt(int x, int y);
    Floor Under(int x, int y) const;  // with the ragged borders of grass and earth
    bool OnBank(const Spot&) const;   // the strip of cut stone along water
    Colour ColourAt(int x, int y) const;
    Colour Grass(int x, int y) const;
    Colour WaterAt(int x, int y) const;
    void Strew(Picture&) const;
    const Picture* Litter(Floor, int chance) const;  // tufts, flowers, pebbles; chance 0 to 23
    Season season_;
    std::vector<Floor> cells_;
};

}  // namespace art
