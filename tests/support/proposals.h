// Looks for a bad place among those that the game proposes. What makes one bad is found from the ground and the doors
// alone, so that the game's own judge is not asked about itself.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/types/geometry/location.h"

namespace game {

class ChipModel;
class RunningGame;

class ProposalTrial {
public:
    explicit ProposalTrial(RunningGame& game) : game_(game) {}

    // Takes it in hand with the view on every `pitch`th cell of the town both ways. Returns what it has to find fault
    // with, a line for each; the number of proposals is added to `tried_`.
    std::vector<std::string> Try(ChipModel& model, int32_t pitch);
    static std::vector<ChipModel*> GetModels();  // all that are placed one by one
    // The share of its picture, in percent, that would be seen there beside the buildings in front.
    static int32_t MeasureSeen(const ChipModel& model, int32_t frame, const library::Location& anchor);

    int32_t tried_ = 0;

private:
    struct GoodSite {
        library::Location anchor;
        int32_t frame;
        bool is_served, has_bad_neighbour;  // on a road; a plant beside a shop
        std::optional<int32_t> seen = {};   // measured when it is asked for
    };

    static std::vector<GoodSite> FindGoodSites(ChipModel& model);
    bool IsInView(const library::Location& cell) const;
    // If that one is hidden: another as good that is well seen.
    static const GoodSite* FindClearerSite(const ChipModel& model, GoodSite& site, std::span<GoodSite* const> others);

    RunningGame& game_;
};

}  // namespace game
