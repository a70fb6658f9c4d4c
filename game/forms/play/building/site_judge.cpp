/*
 * Tells what would be wrong with a building at a given site, and finds the best site near a cell.
 * The constructor records which gates lead into the town today and which doorsteps can be reached
 * from them. Judge walks the town again as if the building stood, and compares the result with
 * that record, so what is cut off already is not blamed on the site. Choose ranks the possible
 * sites and lets Judge go through them from the best down. The record is made once, so a changed
 * town needs a new SiteJudge.
 */
#include "game/forms/play/building/site_judge.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "game/town/map/street_places.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"

namespace game {

using library::Dir;
using library::Location;
using library::Rect;

namespace {

bool IsField(const ChipModel& model) {
    return model.Check(ChipModel::FLAG_WORKSHOP) && library::Deref(model.Core()).Passing();
}

bool IsWay(const MapChip& chip) {
    // Fields let people step on them, but they are workplaces and not a way through to somewhere
    // else.
    return chip.GetFooting().Passing && !(chip.Building() && IsField(*chip.Building()->Model()));
}

// These two are made for a road, and people go on through them.
bool BelongsOnRoad(const ChipModel& model) {
    return model.id_ == ChipModel::ID_KIDO || model.Check(ChipModel::FLAG_AMULET);
}

int32_t GetPictureHeight(const ChipModel& model, int32_t frame) {
    const library::Seb* const picture = library::Deref(model.Core()).GetSeb();
    // A model without a picture counts as having no height, so it hides nothing.
    return picture ? picture->GetPixelRect(frame).Height : 0;
}

// How far it stands up over its ground.
int32_t GetRise(const Building& building) {
    const library::Size size = building.Model()->GetSize(building.Frame());
    // The ground of a building takes up one STEP_Y of the picture for each column and row. If that
    // step were 10, a 2 × 2 building with a picture 70 high would rise 30. Flat things can come
    // out at zero or below.
    return GetPictureHeight(*building.Model(), building.Frame()) - (size.Width + size.Height) * GameMap::STEP_Y;
}

Location GetInside(const Entrance& gateway) { return gateway.cell + Dir::GetCellOffset(gateway.direction); }

// The cells of the town from which people get to a gate, over roads and free ground.
class Ways {
public:
    // `lifted` is free ground by then, and `site` is built upon: one passes it only by its entrances.
    Ways(const GameMap& map, const std::vector<Entrance>& gateways, const Rect& lifted, const Rect& site,
         std::vector<Entrance> entrances)
        : map_(map),
          lifted_(lifted),
          site_(site),
          entrances_(std::move(entrances)),
          reached_(map.Height(), map.Width()) {
        std::vector<Location> open;
        const auto reach = [&](const Location& cell) {
            // A cell is marked when it is put on the list, not when it is taken off. Each cell
            // therefore enters at most once, and the walk ends even where roads form a ring.
            if (!std::exchange(reached_[cell.Yi][cell.Xi], 1)) open.push_back(cell);
        };
        for (const Entrance& gateway : gateways) {
            const Location inside = GetInside(gateway);
            const MapChip* const chip = map.GetMapChipFromLocation(inside);
            const bool is_on_site = site_.Contains(inside.Xi, inside.Yi);
            // People start on the inner cell of each gate. If the site covers that cell, it must
            // have an entrance right from the gate; otherwise the cell has to be free.
            if (chip && (is_on_site ? HasEntrance(gateway.cell, gateway.direction) : IsFree(*chip))) reach(inside);
        }
        while (!open.empty()) {
            const Location cell = open.back();
            open.pop_back();
            for (int32_t dir = 0; dir < Dir::END; ++dir) {
                if (CanStep(cell, dir)) reach(cell + Dir::GetCellOffset(dir));
            }
        }
    }

    bool Lead(const Location& cell) const {
        return map_.CheckDataRange(cell.Xi, cell.Yi) && reached_[cell.Yi][cell.Xi];
    }

private:
    bool IsFree(const MapChip& chip) const {
        // Lifted cells count as open ground although the map still shows the building on them.
        return map_.CheckLot(chip.Xi(), chip.Yi()) && (lifted_.Contains(chip.Xi(), chip.Yi()) || IsWay(chip));
    }

    bool HasEntrance(const Location& cell, int32_t dir) const {
        return std::ranges::any_of(
            entrances_, [&](const Entrance& entrance) { return entrance.cell == cell && entrance.direction == dir; });
    }

