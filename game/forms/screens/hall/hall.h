// What the screens of the town hall have in common.
#pragma once

#include <cstdint>
#include <vector>

namespace library {
class Graphics;
}

namespace game {

class ItemProductData;

std::vector<ItemProductData*> GetProducts();  // that it still offers

void DrawProductIcon(library::Graphics& g, const ItemProductData& product, int32_t x, int32_t y);

}  // namespace game
