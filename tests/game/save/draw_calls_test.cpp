#include "framework/world/world_component.h"
#include "game/state/app_data.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

// The real GPU joins neighbours that differ only in their triangles.
int32_t CountDrawCalls(const std::vector<engine::RecordingGpu::Call>& calls) {
    int32_t count = 0;
    const engine::RecordingGpu::Call* last = nullptr;
    for (const engine::RecordingGpu::Call& call : calls) {
        const bool is_joined = last && !last->clear && last->mesh == 0 && call.mesh == 0 && last->state == call.state &&
                               last->target == call.target && last->scissor == call.scissor;
        count += !call.clear && !is_joined;
        last = &call;
    }
    return count;
}

TEST_F(GameTest, TheLateTownTakesFewDrawCalls) {
    LoadKeptSave(*this, KeptSave::TwelfthYear);
    // From afar nearly everybody is in view, and not all their sheets fit the atlas: up to a hundred were counted.
    for (const auto& [zoom, limit] : {std::pair{100, 100}, {App().World().Camera.GetZoomMin(), 120}}) {
        App().World().Camera.SetZoom(zoom);
        for (int32_t time = 0; time < 8; ++time) {
            Ticks(40);
            CloseScreens();
            Frames(2);
            Host().gpu.keep_calls = true;
            Frames();
            Host().gpu.keep_calls = false;
            EXPECT_LT(CountDrawCalls(std::exchange(Host().gpu.calls, {})), limit) << "at zoom " << zoom;
        }
    }
}

}  // namespace
}  // namespace game
