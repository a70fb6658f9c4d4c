// Texts as pictures that the device makes.
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "tests/library/graphics/drawn.h"

namespace library {
namespace {

// The frame count stands still until the expiry checks, so those checks measure from the last use:
// kept after 40 frames, gone after 41.
TEST(FontTexture, IsKeptWhileItIsDrawn) {
    engine::TestHost host;
    host.host.gui.Begin(1280, 720);
    Graphics g;
    g.ResetRender();
    g.PushFontTexture(true);
    // The text is made with full alpha, 0xFFFF0000 for this 0x80FF0000, so a change of alpha alone
    // finds the same picture again, as RED does below.
    g.SetColor(0x80FF0000);  // still faint
    const auto draw = [&] {
        host.gpu.calls.clear();
        g.DrawString("都a", 10, 20);
        const std::vector<DrawnFigure> figures = FiguresOf(host.gpu);
        return figures.empty() ? RectangleF() : figures.back().area;
    };
    draw();  // the device makes it
    EXPECT_EQ(host.fonts.texts.back().argb, 0xFFFF0000);
    // Emptied so that a second making of the text would show up here.
    host.fonts.texts.clear();
    const RectangleF area = draw();
    EXPECT_TRUE(IsNear(area, {10, 20, 28, 32}, 0.3f)) << area;
    EXPECT_TRUE(host.fonts.texts.empty());
    const std::shared_ptr<Image> image = g.GetFontTexture("都a");
    g.SetColor(Graphics::RED);
    EXPECT_EQ(g.GetFontTexture("都a"), image);
    g.SetColor(Graphics::BLUE);
    EXPECT_NE(g.GetFontTexture("都a"), image);
    EXPECT_NE(g.GetFontTextureBold("都a"), image);

    host.host.frame += 40;
    Graphics::RemoveExpiredFontTextures();
    EXPECT_FALSE(image->IsDisposed());
    ++host.host.frame;
    Graphics::RemoveExpiredFontTextures();
    EXPECT_TRUE(image->IsDisposed());
    g.PopFontTexture();
    // Without the font texture pushed, the string goes to the fonts again, as one text.
    host.fonts.texts.clear();
    g.DrawString("都a", 10, 20);
    EXPECT_EQ(host.fonts.texts.size(), 1u);
}

}  // namespace
}  // namespace library
