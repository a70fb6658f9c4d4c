// What it costs to step from a cell to its neighbours, by the route tables of the models on both.
#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/vf_building.h"
#include "library/io/log.h"

namespace framework {

using library::At;
using library::Deref;
using library::Dir;
using library::Location;
using Kind = ChipStructure::Cost;

namespace {

// A route table has a ring around the model's cells, whose entries tell about the steps into it.
Kind ReadRoute(const ChipStructure::FrameSet* set, const Location& place, int32_t dir, bool rev) {
    // A step out of the cell reads the entry at the place itself, moved by 1 for the ring. With
    // rev the entry is that of the cell the step comes from. For an offset of (1, 0) and the place
    // (0, 0), the plain reading takes Route[1][1] and the reverse one Route[1][0], which lies in
    // the ring.
    const auto [dx, dy] = At(Dir::CELL_OFFSET, dir);
    return Deref(set).Route[place.Yi + 1 - (rev ? dy : 0)][place.Xi + 1 - (rev ? dx : 0)][dir];
}

Kind ReadRoute(const VfBuilding& building, const Location& place, int32_t dir, bool rev) {
    const ChipStructure::FrameSet& set = Deref(building.GetFrameSet());
    try {
        return ReadRoute(&set, place, dir, rev);
    } catch (const library::RangeError&) {
        // The model's name and the size of its table go to the log before the error goes on to the
        // caller.
        library::Log::Info("w,h," + building.Core()->Name() + ":" + std::to_string(set.Route.Columns()) + "," +
                           std::to_string(set.Route.Rows()));
        throw;
    }
}

// The factor multiplies moveCostOK_: with a cost of 3, Move gives 3, Harf 30 and Weak 60. A kind
// without a case here, None among them, counts as closed.
int32_t GetCostFactor(Kind kind) {  // 0: closed
    switch (kind) {
    case Kind::Move: return 1;
    case Kind::Harf: return 10;
    case Kind::Weak: return 20;
    default: return 0;
    }
}

}  // namespace

// Gives one side's view of a step: out of this cell, or into it with rev. The building speaks
// first, then the layers in their order, and the first kind other than None decides.
// UpdateNeighborCost joins the views of both sides.
VfMapChip::RouteCost VfMapChip::GetNeighborCost(int32_t dir, bool rev) const {
    if (!rev && !GetNext(dir)) return {};

    Kind kind = Kind::None;
    const ModelCore* deciding = nullptr;
    // A building under construction has no say in whether the step is open, but its moveCostNG_
    // still counts here.
    const ModelCore* dearest = building_ ? building_->Core() : nullptr;
    if (building_ && !building_->IsConstructing()) {
        kind = ReadRoute(*building_, GetPlaceInBuilding(), dir, rev);
        deciding = dearest;
    }
    if (!building_ || building_->IsSpace()) {
        for (const Layer& layer : layers_) {
            const ModelCore* const core = layer.Core();
            if (!core) continue;
            // This goes on after the kind is decided, so a lower layer can still raise the cost of
            // a closed step. On a tie the earlier model stays.
            if (!dearest || dearest->moveCostNG_ < core->moveCostNG_) dearest = core;
            if (kind == Kind::None) {
                kind = ReadRoute(core->GetFrameSet(layer.Frame()), {}, dir, rev);
                deciding = core;
            }
            // What lies under a layer without space is neither asked nor counted.
            if (!core->CheckSpace(layer.Frame())) break;
        }
    }
    if (!dearest) return {BLOCKED_COST, BLOCKED_COST, 1, false, {}};

    // If no table had an entry, nothing decided. The factor is then 0, and the step is closed at
    // the dearest moveCostNG_.
    const ModelCore& model = kind == Kind::None ? *dearest : *deciding;
    const int32_t factor = GetCostFactor(kind);
    // The product has to fit 16 bits: with the factor 20, moveCostOK_ may be 1638 at most.
    return {static_cast<int16_t>(factor != 0 ? model.moveCostOK_ * factor : model.moveCostNG_),
            static_cast<int16_t>(dearest->moveCostNG_),
            static_cast<int16_t>(model.moveCostOK_),
            factor != 0,
            {}};
}

void VfMapChip::UpdateNeighborCost() {
    ForgetFooting();
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        RouteCost& step = Neighbor[dir] = GetNeighborCost(dir, false);
        const VfMapChip* const next = GetNext(dir);
        if (!next) {
            step.Cost = BLOCKED_COST;
            continue;
        }
        // The side that closes the step sets its cost; where both agree, the dearer one does.
        const RouteCost entry = next->GetNeighborCost(dir, true);
        // Open at 10 and open at 30 gives 30. Open at 10 and closed at 500 gives 500 and a closed
        // step. If only this side is closed, its own cost stands.
        if (step.OK == entry.OK) {
            step.Cost = std::max(step.Cost, entry.Cost);
        } else if (step.OK) {
            step.Cost = entry.Cost;
            step.OK = false;
        }
        step.ProhibitCost = std::max(step.ProhibitCost, entry.ProhibitCost);
        if (step.OK) step.Groups = RouteGroup::Of(next->GetRouteGroup());
    }
}

