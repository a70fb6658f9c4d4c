/*
 * Draws the small pictures that sub-screens share, from sprites and figures to people, prizes and
 * gauges. The functions keep no state of their own: movement comes from a frame passed in or from
 * the application's frame count, and scope objects undo scale, clip, opacity and blending on
 * return. People go through DrawPerson, which DrawFace and DrawHouseResidents place, clip or fade.
 */
#include "game/forms/screens/shared/pictures.h"

#include "framework/ui/graphics_util.h"
#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/shared/pen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/shared/macro.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using framework::GraphicsUtil;
using library::Graph;
using library::Graphics;
using library::IApplication;
using library::Seb;

void DrawSprite(Graphics& g, Seb& seb, float x, float y, int32_t frame) { seb.Draw(g, x, y, frame, -1); }

// Frames before the start or past the end draw nothing, so a caller may count from below zero to
// delay an effect.
void DrawEffect(Graphics& g, Seb& seb, float x, float y, int32_t frame) {
    if (frame >= 0 && frame < seb.Length()) DrawSprite(g, seb, x, y, frame);
}

// Changes every 10 frames: 0 to 9 give 0, 10 to 19 give 1, and 20 gives 0 again.
int32_t BlinkFrame() { return IApplication::TotalFrames() / 10 % 2; }

// --- Figures and marks ------------------------------------------------------------------------------------------

void DrawNumber(Graphics& g, Seb& digits, int64_t value, float x, float y, int32_t anchor) {
    GraphicsUtil::DrawNumImage(g, digits, value, x, y, anchor);
}

void DrawLevel(Graphics& g, int32_t level, int32_t x, int32_t y) {
    Seb& sign = R::Com::Level();
    sign.DrawAnchor(g, x, y, 0, Graphics::ANCHOR_DEFAULT);
    DrawNumber(g, R::Com::NumColor(), level, x + sign.GetBRect(0).Width + 2, y, Graphics::ANCHOR_DEFAULT);
}

void DrawManaCost(Graphics& g, int32_t cost, int32_t x, int32_t y, bool lacking) {
    {
        // The braces end this scale before the figure sets its own.
        const ScaleScope scale(g, 0.75F);
        R::Com::Mana().DrawAnchor(g, x - 1, y - 1.5F, 0, anchor::RIGHT);
    }
    const ScaleScope scale(g, 0.5F);
    DrawNumber(g, lacking ? R::Num::MpRed() : R::Num::Mp(), cost, x, y, anchor::LEFT);
}

void DrawSatisfactionGauge(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t value, int32_t max) {
    constexpr int32_t FILL = 1, TRACK = 2;
    Seb& gauge = R::Com::EstimationGague();
    gauge.DrawHorizontalLayer(g, x, y, width, TRACK, 0);
    // The bar's length is the share of `value` in `max`, of a full width less 5.
    const int32_t filled = Graph::Easing(0, width - 5, max, value, 0);
    if (filled > 0) gauge.DrawRepeat(g, x + 2, y + 2, filled, -1, FILL);
    Seb& star = R::Com::EstimationStar();
    star.Draw(g, x + 2 - star.GetBRect().Width, y - 2);
}

void DrawPrize(Graphics& g, const ItemData& item, int32_t count, int32_t x, int32_t y, int32_t room) {
    constexpr int32_t ICON = 20;
    const bool is_amount = item.id_ == ItemData::ID_MONEY || item.id_ == ItemData::ID_POINT;
    std::string text = is_amount ? item.GetNumText(count) : Macro::LT(item.name_);
    if (!is_amount && count > 1) text += " " + item.GetNumText(count);
    // The text is centred half an icon to the right. With a width of 60 it spans x - 20 to x + 40
    // and the icon starts at x - 40, so both together are centred on x.
    const int32_t width = Pen(g, Ink::BODY).Center(text, x + ICON / 2, y, room - ICON);
    AppDraw::DrawIcon(g, x - (width + ICON) / 2, y + g.GetFont().GetHeight() / 2 - 8, item);
}

void DrawNewMark(Graphics& g, framework::IBaseData& row, int32_t x, int32_t y) {
    if (!row.new_) return;
    AppDraw::DrawNew(g, x, y, 0, 0.3F);
    // Drawing has an effect on the data here, so call this only for a row that the player really
    // sees.
    row.SetRead(true);
}

// --- People and monsters ----------------------------------------------------------------------------------------

void DrawPerson(Graphics& g, const Character& chara, Pose pose, int32_t x, int32_t y, int32_t face) {
    const bool cannot_walk = chara.talk_ != -1;  // who has a picture of his own only stands in it
    const auto set = static_cast<int32_t>(pose == Pose::Walking && cannot_walk ? Pose::Standing : pose);
    // A bust stays on frame 0; the other poses follow the application's count and so move in step.
    const int32_t frame = pose == Pose::Bust ? 0 : BodySet::GetFrame(set, IApplication::TotalFrames(), true);
    AppDraw::DrawChara(g, x, y, set, frame, &chara, {.face = face});
}

void DrawFace(Graphics& g, const Character& chara, int32_t x, int32_t y) {
    // The window is 20 wide from x - 2, which puts its middle at x + 8, where the person is drawn.
    const ClipScope clip(g, x - 2, y, 20, 16);
    DrawPerson(g, chara, Pose::Bust, x + 8, y + 16);
}

void DrawHouseResidents(Graphics& g, int32_t x, int32_t y, int32_t frame, const Character& chara) {
    // Starts over every 60 frames.
    const int32_t time = frame % 60;
    const OpacityScope fade(g, Graph::Easing(0, 255, 5, time, 0));
    // Begins 14 to the right and 7 above, and reaches x and y after 20 frames.
    DrawPerson(g, chara, Pose::Walking, x + Graph::Easing(14, 0, 20, time, 0), y - Graph::Easing(7, 0, 20, time, 0));
}

void DrawSpeech(Graphics& g, std::string_view text, int32_t x, int32_t y, int32_t height) {
    Fukidashi::Show(g, {x, y, height}, text, library::Balloon::Blue, Fukidashi::Styles::Normal);
}

void DrawMonsterBlack(Graphics& g, int32_t x, int32_t y, int32_t seb, int32_t frame, const MonsterData& monster) {
    // Holds for the one drawing below, turning the monster into a dark shape.
    const BlendScope shadow(g, Graphics::BLEND_COLOR, Rgb(30, 30, 30, 240));
    AppDraw::DrawMonster(g, x, y, seb, frame, &monster);
}

}  // namespace game
