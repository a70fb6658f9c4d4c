// Masked numbers, texts, bytes and save trees.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <limits>
#include <thread>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/system/jsystem.h"
#include "library/io/streams/stream_util.h"
#include "library/types/masked/secure_byte_array.h"
#include "library/types/masked/secure_property.h"
#include "library/types/masked/secure_string.h"
#include "library/types/masked/x_property.h"
#include "library/types/text/jlocale.h"

namespace library {
namespace {

using testing::ElementsAre;

TEST(XInt, ReadsAsThePlainNumber) {
    XInt number;
    EXPECT_EQ(number, 0);
    number = 5;
    const bool rich = number > 4;
    // Both branches need a common type, so this compiles only while a single implicit conversion
    // links XInt and int.
    EXPECT_EQ(rich ? number : 0, 5);  // no cast needed
    EXPECT_EQ(number += 3, 8);
    EXPECT_EQ(number--, 8);
    XInt copy = number;
    copy = 1;
    EXPECT_EQ(number, 7);
    // Assignment returns the object itself, so the increment acts on it. Past the maximum it wraps
    // to the minimum.
    EXPECT_EQ(++(number = std::numeric_limits<int32_t>::max()), std::numeric_limits<int32_t>::min());
}

TEST(XInt, TakesOtherNumbersByTheirRules) {
    // 200 is kept as the signed byte 200 - 256 = -56. Casting to an unsigned byte brings the same
    // bits back as 200.
    const XByte byte(200);
    EXPECT_EQ(byte, -56);
    EXPECT_EQ(static_cast<uint8_t>(byte), 200);
    XByte full(127);
    EXPECT_EQ(++full, -128);
    EXPECT_EQ(XInt(XShort(-5)), -5);
    EXPECT_EQ(XInt(XDouble(2.9)), 2);
    EXPECT_EQ(XInt(XDouble(-2.9)), -2);
    // The fraction goes first, then the upper bits: 65537.5 becomes 65537, which is 0x10001, and
    // its low 16 bits are 1.
    EXPECT_EQ(XShort(XFloat(65537.5f)), 1);
    EXPECT_EQ(XLong(XInt(7)) * 10'000'000'000, 70'000'000'000);
    // These look at implicit assignment; the explicit constructors above still accept the same
    // narrowing.
    EXPECT_FALSE((std::is_assignable_v<XInt&, float>)) << "a fraction would be lost without notice";
    EXPECT_FALSE((std::is_assignable_v<XInt&, XFloat>));
    EXPECT_FALSE((std::is_assignable_v<XInt&, int64_t>)) << "and so would the upper half";
    EXPECT_FALSE((std::is_assignable_v<XInt&, XLong>));
}

TEST(XInt, ComparesWithinItsType) {
    const XInt five(5);
    EXPECT_TRUE(five.Equals(5) && five.Equals(XInt(5)));
    // Equals wants the same type as well as the same value, so a long 5 differs from an int 5.
    EXPECT_FALSE(five.Equals(XLong(5)) || five.Equals(int64_t{5}));
    EXPECT_EQ(five.CompareTo(3), 1);
    // A byte returns the difference, 5 - 3 = 2, where the int above returns just 1. Callers should
    // rely on the sign alone.
    EXPECT_EQ(XByte(5).CompareTo(int8_t{3}), 2);
    const float nan = std::nanf("");
    EXPECT_TRUE(XFloat(nan).Equals(nan));
    // NaN equals itself here and sorts below negative infinity. That gives floats a total order,
    // which the == operator does not.
    EXPECT_EQ(XFloat(nan).CompareTo(-std::numeric_limits<float>::infinity()), -1);
    EXPECT_EQ(XFloat(1).CompareTo(nan), 1);
    EXPECT_EQ(XInt(-12).ToString(), "-12");
    EXPECT_EQ(XDouble(1.5).ToString(), "1.5");
}

TEST(XInt, IsWrittenAsAFormatWantsIt) {
    EXPECT_EQ(XInt(-1234567).ToString("#,##0", JLocale::US), "-1,234,567");
    EXPECT_EQ(XInt(-1234567).ToString("#,##0", JLocale::GERMANY), "-1.234.567");
    EXPECT_EQ(XByte(7).ToString("000"), "007");
    EXPECT_EQ(XLong(std::numeric_limits<int64_t>::min()).ToString(JLocale::FRANCE), "-9223372036854775808");
    EXPECT_EQ(XFloat(0.1f).ToString(JLocale::FRANCE), "0,1");
    // 2.125 is exact in binary, so this is a true tie. It goes away from zero to 2.13, where
    // rounding to even would give 2.12.
    EXPECT_EQ(XDouble(2.125).ToString("0.00", JLocale::ROOT), "2.13");
    EXPECT_THROW(XInt(1).ToString("0.0.0"), std::invalid_argument);
}

// Whether the bytes of a value lie somewhere in an object.
template <class Object, class Plain>
bool Shows(const Object& object, Plain plain) {
    // The view covers the object itself and no memory it points to. The search tries each byte
    // offset, aligned or not.
    const std::string_view memory(reinterpret_cast<const char*>(&object), sizeof(object));
    return memory.find(std::string_view(reinterpret_cast<const char*>(&plain), sizeof(plain))) !=
           std::string_view::npos;
}

TEST(XInt, HidesInTheMemory) {
    // Many fresh objects are made because a mask that hides the value most of the time would pass
    // a single try.
    for (int32_t round = 0; round < 1000; ++round) {
        ASSERT_FALSE(Shows(XInt(123456789), 123456789));
        ASSERT_FALSE(Shows(XLong(123456789012), 123456789012));
    }
    XInt a(7), b(7);
    // Equal values have to differ in memory, so two objects may not share one mask.
    EXPECT_NE(std::memcmp(&a, &b, sizeof(a)), 0);
}

TEST(XInt, NeverMixesTwoWrites) {
    XLong number;
    XInt small;
    std::vector<std::thread> writers;
    for (int32_t writer = 1; writer <= 2; ++writer) {
        writers.emplace_back([&, writer] {
            for (int32_t i = 0; i < 50'000; ++i) {
                // Both halves of the product carry the writer's number, 0x10000000 and 0x10000001
                // for the first. A value with halves from two writes is no multiple of the
                // constant, so the remainder below exposes it. The initial zero passes as well.
                number = writer * int64_t{0x1000000010000001};
                // The same trick for 32 bits: 0x10001 and 0x20002 repeat the writer's number in
                // both 16-bit halves.
                small = writer * 0x10001;
            }
        });
    }
    for (int32_t i = 0; i < 100'000; ++i) {
        const int64_t seen = number;
        ASSERT_EQ(seen % 0x1000000010000001, 0);
        ASSERT_EQ(small % 0x10001, 0);
    }
    for (std::thread& writer : writers) writer.join();
}

TEST(XInt, ConvertsListsOfAnyDepth) {
    const std::vector<std::optional<std::vector<int32_t>>> rows = {{{1, 2}}, std::nullopt, {{}}};
    const auto masked = XInt::ToArray(rows);
    // Only the innermost element type changes. The optional layer has to survive, or a missing row
    // could not be told from an empty one.
    static_assert(std::same_as<decltype(masked), const std::vector<std::optional<std::vector<XInt>>>>);
    EXPECT_EQ(XInt::ToArray(masked), rows);

    const std::vector<int32_t> plain = {1, 2, 3};
    std::vector<XInt> slots(5);
    // Copies between plain and masked lists convert element by element: two numbers from index 1
    // land at index 3.
    JSystem::Arraycopy(plain, 1, slots, 3, 2);
    EXPECT_THAT(slots, ElementsAre(0, 0, 0, 2, 3));
}

TEST(XString, IsUsedLikeAText) {
    XString name("山田");
    EXPECT_EQ(name, "山田");
    // Two characters, although the UTF-8 text takes six bytes.
    EXPECT_EQ(name.Length(), 2);
    EXPECT_EQ(name.CharAt(1), U'田');
    EXPECT_EQ(name + "さん", XString("山田さん"));
    EXPECT_EQ("お" + name, "お山田");
    const std::string plain = name;
    EXPECT_EQ(plain, "山田");
    name = "";
    EXPECT_EQ(name, XString());
    // Substring takes a start and a length, SubstringJ a start and an end. The same arguments 2
    // and 3 therefore give three characters or one.
    EXPECT_EQ(XString("abcdefg").Substring(2, 3), "cde");
    EXPECT_EQ(XString("abcdefg").SubstringJ(2, 3), "c");
    EXPECT_TRUE(XString("ab").StartsWith("b", 1));
    EXPECT_TRUE(XString("ab").StartsWith("", 100));
    EXPECT_LT(XString("apple").CompareTo("Banana"), 0);
    EXPECT_EQ(XString::ValueOf(-5), "-5");
    EXPECT_EQ(XString::ValueOf(true), "True");
    // A literal is a pointer, which converts to bool by itself. Without an overload for text this
    // would give "True".
    EXPECT_EQ(XString::ValueOf("true"), "true");
    const std::vector<std::optional<std::string>> texts = {"a", std::nullopt};
    EXPECT_EQ(XString::ToArray(XString::ToArray(texts)), texts);
    // A short std::string would keep these letters inside the object, where the search would find
    // them. The array leaves out the terminator so that only the letters are compared.
    EXPECT_FALSE(Shows(XString("koban"), std::array{'k', 'o', 'b', 'a', 'n'}));
}

TEST(XString, KnowsTheSameTextInOtherCharacters) {
    using enum engine::NormalForm;
    const XString apart("か\u3099");
    EXPECT_FALSE(apart.IsNormalized());
    EXPECT_TRUE(apart.IsNormalized(D));
    EXPECT_EQ(apart.Normalize(), "が");
    EXPECT_EQ(apart.Normalize().Normalize(D), apart);
    // The default form, C, joins marks to letters but leaves half-width kana and the unit sign
    // alone. KC replaces both, so it loses the original spelling.
    EXPECT_EQ(XString("ｶﾞ㌔").Normalize(), "ｶﾞ㌔");
    EXPECT_EQ(XString("ｶﾞ㌔").Normalize(KC), "ガキロ");
    EXPECT_EQ(XString("ｶﾞ").Normalize(KD), "カ\u3099");
}

TEST(SecureInt, MasksOtherValuesLikeItsOwn) {
    EXPECT_EQ(SecureLong().Generate(5), 5) << "there is no mask yet";
    const SecureLong number(int64_t{1} << 40);
    const int64_t masked = number.Generate(5);
    EXPECT_NE(masked, 5);
    // Applying the mask a second time takes it off again, so one function serves both ways.
    EXPECT_EQ(number.Generate(masked), 5);
}

TEST(SecureString, MasksOtherCharactersLikeItsOwn) {
    const SecureString text("山田");
    std::u32string name = U"太郎";
    // Source and target are the same buffer, so masking has to work in place.
    text.Generate(name, name);
    EXPECT_NE(name, U"太郎");
    // One character is unmasked without telling its position, so the mask may not depend on the
    // index.
    EXPECT_EQ(text.Generate(name[1]), U'郎');
    EXPECT_THROW(text.Generate(name, std::span(name).first(1)), RangeError);
}

TEST(SecureInt, IsSharedByItsCopies) {
    SecureInt number(7);
    const SecureInt same = number;
    // Set writes into the storage that copies share, so both see 8. The increment below gives this
    // object storage of its own, and the copy stays at 8.
    number.Set(8);
    EXPECT_EQ(same, 8);
    ++number;
    EXPECT_EQ(number, 9);
    EXPECT_EQ(same, 8);
    EXPECT_TRUE(SecureInt().Equals(SecureInt(0)));
    EXPECT_EQ(++SecureByte(127), -128);
    EXPECT_EQ(SecureChar(0xFFFF).ToString(), "65535");
    EXPECT_EQ(SecureInt(SecureShort(-5)), -5);
    EXPECT_THROW(SecureInt::Array(-1), RangeError);

    auto numbers = SecureInt::Array(2, 3);
    // Each row has to be separate storage: the copy into row 1 leaves row 0 at zero.
    SecureInt::Arraycopy({SecureInt(1), SecureInt(2)}, 0, numbers[1], 1, 2);
    EXPECT_THAT(numbers[0], ElementsAre(0, 0, 0));
    EXPECT_THAT(numbers[1], ElementsAre(0, 1, 2));
}

TEST(SecureByteArray, HandsOutOneBuffer) {
    SecureByteArray key(Bytes{1, 2, 3, 4});
    const Bytes& plain = key.Get();
    EXPECT_THAT(plain, ElementsAre(1, 2, 3, 4));
    // The ranges overlap. A plain forward copy would read bytes it had just overwritten and give
    // 1, 1, 1, 1.
    SecureByteArray::Arraycopy(key, 0, key, 1, 3);
    // Get returns the same buffer each time, so a reference taken earlier shows the new content
    // instead of a snapshot. Copy the bytes if they must not change.
    EXPECT_EQ(&key.Get(), &plain);
    EXPECT_THAT(plain, ElementsAre(1, 1, 2, 3));
    EXPECT_EQ(key[3], 3);
    EXPECT_THROW(key[4], RangeError);
    EXPECT_FALSE(SecureByteArray::ValueOf(std::nullopt));
    Bytes others = {5, 6};
    key.Generate(others, others);
    EXPECT_NE(others[0], 5);
    EXPECT_EQ(key.Generate(others[1]), 6);
}

// One sample with the awkward cases: an empty text, a missing byte array, empty lists left unset,
// and three nested children where a later test has a single slot.
Property MakeProperty() {
    Property property;
    property.ints = {1, 2, 3};
    property.lngs = {int64_t{1} << 40};
    property.strs = {"山田", ""};
    property.bins = {Bytes{1, 2}, std::nullopt};
    Property child;
    child.ints = {7};
    property.pros = {child, child, child};
    return property;
}

template <class Masked>
class MaskedPropertyTest : public testing::Test {};
using MaskedKinds = testing::Types<XProperty, SecureProperty>;
TYPED_TEST_SUITE(MaskedPropertyTest, MaskedKinds);

TYPED_TEST(MaskedPropertyTest, StoresWhatAPropertyStores) {
    const Bytes stored = MakeProperty().ToByteArray();
    // Masked and plain trees must give identical bytes, so data stored by one kind can be loaded
    // by the other.
    EXPECT_EQ(TypeParam(MakeProperty()).ToByteArray(), stored);
    TypeParam loaded;
    loaded.Load(stored);
    EXPECT_EQ(loaded.ToByteArray(), stored);
    EXPECT_EQ(loaded.Get().strs, MakeProperty().strs);
}

TYPED_TEST(MaskedPropertyTest, KeepsTheShapeThatItHas) {
    TypeParam child;
    child.SetData(std::vector<int32_t>{5, 6});
    // Lists given here fix the number of slots before loading, while the last two are left open.
    TypeParam slots(std::vector<TypeParam>{child}, std::vector<int32_t>{10, 20}, std::vector<int64_t>{1, 2}, {}, {});
    slots.Load(MakeProperty().ToByteArray());
    // Three numbers are stored but there are two slots, so the third is dropped. Below, one long
    // is stored for two slots and the second keeps its 2.
    EXPECT_THAT(*slots.ints, ElementsAre(1, 2));
    EXPECT_THAT(*slots.lngs, ElementsAre(int64_t{1} << 40, 2));
    ASSERT_EQ(slots.pros->size(), 1u);
    // The rule holds inside children too: the stored 7 replaces the 5, and the 6 has no
    // counterpart and stays.
    EXPECT_THAT(*slots.pros->front().ints, ElementsAre(7, 6));
    // No list was given for the texts, so they take the stored length.
    EXPECT_EQ(slots.strs->size(), 2u);
}

TEST(XProperty, IsIndependentOfItsCopy) {
    const XProperty slots(MakeProperty());
    // The copy is deep, nested children included: neither change below may reach the original.
    XProperty copy = slots;
    (*copy.ints)[0] = 99;
    (*copy.pros)[0].SetData(std::vector<int32_t>{99});
    EXPECT_EQ((*slots.ints)[0], 1);
    EXPECT_EQ(slots.pros->front().ints->front(), 7);
}

TEST(SecureProperty, SharesItsNumbersWithItsCopy) {
    const SecureProperty data(MakeProperty());
    // The copy gets its own lists, but their numbers still share storage. Set on element 0
    // therefore reaches the original, while assigning element 1 just puts another number into the
    // copy's list.
    SecureProperty copy = data;
    (*copy.ints)[0].Set(99);
    (*copy.ints)[1] = 99;  // another number
    (*copy.strs)[0] = "鈴木";
    EXPECT_THAT(*data.ints, ElementsAre(99, 2, 3));
    EXPECT_EQ(data.strs->front(), "山田");
}

TEST(Masked, IsStoredPlain) {
    ByteArrayOutputStream out;
    StreamUtil::WriteObject(out, XInt(5));
    StreamUtil::WriteObject(out, SecureShort(6));
    StreamUtil::WriteObject(out, XString("a"));
    StreamUtil::WriteObject(out, std::optional<XString>());
    StreamUtil::WriteArray(out, std::vector<XLong>{XLong(7)}, 1);
    // Numbers are big-endian with no trace of a mask: four bytes for the int, two for the short. A
    // text follows its four-byte length, and the length -1, four times 255, marks a missing one.
    // The list begins with a single byte 1.
    EXPECT_THAT(out.ToByteArray(),
                ElementsAre(0, 0, 0, 5, 0, 6, 0, 0, 0, 1, 'a', 255, 255, 255, 255, 1, 0, 0, 0, 0, 0, 0, 0, 7));
    ByteArrayInputStream in(out.ToByteArray());
    // The stream holds no type tags, so reads must repeat the order and types of the writes.
    EXPECT_EQ(StreamUtil::ReadObject<XInt>(in), 5);
    EXPECT_EQ(StreamUtil::ReadObject<SecureShort>(in), 6);
    EXPECT_EQ(StreamUtil::ReadObject<XString>(in), "a");
    EXPECT_EQ(StreamUtil::ReadObject<std::optional<XString>>(in), std::nullopt);
    EXPECT_THAT(StreamUtil::ReadArray<std::vector<XLong>>(in, 1), ElementsAre(7));
}

TEST(MaskedText, CountsInCharacters) {
    const XString text("・・都の名・");
    EXPECT_EQ(text.IndexOfAny(U"名都"), 2);
    EXPECT_EQ(text.LastIndexOfAny(U"名都"), 4);
    EXPECT_EQ(text.IndexOfAny(U"都", 3), -1);
    // Trimming leaves three characters, so padding to four adds one.
    EXPECT_EQ(text.TrimStart(U"・").TrimEnd(U"・").PadLeft(4, U'〇'), "〇都の名");
    EXPECT_EQ(XString("・・").TrimStart(U"・"), "");
    EXPECT_EQ(text.Remove(0, 2).Insert(1, "会"), "都会の名・");
    EXPECT_EQ(XString("　山田 ").Trim(), "山田");
    EXPECT_EQ(XString(U'山', 3).Replace(U'山', U'川'), "川川川");
    std::u32string target = U"......";
    // The arguments are source index, target, target index and count, so characters 2 to 4 land at
    // 1 to 3. GetChars below takes an exclusive end instead of a count, and equal bounds copy
    // nothing.
    text.CopyTo(2, target, 1, 3);
    EXPECT_EQ(target, U".都の名..");
    text.GetChars(2, 4, target, 4);
    text.GetChars(4, 4, target, 0);
    EXPECT_EQ(target, U".都の名都の");
    EXPECT_THROW(text.CharAt(6), RangeError);
    EXPECT_THROW(text.ToCharArray(4, 3), RangeError);
}

TEST(MaskedText, SearchesAPartOfItself) {
    using enum TextComparison;
    const XString text("abcABCabc");
    EXPECT_EQ(text.IndexOf("ca"), -1);
    EXPECT_EQ(text.IndexOf("ca", 0, XString::ALL, IgnoreCase), 2);
    // The third argument is a count: five characters from index 1 stop at 5, and the sixth reaches
    // the match at 6.
    EXPECT_EQ(text.IndexOf(U'a', 1, 5), -1);
    EXPECT_EQ(text.IndexOf(U'a', 1, 6), 6);
    EXPECT_EQ(text.LastIndexOf("abc"), 6);
    // The whole match must lie at or before index 7. The one at 6 would end at 8, so the first one
    // is found.
    EXPECT_EQ(text.LastIndexOf("abc", 7), 0) << "it has to end there";
    // Seven characters back from index 7 reach down to 1, which leaves out the match at 0.
    EXPECT_EQ(text.LastIndexOf("abc", 7, 7), -1);
    EXPECT_EQ(text.LastIndexOfAny(U"AB", 3), 3);
    EXPECT_EQ(XString().LastIndexOf(U'a'), -1);
    EXPECT_THROW(text.IndexOf(U'a', 10), RangeError);
    EXPECT_TRUE(text.StartsWith("ABCa", IgnoreCase) && text.EndsWith("Cabc") && !text.EndsWith("CABC"));
    // Three characters are compared, "cAB" from index 2 here with "CAb" from index 1 there, so
    // they agree only when case is ignored.
    EXPECT_TRUE(text.RegionMatches(IgnoreCase, 2, "xCAb", 1, 3));
    EXPECT_FALSE(text.RegionMatches(Exact, 2, "xCAb", 1, 3));
}

TEST(MaskedText, SplitsAtCharactersAndTexts) {
    const XString text(",a,,b;c");
    using enum SplitOptions;
    EXPECT_THAT(text.Split(U",;"), ElementsAre("", "a", "", "b", "c"));
    // The limit counts parts, and the last part keeps the rest unsplit, separators included.
    EXPECT_THAT(text.Split(U",;", 3), ElementsAre("", "a", ",b;c"));
    // Empty parts do not use up the limit: they are skipped before "a" and before the rest.
    EXPECT_THAT(text.Split(U",;", 2, RemoveEmptyEntries), ElementsAre("a", "b;c"));
    EXPECT_THAT(text.Split(std::vector<std::string>{",,", ";c"}), ElementsAre(",a", "b", ""));
}

}  // namespace
}  // namespace library
