/*
 * Picks out the products that have been found and whose `saleNum_` is not 0, and draws a product
 * with the icon of the item or building model it belongs to.
 */
#include "game/forms/screens/hall/hall.h"

#include "game/data/item_product_data.h"
#include "game/shared/app_draw.h"

namespace game {

std::vector<ItemProductData*> GetProducts() {
    return ItemProductData::Select(
        [](const ItemProductData& row) { return row.state_ != ItemProductData::STATE_UNFINDED && row.saleNum_ != 0; });
}

void DrawProductIcon(library::Graphics& g, const ItemProductData& product, int32_t x, int32_t y) {
    // The item goes first if a product has both. With neither, nothing is drawn.
    if (product.relativeItem_) AppDraw::DrawIcon(g, x, y, *product.relativeItem_);
    else if (product.relativeModel_) AppDraw::DrawIcon(g, x, y, *product.relativeModel_);
}

}  // namespace game
