#pragma once

#include <utility>

#include "library/app/application.h"

namespace framework {

class Macro {
public:
    Macro() = delete;

    // Runs a method on the main thread and waits for its result, or for its error.
    template <class Method>
    static auto Run(Method start) {
        return library::IApplication::RunOnUiThread(std::move(start));
    }
};

}  // namespace framework
