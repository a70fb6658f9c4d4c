// Marks that float over a building.
#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/town/behaviours/inn.h"
#include "game/town/drawing/building_draw.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game::building_draw {

namespace {

// Where its balloon would point, and before all that stands on its cells.
library::Point BeginMark(library::Graphics& g, const Building& b) {
    g.SetDepth(b.Mapchip()->GetDepth(framework::DepthLayer::Top));
    const library::Point tip(b.GetFukidashiPosition());
    return {tip.X, tip.Y - tip.H};
}

}  // namespace

// Until the invited guest has come. A fresh one springs up from the roof and blinks for a second.
void Reservation(library::Graphics& g, const Building& b) {
    constexpr int32_t HEIGHT = 46, FRESH_FRAMES = 20;
    Inn* const inn = b.FindExtension<Inn>();
    if (!inn || inn->inviteQuestId_ == -1) return;
    const auto is_invited = [&](const Human* guest) { return guest->inviteQuestId_ == inn->inviteQuestId_; };
    if (std::ranges::any_of(inn->GetGuests(), is_invited)) return;

    const MapChip& chip = *b.Mapchip();
    const int32_t age = inn->reserveFrame_;
    const int32_t height = age < 1 ? HEIGHT + library::IApplication::TotalFrames() / 20 % 2
                                   : library::Graph::Easing(chip.GetFloorHeight() + 10, HEIGHT, 3, age, 80);
    if (age / 5 % 2 == 0) R::Com::Reserve().Render(g, chip.GetCenter() + library::Point(0, 5, height), 0);
    if (age > 0) inn->reserveFrame_ = (age + 1) % FRESH_FRAMES;
}

void WorkTime(library::Graphics& g, const Building& b) {
    const bool is_grand = b.ModelId() == ChipModel::ID_TOWN_HALL && b.IsUpgrading();
    const library::Point at = BeginMark(g, b);
    AppDraw::DrawBuildTime(g, at.X, at.Y - 2, b.WorkingTime, b.WorkingTimeMax, is_grand ? 80 : 42, is_grand ? 1 : 0.5f);
}

// It waits for a tap, and the amounts and gauges of the guests only pass.
void TipMedal(library::Graphics& g, const Building& b) {
    using library::Graphics;
    constexpr float BEFORE_GUESTS = 200;
    const int32_t bob = library::IApplication::TotalFrames() / 10 % 2;
    const DepthOffsetScope in_front(g, BEFORE_GUESTS);
    const library::PointF at = BeginMark(g, b) - library::Point(0, bob);
    R::Game::TipMedal().Draw(g, at.X, at.Y, 0, -1);
    R::Com::Icon().DrawAnchor(g, at.X, at.Y - 15, ItemData::Get(b.tip_->front().itemId).icon_,
                              Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

}  // namespace game::building_draw
