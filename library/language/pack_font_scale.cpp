// Languages that need more room are written smaller.
#include "library/graphics/font.h"
#include "library/language/language_pack.h"
#include "library/media/text_layout.h"
#include "library/types/text.h"

namespace library {

namespace {

// Takes only records with one source and one translation, so that the two widths belong together,
// and only sources of 50 to 199 characters.
bool IsSample(const LangPackRecord& record) {
    if (record.From.size() != 1 || record.To.size() != 1) return false;
    const int32_t length = Length(record.From[0]);
    return length >= 50 && length < 200;
}

int32_t GetWidth(const Font& font, const std::string& text) {
    return static_cast<int32_t>(font.MeasureF(TextLayout::RemoveTag(text)));
}

}  // namespace

// Averages how wide the sources are in per cent of their translations: 600 against 750 gives 80.
// Without samples the size stays at 100.
int32_t MeasureFontScale(const std::vector<LangPackRecord*>& texts) {
    std::vector<const LangPackRecord*> samples;
    for (const LangPackRecord* record : texts) {
        if (IsSample(*record)) samples.push_back(record);
    }
    if (samples.empty()) return 100;
    const Font font;
    // Spreads the measuring over the whole list and keeps it under 40 samples: 45 give a step of 2
    // and 23 measurements, 39 are all measured.
    const std::size_t step = std::max<std::size_t>(samples.size() / 20, 1);
    int32_t sum = 0, count = 0;
    for (std::size_t i = 0; i < samples.size(); i += step, ++count) {
        const int32_t width = GetWidth(font, samples[i]->To[0]);
        if (width > 0) sum += GetWidth(font, samples[i]->From[0]) * 100 / width;
    }
    const int32_t scale = sum / count;
    // From 96 on the text keeps its full size; below that it shrinks, but never under 75.
    return scale > 95 ? 100 : std::max(scale, 75);
}

}  // namespace library
