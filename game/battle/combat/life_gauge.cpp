/*
 * Draws the bar as a trough with a filling laid over it. The kind of fighter chooses the width and
 * the pair of pictures, and life against its maximum chooses how far the filling reaches.
 */
#include "game/battle/combat/life_gauge.h"

#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

float GetLifeGaugeTop(const library::PointF& pos, const MonsterData& monster) {
    constexpr int32_t HEADROOM = 25;  // pixels above the monster's `height_`
    return static_cast<float>(library::ToInt(pos.Y - pos.H) - (monster.height_ + HEADROOM));
}

void DrawLifeGauge(library::Graphics& g, const library::PointF& pos, const MapChip* chip, const MonsterData& monster,
                   int32_t life, bool boss) {
    constexpr float SCALE = 0.34f;
    constexpr int32_t SHIKIGAMI_TROUGH = 0, RAIDER_TROUGH = 2, BIG_TROUGH = 4;  // each followed by its filling
    const bool is_big = monster.Check(MonsterData::FLAG_BIG),
               is_shikigami = monster.type_ == MonsterData::Types::Shikigami;
    // A shikigami's bar grows with the land: a bonus of 100 makes it 10 pixels wide.
    const int32_t width = is_big ? 30 : boss ? 20 : is_shikigami ? Human::GetLandBonus(chip) / 10 : 7;
    const int32_t trough = is_big ? BIG_TROUGH : is_shikigami ? SHIKIGAMI_TROUGH : RAIDER_TROUGH;
    // Drawing below is scaled down, so the length is scaled up first: 30 pixels on the screen need
    // 88 here.
    const int32_t full = library::ToInt(static_cast<float>(width) / SCALE);

    float x = static_cast<float>(library::ToInt(pos.X) - width / 2);
    float y = GetLifeGaugeTop(pos, monster);
    const ScaleScope small(g, SCALE);
    const LocalScope together(g, x, y);
    R::Battle::LifeGauge().DrawHorizontalLayer(g, x - 1, y, full + 3, trough, 0);
    // The filling is at least 1 long, so without this a fighter with no life would still show a
    // speck.
    if (life == 0) return;
    // The maximum must count the land bonus for shikigami alone, so raiders pass null even if a
    // chip was given.
    const int32_t life_max = Human::GetLifeMax(is_shikigami ? chip : nullptr, monster);
    const int32_t filled = life < 0 ? full : library::Graph::Easing(1, full, life_max, life, 0);
    R::Battle::LifeGauge().DrawHorizontalLayer(g, x, y + 1, filled, trough + 1, 0);
}

}  // namespace game
