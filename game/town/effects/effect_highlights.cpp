// What draws the player's eye: the swelling likeness of a walker or a building, and fireworks.
#include <algorithm>

#include "framework/ui/view/vf_game_view.h"
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/effects/effect_kinds.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game::effect_draw {

namespace {

// Draws short effects whose look depends on the effect's frame counter. The two highlights hand
// their own drawing to DrawLikeness, which swells and fades it, and they read the counter without
// moving it. Fireworks counts for itself: it shows a rocket up to the burst, then the burst, and
// disposes of itself once past the last frame.
constexpr int32_t BURST_FRAME = 40, LAST_FIREWORKS_FRAME = 60;

// Draws larger by `growth` of its size on an unzoomed screen, about `middle`, and fainter from frame to frame.
template <class Draw>
void DrawLikeness(const MyEffect& e, library::Graphics& g, float growth, const library::PointF& middle, Draw draw) {
    // Falls from 128 at frame 0 to 8 at frame 8; from frame 9 on nothing is drawn.
    const int32_t opacity = 128 - 15 * e.Frame;
    if (opacity < 1) return;
    // The zoom is a percentage. At 200 a growth of 0.4 gives a scale of 1.2, so the likeness
    // stands out by the same number of pixels on the screen at any zoom.
    const float scale = 1 + growth * 100 / static_cast<float>(e.World->Camera.Zoom());
    const OpacityScope faint(g, opacity);
    const MatrixScope swollen(g, library::Matrix::Scale(scale, scale, middle.X, middle.Y));
    draw();
}

// Near the top it thins, shortens and fades.
void DrawRocket(const MyEffect& e, library::Graphics& g, float y) {
    using library::Graph;
    const library::Sprite trail = R::Effect::FireworksRising().GetSprite(e.Frame / 2 % 2, 0);
    // Zero at frame 35. Until then it is negative and the easings below hold their first values.
    const int32_t dying = e.Frame - (BURST_FRAME - 5);
    const int32_t opacity = Graph::Easing(255, 0, 5, dying, 0), length = Graph::Easing(trail.H, 0, 5, dying, 0);
    if (length < 1) return;
    // The second factor is 128 at full opacity and reaches 255 once the opacity has fallen to 128;
    // the cap keeps it in range after that.
    const RenderModeScope glowing(g, library::Graphics::OP_ADD, opacity, std::min(383 - opacity, 255));
    // Five frames ahead of the rest: the trail narrows to half from frame 30 to 35, and then
    // shortens and fades until 40.
    const ScaleScope thin(g, Graph::Easing(1.0f, 0.5f, 5.0f, static_cast<float>(dying + 5), 0.0f), 1);
    g.DrawImage(R::Effect::GetImage(trail.TexId).get(), e.Position.X + static_cast<float>(trail.X),
                y + static_cast<float>(trail.Y), trail.U, trail.V, trail.W, length);
}

}  // namespace

void WalkerHighlight(MyEffect& e, library::Graphics& g) {
    // Looked up anew in each frame, since the walker may have left the world while the effect
    // still runs.
    Human* const walker = e.World->GetObject<Human>(library::At(e.Option, effect_option::WALKER));
    if (!walker) return;
    const library::PointF feet = library::Point(walker->Position);
    // Starts at twice the size at a zoom of 100, and reaches 4.4 times at frame 8, the last that
    // can be seen.
    DrawLikeness(e, g, 1 + 0.3f * static_cast<float>(e.Frame), {0, -4},
                 [&] { walker->DrawChara(g, feet.X, feet.Y - feet.H - static_cast<float>(walker->GetFloorHeight())); });
    if (!play_screen::IsTop()) e.Dispose();
}

void BuildingHighlight(MyEffect& e, library::Graphics& g) {
    constexpr int32_t PIXELS_PER_FRAME = 3, ABOVE_GROUND = 10;
    ChipModel& model = ChipModel::Get(e.GetOption(effect_option::MODEL));
    const int32_t frame = e.GetOption(effect_option::MODEL_FRAME);
    const library::Size size = model.GetSize(frame);
    // The bounds are those of a building whose right bottom cell is 0, 0, so its other cells have
    // negative numbers. Its leftmost, rightmost and topmost cells give the edges.
    const int32_t left = e.Map->GetCellPosition(1 - size.Width, 0).X;
    const int32_t right = e.Map->GetCellPosition(0, 1 - size.Height).X + GameMap::SIZE_W;
    const int32_t top = e.Map->GetCellPosition(1 - size.Width, 1 - size.Height).Y;
    const library::Point middle((left + right) / 2, (top + GameMap::SIZE_H) / 2 - ABOVE_GROUND), at(e.Position);
    // Expressed as a share of the width, so that large and small buildings swell alike: 96 pixels
    // wide at frame 4 gives 12 / 96, which is 12 pixels more.
    const float growth = static_cast<float>(e.Frame * PIXELS_PER_FRAME) / static_cast<float>(right - left);
    DrawLikeness(e, g, growth, middle, [&] { model.Draw(g, at.X, at.Y, at.H, frame, e.Map, 0, nullptr); });
}

// It rises from the bottom of the screen and bursts at a quarter of its height.
void Fireworks(MyEffect& e, library::Graphics& g) {
    const int32_t height = framework::VfGameView::GetInstance().GetGameHeight();
    // The climb takes 35 frames, five fewer than the time to the burst. The rocket hangs at its
    // height while DrawRocket lets the trail die. On a screen 400 high it stops at 100.
    const auto y = static_cast<float>(library::Graph::Easing(height, height / 4, BURST_FRAME - 5, e.Frame, 40));
    library::Seb& burst = R::Effect::Fireworks();
    if (e.Frame < BURST_FRAME) {
        DrawRocket(e, g, y);
    } else if (const int32_t frame = (e.Frame - BURST_FRAME) / 2; frame < burst.Length()) {
        // Two ticks for each frame of the burst; when the set has run out, nothing is drawn until
        // the effect ends.
        burst.Draw(g, e.Position.X, y, frame, -1);
    }
    // Counted after drawing, and compared for equality so that the bang sounds once.
    if (++e.Frame == BURST_FRAME) AppData::GetInstance().PlaySe(R::Sound::BOMB);
    if (e.Frame > LAST_FIREWORKS_FRAME) e.Dispose();
}

}  // namespace game::effect_draw
