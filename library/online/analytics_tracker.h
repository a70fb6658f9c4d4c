// Sends page views to the service that counts them, one by one on a thread of its own. Those not yet sent are kept in
// the settings. While no service is set, nothing is counted or kept. Any thread.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace library {

class AnalyticsTracker {
public:
    AnalyticsTracker() = delete;

    static void Setup();  // at the start; the very first one tells how the game was installed
    static void TrackPageView(bool packageName, std::string_view id, std::span<const std::string> path);
    static void DispatchPageView();  // sends up to the first that fails
};

}  // namespace library
