/*
 * Amounts are drawn as rows of digit pictures, and the chosen digit set carries part of the
 * meaning: callers pick it by sign, by what the player owns or by level and hand it to
 * DrawNumImage. Where money or research points need their own layout, the width is measured first,
 * the anchor is turned into an upper left corner, and the parts are placed from there. Other
 * numbers leave the anchor to DrawNumImage. Scope objects hold the changed drawing state until
 * their block ends, so they have to stay alive through the drawing they are meant for.
 */
#include "game/shared/g_util.h"

#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/macro.h"

namespace game {

using library::Graphics;
using library::Seb;

namespace {

constexpr int32_t COMMA_FRAME = 10;
constexpr std::string_view SIGN = "b";  // the plus or the minus of the sets that have one

struct PointLook {
    Seb& digits;
    bool icon;
    float scale, iconScale;
};

GUtil::PointCostPlace DrawPoints(Graphics& g, int64_t value, float x, float y, int32_t anchor, const PointLook& look) {
    Seb& icon = R::Com::Point();
    // Without an icon the room is 0, so the same sums serve both cases. An icon 12 wide at scale
    // 0.67 takes 12 * 0.67 + 3 = 11.04.
    const float icon_room = look.icon ? icon.GetBRect().Width * look.iconScale + 3 : 0;
    const float width = GUtil::GetNumWidth(g, look.digits, {.value = value}) * look.scale;
    const float height = look.digits.GetBRect().Height * look.scale;

    const LocalScope local(g, x, y);
    const auto [left, top] = Graphics::GetAnchorPositionF(x, y, icon_room + width, height, anchor);
    if (look.icon) {
        // This scope ends with the block, so the icon's scale is gone before the one for the
        // digits is set.
        const ScaleScope scaled(g, look.iconScale);
        icon.Draw(g, left, top + 0.5f, 0, -1);
    }
    const ScaleScope scaled(g, look.scale);
    GUtil::DrawNumImage(g, look.digits, value, left + icon_room, top + 1.5f);
    // Both places are reckoned from the height and the corner of the digits, not of the icon, and
    // leave out the 1.5 that the drawing adds.
    return {{left, top + height / 2}, {left + icon_room, top}};
}

void DrawScaledNumber(Graphics& g, Seb& digits, int64_t value, float x, float y, int32_t anchor, float scale) {
    const ScaleScope scaled(g, scale);
    const LocalScope local(g, x, y);
    GUtil::DrawNumImage(g, digits, value, x, y, anchor);
}

}  // namespace

void GUtil::DrawAddNumImage(Graphics& g, int64_t value, float x, float y, int32_t anchor) {
    Seb& digits = value < 0 ? R::Com::Num19() : R::Com::Num18();
    // The sign comes from the header, so the value goes in without its own minus: -1500 is drawn
    // as the header and 1500 in the Num19 set. Zero counts as a gain.
    DrawNumImage(g, digits, {.header = SIGN, .value = value < 0 ? -value : value, .commaFrame = COMMA_FRAME}, x, y,
                 anchor);
}

void GUtil::DrawNumGold(Graphics& g, int64_t value, float x, float y, int32_t anchor, Seb* seb) {
    Seb& digits = seb ? *seb : R::Num::Money();
    // Measured with the same footer and comma setting as the drawing below; if the two differed,
    // centred and right-aligned amounts would be off.
    const float width =
        GetNumWidth(g, digits, {.value = value, .footer = GetCurrencyMark(), .commaFrame = COMMA_FRAME});
    const LocalScope local(g, x, y);
    const auto [left, top] = Graphics::GetAnchorPositionF(x, y, width, digits.GetBRect(0).Height, anchor);
    DrawNumImage(g, digits, {.value = value, .footer = GetCurrencyMark(), .commaFrame = COMMA_FRAME}, left, top);
}

// Behind digits the set's coin would read as one more 0.
std::string_view GUtil::GetCurrencyMark() { return Macro::Jp() ? "c" : ""; }

void GUtil::DrawNumGoldCost(Graphics& g, int64_t value, float x, float y, int32_t anchor) {
    // Only a cost above the money held turns red: with 500 held, 500 is plain and 501 is red.
    Seb& digits = S::Money < value ? R::Num::MoneyRed() : R::Num::Money();
    // With a mark the coin is a suffix among the digits and DrawNumGold does it all. What follows
    // runs only without one and puts a coin picture in front.
    if (!GetCurrencyMark().empty()) return DrawNumGold(g, value, x, y, anchor, &digits);
    constexpr float COIN_SCALE = 0.25f, GAP = 1;
    const library::Rect coin = R::Com::Money().GetBRect();
    const float coin_room = coin.Width * COIN_SCALE + GAP, height = digits.GetBRect(0).Height;
    const float width = coin_room + GetNumWidth(g, digits, {.value = value, .commaFrame = COMMA_FRAME});
    const LocalScope local(g, x, y);
    const auto [left, top] = Graphics::GetAnchorPositionF(x, y, width, height, anchor);
    // The digits come before the small scale is set, which would shrink them too.
    DrawNumImage(g, digits, {.value = value, .commaFrame = COMMA_FRAME}, left + coin_room, top);
    const ScaleScope small(g, COIN_SCALE);
    // Centres the coin on the digits: for digits 12 high and a coin 40 high, (12 - 40 * 0.25) / 2
    // moves it down by 1.
    R::Com::Money().Draw(g, left, top + (height - coin.Height * COIN_SCALE) / 2, 0, -1);
}

void GUtil::DrawNumLandValue(Graphics& g, int64_t value, float x, float y, int32_t anchor) {
    constexpr int64_t GOOD = 80, PRIME = 150;
    // Tested from the highest level down: 79 is plain, 80 to 149 blue, 150 and more yellow.
    Seb& digits = value >= PRIME ? R::Num::MoneyYellow() : value >= GOOD ? R::Num::MoneyBlue() : R::Num::Money();
    DrawNumImage(g, digits, {.value = value, .footer = GetCurrencyMark()}, x, y, anchor);
}

void GUtil::DrawNumPoint(Graphics& g, int64_t value, float x, float y, int32_t anchor, bool icon, float scale,
                         float iconScale) {
    DrawPoints(g, value, x, y, anchor, {R::Num::Point(), icon, scale, iconScale});
}

GUtil::PointCostPlace GUtil::DrawNumPointCost(Graphics& g, int64_t value, float x, float y, int32_t anchor, bool icon) {
    Seb& digits = S::Point < value ? R::Num::PointRed() : R::Num::Point();
    return DrawPoints(g, value, x, y, anchor, {digits, icon, 0.8f, 0.67f});
}

void GUtil::DrawNumQuality(Graphics& g, int64_t value, float x, float y, int32_t anchor, float scale) {
    DrawScaledNumber(g, R::Com::NumQuality(), value, x, y, anchor, scale);
}

void GUtil::DrawNumMood(Graphics& g, int64_t value, float x, float y, int32_t anchor, float scale) {
    DrawScaledNumber(g, R::Com::Num21(), value, x, y, anchor, scale);
}

}  // namespace game
