// The routes that were found since the map last changed: people go the same ways day after day.
//
// A step onto somebody who stands still in the building at either end of a route costs more. People there come and go
// all the time, but a search looks at few of those steps, and only they decide whether its route still holds.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "library/types/geometry/location.h"

namespace framework {

class KnownRoutes {
public:
    using Route = std::vector<library::Location>;
    using Key = std::array<int32_t, 12>;  // all that the search looks at, besides the map and the crowd
    struct Step {
        int32_t cell, dir;
        bool is_crowded;  // when the search looked at it
    };

    // Null: it must be searched for.
    template <class IsCrowded>
    const Route* Find(const Key& key, IsCrowded is_crowded) const {
        const auto found = answers_.find(key);
        if (found == answers_.end()) return nullptr;
        const auto is_same = [&](const Step& step) { return is_crowded(step.cell, step.dir) == step.is_crowded; };
        for (const Answer& answer : found->second) {
            if (std::ranges::all_of(answer.steps, is_same)) return &answer.route;
        }
        return nullptr;
    }
    const Route& Add(const Key& key, const std::vector<Step>& steps, Route route);
    void Clear();  // also called for each cell of a large change

private:
    struct Answer {
        std::vector<Step> steps;
        Route route;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };

    std::unordered_map<Key, std::vector<Answer>, Hash> answers_;
    std::size_t total_ = 0;
};

}  // namespace framework
