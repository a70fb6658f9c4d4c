// What lies over the whole screen in a raid: the dark bars of its opening, the number of a wave, and the verdict.
#include <algorithm>

#include "framework/ui/graphics_util.h"
#include "game/battle/battle_info.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Made anew for each drawn frame and keeps nothing between them: what is shown follows from the
// tick passed in. A tick below 0 means that the part has not begun yet.
class RaidOverlay {
public:
    explicit RaidOverlay(library::Graphics& g)
        : g_(g),
          width_(GameView::GetInstance().GetGameWidth()),
          height_(GameView::GetInstance().GetGameHeight()),
          middle_(library::Point(width_ / 2, height_ / 2)) {}

    // They close in for 15 ticks, and from `leaving` = 0 on open again.
    void DrawBars(int32_t frame, int32_t leaving) {
        const int32_t full = height_ / 5;
        // The smaller of the two depths wins. While `leaving` is negative the second one stays at
        // full depth, so only the closing shows; with a height of 500 that ends at 100, and 4
        // ticks after leaving it is back at 0.
        const int32_t depth = std::min(Graph::Easing(0, full, 15, frame, 80), Graph::Easing(full, 0, 4, leaving, 0));
        if (depth < 1) return;
        // The half at the screen's edge is solid, the inner half a gradient. An odd depth of 7
        // splits into 3 and 4; the lower bar subtracts as well, so that it ends exactly at the
        // bottom edge.
        const int32_t solid = depth / 2;
        const auto fill = [&](int32_t y, int32_t height, uint32_t top, uint32_t bottom) {
            framework::GraphicsUtil::FillGradientRect(g_, {0, y, width_, height}, {top, top, bottom, bottom});
        };
        constexpr uint32_t BLACK = Graphics::BLACK, CLEAR = 0;
        fill(0, solid, BLACK, BLACK);
        fill(solid, depth - solid, BLACK, CLEAR);
        fill(height_ - depth, solid, CLEAR, BLACK);
        fill(height_ - depth + solid, depth - solid, BLACK, BLACK);
    }

    void DrawWave(int32_t frame, const BattleInfo& raid) {
        if (frame < 0) return;
        const OpacityScope rising(g_, Graph::Easing(0, 255, 20, frame, 0));
        const FontScope large(g_, 24);
        // The tab separates the values for <0> and <1>. The index counts from 0: index 1 of three
        // waves gives 2 and 3.
        const std::string numbers = std::to_string(raid.waveIndex_ + 1) + "\t" + std::to_string(raid.waveList_.size());
        g_.SetColor(Graphics::WHITE);
        g_.DrawStringBold(Macro::LT("第 <0> / <1> 波", numbers), middle_.X, middle_.Y, Rgb(150, 20, 20), CENTRED);
    }

    // A ring bursts, two bands slide past each other, and the word drops onto them.
    void DrawWin(int32_t frame) {
        constexpr int32_t LEAVE = 80, RING_TIME = 10;
        if (frame < 1) return;  // the beaten speak first
        if (frame <= RING_TIME) {
            // Grows from 1.5 times its size at tick 1 to 6 times at tick 10.
            const ScaleScope swelling(g_, 1 + 0.5f * static_cast<float>(frame));
            const OpacityScope faint(g_, 64);
            R::Battle::EffectRing().DrawAnchor(g_, middle_.X, middle_.Y, 0, CENTRED);
        }
        {
            // Only the height is scaled, so the bands open like a slit while still spanning the
            // screen. The block ends both scopes before the word is drawn.
            const ScaleScope opening(g_, 1, Graph::Easing(0.2f, 1.0f, 6.0f, static_cast<float>(frame), 0.0f));
            const OpacityScope fading(g_, FadeOut(Graph::Easing(64, 255, 6, frame, 0), frame - LEAVE));
            // A third of the other band's speed, which makes the two slide past each other.
            DrawBand(R::Battle::BandYerrow(), frame / 3);
            DrawBand(R::Battle::BandGreen(), frame);
        }
        const int32_t opacity = FadeOut(Graph::Easing(16, 255, 10, frame, -80), frame - LEAVE);
        // The last value runs against the opacity: 0 while the word is at 255, and 255 once it has
        // faded out.
        const RenderModeScope fading(g_, Graphics::OP_ADD, opacity,
                                     Graph::Easing(80, 100, 10, frame, -80) * (255 - opacity) / 100);
        // Starts 5 pixels too high and drops from tick 5 to 9.
        DrawVerdict(R::Battle::Win(), Graph::Easing(-5, 0, 4, frame - 5, -40));
    }

