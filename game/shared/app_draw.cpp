// Commands, icons, models and money.
#include "game/shared/app_draw.h"

#include <algorithm>
#include <string>

#include "framework/map/model_core.h"
#include "framework/ui/view/vf_game_view.h"
#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/resources/r.h"
#include "game/shared/data_pack.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

using library::Graphics;
using library::Rect;
using library::RectF;
using library::Seb;
using library::ToInt;

// --- Narrow screens -----------------------------------------------------------------------------------------

namespace {

// Both the test for a narrow screen and the divisor of the scale, so the scaling sets in just
// where the scale would fall below 1.
constexpr int32_t LAYOUT_WIDTH = 240;

int32_t GetWidthBetweenKeys() {
    const framework::VfGameView& view = framework::VfGameView::GetInstance();
    return view.GetGameWidth() - 2 * view.GetSideSoftWidth();
}

}  // namespace

void AppDraw::BeginTempRender(Graphics& g) {
    // Nothing is pushed on a wide screen, and EndTempRender repeats this test to know it. The
    // width between the keys must stay the same between the two calls, or pushes and pops no
    // longer pair up.
    if (GetWidthBetweenKeys() >= LAYOUT_WIDTH) return;
    const framework::VfGameView& view = framework::VfGameView::GetInstance();
    // With 200 left between the keys this is 200 / 240, about 0.83.
    const float scale = static_cast<float>(GetWidthBetweenKeys()) / LAYOUT_WIDTH;
    int32_t x = view.GetSideSoftWidth(), y = view.GetGameHeight();
    const int32_t shift_x = -ToInt(scale * x), shift_y = -ToInt(scale * y);
    g.PushMatrix(library::Matrix::Scale(scale, scale));
    g.BeginLocalCoordination(x, y);
    g.PushOrigin(shift_x, shift_y);
}

void AppDraw::EndTempRender(Graphics& g) {
    if (GetWidthBetweenKeys() >= LAYOUT_WIDTH) return;
    // Taken off in the reverse order of BeginTempRender, the matrix last.
    g.PopOrigin();
    g.EndLocalCoordination();
    g.PopMatrix();
}

// --- Commands -----------------------------------------------------------------------------------------------

namespace {

constexpr uint32_t COMMAND_BOX = Rgb(255, 157, 187);

// Measures in the font that is current, so the caller sets its font first. The anchor is used up
// here: the result is the top left corner and the size of the text.
RectF PlaceCommandText(Graphics& g, std::string_view text, float x, float y, int32_t anchor) {
    const float width = g.GetFont().StringWidthF(text), height = g.GetFont().GetHeight();
    const auto [left, top] = Graphics::GetAnchorPositionF(x, y, width, height, anchor);
    return {left, top, width, height};
}

void DrawCommandText(Graphics& g, const AppDraw::Command& command, const RectF& text, const RectF& area) {
    const uint32_t color = g.GetColor();
    // The anchor is already worked into the corner, and applying it again would shift the text
    // twice.
    g.DrawString(command.text, text.X, text.Y, Graphics::ANCHOR_DEFAULT, color);
    if (command.owner && AppData::GetInstance().IsTopForm(command.owner)) {
        R::Com::FingerL().Draw(g, area.Right() + 7, area.Y + 7, command.frame, -1);
    }
    g.SetColor(color);
}

}  // namespace

// Text of 40 by 10 at (100, 50) with a margin of 6 gives the area (94, 49, 52, 12) and the larger
// box (90, 48, 60, 14). The area is what is returned, without the fill margins.
Rect AppDraw::DrawCommand(Graphics& g, float x, float y, int32_t margin, const Command& command) {
    const RectF text = PlaceCommandText(g, command.text, x, y, command.anchor);
    const RectF area(text.X - margin, text.Y - 1, text.Width + 2 * margin, text.Height + 2);
    if (command.active) {
        g.FillRect(area.X - FILL_MARGIN_W, area.Y - FILL_MARGIN_H, area.Width + 2 * FILL_MARGIN_W,
                   area.Height + 2 * FILL_MARGIN_H, COMMAND_BOX);
    }
    DrawCommandText(g, command, text, area);
    return Rect(area);
}

// Unlike in DrawCommand the area is centred on x and w wide whatever the text measures. The anchor
// moves only the text, so it sits in the middle only with an anchor that centres it across.
Rect AppDraw::DrawCommandBox(Graphics& g, float x, float y, float w, const Command& command) {
    const RectF text = PlaceCommandText(g, command.text, x, y, command.anchor);
    const RectF area(x - w / 2, text.Y - 1, w, text.Height + 2);
    if (command.active) g.FillRect(area.X, area.Y, area.Width, area.Height, COMMAND_BOX);
    DrawCommandText(g, command, text, area);
    return Rect(area);
}

