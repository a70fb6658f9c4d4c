// Between pixels of the world, cells, the places within them, and depths. As in ViewMode the order of the float
// operations is part of the game.
#include <cmath>

#include "framework/map/vf_map.h"
#include "framework/world/world_component.h"
#include "library/app/canvas.h"
#include "library/types/graph.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::Deref;
using library::Dir;
using library::Location;
using library::Point;
using library::PointF;
using library::ToInt;
using Modes = ViewMode::Modes;

namespace {

constexpr int32_t SHIFT = ViewMode::SHIFT;

}  // namespace

// --- Cells --------------------------------------------------------------------------------------------------

PointF VfMap::GetCellPositionF(float xi, float yi) const {
    // With the steps (30, 15) and (-30, 15), the cell (2, 1) lies at (30, 45): 2 * 30 - 30 and 2 *
    // 15 + 15.
    const PointF x_step = GetViewMode().XStep, y_step = GetViewMode().YStep;
    return {xi * x_step.X + yi * y_step.X, xi * x_step.Y + yi * y_step.Y};
}

Point VfMap::GetCellCenter(int32_t xi, int32_t yi) const {
    const ViewMode& view = GetViewMode();
    const Point p = GetCellPosition(xi, yi);
    // A cell's position is the upper left corner of its picture, and one XStep leads from there to
    // the middle: with (30, 15), a cell at (30, 45) has its center at (60, 60).
    if (view.Mode == Modes::Isometric) return {p.X + view.XStep.X, p.Y + view.XStep.Y};
    if (view.Mode == Modes::Diagonal) return {p.X + view.ChipSize.Width / 2, p.Y + view.ChipSize.Height / 2};
    return p;
}

// A raised floor is drawn higher up and hides cells behind it. So the three cells in front of the
// flat hit are tried in turn, and the first whose height leads to another cell wins.
Location VfMap::GetTouchedCell(float x, float y) const {
    const ViewMode& view = GetViewMode();
    const Location flat = view.GetCell(x, y);
    for (const Location& front : {Location(0, 1), Location(1, 0), Location(1, 1)}) {
        const Location cell = flat + front;
        if (!Lot.Get(cell.Xi, cell.Yi)) continue;
        const VfMapChip* const chip = GetChipFromLocation(cell.Xi, cell.Yi);
        // Adding the floor's height undoes its raising. A cell without a chip has the height 0,
        // gives the flat cell again and so never wins.
        const Location raised = view.GetCell(x, y + static_cast<float>(chip ? chip->GetFloorHeight() : 0));
        if (raised != flat) return raised;
    }
    return flat;
}

// As far as places are concerned, a cell lies one pixel to the upper left of its picture.
CellCore VfMap::GetCellCore(const Location& cell) const {
    const ViewMode& view = GetViewMode();
    const PointF step = view.XStep, center = GetCellCenter(cell.Xi, cell.Yi);
    const bool is_rhombus =
        view.Mode == Modes::Isometric && view.offset_ == Point() && view.YStep == Point(-view.XStep.X, view.XStep.Y);
    // The last value is set only if the picture is a true rhombus: no offset, and a YStep that
    // mirrors XStep. An XStep of (30, 15) then gives the ratio 2 and the size 28.5, and any other
    // view gives 0.
    return {center.X - 1, center.Y - 1, step.X / step.Y, is_rhombus ? step.X * 0.95f : 0};
}

PointF VfMap::GetCellLocationF(float x, float y) const {
    const ViewMode& view = GetViewMode();
    // Outside the isometric view the result is a whole cell. Only the isometric one keeps the
    // fraction within the cell, once SHIFT is taken off again.
    if (view.Mode != Modes::Isometric) return Point(view.GetCell(x, y));
    const PointF cell = view.GetShiftedCell(x, y);
    return {cell.X - SHIFT, cell.Y - SHIFT};
}

Location VfMap::GetCursorLocation() const { return GetCellLocation(Deref(World).Cursor(), true); }

bool VfMap::CheckCursorDataRange() const {
    const Location loc = GetCursorLocation();
    return CheckDataRange(loc.Xi, loc.Yi);
}

