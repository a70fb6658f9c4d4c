// An entry of the game's lists and deliveries: mostly an item or a model, with a count.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/vf_data_list.h"
#include "framework/ui/vf_data_pack.h"

namespace game {

class DataPack : public framework::VfDataPackOf<DataPack> {
public:
    // Of an item or a model; anything else has none of these.
    std::string GetExplain() const;
    std::string GetComment() const;  // the first line of that
    int64_t GetSalePrice() const;
    int32_t GetSaleNum() const;
    bool IsSaleInfinity() const;
    bool IsAcquired() const;

    bool IsNew() const;  // of any row

    // Items and models share the numbers of gifts. −1: it is neither.
    static constexpr int32_t GIFT_MODEL = 1000;  // added to a model's id
    static int32_t ToGiftId(const DataPack& data);
};

using DataList = framework::VfDataList<DataPack>;

}  // namespace game
