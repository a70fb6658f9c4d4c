// A side of life in which the town gathers points.
#pragma once

#include "game/data/row.h"

namespace game {

class Culture : public Row<Culture> {
public:
    enum : int32_t { ID_FOOD, ID_LIFE, ID_ENTERME, ID_CULTURE };

    int32_t icon_ = 0;

    static const framework::DataFormat& GetFormat();
};

}  // namespace game
