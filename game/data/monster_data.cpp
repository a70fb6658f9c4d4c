/*
 * Holds the fighting creatures: their lists by type, their values by level, and the timing and
 * placing of their attacks. Loading fills the lists; a new game sets the level, on which statuses
 * and training costs then depend. For drawing an attack, a step of its script gives an offset, and
 * the transforms of the row tell how that offset looks from other sides.
 */
#include "game/data/monster_data.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/row_rules.h"
#include "game/save/save_data.h"
#include "library/io/log.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"

namespace game {

using library::At;
using library::Dir;
using library::Point;

DATA_ENUM(MonsterData::Types, Animal, Ghost, Yokai, Bandit, Shikigami);
DATA_ENUM(MonsterData::Roles, Fighter, Guard, Archer, Magic, Healer);

namespace {

enum TransformKind : int32_t { TRANSFORM_SOURCE, TRANSFORM_BACK, TRANSFORM_ROTATE7, TRANSFORM_ROTATE3 };

// Three entries from there on; those beyond the end are 0.
Point GetPointAt(const IntList& list, std::size_t first) {
    // Short rows are allowed here: the list 0, 3, −4 read from 1 gives the point 3, −4, 0.
    const auto entry = [&](std::size_t i) { return first + i < list.size() ? list[first + i] : 0; };
    return {entry(0), entry(1), entry(2)};
}

Point GetStepOffset(const IntList& step) {
    // Entry 2 is the command, and it decides where the offset begins: at entry 4 for the effects,
    // at entry 3 for a shot. Other commands have none.
    switch (At(step, 2)) {
    case MonsterData::CMDID_EFFECT:
    case MonsterData::CMDID_ATKEFFECT: return GetPointAt(step, 4);
    case MonsterData::CMDID_SHOT: return GetPointAt(step, 3);
    default: return {};
    }
}

const IntTable* FindTransformsOf(const Point& source, const std::vector<IntTable>& groups) {
    const IntTable* last = nullptr;
    for (const IntTable& group : groups) {
        for (const IntList& entry : group) {
            // A group belongs to an offset if its source entry has exactly the same three numbers.
            // The last such group wins, so the search goes on after a match.
            if (At(entry, 0) == TRANSFORM_SOURCE && GetPointAt(entry, 1) == source) last = &group;
        }
    }
    return last;
}

}  // namespace

const framework::DataFormat& MonsterData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(MonsterData, type_, role_, rank_, areas_, feature_, image_, imageOffset_, positionOffset_, height_,
                    brightness_, getRatio_, getPoints_, levelInit_, levelMax_, lvupCost_, lvupTownHall_, status_,
                    moveSpeed_, guardRatio_, subAttackRatio_, attackSpeed_, attackRange_, attackBullet_, attackMotion_,
                    attackScript_, attackFlag_, transforms_, space_, summonCost_, openLevel_, openPoints_, explain_,
                    state_, level_, shikigamiNo_, update_, updateTime_),
        "monsters.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_MONSTERS,
        SAVED_FIELDS(MonsterData, state_, level_, shikigamiNo_, update_, updateTime_)};
    return format;
}

const std::vector<MonsterData*>& MonsterData::GetList(Types type) { return At(list_, static_cast<int32_t>(type)); }

std::vector<MonsterData*> MonsterData::SelectCallable() {
    return Select([](const MonsterData& monster) {
        // The shikigami with ids 0 and 1 are left out by the comparison with ID_ARCHER.
        return monster.type_ == Types::Shikigami && monster.id_ > ID_ARCHER && monster.state_ != STATE_OPEN;
    });
}

void MonsterData::OnLoadAll() {
    // Emptied first, so that loading again does not list a monster twice.
    list_ = {};
    for (MonsterData* monster : data()) At(list_, static_cast<int32_t>(monster->type_)).push_back(monster);
    // Rows with equal sort values keep the order in which they were loaded.
    for (auto& of_type : list_) std::ranges::stable_sort(of_type, {}, &MonsterData::sort_);
}

void MonsterData::OnNewGame() {
    level_ = levelInit_;
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_OPEN);
}

int32_t MonsterData::GetStatus(Status statusId) const {
    try {
        const IntList& range = At(status_, static_cast<int32_t>(statusId));
        // Without levels only the first value of the pair is used, so the row needs no second one.
        if (levelMax_ == -1) return At(range, 0);
        // Levels count from 1 and the curve from 0: with a maximum of 11, level 6 is step 5 of 10.
        return library::Graph::Easing(At(range, 0), At(range, 1), levelMax_ - 1, level_ - 1, 0);
    } catch (const library::RangeError& error) {
        // Logged with id, name and column, so that the faulty row can be found, and then passed on
        // to the caller.
        library::Log::Info(std::to_string(id_) + ":" + name_ + ",status_", error);
        throw;
    }
}

