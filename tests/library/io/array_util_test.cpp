/*
 * Runs the sorting, searching and reshaping functions on plain vectors and on the library's own
 * Vector and FastVector. Many inputs hold elements that compare as equal but look different, so
 * that the order among equals can be seen in the result. Where a sort gets a function for
 * exchanging, the pairs of places it passes are recorded and compared too, which fixes the steps
 * of the sort and not just its outcome.
 */
#include "library/io/array_util.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>
#include <numeric>
#include <string>

#include "library/types/fast_vector.h"
#include "library/types/vector.h"

namespace library {
namespace {

using testing::ElementsAre;
using Changes = std::vector<std::pair<int32_t, int32_t>>;

// Widened before subtracting: the lowest int32_t minus 1 would overflow in 32 bits and could turn
// the sign round. Sorting relies on the sign, searching on zero.
int64_t Compare(int32_t x, int32_t y) { return int64_t{x} - y; }
// Treats numbers with the same tens as equal: 31 and 30 both give 3, so the result is 0.
int64_t CompareTens(int32_t x, int32_t y) { return x / 10 - y / 10; }

TEST(ArrayUtil, SortKeepsTheOrderOfEqualElements) {
    std::vector<int32_t> list = {31, 12, 30, 11, 32, 10};
    ArrayUtil::Sort(list, CompareTens);
    // 12, 11 and 10 all count as 1 and stay in the order in which they came, as do 31, 30 and 32.
    EXPECT_THAT(list, ElementsAre(12, 11, 10, 31, 30, 32));
}

TEST(ArrayUtil, SortLetsTheCallerExchange) {
    std::vector<int32_t> list = {3, 1, 2};
    std::vector<std::string> names = {"three", "one", "two"};
    Changes changes;
    // The sort hands over places and leaves the exchange to this function, which therefore has to
    // change the list itself as well as the names that go with it. From 3, 1, 2 the pair (0, 1)
    // makes 1, 3, 2, and (1, 2) makes 1, 2, 3.
    ArrayUtil::Sort(list, Compare, [&](int32_t x, int32_t y) {
        changes.emplace_back(x, y);
        ArrayUtil::Change(list, x, y);
        ArrayUtil::Change(names, x, y);
    });
    EXPECT_THAT(list, ElementsAre(1, 2, 3));
    EXPECT_THAT(names, ElementsAre("one", "two", "three"));
    EXPECT_EQ(changes, (Changes{{0, 1}, {1, 2}}));
}

TEST(ArrayUtil, SortsARangeOfAnyList) {
    Vector<int32_t> vector = {5, 4, 3, 2, 1};
    // A length of -1 means up to the end, so 5 and 4 stay where they are.
    ArrayUtil::Sort(vector, 2, -1);
    EXPECT_THAT(vector.ToArray(), ElementsAre(5, 4, 1, 2, 3));
    FastVector<int32_t> fast(8);
    for (const int32_t i : {5, 4, 3, 2, 1}) fast.Add(i);
    // Start 1 with length 3 covers places 1 to 3; the 5 in front and the 1 behind don't move.
    ArrayUtil::QuickSort(fast, 1, 3);
    EXPECT_THAT(std::vector(fast.begin(), fast.end()), ElementsAre(5, 2, 3, 4, 1));
    EXPECT_THROW(ArrayUtil::Sort(vector, 4, 2), RangeError);
    EXPECT_THROW(ArrayUtil::QuickSort(vector, -1, 2), RangeError);
    // A length of 0 touches nothing, so even a start beyond the end is accepted.
    EXPECT_NO_THROW(ArrayUtil::Sort(vector, 9, 0));
}

TEST(ArrayUtil, SortsTextsAsAReaderExpects) {
    std::vector<std::optional<std::string>> names = {"b", std::nullopt, "a", "B", "ab", "A"};
    ArrayUtil::Sort(names);
    // By character codes "A" and "B" would both come before "a". Here case doesn't part the
    // letters: "A" comes before "ab", and an absent text comes before all others.
    EXPECT_THAT(names, ElementsAre(std::nullopt, "a", "A", "ab", "b", "B"));
}

TEST(ArrayUtil, QuickSortExchangesTheSamePlacesEveryTime) {
    std::vector<int32_t> list = {31, 12, 30, 11, 32, 10};
    Changes changes;
    ArrayUtil::QuickSort(list, CompareTens, [&](int32_t x, int32_t y) {
        changes.emplace_back(x, y);
        std::swap(list[x], list[y]);
    });
    // Not stable, unlike Sort: 10 now stands before 12 and 11. The two exchanges are (0, 5), which
    // swaps 31 with 10, and (2, 3), which swaps 30 with 11. Code that relies on these places
    // breaks if the choice of the pivot changes.
    EXPECT_THAT(list, ElementsAre(10, 12, 11, 30, 32, 31));
    EXPECT_EQ(changes, (Changes{{0, 5}, {2, 3}}));
}

TEST(ArrayUtil, QuickSortSortsWhateverComes) {
    JRandom random(1);
    for (int32_t size : {0, 1, 2, 3, 100, 3000}) {
        std::vector<int32_t> list(static_cast<std::size_t>(size));
        for (auto& number : list) number = random.NextInt(size);
        // The three orders build on each other: the first pass leaves the list sorted, the second
        // sorts it again as it is, and the third turns it round first.
        for (const char* order : {"mixed", "ascending", "descending"}) {
            SCOPED_TRACE(testing::Message() << size << order);
            if (*order == 'd') std::reverse(list.begin(), list.end());
            ArrayUtil::QuickSort(list);
            EXPECT_TRUE(std::is_sorted(list.begin(), list.end()));
        }
    }
    // Nothing sensible comes out of this comparison, but the sort ends.
    std::vector<int32_t> list(50);
    std::iota(list.begin(), list.end(), 0);
    // With one fixed answer, a scan that trusted the comparison alone to stop it would run past
    // the end of the list. The resulting order is not checked.
    ArrayUtil::QuickSort(list, [](int32_t, int32_t) { return 1; });
    ArrayUtil::QuickSort(list, [](int32_t, int32_t) { return -1; });
}

TEST(ArrayUtil, FindsTheFirstMatch) {
    const std::vector<int32_t> list = {3, 7, 7, 12};
    EXPECT_EQ(ArrayUtil::Search(list, 7), 1);
    EXPECT_EQ(ArrayUtil::Search(list, 7, 2, -1), 2);
    EXPECT_EQ(ArrayUtil::Search(list, 7, 0, 1), -1);
    EXPECT_EQ(ArrayUtil::Search(list, 7, 0, 0), -1);
    // With a comparison, 0 means a match: 12 and 15 share their tens. The function below returns a
    // bool instead, where true is the match, and its key may be of another type: 12 % 10 equals
    // the two characters of "**".
    EXPECT_EQ(ArrayUtil::Search(list, 15, CompareTens), 3);
    EXPECT_EQ(
        ArrayUtil::Search(list, std::string("**"),
                          [](int32_t x, const std::string& key) { return x % 10 == static_cast<int32_t>(key.size()); }),
        3);
}

TEST(ArrayUtil, ShuffleKeepsAllElementsAndDiffersEachTime) {
    std::vector<int32_t> list(100);
    std::iota(list.begin(), list.end(), 0);
    std::vector<int32_t> first = list, second = list;
    ArrayUtil::Shuffle(first);
    ArrayUtil::Shuffle(second);
    // Relies on chance, but two equal orders of 100 elements are too unlikely to matter.
    EXPECT_NE(first, second);
    EXPECT_THAT(first, testing::UnorderedElementsAreArray(list));
}

TEST(ArrayUtil, ReshapesCopies) {
    const std::vector<int32_t> list = {1, 2, 3};
    EXPECT_THAT(ArrayUtil::Insert(list, 1, 9), ElementsAre(1, 9, 2, 3));
    // The place just behind the last element is allowed for Insert, and 4 is not. Remove needs an
    // existing element, so there 3 is already too far.
    EXPECT_THAT(ArrayUtil::Insert(list, 3, 9), ElementsAre(1, 2, 3, 9));
    EXPECT_THAT(ArrayUtil::Add(list, 9), ElementsAre(1, 2, 3, 9));
    EXPECT_THAT(ArrayUtil::Remove(list, 1), ElementsAre(1, 3));
    EXPECT_THAT(ArrayUtil::Expand(list, 2), ElementsAre(1, 2));
    EXPECT_THAT(ArrayUtil::Expand(list, 5), ElementsAre(1, 2, 3, 0, 0));
    EXPECT_THROW(ArrayUtil::Insert(list, 4, 9), RangeError);
    EXPECT_THROW(ArrayUtil::Remove(list, 3), RangeError);
}

TEST(ArrayUtil, SetsAllElements) {
    // The elements of a std::vector<bool> are bits without a real bool& to bind to, so Init has to
    // cope with its proxy objects.
    std::vector<bool> flags(3);
    ArrayUtil::Init(flags, true);
    EXPECT_THAT(flags, ElementsAre(true, true, true));
    Vector<int32_t> vector = {1, 2};
    ArrayUtil::Init(vector, 7);
    EXPECT_THAT(vector.ToArray(), ElementsAre(7, 7));
}

TEST(ArrayUtil, FindsHighestAndLowest) {
    const std::vector<int32_t> list = {3, 7, 7, 3};
    EXPECT_EQ(ArrayUtil::GetHigh(list), 7);
    EXPECT_EQ(ArrayUtil::GetLow(list), 3);
    EXPECT_EQ(ArrayUtil::GetHighIndex(list), 1);
    EXPECT_EQ(ArrayUtil::GetLowIndex(list), 0);
    EXPECT_THAT(ArrayUtil::GetHighIndices(list), ElementsAre(1, 2));
    EXPECT_THAT(ArrayUtil::GetLowIndices(list), ElementsAre(0, 3));
    // An empty list gives the lowest int32_t, which could also be a real element; the index of -1
    // is the clear sign.
    EXPECT_EQ(ArrayUtil::GetHigh({}), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(ArrayUtil::GetLowIndex({}), -1);
}

TEST(ArrayUtil, TrimsAGrid) {
    // The function says which cells may be trimmed away. If all may go, the result is the special
    // area at (-1, -1). In the last case the cells with x equal to y remain, (0, 0) to (2, 2), so
    // the fourth column is cut off.
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int32_t, int32_t) { return true; }), Rect(-1, -1, 1, 1));
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int32_t x, int32_t y) { return x != 2 || y != 1; }), Rect(2, 1, 1, 1));
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int32_t x, int32_t y) { return x != y; }), Rect(0, 0, 3, 3));
}

}  // namespace
}  // namespace library
