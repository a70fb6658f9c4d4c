// What is wrong with the content, and where its author finds it.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace pack {

// A line of a source. As a default argument, `Place::Here()` is the line of the call.
struct Place {
    std::string file;
    int line = 0;  // 0: the whole file

    static Place Here(const char* file = __builtin_FILE(), int line = __builtin_LINE()) { return {file, line}; }
};

class SourceError : public std::runtime_error {
public:
    SourceError(const Place& place, std::string_view what)
        : std::runtime_error(place.file + (place.line > 0 ? ":" + std::to_string(place.line) : "") + ": " +
                             std::string(what)) {}
};

}  // namespace pack
