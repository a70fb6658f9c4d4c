// A category of items.
#pragma once

#include "game/data/row.h"

namespace game {

class ItemData;

class CategoryData : public Row<CategoryData> {
public:
    static constexpr int32_t ID_ITEM = 0, ID_BUILD = 1, ID_RESEARCH = 2, ID_ETC = 3, ID_AMULET = 4;

    static constexpr int64_t FLAG_SALE = 1;  // its items are bought in the shop

    int32_t icon_ = 0;

    std::vector<ItemData*> items_;

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override;
};

}  // namespace game
