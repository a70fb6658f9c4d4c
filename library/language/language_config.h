// What the file config.inf of the language archive says about the languages: which come first, and what the
// player may do with them. For a language that it does not name, the build decides.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class LanguageConfig {
public:
    enum Flag : int32_t {
        Disable = 4,  // not offered
        Create = 2,   // packs may be made
        Switch = 1,   // the player may choose it
        Empty = 255   // not set
    };

    struct Settings {
        Settings(std::string_view code, int32_t priority, int32_t flag);
        bool Check(Flag flag) const { return (flag_ & flag) != 0; }

        std::string code_;  // in lower case
        int32_t priority_;  // −1: not set
        int32_t flag_;
    };

    void Load(std::span<const uint8_t> src);  // throws a FormatError with the line
    Settings GetLanguageSettings(std::string_view code) const;

    static bool TryReadInt(std::string_view value, int32_t& v);
    static bool TryReadFlag(std::string_view value, int32_t& v);

    int32_t version_ = 0;
    int32_t flag_ = Empty;            // of every language without its own
    std::vector<Settings> settings_;  // in the order of the file
    bool switchable_ = false;         // the player has a choice
    bool creatable_ = false;
    bool enable_ = false;  // there is a language archive
};

}  // namespace library
