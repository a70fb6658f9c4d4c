// The value that a member had, to be put back later. Numbers, texts and lists of them are kept, and that
// there was no object; other members are left alone.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "library/io/string_util.h"

namespace library {

class ResourceManager;

// Puts the value back and returns a line that tells what changed, or the empty text.
using Restore = std::function<std::string()>;

template <class T>
inline constexpr bool IS_OBJECT = std::is_pointer_v<T>;
template <class T>
inline constexpr bool IS_OBJECT<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool IS_OBJECT<std::unique_ptr<T>> = true;

template <class T>
struct BackupKind {
    static constexpr bool is_plain =
        std::is_arithmetic_v<T> && !std::is_same_v<T, char> && !std::is_same_v<T, char32_t>;
    static constexpr bool is_list = false;
    static constexpr const char* name = std::is_same_v<T, bool>       ? "bool"
                                        : std::is_floating_point_v<T> ? (sizeof(T) == 4 ? "float" : "double")
                                        : sizeof(T) == 8              ? "long"
                                        : sizeof(T) == 4              ? "int"
                                        : sizeof(T) == 2              ? "short"
                                                                      : "byte";
};
template <>
struct BackupKind<std::string> {
    static constexpr bool is_plain = true;
    static constexpr bool is_list = false;
    static constexpr const char* name = "string";
};
template <class T>
struct BackupKind<std::vector<T>> {
    static constexpr bool is_plain = BackupKind<T>::is_plain && !BackupKind<T>::is_list;
    static constexpr bool is_list = true;
    static constexpr const char* name = "list";
};

std::string DescribeRestore(std::string_view type, std::string_view name, const std::string* now,
                            const std::string& then);
void DisposePackage(ResourceManager& package);

// None for a member that is not kept.
template <class T>
Restore BackUp(const std::string& name, T& place) {
    if constexpr (BackupKind<T>::is_plain) {
        return [name, &place, then = place]() -> std::string {
            if (place == then) return {};
            const std::string now = StringUtil::Join(",", place);
            place = then;
            return DescribeRestore(BackupKind<T>::name, name, BackupKind<T>::is_list ? nullptr : &now,
                                   StringUtil::Join(",", then));
        };
    } else if constexpr (IS_OBJECT<T>) {
        if (place) return {};
        return [name, &place]() -> std::string {
            if (!place) return {};
            if constexpr (std::is_same_v<T, std::shared_ptr<ResourceManager>>) DisposePackage(*place);
            place = nullptr;
            const std::string now = "an object";
            return DescribeRestore("object", name, &now, "null");
        };
    } else {
        return {};
    }
}

}  // namespace library
