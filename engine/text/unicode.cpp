/*
 * Normalizes texts and formats numbers with ICU. Texts come in as UTF-8, pass through ICU's own
 * strings and leave as UTF-8. ICU reports errors in a status, which Check turns into
 * std::invalid_argument.
 */
#include "engine/text/unicode.h"

#include <unicode/decimfmt.h>
#include <unicode/normalizer2.h>

#include <stdexcept>

namespace engine {

namespace {

void Check(UErrorCode status) {
    if (U_FAILURE(status)) throw std::invalid_argument(u_errorName(status));
}

std::string ToText(const icu::UnicodeString& text) {
    std::string result;
    return text.toUTF8String(result);
}

template <class Number>
std::string Format(Number number, std::string_view pattern, const std::string& country) {
    UErrorCode status = U_ZERO_ERROR;
    // ICU calls do nothing once the status holds a failure, so one Check after the last of them
    // covers country and pattern alike.
    const icu::DecimalFormatSymbols signs(icu::Locale::forLanguageTag(country, status), status);
    icu::DecimalFormat format(icu::UnicodeString::fromUTF8(pattern), signs, status);
    Check(status);
    // Halves go away from zero: with the pattern "0", 2.5 becomes 3. ICU's default would round to
    // the even 2.
    format.setRoundingMode(icu::DecimalFormat::kRoundHalfUp);
    icu::UnicodeString text;
    return ToText(format.format(number, text));
}

}  // namespace

std::string Normalize(std::string_view text, NormalForm form) {
    const bool is_plain = form == NormalForm::C || form == NormalForm::D;
    const bool is_joined = form == NormalForm::C || form == NormalForm::KC;
    UErrorCode status = U_ZERO_ERROR;
    // "nfc" and "nfkc" name the rules, and the mode picks the direction: "nfc" with decompose
    // gives form D. ICU owns the instance.
    const icu::Normalizer2* const rules = icu::Normalizer2::getInstance(
        nullptr, is_plain ? "nfc" : "nfkc", is_joined ? UNORM2_COMPOSE : UNORM2_DECOMPOSE, status);
    Check(status);
    const icu::UnicodeString result = rules->normalize(icu::UnicodeString::fromUTF8(text), status);
    Check(status);
    return ToText(result);
}

// Kept apart from double, which can't hold every whole number above 2^53.
std::string FormatNumber(int64_t number, std::string_view pattern, const std::string& country) {
    return Format(number, pattern, country);
}

std::string FormatNumber(double number, std::string_view pattern, const std::string& country) {
    return Format(number, pattern, country);
}

}  // namespace engine
