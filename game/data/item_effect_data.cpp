/*
 * Finds what an item does to one building model, from the rows of item_effect.txt.
 */
#include "game/data/item_effect_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/item_data.h"

namespace game {

const framework::DataFormat& ItemEffectData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(ItemEffectData, power_, effect_), "item_effect.txt"};
    return format;
}

const ItemEffectData* ItemEffectData::GetEffect(int32_t modelId, const ItemData& item, const IntTable*& effect) {
    // Cleared first, so it is null both when the item has no row and when the row has no entry for
    // the model.
    effect = nullptr;
    const ItemEffectData* const row = FromId(item.id_);
    if (!row) return nullptr;
    for (const IntTable& entry : row->effect_) {  // the last one for a model counts
        if (library::At(library::At(entry, 0), 0) == modelId) effect = &entry;
    }
    return row;
}

}  // namespace game
