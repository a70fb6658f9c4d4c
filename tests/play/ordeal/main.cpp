#include <algorithm>
#include <cstdio>
#include <exception>
#include <string>
#include <vector>

#include "engine/system/log.h"
#include "tests/play/ordeal/ordeals.h"

namespace {

constexpr const char* HELP =
    R"(ordeal damage [COUNT [FIRST SEED [FILE]...]]   damaged saves of a late town, or these, are refused or play on
ordeal kills [COUNT]                           a game that is killed while it saves loses nothing
ordeal accidents [COUNT [SEED]]                nor does one that is killed at any moment of a play
ordeal careless [COUNT [SEED]]                 random presses and drags in whole towns bring no error
ordeal loads [COUNT]                           loading again and again takes no more memory
ordeal play [LAND [SEED]]                      the frames and the memory of a whole play; all its autosaves load
ordeal raids [COUNT [SEED [PLAYS]]]            each raid that a careful player is asked to fight can be won on that day
)";

}  // namespace

int main(int count, char** arguments) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    engine::SetLogSink([](std::string_view) {});
    const std::string name = count > 1 ? arguments[1] : "";
    const auto number = [&](int index, int otherwise) {
        return index + 2 < count ? std::stoi(arguments[index + 2]) : otherwise;
    };
    const auto get_files = [&](int first) {
        return std::vector<std::string>(arguments + std::min(count, first), arguments + count);
    };
    try {
        if (name == "damage") return !ordeal::DamageSaves(number(0, 100'000), number(1, 0), get_files(4));
        if (name == "kills") return !ordeal::KillWhileSaving(number(0, 1000));
        if (name == "accidents") return !ordeal::KillWhilePlaying(number(0, 2000), number(1, 1));
        if (name == "careless") return !ordeal::PlayCarelessly(number(0, 200), number(1, 1));
        if (name == "loads") return !ordeal::LoadOverAndOver(number(0, 100));
        if (name == "play") return !ordeal::TimeWholePlay(number(0, 0), number(1, 1));
        if (name == "raids") return !ordeal::FightOfferedRaids(number(0, 100), number(1, 1), number(2, 2));
        std::fputs(HELP, stderr);
    } catch (const std::exception& error) { std::fprintf(stderr, "%s\n", error.what()); }
    return 2;
}
