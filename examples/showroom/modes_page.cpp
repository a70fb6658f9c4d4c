// Render and blend modes. What is drawn at once (above) and in a batch (below) must look the same.

#include <array>

#include "library/graphics/image.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;

struct Mode {
    const char* name;
    std::array<int, 3> render;
    int blend = Graphics::BLEND_NONE;
    uint32_t colour = 0;
};

constexpr std::array MODES = {
    Mode{"plain", {0, 255, 0}},
    Mode{"dark", {0, 128, 0}},
    Mode{"fade", {1, 128, 127}},
    Mode{"add", {1, 255, 255}},
    Mode{"mix", {1, 200, 100}},
    Mode{"sub", {2, 200, 255}},
    Mode{"dim", {1, 0, 100}},
    Mode{"tint", {0, 255, 0}, Graphics::BLEND_COLOR, 0xC0FFFFFF},
    Mode{"light", {0, 255, 0}, Graphics::BLEND_LIGHT, 0xFF6080FF},
    Mode{"gray", {0, 255, 0}, Graphics::BLEND_GRAYSCALE},
    Mode{"t+add", {1, 200, 100}, Graphics::BLEND_COLOR, 0x80FF0000},
};

class ModesPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        sheet.Label("混ぜ方  Render and blend modes", 10, 6, RED_DARK);
        for (std::size_t i = 0; i < MODES.size(); ++i) {
            sheet.LabelCentred(MODES[i].name, {Left(i), 20, 30, 12}, INK, 10);
        }
        Canvas g(sheet, page);
        for (const bool batch : {false, true}) {
            const float top = batch ? 98 : 34;
            for (std::size_t i = 0; i < MODES.size(); ++i) DrawGround(*g, Left(i), top);
            if (batch) g->BeginGLRender();
            for (std::size_t i = 0; i < MODES.size(); ++i) DrawFigures(*g, MODES[i], Left(i), top);
            g->EndGLRender();
        }
    }

private:
    static float Left(std::size_t i) { return 10 + 33 * float(i); }

    static void DrawGround(Graphics& g, float x, float y) {
        g.FillRect(x, y, 30, 20, WATER);
        g.FillRect(x, y + 20, 30, 20, LEAF);
        g.FillRect(x, y + 40, 30, 20, NIGHT);
    }

    void DrawFigures(Graphics& g, const Mode& mode, float x, float y) const {
        g.PushRenderMode(mode.render[0], mode.render[1], mode.render[2]);
        g.PushBlendMode(mode.blend, mode.colour);
        g.DrawScaledImage(horse_.get(), {x + 1, y + 2, 28, 28}, {0, 0, 14, 14});
        g.FillRect(x + 2, y + 32, 11, 25, CORAL);
        g.DrawScaledImage(glow_.get(), {x + 14, y + 36, 15, 15}, {0, 0, 32, 32});
        g.PopBlendMode();
        g.PopRenderMode();
    }

    // White, solid in the middle and fading to its edge.
    static std::shared_ptr<library::Image> MakeGlow() {
        constexpr int SIDE = 32;
        auto image =
            library::Image::CreateImage(SIDE, SIDE, library::Image::Format::ARGB32, library::Image::Filter::Point);
        std::vector<uint32_t> pixels;
        for (int i = 0; i < SIDE * SIDE; ++i) {
            const float x = float(i % SIDE) - 15.5f, y = float(i / SIDE) - 15.5f;
            const float distance = (x * x + y * y) / (15.5f * 15.5f);
            pixels.push_back(Graphics::GetColorOfRGB(255, 250, 220, int(510 * (1 - distance))));
        }
        image->SetARGBPixels(0, 0, SIDE, SIDE, pixels);
        return image;
    }

    std::shared_ptr<library::Image> horse_ = MakeImage(HORSE), glow_ = MakeGlow();
};

}  // namespace

std::unique_ptr<Page> MakeModesPage() { return std::make_unique<ModesPage>(); }

}  // namespace showroom
