// Finds ways over one map: the cheapest route to a goal, and all that can be reached from a cell. All searches share
// one node for each cell, so what one returns holds until the next, and none may start inside another.
//
// `obj` is the mover whose route groups count; without one, groups 0 to 7 do. `priorityDir` is the direction that the
// first step prefers, or −1.
#pragma once

#include <any>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "framework/mapobjects/known_routes.h"
#include "framework/mapobjects/route_group.h"
#include "framework/mapobjects/route_node.h"
#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"

namespace framework {

class MapObject;
class RouteQueue;
class VfBuilding;
class VfMap;
class VfMapChip;

class RouteMap {
public:
    static constexpr int32_t ONE_STEP_COST = 10;
    static constexpr int32_t CORRECT_LAYERS = 2;

    enum class CorrectPass : int32_t { None = -1, OK, NG };
    enum class CorrectLayer : int32_t { Global, Local };  // Local wins

    using OnCheckRouteDelegate = std::function<bool(const VfMapChip& mc)>;
    // An answer that holds a value ends the flood.
    using PassCheckDelegate =
        std::function<std::any(MapObject* obj, int32_t xi, int32_t yi, int32_t dist, std::span<const int32_t> args)>;
    using Route = KnownRoutes::Route;  // from the start to the goal, with both; empty: there is none

    struct PassBuildingResult {
        VfBuilding* Building = nullptr;  // null when the model that was found is no building
        int32_t Distance = 0;            // steps to the cell beside it

        // Goes on from the next cell of the flood, for all route groups. No other search may come between.
        std::optional<PassBuildingResult> Next() const;

        RouteMap* route_ = nullptr;
        std::vector<int32_t> args_;  // the model ids, then the depth limit
    };

    struct RouteBuilding {
        VfBuilding* Building = nullptr;  // null in a search for cells
        VfMapChip* Chip = nullptr;       // where it is entered, or its nearest cell
        VfMapChip* Neighbor = nullptr;   // from where
        int32_t Dir = 0;                 // of that step
        int32_t Distance = 0;            // steps to Neighbor, or columns and rows to Chip
        bool Pass = false;               // it can be reached
    };

    explicit RouteMap(VfMap& map);
    ~RouteMap();
    void Reset();
    void ForgetSteps() {  // a cell has changed
        steps_.clear();
        known_.Clear();
        distances_.clear();
    }

    int32_t SeekMax = 0;                    // how many steps a flood goes
    OnCheckRouteDelegate CheckRouteMethod;  // when set, only cells that it accepts are entered

    // The nodes, after an Update.
    const RouteNode& Get(int32_t xi, int32_t yi) const;
    int32_t Width() const { return width_; }
    int32_t Height() const { return height_; }

    // ---- Corrections: steps that are opened, closed or made dearer for a while. A ratio is in percent. ----

    void ResetCollectCost(CorrectLayer layer);
    void ResetCollectCost(CorrectLayer layer, const library::Rect& range);
    void SetCollectEnable(CorrectLayer layer, bool enable);
    bool IsCollectEnable(CorrectLayer layer) const;
    void SetCollectCost(CorrectLayer layer, int32_t xi, int32_t yi, CorrectPass pass, int32_t ratio);  // all steps in
    void SetCollectCost(CorrectLayer layer, int32_t xi, int32_t yi, int32_t dir, CorrectPass pass, int32_t ratio);
    void GetCollectCost(CorrectLayer layer, int32_t xi, int32_t yi, int32_t dir, CorrectPass& pass,
                        int32_t& ratio) const;
    bool CheckPassNeighbor(int32_t xi, int32_t yi, int32_t toXi, int32_t toYi) const;  // an error unless adjacent

    // ---- The search. Closed steps are dear but not forbidden, so that nobody is ever shut in. ----

