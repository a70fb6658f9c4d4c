// The program that ./play starts.

#include <cstdio>
#include <exception>

#include "game/program.h"

int main(int count, char** arguments) {
    try {
        engine::Options options = engine::ParseOptions({arguments + 1, arguments + count});
        if (options.help) {
            std::printf("Miyako, a game of a town.\n%s", engine::OptionsHelp().c_str());
            return 0;
        }
        if (options.language.empty()) options.language = engine::GetSystemLanguage();
        return engine::Run(*game::MakeProgram(), options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
