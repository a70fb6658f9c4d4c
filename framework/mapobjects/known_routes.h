// The routes that were found since the map last changed: people go the same ways day after day.
//
// A step onto somebody who stands still in the building at either end of a route costs more. People there come and go
// all the time, but a search looks at few of those steps, and only they decide whether its route still holds.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <span>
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

    // None: it must be searched for.
    template <class IsCrowded>
    std::optional<Route> Find(const Key& key, IsCrowded is_crowded) const {
        const auto is_same = [&](const Step& step) { return is_crowded(step.cell, step.dir) == step.is_crowded; };
        for (int32_t index = chains_[GetChain(key)]; index != NONE; index = answers_[index].next) {
            const Answer& answer = answers_[index];
            const auto steps = std::span(steps_).subspan(answer.firstStep, answer.stepNum);
            if (answer.key == key && std::ranges::all_of(steps, is_same)) return ReadRoute(answer);
        }
        return std::nullopt;
    }
    void Add(const Key& key, const std::vector<Step>& steps, const Route& route);
    void Clear();  // also called for each cell of a large change

private:
    static constexpr int32_t NONE = -1, CHAIN_NUM = 1 << 15;

    struct Answer {
        Key key;
        int32_t next;  // in its chain
        int32_t firstStep, stepNum, firstCell, cellNum;
    };
    struct Cell {
        int16_t xi, yi;
    };

    static std::size_t GetChain(const Key& key);
    Route ReadRoute(const Answer& answer) const;

    // There are thousands, and each is asked for seldom: what belongs to one lies in few places.
    std::vector<int32_t> chains_ = std::vector<int32_t>(CHAIN_NUM, NONE);  // the newest of each
    std::vector<Answer> answers_;
    std::vector<Step> steps_;
    std::vector<Cell> cells_;
};

}  // namespace framework