bool VfMap::CheckCellTouch(int32_t xi, int32_t yi, int32_t width, int32_t height, float tx, float ty) const {
    if (height < 1) return false;
    // A finger may miss by 20 pixels of the screen. A mouse does not.
    const bool is_finger = library::Canvas::GetInstance().IsPlayedByFinger();
    // The zoom is in percent: at 100 the margin is 20 pixels of the world, at 200 it is 10, which
    // is the same width on the screen.
    const int32_t m = is_finger ? library::Div(2000, Deref(World).Camera.Zoom()) : 0;
    const int32_t w = SIZE_W(), h = SIZE_H();
    for (int32_t y = yi; y < yi + height; ++y) {
        for (int32_t x = xi; x < xi + width; ++x) {
            const VfMapChip* const chip = GetChipFromLocation(x, y);
            const Point p = GetCellPosition(x, y), up(0, chip ? chip->GetFloorHeight() : 0);
            // For a cell of 60 x 30 at (0, 0) and no margin, the corners are (30, 0), (60, 15),
            // (30, 30) and (0, 15).
            const Point top = p + Point(w / 2, -m), right = p + Point(w + m, h / 2);
            const Point bottom = p + Point(w / 2, h + m), left = p + Point(-m, h / 2);
            const PointF diamond[] = {top, right, bottom, left};
            // On a raised floor the upper corners move up and the lower ones stay, so the sides of
            // the block can be touched as well. This gives six corners in place of four.
            const PointF block[] = {top - up, right - up, right, bottom, left, left - up};
            using Outline = std::span<const PointF>;
            if (library::VelmoMath::IsContainPoint(up.Y < 1 ? Outline(diamond) : Outline(block), tx, ty)) return true;
        }
    }
    return false;
}

// --- Places within a cell -----------------------------------------------------------------------------------

void VfMap::GetGridLocation(const PointF& pos, Location& loc, Location& grid) const {
    // Splits a cell into 3 x 3 places, each a small cell with steps of a third. This is the
    // inverse of GetGridPosition, and the two must be changed together.
    const PointF x_step = PointF(GetViewMode().XStep) / 3.0f, y_step = PointF(GetViewMode().YStep) / 3.0f;
    const float a = x_step.X, b = x_step.Y, c = y_step.X, d = y_step.Y;
    loc = GetCellLocation(pos);
    const PointF p = GetCellPosition(loc);
    // The box of the place (0, 0) starts two small steps to the right of the cell's position, and
    // that is taken off here.
    const float dx = pos.X - p.X - 2 * a, dy = pos.Y - p.Y;
    // The half stands for steps that mirror each other, where c is -a and d is b. With a = 10 and
    // b = 5, the center of the place (1, 2) has dx = 0 and dy = 20, which gives 1.5 and 2.5 beyond
    // SHIFT, so 1 and 2. The 0.0001 lifts values that rounding left just under a whole number.
    const float gx = (2 * SHIFT * a + dx - dy * c / d - a) / a * 0.5f + 0.0001f;
    const float gy = (2 * SHIFT * d + d + dy - b * dx / a) / d * 0.5f + 0.0001f;
    // A point on the very edge can come out as -1 or 3, and is pulled back into the cell.
    grid = {std::clamp(ToInt(gx) - SHIFT, 0, 2), std::clamp(ToInt(gy) - SHIFT, 0, 2)};
}

PointF VfMap::GetGridPosition(const Location& loc, const Location& grid) const {
    const PointF x_step = PointF(GetViewMode().XStep) / 3.0f, y_step = PointF(GetViewMode().YStep) / 3.0f;
    const PointF place = Point(grid);
    // With an XStep of (30, 15), the place (0, 0) lies at (20, 0) from the cell's position, and
    // GetGridCenter adds (10, 5) to that.
    return PointF(GetCellPosition(loc)) +
           PointF(2 * x_step.X + x_step.X * place.X + y_step.X * place.Y, x_step.Y * place.X + y_step.Y * place.Y);
}

PointF VfMap::GetGridCenter(const Location& loc, const Location& grid) const {
    const PointF x_step = GetViewMode().XStep;
    return GetGridPosition(loc, grid) + PointF(x_step.X / 3, x_step.Y / 3);
}

