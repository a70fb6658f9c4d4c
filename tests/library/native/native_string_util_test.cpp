#include "library/native/native_string_util.h"

#include <gtest/gtest.h>

namespace library {
namespace {

using Util = NativeStringUtil;

TEST(NativeStringUtil, EscapedItemsComeBack) {
    EXPECT_EQ(Util::Escape("a,b"), R"("a\,b")");
    EXPECT_EQ(Util::Escape(std::nullopt), "");
    EXPECT_EQ(Util::Unescape(""), std::nullopt);
    EXPECT_EQ(Util::Unescape("x"), "");
    for (const std::string text : {"", "都,&@\\\"", "\\", "\\\\,"}) EXPECT_EQ(Util::Unescape(Util::Escape(text)), text);
}

TEST(NativeStringUtil, ListsKeepEmptyItemsAndNone) {
    const Util::List list = {"a,b", std::nullopt, "", "\\"};
    EXPECT_EQ(Util::GetStrArray(Util::GetString(list)), list);
    EXPECT_EQ(Util::GetStrArray(std::nullopt), Util::List{});
    EXPECT_EQ(Util::GetStrArray(""), Util::List{std::nullopt});
    EXPECT_EQ(Util::GetStrArray("\"a\","), (Util::List{"a", std::nullopt}));
}

TEST(NativeStringUtil, NestedListsAreReadInnermostCommaFirst) {
    EXPECT_EQ(Util::GetString(Util::List2{{"a", "b"}, {"c"}}), R"("a"&"b","c")");
    EXPECT_EQ(Util::GetString(Util::List3{{{"a", "b"}, {"c"}}, {{"d"}}}), R"("a"@"b"&"c","d")");
    EXPECT_EQ(Util::GetStrArray2(R"("a"&"b")"), (Util::List2{{"a"}, {"b"}}));
    EXPECT_EQ(Util::GetStrArray3(R"("a","b"&"c"@"d")"), (Util::List3{{{"a", "b"}, {"c"}}, {{"d"}}}));
}

}  // namespace
}  // namespace library
