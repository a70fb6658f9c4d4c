// Puts the game view on the screen.
#pragma once

#include "library/app/surface_manager_base.h"

namespace framework {

class SurfaceManager : public library::SurfaceManagerBase {
public:
    static void Setup();  // once; later calls do nothing

    void AdjustSurfaceLayout() override;
    void DrawComponents(library::Graphics& /*g*/) override {}

    static inline bool StatusBar = true;  // the device's own bar stays visible while it is held upright
};

}  // namespace framework
