/*
 * Loads small tables from text and checks the rows, their lookup by id and name, and the place
 * named in error messages. The Manager tests then go through a game: all tables are loaded from an
 * archive, a new game resets the fields of play, and a table is written to a block of bytes and
 * read back. Tables are static and outlive a test, so each test loads what it needs first. The
 * last tests feed in blocks of other versions and damaged data.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/data/data_pointer.h"
#include "framework/script/script_data.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/types/scope_exit.h"
#include "tests/fuzz.h"

namespace framework {
namespace {

using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::StreamUtil;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

// A row with both kinds of fields: columns that come from the text, and fields of play that start
// with the values given here. The two enumerators after None are 0 and 1.
class ItemRow : public BaseData<ItemRow> {
public:
    enum class Kind { None = -1, Food, Tool };

    Kind kind_ = Kind::None;
    int32_t price_ = 7;
    std::vector<int32_t> effects_;
    std::shared_ptr<ScriptData> script_;
    // Of a play.
    int32_t stock_ = 3;
    Kind found_ = Kind::None;
    bool sold_ = false;
    int64_t earned_ = 0;
    std::vector<int32_t> uses_;
    ItemRow* partner_ = nullptr;
    int32_t extra_ = 0;  // saved by the row itself

    static const DataFormat& GetFormat();
    static void OnLoadAll() { ++loads; }
    // Grows over all tests of a run, so a test can only compare it with an earlier value.
    static inline int loads = 0;
    void OnNewGame() override { extra_ = 100; }
    // Comes after the listed fields in a saved row. OnDeserialize has to read exactly as much as
    // is written here.
    void OnSerialize(library::OutputStream& stream) override { StreamUtil::WriteInt(stream, extra_); }
    void OnDeserialize(library::InputStream& stream) override { extra_ = StreamUtil::ReadInt(stream); }
};
DATA_ENUM(ItemRow::Kind, None, Food, Tool);

const DataFormat& ItemRow::GetFormat() {
    // The first 4 fields are columns, in the order of the text; the others belong to a play. The
    // last list names what is saved, so partner_ is reset by a new game but not written to a save.
    static const DataFormat format{
        DATA_FIELDS(ItemRow, kind_, price_, effects_, script_, stock_, found_, sold_, earned_, uses_, partner_),
        "items.txt",
        DataLoad::FieldOrder,
        4,
        {"stock_", "found_", "sold_", "earned_", "uses_"}};
    return format;
}

class NamedRow : public BaseData<NamedRow> {
public:
    std::string text;
    int32_t price_ = 0;
    static const DataFormat& GetFormat() {
        // Columns are found by their heading, where price stands for price_.
        static const DataFormat format{DATA_FIELDS(NamedRow, text, price_), "named.txt", DataLoad::FieldName};
        return format;
    }
};

class TalkData : public BaseData<TalkData> {
public:
    int32_t next_ = 0;
    std::vector<std::string> text_;
    static const DataFormat& GetFormat() {
        static const DataFormat format{DATA_FIELDS(TalkData, next_, text_), "talks.txt"};
        return format;
    }
};

class EventMessageData : public BaseData<EventMessageData> {
public:
    std::vector<int32_t> type_;
    std::vector<std::string> text_;
    static const DataFormat& GetFormat() {
        static const DataFormat format{DATA_FIELDS(EventMessageData, type_, text_), "evtmsgs.txt"};
        return format;
    }
};

// Ids with gaps, sort values running against them, a kind by name and one by number, and a line
// that ends in a carriage return.
constexpr std::string_view ITEMS =
    "@id\t@sort\t@name\t@flag\tkind\tprice\teffects\tscript\n"
    "0\t5\trice\t1\tFood\t10\t1,2\t\r\n"
    "2\t4\thoe\t6\t1\t20\t\t\n"
    "5\t3\tlamp\t0\tNone\t30\t3\t\n";

TEST(DataTable, HasARowForEachId) {
    ItemRow::Table().LoadAll(ITEMS);
    // One slot for each id from 0 to the highest, 5. Ids without a row hold null, and an index
    // past the end throws.
    EXPECT_EQ(ItemRow::data().size(), 6u);
    EXPECT_EQ(ItemRow::data()[1], nullptr);
    EXPECT_THROW(ItemRow::data()[6], library::RangeError);
    const ItemRow& hoe = *ItemRow::data()[2];
    EXPECT_EQ(hoe.sort_, 4);
    EXPECT_EQ(hoe.kind_, ItemRow::Kind::Tool);
    EXPECT_EQ(hoe.price_, 20);
    // The flag 6 is 4 + 2, so bit 4 is set and bit 1 is not.
    EXPECT_TRUE(hoe.Check(4));
    EXPECT_FALSE(hoe.Check(1));
    std::vector<std::string> names;
    // Goes by id and skips empty slots. A row added on the way is still reached, so the loop must
    // not depend on where the table ended when it began.
    for (const ItemRow* row : ItemRow::data()) {
        names.push_back(row->name_);
        if (row->id_ == 5) ItemRow::Add(7).name_ = "new";
    }
    EXPECT_THAT(names, ElementsAre("rice", "hoe", "lamp", "new"));
    EXPECT_EQ((*std::ranges::find(ItemRow::data(), 4, &ItemRow::sort_))->name_, "hoe");
    // The script cell of this row is empty, yet the object is there and knows its row and field.
    EXPECT_EQ(hoe.script_->BelongData, &hoe);
    EXPECT_EQ(hoe.script_->BelongField, "script_");
}

// Whoever starts the game a hundred times in a day keeps one set of rows, and nobody's pointer goes stale.
TEST(DataTable, ARowThatIsLoadedAgainIsTheSameOneAnew) {
    ItemRow::Table().LoadAll(ITEMS);
    ItemRow* const hoe = ItemRow::FromId(2);
    hoe->stock_ = 99;
    hoe->uses_ = {1};
    // Only id 2 is in this text. Its row keeps its address but gets new columns and fresh fields
    // of play, while the other ids become empty.
    ItemRow::Table().LoadAll("@id\t@sort\t@name\t@flag\tkind\tprice\teffects\tscript\n2\t4\tspade\t6\t1\t20\t\t\n");
    EXPECT_EQ(ItemRow::FromId(2), hoe);
    EXPECT_EQ(hoe->name_, "spade");
    EXPECT_EQ(hoe->stock_, 3);
    EXPECT_THAT(hoe->uses_, testing::IsEmpty());
    EXPECT_EQ(hoe->script_->BelongData, hoe);
    EXPECT_EQ(ItemRow::FromId(5), nullptr);
}

TEST(DataTable, FindsRowsByName) {
    ItemRow::Table().LoadAll(ITEMS);
    int32_t id = 0;
    EXPECT_EQ(ItemRow::GetId("lamp"), 5);
    // An empty name is not searched for; the given value comes back.
    EXPECT_EQ(ItemRow::GetId("", 7), 7);
    EXPECT_FALSE(ItemRow::TryGetId("Lamp", id));
    // A miss overwrites the 0 with -1.
    EXPECT_EQ(id, -1);
    EXPECT_THAT([] { ItemRow::GetId("cart"); },
                ThrowsMessage<library::Error>("ItemRow に\"cart\"と一致するデータが見つかりません。"));
    // Null both for a gap and for an id past the end, where data()[...] would throw.
    EXPECT_EQ(ItemRow::FromId(1), nullptr);
    EXPECT_EQ(ItemRow::FromId(99), nullptr);
    EXPECT_EQ(ItemRow::FromId(5)->ToId(), 5);
}

TEST(DataTable, ALaterRowReplacesOneWithTheSameId) {
    ItemRow::Table().LoadAll("@id\t@sort\t@name\n1\t0\ta\n1\t0\tb\n");
    EXPECT_EQ(ItemRow::data()[1]->name_, "b");
    // A heading without rows empties the table.
    ItemRow::Table().LoadAll("@id\t@sort\n");
    EXPECT_TRUE(ItemRow::data().empty());
}

TEST(DataTable, BindsColumnsByName) {
    // The columns stand in another order, and one that fits no field is passed over.
    NamedRow::Table().LoadAll("@id\tnothing\tprice\ttext\t@flag\n3\tx\t8\tこんにちは\t9\n");
    EXPECT_EQ(NamedRow::data()[3]->price_, 8);
    EXPECT_EQ(NamedRow::data()[3]->text, "こんにちは");
    EXPECT_EQ(NamedRow::data()[3]->flag_, 9);
}

TEST(DataTable, SaysWhereAFaultIs) {
    // ThrowsMessage wants something to call, so load returns a function. It keeps only a view,
    // which is enough for literals.
    const auto load = [](std::string_view text) { return [text] { ItemRow::Table().LoadAll(text); }; };
    using library::Error;
    EXPECT_THAT(load("0\t1\n"),
                ThrowsMessage<Error>(HasSubstr("ItemRow:定義データのヘッダにフィールド情報が存在しません")));
    EXPECT_THAT(load("@id\t@sort\t@name\t@flag\n0\t0\ta\t0\tFood\t1\n1\t0\tb\t0\tFood\tx\n"),
                ThrowsMessage<Error>("items.txt:3: column 6 (ItemRow.price_): no number: x"));
    EXPECT_THAT(load("@id\t@sort\t@name\t@flag\n0\t0\ta\t0\tWood\n"),
                ThrowsMessage<Error>(HasSubstr("(ItemRow.kind_)")));
    // An empty line is not skipped: it is a row whose id is missing.
    EXPECT_THAT(load("@id\t@sort\n\n"), ThrowsMessage<Error>(HasSubstr("items.txt:2: column 1 (ItemRow.id_)")));
    // This message counts rows from 0 and without the heading, so the second row is number 1.
    EXPECT_THAT(load("@id\t@sort\n0\t1\n-1\t2\n"), ThrowsMessage<Error>(HasSubstr("1番目のデータIDが -1 です。")));
    // Such an id must fail before the table tries to make two billion slots.
    EXPECT_THAT(load("@id\t@sort\n2000000000\t1\n"), ThrowsMessage<Error>(HasSubstr("2000000000")));
}

TEST(DataTable, JoinsLongTextsAgain) {
    // Each cell from text on is one page. Commas inside it stay, the one at its very start goes,
    // and %2C is decoded.
    TalkData::Table().LoadAll(
        "@id\t@sort\t@name\t@flag\tnext\ttext\n"
        "0\t0\ta\t0\t1\t,one, two,,three\tpage%2C2\tpage 3\n");
    EXPECT_THAT(TalkData::data()[0]->text_, ElementsAre("one, two,,three", "page,2", "page 3"));

    // The number of types decides. With one, the whole cell is a single text; with two, it is
    // split at its commas and the empty part is dropped. Text without any type is an error.
    EventMessageData::Table().LoadAll(
        "@id\t@sort\t@name\t@flag\ttype\ttext\n"
        "0\t0\ta\t0\t5\ta,b,c\n"
        "1\t0\tb\t0\t5,6\ta,,c\n");
    EXPECT_THAT(EventMessageData::data()[0]->text_, ElementsAre("a,b,c"));
    EXPECT_THAT(EventMessageData::data()[1]->text_, ElementsAre("a", "c"));
    EXPECT_THROW(EventMessageData::Table().LoadAll("@id\t@sort\t@name\t@flag\ttype\ttext\n0\t0\ta\t0\t\ta\n"),
                 library::Error);
}

Bytes MakeArchive() {
    library::JarDeflater jar;
    const auto add = [&](std::string_view name, std::string_view text) {
        jar.Add(name, std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
    };
    // Starts with a byte order mark, which must not become part of the first heading.
    add("items.txt", "\xEF\xBB\xBF" + std::string(ITEMS));
    add("named.txt", "@id\ttext\n0\ta\n");
    add("strtbl.txt", "");
    return jar.ToByteArray();
}

class Manager : public testing::Test {
protected:
    // A member, so the host exists before the constructor loads anything and until the destructor
    // is done.
    engine::TestHost host_;

    Manager() {
        DataManager::SetTables<NamedRow, ItemRow>();
        DataManager::Init();
        DataManager::LoadAllData(MakeArchive());
    }
    // The manager keeps its tables beyond the fixture, so they are taken out again for the next
    // test.
    ~Manager() override { DataManager::SetTables({}); }
};

TEST_F(Manager, LoadsAllTables) {
    EXPECT_EQ(NamedRow::data()[0]->text, "a");
    // Tables are looked up with the data. prefix; the bare class name finds nothing.
    EXPECT_EQ(DataManager::FindTable("data.ItemRow"), &ItemRow::Table());
    EXPECT_EQ(DataManager::FindTable("ItemRow"), nullptr);
    const int loads = ItemRow::loads;
    DataManager::LoadAllData(MakeArchive());
    EXPECT_EQ(ItemRow::loads, loads + 1);
    // An archive without the expected files is an error.
    EXPECT_THROW(DataManager::LoadAllData(library::JarDeflater().ToByteArray()), library::Error);
}

TEST_F(Manager, RefusesTwoTablesInOneSlot) {
    EXPECT_TRUE(library::Config::DEBUG);
    DataManager::SetTables({&ItemRow::Table(), &NamedRow::Table(), &ItemRow::Table()});
    EXPECT_THAT([] { DataManager::Init(); },
                ThrowsMessage<library::Error>("ItemRow と ItemRow に同じ保存先が設定されています。"));
}

TEST_F(Manager, ANewGameRestoresWhatIsNoColumn) {
    ItemRow& rice = *ItemRow::data()[0];
    rice.stock_ = 50;
    rice.sold_ = rice.new_ = true;
    rice.uses_ = {1};
    rice.partner_ = &rice;
    rice.price_ = 99;
    // Fields that are no column go back to their initial values, while price_ keeps even a changed
    // value. extra_ is in no list and gets its 100 from OnNewGame.
    DataManager::NewGame();
    EXPECT_EQ(rice.stock_, 3);
    EXPECT_FALSE(rice.sold_ || rice.new_);
    EXPECT_THAT(rice.uses_, testing::IsEmpty());
    EXPECT_EQ(rice.partner_, nullptr);
    EXPECT_EQ(rice.price_, 99);  // a column
    EXPECT_EQ(rice.extra_, 100);
}

TEST_F(Manager, ANewGameKeepsWhatDiffersBetweenRows) {
    ItemRow::data()[0]->partner_ = ItemRow::data()[2];
    // Takes the present values as the initial ones. Without this call the new game would set
    // partner_ back to null, as in the test before.
    ItemRow::Table().UpdateInitialValues();
    DataManager::NewGame();
    EXPECT_EQ(ItemRow::data()[0]->partner_, ItemRow::data()[2]);
}

TEST_F(Manager, SavesAndLoadsATable) {
    ItemRow& hoe = *ItemRow::data()[2];
    hoe.new_ = true;
    hoe.stock_ = 8;
    hoe.found_ = ItemRow::Kind::Tool;
    // Too large for 32 bits, so a field cut short on the way would show.
    hoe.earned_ = 5000000000;
    hoe.uses_ = {4, 5};
    hoe.extra_ = 6;
    const Bytes block = ItemRow::Table().SerializeAll();

    ByteArrayInputStream stream(block);
    // A block begins with the number of slots and of fields, then has a type name and a field name
    // for each field. Both are compared here because existing saves hold them.
    EXPECT_EQ(StreamUtil::ReadInt(stream), 6);  // slots
    EXPECT_EQ(StreamUtil::ReadInt(stream), 5);  // fields
    EXPECT_EQ(StreamUtil::ReadString(stream), "System.Int32");
    EXPECT_EQ(StreamUtil::ReadString(stream), "stock_");
    EXPECT_EQ(StreamUtil::ReadString(stream), "data.ItemRow+Kind");

    // Resets the rows, so that the values checked below can only come from the block.
    DataManager::NewGame();
    EXPECT_EQ(hoe.stock_, 3);
    ItemRow::Table().DeserializeAll(block);
    EXPECT_TRUE(hoe.new_);
    EXPECT_EQ(hoe.stock_, 8);
    EXPECT_EQ(hoe.found_, ItemRow::Kind::Tool);
    EXPECT_EQ(hoe.earned_, 5000000000);
    EXPECT_THAT(hoe.uses_, ElementsAre(4, 5));
    EXPECT_EQ(hoe.extra_, 6);
    EXPECT_EQ(ItemRow::data()[0]->stock_, 3);
}

// A block with one row, as another version of the game wrote it.
Bytes MakeBlock(int32_t slots, std::vector<std::pair<std::string, std::string>> fields, int32_t id, const Bytes& row) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, slots);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(fields.size()));
    for (const auto& [type, name] : fields) {
        StreamUtil::WriteString(stream, type);
        StreamUtil::WriteString(stream, name);
    }
    // The number of rows, then the id of the one row before its bytes.
    StreamUtil::WriteInt(stream, 1);
    StreamUtil::WriteInt(stream, id);
    StreamUtil::Write(stream, row, true);
    return stream.ToByteArray();
}

TEST_F(Manager, LoadsSavesOfOtherVersions) {
    // A field that is gone, an enumeration that is gone, and a counter that has become larger.
    const std::vector<std::pair<std::string, std::string>> fields = {
        {"System.Int32[]", "gone_"}, {"data.ItemRow+Gone", "gone2_"}, {"System.Int32", "earned_"}};
    // After two leading bytes come numbers of four bytes, high byte first: a count of 1 and the
    // entry 9 for gone_, 7 for gone2_, 5 for earned_, and 77 for OnDeserialize. The fields that
    // are gone must be skipped by exactly their size, or 5 and 77 would be read from the wrong
    // place.
    const Bytes row = {1, 1, 0, 0, 0, 1, 0, 0, 0, 9, 0, 0, 0, 7, 0, 0, 0, 5, 0, 0, 0, 77};
    // The block has more slots than the table, which grows from 6 to 12 and gets a new row at 11.
    ItemRow::Table().DeserializeAll(MakeBlock(12, fields, 11, row));
    EXPECT_EQ(ItemRow::data().size(), 12u);
    EXPECT_EQ(ItemRow::data()[11]->id_, 11);
    EXPECT_EQ(ItemRow::data()[11]->earned_, 5);
    EXPECT_EQ(ItemRow::data()[11]->extra_, 77);

    // An id past the slots is passed over quietly, but a negative one, tried next, is an error.
    ItemRow::Table().DeserializeAll(MakeBlock(12, fields, 15, row));  // no such slot
    EXPECT_EQ(ItemRow::data().size(), 12u);
    EXPECT_THROW(ItemRow::Table().DeserializeAll(MakeBlock(12, fields, -1, row)), library::Error);
    // A field that still exists must have a type that fits. A type that is not known at all, as in
    // the next line, cannot be skipped, since its size is not known either.
    EXPECT_THROW(ItemRow::Table().DeserializeAll(MakeBlock(12, {{"System.String", "stock_"}}, 1, row)), library::Error);
    EXPECT_THROW(ItemRow::Table().DeserializeAll(MakeBlock(12, {{"engine.Window", "w_"}}, 1, row)), library::Error);
    // The first four bytes ask for 2130706432 slots, which must be refused and not allocated.
    EXPECT_THROW(ItemRow::Table().DeserializeAll(Bytes{0x7F, 0, 0, 0, 0, 0, 0, 0}), library::Error);
}

TEST_F(Manager, AnEmptyTableSavesFourBytes) {
    ItemRow::Table().LoadAll("@id\t@sort\n");
    // Just the slot count of 0, with no field list behind it. Loading accepts this and also no
    // bytes at all.
    EXPECT_EQ(ItemRow::Table().SerializeAll(), Bytes(4));
    ItemRow::Table().DeserializeAll(Bytes(4));
    ItemRow::Table().DeserializeAll(Bytes());
}

TEST_F(Manager, SurvivesDamage) {
    library::Config::PRINT = false;
    // Switches printing on again however the test is left.
    const library::ScopeExit print([] { library::Config::PRINT = true; });
    // Gives the block a list, so that damage can also hit a length.
    ItemRow::data()[2]->uses_ = {1, 2, 3};
    library::Fuzz({ItemRow::Table().SerializeAll()}, [](std::span<const uint8_t> bytes) {
        // Each damaged block meets an empty table, so rows from the round before cannot hide or
        // cause a failure.
        ItemRow::Table().Clear();
        ItemRow::Table().DeserializeAll(bytes);
    });
    const auto bytes = [](std::string_view text) { return Bytes(text.begin(), text.end()); };
    // Both texts go to both tables, so each also gets the headings of the other.
    library::Fuzz({bytes(ITEMS), bytes("@id\ttext\n0\ta\n")}, [](std::span<const uint8_t> bytes) {
        const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        ItemRow::Table().Clear();
        ItemRow::Table().LoadAll(text);
        NamedRow::Table().LoadAll(text);
    });
}

}  // namespace
}  // namespace framework
