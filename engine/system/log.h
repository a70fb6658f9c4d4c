// One line for the developer, from any thread.
#pragma once

#include <functional>
#include <string_view>

namespace engine {

using LogSink = std::function<void(std::string_view line)>;

void LogLine(std::string_view line);

// Standard error until a sink is set; an empty sink restores that. Returns the sink before.
LogSink SetLogSink(LogSink sink);

}  // namespace engine
