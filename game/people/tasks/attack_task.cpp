// One fighter's attack on another: it winds up, strikes or shoots, and rests. A monster without a motion of its own
// makes the plain swing.
#include <algorithm>

#include "game/battle/combat/bullet.h"
#include "game/battle/combat/field.h"
#include "game/data/bullet_data.h"
#include "game/data/monster_data.h"
#include "game/people/fighter.h"
#include "game/people/tasks/steps.h"
#include "game/resources/r.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "game/town/effects/my_effect.h"

namespace game {

namespace {

// An attack task names its target by id and is stepped through steps::Attack, which builds a new
// AttackRun each time; what must last lies in task.Frame and in the Fighter. Run turns the
// attacker to the target, breaks off if it can no longer be struck, and plays either the plain
// swing or the monster's scripted motion. Both lead through Deliver to a direct blow or a bullet,
// while curses and healing act on the target without one. Once Run reports the end, Rest sets the
// wait before the next attack.
enum : int32_t { ATTACK_ARG_XI, ATTACK_ARG_YI, ATTACK_ARG_INDEX };  // and the target's id as a long

// One run of the task.
class AttackRun {
public:
    // The target is looked up by id in each tick, so one that has left the world comes out as null
    // and not as a stale pointer.
    AttackRun(Human& self, library::Task& task)
        : self_(self),
          task_(task),
          kind_(library::Deref(self.GetMonster())),
          attack_(task[ATTACK_ARG_INDEX]),
          target_(self.World->GetObject<Human>(library::At(task.L, 0))),
          range_(kind_.GetAttackRange(attack_)),
          bullet_(BulletData::FromId(library::At(kind_.attackBullet_, attack_))),
          flags_(library::At(kind_.attackFlag_, attack_)),
          length_(kind_.GetAttackMotionLength(attack_)) {}

    // True: the attack is over.
    bool Run() {
        AgeEffect();
        if (target_) {
            const library::PointF way = target_->Position - self_.Position;
            self_.dir_ = Human::GetHumanDirect(way.X, way.Y, self_.rotate_);
        }
        // Swing does not report an end for a monster, so this restart is what makes him strike
        // again. Without a motion length_ is -1 and the cycle is 40 ticks.
        if (self_.type_ == Human::TYPE_MONSTER && task_.Frame >= std::max(length_, RAIDER_CYCLE)) task_.Frame = 0;

        const int32_t hit_frame = GetHitFrame();
        // Up to and including the hit frame the target must be there and up; Swing relies on this
        // when it reads target_ on SWING_HIT. After that the motion plays on even if the target
        // has fallen.
        if (task_.Frame <= hit_frame && !IsTargetUp()) return BreakOff();
        // Shooters skip this test. The second measure is taken with searchTask set: if that gives
        // one cell or less, the wind-up starts over, otherwise the attack ends.
        if (task_.Frame < hit_frame && range_ < 1 && !IsWithinReach(/*searchTask=*/false)) {
            if (!IsWithinReach(/*searchTask=*/true)) return BreakOff();
            task_.Frame = 0;  // he is on his way here
            return false;
        }
        const bool is_over = length_ == -1 ? Swing() : PlayMotion();
        ShowFrontOrBack();
        return is_over;
    }

    // An attack without a time of its own takes that of the main one.
    void Rest() {
        constexpr int32_t USUAL_REST = 20;
        const int32_t slot = kind_.id_ == MonsterData::ID_ENBAN || kind_.subAttackRatio_ > 0 ? 0 : attack_;
        const int32_t ticks = library::At(kind_.attackSpeed_, slot);
        // This is integer arithmetic: with no time set and a GetAttackSpeed of 150, the wait is 20
        // * 150 / 100 = 30.
        library::At(self_.fighter_->attackWait_, slot) =
            (ticks < 1 ? USUAL_REST : ticks) * kind_.GetAttackSpeed() / 100;
    }

private:
    static constexpr int32_t RAIDER_CYCLE = 40;  // ticks: a raider swings on until his target falls
    static constexpr int32_t CRY_TIME = 20;

