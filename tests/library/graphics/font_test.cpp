/*
 * Checks how fonts get their height, how wide a text is measured and how a text format changes
 * place and anchor. Three things act on a size: the preset or pixel value, the scale set for the
 * language, and the reduction for languages that need it. The scale, the tag layout and the
 * localize setting are reached through static calls, so the tests set them back after use.
 */
#include "library/graphics/font.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/text_format.h"
#include "library/types/errors.h"
#include "tests/library/language/language_scope.h"

namespace library {
namespace {

class FontTest : public testing::Test {
protected:
    // The scale is shared by all fonts and would otherwise leak into later tests.
    ~FontTest() override { Font::SetScale(100); }
    engine::TestHost host;
};

TEST_F(FontTest, SizesArePresetsOrPixels) {
    Font font;
    EXPECT_EQ(font.GetHeight(), 12);
    EXPECT_EQ(font.GetWidth(), 6);
    EXPECT_EQ(font.GetFace(), Font::FACE_PROPORTIONAL);
    // The same 2 is a preset of 30 pixels or plain 2 pixels, depending on the flag. A 20 is taken
    // as pixels even with the flag, and negative sizes end at 0.
    const struct {
        int size;
        bool use_preset;
        int height;
    } CASES[] = {{2, true, 30}, {2, false, 2}, {20, true, 20}, {-1, true, 0}, {-5, false, 0}};
    for (const auto& [size, use_preset, height] : CASES) {
        font.SetSize(size, use_preset);
        EXPECT_EQ(font.GetHeight(), height) << size;
    }
}

TEST_F(FontTest, TheLanguageScalesNewFontsAtOnceAndOldOnesWhenTheyAreSet) {
    Font old;
    old.SetSize(Font::SIZE_MEDIUM, true);
    // 24 * 120 / 100 is 28.8, which is cut to 28. The old font keeps its 24 until it is set on a
    // Graphics.
    Font::SetScale(120);
    Font made;
    made.SetSize(Font::SIZE_MEDIUM, true);
    EXPECT_EQ(made.GetHeight(), 28);
    EXPECT_EQ(old.GetHeight(), 24);
    Graphics g;
    g.SetFont(old);
    EXPECT_EQ(g.GetFont().GetHeight(), 28);
}

TEST_F(FontTest, WidthsAddUp) {
    Font font;
    // At 12 pixels the wide character takes 12, the space and the letter 6 each. With layout on,
    // tags take no room: 12 + 6 = 18. With it off, "<b>" is three letters, again 18.
    EXPECT_EQ(font.StringWidth("都 A"), 24);
    EXPECT_EQ(font.StringWidth(""), 0);
    Graphics::PushAutoTextLayout(true);
    EXPECT_EQ(font.StringWidth("<co=ff0000>都</co>A"), 18);
    Graphics::PushAutoTextLayout(false);
    EXPECT_EQ(font.StringWidth("<b>"), 18);
    // StringWidth2 reads the tags even though layout is switched off at this point.
    EXPECT_EQ(font.StringWidth2("<si=24>都</si>"), 24);
    Graphics::PopAutoTextLayout();
    Graphics::PopAutoTextLayout();
}

TEST_F(FontTest, AWorkerMeasuresOnTheMainThread) {
    float width = 0;
    // The worker needs the main thread for measuring, so the loop below runs tasks until one was
    // done. Joining first would leave both waiting for each other.
    std::thread worker([&width] { width = Font().StringWidthF("都"); });
    while (engine::MainThread::RunPending() == 0) engine::MainThread::WaitForTask(10);
    worker.join();
    EXPECT_EQ(width, 12);
}

TEST_F(FontTest, OtherLanguagesAreSetALittleSmaller) {
    Font font;
    EXPECT_FALSE(font.IsNeedLocalizeScale());
    const LanguageScope english(Language::ENGLISH);
    EXPECT_TRUE(font.IsNeedLocalizeScale());
    // The sizes match five sixths, rounded: 8 gives 6.67 and so 7. At 5 nothing is reduced any
    // more.
    for (const auto& [size, smaller] : {std::pair{12, 10}, {24, 20}, {30, 25}, {8, 7}, {6, 5}}) {
        font.SetSize(size, false);
        EXPECT_EQ(font.GetLocalizeScale(), smaller) << size;
    }
    font.SetSize(5, false);
    EXPECT_FALSE(font.IsNeedLocalizeScale());

    font.SetSize(12, false);
    // Two letters of half the reduced size, 2 * 5 = 10. Without localizing they take 2 * 6 = 12.
    EXPECT_EQ(font.StringWidth("ab"), 10);
    Font::PushLocalizeSetting(false);
    EXPECT_EQ(font.StringWidth("ab"), 12);
    Font::PopLocalizeSetting();
    // The size from the format is not reduced, 2 * 10 = 20, and it holds for this call only: the
    // font stays at 12.
    EXPECT_EQ(font.StringWidth(TextFormat::Create("20"), "ab"), 20);
    EXPECT_EQ(font.GetHeight(), 12);
}

TEST(TextFormat, ChangesPlaceAndAnchor) {
    // The parts are font, x, y and anchor. A sign makes a part relative, 10 + 2.5 and 10 - 3,
    // while a bare number replaces the given value.
    TextFormat format("1, +2.5, -3, 17");
    EXPECT_EQ(format.GetFont(), 1);
    EXPECT_FLOAT_EQ(format.GetX(10), 12.5f);
    EXPECT_FLOAT_EQ(format.GetY(10), 7);
    EXPECT_EQ(format.GetAnchor(34), 17);
    // Init forgets the earlier format. Parts left out or empty return the given value unchanged.
    format.Init(",*1.5");
    EXPECT_EQ(format.GetFont(), TextFormat::NONE);
    EXPECT_FLOAT_EQ(format.GetX(10), 15);
    EXPECT_FLOAT_EQ(format.GetY(10), 10);
    EXPECT_EQ(format.GetAnchor(20), 20);
    format.Init(",1.25,/4,2");
    EXPECT_FLOAT_EQ(format.GetX(10), 1.2f);
    EXPECT_FLOAT_EQ(format.GetY(10), 2.5f);
    EXPECT_EQ(format.GetAnchor(20), 18);
    // Division by zero is passed over and leaves the value at 10.
    format.Init(",,/0");
    EXPECT_FLOAT_EQ(format.GetY(10), 10);
    EXPECT_THROW(format.Init("large"), FormatError);
}

}  // namespace
}  // namespace library
