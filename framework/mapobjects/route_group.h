// A set of route groups: the passages that a mover may take, or the movers that a passage lets through.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>

namespace framework {

class RouteGroup {
public:
    constexpr RouteGroup() = default;
    explicit RouteGroup(std::span<const int32_t> groups) { Add(groups); }
    RouteGroup(std::initializer_list<int32_t> groups) { Add(groups); }
    static constexpr RouteGroup All() { return FromInt(255); }  // groups 0 to 7
    static RouteGroup Of(std::span<const int32_t> groups);      // a bit for each; −1 is a number like any other

    void Add(std::span<const int32_t> groups);  // −1 makes the set All, and ends the list
    void Remove(std::span<const int32_t> groups) { group_ &= ~Of(groups).group_; }

    // A passage that names no group is for everybody.
    constexpr bool Contains(int32_t group) const { return group == -1 || (group_ & Bit(group)) != 0; }
    constexpr bool Contains(RouteGroup passage) const { return passage.Empty() || (group_ & passage.group_) != 0; }
    bool Contains(std::span<const int32_t> groups) const { return Contains(Of(groups)); }
    constexpr bool Empty() const { return group_ == 0; }

    constexpr int32_t ToInt() const { return static_cast<int32_t>(group_); }
    static constexpr RouteGroup FromInt(int32_t v) {
        RouteGroup result;
        result.group_ = static_cast<uint32_t>(v);
        return result;
    }
    std::string ToString() const;  // "0,3,7"

    friend constexpr bool operator==(RouteGroup, RouteGroup) = default;

private:
    static constexpr uint32_t Bit(int32_t group) { return 1u << (group & 31); }

    uint32_t group_ = 0;
};

}  // namespace framework
