/*
 * Takes plays through saving, closing and loading again on a test host whose files and dialogs the
 * tests can reach into. What a play holds is compared in two ways: the packed tables byte for
 * byte, and the lists and S values outside the tables one by one. The file rs/0000 holds the list
 * of saves with their summaries, and each slot has a record of its own beside it, so the two can
 * be damaged or aged apart. A Restart between saving and loading makes sure that the answer comes
 * from the files and not from memory.
 */
#include "game/save/save_manager.h"

#include <map>

#include "framework/core/data/data_format.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/save/new_play.h"
#include "game/save/s.h"
#include "game/save/save_info.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using framework::DataManager;
using framework::DataTable;
using framework::VfSpFormEngine;
using testing::ElementsAre;
using testing::HasSubstr;

class SaveManagerTest : public GameTest {
protected:
    // Keyed by class name, so that a failure can say which table differs. Only tables with a BinId
    // other than -1 take part.
    static std::map<std::string, library::Bytes> PackTables() {
        std::map<std::string, library::Bytes> blocks;
        for (const DataTable* table : DataManager::GetTables()) {
            if (table->GetFormat().BinId != -1) blocks[table->ClassName()] = table->SerializeAll();
        }
        return blocks;
    }

    static void ExpectTables(const std::map<std::string, library::Bytes>& expected) {
        // Goes through the tables of now, and at() throws for one that was not packed before. The
        // blocks are compared inside EXPECT_TRUE, so a failure prints the name and not the bytes.
        for (const auto& [name, block] : PackTables()) EXPECT_TRUE(block == expected.at(name)) << name;
    }

    // Without a frame of it.
    static void MakePlay(int32_t slot, const std::string& name) {
        // Two plays made here with the same name have to come out alike to the byte, so the random
        // numbers must start from the same seed.
        framework::VfUtil::SetRandomSeed(1);
        App().NewGame(slot, {NewPlay{name}});
    }

    // As the player does it: start, the player's own save of the first page, continue.
    void ContinueFromTitle() {
        // Gives up after 20 presses, so a title that never leads to the list of saves fails the
        // test and does not hang it.
        for (int32_t press = 0; press < 20 && TopName() != "SaveForm"; ++press) Press(library::Keys::Select), Frames(8);
        Press(library::Keys::Down);  // from the game's own save to the player's
        Press(library::Keys::Select);
        Frames(8);
        Press(library::Keys::Select);
        Frames(30);
    }

    // Slot 0 lies in rs/0001, since rs/0000 is the list of saves. The result is a reference: what
    // a test assigns to it changes the stored file. A slot that was never saved makes at() throw.
    auto& GetRecord(int32_t slot) { return Host().files.files.at("rs/000" + std::to_string(slot + 1)); }
};

TEST_F(SaveManagerTest, APlayComesBackAsItWasSavedInTheNextRun) {
    NewGame();
    Ticks(4000);
    ItemData::Get(ItemData::ID_SPORTSDRINK).AddStock(3);
    App().townDevelopPrize_.push_back({ItemData::ID_LETTER, 2});
    App().TouchGuide()->Add(TouchGuide::ID_DEVELOP);
    App().SaveGame(false);
    // No tick passes between the save and this snapshot, so the two describe the same moment.
    const auto tables = PackTables();
    const int64_t money = S::Money, time = S::Gametime;
    const int32_t buildings = Map().AllBuildings().size();

    Restart();
    App().LoadGame(SaveManager::SLOT_SAVE1);
    ExpectTables(tables);
    EXPECT_EQ(S::Money, money);
    EXPECT_EQ(S::Gametime, time);
    EXPECT_EQ(Map().AllBuildings().size(), buildings);
    EXPECT_EQ(App().townDevelopPrize_.back().count, 2);
    EXPECT_TRUE(App().TouchGuide()->IsExist(TouchGuide::ID_DEVELOP));
    // The summary is stored apart from the record and can be wrong while the play is right, so it
    // is asked separately.
    EXPECT_EQ(SaveInfo::Load(SaveManager::SLOT_SAVE1).value().money_, money);
}

