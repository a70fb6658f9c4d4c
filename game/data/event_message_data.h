// The pages of a message with a picture.
#pragma once

#include "game/data/row.h"

namespace game {

class EventMessageData : public Row<EventMessageData> {
public:
    IntList type_;  // of each page: its picture and its sound
    std::vector<std::string> text_;

    static const framework::DataFormat& GetFormat();
};

}  // namespace game
