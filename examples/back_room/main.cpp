#include <cstdio>
#include <exception>

#include "engine/host.h"
#include "framework/core/boot/vf_main.h"
#include "library/app/application_program.h"
#include "examples/back_room/back_room.h"

int main(int count, char** arguments) {
    try {
        back_room::Register();
        library::ApplicationProgram program([] { return std::make_unique<framework::VfMain>(); });
        return engine::Run(program, engine::ParseOptions({arguments + 1, arguments + count}));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
