/*
 * Shows a picture that grows and fades for a set time and then removes itself. OnDraw advances the
 * clock and OnUpdate compares it with Length, so the end depends on the effect being drawn.
 */
#include "framework/ui/widgets/effect_component.h"

#include <algorithm>
#include <utility>

#include "library/graphics/graphics.h"
#include "library/types/graph.h"

namespace framework {

std::shared_ptr<EffectComponent> EffectComponent::MakeDiffusion(std::string name, const library::PointF& pos,
                                                                Picture image, float scale, int32_t layer) {
    auto effect = std::make_shared<EffectComponent>(std::move(name));
    effect->SetScale(scale);
    effect->SetImage(std::move(image));
    effect->SetLayer(layer);
    effect->SetPosition(pos);
    effect->Length = 400;
    return effect;
}

void EffectComponent::OnDraw(library::Graphics& g, float x, float y, float width, float height) {
    time_ += TakeTime();
    const float extent = std::max(width, height) * Scale();
    // An empty picture has no extent to divide by; its clock has already moved on, so it still
    // ends.
    if (extent <= 0) return;
    // The larger side grows by 2 units in all: an extent of 40 ends at 42/40 = 1.05.
    const float growth = library::Graph::Easing(1.0F, (extent + 2) / extent, static_cast<float>(Length),
                                                static_cast<float>(time_), 0.0F);
    // Falls from 160 at the start to 16 at 400 ms.
    const auto alpha = static_cast<int32_t>(160 - 18 * time_ / 50);
    g.PushRenderMode(library::Graphics::OP_ADD, alpha, 255 - alpha);
    DrawCentred(g, Image(), {x, y}, Scale() * growth);
    g.PopRenderMode();
}

void EffectComponent::OnUpdate() {
    if (time_ > Length) Dispose();
}

}  // namespace framework
