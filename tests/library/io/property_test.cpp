/*
 * Builds property blocks in memory, writes them with ToByteArray, loads the bytes back and
 * compares, while hand-made hex reaches the failures. The expected bytes show the layout: a count
 * of five sections, then for each section its type number, its element count and its elements,
 * highest byte first. Load merges into what the block already holds, so several tests fill the
 * target before loading.
 */
#include "library/io/property.h"

#include <gtest/gtest.h>

#include "library/types/errors.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

Property Ints(std::vector<int32_t> ints) {
    Property block;
    block.ints = std::move(ints);
    return block;
}

TEST(Property, WritesEveryType) {
    EXPECT_EQ(Property().ToByteArray(), Hex("00000005 00000000 00000000 00000001 00000000 00000002 00000000"
                                            "00000003 00000000 00000004 00000000"));
    // The absent bin is written as length FFFFFFFF with no bytes after it, which keeps it apart
    // from an empty one. "é" has length 2 because UTF-8 bytes are counted.
    const Property block(std::nullopt, {{7}}, {{8}}, {{"é"}}, PropertyBase::Bins{std::nullopt, Hex("01")});
    const Bytes bytes = block.ToByteArray();
    EXPECT_EQ(bytes, Hex("00000005 00000000 00000000 00000001 00000001 00000007"
                         "00000002 00000001 0000000000000008 00000003 00000001 00000002 C3A9"
                         "00000004 00000002 FFFFFFFF 00000001 01"));
    Property read;
    read.Load(bytes);
    EXPECT_EQ(read.ToProperty().ToByteArray(), bytes);
}

TEST(Property, FillsTheShapeThatIsThere) {
    const Bytes bytes = Ints({7}).ToByteArray();
    // An absent list takes the stored one whole. A present list keeps its own length: {1, 2, 3}
    // loaded with {7} gives {7, 2, 3}, and an empty one stays empty.
    const struct {
        std::optional<std::vector<int32_t>> before, after;
    } cases[] = {{std::nullopt, {{7}}}, {{{1, 2, 3}}, {{7, 2, 3}}}, {{std::vector<int32_t>()}, {{}}}};
    for (const auto& one : cases) {
        Property block;
        block.ints = one.before;
        block.Load(bytes);
        EXPECT_EQ(block.ints, one.after);
    }
}

TEST(Property, MergesChildBlocks) {
    Property stored;
    stored.pros = {Ints({1}), Ints({2}), Ints({3})};
    Property block;
    block.pros = {Ints({9, 9})};
    block.Load(stored.ToByteArray());
    // The one child already there sets the length, so the stored second and third are dropped, and
    // {9, 9} merged with {1} gives {1, 9}.
    ASSERT_EQ(block.pros->size(), 1u);
    EXPECT_EQ(block.pros->front().ints, (std::vector{1, 9}));
}

TEST(Property, CountsAndNamesItsTypes) {
    Property block;
    block.bins = {Hex("01"), std::nullopt, Hex("02")};
    block.DisposeBin();
    EXPECT_EQ(block.bins, PropertyBase::Bins(3, Bytes()));
    EXPECT_EQ(block.Size(Property::TYPE_BIN), 3);
    EXPECT_EQ(block.Size(7), 0);
    EXPECT_EQ(Property::GetTypeTag(4), "bin");
    EXPECT_EQ(Property::GetTypeTag(5), std::nullopt);
}

TEST(Property, EndsEarlyOnlyInTheOldForm) {
    const Bytes bytes = Hex("00000005 00000000 00000000 00000001 00000001 00000007");
    Property block;
    // The bytes announce five sections and end after the second.
    block.Load_iOS_OLD(bytes);
    EXPECT_EQ(block.ints, std::vector{7});
    EXPECT_THROW(block.Load(bytes), EOFException);
}

TEST(Property, RefusesDamagedBlocks) {
    Property block;
    EXPECT_THROW(block.Load(Hex("00000001 00000001 7FFFFFFF 00000001")), EOFException);
    // A count of -1 is a format error, and so is a string of length -1, although a bin may have
    // that length.
    EXPECT_THROW(block.Load(Hex("00000001 00000001 FFFFFFFF")), FormatError);
    EXPECT_THROW(block.Load(Hex("00000001 00000003 00000001 FFFFFFFF")), FormatError);

    Property nested;
    // Each pass wraps the block once more, which ends beyond the nesting depth that Load accepts.
    for (int i = 0; i < 100; ++i) {
        Property outer;
        outer.pros = {nested};
        nested = outer;
    }
    EXPECT_THROW(block.Load(nested.ToByteArray()), FormatError);
}

}  // namespace
}  // namespace library
