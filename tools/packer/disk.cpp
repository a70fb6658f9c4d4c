/*
 * Reads a whole file into a string, writes a map of named byte arrays below a folder, and runs a
 * program's body so that an exception becomes a message and exit code 1.
 */
#include "tools/packer/disk.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "tools/packer/source_error.h"

namespace pack {

std::string ReadText(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw SourceError({path}, "cannot be read");
    return {std::istreambuf_iterator<char>(file), {}};
}

void WriteFiles(const std::string& folder, const Files& files) {
    for (const auto& [name, bytes] : files) {
        const std::filesystem::path path = std::filesystem::path(folder) / name;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream file(path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        // Flushed before the test, because buffered bytes may fail only when they are written out,
        // for instance on a full disk.
        if (!file.flush()) throw SourceError({path}, "cannot be written");
    }
}

int RunProgram(int count, char** arguments, const std::function<void(std::span<const std::string>)>& program) {
    try {
        // Skips the first argument, the program's own name.
        program(std::vector<std::string>(arguments + 1, arguments + count));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

}  // namespace pack
