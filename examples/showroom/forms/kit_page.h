// A page that shows a form of the framework as a game would: over the whole window, with the pad as the window's shape
// has it. When the form has ended, the showroom is seen again.
#pragma once

#include <functional>
#include <memory>

#include "examples/showroom/page.h"

namespace framework {
class VfFormBase;
}

namespace showroom {

// A dialog draws into 240 × 240 in the middle of the view. With `debug` the pad has the developer's keys.
std::unique_ptr<Page> MakeKitPage(std::function<std::shared_ptr<framework::VfFormBase>()> make, bool debug = false);

// The form is alone on the stack, as a game's main screen is: only then the wheel zooms. It ends by leaving.
std::unique_ptr<Page> MakeMainKitPage(std::function<std::shared_ptr<framework::VfFormBase>()> make);
bool LeaveMainKitPage();

}  // namespace showroom
