/*
 * Chooses the building that somebody goes to next, for pleasure or for work. Visits are gathered
 * by appetite, price and occupancy, and a resident may turn from them to a workplace. Either list
 * is then narrowed in stages, from cheap tests of crowding and distance through the search for
 * ways to points and a draw. Gathering visits also prunes the person's visit log, so it is not a
 * mere query. A simpler choice by distance and queue, without points, stands near the end.
 */
#include "game/people/building_choice.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/data/vehicle_data.h"
#include "game/people/duties.h"
#include "game/people/group_play.h"
#include "game/people/human.h"
#include "game/people/mounts.h"
#include "game/state/chance.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/onsen.h"
#include "game/town/map/game_map.h"
#include "library/types/graph.h"

namespace game {

using framework::MapObject;
using framework::VfUtil;
using library::At;
using library::Deref;
using library::Graph;
using library::Location;
using library::Rect;

namespace {

constexpr int32_t USUAL_SEEK = 20;   // cells
constexpr int32_t LONGEST_LINE = 3;  // that somebody still joins, with those inside
constexpr int32_t FULL_APPETITE = 100;

// By model, in percent. After a visit somebody has no wish for the same for a month, and regains it over a second.
using Appetites = std::vector<int32_t>;

Appetites RecallVisits(std::vector<Human::VisitLog>& log) {
    const auto appetite_after = [now = HotelTime::Time()](const Human::VisitLog& visit) {
        constexpr int64_t MONTH = GameCalender::TIME_MONTH;
        // The easing gets the visit's age less one month: negative during the first month, and at
        // its full length when the visit is two months old.
        return static_cast<int32_t>(
            Graph::Easing(int64_t{0}, int64_t{FULL_APPETITE}, MONTH, now - visit.time_ - MONTH, 0));
    };
    Appetites appetites(ChipModel::data().size(), FULL_APPETITE);
    // Walks from the back, so when a model is logged more than once the entry nearest the front
    // has the last word.
    for (auto visit = log.rbegin(); visit != log.rend(); ++visit)
        At(appetites, visit->modelId_) = appetite_after(*visit);
    // Visits that no longer lower an appetite are forgotten, which keeps the log from growing
    // without end.
    std::erase_if(log, [&](const Human::VisitLog& visit) { return appetite_after(visit) >= FULL_APPETITE; });
    return appetites;
}

// A game that is under way, or a bath of the other sex. One whose bathers were all called away is free again.
bool IsTaken(const Building& building, const ChipModel& model, const Human& human) {
    if (!building.extension_) return false;
    if (model.id_ == ChipModel::ID_ONSEN) {
        const int32_t gender = Deref(building.GetExtension<Onsen>()).gender_;
        return gender != Onsen::ANYBODY && gender != human.GetGender() && building.GetVisitorNum() > 0;
    }
    if (!model.Check(ChipModel::FLAG_CONFLUENCE)) return false;
    const std::optional<GroupGame> game = GroupGame::Of(building);
    return game && game->IsArranged();
}

// The percent chance of thinking about work, by the visits made since the last shift. `wealth` is 100 when the purse
// holds what its owner likes to have.
int32_t GetWorkChance(int32_t wealth, int32_t visits) {
    constexpr std::array<std::array<int32_t, 5>, 5> WORK_WILL_RATIOS = {{
        {70, 70, 70, 70, 70},
        {30, 50, 50, 50, 50},
        {10, 30, 50, 50, 50},
        {5, 10, 30, 50, 50},
        {1, 5, 10, 30, 50},
    }};
    // Each threshold reached moves one row down. A wealth of 60 gives level 2, and with one visit
    // the chance is 30; more than four visits count as four.
    const int32_t level = (wealth >= 20) + (wealth >= 50) + (wealth >= 75) + (wealth >= 100);
    return WORK_WILL_RATIOS[level][std::clamp(visits, 0, 4)];
}

// The rich think of it and go shopping all the same.
int32_t GetShirkChance(int32_t wealth) {
    if (wealth >= 200) return 95;
    // The division makes steps of 25: a wealth of 160 gives 50 and one of 199 gives 75.
    return wealth >= 125 ? (wealth - 100) / 25 * 25 : 0;
}

// No way to a cell beside it can be shorter.
int32_t CountCellsBetween(const Location& from, const Building& building) {
    const Rect cells = building.GetFootprint();
    // The footprint runs from cells.X to xi_, and within its columns the first term is 0. The 1
    // taken off leaves the way to the cell beside it: from column 2 to a footprint starting at
    // column 5 in the same row, 3 + 0 - 1 = 2.
    return std::max({cells.X - from.Xi, from.Xi - building.xi_, 0}) +
           std::max({cells.Y - from.Yi, from.Yi - building.yi_, 0}) - 1;
}

int32_t GetInterest(const ChipModel& model, const Human& human) {
    const int32_t interest = At(model.interest_, human.type_ == Human::TYPE_RESIDENTS ? 0 : 1);
    if (interest < 50) return interest + 50;
    // Above 100 just half of the excess counts, so 140 becomes 120.
    return interest > 100 ? (interest - 100) / 2 + 100 : interest;
}

bool IsCrowded(const Building& building) { return building.GetVisitorNum() > LONGEST_LINE; }

int32_t GetLinePenalty(const ChipModel& model, int32_t people) {
    // One person costs 20, two cost 50 and three cost 80; a workshop doubles that to 40, 100 and
    // 160.
    const int32_t penalty = people == 0 ? 0 : people * 30 - 10;
    return model.Check(ChipModel::FLAG_WORKSHOP) ? penalty * 2 : penalty;
}

}  // namespace

// --- Work or pleasure ---------------------------------------------------------------------------------------

std::optional<BuildStay> BuildingChoice::ChooseOuting() {
    const int32_t range = human_.GetMoveRange();
    Offers offers = ListVisits();
    // The roll for work is made last, when nothing was too dear and something is open. People who
    // are not residents skip all this and go straight to the visits.
    if (human_.type_ == Human::TYPE_RESIDENTS && (offers.isAnythingTooDear || offers.open.empty() || WantsToWork())) {
        return human_.state_ == Human::STATE_NORMAL ? std::nullopt : ChooseWorkplace();  // work starts from home
    }
    return ChoiceBuild(std::move(offers.open), range);
}

BuildingChoice::Offers BuildingChoice::ListVisits() {
    const Appetites appetites = RecallVisits(human_.visitLog_);
    const Building* const here = human_.GetBuilding();
    Offers offers;
    for (const ChipModel* const model : ChipModel::visitBuilds_) {
        // Rolled once for a model, so its buildings are offered or passed over together.
        const bool is_tempting = At(appetites, model->id_) >= VfUtil::Random(FULL_APPETITE);
        if (!is_tempting || Shuns(human_, *model)) continue;
        for (Building* const building : human_.map_->BuildingsOf(model->id_)) {
            if (building == here) continue;
            // The price is tested first, so a dear building counts as such even when it is crowded
            // or taken. A crowded one is still listed while the list is empty, and so keeps a
            // resident from being sent to work for want of anything open.
            if (!CanAfford(human_, *model)) offers.isAnythingTooDear = true;
            else if (IsCrowded(*building) && !offers.open.empty()) continue;  // it would not be picked
            else if (!IsTaken(*building, *model, human_)) offers.open.push_back({building});
        }
    }
    return offers;
}

bool BuildingChoice::WantsToWork() const {
    const int32_t wits = std::max(Deref(human_.GetCharacter()).GetStatus(Character::STATUS_INT) - 10, 0);
    // With a status of 30 the owner likes to have 20 * 10 + 50 = 250, so 200 in the purse is a
    // wealth of 80. Holding wits at 0 or more keeps the divisor at 50 at least.
    const int32_t wealth = human_.Money() * 100 / (wits * 10 + 50);
    return RollPercent(GetWorkChance(wealth, human_.workWill_)) && !RollPercent(GetShirkChance(wealth));
}

BuildStays BuildingChoice::ListWorkplaces() const {
    BuildStays workplaces;
    const JobData* const job = Deref(human_.GetCharacter()).GetJob();
    if (!job) return workplaces;
    for (const int32_t model : job->workshops_) {
        for (Building* const building : human_.map_->BuildingsOf(model)) workplaces.push_back({building});
    }
    return workplaces;
}

// One must work: if need be far away, and at last where it is crowded.
std::optional<BuildStay> BuildingChoice::ChooseWorkplace() const {
    const BuildStays workplaces = ListWorkplaces();
    if (workplaces.empty()) return std::nullopt;
    // Both rounds refuse crowded, working and unreachable buildings. If neither finds one, the
    // line after the loop picks from the unfiltered list, and that choice carries no searched
    // route.
    for (const int32_t range : {human_.GetMoveRange(), ANY_RANGE}) {
        if (const std::optional<BuildStay> choice = ChoiceBuild(workplaces, range)) return choice;
    }
    return PickOne(workplaces);
}

// --- Within reach -------------------------------------------------------------------------------------------

// The search for ways is the dear part, so those that could not be picked anyway are spared it.
std::optional<BuildStay> BuildingChoice::ChoiceBuild(BuildStays blist, int32_t seekMax) const {
    // OWN_RANGE is a marker and not a distance. Here it stands for a search of 20 cells, while
    // seekMax is passed on unchanged so that the final step can put the person's own move range in
    // its place.
    const int32_t seek = seekMax == OWN_RANGE ? USUAL_SEEK : seekMax;
    // Nothing that could win is lost here: GetPoints refuses crowded buildings too, and the cell
    // count is a lower bound for the real way.
    std::erase_if(blist, [&, here = human_.GetLocation()](const BuildStay& candidate) {
        return IsCrowded(*candidate.Building) || CountCellsBetween(here, *candidate.Building) > seek;
    });
    if (blist.empty()) return std::nullopt;
    return ChoiceBuildPassableList(GetChoiceBuildPassableList(std::move(blist), seek), seekMax);
}

BuildStays BuildingChoice::GetChoiceBuildPassableList(BuildStays blist, int32_t seekMax) const {
    std::erase_if(blist, [](const BuildStay& candidate) { return candidate.Building->IsWorking(); });
    return GetPassableBuildings(blist, seekMax);
}

BuildStays BuildingChoice::GetPassableBuildings(const BuildStays& list, int32_t seekMax) const {
    std::vector<Building*> buildings(list.size());
    std::ranges::transform(list, buildings.begin(), &BuildStay::Building);
    BuildStays passable;
    passable.reserve(list.size());
    for (const RouteBuilding& route : human_.GetPassableBuildings(buildings, seekMax)) {
        // The search returns routes for the buildings it reached, so each is matched to its
        // candidate by pointer. The result of find is used unchecked, which relies on the search
        // naming just buildings from the list.
        passable.push_back(*std::ranges::find(list, route.Building, &BuildStay::Building));
        passable.back().Route = route;
    }
    return passable;
}

// --- The pick -----------------------------------------------------------------------------------------------

// By lot among those within a tenth of the best.
std::optional<BuildStay> BuildingChoice::ChoiceBuildPassableList(const BuildStays& passableList,
                                                                 int32_t moveRange) const {
    const int32_t range = moveRange == OWN_RANGE ? human_.GetMoveRange() : moveRange;
    // Points into passableList, and runs parallel to points: one index must fit both.
    std::vector<const BuildStay*> scored;
    std::vector<int32_t> points;
    scored.reserve(passableList.size());
    points.reserve(passableList.size());
    for (const BuildStay& candidate : passableList) {
        const std::optional<int32_t> score = candidate.Route.Distance <= range ? GetPoints(candidate) : std::nullopt;
        if (!score) continue;
        scored.push_back(&candidate);
        points.push_back(*score);
    }
    if (scored.empty()) return std::nullopt;

    const auto best = std::ranges::max_element(points) - points.begin();
    // With points of 100, 92 and 80 the limit is 90, so the draw sees 100, 92 and 0. Losers are
    // zeroed rather than erased to keep the indexes in step with scored.
    const float least = 0.9f * static_cast<float>(points[best]);
    std::ranges::replace_if(
        points, [&](int32_t score) { return static_cast<float>(score) < least; }, 0);
    const int32_t drawn = VfUtil::RandomChoice(points);
    // A draw of -1 falls back to the best candidate, so a list with any score yields a choice.
    return *scored[drawn == -1 ? best : drawn];
}

std::optional<int32_t> BuildingChoice::GetPoints(const BuildStay& candidate) const {
    const Building& building = *candidate.Building;
    if (IsCrowded(building)) return std::nullopt;

    const ChipModel& model = Deref(building.Model());
    const int32_t frames = GetTravelFrames(candidate.Route);
    // Travellers have 40 frames free and then lose a point for every 6, others have 60 and lose
    // one for every 12: a way of 100 frames costs 10 or 3.
    const int32_t for_the_way =
        human_.type_ == Human::TYPE_TRAVELLER ? std::max(frames - 40, 0) / 6 : std::max(frames - 60, 0) / 12;
    const int32_t penalty = GetLinePenalty(model, building.GetVisitorNum()) + for_the_way;
    // Up to 50 the penalty counts in full, beyond that by half: 80 leaves 35. The result can fall
    // below 0, as with 160, which gives -5.
    const int32_t convenience = penalty <= 50 ? 100 - penalty : (50 - penalty) / 2 + 50;
    // Multiplied before the division so that little is rounded away: a convenience of 50 with mood
    // 100 and interest 100 gives 50 * 160 / 100 = 80.
    return convenience * (building.GetMood() / 10 + 50 + GetInterest(model, human_)) / 100;
}

int32_t BuildingChoice::GetTravelFrames(const RouteBuilding& route) const {
    const GameMap& map = *human_.map_;
    const Character* const chara = human_.GetCharacter();
    int32_t frames = map.GetMoveFrames(route, chara ? chara->GetMoveSpeed() : MapObject::DEFAULT_MOVE_SPEED);
    ForEachMount(human_, [&](const VehicleData& mount) {
        // Getting on costs frames too, so a mount wins if it makes up for them: 20 to mount and 60
        // to ride beat 120 on foot. The quickest of all ways counts.
        frames = std::min(frames, mount.GetRideFrames() + map.GetMoveFrames(route, GetMountSpeed(mount)));
    });
    return frames;
}

Building* BuildingChoice::ChoiceBuild(std::span<const RouteBuilding> blist) {
    constexpr int32_t CELLS_FOR_ONE_IN_LINE = 6;
    std::vector<Building*> best;
    int32_t lowest = ANY_RANGE;
    for (const RouteBuilding& route : blist) {
        // One in the queue weighs as much as 6 cells: a building 10 cells off with two waiting
        // costs 22 and loses to an empty one 20 cells off.
        const int32_t cost = route.Distance + CELLS_FOR_ONE_IN_LINE * route.Building->GetQueueNum(true, false, false);
        // A lower cost throws out the earlier finds, and the next test then adds this building, as
        // it does for ties. An empty list ends in null.
        if (cost < lowest) best.clear(), lowest = cost;
        if (cost == lowest) best.push_back(static_cast<Building*>(route.Building));
    }
    return best.empty() ? nullptr : PickOne(best);
}

std::vector<BuildingChoice::RouteBuilding> BuildingChoice::GetRouteBuildings(int32_t xi, int32_t yi,
                                                                             std::span<Building* const> list) {
    std::vector<RouteBuilding> routes;
    for (Building* const building : list) {
        // Column and row steps to the building's own cell, without a search; Pass is set on trust,
        // so such a route does not prove that a way exists.
        const int32_t distance = std::abs(building->xi_ - xi) + std::abs(building->yi_ - yi);
        routes.push_back({.Building = building, .Chip = building->Mapchip(), .Distance = distance, .Pass = true});
    }
    return routes;
}

std::vector<BuildingChoice::RouteBuilding> BuildingChoice::GetRouteBuildings(int32_t xi, int32_t yi,
                                                                             const ChipModel& model) const {
    return GetRouteBuildings(xi, yi, human_.map_->GetModelList(model.id_, /*excludeConstructing=*/true));
}

bool Shuns(const Human& human, const ChipModel& model) {
    if (!model.Check(ChipModel::FLAG_VELMO_DISABLE)) return false;
    const Character* const chara = human.GetCharacter();
    // Both the model and the character must carry their flag; somebody without a character shuns
    // nothing.
    return chara && chara->Check(Character::FLAG_VELMO);
}

// A purse that holds exactly the least charge is enough.
bool CanAfford(const Human& human, const ChipModel& model) { return human.Money() >= model.GetLeastCharge(); }

}  // namespace game
