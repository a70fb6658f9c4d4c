// The balloons that show more than a text.
#include "game/shared/fukidashi.h"

#include <algorithm>
#include <cstdlib>

#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/macro.h"
#include "library/types/graph.h"

namespace game {

using library::Balloon;
using library::Graph;
using library::Graphics;
using library::RectangleF;

namespace {

constexpr int32_t ARROW_UP = 0, ARROW_DOWN = 1;  // frames of R::Game::UpDown
// TOKEN_ROOM is the width kept free for the token, to the left of the arrow.
constexpr int32_t AFFINITY_TOKEN = 6, TOKEN_ROOM = 13, EFFICACY_ICON = 15;
constexpr int32_t BALLOON_FONT = 9;

int32_t GetArrowWidth(int32_t arrow) { return R::Game::UpDown().GetBRect(arrow).Width; }

void AddArrow(Balloon& balloon, int32_t arrow, Balloon::BalloonRender2 render = {}) {
    // Only the right side gets something, the arrow. A render that is given draws in addition to
    // it.
    balloon.SetSpace(nullptr, 0, library::Deref(Resource::game).GetSeb(R::Game::UP_DOWN), arrow, 0, 0,
                     std::move(render));
}

// A token leaps out of the balloon and bursts.
void AddRisingToken(Balloon& balloon, int32_t set, int32_t frame, int32_t shift) {
    // Captures by value, because the balloon calls this long after AddRisingToken has returned.
    AddArrow(balloon, ARROW_UP, [=](Graphics& g, float y, const RectangleF&, const RectangleF& right, int time) {
        constexpr int32_t RISE_END = 9, BURST = 11;
        const float x = right.left + shift;
        // The token is drawn up to time 9 and the burst from 11 on, so at 10 neither shows.
        if (time <= RISE_END) R::Com::GetSeb(set).Draw(g, x, y - 4 - Graph::Easing(0, 20, 8, time, 100), frame, -1);
        if (time < BURST) return;
        library::Seb& burst = R::Com::BuildEffect();
        // The frame stops at the last one, as time goes on for as long as the balloon is shown.
        burst.Draw(g, x + 6, y - 18, std::min(time - BURST, burst.Length() - 1), -1);
    });
}

// The token of affinity falls apart, from its lower left corner on.
void DrawCrumblingToken(Graphics& g, float y, const RectangleF&, const RectangleF& right, int time) {
    constexpr int32_t CRUMB = 3, FALL = 15, WHOLE_UNTIL = 5;
    R::Game::UpDown().DrawAnchor(g, right.left + TOKEN_ROOM, y - 2, ARROW_DOWN, Graphics::ANCHOR_DEFAULT);
    const library::Seb& affinity = R::Com::Affinity();
    const library::Sprite token = affinity.GetSprite(AFFINITY_TOKEN, 0);
    // Rows are counted from the bottom, so that the lowest falls first. A token 10 high gives rows
    // ending at 10, 7, 4 and 1; the top one is only 1 high, which is why `top` stops at 0.
    for (int32_t row = 0, bottom = token.H; bottom > 0; ++row, bottom -= CRUMB) {
        const int32_t top = std::max(bottom - CRUMB, 0);
        for (int32_t column = 0, left = 0; left < token.W; ++column, left += CRUMB) {
            // Each crumb starts later the higher and the further right it is. The lower left one
            // has phase 0 at time 5, the one in row 2 and column 1 at time 10. At phase 15 it is
            // gone, so the first disappears at time 20.
            const int32_t phase = time - WHOLE_UNTIL - 2 * row - column;
            if (phase >= FALL) continue;
            // Ends with each crumb, so that every one fades by its own phase.
            const OpacityScope fading(g, Graph::Easing(255, 0, FALL, phase, 0));
            g.DrawImage(affinity.GetImage(token.TexId).get(), right.left + left,
                        y - 2 + top + token.Y + Graph::Easing(0, 20, FALL, phase, -40), token.U + left, token.V + top,
                        std::min(CRUMB, token.W - left), bottom - top);
        }
    }
}

// Money or points, between their icon and an arrow.
void ShowAmount(Balloon& balloon, const std::string& amount, int32_t item, int32_t arrow) {
    balloon.SetText(amount);
    const auto draw_sides = [=](Graphics& g, float, const RectangleF& left, const RectangleF& right) {
        // Makes both the icon and the arrow small; each keeps the place at which it is drawn.
        const ScaleScope small(g, 0.57f);
        AppDraw::DrawIcon(g, left.left, left.top, ItemData::Get(item).icon_);
        R::Game::UpDown().DrawAnchor(g, right.right, right.top + right.Height() / 2, arrow,
                                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
    };
    // Keeps 10 free on the left for the icon, and on the right the arrow's full width plus 3,
    // although the arrow is drawn smaller.
    balloon.SetSpace(10, GetArrowWidth(arrow) + 3, 0, 0, Balloon::BalloonRender(draw_sides));
}

// A strip in the place of the whole balloon. `draw` gets its middle and the top of its text.
template <class Draw>
void ShowStrip(Balloon& balloon, Draw draw) {
    // Without text and without a picture the balloon itself shows nothing, so the strip brings its
    // own background.
    balloon.SetText("");
    balloon.SetSeb(nullptr);
    const auto draw_strip = [draw](Graphics& g, float, const RectangleF& left, const RectangleF&, int time) {
        // Set inside the render because `draw` measures its text there; the width of the strip
        // depends on this font.
        const FontScope font(g, BALLOON_FONT);
        draw(g, library::ToInt(left.left + left.Width() / 2), library::ToInt(left.top) - 10, time);
    };
    balloon.SetSpace(0, 0, 0, 0, Balloon::BalloonRender2(draw_strip));
}

void ShowChange(Balloon& balloon, std::string_view label, int32_t amount, int32_t digit_set) {
    ShowStrip(balloon, [=](Graphics& g, int32_t center, int32_t top, int) {
        library::Seb& digits = R::Com::GetSeb(digit_set);
        const float number = GUtil::GetNumWidth(g, digits, {.header = "b", .value = amount});
        // The 15 are three gaps of 5: before the label, between the two, and after the number.
        // With a label of 20 and a number of 15 the strip is 50 wide; about center 100 it starts
        // at 75, the label covers 80 to 100 and the number 105 to 120.
        const int32_t width = g.StringWidth(label) + library::ToInt(number) + 15, left = center - width / 2;
        R::Com::Fukidashi3().DrawHorizontalLayer(g, left, top - 5, width, 0, 0);
        g.DrawString(label, left + 5, top, Graphics::ANCHOR_DEFAULT, Ink::HEADING);
        GUtil::DrawNumImage(g, digits, {.header = "b", .value = amount}, left + width - 5, top - 1,
                            Graphics::ANCHOR_RIGHT);
    });
}

void DrawNewStreet(Graphics& g, int32_t center, int32_t top, int time) {
    constexpr std::string_view LABEL = "小路認定";
    library::Seb& strip = R::Com::Fukidashi3();
    // Leaves 5 on each side of the label.
    const int32_t width = g.StringWidth(LABEL) + 10, left = center - width / 2;
    strip.DrawHorizontalLayer(g, left, top - 5, width, 0, 0);
    g.DrawString(LABEL, center, top, Graphics::ANCHOR_CENTER, Ink::HEADING);
    // A sparkle at each end, both moving on one frame in every 5 steps of time.
    R::Com::Kiran().Draw(g, left + 5, top, time / 5, -1);
    R::Com::Kiran().Draw(g, left + width - 4, top + strip.GetBRect().Height - 9, time / 5, -1);
}

void ShowStatusGain(Balloon& balloon, Fukidashi::StatusGain gain) {
    // The render keeps a view, not a copy, so the names in the table have to outlive the balloon.
    const std::string_view status = library::At(Character::STATUSNAMES, gain.status);
    ShowStrip(balloon, [status, gain](Graphics& g, int32_t center, int32_t top, int time) {
        library::Seb& strip = R::Com::Fukidashi2();
        const int32_t width = strip.GetBRect().Width, left = center - width / 2;
        strip.Draw(g, left, top - 4, 0, -1);
        g.SetColor(Ink::HEADING);
        // The name gets the width less 31, which leaves its margin and the room for the number and
        // the arrow on the right.
        g.DrawText(status, left + 5, top, width - 31, Graphics::ANCHOR_LEFT);
        GUtil::DrawNumImage(g, R::Com::Num18(), gain.amount, left + width - 25, top - 0.5f);
        // The arrow hops: at times 0 to 4 it is 1 above the text's top, at 5 to 9 it is 2 above,
        // and so on.
        R::Game::Up().DrawAnchor(g, left + width - 5, top - 1 - time / 5 % 2, 0, Graphics::ANCHOR_RIGHT);
    });
}

}  // namespace

// Adds to a balloon what its kind shows besides the registered text. Kinds that are not in the
// switch are left as they are.
void Fukidashi::OnMakeBalloon(Balloon& balloon, int32_t id, const std::any& arg) {
    // A function, so that the argument is read only for kinds that have a value: any_cast throws
    // if it holds no int32_t. The sign is dropped, as the kind already tells the direction; −300
    // with CHARGE_DOWN shows 300.
    const auto amount = [&] { return std::abs(std::any_cast<int32_t>(arg)); };
    switch (id) {
    case MOOD_UP: return AddArrow(balloon, ARROW_UP);
    case MOOD_DOWN:
    case EFFICACY_DOWN: return AddArrow(balloon, ARROW_DOWN);
    case AFFINITY_UP: return AddRisingToken(balloon, R::Com::AFFINITY, AFFINITY_TOKEN, 2);
    case EFFICACY_UP: return AddRisingToken(balloon, R::Com::ICON, EFFICACY_ICON, 0);
    case AFFINITY_DOWN:
        // The space is empty but wide enough for the token and the arrow, since DrawCrumblingToken
        // draws both.
        return balloon.SetSpace(0, TOKEN_ROOM + GetArrowWidth(ARROW_DOWN), 0, 0,
                                Balloon::BalloonRender2(DrawCrumblingToken));
    case CHARGE_UP: return ShowAmount(balloon, Macro::YEN(amount()), ItemData::ID_MONEY, ARROW_UP);
    case CHARGE_DOWN: return ShowAmount(balloon, Macro::YEN(amount()), ItemData::ID_MONEY, ARROW_DOWN);
    case POINT_UP: return ShowAmount(balloon, std::to_string(amount()), ItemData::ID_POINT, ARROW_UP);
    case POINT_DOWN: return ShowAmount(balloon, std::to_string(amount()), ItemData::ID_POINT, ARROW_DOWN);
    // Rise and fall differ only in the set of digits; the strip has no arrow.
    case LANDVALUE_UP: return ShowChange(balloon, "地価", amount(), R::Com::NUM18);
    case LANDVALUE_DOWN: return ShowChange(balloon, "地価", amount(), R::Com::NUM19);
    case FARM_UP: return ShowChange(balloon, "収穫量", amount(), R::Com::NUM18);
    case FARM_DOWN: return ShowChange(balloon, "収穫量", amount(), R::Com::NUM19);
    case SPECIALTY_TOWN: return ShowStrip(balloon, DrawNewStreet);
    // Both kinds look alike and need a StatusGain; an int32_t would make any_cast throw.
    case STATUS_UP:
    case STATUS_UP2: return ShowStatusGain(balloon, std::any_cast<StatusGain>(arg));
    }
}

}  // namespace game
