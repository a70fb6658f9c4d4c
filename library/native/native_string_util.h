// Lists of texts inside one text, which is how the device's side answers with several. Each item stands in
// double quotes, with a backslash before every comma, ampersand, at sign and backslash.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class NativeStringUtil {
public:
    NativeStringUtil() = delete;

    static constexpr std::string_view ESCAPES = ",&@\\";

    using Item = std::optional<std::string>;  // none is written as nothing at all
    using List = std::vector<Item>;
    using List2 = std::vector<List>;
    using List3 = std::vector<List2>;

    static std::string Escape(const Item& str);
    static Item Unescape(std::string_view str);

    // The pieces with their quotes and backslashes, also empty ones: n separators give n + 1.
    static std::vector<std::string> Split(std::string_view src, char sep);

    // Written with ',' between the outermost lists, then '&', then '@' …
    static std::string GetString(const List& ary);
    static std::string GetString(const List2& ary);
    static std::string GetString(const List3& ary);

    // … but read the other way round, with ',' between the innermost items, as the device's side nests
    // them. None gives an empty list, an empty text a list with one item of none.
    static List GetStrArray(const std::optional<std::string>& src);
    static List2 GetStrArray2(const std::optional<std::string>& src);
    static List3 GetStrArray3(const std::optional<std::string>& src);
};

}  // namespace library
