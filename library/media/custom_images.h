// Pictures that stand in for those of a package, by their numbers. Filled and cleared while drawing:
// clearing keeps the room.
#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "library/graphics/image.h"

namespace library {

class CustomImages {
public:
    void Set(int32_t texId, std::shared_ptr<Image> image);
    void Remove(int32_t texId);
    void Clear() { images_.clear(); }
    bool IsEmpty() const { return images_.empty(); }
    Image* Find(int32_t texId) const;  // null when there is none

    using Entries = std::vector<std::pair<int32_t, std::shared_ptr<Image>>>;
    const Entries& All() const { return images_; }

private:
    Entries images_;
};

}  // namespace library
