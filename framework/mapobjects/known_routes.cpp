/*
 * Keeps found routes in flat arrays that grow until Clear empties them together. Each answer knows
 * where its steps and cells start, and the index of the next older answer in its hash chain. Add
 * puts a new one at the head, so a walk along the chain meets the newest first.
 */
#include "framework/mapobjects/known_routes.h"

#include <string_view>

namespace framework {

using library::Location;

namespace {

constexpr std::size_t MOST_ROUTES = 20'000;  // some 3 MB

}  // namespace

std::size_t KnownRoutes::GetChain(const Key& key) {
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(key.data()), sizeof(key)}) % CHAIN_NUM;
}

KnownRoutes::Route KnownRoutes::ReadRoute(const Answer& answer) const {
    Route route;
    route.reserve(answer.cellNum);
    for (const Cell& cell : std::span(cells_).subspan(answer.firstCell, answer.cellNum)) {
        route.emplace_back(cell.xi, cell.yi);
    }
    return route;
}

void KnownRoutes::Add(const Key& key, const std::vector<Step>& steps, const Route& route) {
    // This must come before the chain is read: clearing resets the heads to NONE, and the indices
    // taken below have to count from the emptied arrays.
    if (answers_.size() >= MOST_ROUTES) Clear();
    int32_t& chain = chains_[GetChain(key)];
    answers_.push_back({key, chain, static_cast<int32_t>(steps_.size()), static_cast<int32_t>(steps.size()),
                        static_cast<int32_t>(cells_.size()), static_cast<int32_t>(route.size())});
    chain = static_cast<int32_t>(answers_.size()) - 1;
    steps_.insert(steps_.end(), steps.begin(), steps.end());
    for (const Location& cell : route) {
        cells_.push_back({static_cast<int16_t>(cell.Xi), static_cast<int16_t>(cell.Yi)});
    }
}

void KnownRoutes::Clear() {
    if (answers_.empty()) return;
    std::ranges::fill(chains_, NONE);
    answers_.clear();
    steps_.clear();
    cells_.clear();
}

}  // namespace framework
