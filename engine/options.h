// The command line.
#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace engine {

struct Options {
    int width = 1280, height = 720;
    std::string data_folder;    // empty: the player's own folder for such files
    std::string assets_folder;  // empty: the one beside the program
    std::string language;       // "ja" or "en"; empty: as the settings say
    uint64_t seed = 0;          // 0: another one each time
    bool fixed_clock = false;
    bool headless = false;
    bool unpainted = false;  // nothing is drawn, which is much quicker
    int frames = 0;          // ends after so many; 0 runs on
    std::string input_file;
    std::string shot_file;  // picture of the last frame
    bool help = false;
};

// `arguments` without the program's name. Throws std::invalid_argument with a sentence for the player.
Options ParseOptions(std::span<const char* const> arguments);

std::string OptionsHelp();

// "ja" when LC_ALL, LC_MESSAGES or LANG, the first that is set, asks for Japanese; else "en".
std::string GetSystemLanguage();

}  // namespace engine
