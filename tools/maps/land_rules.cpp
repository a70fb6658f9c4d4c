// What the game needs of a land on which a capital is founded. It finds the first town by its wall, and counts the
// blocks of land that can be opened from there.
#include <algorithm>

#include "library/types/geometry/rect.h"
#include "tools/maps/map_folder.h"

namespace pack {

namespace {

using library::Point;
using library::Rect;
using std::to_string;

constexpr int32_t GROUND = 3, HUT = 6, WALL = 9;
constexpr int32_t BLOCK = 4;  // cells along the side of a block of land
constexpr int32_t GATE_WIDTH = 3;

bool IsRoad(int32_t id) { return id == 1 || id == 93; }
bool IsGate(int32_t id) { return id >= 90 && id <= 92; }

class Land {
public:
    Land(const library::Grid<int32_t>& ids, const Block& block) : ids_(ids), block_(block) {}

    void Check() {
        FindRing();
        CheckBlocks("columns", ring_.X, ring_.Width, ids_.Columns());
        CheckBlocks("rows", ring_.Y, ring_.Height, ids_.Rows());
        bool has_hut = false;
        ForEachCell([&](Point cell, int32_t id) {
            const bool within = cell.X >= ring_.X && cell.Y >= ring_.Y && cell.X <= Last().X && cell.Y <= Last().Y;
            const bool in_front = cell.X == Last().X || cell.Y == Last().Y;
            const bool on_ring = within && (in_front || cell.X == ring_.X || cell.Y == ring_.Y);
            if (on_ring && id != WALL && !IsGate(id)) Fail(cell, "the wall has a gap");
            if (IsGate(id) && !(within && in_front)) Fail(cell, "a gate stands in the wall's last row or column");
            if (id == HUT && !within) Fail(cell, "a hut stands outside the wall");
            has_hut |= id == HUT;
        });
        if (!has_hut) block_.head.Fail("the first residents need a hut");
        const int32_t gates =
            CheckSide({ring_.X, Last().Y}, {1, 0}, ring_.Width) + CheckSide({Last().X, ring_.Y}, {0, 1}, ring_.Height);
        if (gates == 0) block_.head.Fail("the wall needs a gate");
    }

private:
    template <class Visit>
    void ForEachCell(Visit visit) const {
        for (int32_t y = 0; y < ids_.Rows(); ++y) {
            for (int32_t x = 0; x < ids_.Columns(); ++x) visit(Point(x, y), ids_[y][x]);
        }
    }

    int32_t At(Point cell) const { return ids_[cell.Y][cell.X]; }
    Point Last() const { return {ring_.X + ring_.Width - 1, ring_.Y + ring_.Height - 1}; }

    [[noreturn]] void Fail(Point cell, const std::string& what) const {
        throw SourceError(library::At(block_.grid, cell.Y).place, "column " + to_string(cell.X + 1) + ": " + what);
    }

    void FindRing() {
        Point first(ids_.Columns(), ids_.Rows()), last(-1, -1);
        ForEachCell([&](Point cell, int32_t id) {
            if (id != WALL) return;
            first = {std::min(first.X, cell.X), std::min(first.Y, cell.Y)};
            last = {std::max(last.X, cell.X), std::max(last.Y, cell.Y)};
        });
        if (last.X < 0) block_.head.Fail("a land needs a wall around its first town");
        ring_ = {first.X, first.Y, last.X - first.X + 1, last.Y - first.Y + 1};
    }

    void CheckBlocks(const std::string& what, int32_t first, int32_t length, int32_t all) const {
        const int32_t before = first + 1, inside = length - 2, after = all - before - inside;
        const auto need = [&](bool holds, int32_t count, const std::string& rule) {
            if (!holds) block_.head.Fail("the " + to_string(count) + " " + what + " " + rule);
        };
        need(before > BLOCK && before % BLOCK != 0, before,
             "before the town must be more than 4, and no multiple of 4");
        need(inside > 0 && inside % BLOCK == 0, inside, "of the town must be a multiple of 4");
        need(after % BLOCK == 0, after, "behind the town must be a multiple of 4");
    }

    // One of the two sides that face the player. Answers how many gates it has.
    int32_t CheckSide(Point begin, Point along, int32_t length) const {
        const Point outward(along.Y, along.X);
        int32_t gate_cells = 0;
        for (int32_t i = 0; i < length; ++i) {
            const Point cell = begin + along * i, outside = cell + outward;
            if (IsGate(At(cell))) {
                if (gate_cells++ % GATE_WIDTH == GATE_WIDTH / 2) CheckRoad(cell, outward);
            } else if (outward.Y > 0 && (At(outside) == GROUND || IsRoad(At(outside)))) {
                Fail(outside, "the game takes the wall away above ground or a road");
            }
        }
        return gate_cells / GATE_WIDTH;
    }

    void CheckRoad(Point gate, Point outward) const {
        for (Point cell = gate - outward; cell.X < ids_.Columns() && cell.Y < ids_.Rows(); cell = cell + outward) {
            if (cell != gate && !IsRoad(At(cell)))
                Fail(cell, "a road must lead through the gate to the edge of the map");
        }
    }

    const library::Grid<int32_t>& ids_;
    const Block& block_;
    Rect ring_;  // the cells of the wall and all within
};

}  // namespace

void CheckLand(const library::Grid<int32_t>& ids, const Block& block) { Land(ids, block).Check(); }

}  // namespace pack
