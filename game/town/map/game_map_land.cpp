// The grid of land areas, and how one of them becomes part of the town.
#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// The smallest rectangle around the cells that pass a test; Rect::Null when none does.
template <class Test>
library::Rect FindBounds(const GameMap& map, Test test) {
    // The bounds start inside out, so the first match sets all four. Right and bottom lie one past
    // the last cell: a single match at (3, 4) gives the rectangle (3, 4, 1, 1), and a right of 0
    // can only mean no match.
    int32_t left = map.Width(), top = map.Height(), right = 0, bottom = 0;
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        if (!test(chip)) return;
        left = std::min(left, chip.Xi());
        top = std::min(top, chip.Yi());
        right = std::max(right, chip.Xi() + 1);
        bottom = std::max(bottom, chip.Yi() + 1);
    });
    return right == 0 ? library::Rect::Null : library::Rect(left, top, right - left, bottom - top);
}

// Where the areas along one side of the map begin, and at last where they end. One begins just inside the back wall.
std::vector<int32_t> CutIntoBlocks(int32_t length, int32_t backWall, int32_t block, const std::string& file) {
    // With a length of 30, a back wall at 5 and blocks of 8, first is 6 and the cuts are 0, 6, 14,
    // 22 and 30. A first of 0 is refused because it would make an empty block at the start.
    const int32_t first = (backWall + 1) % block;
    if (first == 0 || (length - first) % block != 0) {
        throw library::FormatError("the map " + file + " cannot be divided into areas along its wall");
    }
    std::vector<int32_t> cuts = {0};
    for (int32_t at = first; at <= length; at += block) cuts.push_back(at);
    return cuts;
}

int32_t BlockOf(int32_t cell, int32_t firstEnd, int32_t block, std::size_t blocks) {
    // The first block may be shorter than the rest, so it is handled apart. With firstEnd 6 and
    // blocks of 8, cell 5 is in block 0, cells 6 to 13 in block 1 and cell 14 in block 2. The
    // clamp keeps the result a valid index.
    return std::clamp(cell < firstEnd ? 0 : (cell - firstEnd) / block + 1, 0, static_cast<int32_t>(blocks) - 1);
}

}  // namespace

void GameMap::OnInitialLoad() {
    initialLandSpace_ = GetLandSpace();
    const library::Rect ring = FindBounds(*this, [](const MapChip& chip) { return chip.IsRampart(); });
    const library::Rect gates = FindBounds(*this, [](const MapChip& chip) { return chip.Check(ChipModel::FLAG_GATE); });
    // Bounds no larger than those of the gates mean that there is no wall beside them. Both must
    // exist here, because the front walls and the cuts are measured from the ring.
    if (gates.IsEmpty() || ring == gates) throw library::FormatError("the map " + FileName() + " lacks wall or gate");
    wallRight_ = ring.Right() - 1;
    wallBottom_ = ring.Bottom() - 1;

    const std::vector<int32_t> xs = CutIntoBlocks(Width(), ring.X, Area::DefaultWidth, FileName());
    const std::vector<int32_t> ys = CutIntoBlocks(Height(), ring.Y, Area::DefaultHeight, FileName());
    // There is one cut more than there are blocks, as the last cut is the end of the map.
    areaMap_.assign(ys.size() - 1, std::vector<Area>(xs.size() - 1, Area(*this)));
    for (std::size_t row = 0; row + 1 < ys.size(); ++row) {
        for (std::size_t column = 0; column + 1 < xs.size(); ++column) {
            Area& area = areaMap_[row][column];
            area.mapXi_ = xs[column];
            area.mapYi_ = ys[row];
            area.width_ = xs[column + 1] - xs[column];
            area.height_ = ys[row + 1] - ys[row];
        }
    }
}

library::Size GameMap::GetLandSpace() const {
    const library::Rect land = FindBounds(*this, [](const MapChip& chip) {
        // Plain ground counts by its id; other cells are asked through their model, which can be
        // null. The left column and the top row are found separately, so the corner itself need
        // not be usable.
        return chip.ModelId() == ChipModel::ID_GROUND || (chip.Model() && chip.Model()->IsBuildEnable());
    });
    return {land.X, land.Y};
}

