// All that can be reached from a cell, and which buildings and cells lie beside it.
#include <algorithm>
#include <cstdlib>

#include "framework/core/boot/vf_main.h"
#include "framework/map/vf_map.h"
#include "framework/mapobjects/route_map.h"
#include "framework/mapobjects/vf_building.h"
#include "library/io/log.h"

namespace framework {

using library::Deref;
using library::Dir;
using Result = RouteMap::PassBuildingResult;

// Spreads breadth first from a start cell over open steps and answers from that what lies near.
// The list flooded_ is both the record of the reached cells and the queue, with floodHead_ at the
// first cell not yet expanded. Run shows each head to the check method before expanding it and
// stops at the first answer. This state lives in RouteMap, so Next can resume with a new Flood,
// provided that no other search has cleared it. For whole lists of targets, GetDistances floods
// without a check and keeps the step counts, from which Measure rates and sorts the targets.
class RouteMap::Flood {
public:
    Flood(RouteMap& routes, RouteGroup group) : routes_(routes), group_(group), corrected_(routes.HasCorrections()) {}

    void Start(int32_t xi, int32_t yi);
    std::any Run(MapObject* obj, const PassCheckDelegate& checkMethod, std::span<const int32_t> args);
    void ExpandHead();
    void ReportError(int32_t xi, int32_t yi) const;

private:
    // How far it had come, in the report of an error. Only these steps can fail.
    enum Marker : int32_t { GRID = 2, SEED = 5, LEVEL = 10, NEIGHBOR = 15, ENTERABLE = 16, NODE_DONE = 19 };

    void TryStep(RouteNode& from, const VfMapChip& chip, int32_t index, int32_t dir, int32_t offset);

