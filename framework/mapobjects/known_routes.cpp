#include "framework/mapobjects/known_routes.h"

#include <string_view>

namespace framework {

namespace {

constexpr std::size_t MOST_ROUTES = 20'000;  // some 6 MB

}  // namespace

std::size_t KnownRoutes::Hash::operator()(const Key& key) const {
    const auto* const bytes = reinterpret_cast<const char*>(key.data());
    return std::hash<std::string_view>()({bytes, key.size() * sizeof(int32_t)});
}

const KnownRoutes::Route* KnownRoutes::Find(const Key& key) const {
    const auto found = routes_.find(key);
    return found == routes_.end() ? nullptr : &found->second;
}

const KnownRoutes::Route& KnownRoutes::Add(const Key& key, Route route) {
    if (routes_.size() >= MOST_ROUTES) Clear();
    return routes_.insert_or_assign(key, std::move(route)).first->second;
}

}  // namespace framework