    // The node of the goal that was reached, or null.
    const RouteNode* Update(MapObject* obj, int32_t xi, int32_t yi, const std::vector<library::Location>& goals,
                            int32_t priorityDir);
    const RouteNode* Update(MapObject* obj, int32_t xi, int32_t yi, const library::Rect& goal, int32_t priorityDir);
    const RouteNode* Update(MapObject* obj, int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2, int32_t priorityDir);
    const RouteNode* Update(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& b, int32_t priorityDir);
    Route GetRoute(MapObject* obj, int32_t xi, int32_t yi, const std::vector<library::Location>& goals,
                   int32_t priorityDir);
    Route GetRoute(MapObject* obj, int32_t xi, int32_t yi, const library::Rect& goal, int32_t priorityDir);
    Route GetRoute(MapObject* obj, int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2, int32_t priorityDir);
    Route GetRoute(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& b, int32_t priorityDir);

    // The building's first cell on the route, and the cell before that.
    VfMapChip* GetNearMapchip(MapObject& obj, const VfBuilding& building);
    VfMapChip* GetNearMapchip(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& building);
    VfMapChip* GetNeighborMapchip(MapObject& obj, const VfBuilding& building);
    VfMapChip* GetNeighborMapchip(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& building);

    // From a place into a cell, around the obstacles within the cells: the place itself, each corner, the end.
    std::vector<library::PointF> GetObstacleRoute(MapObject* obj, float x, float y, const library::Location& goal,
                                                  int32_t priorityDir);

    // ---- The flood. It takes open steps onto ways only, the nearest cells first. ----

    // Without `initialize` it goes on where the last one stopped.
    std::any Update(int32_t xi, int32_t yi, RouteGroup routeGroup = RouteGroup::All());
    std::any Update(int32_t xi, int32_t yi, const PassCheckDelegate& checkMethod, std::span<const int32_t> args,
                    bool initialize);
    std::any Update(MapObject* obj, int32_t xi, int32_t yi, const PassCheckDelegate& checkMethod,
                    std::span<const int32_t> args, bool initialize);
    std::any Update(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup, const PassCheckDelegate& checkMethod,
                    std::span<const int32_t> args, bool initialize);

    using Way = std::vector<std::vector<bool>>;        // [yi][xi]: it can be reached
    Way GetWay(int32_t xi, int32_t yi, Way map = {});  // fills what is given, or makes one

    // The nearest of some models that can be entered. Model −1, or no list, means any building.
    using ModelIds = std::optional<std::vector<int32_t>>;
    std::optional<PassBuildingResult> GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, int32_t modelId,
                                                          int32_t seekMax);
    std::optional<PassBuildingResult> GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                                          int32_t modelId, int32_t seekMax);
    std::optional<PassBuildingResult> GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi,
                                                          const ModelIds& modelIds, int32_t seekMax);
    std::optional<PassBuildingResult> GetPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                                          const ModelIds& modelIds, int32_t seekMax);
    std::any CheckPassableBuilding(MapObject* obj, int32_t xi, int32_t yi, int32_t dist, std::span<const int32_t> args);

    // An entry for each target, the nearest first and those that cannot be reached last; the Passable forms leave
    // those out. T is any pointer to a building or to a cell.
    using Targets = std::vector<RouteBuilding>;
    template <class T>
    Targets GetNearBuildings(MapObject* obj, int32_t xi, int32_t yi, const std::vector<T>& buildings, int32_t seekMax) {
        return GetNearBuildings(obj, xi, yi, GetGroup(obj), buildings, seekMax);
    }
    template <class T>
    Targets GetNearBuildings(MapObject*, int32_t xi, int32_t yi, RouteGroup routeGroup, const std::vector<T>& buildings,
                             int32_t seekMax) {
        return Measure(xi, yi, routeGroup, MakeTargets(buildings, &RouteBuilding::Building), seekMax);
    }
    template <class T>
    Targets GetNearMapchips(MapObject*, int32_t xi, int32_t yi, RouteGroup routeGroup, const std::vector<T>& mapchips,
                            int32_t seekMax) {
        return Measure(xi, yi, routeGroup, MakeTargets(mapchips, &RouteBuilding::Chip), seekMax);
    }
    template <class T>
    Targets GetPassableBuildings(MapObject* obj, int32_t xi, int32_t yi, const std::vector<T>& buildings,
                                 int32_t seekMax) {
        return KeepPassable(GetNearBuildings(obj, xi, yi, buildings, seekMax));
    }
    template <class T>
    Targets GetPassableBuildings(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                 const std::vector<T>& buildings, int32_t seekMax) {
        return KeepPassable(GetNearBuildings(obj, xi, yi, routeGroup, buildings, seekMax));
    }
    template <class T>
    Targets GetPassableMapchips(MapObject* obj, int32_t xi, int32_t yi, const std::vector<T>& mapchips,
                                int32_t seekMax) {
        return GetPassableMapchips(obj, xi, yi, GetGroup(obj), mapchips, seekMax);
    }
    template <class T>
    Targets GetPassableMapchips(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                const std::vector<T>& mapchips, int32_t seekMax) {
        return KeepPassable(GetNearMapchips(obj, xi, yi, routeGroup, mapchips, seekMax));
    }

