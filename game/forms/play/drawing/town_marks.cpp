// Buttons that hang over places of the town.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/drawing/hud.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/touch/touch_event.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game::hud {

using library::Graphics;
using library::Point;
using library::PointF;
using library::TouchEvent;

namespace {

// Hangs touchable buttons over the town: one on each interrupted land area, and a row of balloons
// for the things a touch could have meant. Map places are turned into screen places anew in each
// frame, the picture is drawn, and its box is registered with GameView together with a value. That
// value finds the pressed look through CheckTouch, and for a balloon also the target when the
// touch event arrives. DrawChoice advances the frame count of the balloons' rise, so it belongs in
// each drawn frame once.
constexpr float CHOICE_PITCH = 30;
constexpr int32_t CHOICE_FOOT = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM;
constexpr float OVER_HEAD = 42;

// It shrinks with the map, but does not grow with it.
void DrawResumeButton(GameForm& form, Graphics& g, LandArea& area) {
    const GameMap& map = form.apdat_->Map();
    const library::Rect cells = area.GetRect();
    // Right() and Bottom() lie one past the last cell, hence the -1: with X = 4 and a width of 3
    // the last column is 6. The middle of the two corner cells is the middle of the area.
    const Point center =
        (map.GetCellCenter(cells.X, cells.Y) + map.GetCellCenter(cells.Right() - 1, cells.Bottom() - 1)) / 2;
    // A zoom of 50 gives 0.5 and a button of 30 by 12; a zoom of 200 is held at 1 and gives 60 by
    // 24.
    const float scale = std::min(static_cast<float>(form.world_->Camera.Zoom()) / 100, 1.f);
    const PointF at = ToScreen(form, center) - PointF(0, 10 * scale);
    const library::RectF box(at.X - 30 * scale, at.Y - 12 * scale, 60 * scale, 24 * scale);
    const auto draw_button = [&] {
        const ScaleScope flat(g, 1, 0.75f * scale);
        R::Game::Button().DrawHorizontalLayer(g, box.X, box.Y, library::ToInt(box.Width), 1, 0);
    };
    draw_button();
    {
        const ScaleScope scaled(g, scale);
        const FontScope font(g, 10);
        g.DrawString("再開", at.X, at.Y, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, Ink::HEADING);
    }
    // Packs the block's place into one number, so block (3, 7) becomes 307. It stays unique as
    // long as Yi is below 100.
    const int32_t value = area.BlockLocation().Yi + 100 * area.BlockLocation().Xi;
    // The handler keeps a reference into the map's areaMap_, so that table must not be rebuilt
    // while the touch can still arrive.
    const auto resume = [&area](GameForm& play, const TouchEvent& e) {
        if (e.type == TouchEvent::TYPE_CLICK) play.DoContinueDevelop(area);
    };
    GameView::AddTouch(g, GameView::ID_BUTTON, box.X, box.Y, box.Width, box.Height, value,
                       OnTouch(form, resume, library::TouchOption::FLAG_SAME_ID));
    if (!form.view_->CheckTouch(GameView::ID_BUTTON, value)) return;
    // The button is drawn a second time over itself and its label.
    const PressedScope pressed(g);
    draw_button();
}

void OnTouchChoice(GameForm& form, const TouchEvent& e) {
    // The choice may have been closed between press and release, so the flag is tested before the
    // index is used.
    if (e.type == TouchEvent::TYPE_UP && form.choice_.touchChoiceOn_)
        form.Choose(library::At(form.choice_.touchChoiceTargets_, e.component->value));
}

// `foot` is the tip of the balloon, `box` all of it.
void DrawChoiceTarget(Graphics& g, const TouchChoice::Target& target, const PointF& foot, const library::RectF& box) {
    if (MapChip* const* const chip = std::get_if<MapChip*>(&target)) {
        // The inset is 3 at the left, right and top and 8 at the bottom, which keeps the model
        // clear of the balloon's tip. A person is lifted by the same 8.
        AppDraw::DrawModelInBox(g, library::Deref((*chip)->Model()),
                                {box.X + 3, box.Y + 3, box.Width - 6, box.Height - 11}, (*chip)->Frame());
    } else if (const Human* const human = std::get<Human::HumanRef>(target)) {
        AppDraw::DrawChara(g, foot.X, foot.Y - 8, 0, 0, human->GetCharacter(),
                           {.costume = human->type_ == Human::TYPE_TRAVELLER ? Costumes::Travel : Costumes::Plain});
    }
}

void DrawChoiceBalloon(GameForm& form, Graphics& g, int32_t index, const PointF& foot) {
    library::Seb& balloon = R::Game::Choice();
    const library::RectF shape = balloon.GetBRect(0);
    const auto get_box = [&](const PointF& tip) {
        return library::RectF(tip.X - shape.Width / 2, tip.Y - shape.Height, shape.Width, shape.Height);
    };
    const bool is_pressed = form.view_->CheckTouch(GameView::ID_CHOICE, index);
    {
        // The scale has to last beyond the if, which is why it sits in an optional.
        std::optional<ScaleScope> larger;
        if (is_pressed) larger.emplace(g, 1.1f);
        // LocalScope is handed this copy, so foot keeps its screen place for the touch box below.
        PointF tip = foot;
        const LocalScope local(g, tip.X, tip.Y);
        balloon.DrawAnchor(g, tip.X, tip.Y, 0, CHOICE_FOOT);
        DrawChoiceTarget(g, library::At(form.choice_.touchChoiceTargets_, index), tip, get_box(tip));
        if (is_pressed) {
            const PressedScope pressed(g);
            balloon.DrawAnchor(g, tip.X, tip.Y, 0, CHOICE_FOOT);
        }
    }
    // Built from the unscaled foot, so the touch area does not grow with the pressed balloon.
    const library::RectF box = get_box(foot);
    GameView::AddTouch(g, GameView::ID_CHOICE, box.X, box.Y, box.Width, box.Height, index,
                       OnTouch(form, OnTouchChoice));
}

}  // namespace

void DrawResumeButtons(GameForm& form, Graphics& g) {
    for (std::vector<LandArea>& row : form.apdat_->Map().areaMap_) {
        for (LandArea& area : row) {
            if (GameForm::IsInterrupted(area)) DrawResumeButton(form, g, area);
        }
    }
}

void DrawChoice(GameForm& form, Graphics& g) {
    // With a followed person the point is renewed in each frame and the balloons go along;
    // otherwise the stored point stands.
    if (const Human* const followed = form.GetFollowedHuman())
        form.choice_.touchChoicePoint_ = Point(ToScreen(form, {followed->Position.X, followed->Position.Y, OVER_HEAD}));
    const auto count = static_cast<int32_t>(form.choice_.touchChoiceTargets_.size());
    const int32_t rise = library::Graph::Easing(0, 10, 3, form.choice_.touchChoiceFrame_++, 80);
    PointF foot = form.choice_.touchChoicePoint_ - Point(0, rise);
    // Centres the row on the point: three balloons start 30 to the left, two start 15 to the left.
    foot.X -= CHOICE_PITCH * static_cast<float>(count - 1) / 2;
    for (int32_t i = 0; i < count; ++i, foot.X += CHOICE_PITCH) DrawChoiceBalloon(form, g, i, foot);
}

}  // namespace game::hud
