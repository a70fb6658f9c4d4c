// What a blow does to a fighter.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/battle/battle_info.h"
#include "game/battle/combat/bullet.h"
#include "game/battle/combat/field.h"
#include "game/data/monster_data.h"
#include "game/people/fighter.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/effects/my_effect.h"

namespace game {

using framework::VfUtil;
using library::Point;

namespace {

bool IsBig(const Human& fighter) { return library::Deref(fighter.GetMonster()).Check(MonsterData::FLAG_BIG); }

// A bullet's own offence goes before that of a walker. Each step rounds down: 25 becomes 32 when
// critical, and on impact 16, or 10 if the one who rams is big. An impact therefore needs `from`.
// With neither bullet nor walker the offence is 0, of which GetDamage still makes one point.
int32_t GetOffence(const Human* from, const Bullet* arrow, bool impact, int32_t flags) {
    constexpr int32_t DISC_RAMMING = 40;
    int32_t offence = 0;
    if (arrow) offence = arrow->offense_;
    else if (from && from->GetMonster()->id_ == MonsterData::ID_ENBAN) offence = DISC_RAMMING;
    else if (from) offence = from->GetMonster()->GetStatus(MonsterData::Status::Offense);
    if (flags & MonsterData::ATKFLAG_CRITICAL) offence = offence * 130 / 100;
    if (impact) offence /= IsBig(library::Deref(from)) ? 3 : 2;
    return offence;
}

// In the middle of its own blow it lets a hit through rather than break off, though not more than three in a row.
bool TryGuard(Human& fighter) {
    constexpr int32_t SWING_BEGIN = 6, SWING_END = 11, MOST_CANCELS = 3;
    // With a ratio of 30 the rolls 0 to 29 guard; with 0 none does.
    if (VfUtil::Random(100) >= fighter.GetMonster()->guardRatio_) return false;
    const library::Task* const task = fighter.task_->First().get();
    const bool is_swinging =
        task && task->Id == HumanTask::ID_ATTACK && task->Frame >= SWING_BEGIN && task->Frame <= SWING_END;
    // RaiseGuard sets the count back to 0. After three hits let through, the next successful roll
    // guards even in mid-swing, and a fighter who is not big then loses his attack.
    if (!is_swinging || fighter.fighter_->guardCancels_ >= MOST_CANCELS) return true;
    ++fighter.fighter_->guardCancels_;
    return false;
}

void RaiseGuard(Human& fighter) {
    fighter.fighter_->guardCancels_ = 0;
    // A big fighter goes on with what he was doing and only shows the mark. For others the old
    // tasks must go before the guard is added, or it would be cleared with them.
    if (!IsBig(fighter)) {
        fighter.fighter_->shockFrame_ = 1;
        fighter.task_->Clear();
        fighter.task_->AddGuard();
    }
    const Point mark = AboveChest(fighter, library::ToInt(fighter.Position.H) + 21);
    MyEffect::AddStrGuard(mark.X, mark.Y, mark.H);
}

void RaiseDust(const Point& around) {
    MyEffect::AddDestruct(around.X - GameMap::STEP_X, around.Y - GameMap::STEP_Y, 0);
}

void ShowHit(const Human& fighter, const Human* from, int32_t flags, int32_t damage) {
    const bool is_sweep = flags & MonsterData::ATKFLAG_RANGE, is_critical = flags & MonsterData::ATKFLAG_CRITICAL;
    const Point at = AboveChest(fighter, 20);
    MyEffect::AddDamage(at.X, at.Y, at.H, damage, &fighter, is_critical);
    AppData& apdat = AppData::GetInstance();
    // The sweep of a big attacker raises dust and has its own sound in place of the usual hit
    // mark, so nothing below may run for it.
    if (is_sweep && from && IsBig(*from)) {
        RaiseDust(at + library::Dir::GetIsometricOffset(fighter.dir_) * 8);
        return apdat.PlaySe(R::Sound::LANDING);
    }
    if (is_critical || !is_sweep) MyEffect::AddHitNormal(at.X, at.Y, 10, is_critical);
    apdat.PlaySe(is_critical || is_sweep ? R::Sound::DAMAGE2 : R::Sound::DAMAGE);
}

// Not before its own blow has landed, and never in its second attack.
bool Flinches(const Human& fighter) {
    constexpr int32_t BLOW_OVER = 12;
    if (IsBig(fighter)) return false;
    const library::Task* const task = fighter.task_->First().get();
    // A blow at a fighter can be broken off from frame 12 on, and only in the attack with index 0;
    // one at a building also from frame 12. With any other task, or none, he flinches at once.
    if (task && task->Id == HumanTask::ID_ATTACK)
        return task->Frame >= BLOW_OVER && HumanTask::GetAttackIndex(*task) == 0;
    return !task || task->Id != HumanTask::ID_ATTACK_BUILD || task->Frame >= BLOW_OVER;
}

// They fly away from the blow.
void DropPoints(const Human& raider, const Human* from, const Bullet* arrow) {
    const MonsterData& kind = *raider.GetMonster();
    if (raider.fighter_->boss_ || kind.getPoints_ < 1 || VfUtil::Random(100) >= kind.getRatio_) return;
    const float speed = static_cast<float>(VfUtil::Random(10) + 5) / 10;
    // An arrow carries them along its own flight. Otherwise a raider standing left of his attacker
    // drops them to the left, and with no culprit chance decides.
    const bool to_left = arrow  ? arrow->speed_.X < 0
                         : from ? raider.Position.X < from->Position.X
                                : VfUtil::Random(2) == 0;
    const auto rise = static_cast<float>(VfUtil::Random(3) + 7);
    const Point at(raider.Position);
    MyEffect::AddMonsterPoint(at.X, at.Y, 5, to_left ? -speed : speed, 0, rise, kind.getPoints_);
    // The points count from the moment of death, so a battle must be under way when a raider
    // falls.
    library::Deref(AppData::GetInstance().battleInfo_).getPoints_ += kind.getPoints_;
}

// Walkers and buildings share one list, and `whom` says which of the two references to compare and
// to fill.
template <class Ref, class T>
void CountHate(std::vector<Fighter::Hate>& list, Ref Fighter::Hate::*whom, T* culprit) {
    auto known = std::ranges::find_if(list, [&](const Fighter::Hate& hate) { return (hate.*whom).get() == culprit; });
    // Growing the list may move it, so the iterator is taken anew from emplace.
    if (known == list.end()) known = list.emplace(known);
    (*known).*whom = culprit;
    known->value_ += 1;
    // The most hated comes first, and equals keep their order. With A at 2 and B at 1, one more
    // hit by B leaves A in front and the next puts B there. `known` may point at another entry
    // afterwards.
    std::ranges::stable_sort(list, std::greater(), &Fighter::Hate::value_);
}

}  // namespace

void Human::DoDamage(Human* from, Building* /*build*/, Bullet* arrow, bool impact, int32_t atkFlag) {
    const bool is_blow = atkFlag & MonsterData::ATKFLAG_BLOW;
    if (is_blow) fighter_->shockFrame_ = fighter_->boundFrame_ = 1;
    const bool is_guarded = TryGuard(*this);
    // The halving rounds down and comes after GetDamage has seen to its minimum: a guarded 5
    // becomes 2, a guarded 1 becomes 0.
    const int32_t damage = GetDamage(GetOffence(from, arrow, impact, atkFlag), 100) / (is_guarded ? 2 : 1);
    // This must come before the checks on life_ and state_ below. A fighter felled by the blow
    // raises no guard, and only a felled one gets blowFrame_.
    Damage(damage, /*shock=*/true, from, arrow);

    if (from) AddHate(from);
    else if (arrow && arrow->shooterObject_) AddHate(arrow->shooterObject_.get());
    else if (arrow && arrow->shooterBuild_) AddHate(arrow->shooterBuild_.get());

    ShowHit(*this, from, atkFlag, damage);
    if (is_guarded && fighter_->life_ > 0) RaiseGuard(*this);
    if (is_blow && state_ == STATE_DEAD) fighter_->blowFrame_ = 1;
}

// Half of the offence less a third of the defence. The fraction is the chance of one point more.
int32_t Human::GetDamage(int32_t offence, int32_t bonus) const {
    const int32_t armour = library::Deref(GetMonster()).GetStatus(MonsterData::Status::Defense);
    int32_t defence = armour;
    // One works on what the other has left, rounding down each time: a defence of 10 becomes 8
    // under a curse and 4 with paralysis as well.
    if (fighter_->curseValue_ > 0) defence = defence * 80 / 100;
    if (paralysis_ > 0) defence = defence * 50 / 100;
    // Offence 30 against defence 10 gives 1500 − 333 = 1167, that is 11 points, and 12 in 67 of
    // 100 cases. A result below zero never wins the roll and ends as the minimum of 1.
    int32_t hundredths = offence * bonus / 2 - defence * 100 / 3;
    if ((fighter_->curseValue_ > 0 || paralysis_ > 0) && armour <= 0)
        hundredths += 100;  // so that these tell on it too
    if (VfUtil::Random(100) < hundredths % 100) hundredths += 100;
    return std::max(hundredths / 100, 1);
}

void Human::Damage(int32_t damage, bool shock, Human* from, Bullet* arrow) {
    // A fallen fighter can be hit again. This keeps him from dying twice and dropping his points
    // twice.
    const bool was_alive = fighter_->life_ > 0;
    fighter_->life_ = std::max(fighter_->life_ - damage, 0);
    // Flinches looks at the current task, so it has to be asked before the tasks are cleared
    // below.
    if (shock && Flinches(*this)) fighter_->damageFrame_ = 1;
    if (!was_alive || fighter_->life_ > 0) return;

    task_->Clear();
    ChangeState(STATE_DEAD);
    if (IsBig(*this)) RaiseDust(Point(Position));
    if (type_ == TYPE_MONSTER) DropPoints(*this, from, arrow);
    // This is the data row of the whole kind, not of this one fighter, so the first of a kind to
    // fall marks it as found.
    MonsterData& kind = *GetMonster();
    if (kind.type_ != MonsterData::Types::Shikigami && kind.state_ == MonsterData::STATE_UNFINDED) {
        kind.ChangeState(MonsterData::STATE_FINDED);
    }
}

void Human::AddHate(Human* target) { CountHate(fighter_->hateList_, &Fighter::Hate::target_, target); }
void Human::AddHate(Building* target) { CountHate(fighter_->hateList_, &Fighter::Hate::build_, target); }

int32_t Human::GetLifeMax() const {
    // The bonus is a percentage: at 120 a Life of 50 gives 60.
    return GetLandBonus() * library::Deref(GetMonster()).GetStatus(MonsterData::Status::Life) / 100;
}

}  // namespace game
