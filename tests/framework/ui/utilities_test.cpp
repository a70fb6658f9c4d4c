// Chance, numbers, data packs and registries: what needs no screen.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/testing/test_host.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/types.h"
#include "framework/ui/seb_set.h"
#include "framework/ui/vf_common_control.h"
#include "framework/ui/vf_data_list.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/core/vf_util.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/media/resource_manager.h"
#include "library/media/text_table.h"
#include "library/types/geometry/dir.h"
#include "library/types/scope_exit.h"

namespace framework {
namespace {

using library::Bytes;
using library::Dir;
using library::Location;
using library::StreamUtil;
using testing::ElementsAre;

// --- Chance -------------------------------------------------------------------------------------------------

class Chance : public testing::Test {
protected:
    // The table is static state, so it is emptied after each test; a filled one would go on
    // feeding fixed numbers to later draws.
    ~Chance() override { VfUtil::SetRandomTable({}); }
    static std::vector<int32_t> Draw(int count) {
        std::vector<int32_t> draws;
        while (count-- > 0) draws.push_back(VfUtil::Random(0));
        return draws;
    }
    engine::TestHost host;
};

TEST_F(Chance, ATableGoesRoundAndGivesMagnitudes) {
    // Three draws from two entries start again at the front: 7 % 5 = 2, |-3| % 5 = 3, then 7 once
    // more. The sign of the limit does not count either: |-3| % |-2| = 1.
    VfUtil::SetRandomTable({7, -3});
    for (const int32_t expected : {2, 3, 2}) EXPECT_EQ(VfUtil::Random(5), expected);
    EXPECT_EQ(VfUtil::Random(-2), 1);
    // A 32-bit draw keeps the low half of the first entry, 9, and a 64-bit draw the whole.
    // INT32_MIN has no positive counterpart in 32 bits, yet must not come out negative.
    VfUtil::SetRandomTable({0x100000009, INT32_MIN, INT32_MIN});
    EXPECT_EQ(VfUtil::Random(0), 9);
    EXPECT_EQ(VfUtil::Random(-1), 0);
    EXPECT_GE(VfUtil::Random(0), 0);
    EXPECT_EQ(VfUtil::Random(int64_t{0}), 0x100000009);
}

TEST_F(Chance, WhatFollowsABracketDoesNotDependOnItsDraws) {
    // The argument is the number of draws made at each of the two depths. The third pop has no
    // push of its own, and even after it the last four draws must not depend on that number.
    const auto play = [](int inside) {
        VfUtil::SetRandomSeed(794);
        VfUtil::PushRandomSeed(1);
        VfUtil::PushRandomSeed(2);
        Draw(inside);
        VfUtil::PopRandomSeed();
        Draw(inside);
        VfUtil::PopRandomSeed();
        VfUtil::PopRandomSeed();
        return Draw(4);
    };
    EXPECT_EQ(play(0), play(9));
    VfUtil::SetRandomSeed(1);
    const std::vector<int32_t> seeded = Draw(4);
    EXPECT_NE(play(0), seeded);
    VfUtil::PushRandomSeed(1);
    EXPECT_EQ(Draw(4), seeded);
    VfUtil::PopRandomSeed();
}

TEST_F(Chance, AChoiceFallsByItsWeights) {
    // The weights add up to 6 and the draw is taken modulo that: 0 and 1 fall to index 1, 2 to 5
    // to index 3, and 6 wraps to 0. A weight of 0 takes no share.
    VfUtil::SetRandomTable({0, 1, 2, 5, 6});
    for (const int32_t expected : {1, 1, 3, 3, 1}) EXPECT_EQ(VfUtil::RandomChoice({0, 2, 0, 4}), expected);
    EXPECT_EQ(VfUtil::RandomChoice({0, 0}), -1);
    EXPECT_EQ(VfUtil::RandomChoice(std::vector<int32_t>()), -1);
    // The second argument picks the column of the weights, here 0, INT32_MAX and INT32_MAX. Their
    // sum does not fit into 32 bits, and a small draw from the table belongs to row 1.
    EXPECT_EQ(VfUtil::RandomChoice(std::vector<std::vector<int32_t>>{{9, 0}, {0, INT32_MAX}, {0, INT32_MAX}}, 1), 1);
}

TEST_F(Chance, TheLogIsWrittenAsATable) {
    VfUtil::BeginRandomLogger();
    std::string expected;
    for (const int32_t draw : Draw(17)) {
        char number[16];
        std::snprintf(number, sizeof number, "0x%08x,", draw);
        // Each number takes 11 characters, so 16 * 11 is the length of a full first line, and the
        // break comes before the 17th number.
        expected += (expected.size() == 16 * 11 ? "\n" : "") + std::string(number);
    }
    // A number from a table is handed out but not logged, so the expected text stops at the 17
    // draws.
    VfUtil::SetRandomTable({1});
    Draw(1);
    EXPECT_EQ(VfUtil::EndRandomLogger(), expected);
    EXPECT_EQ(VfUtil::EndRandomLogger(), "");
}

// --- Numbers ------------------------------------------------------------------------------------------------

TEST(Numbers, PricesKeepTheirFirstDigits) {
    // Digits are cut off toward zero, not rounded to the nearest: 999 gives 990. Two digits are
    // kept up to 12345, three in the longer values here.
    const std::pair<int64_t, int64_t> cases[] = {{9, 9},
                                                 {99, 99},
                                                 {999, 990},
                                                 {12345, 12000},
                                                 {-12345, -12000},
                                                 {123456, 123000},
                                                 {INT64_MIN, -9'220'000'000'000'000'000}};
    for (const auto& [value, rounded] : cases) EXPECT_EQ(VfUtil::GetRoundValue(value), rounded);
    // 100 + 33 * 9 + 7 * 9 * 9 = 964; with the flag the last digit is cut off as well, which
    // leaves 960.
    EXPECT_EQ(VfUtil::GetRiseValue(100, 33, 7, 9, false), 964);
    EXPECT_EQ(VfUtil::GetRiseValue(100, 33, 7, 9, true), 960);
    // Level 1 is the base and adds nothing. Level 11 is ten steps: 10 + 0.7 * 10 + 0.5 * 100 = 67.
    EXPECT_EQ(VfUtil::GetLevelValue(10, 5, 0, 1), 10);
    EXPECT_EQ(VfUtil::GetLevelValue(10, 0.7f, 0.5f, 11), 67);
    // Four steps of 1e9 make 4e9, more than int32_t holds. With a 32-bit level the result stops at
    // 1e9; a 64-bit level gives the full sum.
    EXPECT_EQ(VfUtil::GetLevelValue(0, 1e9f, 0, 5), 1'000'000'000);
    EXPECT_EQ(VfUtil::GetLevelValue(0, 1e9f, 0, int64_t{5}), 4'000'000'000);
}

TEST(Numbers, AreWrittenAndRead) {
    EXPECT_EQ(VfUtil::Comma(999), "999");
    EXPECT_EQ(VfUtil::Comma(-100), "-100");
    EXPECT_EQ(VfUtil::Comma(-1000), "-1,000");
    EXPECT_EQ(VfUtil::Comma(INT64_MIN), "-9,223,372,036,854,775,808");
    // From the inside out the separators are , & @ # and $. The doubled & encloses an empty list,
    // which is kept, whereas an empty place between commas is an error.
    EXPECT_EQ(VfUtil::GetInt5Array("1,-2&&3@4#5$6"),
              (decltype(VfUtil::GetInt5Array("")){{{{{1, -2}, {}, {3}}, {{4}}}, {{{5}}}}, {{{{6}}}}}));
    for (const char* text : {"1,x", "1,,2"}) EXPECT_THROW(VfUtil::GetIntArray(text), library::Error) << text;
}

TEST(Numbers, WhatIsNoNumberLiesBelowAll) {
    // NaN compares false with every number, so the order of comparisons decides. It has to act as
    // the smallest value: Clamp lifts it to the lower bound, Max drops it and Min keeps it.
    const float nan = std::numeric_limits<float>::quiet_NaN();
    EXPECT_EQ(VfUtil::Clamp(nan, 1, 2), 1);
    EXPECT_EQ(VfUtil::Max(nan, -5), -5);
    EXPECT_TRUE(std::isnan(VfUtil::Min(3.0f, nan)));
    EXPECT_EQ(VfUtil::Clamp(5, 9, 1), 9);
}

TEST(Ground, IsSeenFromAboveAndTurned) {
    EXPECT_EQ(VfUtil::GetTopView(-3, 5), library::Point(7, 6));
    EXPECT_EQ(VfUtil::GetIsometricView(7, 6), library::Point(-3, 4));
    EXPECT_THAT(VfUtil::GetCrossPointIsometric(0, 0, 40, 0),
                ElementsAre(library::PointF(20, 10), library::PointF(20, -10)));
    const Location cell(1, 0, 2);
    // On a map 4 wide and 3 high a quarter turn takes (x, y) to (3 - 1 - y, x), so (1, 0) becomes
    // (2, 1). Negative turns go the other way.
    EXPECT_EQ(VfUtil::GetRotateLocation(1, cell, 4, 3), Location(2, 1));
    EXPECT_EQ(VfUtil::GetRotateLocation(2, cell, 4, 3), Location(2, 2));
    EXPECT_EQ(VfUtil::GetRotateLocation(-1, cell, 4, 3), Location(0, 2));
    EXPECT_EQ(VfUtil::GetRotateLocation(4, cell, 4, 3), cell);
}

TEST(Columns, ShareWhatIsLeft) {
    const auto edges = [](const VfUtil::DivisionArea& area) { return std::pair(area.Left, area.Right); };
    // Two gaps of 10 leave 80 for three columns, 26 each, so the third starts at 2 * 36 = 72. The
    // flag gives the 2 left over to the last column.
    EXPECT_EQ(edges(VfUtil::GetDivisionArea(0, 100, 10, 2, 3)), std::pair(72, 98));
    EXPECT_EQ(edges(VfUtil::GetDivisionArea(0, 100, 10, 2, 3, true)), std::pair(72, 100));
    // A given width is a percentage of the equal share: 200 of 40 is 80, and the two others split
    // the remaining 40. In the next case -1 sets no width; the fifth column takes 40 of 70, the
    // others 5 each.
    EXPECT_EQ(edges(VfUtil::GetDivisionArea(10, 130, 0, 1, 3, false, {200})), std::pair(90, 110));
    EXPECT_EQ(edges(VfUtil::GetDivisionArea(0, 70, 0, 6, 7, false, {-1, -1, -1, -1, 400})), std::pair(65, 70));
}

// --- Data packs ---------------------------------------------------------------------------------------------

struct Ware : BaseData<Ware> {
    int32_t price_ = 0;
    static const DataFormat& GetFormat() {
        static const DataFormat format{DATA_FIELDS(Ware, price_), "wares.txt"};
        return format;
    }
};

struct Letter {
    std::string text;
    void Serialize(library::OutputStream& stream) const { StreamUtil::WriteString(stream, text); }
    void Deserialize(library::InputStream& stream) { text = StreamUtil::ReadString(stream).value_or(""); }
};

struct Pack : VfDataPackOf<Pack> {};
using Packs = std::vector<Pack::Ptr>;

class DataPacks : public testing::Test {
protected:
    // Rows 0 and 2 leave a hole at id 1, which the tests of ids rely on.
    DataPacks() {
        InitFramework();
        Types::DataPack.Set<Pack>();
        VfDataPack::RegistType<Letter>("test.Letter");
        DataManager::SetTables<Ware>();
        Ware::Add(0).name_ = "茶";
        Ware::Add(2).name_ = "扇";
    }
    // These settings are static and must not reach the next test. A load that throws does not get
    // to its final step, so what it may have queued is dropped here.
    ~DataPacks() override {
        StreamUtil::ClearFinalDeserialize();
        library::TextTable::Clear();
        DataManager::SetTables({});
        Ware::Table().Clear();
        InitFramework();
    }

    // Objects that packs point at are collected between BeginSerialize and EndSerialize and
    // returned as a block of their own; the stream holds an index to them. Load needs both parts
    // from the same Save.
    void Save(const Packs& packs) {
        library::ByteArrayOutputStream stream;
        VfDataPack::BeginSerialize();
        for (const Pack::Ptr& pack : packs) pack->Serialize(stream);
        shared = VfDataPack::EndSerialize();
        bytes = stream.ToByteArray();
    }
    // Each target starts with a count of 9 and a Sort of 77, so that a field that was read can be
    // told from one left alone. References are complete after the final step.
    Packs Load() const {
        library::ByteArrayInputStream stream(bytes);
        VfDataPack::BeginDeserialize(shared);
        Packs packs;
        while (stream.Available() > 0) packs.emplace_back(Pack::Make(0, 9, {}, {}, 77))->Deserialize(stream);
        StreamUtil::ExecuteFinalDeserialize();
        return packs;
    }

    engine::TestHost host;
    Bytes bytes, shared;
};

TEST_F(DataPacks, KnowWhatTheyHold) {
    const std::shared_ptr<VfDataPack> fan = VfDataPack::From(Ware::data()[2]);
    EXPECT_TRUE(dynamic_cast<Pack*>(fan.get()));
    EXPECT_TRUE(fan->Is<Ware>());
    EXPECT_EQ(fan->Get<IBaseData>(), Ware::data()[2]);
    EXPECT_EQ(fan->Name(), "扇");
    EXPECT_EQ(fan->Num(), 1);
    EXPECT_FALSE(fan->Get<int32_t>() || fan->Get<Letter>() || *fan == 2);
    EXPECT_TRUE(*Pack::Make(5) == 5 && 6 != *Pack::Make(5));
    EXPECT_FALSE(Pack::Make(5)->Get<Ware>());
    EXPECT_FALSE(VfDataPack::From(nullptr));
}

TEST_F(DataPacks, ComeBackFromASave) {
    const auto letter = std::make_shared<Letter>(Letter{"春はあけぼの"});
    Save({Pack::Make(Ware::data()[2], 3, {{4, 5}}, {{"紅"}}, 1), Pack::Make(letter), Pack::Make(letter),
          Pack::Make(std::make_shared<Letter>(*letter)), Pack::Make(-7)->SetArgi(std::vector<int32_t>()),
          std::make_shared<Pack>()});
    const Packs packs = Load();
    ASSERT_EQ(packs.size(), 6U);
    EXPECT_EQ(packs[0]->Get<Ware>(), Ware::data()[2]);
    EXPECT_EQ(packs[0]->Num(), 3);
    EXPECT_THAT(packs[0]->Argi.value(), ElementsAre(4, 5));
    EXPECT_THAT(packs[0]->Args.value(), ElementsAre("紅"));
    // The saved pack had a Sort of 1; 77 is what Load gave the target, so a save does not carry
    // Sort.
    EXPECT_EQ(packs[0]->Sort, 77);
    EXPECT_EQ(packs[1]->Get<Letter>()->text, letter->text);
    EXPECT_EQ(packs[1]->Data(), packs[2]->Data());
    EXPECT_NE(packs[1]->Data(), packs[3]->Data());
    EXPECT_TRUE(*packs[4] == -7 && packs[4]->Argi && !packs[4]->Args);
    EXPECT_TRUE(!packs[5]->Type() && !packs[5]->Data() && packs[5]->Num() == 0);
}

struct Parcel {
    // A pack is there from the start because Deserialize reads into it.
    Pack::Ptr content = std::make_shared<Pack>();
    void Serialize(library::OutputStream& stream) const { content->Serialize(stream); }
    void Deserialize(library::InputStream& stream) { content->Deserialize(stream); }
};

TEST_F(DataPacks, AnObjectMayHoldPacksOfOthers) {
    VfDataPack::RegistType<Parcel>("test.Parcel");
    const auto wrap = [](const Pack::Ptr& content) { return Pack::Make(Parcel{content}); };
    const Pack::Ptr shown = Pack::Make(Letter{"表"});
    Save({wrap(Pack::Make(Letter{"裏"})), wrap(shown), shown});
    const Packs packs = Load();
    const auto unwrap = [&](int32_t i) { return library::Deref(packs.at(i)->Get<Parcel>()).content->Get<Letter>(); };
    EXPECT_EQ(library::Deref(unwrap(0)).text, "裏");
    EXPECT_EQ(library::Deref(unwrap(1)).text, "表");
    EXPECT_EQ(unwrap(1), packs.at(2)->Get<Letter>());
}

TEST_F(DataPacks, ARowThatIsGoneStaysNullAndCanBeSavedAgain) {
    Save({Pack::Make(Ware::data()[2], 3)});
    // Row 2 now lies beyond the end of the table. The first load makes its data null, and saving
    // that again still keeps the type and the count of 3.
    Ware::Table().Clear();
    Ware::Add(0);
    Save(Load());
    const Pack::Ptr lost = Load().at(0);
    EXPECT_TRUE(lost->Is<Ware>() && !lost->Data() && lost->Num() == 3);
}

TEST_F(DataPacks, OneThatEndsBeforeTheLoadDoesIsLeftAlone) {
    Save({Pack::Make(Ware::data()[0])});
    Pack pack;
    // The null stands for a second target made on the spot, which is destroyed at the end of its
    // statement. The pack outside lives on but gets new content from Init. The final step must
    // write into neither.
    for (Pack* const target : {&pack, static_cast<Pack*>(nullptr)}) {
        library::ByteArrayInputStream stream(bytes);
        target ? target->Deserialize(stream) : std::make_unique<Pack>()->Deserialize(stream);
    }
    pack.Init(8);
    StreamUtil::ExecuteFinalDeserialize();
    EXPECT_TRUE(pack == 8);
}

TEST_F(DataPacks, ADamagedSaveIsRefused) {
    EXPECT_THROW(Save({Pack::Make(0.5f)}), library::StateError);
    Save({Pack::Make(std::make_shared<Letter>())});
    const Bytes sound = bytes;
    // The type comes first in a pack, as the index of its name in the text table, so overwriting
    // the first bytes makes the same content claim another type.
    const auto name = [&](const std::string& text) {
        library::ByteArrayOutputStream stream;
        StreamUtil::WriteInt(stream, library::TextTable::Regist(text));
        bytes = sound;
        std::ranges::copy(stream.ToByteArray(), bytes.begin());
    };
    for (const std::string& other : {std::string("some.Class"), std::string("int"), Ware::Table().ClassName()}) {
        name(other);
        EXPECT_THROW(Load(), library::FormatError) << other;
    }
    bytes = sound;
    bytes[11] = 1;  // the index of the shared object
    EXPECT_THROW(Load(), library::FormatError);
    // Every shorter save down to one byte must fail. No bytes at all would load as a list of no
    // packs, so the loop ends there.
    for (bytes = sound, bytes.pop_back(); !bytes.empty(); bytes.pop_back()) EXPECT_THROW(Load(), library::Error);
}

TEST_F(DataPacks, ListsAddTheirCountsAndKeepTheirOrder) {
    Ware *const tea = Ware::data()[0], *const fan = Ware::data()[2];
    const VfDataList<Pack> gifts(1, {Pack::Make(tea, 2)->SetSort(3), Pack::Make(7)->SetSort(INT64_MIN),
                                     Pack::Make(fan, 5)->SetSort(3), Pack::Make(7)->SetSort(2)});
    VfDataList<Pack> store;
    store.Merge(gifts);
    store.Merge(gifts);
    const auto counts = [](const VfDataList<Pack>& list) {
        std::vector<int32_t> nums;
        for (const Pack::Ptr& pack : list.List) nums.push_back(pack->Num());
        return nums;
    };
    EXPECT_THAT(counts(store), ElementsAre(4, 2, 10, 2));
    // The source must keep its own counts: if the store shared packs with it, the second merge
    // would raise them too.
    EXPECT_THAT(counts(gifts), ElementsAre(2, 1, 5, 1));
    // Tea and fan share a Sort of 3 and keep their order in both directions. INT64_MIN has to come
    // last when falling, although it cannot be negated.
    store.Sort(true);
    EXPECT_THAT(counts(store), ElementsAre(2, 2, 4, 10));
    store.Sort(false);
    EXPECT_THAT(counts(store), ElementsAre(4, 10, 2, 2));
    EXPECT_EQ(store[3]->Sort, INT64_MIN);
}

TEST_F(DataPacks, OnlyRowsHaveIds) {
    EXPECT_EQ(VfCommonControl::ToId(Ware::data()[2]), 2);
    EXPECT_EQ(VfCommonControl::ToId<Ware>(nullptr), -1);
    EXPECT_EQ(VfCommonControl::ToId(&bytes), -1);
    EXPECT_EQ(VfCommonControl::FromId<Ware>(2), Ware::data()[2]);
    EXPECT_FALSE(VfCommonControl::FromId<Ware>(-1) || VfCommonControl::FromId<Ware>(1));
    EXPECT_THROW(VfCommonControl::FromId<Ware>(3), library::RangeError);
    EXPECT_GT(library::CommonControl::RegistId(), VfCommonControl::EVT_BUILD_DESTRUCT);
}

// --- Sprite sets --------------------------------------------------------------------------------------------

class Dancers : public SebSetOf<Dancers> {
public:
    Dancers() {
        const auto three = library::SebData::Read(library::SebData::Write({3, {}, {}}));
        package_->seb.assign(12, std::make_shared<library::Seb>(three));
        BeginGroup();
        for (const int32_t dir : {Dir::UP, Dir::RIGHT, Dir::DOWN, Dir::LEFT}) Add(4 + dir, 2, dir, {10 * dir});
        EndGroup();
        Add(7, -1, Dir::LEFT);  // leaves its group
        Add(10, 0, Dir::UP);
    }
    library::ResourceManager* GetResource() const override { return package_.get(); }

private:
    const std::shared_ptr<library::ResourceManager> package_ = library::ResourceManager::Create();
};

TEST(SpriteSets, TurnWithinTheirGroupAndPlayAtTheirSpeed) {
    EXPECT_EQ(Dancers::GetDir(4, 10002), Dir::LEFT);
    EXPECT_EQ(Dancers::GetDir(5, 10000), Dir::DOWN);
    // Down is 6 within the group of 4. Left was 7, which has since been added anew outside the
    // group, so 4 stays 4.
    EXPECT_EQ(Dancers::GetSeb(4, Dir::DOWN), 6);
    EXPECT_EQ(Dancers::GetSeb(4, Dir::LEFT), 4);
    EXPECT_EQ(Dancers::GetSeb(7, Dir::UP), 7);
    EXPECT_TRUE(Dancers::CheckGroup(4, 6) && Dancers::CheckGroup(99, 99));
    EXPECT_FALSE(Dancers::CheckGroup(7, 10) || Dancers::CheckGroup(4, 7) || Dancers::CheckGroup(-1, 4));
    // At speed 2, tick 7 is step 3: looping brings it back to 0, otherwise it stops at the last
    // frame, 2. Speed -1 turns 5 % 3 = 2 into -2, and speed 0 stands at 0. Number 3 has no entry,
    // so its 8 passes unchanged.
    EXPECT_EQ(Dancers::GetFrame(4, 7, true), 0);
    EXPECT_EQ(Dancers::GetFrame(4, 7, false), 2);
    EXPECT_EQ(Dancers::GetFrame(7, 5, true), -2);
    EXPECT_EQ(Dancers::GetFrame(10, 5, true), 0);
    EXPECT_EQ(Dancers::GetFrame(3, 8, true), 8);
    EXPECT_EQ(Dancers::GetLength(4), 6);
    EXPECT_EQ(Dancers::GetLength(3), 3);
    EXPECT_EQ(Dancers::GetOption(6, 0), 20);
    EXPECT_EQ(Dancers::GetOption(3, 0), -1);
    EXPECT_THROW(Dancers::GetOption(6, 1), library::RangeError);
    EXPECT_THROW(Dancers::GetLength(12), library::RangeError);
}

}  // namespace
}  // namespace framework
