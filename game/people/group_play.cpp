/*
 * Brings people together at one building. Walking distances are flooded outward from it, everybody
 * in the world is tested for being free and near enough, and random draws pick the partners from
 * those who pass. The three games and the park share this test and the step that queues a person,
 * adds the stay and sets it walking. ArrangeGame takes a finished list, writes players and mode
 * straight into the building's behaviour and sends the guests but not the chooser. UsePark also
 * picks the place, sends both people itself and stores their lessons in the park.
 */
#include "game/people/group_play.h"

#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/people/building_choice.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/people/stays/stay.h"
#include "game/town/behaviours/kemari.h"
#include "game/town/behaviours/park.h"
#include "game/town/behaviours/sumogoya.h"
#include "game/town/behaviours/toukei.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

using framework::RouteMap;
using framework::RouteNode;
using framework::VfUtil;
using library::At;
using library::Deref;
using library::Dir;
using library::Id;
using library::Location;

namespace {

constexpr int32_t ANY_NODE = -1;

// Who would come to a building. It floods the map from there, and holds until the next search.
class Recruiter {
public:
    // The flood goes into the map's own route map, not a copy, so gather the whole list before
    // anything else searches that map. The recruiter keeps references to the chooser and the model
    // and must not outlive them.
    Recruiter(const Human& chooser, const Building& build)
        : chooser_(chooser),
          model_(Deref(build.Model())),
          routes_(Deref(chooser.map_->Route)),
          isPark_(build.ModelId() == ChipModel::ID_PARK) {
        routes_.SeekMax = BuildingChoice::ANY_RANGE;
        routes_.Update(build.xi_, build.yi_);
        // Three cells more than the chooser's own way, but at least 7: a chooser 10 cells off
        // gives 13, one 2 cells off gives 7. If no route reaches the chooser, −1 + 3 = 2 also ends
        // as 7.
        limit_ = std::max(GetDistanceBeside(chooser.GetLocation()).value_or(-1) + 3, 7);
    }

    bool WouldCome(const Human& human) const { return &human != &chooser_ && IsFree(human) && IsNear(human); }

private:
    bool IsFree(const Human& human) const {
        const Building* const home = human.home_;
        if (!home || human.carry_ || human.type_ == Human::TYPE_TOWN_SHIKIGAMI) return false;
        // Residents are held back by a house that is a building site or a ruin. Everybody else is
        // refused for a park but may join a game.
        if (human.type_ == Human::TYPE_RESIDENTS ? home->IsConstructing() || home->IsBroken() : isPark_) return false;
        if (IsSeenOffOrWelcomed(human)) return false;
        // Somebody at home can leave at once. Others must be in STATE_NORMAL and either out of
        // doors or standing in their own home, so a visit in progress is not broken off.
        if (human.state_ != Human::STATE_HOME) {
            const Building* const here = human.GetBuilding();
            if (human.state_ != Human::STATE_NORMAL || (here && here != home)) return false;
        }
        const Building* const goal = human.TargetBuild();
        return !Shuns(human, model_) && CanAfford(human, model_) && !(goal && goal->Check(ChipModel::FLAG_CONFLUENCE));
    }

    // Called away now, a guest would never pay for its room, or leave its cart waiting.
    static bool IsSeenOffOrWelcomed(const Human& human) {
        constexpr std::array CEREMONIES = {HumanTask::ID_CHECKIN, HumanTask::ID_VEHICLE_READY,
                                           HumanTask::ID_INVITE_RESULT};
        return human.type_ == Human::TYPE_TRAVELLER &&
               std::ranges::any_of(CEREMONIES, [&](const Id& id) { return human.task_->Search(id) != nullptr; });
    }

    // For a park the way is measured twice: from the house against the character's own range, then
    // from where the person is against its range when mounted. The limit around the chooser counts
    // for games alone.
    bool IsNear(const Human& human) const {
        const Location home = human.home_->RightBottom();
        if (isPark_ && !IsWithin(Deref(human.GetCharacter()).move_, GetDistanceBeside(home))) return false;
        // Somebody indoors may stand on a cell the flood did not settle; the way then counts from
        // the cells beside the house.
        std::optional<int32_t> distance = GetDistance(human.GetLocation());
        if (!distance) distance = GetDistanceBeside(home);
        return (isPark_ || IsWithin(limit_, distance)) && IsWithin(human.GetMoveRange(), distance);
    }

