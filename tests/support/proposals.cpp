/*
 * Works out for itself where a building could well stand, and compares this with the cell that the
 * play screen proposes. The good sites come from a walk that starts at the town's gates and goes
 * over the open cells, once for the town as it is and once for each site as if it were built on.
 * Try makes that list once, then moves the view over the town, takes the model in hand at each
 * stop and looks up the proposed cell and frame in the list. How much of a site is seen is
 * measured when first needed and kept in the list for later stops.
 */
#include "tests/support/proposals.h"

#include <algorithm>
#include <set>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/building/placement.h"
#include "game/forms/play/game_form.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/neighbour_pairs.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"
#include "tests/support/running_game.h"
#include "tests/support/town_plan.h"

namespace game {

using library::Dir;
using library::Location;
using library::Rect;

namespace {

using Cells = library::Grid<uint8_t>;

// A cell outside the map counts as unset, so callers may ask about neighbours of border cells
// without a check of their own.
bool Has(const Cells& cells, const Location& cell) {
    return RunningGame::Map().CheckDataRange(cell.Xi, cell.Yi) && cells[cell.Yi][cell.Xi];
}

bool IsRoad(const Location& cell) {
    const MapChip* const chip = RunningGame::Map().GetMapChipFromLocation(cell);
    return chip && chip->Check(ChipModel::FLAG_ROAD);
}

bool IsPassage(int32_t modelId) { return modelId == ChipModel::ID_BRIDGE || modelId == ChipModel::ID_KIDO; }

Cells FindOpenCells() {
    const GameMap& map = RunningGame::Map();
    Cells open(map.Height(), map.Width());
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        const int32_t id = chip.ModelId();
        const bool is_ground =
            id == ChipModel::ID_GROUND || id == ChipModel::ID_BUILD_GROUND || id == ChipModel::ID_WASTELAND;
        // Where a building stands, only its model decides: a bridge or a ward gate can be walked
        // on, any other building blocks its cells. Without a building it is the ground or a road
        // that counts, and in both cases the cell has to pass CheckLot.
        const bool is_open = chip.Building() ? IsPassage(id) : is_ground || chip.Check(ChipModel::FLAG_ROAD);
        open[chip.Yi()][chip.Xi()] = is_open && map.CheckLot(chip.Xi(), chip.Yi());
    });
    return open;
}

// A ward gate lets people through in one direction only.
bool IsOpenTowards(const Location& cell, const Location& next) {
    const Building* const b = RunningGame::Map().GetBuildingFromLocation(cell.Xi, cell.Yi);
    if (!b || b->ModelId() != ChipModel::ID_KIDO) return true;
    const std::vector<Entrance> entrances = GetEntrances(*b->Model(), b->Frame(), b->RightBottom());
    return std::ranges::count(entrances, next, &Entrance::cell) > 0;
}

// From the gates, over these cells.
Cells Walk(const Cells& open) {
    Cells reached(open.Rows(), open.Columns());
    std::vector<Location> left;
    // A cell is marked at the moment it is put on the stack. So it gets there once at most, and
    // the walk ends even where roads form a ring.
    const auto reach = [&](const Location& cell) {
        if (Has(open, cell) && !std::exchange(reached[cell.Yi][cell.Xi], 1)) left.push_back(cell);
    };
    for (const auto& entry : RunningGame::Map().entryPoints_) reach(entry->GetInGate());
    while (!left.empty()) {
        const Location cell = left.back();
        left.pop_back();
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Location next = cell + Dir::GetCellOffset(dir);
            // Both directions are asked because either cell may be the gate. One question alone
            // would let the walk enter a gate from its side, or leave by it.
            if (IsOpenTowards(cell, next) && IsOpenTowards(next, cell)) reach(next);
        }
    }
    return reached;
}

bool IsBesideShop(const Rect& site) {
    bool is_beside = false;
    RunningGame::Map().ForEachChip(GameMap::WithRing(site), [&](const MapChip& chip) {
        is_beside |= chip.Check(ChipModel::FLAG_VISIT | ChipModel::FLAG_INN);
    });
    return is_beside;
}

// Before the doors of what stands in the town. Whoever works in a field gets in from any side.
std::vector<Location> FindDoorsteps() {
    std::vector<Location> steps;
    for (const Building* const b : RunningGame::Map().AllBuildings()) {
        if (b->ModelId() == ChipModel::ID_FARM || b->ModelId() == ChipModel::ID_FIELD) continue;
        for (const Entrance& entrance : GetEntrances(*b->Model(), b->Frame(), b->RightBottom()))
            steps.push_back(entrance.cell);
    }
    return steps;
}

}  // namespace

std::vector<ChipModel*> ProposalTrial::GetModels() {
    return ChipModel::Select([](const ChipModel& model) {
        return model.IsBuildEnable() && !model.Check(ChipModel::FLAG_CONTINUE | ChipModel::FLAG_AMULET);
    });
}