    bool CanStep(const Location& from, int32_t dir) const {
        const Location to = from + Dir::GetCellOffset(dir);
        const MapChip* const next = map_.GetMapChipFromLocation(to);
        if (!next) return false;
        const bool leaves = site_.Contains(from.Xi, from.Yi), enters = site_.Contains(to.Xi, to.Yi);
        // Within the site one moves freely. Nobody gets in unless the caller passed entrances, so
        // a solid building stays closed.
        if (leaves && enters) return true;
        // One enters the site only by a listed entrance. A step to another cell needs that cell to
        // be free.
        if (enters ? !HasEntrance(from, dir) : !IsFree(*next)) return false;
        // Entrances are listed from outside inwards, so a way out is found by looking for the
        // entrance from the next cell in the opposite direction.
        if (leaves && !HasEntrance(to, (dir + 2) % Dir::END)) return false;
        // The routes in the map know nothing of the site or of the building taken away. They are
        // used only for steps that touch neither; other steps are worked out from the entrances of
        // what stands at both ends.
        const bool is_as_before =
            !leaves && !enters && !lifted_.Contains(from.Xi, from.Yi) && !lifted_.Contains(to.Xi, to.Yi);
        return is_as_before ? map_.GetMapchip(from.Xi, from.Yi)->CheckRoute(dir)
                            : IsOpenTowards(from, to) && IsOpenTowards(to, from);
    }

    // A ward gate lets people through in one direction only.
    bool IsOpenTowards(const Location& cell, const Location& next) const {
        const Building* const b = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
        if (!b || lifted_.Contains(cell.Xi, cell.Yi) || site_.Contains(cell.Xi, cell.Yi)) return true;
        // A building is open towards the next cell if one can enter it from there. Both cells are
        // never in the same building here, as one of them is on the site or lifted.
        return std::ranges::any_of(
            GetEntrances(*b->Model(), b->Frame(), b->RightBottom()), [&](const Entrance& entrance) {
                return entrance.cell == next && next + Dir::GetCellOffset(entrance.direction) == cell;
            });
    }

