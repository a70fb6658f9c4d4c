// A shift in the town hall or the manor, a shikigami's work in a field, and the harvest. A farmer's work is a stay.
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/duties.h"
#include "game/people/fieldwork.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"
#include "game/resources/r.h"
#include "game/town/behaviours/farm.h"
#include "game/town/buildings/building.h"
#include "game/town/effects/my_effect.h"

namespace game {

using library::Deref;
using library::Task;
using library::TaskFrameChecker;
using library::ToInt;

namespace {

// It lifts the hoe slowly, strikes three times, and rests on it.
int32_t GetHoeFrame(int32_t tick) {
    // A beat lasts 4 ticks and the cycle 12 beats, so it repeats after 48 ticks. Frame 1 shows on
    // beats 3, 5 and 7 and from 9 to 11, otherwise frame 0: tick 20 is beat 5 and gives 1, tick 24
    // is beat 6 and gives 0.
    const int32_t beat = tick / 4 % 12;
    return beat >= 9 || (beat >= 3 && beat % 2 == 1);
}

void ShowShikigamiAtWork(const Human& shikigami, const Building& field, Task& task) {
    const bool is_paddy = field.ModelId() == ChipModel::ID_FARM;
    const bool makes_rain = Deref(shikigami.GetMonster()).Check(MonsterData::FLAG_RAIN);
    // In a paddy, or for a rain maker, two frames alternate every 6 ticks; only plain ploughing
    // follows the hoe.
    steps::Paint(task).SetSeb(is_paddy ? R::Monster::WORK_RICE : R::Monster::WORK_PLOW,
                              is_paddy || makes_rain ? task.Frame / 6 % 2 : GetHoeFrame(task.Frame));
    // Once in 24 ticks, at 6, 30, 54 and so on.
    if (makes_rain && task.Frame % 24 == 6) {
        MyEffect::AddRain(ToInt(shikigami.Position.X), ToInt(shikigami.Position.Y) + 6, 0);
    }
}

bool WorkField(Human& shikigami, Building& field, Task& task) {
    constexpr int32_t STAMINA_COST = 25;
    TaskFrameChecker& frames = task.FrameChecker;
    if (frames.Check(Deref(field.Model()).useTime_)) {
        GrowCrop(field);
        ShowShikigamiAtWork(shikigami, field, task);
    }
    if (frames.Check(0)) shikigami.SubStamina(STAMINA_COST);
    if (frames.Check(5)) steps::Paint(task).SetSeb(R::Monster::STAND_D, 0);
    if (!frames.IsFinished()) return false;
    // Harvest is queued only when this work has made the crop ripe; otherwise the whole queue is
    // dropped.
    if (IsRipe(field)) shikigami.task_->AddHarvest();
    else shikigami.ClearQueue();
    return true;
}

bool WorkShift(Human& worker, Building& workplace, const Task& task) {
    constexpr int32_t TICKS_TO_PAYDAY = 5;
    // Nothing happens until the workplace's useTime_ is reached; then quest, exhaustion and pay
    // all follow in one call.
    if (task.Frame < Deref(workplace.Model()).useTime_) return false;
    OfferJobQuest(worker, workplace);
    worker.stamina_ = 0;
    worker.PayCharge(workplace, TICKS_TO_PAYDAY);
    worker.ClearQueue();
    return true;
}

// Emptying the field makes the next sowing start from nothing. The load replaces what carry_ held:
// a land value of 30 gives 60 from ID_FIELD and 30 from a paddy.
void Reap(Human& farmer, Building& field) {
    Deref(field.GetExtension<Farm>()).crops_ = 0;
    field.SetFrame(0, false);
    farmer.Say("収穫", BALLOON_USUAL);
    farmer.carry_ = field.GetLandValue() * (field.ModelId() == ChipModel::ID_FIELD ? 2 : 1);
}

}  // namespace

void HumanTask::AddWork() { Add(ID_WORK); }

// True ends the step. A missing building, or one where this person has no work, ends it at once
// and leaves the queue alone.
bool steps::Work(Human& human, Task& task) {
    Building* const building = human.GetBuilding();
    if (!building) return true;
    if (human.type_ == Human::TYPE_TOWN_SHIKIGAMI) return !IsField(*building) || WorkField(human, *building, task);
    return !WorksAt(human, *building) || WorkShift(human, *building, task);
}

void HumanTask::AddHarvest() { Add(ID_HARVEST); }

bool steps::Harvest(Human& human, Task& task) {
    constexpr int32_t REAPS_AT = 10, LENGTH = 20;
    // Equality lets the crop be cut once. Ripeness is asked again here, since the field may have
    // changed since the task was queued; without a crop the gesture still runs to tick 20.
    if (task.Frame == REAPS_AT) {
        if (Building* const field = human.GetBuilding(); field && IsRipe(*field)) Reap(human, *field);
    }
    if (task.Frame < LENGTH) return false;
    human.ClearQueue();
    return true;
}

}  // namespace game