std::vector<ProposalTrial::GoodSite> ProposalTrial::FindGoodSites(ChipModel& model) {
    const GameMap& map = RunningGame::Map();
    const framework::ModelCore& core = *model.Core();
    // A set, because a rotation may have the same frame as the model itself, and each frame should
    // be tried once. -1 means that there is no frame for that direction.
    std::set<int32_t> frames = {model.frame_};
    for (int32_t dir = 0; dir < Dir::END && core.CheckRotate() && !model.Check(ChipModel::FLAG_GARDEN); ++dir)
        if (core.GetRotationFrame(dir) != -1) frames.insert(core.GetRotationFrame(dir));

    const Cells open = FindOpenCells(), before = Walk(open);
    std::vector<Location> doorsteps = FindDoorsteps();
    // Doorsteps that nobody can reach even now are left out, or every site would be blamed for
    // cutting them off.
    std::erase_if(doorsteps, [&](const Location& step) { return !Has(before, step); });
    std::vector<GoodSite> sites;
    for (const int32_t frame : frames) {
        map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
            const Location anchor = GetCell(chip);
            if (!IsPlaceFor(map, {model, frame}, anchor)) return;
            const Rect site = GetFootprint(anchor, model.GetSize(frame));
            // The site's cells are closed in a copy, as if the building stood there. For a bridge
            // or a ward gate they stay as they are, since these do not block the way.
            Cells left = open;
            bool takes_road = false;
            map.ForEachChip(site, [&](const MapChip& cell) {
                takes_road |= IsRoad(GetCell(cell));
                if (!IsPassage(model.id_)) left[cell.Yi()][cell.Xi()] = 0;
            });
            if (takes_road && model.id_ != ChipModel::ID_KIDO) return;
            const Cells after = Walk(left);
            // Each doorstep that could be reached before must still be reached, and must not be
            // built over. The second test matters for bridges and ward gates: their cells are not
            // closed in the copy, so the walk alone would not notice a doorstep beneath them.
            if (!std::ranges::all_of(doorsteps, [&](const Location& step) {
                    return Has(after, step) && !site.Contains(step.Xi, step.Yi);
                }))
                return;
            int32_t doors = 0, ways = 0, roads = 0, road_sides = 0;
            for (const Entrance& entrance : GetEntrances(model, frame, anchor)) {
                ++doors;
                ways += Has(after, entrance.cell);
                roads += IsRoad(entrance.cell);
            }
            // One end of a bridge may lie in the water, one of a gate lies outside, and a field has doors on all sides.
            const bool needs_all = model.id_ == ChipModel::ID_KIDO || !core.Passing();
            // With two doors of which one is reached, a building that needs all is dropped (1 <
            // 2), while one that can be passed through stays, as it is dropped only at 0. A model
            // without doors skips this test.
            if (doors > 0 && (needs_all ? ways < doors : ways == 0)) return;
            for (int32_t dir = 0; dir < Dir::END; ++dir) road_sides += IsRoad(anchor + Dir::GetCellOffset(dir));
            // With doors, one of them on a road is enough. Without doors, the cells next to the
            // anchor are looked at instead.
            bool is_served = (doors > 0 ? roads : road_sides) > 0;
            // A ward gate must stand on a road that runs through its doors and nowhere else. With
            // two doors on a road but a third road beside it, road_sides is 3 and doors is 2, so a
            // junction does not count as served.
            if (model.id_ == ChipModel::ID_KIDO) is_served = takes_road && roads == doors && road_sides == doors;
            if (model.Check(ChipModel::FLAG_GARDEN)) is_served = IsBesideShop(site);
            const std::vector<NeighbourPair> pairs = FindNewPairs(map, model, frame, anchor);
            const bool has_bad_neighbour =
                std::ranges::any_of(pairs, [](const NeighbourPair& pair) { return !pair.row->IsGood(); });
            sites.push_back({anchor, frame, is_served, has_bad_neighbour});
        });
    }
    return sites;
}

bool ProposalTrial::IsInView(const Location& cell) const {
    constexpr int32_t BARS = 24;  // rather more than they take
    const library::Point center = RunningGame::Map().GetCellCenter(cell);
    const library::PointF at = RunningGame::App().World().GetScreenPosition(center.X, center.Y);
    const GameView& view = GameView::GetInstance();
    // The bars are taken off at the top and at the bottom: a view 240 high leaves 24 to 216. The
    // result depends on where the view is, so the cursor of the world has to be set before.
    return library::RectF(0, BARS, view.GetGameWidth(), view.GetGameHeight() - 2 * BARS).Contains(at.X, at.Y);
}

