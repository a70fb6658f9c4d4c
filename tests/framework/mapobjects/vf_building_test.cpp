// A building by itself: its place, its work, its objects, its extension and its save.
#include <gmock/gmock.h>

#include "framework/map/vf_map_chip.h"
#include "framework/ui/seb_ex.h"
#include "framework/ui/vf_common_control.h"
#include "framework/world/balloon_object.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "tests/fixtures/drawn_pieces.h"
#include "tests/fixtures/townsfolk.h"
#include "tests/fixtures/world_stage.h"
#include "tests/fuzz.h"
#include "tests/library/app/test_application.h"
#include "tests/swallowed.h"

namespace framework {
namespace {

using fixture::BATH;
using fixture::Box;
using fixture::DrawnPieces;
using fixture::FOLDER;
using fixture::GROUND;
using fixture::HUT;
using fixture::LAMP;
using fixture::MANOR;
using fixture::PiecesOf;
using fixture::SHOP;
using fixture::TEA_HOUSE;
using fixture::Village;
using fixture::VillageBuilding;
using fixture::VillageMap;
using fixture::Walker;
using fixture::WorldStage;
using library::Dir;
using library::Point;
using library::StreamUtil;
using testing::ElementsAre;
using testing::IsEmpty;
using Task = ChipObject::Task;

// One shared log: the extension, the building, the map and the event listener below append to it,
// so a single comparison checks the order of calls across them. It is global and outlives a test,
// so Build() clears it and leaves only what the test does afterwards.
std::vector<std::string> calls;

// Empties the log while returning it, so the next comparison holds only what was called since.
std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

class Kettle : public VfBuildingExtension {
public:
    Definition GetDefinition() const override { return {FOLDER, {TEA_HOUSE, -1, 500}}; }
    void Update() override {
        // Two increments per update mean that a count started at 0 is odd here and misses 100; a
        // test has to set an odd warmth such as 99. The model change makes the building drop this
        // extension while its Update() is still running, and the increment below still writes to
        // it, so the object has to stay alive until the call returns.
        if (++warmth == 100) Building()->SetModelId(LAMP, 0);
        ++warmth;
    }
    void Render(library::Graphics&, VfMapChip&, Point pos, int32_t) override {
        calls.push_back("kettle " + pos.ToString());
    }
    void OnRenderObject(library::Graphics&, int32_t id, Point, library::Seb&, int32_t frame) override {
        calls.push_back("object " + std::to_string(id) + " frame " + std::to_string(frame));
    }
    void OnResetObjects() override { warmth = 0; }
    void Serialize(library::OutputStream& stream) override { StreamUtil::WriteInt(stream, warmth); }
    void Deserialize(library::InputStream& stream) override { warmth = StreamUtil::ReadInt(stream); }

