/*
 * Draws ids from RegistId, once per run, until that of EVT_BUILD_DESTRUCT is taken.
 */
#include "framework/ui/vf_common_control.h"

#include <utility>

namespace framework {

void VfCommonControl::RegistEvents() {
    static bool is_done = false;
    if (std::exchange(is_done, true)) return;
    while (RegistId() < EVT_BUILD_DESTRUCT) {}
}

}  // namespace framework
