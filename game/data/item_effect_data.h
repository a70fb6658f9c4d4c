// What an item does to the facilities on which it is used. A row has the id of its item.
#pragma once

#include "game/data/row.h"

namespace game {

class ItemData;

class ItemEffectData : public Row<ItemEffectData> {
public:
    enum : int32_t { EFFID_CHARGE, EFFID_QUALITY, EFFID_LAND };
    enum : int32_t { EFF_BAD, EFF_HARF, EFF_GOOD, EFF_GREAT };

    IntList power_;                 // by EFFID_…
    std::vector<IntTable> effect_;  // for each model its id, then pairs of EFFID_… and EFF_…

    static const framework::DataFormat& GetFormat();

    // Null: the item has no row. `effect` is the model's entry of effect_, or null.
    static const ItemEffectData* GetEffect(int32_t modelId, const ItemData& item, const IntTable*& effect);
};

}  // namespace game
