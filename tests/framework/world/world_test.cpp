// The world and what lives in it.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "framework/core/class_table.h"
#include "framework/ui/vf_fukidashi.h"
#include "framework/world/bounding.h"
#include "framework/world/effect.h"
#include "framework/world/world_task_controller.h"
#include "framework/world/z_render.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/streams/stream_util.h"
#include "library/media/resource_manager.h"
#include "library/types/scope_exit.h"
#include "tests/fixtures/village.h"
#include "tests/fixtures/world_stage.h"

namespace framework {
namespace {

using library::Balloon;
using library::Graphics;
using library::PointF;
using library::StreamUtil;
using testing::ElementsAre;
using testing::IsEmpty;
using Flags = WorldObject::Flags;
using Calls = std::vector<std::string>;

// Records each turn, drawing and removal of the test objects in one shared log, from which the
// order of a tick or a frame is read. Tick() and Frame() empty the log, run the stage once and
// return a copy, so what was logged earlier does not mix in. The log is global because the objects
// write to it whoever made them, be it a test or a loaded save. The tests go from the passes of a
// tick over drawing, balloons and collision shapes to saves, whose fixture builds on that of the
// world.
Calls calls;

class Thing : public WorldObject {
public:
    // Both arguments need their defaults: Stone has no constructor of its own and relies on them,
    // as does whoever makes a Thing without a name.
    explicit Thing(std::string called = "", Flags flags = Flags::All) : WorldObject(flags), name(std::move(called)) {}

    std::string name;
    std::function<void()> update;
    // Bound to this object and advanced from OnUpdate alone, so the tasks stand still in a tick in
    // which the thing has no Update turn.
    WorldTaskController tasks{*this};

protected:
    void OnControl() override { calls.push_back(name + " control"); }
    void OnUpdate() override {
        calls.push_back(name + " update");
        tasks.Update();
        // The function is taken out before it is called, so it runs once, and it may set the next
        // one while it runs. Calling it in place would let such an assignment destroy the function
        // that is still running.
        if (update) std::exchange(update, nullptr)();
    }
    void OnWorldRemoved() override { calls.push_back(name + " removed"); }
    void OnStaticRender(Graphics&) override { calls.push_back(name + " static"); }
    void OnDynamicRender(Graphics& g) override { calls.push_back(name + " at " + std::to_string(int(g.GetDepth()))); }
    void OnDraw(Graphics& g) override {
        // The log holds the place on the screen, not in the world, so that zoom and camera
        // position show in it.
        const auto [x, y] = g.GetTransPointGUI(Position.X, Position.Y);
        calls.push_back(name + " over " + std::to_string(int(x)) + "," + std::to_string(int(y)));
    }
    void OnSerialize(library::OutputStream& stream) const override { StreamUtil::WriteString(stream, name); }
    void OnDeserialize(library::InputStream& stream) override { name = *StreamUtil::ReadString(stream); }
};

// Adds nothing but a class of its own, to tell a search or a save by exact class from one by base
// class.
class Stone : public Thing {};

class World : public testing::Test {
protected:
    std::shared_ptr<Thing> Add(std::string name, Flags flags = Flags::All) {
        return world.Add(std::make_shared<Thing>(std::move(name), flags));
    }
    // Runs the logic alone, while Frame() also has the world drawn; that is why the tests of the
    // passes see no drawing in their lists.
    Calls Tick() {
        calls.clear();
        stage.Ticks();
        return calls;
    }
    Calls Frame() {
        calls.clear();
        stage.Frames();
        return calls;
    }

