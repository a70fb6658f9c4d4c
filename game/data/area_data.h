// A land in which a capital can be founded. S::Area is the one of this play.
#pragma once

#include "game/data/row.h"

namespace game {

class AreaData : public Row<AreaData> {
public:
    static constexpr int32_t ID_BASIN = 0, ID_MOUNTAIN = 1, ID_SEA = 2, ID_END = 3;

    static constexpr int64_t FLAG_INIT_FIND = 1;  // open from the start
    static constexpr int64_t FLAG_MOUNTAIN = 2;
    static constexpr int64_t FLAG_SEA = 4;

    int32_t map_ = 0;  // the number of its map file, and its frame of R::Area::Bg
    std::string explain_;

    static const framework::DataFormat& GetFormat();
};

}  // namespace game
