// The engine of title screens.
#pragma once

#include "framework/core/form_engine.h"

namespace framework {

class VfTitleFormEngine : public FormEngine {};

}  // namespace framework
