/*
 * Describes how rows of evtmsgs.txt fill EventMessageData: the page types and their texts.
 */
#include "game/data/event_message_data.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& EventMessageData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(EventMessageData, type_, text_), "evtmsgs.txt"};
    return format;
}

}  // namespace game
