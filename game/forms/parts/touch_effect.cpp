/*
 * Draws short effects at the place of a touch, each a picture that swells and fades. Draw turns
 * the time since time_ into a step and picks the drawing by id_; size and opacity follow from the
 * step alone, so nothing is counted between frames.
 */
#include "game/forms/parts/touch_effect.h"

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/app/touch/surface_base.h"
#include "library/io/system/jsystem.h"
#include "library/types/scope_exit.h"

namespace game {

using library::Graphics;

void TouchEffect::Draw(Graphics& g) {
    constexpr int64_t STEP_LENGTH = 50, LAST_STEP = 8;  // milliseconds, steps
    // 120 milliseconds after the start give step 2. Step 8 ends at 449, and from 450 on nothing is
    // drawn.
    const int64_t step = (library::JSystem::CurrentTimeMillis() - time_) / STEP_LENGTH;
    if (step < 0 || step > LAST_STEP) return;
    switch (id_) {
    case ID_BUILDTAB: return DrawBuildTab(g, static_cast<int32_t>(step));
    case ID_MAPCHIP: return DrawMapChip(g, static_cast<int32_t>(step));
    case ID_HUMAN: return;
    default: return VfTouchEffect::Draw(g);
    }
}

void TouchEffect::DrawBuildTab(Graphics& g, int32_t step) const {
    const library::Seb& tab = R::Com::Grbar();
    const library::Sprite piece = tab.GetSprite(1, 0);
    // At full scale step 4 adds 12 to width and height. Half of the growth is taken off the
    // position below, so the piece swells about its middle.
    const float scale = surface_->GetScaleRatio() / 100, growth = 3 * step * scale;
    // Falls from 180 to 20 at the last step, so it never drops below zero.
    const OpacityScope fading(g, 180 - 20 * step);
    g.DrawScaledImage(
        tab.GetImage(piece.TexId).get(),
        {surface_->GetX() + scale * (x_ + piece.X) - growth / 2, surface_->GetY() + scale * (y_ + piece.Y) - growth / 2,
         scale * piece.W + growth, scale * piece.H + growth},
        {piece.U, piece.V, piece.W, piece.H});
}

// The touched model swells about the middle of its cells. The effect's place is where its anchor cell lies in the view.
void TouchEffect::DrawMapChip(Graphics& g, int32_t step) const {
    const AppData& app = AppData::GetInstance();
    const auto [xi, yi, model_id, unused] = arg_.values;
    // The map is looked for before it is used, as there may be none, and the cell may be missing
    // too. The cell supplies only the floor height; the model comes from the values of the effect.
    const MapChip* const chip = app.FindMap() ? app.Map().GetMapChipFromLocation(xi, yi) : nullptr;
    if (!chip) return;
    const ChipModel& model = ChipModel::Get(model_id);
    // Both ratios are percentages: a surface at 200 with the camera at 50 gives view 2 and scale
    // 1.
    const float view = surface_->GetScaleRatio() / 100, scale = view * app.World().Camera.Zoom() / 100;
    // For a model of one cell this is STEP_X; one that is 2 wide and 1 high has its middle half a
    // STEP_X further left.
    const int32_t center_x = GameMap::STEP_X + (model.sizeHeight_ - model.sizeWidth_) * GameMap::STEP_X / 2;
    const int32_t center_y =
        GameMap::STEP_Y + (2 - model.sizeWidth_ - model.sizeHeight_) * GameMap::STEP_Y / 2 - chip->GetFloorHeight();
    float x = surface_->GetX() + view * x_ + scale * center_x, y = surface_->GetY() + view * y_ + scale * center_y;

    const bool was_linear = g.IsLinearFilter();
    g.LinearFilter(true);
    // Puts the filter back on every way out, so later drawing keeps its own setting.
    const library::ScopeExit restore([&] { g.LinearFilter(was_linear); });
    const OpacityScope fading(g, 128 - 15 * step);
    const ScaleScope swelling(g, scale * (1 + 0.05f * step));
    const LocalScope local(g, x, y);
    const int32_t left = library::ToInt(x) - center_x, top = library::ToInt(y) - center_y - chip->GetFloorHeight();
    AppDraw::DrawChipModel(g, model, left, top);
    R::Game::Select().Draw(g, left, top, 0, -1);
}

}  // namespace game
