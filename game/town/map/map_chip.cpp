/*
 * Narrows the framework cell's map, building and model to the game's own types and answers
 * questions about the cell from that model, with defaults for empty cells.
 */
#include "game/town/map/map_chip.h"

#include "game/data/chip_model.h"
#include "game/town/map/game_map.h"

namespace game {

GameMap* MapChip::Map() const { return static_cast<GameMap*>(VfMapChip::Map()); }

Building* MapChip::Building() const { return static_cast<game::Building*>(VfMapChip::Building()); }

ChipModel* MapChip::Model() const { return ChipModel::FromCore(Core()); }

bool MapChip::Check(int64_t flag, bool /*all*/) const {
    const ChipModel* const model = Model();
    return model && model->Check(flag);
}

bool MapChip::IsRampart() const { return ModelId() == ChipModel::ID_WALL || Check(ChipModel::FLAG_GATE); }

library::Rect MapChip::GetFootprint() const {
    return Building() ? Building()->GetFootprint() : library::Rect(Xi(), Yi(), 1, 1);
}

// The argument is dropped: the base gets true even when the caller passes false.
void MapChip::DestructEnd(bool /*dust*/) { VfMapChip::DestructEnd(true); }

}  // namespace game
