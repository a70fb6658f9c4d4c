/*
 * Turns the command line into an Options value and finds the system's language. ParseOptions walks
 * the arguments from left to right and hands numbers, sizes and clocks to small parsers, which
 * throw std::invalid_argument with a sentence to show. Paths are stored as given and not looked
 * at. GetSystemLanguage reads the environment alone and plays no part in the parsing.
 */
#include "engine/options.h"

#include <charconv>
#include <cstdlib>
#include <stdexcept>
#include <string_view>

namespace engine {

namespace {

// from_chars takes no leading space or plus sign and stops at the first character that does not
// fit. So "12a" fails because its end is not reached, an empty text or an overflow by the error,
// and "-5" for --frames by the range. Both limits are allowed.
template <class T>
T ParseNumber(std::string_view option, std::string_view text, T smallest, T largest) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || value < smallest || value > largest) {
        throw std::invalid_argument(std::string(option) + " takes a whole number from " + std::to_string(smallest) +
                                    " to " + std::to_string(largest) + ", not \"" + std::string(text) + "\".");
    }
    return value;
}

void ParseSize(std::string_view text, Options& options) {
    // "1280x720" splits at 4 into "1280" and "720". A second x stays in the height, which
    // ParseNumber then refuses.
    const std::size_t cross = text.find('x');
    if (cross == std::string_view::npos) throw std::invalid_argument("--size takes a size such as 1280x720.");
    options.width = ParseNumber("--size", text.substr(0, cross), 64, 16384);
    options.height = ParseNumber("--size", text.substr(cross + 1), 64, 16384);
}

void ParseClock(std::string_view text, Options& options) {
    if (text != "fixed" && text != "real") throw std::invalid_argument("--clock takes fixed or real.");
    options.fixed_clock = text == "fixed";
}

}  // namespace

// An option given twice keeps its last value. --help does not end the walk, so a wrong argument
// after it still throws.
Options ParseOptions(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        // Takes the next argument and moves i onto it, so that the loop does not read it as an
        // option. Call it at most once for each option.
        const auto value = [&]() -> std::string_view {
            if (i + 1 >= arguments.size()) throw std::invalid_argument(std::string(name) + " needs a value.");
            return arguments[++i];
        };
        if (name == "--help" || name == "-h") {
            options.help = true;
        } else if (name == "--headless") {
            options.headless = true;
        } else if (name == "--unpainted") {
            options.unpainted = true;
        } else if (name == "--size") {
            ParseSize(value(), options);
        } else if (name == "--clock") {
            ParseClock(value(), options);
        } else if (name == "--language") {
            options.language = value();
            if (options.language != "ja" && options.language != "en") {
                throw std::invalid_argument("--language takes ja or en.");
            }
        } else if (name == "--seed") {
            // The type is named because 0 and UINT64_MAX would deduce two different ones.
            options.seed = ParseNumber<uint64_t>(name, value(), 0, UINT64_MAX);
        } else if (name == "--frames") {
            options.frames = ParseNumber(name, value(), 0, INT32_MAX);
        } else if (name == "--data") {
            options.data_folder = value();
        } else if (name == "--assets") {
            options.assets_folder = value();
        } else if (name == "--input") {
            options.input_file = value();
        } else if (name == "--shot") {
            options.shot_file = value();
        } else {
            throw std::invalid_argument("There is no option " + std::string(name) + "; --help lists them.");
        }
    }
    return options;
}

std::string GetSystemLanguage() {
    for (const char* const name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* const value = std::getenv(name);
        // Set but empty counts as unset. LC_ALL=C with LANG=ja_JP.UTF-8 gives "en", for the first
        // one with a value decides.
        if (value && *value) return std::string_view(value).starts_with("ja") ? "ja" : "en";
    }
    return "en";
}

// Written by hand: a new option in ParseOptions needs its line here too.
std::string OptionsHelp() {
    return R"(  --size WxH      size of the window (1280x720)
  --data DIR      where saves and settings are kept
  --assets DIR    where the game's own files lie
  --language L    ja or en, in place of the system's; a choice on the title still holds
  --seed N        repeats the chances of a run; 0 for new ones
  --clock fixed   time advances by frames instead of the real time
  --headless      off screen and silent
  --unpainted     pictures stay black, and a long input file plays much sooner
  --frames N      ends after N frames
  --input FILE    plays what the file says, one step a line:
                  wait N, tap X Y, drag X1 Y1 X2 Y2 N, key NAME, text WORDS, shot FILE, quit
  --shot FILE     saves the last frame as a PNG picture
  --help          shows this
)";
}

}  // namespace engine
