#include <cstdio>
#include <exception>

#include "examples/stage/stage.h"

int main(int count, char** arguments) {
    try {
        return stage::Run(engine::ParseOptions({arguments + 1, arguments + count}));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
