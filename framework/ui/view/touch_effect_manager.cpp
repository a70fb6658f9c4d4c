/*
 * Keeps the running touch effects and reuses finished ones. effects_ holds those that run,
 * effectsBuffer_ all that were created for reuse. AddEffect takes an idle one or creates one, Draw
 * and Frame go through those that run, and the Remove methods share RemoveIf, which drops effects
 * from effects_ alone.
 */
#include "framework/ui/view/touch_effect_manager.h"

#include <algorithm>

#include "framework/core/types.h"
#include "library/app/touch/touch_component.h"
#include "library/io/log.h"

namespace framework {

using library::SurfaceBase;

TouchEffectManager& TouchEffectManager::GetInstance() {
    static TouchEffectManager manager;
    return manager;
}

// Assigning an empty manager drops both lists, while the static object itself stays usable.
void TouchEffectManager::Release() { GetInstance() = {}; }

VfTouchEffect& TouchEffectManager::AddEffect(SurfaceBase& surface, int32_t id, float x, float y,
                                             const library::TouchComponent* component, const VfTouchEffect::Arg& arg) {
    // A count of 1 means that only the buffer holds the effect, so it is not running and may be
    // set up anew.
    const auto idle = std::ranges::find_if(effectsBuffer_, [](const auto& effect) { return effect.use_count() == 1; });
    Add(idle != effectsBuffer_.end() ? *idle : effectsBuffer_.emplace_back(Types::TouchEffect.Create()));
    effects_.back()->Init(surface, id, x, y, component, arg);
    return *effects_.back();
}

void TouchEffectManager::Draw(library::Graphics& g) {
    for (std::size_t i = 0; i < effects_.size(); ++i) {
        try {
            // The copy keeps the effect alive during its own Draw, even if that changes the list;
            // the index stays usable where an iterator might not.
            const std::shared_ptr<VfTouchEffect> effect = effects_[i];
            effect->Draw(g);
        } catch (const std::exception& error) { library::Log::Swallowed("TouchEffect", error); }
    }
}

template <class Condition>
void TouchEffectManager::RemoveIf(Condition condition) {
    std::erase_if(effects_, [&](const std::shared_ptr<VfTouchEffect>& effect) { return condition(*effect); });
}

void TouchEffectManager::Frame() {
    // Frame returns true when the effect is over.
    RemoveIf([](VfTouchEffect& effect) { return effect.Frame(); });
}

void TouchEffectManager::RemoveEffect(int32_t index) { RemoveEffect(*library::At(effects_, index)); }

void TouchEffectManager::RemoveEffect(const VfTouchEffect& effect) {
    // Compares by address, so an equal effect elsewhere stays.
    RemoveIf([address = &effect](const VfTouchEffect& other) { return &other == address; });
}

void TouchEffectManager::RemoveSurface(const SurfaceBase& surface) {
    RemoveIf([&](const VfTouchEffect& effect) { return effect.surface_ == &surface; });
}

void TouchEffectManager::RemoveId(int32_t id) {
    RemoveIf([&](const VfTouchEffect& effect) { return effect.id_ == id; });
}

void TouchEffectManager::RemoveComponentId(const SurfaceBase& surface, int32_t componentId) {
    RemoveIf([&](const VfTouchEffect& effect) {
        // Matches whatever key carries this component id, while RemoveComponentKey wants the exact
        // key.
        return effect.surface_ == &surface && library::TouchComponent::GetId(effect.key_) == componentId;
    });
}

void TouchEffectManager::RemoveComponentKey(const SurfaceBase& surface, int64_t componentKey) {
    RemoveIf([&](const VfTouchEffect& effect) { return effect.surface_ == &surface && effect.key_ == componentKey; });
}

}  // namespace framework