    RouteMap& routes_;
    RouteGroup group_;
    bool corrected_;
    Marker marker_ = GRID;
    const VfMapChip* lastChip_ = nullptr;
};

void RouteMap::Flood::Start(int32_t xi, int32_t yi) {
    routes_.FitToMap();
    routes_.ClearNodes();
    // IndexOf throws for a start outside the map, and the report then shows this stage.
    marker_ = SEED;
    RouteNode& start = routes_.nodes_[routes_.IndexOf(xi, yi)];
    start.Cost = 0;
    // Marks the start as reached, so that no neighbour enters it again.
    start.Flag = RouteNode::FLAG_FIX;
    routes_.flooded_.push_back(&start);
    // Kept for the whole flood, resumed parts included, because TryStep lets the walker cross the
    // cells of the building he starts in.
    routes_.startBuilding_ = routes_.map_.GetBuildingFromLocation(xi, yi);
}

std::any RouteMap::Flood::Run(MapObject* obj, const PassCheckDelegate& checkMethod, std::span<const int32_t> args) {
    // Does nothing after Start. In a resumed flood whose map has been reset or resized it empties
    // flooded_, so the loop ends without an answer.
    routes_.FitToMap();
    int32_t level = -1;
    while (routes_.floodHead_ < routes_.flooded_.size()) {
        if (checkMethod) {
            const RouteNode& head = *routes_.flooded_[routes_.floodHead_];
            // The exchange yields the previous cell's cost and stores this one's. Costs 0, 1, 1
            // give LEVEL, LEVEL, NODE_DONE.
            marker_ = std::exchange(level, head.Cost) == head.Cost ? NODE_DONE : LEVEL;
            // Returns before the head is expanded, so floodHead_ still points at the cell that
            // gave the answer; Next relies on this.
            if (std::any found = checkMethod(obj, head.Xi, head.Yi, head.Dist, args); found.has_value()) return found;
        }
        ExpandHead();
    }
    return {};
}

// Enters the neighbour at `offset` in the node array if the step is open. The caller must have
// checked that it lies on the map.
[[gnu::always_inline]] inline void RouteMap::Flood::TryStep(RouteNode& from, const VfMapChip& chip, int32_t index,
                                                            int32_t dir, int32_t offset) {
    RouteNode& to = (&from)[offset];
    // The first arrival wins. As the queue is in order of distance, it is also a shortest one.
    if (to.IsFix()) return;
    const VfMapChip::RouteCost& link = chip.Neighbor[dir];
    const auto [pass, ratio] = corrected_ ? routes_.GetCorrection(index, dir) : Correction();
    const bool forced = pass == CorrectPass::OK;
    // A correction of OK overrides both the link and the route groups; NG closes the step whatever
    // they say.
    if (!forced && (pass == CorrectPass::NG || !link.OK || !group_.Contains(link.Groups))) return;
    const VfMapChip* const next = routes_.chips_[index + offset];
    if (!next) return;

    marker_ = NEIGHBOR;
    lastChip_ = next;
    const VfMapChip::Footing footing = next->GetFooting();
    const bool at_home = routes_.startBuilding_ && next->Building() == routes_.startBuilding_;
    // A cell without a model stays closed even to a forced step. Otherwise it must be passable,
    // forced, or part of the start building, or nobody could leave a house whose cells are not
    // passable.
    if (!footing.HasModel || !(forced || footing.Passing || at_home)) return;
    marker_ = ENTERABLE;
    if ((routes_.CheckRouteMethod && !routes_.CheckRouteMethod(*next)) || link.Cost < 0) return;

    // Set before the test for a dead end, so that such a cell is not tried again from another
    // side.
    to.Flag |= RouteNode::FLAG_FIX;
    // Integer division cuts toward zero, so a link cost of 10 with a ratio of -10 gives -100 / 100
    // = -1. The node does not join flooded_ and nothing spreads from it; marked_ makes ClearNodes
    // wipe it later.
    if (corrected_ && link.Cost * ratio / 100 == -1) {  // a dead end
        routes_.marked_.push_back(&to);
        return;
    }
    to.From = &from;
    // Counts steps, not link costs. This equal increment keeps flooded_ sorted by distance without
    // a priority queue.
    to.Cost = from.Cost + 1;
    to.Dist = static_cast<int16_t>(from.Dist + 1);
    routes_.flooded_.push_back(&to);
}

void RouteMap::Flood::ExpandHead() {
    RouteNode& node = *routes_.flooded_[routes_.floodHead_++];
    const auto index = static_cast<int32_t>(&node - routes_.nodes_.data());
    const VfMapChip* const chip = routes_.chips_[index];
    // Cells at the limit are still reached and checked but not expanded: with a SeekMax of 3 the
    // flood ends on cells at distance 3.
    if (!chip || node.Dist >= routes_.SeekMax) return;
    const int32_t width = routes_.width_;
    // The border tests also prevent wrapping, since in the flat array the cell after the last of a
    // row is the first of the next. The order of the four decides which way is kept among equally
    // short ones.
    if (node.Yi > 0) TryStep(node, *chip, index, Dir::UP, -width);
    if (node.Xi + 1 < width) TryStep(node, *chip, index, Dir::RIGHT, 1);
    if (node.Yi + 1 < routes_.height_) TryStep(node, *chip, index, Dir::DOWN, width);
    if (node.Xi > 0) TryStep(node, *chip, index, Dir::LEFT, -1);
}

void RouteMap::Flood::ReportError(int32_t xi, int32_t yi) const {
    const VfMap& map = routes_.map_;
    std::string text = "Route:Err";
    // A failure at ENTERABLE from (12, 7) on a map of 50 × 50 gives "Route:Err,16,12,7,50,50". The
    // cell is the one passed to Update, not the one where the flood stood.
    for (const int32_t number : {int32_t{marker_}, xi, yi, map.Width(), map.Height()}) {
        text += "," + std::to_string(number);
    }
    library::Log::Info(text);
    VfMain::AddErrorInfo(text + "," + map.FolderName() + "," + std::to_string(lastChip_ ? lastChip_->ModelId() : 0) +
                         "/" + std::to_string(ChipStructure::Data(map.FolderName()).size()));
}

// --- The flood itself ---------------------------------------------------------------------------------------

std::any RouteMap::Update(int32_t xi, int32_t yi, RouteGroup routeGroup) {
    // Without a check method the flood runs to its end and returns an empty value; the result is
    // in the nodes.
    return Update(nullptr, xi, yi, routeGroup, nullptr, {}, true);
}

std::any RouteMap::Update(int32_t xi, int32_t yi, const PassCheckDelegate& checkMethod, std::span<const int32_t> args,
                          bool initialize) {
    return Update(nullptr, xi, yi, checkMethod, args, initialize);
}

std::any RouteMap::Update(MapObject* obj, int32_t xi, int32_t yi, const PassCheckDelegate& checkMethod,
                          std::span<const int32_t> args, bool initialize) {
    return Update(obj, xi, yi, GetGroup(obj), checkMethod, args, initialize);
}

std::any RouteMap::Update(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                          const PassCheckDelegate& checkMethod, std::span<const int32_t> args, bool initialize) {
    Flood flood(*this, routeGroup);
    try {
        if (initialize) flood.Start(xi, yi);
        return flood.Run(obj, checkMethod, args);
    } catch (const std::exception&) {
        flood.ReportError(xi, yi);
        // The error is only recorded here; the caller still gets it.
        throw;
    }
}

RouteMap::Way RouteMap::GetWay(int32_t xi, int32_t yi, Way map) {
    // Goes as far as SeekMax allows at the moment, for all route groups.
    Update(xi, yi);
    if (map.empty()) map.assign(height_, std::vector<bool>(width_));
    for (const RouteNode& node : nodes_) {
        // A map that was passed in may be smaller or larger than this one: only the cells in both
        // are written, with false as well as true.
        if (node.Yi < std::ssize(map) && node.Xi < std::ssize(map[node.Yi])) map[node.Yi][node.Xi] = node.IsFix();
    }
    return map;
}

// --- The first of some models -------------------------------------------------------------------------------

std::optional<Result> RouteMap::GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, int32_t modelId,
                                                    int32_t seekMax) {
    return GetPassableBuilding(obj, xi, yi, GetGroup(obj), modelId, seekMax);
}