    fixture::WorldStage stage;
    WorldComponent& world = *stage.world;
};

// --- Passes -------------------------------------------------------------------------------------------------

TEST_F(World, WhoComesDuringATickHasOneTurnInIt) {
    // a adds b during the Update pass, and b adds c. The Control pass is over by then, so b has
    // its Control turn made up just before its Update turn. z has the Control flag alone and is
    // missing from the second half.
    Add("a")->update = [&] { Add("b")->update = [&] { Add("c", Flags::Update); }; };
    Add("z", Flags::Control);
    EXPECT_THAT(Tick(), ElementsAre("a control", "z control", "a update", "b control", "b update", "c update"));
    // Now a, z and b have a Control turn and a, b and c an Update turn, which makes six again.
    EXPECT_EQ(Tick().size(), 6u);  // also within the same frame
    world.IsPlaying = false;
    EXPECT_THAT(Tick(), IsEmpty());
}

TEST_F(World, WhoIsDisposedMissesHisTurnAndIsFreedAfterTheTick) {
    // A plain reference and weak pointers, so that the world is the sole owner and the test can
    // see when it lets go.
    Thing& a = *Add("a", Flags::Update);
    const std::weak_ptr<Thing> b = Add("b", Flags::Update), c = Add("c", Flags::Update);
    a.update = [&] {
        // Destroy reports the removal on the spot, and a second call adds nothing; Dispose leaves
        // the report to the end of the tick. So b comes last in the log, although it was the first
        // to go.
        b.lock()->Dispose();
        c.lock()->Destroy();
        c.lock()->Destroy();
        a.Destroy();
        // Even a destroyed object lives on until the tick is over. a depends on this: it destroys
        // itself while its own function is running.
        EXPECT_FALSE(c.expired());
    };
    EXPECT_THAT(Tick(), ElementsAre("a update", "c removed", "a removed", "b removed"));
    EXPECT_TRUE(b.expired() && c.expired() && world.Objects().empty());
}

// Counts the turns of one pass that it has had or slept through.
class Sleeper : public WorldObject {
public:
    // The object carries the flag of the one pass it sleeps in, so it has at most one turn in a
    // tick.
    explicit Sleeper(Flags pass) : sleepsIn(pass) {}

    const Flags sleepsIn;
    int32_t turns = 0, awake = 0;

protected:
    void OnControl() override { Turn(Flags::Control); }
    void OnUpdate() override { Turn(Flags::Update); }
    // Turns slept through are added to the turns that were had. Once it is awake, turns must
    // therefore equal the ticks it has lived through, while awake counts the real ones.
    void OnWake(int32_t missed) override { turns += missed; }

private:
    void Turn(Flags pass) {
        if (pass != sleepsIn) return;
        ++turns, ++awake;
        Sleep(4);
    }
};

class Waker : public WorldObject {
public:
    Waker(Flags pass, const WorldComponent& world) : WorldObject(pass), world_(world) {}

protected:
    void OnControl() override { Turn(); }
    void OnUpdate() override { Turn(); }

private:
    void Turn() {
        // In 30 ticks this wakes everybody at ticks 7, 14, 21 and 28, in the middle of the pass
        // that the Waker belongs to.
        if (++turn_ % 7 == 0) world_.WakeAll();
    }

