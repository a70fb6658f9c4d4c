// A whole frame of a busy screen: a window with 60 touch areas, a menu of 12 and a list of 200 rows that is dragged.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "framework/ui/widgets/swipe_component.h"
#include "framework/ui/widgets/vf_menu_component.h"
#include "framework/ui/window.h"
#include "library/graphics/graphics.h"
#include "tests/framework/ui/widget_screen.h"

namespace framework {
namespace {

using library::Graphics;

// Puts a window, a menu and a long list on one test screen and measures its frames while a finger
// drags the list. The form's draw function adds the touch areas anew each time it runs, Menu draws
// the names of its entries, and DrawRow is handed to the list to draw one row. The screen settles
// for a few frames and the finger goes down before the counting starts.
class Menu : public VfMenuComponent {
    void OnDrawMenuItem(Graphics& g, const library::Rect&, MenuItem& menu, const library::RectF& text, Styles,
                        MenuStates) override {
        g.DrawText(menu.Name(), text.X, text.Y, text.Width, Graphics::ANCHOR_CENTER);
    }
};

void DrawRow(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t /*height*/, const SwipeComponent::Item& item) {
    g.DrawText("住民 " + std::to_string(item.Index), x, y, width, Graphics::ANCHOR_LEFT);
}

void WidgetsFrame(benchmark::State& state) {
    WidgetScreen screen;
    screen.host.gpu.keep_calls = false;
    screen.form->draw = [](Graphics& g) {
        const WindowInfo window = Window::Draw2(g, "住民", {.pages = 3});
        for (int32_t i = 0; i < 60; ++i) {
            // Six areas to a row, 30 apart across and 12 down: number 13 lies in column 1 of row
            // 2, 30 to the right and 24 below the corner. At 28 × 10 they do not overlap.
            VfGameView::AddTouch(g, VfGameView::ID_DLGSEL, window.Area.X + i % 6 * 30, window.Area.Y + i / 6 * 12, 28,
                                 10, VfGameView::VALUE_SELECT | i);
        }
    };
    const auto menu = screen.Add<Menu>();
    for (int32_t i = 0; i < 12; ++i) menu->AddMenu(i % 2, Menu::Regist("建築" + std::to_string(i)));
    const auto list = screen.Add<SwipeComponent>(
        "list",
        SwipeComponent::Layout{.item = {90, 16}, .margin = 2, .direction = SwipeComponent::Directions::Vertical},
        DrawRow);
    list->AddItems(200);
    list->SetPosition(145, 20, 95, 280);
    screen.Frames(5);
    // The list covers 145 to 240 across and 20 to 300 down, so this point is on it and the finger
    // drags the list rather than something else.
    screen.Hold({200, 290});

    const std::size_t before = CountAllocations();
    int32_t frame = 0;
    // The height runs from 31 to 279, then jumps to 30 and climbs again, so the finger stays on
    // the list however many iterations there are.
    for (auto _ : state) screen.MoveTo({200, 30 + ++frame % 250});
    // kAvgIterations divides by the iterations, so this is a mean for each frame: 500 allocations
    // in 250 frames show as 2.
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(WidgetsFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace framework
