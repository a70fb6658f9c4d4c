/*
 * Describes how rows of cultures.txt fill Culture, with the icon as its own column.
 */
#include "game/data/culture.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& Culture::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(Culture, icon_), "cultures.txt"};
    return format;
}

}  // namespace game
