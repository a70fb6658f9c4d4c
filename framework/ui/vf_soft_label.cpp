/*
 * Finds a soft button by its text: it counts as shown in each slot whose label equals its name.
 * Shows makes that test for all three methods, and SOFT_KEYS leads from the matching slot to the
 * key that is asked for or clicked.
 */
#include "framework/ui/vf_soft_label.h"

#include <array>

#include "library/app/canvas.h"

namespace framework {

namespace {

using library::Canvas;

struct SoftKey {
    int32_t slot, key;
};
constexpr std::array<SoftKey, 4> SOFT_KEYS = {{{Canvas::SOFT_KEY_1, Canvas::KEY_SOFT1},
                                               {Canvas::SOFT_KEY_2, Canvas::KEY_SOFT2},
                                               {Canvas::SOFT_KEY_3, Canvas::KEY_SOFT3},
                                               {Canvas::SOFT_KEY_4, Canvas::KEY_SOFT4}}};

bool Shows(const SoftKey& key, const SoftButton& button) {
    return Canvas::GetInstance().GetSoftLabel(key.slot) == button.Name();
}

}  // namespace

bool SoftButton::IsPush() const {
    for (const SoftKey& key : SOFT_KEYS) {
        if (Shows(key, *this) && Canvas::GetInstance().CheckKeyPulse(key.key)) return true;
    }
    return false;
}

bool SoftButton::IsShow() const {
    for (const SoftKey& key : SOFT_KEYS) {
        if (Shows(key, *this)) return true;
    }
    return false;
}

void SoftButton::Push() const {
    for (const SoftKey& key : SOFT_KEYS) {
        // The loop goes on after a match, so a label in two slots clicks both keys; one that is
        // not shown clicks none.
        if (Shows(key, *this)) Canvas::GetInstance().KeyClick(key.key);
    }
}

}  // namespace framework
