// A language and, mostly, its country.
#pragma once

#include <string>
#include <utility>

namespace library {

class JLocale {
public:
    explicit JLocale(std::string language, std::string country = "")
        : language_(std::move(language)), country_(std::move(country)) {}
    static JLocale GetDefault();  // the device's, as it was at the first call
    static void ForgetDefault();  // for tests: the device is asked again

    const std::string& GetLanguage() const { return language_; }
    const std::string& GetCountry() const { return country_; }
    std::string ToString() const { return country_.empty() ? language_ : language_ + "-" + country_; }
    bool operator==(const JLocale&) const = default;

    static const JLocale CANADA;
    static const JLocale CANADA_FRENCH;
    static const JLocale CHINA;
    static const JLocale CHINESE;
    static const JLocale ENGLISH;
    static const JLocale FRANCE;
    static const JLocale FRENCH;
    static const JLocale GERMAN;
    static const JLocale GERMANY;
    static const JLocale ITALIAN;
    static const JLocale ITALY;
    static const JLocale JAPAN;
    static const JLocale JAPANESE;
    static const JLocale KOREA;
    static const JLocale KOREAN;
    static const JLocale PRC;
    static const JLocale ROOT;
    static const JLocale SIMPLIFIED_CHINESE;
    static const JLocale TAIWAN;
    static const JLocale TRADITIONAL_CHINESE;
    static const JLocale UK;
    static const JLocale US;

private:
    std::string language_;
    std::string country_;
};

}  // namespace library
