// The touch effects that run, on all surfaces. They are drawn above everything else.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/view/vf_touch_effect.h"

namespace framework {

class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance();
    static void Release();  // the surfaces go

    // The caller may still give it a speed. It is used again once it is over.
    VfTouchEffect& AddEffect(library::SurfaceBase& surface, int32_t id, float x, float y,
                             const library::TouchComponent* component, const VfTouchEffect::Arg& arg = {});
    void Add(std::shared_ptr<VfTouchEffect> effect) { effects_.push_back(std::move(effect)); }
    const std::vector<std::shared_ptr<VfTouchEffect>>& Effects() const { return effects_; }  // the oldest first

    void Draw(library::Graphics& g);
    void Frame();

    void Clear() { effects_.clear(); }
    void RemoveEffect(int32_t index);
    void RemoveEffect(const VfTouchEffect& effect);
    void RemoveSurface(const library::SurfaceBase& surface);
    void RemoveId(int32_t id);
    void RemoveComponentId(const library::SurfaceBase& surface, int32_t componentId);
    void RemoveComponentKey(const library::SurfaceBase& surface, int64_t componentKey);

private:
    template <class Condition>
    void RemoveIf(Condition condition);

    std::vector<std::shared_ptr<VfTouchEffect>> effects_;
    std::vector<std::shared_ptr<VfTouchEffect>> effectsBuffer_;  // all that were ever needed at once
};

}  // namespace framework
