// The wall. In the map's file it marks the first town; from then on it stands wherever closed land touches open land.
#include <array>
#include <optional>

#include "game/data/chip_model.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

struct Side {
    int32_t dx, dy;
};
constexpr Side ABOVE{0, -1}, BELOW{0, 1}, TO_LEFT{-1, 0}, TO_RIGHT{1, 0};

// The piece for a cell that has the town on both of these sides. The first that fits is taken.
struct WallPiece {
    Side one, other;
    int32_t frame;
};
constexpr int32_t FRONT_WALL = 0;
constexpr std::array<WallPiece, 12> WALL_PIECES = {{
    {TO_RIGHT, BELOW, 8},  // inner corners
    {TO_LEFT, ABOVE, 9},
    {TO_RIGHT, ABOVE, 10},
    {TO_LEFT, BELOW, 11},
    {ABOVE, ABOVE, FRONT_WALL},  // straight pieces
    {TO_LEFT, TO_LEFT, 1},
    {BELOW, BELOW, 2},
    {TO_RIGHT, TO_RIGHT, 3},
    {{-1, -1}, {-1, -1}, 4},  // outer corners
    {{1, 1}, {1, 1}, 5},
    {{-1, 1}, {-1, 1}, 6},
    {{1, -1}, {1, -1}, 7},
}};

bool IsInState(const LandArea* area, int32_t state) { return area && area->state_ == state; }

bool IsWay(const MapChip* chip) {
    return chip && (chip->ModelId() == ChipModel::ID_GROUND || chip->Check(ChipModel::FLAG_ROAD));
}

// None: no wall belongs there.
std::optional<int32_t> ChooseWallFrame(const GameMap& map, int32_t x, int32_t y) {
    const LandArea* const area = map.GetArea(x, y);
    if (!IsInState(area, LandArea::STATE_FINDED) && !IsInState(area, LandArea::STATE_LANDSCAPE)) return std::nullopt;
    const auto is_town = [&](Side side) {
        return IsInState(map.GetArea(x + side.dx, y + side.dy), LandArea::STATE_OPEND);
    };
    const auto piece =
        std::ranges::find_if(WALL_PIECES, [&](const WallPiece& p) { return is_town(p.one) && is_town(p.other); });
    if (piece == WALL_PIECES.end()) return std::nullopt;

    // The front wall leaves a gap for a way that comes from outside, and runs straight up to it.
    const LandArea* const outside = map.GetArea(x + 1, y + 1);
    if (is_town(ABOVE) && (!outside || outside->state_ == LandArea::STATE_LANDSCAPE)) {
        const auto way_at = [&](int32_t xi) { return IsWay(map.GetMapChipFromLocation(xi, y + 1)); };
        if (way_at(x)) return std::nullopt;
        if (way_at(x + 1) || way_at(x - 1)) return FRONT_WALL;
    }
    return piece->frame;
}

}  // namespace

void GameMap::UpdateWalls() {
    ChangeAtOnce([this] {
        ForEachChip(WholeArea(), [this](MapChip& chip) {
            if (chip.ModelId() == ChipModel::ID_WALL) Destruct(chip);
        });
        ForEachChip(WholeArea(), [this](MapChip& chip) {
            const std::optional<int32_t> frame = ChooseWallFrame(*this, chip.Xi(), chip.Yi());
            if (!frame || chip.Check(ChipModel::FLAG_LEFTOVER | ChipModel::FLAG_GATE)) return;
            if (chip.Building()) Destruct(chip);
            Build(ChipModel::ID_WALL, chip.Xi(), chip.Yi(), *frame, /*skip=*/true);
        });
        UpdateLot();
    });
}

library::Grid<uint8_t> GameMap::GetWallMap() const {
    std::vector<const MapChip*> open;
    ForEachChip(WholeArea(), [&](const MapChip& chip) {
        if (open.empty() && chip.Check(ChipModel::FLAG_HOUSE)) open.push_back(&chip);
    });
    if (open.empty()) throw library::FormatError("the map " + FileName() + " has no house");

    library::Grid<uint8_t> inside(Height(), Width());
    while (!open.empty()) {
        const MapChip& chip = *open.back();
        open.pop_back();
        if (chip.IsRampart() || std::exchange(inside[chip.Yi()][chip.Xi()], 1)) continue;
        for (const auto& [dx, dy] : library::Dir::CELL_OFFSET) {
            if (const MapChip* const next = GetMapChipFromLocation(chip.Xi() + dx, chip.Yi() + dy))
                open.push_back(next);
        }
    }
    return inside;
}

}  // namespace game
