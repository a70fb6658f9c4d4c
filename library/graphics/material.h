// A shader variant with the picture it samples and its place in the order of drawing. Figures that share a
// material are drawn together.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "library/graphics/shader_manager.h"

namespace library {

class Image;

class Material : public std::enable_shared_from_this<Material> {
public:
    Material(const Shader& shader, Image* image);

    const Shader& GetShader() const { return shader_; }
    std::shared_ptr<Image> GetImage() const { return image_.lock(); }  // null: untextured, or gone
    bool HasImage() const { return has_image_; }

    // How to draw with it now; a texture that its picture made again is picked up.
    engine::PassState GetPassState() const;

    void SetRenderQueueOffset(int offset) { renderQueueOffset_ = offset; }
    int GetRenderQueueOffset() const { return renderQueueOffset_; }
    int GetRenderQueue() const { return shader_.render_queue + renderQueueOffset_; }

    void Dispose() { isDisposed_ = true; }
    bool IsDisposed() const { return isDisposed_; }
    bool IsBroken() const;  // disposed, or its picture is

    std::string key_;                     // under which the manager holds it
    std::optional<engine::Colour> tint_;  // the texture moves towards it by its alpha
    int NotAccessFrame = 0;               // since it was last looked up or drawn
    bool UntiColor = false;               // draws the texture as it is: no vertex colours

private:
    const Shader shader_;
    const std::weak_ptr<Image> image_;
    const bool has_image_;
    int renderQueueOffset_ = 0;
    bool isDisposed_ = false;
};

}  // namespace library
