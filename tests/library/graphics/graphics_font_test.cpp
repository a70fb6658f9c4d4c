// Short texts as pictures, found by the language.
#include "library/graphics/graphics_font.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/types/scope_exit.h"
#include "tests/library/graphics/drawn.h"
#include "tests/library/graphics/test_pictures.h"
#include "tests/library/language/language_scope.h"

namespace library {
namespace {

class GraphicsFontTest : public testing::Test {
protected:
    // Pictures stay for the whole run, so each test has one of its own.
    GraphicsFontTest() {
        // A picture of 200 x 40, stored for Japanese only; drawn at half size it covers 100 x 20.
        host_.assets.files["graphics_font/ja-jp/" + name_ + ".png"] = MakePng(200, 40, Graphics::RED);
    }

    // Where it was drawn; empty when there is no picture.
    RectangleF Draw(int32_t widthMax, int32_t anchor) {
        host_.gpu.calls.clear();
        // Each call starts from a fresh state and without any widening of pictures, so that the
        // areas can be compared with plain numbers.
        g_.ResetRender();
        Graphics::SetImageExpand(0);
        g_.BeginGLRender();
        const bool is_drawn = GraphicsFont::Draw(g_, name_, 10, 20, widthMax, anchor);
        g_.EndGLRender();
        const std::vector<DrawnFigure> drawn = FiguresOf(host_.gpu);
        // The result of GraphicsFont::Draw must agree with what reached the GPU: one figure for
        // true, none for false.
        EXPECT_EQ(drawn.size(), is_drawn ? 1u : 0u);
        return drawn.empty() ? RectangleF() : drawn[0].area;
    }

    const std::string name_ = testing::UnitTest::GetInstance()->current_test_info()->name();
    engine::TestHost host_{320, 240};
    Graphics g_;
};

TEST_F(GraphicsFontTest, HalfAsLargeAsItsPictureAndNoWiderThanAsked) {
    // A width of -1 sets no limit. With 60, the 100 x 20 shrinks to 60 x 12 and stays in the
    // middle of its line: 20 + (20 - 12) / 2 = 24. Centred, x = 10 is the middle, so it runs from
    // -40 to 60.
    const RectangleF whole = Draw(-1, 0), narrow = Draw(60, 0), centred = Draw(-1, Graphics::ANCHOR_CENTER);
    EXPECT_TRUE(IsNear(whole, {10, 20, 110, 40}, 0.02f)) << whole;
    EXPECT_TRUE(IsNear(narrow, {10, 24, 70, 36}, 0.02f)) << narrow;
    EXPECT_TRUE(IsNear(centred, {-40, 20, 60, 40}, 0.02f)) << centred;
}

TEST_F(GraphicsFontTest, ComesBackWithItsLanguage) {
    EXPECT_GT(Draw(-1, 0).Width(), 0);
    {
        // No English file exists, so nothing is drawn until the scope ends and the Japanese
        // picture is found again.
        const LanguageScope english(Language::ENGLISH);
        EXPECT_EQ(Draw(-1, 0).Width(), 0);
    }
    EXPECT_GT(Draw(-1, 0).Width(), 0);
}

TEST_F(GraphicsFontTest, TheToolKeepsAPictureThatItCannotMakeAnew) {
    EXPECT_GT(Draw(-1, 0).Width(), 0);
    // The flag is shared by the whole program, so it is put back even when a check fails.
    Config::NEXA_EDITOR = true;
    const ScopeExit restore([] { Config::NEXA_EDITOR = false; });
    const auto data = std::make_shared<GraphicsFont::Data>();
    data->File = name_;
    GraphicsFont::Create(data, true);  // on a screen of another scale than the tool's
    // No task may be left behind, and the picture drawn before must still be there.
    EXPECT_TRUE(GraphicsFont::taskList_.empty());
    EXPECT_GT(Draw(-1, 0).Width(), 0);
}

TEST_F(GraphicsFontTest, ABrokenPictureIsNone) {
    host_.assets.files["graphics_font/ja-jp/" + name_ + ".png"] = {1, 2, 3};
    // The second round takes the path after a failed load, which must also draw nothing and not
    // throw.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(Draw(-1, 0).Width(), 0);
}

}  // namespace
}  // namespace library
