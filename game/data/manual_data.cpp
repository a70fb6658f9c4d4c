/*
 * Describes how the pages of the manual are read from manual.txt, and nothing more.
 */
#include "game/data/manual_data.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& ManualData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(ManualData, texts_), "manual.txt"};
    return format;
}

}  // namespace game
