// The messages that pass at the edge of the play screen.
#pragma once

namespace framework {

class VfPopupMessageComponent {
public:
    virtual ~VfPopupMessageComponent() = default;

    static void ClearMessages() {}  // there are no messages yet
};

}  // namespace framework