std::optional<Result> RouteMap::GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                                    int32_t modelId, int32_t seekMax) {
    return GetPassableBuilding(obj, xi, yi, routeGroup, std::vector{modelId}, seekMax);
}

std::optional<Result> RouteMap::GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, const ModelIds& modelIds,
                                                    int32_t seekMax) {
    return GetPassableBuilding(obj, xi, yi, GetGroup(obj), modelIds, seekMax);
}

std::optional<Result> RouteMap::GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                                    const ModelIds& modelIds, int32_t seekMax) {
    // The limit goes behind the ids: models 12 and 40 with a limit of 30 give {12, 40, 30}. No
    // list becomes the id -1, whereas an empty list leaves no id and finds nothing.
    std::vector<int32_t> args = modelIds.value_or(std::vector{-1});
    args.push_back(seekMax);
    SeekMax = seekMax;
    return FindBuilding(obj, xi, yi, routeGroup, args, true);
}

std::optional<Result> RouteMap::FindBuilding(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                             std::span<const int32_t> args, bool initialize) {
    const auto check = [this](auto... arguments) { return CheckPassableBuilding(arguments...); };
    std::any found = Update(obj, xi, yi, routeGroup, check, args, initialize);
    if (!found.has_value()) return std::nullopt;
    // The cast needs exactly this type, so CheckPassableBuilding must return a Result or an empty
    // value.
    return std::any_cast<Result>(std::move(found));
}

std::optional<Result> Result::Next() const {
    RouteMap& routes = Deref(route_);
    // The head is still the cell of the last answer. Unless it is expanded first, the check would
    // find the same building there again.
    if (routes.floodHead_ < routes.flooded_.size()) Flood(routes, RouteGroup::All()).ExpandHead();
    // The zeros are not used as a start, because nothing is initialized; they appear only in an
    // error report.
    return routes.FindBuilding(nullptr, 0, 0, RouteGroup::All(), args_, false);
}

std::any RouteMap::CheckPassableBuilding(MapObject* /*obj*/, int32_t xi, int32_t yi, int32_t dist,
                                         std::span<const int32_t> args) {
    // Also keeps size() - 1 below from wrapping around.
    if (args.empty()) return {};
    for (const auto& [dx, dy] : Dir::CELL_OFFSET) {
        const VfMapChip* const chip = map_.GetChipFromLocation(xi + dx, yi + dy);
        if (!chip) continue;
        const auto matches = [chip](int32_t id) { return (id == -1 && chip->Building()) || chip->ModelId() == id; };
        // The last argument is the depth limit and must not be compared as a model id.
        if (std::ranges::any_of(args.first(args.size() - 1), matches) && CheckPassNeighbor(xi, yi, xi + dx, yi + dy)) {
            // The arguments are copied, since the span refers to a list that may be gone when Next
            // is called.
            return Result{chip->Building(), dist, this, {args.begin(), args.end()}};
        }
    }
    return {};
}

// --- How far each of a list is ------------------------------------------------------------------------------

