/*
 * Finds places for what the robot wants to build, on a grid of planned roads laid around the
 * busiest crossing of the town. A search tries the frames of a model on the cells of the map,
 * turns down places that break a rule and keeps the one with the lowest cost, counted in cells of
 * distance. The helpers feed it: a flood from the roads tells how much must be paved, another from
 * the crossing which gates stay open, and a whim adds likes and dislikes such as the company of a
 * street. The plan changes nothing itself; it returns sites and clearings for the caller to carry
 * out. Only the crossing is remembered, and all else is read from the map at each call.
 */
#include "tests/play/robot/town_plan.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <deque>

#include "game/data/chip_model.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/play/building/placement.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace robot {

using game::ChipModel;
using game::MapChip;
using library::Dir;
using library::Location;
using library::Rect;

namespace {

// Counted from the crossing, every fourth row and every seventh column is kept for roads. The
// blocks between them are six cells wide and three deep, enough for two of the largest buildings.
constexpr int32_t ROW_PITCH = 4, COLUMN_PITCH = 7;  // of the roads
constexpr int32_t UNREACHABLE = INT_MAX;
// The searches accept only costs below half of this. A place with this whim therefore stays out
// even when nearness to company or gardens takes something off its cost.
constexpr int32_t OUT_OF_THE_QUESTION = 100000;     // as a whim
constexpr int32_t LARGE = 3, LARGE_LOT_WORTH = 30;  // the width of the largest buildings, and cells to leave them room
constexpr int32_t WIDEST_RIVER = 4;                 // that a bridge is thought of for
// Cells that good company makes up for.
constexpr int32_t NEW_STREET_WORTH = 12, STREET_WORTH = 5, PARTNER_WORTH = 3;

std::vector<int32_t> ListFrames(const ChipModel& model) {
    // The model's own frame stands first. The searches replace a result only by a better one, so
    // it wins over its rotations at equal cost.
    std::vector<int32_t> frames = {model.frame_};
    for (int32_t dir = 0; model.Core()->CheckRotate() && dir < Dir::END; ++dir) {
        // A direction without a picture gives -1; the one that the model already has would only be
        // tried twice.
        const int32_t frame = model.Core()->GetRotationFrame(dir);
        if (frame != -1 && dir != model.Core()->GetRotation(model.frame_)) frames.push_back(frame);
    }
    return frames;
}

bool Overlap(const Rect& a, const Rect& b) {
    // The comparisons are strict, so areas that merely touch do not overlap: with one's Right at 3
    // and the other's X at 3, 3 < 3 fails.
    return a.X < b.Right() && b.X < a.Right() && a.Y < b.Bottom() && b.Y < a.Bottom();
}

// Where the other members of a street stand.
class StreetMembers {
public:
    StreetMembers(const game::GameMap& map, const game::SpecialtyTownData& street, const ChipModel& model)
        : map_(map), around_(map.Height(), map.Width()) {
        for (int32_t i = 0; i < std::ssize(street.combination_); ++i) {
            // The model to be built does not count as company for itself, so a second one of its
            // kind beside it brings nothing.
            if (street.GetCombinationModel(i) != model.id_) others_.push_back(street.GetCombinationModel(i));
        }
        // Must follow the loop above, because Count reads others_. The counts are a snapshot:
        // after anything is built, a new object is needed. Cells outside the opened land keep 0.
        map.ForEachChip(map.Lot.Range(), [&](const MapChip& chip) {
            if (map.CheckLot(chip.Xi(), chip.Yi())) around_[chip.Yi()][chip.Xi()] = Count(chip.GetFootprint());
        });
    }

    int32_t CountOthers() const { return static_cast<int32_t>(others_.size()); }

    // How many of them a building here would meet around one cell or building.
    int32_t CountPartners(const Rect& cells) const {
        // A street can gather around the new building or around a neighbour, so the larger count
        // is taken. If the building would touch one member, and beside it stands a house that
        // touches three, the answer is 3.
        int32_t most = Count(cells);
        map_.ForEachChip(game::GameMap::WithRing(cells),
                         [&](const MapChip& chip) { most = std::max(most, around_[chip.Yi()][chip.Xi()]); });
        return most;
    }

private:
    int32_t Count(const Rect& cells) const {
        // One bit for each model, so two buildings of the same kind, or several chips of one,
        // count once. The mask has room for 32 models.
        uint32_t met = 0;
        map_.ForEachChip(game::GameMap::WithRing(cells), [&](const MapChip& chip) {
            for (std::size_t i = 0; i < others_.size(); ++i) {
                if (chip.ModelId() == others_[i] && map_.CheckLot(chip.Xi(), chip.Yi())) met |= 1U << i;
            }
        });
        return std::popcount(met);
    }

