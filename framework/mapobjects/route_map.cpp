// What all searches share: the nodes and the corrections.
#include "framework/mapobjects/route_map.h"

#include "framework/map/vf_map.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/route_queue.h"

namespace framework {

using library::At;
using library::Deref;
using library::Dir;

// Holds what one search passes on to the next: a node for each cell of the map, a parallel array
// of the chips, and two layers of corrections to single steps. FitToMap builds both arrays anew
// after a Reset or when the map's size has changed, while ClearNodes wipes only the nodes that
// were touched. Corrections lie flat in a vector, four for each cell, found by the cell's index
// and the direction. GetCorrection merges the layers, and CheckPassNeighbor uses the result to
// answer for one step.
RouteMap::RouteMap(VfMap& map) : map_(map), routeQueue_(std::make_unique<RouteQueue>()) { Reset(); }

RouteMap::~RouteMap() = default;

void RouteMap::Reset() {
    SeekMax = std::numeric_limits<int32_t>::max();
    CheckRouteMethod = nullptr;
    // The empty list makes the next FitToMap rebuild nodes and chips, even for a map of the same
    // size.
    chips_.clear();
    // On the same area the layers keep their enable flags; for another one both start enabled
    // again.
    if (correctedArea_ != map_.WholeArea()) corrections_ = {};
    correctedArea_ = map_.WholeArea();
    if (map_.IsLoaded) {
        ResetCollectCost(CorrectLayer::Global);
        ResetCollectCost(CorrectLayer::Local);
    }
}

RouteGroup RouteMap::GetGroup(const MapObject* obj) { return obj ? obj->routeGroup_ : RouteGroup::All(); }

// --- Nodes --------------------------------------------------------------------------------------------------

void RouteMap::FitToMap() {
    if (!chips_.empty() && width_ == map_.Width() && height_ == map_.Height()) return;
    width_ = map_.Width();
    height_ = map_.Height();
    // Must come before nodes_ is emptied: the queue and the two lists point into it, and
    // ClearNodes writes through those pointers.
    ClearNodes();
    nodes_.clear();
    chips_.clear();
    ForgetSteps();
    for (int32_t yi = 0; yi < height_; ++yi) {
        for (int32_t xi = 0; xi < width_; ++xi) {
            nodes_.emplace_back(xi, yi);
            chips_.push_back(map_.GetMapchip(xi, yi));
        }
    }
}

// Most searches see a small part of the map, and should not pay for the rest.
void RouteMap::ClearNodes() {
    const auto clear = [](RouteNode& node) { node = RouteNode(node.Xi, node.Yi); };
    // The nodes are wiped before the queue forgets them, or their costs and flags would leak into
    // the next search.
    routeQueue_->ForEachPushed(clear);
    routeQueue_->Clear();
    for (std::vector<RouteNode*>* list : {&flooded_, &marked_}) {
        for (RouteNode* node : *list) clear(*node);
        list->clear();
    }
    floodHead_ = 0;
}

int32_t RouteMap::IndexOf(int32_t xi, int32_t yi) const {
    if (!map_.CheckDataRange(xi, yi)) throw library::RangeError("no cell " + library::Location(xi, yi).ToString());
    // With a width of 50, cell (3, 2) has index 2 * 50 + 3 = 103.
    return yi * map_.Width() + xi;
}

const RouteNode& RouteMap::Get(int32_t xi, int32_t yi) const { return At(nodes_, IndexOf(xi, yi)); }

// --- Corrections --------------------------------------------------------------------------------------------

RouteMap::Corrections& RouteMap::GetLayer(CorrectLayer layer) { return At(corrections_, static_cast<int32_t>(layer)); }

const RouteMap::Corrections& RouteMap::GetLayer(CorrectLayer layer) const {
    return At(corrections_, static_cast<int32_t>(layer));
}

int32_t RouteMap::StepIndexOf(int32_t xi, int32_t yi, int32_t dir) const {
    // Without this test, direction 4 of one cell would pass for direction 0 of the next.
    if (dir < 0 || dir >= Dir::END) library::ThrowOutOfRange(dir, Dir::END);
    return IndexOf(xi, yi) * Dir::END + dir;
}

void RouteMap::ResetCollectCost(CorrectLayer layer) { GetLayer(layer).steps.clear(); }

void RouteMap::ResetCollectCost(CorrectLayer layer, const library::Rect& range) {
    // An empty layer is neutral already; going on would allocate it and make it active.
    if (GetLayer(layer).steps.empty()) return;
    for (int32_t yi = range.Y; yi < range.Bottom(); ++yi) {
        for (int32_t xi = range.X; xi < range.Right(); ++xi) {
            for (int32_t dir = 0; dir < Dir::END; ++dir) SetCollectCost(layer, xi, yi, dir, CorrectPass::None, 100);
        }
    }
}

void RouteMap::SetCollectEnable(CorrectLayer layer, bool enable) { GetLayer(layer).enable = enable; }

bool RouteMap::IsCollectEnable(CorrectLayer layer) const { return GetLayer(layer).enable; }

void RouteMap::SetCollectCost(CorrectLayer layer, int32_t xi, int32_t yi, CorrectPass pass, int32_t ratio) {
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        // A step is stored with the cell that it leaves, so its start lies one offset back: with
        // the offset (1, 0), the step into (5, 5) belongs to (4, 5). At the border, starts outside
        // the map are skipped.
        const auto [dx, dy] = Dir::CELL_OFFSET[dir];
        if (map_.CheckDataRange(xi - dx, yi - dy)) SetCollectCost(layer, xi - dx, yi - dy, dir, pass, ratio);
    }
}

