// Where the player looks in a fight. It moves on from where it began, and nobody is to lose a town that he does not see.
#include <algorithm>
#include <cmath>

#include "game/battle/combat/field.h"
#include "game/forms/play/raid/raid_flow.h"
#include "game/state/app_data.h"

namespace game {

namespace {

// Of what a raider does, to the player.
enum Urgency : int32_t { FAR_FROM_TARGET, NEAR_TARGET, STRIKES, URGENCIES };

// Not at an edge, or below the bars there.
bool IsWellInView(const framework::Camera& camera, const library::PointF& position) {
    constexpr float SIDE = 16, BAR = 40;
    const library::PointF way = position - camera.Center();
    return std::abs(way.X) < static_cast<float>(camera.GetGameWidth()) / 2 - SIDE &&
           std::abs(way.Y) < static_cast<float>(camera.GetGameHeight()) / 2 - BAR;
}

Urgency GetUrgency(const BattleInfo& raid, const Human& raider) {
    constexpr int32_t NEAR = 5;  // cells
    const Building* const struck = GetStruckBuilding(raider);
    if (struck && raid.IsVital(*struck)) return STRIKES;
    const bool is_near = std::ranges::any_of(raid.targets_, [&](const auto& target) {
        return !target->IsBroken() && CellDistance(raider.GetLocation(), target->RightBottom()) <= NEAR;
    });
    return is_near ? NEAR_TARGET : FAR_FROM_TARGET;
}

}  // namespace

// Beside it on a wide screen, above or below it on a tall one, and with more of the town in view.
library::PointF GetViewBesideWindow(const GameMap& map, const library::PointF& place) {
    constexpr float BESIDE = 0.37f, ABOVE = 0.3f;  // of the view
    const framework::Camera& camera = AppData::GetInstance().World().Camera;
    const auto width = static_cast<float>(camera.GetGameWidth()), height = static_cast<float>(camera.GetGameHeight());
    const library::PointF town = map.GetCellCenter(map.Lot.Range().Center());
    if (width > height) return place + library::PointF(town.X < place.X ? -BESIDE * width : BESIDE * width, 0);
    return place + library::PointF(0, town.Y < place.Y ? -ABOVE * height : ABOVE * height);
}

// Who looks elsewhere of his own accord is left alone for longer.
void RaidFlow::KeepRaidersInView() {
    constexpr std::array<int32_t, URGENCIES> PATIENCE = {40, 40, 10}, PLAYERS_LOOK = {80, 80, 40};  // ticks
    framework::Camera& camera = apdat_.World().Camera;
    RaidState& stage = form_.raid_;
    const bool is_moved = camera.IsTouch() || (!camera.IsTracking() && camera.Position() != stage.lastView_);
    stage.lastView_ = camera.Position();
    if (is_moved) stage.isPlayersLook_ = true;
    else if (camera.IsTracking()) stage.isPlayersLook_ = false;
    ++stage.unseenTicks_;
    if (is_moved) stage.unseenTicks_ = 0;

    Human* worst = nullptr;  // to the town
    Urgency urgency = FAR_FROM_TARGET;
    bool is_seen = false;
    for (Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
        if (!IsInAction(*raider)) continue;
        const Urgency his = GetUrgency(raid_, *raider);
        if (worst && his < urgency) continue;
        is_seen = IsWellInView(camera, raider->Position) || (is_seen && his == urgency);
        worst = raider;
        urgency = his;
    }
    if (!worst || is_seen) {
        stage.unseenTicks_ = 0;
        return;
    }
    const int32_t patience = (stage.isPlayersLook_ ? PLAYERS_LOOK : PATIENCE)[static_cast<std::size_t>(urgency)];
    if (stage.unseenTicks_ >= patience) form_.Follow(worst);
}

}  // namespace game
