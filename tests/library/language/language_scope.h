// The game speaks another language until the end of the scope.
#pragma once

#include "library/io/config.h"
#include "library/language/language.h"

namespace library {

class LanguageScope {
public:
    explicit LanguageScope(int32_t language) : before_(Config::LANGUAGE) { Set(language); }
    ~LanguageScope() { Set(before_); }
    LanguageScope(const LanguageScope&) = delete;
    LanguageScope& operator=(const LanguageScope&) = delete;

private:
    static void Set(int32_t language) {
        Config::LANGUAGE = language;
        Language::InitStaticFields();
    }

    const int32_t before_;
};

}  // namespace library
