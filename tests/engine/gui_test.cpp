/*
 * Draws through a Gui whose host has a recording GPU, then checks the draw calls that reach it.
 * Begin starts each frame. Groups nest as a stack, adding up their offsets and cutting their
 * areas. The screen counts y from the top, the target from the bottom.
 */
#include "engine/dialogs/gui.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/testing/test_host.h"

namespace engine {
namespace {

TEST(Gui, GroupsPlaceAndCutOffWhatIsDrawnInThem) {
    TestHost test(200, 100);
    Gui& gui = test.host.gui;
    gui.Begin(200, 100);
    gui.BeginGroup({50, 20, 100, 60});
    gui.BeginGroup({80, 10, 100, 100});
    gui.FillRect({1, 2, 10, 10}, 0x80FF0000);
    gui.EndGroup();
    gui.EndGroup();
    gui.FillRect({0, 0, 200, 100}, 0xFFFFFFFF);

    const RecordingGpu::Call& inner = test.gpu.calls.at(0);
    // Both groups leave x 130 to 150 and y 30 to 80; from the bottom of 100, that starts at 20.
    EXPECT_EQ(inner.scissor, (PixelArea{130, 20, 20, 50}));
    EXPECT_FLOAT_EQ(inner.OnTarget(0).x, 131);
    EXPECT_FLOAT_EQ(inner.OnTarget(0).y, 100 - 32);
    EXPECT_EQ(inner.vertices[0].rgba, 0x800000FFu);
    EXPECT_EQ(test.gpu.calls.at(1).scissor, std::nullopt);
    EXPECT_EQ(gui.GroupDepth(), 0);
    EXPECT_THROW(gui.EndGroup(), std::logic_error);
}

TEST(Gui, ATextureStandsUprightWithItsFirstRowAtTheBottom) {
    TestHost test(64, 64);
    const TextureId texture = test.gpu.CreateTexture(2, 2, PixelFormat::Argb32, {});
    test.host.gui.Begin(64, 64);
    test.host.gui.DrawTexture(texture, {8, 8, 16, 16}, {0, 0, 1, 1}, false);
    const RecordingGpu::Call& call = test.gpu.calls.at(0);
    EXPECT_EQ(call.state.blend, Blend::Off);
    EXPECT_EQ(call.state.texture, texture);
    // The rectangle's top edge, 8 below the top of 64, must carry v = 1.
    for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(call.vertices[i].v == 1, call.OnTarget(i).y == 64 - 8);
}

}  // namespace
}  // namespace engine
