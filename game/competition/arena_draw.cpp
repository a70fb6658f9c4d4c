/*
 * Draws the parts of a competition scene, from shouts and captions to scores and upright text; it
 * keeps nothing between calls, and scale, font and blend are held by scope objects that live no
 * longer than the call.
 */
#include "game/competition/arena_draw.h"

#include <algorithm>
#include <optional>

#include "framework/ui/graphics_util.h"
#include "framework/ui/vf_fukidashi.h"
#include "game/competition/competition_form.h"
#include "game/shared/draw_scopes.h"
#include "library/media/seb.h"
#include "library/types/graph.h"
#include "library/types/text.h"

namespace game {

using library::Graphics;

int32_t FadeIn(int32_t steps, int32_t length) { return library::Graph::Easing(0, 255, length, steps, 0); }
int32_t FadeOut(int32_t steps, int32_t length) { return library::Graph::Easing(255, 0, length, steps, 0); }

void DrawInArena(Graphics& g, library::Seb& seb, const library::PointF& at, int32_t frame) {
    const ScaleScope large(g, CompetitionForm::ARENA_SCALE);
    seb.Draw(g, at.X, at.Y - at.H, frame, -1);
}

void DrawShout(Graphics& g, const library::PointF& at, int32_t height, std::string_view text,
               library::Balloon::Colors color) {
    using framework::VfFukidashi;
    const library::Point feet(at);
    VfFukidashi::Show(g, {feet.X, feet.Y, feet.H + height}, Macro::LT(text), color, VfFukidashi::Styles::Normal);
}

int32_t GetFittingSize(Graphics& g, std::string_view text, int32_t size, int32_t width) {
    constexpr int32_t SMALLEST = 6;
    const FontScope font(g, size);
    // Text 100 wide at size 20 with room for 60 gets 20 * 60 / 100 = 12. It does not grow beyond
    // size, and at the lower limit it may still be too wide. The 1 is for empty text; the inner
    // min keeps the limits in order when size is below 6.
    return std::clamp(size * width / std::max(g.StringWidth(text), 1), std::min(SMALLEST, size), size);
}

void DrawCaption(Graphics& g, std::string_view text, float x, float y, int32_t size, int32_t width) {
    const FontScope font(g, GetFittingSize(g, text, size, width));
    g.SetColor(Graphics::BLACK);
    g.DrawStringBold(text, x, y, Graphics::WHITE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawScore(Graphics& g, library::Seb& digits, int32_t score, float x, float y, float scale, int32_t pulse) {
    std::optional<BlendScope> flash;
    // The first step of a pulse makes the digits a fifth larger, the second a tenth; any other
    // value draws them plain. The optional keeps the blend alive beyond this block.
    if (pulse == 1 || pulse == 2) {
        flash.emplace(g, Graphics::BLEND_COLOR, Rgb(255, 255, 255, pulse == 1 ? 200 : 128));
        scale *= pulse == 1 ? 1.2f : 1.1f;
    }
    const ScaleScope swollen(g, scale);
    const LocalScope together(g, x, y);
    framework::GraphicsUtil::DrawNumImage(g, digits, score, x, y, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// Two narrow characters share a cell, and the marks of half-width kana stay with theirs.
float DrawVString(Graphics& g, std::string_view str, float x, float y, int32_t lineSpace) {
    const int32_t size = g.GetFont().GetSize();
    std::u32string rest = library::ToUtf32(library::ReplaceAll(library::ReplaceAll(str, "ー", "｜"), "ｰ", "|"));
    const auto is_mark_at = [&](std::size_t i) { return i < rest.size() && (rest[i] == U'ﾞ' || rest[i] == U'ﾟ'); };
    for (; !rest.empty(); y += size + lineSpace) {
        std::size_t length = is_mark_at(1) ? 2 : 1;
        // The second character joins if both fit into the font size plus one; a mark after it
        // makes three.
        if (length == 1 && rest.size() > 1 && g.StringWidth(library::ToUtf8(rest.substr(0, 2))) <= size + 1)
            length = is_mark_at(2) ? 3 : 2;
        g.DrawString(library::ToUtf8(rest.substr(0, length)), x, y);
        rest.erase(0, length);
    }
    // The top of the next cell, so that more can follow; an empty string gives y back unchanged.
    return y;
}

}  // namespace game
