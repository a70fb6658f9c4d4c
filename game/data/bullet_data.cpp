/*
 * Ties a projectile's picture, speed and starting distance to bullets.txt, and looks up its
 * sprites by image_.
 */
#include "game/data/bullet_data.h"

#include "framework/core/data/data_fields.h"
#include "game/resources/r.h"

namespace game {

const framework::DataFormat& BulletData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(BulletData, image_, speed_, offset_), "bullets.txt"};
    return format;
}

library::Seb& BulletData::GetSeb() const { return R::Bullet::GetSeb(image_); }

}  // namespace game