TEST_F(SaveManagerTest, ClosingTheWindowKeepsTheTownAsItStands) {
    NewGame();
    S::Money = 4321;
    Restart();
    // Nothing here has called a save, so this figure can only come from the closing that is part
    // of Restart.
    EXPECT_EQ(SaveInfo::Load(SaveManager::SLOT_AUTO1).value().money_, 4321);
    LoadGame(SaveManager::SLOT_AUTO1);
    EXPECT_EQ(S::Money, 4321);
}

TEST_F(SaveManagerTest, BuildingsInStockKeepTheirLevelsHoweverMany) {
    NewGame();
    ChipModel& shop = ChipModel::Get(ChipModel::ID_CHAYA);
    for (int32_t i = 0; i < 200; ++i) shop.PushStock(i, 1 + i % 9, 0, "", false);
    SaveAndLoad();
    ASSERT_EQ(shop.stocks_.size(), 200);
    // Entry 197 was pushed with 1 + 197 % 9, and 197 % 9 is 8, which makes 9.
    EXPECT_EQ(shop.stocks_[197].Level, 9);
}

TEST_F(SaveManagerTest, ASaveLoadsIntoTablesThatHaveGainedRowsAndFields) {
    NewGame();
    App().SaveGame(false);
    // The row is added after the save, so neither the saved job table nor the ranks of the saved
    // residents know it. Its id is the old size of the table, the next one as long as the ids run
    // without gaps.
    const int32_t newJob = JobData::Add(static_cast<int32_t>(JobData::data().size())).id_;
    App().LoadGame(SaveManager::SLOT_SAVE1);
    // The load has to lengthen the ranks for the new job; otherwise at() throws here.
    EXPECT_EQ(App().GetResidentsList().at(0)->jobRank_.at(newJob), Character::JobRanks::None);

    const auto onlyStock = []() -> const framework::DataFormat& {
        // Static because the table asks for its format by reference, and a local copy would be
        // gone by then.
        static framework::DataFormat format = ItemData::GetFormat();
        format.Fields = {"stock_"};
        return format;
    };
    DataTable older({.format = onlyStock,
                     .make = []() -> std::unique_ptr<framework::IBaseData> { return std::make_unique<ItemData>(); },
                     .take_over = nullptr,
                     .on_load_all = [] {}});
    // The cast holds because make produces an ItemData for each row of this table.
    static_cast<ItemData&>(older.Add(ItemData::ID_LETTER)).stock_ = 7;
    // Not among the fields of the older table, so reading its block must leave this 4 alone while
    // stock_ turns to 7.
    ItemData::Get(ItemData::ID_LETTER).buyNum_ = 4;
    ItemData::Table().DeserializeAll(older.SerializeAll());
    EXPECT_EQ(ItemData::Get(ItemData::ID_LETTER).stock_, 7);
    EXPECT_EQ(ItemData::Get(ItemData::ID_LETTER).buyNum_, 4);
}

TEST_F(SaveManagerTest, AnAutosaveHasItsOwnSlotAndHoldsTheMomentAtWhichItBegan) {
    NewGame();
    App().SaveGame(false);
    const auto byHand = GetRecord(SaveManager::SLOT_SAVE1);
    S::Money = 4321;
    App().AutoSave();
    // Changed after the autosave began and before its record is looked at: a save that read the
    // money late would hold 9.
    S::Money = 9;
    ASSERT_TRUE(SaveManager::GetInstance().HasKeptAutoSave());
    EXPECT_EQ(SaveInfo::Load(SaveManager::SLOT_AUTO1)->money_, 4321);
    EXPECT_TRUE(GetRecord(SaveManager::SLOT_SAVE1) == byHand);

    App().LoadGame(SaveManager::SLOT_AUTO1);
    EXPECT_EQ(S::Money, 4321);
    // Playing on from the autosave must not turn its slot into the one for saves by hand.
    EXPECT_EQ(SaveManager::GetInstance().GetSaveSlot(false), SaveManager::SLOT_SAVE1);
}