bool MonsterData::CheckAutoAppearance() const { return IsInThisLand(areas_); }
int32_t MonsterData::GetPickPoints() const { return summonCost_ * 3000; }

// --- Training ---------------------------------------------------------------------------------------------------

int32_t MonsterData::GetLevelupCost() const {
    if (!CanLevelUp()) return -1;
    // Integer division and multiplication round down to a multiple of 5: 128 becomes 125. With
    // lvupCost_ 100 the second parameter of the curve is 70.
    return framework::VfUtil::GetLevelValue(lvupCost_, lvupCost_ / 2 + 20, 7, level_) / 5 * 5;
}

// Entry 0 belongs to leaving level 1, so the list needs one entry less than there are levels.
int32_t MonsterData::GetLevelupTownHall() const { return CanLevelUp() ? At(lvupTownHall_, level_ - 1) : -1; }

void MonsterData::StartUpdate() {
    update_ = true;
    updateTime_ = 0;
    AnnounceRow("<co=60,100,200><0></co>の育成を開始!!", name_, Character::ID_ZUMBEL);
}

// --- Attacks ----------------------------------------------------------------------------------------------------

bool MonsterData::HasSubAttack() const { return At(attackSpeed_, 1) != -1; }
int32_t MonsterData::GetAttackRange(int32_t attackIndex) const { return At(attackRange_, attackIndex); }

// An empty cell is a list without entries, not one of empty motions.
const IntTable* MonsterData::FindAttackMotion(int32_t attackIndex) const {
    const bool has = attackIndex < std::ssize(attackMotion_) && !At(attackMotion_, attackIndex).empty();
    return has ? &attackMotion_[attackIndex] : nullptr;
}

int32_t MonsterData::GetAttackMotionLength(int32_t attackIndex) const {
    const IntTable* const motion = FindAttackMotion(attackIndex);
    if (!motion) return -1;
    int32_t ticks = 0;
    // Each pose begins with its ticks, so their sum is the length of the whole motion.
    for (const IntList& pose : *motion) ticks += At(pose, 0);
    return ticks;
}

int32_t MonsterData::GetAttackMotion(int32_t attackIndex, int32_t frame) const {
    const IntTable* const motion = FindAttackMotion(attackIndex);
    if (!motion) return -1;
    for (const IntList& pose : *motion) {
        // Takes off the ticks of one pose after another until the frame falls inside one. With
        // poses of 5 and 3 ticks, frame 6 leaves 1 after the first and −2 after the second, so the
        // second is shown.
        frame -= At(pose, 0);
        if (frame < 0) return At(pose, 1);
    }
    // Once the motion is over its last pose stays. back() is allowed, because FindAttackMotion
    // returns no empty motion.
    return At(motion->back(), 1);
}

// Offsets are given for a figure that faces down. Facing right it is mirrored, and so is its back when it faces left.
Point MonsterData::GetAttackOffset(const IntList& script, int32_t dir, int32_t rotate) const {
    const Point source = GetStepOffset(script);
    const IntTable* const group = FindTransformsOf(source, transforms_);
    // The two rotations with entries of their own come first and are used as given, without
    // mirroring. If the group has no such entry, the direction decides as usual.
    if (rotate == 3 || rotate == 7) {
        const IntList* const turned = SearchTransform(group, rotate == 3 ? TRANSFORM_ROTATE3 : TRANSFORM_ROTATE7);
        if (turned) return GetPointAt(*turned, 1);
    }
    const IntList* const back = dir == Dir::UP || dir == Dir::LEFT ? SearchTransform(group, TRANSFORM_BACK) : nullptr;
    Point offset = back ? GetPointAt(*back, 1) : source;
    // With a back entry only LEFT is mirrored, as UP is what the entry describes. Without one the
    // source stands in for the back, and UP is mirrored like RIGHT: x 6 becomes −6. DOWN and LEFT
    // then keep the source.
    if (back ? dir == Dir::LEFT : dir == Dir::RIGHT || dir == Dir::UP) offset.X = -offset.X;
    return offset;
}

const IntList* MonsterData::SearchTransform(const IntTable* transform, int32_t kind) {
    if (!transform) return nullptr;
    const auto entry = std::ranges::find(*transform, kind, [](const IntList& e) { return At(e, 0); });
    return entry == transform->end() ? nullptr : &*entry;
}

}  // namespace game
