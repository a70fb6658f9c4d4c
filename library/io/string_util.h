// Filling, splitting, joining and padding of texts, and texts out of stored bytes.
#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/text/jstring.h"

namespace library {

class InputStream;
class JarInflater;

class StringUtil {
public:
    StringUtil() = delete;

    // "<0>", "<1>" … become the arguments, which stand between tabs and are translated first.
    static std::string Replace(std::string_view value, std::string_view args);
    static std::string Replace(std::string_view value, std::string_view oldStr, std::string_view newStr);

    // While on, さん that meets さん in a filled text is written once.
    static bool SanSanRemove() { return san_san_remove_; }
    static void SetSanSanRemove(bool remove) { san_san_remove_ = remove; }

    // n separators give n + 1 parts; an empty text gives none. `trim` takes blanks and control characters
    // off both ends; with `escape` a separator after a backslash does not split, and Escape is applied.
    static std::vector<std::string> Split(std::string_view text, std::string_view sep, bool trim,
                                          bool excludeZeroLength, bool escape);
    static std::vector<std::string> Split(std::string_view text, std::string_view sep, bool zeroSkip = false);
    static std::vector<int32_t> SplitIntegers(std::string_view text, std::string_view sep);

    // \t, \n and \\ become what they mean; other characters after a backslash go with it.
    static std::string Escape(std::string_view text);

    // Texts, numbers, objects with a ToString, and lists of them. What is empty in front leaves no separator.
    template <class... Args>
    static std::string Join(std::string_view sep, const Args&... args) {
        std::string text;
        Join(&text, sep, args...);
        return text;
    }
    template <class... Args>
    static void Join(std::string* text, std::string_view sep, const Args&... args) {
        (Append(*text, sep, args), ...);
    }

    // Fills up to `width`, counted in bytes: a Japanese character has 3. On the left side unless `left`
    // puts the value there. Never cuts.
    static std::string FormatString(std::string_view value, int32_t width, char32_t padding = U' ', bool left = false);
    static std::string FormatString(int64_t value, int32_t width, char32_t padding = U' ', bool left = false) {
        return FormatString(std::to_string(value), width, padding, left);
    }
    static std::string Format(int64_t value, int32_t width, char32_t padding = U' ', bool left = false) {
        return FormatString(value, width, padding, left);
    }

    static std::string ToWideString(std::string_view text);  // "A1" becomes "Ａ１"

    // The text of stored bytes, whatever encoding they seem to have.
    static std::string GetString(std::span<const uint8_t> bytes);
    // "UTF-8", "Shift_JIS", "UTF-16", "JIS", or nothing.
    static std::string_view GetCode(std::span<const uint8_t> bytes);

    // Lines end at line feeds. Of an archive's file: none when it is missing.
    static std::optional<std::vector<std::string>> LoadStringArray(JarInflater& jar, std::string_view fileName,
                                                                   bool zeroSkip = false);
    static std::vector<std::string> LoadStringArray(InputStream& stream, bool zeroSkip = false);

private:
    static void AppendText(std::string& text, std::string_view sep, std::string_view piece);

    template <class Arg>
    static void Append(std::string& text, std::string_view sep, const Arg& arg) {
        if constexpr (std::same_as<Arg, std::nullopt_t> || std::same_as<Arg, std::nullptr_t>) {
            AppendText(text, sep, {});
        } else if constexpr (std::convertible_to<const Arg&, std::string_view>) {
            AppendText(text, sep, arg);
        } else if constexpr (std::ranges::input_range<const Arg>) {
            for (const auto& element : arg) Append(text, sep, element);
        } else if constexpr (requires { arg.value(); }) {
            arg ? Append(text, sep, *arg) : AppendText(text, sep, {});
        } else if constexpr (requires { arg.ToString(); }) {
            AppendText(text, sep, arg.ToString());
        } else if constexpr (requires { arg->ToString(); }) {
            AppendText(text, sep, arg ? std::string(arg->ToString()) : std::string());
        } else {
            AppendText(text, sep, JString::ValueOf(arg));
        }
    }

    static inline std::atomic<bool> san_san_remove_ = false;
};

}  // namespace library
