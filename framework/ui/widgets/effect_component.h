// The flash that a pressed button leaves: its picture swells a little and fades. It ends by itself.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/ui/widgets/picture_component.h"

namespace framework {

class EffectComponent : public PictureComponent {
public:
    enum class EffectTypes : int32_t { Diffusion };

    using PictureComponent::PictureComponent;
    const char* ClassName() const override { return "EffectComponent"; }

    // Centred on `pos`. The caller adds it to a form.
    static std::shared_ptr<EffectComponent> MakeDiffusion(std::string name, const library::PointF& pos, Picture image,
                                                          float scale, int32_t layer);

    EffectTypes Type = EffectTypes::Diffusion;
    int64_t Length = 0;  // ms

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;

private:
    int64_t time_ = 0;
};

}  // namespace framework
