// The order in which the play screen is drawn.
#include "game/forms/play/drawing/hud.h"

#include "framework/world/world_component.h"
#include "game/forms/play/game_form.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace game {

namespace {

// Layer 0 is drawn with the map, and layers 1 to 9 come after the command marks and the bottom
// bar, so they cover both.
constexpr int32_t LAST_COMPONENT_LAYER = 9;

}  // namespace

// Later calls paint over earlier ones, so moving a line changes what covers what. FitView() goes
// first, before anything is placed in the view.
void GameForm::Draw(library::Graphics& g) {
    FitView();
    DrawMap(g);
    if (IsCursorState()) hud::DrawCommandMarks(*this, g);
    if (!apdat_->IsBattleScene()) hud::DrawResumeButtons(*this, g);
    hud::DrawBottomInfo(*this, g);
    DrawComponents(g, 1, LAST_COMPONENT_LAYER);
    if (choice_.touchChoiceOn_ && IsActive()) hud::DrawChoice(*this, g);
    if (notices_.cloudShow_) hud::DrawClouds(*this, g);
    DrawTop(g);
    if (state_ == STATE_BATTLE) DrawBattleOverlay(g);
}

void GameForm::DrawMap(library::Graphics& g) {
    using Wrap = library::Seb::WrapModes;
    const library::RectF view = library::Rect(VIEW_X, VIEW_Y, VIEW_W, VIEW_H);
    R::Background::Bg().DrawRect(g, view.X, view.Y, view.Width, view.Height, HotelTime::IsNight() ? 1 : 0, Wrap::Repeat,
                                 Wrap::Magnify);
    // The world is given its place before its layer is drawn over the background.
    world_->SetPosition(view.X, view.Y, view.Width, view.Height);
    DrawComponents(g, 0);
}

void GameForm::DrawTop(library::Graphics& g) {
    g.BeginGLRender();
    // Ends the GL section on whichever way the function is left, including an exception from one
    // of the calls below.
    const library::ScopeExit end([&g] { g.EndGLRender(); });
    DrawTopBar(g);
    if (state_ == STATE_MAIN) {
        hud::DrawChallengeQuest(*this, g);
        hud::DrawJobMaster(*this, g);
    }
    if (apdat_->IsBattleScene()) DrawManaPieces(g);
    if (notices_.townDevUpShow_ && (state_ == STATE_MAIN || IsBuildState())) hud::DrawDevelopNotice(*this, g);
}

int32_t GameForm::GetTravelSceneHeight() const { return hud::GetTravelSceneHeight(*this); }

// The height is taken off Y in world units, before the conversion.
library::PointF hud::ToScreen(const GameForm& form, const library::PointF& place) {
    return form.world_->GetScreenPosition(place.X, place.Y - place.H);
}

library::TouchOption::Ptr hud::OnTouch(GameForm& form, TouchHandler handler, int32_t flag) {
    return library::TouchOption::Create(flag)->OnTouchEvent(
        [life = form.weak_from_this(), &form, handler = std::move(handler)](const library::TouchEvent& e) {
            if (!life.expired() && form.IsAlive()) handler(form, e);
        });
}

}  // namespace game