// --- Depths -------------------------------------------------------------------------------------------------

int32_t VfMap::GetDepthOffset(DepthLayer layer) const {
    const bool delux = DepthMode() == DepthModes::Delux;
    switch (layer) {
    case DepthLayer::Under: return -100;
    // Delux has depth units of its own, while the other modes count in pixels of the world. So the
    // offsets are in the unit that GetDepthLocation adds them to.
    case DepthLayer::Normal: return delux ? DEPTH_CELL_PADDING : GetViewMode().YStep.Y;
    case DepthLayer::Top: return delux ? DEPTH_CELL_PADDING + DEPTH_CELL : 2 * GetViewMode().YStep.Y - 1;
    default: return 0;
    }
}

float VfMap::GetDepthLocation(int32_t xi, int32_t yi, DepthLayer layer) const {
    // In Delux all cells on a diagonal share a base: (3, 1) and (2, 2) both get 4 *
    // DEPTH_DIAGONAL. Otherwise the pixel row of the cell decides.
    const int32_t base = DepthMode() == DepthModes::Delux ? (xi + yi) * DEPTH_DIAGONAL : GetCellPosition(xi, yi).Y;
    return static_cast<float>(base + GetDepthOffset(layer));
}

float VfMap::GetDepthPosition(const PointF& pos) const {
    if (DepthMode() != DepthModes::Delux) return pos.Y;
    const Location loc = GetCellLocation(pos);
    const float down = pos.Y - static_cast<float>(GetCellPosition(loc).Y);
    // Within its cell a thing gets deeper the lower it stands, by DEPTH_CELL over the height of a
    // cell. It starts from the same padding as the Normal layer.
    return library::Graph::Easing(0.0f, float{DEPTH_CELL}, static_cast<float>(SIZE_H()), down, 0.0f) +
           DEPTH_CELL_PADDING + static_cast<float>((loc.Xi + loc.Yi) * DEPTH_DIAGONAL);
}

float VfMap::GetDepthPosition(const PointF& pos, int32_t radius) const {
    if (DepthMode() != DepthModes::Delux) return pos.Y;
    const Location loc = GetCellLocation(pos);
    const VfMapChip* const chip = GetChipFromLocation(loc.Xi, loc.Yi);
    const auto touches_wall = [&](int32_t dir, int32_t dx) {
        // A wall is touched if the cell has a border on that side and a point the radius away lies
        // in another cell.
        return chip && chip->GetBorder(dir) && GetCellLocation(pos.X + static_cast<float>(dx), pos.Y) != loc;
    };
    if (touches_wall(Dir::DOWN, -radius) || touches_wall(Dir::RIGHT, radius)) {
        // This is less than the Normal depth of the same cell by three paddings, so the thing
        // sorts behind what stands there.
        return static_cast<float>((loc.Xi + loc.Yi) * DEPTH_DIAGONAL - 2 * DEPTH_CELL_PADDING);
    }
    return GetDepthPosition(pos);
}

// --- Walking ------------------------------------------------------------------------------------------------

int32_t VfMap::GetDirect(float vx, float vy) const {
    if (vx == 0 && vy == 0) return -1;
    const PointF step = GetViewMode().XStep;
    // Measures the movement against both axes of the cells. With a step of (2, 1), the movement
    // (2, 1) gives 4 and 0, which is RIGHT, and (-2, 1) gives 0 and 2, which is DOWN.
    const float across = vx + vy * step.X / step.Y, down = vy - vx * step.Y / step.X;
    if (std::abs(across) > std::abs(down)) return across >= 0 ? Dir::RIGHT : Dir::LEFT;
    // Where both are equally large, the answer is UP.
    return std::abs(across) < std::abs(down) && down >= 0 ? Dir::DOWN : Dir::UP;
}

int32_t VfMap::GetMoveFrames(int32_t targetDistance, float speed) const {
    // The length of one step over the speed, times the number of cells: a step of (4, 3) is 5
    // long, so 4 cells at speed 2 take 10 frames. The speed must not be 0.
    return ToInt(GetViewMode().XStep.Length() / speed * static_cast<float>(targetDistance));
}

}  // namespace framework