const GameMap::Area* GameMap::GetArea(int32_t xi, int32_t yi) const {
    // Before the land has been cut into areas there is nothing to look up, even for a cell on the
    // map.
    if (!CheckDataRange(xi, yi) || areaMap_.empty()) return nullptr;
    const library::Rect first = areaMap_[0][0].GetCells();
    const std::vector<Area>& row = areaMap_[BlockOf(yi, first.Bottom(), Area::DefaultHeight, areaMap_.size())];
    return &row[BlockOf(xi, first.Right(), Area::DefaultWidth, row.size())];
}

GameMap::Area* GameMap::GetArea(int32_t xi, int32_t yi) {
    return const_cast<Area*>(std::as_const(*this).GetArea(xi, yi));
}

void GameMap::UpdateLot() {
    Lot.Clear();
    ForEachChip(WholeArea(), [this](const MapChip& chip) {
        // The result of GetArea is used unchecked: the cells come from the map itself, but the
        // areas must already exist.
        if (GetArea(chip.Xi(), chip.Yi())->state_ == Area::STATE_OPEND) Lot.Set(chip.Xi(), chip.Yi(), true);
    });
}

void GameMap::OpenFirstTown() {
    const library::Grid<uint8_t> inside = GetWallMap();
    for (std::vector<Area>& row : areaMap_) {
        for (Area& area : row) {
            // One cell can answer for the whole area because the cuts follow the back wall. The
            // wall map is taken once, before any area opens.
            if (inside[area.mapYi_][area.mapXi_]) OpenArea(area, /*develop=*/false, /*debug=*/false);
        }
    }
}

void GameMap::OpenArea(Area& area, bool develop, bool debug) {
    // Taken before any state changes, so that ClearLand gets the rectangle as it was before this
    // opening.
    const library::Rect wild = area.GetRect();
    area.developNow_ = false;
    area.ChangeState(Area::STATE_OPEND);
    // Beyond the front walls one sees to the edge of the map, where travellers and raiders come in.
    library::Rect seen = WithRing(area.GetCells());
    // With a map 60 wide and the wall at column 40, an area over columns 30 to 39 gives a ring
    // that ends at 41. That is past the wall, so the view is stretched from column 29 to the map's
    // edge.
    if (seen.Right() > wallRight_) seen.Width = Width() - seen.X;
    if (seen.Bottom() > wallBottom_) seen.Height = Height() - seen.Y;
    ForEachChip(seen, [this](const MapChip& chip) {
        Area& next = *GetArea(chip.Xi(), chip.Yi());
        // An area is met once for each of its cells in view, but changes at the first. The opened
        // area has its new state already and is passed over here.
        if (next.state_ != Area::STATE_UNFINDED) return;
        const bool is_outside = next.mapXi_ >= wallRight_ || next.mapYi_ >= wallBottom_;
        next.ChangeState(is_outside ? Area::STATE_LANDSCAPE : Area::STATE_FINDED);
    });
    if (develop) {
        // Clearing and the new wall form one update, so the rules have run by the time the event
        // starts.
        ChangeAtOnce([&] { ClearLand(area, wild); });
        if (!debug) AppData::GetInstance().ExecEvent(EventData::ID_DEVELOP_COMPLDETED);
    }
    UpdateViewRange();
}

// `wild` is the area without the strips on which the old wall stood.
void GameMap::ClearLand(const Area& area, const library::Rect& wild) {
    AppData& apdat = AppData::GetInstance();
    ForEachChip(area.GetCells(), [&](MapChip& chip) {
        // Asked before the leftover test, so that a river brings the bridge plan even if its cells
        // are left as they are.
        if (chip.ModelId() == ChipModel::ID_RIVER) apdat.TryExecEvent(EventData::ID_APPEAR_BRIDGE_PLAN);
        if (chip.Check(ChipModel::FLAG_LEFTOVER)) return;
        // A building goes as a whole at the first of its cells; the later ones no longer have it
        // and just get ground.
        if (chip.Building()) Destruct(chip);
        LayGround(chip);
    });
    apdat.PlaySe(R::Sound::TEKKYO);
    // Needs the area's new state, set in OpenArea, for the wall to go around it. It also has to
    // come before the dust, which looks for the wall cells that stand now in the ring around the
    // cleared land.
    UpdateWalls();
    ForEachChip(WithRing(wild), [&](const MapChip& chip) {
        if (wild.Contains(chip.Xi(), chip.Yi()) || chip.ModelId() == ChipModel::ID_WALL) {
            MyEffect::AddDestruct(chip.X(), chip.Y(), 0);
        }
    });
}

}  // namespace game
