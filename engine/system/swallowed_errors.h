// Errors that were caught so that the game can go on. The player sees nothing of them, so they are counted: they
// fail a test, and a headless run ends with a code other than 0. Any thread.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class SwallowedErrors {
public:
    SwallowedErrors() = delete;

    // Writes the text to the log unless it was reported before, since a broken screen fails in every frame.
    static void Report(std::string text);
    static int64_t Count();
    // The different texts since the last call, oldest first. The count begins again.
    static std::vector<std::string> Take();
};

}  // namespace engine
