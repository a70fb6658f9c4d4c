#include "tools/tables/table_compiler.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/script/script_data.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/types/text/jstring.h"
#include "library/types/text.h"
#include "tests/framework/script/story.h"
#include "tools/packer/source_error.h"

namespace pack {
namespace {

using framework::ScriptEngine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

class TeaData : public framework::BaseData<TeaData> {
public:
    bool hot_ = false;
    library::FixedFloat strength_;
    std::vector<std::string> praise_;
    std::shared_ptr<framework::ScriptData> terms_, drink_;

    static const framework::DataFormat& GetFormat() {
        static const framework::DataFormat format{DATA_FIELDS(TeaData, hot_, strength_, praise_, terms_, drink_),
                                                  "teas.txt"};
        return format;
    }
};

// With | for a tab.
constexpr const char* TEAS = R"(@id|@sort|@name|@name:en|@flag|hot|strength|praise|praise:en|terms?|drink
# Green ones first.
0|0|煎茶|Green tea|0|1|1.50|うまい,<0>杯目|Good\, really,Cup <0>|[お金]100
|drink|IF お金>200
|drink|  [story]おわり
|drink|END IF
|drink|[say]もう一杯

2|1|麦茶|Barley tea|0|0|1
)";
constexpr const char* STORIES = "@id|@sort|@name|@flag|script\n7|0|おわり|0|[say]ごちそうさま";

class TableCompilerTest : public testing::Test {
protected:
    TableCompilerTest() { framework::DataManager::SetTables<TeaData, framework::StoryData>(); }

    static Files Compile(std::string_view teas) {
        return CompileTables({{"tables/teas.txt", library::ReplaceAll(teas, "|", "\t")},
                              {"tables/stories.txt", library::ReplaceAll(STORIES, "|", "\t")},
                              {"tables/text.txt", "はい\tYes\n"}});
    }

    engine::TestHost host;
    framework::StoryFormula& story = framework::BeginStory();
};

TEST_F(TableCompilerTest, TheGameLoadsAndRunsWhatWasCompiled) {
    library::JarInflater archive(MakeArchive(Compile(TEAS)));
    framework::DataManager::LoadAllData(archive);

    const auto& tea = static_cast<const TeaData&>(*TeaData::Table().Find(0));
    EXPECT_THAT(tea.praise_, ElementsAre("うまい", "<0>杯目"));
    EXPECT_EQ(tea.terms_->ToString(), "{[Return] お金 100 >=}");
    EXPECT_TRUE(static_cast<const TeaData&>(*TeaData::Table().Find(2)).drink_->IsEmpty());
    EXPECT_THAT(tea.drink_->ToString(), HasSubstr("story(7)"));
    ScriptEngine::Execute(tea.drink_);
    EXPECT_THAT(story.said, ElementsAre("もう一杯"));
    EXPECT_THAT(library::SplitAll(library::JString::New(*archive.GetData("text.txt")), "\n"),
                testing::UnorderedElementsAre("煎茶\tGreen tea", "麦茶\tBarley tea", "うまい\tGood, really",
                                              "<0>杯目\tCup <0>", "はい\tYes"));
}

TEST_F(TableCompilerTest, ShorthandsGiveWholeRows) {
    Compile(R"(@id|@sort|@name|@name:en|@flag|hot|strength|praise|praise:en|terms?|drink
@bits|GREEN|ROASTED|RARE
@unused|strength
@define|PRICE|100
@default|@flag|GREEN
@default|hot|1
@default|strength|1.00
@default|praise|うまい|Good
@columns|@id|@name|@name:en|@flag|hot
3|玉露|Jade dew|RARE
|praise|甘い,とても|Sweet, very
|praise|高い|Dear
|terms|お金>=PRICE+@1/1
|drink|[story]$0
|drink|[story]7
@default|@flag|ROASTED
5|ほうじ茶|Roasted tea||0)");

    const auto& rare = static_cast<const TeaData&>(*TeaData::Table().Find(3));
    const auto& roasted = static_cast<const TeaData&>(*TeaData::Table().Find(5));
    EXPECT_EQ(rare.sort_, 3);
    EXPECT_EQ(rare.flag_, 1 + 4);
    EXPECT_EQ(roasted.flag_, 2);
    EXPECT_TRUE(rare.hot_);
    EXPECT_FALSE(roasted.hot_);
    EXPECT_THAT(rare.praise_, ElementsAre("甘い,とても", "高い"));
    EXPECT_THAT(roasted.praise_, ElementsAre("うまい"));
    EXPECT_THAT(rare.terms_->ToString(), HasSubstr("100 4579200 +"));
    EXPECT_THAT(rare.drink_->ToString(), testing::AllOf(HasSubstr("story($)"), HasSubstr("story(7)")));
}

TEST_F(TableCompilerTest, NamesTheLineOfAMistake) {
    const struct {
        const char *right, *wrong, *message;
    } cases[] = {
        {"hot|strength", "strength|hot", "teas.txt:1: strength stands in the place of hot_"},
        {"@sort|", "@order|", "teas.txt:1: a table begins with"},
        {"1.50", "1.5", "teas.txt:3: strength_ has two decimals"},
        {"tea|0|0|1", "tea|0|2|1", "teas.txt:9: hot_ is 1 or 0"},
        {"tea|0|0|1", "tea|0|0|weak", "teas.txt:9: column 6"},
        {"2|1|麦茶", "0|1|麦茶", "teas.txt:9: id 0 is taken"},
        {"麦茶", "煎茶", "teas.txt:9: \"煎茶\" is \"Green tea\" in tables/teas.txt:3"},
        {"Barley tea", "", "teas.txt:9: \"麦茶\" lacks its other language"},
        {"Cup <0>", "Cup", "teas.txt:3: \"Cup\" has other blanks"},
        {"Good\\,", "Good,", "teas.txt:3: the list has 2 Japanese texts and 3"},
        {"[story]おわり", "[story]つづき", "teas.txt:5: "},
        {"IF お金>200", "IF (お金>200", "teas.txt:4: a bracket"},
        {"|drink|END IF", "|hot|1", "teas.txt:6: hot is no script"},
        {"tea|0|0|1", "tea|WARM|0|1", "teas.txt:9: there is no flag WARM"},
        {"tea|0|0|1", "tea|0|1|1", "teas.txt: no row uses hot"},
        {"# Green ones first.", "@unused|hot", "teas.txt: hot is used after all"},
    };
    for (const auto& mistake : cases) {
        EXPECT_THAT([&] { Compile(library::ReplaceAll(TEAS, mistake.right, mistake.wrong)); },
                    ThrowsMessage<SourceError>(HasSubstr(mistake.message)));
    }
    EXPECT_THAT([] { CompileTables({}); }, ThrowsMessage<SourceError>(HasSubstr("teas.txt: this table has no source")));
}

}  // namespace
}  // namespace pack
