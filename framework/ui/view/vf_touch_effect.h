// A short flourish where a finger has acted: the picture of the key or arrow grows and fades. The game derives its own
// class for further kinds.
#pragma once

#include <array>
#include <cstdint>

namespace library {
class Graphics;
class Seb;
class SurfaceBase;
class TouchComponent;
}  // namespace library

namespace framework {

class VfTouchEffect {
public:
    static constexpr int32_t ID_BUTTON = 0;

    struct Arg {
        library::Seb* seb = nullptr;  // of a package that stays loaded
        int32_t frame = 0;
        float scaleX = 1, scaleY = 1;
        std::array<int32_t, 4> values{};  // for the game's kinds
    };

    virtual ~VfTouchEffect() = default;

    void Init(library::SurfaceBase& surface, int32_t id, float x, float y, const library::TouchComponent* component,
              const Arg& arg);
    bool Frame();                             // moves it; true: it is over
    virtual void Draw(library::Graphics& g);  // in pixels of the screen

    library::SurfaceBase* surface_ = nullptr;
    float x_ = 0, y_ = 0;    // in its units
    float vx_ = 0, vy_ = 0;  // a second
    float ax_ = 0, ay_ = 0;  // a brake: it never turns back
    int64_t time_ = 0;       // of its start, ms
    int64_t key_ = 0;        // of the area that started it; 0: none did
    int32_t id_ = ID_BUTTON;
    Arg arg_;

private:
    int64_t lastFrameTime_ = 0;
};

}  // namespace framework
