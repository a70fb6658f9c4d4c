#include "engine/system/log.h"

#include <cstdio>
#include <mutex>
#include <string>
#include <utility>

namespace engine {

namespace {

struct Log {
    std::recursive_mutex mutex;  // a sink may log itself
    LogSink sink;
};

// Never freed: threads may log until the very end of the process.
Log& TheLog() {
    static Log* const log = new Log;
    return *log;
}

}  // namespace

void LogLine(std::string_view line) {
    Log& log = TheLog();
    const std::lock_guard lock(log.mutex);
    if (log.sink) {
        log.sink(line);
        return;
    }
    const std::string whole = std::string(line) + '\n';
    std::fwrite(whole.data(), 1, whole.size(), stderr);
}

LogSink SetLogSink(LogSink sink) {
    Log& log = TheLog();
    const std::lock_guard lock(log.mutex);
    return std::exchange(log.sink, std::move(sink));
}

}  // namespace engine