    const game::GameMap& map_;
    std::vector<int32_t> others_;  // their models
    library::Grid<int32_t> around_;
};

// Whether one can still walk into the building once these cells are built over.
bool CanBeEntered(const game::GameMap& map, const game::Building& building, const Rect& built_over) {
    bool is_open = false;
    map.ForEachChip(building.GetFootprint(), [&](const MapChip& own) {
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Location at = game::GetCell(own) + Dir::GetCellOffset(dir);
            // Steps within the building lead nowhere new, and cells about to be built over count
            // as closed.
            if (building.GetFootprint().Contains(at.Xi, at.Yi) || built_over.Contains(at.Xi, at.Yi)) continue;
            const MapChip* const next = map.CheckLot(at.Xi, at.Yi) ? map.GetMapChipFromLocation(at) : nullptr;
            // The way in is walked from the neighbouring cell, hence the opposite direction: if
            // the cell lies in direction 1, it must allow a step in direction 3. It must also be
            // passable ground.
            is_open |= next && next->CheckRoute((dir + 2) % Dir::END) && next->Core() && next->Core()->Passing();
        }
    });
    return is_open;
}

bool ShutsSomebodyIn(const game::GameMap& map, const Rect& cells) {
    bool result = false;
    map.ForEachChip(game::GameMap::WithRing(cells), [&](const MapChip& chip) {
        const game::Building* const neighbour = chip.Building();
        // Only buildings that need a road are protected; gardens and the like may be walled in.
        if (result || !neighbour || !chip.Check(ChipModel::FLAG_ROAD_CHECK)) return;
        // A building that is shut in already does not count against the place, or nothing could be
        // built near it any more.
        result = CanBeEntered(map, *neighbour, Rect::Null) && !CanBeEntered(map, *neighbour, cells);
    });
    return result;
}

// One more garden adds most to the land of a building that has three to five.
int32_t RateGarden(const game::GameMap& map, const Rect& cells) {
    constexpr int32_t ENOUGH = 6;
    int32_t worth = 0;
    std::vector<const game::Building*> admirers;
    map.ForEachChip(game::GameMap::WithRing(cells), [&](const MapChip& chip) {
        if (!chip.Check(ChipModel::FLAG_HOUSE | ChipModel::FLAG_VISIT)) return;
        // A building shows up with several chips in the ring but is to be rated once.
        if (std::ranges::count(admirers, chip.Building()) > 0) return;
        admirers.push_back(chip.Building());
        int32_t gardens = 0;
        map.ForEachChip(game::GameMap::WithRing(chip.GetFootprint()),
                        [&](const MapChip& near) { gardens += near.Check(ChipModel::FLAG_GARDEN); });
        // With two gardens around it a house is worth 3 + 2 = 5 and a visited building 3 * 5 = 15.
        // From six gardens on another adds nothing.
        if (gardens < ENOUGH) worth += (chip.Check(ChipModel::FLAG_VISIT) ? 3 : 1) * (3 + gardens);
    });
    return worth;
}

}  // namespace

bool IsStreetMember(const game::Building& building) {
    // Being listed with a street is not enough: the model must also belong to its combination.
    return std::ranges::any_of(building.specialtyTowns_, [&](int32_t street) {
        return game::SpecialtyTownData::Get(street).ContainsCombination(*building.Model());
    });
}

TownPlan::TownPlan(const game::GameMap& map) : map_(map) {
    // Road cells counted by row and by column, on opened land only.
    std::vector<int32_t> in_row(static_cast<std::size_t>(map.Height())),
        in_column(static_cast<std::size_t>(map.Width()));
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        if (!chip.Check(ChipModel::FLAG_ROAD) || !map.CheckLot(chip.Xi(), chip.Yi())) return;
        ++library::At(in_row, chip.Yi());
        ++library::At(in_column, chip.Xi());
    });
    // The column and the row with the most road cells meet here; the first wins a tie. Column
    // counts of 2, 9 and 4 give Xi 1. It is fixed for the life of the plan, so later roads do not
    // shift the grid. Without any road it is the corner 0, 0.
    crossing_ = {static_cast<int32_t>(std::ranges::max_element(in_column) - in_column.begin()),
                 static_cast<int32_t>(std::ranges::max_element(in_row) - in_row.begin())};
}

