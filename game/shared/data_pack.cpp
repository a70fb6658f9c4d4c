/*
 * Answers questions about a pack without the caller knowing what it holds. Most answers go through
 * AskGoods, which tries an item, then a model, and otherwise gives the default that the method
 * named. GetComment builds on GetExplain and cuts its text at the first break.
 */
#include "game/shared/data_pack.h"

#include <algorithm>
#include <cctype>
#include <functional>

#include "game/data/chip_model.h"
#include "game/data/item_data.h"

namespace game {

namespace {

// What the pack's item or model says; `otherwise` for anything else.
template <class T, class OfItem, class OfModel>
T AskGoods(const DataPack& pack, T otherwise, OfItem of_item, OfModel of_model) {
    if (const ItemData* const item = pack.Get<ItemData>()) return of_item(*item);
    if (const ChipModel* const model = pack.Get<ChipModel>()) return of_model(*model);
    return otherwise;
}

}  // namespace

std::string DataPack::GetExplain() const {
    return AskGoods<std::string>(*this, "", std::mem_fn(&ItemData::GetExplain), std::mem_fn(&ChipModel::explain_));
}

std::string DataPack::GetComment() const {
    constexpr std::string_view BREAK = "<br>";
    const std::string text = GetExplain();
    // Only the letter of the text is made small, so the tag searched for must be written small;
    // "<BR>" is then found too.
    const auto same_letter = [](unsigned char a, unsigned char b) { return std::tolower(a) == b; };
    const auto tag = std::search(text.begin(), text.end(), BREAK.begin(), BREAK.end(), same_letter);
    // The tag wins even if a line break comes earlier. With neither, the whole text is returned.
    return tag == text.end() ? text.substr(0, text.find('\n')) : std::string(text.begin(), tag);
}

int64_t DataPack::GetSalePrice() const {
    return AskGoods<int64_t>(*this, 0, std::mem_fn(&ItemData::GetPrice),
                             [](const ChipModel& model) { return model.GetBuildPrice(); });
}

int32_t DataPack::GetSaleNum() const {
    return AskGoods(*this, 0, std::mem_fn(&ItemData::saleNum_), std::mem_fn(&ChipModel::saleNum_));
}

bool DataPack::IsSaleInfinity() const {
    // Models are never endless here, so AskGoods is not needed.
    const ItemData* const item = Get<ItemData>();
    return item && item->saleInfinity_;
}

bool DataPack::IsAcquired() const {
    return AskGoods(*this, false, std::mem_fn(&ItemData::acquired_), std::mem_fn(&ChipModel::acquired_));
}

bool DataPack::IsNew() const {
    // The pack is asked for a row only if its type has a table.
    const auto* const row = Type().table ? Get<framework::IBaseData>() : nullptr;
    return row && row->new_;
}

int32_t DataPack::ToGiftId(const DataPack& data) {
    // Model 5 becomes 1005. Item ids have to stay below 1000, or an item and a model would share a
    // number.
    return AskGoods(data, -1, std::mem_fn(&ItemData::id_),
                    [](const ChipModel& model) { return GIFT_MODEL + model.id_; });
}

}  // namespace game
