// How a variant of drawing meets the picture below it, under its name.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/gpu/gpu.h"

namespace library {

struct Shader {
    std::string name;
    engine::PassState state;  // texture and tint come from the material
    int render_queue = 2000;  // lower ones are drawn earlier
};

class ShaderManager {
public:
    static constexpr int QUEUE_GEOMETRY = 2000;
    static constexpr int QUEUE_ALPHATEST = 2450;
    static constexpr int QUEUE_TRANSPARENT = 3000;

    static ShaderManager& GetInstance();

    const Shader* Find(std::string_view name) const;  // null: never registered
    const Shader& Regist(Shader shader);              // in place of one of its name

private:
    std::unordered_map<std::string, Shader> shaders_;
};

}  // namespace library
