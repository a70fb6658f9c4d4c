// Bars, boxes and gauges.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "library/io/system/time_util.h"
#include "library/types/graph.h"

namespace game {

using library::Div;
using library::Graph;
using library::Graphics;
using library::Sprite;

// --- Bars ---------------------------------------------------------------------------------------------------

void AppDraw::DrawHumanBar(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t seb, int32_t value, int32_t max,
                           uint32_t color) {
    const int32_t left = x - w / 2;
    R::Com::GetSeb(seb).Draw(g, left - 11, y - 5, 0, -1);
    g.FillRect(left - 1, y - 3, w + 2, 6, Graphics::BLACK);
    g.FillRect(left, y - 2, w, 4, value >= max ? Graphics::YELLOW : Graphics::WHITE);
    // A full bar stays yellow under its picture and never gets `color`. A max of 0 with a value of
    // 0 counts as full too, and so does not reach the division.
    if (value >= max) return R::Com::Full().Draw(g, x + 4, y - 1);
    // A bar 40 wide at 15 of 60 is filled for 10. A value of 0 or less leaves it white.
    if (const int32_t fill = Div(w * value, max); fill > 0) g.FillRect(left, y - 2, fill, 4, color);
}

void AppDraw::DrawPlainBar(Graphics& g, const library::Rect& bar, uint32_t borderColor, uint32_t backColor, int32_t max,
                           std::initializer_list<BarPart> parts) {
    const library::Rect inside(bar.X + 1, bar.Y + 1, bar.Width - 2, bar.Height - 2);
    g.FillRect(bar.X, bar.Y, bar.Width, bar.Height, borderColor);
    g.FillRect(inside.X, inside.Y, inside.Width, inside.Height, backColor);
    // Without a maximum the bar stays empty, and the division below is not reached.
    if (max < 1) return;
    int32_t left = inside.X;
    for (const BarPart& part : parts) {
        // Each part is clamped by itself, not the sum of them, so the caller keeps the sum within
        // max for the parts to stay inside the border. With 100 inside and a max of 50, values of
        // 15 and 10 become 30 and 20 long.
        const int32_t length = inside.Width * std::clamp(part.value, 0, max) / max;
        if (length < 1) continue;
        g.FillRect(left, inside.Y, length, inside.Height, part.color);
        left += length;
        // A line that closes the part. The next part starts on this same column and paints over
        // it, so only the last one drawn keeps its line; in a full bar that falls on the border.
        g.FillRect(left, inside.Y, 1, inside.Height, borderColor);
    }
}

void AppDraw::Draw3DBar(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, uint32_t darkColor,
                        uint32_t lightColor, uint32_t fillColor) {
    if (w == 0 || h == 0) return;
    // Three fills, each over the one before: the dark colour stays visible at the top and left,
    // the light one at the bottom and right. A bar of 10 by 6 keeps 8 by 4 for the fill.
    g.FillRect(x, y, w, h, darkColor);
    g.FillRect(x + 1, y + 1, w - 1, h - 1, lightColor);
    if (w != 2 && h != 2) g.FillRect(x + 1, y + 1, w - 2, h - 2, fillColor);
}

void AppDraw::DrawMeter(Graphics& g, int32_t x, int32_t y, const Meter& meter, int32_t anchor) {
    const auto [value, max, columns, reverse, height] = meter;
    // Each column takes 2, itself and a gap, and 3 more make the margins: 10 columns are 23 wide.
    const int32_t width = 2 * columns + 3;
    x -= anchor & Graphics::ANCHOR_RIGHT ? width : anchor & Graphics::ANCHOR_CENTER ? width / 2 : 0;
    // What is drawn is 4 lower than `height`: the default of 12 gives a body of 8 with columns 4
    // long.
    g.FillRect(x, y, width, height - 4, Graphics::BLACK);
    const bool has_rim = height > 8;
    if (has_rim) g.FillRect(x + 1, y + 1, width - 2, height - 6, Rgb(64, 64, 64));

    const int32_t top = y + (has_rim ? 2 : 1), length = height - (has_rim ? 8 : 6);  // of the columns
    // What one column stands for. The columns fill one after the other, not all together.
    const int32_t capacity = Div(max, columns);
    for (int32_t i = 0; i < columns; ++i) {
        // Both directions use the same places, x + 2 to x + 2 * columns; `reverse` only starts
        // from the right.
        const int32_t column = x + 2 * (reverse ? columns - i : i + 1);
        // With a value of 35, 10 to a column and a length of 4, the first three are cut to 4, the
        // fourth gets 5 * 4 / 10 = 2, and the rest come out negative and stay dark.
        const int32_t filled = std::min(Div((value - i * capacity) * length, capacity), length);
        g.FillRect(column, top, 1, length, Rgb(32, 32, 32));
        if (filled > 0) g.FillRect(column, top + length - filled, 1, filled, Rgb(64, 255, 128));
    }
}

// --- Scroll bars --------------------------------------------------------------------------------------------

namespace {

constexpr uint32_t SCROLL_INK = Rgb(72, 33, 35);

// The length can be 0 or less, when the thumb is rounded away or the value lies past the end;
// those who draw it test for that.
struct ScrollThumb {
    int32_t start, length;  // along the track
};

ScrollThumb PlaceThumb(int32_t track, int32_t value, int32_t maximum, int32_t largeChange) {
    // Values run from 0 to maximum, hence the 1. Taking in largeChange - 1 keeps a page longer
    // than the list from exceeding the track, and the 0 keeps the divisor at 1 or more.
    const int32_t steps = std::max({maximum, largeChange - 1, 0}) + 1;
    const int32_t start = value * track / steps;
    // With a track of 100, a maximum of 19 and a page of 5 there are 20 steps: value 10 starts at
    // 50 and is 25 long. At 18 it starts at 90 and is cut to 10, so as not to leave the track.
    return {start, std::min(largeChange * track / steps, track - start)};
}

void DrawUprightScroll(Graphics& g, const library::Rect& bar, ScrollThumb thumb, uint32_t line, uint32_t face) {
    // Two short of the height, so the line ends on the row of the lower cap.
    g.FillRect(bar.X + 1, bar.Y, 1, bar.Height - 2, line);
    for (const int32_t cap : {bar.Y, bar.Bottom() - 3}) g.FillRect(bar.X, cap, bar.Width, 1, line);
    if (thumb.length < 1) return;
    const int32_t top = bar.Y + thumb.start;
    g.FillRect(bar.X, top, bar.Width, thumb.length, face);
    // The four corners of the thumb take the colour of the line, which shows only where the face
    // has another one, as in DrawVerticalScroll2.
    for (const int32_t y : {top, top + thumb.length - 1}) {
        for (const int32_t x : {bar.X, bar.Right() - 1}) g.FillRect(x, y, 1, 1, line);
    }
}

}  // namespace

void AppDraw::DrawVerticalScroll(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                                 int32_t maximum, int32_t largeChange) {
    DrawUprightScroll(g, {x, y, w, h}, PlaceThumb(h, value, maximum, largeChange), SCROLL_INK, SCROLL_INK);
}

void AppDraw::DrawVerticalScroll2(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                                  int32_t maximum, int32_t largeChange) {
    // A filled area and not an outline, so it has to come before the bar.
    g.FillRect(x, y - 1, w + 2, h + 2, Rgb(168, 95, 80));
    DrawUprightScroll(g, {x, y, w, h}, PlaceThumb(h, value, maximum, largeChange), Rgb(202, 150, 66),
                      Rgb(243, 210, 114));
}

void AppDraw::DrawHorizontallScroll(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                                    int32_t maximum, int32_t largeChange) {
    g.FillRect(x, y + 1, w - 2, 1, SCROLL_INK);
    for (const int32_t cap : {x, x + w - 3}) g.FillRect(cap, y, 1, h, SCROLL_INK);
    // The same reckoning as for the upright bars, with the width as the track.
    const ScrollThumb thumb = PlaceThumb(w, value, maximum, largeChange);
    if (thumb.length > 0) g.FillRect(x + thumb.start, y, thumb.length, h, SCROLL_INK);
}

// --- Boxes --------------------------------------------------------------------------------------------------

void AppDraw::DrawFillArcRect(Graphics& g, int32_t x, int32_t y, int32_t w, int32_t h, int32_t r, uint32_t fillColor,
                              uint32_t borderColor) {
    g.FillRoundRect(x, y, w, h, r, borderColor);
    // Laid one inside the other, so that a rim of 1 is left of the border colour.
    g.FillRoundRect(x + 1, y + 1, w - 2, h - 2, r, fillColor);
}

// Light at the top and left and dark at the bottom and right make the box look raised. The upright
// lines leave the corners to the level ones: at 20 by 10 these are 18 long, the upright ones 6,
// and the face is 16 by 6. Below 4 in either direction the inner sizes turn negative.
void AppDraw::Draw3DBox(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, const BoxColors& colors) {
    g.DrawRect2(x, y, width, height, colors.outline);
    g.FillRect(x + 1, y + 1, width - 2, 1, colors.light);
    g.FillRect(x + 1, y + 2, 1, height - 4, colors.light);
    g.FillRect(x + 1, y + height - 2, width - 2, 1, colors.dark);
    g.FillRect(x + width - 2, y + 2, 1, height - 4, colors.dark);
    g.FillRect(x + 2, y + 2, width - 4, height - 4, colors.face);
}

// --- Time ---------------------------------------------------------------------------------------------------

namespace {

constexpr int32_t TIMEBAR_EMPTY = 1, TIMEBAR_FILL = 2;  // frames; further fills follow

// The callers return early on a max of 0, so it does not arrive here as the length of the easing.
void DrawTimebar(Graphics& g, int32_t x, int32_t y, int32_t width, int64_t time, int64_t max, int32_t fill) {
    library::Seb& bar = R::Game::Timebar();
    // The fill has 3 free at each end, hence the 6: a bar 46 wide has room for 40. The times stay
    // in 64 bits, and only the resulting length is narrowed.
    const auto length = static_cast<int32_t>(Graph::Easing(int64_t{0}, int64_t{width - 6}, max, time, 0));
    bar.DrawHorizontalLayer(g, x, y, width, TIMEBAR_EMPTY, 0);
    bar.DrawRepeat(g, x + 3, y + 3, length, -1, fill);
}

}  // namespace

void AppDraw::DrawBuildTime(Graphics& g, int32_t x, int32_t y, int64_t time, int64_t max, int32_t width, float scale) {
    if (max == 0) return;
    // Only the height is scaled; the width stays as the caller gave it.
    const ScaleScope flat(g, 1, scale);
    const LocalScope local(g, x, y);
    DrawTimebar(g, x - width / 2, y - 7, width, time, max, TIMEBAR_FILL);
}

void AppDraw::DrawBuildGauge(Graphics& g, int32_t x, int32_t y, int64_t time, int64_t max, int32_t frame,
                             int32_t width) {
    if (max == 0) return;
    const LocalScope local(g, x, y);
    // Here (x, y) is the left end and not the middle as in DrawBuildTime. Frame 0 is the fill
    // which that one uses.
    DrawTimebar(g, x, y, width, time, max, TIMEBAR_FILL + frame);
}

void AppDraw::DrawTime(Graphics& g, int32_t x, int32_t y, int32_t width, int64_t time, int64_t max, int32_t anchor) {
    if (max == 0) return;
    // The caller gives no height, and the anchor needs one, so it comes from the empty bar's
    // picture.
    const int32_t height = R::Game::Timebar().GetBRect(TIMEBAR_EMPTY).Height;
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    DrawTimebar(g, left, top, width, time, max, TIMEBAR_FILL);
    if (width < 1) return;

    constexpr int32_t MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    // Once the time is past max the text stays at zero instead of going negative.
    const std::string rest = library::TimeUtil::GetTimeTextUnit(std::max<int64_t>(max - time, 0), true, 2, true, U' ');
    const FontScope font(g, 6);
    g.SetColor(Graphics::BLACK);
    // The black text lies half a unit lower and is drawn first, so it is left as a shadow under
    // the white one.
    g.DrawText(rest, left, top + height / 2 + 0.5f, width, MIDDLE);
    g.SetColor(Graphics::WHITE);
    g.DrawText(rest, left, top + height / 2, width, MIDDLE);
}

// --- Gauges -------------------------------------------------------------------------------------------------

void AppDraw::DrawGauge(Graphics& g, float x, float y, int32_t width, float ratio, int32_t color) {
    const LocalScope local(g, x, y);
    library::Seb& gauge = R::Com::Gauge();
    gauge.DrawHorizontalLayer(g, x, y, width, 0, 0);
    // Written as a negation so that a ratio that is not a number ends here too. At a width of 4 or
    // less the two margins leave no room for a fill.
    if (!(ratio >= 1) || width <= 4) return;
    // Runs from 1 per cent and not from 0, so the smallest ratio still shows something: at a width
    // of 54, 1 per cent is 1 long and 100 per cent is 50.
    const float length = Graph::Easing(1.0f, static_cast<float>(width - 4), 99.0f, ratio - 1, 0.0f);
    // Frame 0 is the empty gauge, so the colours start at frame 1.
    gauge.DrawRepeat(g, x + 2, y + 1, library::ToInt(length), -1, color + 1);
}

void AppDraw::DrawStomachGauge(Graphics& g, float x, float y, int32_t width, float ratio) {
    // Colour 2 is for less than 30 per cent, 0 from there up to 100, and 1 for a full stomach.
    DrawGauge(g, x, y, width, ratio, ratio < 30 ? 2 : ratio < 100 ? 0 : 1);
}

void AppDraw::DrawFriendshipGauge(Graphics& g, float x, float y, int32_t width, float ratio) {
    DrawGauge(g, x, y, width, ratio, 2);
}

// The gauge is always full, and as long as the value is high.
void AppDraw::DrawStatusGauge(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t statusId, int32_t value,
                              int32_t max) {
    struct Look {
        // `full` is the value at which the gauge reaches its whole width.
        int32_t full, color;
    };
    constexpr std::array<Look, MonsterData::STATUSES> LOOKS{{{73, 0}, {23, 2}, {14, 1}}};
    // `max` is only tested here; the length comes from the table.
    if (max < 1 || value < 1) return;
    // A status outside the table is drawn with a full value of 30 and colour 0.
    const Look look = statusId >= 0 && statusId < std::ssize(LOOKS) ? library::At(LOOKS, statusId) : Look{30, 0};
    // Status 1 with a value of 23 is as long as `width`; lower values shrink towards 3, so a small
    // one can still be seen.
    DrawGauge(g, x, y, Graph::Easing(3, width, look.full, value, 0), 100, look.color);
}

void AppDraw::DrawJobExpGauge(Graphics& g, int32_t x, int32_t y, int32_t width, const Character& chara, int32_t jobId) {
    // A mastered job is full in a colour of its own, whatever experience is stored for it.
    if (library::At(chara.jobRank_, jobId) == Character::JobRanks::Master) return DrawGauge(g, x, y, width, 100, 1);
    const int32_t exp = library::At(chara.jobExp_, jobId);
    // Experience of 1 to expMax_ becomes 1 to 100 per cent, both ends moved down by 1 for the
    // easing. Without experience the ratio is 0, and DrawGauge shows only the empty frame.
    DrawGauge(g, x, y, width, exp < 1 ? 0 : Graph::Easing(1, 100, JobData::Get(jobId).expMax_ - 1, exp - 1, 0), 0);
}

void AppDraw::DrawStaminaGauge(Graphics& g, int32_t x, int32_t y, float value, int32_t max, int32_t anchor) {
    constexpr int32_t LEFT_CAP = 4, CELL = 5, RIGHT_CAP = 6;  // layers of frame 0
    constexpr int32_t LIT = 1, PITCH = 2;
    library::Seb& power = R::Com::Power();
    const Sprite left_cap = power.GetSprite(0, LEFT_CAP), cell = power.GetSprite(0, CELL);
    const Sprite right_cap = power.GetSprite(0, RIGHT_CAP);
    // The width for the anchor comes from the sprites, but the pieces are placed by fixed steps of
    // 1 and PITCH. The two agree for a left cap 1 wide and cells 2 wide, so new pictures must keep
    // these sizes or the steps must change with them.
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, left_cap.W + max * cell.W + right_cap.W, cell.H, anchor);
    const auto put = [&, top = top](const Sprite& piece, int32_t at) {
        g.DrawImage(power.GetImage(piece.TexId).get(), at, top, piece.U, piece.V, piece.W, piece.H);
    };
    put(left_cap, left);
    for (int32_t i = 0; i < max; ++i) {
        put(cell, left + 1 + i * PITCH);
        // Each cell is either lit or not, with no part of one for a fraction, and a value above
        // max lights no more than max cells.
        if (i < library::ToInt(value)) power.Draw(g, left + 1 + i * PITCH, top + 1, LIT, -1);
    }
    put(right_cap, left + 1 + max * PITCH);
}

