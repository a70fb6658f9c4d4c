// What raiders do to buildings, the small moves of a fight, and the mending of a house afterwards.
#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"
#include "game/shared/util.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/house.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "library/media/balloon.h"

namespace game {

namespace {

// A cell of the building, and for ID_ATTACK_BUILD the point from which it is hit.
enum : int32_t { RAID_ARG_XI, RAID_ARG_YI, RAID_ARG_X, RAID_ARG_Y };

// The cell is looked up again on each call, as the building may be gone since the task was queued;
// the callers take null for that.
Building* GetAimedBuilding(const Human& human, const library::Task& task) {
    return human.map_->GetBuildingFromLocation(task[RAID_ARG_XI], task[RAID_ARG_YI]);
}

// One blow: 10 points from a boss, 3 from others. The effects are placed by the raider's position
// and direction, not by the building's, so it must already face its target.
void StrikeBuilding(const Human& raider, Building& b) {
    const MonsterData& kind = library::Deref(raider.GetMonster());
    const int32_t damage = kind.Check(MonsterData::FLAG_BOSS) ? 10 : 3;
    // Takes a big monster whose first attack has the range flag; further attacks are not looked
    // at. It changes the sound and adds an effect, but not the damage.
    const bool is_crushing =
        kind.Check(MonsterData::FLAG_BIG) && (library::At(kind.attackFlag_, 0) & MonsterData::ATKFLAG_RANGE);
    b.Damage(damage, is_crushing ? int32_t{R::Sound::LANDING} : Building::DEFAULT_HIT_SOUND);
    b.shakeFrame_ = 1;

    const auto ahead = [&](int32_t steps) {
        return library::Point(raider.Position) + library::Dir::GetIsometricOffset(raider.dir_) * steps;
    };
    MyEffect::AddHitNormal(ahead(6).X, ahead(6).Y, 8, /*critical=*/false);
    MyEffect::AddDamage(ahead(5).X, ahead(5).Y, 20, damage, nullptr, /*critical=*/false);
    if (is_crushing) MyEffect::AddDestruct(ahead(8).X - GameMap::STEP_X, ahead(8).Y - GameMap::STEP_Y, 0);
}

// The town hall stands five of them; anything else falls, and the town pays for it.
void BlowUp(Human& bomber, Building& b) {
    if (b.ModelId() == ChipModel::ID_TOWN_HALL) {
        // The division drops the remainder, and the 1 makes up for it. With a maximum of 104 a
        // bomb takes 21, so five take 105; with 20 each, four points would be left.
        const int32_t damage = b.GetLifeMax() / 5 + 1;
        const library::Point at(bomber.Position);
        b.Damage(damage);
        MyEffect::AddDamage(at.X, at.Y, 20, damage, nullptr, /*critical=*/false);
    } else {
        // The full maximum is dealt whatever life is left, so one bomb is enough even for an
        // undamaged building.
        b.Damage(b.GetLifeMax());
        bomber.SubMoney(b.GetLandValue(), AppData::REPORT_ETC);
    }
    b.shakeFrame_ = 1;
    b.SetFukidashi("ｷﾞｬｰ!!", 20, 0, library::Balloon::Blue, framework::BalloonStyles::Normal);
}

}  // namespace

// The order must be that of RAID_ARG_XI to RAID_ARG_Y, by which the steps and the two getters read
// the numbers back.
void HumanTask::AddAttackBuild(int32_t xi, int32_t yi, int32_t atkX, int32_t atkY) {
    Add(ID_ATTACK_BUILD, std::array{xi, yi, atkX, atkY});
}

library::Location HumanTask::GetAttackCell(const library::Task& task) { return {task[RAID_ARG_XI], task[RAID_ARG_YI]}; }
library::Point HumanTask::GetAttackPoint(const library::Task& task) { return {task[RAID_ARG_X], task[RAID_ARG_Y]}; }

// Blow after blow, until it falls.
bool steps::AttackBuild(Human& human, library::Task& task) {
    // The swing starts anew every 30 ticks and hits on tick 10 of each round: at 10, 40, 70 and so
    // on.
    constexpr int32_t CYCLE = 30;
    Building* const b = GetAimedBuilding(human, task);
    const BattleInfo* const raid = AppData::GetInstance().battleInfo_.get();
    // This is the one way out of the task. It is tested before each tick's swing, so no blow lands
    // once the building is gone, broken or protected, or the raid is over.
    if (!b || b->IsBroken() || !raid || raid->IsProtected(*b)) return true;
    ShowSwing(human, task, task.Frame % CYCLE);
    if (task.Frame % CYCLE == SWING_HIT) StrikeBuilding(human, *b);
    return false;
}

void HumanTask::AddBuildBonfireAttack(int32_t xi, int32_t yi) { Add(ID_BONFIRE_ATTACK, std::array{xi, yi}); }

bool steps::BonfireAttack(Human& human, library::Task& task) {
    constexpr int32_t FIRE_OUT = SWING_HIT + 1, LENGTH = 30;
    const Building* const b = GetAimedBuilding(human, task);
    // A missing or broken building gives null here, which the next test takes as the end of the
    // task.
    House* const house = b && !b->IsBroken() ? b->FindExtension<House>() : nullptr;
    // The fire is checked on every tick, so if someone else puts it out first, the task ends
    // without a blow.
    if (!house || house->bonfire_ != House::BONFIRE_LIT) return true;
    // The pose stands still at frame 0 until tick 10, then goes on from the frame of the hit: the
    // swing before it is not shown.
    ShowSwing(human, task, task.Frame < SWING_HIT ? 0 : task.Frame);
    if (task.Frame == SWING_HIT) {
        MyEffect::AddHitNormal(b->GetCenter().X, b->GetCenter().Y + 11, 10, /*critical=*/false);
        AppData::GetInstance().PlaySe(R::Sound::DAMAGE);
    } else if (task.Frame == FIRE_OUT) {
        // The state is changed before the lighting is updated and the world refreshed, so that
        // both happen with the fire already out.
        house->bonfire_ = House::BONFIRE_OUT;
        human.map_->UpdateLighting();
        human.World->Refresh();
    }
    return task.Frame >= LENGTH;
}

void HumanTask::AddBuildBomb(int32_t xi, int32_t yi) { Add(ID_BUILD_BOMB, std::array{xi, yi}); }

bool steps::BuildBomb(Human& human, library::Task& task) {
    constexpr int32_t FUSE = 5;
    if (task.Frame < FUSE) return false;
    const library::Point at(human.Position);
    MyEffect::AddExplosion(at.X, at.Y, 0);
    // The building may have fallen during the fuse. The bomb goes off all the same and the bomber
    // is gone, but nothing is damaged or paid.
    if (Building* const b = GetAimedBuilding(human, task)) BlowUp(human, *b);
    AppData::GetInstance().PlaySe(R::Sound::BOMB);
    // This comes last, because BlowUp still needs the bomber's position and takes the money
    // through it.
    human.Dispose();
    return true;
}

void HumanTask::AddSummon() { Add(ID_SUMMON); }

// It hops into view.
bool steps::Summon(Human& /*human*/, library::Task& task) {
    constexpr int32_t HOP = 20, HEAD_START = 3, HEIGHT = 60;
    // The hop begins three ticks in, so the easing gets 3 on the first tick and 20 on tick 17,
    // where the task ends.
    Paint(task).Pos.H = static_cast<float>(Util::Easing2(0, HEIGHT, HOP, task.Frame + HEAD_START, 80));
    return task.Frame + HEAD_START >= HOP;
}

void HumanTask::AddGuard() { Add(ID_GUARD); }

bool steps::Guard(Human& /*human*/, library::Task& task) { return task.Frame >= 20; }

void HumanTask::AddRepair(int32_t xi, int32_t yi) { Add(ID_REPAIR, std::array{xi, yi}); }

// Fifty strokes of the hammer. The house keeps count, should its resident be called away.
bool steps::Repair(Human& human, library::Task& task) {
    // Strokes fall on ticks 6, 18, 30 and so on. From nothing, the fiftieth brings 100 percent on
    // tick 594.
    constexpr int32_t CYCLE = 12, STROKE = 6, PERCENT_PER_STROKE = 2;
    Building* const home = GetAimedBuilding(human, task);
    // Besides a missing house, this ends the work when the resident has another home by now, or
    // when the house is whole again.
    if (!home || home != human.home_ || !home->IsBroken()) return true;
    if (task.Frame == 0) AppData::GetInstance().PlaySe(R::Sound::CONSTRUCTION2, human.Position);
    // The remainder is taken first, then halved: each picture from 0 to 5 lasts two ticks, and
    // tick 19 shows picture 3.
    Paint(task).SetSeb(R::Body::BUILD, task.Frame % CYCLE / 2);
    // The addition stands behind the ||, so it happens only on the tick of a stroke. Moving it in
    // front would add 2 percent on every tick.
    if (task.Frame % CYCLE != STROKE || (home->repair_ += PERCENT_PER_STROKE) < 100) return false;

    home->life_ = home->GetLifeMax();
    // The count goes back to zero, or the next repair of this house would start at 100 and be done
    // after one stroke.
    home->repair_ = 0;
    home->SetFukidashi(Fukidashi::KANRYOU, 20, 0);
    human.World->Refresh();
    return true;
}

}  // namespace game
