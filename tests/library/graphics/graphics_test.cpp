#include "library/graphics/graphics.h"

#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/image.h"
#include "library/graphics/material_manager.h"
#include "library/graphics/mesh_manager.h"
#include "library/types/errors.h"
#include "tests/library/graphics/drawn.h"

namespace library {
namespace {

using testing::ElementsAre;

class GraphicsTest : public testing::Test {
protected:
    GraphicsTest() { g.ResetRender(); }

    std::vector<DrawnFigure> Drawn(std::size_t size = 4) const { return FiguresOf(host.gpu, size); }
    std::vector<RectangleF> Areas(std::size_t size = 4) const {
        std::vector<RectangleF> areas;
        for (const DrawnFigure& figure : Drawn(size)) areas.push_back(figure.area);
        return areas;
    }

    engine::TestHost host{320, 240};
    Graphics g;
};

MATCHER_P4(GraphicsCovers, left, top, right, bottom, "") {
    return IsNear(arg, RectangleF(float(left), float(top), float(right), float(bottom)));
}

// --- Values --------------------------------------------------------------------------------------------

TEST(GraphicsValues, Colours) {
    EXPECT_EQ(Graphics::GetColorOfRGB(300, -5, 10), 0xFFFF000Au);
    EXPECT_EQ(Graphics::GetColorOfRGB(1, 2, 3, 4), 0x04010203u);
    const Graphics::ARGB parts = Graphics::GetColorElements(0x80FF0001);
    EXPECT_THAT((std::array{parts.A, parts.R, parts.G, parts.B}), ElementsAre(128, 255, 0, 1));
    EXPECT_EQ(Graphics::ColorToArgb({1, 0.5f, 0, 1}), 0xFFFF7F00u);
    EXPECT_EQ(Graphics::ColorToArgb({2, -1, 0, 0}), 0x00FF0000u);
    for (const uint32_t color : {0u, 0x12345678u, 0xFEDCBA98u, 0xFFFFFFFFu}) {
        EXPECT_EQ(Graphics::ColorToArgb(Graphics::ArgbToColor(color)), color);
        EXPECT_EQ(Graphics::ColorToRgb(Graphics::RgbToColor(color)), color | 0xFF000000);
    }
}

TEST(GraphicsValues, Anchors) {
    constexpr int CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
    constexpr int MIDDLE = Graphics::ANCHOR_MIDDLE, BOTTOM = Graphics::ANCHOR_BOTTOM;
    EXPECT_THAT(Graphics::GetAnchorPosition(10, 10, 5, 5, 0), ElementsAre(10, 10));
    EXPECT_THAT(Graphics::GetAnchorPosition(10, 10, 5, 5, CENTER | BOTTOM), ElementsAre(8, 5));
    EXPECT_THAT(Graphics::GetAnchorPosition(10, 10, 5, 5, CENTER | RIGHT), ElementsAre(8, 10));
    EXPECT_THAT(Graphics::GetAnchorPositionF(10, 10, 5, 5, CENTER | MIDDLE), ElementsAre(8, 8));
    EXPECT_THAT(Graphics::GetAnchorPositionF(10, 10, 5.5f, 5, RIGHT | BOTTOM), ElementsAre(4.5f, 5));
}

// --- State ---------------------------------------------------------------------------------------------

TEST_F(GraphicsTest, RenderModesAreAdjusted) {
    const auto mode = [&] {
        return std::array{g.GetRenderModeOperator(), g.GetRenderModeSrcRatio(), g.GetRenderModeDstRatio()};
    };
    g.SetRenderMode(1, 128, 128);
    EXPECT_THAT(mode(), ElementsAre(1, 128, 127));
    g.SetRenderMode(1, 100);
    EXPECT_THAT(mode(), ElementsAre(1, 100, 155));
    g.PushRenderMode(2, 100, 255);
    g.SetRenderMode(2, 7);
    EXPECT_THAT(mode(), ElementsAre(2, 7, 255));
    g.PopRenderMode();
    EXPECT_THAT(mode(), ElementsAre(1, 100, 155));
    g.PopRenderMode();
    EXPECT_THAT(mode(), ElementsAre(1, 100, 155));

    g.SetBlendMode(Graphics::BLEND_LIGHT, 5);
    EXPECT_THROW(g.SetBlendMode(4, 0), ArgumentError);
    EXPECT_EQ(g.GetBlendMode(), Graphics::BLEND_LIGHT);
}

TEST_F(GraphicsTest, DepthOffsetsStayUntilTheNextDepth) {
    const auto depth = [&] { return 750000 - g.GetMeshManager().CurrentDepth; };
    g.SetDepth(2);
    EXPECT_EQ(depth(), 200);
    g.PushDepthOffset(5);
    EXPECT_EQ(depth(), 500);
    g.PopDepthOffset();
    EXPECT_EQ(depth(), 500);
    EXPECT_EQ(g.GetDepth(), 2);
    g.SetDepth(g.GetDepth() + 10);
    EXPECT_EQ(depth(), 1200);
    g.SetDepthOffset(3);
    EXPECT_EQ(depth(), 300);
    EXPECT_EQ(g.GetDepth(), 0);
}

TEST_F(GraphicsTest, ABracketTakesAllStateBack) {
    const std::array<float, 2> before = g.GetTransPoint(3, 4);
    const std::array<int, 4> clip = g.GetClip();
    g.PushClip();
    g.BeginState();
    g.PushClip(1, 1, 5, 5);
    g.PushClip(2, 2, 1, 1);
    g.PushMatrix(Matrix::Scale(3, 3));
    g.PushOrigin(5, 5);
    g.PushRenderMode(1, 20, 20);
    g.PushImageExpand(0.5f);
    g.PushCulling(1, 2, 3, 4);
    g.EndState();
    EXPECT_EQ(g.GetTransPoint(3, 4), before);
    EXPECT_EQ(g.GetClip(), clip);
    EXPECT_EQ(g.GetRenderModeOperator(), 0);
    EXPECT_EQ(Graphics::GetImageExpand(), Graphics::DefaultImageExpand);
    EXPECT_FALSE(g.GetCulling());
    g.SetClip(7, 7, 7, 7);
    g.PopClip();  // the one from before the bracket
    EXPECT_EQ(g.GetClip(), clip);
    g.EndState();
}

TEST_F(GraphicsTest, MeshManagersAreMadeWhenTheyAreSelected) {
    g.SetCurrentMeshManager(3);
    EXPECT_EQ(g.GetMeshManagerCount(), 4);
    EXPECT_EQ(g.GetMeshManager(1), nullptr);
    EXPECT_EQ(g.GetMeshManager(3), &g.GetMeshManager());
    g.Dispose(true);
    EXPECT_EQ(g.GetMeshManagerCount(), 4);
    g.Dispose(false);
    EXPECT_EQ(g.GetMeshManagerCount(), 1);
    EXPECT_THROW(g.GetMeshManager(), NullError);
}

// --- Where things land ---------------------------------------------------------------------------------

TEST_F(GraphicsTest, OriginScaleAndRenderRectangle) {
    g.SetRenderRect(5, 5, 100, 100);
    g.Scale(200);
    g.SetOrigin(10, 0);
    EXPECT_THAT(g.GetTransPoint(1, 1), ElementsAre(27, 7));
    g.PushOrigin(1, 1);
    EXPECT_THAT(g.GetTransPoint(1, 1), ElementsAre(29, 9));
    g.PushOrigin(0, 0, false);
    EXPECT_THAT(g.GetTransPoint(1, 1), ElementsAre(7, 7));
    g.PopOrigin();
    g.PopOrigin();
    EXPECT_EQ(g.GetOriginX(), 10);
}

TEST_F(GraphicsTest, MatricesActAboutEachDraw) {
    g.PushMatrix(Matrix::Scale(2, 2));
    g.FillRect(100, 50, 10, 10);
    g.FillRect(0, 0, 10, 10);
    g.FillTriangle(100, 100, 110, 100, 100, 110);
    g.PopMatrix();
    g.FillRect(100, 50, 10, 10);
    EXPECT_THAT(Areas(), ElementsAre(GraphicsCovers(100, 50, 120, 70), GraphicsCovers(0, 0, 20, 20),
                                     GraphicsCovers(100, 50, 110, 60)));
    host.gpu.calls.erase(host.gpu.calls.begin(), host.gpu.calls.begin() + 2);
    EXPECT_THAT(Areas(3).front(), GraphicsCovers(100, 100, 120, 120));
    g.PopMatrix();  // one too many
    EXPECT_THAT(g.GetTransPoint(1, 1), ElementsAre(1, 1));
}

TEST_F(GraphicsTest, LocalCoordinatesLetMatricesActAboutAGroup) {
    float x = 100, y = 50;
    g.BeginLocalCoordination(x, y);  // nothing in force: draw at x, y
    EXPECT_EQ(x, 100);
    g.EndLocalCoordination();

    g.PushMatrix(Matrix::Scale(2, 2));
    g.BeginLocalCoordination(x, y);
    EXPECT_EQ(x, 0);
    g.PushMatrix(Matrix::Scale(3, 1));
    g.FillRect(10, 10, 1, 1);  // tripled about itself, then doubled about (100, 50)
    g.PopMatrix();
    g.EndLocalCoordination();
    g.FillRect(10, 10, 1, 1);
    g.PopMatrix();
    EXPECT_THAT(Areas(), ElementsAre(GraphicsCovers(120, 70, 126, 72), GraphicsCovers(10, 10, 12, 12)));
}

TEST_F(GraphicsTest, AMatrixCanBeInsertedBelowOthers) {
    const Matrix move = Matrix::Translate(7, 3), scale = Matrix::Scale(2, 2), turn = Matrix::Rotate(30);
    g.PushMatrix(scale);
    g.PushMatrix(turn);
    const Matrix::Values two = g.GetScreenMatrix().GetValues();
    g.InsertMatrix(0, move);
    const Matrix::Values inserted = g.GetScreenMatrix().GetValues();
    g.RemoveMatrix(0);
    EXPECT_EQ(g.GetScreenMatrix().GetValues(), two);
    g.ClearLocalMatrix();
    for (const Matrix& matrix : {move, scale, turn}) g.PushMatrix(matrix);
    EXPECT_EQ(g.GetScreenMatrix().GetValues(), inserted);
    EXPECT_THROW(g.InsertMatrix(9, move), RangeError);
}

// --- Shapes --------------------------------------------------------------------------------------------

TEST_F(GraphicsTest, Rectangles) {
    g.SetColor(1, 2, 3);
    g.DrawLine(0, 5, 10, 5, 1);
    g.DrawLine(10, 5, 0, 5, 1);
    g.DrawLine(3, 9, 3, 2, 1, Graphics::RED);
    g.FillRectPoint(5, 6, 7, 9);
    EXPECT_THAT(Areas(), ElementsAre(GraphicsCovers(0, 5, 11, 6), GraphicsCovers(0, 5, 11, 6),
                                     GraphicsCovers(3, 2, 4, 10), GraphicsCovers(5, 6, 7, 9)));
    EXPECT_EQ(Drawn()[0].rgba, 0xFF030201);
    EXPECT_EQ(Drawn()[2].rgba, 0xFF0000FF);
    EXPECT_EQ(g.GetColor(), 0xFF010203);

    host.gpu.calls.clear();
    g.DrawRect(0, 0, 10, 10);
    g.DrawRect2(0, 0, 10, 10);
    g.DrawRectPoint(2, 3, 5, 6);
    EXPECT_THAT(Areas(),
                ElementsAre(GraphicsCovers(0, 0, 11, 11), GraphicsCovers(1, 1, 10, 10), GraphicsCovers(0, 0, 10, 10),
                            GraphicsCovers(1, 1, 9, 9), GraphicsCovers(2, 3, 5, 6), GraphicsCovers(3, 4, 4, 5)));

    host.gpu.calls.clear();
    g.PushOrigin(50, 50);
    g.FillClipRect(1, 2, 3, 4);
    EXPECT_THAT(Areas(), ElementsAre(GraphicsCovers(1, 2, 4, 6)));
}

TEST_F(GraphicsTest, WideLinesAndTheirJoins) {
    g.DrawLine(0, 100, 50, 100, 3);  // one pixel below, two above
    EXPECT_THAT(Areas(), ElementsAre(GraphicsCovers(0, 98, 50, 101)));
    host.gpu.calls.clear();
    g.BeginLineGraph();
    g.DrawLine(0, 100, 50, 100, 4);
    g.DrawLine(50, 100, 90, 60, 4);
    g.DrawLine(10, 10, 20, 20, 4);  // elsewhere: no join
    g.EndLineGraph();
    EXPECT_EQ(host.gpu.calls.size(), 4u);
    EXPECT_EQ(host.gpu.calls[2].vertices.size(), 3u);
}

TEST_F(GraphicsTest, ArcsTurnCounterClockwise) {
    struct Case {
        float start, sweep;
        RectangleF area;
    };
    const Case cases[] = {
        {0, 90, {50, 0, 100, 50}},     {0, -90, {50, 50, 100, 100}}, {90, 180, {0, 0, 50, 100}},
        {-90, 90, {50, 50, 100, 100}}, {0, 400, {0, 0, 100, 100}},   {720, 90, {50, 0, 100, 50}},
    };
    for (const Case& c : cases) {
        host.gpu.calls.clear();
        g.FillArc(0, 0, 100, 100, c.start, c.sweep);
        const RectangleF area = Areas(host.gpu.calls[0].vertices.size()).at(0);
        EXPECT_TRUE(IsNear(area, c.area, 0.2f)) << c.start << " " << c.sweep << " " << area;
    }
    EXPECT_EQ(host.gpu.calls[0].vertices.size(), 1 + 12u);  // the centre, 0, 16, 24, …, 88 and 90 degrees
    host.gpu.calls.clear();
    g.DrawArc(0, 0, 100, 100, 0, 360, 10);
    EXPECT_NEAR(static_cast<float>(host.gpu.calls[0].indices.size() / 6), 79, 1);
    g.DrawArc(0, 0, -300, -300, 0, 360, 1);  // sizes from content may be anything
    g.DrawArc(0, 0, 10, 10, std::numeric_limits<float>::quiet_NaN(), 360, 1);
}

// --- Render modes --------------------------------------------------------------------------------------

TEST_F(GraphicsTest, RenderModesBecomePasses) {
    using engine::Blend;
    struct Pass {
        Blend blend;
        uint32_t rgba;
        bool operator==(const Pass&) const = default;
    };
    struct Case {
        std::array<int, 3> mode;
        std::vector<Pass> passes;
    };
    const Case cases[] = {
        {{0, 255, 0}, {{Blend::Over, 0xFF0000FF}}},
        {{0, 128, 0}, {{Blend::Over, 0xFF000080}}},
        {{1, 128, 127}, {{Blend::Over, 0x800000FF}}},
        {{1, 255, 255}, {{Blend::Add, 0xFF0000FF}}},
        {{1, 200, 100}, {{Blend::FadeDestination, 0x9B0000FF}, {Blend::Add, 0xC80000FF}}},
        {{1, 0, 100}, {{Blend::FadeDestination, 0x9B0000FF}}},
        {{2, 100, 255}, {{Blend::Subtract, 0x640000FF}}},
        {{2, 0, 255}, {{Blend::Subtract, 0x000000FF}}},
    };
    for (const bool batch : {false, true}) {
        for (const Case& c : cases) {
            host.gpu.calls.clear();
            if (batch) g.BeginGLRender();
            g.PushRenderMode(c.mode[0], c.mode[1], c.mode[2]);
            g.FillRect(0, 0, 10, 10, Graphics::RED);
            g.PopRenderMode();
            g.EndGLRender();
            std::vector<Pass> passes;
            for (const DrawnFigure& figure : Drawn()) passes.push_back({figure.state.blend, figure.rgba});
            EXPECT_EQ(passes, c.passes) << c.mode[0] << " " << c.mode[1] << " " << c.mode[2] << " " << batch;
        }
    }
}

TEST_F(GraphicsTest, BlendColoursMixIntoShapes) {
    g.PushBlendMode(Graphics::BLEND_COLOR, 0x8000FF00);
    g.FillRect(0, 0, 1, 1, Graphics::RED);
    g.PushRenderMode(1, 200, 100);  // the pass that only weakens the background stays as it is
    g.FillRect(0, 0, 1, 1, Graphics::RED);
    g.PopRenderMode();
    g.PopBlendMode();
    g.PushBlendMode(Graphics::BLEND_LIGHT, 0xFF80FFFF);
    g.FillRect(0, 0, 1, 1, Graphics::WHITE);
    const std::vector<DrawnFigure> drawn = Drawn();
    EXPECT_EQ(drawn[0].rgba, 0xFF00807Fu);
    EXPECT_EQ(drawn[1].rgba, 0x9B0000FFu);
    EXPECT_EQ(drawn[2].rgba, 0xC800807Fu);
    EXPECT_EQ(drawn[3].rgba, 0xFFFFFF80u);
}

// --- Batches -------------------------------------------------------------------------------------------

TEST_F(GraphicsTest, ABatchDrawsByMaterialWithLaterFiguresInFront) {
    g.BeginGLRender();
    g.FillRect(0, 0, 10, 10, Graphics::RED);
    g.PushRenderMode(1, 128, 127);
    g.FillRect(0, 0, 20, 10, Graphics::BLUE);
    g.PopRenderMode();
    g.FillRect(0, 0, 30, 10, Graphics::GREEN);
    EXPECT_TRUE(host.gpu.calls.empty());
    g.EndGLRender();
    const std::vector<DrawnFigure> drawn = Drawn();
    EXPECT_THAT(Areas(),
                ElementsAre(GraphicsCovers(0, 0, 10, 10), GraphicsCovers(0, 0, 30, 10), GraphicsCovers(0, 0, 20, 10)));
    EXPECT_GT(drawn[0].depth, drawn[2].depth);
    EXPECT_GT(drawn[2].depth, drawn[1].depth);
    ASSERT_EQ(host.gpu.calls.size(), 3u);
    EXPECT_TRUE(host.gpu.calls[2].clear && host.gpu.calls[2].clear->depth && !host.gpu.calls[2].clear->stencil);
}

TEST_F(GraphicsTest, BatchesNest) {
    g.EndGLRender();  // none is open
    g.BeginGLRender();
    g.FillRect(0, 0, 10, 10);
    g.BeginGLRender();
    EXPECT_EQ(Drawn().size(), 1u);
    g.FillRect(0, 0, 10, 10);
    g.EndGLRender();
    EXPECT_TRUE(g.IsGLRender());
    EXPECT_EQ(Drawn().size(), 1u);
    g.BeginGLRender();
    g.EndGLRender(true);
    EXPECT_FALSE(g.IsGLRender());
    EXPECT_EQ(Drawn().size(), 2u);
}

// --- Clips ---------------------------------------------------------------------------------------------

TEST_F(GraphicsTest, ClipsAreStackedAndNarrowed) {
    g.SetClip(0.995f, 0, 10, 10);
    g.FillRect(0, 0, 50, 50);
    EXPECT_EQ(Drawn()[0].scissor, (engine::PixelArea{1, 230, 10, 10}));
    EXPECT_EQ(Drawn()[0].state.stencil, engine::StencilUse::Off);
    g.ClipRect(5, 5, 100, 100, true);
    EXPECT_THAT(g.GetClip(), ElementsAre(5, 5, 5, 5));
    g.ClipRect(50, 50, 10, 10, true);
    EXPECT_THAT(g.GetClip(), ElementsAre(50, 50, 0, 0));
    g.PopClip();
    g.PopClip();
    EXPECT_THAT(g.GetClip(), ElementsAre(0, 0, 10, 10));
    g.PushMatrix(Matrix::Scale(2, 2));
    g.SetClip(30, 30, 10, 10);
    EXPECT_THAT(g.GetClip(), ElementsAre(30, 30, 20, 20));
    g.SetMatrix(Matrix::Scale(-1, 1));
    g.SetClip(30, 30, 10, 20);
    EXPECT_THAT(g.GetClip(), ElementsAre(20, 30, 10, 20)) << "mirrored";
    g.ClipRect(30, 30, 5, 5, false);
    EXPECT_THAT(g.GetClip(), ElementsAre(25, 30, 5, 5));
}

TEST_F(GraphicsTest, EachFigureOfABatchKeepsItsClip) {
    g.BeginGLRender();
    g.PushClip(0, 0, 10, 10);
    g.FillRect(0, 0, 50, 50);
    g.PushClipEnable(false);
    g.FillRect(1, 0, 50, 50);
    g.SetClip(20, 20, 10, 10);
    g.FillRect(2, 0, 50, 50);
    g.PopClipEnable();
    g.FillRect(3, 0, 50, 50);
    g.EndGLRender();
    std::map<long, std::optional<engine::PixelArea>> scissors;
    for (const DrawnFigure& figure : Drawn()) scissors[std::lround(figure.area.left)] = figure.scissor;
    EXPECT_EQ(scissors[0], (engine::PixelArea{0, 230, 10, 10}));
    EXPECT_EQ(scissors[1], std::nullopt);
    EXPECT_EQ(scissors[2], std::nullopt);
    EXPECT_EQ(scissors[3], (engine::PixelArea{20, 210, 10, 10}));
}

TEST_F(GraphicsTest, AnyShapeCanBeAClip) {
    using engine::StencilUse;
    for (const bool batch : {false, true}) {
        host.gpu.calls.clear();
        if (batch) g.BeginGLRender();
        g.SetFigureClipBegin(true);
        g.FillRect(0, 0, 50, 50);
        g.SetFigureClipMode(false);
        g.FillRect(10, 0, 50, 50);
        g.SetFigureClipEnd();
        g.FillRect(20, 0, 50, 50);
        g.SetClip(0, 0, 99, 99);  // shows only after the shape is given up
        g.FillRect(21, 0, 50, 50);
        g.ClearFigureClip();
        g.FillRect(30, 0, 50, 50);
        g.EndGLRender();
        std::map<long, StencilUse> uses;
        for (const DrawnFigure& figure : Drawn()) uses[std::lround(figure.area.left)] = figure.state.stencil;
        const std::map<long, StencilUse> expected = {{0, StencilUse::WriteOne},
                                                     {10, StencilUse::WriteZero},
                                                     {20, StencilUse::InsideOnly},
                                                     {21, StencilUse::InsideOnly},
                                                     {30, StencilUse::Off}};
        EXPECT_EQ(uses, expected) << batch;
        EXPECT_EQ(Drawn().back().scissor, (engine::PixelArea{0, 141, 99, 99})) << batch;
        EXPECT_TRUE(host.gpu.calls[0].clear->stencil) << batch;
        g.ClearClip();
    }
    host.gpu.calls.clear();
    g.SetClipEnable(false);
    g.SetFigureClipBegin(true);
    EXPECT_FALSE(g.IsFigureClipRecording());
    EXPECT_TRUE(host.gpu.calls.empty());
}

}  // namespace
}  // namespace library
