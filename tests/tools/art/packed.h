#pragma once

#include "library/media/resource_manager.h"
#include "tools/packer/disk.h"
#include "tests/folders.h"

namespace art {

// A package as the build has made it.
inline std::shared_ptr<library::ResourceManager> LoadPacked(const std::string& name) {
    const std::string bytes = pack::ReadText(tests::BuildPath("assets/") + name + ".dat");
    auto package = library::ResourceManager::Create();
    package->Load(std::vector<uint8_t>(bytes.begin(), bytes.end()));
    return package;
}

}  // namespace art