TEST_F(SaveManagerTest, ANewPlayHasNothingOfTheOneBefore) {
    // The measure for the play made below: same name, same seed, with nothing played before it.
    MakePlay(SaveManager::SLOT_SAVE1, "はじめ");
    const auto tables = PackTables();
    const std::vector<int32_t> guides = App().TouchGuide()->GetList();
    const int32_t popups = PopupMessage::Count();
    const std::size_t waiting = App().reservers_.size();

    // A play in another land leaves something behind in the tables and in each list that is
    // checked at the end.
    NewGame(2, 7);
    Ticks(4000);
    App().TouchGuide()->Add(TouchGuide::ID_DEVELOP);
    App().productItems_.emplace_back();
    App().townDevelopPrize_.push_back({ItemData::ID_LETTER, 2});
    App().jobMasterTask_.emplace_back();
    App().Announce("のこり");
    for (ChipModel* model : ChipModel::data()) model->AddItemUseNum(ItemData::Get(ItemData::ID_SPORTSDRINK), 1);

    MakePlay(SaveManager::SLOT_SAVE2, "はじめ");
    ExpectTables(tables);
    // ExpectTables sees only the tables, so what App and the popups hold needs questions of its
    // own.
    EXPECT_EQ(App().TouchGuide()->GetList(), guides);
    EXPECT_EQ(PopupMessage::Count(), popups);
    EXPECT_EQ(App().reservers_.size(), waiting);
    EXPECT_TRUE(App().productItems_.empty());
    EXPECT_TRUE(App().townDevelopPrize_.empty());
    EXPECT_TRUE(App().jobMasterTask_.empty());
}

TEST_F(SaveManagerTest, ADamagedSaveIsRefusedAndItsCopyOfferedWhileOtherSlotsStayWhole) {
    MakePlay(SaveManager::SLOT_SAVE2, "となり");
    App().SaveGame(false);
    // A copy, to be compared once the slot beside it has been damaged and restored.
    const auto neighbour = GetRecord(SaveManager::SLOT_SAVE2);
    NewGame();
    S::Money = 4321;
    SaveAndLoad();  // which makes the copy
    Restart();
    const auto whole = GetRecord(SaveManager::SLOT_SAVE1);

    constexpr int YES = 0, NO = 1;
    auto cut = whole, flipped = whole;
    cut.resize(whole.size() / 2);
    // Changes a single bit and leaves the length as it was, so only a look at the contents can
    // find the damage. The third case below is an empty record.
    flipped[whole.size() / 3] ^= 0x10;
    for (const auto& damaged : {cut, flipped, decltype(cut)()}) {
        GetRecord(SaveManager::SLOT_SAVE1) = damaged;
        Host().dialogs.questions.clear();
        // With this answer the copy is not put back, so the next pass again finds only what it
        // damages itself.
        Host().dialogs.answers = {NO};
        ContinueFromTitle();
        ASSERT_EQ(Host().dialogs.questions.size(), 1);
        EXPECT_THAT(Host().dialogs.questions[0].text, HasSubstr("１つ前のデータへ戻しますか"));
        EXPECT_TRUE(Shows("読み込みに失敗"));
        Restart();
    }

    // The record is still the empty one of the last pass. The Restart that follows proves that the
    // copy went back into the file and not only into the running game.
    Host().dialogs.answers = {YES};
    ContinueFromTitle();
    Restart();
    App().LoadGame(SaveManager::SLOT_SAVE1);
    EXPECT_EQ(S::Money, 4321);
    EXPECT_TRUE(GetRecord(SaveManager::SLOT_SAVE2) == neighbour);
    App().LoadGame(SaveManager::SLOT_SAVE2);
    EXPECT_EQ(S::strName.Value(), "となり");
}

TEST_F(SaveManagerTest, ADamagedSaveIsSentAsItsCopy) {
    NewGame();
    SaveAndLoad();  // which makes the copy
    Restart();
    // Taken while the record is whole. It must come out the same when the record is cut to 1000
    // bytes, and again when its file is gone.
    const library::Bytes sent = VfSpFormEngine::SendSave();
    GetRecord(SaveManager::SLOT_SAVE1).resize(1000);
    EXPECT_TRUE(VfSpFormEngine::SendSave() == sent);
    Host().files.files.erase("rs/0001");
    EXPECT_TRUE(VfSpFormEngine::SendSave() == sent);
}

