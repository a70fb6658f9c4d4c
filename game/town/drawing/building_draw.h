// The parts of a building's picture that the map draws around its model.
#pragma once

#include <cstdint>
#include <optional>

#include "game/shared/draw_scopes.h"
#include "game/town/map/game_map.h"

namespace game {

class ItemProductData;

// What is drawn in it takes the colour of the light on a cell.
class [[nodiscard]] CellLightScope {
public:
    CellLightScope(library::Graphics& g, const MapChip& chip) {
        const int32_t color = chip.GetLightingColor(0);
        if (color != -1) tint_.emplace(g, library::Graphics::BLEND_LIGHT, static_cast<uint32_t>(color));
    }

private:
    std::optional<BlendScope> tint_;
};

namespace building_draw {

// At the anchor's height `ground`, within the light of that cell.
void Ruins(library::Graphics& g, const Building& b, int32_t ground);
void Scaffold(library::Graphics& g, Building& b, int32_t ground);  // with the carpenters of a new building
void TownHallYard(library::Graphics& g, const Building& hall);     // pounding of rice cakes, shikigami in training
void Reservation(library::Graphics& g, const Building& inn);

// These shine by themselves.
void LampPoints(library::Graphics& g, const MapChip& chip, const ChipModel& model, int32_t frame);
void Lamps(library::Graphics& g, const Building& b, int32_t ground);
void RaidFires(library::Graphics& g, const Building& b);
void WorkTime(library::Graphics& g, const Building& b);
void TipMedal(library::Graphics& g, const Building& b);

// Of what the town hall makes. That of a building lies `modelOffset` from that of an item.
void ProductIcon(library::Graphics& g, const library::PointF& at, const library::PointF& modelOffset,
                 const ItemProductData& product);

}  // namespace building_draw

}  // namespace game