    // No distance means no way there, which is never within range.
    static bool IsWithin(int32_t range, const std::optional<int32_t>& distance) {
        return distance && *distance <= range;
    }

    // A node that is not fixed has no final distance, so it counts as unreachable, just like a
    // cell outside the map.
    std::optional<int32_t> GetDistance(const Location& cell) const {
        if (!chooser_.map_->CheckDataRange(cell.Xi, cell.Yi)) return std::nullopt;
        const RouteNode& node = routes_.Get(cell.Xi, cell.Yi);
        return node.IsFix() ? std::optional<int32_t>(node.Dist) : std::nullopt;
    }

    // The shortest way from any neighbouring cell, for places that are not walked on themselves.
    // Empty if none of the neighbours was reached.
    std::optional<int32_t> GetDistanceBeside(const Location& cell) const {
        std::optional<int32_t> least;
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const std::optional<int32_t> distance = GetDistance(cell + Dir::GetCellOffset(dir));
            if (distance && (!least || *distance < *least)) least = distance;
        }
        return least;
    }

    const Human& chooser_;
    const ChipModel& model_;
    RouteMap& routes_;
    const bool isPark_;
    int32_t limit_ = 0;  // cells from which somebody comes to a game
};

// With ANY_NODE the group matters to the queue alone: the stay gets −1 for both group and node.
// Changing the state of somebody at home also runs what belongs to leaving it, such as the refill
// of stamina.
void SendToMeet(Human& human, Building& build, int32_t group, int32_t node) {
    human.visit_ = &build;
    human.StartQueue(&build, group, node, false);
    human.task_->AddStay(node == ANY_NODE ? -1 : group, node, 0);
    human.ChangeState(Human::STATE_NORMAL);
    human.SetRideVehicle(build);
}

// It drops whatever it meant to do.
void AskAlong(Human& human, Building& build, int32_t node) {
    // This has to come before the new visit is queued, or it would drop that one too.
    Stay::CallAway(human);
    human.stayPayFacility_ = nullptr;  // a new visit, even if its last was here
    SendToMeet(human, build, GroupGame::GUEST_NODES, node);
}

// The list must not be empty. The person is removed from it, so repeated calls on one list give
// different people; the reference stays good because the list holds mere pointers.
Human& TakeOneAtRandom(std::vector<Human*>& people) {
    const auto drawn = people.begin() + VfUtil::Random(static_cast<int32_t>(people.size()));
    Human& human = **drawn;
    people.erase(drawn);
    return human;
}

// Two to four, no two alike. Who is behind in something is twice as likely to learn it, and may gain more.
std::vector<Park::Lesson> PlanLessons(const std::array<const Character*, 2>& pair) {
    // How far the learner is behind the other: with 20 against 50 the lag is 30, and for the other
    // one it is −30.
    const auto get_lag = [&](const Park::Lesson& lesson) {
        return pair[1 - lesson.learner]->GetStatus(lesson.status) - pair[lesson.learner]->GetStatus(lesson.status);
    };
    std::vector<Park::Lesson> topics, lessons;
    std::vector<int32_t> weights;
    // Topics and weights run in parallel, two entries for each status, so an index drawn from the
    // weights also names the topic.
    for (int32_t status = 0; status < Character::STATUS_END; ++status) {
        for (const int32_t learner : {0, 1}) {
            topics.push_back({learner, status, 1});
            weights.push_back(get_lag(topics.back()) > 0 ? 100 : 50);
        }
    }
    for (int32_t left = VfUtil::Random(3) + 2; left > 0; --left) {
        const int32_t drawn = VfUtil::RandomChoice(weights);
        // A weight of 0 keeps a topic from being drawn again, while erasing it would shift the
        // indices shared with the topics.
        At(weights, drawn) = 0;
        Park::Lesson& lesson = lessons.emplace_back(At(topics, drawn));
        // A lag of 30 adds Random(5), so 0 to 4, to the basic gain of 1. Even a lag below 10 may
        // add 1.
        if (const int32_t lag = get_lag(lesson); lag > 0) lesson.gain += VfUtil::Random(lag / 10 + 2);
    }
    return lessons;
}

}  // namespace

// --- Games --------------------------------------------------------------------------------------------------

