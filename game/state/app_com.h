#pragma once

#include "framework/ui/vf_common_control.h"

namespace game {

// What the game does about events of the application and of its buildings.
class AppCom : public framework::VfCommonControl {
public:
    // Whether the town lies on the disk as it stands. If not, the player is asked whether to end all the same.
    static bool MayEnd();

    void OnEvent(const library::Id& event, int32_t value, const library::EventParams& params) override;
};

}  // namespace game
