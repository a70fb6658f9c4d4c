// Something that the town hall makes to order.
#pragma once

#include "game/data/row.h"

namespace game {

class ChipModel;
class ItemData;

class ItemProductData : public FindableRow<ItemProductData> {
public:
    static constexpr int64_t FLAG_INIT_FIND = 1;
    static constexpr int64_t FLAG_GET = 2;
    static constexpr int64_t FLAG_SALE = 4;

    static constexpr int32_t STATE_PRODUCT = 2;  // being made
    static constexpr int32_t PRODUCT_MAX = 2;    // at once

    IntList products_;  // pieces that each level of the hall offers; −1: without limit
    int32_t costInit_ = 0, costAdd_ = 0, costMul_ = 0;
    ScriptPtr script_;  // delivers one

    int32_t saleNum_ = 0, buyNum_ = 0;

    ChipModel* relativeModel_ = nullptr;  // what it is
    ItemData* relativeItem_ = nullptr;

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnNewGame() override;

    int32_t GetProductTimeLength() const;  // ticks; 0 unless it is being made
    int32_t GetProductTime() const;        // of them so far
    int32_t GetProductCost() const;        // of the next piece
    std::string GetName() const;           // of what it is; empty: neither a building nor an item
};

}  // namespace game
