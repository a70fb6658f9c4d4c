// What shines where the player touches.
#pragma once

namespace library {
class SurfaceBase;
}

namespace framework {

class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance() {
        static TouchEffectManager manager;
        return manager;
    }

    void RemoveSurface(const library::SurfaceBase& /*surface*/) {}  // there are no effects yet
};

}  // namespace framework
