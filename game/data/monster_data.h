// A creature that fights: a raider, or a shikigami that the player summons and trains.
#pragma once

#include <array>
#include <string_view>

#include "game/data/row.h"
#include "library/types/geometry/point.h"

namespace game {

class MonsterData : public FindableRow<MonsterData> {
public:
    enum class Types : int32_t { Animal, Ghost, Yokai, Bandit, Shikigami };
    enum class Roles : int32_t { Fighter, Guard, Archer, Magic, Healer };
    enum class Status : int32_t { Life, Offense, Defense };
    static constexpr std::size_t TYPES = 5, ROLES = 5, STATUSES = 3;

    static constexpr int32_t ID_FIGHTER = 0, ID_ARCHER = 1, ID_ENBAN = 77;

    static constexpr int64_t FLAG_INIT_FIND = 1;  // open from the start
    static constexpr int64_t FLAG_BIG = 2;
    static constexpr int64_t FLAG_WALK = 4;
    static constexpr int64_t FLAG_BOSS = 8;
    static constexpr int64_t FLAG_DETOUR = 16;
    static constexpr int64_t FLAG_MOVE = 32;
    static constexpr int64_t FLAG_FRONT_BACK = 64;
    static constexpr int64_t FLAG_RABBIT = 128;
    static constexpr int64_t FLAG_RAIN = 256;

    static constexpr int32_t STATE_OPEN = 2;  // a shikigami that may be summoned

    static constexpr int32_t ATKFLAG_RANGE = 1, ATKFLAG_BLOW = 2, ATKFLAG_CRITICAL = 4;
    enum : int32_t { CMDID_EFFECT, CMDID_SHOT, CMDID_SHOCK, CMDID_ATKEFFECT };  // entry 2 of a step of an attack

    static constexpr std::array<std::string_view, STATUSES> STATUSNAMES = {"体力", "攻撃力", "防御力"};
    static constexpr std::array<std::string_view, STATUSES> STATUSNAMES2 = {"体力", "攻撃", "防御"};
    static constexpr std::array<std::string_view, STATUSES> STATUSNAMES3 = {"体", "攻", "防"};

    // The weights of the roles in a raid: by land, and last for QuestData::FLAG_VELMO.
    static constexpr std::array<std::array<int32_t, ROLES>, 4> ROLE_RATIOS = {{
        {100, 20, 30, 20, 20},
        {100, 33, 30, 20, 20},
        {100, 20, 50, 20, 20},
        {100, 100, 0, 0, 0},
    }};

    // --- Columns ------------------------------------------------------------------------------------------------

    Types type_ = Types::Animal;
    Roles role_ = Roles::Fighter;
    int32_t rank_ = 0;
    IntList areas_;  // the lands that it raids; empty: all
    std::string feature_;
    int32_t image_ = 0;           // of R::Monster
    int32_t imageOffset_ = 0;     // pixels down, in lists
    int32_t positionOffset_ = 0;  // and everywhere
    int32_t height_ = 0;
    int32_t brightness_ = 0;
    int32_t getRatio_ = 0;  // percent that it drops its points
    int32_t getPoints_ = 0;
    int32_t levelInit_ = 0;
    int32_t levelMax_ = 0;  // −1: it has no levels
    int32_t lvupCost_ = 0;
    IntList lvupTownHall_;   // the hall's level that it takes to leave each level
    IntTable status_;        // by Status: at the first level, at the last
    int32_t moveSpeed_ = 0;  // percent
    int32_t guardRatio_ = 0;
    int32_t subAttackRatio_ = 0;  // percent that it uses its second attack

    // By attack.
    IntList attackSpeed_;  // the second is −1 where there is only one
    IntList attackRange_;
    IntList attackBullet_;
    std::vector<IntTable> attackMotion_;  // ticks, frame
    std::vector<IntTable> attackScript_;  // steps
    IntList attackFlag_;

    std::vector<IntTable> transforms_;  // groups of kind, x, y, h: how an offset looks from other sides
    int32_t space_ = 0;
    int32_t summonCost_ = 0;  // mana
    int32_t openLevel_ = 0, openPoints_ = 0;
    std::string explain_;

    // --- In a play ----------------------------------------------------------------------------------------------

    int32_t level_ = 1;
    int32_t shikigamiNo_ = 0;
    bool update_ = false;     // it is in training
    int32_t updateTime_ = 0;  // ticks of it so far

    static const std::vector<MonsterData*>& GetList(Types type);  // by their sort value
    static std::vector<MonsterData*> SelectCallable();            // the shikigami that a charm card can still win

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnNewGame() override;

    int32_t GetStatus(Status statusId) const;
    int32_t GetMoveSpeed() const { return moveSpeed_; }
    bool CheckAutoAppearance() const;                  // it raids this land
    int32_t GetCost() const { return rank_ * 8 + 2; }  // out of a raid's budget
    int32_t GetPickPoints() const;

    // --- Training; −1: there is no further level ----------------------------------------------------------------

    int32_t GetLevelupCost() const;
    int32_t GetLevelupTownHall() const;
    void StartUpdate();
    int32_t GetUpdateTime() const { return 1200; }

    // --- Attacks ------------------------------------------------------------------------------------------------

    bool HasSubAttack() const;
    int32_t GetAttackSpeed() const { return 100; }
    int32_t GetAttackRange(int32_t attackIndex) const;
    int32_t GetAttackMotionLength(int32_t attackIndex) const;  // −1: it has no motion
    int32_t GetAttackMotion(int32_t attackIndex, int32_t frame) const;
    library::Point GetAttackOffset(const IntList& script, int32_t dir, int32_t rotate) const;
    static const IntList* SearchTransform(const IntTable* transform, int32_t kind);  // null: there is none

private:
    bool CanLevelUp() const { return levelMax_ != -1 && level_ < levelMax_; }
    const IntTable* FindAttackMotion(int32_t attackIndex) const;

    static inline std::array<std::vector<MonsterData*>, TYPES> list_;
};

}  // namespace game
