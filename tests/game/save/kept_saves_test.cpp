// The robot's own towns: whole, damaged, and loaded over and over.
#include "tests/support/kept_saves.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "framework/script/script_data.h"
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/item_product_data.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/io/storage/record_store.h"
#include "tests/support/damaged_saves.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using framework::ScriptData;

class KeptSaveTest : public GameTest {
protected:
    static Human& AnyWalker() { return **App().World().GetObjects<Human>().begin(); }
    static Building& AnyBuilding() { return **Map().AllBuildings().begin(); }

    // The record of a young town in which something has gone wrong.
    library::Bytes SaveAfter(const std::function<void()>& mishap) {
        // The mishap changes the running town and the game's own SaveGame writes it out, so the
        // record is wrong only in what it says, not in how it is written. The return to the title
        // ends that town before the record is tried.
        LoadKeptSave(*this, KeptSave::SecondYear);
        mishap();
        App().SaveGame(false);
        library::Bytes record = library::RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1);
        ReturnToTitle(*this);
        return record;
    }
};

TEST_F(KeptSaveTest, SavesOfTheFirstVersionLoadAndPlayOn) {
    for (const auto& [save, year] : {std::pair{KeptSave::SecondYear, 2}, {KeptSave::TwelfthYear, 12}}) {
        LoadKeptSave(*this, save);
        EXPECT_EQ(HotelTime::Calender().Year(), year);
        const int64_t time = S::Gametime;
        Ticks(300);
        Frames();
        EXPECT_GT(S::Gametime, time);
        ReturnToTitle(*this);
    }
}

TEST_F(KeptSaveTest, ALoadLeavesNothingOfTheTownBefore) {
    LoadKeptSave(*this, KeptSave::SecondYear);
    // Weak pointers, so that the test itself keeps nothing alive; they expire only if the load has
    // let go of the old world, its people and its buildings.
    const std::weak_ptr<void> world = App().world_, walker = AnyWalker().shared_from_this(),
                              building = AnyBuilding().Shared();
    SaveAndLoad();
    EXPECT_TRUE(world.expired());
    EXPECT_TRUE(walker.expired());
    EXPECT_TRUE(building.expired());

    // Counted after a first load, so that what is loaded once and kept does not matter. Three more
    // loads must leave the numbers as they are.
    const std::size_t textures = Host().gpu.textures.size(), meshes = Host().gpu.meshes.size();
    for (int32_t i = 0; i < 3; ++i) SaveAndLoad();
    EXPECT_EQ(Host().gpu.textures.size(), textures);
    EXPECT_EQ(Host().gpu.meshes.size(), meshes);
}

TEST_F(KeptSaveTest, WhatWouldFailLaterIsRefusedByTheLoad) {
    // The text is both the label of the case and a part of the reason the load must give, so it
    // has to follow the wording of the refusal.
    const std::pair<const char*, std::function<void()>> mishaps[] = {
        {"the frame of a cell", [] { Map().GetMapchip(1, 1)->SetModelId(ChipModel::ID_GROUND, 999); }},
        {"a walker's place", [] { AnyWalker().Position.Y = -5000; }},
        {"the goal of a step", [] { AnyWalker().task_->AddMove(1e9f, 0, 100); }},
        {"who a walker is", [] { AnyWalker().charaId_ = 999; }},
        {"a walker's facing", [] { AnyWalker().dir_ = 999; }},
        {"a walker's pose", [] { AnyWalker().task_->AddWait(9), steps::Paint(*AnyWalker().task_->Last()).Seb = 9999; }},
        {"ID_RIDE_ON", [] { AnyWalker().task_->AddRideOn(999); }},
        {"ID_IDLE", [] { AnyWalker().task_->Add(HumanTask::ID_IDLE); }},
        {"unknown work", [] { AnyBuilding().WorkingMode = 50; }},
        {"disposed", [] { Map().IsDisposed = true; }},
        {"how the cells lie", [] { Map().Setting->ViewMode.XStep.X += 8; }},
        {"VehicleData 999", [] { AnyWalker().stayGetVehicle_ = 999; }},
        {"property 999", [] { App().popup_->Add(std::make_shared<ScriptData>(std::vector<int32_t>{999})); }},
    };
    for (const auto& [reason, mishap] : mishaps) {
        const Fate fate = TryToPlay(*this, SaveAfter(mishap), 1);
        EXPECT_EQ(fate.kind, Fate::Refused) << reason;
        EXPECT_THAT(fate.reason, testing::HasSubstr(reason));
    }
}

