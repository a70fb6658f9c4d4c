// The warehouse: all stock of items is counted, added and taken here. The item of row 0 is the player's money.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {
class VfDataPack;
}

namespace game {

class ItemData;

class Store {
public:
    using Packs = std::vector<std::shared_ptr<framework::VfDataPack>>;

    static Store& GetInstance();
    void Init() { stock_.clear(); }

    // Less than one changes nothing.
    void Add(ItemData& item, int32_t num);
    void Sub(ItemData& item, int32_t num);
    int32_t GetStock(const ItemData& item) const;  // its own count, and one for each pack of it

    int32_t GetTotal() const { return static_cast<int32_t>(stock_.size()); }
    // The index of the first pack that holds that row or object; −1: none does.
    int32_t Search(const void* data) const;
    int32_t Search(const framework::VfDataPack& pack) const;
    static void Sort(Packs& packs);  // items in the order of their table, behind all else
    void Sort() { Sort(stock_); }

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    Packs stock_;
};

}  // namespace game
