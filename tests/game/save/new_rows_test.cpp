// What a save of an older version makes of the rows that have been added to the tables since.
#include <map>
#include <set>

#include "framework/core/data/data_format.h"
#include "framework/core/data/data_manager.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/save/new_play.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/io/property.h"
#include "library/io/storage/record_store.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using framework::DataTable;
using library::Bytes;
using library::StreamUtil;

// A table's block: what its fields are, and the rows.
struct Block {
    // The bytes in front of the row count, kept just as they were read, so that Pack can put them
    // back without understanding them.
    Bytes head;
    std::map<int32_t, Bytes> rows;

    // Reads in the order that Pack writes: an integer that is passed over, the number of fields
    // with two strings for each, then the number of rows with an id and the bytes of each. A row
    // without bytes makes value() throw.
    explicit Block(const Bytes& block) {
        library::ByteArrayInputStream stream(block);
        StreamUtil::ReadInt(stream);
        for (int32_t left = StreamUtil::ReadInt(stream); left > 0; --left) {
            for (int32_t text = 0; text < 2; ++text) StreamUtil::ReadString(stream);
        }
        // What is still unread begins with the row count, so the end less Available() is where the
        // head stops: of 100 bytes with 60 unread, the head is the first 40.
        head.assign(block.begin(), block.end() - stream.Available());
        for (int32_t left = StreamUtil::ReadInt(stream); left > 0; --left) {
            const int32_t id = StreamUtil::ReadInt(stream);
            rows[id] = StreamUtil::Read(stream, true).value();
        }
    }
    // The count is taken from the map as it now stands, so rows may be erased first and the block
    // still agrees with itself. Rows come out by rising id, whatever order they were read in.
    Bytes Pack() const {
        library::ByteArrayOutputStream stream;
        stream.Write(head);
        StreamUtil::WriteInt(stream, static_cast<int32_t>(rows.size()));
        for (const auto& [id, row] : rows) {
            StreamUtil::WriteInt(stream, id);
            StreamUtil::Write(stream, row, true);
        }
        return std::move(stream).ToByteArray();
    }
};

class NewRowsTest : public GameTest {
protected:
    // A BinId of -1 stands for no block. Forget looks up each table's bin by this number, so such
    // tables have to be left out.
    static std::vector<DataTable*> SavedTables() {
        std::vector<DataTable*> tables;
        for (DataTable* const table : framework::DataManager::GetTables()) {
            if (table->GetFormat().BinId != -1) tables.push_back(table);
        }
        return tables;
    }
    // The town has them already, so no version can be without them.
    static bool IsInUse(const framework::IBaseData& row) {
        // The casts sort the rows by their type: a row of another table gives null and falls
        // through to the next question. Money is known by its address, since ids repeat from table
        // to table.
        if (const auto* const model = dynamic_cast<const ChipModel*>(&row)) {
            return !Map().BuildingsOf(model->id_).empty() || model->Check(ChipModel::FLAG_GATE);
        }
        const auto* const chara = dynamic_cast<const Character*>(&row);
        return (chara && chara->state_ == Character::STATE_IMMIGRATED) || &row == &ItemData::Get(ItemData::ID_MONEY);
    }
    // The play in the first slot, saved by a version without these rows.
    static void Forget(const std::function<bool(const framework::IBaseData&)>& is_new) {
        library::Property slots;
        Bytes record = library::RecordStore::ReadRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1);
        library::ByteArrayInputStream stream(record);
        slots.Load(stream);
        for (const DataTable* const table : SavedTables()) {
            // A reference into the slots, so that the shortened block assigned below lands in what
            // is written back.
            std::optional<Bytes>& bin = library::At(slots.bins.value(), table->GetFormat().BinId);
            Block block(bin.value());
            // The question is put to the live row of the same id, so the tables must still hold
            // the play that was saved when this runs.
            std::erase_if(block.rows, [&](const auto& row) { return is_new(*table->Find(row.first)); });
            bin = block.Pack();
        }
        Bytes older = slots.ToByteArray();
        // The record goes on after the properties. Available() still counts what Load left unread,
        // and those bytes are carried over unchanged.
        older.insert(older.end(), record.end() - stream.Available(), record.end());
        library::RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SAVE1, older);
    }
};

TEST_F(NewRowsTest, AnOldSaveMakesOfEachWhatANewPlayDoes) {
    constexpr int32_t PARTS = 4;  // each is new once, beside rows that are not
    for (const int32_t land : {0, 1}) {
        for (int32_t part = 0; part < PARTS; ++part) {
            App().NewGame(SaveManager::SLOT_SAVE1, {NewPlay{.name = "京", .area = land}});
            // Packed before anything is forgotten, this is what a new play makes of each row and
            // so what the load has to arrive at.
            std::map<const DataTable*, Block> expected;
            for (const DataTable* const table : SavedTables()) expected.emplace(table, table->SerializeAll());
            App().SaveGame(false);
            // Part 1 forgets the ids 1, 5, 9 and so on, as far as they are not in use, and keeps
            // their neighbours.
            Forget([=](const framework::IBaseData& row) { return row.id_ % PARTS == part && !IsInUse(row); });
            App().LoadGame(SaveManager::SLOT_SAVE1);
            for (const auto& [table, block] : expected) {
                const Block loaded(table->SerializeAll());
                for (const auto& [id, row] : block.rows) {
                    EXPECT_TRUE(loaded.rows.at(id) == row)
                        << "land " << land << ": " << table->ClassName() << " " << id << " " << table->Find(id)->name_;
                }
            }
        }
    }
}

// The day on which requests are revealed is long gone.
TEST_F(NewRowsTest, ARequestThatIsThereFromTheStartComesLate) {
    NewGame();
    // Set before saving, so that the loaded play is one in which requests have already begun.
    App().On(SaveData::FLAG_QUEST);
    App().SaveGame(false);
    const auto is_first = [](const framework::IBaseData& row) {
        // The type is asked first, because the same flag may mean something else in another table.
        return dynamic_cast<const QuestData*>(&row) && row.Check(QuestData::FLAG_INIT_FIND);
    };
    Forget(is_first);
    App().LoadGame(SaveManager::SLOT_SAVE1);
    int32_t count = 0;
    for (const QuestData* const quest : QuestData::data()) {
        if (!is_first(*quest)) continue;
        ++count;
        EXPECT_EQ(quest->state_, QuestData::STATE_FINDED) << quest->name_;
    }
    // Without a single such request the loop above would pass with nothing looked at.
    EXPECT_GT(count, 0);
}

}  // namespace
}  // namespace game
