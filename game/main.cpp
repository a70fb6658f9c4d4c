// The program that ./play starts. Until the game has its own first screen, it opens the showroom.

#include <cstdio>
#include <exception>
#include <vector>

#include "library/io/config.h"
#include "examples/showroom/showroom.h"

int main(int count, char** arguments) {
    try {
        const engine::Options options = engine::ParseOptions({arguments + 1, arguments + count});
        if (options.help) {
            std::printf("Miyako, a game of a town.\n%s", engine::OptionsHelp().c_str());
            return 0;
        }
        library::Config::PRINT = false;  // the log is for developers
        showroom::Showroom program;
        return engine::Run(program, options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
