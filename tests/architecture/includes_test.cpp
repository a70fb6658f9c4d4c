// Calls and includes go down only: game, framework, library, engine.

#include <gtest/gtest.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <string>

#include "tests/folders.h"

namespace {

constexpr std::array LAYERS = {"engine", "library", "framework", "game"};

TEST(Architecture, NoLayerIncludesAHigherOne) {
    int files = 0;
    for (std::size_t layer = 0; layer < LAYERS.size(); ++layer) {
        const std::filesystem::path folder = std::filesystem::path(tests::SourcePath()) / LAYERS[layer];
        if (!std::filesystem::exists(folder)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
            ++files;
            std::ifstream file(entry.path());
            for (std::string line; std::getline(file, line);) {
                for (std::size_t higher = layer + 1; higher < LAYERS.size(); ++higher) {
                    const std::string include = "#include \"" + std::string(LAYERS[higher]) + "/";
                    EXPECT_FALSE(line.starts_with(include)) << entry.path() << ": " << line;
                }
            }
        }
    }
    EXPECT_GT(files, 0);
}

}  // namespace
