// The window of a contest, and the controls below it.
#include <algorithm>

#include "game/competition/arena_draw.h"
#include "game/competition/competition_form.h"
#include "game/data/competition_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "library/app/canvas.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;
using library::Graphics;
using library::Rect;

namespace {

constexpr int32_t WINDOW_WIDTH = 240, WINDOW_HEIGHT = 210, LOW_WINDOW_HEIGHT = 187;
constexpr int32_t MOUNT = 6;        // the scroll's border around the window
constexpr int32_t FOREGROUND = 10;  // added to the frame of a scene
constexpr int32_t BUTTON_WIDTH = 80, CONTROLS_GAP = 10;

// Steps of the closing: the picture goes black, and later the town comes out of it.
constexpr int32_t BLACK_FROM = 20, BLACK_UNTIL = 40, CLOSING_FADE = 20;

library::Seb& GetScenes(bool isLow) { return isLow ? R::Competition::BgMini() : R::Competition::Bg(); }

}  // namespace

bool CompetitionForm::IsLowWindow() const { return pad_->IsOverlapStyle(); }

Rect CompetitionForm::GetWindow() const {
    const int32_t height = IsLowWindow() ? LOW_WINDOW_HEIGHT : WINDOW_HEIGHT;
    const int32_t top = std::max(view_->GetGameHeight() / 2 - height / 2 - 20, 0);
    return {(view_->GetGameWidth() - WINDOW_WIDTH) / 2, top, WINDOW_WIDTH, height};
}

void CompetitionForm::Draw(Graphics& g) {
    const bool is_closing = state_ == STATE_CLOSE;
    if (!is_closing || frame_ <= BLACK_FROM) DrawStage(g);
    if (!is_closing) return;
    const int32_t black =
        frame_ < BLACK_UNTIL ? FadeIn(frame_, CLOSING_FADE) : FadeOut(frame_ - BLACK_UNTIL, CLOSING_FADE);
    g.FillRect(0, 0, view_->GetGameWidth(), view_->GetGameHeight(), Rgb(0, 0, 0, black));
}

// The scroll unrolls from the right.
void CompetitionForm::DrawStage(Graphics& g) {
    const int32_t width = view_->GetGameWidth(), height = view_->GetGameHeight();
    const bool is_opening = state_ == STATE_OPEN;
    const Rect view = GetWindow();
    const int32_t edge = width - (is_opening ? Graph::Easing(-60, width, 8, frame_ - 30, 40) : width);
    g.FillRect(0, 0, width, height, Rgb(0, 0, 0, is_opening ? Graph::Easing(0, 128, 20, frame_, 0) : 128));
    if (edge >= width) return;

    {
        const ClipScope unrolled(g, edge, 0, width - edge, height);
        g.FillRect(view.X - MOUNT, view.Y - MOUNT, view.Width + 2 * MOUNT, view.Height + 2 * MOUNT, Rgb(0, 0, 0));
        g.FillRect(view.X - 4.5f, view.Y - 4.5f, view.Width + 9, view.Height + 9, Rgb(243, 228, 198));
        const ClipScope window(g, view.X, view.Y, view.Width, view.Height);
        DrawGame(g, view);
    }
    for (const CompetitionEffect& effect : effects_) {
        if (!effect.Is3d()) effect.Draw(g, library::Point(view.X, view.Y));
    }
    if (is_opening && view.X < edge) {
        const ScaleScope tall(g, ARENA_SCALE * (view.Height + 2 * MOUNT) / (WINDOW_HEIGHT + 2 * MOUNT));
        R::Competition::Scroll().Draw(g, edge, view.Y - MOUNT, 0, -1);
    }
    if (state_ == STATE_MAIN && scene_ != Scenes::Fight) GameView::AddTouch(GameView::ID_DLGCMD, 0);
    if (state_ == STATE_MAIN && scene_ != Scenes::Result) DrawUI(g, view);
    if (scene_ == Scenes::Result) resultTable_.Draw(g, view, GetShownStep());
    DrawComponents(g);
}