// --- Models -------------------------------------------------------------------------------------------------

namespace {

// Only MODEL_FRAME is replaced, by the model's frame or by 0 if that is negative. Other frames
// pass unchanged, flipped ones included.
int32_t ChooseFrame(const ChipModel& model, int32_t frame) {
    return frame == AppDraw::MODEL_FRAME ? std::max(model.frame_, 0) : frame;
}

// What lists show below it; null: nothing.
const framework::ModelCore* FindShownGround(const ChipModel& model) {
    // Null both when the flag is off and when no model has the ground's id.
    const ChipModel* const ground =
        model.Check(ChipModel::FLAG_DRAW_GROUND) ? ChipModel::FromId(model.Ground()) : nullptr;
    return ground ? ground->Core() : nullptr;
}

// Of its picture and its cells together, from the corner of its anchor cell.
Rect GetModelBounds(const ChipModel& model, const Seb& seb, int32_t frame) {
    Rect picture = seb.GetPixelRect(frame);
    if (Seb::IsFlipFrame(frame)) picture.X += GameMap::SIZE_W;
    // Cells count only where ground is drawn on them; otherwise empty ground would make the
    // picture smaller in its box.
    if (!FindShownGround(model)) return picture;
    const library::Size cells = model.GetSize(frame);
    // The anchor cell is the lowest: width goes up to the left from it, height up to the right. A
    // model of 2 by 3 cells reaches one STEP_X to the left, two to the right and three STEP_Y up;
    // one of 1 by 1 is the anchor cell alone.
    const int32_t left = std::min(picture.X, (1 - cells.Width) * GameMap::STEP_X);
    const int32_t top = std::min(picture.Y, (2 - cells.Width - cells.Height) * GameMap::STEP_Y);
    const int32_t right = std::max(picture.Right(), (cells.Height - 1) * GameMap::STEP_X + GameMap::SIZE_W);
    return {left, top, right - left, std::max(picture.Bottom(), GameMap::SIZE_H) - top};
}

}  // namespace

void AppDraw::DrawChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t frame) {
    DrawChipModel(g, model, x, y, 0, frame);
}

void AppDraw::DrawChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t h, int32_t frame) {
    // A model without a sprite set draws nothing. The height h lifts the picture, so it is taken
    // from y.
    if (Seb* const seb = model.GetSeb()) seb->Draw(g, x, y - h, ChooseFrame(model, frame), -1);
}

void AppDraw::RenderChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t frame) {
    RenderChipModel(g, model, x, y, 0, frame);
}

void AppDraw::RenderChipModel(Graphics& g, const ChipModel& model, int32_t x, int32_t y, int32_t h, int32_t frame) {
    // The frame goes on as it is: MODEL_FRAME is not replaced here as it is in DrawChipModel.
    model.Render(g, x, y, h, frame, &AppData::GetInstance().Map(), true);
}

void AppDraw::DrawModelInBox(Graphics& g, const ChipModel& model, const RectF& box, int32_t frame) {
    const Seb* const seb = model.GetSeb();
    if (!seb) return;
    frame = ChooseFrame(model, frame);
    const RectF bounds = GetModelBounds(model, *seb, frame);
    // Empty bounds have nothing to show, and fit would divide by zero.
    if (bounds.Width < 1 || bounds.Height < 1) return;

    // At these two sizes its dots stay sharp, which is worth a little room.
    const float fit = std::min(box.Width / bounds.Width, box.Height / bounds.Height);
    // In a box of 16, bounds of 28 by 20 fit at 0.57 and are drawn at 0.5, while 24 by 20 fit at
    // 0.67 and keep that.
    const float scale = fit >= 1 ? 1 : fit >= 0.5f && fit < 0.6f ? 0.5f : fit;
    // Puts the middle of the bounds on the middle of the box. With a box from (0, 0) to (16, 16),
    // a scale of 0.5 and bounds centred on (10, -2), the anchor cell's corner goes to (3, 9).
    float x = box.Center().X - scale * bounds.Center().X, y = box.Center().Y - scale * bounds.Center().Y;
    const ScaleScope scaled(g, scale);
    const LocalScope local(g, x, y);
    library::Deref(model.Core())
        .Draw(g, {ToInt(x), ToInt(y)}, frame, AppData::GetInstance().Map(), 0, FindShownGround(model), true);
}

