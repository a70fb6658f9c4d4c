/*
 * Checks how a TextContents fills in what its maker left open, and how it draws itself: an outline
 * or shadow is made of extra copies of the text, and a text too wide for its limit is drawn in a
 * smaller font. The test host records each text drawn.
 */
#include "library/media/text_contents.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/types/scope_exit.h"

namespace library {
namespace {

using Styles = TextContents::Styles;

TEST(TextContents, KnowsWhatWasLeftOpen) {
    const TextContents plain = "決定";
    EXPECT_TRUE(plain == "決定");
    EXPECT_TRUE(plain.IsSizeDefault() && plain.IsColorDefault() && plain.IsStyleDefault());
    const TextContents red("a", 0xFFFF0000);
    EXPECT_TRUE(red.IsSizeDefault() && !red.IsColorDefault() && red.IsStyleDefault());
    // With 0 given for it, the second colour follows the style: black for Bold, a faint black for
    // Shadow, none for Plain.
    const TextContents outlined("a", 0xFFFF0000, Styles::Bold, 0);
    EXPECT_TRUE(outlined.IsSizeDefault() && !outlined.IsStyleDefault());
    EXPECT_EQ(outlined.Color2(), TextContents::BLACK);
    TextContents changed = plain;
    changed.SetFontSize(14);
    changed.SetStyle(Styles::Shadow);
    EXPECT_FALSE(changed.IsSizeDefault() || changed.IsStyleDefault());
    EXPECT_EQ(changed.Color2(), 0x40000000u);
    changed.SetStyle(Styles::Plain);
    EXPECT_EQ(changed.Color2(), 0u);
    EXPECT_FALSE(TextContents() == "");
}

TEST(TextContents, ShrinksToItsWidth) {
    engine::TestHost host;
    host.host.gui.Begin(1280, 720);
    Graphics g;
    g.ResetRender();
    TextContents label("都の名前", 0xFFFFFFFF, Styles::Shadow, 0, 12);
    label.SetWidthMax(34);
    label.Draw(g, 10, 20, Graphics::ANCHOR_DEFAULT);
    ASSERT_EQ(host.fonts.texts.size(), 4u);
    // Four letters of 12 need 48; at 9 they still need 36, at 8 they fit with 32. The 4 pixels
    // saved in height are halved above and below: 20 + 2.
    EXPECT_EQ(host.fonts.texts[3].size, 8);
    EXPECT_EQ(host.fonts.texts[3].y, 22);
    EXPECT_EQ(host.fonts.texts[0].x, 11);
    EXPECT_EQ(host.fonts.texts[0].argb, 0x40000000u);
    EXPECT_EQ(g.GetFont().GetHeight(), 12);

    host.fonts.texts.clear();
    label.SetWidthMax(1);
    label.SetStyle(Styles::Bold);
    label.Draw(g, 10, 20, Graphics::ANCHOR_DEFAULT);
    // Eight copies for the outline and the text itself on top.
    ASSERT_EQ(host.fonts.texts.size(), 9u);
    EXPECT_EQ(host.fonts.texts[8].size, 3);
    TextContents().Draw(g, 0, 0, 0);
    EXPECT_EQ(host.fonts.texts.size(), 9u);
}

TEST(TextContents, ShrinksInALanguageOfLargerLetters) {
    engine::TestHost host;
    host.host.gui.Begin(1280, 720);
    Font::SetScale(110);
    // The scale is static. An ASSERT leaves the test early, and even then this sets it back.
    const ScopeExit restore([] { Font::SetScale(100); });
    Graphics g;
    g.ResetRender();
    TextContents label("都の名前", 0xFFFFFFFF, 12);
    label.SetWidthMax(34);
    label.Draw(g, 10, 20, Graphics::ANCHOR_DEFAULT);
    ASSERT_EQ(host.fonts.texts.size(), 1u);
    EXPECT_EQ(host.fonts.texts[0].size, 8);
}

}  // namespace
}  // namespace library
