/*
 * Lays out the bands of the review's sections and draws one of them: background, icon, name, gauge
 * and score. GetExamBand cuts the box of a window into equal bands, and a caller hands one of
 * these to DrawExamGauge together with the scores. All positions are taken from the band, and one
 * length function scales the fill, the shade and the ticks, so that they agree. The layers are
 * painted from back to front, which makes the order of the calls matter.
 */
#include "game/forms/screens/reports/exam_gauge.h"

#include "framework/ui/graphics_util.h"
#include "game/forms/screens/shared/pen.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/macro.h"
#include "game/state/town.h"
#include "library/media/seb.h"
#include "library/types/errors.h"
#include "library/types/geometry/rect.h"
#include "library/types/graph.h"

namespace game {

using framework::GraphicsUtil;
using library::At;
using library::Graph;
using library::Graphics;
using library::Rect;
using library::Seb;

Rect GetExamBand(const Rect& box, int32_t exam) {
    // The division drops the remainder, which stays empty at the bottom. With four sections and a
    // height of 168 the pitch is 40, so the bands are 39 high, one pixel apart, and start at 5,
    // 45, 85 and 125.
    const int32_t pitch = (box.Height - 8) / Town::EXAM_NUM;
    return {box.X + 4, box.Y + 5 + exam * pitch, box.Width - 8, pitch - 1};
}

void DrawExamGauge(Graphics& g, const Rect& band, int32_t exam, int32_t score, int32_t known) {
    constexpr int32_t TRACK = 4, FILL = 8, TICK = 12;  // frames, from that of the band on
    Seb& gauge = R::Ranking::Gauge();
    gauge.DrawHorizontalRectLayer(g, band.X, band.Y, band.Width, band.Height, exam, 0);
    DrawSprite(g, R::Ranking::Icon(), band.X + 4, band.Center().Y - 23, exam);
    Pen(g, STORY_INK).Left(At(Town::EXAM_NAMES, exam), band.X + 66, band.Bottom() - 17, 42);

    const int32_t left = band.X + 68;
    const auto length = [&](int32_t points) {
        return Graph::Easing(1, band.Width - 79, Town::EXAM_POINT_MAX - 1, points - 1, 0);
    };
    gauge.DrawHorizontalLayer(g, left - 3, band.Y + 5, band.Width - 73, exam + TRACK, 0);
    if (score > 0) gauge.DrawRepeat(g, left, band.Y + 8, length(score), -1, exam + FILL);
    // The shade goes over the fill from the same left end, so only the gain since the last review
    // stays bright. A score that has fallen or stayed equal gets no shade.
    if (known > 0 && known < score) {
        const BlendScope shade(g, Graphics::BLEND_COLOR, Rgb(0, 0, 0, 64));
        gauge.DrawRepeat(g, left, band.Y + 8, length(known), -1, exam + FILL);
    }
    // There is a tick at every 100 points below the maximum. Those the score has reached are drawn
    // at half opacity over the fill.
    for (int32_t points = 100; points < Town::EXAM_POINT_MAX; points += 100) {
        const OpacityScope faint(g, points <= score ? 128 : 255);
        DrawSprite(g, gauge, left - 1 + length(points), band.Y + 5, exam + TICK);
    }
    GraphicsUtil::DrawNumImage(g, R::Ranking::NumRanking1(), {.value = score, .footer = Macro::Jp() ? "a" : ""},
                               band.Right() - 50, band.Bottom() - 3, anchor::BOTTOM_RIGHT);
}

}  // namespace game