    const WorldComponent& world_;
    int32_t turn_ = 0;
};

TEST_F(World, WhoSleepsIsToldHowManyTurnsItHasMissed) {
    for (const Flags waking : {Flags::Control, Flags::Update}) {
        // Whether the Waker stands before or behind the sleepers decides if their turn in this
        // tick is still to come or already gone. The count of missed turns would be off by one if
        // the two cases were treated alike.
        for (const bool is_woken_from_behind : {false, true}) {
            if (!is_woken_from_behind) world.Add(std::make_shared<Waker>(waking, world));
            const auto a = world.Add(std::make_shared<Sleeper>(Flags::Control));
            const auto b = world.Add(std::make_shared<Sleeper>(Flags::Update));
            if (is_woken_from_behind) world.Add(std::make_shared<Waker>(waking, world));
            for (int32_t tick = 1; tick <= 30; ++tick) {
                world.OnUpdate();
                if (tick % 10 != 0) continue;
                // Whoever still sleeps has not yet been told of his missed turns, so the counts
                // can be compared only after a waking.
                world.WakeAll();
                EXPECT_THAT((std::array{a->turns, b->turns}), ElementsAre(tick, tick));
            }
            // Without sleep the two would have 60 real turns between them. The limit shows that
            // they did sleep and that the sums above do not come from turns simply had.
            EXPECT_LT(a->awake + b->awake, 25);
            // The world is emptied for the next case; the tick afterwards frees the disposed
            // objects.
            for (WorldObject* const obj : world.Objects()) obj->Dispose();
            world.OnUpdate();
        }
    }
}

TEST_F(World, WhoComesDuringATickMaySleepInItsFirstTurn) {
    const auto maker = Add("maker", Flags::Update);
    std::shared_ptr<Sleeper> late;
    // The newcomer arrives when the Control pass is over, has its turn made up and falls asleep in
    // it.
    maker->update = [&] { late = world.Add(std::make_shared<Sleeper>(Flags::Control)); };
    world.OnUpdate();
    EXPECT_EQ(late->turns, 1);
    // Woken behind the Control pass of the second tick, it must come to two turns, one for each
    // tick, with none lost or counted twice.
    maker->update = [&] { late->Wake(); };
    world.OnUpdate();
    EXPECT_EQ(late->turns, 2);
}

TEST_F(World, WhoeverIsWokenAndLeavesHasNoTurn) {
    const auto first = Add("first", Flags::Update);
    std::vector<std::shared_ptr<Sleeper>> sleepers;
    for (int32_t i = 0; i < 4; ++i) sleepers.push_back(world.Add(std::make_shared<Sleeper>(Flags::Update)));
    world.OnUpdate();
    first->update = [&] {
        // The sleepers are woken out of order, and one of them leaves before the last is woken.
        // That one, number 1, has to find its place among the waiting although the list has just
        // become shorter.
        for (const int32_t i : {0, 2, 3}) sleepers[i]->Wake();
        sleepers[2]->Destroy();
        sleepers[1]->Wake();
    };
    world.OnUpdate();
    const std::array awake{sleepers[0]->awake, sleepers[1]->awake, sleepers[2]->awake, sleepers[3]->awake};
    // Each had one real turn in the first tick. In the second, number 2 was woken but destroyed
    // before its turn, so it stays at 1.
    EXPECT_THAT(awake, ElementsAre(2, 2, 1, 2));
}

TEST_F(World, WhoLeavesBetweenSleepersChangesNobodysTurn) {
    const auto first = Add("first", Flags::Update);
    std::vector<std::shared_ptr<Thing>> sleepers;
    // The index is captured by value, because the parameter is gone when the function runs; the
    // vector is captured by reference, so it may still grow. As update runs once, this must be
    // called again for each further sleep.
    const auto sleep = [&](int32_t i) { sleepers[i]->update = [&, i] { sleepers[i]->Sleep(9); }; };
    for (const char* const name : {"a", "b", "c", "d"}) {
        sleepers.push_back(Add(name, Flags::Update));
        sleep(static_cast<int32_t>(sleepers.size()) - 1);
    }
    Tick();
    first->update = [&] {
        for (const int32_t i : {0, 1, 2}) sleepers[i]->Wake();
        // b lies between a and c in the order of turns. When it goes, the places behind it move
        // up, and neither c nor d may lose a turn or get a second one.
        sleepers[1]->Destroy();
        sleepers[3]->Wake();
    };
    for (const int32_t i : {0, 2, 3}) sleep(i);
    EXPECT_THAT(Tick(), ElementsAre("first update", "b removed", "a update", "c update", "d update"));
    // Just c is woken. If the tick before had put the wrong ones to sleep, a or d would show up in
    // this list as well.
    sleepers[2]->Wake();
    EXPECT_THAT(Tick(), ElementsAre("first update", "c update"));
}

TEST_F(World, AFailedTickLeavesNobodyWaitingForHisTurn) {
    const auto first = Add("first", Flags::Update);
    const auto stays = world.Add(std::make_shared<Sleeper>(Flags::Update));
    auto leaves = world.Add(std::make_shared<Sleeper>(Flags::Update));
    world.OnUpdate();
    first->update = [&] {
        leaves->Wake();
        // The exception leaves the Update pass when the woken sleeper is already waiting for its
        // turn but has not had it.
        throw std::runtime_error("stumbled");
    };
    EXPECT_THROW(world.OnUpdate(), std::runtime_error);
    leaves->Destroy();
    leaves.reset();
    world.IsPlaying = false;
    world.OnUpdate();  // frees it
    // Nothing is compared here. If the broken tick had left its waiting list behind, waking
    // another would run into the object that was just freed.
    stays->Wake();
}

TEST_F(World, WhoIsHeldBeyondItsEndForgetsIt) {
    auto other = std::make_unique<WorldComponent>("other");
    const auto gone = other->Add(std::make_shared<Thing>()), staying = other->Add(std::make_shared<Thing>());
    // The world lets go of the disposed object in its tick, but the test still holds it, and it
    // still points to the world. Both this one and the one that stayed must lose the pointer when
    // the world is destroyed, or it would dangle.
    gone->Dispose();
    other->OnUpdate();
    EXPECT_EQ(gone->World, other.get());
    other.reset();
    EXPECT_EQ(gone->World, nullptr);
    EXPECT_EQ(staying->World, nullptr);
}

TEST_F(World, FindsObjectsByIdAndClass) {
    const auto named = std::make_shared<Stone>();
    // An id set beforehand is kept and does not move the counter: the next object gets 0, not 71.
    // A search by id and class must match both, so asking for a Stone with id 0, which belongs to
    // a Thing, finds nothing.
    named->Id = 70;
    world.Add(named);
    const auto thing = Add("thing");
    EXPECT_EQ(thing->Id, 0);
    EXPECT_EQ(world.GetObject<Stone>(70), named.get());
    EXPECT_EQ(world.GetObject<Stone>(0), nullptr);
    EXPECT_EQ(world.GetMap(), nullptr);

    for (Thing* const found : world.GetObjects<Thing>()) {  // the list stands while others come and go
        found->Dispose();
        world.Add(std::make_shared<Stone>());
    }
    // Disposed objects are no longer found, even before a tick has cleared them away.
    EXPECT_EQ(world.GetObject(70), nullptr);
    // The two new stones count as things too. The first of them has id 1, following the 0 of the
    // thing before it.
    EXPECT_EQ(world.GetObjects<Thing>().size(), 2u);
    EXPECT_EQ(world.GetObject<Stone>()->Id, 1);
    // The thing has already had its place in this world, and adding it once more is refused.
    EXPECT_THROW(world.Add(thing), library::StateError);
}

TEST_F(World, SpeedIsTakenByFrictionAndStoppedAtTheBorder) {
    const auto braked = Add("braked"), sliding = Add("sliding", Flags::Update);
    braked->Speed = sliding->Speed = {4, -3};
    // The circle of radius 8 around (0, -4) gives a rectangle from (-8, -12) with sides of 16; the
    // height of 10 plays no part in it.
    sliding->AddBoundingCylinder({0, -4}, 8, 10);
    sliding->UpdateBoundings();
    EXPECT_EQ(sliding->boundingRect, library::RectF(-8, -12, 16, 16));
    world.SetBorder(WorldComponent::Border::Right, 18);
    stage.Ticks(4);
    EXPECT_EQ(braked->Position, PointF());
    // Four ticks at speed 4 would lead to x = 16, but the right edge of the shape lies 8 ahead and
    // stops at 18, so x ends at 10. The y direction is not held back: 4 · -3 = -12.
    EXPECT_EQ(sliding->Position, PointF(10, -12));
}

TEST_F(World, TasksShareTheWayOfATick) {
    const auto thing = Add("thing");
    // A speed of 200 is 2 units a tick. Two ticks give 4 units: 3 to the first point and the 1
    // left over already towards the second, hence (3, 1).
    thing->tasks.AddMove(3, 0, 200);
    thing->tasks.AddMove(3, 4, 200);
    thing->tasks.AddWait(3);
    thing->tasks.AddRemove();
    stage.Ticks(2);
    EXPECT_EQ(thing->Position, PointF(3, 1));
    stage.Ticks(3);  // it arrives in the fourth, which is the wait's first
    EXPECT_FALSE(thing->IsDisposed);
    // The second point is reached in the fourth tick with 1 unit to spare, so the wait of 3 takes
    // ticks 4, 5 and 6. The removal needs no tick of its own and falls into the sixth.
    stage.Ticks();
    EXPECT_TRUE(thing->IsDisposed);
}

// --- Drawing ------------------------------------------------------------------------------------------------

TEST_F(World, DrawsFromTheBackAndTheStaticLayerOnlyAfterARefresh) {
    // Added out of order, so the list shows sorting by y and not the order of arrival.
    for (const int y : {30, 10, 20}) Add(std::to_string(y), Flags::DynamicRender)->Position.Y = float(y);
    Add("hidden", Flags::Render)->SetVisible(false);
    Add("ground", Flags::StaticRender);
    Add("sign", Flags::Draw)->Position = {100, 100};
    world.Camera.SetZoom(200);
    world.Camera.SetPosition(90, 70);
    world.Refresh();
    // The static layer comes first, then the dynamic objects from back to front, then what is
    // drawn over them. The sign is at (100 - 90) · 2 = 20 and (100 - 70) · 2 = 60.
    EXPECT_THAT(Frame(), ElementsAre("ground static", "10 at 10", "20 at 20", "30 at 30", "sign over 20,60"));
    // One line less: without another Refresh the ground is not rendered again.
    EXPECT_EQ(Frame().size(), 4u);
    EXPECT_EQ(world.OffscreenLayout().width, 686);
    EXPECT_EQ(world.GetScreenPosition(100, 100), PointF(20, 60));
    EXPECT_EQ(world.GetWorldPosition(20, 60), PointF(100, 100));
}

TEST_F(World, ADenseCrowdIsDrawnFromTheBackTooAndThoseWhoAreLevelDoNotFlicker) {
    // Added from front to back in half steps, so that two at a time share a whole number in the
    // log. They have no names, because their order within such a pair is not what is tested here.
    for (int i = 0; i < 6; ++i) Add("", Flags::DynamicRender)->Position.Y = 2.5f - 0.5f * float(i);
    // These three share one depth. Unless their order stays the same from frame to frame,
    // overlapping pictures would flicker.
    for (const char* name : {"a", "b", "c"}) Add(name, Flags::DynamicRender)->Position.Y = 9;
    for (int frame = 0; frame < 3; ++frame) {
        EXPECT_THAT(Frame(),
                    ElementsAre(" at 0", " at 0", " at 1", " at 1", " at 2", " at 2", "a at 9", "b at 9", "c at 9"));
    }
}

TEST_F(World, AnEffectPlaysOnceAndEndsWithItsCarrier) {
    fixture::Village village;
    const auto map = world.Add(std::make_shared<fixture::VillageMap>());
    const std::shared_ptr<library::Seb> seb = village.Package().GetSeb(fixture::ROAD);
    village.Load(*map, {".."});
    const auto effect = Effect::Make(*map, {20, 10}, seb, 1, 2);
    EXPECT_EQ(effect->GetDepth(), map->GetDepthPosition(effect->Position) + 1);
    // The effect lasts for twice the frames of its animation and is still there at the last of
    // them; the next frame disposes of it.
    stage.Frames(2 * seb->GetMaxFrame());
    EXPECT_FALSE(effect->IsDisposed);
    stage.Frames();
    EXPECT_TRUE(effect->IsDisposed);

    const auto carrier = Add("carrier");
    // This one has no animation that could end it. It survives the 100 ticks and goes when its
    // carrier does.
    const auto rider = world.Add(std::make_shared<Effect>());
    rider->SetTracking(*carrier, {0, 0, 8});
    carrier->Position = {5, 6};
    stage.Ticks(100);
    EXPECT_EQ(rider->Position, PointF(5, 6, 8));
    carrier->Dispose();
    stage.Ticks();
    EXPECT_TRUE(rider->IsDisposed);
}

TEST(ZRender, SortsByDepthWithoutOverflow) {
    ZRender list;
    // Comparing by subtraction would overflow here, for instance with INT32_MIN - 5, and put the
    // smallest depth in the wrong place.
    for (const int32_t depth : {5, INT32_MAX, INT32_MIN, 0}) list.objects_.emplace_back().Depth = depth;
    list.Zsort();
    EXPECT_TRUE(std::ranges::is_sorted(list.objects_, {}, &ZObject::Depth));
}

// --- Balloons -----------------------------------------------------------------------------------------------

TEST_F(World, ABalloonGivesWayOnlyToOneAsImportant) {
    // Registered with an importance of 5, above that of the plain text in say().
    const int32_t alarm = VfFukidashi::Regist("!", Balloon::Red, BalloonStyles::Shake, 5);
    const auto thing = Add("thing");
    const auto say = [&] { return thing->SetFukidashi({0, 0, 20}, "...", -1, 0, Balloon::Blue, BalloonStyles::Up); };
    EXPECT_TRUE(say());
    // A text that was never registered has no id of its own and reports -2, which keeps it apart
    // from registered ones.
    EXPECT_EQ(thing->GetFukidashiId(), -2);
    thing->Position = {7, 8};
    // The balloon catches up with its carrier in the tick, keeping its offset of 20 in height.
    stage.Ticks();
    EXPECT_EQ(thing->FukidashiObject()->Position, PointF(7, 8, 20));

    // The alarm replaces the text, but the text cannot replace the alarm. A refused balloon leaves
    // nothing behind, so there is still just one object in the world.
    EXPECT_TRUE(thing->SetFukidashi(alarm, -1, 0));
    EXPECT_FALSE(say());
    EXPECT_EQ(thing->GetFukidashiId(), alarm);
    EXPECT_EQ(world.GetObjects<BalloonObject>().size(), 1u);
    // An id of -1 takes the balloon away whatever its importance, after which the plain text is
    // accepted again.
    EXPECT_TRUE(thing->SetFukidashi(-1, 0, 0));
    EXPECT_TRUE(say());
    thing->SetVisible(false);
    EXPECT_TRUE(world.GetObjects<BalloonObject>().empty());

    Thing outside;
    // The flag is shared by the whole program. Its old value is copied into the guard and put back
    // even if a check below throws.
    const library::ScopeExit restore([debug = library::Config::DEBUG] { library::Config::DEBUG = debug; });
    library::Config::DEBUG = true;
    // Without a world a balloon has nowhere to go: in debug mode that is an error, otherwise the
    // call just returns false.
    EXPECT_THROW(outside.SetFukidashi(alarm, 1, 0), library::StateError);
    library::Config::DEBUG = false;
    EXPECT_FALSE(outside.SetFukidashi(alarm, 1, 0));
}

TEST_F(World, ABalloonLastsItsTicksAndWaitsWhileNobodyCanReadIt) {
    const auto thing = Add("thing");
    // Counts the frames until the balloon is gone. The limit of 50 ends the loop if it never goes,
    // and more_ticks adds ticks to each frame, as when the game runs faster.
    const auto frames_of = [&](int32_t delay, int more_ticks) {
        thing->SetFukidashi("hello", 10, delay, Balloon::Blue, BalloonStyles::Normal);
        int frames = 0;
        for (; thing->FukidashiObject() && frames < 50; ++frames) {
            stage.Frames();
            stage.Ticks(more_ticks);
        }
        return frames;
    };
    EXPECT_EQ(frames_of(0, 0), 10);
    // Not 13: the last tick of the delay is also the first of the ten.
    EXPECT_EQ(frames_of(3, 0), 12);
    EXPECT_LE(frames_of(0, 1), 6);  // at double speed

    thing->SetFukidashi("hello", 2, 0, Balloon::Blue, BalloonStyles::Normal);
    // A balloon that was up before the pause waits for its end: with 2 ticks to live it outlasts 5
    // frames.
    world.IsPlaying = false;
    stage.Frames(5);
    EXPECT_NE(thing->FukidashiObject(), nullptr);
    EXPECT_EQ(frames_of(3, 0), 12);  // one that began in the pause runs in it

    // The world is still paused, but this balloon began in the pause and would run out in it. So
    // it is the covering that keeps it here.
    stage.Cover();
    thing->SetFukidashi("hello", 2, 0, Balloon::Blue, BalloonStyles::Normal);
    for (int i = 0; i < 5; ++i) {
        world.Refresh();
        stage.Frames();
    }
    EXPECT_NE(thing->FukidashiObject(), nullptr);
}

// --- Shapes -------------------------------------------------------------------------------------------------

TEST(Shapes, HitNowOrOnTheirWay) {
    const auto cylinder = [](WorldObject& obj) { obj.AddBoundingCylinder({}, 5, 10); };
    // The doubled first point makes a segment without length, which must neither divide by zero
    // nor count as a second hit. The dot has no segment at all and can never be hit.
    const auto wall = [](WorldObject& obj) { obj.AddBoundingLines({{0, -10}, {0, -10}, {0, 10}}); };
    const auto beam = [](WorldObject& obj) { obj.AddBoundingLine({-4, 0}, {4, 0}); };
    const auto dot = [](WorldObject& obj) { obj.AddBoundingLines({{0, 0}}); };
    // The fourth row as an example: two circles of radius 5 stand 20 apart, which leaves a gap of
    // 10. At a speed of 40 it closes after 10 / 40 = 0.25 of the tick, when the first has come 10
    // along. In the rows with a third coordinate, 11 is more than the height of 10, so one passes
    // over the other. A place of (0, 0) is a hit, unlike Null.
    const struct {
        void (*from)(WorldObject&), (*to)(WorldObject&);
        PointF apart, speed;  // of the second, and of the first
        PointF place;         // from the first; empty: a miss
        float time = 0;
    } cases[] = {
        {cylinder, cylinder, {9, 0}, {}, {0, 0}},
        {cylinder, cylinder, {9, 0, 11}, {}, PointF::Null},
        {cylinder, cylinder, {9, 0, -11}, {}, PointF::Null},
        {cylinder, cylinder, {20, 0}, {40, 0}, {10, 0}, 0.25f},
        {cylinder, cylinder, {20, 0}, {0, 40}, PointF::Null},
        {cylinder, wall, {3, 2}, {}, {3, 0}},
        {cylinder, wall, {0, 14}, {}, {0, 2}},
        {cylinder, wall, {15, 0}, {40, 0}, {10, 0}, 0.25f},
        {cylinder, wall, {-15, 0}, {-40, 0}, {-10, 0}, 0.25f},  // the near side, from either
        {cylinder, dot, {0, 0}, {}, PointF::Null},
        {wall, cylinder, {3, 2}, {}, {0, 2}},
        {beam, wall, {1, 0}, {}, {1, 0}},
        {beam, wall, {10, 0}, {8, 0}, {2, 0}, 1},
        {beam, wall, {10, 0}, {1, 0}, PointF::Null},
    };
    for (const auto& c : cases) {
        // Names the row of the table in a failure message.
        SCOPED_TRACE(&c - cases);
        WorldObject from, to;
        c.from(from), c.to(to);
        from.Position = {100, 200}, from.Speed = c.speed;
        to.Position = from.Position + c.apart;
        // No world runs these two objects, so their shapes must be brought up to date by hand
        // after position and speed are set.
        from.UpdateBoundings(), to.UpdateBoundings();
        const std::vector<Collision> hits = from.CheckCollision(to, 1);
        ASSERT_EQ(hits.size(), c.place ? 1u : 0u);
        if (hits.empty()) continue;
        // Hits are given in world coordinates. Starting at (100, 200) would expose a result that
        // is relative to an object.
        EXPECT_LT((hits[0].Hit().CrossPoint - from.Position - c.place).Length(), 0.01f);
        EXPECT_NEAR(hits[0].Hit().DeltaTime, c.time, 0.001);
        EXPECT_EQ(hits[0].ToObject(), &to);
    }
}

// --- Saves --------------------------------------------------------------------------------------------------

class Saves : public World {
protected:
    // Runs once before the first test of this fixture. Objects are written under the name of their
    // class and made again from it, so both classes must be known before anything is saved.
    static void SetUpTestSuite() {
        ClassTable<WorldObject>::Regist<Thing>("test.Thing");
        ClassTable<WorldObject>::Regist<Stone>("test.Stone");
    }
    library::Bytes Save() const {
        library::ByteArrayOutputStream stream;
        world.Serialize(stream);
        return stream.ToByteArray();
    }
    // Loads into a new world each time. If reading throws, the half-filled world is freed on the
    // way out, which the test with damaged saves relies on.
    static std::unique_ptr<WorldComponent> Load(const library::Bytes& bytes) {
        auto loaded = std::make_unique<WorldComponent>("world");
        library::ByteArrayInputStream stream(bytes);
        loaded->Deserialize(stream);
        return loaded;
    }
};

TEST_F(Saves, HoldTheObjectsClassByClass) {
    EXPECT_EQ(Save().size(), 80u);
    const auto first = Add("first");
    first->AddBoundingCylinder({1, 2, 3}, 4, 5);
    first->AddBoundingLine({6, 7}, {8, 9});
    // One thing with two shapes adds 270 bytes. A field added to the format or changed in size
    // shows up here.
    EXPECT_EQ(Save().size(), 80u + 14 + 4 + 101 + 65 + 73 + 4 + 9);
    world.Add(std::make_shared<Stone>())->name = "stone";
    // Neither the disposed object nor the one with the Update flag alone goes into the save, yet
    // both have used up an id.
    Add("gone")->Dispose();
    Add("unsaved", Flags::Update);
    Add("last")->Position = {1.5f, 2, 3};
    world.SetBorder(WorldComponent::Border::Top, -40);
    world.Camera.SetZoom(150);

    const auto loaded = Load(Save());
    Calls names;
    for (const Thing* const thing : loaded->GetObjects<Thing>()) names.push_back(thing->name);
    // Grouped by class: last comes before stone, although it was added later.
    EXPECT_THAT(names, ElementsAre("first", "last", "stone"));
    EXPECT_EQ(loaded->Objects().size(), 3u);
    EXPECT_EQ(loaded->GetObject(4)->Position, PointF(1.5f, 2, 3));
    EXPECT_EQ(dynamic_cast<BoundingCylinder&>(*loaded->GetObject(0)->Boundings().at(0)).Height(), 5);
    EXPECT_EQ(dynamic_cast<BoundingLine&>(*loaded->GetObject(0)->Boundings().at(1)).Lines().back(), PointF(8, 9));
    // The ids given were 0 to 4, with last holding 4. The counter continues after them, so no new
    // object can take the id of a loaded one.
    EXPECT_EQ(loaded->Add(std::make_shared<Stone>())->Id, 5);
    EXPECT_EQ(loaded->Camera.Center(), world.Camera.Center());
    // A border that was never set is NaN and has to stay so through the save, instead of turning
    // into a border at 0.
    EXPECT_TRUE(std::isnan(loaded->GetBorder().left));
    EXPECT_EQ(loaded->GetBorder().top, -40);

    world.Add(std::make_shared<WorldObject>());  // of a class that could not be read again
    EXPECT_THROW(Save(), library::StateError);
}

TEST_F(Saves, ThatAreDamagedFailOrLoadButNeverCrash) {
    Add("thing")->AddBoundingLine({6, 7}, {8, 9});
    const library::Bytes save = Save();
    int failures = 0;
    for (std::size_t i = 0; i < save.size(); ++i) {
        // Each byte in turn becomes 0, 127 and 255, which makes counts, lengths and floats too
        // small, huge or negative. Where the byte already had that value, the save is intact and
        // simply loads.
        for (const uint8_t value : {0x00, 0x7F, 0xFF}) {
            library::Bytes damaged = save;
            damaged[i] = value;
            try {
                const auto loaded = Load(damaged);
                // A damaged zoom has to be brought back into its range while loading. A failed
                // check here is not an exception, so the catch below does not hide it.
                EXPECT_THAT(loaded->Camera.Zoom(), testing::AllOf(testing::Ge(50), testing::Le(200)));
                loaded->Camera.SetZoom(120);
                // A save that loads must also be usable: a tick runs over the objects, shapes and
                // speeds that were read.
                loaded->OnUpdate();
            } catch (const std::exception&) { ++failures; }
        }
    }
    // Shows that damage is noticed at all. A loader that swallowed everything would pass the loop
    // above.
    EXPECT_GT(failures, 50);
}

}  // namespace
}  // namespace framework
