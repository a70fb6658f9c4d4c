// A piece of work that the device does by itself, and whose text result is waited for.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "library/native/device_side.h"

namespace library {

class AsyncThread {
public:
    AsyncThread() = delete;

    // The method answers with an object that offers isRunning() and getResult(). For workers: the main
    // thread would stand still.
    static std::optional<std::string> CallStatic(JavaClassRef javaClass, std::string_view methodName,
                                                 const JValues& args);
};

}  // namespace library