// --- Icons --------------------------------------------------------------------------------------------------

void AppDraw::DrawIcon(Graphics& g, float x, float y, const ItemData& item) {
    if (const ChipModel* const model = item.GetModel()) {  // a plan: the building in ink on a slip of paper
        g.FillRect(x - 1, y + 2, 18, 12, Rgb(248, 241, 195));
        // The slip is 12 high and the icon 16, so the clip cuts two rows off the building at the
        // top and two at the bottom.
        const ClipScope slip(g, x - 1, y + 2, 18, 12);
        const BlendScope ink(g, Graphics::BLEND_GRAYSCALE, 0);
        DrawIcon(g, x, y, *model);
    } else if (item.category_ == CategoryData::ID_AMULET) {
        const ScaleScope half(g, 0.5f);
        R::Com::Amulet().Draw(g, x + 2, y, item.GetAmuletIndex(), -1);
    } else {
        DrawIcon(g, x, y, item.icon_);
    }
}

void AppDraw::DrawIcon(Graphics& g, float x, float y, const ChipModel& model) {
    DrawModelInBox(g, model, {x, y, 16, 16});
}

// A pack that gives neither an item nor a model draws nothing.
void AppDraw::DrawIcon(Graphics& g, float x, float y, const DataPack& data) {
    if (const ItemData* const item = data.Get<ItemData>()) DrawIcon(g, x, y, *item);
    if (const ChipModel* const model = data.Get<ChipModel>()) DrawIcon(g, x, y, *model);
}

void AppDraw::DrawIcon(Graphics& g, float x, float y, int32_t icon) {
    // The screen has the dots for a finer coin.
    if (g.IsGUI() && icon == ItemData::Get(ItemData::ID_MONEY).icon_) {
        const ScaleScope small(g, 0.35f);
        R::Com::Money().Draw(g, x, y, 0, -1);
    } else {
        R::Com::Icon().Draw(g, x, y, icon, -1);
    }
}

void AppDraw::DrawNew(Graphics& g, float x, float y, int32_t anchor, float scale) {
    const ScaleScope scaled(g, scale);
    R::Com::New().DrawAnchor(g, x, y, 0, anchor);
}

void AppDraw::DrawCompatiIcon(Graphics& g, float x, float y, int32_t frame, int32_t anchor) {
    const ScaleScope small(g, 0.71f);
    R::Com::Compati().DrawAnchor(g, x, frame <= 2 ? y - 0.5f : y, frame, anchor);
}

// --- Money --------------------------------------------------------------------------------------------------

float AppDraw::DrawMoney(Graphics& g, float x, float y, int64_t value, int32_t anchor, Seb* seb, bool yenMark) {
    constexpr int32_t DIGIT_WIDTH = 8, MARK_WIDTH = 9, HEIGHT = 10;
    constexpr int32_t COMMA = 10, JAPANESE_MARK = 12, MINUS = 45;  // frames
    yenMark = yenMark && !GUtil::GetCurrencyMark().empty();
    Seb& digits = seb ? *seb : R::Num::Money();
    std::string text = Macro::Comma(value);
    // A set too short to have the minus frame shows a negative amount by its digits alone. The
    // sign goes before the cells are counted, so it leaves no gap.
    if (value < 0 && digits.Length() <= MINUS) text.erase(0, 1);
    const auto cells = static_cast<int32_t>(std::ranges::count_if(text, [](char c) { return c != ','; }));
    // -1,234 has five cells, the sign being one of them, and is 40 wide, or 49 with the mark.
    const int32_t width = cells * DIGIT_WIDTH + (yenMark ? MARK_WIDTH : 0);

    const LocalScope local(g, x, y);
    const auto [shift_x, shift_y] = Graphics::GetAnchorPosition(0, 0, width, HEIGHT, anchor);
    const float left = x + shift_x, top = y + shift_y;
    float pen = left;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == ',') continue;
        digits.Draw(g, pen, top, text[i] == '-' ? MINUS : text[i] - '0', -1);
        // Drawn after the digit that follows it, so that it lies on top of both neighbours. In
        // 1,234 the digits start at 0, 8, 16 and 24 and the comma at 6.
        if (i > 0 && text[i - 1] == ',') digits.Draw(g, pen - 2, top, COMMA, -1);  // it takes no room
        pen += DIGIT_WIDTH;
    }
    // The pen now stands behind the last digit, where MARK_WIDTH was added to the width.
    if (yenMark) digits.Draw(g, pen, top, JAPANESE_MARK, -1);
    return left;
}

}  // namespace game
