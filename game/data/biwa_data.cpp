/*
 * Ties the lines of a tale to the columns of biwa.txt.
 */
#include "game/data/biwa_data.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& BiwaData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(BiwaData, text_), "biwa.txt"};
    return format;
}

}  // namespace game