bool TownPlan::IsRoad(const Location& cell) const {
    const MapChip* const chip = map_.GetMapChipFromLocation(cell);
    // True for planned lines, paved or not, and for roads that lie off the plan. With the crossing
    // at row 8, rows 4 and 12 belong to it; remainders of negative differences are also 0 for
    // multiples.
    return (cell.Yi - crossing_.Yi) % ROW_PITCH == 0 || (cell.Xi - crossing_.Xi) % COLUMN_PITCH == 0 ||
           (chip && chip->Check(ChipModel::FLAG_ROAD));
}

bool TownPlan::IsBare(const Location& cell) const {
    // Has to come first: it keeps the next line from reading a chip that is not there.
    if (!map_.CheckLot(cell.Xi, cell.Yi)) return false;
    const int32_t id = map_.GetMapChipFromLocation(cell)->ModelId();
    return id == ChipModel::ID_GROUND || id == ChipModel::ID_BUILD_GROUND;
}

// What the town can do without: a garden, or the lesser of two alike that is in no street.
bool TownPlan::IsSpare(const Location& cell) const {
    if (IsGarden(cell)) return true;
    const game::Building* const building = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
    if (!building || !building->Check(ChipModel::FLAG_VISIT) || IsStreetMember(*building)) return false;
    // Of two alike at levels 3 and 5 only the one at 3 is spare; at equal levels either is. The
    // last of its kind has no other and stays.
    return std::ranges::any_of(map_.BuildingsOf(building->ModelId()), [&](const game::Building* other) {
        return other != building && other->level_ >= building->level_;
    });
}

// Small and old beside the great work that is to come. Its kind never outdoes that again, or the two would take turns.
bool TownPlan::IsOutdone(const Location& cell, const ChipModel& by) const {
    constexpr int32_t GREAT = 6000, TIMES_DEARER = 5;
    const game::Building* const building = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
    // Only works from 6000 upwards may drive anything out, and only what costs a fifth or less:
    // for 6000 that is up to 1200. Members of a street and buildings at work are spared.
    if (by.GetBuildPrice() < GREAT || !building || building->IsWorking() || IsStreetMember(*building)) return false;
    return building->Check(ChipModel::FLAG_DESTRUCT) &&
           building->Check(ChipModel::FLAG_VISIT | ChipModel::FLAG_BATTLE) &&
           building->Model()->GetBuildPrice() * TIMES_DEARER <= by.GetBuildPrice();
}

// Small enough to find another place.
bool TownPlan::IsMovable(const Location& cell) const {
    constexpr int32_t MOST_CELLS = 4;
    const game::Building* const building = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
    if (!building || building->IsWorking() || IsStreetMember(*building)) return false;
    const Rect cells = building->GetFootprint();
    // Gates stay where they are, as their place at the end of a road matters. CanReplace has the
    // last word, since the building has to be taken up again elsewhere.
    return cells.Width * cells.Height <= MOST_CELLS && !building->Check(ChipModel::FLAG_GATE) &&
           building->ModelId() != ChipModel::ID_KIDO && game::CanReplace(building->Mapchip());
}

// Too little is free around it for a building of two by two.
bool TownPlan::IsLeftover(const Location& cell) const {
    const auto is_free = [this](const Location& at) { return IsBare(at) && !IsRoad(at); };
    // Looks at the four squares of two by two that have this cell as a corner. If the other three
    // cells of one are free, the cell is no leftover. The cell itself is not tested.
    for (const int32_t dx : {-1, 1}) {
        for (const int32_t dy : {-1, 1}) {
            if (is_free({cell.Xi + dx, cell.Yi}) && is_free({cell.Xi, cell.Yi + dy}) &&
                is_free({cell.Xi + dx, cell.Yi + dy}))
                return false;
        }
    }
    return true;
}

bool TownPlan::IsGarden(const Location& cell) const {
    return map_.CheckLot(cell.Xi, cell.Yi) && map_.GetMapChipFromLocation(cell)->Check(ChipModel::FLAG_GARDEN);
}

