// The program that ./play starts.

#include <cstdio>
#include <exception>
#include <stdexcept>

#include "engine/system/files.h"
#include "game/program.h"

namespace {

void CheckAssets(const std::string& folder) {
    if (!folder.empty() && !engine::OpenAssets(folder)->Exists("com.dat")) {
        throw std::invalid_argument("--assets takes the folder of the game's files, and " + folder + " has none.");
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        engine::Options options = engine::ParseOptions({arguments + 1, arguments + count});
        if (options.help) {
            std::printf("Miyako, a game of a town.\n%s", engine::OptionsHelp().c_str());
            return 0;
        }
        CheckAssets(options.assets_folder);
        if (options.language.empty()) options.language = engine::GetSystemLanguage();
        return engine::Run(*game::MakeProgram(), options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
