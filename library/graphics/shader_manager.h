// How a variant of drawing meets the picture, under its name.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/gpu.h"

namespace library {

struct Shader {
    std::string name;
    engine::PassState state;  // texture and tint come from the material
    int render_queue = 2000;  // lower ones are drawn earlier
};

class ShaderManager {
public:
    static constexpr int QUEUE_GEOMETRY = 2000, QUEUE_ALPHATEST = 2450, QUEUE_TRANSPARENT = 3000;

    static ShaderManager& GetInstance();

    const Shader* Find(std::string_view name) const;       // null: never registered
    const Shader& Regist(std::unique_ptr<Shader> shader);  // stays for the whole run, or until one of its name comes

private:
    std::unordered_map<std::string, std::unique_ptr<Shader>> shaders_;
};

}  // namespace library