// Through which people would get to the crossing if these cells were built over.
int32_t TownPlan::CountOpenGates(const Rect& built_over) const {
    library::Grid<uint8_t> reached(map_.Height(), map_.Width());
    // A flood over passable ground that starts at the crossing, which is taken as walkable without
    // a test.
    std::vector<Location> open = {crossing_};
    while (!open.empty()) {
        const Location cell = open.back();
        open.pop_back();
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Location next = cell + Dir::GetCellOffset(dir);
            if (!map_.CheckLot(next.Xi, next.Yi) || built_over.Contains(next.Xi, next.Yi)) continue;
            const MapChip& chip = *map_.GetMapChipFromLocation(next);
            // Marks the cell in the same step that asks whether it was marked, so each enters the
            // list once and the flood ends. Impassable cells must be sorted out before that, or
            // they would count as reached.
            if (!chip.GetFooting().Passing || std::exchange(reached[next.Yi][next.Xi], 1)) continue;
            open.push_back(next);
        }
    }
    // An entry is open if the cell inside its gate was reached. Callers compare with the count for
    // Rect::Null, so a gate that is cut off already is not blamed on the new building.
    return static_cast<int32_t>(std::ranges::count_if(map_.entryPoints_, [&](const auto& entry) {
        const Location inside = entry->GetInGate();
        return reached[inside.Yi][inside.Xi] != 0;
    }));
}

int32_t TownPlan::GetDistance(const Location& cell) const {
    return std::abs(cell.Xi - crossing_.Xi) + std::abs(cell.Yi - crossing_.Yi);
}

// By cell, how many must be paved until it is a road that is joined to the others.
library::Grid<int32_t> TownPlan::MeasurePaving(Layout layout) const {
    // Starts from all roads and bridges at once with 0 and spreads in order of distance. A bare
    // cell beside a road gets 1, the next 2, which is the number of cells to pave including
    // itself.
    library::Grid<int32_t> paving(map_.Height(), map_.Width(), UNREACHABLE);
    std::deque<Location> open;
    map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
        const bool is_road = (chip.Check(ChipModel::FLAG_ROAD) || chip.ModelId() == ChipModel::ID_BRIDGE) &&
                             map_.CheckLot(chip.Xi(), chip.Yi());
        if (!is_road) return;
        paving[chip.Yi()][chip.Xi()] = 0;
        open.push_back(game::GetCell(chip));
    });
    for (; !open.empty(); open.pop_front()) {
        const Location cell = open.front();
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Location next = cell + Dir::GetCellOffset(dir);
            if (!map_.CheckDataRange(next.Xi, next.Yi) || paving[next.Yi][next.Xi] != UNREACHABLE) continue;
            // Bare ground carries a road in every layout, gardens only where the caller is ready
            // to give them up.
            if (!IsBare(next) && !(layout == Layout::ThroughGardens && IsGarden(next))) continue;
            // Keeps new roads on the planned lines. This is also why a river or a rock on a line
            // can leave a place without access here.
            if (layout == Layout::Roads && !IsRoad(next)) continue;
            paving[next.Yi][next.Xi] = paving[cell.Yi][cell.Xi] + 1;
            open.push_back(next);
        }
    }
    return paving;
}

// The cell of a street before one of its entrances that is nearest to a road.
std::optional<Location> TownPlan::FindDoor(const ChipModel& model, int32_t frame, const Location& anchor,
                                           const library::Grid<int32_t>& paving) const {
    using Cost = framework::ChipStructure::Cost;
    const Rect cells = game::GetFootprint(anchor, model.GetSize(frame));
    const Rect ring = game::GameMap::WithRing(cells);
    const auto* const frame_set = model.Core()->GetFrameSet(frame);
    std::optional<Location> door;
    int32_t least = UNREACHABLE;
    map_.ForEachChip(ring, [&](const MapChip& chip) {
        // The condition stops the search at a cell as soon as it is no nearer than the best door.
        // Unreachable cells fail it from the start, so a door found here can be reached.
        for (int32_t dir = 0; dir < Dir::END && paving[chip.Yi()][chip.Xi()] < least; ++dir) {
            const Location inside = game::GetCell(chip) + Dir::GetCellOffset(dir);
            // Only cells side by side with the building qualify; the corners of the ring have no
            // neighbour inside it.
            if (!cells.Contains(inside.Xi, inside.Yi)) continue;
            // The route table covers the ring as well, so it is read relative to the ring's
            // corner. Without a frame set every side counts as an entrance.
            const Cost cost =
                frame_set ? library::At(frame_set->Route[chip.Yi() - ring.Y][chip.Xi() - ring.X], dir) : Cost::Move;
            if (cost == Cost::Stop || cost == Cost::None) continue;
            door = game::GetCell(chip);
            least = paving[chip.Yi()][chip.Xi()];
        }
    });
    return door;
}