bool VfMapChip::CheckRoute(int32_t dir) const { return At(Neighbor, dir).OK; }

bool VfMapChip::CheckRoute(int32_t dir, RouteGroup routeGroup) const {
    // The range of dir is looked after by At in the first call, so the plain index comes second.
    // An empty group may take any open step.
    return CheckRoute(dir) && (routeGroup.Empty() || routeGroup.Contains(Neighbor[dir].Groups));
}

// Goes from the top down and takes the first list that isn't empty, ending at the first thing
// without space. A cell's own groups go before those of the whole model. The span is a view, so it
// lasts no longer than the list behind it.
std::span<const int32_t> VfMapChip::GetRouteGroup() const {
    const auto groups_of = [](const ModelCore& core, int32_t frame, const Location& place) {
        const std::vector<int32_t>& own = Deref(core.GetFrameSet(frame)).Groups[place.Yi][place.Xi];
        return std::span<const int32_t>(own.empty() ? core.moveGroups_ : own);
    };
    if (building_) {
        const auto groups = groups_of(Deref(Core()), Frame(), GetPlaceInBuilding());
        if (!groups.empty() || !CheckSpace()) return groups;
    }
    for (const Layer& layer : layers_) {
        const ModelCore* const core = layer.Core();
        if (!core) continue;
        const auto groups = groups_of(*core, layer.Frame(), {});
        if (!groups.empty() || !layer.IsSpace()) return groups;
    }
    return {};
}

void VfMapChip::ForgetFooting() {
    footing_.reset();
    // There is no Route between BeginLoad and Setup, yet costs are updated in that time too.
    if (map_ && map_->Route) map_->Route->ForgetSteps();
}

void VfMapChip::RenewFooting() {
    if (!footing_) return;
    // FindFooting overwrites footing_, so the old value is copied first. Without a stored footing
    // there is nothing to compare.
    const Footing before = *footing_;
    if (FindFooting() != before) ForgetFooting();
}

VfMapChip::Footing VfMapChip::FindFooting() const {
    Footing footing;
    if (const ModelCore* const top = Core()) {
        const ChipStructure::FrameSet* const set = GetFrameSet();
        footing.Walkable = footing.Passing = top->Passing();
        footing.HasModel = true;
        footing.HasObstacle = set && !set->Obstacle.IsEmpty();
        // Only a top that is not passable, has space and has no move routes lets the layers
        // decide. Walkable can then be true while Passing stays false.
        if (!footing.Passing && CheckSpace() && Deref(set).GetMoveRouteNum() == 0) {
            for (const Layer& layer : layers_) {
                // A layer without a model isn't walkable, but the search goes on below it if it
                // has space.
                footing.Walkable = layer.Core() && layer.Core()->Passing();
                if (footing.Walkable || !layer.IsSpace()) break;
            }
        }
    }
    footing_ = footing;
    return footing;
}

}  // namespace framework
