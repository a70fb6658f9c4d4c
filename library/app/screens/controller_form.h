// Explains how a controller moves the cursor on the screen. Shown once in a run.
#pragma once

#include <cstdint>

#include "library/app/screens/library_form_base.h"

namespace library {

class ControllerForm : public LibraryFormBase {
public:
    ControllerForm() : LibraryFormBase(FORMID_CONTROLLER) {}
    const char* ClassName() const override { return "ControllerForm"; }

    static void Start();  // nothing when it was shown before

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool OnTouchEvent(const TouchEvent& event) override;

private:
    static inline bool disp = false;  // it was shown

    int32_t frame_ = 0;
};

}  // namespace library