// The cells on which the largest buildings still find room.
library::Grid<uint8_t> TownPlan::FindLargeLots() const {
    library::Grid<uint8_t> lots(map_.Height(), map_.Width());
    map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& corner) {
        const Rect cells = game::GetFootprint(game::GetCell(corner), {LARGE, LARGE});
        for (int32_t i = 0; i < LARGE * LARGE; ++i) {
            const Location cell(cells.X + i % LARGE, cells.Y + i / LARGE);
            // One occupied cell or one on a road line rules the whole square out.
            if (!IsBare(cell) || IsRoad(cell)) return;
        }
        // Marks all nine cells, so a small building anywhere on them is seen to spoil the square.
        // Squares may overlap.
        map_.ForEachChip(cells, [&](const MapChip& chip) { lots[chip.Yi()][chip.Xi()] = 1; });
    });
    return lots;
}

std::vector<Location> TownPlan::ListPaving(Location cell, const library::Grid<int32_t>& paving) const {
    std::vector<Location> road;
    // Follows the falling numbers down to the road: from a cell with 3 it lists those with 3, 2
    // and 1. A cell that is a road already gives an empty list. The start must be reachable in the
    // same grid, otherwise no neighbour has one less and the loop would not end.
    while (cell && paving[cell.Yi][cell.Xi] > 0) {
        road.push_back(cell);
        const int32_t left = paving[cell.Yi][cell.Xi] - 1;
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            // Taken from the list and not from cell, which changes inside this loop.
            const Location next = road.back() + Dir::GetCellOffset(dir);
            if (map_.CheckDataRange(next.Xi, next.Yi) && paving[next.Yi][next.Xi] == left) cell = next;
        }
    }
    return road;
}

// A place is the nearer, the more of a street the building would meet there.
TownPlan::Whim TownPlan::LookForCompany(const ChipModel& model) const {
    std::vector<std::pair<StreetMembers, int32_t>> streets;
    // To complete a street that has not appeared yet is worth more than to join one that has.
    for (const game::SpecialtyTownData* street : model.relativeSpecialtyTowns_)
        streets.emplace_back(StreetMembers(map_, *street, model), street->appeard_ ? STREET_WORTH : NEW_STREET_WORTH);
    // The members move into the function, as it outlives this call. They refer to the map and
    // describe it as it was now, so the whim should be used before the town changes.
    return [streets = std::move(streets)](const Rect& cells) {
        int32_t company = 0;
        for (const auto& [members, worth] : streets) {
            const int32_t partners = members.CountPartners(cells);
            // In a new street with three others, one partner gives 3, two give 6 and all three
            // give 12. Of several streets the best counts, not the sum.
            company = std::max(company, partners == members.CountOthers() ? worth : partners * PARTNER_WORTH);
        }
        return -company;
    };
}

// Rivers and rocks cut the roads short.
std::optional<Site> TownPlan::FindSite(ChipModel& model, const Whim& whim) const {
    const Whim company = LookForCompany(model);
    const auto weigh = [&](const Rect& cells) { return (whim ? whim(cells) : 0) + company(cells); };
    const std::optional<Site> site = FindSite(model, weigh, Layout::Roads);
    // Garden or success ends the search here; a garden is not worth roads off the plan. Others get
    // a second try with roads over any bare ground.
    return site || model.Check(ChipModel::FLAG_GARDEN) ? site : FindSite(model, weigh, Layout::Anywhere);
}

std::optional<Site> TownPlan::FindStreetSite(ChipModel& model, const game::SpecialtyTownData& street,
                                             int32_t partners) const {
    const StreetMembers members(map_, street, model);
    // Fewer partners than asked for puts a place out of reach, so the result is empty rather than
    // a poor compromise. Roads off the plan are not tried.
    return FindSite(
        model, [&](const Rect& cells) { return members.CountPartners(cells) < partners ? OUT_OF_THE_QUESTION : 0; },
        Layout::Roads);
}

