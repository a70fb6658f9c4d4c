// Who somebody is, where, and in what state.
#include "game/people/human.h"

#include <algorithm>
#include <cmath>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/people/duties.h"
#include "game/people/fighter.h"
#include "game/save/save_data.h"
#include "game/shared/util.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/house.h"
#include "game/town/map/game_map.h"
#include "library/media/balloon.h"

namespace game {

using framework::BalloonStyles;
using framework::MapObject;
using framework::MapTaskController;
using framework::VfMap;
using framework::VfUtil;
using library::At;
using library::Balloon;
using library::CastError;
using library::Deref;
using library::Dir;
using library::Point;
using library::PointF;
using library::Task;
using library::ToInt;

namespace {

constexpr int32_t TRAVELLERS_PURSE = 1000;
constexpr int32_t GHOST_FADE_TICKS = 15;

// Decides which table charaId_ points into: the monsters for these types, the characters for all
// others.
bool HasMonsterRow(const Human& human) { return human.IsFighter() || human.type_ == Human::TYPE_TOWN_SHIKIGAMI; }

// The type is checked first, so a shikigami whose row is of the ghost type does not count as one.
bool IsGhost(const Human& human) {
    const MonsterData* const monster = human.type_ == Human::TYPE_MONSTER ? human.GetMonster() : nullptr;
    return monster && monster->type_ == MonsterData::Types::Ghost;
}

// Runs on every change to STATE_HOME. A resident also takes over its house if that has no owner
// yet (−1); an owner already entered is left alone.
void ComeHome(Human& human) {
    House* const house = human.home_ ? human.home_->FindExtension<House>() : nullptr;
    if (human.type_ == Human::TYPE_RESIDENTS && house && house->charaId_ == -1) house->charaId_ = human.charaId_;
    if (human.costume_ == Human::Costumes::Naked) human.costume_ = Human::Costumes::Plain;
    if (human.hat_ == Human::Hat::Kasa) human.hat_ = Human::Hat::Auto;
    human.carry_.reset();
    human.bag_ = Human::Bag::None;
    human.rideOnVehicle_ = human.rideOnVehicleResearve_ = -1;
}

// Refreshed, unless it did not come to rest: its house is a building site or a ruin.
void LeaveHome(Human& human) {
    // visitTime_ is set to 0 on coming home, so anything above it means ticks of rest. The
    // character's row is needed for the maximum.
    if (human.visitTime_ > 0) human.stamina_ = Deref(human.GetCharacter()).GetStaminaMax();
}

}  // namespace

int32_t GetFadeInTicks(const Human& human) { return IsGhost(human) ? GHOST_FADE_TICKS : FADE_TICKS; }

// The draw is 0 to 99, so a chance of 0 never succeeds and one of 100 always does.
bool RollPercent(int32_t chance) { return VfUtil::Random(100) < chance; }

// Both ends can come up: 3 and 5 give 3 + Random(3). If `most` lies below `least`, the result is
// `least`.
int32_t DrawBetween(int32_t least, int32_t most) { return least + VfUtil::Random(std::max(most - least + 1, 1)); }

// The first of a crowd leaves the chance whole, and `half` more people halve it: 60 with half = 4
// becomes 30 for a crowd of 5 and 20 for one of 9. `half` must not be 0.
int32_t ThinOut(int32_t chance, int32_t crowd, int32_t half) {
    if (crowd < 1) return chance;
    return ToInt(static_cast<float>(chance) / (static_cast<float>(crowd - 1) / static_cast<float>(half) + 1));
}

// At most one quest appears per call: the first job in the list whose terms this person meets at
// this building wins. The client is entered before the quest appears.
void OfferJobQuest(const Human& human, const Building& building) {
    const AppData& app = AppData::GetInstance();
    if (!app.Check(SaveData::FLAG_QUEST) || !app.Check(SaveData::FLAG_JOBCHANGE)) return;
    for (const JobData* const job : JobData::jobQuestJobs_) {
        if (!job->CheckTerm(human, &building)) continue;
        QuestData& quest = Deref(job->jobQuest_);
        quest.client_ = human.charaId_;
        quest.Appear(true);
        return;
    }
}

// --- Its life -----------------------------------------------------------------------------------------------

Human::Human(VfMap* map)
    : MapObject(map, MapTaskController::Make<HumanTask>,
                Flags::Draw | Flags::Update | Flags::Control | Flags::DynamicRender | Flags::Serialize),
      map_(dynamic_cast<GameMap*>(map)),
      task_(static_cast<HumanTask*>(MapObject::task_.get())) {
    // The cast above gives null for any other kind of map, and everything after relies on map_
    // being there.
    if (!map_) throw CastError("people live on the map of a town");
}

Human::Human(VfMap* map, int32_t type, int32_t charaIndex) : Human(map) {
    type_ = type;
    charaId_ = charaIndex;
    // Type and id must be set by now, since both decide which row is looked up; the ghost test
    // below needs them as well.
    FindCharacter();
    dir_ = Dir::DOWN;
    if (IsGhost(*this)) fade_ = -1;
}

Human::~Human() = default;

// The inn is left while home_ still names it; only then is the reference dropped. Whoever rides in
// the cart goes with it, but passengers who are already gone have become null and are skipped.
void Human::OnDispose() {
    MapObject::OnDispose();
    ClearQueue();
    const bool is_town_open = AppData::GetInstance().FindMap() == map_;  // or he goes with a play that is over
    if (type_ == TYPE_TRAVELLER && IsInvited() && is_town_open) QuestData::Get(inviteQuestId_).Cancel(true);
    LeaveInn(*this);
    home_ = nullptr;
    for (Human* const passenger : passengers_) {
        if (passenger) passenger->Dispose();
    }
}

// state_ is written last, so everything before it still sees the old state. LeaveHome has to run
// before the switch, because coming home sets to 0 the visitTime_ it reads. The frame counters
// restart only if the state really changes, while the rest also happens when the same state is set
// again.
void Human::ChangeState(int32_t state) {
    Wake();
    if (state != state_) frame_ = moveFrame_ = moveMotionFrame_ = moveMotionWait_ = 0;
    if (state_ == STATE_HOME) LeaveHome(*this);
    switch (state) {
    case STATE_NORMAL: posture_ = Postures::Normal; break;
    case STATE_HOME:
        posture_ = Postures::Sit;
        visitTime_ = 0;
        ComeHome(*this);
        break;
    case STATE_VISIT: visitTime_ = 0; break;
    case STATE_DEAD: ResetAttackTarget(); break;
    }
    state_ = state;
}

// --- Who it is ----------------------------------------------------------------------------------------------

void Human::FindCharacter() {
    // The row is kept as a pointer, so this must run again whenever type or id changes. A fighter
    // gets a new Fighter each time, which discards the old one.
    chara_ = HasMonsterRow(*this) ? nullptr : Character::FromId(charaId_);
    if (IsFighter()) fighter_ = std::make_unique<Fighter>();
}

MonsterData* Human::GetMonster() const { return HasMonsterRow(*this) ? MonsterData::FromId(charaId_) : nullptr; }

// For those with a character's row only; monsters and shikigami have none.
int32_t Human::GetGender() const { return Deref(GetCharacter()).gender_; }

std::optional<std::string> Human::GetName() const {
    if (const Character* const chara = GetCharacter()) return chara->name_;
    const MonsterData* const monster = GetMonster();
    // With neither row the name is empty, but there is still a value.
    return monster ? monster->name_ : "";
}

std::string Human::ToString() const {
    return MapObject::ToString() + " state=" + std::to_string(state_) + " errLine=" + std::to_string(errLine_);
}

bool Human::CanSelect() const { return type_ == TYPE_RESIDENTS || type_ == TYPE_TRAVELLER || IsInvited(); }

bool Human::Visible() const {
    switch (state_) {
    case STATE_WORKSHOP:
    // Inside a building one is seen only if it is open to view. If the building has been pulled
    // down, visit_ is null and the person shows again.
    case STATE_VISIT: return !visit_ || visit_->Check(ChipModel::FLAG_EXPOSURE);
    case STATE_HOME:
    case STATE_HIDE:
    case STATE_RIDE:
    case STATE_COMPETITION: return false;
    default: return true;
    }
}

int32_t Human::Money() const { return type_ == TYPE_TRAVELLER ? TRAVELLERS_PURSE : money_; }

// Ignored for a traveller, whose purse does not shrink however much it spends.
void Human::SetMoney(int32_t money) {
    Wake();
    if (type_ != TYPE_TRAVELLER) money_ = money;
}

void Human::SubStamina(int32_t sub) { stamina_ = std::max(stamina_ - sub, 0); }

void Human::Say(const std::string& text, int32_t length) {
    SetFukidashi(text, length, 0, Balloon::Colors::Blue, BalloonStyles::Normal);
}

// --- Where it is --------------------------------------------------------------------------------------------

MapChip* Human::GetMapchip() const { return static_cast<MapChip*>(MapObject::GetMapchip()); }

Building* Human::GetBuilding() const { return static_cast<Building*>(MapObject::GetBuilding()); }

Building* Human::TargetBuild() const { return static_cast<Building*>(MapObject::TargetBuild()); }

// Walks through all queued tasks, and each walk replaces the result of the one before, so the last
// one decides. Without a walk in the queue it is the present position.
PointF Human::GetPosition(bool searchTask) const {
    PointF position = Position;
    for (const Task* task = searchTask ? task_->First().get() : nullptr; task; task = task->Next.get()) {
        switch (task->Id) {
        case HumanTask::ID_MOVE: position = {At(task->F, 0), At(task->F, 1)}; break;
        case HumanTask::ID_ROUTE:
        case HumanTask::ID_ROUTE_GRID: position = Point((*task)[0], (*task)[1]); break;
        }
    }
    return position;
}

// Turning on the spot leaves no record: the facing is stored along with a new position, but only
// the position is compared.
bool Human::RecordPosition() {
    if (Position == lastPosition_) return false;
    positionRecord_.Add({Position.X, Position.Y, dir_});
    lastPosition_ = Position;
    return true;
}

int32_t Human::GetHumanDirect(float vx, float vy) {
    int32_t rot = 0;
    return GetHumanDirect(vx, vy, rot);
}

int32_t Human::GetHumanDirect(float vx, float vy, int32_t& rot) {
    rot = 0;
    // Without motion there is no direction to work out: the facing is UP and `rot` 0.
    if (vx == 0 && vy == 0) return Dir::UP;
    rot = Util::GetDirect8(vx, vy);
    const auto step_x = static_cast<float>(GameMap::STEP_X), step_y = static_cast<float>(GameMap::STEP_Y);
    // Each of these is 0 for a walk along the other axis of the slanted grid. A velocity of
    // (STEP_X, STEP_Y) gives across = 2 · STEP_X and down = 0, so RIGHT; (−STEP_X, STEP_Y) gives 0
    // and 2 · STEP_Y, so DOWN.
    const float across = step_x * vy / step_y + vx, down = vy - step_y * vx / step_x;
    if (std::abs(across) > std::abs(down)) return across < 0 ? Dir::LEFT : Dir::RIGHT;
    if (std::abs(across) < std::abs(down)) return down < 0 ? Dir::UP : Dir::DOWN;
    // On a tie the eight directions decide, two of them to each facing: 6 and 7 both give 3.
    return rot / 2;
}

// Mirroring counts from the other end: 0 becomes Dir::END − 1 and the reverse, so turning twice
// restores the facing. Without a building it stays as it is.
int32_t Human::Rotate(const Building* b, int32_t dir) {
    return b && dir != -1 && b->IsTurned() ? Dir::END - 1 - dir : dir;
}

}  // namespace game
