// A tale that the biwa player tells.
#pragma once

#include "game/data/row.h"

namespace game {

class BiwaData : public Row<BiwaData> {
public:
    std::vector<std::string> text_;  // its lines

    static const framework::DataFormat& GetFormat();
};

}  // namespace game
