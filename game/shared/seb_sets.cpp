/*
 * The constructors list which sprite sets belong together as one motion seen from several sides,
 * and how slowly each plays; GetResource tells which store the ids refer to. The two helpers wrap
 * each motion in BeginGroup and EndGroup, so that a set is tied only to its own other directions.
 */
#include "game/shared/seb_sets.h"

#include "game/resources/r.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

// A larger number plays slower: at 4, three pictures last 12 frames of the game.
constexpr int32_t STANDING = 12, WALKING = 4, HANDS = 10, UNSLOWED = 1;  // frames of the game for one of a set

}  // namespace

// Relies on the ids of one motion following each other in the order of library::Dir: from 20 it
// adds 20 for direction 0, 21 for direction 1 and so on. Each id in the list opens a group of its
// own.
template <class T>
void FacingSets<T>::AddFourWays(int32_t speed, std::initializer_list<int32_t> ups) {
    for (const int32_t up : ups) {
        this->BeginGroup();
        for (int32_t dir = 0; dir < library::Dir::END; ++dir) this->Add(up + dir, speed, dir);
        this->EndGroup();
    }
}

// For motions with just two pictures, whose ids needn't be neighbours, so both are passed.
template <class T>
void FacingSets<T>::AddWork(int32_t right, int32_t down) {
    this->BeginGroup();
    this->Add(right, UNSLOWED, library::Dir::RIGHT);
    this->Add(down, UNSLOWED, library::Dir::DOWN);
    this->EndGroup();
}

BodySet::BodySet() {
    using Body = R::Body;
    AddFourWays(STANDING,
                {Body::STAND_U, Body::CARRY_STAND_U, Body::HORSE_STAND_U, Body::COW_STAND_U, Body::CAMEL_STAND_U,
                 Body::OOWASI_STAND_U, Body::TURTLE_STAND_U, Body::CLOUD_STAND_U, Body::CAR_STAND_U});
    AddFourWays(WALKING, {Body::WALK_U, Body::CARRY_WALK_U, Body::HORSE_WALK_U, Body::COW_WALK_U, Body::CAMEL_WALK_U,
                          Body::OOWASI_WALK_U, Body::TURTLE_WALK_U, Body::CLOUD_WALK_U, Body::CAR_WALK_U});
    AddFourWays(HANDS, {Body::HAND_U});
    AddFourWays(UNSLOWED, {Body::LOOK_U, Body::LAUGH_U, Body::SIT_U});
    AddWork(Body::FARM, Body::FARM_U);
    AddWork(Body::PLOW, Body::PLOW_U);
    AddWork(Body::POEM, Body::POEM_U);
}

// The pointer is only lent; Resource goes on owning the manager.
library::ResourceManager* BodySet::GetResource() const { return Resource::body.get(); }

MonsterSet::MonsterSet() {
    using Monster = R::Monster;
    AddFourWays(STANDING, {Monster::STAND_U, Monster::CARRY_STAND_U});
    AddFourWays(WALKING, {Monster::WALK_U, Monster::CARRY_WALK_U, Monster::ATTACK_U, Monster::DAMAGE_U, Monster::DEAD_U,
                          Monster::SPECIAL_U});
    AddFourWays(UNSLOWED, {Monster::GUARD_U});
    AddWork(Monster::WORK_RICE, Monster::WORK_RICE_U);
    AddWork(Monster::WORK_PLOW, Monster::WORK_PLOW_U);
}

library::ResourceManager* MonsterSet::GetResource() const { return Resource::monster.get(); }

}  // namespace game
