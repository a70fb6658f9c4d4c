// The maker's logo, which comes and goes in three seconds before anything else is shown. Whoever shows it
// draws it in every frame until it IsDisposed, 60 times a second.
#pragma once

#include <cstdint>
#include <functional>

namespace library {

class SplashScreen {
public:
    static constexpr int32_t FRAME_RATE = 60;
    static inline std::function<void()> OnFinishedMethod;  // called once it is over

    void Draw();  // a whole frame
    bool IsDisposed() const { return isDisposed_; }

private:
    void DrawLogo(int64_t time) const;

    int64_t beginTime_ = 0;  // milliseconds; 0: not drawn yet
    bool isDisposed_ = false;
};

}  // namespace library
