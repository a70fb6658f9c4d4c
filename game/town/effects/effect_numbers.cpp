// Amounts that rise over somebody's head: money, points, damage.
#include "game/data/item_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/util.h"
#include "game/town/effects/effect_kinds.h"
#include "library/language/language.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game::effect_draw {

namespace {

using library::Graph;
using library::Graphics;
using library::PointF;

constexpr int32_t CENTER = Graphics::ANCHOR_CENTER, RIGHT = Graphics::ANCHOR_RIGHT;
// The point given is the middle of the bottom edge, so the words stand on it and grow upwards.
constexpr int32_t STANDING = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM;
constexpr float COIN_ROOM = 5;  // a sum moves aside for the coin before it

// Read from Option directly, since GetOption would cut the 64-bit sum down to 32 bits.
int64_t ValueOf(const MyEffect& e) { return library::At(e.Option, effect_option::VALUE); }
// Asked only of kinds whose builder fills BEST. Cost, for one, is built with its value alone.
bool IsBest(const MyEffect& e) { return e.GetOption(effect_option::BEST) == 1; }

// The middle of the top of a gain, which hops up and stays there.
PointF GainPlace(const MyEffect& e) {
    // Easing is given 2 and 10 as its ends, in pixels above the effect's own row. They are
    // subtracted because Y grows downwards.
    return {e.Position.X, e.ScreenY() - static_cast<float>(Graph::Easing(2, 10, 4, e.Frame, 80))};
}

// The same for the numbers of a fight, which are drawn before the fighters.
PointF BeginFightNumber(const MyEffect& e, Graphics& g) {
    // Adds to the current depth, so call it once for each draw, and before anything is drawn.
    g.SetDepth(g.GetDepth() + 10);
    return {e.Position.X, e.ScreenY() - static_cast<float>(Graph::Easing(0, 15, 10, e.Frame, 80))};
}

// The sums are centred, so callers take half of this width to find where the digits begin or end.
float MoneyWidth(const MyEffect& e, Graphics& g) {
    constexpr int32_t COMMA = 10;
    return GUtil::GetNumWidth(g, R::Num::Money(),
                              {.value = ValueOf(e), .footer = GUtil::GetCurrencyMark(), .commaFrame = COMMA});
}

void DrawCoin(const MyEffect& e, Graphics& g, float right, float top) {
    library::Seb& coin = R::Com::MoneyAnim();
    // Two ticks to a picture, and Mod starts the coin's set over for as long as the effect lasts.
    coin.DrawAnchor(g, right, top, library::Mod(e.Frame / 2, coin.Length()), RIGHT);
}

void DrawGlow(const MyEffect& e, Graphics& g, const PointF& at) {
    // The angle grows by 3 with each tick. The scopes end with this function, so the sum drawn
    // next is neither turned, shrunk nor added to the light.
    const MatrixScope turning(g, library::Matrix::Scale(0.5f, 0.5f).PreRotate(static_cast<float>(e.Frame * 3)));
    const RenderModeScope light(g, Graphics::OP_ADD, 64, 255);
    R::Effect::EffectNew().Draw(g, at.X + 3, at.Y + 6, 0, -1);
}

void DrawBestSum(const MyEffect& e, Graphics& g, const PointF& at) {
    GUtil::DrawNumGold(g, ValueOf(e), at.X, at.Y, CENTER);
    // Hidden at frames 10 to 19 and 30 to 39. Without the bound of 50 it would also be gone for
    // the last ten ticks of its LONG_LIFE.
    const bool blinks = e.Frame < 50 && e.Frame / 10 % 2 == 1;
    // Anchored on its right, the mark ends one pixel beyond the right end of the sum, ten pixels
    // above it.
    if (!blinks) R::Com::Best().DrawAnchor(g, at.X + MoneyWidth(e, g) / 2 + 1, at.Y - 10, 0, RIGHT);
}

void DrawHarvestLabel(Graphics& g, const PointF& at, int32_t size, uint32_t outline) {
    const FontScope font(g, size);
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold(library::Language::LT("収穫"), at.X, at.Y - 2, outline, STANDING);
}

}  // namespace

void Money(MyEffect& e, Graphics& g) {
    const PointF at = GainPlace(e);
    if (IsBest(e)) {
        // Comes first so that the sum lies over the glow.
        DrawGlow(e, g, at);
        return DrawBestSum(e, g, at);
    }
    // For a sum 40 pixels wide the coin's right edge is at 5 - 20 - 2 = -17 from the middle, two
    // pixels clear of the digits, which are moved by the same COIN_ROOM.
    DrawCoin(e, g, at.X + COIN_ROOM - MoneyWidth(e, g) / 2 - 2, at.Y - 1);
    GUtil::DrawNumGold(g, ValueOf(e), at.X + COIN_ROOM, at.Y, CENTER);
}

