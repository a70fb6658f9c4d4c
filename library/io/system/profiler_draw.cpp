// The profiler's table over the screen.

#include <algorithm>
#include <utility>

#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/system/profiler.h"
#include "library/types/jruntime.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

const char* ModeName(Profiler::Modes mode) {
    switch (mode) {
    case Profiler::Modes::Normal: return "Normal";
    case Profiler::Modes::Unit: return "Unit";
    default: return "Flat";
    }
}

}  // namespace

void Profiler::Draw(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    // What is drawn here is no part of the frame.
    const bool paused = Pause();
    const bool enabled = std::exchange(enabled_, false);
    const ScopeExit resume([&] {
        enabled_ = enabled;
        if (paused) Resume();
    });

    g.SetColor(0, 0, 0, 128);
    g.FillRect(x, y, width, height);

    const IApplication* const application = IApplication::FindCurrentApp();
    const std::vector<Row>& rows = Logs();
    const float unit = std::min(static_cast<float>(height) / static_cast<float>(rows.size() * 10 + 10),
                                (application ? application->GetScaleRatio() : 100) / 100);
    const int32_t gap = ToInt(unit);
    const int32_t font_size = ToInt(unit * 9);
    g.PushFont(font_size);
    const ScopeExit pop_font([&] { g.PopFont(); });

    int32_t widest = 0;
    for (const Row& row : rows) widest = std::max(widest, g.StringWidth(row[1]));
    const int32_t second_column = std::min(width - g.StringWidth("000.00 ms") - 30, widest) + 30;

    g.SetColor(255, 128, 255);
    g.DrawString(std::string(ModeName(mode_)) + (enabled ? "" : " [stop]"), 10, y + 1);
    g.SetColor(255, 255, 255);
    JRuntime& runtime = JRuntime::GetRuntime();
    g.DrawString(
        std::to_string(runtime.FreeMemory() / 1024) + "/" + std::to_string(runtime.TotalMemory() / 1024) + " kb",
        x + width, y + 1, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);

    int32_t top = y + 1;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        top += gap + font_size;
        if (i % 2 == 0) {
            g.SetColor(0, 0, 0, 64);
            g.FillRect(x, top - gap / 2, width, font_size + gap / 2 * 2);
        }
        const int32_t grey = enabled ? 255 : 230;
        g.SetColor(grey, grey, grey);
        if (rows[i][0].empty() && mode_ == Modes::Normal) g.SetColor(0, 255, 255);
        if (rows[i][0].empty() && mode_ == Modes::Unit) g.SetColor(255, 255, 0);
        g.DrawString(rows[i][1], 10, top);
        g.DrawString(rows[i][2], second_column, top);
    }
}

}  // namespace library
