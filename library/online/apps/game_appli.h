// The maker's other apps.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace library {

struct GameAppli {
    static constexpr int32_t UNRELEASED = -1;  // as a date

    int32_t Pid = 0;
    std::string Language;  // "ja", "en"; empty: all
    std::string Name;
    std::string AndPkg;
    int32_t AndPrice = 0, AndDate = UNRELEASED;
    std::string IOSPkg, IOSId;
    int32_t IOSPrice = 0, IOSDate = UNRELEASED;

    bool IsReleaseAndroid() const { return AndDate != UNRELEASED; }
    bool IsReleaseIOS() const { return IOSDate != UNRELEASED; }
    bool IsReleasedHere() const;
    bool IsInThisLanguage() const;
};

struct AppList {
    int32_t date = 0;
    std::vector<GameAppli> apps;

    // A date, then a table whose first line has the numbers of its columns. No bytes give the date −1.
    static AppList Parse(std::span<const uint8_t> data);
};

}  // namespace library