    void DrawLoss(int32_t frame) {
        constexpr int32_t LEAVE = 40;
        if (frame < 0) return;
        {
            const OpacityScope fading(g_, FadeOut(Graph::Easing(64, 255, 6, frame, 0), frame - LEAVE));
            DrawBand(R::Battle::BandBlack(), 0);
        }
        const OpacityScope fading(g_, FadeOut(Graph::Easing(16, 255, 10, frame, 0), frame - LEAVE));
        DrawVerdict(R::Battle::Lose(), 0);
    }

private:
    using Graph = library::Graph;
    using Graphics = library::Graphics;
    static constexpr int32_t CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

    // Leaves the opacity as it is up to tick 0 and brings it to 0 by tick 10. The callers pass
    // their tick less LEAVE, so a win is gone at 90 and a loss at 50.
    static int32_t FadeOut(int32_t opacity, int32_t frame) { return Graph::Easing(opacity, 0, 10, frame, 0); }

    // Across the middle of the screen, moved to the right by `shift`.
    void DrawBand(library::Seb& tile, int32_t shift) {
        const int32_t tile_width = tile.GetBRect(0).Width;
        // A width of 0 would divide by zero below.
        if (tile_width < 1) return;
        g_.BeginFill();
        // Starts up to one tile left of the screen, so no gap opens there as the band moves: with
        // tiles of 64 and a shift of 10 they begin at −54, 10, 74.
        for (int32_t x = shift % tile_width - tile_width; x < width_; x += tile_width) {
            tile.DrawAnchor(g_, static_cast<float>(x), middle_.Y, 0, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
        }
        g_.EndFill();
    }

    void DrawVerdict(library::Seb& word, int32_t drop) {
        const ScaleScope half(g_, 0.5f);
        word.DrawAnchor(g_, middle_.X, middle_.Y + static_cast<float>(drop), 0, CENTRED);
    }

    Graphics& g_;
    // Must stay above middle_: members are initialised in the order of their declaration, and
    // middle_ is computed from these two.
    const int32_t width_, height_;
    const library::PointF middle_;
};

}  // namespace

void GameForm::DrawBattleOverlay(library::Graphics& g) {
    constexpr int32_t PAUSE = 20, BARS_LEAVE = 51;  // ticks into the mode
    // Tested before battleInfo_ is dereferenced.
    if (state_ != STATE_BATTLE || !apdat_->IsBattleScene()) return;
    const BattleInfo& raid = *apdat_->battleInfo_;
    RaidOverlay overlay(g);
    switch (raid_.mode_) {
    case BattleModes::StartOnmyoji:
    // The bars run by battleFrame_, not by frame_, which starts again with each mode and would
    // make them close anew. The −1 keeps them from opening.
    case BattleModes::StartBoss: return overlay.DrawBars(raid_.battleFrame_, -1);
    case BattleModes::Start:
        // Later waves have no bars. Without a greeting they are gone at tick 55, one before the
        // fight begins.
        if (raid.waveIndex_ == 0) overlay.DrawBars(raid_.battleFrame_, frame_ - BARS_LEAVE);
        return;
    case BattleModes::Wave: return overlay.DrawWave(frame_ - PAUSE, raid);
    case BattleModes::Result:
        // Any result other than a win is shown as a loss, after a longer pause.
        return raid_.battleResult_ == BattleResult::Win ? overlay.DrawWin(frame_ - 1)
                                                        : overlay.DrawLoss(frame_ - PAUSE);
    default: return;
    }
}

}  // namespace game
