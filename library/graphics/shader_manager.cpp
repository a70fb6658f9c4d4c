/*
 * Keeps drawing variants in one map for the whole program; registering a name again overwrites its
 * entry in place, so pointers from Find stay valid.
 */
#include "library/graphics/shader_manager.h"

namespace library {

ShaderManager& ShaderManager::GetInstance() {
    static ShaderManager instance;
    return instance;
}

const Shader* ShaderManager::Find(std::string_view name) const {
    const auto found = shaders_.find(std::string(name));
    return found == shaders_.end() ? nullptr : &found->second;
}

const Shader& ShaderManager::Regist(Shader shader) {
    // Copied, as `shader` itself is moved into the map.
    std::string name = shader.name;
    return shaders_.insert_or_assign(std::move(name), std::move(shader)).first->second;
}

}  // namespace library