// Lays a grid of points over the picture, skips those where it is transparent, and asks the play
// screen which building a touch would meet at each of the others. No building has to be placed for
// this.
int32_t ProposalTrial::MeasureSeen(const ChipModel& model, int32_t frame, const Location& anchor) {
    constexpr int32_t PITCH = 4;  // pixels
    const library::Seb* const picture = library::Deref(model.Core()).GetSeb();
    if (!picture) return 100;
    const Rect site = GetFootprint(anchor, model.GetSize(frame)), box = picture->GetBRect(frame);
    const MapChip& chip = *RunningGame::Map().GetMapchip(anchor.Xi, anchor.Yi);
    const int32_t mirrored = library::Seb::IsFlipFrame(frame) ? 2 * GameMap::STEP_X : 0;
    int32_t all = 0, seen = 0;
    for (int32_t y = box.Y; y < box.Bottom(); y += PITCH) {
        for (int32_t x = box.X; x < box.Right(); x += PITCH) {
            if (!picture->Covers(frame, {x, y})) continue;
            const MapChip* const met = RunningGame::Play().GetTouchCell(chip.X() + mirrored + x, chip.Y() + y);
            const Rect other = met && met->Building() ? met->GetFootprint() : Rect::Null;
            // Cells with a greater X or Y lie nearer to the viewer. For a site whose X runs from
            // 10 to 11, Right() is 12: a building that begins at X 12 hides it, whereas one at X 8
            // does so only if its Y lies beyond the site's bottom.
            const bool is_in_front = other && (other.X >= site.Right() || other.Y >= site.Bottom());
            ++all;
            seen += !is_in_front;
        }
    }
    // With 40 points on the picture and 10 of them hidden, this gives 75. If no point falls on the
    // picture, nothing can be hidden, hence 100.
    return all > 0 ? seen * 100 / all : 100;
}

const ProposalTrial::GoodSite* ProposalTrial::FindClearerSite(const ChipModel& model, GoodSite& site,
                                                              std::span<GoodSite* const> others) {
    // The gap between the two limits keeps near equals from being reported: a site of 39 percent
    // is a fault only if another has at least 61.
    constexpr int32_t HIDDEN = 40, WELL_SEEN = 60;            // percent
    if (!model.Check(ChipModel::FLAG_VISIT)) return nullptr;  // plants may stand among tall buildings
    const auto measure = [&](GoodSite& one) {
        if (!one.seen) one.seen = MeasureSeen(model, one.frame, one.anchor);
        return *one.seen;
    };
    if (measure(site) >= HIDDEN) return nullptr;
    const auto clearer = std::ranges::find_if(others, [&](GoodSite* other) {
        // These are comparisons of bools: the other must be served if this one is, and may have a
        // bad neighbour only if this one has. The measuring comes last because it is slow and is
        // often not needed.
        return other->is_served >= site.is_served && other->has_bad_neighbour <= site.has_bad_neighbour &&
               measure(*other) > WELL_SEEN;
    });
    return clearer == others.end() ? nullptr : *clearer;
}

std::vector<std::string> ProposalTrial::Try(ChipModel& model, int32_t pitch) {
    constexpr int32_t GLIDE = 7;  // ticks
    std::vector<GoodSite> good = FindGoodSites(model);
    const Rect town = RunningGame::Map().Lot.Range();
    GameForm& play = RunningGame::Play();
    TownPlan::SkipStory();
    std::vector<std::string> faults;
    for (int32_t yi = town.Y; yi < town.Bottom(); yi += pitch) {
        for (int32_t xi = town.X; xi < town.Right(); xi += pitch) {
            const library::Point view = RunningGame::Map().GetCellCenter(xi, yi);
            // The view has to move first, since both IsInView and the proposal go by it.
            RunningGame::App().World().SetCursor(view.X, view.Y);
            // These point into the list of good sites, which must therefore not grow or be sorted
            // during the loop. What is measured through them stays there for the next views.
            std::vector<GoodSite*> in_view;  // away from bad neighbours
            for (GoodSite& site : good)
                if (!site.has_bad_neighbour && IsInView(site.anchor)) in_view.push_back(&site);
            const bool has_served = std::ranges::any_of(in_view, &GoodSite::is_served);
            play.BuildMode(&model, -1);
            game_.Ticks(GLIDE);
            const Location cell = play.GetCursorLocation();
            const int32_t frame = play.command_.buildFrame_;
            const auto site = std::ranges::find_if(
                good, [&](const GoodSite& one) { return one.anchor == cell && one.frame == frame; });
            const std::string place =
                model.name_ + " at " + cell.ToString() + " with the view on " + Location(xi, yi).ToString();
            // A cell that is put away means that the game proposes nothing, which is right only if
            // there is no good site at all.
            const bool is_offered = !play.display_.IsPutAway(cell);
            // The order of these cases matters. The first one catches a proposal that is not in
            // the list, so the later ones may use `site` once they know that something is offered.
            if (is_offered && site == good.end()) faults.push_back(place + ": a bad place");
            else if (!is_offered && !good.empty()) faults.push_back(place + ": there are good ones");
            else if (is_offered && has_served && !site->is_served)
                faults.push_back(place + ": one on a road, or for a plant beside a shop, is in view");
            else if (is_offered && !in_view.empty() && site->has_bad_neighbour)
                faults.push_back(place + ": it has a bad neighbour");
            else if (const GoodSite* const clearer = is_offered ? FindClearerSite(model, *site, in_view) : nullptr)
                faults.push_back(place + ": it would be hidden, and not at " + clearer->anchor.ToString());
            ++tried_;
            if (xi == town.X) game_.Frames();  // only then do workers get their turn and end
            play.ChangeBack();
        }
    }
    return faults;
}

}  // namespace game
