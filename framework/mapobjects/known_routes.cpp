#include "framework/mapobjects/known_routes.h"

#include <string_view>

namespace framework {

namespace {

constexpr std::size_t MOST_ROUTES = 20'000;  // some 6 MB

}  // namespace

std::size_t KnownRoutes::Hash::operator()(const Key& key) const {
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(key.data()), sizeof(key)});
}

const KnownRoutes::Route& KnownRoutes::Add(const Key& key, const std::vector<Step>& steps, Route route) {
    if (total_ >= MOST_ROUTES) Clear();
    ++total_;
    return answers_[key].emplace_back(Answer{steps, std::move(route)}).route;
}

void KnownRoutes::Clear() {
    if (total_ == 0) return;
    answers_.clear();
    total_ = 0;
}

}  // namespace framework
