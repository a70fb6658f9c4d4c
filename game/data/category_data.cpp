/*
 * Ties a category's icon to category.txt, and gathers its items anew for each game by comparing
 * their category_ with its id_.
 */
#include "game/data/category_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/item_data.h"

namespace game {

const framework::DataFormat& CategoryData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(CategoryData, icon_), "category.txt"};
    return format;
}

void CategoryData::OnNewGame() {
    items_ = ItemData::Select([this](const ItemData& item) { return item.category_ == id_; });
}

}  // namespace game
