// Texts through the drawing context, as the device's fonts get them.
#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/offscreen.h"
#include "library/graphics/text_format.h"
#include "library/media/text_layout.h"
#include "tests/library/language/language_scope.h"

namespace library {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using Text = engine::DrawnText;

MATCHER_P3(IsText, text, x, y, "") { return arg.text == text && arg.x == float(x) && arg.y == float(y); }
MATCHER_P4(IsText, text, x, y, size, "") {
    return arg.text == text && arg.x == float(x) && arg.y == float(y) && arg.size == size;
}

class GraphicsTextTest : public testing::Test {
protected:
    GraphicsTextTest() {
        TextLayout::ClearCache();
        host.gui.Begin(320, 240);
        g.ResetRender();
        host.fonts.texts.clear();
    }
    ~GraphicsTextTest() override {
        Graphics::SetAutoTextLayout(false);
        Graphics::SetLineSpace(0);
        Graphics::SetOutlineQuality(0);
    }

    std::vector<Text> Take() { return std::exchange(host.fonts.texts, {}); }

    struct Screen : engine::TestHost {
        Screen() : TestHost(320, 240) {}
        engine::Gui& gui = TestHost::host.gui;
    } host;
    Graphics g;
};

TEST_F(GraphicsTextTest, StandsAtItsAnchor) {
    g.DrawString("都A", 100, 50);
    g.DrawString("都A", 100, 50, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.DrawString(-7, 100, 50, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    g.DrawChars(U"abcdef", 1, 2, 2, 3);
    EXPECT_THAT(Take(),
                ElementsAre(IsText("都A", 100, 50), IsText("都A", 91, 44), IsText("-7", 88, 38), IsText("cde", 1, 2)));
}

TEST_F(GraphicsTextTest, GrowsWithTheScaleAndIsNeverDistorted) {
    g.Scale(225);
    g.DrawString("a", 10, 20);
    EXPECT_THAT(Take(), ElementsAre(IsText("a", 22.5, 45, 27)));
    g.Scale(100);
    g.PushMatrix(Matrix::Scale(1, 2));
    g.DrawString("a", 10, 20);
    EXPECT_THAT(Take(), ElementsAre(IsText("a", 10, 26, 12)));
    g.PopMatrix();
    g.PushMatrix(Matrix::Scale(0, 1));
    g.DrawString("a", 10, 20);
    EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(GraphicsTextTest, TakesItsColourFromTheRenderMode) {
    g.SetColor(0xFF804020);
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    g.DrawString("a", 0, 0);
    g.SetRenderMode(Graphics::OP_REPL, 51, 0);
    g.DrawString("a", 0, 0);
    g.SetRenderMode();
    g.DrawString("a", 0, 0, Graphics::ANCHOR_DEFAULT, 0xFF112233);
    g.DrawString("a", 0, 0);
    std::vector<uint32_t> colours;
    for (const Text& text : Take()) colours.push_back(text.argb);
    EXPECT_THAT(colours, ElementsAre(0x80804020, 0xFF190C06, 0xFF112233, 0xFF804020));
}

TEST_F(GraphicsTextTest, WaitsForTheEndOfABatchUnderItsOwnClip) {
    g.BeginGLRender();
    g.SetClip(10, 10, 50, 50);
    g.DrawString("a", 20, 30);
    g.ClearClip();
    g.FillRect(0, 0, 10, 10);
    EXPECT_TRUE(host.fonts.texts.empty());
    g.EndGLRender();
    EXPECT_THAT(Take(), ElementsAre(IsText("a", 10, 20)));  // from the clip's corner
}

TEST_F(GraphicsTextTest, MarkupIsObeyedWhenAsked) {
    g.DrawString("<co=ff0000>a</co>b", 0, 0);
    EXPECT_THAT(Take(), ElementsAre(IsText("<co=ff0000>a</co>b", 0, 0)));
    Graphics::SetAutoTextLayout(true);
    g.DrawString("<co=ff0000>a</co>b", 0, 0);
    EXPECT_THAT(Take(), ElementsAre(AllOf(IsText("a", 0, 0), Field(&Text::argb, 0xFFFF0000)), IsText("b", 6, 0)));
    g.DrawString("a\nb", 0, 0);
    EXPECT_THAT(Take(), ElementsAre(IsText("a\nb", 0, 0)));
    Graphics::SetLineSpace(4);
    g.DrawString("a\nb", 0, 0);
    EXPECT_THAT(Take(), ElementsAre(IsText("a", 0, 0), IsText("b", 0, 16)));
    for (const bool is_outlined : {true, false}) {
        if (is_outlined) g.DrawStringBold("a\nb", 0, 0, Graphics::BLACK);
        else g.DrawStringShadow("a\nb", 0, 0, Graphics::BLACK);
        const std::vector<Text> texts = Take();
        ASSERT_GE(texts.size(), 2u);
        EXPECT_THAT(std::vector(texts.end() - 2, texts.end()), ElementsAre(IsText("a", 0, 0), IsText("b", 0, 16)));
    }
}

TEST_F(GraphicsTextTest, OutlinesAndShadowsAreCopies) {
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold("a", 10, 10, Graphics::RED);
    std::vector<Text> copies = Take();
    ASSERT_EQ(copies.size(), 9u);
    EXPECT_THAT(copies[0], AllOf(IsText("a", 9, 9), Field(&Text::argb, Graphics::RED)));
    EXPECT_THAT(copies[8], AllOf(IsText("a", 10, 10), Field(&Text::argb, Graphics::WHITE)));

    Graphics::SetOutlineQuality(1);
    g.DrawStringShadow2("<co=00ff00>a</co>", 10, 10, Graphics::RED);
    copies = Take();
    ASSERT_EQ(copies.size(), 7u);
    EXPECT_THAT(copies[0], AllOf(IsText("a", 10.5, 10), Field(&Text::argb, Graphics::RED)));
    EXPECT_THAT(copies[5], IsText("a", 11, 11));
    EXPECT_THAT(copies[6], AllOf(IsText("a", 10, 10), Field(&Text::argb, 0xFF00FF00)));
}

TEST_F(GraphicsTextTest, ShrinksToAWidth) {
    EXPECT_EQ(g.DrawText("都都", 10, 10, 50, Graphics::ANCHOR_LEFT), 24);
    EXPECT_THAT(Take(), ElementsAre(IsText("都都", 10, 10, 12)));
    EXPECT_EQ(g.DrawText("都都", 10, 10, 16, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE), 16);
    EXPECT_THAT(Take(), ElementsAre(IsText("都都", 10, 6, 8)));
    g.DrawText("都都", 10, 10, -50, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
    EXPECT_THAT(Take(), ElementsAre(IsText("都都", -14, 10, 12)));
    EXPECT_EQ(g.TextWidth("都都", 16), 16);
    EXPECT_EQ(g.TextWidth("都都", 24), 24);
    g.DrawTextBold("都", 10, 10, 20, Graphics::RED, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    EXPECT_EQ(Take().size(), 9u);
    EXPECT_EQ(g.GetFont().GetHeight(), 12);
}

TEST_F(GraphicsTextTest, FormatsOnlyCountOutsideJapanese) {
    const TextFormat format("8,+5,*2,4");
    g.DrawString(&format, "ab", 10, 10);
    EXPECT_THAT(Take(), ElementsAre(IsText("ab", 10, 10, 12)));
    const LanguageScope english(Language::ENGLISH);
    g.DrawString(&format, "ab", 10, 10);
    EXPECT_THAT(Take(), ElementsAre(IsText("ab", 7, 20, 8)));
    g.DrawString("ab", 10, 10);  // the localise scale, in the middle of the line
    EXPECT_THAT(Take(), ElementsAre(IsText("ab", 10, 11, 10)));
    EXPECT_EQ(g.GetFont().GetHeight(), 12);
}

TEST_F(GraphicsTextTest, FontsAreAStack) {
    g.PushFont(20);
    g.PushFont();
    g.PushFont(Font::SIZE_LARGE);
    EXPECT_EQ(g.GetFont().GetHeight(), 30);
    g.PopFont();
    g.PopFont();
    EXPECT_EQ(g.GetFont().GetHeight(), 20);
    g.BeginState();
    g.PushFont(8);
    g.EndState();
    EXPECT_EQ(g.GetFont().GetHeight(), 20);
    g.PopFont();
    g.PopFont();
    EXPECT_EQ(g.GetFont().GetHeight(), 12);
}

TEST_F(GraphicsTextTest, APictureShowsItsTextsInTheScreensLetters) {
    const auto image = Image::CreateImage(64, 64, Image::Format::ARGB32, Image::Filter::Point);
    const std::shared_ptr<Graphics> picture = image->GetGraphics();
    picture->ResetRender();
    picture->SetColor(Graphics::RED);
    picture->PushOrigin(2, 3);
    picture->DrawString("a", 10, 20);
    EXPECT_TRUE(Take().empty());
    ASSERT_EQ(image->textRenderTasks_.size(), 1u);

    g.SetColor(Graphics::BLUE);
    g.DrawImage(image.get(), 100, 100);
    EXPECT_THAT(Take(), ElementsAre(AllOf(IsText("a", 12, 23, 12), Field(&Text::argb, Graphics::RED))));  // clipped
    g.DrawScaledImage(image.get(), {100, 100, 128, 128}, {0, 0, 64, 64});
    EXPECT_THAT(Take(), ElementsAre(IsText("a", 24, 46, 24)));
    EXPECT_EQ(g.GetColor(), Graphics::BLUE);
    EXPECT_EQ(g.GetFont().GetHeight(), 12);
}

}  // namespace
}  // namespace library
