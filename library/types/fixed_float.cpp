/*
 * Turns hundredths into text and back, and stores them in a stream as one long. Parse and TryParse
 * share ParseFixed: on unreadable text Parse throws, while TryParse sets 0 and returns false.
 */
#include "library/types/fixed_float.h"

#include <charconv>
#include <optional>

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

// A decimal int32 with blanks around it and one sign in front.
std::optional<int32_t> ParseNumber(std::string_view text) {
    text = Trim(text);
    // from_chars accepts a minus but no plus. "+-5" keeps its plus and so fails.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up: an empty text, "12a" or a number beyond int32 gives nothing.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

std::optional<FixedFloat> ParseFixed(std::string_view text) {
    const std::size_t point = text.find('.');
    const std::string_view whole = text.substr(0, point);
    std::optional<int32_t> hundredths = 0;
    if (point != std::string_view::npos) {
        const std::string_view rest = text.substr(point + 1);
        // Whatever follows a second point is ignored: "1.05.7" reads as 1.05.
        hundredths = ParseNumber(rest.substr(0, rest.find('.')));
    }
    const std::optional<int32_t> number = ParseNumber(whole);
    if (!number || !hundredths) return std::nullopt;
    // In "-0.05" the whole part parses to 0 and loses its sign, so the sign is taken from the text
    // and put on the 5.
    const bool negative = Trim(whole).starts_with('-');  // also in front of a 0
    return FixedFloat(*number, negative && *hundredths > 0 ? -*hundredths : *hundredths);
}

}  // namespace

std::string FixedFloat::ToString() const {
    const int32_t decimal = Abs(Decimal());
    // The sign is written apart, because -5 / 100 is 0: -5 becomes "-0.05".
    return (value_ < 0 ? "-" : "") + std::to_string(Abs(value_ / 100)) + (decimal <= 9 ? ".0" : ".") +
           std::to_string(decimal);
}

FixedFloat FixedFloat::Parse(std::string_view s) {
    const std::optional<FixedFloat> result = ParseFixed(s);
    if (!result) throw FormatError("no decimal number: " + std::string(s));
    return *result;
}

bool FixedFloat::TryParse(std::string_view s, FixedFloat& result) {
    const std::optional<FixedFloat> parsed = ParseFixed(s);
    result = parsed.value_or(FixedFloat());
    return parsed.has_value();
}

void FixedFloat::Serialize(OutputStream& stream) const { StreamUtil::WriteLong(stream, value_); }

void FixedFloat::Deserialize(InputStream& stream) { value_ = StreamUtil::ReadLong(stream); }

}  // namespace library
