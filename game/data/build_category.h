// A page of the build menu.
#pragma once

#include "game/data/row.h"

namespace game {

class BuildCategory : public Row<BuildCategory> {
public:
    static constexpr int32_t ID_ENV = 0, ID_BUILD1 = 1, ID_BUILD2 = 2;

    int32_t bg_ = 0;  // frames
    int32_t icon_ = 0;

    static const framework::DataFormat& GetFormat();
};

}  // namespace game
