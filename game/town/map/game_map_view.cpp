// Where the view may go: never far out into the sky that lies around the known land.
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "game/town/map/game_map.h"

namespace game {

namespace {

using library::PointF;
using library::RectF;

// The share of the view by which more of it may be seen than with the town in the middle. With less, a corner of the
// town could not be brought clear of the bars in every window.
constexpr float MORE_SKY = 0.25f;

// Straight away from each edge and each corner of the land, which lies on a corner itself.
constexpr float ACROSS = 0.894f, ALONG = 0.447f;
constexpr std::array<std::array<float, 2>, 12> WAYS_BACK = {{{ALONG, ACROSS},
                                                             {-ALONG, ACROSS},
                                                             {ALONG, -ACROSS},
                                                             {-ALONG, -ACROSS},
                                                             {0, 1},
                                                             {0, -1},
                                                             {1, 0},
                                                             {-1, 0},
                                                             {ACROSS, ALONG},
                                                             {-ACROSS, ALONG},
                                                             {ACROSS, -ALONG},
                                                             {-ACROSS, -ALONG}}};

// What is left of a shape on one side of a line across the world. `get` reads the coordinate that counts.
template <class Get>
void Cut(std::vector<PointF>& shape, float line, bool keeps_greater, Get get) {
    std::vector<PointF> left;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const PointF from = shape[i], to = shape[(i + 1) % shape.size()];
        const float a = get(from) - line, b = get(to) - line;
        if (keeps_greater ? a >= 0 : a <= 0) left.push_back(from);
        if ((a < 0 && b > 0) || (a > 0 && b < 0)) left.push_back(from + (to - from) * (a / (a - b)));
    }
    shape = std::move(left);
}

float MeasureArea(const std::vector<PointF>& shape) {
    float twice = 0;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const PointF a = shape[i], b = shape[(i + 1) % shape.size()];
        twice += a.X * b.Y - b.X * a.Y;
    }
    return std::abs(twice) / 2;
}

// Of a part of the world: 1 where none of this land lies.
float MeasureSky(const GameMap& map, const std::vector<library::Rect>& land, const RectF& view) {
    float seen = 0;
    for (const library::Rect& cells : land) {
        const auto corner = [&](int32_t xi, int32_t yi) {
            return PointF(map.GetCellPosition(xi, yi)) + PointF(GameMap::STEP_X, 0);
        };
        std::vector<PointF> shape = {corner(cells.X, cells.Y), corner(cells.Right(), cells.Y),
                                     corner(cells.Right(), cells.Bottom()), corner(cells.X, cells.Bottom())};
        const auto across = [](const PointF& at) { return at.X; };
        const auto down = [](const PointF& at) { return at.Y; };
        Cut(shape, view.Left(), true, across);
        Cut(shape, view.Right(), false, across);
        Cut(shape, view.Top(), true, down);
        Cut(shape, view.Bottom(), false, down);
        seen += MeasureArea(shape);
    }
    return 1 - seen / (view.Width * view.Height);
}

}  // namespace

// The areas that are drawn, joined into few rectangles of cells.
std::vector<library::Rect> GameMap::GetKnownLand() const {
    std::vector<library::Rect> land;
    for (const std::vector<Area>& row : areaMap_) {
        const std::size_t first = land.size();
        for (const Area& area : row) {
            if (area.state_ == Area::STATE_UNFINDED) continue;
            const library::Rect cells = area.GetCells();
            if (land.size() > first && land.back().Right() == cells.X) land.back().Width += cells.Width;
            else land.push_back(cells);
        }
        const auto continues = [&](const library::Rect& above) {
            return above.X == land[first].X && above.Width == land[first].Width && above.Bottom() == land[first].Y;
        };
        if (land.size() != first + 1 || first == 0 || !continues(land[first - 1])) continue;
        land[first - 1].Height += land[first].Height;
        land.pop_back();
    }
    return land;
}

// The shortest way back is taken, so that the view slides along the land's edge.
PointF GameMap::KeepInSight(const PointF& middle, const library::Size& seen) const {
    constexpr float FIRST_STEP = 16, FARTHEST = 2048, EXACT = 0.5f;  // pixels
    if (areaMap_.empty() || seen.Width < 1 || seen.Height < 1) return middle;
    const std::vector<library::Rect> land = GetKnownLand();
    const auto get_sky = [&](const PointF& at) {
        const auto width = static_cast<float>(seen.Width), height = static_cast<float>(seen.Height);
        return MeasureSky(*this, land, {at.X - width / 2, at.Y - height / 2, width, height});
    };
    if (get_sky(middle) <= MORE_SKY) return middle;
    const library::Point town = Lot.Range().Center();
    const PointF home = GetCellCenter(town.X, town.Y);
    const float most = get_sky(home) + MORE_SKY;
    if (get_sky(middle) <= most) return middle;

    PointF best = home;
    float least = (home - middle).Length();
    for (const std::array<float, 2>& way_back : WAYS_BACK) {
        const PointF back(way_back[0], way_back[1]);
        const auto is_far = [&](float way) { return get_sky(middle + back * way) > most; };
        float near = 0, far = FIRST_STEP;
        while (far < FARTHEST && is_far(far)) near = std::exchange(far, far * 2);
        if (far >= FARTHEST) continue;
        while (far - near > EXACT) (is_far((near + far) / 2) ? near : far) = (near + far) / 2;
        if (far < least) least = far, best = middle + back * far;
    }
    return best;
}

}  // namespace game
