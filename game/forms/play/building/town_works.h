// What the player has done to the town. Each command is first quoted: that checks it, prices it and changes nothing.
// Then it is carried out, which pays and is never refused. Neither needs a screen.
#pragma once

#include <cstdint>

#include "game/forms/play/building/placement.h"

namespace game {

class Building;

struct Quote {
    enum class Refusal : int32_t { None, Place, Money, Amulet, LastGate };

    Refusal refusal = Refusal::None;
    int64_t price = 0;
};

class TownWorks {
public:
    explicit TownWorks(GameMap& map) : map_(map) {}

    Quote QuoteBuild(const Placement& placement, const library::Location& anchor) const;
    void Build(const Placement& placement, const library::Location& anchor);

    Quote QuoteLay(const Placement& placement, const library::Rect& range) const;
    void Lay(const Placement& placement, const library::Rect& range);

    Quote QuoteMove(const Placement& placement, const library::Location& anchor) const;  // it is free
    void Move(const Placement& placement, const library::Location& anchor);

    Quote QuoteRemove(const MapChip& chip) const;
    void Remove(MapChip& chip);
    void RemoveRange(int32_t modelId, const library::Rect& range);  // of roads; it is free

    // Steps of these, for whoever moves or removes many buildings at once, and for newcomers who build their house.
    void DestructRun(MapChip& chip);  // without paying. What has levels goes into the stock.
    void Destruct(MapChip& chip);     // with nothing kept, and a road where a building stood
    // Clears the footprint, but for the building at `replaceFrom`, and lays the model's ground there.
    void UpdateBuildGround(const library::Location& anchor, ChipModel& model, int32_t frame,
                           const library::Location& replaceFrom = library::Location::Null);
    void LeaveGround(const Building& building);  // one that shows its ground takes that along when it is moved

private:
    void Name(Building& building, ChipModel& model) const;
    void Announce(const ChipModel& model, const Building* building) const;
    void RerouteRaiders() const;
    void Evict(const Building& house) const;
    void ClearCell(MapChip& chip, int32_t keptModelId);

    GameMap& map_;
};

}  // namespace game
