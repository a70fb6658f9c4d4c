// Drawing straight to the screen in the order of the calls: textured rectangles and labels, cut off and
// placed by groups. Pixels with y downwards. Built on Gpu and Fonts, so their doubles record it too.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/text/fonts.h"
#include "engine/gpu/gpu.h"

namespace engine {

struct GuiRect {
    float x = 0, y = 0, width = 0, height = 0;
    constexpr bool operator==(const GuiRect&) const = default;
};

class Gui {
public:
    // Screen size in pixels; opens no group. Called before each pass that draws.
    void Begin(int width, int height);

    // What follows is cut off at `area` and counts from its upper left corner. Groups nest.
    void BeginGroup(GuiRect area);
    void EndGroup();
    float OriginX() const { return groups_.empty() ? 0 : groups_.back().x; }  // of the innermost, on the screen
    float OriginY() const { return groups_.empty() ? 0 : groups_.back().y; }
    int GroupDepth() const { return static_cast<int>(groups_.size()); }

    // `source` in texture coordinates with (0, 0) at the lower left.
    void DrawTexture(TextureId texture, GuiRect area, GuiRect source, bool blend, uint32_t argb = 0xFFFFFFFF);
    void FillRect(GuiRect area, uint32_t argb);
    void DrawLabel(FaceId face, std::string_view text, int size, int style, float x, float y, uint32_t argb);

private:
    struct Group {
        GuiRect visible;     // on the screen
        float x = 0, y = 0;  // where its upper left corner lies
    };
    void ApplyView(bool whole_pixels = false) const;  // letters are only sharp there

    int width_ = 0, height_ = 0;
    std::vector<Group> groups_;
};

}  // namespace engine