// A coin leaps into the walker's purse, which then snaps shut.
void Wage(MyEffect& e, Graphics& g) {
    constexpr int32_t PURSE_SHUT = 0, PURSE_OPEN = 1, COIN_TICKS = 19;
    const PointF walker = e.TrackObject ? e.TrackObject->Position : PointF();
    // AddWage hands over the place less the walker's position, and that position is added back
    // here. When it was given no walker, nothing was taken off and nothing is added.
    const PointF at = GainPlace(e) + PointF(walker.X + COIN_ROOM, walker.Y);
    const float purse = at.X - MoneyWidth(e, g) / 2 - 2;
    const bool coin_flies = e.Frame < COIN_TICKS;
    {
        // The braces end the scale before the coin and the sum, which are drawn at full size.
        const ScaleScope small(g, 0.58f);
        R::Game::Wallet().DrawAnchor(g, purse, at.Y - 1.5f, coin_flies ? PURSE_OPEN : PURSE_SHUT, RIGHT);
    }
    // Frames 0 to 18 give Easing2 the times 5 to 23, so the coin starts some way into its curve.
    if (coin_flies) DrawCoin(e, g, purse, at.Y - 1 - static_cast<float>(Util::Easing2(0, 15, 25, e.Frame + 5, 80)));
    GUtil::DrawNumGold(g, ValueOf(e), at.X, at.Y, CENTER);
}

void Cost(MyEffect& e, Graphics& g) {
    const PointF at = GainPlace(e);
    // No coin goes before a cost, so the sum stays in the middle without COIN_ROOM.
    GUtil::DrawNumGold(g, ValueOf(e), at.X, at.Y, CENTER, &R::Num::MoneyRed());
}

void LandingFee(MyEffect& e, Graphics& g) {
    const PointF at = GainPlace(e);
    // A record takes a larger label in another outline, and its glow has to be drawn before both
    // label and sum.
    if (IsBest(e)) {
        DrawGlow(e, g, at);
        DrawHarvestLabel(g, at, 10, Ink::HEADING);
        return DrawBestSum(e, g, at);
    }
    DrawHarvestLabel(g, at, 8, Rgb(12, 69, 251));
    GUtil::DrawNumGold(g, ValueOf(e), at.X, at.Y, CENTER);
}

void Points(MyEffect& e, Graphics& g) {
    const PointF at = GainPlace(e);
    GUtil::DrawNumPoint(g, ValueOf(e), at.X, at.Y, CENTER, /*icon=*/true, 0.8f, 0.67f);
}

void Casket(MyEffect& e, Graphics& g) {
    const PointF at = GainPlace(e);
    AppDraw::DrawIcon(g, at.X - 7, at.Y, ItemData::Get(e.GetOption(effect_option::ITEM)));
    library::Seb& spark = R::Effect::Spark();
    // Gives -1 for the first two ticks, so the spark starts at frame 2 with its picture 0. It
    // stays at the effect's own row while the icon hops.
    const int32_t frame = e.Frame / 2 - 1;
    if (frame >= 0 && frame < spark.Length()) spark.Draw(g, at.X, e.ScreenY() - 4, frame, -1);
}

// Red for what hurts the town, blue for what hurts a raider.
void Damage(MyEffect& e, Graphics& g) {
    const int32_t target = e.GetOption(effect_option::TARGET_TYPE);
    const bool is_ours = target == Human::TYPE_SHIKIGAMI || target == effect_option::NO_TARGET;
    // A second set of digits takes over from 10 on: 9 is drawn with the light one, 10 with the
    // heavy one.
    const bool is_heavy = ValueOf(e) >= 10;
    library::Seb& digits = is_ours ? (is_heavy ? R::Com::NumDamage2R() : R::Com::NumDamageR())
                                   : (is_heavy ? R::Com::NumDamage2B() : R::Com::NumDamageB());
    const PointF at = BeginFightNumber(e, g);
    GUtil::DrawNumImage(g, digits, ValueOf(e), at.X, at.Y, CENTER);
    if (e.GetOption(effect_option::CRITICAL) == 1) R::Game::StrCritical().DrawAnchor(g, at.X, at.Y - 1, 0, STANDING);
}

void HealPoints(MyEffect& e, Graphics& g) {
    const PointF at = BeginFightNumber(e, g);
    // The id belongs to R::Com, unlike the SET of Seb and Attack, which R::Effect looks up.
    GUtil::DrawNumImage(g, R::Com::GetSeb(e.GetOption(effect_option::DIGITS)), ValueOf(e), at.X, at.Y, CENTER);
}

// Draws a fixed word. AddStrGuard passes no options, so ValueOf must not be asked for here.
void Guard(MyEffect& e, Graphics& g) {
    const PointF at = BeginFightNumber(e, g);
    R::Effect::GuardStr().DrawAnchor(g, at.X, at.Y - 1, 0, STANDING);
}

}  // namespace game::effect_draw