    int32_t warmth = 0;
};

// Claims the tea house as Kettle does and is registered before it. The tea house still gets a
// Kettle, so the later of two claims wins, while the bath goes to this class.
class Earlier : public Kettle {
    Definition GetDefinition() const override { return {FOLDER, {TEA_HOUSE, BATH}}; }
};

// Registered last, but under a folder other than the bound one, so it must not take the tea house.
// It derives from Earlier so that a wrong choice shows: the cast to Earlier would succeed where a
// CastError is expected.
class Elsewhere : public Earlier {
    Definition GetDefinition() const override { return {"other", TEA_HOUSE}; }
};

class TellingBuilding : public VillageBuilding {
public:
    // A mode to start from inside the completion hook, or -1 for none.
    int32_t next_mode = -1;
    bool draws_objects = true;

protected:
    void OnBuildEnd() override { calls.push_back("built"); }
    void OnCancelWorking() override { calls.push_back("cancelled"); }
    void OnCompleteWorking(int32_t mode) override {
        calls.push_back("completed " + std::to_string(mode));
        // The exchange puts -1 back before the new work starts, so the follow-up work completes
        // without starting yet another.
        if (next_mode != -1) StartWorking(std::exchange(next_mode, -1), 5, false);
    }
    bool OnRenderObject(library::Graphics&, Point, library::Seb&, int32_t, RenderObjectData&) override {
        return draws_objects;
    }
};

// Makes a TellingBuilding for the map, which the static_cast in Build() relies on.
class TellingMap : public VillageMap {
    std::shared_ptr<VfBuilding> MakeBuilding() override { return std::make_shared<TellingBuilding>(); }
    void OnMapChanged(const library::Rect& area) override {
        calls.push_back("changed " + std::to_string(area.Width) + "x" + std::to_string(area.Height));
    }
};

class Listener : public VfCommonControl {
    void OnEvent(const library::Id& event, int32_t model, const library::EventParams& params) override {
        if (event != EVT_BUILD_FINISH && event != EVT_BUILD_DESTRUCT) return;
        // The event carries model and building separately. They must agree when it arrives, also
        // for a destruct, so the building may lose its model only after the event is sent.
        EXPECT_EQ((*params.Get<VfBuilding*>("b"))->ModelId(), model);
        calls.push_back(event == EVT_BUILD_FINISH ? "finish" : "destruct");
    }
};

class VfBuildingTest : public testing::Test {
protected:
    // Members are constructed before this body runs, so the application exists for
    // GetCurrentApp(), and the extension classes are registered before a test builds anything.
    VfBuildingTest() {
        VfBuildingExtension::SetClasses<Earlier, Kettle, Elsewhere>();
        VfBuildingExtension::Bind(FOLDER);
        library::IApplication::GetCurrentApp().SetCommonControl(std::make_shared<Listener>());
    }
    // The registered classes are static and would otherwise be carried into the next test.
    ~VfBuildingTest() override { VfBuildingExtension::SetClasses({}); }

    // With skip the building is finished at once; without it, it starts under construction. The
    // returned reference stays usable after the map has destroyed the building, because kept_
    // shares its ownership.
    TellingBuilding& Build(int32_t model, int32_t xi, int32_t yi, int32_t frame = 0, bool skip = true) {
        VfBuilding* const building = map_->Build(model, xi, yi, frame, skip)->Building();
        kept_.push_back(building->shared_from_this());
        calls.clear();
        return static_cast<TellingBuilding&>(*building);
    }

    // Updates this one building and nothing else, so the application's clock and frame count stand
    // still meanwhile.
    static void Run(VfBuilding& building, int ticks) {
        for (; ticks > 0; --ticks) building.Update();
    }

    static library::Bytes Save(VfBuilding& building) {
        library::ByteArrayOutputStream stream;
        building.Serialize(stream);
        return stream.ToByteArray();
    }

    // The map is set before the bytes are read. The result is a second building beside the first,
    // so both can run on and their saves can be compared.
    std::shared_ptr<VfBuilding> Restore(std::span<const uint8_t> bytes) {
        const std::shared_ptr<VfBuilding> building = std::make_shared<VillageBuilding>();
        building->SetMap(map_.get());
        library::ByteArrayInputStream stream(bytes);
        building->Deserialize(stream);
        return building;
    }