std::optional<Clearing> TownPlan::FindStreetClearing(const ChipModel& model, const game::SpecialtyTownData& street,
                                                     int32_t partners) const {
    const StreetMembers members(map_, street, model);
    const auto weigh = [&](const Rect& cells) {
        bool drives_one_out = false;
        // Clearing away a member of the same street to make room for another would gain nothing.
        map_.ForEachChip(cells,
                         [&](const MapChip& chip) { drives_one_out |= street.ContainsCombination(*chip.Model()); });
        return drives_one_out || members.CountPartners(cells) < partners ? OUT_OF_THE_QUESTION : 0;
    };
    return FindClearing(model, weigh, Upheaval::Moves);
}

std::optional<Site> TownPlan::FindSiteOutside(const Rect& cells, ChipModel& model) const {
    const auto keep_off = [&](const Rect& other) { return Overlap(cells, other) ? OUT_OF_THE_QUESTION : 0; };
    const std::optional<Site> site = FindSite(model, keep_off, Layout::Anywhere);
    // The whim keeps the building off the cells but not its road, so that is checked afterwards.
    // If the best site fails here there is no result, even where a lesser one might have passed.
    const bool crosses =
        site && std::ranges::any_of(site->road, [&](const Location& at) { return cells.Contains(at.Xi, at.Yi); });
    return crosses ? std::nullopt : site;
}

std::optional<Site> TownPlan::FindSite(ChipModel& model, const Whim& whim, Layout layout) const {
    const library::Grid<int32_t> paving = MeasurePaving(layout);
    const bool needs_road = model.Check(ChipModel::FLAG_ROAD_CHECK);
    const library::Grid<uint8_t> large_lots = FindLargeLots();
    // Measured once before the search, as the standard for every place.
    const int32_t open_gates = CountOpenGates(Rect::Null);
    std::optional<Site> best;
    int32_t least = OUT_OF_THE_QUESTION / 2;

    const auto consider = [&](const Location& anchor, int32_t frame) {
        const Rect cells = game::GetFootprint(anchor, model.GetSize(frame));
        if (!game::IsPlaceFor(map_, {model, frame}, anchor)) return;
        bool blocks_road = false, breaks_lot = false;
        map_.ForEachChip(cells, [&](const MapChip& chip) {
            // Only buildings smaller than nine cells can waste a large lot.
            breaks_lot |= cells.Width * cells.Height < LARGE * LARGE && large_lots[chip.Yi()][chip.Xi()];
            // With planned roads the lines stay free even where nothing is paved yet; otherwise
            // only real roads are in the way.
            blocks_road |= layout == Layout::Roads ? IsRoad(game::GetCell(chip)) : chip.Check(ChipModel::FLAG_ROAD);
        });
        const std::optional<Location> door = FindDoor(model, frame, anchor, paving);
        // From here on a building that needs a road has a door, which the cost below relies on.
        if (blocks_road || (needs_road && !door)) return;

        // A building 8 cells from the crossing with 4 cells to pave costs 8 + 2 = 10, and 30 more
        // if it breaks a large lot. A garden is drawn to leftover cells and to admirers: at
        // distance 10, off the road, with a rating of 5, it costs 10 - 15 = -5.
        int32_t cost = GetDistance(anchor) + whim(cells) + (breaks_lot ? LARGE_LOT_WORTH : 0);
        if (needs_road) cost += paving[door->Yi][door->Xi] / 2;
        else if (model.Check(ChipModel::FLAG_GARDEN))
            cost += (IsLeftover(anchor) ? 0 : 100) + (door ? 10 : 0) - 3 * RateGarden(map_, cells);
        else cost += door ? 10 : 0;  // the roadsides are for those who need them
        // The flood over the whole map is the dearest test, so it comes after this one and runs
        // only for places that would win.
        if (cost >= least || ShutsSomebodyIn(map_, cells)) return;
        if (CountOpenGates(cells) < open_gates) return;
        std::vector<Location> road;
        if (needs_road) road = ListPaving(*door, paving);
        // The paving was measured while these cells were still bare, so the shortest road may lead
        // right through the building.
        if (std::ranges::any_of(road, [&](const Location& at) { return cells.Contains(at.Xi, at.Yi); })) return;
        least = cost;
        best = Site{anchor, frame, std::move(road)};
    };
    for (const int32_t frame : ListFrames(model))
        map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& chip) { consider(game::GetCell(chip), frame); });
    return best;
}

std::optional<Clearing> TownPlan::FindClearing(const ChipModel& model, Upheaval upheaval) const {
    return FindClearing(model, LookForCompany(model), upheaval);
}

