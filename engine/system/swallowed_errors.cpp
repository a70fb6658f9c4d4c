#include "engine/system/swallowed_errors.h"

#include <algorithm>
#include <mutex>
#include <utility>

#include "engine/system/log.h"

namespace engine {

namespace {

constexpr std::size_t MOST_REPORTED_TEXTS = 200;  // an error whose text differs each time must not fill the memory

struct Reports {
    std::mutex mutex;
    int64_t count = 0;
    std::vector<std::string> texts;
};

// Never freed: threads may report until the very end of the process.
Reports& TheReports() {
    static Reports* const reports = new Reports;
    return *reports;
}

}  // namespace

void SwallowedErrors::Report(std::string text) {
    Reports& reports = TheReports();
    {
        const std::lock_guard lock(reports.mutex);
        ++reports.count;
        const bool is_known = std::ranges::find(reports.texts, text) != reports.texts.end();
        if (is_known || reports.texts.size() >= MOST_REPORTED_TEXTS) return;
        reports.texts.push_back(text);
    }
    LogLine(text);
}

int64_t SwallowedErrors::Count() {
    Reports& reports = TheReports();
    const std::lock_guard lock(reports.mutex);
    return reports.count;
}

std::vector<std::string> SwallowedErrors::Take() {
    Reports& reports = TheReports();
    const std::lock_guard lock(reports.mutex);
    reports.count = 0;
    return std::exchange(reports.texts, {});
}

}  // namespace engine
