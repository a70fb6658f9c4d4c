// What the player sees, on the real GPU back end.
#include <gtest/gtest.h>

#include <cmath>
#include <thread>

#include "engine/gpu/gl_gpu.h"
#include "engine/headless_screen.h"
#include "engine/system/main_thread.h"
#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/offscreen.h"
#include "library/types/scope_exit.h"

namespace library {
namespace {

constexpr int WIDTH = 320, HEIGHT = 240;

class GraphicsPixelsTest : public testing::Test {
protected:
    // The recording GPU is replaced before anything is drawn, so that every pixel comes from the
    // real one. The frame must have begun before the first drawing.
    GraphicsPixelsTest() {
        host.host.gpu = std::make_unique<engine::GlGpu>(false);
        host.host.gpu->BeginFrame(WIDTH, HEIGHT);
        host.host.gui.Begin(WIDTH, HEIGHT);
        g.ResetRender();
    }
    // Runs before the members are destroyed, so the off-screen targets are given up while their
    // GPU still exists.
    ~GraphicsPixelsTest() override {
        Graphics::EndGUIGroup();
        Offscreen::DisposeAll();
    }

    std::vector<uint32_t> ReadScreen() const {
        const std::vector<uint8_t> rgba = host.host.gpu->ReadPixels(0, {0, 0, WIDTH, HEIGHT});
        std::vector<uint32_t> pixels;
        // The rows come from the bottom up; reading them backwards puts the upper left pixel
        // first. Alpha is set to full, so that pixels compare directly with opaque ARGB colours.
        for (int y = HEIGHT - 1; y >= 0; --y) {
            for (int x = 0; x < WIDTH; ++x) {
                const uint8_t* p = &rgba[static_cast<std::size_t>(y * WIDTH + x) * 4];
                pixels.push_back(0xFF000000 | uint32_t{p[0]} << 16 | uint32_t{p[1]} << 8 | p[2]);
            }
        }
        return pixels;
    }

    engine::HeadlessScreen screen{WIDTH, HEIGHT};  // outlives the GPU
    engine::TestHost host{WIDTH, HEIGHT};
    Graphics g;
};

// A map of tiles. Each pixel of their sheet has a colour of its own, that says where it is.
class TileMap {
public:
    TileMap() {
        std::vector<uint32_t> pixels;
        // Row by row, 64 x 64 pixels. Red is four times the column and green four times the row,
        // at most 252, so no two pixels are alike.
        for (int i = 0; i < SHEET * SHEET; ++i) pixels.push_back(SheetColour(i % SHEET, i / SHEET));
        sheet_->SetARGBPixels(0, 0, SHEET, SHEET, pixels);
    }

    void Draw(Graphics& g) const {
        for (int row = 0; row < 15; ++row) {
            for (int column = 0; column < 20; ++column) {
                const auto [u, v] = TileAt(column, row);
                g.DrawImage(sheet_.get(), float(column * TILE), float(row * TILE), u, v, TILE, TILE);
            }
        }
    }

    // Works out by arithmetic what Draw should show at a point. For 37, 5 the tile is column 2,
    // row 0, taken from 32, 32 of the sheet, and the colour is that of sheet pixel 37, 37. Points
    // left of or above the map count as its border.
    static uint32_t ColourAt(float x, float y) {
        const int left = std::max(int(x), 0), top = std::max(int(y), 0);
        const auto [u, v] = TileAt(left / TILE, top / TILE);
        return SheetColour(u + left % TILE, v + top % TILE);
    }

private:
    static constexpr int TILE = 16, SHEET = 64;

    static uint32_t SheetColour(int x, int y) { return Graphics::GetColorOfRGB(x * 4, y * 4, 200); }
    // Tiles side by side on the screen do not follow each other on the sheet: one step right moves
    // u by 48, modulo 64, and v by 16. A pixel that leaks in from the next tile of the sheet thus
    // has a wrong colour.
    static std::pair<int, int> TileAt(int column, int row) {
        return {(column * 3 + row) % 4 * TILE, (column + row * 2) % 4 * TILE};
    }

