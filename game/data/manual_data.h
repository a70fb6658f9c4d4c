// The manual.
#pragma once

#include "game/data/row.h"

namespace game {

class ManualData : public Row<ManualData> {
public:
    std::vector<std::string> texts_;  // its pages

    static const framework::DataFormat& GetFormat();
};

}  // namespace game