    // The order counts: map_ is loaded through village_, and since members are destroyed in
    // reverse, the application goes last.
    library::TestApplication app_;
    Village village_;
    const std::shared_ptr<VfMap> map_ = village_.Load<TellingMap>(Village::Plain(10, 10));
    VfMap::Buildings kept_;
};

TEST_F(VfBuildingTest, KnowsItsCellsAndThoseAlongItsSides) {
    const VfBuilding& manor = Build(MANOR, 4, 5, 10000);
    // The anchor (4,5) is the lower right cell: the mirrored manor covers columns 3 to 4 and rows
    // 3 to 5. Its sides touch 2 * (2 + 3) = 10 cells, as the corners do not count.
    EXPECT_EQ(manor.GetFootprint(), library::Rect(3, 3, 2, 3));
    // The footprint's middle is (4, 4.5) in cells. A step in x or y moves 20 pixels sideways, in
    // opposite directions, and 10 down, so the centre is 20 * (4 - 4.5) + 20 = 10 and 10 * (4 +
    // 4.5) = 85.
    EXPECT_EQ(manor.GetCenter(), Point(10, 85));
    EXPECT_EQ(manor.outerQueueLocations_.size(), 10u);
    EXPECT_EQ(manor.ToString(), "(4,5) [13]manor");
    EXPECT_EQ(manor.GetRotatePoint({5, 6}), library::PointF(35, 6));
    using Cells = std::vector<std::array<int32_t, 3>>;
    // Each entry is a cell and the direction from it towards the building, listed row by row from
    // the top.
    EXPECT_EQ(Build(HUT, 7, 7).outerQueueLocations_,
              (Cells{{7, 6, Dir::DOWN}, {6, 7, Dir::RIGHT}, {8, 7, Dir::LEFT}, {7, 8, Dir::UP}}));
}

TEST_F(VfBuildingTest, CountsWhatStandsAround) {
    VfBuilding& hut = Build(HUT, 4, 4);
    Build(MANOR, 4, 3);
    Build(BATH, 6, 6, 0, false);  // not finished
    Build(LAMP, 7, 4);            // too far
    // Radius 2 around (4,4) is the square from (2,2) to (6,6), 25 cells; the lamp in column 7 is
    // outside. The manor counts once although it covers several cells, and the hut does not count
    // itself.
    const std::vector<int32_t>& counts = hut.GetAroundChips(2);
    EXPECT_EQ(counts[MANOR], 1);
    EXPECT_EQ(counts[BATH] + counts[LAMP] + counts[HUT], 0);
    // Ground is what no building covers: one cell goes to the hut, six to the manor and four to
    // the bath. The unfinished bath is missing from the building counts but still takes its cells,
    // which leaves 14.
    EXPECT_EQ(hut.GetAroundChips(2)[GROUND], 25 - 1 - 6 - 4);
}

TEST_F(VfBuildingTest, TakesItsQueueCellsAlongWhenItMoves) {
    VfBuilding& house = Build(TEA_HOUSE, 2, 2);
    // A made-up queue place, a warmth and a door give the move something to lose: queue places and
    // door must go, since they belong to the old cells, while the extension keeps its state.
    house.queuePositions_ = {{{1, 2, 3, 0}}};
    house.GetExtension<Kettle>()->warmth = 7;
    const int64_t door = map_->AddDoor(&house, {0, 0}, {5, 5}, 1, "");
    map_->Replace(2, 2, 6, 7, -1);
    EXPECT_EQ(house.outerQueueLocations_[0], (std::array{6, 6, Dir::DOWN}));
    EXPECT_THAT(house.queuePositions_, IsEmpty());
    EXPECT_EQ(house.Mapchip(), map_->GetMapchip(6, 7));
    EXPECT_EQ(map_->GetBuildingFromLocation(2, 2), nullptr);
    EXPECT_EQ(map_->GetDoor(door), nullptr);
    EXPECT_EQ(house.GetExtension<Kettle>()->warmth, 7);
    // Turning on the spot is different from moving: with a new frame the warmth falls back to 0,
    // where the move with -1 kept the 7.
    map_->Replace(6, 7, 6, 7, 10000);
    EXPECT_EQ(house.GetExtension<Kettle>()->warmth, 0);
}

// --- Work ---------------------------------------------------------------------------------------------------

TEST_F(VfBuildingTest, OpensItsDoorWhenItIsBuilt) {
    VfBuilding& hut = Build(HUT, 2, 2, 0, false);
    const VfMapChip& before_door = *map_->GetMapchip(2, 3);
    Run(hut, 2);
    // Held up, the building still updates but its work stands still. Of the 2 + 5 + 1 = 8 updates
    // counted below only 3 go into WorkingTime, and the third finishes the hut.
    hut.IsWorkingAdvance = false;
    Run(hut, 5);
    EXPECT_TRUE(hut.IsConstructing());
    EXPECT_FALSE(before_door.CheckRoute(Dir::UP));
    hut.IsWorkingAdvance = true;
    Run(hut, 1);
    // The building's own hook comes first, then the event, then the map change that opens the
    // route, and the general completion hook last.
    EXPECT_THAT(TakeCalls(), ElementsAre("built", "finish", "changed 1x1", "completed 100"));
    EXPECT_TRUE(!hut.IsWorking() && hut.WorkingTime == 3 && hut.Counter == 8);
    EXPECT_TRUE(before_door.CheckRoute(Dir::UP));
    // With no work in hand both calls do nothing, so finishing twice cannot report twice.
    hut.CompleteWorking();
    hut.CancelWorking();
    EXPECT_THAT(TakeCalls(), IsEmpty());

    VfBuilding& bath = Build(BATH, 6, 6, 0, false);
    // Between BeginUpdate() and EndUpdate() the map holds its change back, so the same completion
    // logs no "changed" here.
    map_->BeginUpdate();
    bath.CompleteWorking();
    EXPECT_THAT(TakeCalls(), ElementsAre("built", "finish", "completed 100"));
    map_->EndUpdate();
}

TEST_F(VfBuildingTest, WorksByTheClockButNotWhileItIsHeldUp) {
    TellingBuilding& hut = Build(HUT, 2, 2);
    // Moves the clock without running frames and then updates once, so the step in WorkingTime
    // comes from the clock alone.
    const auto pass = [&](int64_t milliseconds) {
        app_.host.clock.Advance(milliseconds);
        hut.Update();
        return hut.WorkingTime;
    };
    // The last argument measures the work in milliseconds instead of updates. The 5000 passed
    // while held up are not made up for later, a clock set back by 900 takes nothing away, and 400
    // + 1500 stops at the full 1000.
    hut.StartWorking(VfBuilding::WorkingModes::Upgrade, 1000, true);
    EXPECT_EQ(pass(300), 300);
    hut.IsWorkingAdvance = false;
    pass(5000);
    hut.IsWorkingAdvance = true;
    EXPECT_EQ(pass(100), 400);
    EXPECT_EQ(pass(-900), 400);
    EXPECT_EQ(pass(1500), 1000);
    EXPECT_THAT(TakeCalls(), ElementsAre("completed 101"));

    const int32_t mode = VfBuilding::RegistWork(true, false);
    hut.next_mode = VfBuilding::RegistWork(false, true);
    EXPECT_EQ(hut.next_mode, mode + 1);
    hut.StartWorking(mode, 0, false);
    // Work of length 0 ends on the first update, and the completion hook starts the next mode from
    // inside it. The building must not clear its work after the hook, or the new mode would be
    // lost.
    hut.Update();
    EXPECT_EQ(hut.WorkingMode, mode + 1);
    EXPECT_EQ(VfBuilding::GetWorkingData(99), nullptr);
    EXPECT_THROW(hut.StartWorking(102, 1, false), library::RangeError);
}

TEST_F(VfBuildingTest, ACancelledConstructionLeavesOpenGround) {
    VfBuilding& bath = Build(BATH, 6, 6, 0, false);
    bath.CancelWorking();
    // The event goes out and the map is opened before the cancel hook runs. Disposed as it is, the
    // bath can still be read here because kept_ holds it.
    EXPECT_THAT(TakeCalls(), ElementsAre("destruct", "changed 2x2", "cancelled"));
    EXPECT_TRUE(bath.IsDisposed && !bath.IsWorking());
    EXPECT_EQ(map_->GetBuildingFromLocation(5, 5), nullptr);
    EXPECT_TRUE(map_->GetMapchip(4, 5)->CheckRoute(Dir::RIGHT));
}

// --- Objects ------------------------------------------------------------------------------------------------

TEST_F(VfBuildingTest, ObjectsDoTheirTasksInTurn) {
    VfBuilding& house = Build(TEA_HOUSE, 2, 2);
    ChipObject &flag = house.Objects[0], &lantern = house.Objects[1];
    // Tasks without a duration run on within the same update; a wait or a fade ends the turn. The
    // first update hides the flag, shows the lantern and begins the wait, and the third shows the
    // flag and starts the fade.
    for (const Task& task :
         {Task::SetShow(false), Task::SetObjectShow(1, true), Task::Wait(2), Task::SetShow(true),
          Task::SetObjectAlpha(1, 55, 10), Task::SetParameter("cups", 4), Task::SetObjectOffset(1, 1, 2, 3),
          Task::Wait(1), Task::ObjectReset(1), Task::SetFrame(2), Task::Wait(1), Task::Reset(), Task::SetSeb(5)}) {
        flag.AddTask(task);
    }
    Run(house, 2);
    EXPECT_TRUE(!flag.Show && lantern.Show);
    Run(house, 1);
    EXPECT_TRUE(flag.Show && lantern.Alpha == 255);
    // The fade goes from 255 to 55 in 10 steps of 20, so nine steps give 255 - 180 = 75. The flag
    // waits for the fade although it runs on the lantern, so the parameter is not set yet.
    Run(house, 9);
    EXPECT_EQ(lantern.Alpha, 75);
    EXPECT_EQ(house.GetParameter("cups", -1), -1);
    Run(house, 1);
    EXPECT_TRUE(lantern.Alpha == 55 && lantern.Offset == Point(1, 2, 3) && house.GetParameter("cups", -1) == 4);
    Run(house, 1);
    EXPECT_TRUE(!lantern.Show && lantern.Alpha == 255 && flag.Frame == 2);
    // Reset() also drops the tasks queued behind it: SetSeb(5) does not run and Seb stays -1.
    Run(house, 1);
    EXPECT_TRUE(flag.Frame == 1 && flag.Seb == -1 && flag.GetTaskCount() == 0);

    lantern.AddTask(Task::ResetAll());
    Run(house, 1);
    EXPECT_THAT(house.Values, IsEmpty());
    // The reset sets the warmth to 0 and the same update then adds 2, so the extension is updated
    // after the objects have done their tasks.
    EXPECT_EQ(house.GetExtension<Kettle>()->warmth, 2);
    // The house has objects 0 and 1 only. A wrong index is accepted when the task is queued and
    // throws when it runs.
    flag.AddTask(Task::SetObjectFrame(2, 0));
    EXPECT_THROW(house.Update(), library::RangeError);
}

TEST_F(VfBuildingTest, ObjectsPlayWithTheApplication) {
    ChipObject& flag = Build(TEA_HOUSE, 2, 2).Objects[0];
    // A wait of 1 holds each picture for two frames, so three pictures make a round of six. The
    // picture follows the application's total frame count, so the loop below first runs to a
    // multiple of six.
    flag.PlayWait = 1;
    flag.PlayEnd = -1;
    while (library::IApplication::TotalFrames() % 6 != 0) app_.Frame();
    std::vector<int32_t> frames;
    for (int i = 0; i < 7; ++i, app_.Frame()) frames.push_back(flag.PlayFrame());
    EXPECT_THAT(frames, ElementsAre(1, 1, 2, 2, 3, 3, 1));
    flag.PlayEnd = 0;
    flag.PlayWait = -1;
    EXPECT_EQ(flag.PlayFrame(), 1);
}

TEST_F(VfBuildingTest, DrawsItsObjectsMirroredWithIt) {
    library::Graphics g;
    const library::Seb& seb =
        SetFrames(village_, TEA_HOUSE, {{Box(0, 0, 40, 20)}, {Box(2, 0, 6, 4)}, {}, {Box(0, 0, 3, 3)}});
    TellingBuilding& house = Build(TEA_HOUSE, 2, 1);  // at (20, 30)
    const auto drawn = [&] { return PiecesOf(app_.host, g, [&] { house.RenderObjects(g, 5, 0); }); };
    house.Objects[0].Play = false;
    house.Objects[0].Offset = {10, 0, 1};
    house.Objects[1].Show = true;
    house.Objects[1].Layer = ChipObject::Layers::Back;
    // The flag lands at 20 + 10 + 2 = 32 and 30 - 5 - 1 = 24: the height passed in and the
    // object's own height both lift it. The lantern has no offset and lands at 20 and 30 - 5 = 25.
    EXPECT_EQ(drawn(), (DrawnPieces{{32, 24, 6, 4, 54.1f}, {20, 25, 3, 3, 43.9f}}));
    const std::string last = "kettle " + Point(20, 30, 5).ToString();
    EXPECT_THAT(TakeCalls(), ElementsAre("object 0 frame 1", "object 1 frame 3", last));

    house.SetFrame(10000, true);
    // A missing sprite set costs only its own object: the flag is still drawn, and the error is
    // swallowed and checked at the end.
    house.Objects[1].Seb = 77;  // there is none
    house.Objects[0].KeepFlip = true;
    house.Objects[0].Alpha = 128;
    ASSERT_EQ(drawn().size(), 1u);
    EXPECT_EQ(drawn()[0].x, 42);
    // The sprite set and the graphics are shared, so flip, render object and alpha must be back to
    // normal after drawing, even after the failing object and the flag's alpha of 128.
    EXPECT_FALSE(seb.GetFlip() || ModelCore::RenderObject || g.GetRenderModeSrcRatio() != 255);

    calls.clear();
    // A refusal by the building skips the object's picture and the extension's object hook, but
    // the extension's own Render() still runs.
    house.draws_objects = false;
    EXPECT_THAT(drawn(), IsEmpty());
    EXPECT_THAT(TakeCalls(), ElementsAre(last));
    EXPECT_TRUE(house.IsDynamicRender());
    EXPECT_FALSE(Build(HUT, 5, 5).IsDynamicRender());
    EXPECT_SWALLOWED("sprite set 77");
}

// --- Extensions and saves -----------------------------------------------------------------------------------

TEST_F(VfBuildingTest, HasTheExtensionOfItsModel) {
    EXPECT_EQ(Build(HUT, 1, 1).GetExtension<Kettle>(), nullptr);
    EXPECT_NE(Build(BATH, 7, 7).GetExtension<Earlier>(), nullptr);
    VfBuilding& house = Build(TEA_HOUSE, 2, 2);
    EXPECT_THROW(house.GetExtension<Earlier>(), library::CastError);
    Kettle& kettle = *house.GetExtension<Kettle>();
    EXPECT_TRUE(kettle.Building() == &house && kettle.Map() == map_.get());
    // Setting the model it already has reports no change and leaves the extension in place.
    EXPECT_FALSE(house.SetModelId(TEA_HOUSE));
    kettle.warmth = 99;
    house.Update();  // it ends itself, and goes on
    EXPECT_TRUE(house.ModelId() == LAMP && !house.extension_ && house.Objects.empty());
    EXPECT_TRUE(house.SetModelId(-1, 0));
    EXPECT_THAT(house.outerQueueLocations_, IsEmpty());
}

TEST_F(VfBuildingTest, GoesOnAfterASaveAsItWould) {
    // Pins the size of a save without objects or extension, 47 bytes, so a field added or widened
    // shows here.
    EXPECT_THAT(Save(Build(LAMP, 1, 2)), testing::SizeIs(8 + 4 + 1 + 4 + 8 + 8 + 1 + 8 + 2 + 2 + 1));
    VfBuilding& house = Build(TEA_HOUSE, 2, 3, 10000);
    house.name_ = "松屋";
    // Set in the order z, a: the values keep their order of insertion, and the task that later
    // sets z to 3 must not move it behind a.
    house.SetParameter("z", 1);
    house.SetParameter("a", 2);
    house.Objects[1].AddTask(Task::SetAlpha(0, 10));
    house.Objects[1].AddTask(Task::SetParameter("z", 3));
    house.StartWorking(VfBuilding::WorkingModes::Upgrade, 50, false);
    Run(house, 4);
    const library::Bytes saved = Save(house);
    // Big-endian pairs of bytes: the model, the cell 2 and 3, and the frame, 0x2710 = 10000 for
    // mirrored.
    EXPECT_THAT(std::span(saved).first(8), ElementsAre(0, TEA_HOUSE, 0, 2, 0, 3, 0x27, 0x10));

    const auto copy = Restore(saved);
    EXPECT_EQ(Save(*copy), saved);
    // The save was taken in the middle of a fade of 10. Eight more updates carry both buildings
    // past its end and into the parameter task, so a lost step or task would make the saves
    // differ.
    Run(house, 8);
    Run(*copy, 8);
    EXPECT_EQ(Save(*copy), Save(house));
    EXPECT_THAT(copy->Values, ElementsAre(std::pair("z", 3), std::pair("a", 2)));
    EXPECT_EQ(copy->Objects[1].InitialFrame(), 3);

    library::Fuzz({saved}, [&](std::span<const uint8_t> bytes) { Restore(bytes); });
    // The save holds extension data, and a model without an extension class has nobody to read it.
    Village::Core(TEA_HOUSE).typeExtension_ = nullptr;
    EXPECT_THROW(Restore(saved), library::FormatError);
    library::Bytes as_hut = saved;
    // Overwrites the low byte of the model, the second byte of the save.
    as_hut[1] = HUT;  // which has no objects
    EXPECT_THROW(Restore(as_hut), library::RangeError);
}

TEST_F(VfBuildingTest, ItsPicturesTurnWithIt) {
    const auto turn = [](const VfBuilding& building, int32_t frame) {
        float x = 5;
        // Changes both arguments in place: for a mirrored building x is reflected, 50 - 5 = 45,
        // and the frame switches between 3 and 10003, so a picture already mirrored turns back.
        SebEx::Rotate(building, x, frame);
        return std::pair(x, frame);
    };
    EXPECT_EQ(turn(Build(SHOP, 3, 3), 3), std::pair(5.0f, 3));
    const VfBuilding& turned = Build(SHOP, 7, 7, library::Seb::MIRRORED);
    EXPECT_EQ(turn(turned, 3), std::pair(45.0f, 10003));
    EXPECT_EQ(turn(turned, 10003), std::pair(45.0f, 3));
}

// --- In a world ---------------------------------------------------------------------------------------------

class BuildingInAWorld : public testing::Test {
protected:
    // The text rows are map rows: huts stand at (1,0) and (3,0) with a road below them. The stage
    // comes first among the members because the map is added to its world.
    BuildingInAWorld() { village_.Load(*map_, {".h.h..", "======", "......"}); }

