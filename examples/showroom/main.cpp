// The showroom by itself: showroom --page 3, and all options of the game.

#include <charconv>
#include <cstdio>
#include <exception>
#include <string_view>
#include <vector>

#include "examples/showroom/showroom.h"

int main(int count, char** arguments) {
    int page = 1;
    std::vector<const char*> others;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        if (argument == "--page" && i + 1 < count) {
            const std::string_view number = arguments[++i];
            std::from_chars(number.data(), number.data() + number.size(), page);
        } else {
            others.push_back(arguments[i]);
        }
    }
    try {
        const engine::Options options = engine::ParseOptions(others);
        if (options.help) {
            std::printf("The showroom of Miyako.\n  --page N        begins with page N\n%s",
                        engine::OptionsHelp().c_str());
            return 0;
        }
        showroom::Showroom program(page);
        return engine::Run(program, options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
