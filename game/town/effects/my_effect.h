// What appears on the map for a moment: money over a head, dust, sparks, the numbers of a fight, fireworks. Each kind
// has its builder here and its row in the table of effect_kinds.cpp. Effects end by themselves and are never saved.
//
// Places are pixels of the world, and h is the height above them.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>

#include "framework/world/effect.h"

namespace game {

class Building;
class GameMap;
class Human;

class MyEffect : public framework::Effect {
public:
    // clang-format off
    enum class Types : int32_t {
        Default,      Money,     Levelup,   CheckIn,     Human,      Kirakira,   Destruct,   Smoke,
        Point,        Debuff,    Build,     Heal,        Heal2,      Medal,      Finish,     Casket,
        LandingFee,   Cost,      Fireworks, Spark,       Smoke2,     Specailty,  HitNormal,  Damage,
        BlackSmoke,   Explosion, Wage,      ThrowWorker, Barrier,    Explosion2, Seb,        HealPoint,
        Curse,        Attack,    StrGuard,  AmuletHeal,  HouseSmoke, Makeup,     MonsterPoint, Rain,
    };
    // clang-format on
    using Options = std::initializer_list<int64_t>;

    MyEffect(framework::VfMap& map, Types type) : Effect(&map), Type(type) {}

    // `track` is a walker to whom it belongs. Make leaves it out of the world; Add without a map takes the town's.
    static std::shared_ptr<MyEffect> Make(GameMap& map, Types type, const library::PointF& position,
                                          Human* track = nullptr, Options option = {});
    static MyEffect& Add(GameMap& map, Types type, const library::PointF& position, Human* track = nullptr,
                         Options option = {});
    static MyEffect& Add(Types type, const library::PointF& position, Human* track = nullptr, Options option = {});

    // No rule raises AddLandingFee, AddMedal, AddLevelUp, AddSpark, AddFinish, AddFireworks, AddAmuletHeal or AddDebuff:
    // balloons, other numbers and the sets of a fighter's own attacks say the same.

    // ---- Gains and costs. A `best` one is a record, and shines ----

    static void AddSurplus(int32_t x, int32_t y, int32_t h, int64_t value, bool best);
    static void AddWage(int32_t x, int32_t y, int32_t h, int64_t value, Human* chara);  // it follows him
    static void AddCost(int32_t x, int32_t y, int32_t h, int64_t value);
    static void AddLandingFee(int32_t x, int32_t y, int32_t h, int64_t value, bool best);  // for a harvest
    static void AddPoint(int32_t x, int32_t y, int32_t h, int64_t value, bool best);
    static void AddMedal(int32_t x, int32_t y, int32_t h, int64_t value);
    static void AddCasket(int32_t x, int32_t y, int32_t h, int32_t itemId);  // a tip that is picked up

    // ---- The town ----

    static void AddLevelUp(Human& chara);
    static void AddLevelUp(int32_t x, int32_t y);
    static void AddCheckIn(int32_t x, int32_t y, int32_t h);
    static void AddKirakira(int32_t x, int32_t y, int32_t h);  // a sparkle
    static void AddDestruct(int32_t x, int32_t y, int32_t h);  // dust over the cell whose picture begins there
    static void AddSmoke(int32_t x, int32_t y, int32_t h);
    static void AddSmoke2(int32_t x, int32_t y, int32_t h);
    static void AddHouseSmoke(int32_t x, int32_t y, int32_t h);
    static void AddSpark(int32_t x, int32_t y, int32_t h);
    static void AddFinish(int32_t x, int32_t y, int32_t h);
    static void AddMakeup(int32_t x, int32_t y, int32_t h);
    static void AddSpecialty(const Building& b);  // along its two front edges
    static void AddHuman(const Human& h);         // his picture swells and fades, to point him out
    static void AddBuild(const Building& b);      // the same of a building
    static void AddFireworks(int32_t x);          // a column of the screen
    static void AddThrowWorker(int32_t x, int32_t y, int32_t h, float vx, float vy, float vh);  // the woodcutter

    // ---- Raids ----

    static void AddHitNormal(int32_t x, int32_t y, int32_t h, bool critical);
    static MyEffect& AddDamage(int32_t x, int32_t y, int32_t h, int32_t damage, const Human* target, bool critical);
    static MyEffect& AddHealPoint(int32_t x, int32_t y, int32_t h, int32_t points, int32_t seb);  // digits of R::Com
    static void AddStrGuard(int32_t x, int32_t y, int32_t h);
    static void AddHeal(Human& h);
    static void AddHeal(int32_t x, int32_t y, int32_t h);
    static void AddHeal2(Human& h);
    static void AddAmuletHeal(Human& h);
    static void AddCurse(Human& h);
    static void AddDebuff(int32_t x, int32_t y, int32_t h);
    static void AddBarrier(int32_t x, int32_t y, int32_t h);
    static void AddRain(int32_t x, int32_t y, int32_t h);
    static void AddBlackSmoke(int32_t x, int32_t y, int32_t h, int32_t depth);  // depth 0: that of its place
    static void AddExplosion(int32_t x, int32_t y, int32_t h);
    static void AddExplosion2(int32_t x, int32_t y, int32_t h);
    static void AddMonsterPoint(int32_t x, int32_t y, int32_t h, float vx, float vy, float vh, int32_t value);
    // Any set of R::Effect, `speed` ticks to a frame.
    static void AddSeb(int32_t sebId, int32_t x, int32_t y, int32_t h, int32_t speed, int32_t depthOffset);
    // `length` of its frames from `start` on, `wait` ticks each, on a fighter.
    static MyEffect& AddAttack(Human& h, int32_t sebId, int32_t start, int32_t length, int32_t wait);

    int32_t GetOption(int32_t index) const;
    int32_t Age() const { return Frame + CountMissedTurns(); }
    float ScreenY() const { return Position.Y - Position.H; }  // the row in which it is drawn

    const Types Type;

protected:
    void OnUpdate() override;
    void OnWake(int32_t turns) override { Frame += turns; }
    void OnDynamicRender(library::Graphics& g) override;
    void OnDraw(library::Graphics& g) override;
    void OnDraw2D(library::Graphics& g) override;
};

}  // namespace game
