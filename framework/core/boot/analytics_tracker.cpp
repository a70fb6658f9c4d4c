#include "framework/core/boot/analytics_tracker.h"

#include "library/online/analytics_tracker.h"

namespace framework {

void AnalyticsTracker::TrackPageView(bool packageName, std::span<const std::string> path) {
    TrackPageViewId(packageName, PROPERTY_ID, path);
}

void AnalyticsTracker::TrackPageViewId(bool packageName, std::string_view id, std::span<const std::string> path) {
    std::string page;
    for (const std::string& part : path) page += (&part == path.data() ? "" : "/") + part;
    library::AnalyticsTracker::TrackPageView(packageName, id, {&page, 1});
}

}  // namespace framework
