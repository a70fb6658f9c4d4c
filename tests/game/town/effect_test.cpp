// Every effect is drawn and ends.
#include <functional>

#include "game/people/human.h"
#include "game/resources/r.h"
#include "tests/game/town/town_fixture.h"

namespace game {
namespace {

using Types = MyEffect::Types;

// Effects act on a live world here, so the helpers work on the world's own object list. The walker
// passed to AddAll has to be a person already in the town, because some effects are made for that
// person and not just for a point.
class EffectTest : public TownTest {
protected:
    // One of every kind, spread over the view.
    static void AddAll(Human& walker) {
        using Builder = std::function<void(int32_t x, int32_t y, int32_t h)>;
        const Building& house = *Map().BuildingsOf(ChipModel::ID_HOUSE1)[0];
        // Each entry takes only x, y and h. A lambda with `auto... at` passes these on and binds
        // the remaining arguments; functions that already have this signature stand in the list by
        // name. AddLevelUp takes no height, so its lambda drops it.
        const std::vector<Builder> builders = {
            [](auto... at) { MyEffect::AddSurplus(at..., 120, false); },
            [](auto... at) { MyEffect::AddSurplus(at..., 1200, true); },
            [&](auto... at) { MyEffect::AddWage(at..., 45, &walker); },
            [](auto... at) { MyEffect::AddCost(at..., 300); },
            [](auto... at) { MyEffect::AddLandingFee(at..., 80, false); },
            [](auto... at) { MyEffect::AddLandingFee(at..., 800, true); },
            [](auto... at) { MyEffect::AddPoint(at..., 3, false); },
            [](auto... at) { MyEffect::AddCasket(at..., 17); },
            [](auto... at) { MyEffect::AddDamage(at..., 12, nullptr, true); },
            [&](auto... at) { MyEffect::AddDamage(at..., 7, &walker, false); },
            [](auto... at) { MyEffect::AddHealPoint(at..., 15, R::Com::NUM_DAMAGE_B); },
            [](auto... at) { MyEffect::AddHitNormal(at..., true); },
            [](auto... at) { MyEffect::AddBlackSmoke(at..., 0); },
            [](auto... at) { MyEffect::AddThrowWorker(at..., -4, 0, 6); },
            [](auto... at) { MyEffect::AddMonsterPoint(at..., 1, 0, 8, 2); },
            [](auto... at) { MyEffect::AddSeb(R::Effect::GROUND_FIRE_S, at..., 2, 0); },
            [](auto... at) { MyEffect::AddHeal(at...); },
            [](auto... at) { MyEffect::AddMedal(at..., 1); },
            [](int32_t x, int32_t y, int32_t) { MyEffect::AddLevelUp(x, y); },
            MyEffect::AddStrGuard,
            MyEffect::AddCheckIn,
            MyEffect::AddKirakira,
            MyEffect::AddDestruct,
            MyEffect::AddSmoke,
            MyEffect::AddSmoke2,
            MyEffect::AddHouseSmoke,
            MyEffect::AddSpark,
            MyEffect::AddFinish,
            MyEffect::AddMakeup,
            MyEffect::AddDebuff,
            MyEffect::AddBarrier,
            MyEffect::AddRain,
            MyEffect::AddExplosion,
            MyEffect::AddExplosion2,
        };
        // Offset from the camera's position, so the grid moves with the view.
        const library::Point corner = library::Point(App().World().Camera.Position()) + library::Point(30, 70);
        for (int32_t i = 0; const Builder& add : builders) {
            // Nine to a row, 42 apart both ways: entry 20 has i % 9 = 2 and i / 9 = 2, so it lies
            // 84 to the right and 84 down.
            add(corner.X + i % 9 * 42, corner.Y + i / 9 * 42, 0);
            ++i;
        }
        // These take a person, a building or a single number where the others take a point, so
        // they can't go into the list above.
        MyEffect::AddHeal2(walker);
        MyEffect::AddAmuletHeal(walker);
        MyEffect::AddCurse(walker);
        MyEffect::AddAttack(walker, R::Effect::ATTACK00, 10, 4, 2);
        MyEffect::AddHuman(walker);
        MyEffect::AddBuild(house);
        MyEffect::AddSpecialty(house);
        MyEffect::AddFireworks(100);
    }

    // The world hands out raw pointers. Holding shared ownership keeps each effect readable after
    // the world has let go of it, which the checks of IsDisposed need.
    static std::vector<std::shared_ptr<framework::WorldObject>> Effects() {
        std::vector<std::shared_ptr<framework::WorldObject>> all;
        for (MyEffect* const e : App().World().GetObjects<MyEffect>()) all.push_back(e->shared_from_this());
        return all;
    }
};

TEST_F(EffectTest, EveryKindEndsEvenIfItsWalkerGoesFirst) {
    Frames(40);
    CloseScreens();
    Human& walker = *App().World().GetObjects<Human>()[0];
    AddAll(walker);
    // Walks the numeric values of the enum, so it relies on their running from 1 to Rain without a
    // gap. A new type numbered above Rain needs a new upper bound, and every type needs a call in
    // AddAll.
    for (int32_t type = 1; type <= static_cast<int32_t>(Types::Rain); ++type) {
        EXPECT_GT(CountEffects(static_cast<Types>(type)), 0) << type;
    }
    // Taken before any frame runs, so that even the shortest effects are in the list.
    const auto effects = Effects();
    Frames(6);
    Shot("effects");
    // Six frames in, effects made with this walker have to go on and end without it.
    walker.Dispose();
    for (int32_t frame = 0; frame < 55; ++frame) {
        CloseScreens();
        Frames();
    }
    // The number printed on failure is the type of the effect that is still alive.
    for (const auto& e : effects) EXPECT_TRUE(e->IsDisposed) << static_cast<int32_t>(static_cast<MyEffect&>(*e).Type);
}

TEST_F(EffectTest, ARecordStaysLongerAndLootComesToRest) {
    // Counts the Update calls until the effect is disposed, at most 100. It steps that effect by
    // hand and runs no world frame in between. Taking back() as the effect just added relies on
    // the world listing its newest object last.
    const auto life_of = [](const std::function<void()>& add) {
        add();
        const auto effect = Effects().back();
        int32_t ticks = 0;
        for (; !effect->IsDisposed && ticks < 100; ++ticks) effect->Update();
        return std::pair(ticks, effect);
    };
    // The final argument marks a record and doubles the stay from 30 updates to 60.
    EXPECT_EQ(life_of([] { MyEffect::AddSurplus(0, 400, 0, 5, false); }).first, 30);
    EXPECT_EQ(life_of([] { MyEffect::AddSurplus(0, 400, 0, 5, true); }).first, 60);
    EXPECT_EQ(life_of([] { MyEffect::AddLandingFee(0, 400, 0, 5, false); }).first, 20);

    const auto [ticks, loot] = life_of([] { MyEffect::AddMonsterPoint(0, 400, 5, 1, 0, 8, 2); });
    EXPECT_EQ(ticks, 60);
    // It started at x 0 and height 5, so it has flown sideways, landed and stopped by the time it
    // ends.
    EXPECT_EQ(loot->Speed, library::PointF());
    EXPECT_EQ(loot->Position.H, 0);
    EXPECT_GT(loot->Position.X, 20);

    life_of([] { MyEffect::AddThrowWorker(0, 400, 5, -4, 0, 6); });
    // Only the worker was stepped, so the single Smoke comes from it and not from the town.
    EXPECT_EQ(CountEffects(Types::Smoke), 1);
}

}  // namespace
}  // namespace game
