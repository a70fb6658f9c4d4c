// Drawing from lists, by the game's one source of chance.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/core/vf_util.h"
#include "library/types/errors.h"

namespace game {

// Any element. An empty list is a RangeError.
template <class List>
decltype(auto) PickOne(List& list) {
    return library::At(list, framework::VfUtil::Random(static_cast<int32_t>(std::size(list))));
}

// An element, each as likely as `weigh` says. Null: the weights add up to nothing.
template <class List, class Weigh>
auto* PickByWeight(List& list, Weigh weigh) {
    std::vector<int32_t> weights;
    for (const auto& element : list) weights.push_back(std::invoke(weigh, element));
    const int32_t index = framework::VfUtil::RandomChoice(weights);
    return index == -1 ? nullptr : &library::At(list, index);
}

// Any of the elements with the highest score. Null: the list is empty.
template <class List, class Score>
auto* PickBest(List& list, Score score) {
    std::vector<decltype(&list[0])> best;
    int32_t best_score = 0;
    for (auto& element : list) {
        const int32_t own = std::invoke(score, element);
        if (best.empty() || own > best_score) {
            best.clear();
            best_score = own;
        }
        if (own == best_score) best.push_back(&element);
    }
    return best.empty() ? nullptr : +PickOne(best);
}

}  // namespace game
