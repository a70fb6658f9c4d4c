// What the language hub shows itself.
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/language/builtin_tables.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"

namespace library {

// A frame of -1 stands for the shared counter, which runs from 0 to 15 and moves one step with
// each call that gets past the state check, even when the caller passes both frames.
void Language::DrawNewLanguage(Graphics& g, int32_t x, int32_t y, int32_t yFrame, int32_t sebFrame) {
    static int32_t new_frame = 0;
    if (GetNewLanguageState() != LANGUAGENEW_STATE_DISP) return;
    new_frame = (new_frame + 1) % 16;
    if (yFrame == -1) yFrame = new_frame;
    if (sebFrame == -1) sebFrame = new_frame;
    // The integer division makes the mark bob by one pixel: frames 0 to 7 give y + 16, frames 8 to
    // 15 give y + 15.
    const int32_t top = y + 16 - yFrame / 8;
    Dedazive::DrawNewText(g, static_cast<float>(x) - 0.5f, static_cast<float>(top), sebFrame, 0.75f);
}

void Language::DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int32_t viewW, int32_t viewH, int32_t frame) {
    if (!Japanese()) {
        Log::Info("DrawDisplay_BUILTIN_TRANSLATE_TABLE    [not japanese]");
        return;
    }
    constexpr int32_t LINE = 12;
    const int64_t count = static_cast<int64_t>(BUILTIN_TRANSLATE_TABLE.size());
    const int32_t lines = viewH / LINE;
    g.SetColor(255, 255, 255, 0);
    for (int32_t i = 0; i < lines; ++i) {
        // Each frame is a page of two texts per line. With 20 lines, frame 1 starts at text 40.
        const int64_t row = (int64_t{frame} * lines + i) * 2;
        const auto text = [&](int64_t index) {
            // The second remainder brings negative indexes back into the table: with 100 texts, -2
            // becomes 98.
            return BUILTIN_TRANSLATE_TABLE[static_cast<std::size_t>((index % count + count) % count)].japanese;
        };
        g.DrawString(text(row), 0, static_cast<float>(i * LINE));
        g.DrawString(text(row + 1), static_cast<float>(viewW / 2), static_cast<float>(i * LINE));
    }
}

}  // namespace library
