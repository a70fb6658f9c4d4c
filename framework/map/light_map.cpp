/*
 * Collects light in two buffers between BeginUpdate and EndUpdate and then writes the result into
 * the cells of the map. surfaceBuffer_ starts with the ambient colour of each cell, pointBuffer_
 * with black at the upper corner of each cell. The border lines must be there before the lamps,
 * because AddPointLight tests them at once and keeps only the sums. EndUpdate averages the corners
 * of a cell, adds that to its surface and closes the update. updateArea_ limits the work of all
 * these steps.
 */
#include "framework/map/light_map.h"

#include <algorithm>
#include <optional>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "library/types/graph.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::Color;
using library::Dir;
using library::Grid;
using library::Point;

namespace {

// The corners of a cell, which are the upper corners of these cells.
constexpr std::array<std::array<int32_t, 2>, 4> CORNERS = {{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};

// The corner has the height of the cell's position and stands one XStep.X to the right of it.
Point GetCorner(const VfMap& map, int32_t x, int32_t y) {
    return map.GetCellPosition(x, y) + Point(map.GetViewMode().XStep.X, 0);
}

}  // namespace

// The channels go through a Color and back, so the element itself loses what was above 255: a
// later Add starts from the limited value.
int32_t LightMap::ColorElement::GetArgbColor() {
    const Color color(r, g, b, a);
    Set(color.R(), color.G(), color.B(), color.A());
    return color;
}

std::string LightMap::ColorElement::ToString() const {
    return "ARGB(" + std::to_string(a) + "," + std::to_string(r) + "," + std::to_string(g) + "," + std::to_string(b) +
           ")";
}

void LightMap::BeginUpdate(int32_t defaultSurfaceColor) { BeginUpdate(map_->WholeArea(), defaultSurfaceColor); }

// The buffers are [row][column] and are made anew only when the size of the map has changed, so a
// partial update keeps the light outside its area. The reset begins one cell before the area on
// the left and upper side.
void LightMap::BeginUpdate(const library::Rect& area, int32_t defaultSurfaceColor) {
    const int32_t width = map_->Width(), height = map_->Height();
    if (surfaceBuffer_.Rows() != height || surfaceBuffer_.Columns() != width) {
        surfaceBuffer_ = pointBuffer_ = Grid<ColorElement>(height, width);
    }
    defaultColor_ = defaultSurfaceColor;
    for (int32_t y = std::max(area.Y - 1, 0); y < std::min(area.Bottom(), height); ++y) {
        for (int32_t x = std::max(area.X - 1, 0); x < std::min(area.Right(), width); ++x) {
            surfaceBuffer_[y][x].Set(defaultColor_.R(), defaultColor_.G(), defaultColor_.B());
            pointBuffer_[y][x].Set(0, 0, 0);
        }
    }
    // Walls of the last update would otherwise go on shading, so they have to be added again after
    // each BeginUpdate.
    borderLines_.clear();
    updateArea_ = area;
    beginUpdate_ = true;
}

// Does nothing without an open update, so a second call cannot add the corner light to the
// surfaces twice.
void LightMap::EndUpdate() {
    if (!beginUpdate_) return;
    map_->ForEachCell(updateArea_, [this](VfMapChip& cell) {
        const int32_t x = cell.Xi(), y = cell.Yi();
        ColorElement sum;
        for (const auto& [dx, dy] : CORNERS) {
            // Cells in the last column or row of the map have fewer corners in the buffer. Their
            // mean is taken over those that exist, at least the cell's own, so the divisor is not
            // 0.
            if (!map_->CheckDataRange(x + dx, y + dy)) continue;
            const ColorElement& corner = pointBuffer_[y + dy][x + dx];
            sum.Add(corner.r, corner.g, corner.b, 1);  // its alpha counts them
        }
        ColorElement& surface = surfaceBuffer_[y][x];
        // With corners of 100, 100, 0 and 0 the surface gains 50. The alpha added is 0, so that
        // the count in sum.a does not get into the colour.
        surface.Add(sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, 0);
        cell.SurfaceColor = surface.GetArgbColor();
        const ColorElement& point = pointBuffer_[y][x];
        // The point colour takes the cell's own upper corner alone, not the mean, on top of the
        // ambient colour.
        cell.PointColor = Color(defaultColor_.R() + point.r, defaultColor_.G() + point.g, defaultColor_.B() + point.b);
    });
    beginUpdate_ = false;
}

void LightMap::CheckOpen() const {
    if (!beginUpdate_) throw library::StateError("BeginUpdate を呼び出してください");
}

Grid<LightMap::ColorElement>& LightMap::UpdatingSurfaceColor() {
    CheckOpen();
    return surfaceBuffer_;
}

Grid<LightMap::ColorElement>& LightMap::UpdatingPointColor() {
    CheckOpen();
    return pointBuffer_;
}

// Replaces the ambient colour of one cell. It belongs after BeginUpdate, which would overwrite it,
// and EndUpdate still adds the light of the corners.
void LightMap::SetSurfaceColor(int32_t xi, int32_t yi, int32_t r, int32_t g, int32_t b) {
    surfaceBuffer_[yi][xi].Set(r, g, b);
}

void LightMap::SetSurfaceColor(int32_t xi, int32_t yi, Color color) {
    SetSurfaceColor(xi, yi, color.R(), color.G(), color.B());
}

// Replaces the light that lamps have left on these corners; lamps added later come on top.
// Neighbouring cells share the corners, so their mean changes too.
void LightMap::SetPointColor(int32_t xi, int32_t yi, int32_t r, int32_t g, int32_t b) {
    for (const auto& [dx, dy] : CORNERS) {
        if (map_->CheckDataRange(xi + dx, yi + dy)) pointBuffer_[yi + dy][xi + dx].Set(r, g, b);
    }
}

void LightMap::SetPointColor(int32_t xi, int32_t yi, Color color) {
    SetPointColor(xi, yi, color.R(), color.G(), color.B());
}

void LightMap::AddBorderLine(Point p1, Point p2) { borderLines_.push_back({p1, p2}); }

// Works on updateArea_, so BeginUpdate must come first. The range includes the cell behind the
// area, whose left or upper side is the area's far edge: X = 5 and Right() = 8 give the columns 4
// to 8, as far as the map has them.
void LightMap::AddBorderLines(std::span<const int32_t> models) {
    const int32_t left = std::max(updateArea_.X - 1, 0), right = std::min(updateArea_.Right(), map_->Width() - 1);
    const int32_t top = std::max(updateArea_.Y - 1, 0), bottom = std::min(updateArea_.Bottom(), map_->Height() - 1);
    for (int32_t x = left; x <= right; ++x) AddBorderRuns(models, Dir::LEFT, x, top, bottom);
    for (int32_t y = top; y <= bottom; ++y) AddBorderRuns(models, Dir::UP, y, left, right);
}

// Along the left side of a column or the upper side of a row; edges that follow each other become one line. It lies a
// little outside, so that the corners on it belong to its inner side.
void LightMap::AddBorderRuns(std::span<const int32_t> models, int32_t side, int32_t line, int32_t first, int32_t last) {
    // A cell without a model has −1 and does not count, even if the list holds −1.
    const auto is_marked = [&](const VfMapChip* cell) {
        return cell && cell->ModelId() != -1 && std::ranges::find(models, cell->ModelId()) != models.end();
    };
    const auto [dx, dy] = library::At(Dir::CELL_OFFSET, side);
    std::optional<Point> start;
    // Goes one step past the end, where no cell is read and shades is false, so that a run
    // reaching the last cell is closed as well.
    for (int32_t along = first; along <= last + 1; ++along) {
        const int32_t x = side == Dir::LEFT ? line : along, y = side == Dir::LEFT ? along : line;
        const VfMapChip* const cell = along <= last ? map_->GetChipFromLocation(x, y) : nullptr;
        // The wall may stand on either side of the edge. Looking at the neighbour too lets the
        // left and upper sides do for both cells.
        const bool shades =
            cell && cell->GetBorder(side) && (is_marked(cell) || is_marked(map_->GetChipFromLocation(x + dx, y + dy)));
        // Only a change matters: if the cells 3 to 5 shade, the line starts at the corner of 3 and
        // ends at the corner of 6.
        if (shades == start.has_value()) continue;
        const Point corner = GetCorner(*map_, x, y) + Point(side == Dir::LEFT ? -2 : 2, -1);
        if (start) AddBorderLine(*start, corner);
        start = shades ? std::optional(corner) : std::nullopt;
    }
}

// One line between the corner and the lamp takes all of its light; there is no half shade.
bool LightMap::IsShaded(Point corner, Point light) const {
    return std::ranges::any_of(borderLines_, [&](const std::array<Point, 2>& line) {
        return library::VelmoMath::CheckHitLine(line[0], line[1], corner, light).IsHit();
    });
}

void LightMap::AddPointLight(Point pos, Color color, int32_t radius) {
    AddPointLight(pos, color.R(), color.G(), color.B(), radius);
}

void LightMap::AddPointLight(Point pos, int32_t r, int32_t g, int32_t b, int32_t radius) {
    // Empty buffers mean that no update was begun, and CheckOpen throws, or that the map has no
    // cells to light.
    if (surfaceBuffer_.IsEmpty()) return CheckOpen();
    const ViewMode& view = map_->GetViewMode();
    // The cells straight above and below the lamp at this distance give the first and last column
    // and row to look at.
    const int32_t reach = radius + 3 * view.YStep.Y;
    const library::Location first = map_->GetCellLocation(library::PointF(pos - Point(0, reach)), false);
    const library::Location last = map_->GetCellLocation(library::PointF(pos + Point(0, reach)), false);
    const auto column = [this](int32_t x) { return std::clamp(x, 0, map_->Width() - 1); };
    const auto row = [this](int32_t y) { return std::clamp(y, 0, map_->Height() - 1); };
    // Both are clamped to the map first, so the limits of the area, which may reach one cell
    // outside, cannot lead to an index outside the buffer.
    const int32_t left = std::max(column(first.Xi), updateArea_.X - 1),
                  top = std::max(row(first.Yi), updateArea_.Y - 1);
    const int32_t right = std::min(column(last.Xi), updateArea_.Right());
    const int32_t bottom = std::min(row(last.Yi), updateArea_.Bottom());

    const auto full = static_cast<float>(view.XStep.X / 2);  // up to here it has all its strength
    for (int32_t y = top; y <= bottom; ++y) {
        for (int32_t x = left; x <= right; ++x) {
            const Point corner = GetCorner(*map_, x, y);
            // In 64 bits, since the squares of world distances can pass 32.
            const int64_t dx = int64_t{corner.X} - pos.X, dy = int64_t{corner.Y} - pos.Y, square = dx * dx + dy * dy;
            // The cheap test of distance comes first, as IsShaded may go through all lines. A
            // corner exactly at the radius gets nothing.
            if (square >= int64_t{radius} * radius || IsShaded(corner, pos)) continue;
            const float distance = library::FastMath::Sqrt(static_cast<float>(square));
            // With a radius of 60 and full = 10, a corner 35 away is at 25 of 50 on the way from
            // 100 to 0 percent.
            const int32_t strength = library::ToInt(
                library::Graph::Easing(100.0f, 0.0f, static_cast<float>(radius) - full, distance - full, 40.0f));
            // Multiplied before the division, or each strength below 100 would become 0: 50 × 255
            // / 100 is 127. Lamps add up here without a limit.
            pointBuffer_[y][x].Add(strength * r / 100, strength * g / 100, strength * b / 100);
        }
    }
}

}  // namespace framework