std::optional<Clearing> TownPlan::FindClearing(const ChipModel& model, const Whim& whim, Upheaval upheaval) const {
    // How many cells farther away the building may stand to save one.
    constexpr int32_t LOSS = 3, MOVE = 8, SACRIFICE = 12;
    const library::Grid<int32_t> paving = MeasurePaving(Layout::ThroughGardens);
    std::optional<Clearing> best;
    int32_t least = OUT_OF_THE_QUESTION / 2;
    const auto consider = [&](const Location& anchor, int32_t frame) {
        Clearing clearing{game::GetFootprint(anchor, model.GetSize(frame)), {}, {}};
        const Rect& cells = clearing.cells;
        int32_t cost = whim(cells);
        std::vector<const game::Building*> met;
        for (int32_t i = 0; i < cells.Width * cells.Height; ++i) {
            const Location cell(cells.X + i % cells.Width, cells.Y + i / cells.Width);
            if (IsBare(cell)) continue;
            const game::Building* const building = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
            // A building under several cells is counted and listed once, by the first cell met.
            if (building && std::ranges::count(met, building) > 0) continue;
            met.push_back(building);
            // For an outdone building only gardens go freely; the lesser of two alike has to pass
            // the stricter test below.
            const bool is_spare = upheaval == Upheaval::Outdone ? IsGarden(cell) : IsSpare(cell);
            // The order sets the price: what is spare costs 3, what can move 8, what is outdone
            // 12. One garden and one movable house make 11, less what company takes off. Anything
            // else rules the place out.
            if (is_spare) clearing.spare.push_back(cell), cost += LOSS;
            else if (upheaval == Upheaval::Moves && IsMovable(cell)) clearing.movable.push_back(cell), cost += MOVE;
            else if (IsOutdone(cell, model)) clearing.spare.push_back(cell), cost += SACRIFICE;
            else return;
        }
        const std::optional<Location> door = FindDoor(model, frame, anchor, paving);
        // Every building needs a door here, also one that could do without a road.
        if (!door) return;
        for (const Location& cell : ListPaving(*door, paving)) {
            if (cells.Contains(cell.Xi, cell.Yi)) return;
            // Gardens under the new road must go as well, and the caller learns of them through
            // the same list.
            if (IsGarden(cell)) clearing.spare.push_back(cell), cost += LOSS;
        }
        // Places that are bare already are left to FindSite. Distance is not part of the cost, so
        // among equals the first one met stays.
        if (met.empty() || cost >= least) return;
        least = cost;
        // The clearing is moved away here, and cells refers into it, so neither may be used
        // afterwards.
        best = std::move(clearing);
    };
    for (const int32_t frame : ListFrames(model))
        map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& chip) { consider(game::GetCell(chip), frame); });
    return best;
}

// One at a crossing would close the streets beside it.
bool TownPlan::SpansRoad(const ChipModel& gate, int32_t frame, const Location& cell) const {
    const auto is_road = [this](const Location& at) {
        const MapChip* const chip = map_.GetMapChipFromLocation(at);
        return chip && chip->Check(ChipModel::FLAG_ROAD);
    };
    const std::vector<game::Entrance> entrances = game::GetEntrances(gate, frame, cell);
    int32_t roads = 0;
    for (int32_t dir = 0; dir < Dir::END; ++dir) roads += is_road(cell + Dir::GetCellOffset(dir));
    // As many roads around the cell as the gate has entrances, and each entrance on one. A gate
    // with two fits a straight road; at a crossing four roads against two entrances fail.
    return roads == std::ssize(entrances) && std::ranges::all_of(entrances, is_road, &game::Entrance::cell);
}

std::optional<Site> TownPlan::FindSiteOnRoad(ChipModel& model) const {
    std::optional<Site> best;
    for (const int32_t frame : ListFrames(model)) {
        map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& chip) {
            const Location cell = game::GetCell(chip);
            // Only cells nearer to the crossing than the best so far go on to the costlier tests.
            if (!chip.Check(ChipModel::FLAG_ROAD) || (best && GetDistance(cell) >= GetDistance(best->anchor))) return;
            // An amulet may lie on any road cell, also at a crossing; other models must span the
            // road.
            if (game::IsPlaceFor(map_, {model, frame}, cell) &&
                (model.Check(ChipModel::FLAG_AMULET) || SpansRoad(model, frame, cell)))
                best = Site{cell, frame, {}};
        });
    }
    return best;
}

