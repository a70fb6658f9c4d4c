// Bits of paper that flutter down over its rectangle.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/widgets/component_base.h"

namespace framework {

class ConfettiComponent : public ComponentBase {
public:
    struct Confetti {
        int32_t X, Y;   // within the component
        int32_t Color;  // a frame of the sprite set
        int32_t Frame;  // of its fluttering, 0 to 59
        bool Flip;
    };

    using ComponentBase::ComponentBase;
    const char* ClassName() const override { return "ConfettiComponent"; }

    void AddConfetti(int32_t x, int32_t y);
    void MakeConfettis();  // a burst above its whole width, which thins out as it falls in
    const std::vector<Confetti>& Confettis() const { return confettis_; }

    bool Fade = true;  // at the bottom

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;

private:
    std::vector<Confetti> confettis_;
};

}  // namespace framework
