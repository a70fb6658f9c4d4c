/*
 * Keeps at most one entry per number in a vector searched from the front. Setting a number again
 * replaces its picture in place.
 */
#include "library/media/custom_images.h"

#include <algorithm>

namespace library {

void CustomImages::Set(int32_t texId, std::shared_ptr<Image> image) {
    for (auto& [id, custom] : images_) {
        if (id == texId) {
            custom = std::move(image);
            return;
        }
    }
    images_.emplace_back(texId, std::move(image));
}

void CustomImages::Remove(int32_t texId) {
    std::erase_if(images_, [&](const auto& entry) { return entry.first == texId; });
}

// The pointer is borrowed: it does not keep the picture alive.
Image* CustomImages::Find(int32_t texId) const {
    for (const auto& [id, custom] : images_) {
        if (id == texId) return custom.get();
    }
    return nullptr;
}

}  // namespace library
