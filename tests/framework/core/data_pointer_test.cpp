/*
 * Checks how a line of tab-separated cells is walked and how the text of a cell becomes a value:
 * split into lists, decoded, then converted. DataPointer moves along the cells, while ReadCell
 * picks the conversion by the type of its target. The odd cases are rules that table data relies
 * on.
 */
#include "framework/core/data/data_pointer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/core/data/cell_values.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/masked/x_int.h"

namespace framework {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

template <class T>
T Read(std::string_view cell) {
    T value{};
    ReadCell(cell, value);
    return value;
}

TEST(DataPointer, WalksTheCellsOfALine) {
    // ReadString moves on to the next cell; ToString only looks, and p + 1 is another pointer, so
    // the position stays 1. Behind the third cell there is a mark to show but nothing to read.
    DataPointer p("a\t\t7");
    EXPECT_EQ(p.Length(), 3);
    EXPECT_EQ(p.ReadString(), "a");
    EXPECT_EQ(p.ToString(), "");
    EXPECT_EQ((p + 1).ReadInt(), 7);
    EXPECT_EQ(p.Position(), 1);
    ++ ++p;
    EXPECT_EQ(p.ToString(), "[EOL]");
    EXPECT_THROW(p.Read(), library::RangeError);
    EXPECT_EQ((p - 3).Text(), "a");
}

TEST(DataPointer, SplitsTextsAtCommas) {
    EXPECT_THAT(DataPointer::GetStrings(""), IsEmpty());
    EXPECT_THAT(DataPointer::GetStrings("1,2,,3"), ElementsAre("1", "2", "", "3"));
    EXPECT_THAT(DataPointer::GetStrings("a,b,"), ElementsAre("a", "b", ""));
    EXPECT_THAT(DataPointer::GetStrings("a\\,b,c"), ElementsAre("a,b", "c"));
    // With an escaped comma in the text, an empty last part is dropped; without one, as above, it
    // is kept.
    EXPECT_THAT(DataPointer::GetStrings("a\\,b,c,"), ElementsAre("a,b", "c"));
    EXPECT_THAT(DataPointer::GetStrings(",a\\,b"), ElementsAre("", "a,b"));
}

TEST(DataPointer, ReadsListsInsideLists) {
    using Rows = std::vector<std::vector<int32_t>>;
    EXPECT_EQ(DataPointer("1&2,3&&4").ReadInts2(), (Rows{{1}, {2, 3}, {}, {4}}));
    EXPECT_EQ(DataPointer("").ReadInts2(), Rows());
    // From the outermost level inwards the separators are $ # @ & and the comma.
    EXPECT_EQ(DataPointer("1$2#3@4&5,6").ReadInts5(),
              (NestedList<int32_t, 5>{{{{{1}}}}, {{{{2}}}, {{{3}}, {{4}, {5, 6}}}}}));
}

TEST(DataPointer, DecodesTextsAfterTheSplit) {
    EXPECT_EQ(DataPointer::TextDecode("%41%4a%zz%4"), "AJ%zz%4");
    // The two digits are a code point, U+00E9, and not a byte of UTF-8.
    EXPECT_EQ(DataPointer::TextDecode("%E9"), "é");
    EXPECT_EQ(Read<std::string>("x%2Cy,z"), "x,y,z");
    // Splitting comes first, so %2C puts a comma inside an item.
    EXPECT_THAT(Read<Texts>("x%2Cy,z"), ElementsAre("x,y", "z"));
}

TEST(DataPointer, ReadsNumbers) {
    // Short integers wrap around: 70000 - 65536 = 4464. An int32_t out of range throws instead, as
    // the last line shows.
    EXPECT_EQ(Read<int16_t>("70000"), 4464);
    EXPECT_EQ(Read<int16_t>("40000"), -25536);
    // Even a double is read with the precision of a float.
    EXPECT_EQ(Read<double>("0.1"), static_cast<double>(0.1f));
    EXPECT_EQ(Read<float>("1,234.5-"), -1234.5f);
    EXPECT_EQ(Read<int64_t>(" +9000000000 "), 9000000000);
    EXPECT_EQ(Read<library::FixedFloat>("1.25"), library::FixedFloat(1, 25));
    // Only 1 is true; 2 is not.
    EXPECT_THAT(Read<std::vector<bool>>("1,0,2"), ElementsAre(true, false, false));
    EXPECT_EQ(Read<library::XInt>("-5").Value(), -5);
    EXPECT_THROW(Read<bool>("true"), library::FormatError);
    EXPECT_THROW(Read<int32_t>(""), library::FormatError);
    EXPECT_THROW(Read<std::vector<int32_t>>("1,2,,3"), library::FormatError);
    EXPECT_THROW(Read<int32_t>("3000000000"), library::OverflowError);
}

}  // namespace
}  // namespace framework
