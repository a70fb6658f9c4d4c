// How a projectile is aimed, so that it comes down on its target after a whole number of ticks.
#include <algorithm>

#include "game/battle/combat/bullet.h"
#include "game/battle/combat/field.h"
#include "game/data/bullet_data.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/archer.h"
#include "library/types/geometry/velmo_math.h"

namespace game {

using library::PointF;

namespace {

constexpr float CHEST_HEIGHT = 12;
constexpr float BOMB_GRAVITY = 0.8f;
constexpr int32_t BOMB_OFFENCE = 16, TOWER_OFFENCE = 4;

PointF OnGround(const PointF& point) { return {point.X, point.Y}; }

// Gives null when the combatant is of the other kind, which is how the callers tell walkers from
// buildings.
template <class T>
T* As(const AppData::Combatant& combatant) {
    return std::holds_alternative<T*>(combatant) ? std::get<T*>(combatant) : nullptr;
}

PointF GetGroundPoint(const AppData::Combatant& combatant) {
    const Human* const walker = As<Human>(combatant);
    return OnGround(walker ? walker->Position : PointF(library::Deref(As<Building>(combatant)).GetCenter()));
}

// A target so near that it lies beside or behind the bow is shot at from the shooter's own place.
PointF GetStart(const PointF& shooter, const PointF& muzzle, const PointF& target) {
    constexpr float COS_45 = 0.70710678f;
    // The dot product of two unit vectors is the cosine of the angle between them. With the
    // shooter at 0 and the muzzle at 20, a target at 10 lies in opposite directions, −1, and the
    // shot starts from the shooter; one at 100 gives 1 and keeps the muzzle.
    return (target - muzzle).Normalize().Dot((target - shooter).Normalize()) > COS_45 ? muzzle : shooter;
}

// The corners of a building's cells are open, and so are charms and ruins.
bool IsBuildingInTheWay(const GameMap& map, const PointF& from, const PointF& to, float first_look) {
    constexpr float STEP = 10;
    const PointF direction = (to - from).Normalize();
    // The first samples are skipped so that a tower does not find itself in the way. A goal nearer
    // than `first_look` counts as clear.
    for (float along = first_look; along < (to - from).Length(); along += STEP) {
        const Place place = Place::At(map, from + direction * along);
        const Building* const b = map.GetBuildingFromLocation(place.Cell().Xi, place.Cell().Yi);
        const bool is_solid = b && !b->IsBroken() && !b->Check(ChipModel::FLAG_AMULET);
        if (is_solid && (place.Slot().Xi == 1 || place.Slot().Yi == 1)) return true;
    }
    return false;
}

// Where a moving walker will be after so many ticks, if he keeps his direction.
PointF Lead(const Human& target, int32_t ticks) {
    constexpr int32_t HOPPING = 50;  // as a monster's speed: it rests half of the time
    const bool hops = target.type_ == Human::TYPE_MONSTER && target.GetMonster()->moveSpeed_ == HOPPING;
    const float way = target.GetMoveSpeed() / (hops ? 2.0f : 1.0f) * static_cast<float>(ticks);
    // The first task must be a move, since its goal gives the direction; ShotBullet asks for that
    // before it calls.
    return OnGround(target.Position) +
           OnGround(GetMoveTarget(*target.task_->First()) - target.Position).Normalize() * way;
}

// The greatest upward speed, in halves, with which it is not above `end` when the time is up.
float GetLoft(float speed, float start, float end, float gravity, int32_t ticks) {
    // Because a tick moves first and then applies gravity, the fall after n ticks is gravity × n(n
    // − 1) / 2. With 10 ticks, gravity 1 and equal heights that is 45, so a start at 0 climbs to
    // 4.5. `ticks` must be at least 1, or the speed would no longer matter and the loop could run
    // on without end.
    const auto time = static_cast<float>(ticks);
    while (start + (speed + 0.5f) * time - gravity * time * (time - 1) / 2 <= end) speed += 0.5f;
    return speed;
}

void NoteShooter(Bullet& bullet, const AppData::Combatant& shooter) {
    if (Human* const walker = As<Human>(shooter)) {
        bullet.shooterObject_ = walker;
        bullet.shooterPosition_ = walker->Position;
        bullet.isFriendShot_ = walker->type_ == Human::TYPE_SHIKIGAMI;
        bullet.offense_ = walker->GetMonster()->GetStatus(MonsterData::Status::Offense);
        return;
    }
    // A building leaves shooterPosition_ null and isFriendShot_ at its default of true, so its
    // shots have no range limit and hit raiders.
    bullet.shooterBuild_ = As<Building>(shooter);
    bullet.offense_ = TOWER_OFFENCE;
    if (const Archer* const archer = bullet.shooterBuild_->FindExtension<Archer>()) {
        const Archer::Shot& bow = library::At(Archer::SHOT_OFFSET, archer->rot_);
        // This gives the arrow the direction of the bow at first, from which DrawArrow turns an
        // arc step by step. Without it the first drawing takes the heading of the flight.
        if (bow.dx != 0)
            bullet.angle_ = library::VelmoMath::VecToAngle(static_cast<float>(bow.dx), static_cast<float>(-bow.dy));
    }
}

}  // namespace

Bullet& AppData::ShotBullet(Combatant shooter, Combatant target, const PointF& shotPosition, const BulletData& bullet) {
    const bool is_bomb = bullet.id_ == BulletData::ID_DORAVURE;
    PointF goal = GetGroundPoint(target);
    const PointF start = GetStart(GetGroundPoint(shooter), OnGround(shotPosition), goal);
    // A shot with both flags flies straight while the way is clear and goes over a building
    // otherwise. A building looks from 40 pixels on, a walker from 10.
    const bool is_arc = bullet.Check(BulletData::FLAG_CURVE) &&
                        (!bullet.Check(BulletData::FLAG_STRAIGHT) ||
                         IsBuildingInTheWay(Map(), start, goal, As<Building>(shooter) ? 40 : 10));

    const float distance = (goal - start).Length();
    // An arc's pace grows with the distance, so from 10 to 160 pixels it takes about 20 ticks; 100
    // pixels give a pace of 5. A straight shot flies at least 1 pixel a tick, which keeps the
    // division below from zero.
    const float pace = !is_arc   ? static_cast<float>(std::max(bullet.speed_, 1))
                       : is_bomb ? std::clamp(distance / 35, 0.1f, 6.0f)
                                 : std::clamp(distance / 20, 0.5f, 8.0f);
    const int32_t ticks = std::max(library::ToInt(distance / pace), 1);
    PointF velocity = (goal - start).Normalize() * pace;
    if (const Human* const walker = As<Human>(target); walker && walker->task_->FirstId() == HumanTask::ID_MOVE) {
        goal = Lead(*walker, ticks);
        // The time stays as it was and only the speed changes, so the shot arrives when Lead
        // expects the walker there.
        velocity = (goal - start) / static_cast<float>(ticks);
    }

    Bullet& shot = *World().Add(std::make_shared<Bullet>(Map(), bullet));
    NoteShooter(shot, shooter);
    // This must follow NoteShooter, which has just put in the offence of an ordinary shot.
    if (is_bomb) shot.offense_ = BOMB_OFFENCE;
    shot.target_ = As<Human>(target);
    shot.hitPredictionTime_ = ticks;
    shot.gravity_ = is_bomb ? BOMB_GRAVITY : is_arc ? Bullet::GRAVITY : 0;

    // A straight shot from a height of 30 sinks to 12, while one from 8 stays at 8, as it never
    // climbs.
    const float end_height = is_bomb ? 0 : is_arc ? CHEST_HEIGHT : std::min(CHEST_HEIGHT, shotPosition.H);
    velocity.H = (end_height - shotPosition.H) / static_cast<float>(ticks);
    if (is_arc) velocity.H = GetLoft(velocity.H, shotPosition.H, end_height, shot.gravity_, ticks);
    if (distance == 0 && !is_arc) shot.gravity_ = Bullet::GRAVITY;  // it would hang in the air for ever

    shot.Position = {start.X, start.Y, shotPosition.H};
    shot.speed_ = velocity;
    if (bullet.offset_ != 0) {
        shot.Position = shot.Position + OnGround(velocity).Normalize() * static_cast<float>(bullet.offset_);
    } else {
        // With no offset the first tick is flown right here, move and then gravity as in OnUpdate,
        // so that the count of ticks still fits GetLoft.
        shot.Position = shot.Position + velocity;
        shot.speed_.H -= shot.gravity_;
    }
    PlaySe(bullet.id_ == BulletData::ID_SUPER_BEEM ? R::Sound::DAMAGE2 : is_bomb ? R::Sound::KEMARI1 : R::Sound::ARROW);
    return shot;
}

}  // namespace game
