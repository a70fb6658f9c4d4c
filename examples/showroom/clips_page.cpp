// Clips and matrices. What is drawn at once (above) and in a batch (below) must look the same.

#include "library/graphics/image.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;
using library::Matrix;

class ClipsPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        static constexpr std::array LABELS = {"clip",    "narrowed", "gauge",  "cut out",
                                              "picture", "scaled",   "turned", "stretched"};
        sheet.Label("切り抜きと変形  Clips and matrices", 10, 6, RED_DARK);
        for (std::size_t i = 0; i < LABELS.size(); ++i) {
            sheet.LabelCentred(LABELS[i], {10 + 46 * float(i), 20, 42, 12}, INK, 10);
        }
        Canvas g(sheet, page);
        for (const bool batch : {false, true}) {
            const float top = batch ? 98 : 34;
            for (int i = 0; i < 8; ++i) g->FillRect(10 + 46 * float(i), top, 42, 60, i % 2 ? FROST : SILK);
            if (batch) g->BeginGLRender();
            g->PushOrigin(10, top);
            DrawClips(*g);
            DrawFigureClips(*g);
            DrawMatrices(*g);
            g->PopOrigin();
            g->EndGLRender();
        }
    }

private:
    static void DrawStripes(Graphics& g, float x) {
        for (int i = 0; i < 15; ++i) g.FillRect(x, 4 * float(i), 42, 4, i % 2 ? ROSE : PURPLE);
    }

    void DrawClips(Graphics& g) const {
        g.PushClip(6, 8, 30, 40);
        DrawStripes(g, 0);
        g.DrawScaledImage(horse_.get(), {-8, 10, 56, 56}, {0, 0, 14, 14});
        g.PopClip();
        g.ClipRect(50, 8, 30, 40, true);
        g.ClipRect(60, 20, 30, 40, true);
        DrawStripes(g, 46);
        g.PopClip();
        g.FillRect(50, 10, 8, 8, GOLD);
        g.PopClip();

        g.PushImageClip(190, Graphics::NOT_SET, 20, Graphics::NOT_SET);
        g.DrawScaledImage(horse_.get(), {186, 4, 28, 28}, {0, 0, 14, 14});
        g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
        g.DrawImage(horse_.get(), 186, 38);
        g.SetFlipMode(Graphics::FLIP_NONE);
        g.PopImageClip();
    }

    void DrawFigureClips(Graphics& g) const {
        g.SetFigureClipBegin(true);  // a gauge: only the pie shows
        g.FillArc(94, 10, 38, 38, 90, -230);
        g.SetFigureClipEnd();
        DrawStripes(g, 92);
        g.ClearFigureClip();

        g.SetFigureClipBegin(false);  // everything but the flower
        g.SetFigureClipMode(false);
        g.DrawScaledImage(flower_.get(), {141, 12, 35, 33}, {0, 0, 14, 13});
        g.SetFigureClipEnd();
        DrawStripes(g, 138);
        g.ClearFigureClip();
    }

    void DrawMatrices(Graphics& g) const {
        g.PushMatrix(Matrix::Scale(2, 2));  // about the place of each draw
        g.DrawImage(horse_.get(), 234, 4);
        g.FillRect(234, 40, 14, 6, VERMILION);
        g.PopMatrix();

        float x = 297, y = 28;  // one group, turned as a whole
        g.PushMatrix(Matrix::Rotate(30));
        g.BeginLocalCoordination(x, y);
        g.FillRect(x - 12, y - 12, 24, 24, GOLD_LIGHT);
        g.DrawRect2(x - 12, y - 12, 24, 24, WOOD_DARK);
        g.DrawImage(horse_.get(), x - 7, y - 7);
        g.EndLocalCoordination();
        g.PopMatrix();

        int left = 324, width = 38;
        g.BeginStretchArea(left, width, 76);
        g.FillRect(float(left), 10, float(width), 24, JADE);
        for (int i = 0; i < 5; ++i) g.DrawImage(flower_.get(), float(left + 2 + 15 * i), 15);
        g.EndStretchArea();
    }

    std::shared_ptr<library::Image> horse_ = MakeImage(HORSE), flower_ = MakeImage(FLOWER);
};

}  // namespace

std::unique_ptr<Page> MakeClipsPage() { return std::make_unique<ClipsPage>(); }

}  // namespace showroom
