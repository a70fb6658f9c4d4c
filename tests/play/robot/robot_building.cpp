// What the robot builds, and how it puts it there.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/build_category.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "tests/play/robot/robot.h"

namespace robot {

using game::ChipModel;
using game::GameForm;
using game::GameView;
using game::RunningGame;
using game::ScreenType;
using library::Location;

namespace {

// Each chore here picks something to build, move or open from the state of the town, has plan_
// find the ground for it, and then does it through menus, cursor and confirm presses.
// BuildWhatIsNeeded runs early in the round and leaves behind saving_for_ and lacks_room_, which
// the street and ward gate chores read later. When no site is free, ClearGround moves or tears
// down what stands in the way, and outdone_ remembers the kinds lost by it. Each placement is
// checked against the game's state afterwards, and a mismatch ends the errand through hands_.Fail.
constexpr int64_t ROAD_MONEY = 100;

int32_t CountBuilt(int32_t modelId) { return RunningGame::Map().BuildingsOf(modelId).size(); }

// A settler's plot is on offer at all times. A unique model needs something in stocks_ besides
// being possible to build.
bool IsOnOffer(const ChipModel& model) {
    if (model.id_ == ChipModel::ID_IMMIGRANT) return true;
    return model.IsBuildPossible() && !(model.Check(ChipModel::FLAG_UNIQUE) && model.stocks_.empty());
}

// Residents without a job are passed over, and a resident counts once however often the job names
// the workshop.
int32_t CountWorkers(int32_t workshopId) {
    return static_cast<int32_t>(
        std::ranges::count_if(RunningGame::App().GetResidentsList(), [&](const game::Character* chara) {
            return chara->GetJob() && std::ranges::count(chara->GetJob()->workshops_, workshopId) > 0;
        }));
}

// The yearly review looks at the land in spring.
bool IsInBloomAtReview(const ChipModel& garden) {
    constexpr std::size_t SPRING = 0;
    return library::At(garden.landValueSeason_, SPRING) >= 3;
}

// The subject in which the town does worst.
std::size_t GetWeakestExam() {
    // On a tie the earliest subject wins, since min_element returns the first of equals.
    const auto points = RunningGame::App().town_->GetExamPoints().examPoints;
    return static_cast<std::size_t>(std::ranges::min_element(points) - points.begin());
}

// One that no street would miss.
const game::Building* FindIdle(const ChipModel& model) {
    for (const game::Building* building : RunningGame::Map().BuildingsOf(model.id_)) {
        if (!IsStreetMember(*building) && !building->IsWorking()) return building;
    }
    return nullptr;
}

// How many of a model a good town of this size has.
int32_t GetWantedCount(const ChipModel& model, std::optional<std::size_t> exam_to_better) {
    constexpr int32_t WORTH_A_COPY = 4;  // of culture
    const int32_t people = RunningGame::App().GetResidentsNum();
    switch (model.id_) {
    case ChipModel::ID_IMMIGRANT: return 1;
    case ChipModel::ID_FARM:
    case ChipModel::ID_FIELD: {
        const int32_t other = model.id_ == ChipModel::ID_FARM ? ChipModel::ID_FIELD : ChipModel::ID_FARM;
        // Farms and fields share one quota of a place for every two workers, rounded up. With 5
        // workers and 1 field standing, (5 + 1) / 2 - 1 asks for 2 farms. The result may fall
        // below zero, which simply means none.
        return (CountWorkers(model.id_) + 1) / 2 - CountBuilt(other);
    }
    case ChipModel::ID_YASHIKI: return 1 + CountWorkers(model.id_) / 8;
    case ChipModel::ID_INN1: return 1 + people / 25;
    case ChipModel::ID_ARCHER:
    case ChipModel::ID_LIGHT: return 1 + people / 8;
    case ChipModel::ID_KIDO:
    case ChipModel::ID_BRIDGE: return 0;  // see BuildWardGate and BuildBridge
    default: break;
    }
    if (!model.Check(ChipModel::FLAG_BUILDING) || model.Check(ChipModel::FLAG_AMULET | ChipModel::FLAG_GATE)) return 0;
    // With 12 residents this asks for 7 gardens of a kind in bloom at the review, but only 3 of
    // another.
    if (model.Check(ChipModel::FLAG_GARDEN)) return 1 + people / (IsInBloomAtReview(model) ? 2 : 6);
    // What stands plus what is in stock: the count built stays below this just as long as the
    // stock is above zero.
    if (model.Check(ChipModel::FLAG_UNIQUE)) return CountBuilt(model.id_) + model.GetStockNum();
    return exam_to_better && library::At(model.culture_, *exam_to_better) >= WORTH_A_COPY ? 3 : 1;
}

// Homes and the hall before all else, ornaments last, and otherwise the cheapest.
int64_t GetUrgency(const ChipModel* model) {
    if (model->id_ == ChipModel::ID_IMMIGRANT || model->id_ == ChipModel::ID_TOWN_HALL) return -1;
    // A garden at 100 ranks like a building at 1200, so it comes after cheaper ordinary ones.
    return model->GetBuildPrice() * (model->Check(ChipModel::FLAG_GARDEN) ? 12 : 1);
}

}  // namespace

bool Robot::HasAllKinds() const {
    // Kinds in outdone_ do not count as missing. Otherwise one torn down for a better one would
    // keep the town incomplete for good.
    return std::ranges::none_of(ChipModel::visitBuilds_, [this](const ChipModel* model) {
        return IsOnOffer(*model) && CountBuilt(model->id_) == 0 && !outdone_.contains(model->id_);
    });
}

// What the next level of the Hall costs, once the town has grown enough for it.
int64_t Robot::GetHallSavings() const {
    const game::Town& town = *RunningGame::App().town_;
    // A cost of -1 means there is no further level, so it is ruled out before the cost can be
    // taken for a sum to save.
    const bool is_due =
        IsHallFree() && town.GetTownHallLevelUpCost() != -1 && town.developPoints_ >= town.GetTownHallLevelUpDevelop();
    return is_due && temper_ == Temper::Careful ? town.GetTownHallLevelUpCost() : 0;
}

// The finger in the build menu points at what would make a street.
bool Robot::IsGuidedTo(const ChipModel& model) const {
    return temper_ == Temper::Careful && RunningGame::App().TouchGuide()->IsShow(game::TouchGuide::ID_BUILD, model.id_);
}

void Robot::BuildWhatIsNeeded() {
    std::optional<std::size_t> exam_to_better;
    // This reads lacks_room_ as the previous round left it, so it must come before the reset
    // below. A town that is full may go for copies even though some kinds are still missing.
    if ((HasAllKinds() || lacks_room_) && IsWealthy()) exam_to_better = GetWeakestExam();
    std::vector<ChipModel*> wanted = ChipModel::Select([&](const ChipModel& model) {
        const bool is_whim = temper_ == Temper::Careless && model.Check(ChipModel::FLAG_VISIT) && Chance(20);
        const bool is_wanted = CountBuilt(model.id_) < GetWantedCount(model, exam_to_better);
        return IsOnOffer(model) && (is_whim || is_wanted || IsGuidedTo(model));
    });
    const int64_t hall_savings = GetHallSavings();
    // What is new and within reach comes before more of the same.
    const auto rank = [&](const ChipModel* model) {
        // Any temper but Careful has its urgency capped at 0, so price no longer orders the list
        // and only homes and the hall, at -1, stand out.
        const int64_t urgency =
            temper_ == Temper::Careful ? GetUrgency(model) : std::min<int64_t>(GetUrgency(model), 0);
        const bool is_new = model->Check(ChipModel::FLAG_VISIT) && CountBuilt(model->id_) == 0;
        const bool comes_first = urgency < 0 || IsGuidedTo(*model) ||
                                 (is_new && CanSpend(model->GetBuildPrice() + ROAD_MONEY + hall_savings));
        // False sorts before true, so whatever comes first leads and urgency decides within each
        // group. An affordable new kind at 900 goes ahead of a second copy at 200.
        return std::pair(!comes_first, urgency);
    };
    // The sort that follows is stable, so models of equal rank keep this shuffled order.
    if (temper_ == Temper::Careless) std::ranges::shuffle(wanted, whims_);
    std::ranges::stable_sort(wanted, {}, rank);
    lacks_room_ = false;
    saving_for_ = hall_savings;
    for (ChipModel* model : wanted) {
        // Homes and the hall itself may use the money that is being saved for the hall.
        const int64_t left_for_hall = GetUrgency(model) < 0 ? 0 : hall_savings;
        if (!CanSpend(model->GetBuildPrice() + ROAD_MONEY + left_for_hall)) {
            // The round ends at the first model out of reach, without trying the ones behind it,
            // so that the money can gather. With 3000 kept for the hall and a price of 5000, the
            // later chores must leave 5000.
            saving_for_ = std::max<int64_t>(hall_savings, model->GetBuildPrice());
            return;
        }
        const auto whim = [&](const library::Rect&) {
            return temper_ == Temper::Careless ? static_cast<int32_t>(whims_() % 40) : 0;
        };
        std::optional<Site> site = plan_->FindSite(*model, whim);
        // Ground is never cleared for a kind that has itself been outdone, or two kinds could go
        // on displacing each other. The careless robot clears only for its first of a kind.
        const bool is_worth_upheaval =
            !outdone_.contains(model->id_) && (temper_ == Temper::Careful || CountBuilt(model->id_) == 0);
        if (!site && is_worth_upheaval && model->Check(ChipModel::FLAG_VISIT)) {
            using enum TownPlan::Upheaval;
            const bool is_new = CountBuilt(model->id_) == 0;
            if (!ClearGround(plan_->FindClearing(*model, is_new ? Moves : Outdone)) && is_new)
                ClearGround(plan_->FindClearing(*model, Alike));
            // The site is looked for again whatever ClearGround returned, since the ground may
            // have changed either way.
            site = plan_->FindSite(*model);
        }
        lacks_room_ |= !site;
        if (!site) continue;
        if (temper_ == Temper::Careful || Chance(70)) Pave(site->road);
        // At most one model is built in a round. Those without a site were skipped above and only
        // leave lacks_room_ set.
        return Build(*model, *site);
    }
}

// Brings the members of a street together: first two, then the third to them. Moving is free; where none is idle, one
// more is built.
void Robot::FormStreet() {
    // While kinds are missing for want of room, streets must not take up more of it.
    if (lacks_room_ && !HasAllKinds()) return;
    std::vector<game::SpecialtyTownData*> streets = game::SpecialtyTownData::Select([](const auto& street) {
        for (int32_t i = 0; i < std::ssize(street.combination_); ++i) {
            const ChipModel& member = ChipModel::Get(street.GetCombinationModel(i));
            // A member that can no longer be built is no obstacle if one already stands, as that
            // one may be moved.
            if (!IsOnOffer(member) && CountBuilt(member.id_) == 0) return false;
        }
        return !street.appeard_;
    });
    // Streets with two partners in place are completed before a new one is begun.
    for (const int32_t partners : {2, 1}) {
        for (const game::SpecialtyTownData* street : streets) {
            if (partners == 1 && streets_begun_.contains(street->id_)) continue;
            std::vector<ChipModel*> members;
            for (int32_t i = 0; i < std::ssize(street->combination_); ++i)
                members.push_back(&ChipModel::Get(street->GetCombinationModel(i)));
            std::ranges::stable_sort(members, {}, [](const ChipModel* member) { return member->GetBuildPrice(); });
            for (ChipModel* member : members) {
                // Twice the price has to be there on top of the savings: a member at 500 with 1000
                // saved needs 2000. An idle one to move makes the money unnecessary.
                const bool is_affordable = IsOnOffer(*member) && CanSpend(2 * member->GetBuildPrice() + saving_for_);
                if (!is_affordable && !FindIdle(*member)) continue;
                std::optional<Site> site = plan_->FindStreetSite(*member, *street, partners);
                if (!site) {
                    ClearGround(plan_->FindStreetClearing(*member, *street, partners));
                    site = plan_->FindStreetSite(*member, *street, partners);
                }
                if (!site) continue;
                // Marked before the work starts, so that even after a stumble this street is not
                // begun a second time; from then on it is only taken up with two partners.
                if (partners == 1) streets_begun_.insert(street->id_);
                Pave(site->road);
                // Looked up only now, because clearing and paving may have moved or removed what
                // was idle before.
                const game::Building* const idle = FindIdle(*member);
                return idle ? Move(*member, idle->RightBottom(), *site) : Build(*member, *site);
            }
        }
    }
    // Reached only when no street could be helped. The key has to match the chore's name in
    // DoChores, where Attempt looks it up.
    pauses_["street"] = game::HotelTime::Time() + game::GameCalender::TIME_MONTH;
}

void Robot::BuildBridge() {
    ChipModel& bridge = ChipModel::Get(ChipModel::ID_BRIDGE);
    if (!IsOnOffer(bridge)) return;
    const std::vector<Site> sites = plan_->FindBridge(bridge);
    // The bridge is begun only if all its pieces can be paid for: 4 pieces at 200 need 900 with
    // the road.
    if (sites.empty() || !CanSpend(std::ssize(sites) * bridge.GetBuildPrice() + ROAD_MONEY)) return;
    Pave(sites.front().road);
    for (const Site& site : sites) Build(bridge, site);
}

void Robot::BuildWardGate() {
    ChipModel& gate = ChipModel::Get(ChipModel::ID_KIDO);
    if (!IsOnOffer(gate) || CountBuilt(gate.id_) > 0 || !CanSpend(gate.GetBuildPrice() + saving_for_)) return;
    if (const std::optional<Site> site = plan_->FindSiteOnRoad(gate)) Build(gate, *site);
}

void Robot::BuildGate() {
    ChipModel& gate = RunningGame::App().town_->GetGateModel();
    if (!RunningGame::App().Check(game::SaveData::FLAG_BUILD_GATE) || RunningGame::Map().GetGates().size() > 1) return;
    // Twice the price is asked for, so at least the price of one gate is left over.
    if (!IsOnOffer(gate) || !CanSpend(2 * gate.GetBuildPrice())) return;
    if (const std::optional<Site> site = plan_->FindGateSite(gate)) Build(gate, *site);
}

void Robot::TakeFromBuildMenu(std::string_view name, int32_t tab) {
    OpenMenu({"建築"}, ScreenType::TYPE_BUILD);
    hands_.Wait(4);
    hands_.Tap(game::BuildCategory::Get(tab).name_);
    hands_.Choose(name);
    for (int32_t i = 0; !RunningGame::IsPlayOnTop(); ++i) {
        // Being back in the build menu means the choice was turned down. This has to be caught
        // before ReadAway, which would leave the menu by the back key and make the refusal look
        // like success.
        if (i == 200 || game::SubForm::IsOnTop(ScreenType::TYPE_BUILD))
            hands_.Fail("was not given " + std::string(name));
        ReadAway();
    }
    hands_.Wait(2);
    while (!RunningGame::IsPlayOnTop()) ReadAway();
}

// The cursor has a button for it, unless the keys are in use.
void Robot::Confirm() {
    while (!RunningGame::IsPlayOnTop()) ReadAway();
    // Even where the button is there, half of the presses go through the key, so both ways are
    // used.
    if (!GameView::GetInstance().GetComponent(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK) || Chance(50))
        hands_.Decide();
    else hands_.TapButton(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK);
}

void Robot::Build(ChipModel& model, const Site& site) {
    const bool is_plot = model.id_ == ChipModel::ID_IMMIGRANT;
    TakeFromBuildMenu(is_plot ? "住民募集" : model.name_, is_plot ? 0 : model.buildCategory_);
    const GameForm& play = RunningGame::Play();
    // The cursor must hold this very model, compared by address, before anything is put down.
    if (play.command_.buildModel_ != &model) hands_.Fail("holds something else than " + model.name_);
    // The number of turns is limited, so a frame that never comes up cannot keep the robot turning
    // forever.
    for (int32_t turns = 0; play.command_.buildFrame_ != site.frame && turns < library::Dir::END; ++turns)
        hands_.Tap("回転");
    hands_.PointAt(site.anchor);
    // Counted right before the press, because a change in this number is the only sign that the
    // building was accepted.
    const int32_t before = CountBuilt(model.id_);
    Confirm();
    if (CountBuilt(model.id_) == before) hands_.Fail("could not build " + model.name_);
}

void Robot::Move(const ChipModel& model, const Location& from, const Site& site) {
    ChooseCommand("配置換え", GameForm::STATE_REPLACE);
    hands_.PointAt(from);
    Confirm();
    const GameForm& play = RunningGame::Play();
    if (play.command_.buildModel_ != &model) hands_.Fail("could not lift " + model.name_);
    for (int32_t turns = 0; play.command_.buildFrame_ != site.frame && turns < library::Dir::END; ++turns) {
        if (hands_.Sees("回転")) hands_.Tap("回転");
    }
    hands_.PointAt(site.anchor);
    Confirm();
    // replaceFrom_ still being set means that the building is in hand and the spot was refused.
    if (play.command_.replaceFrom_) hands_.Fail("could not put down " + model.name_);
    BackToTown();
}

// A straight piece at a time.
void Robot::Pave(const std::vector<Location>& cells) {
    if (cells.empty()) return;
    const ChipModel& road = ChipModel::Get(RunningGame::App().GetRoadModelId());
    TakeFromBuildMenu(road.name_, road.buildCategory_);
    for (auto first = cells.begin(); first != cells.end();) {
        // A piece ends at the first cell that shares neither coordinate with its start, so the
        // cells must come in path order. From (2,3), (3,3), (4,3), (4,4) the first piece runs to
        // (4,3) and the next begins at (4,4). A piece of one cell is confirmed twice on the same
        // spot.
        const auto end = std::find_if(
            first, cells.end(), [&](const Location& cell) { return cell.Xi != first->Xi && cell.Yi != first->Yi; });
        for (const Location& corner : {*first, *(end - 1)}) {
            hands_.PointAt(corner);
            Confirm();
        }
        first = end;
    }
    BackToTown();
}

// False: what has to move finds no other place.
bool Robot::ClearGround(const std::optional<Clearing>& clearing) {
    if (!clearing) return false;
    for (const Location& cell : clearing->movable) {
        const game::Building& building = library::Deref(RunningGame::Map().GetBuildingFromLocation(cell.Xi, cell.Yi));
        // Model and position are taken before the paving, after which the building may be another.
        // Move then fails if it lifts something that is not this model.
        ChipModel& model = *building.Model();
        const Location from = building.RightBottom();
        // The new place must lie outside the ground being cleared, or the building would be in the
        // way again.
        const std::optional<Site> site = plan_->FindSiteOutside(clearing->cells, model);
        // Buildings moved before this one stay where they were put.
        if (!site) return false;
        Pave(site->road);  // a settler's plot may become his house meanwhile
        Move(model, from, *site);
    }
    if (clearing->spare.empty()) return true;
    ChooseCommand("撤去", GameForm::STATE_DESTRUCT);
    for (const Location& cell : clearing->spare) {
        const game::Building* const building = RunningGame::Map().GetBuildingFromLocation(cell.Xi, cell.Yi);
        // Checked for each cell just before its removal, so if both of two copies go, the second
        // is noted as the last of its kind. Gardens are exempt and may be built again.
        if (building && !building->Check(ChipModel::FLAG_GARDEN) && CountBuilt(building->ModelId()) == 1)
            outdone_.insert(building->ModelId());
        hands_.PointAt(cell);
        Confirm();
        AgreeIfAsked();
    }
    BackToTown();
    return true;
}

// One of the commands that follow the road in the build menu.
void Robot::ChooseCommand(std::string_view name, const GameForm::Setting& state) {
    OpenMenu({"建築"}, ScreenType::TYPE_BUILD);
    hands_.Wait(4);
    hands_.Tap(game::BuildCategory::Get(0).name_);
    hands_.Choose(name);
    // Callers point at the map right after this, so the cursor's state has to be in force first.
    hands_.WaitFor([&] { return RunningGame::Play().state_ == state; }, name);
}

void Robot::OpenLand() {
    const game::LandArea* area = plan_->FindLandToOpen();
    bool has_ticket = game::ItemData::LandTicket().GetStock() > 0;
    for (const std::vector<game::LandArea>& row : RunningGame::Map().areaMap_) {
        for (const game::LandArea& other : row) {
            // One area under development ends the chore, even if an interrupted one was already
            // found.
            if (other.developNow_) return;
            // Interrupted work takes precedence over the plan's choice and needs no ticket.
            if (GameForm::IsInterrupted(other)) area = &other, has_ticket = true;
        }
    }
    if (!area || !has_ticket || !RunningGame::App().Check(game::SaveData::FLAG_DEVELOP)) return;
    // Set before the attempt, so land with an enemy on it keeps this chore away for three months
    // even when the opening succeeds.
    if (area->occurEnemy_) pauses_["land"] = game::HotelTime::Time() + 3 * game::GameCalender::TIME_MONTH;

    ChooseCommand("土地開拓", GameForm::STATE_DEVELOP);
    // One cell in from the area's origin: for an area at (10, 20) the cursor goes to (11, 21).
    hands_.PointAt({area->mapXi_ + 1, area->mapYi_ + 1});
    Confirm();
    Agree();
}

void Robot::PickTips() {
    for (const game::Building* building : RunningGame::Map().AllBuildings()) {
        // One tip a round; the others wait for the next, as the tap may already have opened
        // something.
        if (building->CheckTip()) return hands_.TapPlace(library::Point(building->GetFukidashiPosition()));
    }
}

}  // namespace robot
