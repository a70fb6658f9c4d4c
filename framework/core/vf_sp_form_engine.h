// The screen on which a player sends saves and errors to the support.
#pragma once

#include <exception>

#include "framework/core/form_engine.h"

namespace framework {

class VfSpFormEngine : public FormEngine {
public:
    static void Show(const std::exception_ptr& /*error*/ = nullptr) {}  // there is no such screen yet
};

}  // namespace framework