std::optional<GroupGame> GroupGame::Of(const Building& building) {
    // The result is a view into the behaviour's own fields: writing through it changes the
    // building, though that is passed as const. It must not be kept longer than the behaviour.
    const auto of = [](auto* game) { return GroupGame{Deref(game).humanIds_, &game->mode_}; };
    switch (building.ModelId()) {
    case ChipModel::ID_KEMARI: return of(building.GetExtension<Kemari>());
    case ChipModel::ID_TOUKEI: return of(building.GetExtension<Toukei>());
    case ChipModel::ID_SUMOGOYA: return of(building.GetExtension<Sumogoya>());
    default: return std::nullopt;
    }
}

// The first slot belongs to the chooser and is filled before the others, so it alone tells whether
// a game is on.
bool GroupGame::IsArranged() const { return humanIds.front() != Behaviour::NOBODY; }

bool GroupGame::Includes(const Human& human) const { return std::ranges::find(humanIds, human.Id) != humanIds.end(); }

// Despite the name, travellers can be in the list for a game; for a park there are residents only.
std::vector<Human*> GetConfluenceResidents(const Human& chooser, const Building& build) {
    const Recruiter recruiter(chooser, build);
    std::vector<Human*> people;
    for (Human* const human : Deref(chooser.World).GetObjects<Human>()) {
        if (recruiter.WouldCome(*human)) people.push_back(human);
    }
    return people;
}

bool SeatsPlayersInOrder(const Building& build) {
    return build.ModelId() == ChipModel::ID_KEMARI || build.ModelId() == ChipModel::ID_SUMOGOYA;
}

// The list is taken by value because the draws use it up. With fewer candidates than free slots,
// the rest stay as the reset left them: one candidate for slots 1 and 2 fills slot 1.
void ArrangeGame(Human& chooser, Building& build, std::vector<Human*> candidates) {
    const std::optional<GroupGame> game = GroupGame::Of(build);
    if (!game) return;
    Deref(build.extension_).OnResetObjects();  // whatever players who were called away have left
    game->humanIds.front() = chooser.Id;
    *game->mode = candidates.empty() ? Match::MODE_ALONE : Match::MODE_PAIR;
    for (int32_t slot = 1; slot < std::ssize(game->humanIds) && !candidates.empty(); ++slot) {
        Human& player = TakeOneAtRandom(candidates);
        // Where players sit in order, the slot number serves as the node number too.
        AskAlong(player, build, SeatsPlayersInOrder(build) ? slot : ANY_NODE);
        At(game->humanIds, slot) = player.Id;
    }
}

// --- The park -----------------------------------------------------------------------------------------------

int32_t GetMeetingChance(const Human& human) { return std::clamp(5 * (human.interactWill_ - 3), 0, 50); }

// Nobody is sent and no park is written to until a partner is found, so each early false leaves
// the resident free for another plan.
bool UsePark(Human& resident) {
    BuildStays parks;
    for (Building* const building : resident.map_->BuildingsOf(ChipModel::ID_PARK)) {
        const Park& park = Deref(building->GetExtension<Park>());
        if (park.humanIds_.front() == Park::NOBODY && park.wait_ <= 0) parks.push_back({building});
    }
    const Character& chara = Deref(resident.GetCharacter());
    const std::optional<BuildStay> choice = BuildingChoice(resident).ChoiceBuild(std::move(parks), chara.move_);
    if (!choice) return false;
    Building& building = *choice->Building;

    std::vector<Human*> willing = GetConfluenceResidents(resident, building);
    // Runs backwards, since erasing an entry moves only those behind it, which have had their
    // roll.
    for (auto i = std::ssize(willing) - 1; i >= 0; --i) {
        // The chance grows by 5 for each outing beyond the third since the last meeting: 3 gives
        // 0, the initial 10 gives 35, and from 13 on it stays at 50.
        if (!RollPercent(GetMeetingChance(*At(willing, i)))) willing.erase(willing.begin() + i);
    }
    if (willing.empty()) return false;
    Human& partner = TakeOneAtRandom(willing);

    SendToMeet(resident, building, 0, ANY_NODE);
    AskAlong(partner, building, ANY_NODE);
    Park& park = Deref(building.GetExtension<Park>());
    park.humanIds_ = {resident.Id, partner.Id};
    // The order is that of the ids: learner 0 is the resident, learner 1 the partner.
    park.statusUp_ = PlanLessons({&chara, &Deref(partner.GetCharacter())});
    return true;
}

}  // namespace game
