/*
 * Cuts the picture of a mover into upright strips, each with the depth at which it is drawn. The
 * two short overloads only supply a rectangle relative to the mover; the last one moves it into
 * the world, looks at the cells under its left and right edge, and cuts strips off until the rest
 * gets the mover's own depth. The cutters share `left` and `right`, the bounds of what is not yet
 * given away.
 */
#include "framework/mapobjects/render_partition.h"

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/map_object.h"
#include "library/media/seb.h"

namespace framework {

using library::Dir;
using library::Location;
using library::RectF;
using library::Seb;

namespace {

constexpr float MARGIN = 100;  // around the picture, for whatever is drawn with it
constexpr float TALLNESS = 50;

Location GetStep(const VfMapChip& from, const VfMapChip& to) { return {to.Xi() - from.Xi(), to.Yi() - from.Yi()}; }

// Two cells without a building do not count as sharing one, though both pointers are null.
bool ShareBuilding(const VfMapChip& a, const VfMapChip& b) { return a.Building() && a.Building() == b.Building(); }

}  // namespace

std::vector<RenderPartition> MapObject::GetRenderPartition(int32_t radius) const {
    const auto r = static_cast<float>(radius);
    // A radius of 20 gives a box 40 wide and 50 high that ends at the mover's feet.
    return GetRenderPartition(RectF(-r, -TALLNESS, 2 * r, TALLNESS));
}

std::vector<RenderPartition> MapObject::GetRenderPartition(const Seb& seb, int32_t frame) const {
    return GetRenderPartition(RectF(seb.GetPixelRect(frame)));
}

// Strips are cut off the left and the right side. One that reaches behind a wall lies behind the cell; one that
// reaches over the cell in front takes the depth of that.
std::vector<RenderPartition> MapObject::GetRenderPartition(RectF rc) const {
    rc.X += Position.X;
    rc.Y += Position.Y - Position.H - static_cast<float>(GetFloorHeight()) - MARGIN;
    rc.Height += 2 * MARGIN;
    // `rc` itself is not widened sideways, because its edges are the points where the neighbouring
    // cells are looked up below.
    float left = rc.X - MARGIN, right = rc.Right() + MARGIN;
    std::vector<RenderPartition> strips;
    const auto cut_left = [&](float depth, float x) {
        // The old bound becomes one edge of the strip and `x` the new bound: with `left` at 10 and
        // `x` at 40 the strip runs from 10 to 40, and the rest begins at 40.
        strips.emplace_back(depth, std::exchange(left, x), rc.Y, x, rc.Bottom());
    };
    const auto cut_right = [&](float depth, float x) {
        strips.emplace_back(depth, x, rc.Y, std::exchange(right, x), rc.Bottom());
    };

    const VfMapChip* const own = GetMapchip();
    const VfMapChip* const west = Map->GetChip(rc.X, Position.Y);
    const VfMapChip* const east = Map->GetChip(rc.Right(), Position.Y);
    if (own && west && east) {
        const float behind = own->GetDepth(DepthLayer::Normal) - 1;
        const auto middle = static_cast<float>(Map->GetCellCenter(own->Xi(), own->Yi()).X);
        const bool spans_middle = rc.X <= middle && middle <= rc.Right();
        if (!ShareBuilding(*own, *west)) {
            const Location step = GetStep(*own, *west);
            if ((step == Location(-1, 0) && !own->GetBorder(Dir::LEFT) && west->GetBorder(Dir::DOWN)) ||
                (step == Location(-1, 1) && west->GetBorder(Dir::UP))) {
                cut_left(behind, static_cast<float>(own->X()));
            } else if (step == Location(0, 1) && !own->GetBorder(Dir::DOWN)) {
                // When the picture lies wholly to one side of the cell's middle, the strip takes
                // all that is left. `left` then equals `right`, and the tests below skip the east
                // side and the rest.
                cut_left(Map->GetDepthPosition(rc.X, Position.Y, Position.H), spans_middle ? middle : right);
            }
        }
        if (left < right && !ShareBuilding(*own, *east)) {
            const Location step = GetStep(*own, *east);
            if ((step == Location(0, -1) && !own->GetBorder(Dir::UP) && east->GetBorder(Dir::RIGHT)) ||
                (step == Location(1, -1) && east->GetBorder(Dir::LEFT))) {
                cut_right(behind, static_cast<float>(Map->GetCellPosition(own->Xi() + 1, own->Yi() - 1).X));
            } else if (step == Location(1, 0) && !own->GetBorder(Dir::RIGHT)) {
                cut_right(Map->GetDepthPosition(rc.Right(), Position.Y, Position.H), spans_middle ? middle : left);
            }
        }
    }
    // Also the only strip, over the full width, when one of the three cells is missing.
    if (left < right) cut_left(GetDepth(), right);
    return strips;
}

}  // namespace framework