TEST_F(KeptSaveTest, ALegOfAWalkThatIsNowhereIsLeftOut) {
    using library::Location;
    struct Leg {
        Location step, place;
    };
    // The first leg steps 300,000 cells away, the second has a place in row 33,000 and the third
    // one in a negative column. Such a leg must not cost the player the town: the save still has
    // to play.
    for (const Leg& leg : {Leg{{300'000, 300'000}, {1, 1}}, Leg{{1, 0}, {1, 33'000}}, Leg{{1, 0}, {-9, 1}}}) {
        const auto mishap = [&] {
            Human& walker = AnyWalker();
            Location obstacle;  // a way around it is searched for
            Map().ForEachChip(Map().WholeArea(), [&](const MapChip& chip) {
                // Each obstacle overwrites the one before, so the route starts at the last one
                // that is found.
                if (chip.GetObstacle()) obstacle = {chip.Xi(), chip.Yi()};
            });
            walker.task_->Clear();
            walker.task_->AddRouteGrid(std::array{obstacle, obstacle + leg.step}, std::array{leg.place}, {}, 0, 1,
                                       true);
        };
        const Fate fate = TryToPlay(*this, SaveAfter(mishap), 20);
        EXPECT_EQ(fate.kind, Fate::Plays) << fate.reason;
    }
}

TEST_F(KeptSaveTest, WhoseSeatIsGoneStandsUp) {
    constexpr int32_t NO_SEAT = 50;
    LoadKeptSave(*this, KeptSave::TwelfthYear);
    const auto people = App().World().GetObjects<Human>();
    const auto visitor = std::ranges::find_if(people, &Human::targetNodeArrived_);
    ASSERT_NE(visitor, people.end());
    // Loading makes new people, so the old pointer says nothing about the result; the visitor is
    // found again by Id.
    const int64_t id = (*visitor)->Id;
    (*visitor)->targetNodeId_ = NO_SEAT;
    SaveAndLoad();
    EXPECT_NE(App().World().GetObject<Human>(id)->targetNodeId_, NO_SEAT);
}

TEST_F(KeptSaveTest, ARowThatOnlyTheSaveKnowsDoesNotGetIntoTheTable) {
    // The first id past the end of the table: with 60 rows, 0 to 59 are known and 60 is not.
    const auto unknown = static_cast<int32_t>(ItemProductData::data().size());
    const library::Bytes record = SaveAfter([&] { ItemProductData::Add(unknown); });
    // SaveAfter has put the row into the running table. The restart takes it out again, so that
    // the last check tells whether the load brought it back.
    Restart();
    EXPECT_EQ(TryToPlay(*this, record, 1).kind, Fate::Plays);
    EXPECT_EQ(ItemProductData::FromId(unknown), nullptr);
}

// `ordeal damage` goes on where this ends.
TEST_F(KeptSaveTest, DamagedSavesAreRefusedOrPlayOn) {
    const library::Bytes whole = ReadKeptSave(*this, KeptSave::TwelfthYear);
    std::array<int32_t, 3> fates{};
    // The seed fixes the damage, so a failure can be repeated. A save may be refused or play on,
    // but not fail on the way.
    for (uint32_t seed = 0; seed < 40; ++seed) {
        const DamagedSave save = Damage(whole, seed);
        const Fate fate = TryToPlay(*this, save.record, 10);
        EXPECT_NE(fate.kind, Fate::Fails) << save.damage << ": " << fate.reason;
        ++fates[fate.kind];
    }
    // Both outcomes must occur, or the damage would be too harsh or too slight to tell anything.
    // The whole save at the end shows that forty damaged ones have not spoiled the game for a good
    // one.
    EXPECT_GT(fates[Fate::Refused], 0);
    EXPECT_GT(fates[Fate::Plays], 0);
    EXPECT_EQ(TryToPlay(*this, whole, 10).kind, Fate::Plays);
}

}  // namespace
}  // namespace game
