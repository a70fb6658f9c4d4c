// Which of several buildings somebody goes to: one that can be reached, is near, has a short line and appeals to it.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <span>
#include <vector>

#include "framework/mapobjects/route_map.h"

namespace game {

class Building;
class ChipModel;
class Human;

// A candidate.
struct BuildStay {
    game::Building* Building = nullptr;
    int32_t StayAction = 0;                         // goes to the stay's task
    framework::RouteMap::RouteBuilding Route = {};  // once it was found to be within reach
};
using BuildStays = std::vector<BuildStay>;

bool Shuns(const Human& human, const ChipModel& model);      // the moon folk do not go everywhere
bool CanAfford(const Human& human, const ChipModel& model);  // the least that a visit costs

class BuildingChoice {
public:
    using RouteBuilding = framework::RouteMap::RouteBuilding;

    static constexpr int32_t OWN_RANGE = -1, ANY_RANGE = std::numeric_limits<int32_t>::max();  // in place of cells

    explicit BuildingChoice(Human& human) : human_(human) {}

    // Where a resident or traveller goes next. None: nowhere, for now.
    std::optional<BuildStay> ChooseOuting();

    // Those that are being built or rebuilt do not count.
    std::optional<BuildStay> ChoiceBuild(BuildStays blist, int32_t seekMax) const;
    BuildStays GetChoiceBuildPassableList(BuildStays blist, int32_t seekMax) const;
    BuildStays GetPassableBuildings(const BuildStays& list, int32_t seekMax) const;  // the nearest first
    std::optional<BuildStay> ChoiceBuildPassableList(const BuildStays& passableList, int32_t moveRange) const;

    // By distance and line alone, without a search for ways. Null: the list is empty.
    static Building* ChoiceBuild(std::span<const RouteBuilding> blist);
    static std::vector<RouteBuilding> GetRouteBuildings(int32_t xi, int32_t yi, std::span<Building* const> list);
    std::vector<RouteBuilding> GetRouteBuildings(int32_t xi, int32_t yi, const ChipModel& model) const;  // the finished

private:
    // What there is to do today. Places with too long a line are left out, but for the first.
    struct Offers {
        BuildStays open;
        bool isAnythingTooDear = false;
    };
    Offers ListVisits();
    BuildStays ListWorkplaces() const;
    bool WantsToWork() const;
    std::optional<BuildStay> ChooseWorkplace() const;
    std::optional<int32_t> GetPoints(const BuildStay& candidate) const;  // none: it is too crowded
    int32_t GetTravelFrames(const RouteBuilding& route) const;

    Human& human_;
};

}  // namespace game
