// The bar over a fighter's head: green for shikigami, red for raiders.
#pragma once

#include <cstdint>

namespace library {
class Graphics;
struct PointF;
}  // namespace library

namespace game {

class MapChip;
class MonsterData;

// Life −1 shows it full. `chip` is where a shikigami was summoned.
void DrawLifeGauge(library::Graphics& g, const library::PointF& pos, const MapChip* chip, const MonsterData& monster,
                   int32_t life, bool boss);

constexpr int32_t LIFE_GAUGE_HEIGHT = 5;
float GetLifeGaugeTop(const library::PointF& pos, const MonsterData& monster);

}  // namespace game
