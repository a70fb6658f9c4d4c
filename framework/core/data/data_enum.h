// Enumerations in data tables: cells hold the member's name or its number, saves the number.
//
//     DATA_ENUM(QuestData::Types, Invest, Battle, Invite, Special);  // beside the class
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

// A macro for each of up to 256 names, with commas between: macro(context, name), macro(context, name) …
#define FRAMEWORK_EACH(macro, context, ...) \
    __VA_OPT__(FRAMEWORK_EXPAND(FRAMEWORK_EACH_NEXT(macro, context, __VA_ARGS__)))
#define FRAMEWORK_EACH_NEXT(macro, context, name, ...) \
    macro(context, name) __VA_OPT__(, FRAMEWORK_EACH_AGAIN FRAMEWORK_NOTHING(macro, context, __VA_ARGS__))
#define FRAMEWORK_EACH_AGAIN() FRAMEWORK_EACH_NEXT
#define FRAMEWORK_NOTHING ()
#define FRAMEWORK_EXPAND(...) FRAMEWORK_EXPAND4(FRAMEWORK_EXPAND4(FRAMEWORK_EXPAND4(FRAMEWORK_EXPAND4(__VA_ARGS__))))
#define FRAMEWORK_EXPAND4(...) FRAMEWORK_EXPAND3(FRAMEWORK_EXPAND3(FRAMEWORK_EXPAND3(FRAMEWORK_EXPAND3(__VA_ARGS__))))
#define FRAMEWORK_EXPAND3(...) FRAMEWORK_EXPAND2(FRAMEWORK_EXPAND2(FRAMEWORK_EXPAND2(FRAMEWORK_EXPAND2(__VA_ARGS__))))
#define FRAMEWORK_EXPAND2(...) FRAMEWORK_EXPAND1(FRAMEWORK_EXPAND1(FRAMEWORK_EXPAND1(FRAMEWORK_EXPAND1(__VA_ARGS__))))
#define FRAMEWORK_EXPAND1(...) __VA_ARGS__

#define DATA_ENUM(Enum, ...)                                                                                           \
    inline framework::EnumInfo DescribeEnum(Enum) {                                                                    \
        static constexpr framework::EnumMember members[] = {FRAMEWORK_EACH(FRAMEWORK_ENUM_MEMBER, Enum, __VA_ARGS__)}; \
        return {#Enum, members};                                                                                       \
    }                                                                                                                  \
    static_assert(true)
#define FRAMEWORK_ENUM_MEMBER(Enum, name) \
    { #name, static_cast < int32_t>(Enum::name) }

namespace framework {

struct EnumMember {
    std::string_view name;
    int32_t value;
};

struct EnumInfo {
    std::string_view type;  // "QuestData::Types"
    std::span<const EnumMember> members;
};

}  // namespace framework
