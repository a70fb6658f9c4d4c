// One small scene at the scales at which players see the game. No seam may show, and no pixel of a neighbour.

#include <array>
#include <string>

#include "library/graphics/image.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;

// A tile of grass beside one of water; a neighbour of either would show at once.
constexpr std::string_view TILES = R"(
99999999rrrrrrrr
99998999rrrrLrrr
99999999rrrLrLrr
98999999rrrrrrrr
99999999rrrrrrrr
99999998Lrrrrrrr
99989999rLrrrrrL
99999999rrrrrrLr
)";

class ScalesPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        static constexpr std::array<int, 4> SCALES = {100, 200, 225, 300};
        static constexpr std::array<float, 4> LEFT = {10, 58, 146, 246};
        sheet.Label("大きさ  Scales in percent of the screen's pixels", 10, 6, RED_DARK);
        for (std::size_t i = 0; i < SCALES.size(); ++i) sheet.Label(std::to_string(SCALES[i]), LEFT[i], 20, INK, 10);
        const float pixels = static_cast<float>(sheet.Scale());
        Canvas g(sheet, page);
        for (std::size_t i = 0; i < SCALES.size(); ++i) {
            for (const bool batch : {false, true}) {
                const float scale = static_cast<float>(SCALES[i]) / (pixels * 100);  // dots to a dot of the scene
                g->Scale(static_cast<float>(SCALES[i]));
                g->SetOrigin(LEFT[i] / scale, (batch ? 98 : 34) / scale);
                if (batch) g->BeginGLRender();
                DrawScene(*g);
                g->EndGLRender();
            }
        }
    }

private:
    void DrawScene(Graphics& g) const {
        constexpr std::array<std::string_view, 5> MAP = {"gggggggg", "ggwwwggg", "gwwwwwgg", "ggwwwggg", "gggggggg"};
        for (std::size_t row = 0; row < MAP.size(); ++row) {
            for (std::size_t column = 0; column < MAP[row].size(); ++column) {
                g.DrawImage(tiles_.get(), 8 * float(column), 8 * float(row), MAP[row][column] == 'w' ? 8 : 0, 0, 8, 8);
            }
        }
        g.DrawImage(horse_.get(), 2, 2);
        g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
        g.DrawImage(horse_.get(), 48, 24);
        g.SetFlipMode(Graphics::FLIP_NONE);
        g.DrawRect2(0, 0, 64, 40, INK);
        g.PushRenderMode(Graphics::OP_ADD, 128, 127);
        g.FillRect(20, 28, 24, 8, SILK);
        g.PopRenderMode();
        g.DrawLine(22, 32, 41, 32, 1, RED);
    }

    std::shared_ptr<library::Image> tiles_ = MakeImage(TILES), horse_ = MakeImage(HORSE);
};

}  // namespace

std::unique_ptr<Page> MakeScalesPage() { return std::make_unique<ScalesPage>(); }

}  // namespace showroom
