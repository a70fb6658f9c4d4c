/*
 * Ties a land's map number and description to the columns of areas.txt.
 */
#include "game/data/area_data.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& AreaData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(AreaData, map_, explain_), "areas.txt"};
    return format;
}

}  // namespace game
