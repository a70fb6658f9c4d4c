#include "library/graphics/material.h"

#include "library/graphics/image.h"

namespace library {

Material::Material(const Shader& shader, Image* image)
    : key_(shader.name),
      shader_(shader),
      image_(image ? image->weak_from_this() : std::weak_ptr<Image>()),
      has_image_(image != nullptr) {}

engine::PassState Material::GetPassState() const {
    engine::PassState state = shader_.state;
    if (!has_image_) return state;
    const std::shared_ptr<Image> image = GetImage();
    if (image) image->CheckUse();  // it may have given its texture up since the figures were batched
    if (image && image->GetImage()) {
        state.texture = image->GetImage()->Id();
        state.tint = tint_;
    } else {  // nothing rather than a plain white figure
        state.colour_write = state.depth_write = false;
        state.stencil = engine::StencilUse::Off;
    }
    return state;
}

bool Material::IsBroken() const {
    if (isDisposed_) return true;
    if (!has_image_) return false;
    const std::shared_ptr<Image> image = GetImage();
    return !image || image->IsDisposed();
}

}  // namespace library
