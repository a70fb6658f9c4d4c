/*
 * Stock is held in two forms: a count in each item's own row, and packs in stock_ that stand as
 * objects of their own. GetStock adds both up, except for money, which is changed through AppData
 * and read from the saved value. Serialize and Deserialize carry the packs, not the counts in the
 * rows.
 */
#include "game/state/store.h"

#include <algorithm>

#include "game/data/item_data.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/state/app_data.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::StreamUtil;

Store& Store::GetInstance() {
    static Store store;
    return store;
}

void Store::Add(ItemData& item, int32_t num) {
    if (num < 1) return;
    item.acquired_ = true;
    if (item.id_ == ItemData::ID_MONEY) AppData::GetInstance().AddMoney(num, AppData::REPORT_ETC);
    item.stock_ += num;
}

void Store::Sub(ItemData& item, int32_t num) {
    if (num < 1) return;
    if (item.id_ == ItemData::ID_MONEY) AppData::GetInstance().SubMoney(num, AppData::REPORT_ETC);
    item.stock_ -= num;
}

int32_t Store::GetStock(const ItemData& item) const {
    if (item.id_ == ItemData::ID_MONEY) return static_cast<int32_t>(S::Money.Value());
    // Compared by address: a pack counts only if it holds this very row, not an equal one.
    const auto holds_it = [&](const auto& pack) { return pack->template Get<ItemData>() == &item; };
    return item.stock_ + static_cast<int32_t>(std::ranges::count_if(stock_, holds_it));
}

int32_t Store::Search(const void* data) const {
    const auto found = std::ranges::find(stock_, data, [](const auto& pack) { return pack->Data(); });
    return found == stock_.end() ? -1 : static_cast<int32_t>(found - stock_.begin());
}

int32_t Store::Search(const framework::VfDataPack& pack) const { return Search(pack.Data()); }

void Store::Sort(Packs& packs) {
    std::ranges::stable_sort(packs, {}, [](const auto& pack) {
        const ItemData* const item = pack->template Get<ItemData>();
        // An empty optional sorts before any number, so packs without an item come first, and the
        // stable sort leaves their order alone.
        return item ? std::optional(item->sort_) : std::nullopt;
    });
}

void Store::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteShort(stream, GetTotal());
    for (const auto& pack : stock_) pack->Serialize(stream);
}

void Store::Deserialize(library::InputStream& stream) {
    // Without this, loading would append the packs to those already there.
    stock_.clear();
    for (int32_t left = StreamUtil::ReadShort(stream); left > 0; --left) {
        stock_.emplace_back(std::make_shared<DataPack>())->Deserialize(stream);
    }
}

}  // namespace game
