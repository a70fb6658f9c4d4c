// The game's amounts in digits made of pictures.
#pragma once

#include <cstdint>

#include "framework/ui/graphics_util.h"
#include "library/types/geometry/point.h"

namespace game {

class GUtil : public framework::GraphicsUtil {
public:
    using Graphics = library::Graphics;

    // With a plus or a minus.
    static void DrawAddNumImage(Graphics& g, int64_t value, float x, float y, int32_t anchor);

    // Money. Null draws the plain digits; a cost is red when the player has less.
    static void DrawNumGold(Graphics& g, int64_t value, float x, float y, int32_t anchor, library::Seb* seb = nullptr);
    static std::string_view GetCurrencyMark();  // as a suffix in the digits of money
    // With a coin: behind it in Japanese, else in front.
    static void DrawNumGoldCost(Graphics& g, int64_t value, float x, float y, int32_t anchor);
    static void DrawNumLandValue(Graphics& g, int64_t value, float x, float y,
                                 int32_t anchor);  // coloured by its level

    // Research points, perhaps behind their icon.
    static void DrawNumPoint(Graphics& g, int64_t value, float x, float y, int32_t anchor, bool icon, float scale = 1,
                             float iconScale = 1);
    struct PointCostPlace {
        library::PointF left;    // the middle of its left side
        library::PointF digits;  // their upper left corner
    };
    static PointCostPlace DrawNumPointCost(Graphics& g, int64_t value, float x, float y, int32_t anchor, bool icon);

    static void DrawNumQuality(Graphics& g, int64_t value, float x, float y, int32_t anchor, float scale = 1);
    static void DrawNumMood(Graphics& g, int64_t value, float x, float y, int32_t anchor, float scale = 1);
};

}  // namespace game
