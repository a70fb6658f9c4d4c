/*
 * Checks the table that Profiler draws: a heading, the memory in use and one row per sample, with
 * nested samples indented. Rows appear only after FrameUpdate and then SecondUpdate have evaluated
 * the samples.
 */
#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/io/system/profiler.h"

namespace library {
namespace {

TEST(ProfilerTable, ShowsARowForEachPartAndIsNoneItself) {
    engine::TestHost host(480, 270);
    Graphics g;
    g.ResetRender();
    Profiler::SetEnabled(true);
    {
        const SampleScope town("Town");
        const SampleScope people("People");
        host.clock.Advance(4);
        // Drawn while both samples are open; the two rows expected below show that drawing adds
        // none of its own.
        Profiler::Draw(g, 0, 0, 480, 270);
    }
    Profiler::FrameUpdate();
    Profiler::SecondUpdate();
    EXPECT_EQ(Profiler::Logs().size(), 2u);

    // Drops the texts of the first drawing, so that only the finished table is compared.
    host.fonts.texts.clear();
    Profiler::Draw(g, 0, 0, 480, 270);
    EXPECT_TRUE(Profiler::Enabled());
    Profiler::SetEnabled(false);
    Profiler::Reset();
    std::vector<std::string> texts;
    for (const engine::DrawnText& drawn : host.fonts.texts) texts.push_back(drawn.text);
    EXPECT_THAT(texts, testing::ElementsAre("Normal", testing::EndsWith(" kb"), "Town (1)", "  4.00 ms ",
                                            "　People (1)", "  4.00 ms "));
}

}  // namespace
}  // namespace library