void RouteMap::SetCollectCost(CorrectLayer layer, int32_t xi, int32_t yi, int32_t dir, CorrectPass pass,
                              int32_t ratio) {
    std::vector<Correction>& steps = GetLayer(layer).steps;
    // Allocates the layer at its first correction, filled with neutral entries.
    steps.resize(map_.Width() * map_.Height() * Dir::END);
    steps[StepIndexOf(xi, yi, dir)] = {pass, ratio};
}

// Reads this layer alone, even when it is disabled, unlike GetCorrection.
void RouteMap::GetCollectCost(CorrectLayer layer, int32_t xi, int32_t yi, int32_t dir, CorrectPass& pass,
                              int32_t& ratio) const {
    const std::vector<Correction>& steps = GetLayer(layer).steps;
    // Worked out before the test for emptiness, so that a bad cell or direction throws in either
    // case.
    const int32_t index = StepIndexOf(xi, yi, dir);
    const Correction step = steps.empty() ? Correction() : At(steps, index);
    pass = step.pass;
    ratio = step.ratio;
}

bool RouteMap::HasCorrections() const { return std::ranges::any_of(corrections_, &Corrections::IsActive); }

RouteMap::Correction RouteMap::GetCorrection(int32_t index, int32_t dir) const {
    Correction result;
    // Global comes first, so Local overwrites it, but pass and ratio each on their own and only
    // with values that are not neutral: Global {NG, 150} and Local {OK, 100} give {OK, 150}.
    for (const Corrections& layer : corrections_) {
        if (!layer.IsActive()) continue;
        const Correction& step = At(layer.steps, index * Dir::END + dir);
        if (step.pass != CorrectPass::None) result.pass = step.pass;
        if (step.ratio != 100) result.ratio = step.ratio;
    }
    return result;
}

bool RouteMap::CheckPassNeighbor(int32_t xi, int32_t yi, int32_t toXi, int32_t toYi) const {
    const auto found = std::ranges::find(Dir::CELL_OFFSET, std::array{toXi - xi, toYi - yi});
    if (found == Dir::CELL_OFFSET.end()) {
        using std::to_string;
        throw library::ArgumentError("(" + to_string(xi) + "," + to_string(yi) + ") と (" + to_string(toXi) + "," +
                                     to_string(toYi) + ") は隣接していません");
    }
    const auto dir = static_cast<int32_t>(found - Dir::CELL_OFFSET.begin());
    const CorrectPass pass = GetCorrection(IndexOf(xi, yi), dir).pass;
    if (pass == CorrectPass::NG) return false;
    // The chip itself is asked only when no correction decides; OK opens the step even where the
    // chip refuses it.
    if (pass == CorrectPass::None && !Deref(map_.GetMapchip(xi, yi)).CheckRoute(dir)) return false;
    // The filter has the last word, also over a step that a correction has opened.
    return !CheckRouteMethod || CheckRouteMethod(Deref(map_.GetMapchip(toXi, toYi)));
}

}  // namespace framework
