#pragma once

#include "framework/core/forms/vf_form_base.h"

namespace framework {

// Holds the forms below it up.
class WaitForm : public VfFormBase {
public:
    WaitForm() : VfFormBase(FormStyles::Dialog) {}
    const char* ClassName() const override { return "WaitForm"; }

    int32_t wait_ = 0;  // for whoever opens it
};

}  // namespace framework