    std::shared_ptr<Image> sheet_ = Image::CreateImage(SHEET, SHEET, Image::Format::ARGB32, Image::Filter::Point);
};

TEST_F(GraphicsPixelsTest, TilesShowNoSeamsAndNoNeighboursAtAnyScale) {
    const TileMap map;
    const auto offscreen = Offscreen::CreateOffscreen(
        [&](Graphics& to, Offscreen&) {
            map.Draw(to);
            return true;
        },
        nullptr,
        [] {
            return Offscreen::Layout{WIDTH, HEIGHT};
        },
        0, 1);
    // Made once at its own size; the loop below only enlarges its picture.
    offscreen->Render();

    const auto check = [&](const char* way, int scale) {
        const std::vector<uint32_t> pixels = ReadScreen();
        // Between whole scales, a pixel on the border of two dots may be a mix of them.
        const float doubt = scale % 100 == 0 ? 0 : 0.13f + 35 / float(scale);
        for (int i = 0; i < WIDTH * HEIGHT; ++i) {
            // The centre of the pixel, taken back to dots. At a scale of 200, pixel 5 lies at 5.5
            // / 2 = 2.75, in dot 2.
            const float x = (float(i % WIDTH) + 0.5f) * 100 / float(scale);
            const float y = (float(i / WIDTH) + 0.5f) * 100 / float(scale);
            if (((TileMap::ColourAt(x, y) ^ pixels[std::size_t(i)]) & 0xFFFFFF) == 0) continue;
            // Each channel must lie between the least and the most of nine points around the
            // centre. At whole scales these are one point and the colour must be exact; at 137
            // they reach 0.13 + 35 / 137 = 0.39 dots to each side.
            for (const int channel : {0, 8, 16}) {
                uint32_t least = 255, most = 0;
                for (const float dx : {0.0f, -doubt, doubt}) {
                    for (const float dy : {0.0f, -doubt, doubt}) {
                        const uint32_t level = TileMap::ColourAt(x + dx, y + dy) >> channel & 255;
                        least = std::min(least, level), most = std::max(most, level);
                    }
                }
                const uint32_t level = pixels[std::size_t(i)] >> channel & 255;
                ASSERT_TRUE(least <= level && level <= most)
                    << way << " at " << scale << ": pixel " << i % WIDTH << ", " << i / WIDTH;
            }
        }
    };
    for (const int scale : {100, 137, 200, 225, 300, 416, 500}) {
        const auto draw = [&](const char* way, bool batch, auto paint) {
            g.ResetRender();
            g.Scale(float(scale));
            // Any gap between tiles lets this colour through. Its blue is 255 where every tile has
            // 200, so even a faint seam fails the check.
            g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::FUCHSIA);
            if (batch) g.BeginGLRender();
            paint();
            // Also called when no batch was begun, which must do no harm.
            g.EndGLRender();
            check(way, scale);
        };
        draw("at once", false, [&] { map.Draw(g); });
        draw("batched", true, [&] { map.Draw(g); });
        draw("off screen", false, [&] { g.DrawImage(offscreen->GetImage().get(), 0, 0); });
    }
}

TEST_F(GraphicsPixelsTest, OffScreenTargetsAndPicturesClipAsTheScreenDoes) {
    // One scene for four ways of drawing: at once, in a batch, off screen and into a picture. It
    // fills the whole target first, so nothing from before shows through, and undoes each state
    // that it pushes.
    const auto draw = [](Graphics& to) {
        to.PushClipEnable(true);
        to.FillRect(0, 0, WIDTH, HEIGHT, Graphics::NAVY);
        to.PushClip(10, 10, 60, 60);
        to.FillRect(0, 0, 40, 40, Graphics::RED);
        to.SetClip(30, 30, 50, 10);
        to.FillRect(0, 0, 99, 99, Graphics::YELLOW);
        to.PopClip();
        // The same figures twice, side by side, with the clear flag and the modes exchanged. The
        // arc and the rectangle shape the figure clip in opposite modes, and the lime fill shows
        // what remains of it.
        for (const bool clear : {true, false}) {
            to.PushOrigin(clear ? 100 : 200, 0);
            to.PushClip(0, 0, 80, 100);
            to.SetFigureClipBegin(clear);
            to.SetFigureClipMode(clear);
            to.FillArc(10, 10, 80, 80, 0, 250);
            to.SetFigureClipMode(!clear);
            to.FillRect(20, 30, 30, 10);
            to.SetFigureClipEnd();
            to.FillRect(0, 0, 99, 99, Graphics::LIME);
            to.ClearFigureClip();
            // Drawn after the figure clip is gone, so only the plain clip of 80 x 100 cuts it: 60,
            // 90 with 40 x 20 ends at 80, 100.
            to.FillRect(60, 90, 40, 20, Graphics::AQUA);
            to.PopClip();
            to.PopOrigin();
        }
        to.PopClipEnable();
        to.FillRect(0, 200, WIDTH, 5, Graphics::WHITE);
    };
    draw(g);
    const std::vector<uint32_t> at_once = ReadScreen();
    // Wipes the first result, so that the comparison cannot succeed on pixels left over from it.
    g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::FUCHSIA);
    g.BeginGLRender();
    draw(g);
    g.EndGLRender();
    EXPECT_EQ(ReadScreen(), at_once);