// People set out from the same houses day after day. Only in a raid, whose corrections change all the time, is there a
// flood for every question.
const std::vector<int16_t>& RouteMap::GetDistances(int32_t xi, int32_t yi, RouteGroup routeGroup) {
    constexpr std::size_t MOST_STARTS = 300;  // some 2 MB
    constexpr int32_t ONLY_NOW = -1;          // as seekMax: it is below any limit, so the next call floods again
    // Must come before `known` is taken. A rebuild inside Update would clear distances_ and leave
    // the reference dangling; after this call, the one in Update finds nothing to do.
    FitToMap();
    const bool is_corrected = CheckRouteMethod || HasCorrections();
    if (is_corrected || distances_.size() > MOST_STARTS) distances_.clear();
    Distances& known = distances_[{xi, yi, routeGroup.ToInt()}];
    // A table made for a larger limit serves a smaller one: one flooded to 50 answers for 30, and
    // MeasureCell drops what lies beyond.
    if (known.steps.empty() || known.seekMax < SeekMax) {
        Update(xi, yi, routeGroup);
        known = {is_corrected ? ONLY_NOW : SeekMax, std::vector(nodes_.size(), UNREACHED)};
        for (const std::vector<RouteNode*>* const reached : {&flooded_, &marked_}) {
            for (const RouteNode* const node : *reached) known.steps[node - nodes_.data()] = node->Dist;
        }
    }
    return known.steps;
}

RouteMap::Targets RouteMap::Measure(int32_t xi, int32_t yi, RouteGroup routeGroup, Targets targets, int32_t seekMax) {
    if (targets.empty()) return targets;
    // Set before GetDistances, which compares it with the limit of the stored table.
    SeekMax = seekMax;
    const Reach reach{{xi, yi}, GetDistances(xi, yi, routeGroup)};
    for (RouteBuilding& target : targets) {
        target = target.Building ? MeasureBuilding(reach, *target.Building) : MeasureCell(reach, Deref(target.Chip));
    }
    std::ranges::stable_sort(targets, {},
                             [](const RouteBuilding& t) { return int64_t{t.Distance} + (t.Pass ? 0 : 10000); });
    return targets;
}

// The first side that can be entered counts, also when another one is nearer.
RouteMap::RouteBuilding RouteMap::MeasureCell(const Reach& reach, VfMapChip& chip) const {
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        // The cell from which a step in this direction leads into the chip; the distance is
        // counted to there.
        const int32_t x = chip.Xi() - Dir::CELL_OFFSET[dir][0], y = chip.Yi() - Dir::CELL_OFFSET[dir][1];
        if (!map_.CheckDataRange(x, y)) continue;
        const int32_t distance = reach.steps[y * width_ + x];
        if (distance != UNREACHED && distance <= SeekMax && CheckPassNeighbor(x, y, chip.Xi(), chip.Yi())) {
            return {nullptr, &chip, map_.GetMapchip(x, y), dir, distance, true};
        }
    }
    // Not reached, so columns and rows stand in for steps: from (2, 3) to (5, 1) that is 3 + 2 =
    // 5.
    const library::Location away = library::Location(chip.Xi(), chip.Yi()) - reach.start;
    return {nullptr, &chip, nullptr, 0, std::abs(away.Xi) + std::abs(away.Yi), false};
}

RouteMap::RouteBuilding RouteMap::MeasureBuilding(const Reach& reach, VfBuilding& building) const {
    RouteBuilding best;
    best.Distance = std::numeric_limits<int32_t>::max();
    for (const std::vector<VfMapChip*>& row : building.mapchips_) {
        const bool outer_row = &row == &building.mapchips_.front() || &row == &building.mapchips_.back();
        for (VfMapChip* chip : row) {
            // Measures only the rim, that is the first and last rows and both ends of the rows
            // between: 10 of the 12 cells of a 4 × 3 building.
            if (!outer_row && chip != row.front() && chip != row.back()) continue;
            const RouteBuilding cell = MeasureCell(reach, Deref(chip));
            // A cell that can be entered beats one that cannot, whatever the distances; between
            // two of a kind the nearer wins, and the earlier on a tie.
            if (cell.Pass != best.Pass ? cell.Pass : cell.Distance < best.Distance) best = cell;
        }
    }
    // Set last, because each better cell replaces the whole of `best` with an entry that has no
    // building.
    best.Building = &building;
    return best;
}

RouteMap::Targets RouteMap::KeepPassable(Targets targets) {
    // Keeps the order of the rest, so the nearest stays first.
    std::erase_if(targets, [](const RouteBuilding& target) { return !target.Pass; });
    return targets;
}

}  // namespace framework
