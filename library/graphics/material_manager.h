// Hands out the materials: equal state gives the very same one, so that figures can be batched by it.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "library/graphics/material.h"

namespace library {

class Graphics;

class MaterialManager {
public:
    // Of a caller's own shader. The device knows the tint ("_BlendColor", "_BlendAlpha"); others are ignored.
    struct Argument {
        std::string_view name;
        std::variant<int, float, engine::Colour> value;
    };

    static MaterialManager& GetInstance();

    // For a figure drawn with the present state of the context; see ShaderBuilder for the rest.
    Material& GetMaterial(const Graphics& g, Image* image, float alpha, bool white = true, bool clipRegion = false,
                          int opaTransOrder = -1);
    // For vertices of these colours: the first translucent one counts for all.
    Material& GetMaterial(const Graphics& g, Image* image, std::span<const engine::Colour> colors,
                          bool clipRegion = false);
    Material& GetMaterial(const Shader& shader, Image* image, std::span<const Argument> arguments);
    Material& GetMaterial(const Material& source, Image* image);  // its copy for this picture

    void RemoveInvalidMaterials();  // once a frame: drops those of lost pictures and what nobody used for long
    void Clear();

private:
    // What tells the materials of one picture apart; the text key says the same for people.
    struct Entry {
        int nameId;  // NO_STATE: not made from a context's state
        uint32_t tint;
        int renderQueue;
        std::shared_ptr<Material> material;
    };

    static Material* Find(const std::vector<Entry>& entries, std::string_view key);

    std::unordered_map<uint64_t, std::vector<Entry>> materials_;  // by the id of their picture, 0 without one
};

}  // namespace library
