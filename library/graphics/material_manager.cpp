#include "library/graphics/material_manager.h"

#include <algorithm>
#include <string>

#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/shader_builder.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr int NO_STATE = -1;  // not made from a context's state
constexpr int FRAMES = 51, FRAMES_UNTICOLOR = 500;

uint64_t ImageId(const Image* image) { return image ? image->GetId() : 0; }

std::string ColorText(const engine::Colour& color) {
    return std::to_string(color.r) + "," + std::to_string(color.g) + "," + std::to_string(color.b) + "," +
           std::to_string(color.a);
}

std::string ArgumentText(const MaterialManager::Argument& argument) {
    const auto text = [](const auto& value) {
        if constexpr (std::is_same_v<std::decay_t<decltype(value)>, engine::Colour>) return ColorText(value);
        else return std::to_string(value);
    };
    return ":" + std::string(argument.name) + ":" + std::visit(text, argument.value);
}

}  // namespace

MaterialManager& MaterialManager::GetInstance() {
    static MaterialManager instance;
    return instance;
}

Material& MaterialManager::GetMaterial(const Graphics& g, Image* image, float alpha, bool white, bool clipRegion,
                                       int opaTransOrder) {
    const ShaderBuilder builder(g, image, alpha, white, clipRegion, opaTransOrder);
    const int name_id = builder.GetNameId();
    const uint32_t tint = name_id & ShaderBuilder::NAMEBIT_BLEND ? g.GetBlendColor() : 0;
    const int queue = g.GetRenderQueue();

    std::vector<Entry>& entries = materials_[ImageId(image)];
    for (const Entry& entry : entries) {
        if (entry.nameId != name_id || entry.tint != tint || entry.renderQueue != queue) continue;
        entry.material->NotAccessFrame = 0;
        return *entry.material;
    }

    const std::string& name = ShaderBuilder::GetName(name_id);
    const Shader* shader = ShaderManager::GetInstance().Find(name);
    if (!shader) shader = &ShaderManager::GetInstance().Regist(ShaderBuilder::ToShader(name_id));
    const auto material = std::make_shared<Material>(*shader, image);
    if (name_id & ShaderBuilder::NAMEBIT_BLEND) {
        material->tint_ = Graphics::ArgbToColor(tint);
        material->key_ += ":" + ColorText(*material->tint_);
    }
    if (queue != 0) material->key_ += (queue > 0 ? ",q+" : ",q") + std::to_string(queue);
    material->UntiColor = builder.IsUntiColor();
    material->SetRenderQueueOffset(queue);
    entries.push_back({name_id, tint, queue, material});
    return *material;
}

Material& MaterialManager::GetMaterial(const Graphics& g, Image* image, std::span<const engine::Colour> colors,
                                       bool clipRegion) {
    float alpha = 1;
    for (const engine::Colour& color : colors) {
        if (color.a >= 0.99f) continue;
        alpha = color.a;
        if (alpha >= 0.01f) break;
    }
    const bool white = std::ranges::all_of(
        colors, [](const engine::Colour& color) { return color.r >= 1 && color.g >= 1 && color.b >= 1; });
    return GetMaterial(g, image, alpha, white, clipRegion);
}

Material* MaterialManager::Find(const std::vector<Entry>& entries, std::string_view key) {
    const auto is_it = [&](const Entry& entry) { return entry.nameId == NO_STATE && entry.material->key_ == key; };
    const auto found = std::find_if(entries.begin(), entries.end(), is_it);
    if (found == entries.end()) return nullptr;
    found->material->NotAccessFrame = 0;
    return found->material.get();
}

Material& MaterialManager::GetMaterial(const Shader& shader, Image* image, std::span<const Argument> arguments) {
    std::string key = shader.name;
    for (const Argument& argument : arguments) key += ArgumentText(argument);
    std::vector<Entry>& entries = materials_[ImageId(image)];
    if (Material* material = Find(entries, key)) return *material;

    if (!ShaderManager::GetInstance().Find(shader.name)) ShaderManager::GetInstance().Regist(shader);
    const auto material = std::make_shared<Material>(shader, image);
    material->key_ = std::move(key);
    for (const auto& [name, value] : arguments) {
        engine::Colour tint = material->tint_.value_or(engine::Colour{1, 1, 1, 1});
        if (const auto* color = std::get_if<engine::Colour>(&value); color && name == "_BlendColor") {
            tint = {color->r, color->g, color->b, tint.a};
        } else if (const auto* alpha = std::get_if<float>(&value); alpha && name == "_BlendAlpha") {
            tint.a = *alpha;
        } else {
            continue;
        }
        material->tint_ = tint;
    }
    entries.push_back({NO_STATE, 0, 0, material});
    return *material;
}

Material& MaterialManager::GetMaterial(const Material& source, Image* image) {
    std::vector<Entry>& entries = materials_[ImageId(image)];
    if (Material* material = Find(entries, source.key_)) return *material;
    const auto material = std::make_shared<Material>(source.GetShader(), image);
    material->key_ = source.key_;
    material->tint_ = source.tint_;
    material->UntiColor = source.UntiColor;
    material->SetRenderQueueOffset(source.GetRenderQueueOffset());
    entries.push_back({NO_STATE, 0, 0, material});
    return *material;
}

void MaterialManager::RemoveInvalidMaterials() {
    for (auto image = materials_.begin(); image != materials_.end();) {
        std::vector<Entry>& entries = image->second;
        if (!entries.empty() && entries.front().material->IsBroken()) {
            for (const Entry& entry : entries) entry.material->Dispose();
            entries.clear();
        }
        for (std::size_t i = 0; i < entries.size(); ++i) {
            Material& material = *entries[i].material;
            if (++material.NotAccessFrame < (material.UntiColor ? FRAMES_UNTICOLOR : FRAMES)) continue;
            material.Dispose();
            entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(i));
            break;  // one per picture and call; those after it age from the next call on
        }
        image = entries.empty() ? materials_.erase(image) : std::next(image);
    }
}

void MaterialManager::Clear() {
    for (const auto& [image, entries] : materials_) {
        for (const Entry& entry : entries) entry.material->Dispose();
    }
    materials_.clear();
}

}  // namespace library