    // The entries of a step of a monster's attack.
    enum : int32_t { STEP_FRAME, STEP_DURATION, STEP_COMMAND, STEP_SEB, STEP_SPEED = 7, STEP_LENGTH };

    const IntTable& Script() const { return library::At(kind_.attackScript_, attack_); }
    bool IsTargetUp() const { return target_ && IsInAction(*target_); }
    bool IsWithinReach(bool searchTask) const {
        return Place::Of(self_).DistanceTo(Place::Of(*target_, searchTask)) <= 1;
    }

    // Returning true leads to Rest, so an attack broken off costs the same wait as one carried
    // out.
    bool BreakOff() {
        self_.ResetAttackTarget();
        return true;
    }

    void AgeEffect() {
        auto& effect = self_.fighter_->attackEffect_;
        // An effect set with duration 3 has age 0 in that tick, 1 and 2 in the next two, and is
        // dropped in the third. Frame 0 clears what an earlier attack left behind.
        if (effect && (task_.Frame == 0 || ++effect->age >= effect->duration)) effect.reset();
    }

    int32_t GetHitFrame() const {
        if (length_ == -1) return steps::SWING_HIT;
        // The first shot listed sets the frame up to which the attack can be broken off; later
        // shots of the same motion come regardless.
        for (const IntList& step : Script()) {
            if (library::At(step, STEP_COMMAND) == MonsterData::CMDID_SHOT) return step[STEP_FRAME];
        }
        return steps::SWING_HIT;
    }

    bool Swing() {
        steps::ShowSwing(self_, task_, task_.Frame);
        if (task_.Frame == steps::SWING_HIT) {
            // The attack is counted at the blow and not at the start, so one broken off in its
            // wind-up leaves the count as it was.
            Count();
            library::PointF muzzle = self_.Position + (target_->Position - self_.Position).Normalize() * 5.0f;
            muzzle.H = 10;
            Deliver(muzzle);
        }
        return self_.type_ == Human::TYPE_SHIKIGAMI && task_.Frame >= steps::SWING_END;
    }

    bool PlayMotion() {
        steps::Paint(task_).SetSeb(MonsterSet::GetSeb(R::Monster::SPECIAL_U, self_.dir_),
                                   kind_.GetAttackMotion(attack_, task_.Frame));
        // Several steps may share a frame and are carried out in the order of the script. A motion
        // of 24 ticks is over on frame 23.
        for (const IntList& step : Script()) {
            if (library::At(step, STEP_FRAME) == task_.Frame) Perform(step);
        }
        return task_.Frame >= length_ - 1;
    }

    void Perform(const IntList& step) {
        switch (library::At(step, STEP_COMMAND)) {
        case MonsterData::CMDID_EFFECT: return ShowEffect(step);
        case MonsterData::CMDID_SHOCK: self_.fighter_->shockFrame_ = 1; return;
        case MonsterData::CMDID_ATKEFFECT:
            MyEffect::AddAttack(self_, library::At(step, STEP_SEB), self_.dir_ * 10, library::At(step, STEP_LENGTH),
                                step[STEP_SPEED]);
            return;
        case MonsterData::CMDID_SHOT:
            Count();
            if (bullet_ && bullet_->id_ == BulletData::ID_CURSE) return Curse();
            if (bullet_ && bullet_->id_ == BulletData::ID_HEAL) return Heal();
            return Deliver(self_.Position + GetOffset(step));
        }
    }

    // So that the second attack comes when it is overdue, and not again right after it.
    void Count() { self_.fighter_->attackMainCount_ = attack_ == 0 ? self_.fighter_->attackMainCount_ + 1 : 0; }

