/*
 * Reads a text of alternating names and values into a map and returns the values as strings or
 * numbers. The constructor calls GetBundleString in turn for a name and a value, each time from
 * the position that the last call returned. Values stay text until a getter parses them. Getters
 * without a fallback throw for an unknown name.
 */
#include "library/media/bundle.h"

#include <algorithm>
#include <array>

#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

// The length of the separator that `text` begins with, 0 for none.
std::size_t SeparatorLength(std::string_view text) {
    // The last one is the wide space, which takes several bytes in UTF-8, so the length is
    // returned and not just a yes or no.
    constexpr std::array<std::string_view, 4> SEPARATORS = {" ", ",", "=", "　"};
    const auto found = std::ranges::find_if(SEPARATORS, [&](auto separator) { return text.starts_with(separator); });
    return found == SEPARATORS.end() ? 0 : found->size();
}

template <class Number, class Parse>
Number ParseOr(const std::map<std::string, std::string, std::less<>>& data, std::string_view key, Number fallback,
               Parse parse) {
    const auto found = data.find(key);
    if (found == data.end()) return fallback;
    // A value that cannot be parsed counts like a missing one, as far as the parser reports it
    // with Error.
    try {
        return parse(found->second);
    } catch (const Error&) { return fallback; }
}

}  // namespace

Bundle::Bundle(std::string_view data) {
    for (int32_t position = 0;;) {
        std::string key, value;
        position = GetBundleString(data, position, key);
        if (position >= 0) position = GetBundleString(data, position, value);
        // Also reached for an empty source and for a name at the very end.
        if (value.empty()) throw Error("a name without a value");
        // A name that comes again overwrites its earlier value.
        data_[key] = value;
        // A word that runs to the end gives −1; one whose separator or closing quote is the last
        // character gives the size.
        if (position < 0 || static_cast<std::size_t>(position) == data.size()) return;
    }
}

int32_t Bundle::GetBundleString(std::string_view source, int32_t index, std::string& result) {
    std::string word;
    bool is_quoted = false;
    int32_t end = -1;
    for (std::size_t i = static_cast<std::size_t>(std::max(index, 0)); i < source.size() && end < 0; ++i) {
        const std::size_t separator = SeparatorLength(source.substr(i));
        const bool is_quote = source[i] == '"';
        if (word.empty() && (separator > 0 || is_quote)) {  // on the way to the word
            is_quoted = is_quoted || is_quote;
            // One less, because the loop itself adds 1.
            i += separator > 0 ? separator - 1 : 0;
        } else if (is_quoted ? is_quote && word.back() != '\\' : separator > 0) {
            // Continues behind the whole separator or the closing quote. For a="b c" the name ends
            // with 2, and the value b c, with its space kept by the quotes, ends with 7, which is
            // the size.
            end = static_cast<int32_t>(i + std::max<std::size_t>(separator, 1));
        } else {
            word += source[i];
        }
    }
    result = ReplaceAll(ReplaceAll(word, "\\\"", "\""), "\\\\", "\\");
    return end;
}

std::vector<std::string> Bundle::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, value] : data_) keys.push_back(key);
    return keys;
}

const std::string& Bundle::GetString(std::string_view key) const {
    const auto found = data_.find(key);
    if (found == data_.end()) throw Error("no value for " + std::string(key));
    return found->second;
}

std::string Bundle::GetString(std::string_view key, std::string_view fallback) const {
    const auto found = data_.find(key);
    return found == data_.end() ? std::string(fallback) : found->second;
}

int32_t Bundle::GetInt(std::string_view key) const { return JInteger::ParseInt(GetString(key)); }
int64_t Bundle::GetLong(std::string_view key) const { return JLong::ParseLong(GetString(key)); }
float Bundle::GetFloat(std::string_view key) const { return JFloat::ParseFloat(GetString(key)); }

int32_t Bundle::GetInt(std::string_view key, int32_t fallback) const {
    return ParseOr(data_, key, fallback, [](const std::string& text) { return JInteger::ParseInt(text); });
}
int64_t Bundle::GetLong(std::string_view key, int64_t fallback) const {
    return ParseOr(data_, key, fallback, [](const std::string& text) { return JLong::ParseLong(text); });
}
float Bundle::GetFloat(std::string_view key, float fallback) const {
    return ParseOr(data_, key, fallback, [](const std::string& text) { return JFloat::ParseFloat(text); });
}

}  // namespace library