void CompetitionForm::DrawScene(Graphics& g, float x, float y, int32_t layer) const {
    const ScaleScope large(g, ARENA_SCALE);
    GetScenes(IsLowWindow()).Draw(g, x, y, competition_.background_, layer);
}

void CompetitionForm::DrawForeground(Graphics& g, const Rect& view) const {
    const ScaleScope large(g, ARENA_SCALE);
    GetScenes(IsLowWindow()).Draw(g, view.X, view.Y, competition_.background_ + FOREGROUND, -1);
}

// --- Controls ---------------------------------------------------------------------------------------------------

void CompetitionForm::DrawButton(Graphics& g, const Rect& view, const Button& button) {
    library::Seb& key = R::Competition::Button();
    const float squeeze = IsLowWindow() ? 0.8f : 1.0f;
    const auto height = static_cast<int32_t>(key.GetBRect(0).Height * squeeze);
    const int32_t x = view.X + view.Width / 4 + button.index * view.Width / 2 - BUTTON_WIDTH / 2;
    const int32_t y = std::min(view.Bottom() + CONTROLS_GAP, view_->GetGameHeight() - height - 2);
    const auto draw_key = [&] {
        const ScaleScope low(g, 1, squeeze);
        key.Draw(g, x, y, button.enable ? 1 : 0, -1);
    };

    draw_key();
    const int32_t area = button.is_timed ? GameView::ID_TIMED_BUTTON : GameView::ID_BUTTON;
    const int32_t value = GameView::VALUE_SELECT | button.index;
    if (button.enable && view_->CheckTouch(area, value)) {
        const PressedScope lit(g);
        draw_key();
    }
    const FontScope font(g, 12);
    const float centre = x + BUTTON_WIDTH / 2, top = y + (height - 16) / 2;
    g.SetColor(button.enable ? Graphics::WHITE : Ink::GREYED);
    if (button.enable) g.DrawStringBold(button.label, centre, top, Ink::HEADING, Graphics::ANCHOR_CENTER);
    else g.DrawString(button.label, centre, top, Graphics::ANCHOR_CENTER);

    const bool is_chosen = button.index == select_ && !button.is_timed;
    if (is_chosen && scene_ == Scenes::Fight && !GetCanvas().IsPointingDevice())
        R::Com::FingerR().Draw(g, x, y + height / 2, 0, -1);
    if (!button.enable) return;
    const auto around = library::TouchOption::Create();
    GameView::AddTouch(g, area, x, y, BUTTON_WIDTH, height, value,
                       button.is_timed ? around->Margin(100, 100, 100, 100) : around->Margin(5, 5, 10, 15));
}

void CompetitionForm::DrawCharges(Graphics& g, const Rect& view, int32_t held, int32_t max, float percent) const {
    constexpr int32_t STEP = 26;
    const int32_t first = view.X + view.Width * 3 / 4 - STEP * (max - 1) / 2;
    const int32_t y = std::min(view.Bottom() + CONTROLS_GAP + (IsLowWindow() ? 12 : 15), view_->GetGameHeight() - 14);
    for (int32_t i = 0; i < max; ++i)
        DrawAub(g, first + STEP * i, y, i < held ? 100 : i == held ? library::ToInt(percent) : 0);
}

// A black shape that fills with grey from below, and has its colours when it is ready.
void CompetitionForm::DrawAub(Graphics& g, float x, float y, int32_t percent) const {
    constexpr int32_t SIZE = 24;
    const auto draw = [&] {
        const ScaleScope small(g, 0.75f);
        R::Competition::DashPoint().Draw(g, x, y, 0, -1);
    };
    if (percent >= 100) return draw();
    {
        const BlendScope black(g, Graphics::BLEND_COLOR, Rgb(0, 0, 0));
        draw();
    }
    const int32_t filled = Graph::Easing(0, SIZE - 1, 100, percent, 0);
    const ClipScope lower(g, x - SIZE / 2, y + SIZE / 2 - filled, SIZE, filled);
    const BlendScope grey(g, Graphics::BLEND_GRAYSCALE, Graphics::WHITE);
    draw();
}

}  // namespace game
