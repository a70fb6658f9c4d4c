// A kind of projectile.
#pragma once

#include "game/data/row.h"

namespace library {
class Seb;
}

namespace game {

class BulletData : public Row<BulletData> {
public:
    static constexpr int32_t ID_HEAL = 3, ID_CURSE = 4, ID_SUPER_BEEM = 11, ID_DORAVURE = 12;

    static constexpr int64_t FLAG_STRAIGHT = 1;
    static constexpr int64_t FLAG_CURVE = 2;
    static constexpr int64_t FLAG_ROTATE = 4;
    static constexpr int64_t FLAG_EVAPORATE = 8;
    static constexpr int64_t FLAG_FRIEND = 16;
    static constexpr int64_t FLAG_RANGE = 32;
    static constexpr int64_t FLAG_PENETRATION = 64;

    int32_t image_ = 0;  // a sprite set of R::Bullet
    int32_t speed_ = 0;
    int32_t offset_ = 0;  // how far ahead of the shooter it starts

    static const framework::DataFormat& GetFormat();

    library::Seb& GetSeb() const;
};

}  // namespace game
