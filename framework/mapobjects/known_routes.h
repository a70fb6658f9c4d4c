// The routes that were found since the map last changed: people go the same ways day after day.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "library/types/geometry/location.h"

namespace framework {

class KnownRoutes {
public:
    using Route = std::vector<library::Location>;
    using Key = std::vector<int32_t>;  // all that the search looks at, besides the map

    const Route* Find(const Key& key) const;  // null: it must be searched for
    const Route& Add(const Key& key, Route route);
    void Clear() {  // also called for each cell of a large change
        if (!routes_.empty()) routes_.clear();
    }

private:
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    std::unordered_map<Key, Route, Hash> routes_;
};

}  // namespace framework
