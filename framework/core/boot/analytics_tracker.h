// Counts the pages that players look at.
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace framework {

class AnalyticsTracker {
public:
    AnalyticsTracker() = delete;

    static inline std::string PROPERTY_ID;  // the account that counts; empty: nobody does

    static void TrackPageView(bool packageName, std::span<const std::string> path);
    static void TrackPageViewId(bool packageName, std::string_view id, std::span<const std::string> path);
    static void DispatchPageView() {}  // the library sends by itself
};

}  // namespace framework
