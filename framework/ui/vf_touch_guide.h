// The finger that shows a new player where to touch.
#pragma once

namespace framework {

class VfTouchGuide {
public:
    virtual ~VfTouchGuide() = default;

    void UpdateVisibility() {}  // there are no guides yet
};

}  // namespace framework
