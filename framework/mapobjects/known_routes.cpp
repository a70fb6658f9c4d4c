#include "framework/mapobjects/known_routes.h"

#include <algorithm>
#include <string_view>

namespace framework {

namespace {

constexpr std::size_t MOST_ROUTES = 20'000;  // some 6 MB

}  // namespace

std::size_t KnownRoutes::Hash::operator()(const Key& key) const {
    const auto* const bytes = reinterpret_cast<const char*>(key.data());
    return std::hash<std::string_view>()({bytes, key.size() * sizeof(int32_t)});
}

const KnownRoutes::Route* KnownRoutes::Find(const Key& key, std::span<const int32_t> crowded) const {
    const auto found = answers_.find(key);
    if (found == answers_.end()) return nullptr;
    const auto is_crowded = [=](int32_t step) { return std::ranges::binary_search(crowded, step); };
    for (const Answer& answer : found->second) {
        if (std::ranges::all_of(answer.crowded, is_crowded) && std::ranges::none_of(answer.free, is_crowded)) {
            return &answer.route;
        }
    }
    return nullptr;
}

const KnownRoutes::Route& KnownRoutes::Add(const Key& key, std::span<const int32_t> crowded,
                                           std::span<const int32_t> asked, Route route) {
    if (total_ >= MOST_ROUTES) Clear();
    ++total_;
    Answer answer{{}, {}, std::move(route)};
    for (const int32_t step : asked) {
        std::vector<int32_t>& list = std::ranges::binary_search(crowded, step) ? answer.crowded : answer.free;
        if (std::ranges::find(list, step) == list.end()) list.push_back(step);
    }
    return answers_[key].emplace_back(std::move(answer)).route;
}

void KnownRoutes::Clear() {
    if (total_ == 0) return;
    answers_.clear();
    total_ = 0;
}

}  // namespace framework
