// Sends page views to the service that counts them. There is none yet.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace library {

class AnalyticsTracker {
public:
    AnalyticsTracker() = delete;

    static void TrackPageView(bool /*packageName*/, std::string_view /*id*/, std::span<const std::string> /*path*/) {}
};

}  // namespace library
