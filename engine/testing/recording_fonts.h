// Fonts without faces: every character has a plain width, and each text drawn is written down.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/text/fonts.h"
#include "engine/text/letters.h"
#include "engine/text/utf8.h"

namespace engine {

struct DrawnText {
    std::string text;
    float x = 0, y = 0;
    int size = 0;
    int style = FONT_NORMAL;
    uint32_t argb = 0;
    FaceId face = 0;
    bool operator==(const DrawnText&) const = default;
};

class RecordingFonts : public Fonts {
public:
    std::vector<DrawnText> texts;
    std::optional<Letters> real_widths;  // emplace it to measure as the player's screen does

    FaceId Find(std::string_view name) override {
        return name == "Fonts/default-ja" ? 1 : name == "Fonts/default" ? 2 : 0;
    }

    // Latin letters and half-width katakana are half as wide as high, combining marks 0, all others square.
    float Measure(FaceId face, std::string_view text, int size, int /*style*/) override {
        if (face == 0) return 0;
        if (real_widths) return real_widths->Measure(text, size);
        int halves = 0;
        for (std::size_t i = 0; i < text.size();) {
            const char32_t c = NextCharacter(text, i);
            const bool none =
                c < 0x20 || (c >= 0x300 && c < 0x370) || c == 0x3099 || c == 0x309A || c == U'ﾞ' || c == U'ﾟ';
            const bool half = c < 0x300 || (c >= 0xFF61 && c <= 0xFF9F);
            halves += none ? 0 : half ? 1 : 2;
        }
        return static_cast<float>(halves * size) * 0.5f;
    }

    void Draw(FaceId face, std::string_view text, int size, int style, float x, float y, uint32_t argb) override {
        texts.push_back({std::string(text), x, y, size, style, argb, face});
    }
};

}  // namespace engine
