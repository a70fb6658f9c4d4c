/*
 * Follows what a new play takes over from earlier ones. PlayWell reaches something of each kind,
 * saves and restarts; a NewGame whose last argument is true then draws on the record that the save
 * left behind, and one without it starts bare. The remaining tests cut that record short or fill
 * it with ids that no table has.
 */
#include "game/save/take_data.h"

#include "game/data/area_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/data/specialty_town_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"
#include "tests/swallowed.h"

namespace game {
namespace {

class TakeDataTest : public GameTest {
protected:
    static constexpr int32_t JOB = 3;

    // The first unique model that can be taken over, whichever it is. The excluded one has a check
    // of its own through S::GetBosatsu.
    static ChipModel& Heirloom() {
        return *ChipModel::Select([](const ChipModel& model) {
                    return model.Check(ChipModel::FLAG_TAKE) && model.Check(ChipModel::FLAG_UNIQUE) &&
                           model.id_ != ChipModel::ID_VELMO_BOSATSU;
                }).at(0);
    }
    static Character& Regular() { return *Character::travellers_.at(0); }
    static Character& Master() { return *App().GetResidentsList().at(0); }
    static SpecialtyTownData& Quarter() { return **SpecialtyTownData::data().begin(); }

    void PlayWell() {
        NewGame();
        Heirloom().PushNewStock();
        Heirloom().PushNewStock();
        Regular().state_ = Character::STATE_FINDED;
        Regular().repeater_ = 60;
        Master().jobRank_.at(JOB) = Character::JobRanks::Master;
        Quarter().state_ = SpecialtyTownData::STATE_FINDED;
        Map().Build(ChipModel::ID_CHAYA, 10, 12, true);
        Map().BuildingsOf(ChipModel::ID_CHAYA)[0]->level_ = 9;
        Map().Build(Heirloom().id_, 20, 20, 0, true)->Building()->level_ = 9;
        S::GetBosatsu = 1;
        // The record has to be stored before the restart, for the next play can take over only
        // what outlives this run.
        App().SaveGame(false);
        Restart();
    }
};

TEST_F(TakeDataTest, ASecondPlayStartsWithPartOfWhatTheFirstReached) {
    PlayWell();
    NewGame(AreaData::ID_SEA, 1, true);
    // Two were in stock and a third stood in the town, yet a unique model comes over once. Its
    // level 9 arrives as 4, and the 60 of the regular as 12.
    ASSERT_EQ(Heirloom().GetStockNum(), 1) << "its level makes no second one";
    EXPECT_EQ(Heirloom().stocks_[0].Level, 4);
    EXPECT_EQ(Regular().repeater_, 12);
    EXPECT_EQ(Master().jobRank_.at(JOB), Character::JobRanks::Master);
    EXPECT_EQ(Quarter().state_, SpecialtyTownData::STATE_FINDED);
    EXPECT_EQ(ChipModel::Get(ChipModel::ID_VELMO_BOSATSU).GetStockNum(), 1);
    EXPECT_EQ(S::GetBosatsu, 0) << "that of this land is still to be won";

    SaveAndLoad();
    const BuildingView shops = Map().BuildingsOf(ChipModel::ID_CHAYA);
    // The new town may or may not have such a shop standing; without one, the level is found on
    // the stock.
    EXPECT_EQ(shops.empty() ? ChipModel::Get(ChipModel::ID_CHAYA).stocks_.at(0).Level : shops[0]->level_, 4);
}

TEST_F(TakeDataTest, APlayThatTakesNothingOverDoesNotLessenTheRecord) {
    PlayWell();
    NewGame();
    EXPECT_EQ(Heirloom().GetStockNum(), 0);
    EXPECT_NE(Master().jobRank_.at(JOB), Character::JobRanks::Master);
    // This poorer play is saved as well. The third play still gets the 12 made from 60, so the
    // save has not put lower figures over the better ones.
    App().SaveGame(false);

    Restart();
    NewGame(0, 1, true);
    EXPECT_EQ(Heirloom().GetStockNum(), 1);
    EXPECT_EQ(Regular().repeater_, 12);
}

TEST_F(TakeDataTest, WhatCanBeReadOfACutRecordIsKept) {
    PlayWell();
    library::Bytes& record = S::System::binTake.Value();
    record.resize(record.size() - 3);
    // Three bytes are gone from the end, and the fans are still read, with the full 60 that the
    // record holds and not the 12 of a new play.
    EXPECT_EQ(TakeData::Load()->bestFans_.at(Regular().id_), 60);
    EXPECT_SWALLOWED("TakeData");
}

TEST_F(TakeDataTest, RowsThatTheTablesNoLongerHaveArePassedOver) {
    constexpr int32_t GONE = 9999;
    TakeData& take = *App().take_;
    // An unknown id stands once as the key and once in the list of a row that does exist, since
    // both are looked up.
    take.residentsJobs_ = {{GONE, {0}}, {Character::ID_ADVISOR, {GONE}}};
    take.useItemCheck_ = {{GONE, {0}}, {ChipModel::ID_CHAYA, {GONE}}};
    take.buildLevels_ = {{GONE, {9}}};
    NewGame(0, 1, true);
    EXPECT_FALSE(ChipModel::Get(ChipModel::ID_CHAYA).itemUseNum_.Contains(GONE));
}

}  // namespace
}  // namespace game