    const auto offscreen = Offscreen::CreateOffscreen(
        [&](Graphics& to, Offscreen&) {
            draw(to);
            return true;
        },
        nullptr,
        [] {
            return Offscreen::Layout{WIDTH, HEIGHT};
        },
        0, 1);
    offscreen->Render();
    g.ResetRender();
    g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::FUCHSIA);
    g.DrawImage(offscreen->GetImage().get(), 0, 0);
    const std::vector<uint32_t> off_screen = ReadScreen();
    // Finds the first pixel that differs, so a failure names one place instead of listing two
    // whole screens. The message reads through the iterators only when the check fails, and then
    // they are not at the end.
    const auto [first, other] = std::mismatch(at_once.begin(), at_once.end(), off_screen.begin());
    const auto place = first - at_once.begin();
    EXPECT_EQ(first, at_once.end()) << "at " << place % WIDTH << ", " << place / WIDTH << ": " << std::hex << *first
                                    << " became " << *other;

    const auto picture = Image::CreateImage(WIDTH, HEIGHT, Image::Format::ARGB32, Image::Filter::Point);
    // Leaves a figure clip of 10 x 10 active on the screen while the picture is drawn. Neither may
    // disturb the other.
    g.SetFigureClipBegin(true);
    g.FillRect(0, 0, 10, 10);
    g.SetFigureClipEnd();
    const std::shared_ptr<Graphics> into = picture->GetGraphics();
    into->ResetRender();
    into->GLClear(true, true, true, Graphics::LIME);
    draw(*into);
    // The drawing has to be flushed before the pixels are read.
    into->FlushImage();
    EXPECT_EQ(picture->GetRGBPixels(0, 0, WIDTH, HEIGHT), at_once);
    EXPECT_EQ(ReadScreen(), off_screen) << "the screen is none of a picture's business";
    // Asks for 20 columns, but the clip from before still allows 10: column 9 turns lime and
    // column 10 keeps its colour.
    g.FillRect(0, 0, 20, 10, Graphics::LIME);
    EXPECT_EQ(ReadScreen()[9], Graphics::LIME);
    EXPECT_EQ(ReadScreen()[10], off_screen[10]) << "and so is its clip";
}

TEST_F(GraphicsPixelsTest, APictureTakesWhatIsDrawnIntoIt) {
    const auto image = Image::CreateImage(20, 10, Image::Format::ARGB32, Image::Filter::Point);
    // Half transparent, so the checks also show that pixels nobody draws on keep their alpha.
    image->Clear(0x80FF0000);
    std::shared_ptr<Graphics> into = image->GetGraphics();
    into->ResetRender();
    into->FillRect(2, 3, 5, 4, Graphics::BLUE);
    // Overlaps the blue at column 6, where the later figure wins.
    into->FillRect(6, 3, 5, 4, Graphics::LIME);
    into->FlushImage();
    into->PushClipEnable(true);
    // Lets through only the pixel at 2, 3. All the others must survive the second flush unchanged.
    into->PushClip(2, 3, 1, 1);
    into->FillRect(0, 0, 20, 10, Graphics::WHITE);
    into->PopClip();
    into->FlushImage();
    const std::vector<uint32_t> row = image->GetARGBPixels(0, 3, 12, 1);
    const std::vector<uint32_t> expected = {0x80FF0000,     0x80FF0000,     Graphics::WHITE, Graphics::BLUE,
                                            Graphics::BLUE, Graphics::BLUE, Graphics::LIME,  Graphics::LIME,
                                            Graphics::LIME, Graphics::LIME, Graphics::LIME,  0x80FF0000};
    EXPECT_EQ(row, expected);
    // Just above the blue rectangle, which covers rows 3 to 6; the next check reads its last row.
    EXPECT_EQ(image->GetARGBPixel(3, 2), 0x80FF0000);
    EXPECT_EQ(image->GetARGBPixel(3, 6), Graphics::BLUE);
    EXPECT_EQ(image->GetARGBPixel(19, 9), 0x80FF0000);

    into->FillRect(19, 9, 1, 1, Graphics::BLUE);
    // No flush was asked for. The context dies on the worker, and what it had not yet drawn is
    // finished when the main thread runs its pending work. The join comes first, so that the work
    // is already waiting.
    std::thread([last = std::move(into)] {}).join();
    engine::MainThread::RunPending();
    EXPECT_EQ(image->GetARGBPixel(19, 9), Graphics::BLUE) << "a worker was the last to hold the context";
}