// Straight on from a road, where the river is narrow and nothing else leads to the far bank.
std::vector<Site> TownPlan::FindBridge(ChipModel& bridge) const {
    // Two measures: the first tells what it costs to bring a planned road to the near bank, the
    // second whether the far bank can be reached over land in any way.
    const library::Grid<int32_t> paving = MeasurePaving(Layout::Roads), lanes = MeasurePaving(Layout::Anywhere);
    const auto is_river = [this](const Location& cell) {
        const MapChip* const chip = map_.GetMapChipFromLocation(cell);
        return chip && chip->ModelId() == ChipModel::ID_RIVER && map_.CheckLot(cell.Xi, cell.Yi);
    };
    std::vector<Site> best;
    int32_t least = INT_MAX;
    map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& chip) {
        const Location bank = game::GetCell(chip);
        // Least starts at the value for unreachable, so a bank without access is skipped from the
        // beginning.
        if (paving[bank.Yi][bank.Xi] >= least || is_river(bank)) return;
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            // A direction without a frame gives -1, so the larger of the two is the one that
            // exists when only one does.
            const int32_t frame = std::max(bridge.Core()->GetRotationFrame(dir),
                                           bridge.Core()->GetRotationFrame((dir + 2) % Dir::END));  // of both ways
            std::vector<Site> sites;
            Location cell = bank + Dir::GetCellOffset(dir);
            // Collects up to five cells, one more than allowed, so that a river that is too wide
            // can be told from one of just four.
            for (; is_river(cell) && std::ssize(sites) <= WIDEST_RIVER; cell = cell + Dir::GetCellOffset(dir))
                sites.push_back({cell, frame, {}});
            // The first cell past the water must be bare, and no road may be able to reach it
            // without the bridge.
            if (sites.empty() || std::ssize(sites) > WIDEST_RIVER || !IsBare(cell) ||
                lanes[cell.Yi][cell.Xi] != UNREACHABLE)
                continue;
            // The road to the bank belongs to the first piece, so it is there before the bridge
            // goes on. It is empty if the bank is a road already.
            sites.front().road = ListPaving(bank, paving);
            least = paving[bank.Yi][bank.Xi];
            best = std::move(sites);
        }
    });
    return best;
}

// At the end of a road.
std::optional<Site> TownPlan::FindGateSite(ChipModel& gate) const {
    std::optional<Site> best;
    for (const int32_t frame : ListFrames(gate)) {
        const library::Size size = gate.GetSize(frame);
        // The whole area and not only the opened lot, unlike the other searches.
        map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
            // One cell back along both axes; for a gate three cells long this gives the row or
            // column of its middle.
            const Location anchor = game::GetCell(chip), inside = anchor - 1;
            if (size.Width * size.Height != 3 || !game::IsPlaceFor(map_, {gate, frame}, anchor)) return;
            // A gate one cell wide stands across a row, a flat one across a column. With the
            // crossing in row 8, an anchor in row 13 has its middle in row 12, and 12 - 8 = 4 is a
            // planned road.
            const bool ends_road = size.Width == 1 ? (inside.Yi - crossing_.Yi) % ROW_PITCH == 0
                                                   : (inside.Xi - crossing_.Xi) % COLUMN_PITCH == 0;
            if (ends_road && (!best || GetDistance(anchor) < GetDistance(best->anchor))) best = Site{anchor, frame, {}};
        });
    }
    return best;
}

// Null if nothing can be opened, which also tells Shop that no ticket is needed.
const game::LandArea* TownPlan::FindLandToOpen() const {
    const game::LandArea* best = nullptr;
    int32_t least = INT_MAX;
    for (const std::vector<game::LandArea>& row : map_.areaMap_) {
        for (const game::LandArea& area : row) {
            if (!area.CanOpen()) continue;
            // The distance of the middle, and one more for each leftover to be cleared: an area 12
            // cells away with 5 leftovers costs 17 and loses to a clear one at 15.
            int32_t cost = GetDistance(area.GetCells().Center());
            map_.ForEachChip(area.GetCells(),
                             [&](const MapChip& chip) { cost += chip.Check(ChipModel::FLAG_LEFTOVER); });
            // Compares with the old least while storing the new one. With 20 stored and a cost of
            // 15 it tests 15 < 20 and keeps 15; an equal cost leaves the earlier area in place.
            if (cost < std::exchange(least, std::min(least, cost))) best = &area;
        }
    }
    return best;
}

}  // namespace robot