    const GameMap& map_;
    const Rect lifted_, site_;
    const std::vector<Entrance> entrances_;
    library::Grid<uint8_t> reached_;
};

}  // namespace

SiteJudge::SiteJudge(const GameMap& map, const Placement& placement) : map_(map), placement_(placement) {
    const MapChip* const moved = placement.from ? map.GetMapChipFromLocation(placement.from) : nullptr;
    if (moved) lifted_ = moved->GetFootprint();
    for (const GameMap::EntryPoint& entry : map.entryPoints_) {
        const Location inside = entry->GetInGate();
        // The inner cell is stepped back by one, so that the entry has the form of an Entrance:
        // the gate's own cell and the direction into the town.
        gateways_.push_back({inside - Dir::GetCellOffset(entry->dir_), entry->dir_});
    }
    // The town as it is today, with nothing lifted and nothing built.
    const Ways ways(map, gateways_, Rect::Null, Rect::Null, {});
    // Those that are closed already, and one that is being moved, lead nowhere.
    std::erase_if(gateways_, [&](const Entrance& gateway) {
        return !ways.Lead(GetInside(gateway)) || lifted_.Contains(gateway.cell.Xi, gateway.cell.Yi);
    });
    for (const Building* const b : map.AllBuildings()) {
        // The moved building leaves its place, so its old doorsteps need not stay open.
        if (moved && b == moved->Building()) continue;
        Neighbour neighbour{.steps = {}, .needs_all = !IsField(*b->Model())};
        for (const Entrance& entrance : GetEntrances(*b->Model(), b->Frame(), b->RightBottom())) {
            // Only doorsteps that can be reached today are kept. A building with three doors of
            // which one is walled up is later held to the other two.
            if (ways.Lead(entrance.cell)) neighbour.steps.push_back(entrance.cell);
        }
        // A building that nobody reaches now cannot be cut off, and is dropped.
        if (!neighbour.steps.empty()) neighbours_.push_back(std::move(neighbour));
    }
}

// Tests run from the gravest drawback to the mildest, and the first that applies is returned.
// Later tests may rely on the earlier ones having passed.
Drawback SiteJudge::Judge(const Site& site) const {
    const ChipModel& model = placement_.model;
    if (!IsPlaceFor(map_, At(site), site.anchor)) return Drawback::NoPlace;
    if (model.Check(ChipModel::FLAG_AMULET | ChipModel::FLAG_CONTINUE)) return Drawback::None;  // one walks on them

    const Rect cells = GetCells(site);
    const std::vector<Entrance> entrances = GetEntrances(model, site.frame, site.anchor);
    // Only a building that one walks through hands its entrances to Ways. Others, fields among
    // them, are obstacles on the way to somewhere else.
    const bool is_passage = library::Deref(model.Core()).Passing() && !IsField(model);
    std::vector<Entrance> gateways = gateways_;
    if (model.Check(ChipModel::FLAG_GATE)) {
        const library::Point middle = cells.Center();
        const int32_t inward = (library::Deref(model.Core()).GetRotation(site.frame) + 2) % Dir::END;
        // The new gate counts as a way into the town while the site is judged. The recorded gates
        // are copied first, since this method leaves the judge unchanged.
        gateways.push_back({{middle.X, middle.Y}, inward});
        // Behind a river it would lead to an empty bank.
        const bool is_first = gateways_.empty();
        // Here the new gate is taken as solid and only the older ones let people in. If they do
        // not reach its inner cell, the new gate would open on land cut off from the town. A first
        // gate has nothing to be joined to and skips this.
        if (!is_first && !Ways(map_, gateways_, lifted_, cells, {}).Lead(GetInside(gateways.back())))
            return Drawback::DoorBlocked;
    }
    const Ways ways(map_, gateways, lifted_, cells, is_passage ? entrances : std::vector<Entrance>());
    const auto leads = [&](const Location& step) { return ways.Lead(step); };
    // A doorstep under the new building is lost even if people can walk over it, so being
    // reachable is not enough.
    const auto stays = [&](const Location& step) { return leads(step) && !cells.Contains(step.Xi, step.Yi); };
    // Only the older gates are asked. Each must still let people onto its inner cell.
    const bool closes_gate =
        std::ranges::any_of(gateways_, [&](const Entrance& gateway) { return !leads(GetInside(gateway)); });
    // The town counts as closed when not one of the known buildings keeps a doorstep that people
    // reach. An empty town has none to lose and passes.
    const bool closes_town = !neighbours_.empty() && std::ranges::none_of(neighbours_, [&](const Neighbour& neighbour) {
        return std::ranges::any_of(neighbour.steps, leads);
    });
    if (closes_gate || closes_town) return Drawback::ClosesTown;
    // A field needs one way to it. So does what leads out of the town, or over a river.
    const bool needs_all = model.id_ == ChipModel::ID_KIDO || !library::Deref(model.Core()).Passing();
    // A solid building or a ward gate needs each of its doors reached, another passable one at
    // least one. Without entrances neither case objects: the first holds for an empty list, and
    // the second asks for one beforehand.
    if (needs_all ? !std::ranges::all_of(entrances, leads, &Entrance::cell)
                  : !entrances.empty() && std::ranges::none_of(entrances, leads, &Entrance::cell))
        return Drawback::DoorBlocked;
    const bool blocks = std::ranges::any_of(neighbours_, [&](const Neighbour& neighbour) {
        // Most neighbours must keep all the doorsteps recorded for them, while a field is content
        // with one.
        return neighbour.needs_all ? !std::ranges::all_of(neighbour.steps, stays)
                                   : std::ranges::none_of(neighbour.steps, stays);
    });
    if (blocks) return Drawback::BlocksDoor;
    if (TakesRoad(cells)) return Drawback::TakesRoad;
    return HasBadNeighbour(site) ? Drawback::BadNeighbour : Drawback::None;
}

std::vector<NeighbourPair> SiteJudge::FindPairs(const Site& site) const {
    return FindNewPairs(map_, placement_.model, site.frame, site.anchor, lifted_);
}

bool SiteJudge::HasBadNeighbour(const Site& site) const {
    return std::ranges::any_of(FindPairs(site), [](const NeighbourPair& pair) { return !pair.row->IsGood(); });
}

bool SiteJudge::TakesRoad(const Rect& cells) const {
    bool takes = false;
    map_.ForEachChip(cells, [&](const MapChip& chip) { takes |= chip.Check(ChipModel::FLAG_ROAD); });
    return takes && !BelongsOnRoad(placement_.model);
}

// Null: no guests pass.
const Building* SiteJudge::FindShopBeside(const GameMap& map, const Placement& placement, const Location& anchor) {
    const Building* shop = nullptr;
    const Rect cells = GetFootprint(anchor, placement.model.GetSize(placement.frame));
    map.ForEachChip(GameMap::WithRing(cells), [&](const MapChip& chip) {
        // The first one found is taken. The corners of the ring count as beside it too.
        if (!shop && chip.Building() && TakesGuests(*chip.Building()->Model())) shop = chip.Building();
    });
    return shop;
}

// One without a door lies beside it. A ward gate bars a road, but no crossing.
bool SiteJudge::IsOnRoad(const GameMap& map, const Placement& placement, const Location& anchor) {
    const auto is_road = [&](const Location& cell) {
        const MapChip* const chip = map.GetMapChipFromLocation(cell);
        return chip && chip->Check(ChipModel::FLAG_ROAD);
    };
    const std::vector<Entrance> entrances = GetEntrances(placement.model, placement.frame, anchor);
    if (placement.model.id_ == ChipModel::ID_KIDO) {
        int32_t roads = 0;
        for (int32_t dir = 0; dir < Dir::END; ++dir) roads += is_road(anchor + Dir::GetCellOffset(dir));
        // The number of roads around it must equal the number of its entrances. With two entrances
        // it fits a straight stretch with two road neighbours, but not a crossing with four.
        return is_road(anchor) && roads == std::ssize(entrances) &&
               std::ranges::all_of(entrances, is_road, &Entrance::cell);
    }
    if (!entrances.empty()) return std::ranges::any_of(entrances, is_road, &Entrance::cell);
    const Rect cells = GetFootprint(anchor, GetCursorSize(placement));
    bool touches = false;
    map.ForEachChip(GameMap::WithRing(cells), [&](const MapChip& chip) {
        // Cells that touch only at a corner do not count, because one cannot step across from
        // them.
        const bool is_corner =
            (chip.Xi() < cells.X || chip.Xi() >= cells.Right()) && (chip.Yi() < cells.Y || chip.Yi() >= cells.Bottom());
        touches |= !is_corner && is_road(GetCell(chip));
    });
    return touches;
}

// How many quarters of it would stand behind others, where it could be neither seen nor touched.
int32_t SiteJudge::CountHidden(const Site& site) const {
    constexpr int32_t QUARTERS = 4, TALLEST = 110;  // pixels that a building stands up
    // At least 1, because it divides below.
    const int32_t height = std::max(1, GetPictureHeight(placement_.model, site.frame));
    // Down the screen, which crosses rows and columns in turn, from one of its two front sides.
    const auto measure = [&](Location cell, bool is_column_next) {
        int32_t hidden = 0;
        // Each step looks at ground STEP_Y further down the screen, so a building there must rise
        // that much more to cover the site. Beyond TALLEST none is expected to reach up, and the
        // search ends.
        for (int32_t below = 0; below < TALLEST; below += GameMap::STEP_Y) {
            const Building* const b = map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
            if (b && !lifted_.Contains(cell.Xi, cell.Yi)) hidden = std::max(hidden, GetRise(*b) - below);
            // Column and row advance in turn, which on the slanted map leads straight down the
            // screen.
            ++(is_column_next ? cell.Xi : cell.Yi);
            is_column_next = !is_column_next;
        }
        return std::min(hidden, height);
    };
    const int32_t hidden = measure(site.anchor + Location(1, 0), false) + measure(site.anchor + Location(0, 1), true);
    // Each side hides at most the full height, so the result runs from 0 to 4 and is rounded down.
    // With a height of 80, sides hidden by 60 and 20 give 80 * 4 / 160, or 2 quarters.
    return hidden * QUARTERS / (2 * height);
}

// It would stand where a road is to go on one day.
bool SiteJudge::EndsRoad(const Rect& cells) const {
    const auto is_road = [&](const Location& cell) {
        const MapChip* const chip = map_.GetMapChipFromLocation(cell);
        return chip && chip->Check(ChipModel::FLAG_ROAD);
    };
    bool ends = false;
    map_.ForEachChip(cells, [&](const MapChip& chip) {
        for (int32_t dir = 0; dir < library::Dir::END; ++dir) {
            // Swapping the two parts of the step turns it across the road: (1, 0) gives (0, 1).
            const Location back = library::Dir::GetCellOffset(dir), side(back.Yi, back.Xi);
            const Location end = GetCell(chip) + back;
            // A road ends here if two of its cells lie in line with the site and the nearer one
            // has no road at its sides. For cell (5, 5) that is road on (6, 5) and (7, 5), and
            // none on (6, 4) and (6, 6).
            ends |= is_road(end) && is_road(end + back) && !is_road(end + side) && !is_road(end - side);
        }
    });
    return ends;
}

// The present one first. A plant has no door, and stands as the player turns it.
std::vector<int32_t> SiteJudge::GetFrames() const {
    std::vector<int32_t> frames = {placement_.frame};
    const framework::ModelCore& core = library::Deref(placement_.model.Core());
    if (placement_.model.Check(ChipModel::FLAG_GARDEN)) return frames;
    for (int32_t dir = 0; dir < Dir::END && core.CheckRotate(); ++dir) {
        // Directions without a frame are passed over, and so is the present rotation, which is in
        // the list already.
        const int32_t frame = core.GetRotationFrame(dir);
        if (frame != -1 && core.GetRotation(frame) != core.GetRotation(placement_.frame)) frames.push_back(frame);
    }
    return frames;
}

std::vector<Location> SiteJudge::FindStreetPlaces(int32_t frame) const {
    constexpr int32_t HALF = 2;  // quarters
    std::vector<Location> places;
    const StreetPlaces streets(map_, placement_.model, lifted_);
    map_.ForEachChip(map_.Lot.Range(), [&](const MapChip& chip) {
        const Site site{GetCell(chip), frame};
        // Judge walks over the whole town for each site, so it is asked only where the building
        // would complete a street.
        if (streets.Complete(GetCells(site)) && Judge(site) == Drawback::None) places.push_back(site.anchor);
    });
    const auto is_hidden = [&](const Location& anchor) { return CountHidden({anchor, frame}) >= HALF; };
    // Places at least half hidden are dropped if a better one remains. If all are hidden they all
    // stay, so the marks do not vanish altogether.
    if (!std::ranges::all_of(places, is_hidden)) std::erase_if(places, is_hidden);
    return places;
}

std::optional<Site> SiteJudge::Choose(const Location& near, const IsSeen& is_seen, Marks marks) const {
    struct Candidate {
        Site site;
        // Compared from left to right, with false before true, so each flag states something
        // unwelcome. An earlier member outweighs all later ones: a site in view at distance 9
        // beats one out of view at distance 1.
        std::tuple<bool, bool, bool, bool, bool, int32_t, bool, int32_t> rank;  // the smallest is the best
    };
    std::vector<Candidate> candidates;
    for (const int32_t frame : GetFrames()) {
        // With Unknown no site is marked, so both members of the rank that ask for marks are equal
        // for all and decide nothing.
        const auto marked = marks == Marks::Unknown ? std::vector<Location>() : FindStreetPlaces(frame);
        map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
            const Site site{GetCell(chip), frame};
            if (!IsPlaceFor(map_, At(site), site.anchor) || TakesRoad(GetCells(site))) return;
            const int32_t distance = std::abs(chip.Xi() - near.Xi) + std::abs(chip.Yi() - near.Yi);
            const bool is_marked = std::ranges::find(marked, site.anchor) != marked.end();
            // A plant is served by a shop beside it, anything else by a road.
            const bool is_served = placement_.model.Check(ChipModel::FLAG_GARDEN)
                                       ? FindShopBeside(map_, At(site), site.anchor) != nullptr
                                       : IsOnRoad(map_, At(site), site.anchor);
            candidates.push_back({site,
                                  {marks == Marks::Anywhere && !is_marked, !is_seen(site.anchor), HasBadNeighbour(site),
                                   !is_marked, !is_served, CountHidden(site), EndsRoad(GetCells(site)), distance}});
        });
    }
    // Stable, so that among equals the present rotation, which was entered first, is kept.
    std::ranges::stable_sort(candidates, {}, &Candidate::rank);
    // Judge is asked only until the first site passes, since it is the costly part. A bad
    // neighbour alone does not rule a site out; it has already put the site further back in the
    // ranking. The comparison rests on the order of the Drawback values.
    const auto best = std::ranges::find_if(
        candidates, [&](const Candidate& candidate) { return Judge(candidate.site) >= Drawback::BadNeighbour; });
    return best == candidates.end() ? std::nullopt : std::optional(best->site);
}

}  // namespace game
