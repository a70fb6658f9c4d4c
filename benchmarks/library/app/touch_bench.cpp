// What a frame costs besides drawing: ten forms on the stack and 300 touch areas, without and with a finger.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "tests/library/app/touch_application.h"

namespace library {
namespace {

// 300 areas are 15 rows of 20, which the drawing below lays out without gaps over 1280 x 720.
constexpr int32_t FORMS = 10, AREAS = 300;

class FullScreen : public TouchProgram {
public:
    FullScreen() {
        host.gpu.keep_calls = false;
        // Starting at 1 gives nine pushes. Only the last form is kept in `form`, because it alone
        // gets a draw function.
        for (int i = 1; i < FORMS; ++i) {
            if (i == FORMS - 1) form = std::make_shared<TouchForm>();
            FormManagerBase::GetInstance().Push(i == FORMS - 1 ? form : std::make_shared<TouchForm>());
        }
        form->draw = [](SurfaceBase& surface) {
            for (int32_t i = 0; i < AREAS; ++i) {
                // Area 299 lands at x = 19 * 64 = 1216 and y = 14 * 48 = 672. One area in five has
                // the highest priority.
                surface.AddTouchComponent(i % 7, i % 20 * 64, i / 20 * 48, 64, 48, i,
                                          TouchOption::Create(i % 5 == 0 ? TouchOption::FLAG_MAX_PRIORITY : 0));
            }
        };
        Frames(5);
    }
};

void TouchFrame(benchmark::State& state) {
    FullScreen screen;
    const bool is_dragging = state.range(0) != 0;
    if (is_dragging) screen.Touch(0, engine::TouchPhase::Began, 10, 10);
    screen.Frames(3);
    const std::size_t before = CountAllocations();
    float x = 10;
    for (auto _ : state) {
        // The finger runs right in steps of 5 and jumps back to 10 after 1205, so it keeps
        // crossing areas of one row.
        if (is_dragging) screen.Touch(0, engine::TouchPhase::Moved, x = x > 1200 ? 10 : x + 5, 300);
        screen.Frames();
        // Emptied each round, or the recorded events would pile up over the run.
        screen.View().events.clear();
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(TouchFrame)->ArgName("dragging")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace library
