/*
 * Ties the two frame numbers of a menu page to build_categories.txt.
 */
#include "game/data/build_category.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& BuildCategory::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(BuildCategory, bg_, icon_), "build_categories.txt"};
    return format;
}

}  // namespace game