TEST_F(GraphicsPixelsTest, NothingIsLostThatIsDrawnIntoAPictureWhileFormsChange) {
    const auto image = Image::CreateImage(4, 4, Image::Format::ARGB32, Image::Filter::Point);
    // Shared by the whole program, hence put back however the test ends.
    Offscreen::IsFormChanging = true;
    const ScopeExit restore([] { Offscreen::IsFormChanging = false; });
    // The context lives only for this statement and is never flushed by hand; its end must bring
    // the blue into the picture.
    image->GetGraphics()->FillRect(0, 0, 4, 4, Graphics::BLUE);
    EXPECT_EQ(image->GetARGBPixel(1, 1), Graphics::BLUE);
}

TEST_F(GraphicsPixelsTest, AnOpaquePictureShowsTheHolesThatAreMadeInIt) {
    const auto image = Image::CreateImage(4, 4, Image::Format::ARGB32, Image::Filter::Point);
    image->Clear(Graphics::BLUE);
    const auto draw = [&] {
        // White lies under the picture, so a hole shows as white and not as an earlier drawing.
        g.FillRect(0, 0, 4, 4, Graphics::WHITE);
        g.DrawImage(image.get(), 0, 0);
        return ReadScreen()[1];
    };
    EXPECT_EQ(draw(), Graphics::BLUE);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
    // A single pixel with alpha 0 is enough to change the type. Were the picture still drawn as
    // opaque, the white below would not appear.
    image->SetARGBPixel(1, 0, 0);
    EXPECT_EQ(draw(), Graphics::WHITE);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
    // Alpha of 0x80 needs blending, which a plain test of alpha cannot give, so the type changes
    // again. Clearing with a full colour leads back to opaque.
    image->SetARGBPixels(0, 0, 2, 1, std::vector<uint32_t>{0x80FFFFFF, 0x80FFFFFF});
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPATRANS);
    image->Clear(Graphics::RED);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);

    // 1 + INT32_MAX does not fit into 32 bits, so the width has to be cut to the picture without
    // overflowing. Column 0 stays red.
    image->Clear(1, 0, INT32_MAX, 1, Graphics::LIME);  // as far as it goes
    EXPECT_EQ(image->GetARGBPixels(0, 0, 4, 1),
              (std::vector<uint32_t>{Graphics::RED, Graphics::LIME, Graphics::LIME, Graphics::LIME}));
}

TEST_F(GraphicsPixelsTest, EachFigureCoversTheOneBefore) {
    const auto make = [](uint32_t argb) {
        const auto image = Image::CreateImage(8, 8, Image::Format::ARGB32, Image::Filter::Point);
        image->Clear(argb);
        return image;
    };
    const auto red = make(Graphics::RED), blue = make(Graphics::BLUE);  // drawn in two batches
    // Depth of 16 bits has far fewer steps than 24, and about 3600 figures must still keep their
    // order.
    for (const int bits : {16, 24}) {
        Offscreen::SetDepthBits(bits);
        const ScopeExit restore([] { Offscreen::SetDepthBits(0); });
        const auto offscreen = Offscreen::CreateOffscreen(
            [&](Graphics& to, Offscreen&) {
                for (int i = 0; i < 40 * 30; ++i) {
                    // Seven depths from -3000 to 3000, changing from cell to cell. Within one cell
                    // the depth stays the same, so only the order of drawing can decide.
                    to.SetDepth(float(i % 7 * 1000 - 3000));
                    // From one to five pictures on the same spot, blue for even k and red for odd.
                    // For i = 3 the last is k = 3, so red must be on top.
                    for (int k = 0; k <= i % 5; ++k) {
                        to.DrawImage((k % 2 ? red : blue).get(), float(i % 40 * 8), float(i / 40 * 8));
                    }
                }
                return true;
            },
            nullptr,
            [] {
                return Offscreen::Layout{WIDTH, HEIGHT};
            },
            0, 1);
        offscreen->Render();
        g.ResetRender();
        g.DrawImage(offscreen->GetImage().get(), 0, 0);
        const std::vector<uint32_t> pixels = ReadScreen();
        for (int i = 0; i < 40 * 30; ++i) {
            // The middle of the cell, away from its borders. Cell 41 is row 1, column 1, and is
            // read at 12, 12.
            const uint32_t pixel = pixels[std::size_t((i / 40 * 8 + 4) * WIDTH + i % 40 * 8 + 4)];
            ASSERT_EQ(pixel, i % 5 % 2 ? Graphics::RED : Graphics::BLUE) << i << " with " << bits << " bits";
        }
    }
}

}  // namespace
}  // namespace library