    VfBuilding& At(int32_t xi, int32_t yi) { return *map_->GetBuildingFromLocation(xi, yi); }

    WorldStage stage_;
    Village village_;
    const std::shared_ptr<VfMap> map_ = stage_.world->Add(std::make_shared<VillageMap>());
};

TEST_F(BuildingInAWorld, ThoseWhoMeanToComeFollowAMoveAndGiveUpAtTheEnd) {
    const auto inside = Walker::Add(*map_, 1, 1), later = Walker::Add(*map_, 0, 1), other = Walker::Add(*map_, 5, 1);
    inside->task_->AddQueue(&At(1, 0), 0, -1);
    stage_.Ticks(30);
    ASSERT_EQ(At(1, 0).GetQueueObjects(true).size(), 1u);
    // No ticks follow, so these two only mean to come, while the first walker already stands in
    // the queue.
    later->task_->AddQueue(&At(1, 0), 0, -1);
    other->task_->AddQueue(&At(3, 0), 0, -1);

    // The move empties the queue, but a walker still on the way keeps the building as its target
    // and finds it at its new cell.
    map_->Replace(1, 0, 5, 0, -1);
    EXPECT_THAT(At(5, 0).GetQueueObjects(true), IsEmpty());
    EXPECT_EQ(later->task_->SearchQueue().Target, &At(5, 0));
    // Only those heading for the destroyed building give up; the walker bound for the other hut
    // keeps his task.
    map_->Destruct(*At(5, 0).Mapchip());
    EXPECT_TRUE(later->task_->Empty());
    EXPECT_EQ(other->task_->SearchQueue().Target, &At(3, 0));
}

TEST_F(BuildingInAWorld, ItsBalloonStandsAboveItAndEndsWithItsModel) {
    VfBuilding& hut = At(3, 0);
    const auto say = [&] { return hut.SetFukidashi({1, 0, 20}, "...", -1, 0, 0xFF000000, BalloonStyles::Normal); };
    ASSERT_TRUE(say());
    const BalloonObject* const balloon = hut.FukidashiObject();
    // The offset is added to the building's centre, (80, 40) for the hut at (3,0). Two cells to
    // the right move centre and balloon by 40 and 20.
    EXPECT_EQ(balloon->Position, library::PointF(81, 40, 20));
    map_->Replace(3, 0, 5, 0, -1);
    EXPECT_EQ(balloon->Position, library::PointF(121, 60, 20));
    hut.SetModelId(HUT, 0);
    EXPECT_EQ(hut.GetFukidashiId(), -2);
    hut.SetModelId(HUT, 10000);
    EXPECT_TRUE(balloon->IsDisposed);
    map_->IgnoreFukidashi = true;
    EXPECT_FALSE(say());
}

}  // namespace
}  // namespace framework
