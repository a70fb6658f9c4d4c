// A new empty folder that is gone at the end of the scope.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace engine {

class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "miyako-test-XXXXXX").string();
        if (::mkdtemp(name.data())) path = name;
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    std::string path;
};

}  // namespace engine