namespace {

// Both halves at the ends, and between them the column that follows the left one.
void DrawTuneCell(Graphics& g, int32_t x, int32_t y, int32_t width, bool is_on) {
    const library::Seb& gauge = R::Game::TuneGauge();
    const Sprite piece = gauge.GetSprite(is_on ? 1 : 0, 0);
    library::Image* const image = gauge.GetImage(piece.TexId).get();
    // A cell narrower than the picture loses the picture's middle and keeps its outer edges. With
    // a picture 9 wide, a cell of 5 takes 2 from the left and 3 from the right; a cell of 20 takes
    // 4 and 5 and stretches one column over the 11 between.
    const int32_t shown = std::min(width, piece.W), left = shown / 2, right = shown - left;
    g.DrawImage(image, x, y, piece.U, piece.V, left, piece.H);
    g.DrawImage(image, x + width - right, y, piece.U + piece.W - right, piece.V, right, piece.H);
    if (width > shown)
        g.DrawScaledImage(image, library::Rect(x + left, y, width - shown, piece.H),
                          {piece.U + left, piece.V, 1, piece.H});
}

}  // namespace

void AppDraw::DrawTuneGauge(Graphics& g, int32_t left, int32_t right, int32_t y, int32_t count, int32_t max,
                            bool active) {
    constexpr uint32_t NEXT = Rgb(255, 128, 0);
    for (int32_t i = 0; i < max; ++i) {
        const auto cell = framework::VfUtil::GetDivisionArea(left, right, 1, i, max, true);
        // With a count of 3 out of 5, cells 0 to 2 are lit and cell 3 is the next. When the count
        // reaches max there is none.
        const bool is_next = active && i == count;
        if (is_next) g.FillRect(cell.Left - 1, y - 1, cell.Width() + 1, 12, NEXT);
        DrawTuneCell(g, cell.Left, y, cell.Width(), i < count);
        // The fill went under the cell, while this outline has to come after it to stay on top.
        if (is_next) g.DrawRect(cell.Left - 1, y - 1, cell.Width(), 11, NEXT);
    }
}

}  // namespace game