    // What is aimed follows all eight facings.
    library::Point GetOffset(const IntList& step) const {
        const bool is_aimed = range_ > 0 && bullet_ && bullet_->speed_ > 0;
        return kind_.GetAttackOffset(step, self_.dir_, is_aimed ? self_.rotate_ : -1);
    }

    void ShowEffect(const IntList& step) {
        const library::Point at = library::Point(self_.Position) + GetOffset(step);
        const int32_t seb = library::At(step, STEP_SEB), speed = std::ssize(step) > STEP_SPEED ? step[STEP_SPEED] : 1;
        // A step with a duration puts its effect on the fighter, replacing one still there, and
        // AgeEffect takes it off again. One without is handed to MyEffect and not followed further
        // here.
        if (step[STEP_DURATION] != 0) {
            self_.fighter_->attackEffect_ = Fighter::AttackEffect{0, step[STEP_DURATION], seb, at.X, at.Y, at.H, speed};
            return;
        }
        const bool faces_away = self_.dir_ == library::Dir::UP || self_.dir_ == library::Dir::LEFT;
        const int32_t depth = kind_.id_ != MonsterData::ID_ENBAN ? 0 : faces_away ? -4 : 4;
        MyEffect::AddSeb(seb, at.X, at.Y, at.H, speed, depth);
    }

    void Curse() {
        constexpr int32_t CURSE_TIME = 200;
        if (target_) {
            // A higher curse value is kept, while the time starts again from 200 and does not add
            // up.
            target_->fighter_->curseValue_ = std::max(target_->fighter_->curseValue_, 1);
            target_->fighter_->curseTime_ = CURSE_TIME;
            MyEffect::AddCurse(*target_);
            AppData::GetInstance().PlaySe(R::Sound::SE_MAGIC);
        }
        self_.Say("呪い～", CRY_TIME);
    }

    void Heal() {
        if (IsTargetUp()) {
            const int32_t points = kind_.GetStatus(MonsterData::Status::Offense);
            // Offense serves as the healing power. Life stops at its maximum, but ShowHealing gets
            // the full points: 95 of 100 healed by 20 gives 100 and passes on 20.
            target_->fighter_->life_ = std::min(target_->fighter_->life_ + points, target_->GetLifeMax());
            ShowHealing(*target_, points);
        }
        self_.Say("ﾋｰﾙ!!", CRY_TIME);
    }

    void Deliver(const library::PointF& muzzle) {
        // A later shot of a motion can come after the target has gone.
        if (!target_) return;
        if (range_ < 1) return Hit();
        AppData::GetInstance().ShotBullet(&self_, target_, muzzle, library::Deref(bullet_)).attackRange_ = range_;
    }

    void Hit() {
        target_->DoDamage(&self_, nullptr, nullptr, /*impact=*/false, flags_);
        // A big one does not sweep as well: ShakeGround looks at the range flag itself and covers
        // all the cells around.
        if (kind_.Check(MonsterData::FLAG_BIG)) ShakeGround();
        else if (flags_ & MonsterData::ATKFLAG_RANGE) Sweep();
        if (!IsTargetUp()) self_.ResetAttackTarget();
    }

    // Those already down are left out. The list is the caller's own, so damage dealt while going
    // through it does not change it.
    std::vector<Human*> GetOtherEnemies() const {
        std::vector<Human*> enemies = FightersOf(target_->type_);
        std::erase_if(enemies, [&](const Human* h) { return h == target_ || h->fighter_->life_ < 1; });
        return enemies;
    }

    // All around a giant are thrown up, and hurt if the blow is a sweeping one.
    void ShakeGround() {
        target_->fighter_->shockFrame_ = 1;
        const Place here = Place::Of(self_);
        for (Human* const other : GetOtherEnemies()) {
            const Place there = Place::Of(*other);
            // The block is three by three cells around the attacker, his own included: from (5, 5)
            // a fighter at (6, 4) is caught and one at (7, 5) is not.
            if (std::abs(there.x - here.x) > 1 || std::abs(there.y - here.y) > 1) continue;
            other->fighter_->boundFrame_ = 1;
            if (flags_ & MonsterData::ATKFLAG_RANGE) other->DoDamage(&self_, nullptr, nullptr, /*impact=*/true, flags_);
        }
    }

