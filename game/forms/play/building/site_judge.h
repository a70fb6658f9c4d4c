// Whether a place serves what the player holds. The game proposes only such places, and warns him at the others.
//
// It looks at the town as it is when it is made.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "game/forms/play/building/placement.h"
#include "game/town/map/neighbour_pairs.h"

namespace game {

struct Site {
    library::Location anchor;
    int32_t frame = 0;  // of the model: how it is turned
};

// What is wrong with a site, the worst first. The first two forbid it.
enum class Drawback : int32_t { NoPlace, ClosesTown, DoorBlocked, BlocksDoor, TakesRoad, BadNeighbour, None };

// The places that complete a street.
enum class Marks : int32_t {
    Unknown,
    InView,
    Anywhere
};  // to the player; in view, or wherever they are, they come first

class SiteJudge {
public:
    using IsSeen = std::function<bool(const library::Location& cell)>;

    SiteJudge(const GameMap& map, const Placement& placement);

    Drawback Judge(const Site& site) const;
    // The best without a drawback: in view, on a road or for a plant beside a shop, well seen, near that cell, and turned
    // to its way. Only where no other is in view has it a bad neighbour. None: the town has no such place.
    std::optional<Site> Choose(const library::Location& near, const IsSeen& is_seen,
                               Marks marks = Marks::Unknown) const;
    // Those without a drawback that complete a street. One that would be hidden is among them only if all would.
    std::vector<library::Location> FindStreetPlaces(int32_t frame) const;
    static const Building* FindShopBeside(const GameMap& map, const Placement& placement,
                                          const library::Location& anchor);
    static bool IsOnRoad(const GameMap& map, const Placement& placement, const library::Location& anchor);  // its door
    std::vector<NeighbourPair> FindPairs(const Site& site) const;

private:
    struct Neighbour {
        std::vector<library::Location> steps;  // before its doors, with a way to a gate
        bool needs_all = true;                 // else one is enough, as for a field
    };

    Placement At(const Site& site) const { return {placement_.model, site.frame, placement_.from}; }
    library::Rect GetCells(const Site& site) const { return GetFootprint(site.anchor, GetCursorSize(At(site))); }
    std::vector<int32_t> GetFrames() const;
    bool TakesRoad(const library::Rect& cells) const;
    bool HasBadNeighbour(const Site& site) const;
    int32_t CountHidden(const Site& site) const;
    bool EndsRoad(const library::Rect& cells) const;

    const GameMap& map_;
    Placement placement_;
    library::Rect lifted_ = library::Rect::Null;  // where the building that is being moved still stands
    std::vector<Entrance> gateways_;              // that are open; each cell is the gate's own
    std::vector<Neighbour> neighbours_;
};

}  // namespace game
