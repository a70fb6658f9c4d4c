/*
 * Checks the list types: Vector, a handle on a shared list; VList, which throws where an empty
 * Vector gives null; FastVector, whose capacity and leftover contents can be seen from outside;
 * and the maker of nested arrays. Much of it concerns what happens at the borders, such as a place
 * just past the end, an empty list, or a list that changes while it is walked or cleared.
 */
#include "library/types/vector.h"

#include <gtest/gtest.h>

#include <array>
#include <memory>
#include <string>

#include "library/types/fast_vector.h"
#include "library/types/jtool.h"
#include "library/types/vlist.h"

namespace library {
namespace {

using Texts = std::vector<std::string>;

TEST(Vector, CopiesShareTheList) {
    Vector<std::string> first = {"a", "b"};
    const Vector<std::string> second = first;
    first.AddElement("c");
    EXPECT_EQ(second.ToArray(), (Texts{"a", "b", "c"}));
    EXPECT_EQ(first, second);
    // Equality asks whether both are the same list; equal contents in another list are not enough.
    EXPECT_FALSE(first == (Vector<std::string>{"a", "b", "c"}));
}

TEST(Vector, FindsTextsByValueAndObjectsByIdentity) {
    const Vector<std::string> texts = {"a", "b", "a"};
    EXPECT_EQ(texts.IndexOf("a", 1), 2);
    // The backward search begins at place 1, so the "a" at 2 is not seen.
    EXPECT_EQ(texts.LastIndexOf("a", 1), 0);
    EXPECT_EQ(texts.IndexOf("c"), -1);
    // A start equal to the size finds nothing, but one beyond it throws, as IndexOf(1, 2) does on
    // a list of one.
    EXPECT_EQ(texts.IndexOf("a", 3), -1);

    const auto object = std::make_shared<int>(1);
    // The first element holds an equal number in another object, which a search by value would
    // wrongly find.
    Vector<std::shared_ptr<int>> objects = {std::make_shared<int>(1), nullptr, object};
    EXPECT_EQ(objects.IndexOf(object), 2);
    EXPECT_EQ(objects.IndexOf(nullptr), 1);
    EXPECT_TRUE(objects.RemoveElement(object));
    EXPECT_FALSE(objects.RemoveElement(object));
}

TEST(Vector, SizesAndEnds) {
    Vector<std::shared_ptr<int>> vector;
    EXPECT_EQ(vector.FirstElement(), nullptr);
    EXPECT_EQ(vector.LastElement(), nullptr);
    vector.SetSize(3);
    EXPECT_EQ(vector.Size(), 3);
    vector.SetSize(0);
    EXPECT_TRUE(vector.IsEmpty());

    const Vector<int32_t> numbers = {1, 2, 3, 4, 5};
    std::array<int32_t, 2> few{};
    std::array<int32_t, 7> many{};
    numbers.CopyInto(few);
    // Copies no more than fits and no more than there is; the last two places keep their zeros.
    numbers.CopyInto(many);
    EXPECT_EQ(few, (std::array<int32_t, 2>{1, 2}));
    EXPECT_EQ(many, (std::array<int32_t, 7>{1, 2, 3, 4, 5, 0, 0}));
}

TEST(Vector, PlacesOutsideAreErrors) {
    Vector<int32_t> vector = {1};
    EXPECT_THROW(vector.ElementAt(1), RangeError);
    // The value comes first, then the place. Place 1 would append, 2 leaves a gap.
    EXPECT_THROW(vector.InsertElementAt(0, 2), RangeError);
    EXPECT_THROW(vector.RemoveElementAt(-1), RangeError);
    EXPECT_THROW(vector.IndexOf(1, 2), RangeError);
    EXPECT_THROW(vector.LastIndexOf(1, 1), RangeError);
    EXPECT_THROW(vector.SetSize(-1), RangeError);
    // None of the failed calls may have changed the list.
    EXPECT_EQ(vector.Size(), 1);
}

TEST(Vector, NoticesAChangeWhileItIsWalked) {
    Vector<int32_t> vector = {1, 2, 3};
    int sum = 0;
    for (const int32_t number : vector) sum += number;
    EXPECT_EQ(sum, 6);
    const auto walk = [&] {
        // Each round would append one more, so without the check the walk would never reach an
        // end.
        for (const int32_t number : vector) vector.AddElement(number);
    };
    EXPECT_THROW(walk(), StateError);
}

// An object that takes itself off the list, or looks at it, while it ends.
struct Member {
    Vector<std::shared_ptr<Member>>& list;
    int& seen;
    ~Member() { seen += list.Size(); }
    void Leave() {
        // This may drop the list's last hold on the object, yet the next line still uses its
        // members. Whoever calls Leave must keep the object alive until it returns.
        list.RemoveElementAt(0);
        seen = list.Size();
    }
};

TEST(Vector, ElementsMayTouchItWhileTheyEnd) {
    int seen = -1;
    Vector<std::shared_ptr<Member>> list;
    list.AddElement(std::make_shared<Member>(Member{list, seen}));
    list.ElementAt(0)->Leave();
    list.AddElement(std::make_shared<Member>(Member{list, seen}));
    // The temporary Member that was copied into make_shared has ended too and added the list's
    // size to seen, so counting starts anew here.
    seen = 0;
    list.Clear();
    // Clear must have emptied the list before the element's destructor asks for its size;
    // otherwise this would be 1.
    EXPECT_EQ(seen, 0);
}

TEST(VList, FailsWhereAVectorGivesNothing) {
    VList<std::string> list(Texts{"a", "b"});
    EXPECT_EQ(list.LastElement(), "b");
    EXPECT_TRUE(list.RemoveElement("a"));
    list.RemoveElementAt(0);
    EXPECT_THROW(list.FirstElement(), RangeError);
    EXPECT_THROW(list.LastElement(), RangeError);
}

TEST(JTool, MakesGrids) {
    using Grid = std::vector<std::vector<int32_t>>;
    EXPECT_EQ(JTool::MakeArray<Grid>({3, 4}), Grid(3, std::vector<int32_t>(4)));
    // Fewer sizes than levels leave the inner lists empty; more sizes than levels cannot be met
    // and throw.
    EXPECT_EQ(JTool::MakeArray<Grid>({2}), Grid(2));
    EXPECT_TRUE(JTool::MakeArray<Grid>(std::vector<int32_t>()).empty());
    EXPECT_THROW(JTool::MakeArray<Grid>({1, 1, 1}), CastError);
}

TEST(FastVector, GrowsByItsStep) {
    FastVector<int32_t> vector;
    EXPECT_EQ(vector.Capacity(), 0);
    for (int32_t i = 0; i < 5; ++i) vector.Add(i);
    EXPECT_EQ(vector.Capacity(), 6);
    // The size it prints is the capacity of 6, not the five elements.
    EXPECT_EQ(vector.ToString(), "FastVector:size=6");
    EXPECT_EQ(std::vector<int32_t>(vector.begin(), vector.end()), (std::vector<int32_t>{0, 1, 2, 3, 4}));
}

TEST(FastVector, InsertsAndRemoves) {
    FastVector<std::string> vector;
    vector.Add("a");
    vector.Add("b");
    vector.InsertElementAt("x", 0);
    EXPECT_EQ(Texts(vector.begin(), vector.end()), (Texts{"x", "a", "b"}));
    vector.RemoveElementAt(1);
    EXPECT_TRUE(vector.Remove("x"));
    EXPECT_EQ(Texts(vector.begin(), vector.end()), Texts{"b"});
    EXPECT_THROW(vector.RemoveElementAt(1), RangeError);
    EXPECT_THROW(FastVector<int32_t>().FirstElement(), RangeError);
}

TEST(FastVector, TellsEqualFromSame) {
    FastVector<std::string> vector;
    vector.Add("a");
    EXPECT_TRUE(vector.Contains("a"));
    // The literal becomes a new string, equal but elsewhere in memory. The fast search accepts
    // only the stored element itself, as on the next line.
    EXPECT_FALSE(vector.ContainsFast("a"));
    EXPECT_TRUE(vector.ContainsFast(vector.ElementAt(0)));
    FastVector<std::shared_ptr<int>> objects;
    objects.Add(nullptr);
    EXPECT_EQ(objects.IndexOfFast(nullptr), 0);
    EXPECT_EQ(objects.LastIndexOf(nullptr), 0);
}

TEST(FastVector, SizesAndBuffer) {
    FastVector<int32_t> vector(4);
    for (int32_t i = 1; i <= 4; ++i) vector.Add(i);
    vector.SetSize(10);
    EXPECT_EQ(vector.Capacity(), 10);
    EXPECT_EQ(vector.ElementAt(9), 0);
    // Sets the count to 0 but leaves buffer and values, so the 7 overwrites place 0 and the old 2
    // can still be read at place 1.
    vector.RemoveAllElementsKeep();
    EXPECT_EQ(vector.Capacity(), 10);
    vector.Add(7);
    EXPECT_EQ(vector.FirstElement(), 7);
    EXPECT_EQ(vector.ElementAt(1), 2);  // still there
    // Growing past the capacity of 10 carries over only the one counted element, so the old 2 is
    // gone.
    vector.SetSize(11);
    EXPECT_EQ(vector.ElementAt(0), 7);
    EXPECT_EQ(vector.ElementAt(1), 0);
    vector.SetSize(0);
    vector.TrimToSize();
    EXPECT_EQ(vector.Capacity(), 0);
}

}  // namespace
}  // namespace library
