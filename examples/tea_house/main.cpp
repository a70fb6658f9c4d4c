#include <cstdio>
#include <cstring>
#include <exception>
#include <filesystem>
#include <fstream>

#include "examples/tea_house/tea_house.h"

int main(int count, char** arguments) {
    try {
        if (count == 3 && std::strcmp(arguments[1], "--pack") == 0) {
            std::filesystem::create_directories(arguments[2]);
            for (const auto& [file, data] : tea_house::MakePackage()) {
                std::ofstream(std::filesystem::path(arguments[2]) / file, std::ios::binary)
                    .write(reinterpret_cast<const char*>(data.data()), static_cast<std::streamsize>(data.size()));
            }
            return 0;
        }
        return tea_house::Run(engine::ParseOptions({arguments + 1, arguments + count}));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