private:
    struct Correction {
        CorrectPass pass = CorrectPass::None;
        int32_t ratio = 100;
    };
    struct Corrections {
        std::vector<Correction> steps;  // four for each cell; empty until one is set
        bool enable = true;

        bool IsActive() const { return enable && !steps.empty(); }
    };
    // What the four steps from a cell cost the walkers of one route group on the way between the ends of a route. A
    // search reads thousands of these, and they lie closer together than the cells.
    using Steps = std::array<int16_t, 4>;
    // From one cell to each of the others, row by row, as far as anybody has sought from there.
    struct Distances {
        int32_t seekMax = 0;
        std::vector<int16_t> steps;
    };
    static constexpr int16_t UNREACHED = -1;
    struct Reach {
        library::Location start;
        const std::vector<int16_t>& steps;
    };
    class Search;
    class Flood;

    static RouteGroup GetGroup(const MapObject* obj);
    template <class T, class Field>
    static Targets MakeTargets(const std::vector<T>& list, Field field) {
        Targets targets(list.size());
        for (std::size_t i = 0; i < list.size(); ++i) targets[list.size() - 1 - i].*field = std::to_address(list[i]);
        return targets;
    }
    Targets Measure(int32_t xi, int32_t yi, RouteGroup routeGroup, Targets targets, int32_t seekMax);
    const std::vector<int16_t>& GetDistances(int32_t xi, int32_t yi, RouteGroup routeGroup);
    RouteBuilding MeasureCell(const Reach& reach, VfMapChip& chip) const;
    RouteBuilding MeasureBuilding(const Reach& reach, VfBuilding& building) const;
    static Targets KeepPassable(Targets targets);
    std::optional<PassBuildingResult> FindBuilding(MapObject* obj, int32_t xi, int32_t yi, RouteGroup routeGroup,
                                                   std::span<const int32_t> args, bool initialize);

    void FitToMap();
    void ClearNodes();
    int32_t IndexOf(int32_t xi, int32_t yi) const;  // a RangeError outside the map
    int32_t StepIndexOf(int32_t xi, int32_t yi, int32_t dir) const;
    Corrections& GetLayer(CorrectLayer layer);
    const Corrections& GetLayer(CorrectLayer layer) const;
    bool HasCorrections() const;
    Correction GetCorrection(int32_t index, int32_t dir) const;
    void LogSearch(int32_t xi, int32_t yi, const RouteNode* goal) const;

    VfMap& map_;
    int32_t width_ = 0, height_ = 0;
    std::vector<RouteNode> nodes_;   // row by row
    std::vector<VfMapChip*> chips_;  // likewise
    std::vector<Steps> steps_;       // likewise, as far as searches have come since the last change
    RouteGroup stepsGroup_;          // whose they are: nearly everybody is in the same
    KnownRoutes known_;
    // By the start's xi and yi, and the walker's route group.
    std::map<std::array<int32_t, 3>, Distances> distances_;
    std::vector<RouteNode*> flooded_;  // the nodes that a flood has reached, in that order
    std::vector<RouteNode*> marked_;   // others that the next search has to clear

    std::unique_ptr<RouteQueue> routeQueue_;
    std::vector<int32_t> columnsLeft_, rowsLeft_;  // of the last search, what each costs to its goal at least
    std::array<Corrections, CORRECT_LAYERS> corrections_;
    library::Rect correctedArea_;  // the map for which they were made

    // A flood's open list is the rest of flooded_.
    std::size_t floodHead_ = 0;
    const VfBuilding* startBuilding_ = nullptr;
};

}  // namespace framework
