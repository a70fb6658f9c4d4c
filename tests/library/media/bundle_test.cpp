#include "library/media/bundle.h"

#include <gtest/gtest.h>

#include "library/types/errors.h"

namespace library {
namespace {

TEST(Bundle, ReadsNamesAndValues) {
    struct Case {
        const char* text;
        const char* value;  // of a
    };
    for (const Case& c : {Case{"a=1", "1"},
                          {",,a = 1", "1"},
                          {"a　1", "1"},
                          {"a=1,a=2", "2"},
                          {"a=1,", "1"},
                          {R"(a="x y")", "x y"},
                          {R"(a="say \"ho\" twice\\now")", R"(say "ho" twice\now)"},
                          {R"(a="" b)", "b"},
                          {R"(a=5"6)", "5\"6"},
                          {R"("a"="x",b="都=,")", "x"}}) {
        EXPECT_EQ(Bundle(c.text).GetString("a"), c.value) << c.text;
    }
    EXPECT_EQ(Bundle(R"("a"="x",b="都=,")").GetString("b"), "都=,");
    EXPECT_EQ(Bundle("b=1 a=2").Keys(), (std::vector<std::string>{"a", "b"}));
}

TEST(Bundle, ANameWithoutAValueIsAnError) {
    for (const char* text : {"", " ", "a", "a=", "a=1 b", "a=1,,", R"(a="1" )"}) {
        EXPECT_THROW(Bundle bundle(text), Error) << text;
    }
}

TEST(Bundle, GivesNumbersOrWhatIsAskedInstead) {
    const Bundle bundle("int=-7 long=5000000000 float=1.5 word=x");
    EXPECT_EQ(bundle.GetInt("int"), -7);
    EXPECT_EQ(bundle.GetLong("long"), 5000000000);
    EXPECT_EQ(bundle.GetFloat("float"), 1.5f);
    EXPECT_EQ(bundle.GetInt("none", 5), 5);
    EXPECT_EQ(bundle.GetLong("word", 5), 5);
    EXPECT_EQ(bundle.GetInt("long", 5), 5);
    EXPECT_EQ(bundle.GetFloat("word", 2.5f), 2.5f);
    EXPECT_EQ(bundle.GetString("none", "x"), "x");
    EXPECT_THROW(bundle.GetInt("word"), Error);
    EXPECT_THROW(bundle.GetString("none"), Error);
    EXPECT_TRUE(Bundle().IsEmpty());
    EXPECT_TRUE(bundle.ContainsKey("word"));
}

}  // namespace
}  // namespace library
