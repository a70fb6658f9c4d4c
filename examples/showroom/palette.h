// The colours of the game that the showroom uses, as 0xAARRGGBB.
#pragma once

#include <cstdint>

namespace showroom {

// Every colour here is opaque, with FF as its alpha. Code that wants one translucent must replace
// that byte, as the shadow of the paper does with INK. Sheet takes the values as they are, but GPU
// vertices need red and blue exchanged first, as Rgba does in pictures_page.cpp.
inline constexpr uint32_t INK = 0xFF2A1A32, NIGHT = 0xFF3B2443, DUSK = 0xFF524672, HEATHER = 0xFF80759A,
                          MIST = 0xFFB3A6B8, SILK = 0xFFF6EAD8, WHITE = 0xFFFFFCF2, PAPER = 0xFFFBEBC8,
                          EARTH = 0xFFEFD5A5, SAND = 0xFFDDBB8C, WOOD_DARK = 0xFF85503F, WOOD = 0xFFB2774A,
                          WOOD_LIGHT = 0xFFD9A06A, WOOD_PALE = 0xFFF5CF92, RED_DEEP = 0xFF4A1838, RED_DARK = 0xFF8A2440,
                          RED = 0xFFC8373C, VERMILION = 0xFFEC5B3F, CORAL = 0xFFFB9157, GOLD_DEEP = 0xFF8C5430,
                          GOLD_DARK = 0xFFC98A36, GOLD = 0xFFF0B840, GOLD_LIGHT = 0xFFFDD968, GOLD_PALE = 0xFFFFF4BC,
                          TILE_DEEP = 0xFF1B2048, TILE_DARK = 0xFF343F6E, TILE = 0xFF4D6190, FROST = 0xFFC9DDE2,
                          JADE = 0xFF2A7A74, JADE_LIGHT = 0xFF48A68C, LEAF = 0xFF5F9A47, ROSE = 0xFFE0759B,
                          WATER = 0xFF3F94BF, WATER_LIGHT = 0xFF72C5D8, BLUE = 0xFF3F69C0, PURPLE = 0xFF9061B0;

}  // namespace showroom
