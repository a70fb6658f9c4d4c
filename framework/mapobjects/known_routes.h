// The routes that were found since the map last changed: people go the same ways day after day.
//
// A step onto somebody who stands still in the building at either end of a route costs more. People there come and go
// all the time, but a search looks at few of those steps, and only they decide whether its route still holds.
#pragma once

#include <cstdint>
#include <span>
#include <unordered_map>
#include <vector>

#include "library/types/geometry/location.h"

namespace framework {

class KnownRoutes {
public:
    using Route = std::vector<library::Location>;
    using Key = std::vector<int32_t>;  // all that the search looks at, besides the map and the crowd

    // `crowded` are the dearer steps, each a number of its own, in rising order. Null: it must be searched for.
    const Route* Find(const Key& key, std::span<const int32_t> crowded) const;
    // `asked` are the steps that the search would have found dearer, had somebody stood there.
    const Route& Add(const Key& key, std::span<const int32_t> crowded, std::span<const int32_t> asked, Route route);
    void Clear();  // also called for each cell of a large change

private:
    struct Answer {
        std::vector<int32_t> free, crowded;  // the steps that were asked about, as they were
        Route route;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    std::unordered_map<Key, std::vector<Answer>, Hash> answers_;
    std::size_t total_ = 0;
};

}  // namespace framework