TEST_F(SaveManagerTest, ReceivedSavesLeaveAloneWhatTheyDoNotHave) {
    const auto get_games = [] {
        std::vector<int32_t> slots;
        for (int32_t slot = 0; slot < SaveManager::SLOT_END; ++slot) {
            if (SaveManager::GetInstance().ExistsGame(slot)) slots.push_back(slot);
        }
        return slots;
    };
    NewGame();
    App().AutoSave();
    ASSERT_TRUE(SaveManager::GetInstance().HasKeptAutoSave());
    // Only the autosave exists at this point. The save by hand is made afterwards, so receiving
    // these bytes must not touch the first slot or its 4321.
    const library::Bytes sent = VfSpFormEngine::SendSave();
    S::Money = 4321;
    App().SaveGame(false);
    VfSpFormEngine::RecvData(sent);
    Restart();
    EXPECT_THAT(get_games(), ElementsAre(SaveManager::SLOT_SAVE1, SaveManager::SLOT_AUTO1));
    LoadGame(SaveManager::SLOT_SAVE1);
    EXPECT_EQ(S::Money, 4321);

    Restart([this] {
        // With the record cut and its copy erased, the first slot has nothing left that could be
        // sent.
        GetRecord(SaveManager::SLOT_SAVE1).resize(1000);
        Host().files.files.erase("rs/0001_backup");
    });
    const library::Bytes rest = VfSpFormEngine::SendSave();
    // An empty device shows what was really sent: a slot that turned up besides the autosave would
    // have been made out of the damaged record.
    Restart([this] { Host().files.files.clear(); });
    VfSpFormEngine::RecvData(rest);
    Restart();
    EXPECT_THAT(get_games(), ElementsAre(SaveManager::SLOT_AUTO1)) << "on an empty device";
}

TEST_F(SaveManagerTest, ASlotWhoseSummaryIsLostIsNotEmptyAndGetsItBack) {
    NewGame();
    App().SaveGame(false);
    // Clears only the summary; the record stays, and ExistsGame has to go by that. The load then
    // writes the summary anew.
    S::System::binSaveInfo(SaveManager::SLOT_SAVE1).Value().clear();
    EXPECT_TRUE(SaveManager::GetInstance().ExistsGame(SaveManager::SLOT_SAVE1));
    EXPECT_FALSE(SaveManager::GetInstance().ExistsGame(SaveManager::SLOT_SAVE2));
    App().LoadGame(SaveManager::SLOT_SAVE1);
    EXPECT_EQ(SaveInfo::Load(SaveManager::SLOT_SAVE1).value().name_, "みやこ");
    // A record that cannot be opened counts as a game, or a new play might be put over it.
    Host().files.closed = {"rs/0002"};
    EXPECT_TRUE(SaveManager::GetInstance().ExistsGame(SaveManager::SLOT_SAVE2)) << "who knows what lies there";
}

// The game was killed after it had written the record, and before the list of saves.
TEST_F(SaveManagerTest, ASummaryOlderThanItsRecordIsRenewedByALoad) {
    NewGame();
    App().SaveGame(false);
    // Keeps the list of the first save, which is laid beside the record of the second to look like
    // a run that stopped between the two writes.
    const auto older_list = Host().files.files.at("rs/0000");
    S::Money = 4321;
    App().SaveGame(false);
    Host().files.files.at("rs/0000") = older_list;
    SaveManager::GetInstance().LoadSystem();
    // Makes sure that the summary really is out of date, without which the rest would prove
    // nothing.
    ASSERT_NE(SaveInfo::Load(SaveManager::SLOT_SAVE1).value().money_, 4321);

    App().LoadGame(SaveManager::SLOT_SAVE1);
    // Reads the list from its file again, so a summary renewed only in memory would not pass.
    SaveManager::GetInstance().LoadSystem();
    EXPECT_EQ(SaveInfo::Load(SaveManager::SLOT_SAVE1).value().money_, 4321);
}

}  // namespace
}  // namespace game
