/*
 * Serves both kinds of field with one class, which tells them apart by model id for the crop speed
 * and saves nothing but the growth counter.
 */
#include "game/town/behaviours/farm.h"

#include "game/data/chip_model.h"
#include "game/town/buildings/building.h"

namespace game {

Farm::Definition Farm::GetDefinition() const { return Models({ChipModel::ID_FARM, ChipModel::ID_FIELD}); }

int32_t Farm::GetCropSpeed() const { return GetBuilding().ModelId() == ChipModel::ID_FIELD ? 2 : 3; }

void Farm::Serialize(library::OutputStream& stream) { WriteInts(stream, {crops_}); }
void Farm::Deserialize(library::InputStream& stream) { ReadInts(stream, {&crops_}); }

}  // namespace game
