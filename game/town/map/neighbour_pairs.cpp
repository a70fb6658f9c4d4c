/*
 * Works out which rows of the combination data would newly apply if a model stood on a given site.
 * FindNewPairs turns the anchor into the site and looks in both directions: first for what the new
 * building would feel from its surroundings, then, for each building that stays there, for what
 * that one would begin to feel. Both passes add to one list, which holds a row once, with the
 * neighbour that was found first.
 */
#include "game/town/map/neighbour_pairs.h"

#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

using library::Rect;

namespace {

class PairSearch {
public:
    PairSearch(const GameMap& map, const Rect& site, const Rect& lifted) : map_(map), site_(site), lifted_(lifted) {}

    void AddFelt(const ChipModel& model, const Rect& around) {
        for (const ChipModel::Combination& part : model.combinations_) {
            const CombinationData& row = CombinationData::Get(part.id);
            if (const ChipModel* const partner = FindPartner(GetPartners(row, part), around, site_)) Add(row, *partner);
        }
    }

    // What `b` feels already from another is nothing new.
    void AddCaused(const ChipModel& model, const Building& b) {
        for (const ChipModel::Combination& part : b.Model()->combinations_) {
            const CombinationData& row = CombinationData::Get(part.id);
            const IntList& partners = GetPartners(row, part);
            if (std::ranges::find(partners, model.id_) == partners.end()) continue;
            // A partner that `b` has elsewhere means that the row is at work already. Cells under
            // `lifted_` do not count as such, so a building that is moved within reach of `b` has
            // its effect listed again.
            if (!FindPartner(partners, b.GetAroundRect(Building::AROUND_RANGE), b.GetFootprint())) Add(row, *b.Model());
        }
    }

    std::vector<NeighbourPair> pairs_;

private:
    static const IntList& GetPartners(const CombinationData& row, const ChipModel::Combination& part) {
        return part.around ? row.facilities_ : row.aroundFacility_;
    }

    const ChipModel* FindPartner(const IntList& partners, const Rect& around, const Rect& own) const {
        const ChipModel* found = nullptr;
        map_.ForEachChip(around, [&](const MapChip& chip) {
            const auto lies_in = [&](const Rect& cells) { return cells.Contains(chip.Xi(), chip.Yi()); };
            // The walk goes on after a match, and `found` keeps the first one. Cells of the site
            // will be covered and lifted ones vacated, so neither can supply a partner.
            if (found || lies_in(own) || lies_in(site_) || lies_in(lifted_)) return;
            if (std::ranges::find(partners, chip.ModelId()) != partners.end()) found = chip.Model();
        });
        return found;
    }

    void Add(const CombinationData& row, const ChipModel& neighbour) {
        if (std::ranges::find(pairs_, &row, &NeighbourPair::row) == pairs_.end()) pairs_.push_back({&row, &neighbour});
    }

    const GameMap& map_;
    const Rect site_, lifted_;
};

}  // namespace

std::vector<NeighbourPair> FindNewPairs(const GameMap& map, const ChipModel& model, int32_t frame,
                                        const library::Location& anchor, const Rect& lifted) {
    const library::Size size = model.GetSize(frame);
    // The anchor is the far corner: a size of 2 by 3 at (10, 8) covers columns 9 to 10 and rows 6
    // to 8.
    const Rect site(anchor.Xi - size.Width + 1, anchor.Yi - size.Height + 1, size.Width, size.Height);
    const Rect around = map.GetAroundRect(model, frame, anchor.Xi, anchor.Yi, Building::AROUND_RANGE);
    PairSearch search(map, site, lifted);
    search.AddFelt(model, around);
    std::vector<const Building*> seen;
    map.ForEachChip(around, [&](const MapChip& chip) {
        const Building* const b = chip.Building();
        const bool stays = b && !site.Contains(chip.Xi(), chip.Yi()) && !lifted.Contains(chip.Xi(), chip.Yi());
        // A building of several cells turns up once for each of them but is examined only once.
        if (!stays || std::ranges::find(seen, b) != seen.end()) return;
        seen.push_back(b);
        search.AddCaused(model, *b);
    });
    return std::move(search.pairs_);
}

}  // namespace game