    // It also strikes to its left and right.
    void Sweep() {
        if (self_.type_ == Human::TYPE_SHIKIGAMI) self_.Say("ｿﾘｬ!", CRY_TIME);
        const int32_t right = (self_.dir_ + 1) % library::Dir::END;
        const Place here = Place::Of(self_);
        for (Human* const other : GetOtherEnemies()) {
            const Place there = Place::Of(*other);
            // The cells are those beside the attacker, not those beside the target.
            if (there != here.Next(right) && there != here.Next(Opposite(right))) continue;
            other->DoDamage(&self_, nullptr, nullptr, /*impact=*/false, flags_);
        }
    }

    // Some archers have pictures for shooting straight up and down the screen.
    void ShowFrontOrBack() {
        constexpr int32_t UP_THE_SCREEN = 7, DOWN_THE_SCREEN = 3;                     // of the eight facings
        constexpr int32_t FIRST_SHOOTING = 4, LAST_SHOOTING = 5, FIRST_STRAIGHT = 8;  // frames of a motion
        library::Task::PaintInfo& paint = steps::Paint(task_);
        const bool is_up = self_.rotate_ == UP_THE_SCREEN;
        // This swaps a pose that has already been painted, so it has to run after Swing or
        // PlayMotion.
        if (range_ < 1 || paint.Seb == -1 || !kind_.Check(MonsterData::FLAG_FRONT_BACK)) return;
        if (!is_up && self_.rotate_ != DOWN_THE_SCREEN) return;
        if (MonsterSet::CheckGroup(paint.Seb, R::Monster::ATTACK_U)) {
            paint.Seb = is_up ? R::Monster::ATTACK_FRONT : R::Monster::ATTACK_BACK;
        } else if (length_ != -1 && paint.Frame >= FIRST_SHOOTING && paint.Frame <= LAST_SHOOTING) {
            // Frames 4 and 5 of the motion become 8 and 9, as in 8 + 5 - 4 = 9.
            paint.SetSeb(is_up ? R::Monster::SPECIAL_U : R::Monster::SPECIAL_D,
                         FIRST_STRAIGHT + paint.Frame - FIRST_SHOOTING);
        }
    }

    Human& self_;
    library::Task& task_;
    const MonsterData& kind_;
    const int32_t attack_;  // 0 the main one, 1 the second
    Human* const target_;   // null: he is gone
    const int32_t range_;   // cells; 0: hand to hand
    const BulletData* const bullet_;
    const int32_t flags_;
    const int32_t length_;  // ticks of its motion; −1: it has none
};

}  // namespace

void HumanTask::AddAttack(const Human& target, int32_t attackIndex) {
    const library::Location cell = target.GetLocation();
    Add(ID_ATTACK, std::vector{cell.Xi, cell.Yi, attackIndex}, std::vector{target.Id});
}

int32_t HumanTask::GetAttackIndex(const library::Task& task) { return task[ATTACK_ARG_INDEX]; }

bool steps::Attack(Human& human, library::Task& task) {
    AttackRun run(human, task);
    if (!run.Run()) return false;
    run.Rest();
    return true;
}

void steps::ShowSwing(const Human& human, library::Task& task, int32_t frame) {
    constexpr int32_t WIND_UP = 6;
    if (frame >= SWING_END) return;
    const int32_t pose = frame < WIND_UP ? R::Monster::STAND_U : R::Monster::ATTACK_U;
    Paint(task).SetSeb(MonsterSet::GetSeb(pose, human.dir_), frame < SWING_HIT ? 0 : 1);
}

}  // namespace game
