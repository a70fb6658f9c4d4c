// Every shape of the drawing context, and where flips and anchors put a picture.

#include <array>

#include "library/graphics/image.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;

// Labels go through the sheet, and everything else through one Canvas that the four parts share.
// Colour and flip mode are set on that shared context, so each part sets the colour it needs, and
// DrawFlips puts the flip mode back.
class ShapesPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        sheet.Label("形  Shapes", 10, 6, RED_DARK);
        sheet.Label("線グラフ  Line graph", 10, 86, RED_DARK);
        sheet.Label("向き  Flips 0 – 5", 150, 86, RED_DARK);
        sheet.Label("基準点  Anchors", 282, 86, RED_DARK);
        Canvas g(sheet, page);
        DrawShapes(*g);
        DrawGraph(*g);
        DrawFlips(*g);
        DrawAnchors(*g);
    }

private:
    static void DrawShapes(Graphics& g) {
        g.FillRect(10, 22, 364, 58, TILE_DEEP);
        g.FillRect(16, 28, 20, 20, GOLD);
        g.DrawRect(16, 52, 19, 19, GOLD_PALE);
        g.DrawRect2(19, 55, 14, 14, CORAL);
        g.FillRoundRect(42, 28, 34, 20, 6, JADE_LIGHT);
        g.FillRoundRect(42, 52, 34, 20, 10, WATER);
        g.SetColor(SILK);
        // Thickness grows from 1 to 5 while the slope grows too: the left ends are 9 dots apart
        // and the right ends 10, so the first line is level and the last falls by 4.
        for (int i = 0; i < 5; ++i) g.DrawLine(82, 30 + 9 * float(i), 108, 30 + 10 * float(i), float(i + 1));
        g.DrawLine(112, 28, 112, 71, 1);
        // Both pieces start at 90 degrees and sweep opposite ways. 250 and 110 make 360, so
        // together they fill the circle without overlapping.
        g.FillArc(118, 28, 44, 44, 90, -250, VERMILION);
        g.FillArc(118, 28, 44, 44, 90, 110, RED_DARK);
        g.SetColor(GOLD_LIGHT);
        g.DrawArc(168, 28, 44, 44, 30, 300, 5);
        g.DrawArc(176, 36, 28, 28, 0, 360, 0);
        g.DrawArc2(182, 42, 16, 16, 0, 180);
        g.FillTriangle(220, 71, 242, 28, 264, 71, LEAF);
        g.FillTriangle(231, 71, 242, 50, 253, 71, GOLD_PALE);

        // Six corners as x, y, z, in pairs from top to bottom. The colours below follow the same
        // order, and the indices make two triangles for each of the two bands.
        const std::array sky = {272.0f, 28.0f, 0.0f, 374.0f, 28.0f, 0.0f, 272.0f, 50.0f, 0.0f,
                                374.0f, 50.0f, 0.0f, 272.0f, 72.0f, 0.0f, 374.0f, 72.0f, 0.0f};
        g.DrawPolygons(nullptr, sky, {}, std::array{NIGHT, NIGHT, PURPLE, PURPLE, CORAL, GOLD_LIGHT},
                       std::array<int32_t, 12>{0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4});
    }

    static void DrawGraph(Graphics& g) {
        g.FillRect(10, 102, 128, 56, FROST);
        g.SetColor(BLUE);
        g.BeginLineGraph();
        // These are heights on the page, not amounts: a smaller value lies higher. All must stay
        // between 102 and 158 to remain on the panel.
        constexpr std::array<float, 7> VALUES = {148, 120, 136, 110, 142, 128, 108};
        // Starts at 1 because each line joins a value to the one before it: seven values make six
        // lines, from x = 16 to x = 130. They are drawn between BeginLineGraph and EndLineGraph,
        // which belong together.
        for (std::size_t i = 1; i < VALUES.size(); ++i) {
            g.DrawLine(16 + 19 * float(i - 1), VALUES[i - 1], 16 + 19 * float(i), VALUES[i], 5);
        }
        g.EndLineGraph();
    }

    void DrawFlips(Graphics& g) const {
        for (int flip = 0; flip < 6; ++flip) {
            // Three to a row: flip 4 lands in the second column of the second row, at 192, 132.
            const float x = 152 + 40 * float(flip % 3), y = 104 + 28 * float(flip / 3);
            // The patch leaves 8 dots at the sides of the horse and 5 above and below, so a flip
            // that moved the picture would show.
            g.FillRect(x - 1, y - 1, 30, 24, SAND);
            g.SetFlipMode(flip);
            g.DrawImage(horse_.get(), x + 7, y + 4);
            g.SetFlipMode(Graphics::FLIP_NONE);
        }
    }

    void DrawAnchors(Graphics& g) const {
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column) {
                const float x = 300 + 32 * float(column), y = 114 + 18 * float(row);
                // Shifting relies on the flags for the three columns being neighbouring bits, and
                // likewise those for the three rows.
                const int anchor = Graphics::ANCHOR_LEFT << column | Graphics::ANCHOR_TOP << row;
                // Turns the anchor point into the upper left corner of a box of 12 by 8, which
                // FillRect needs. The cross drawn afterwards marks the point itself, so its place
                // against the box shows the anchor.
                const auto [left, top] = Graphics::GetAnchorPositionF(x, y, 12, 8, anchor);
                g.FillRect(left, top, 12, 8, column == row ? ROSE : WATER_LIGHT);
                g.FillRect(x - 3, y, 7, 1, INK);
                g.FillRect(x, y - 3, 1, 7, INK);
            }
        }
    }

    std::shared_ptr<library::Image> horse_ = MakeImage(HORSE);
};

}  // namespace

std::unique_ptr<Page> MakeShapesPage() { return std::make_unique<ShapesPage>(); }

}  // namespace showroom
