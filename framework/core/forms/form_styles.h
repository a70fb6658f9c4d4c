#pragma once

#include <cstdint>

namespace framework {

// The part that a form plays. It decides what the form hides, where it is drawn and which engine it starts with.
enum class FormStyles : int32_t {
    Boot,
    Title,
    Game,
    Action,
    Dialog,      // a window in the middle of the view
    FullDialog,  // fills the view
    Popup        // lets the forms below be seen
};

}  // namespace framework
