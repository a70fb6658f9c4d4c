// Until the end of the scope, figures are drawn with another picture in the place of one of R::Body: a poet's robe, a
// jockey's colours. Null hides that part.
#pragma once

#include <utility>

#include "game/resources/r.h"

namespace game {

class [[nodiscard]] BodyPictureScope {
public:
    BodyPictureScope(int32_t place, R::ImagePtr picture) : place_(place) {
        R::Body::CustomImages().Set(place, std::move(picture));
    }
    ~BodyPictureScope() { R::Body::CustomImages().Remove(place_); }
    BodyPictureScope(const BodyPictureScope&) = delete;
    BodyPictureScope& operator=(const BodyPictureScope&) = delete;

private:
    int32_t place_;
};

}  // namespace game
