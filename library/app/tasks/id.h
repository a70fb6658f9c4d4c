// A number with a name: kinds of forms, states, tasks, menu entries and events. Ids are compared by their
// number alone; the rest is for people and for saves.
//
//     static constexpr Id ID_MOVE{10000, "velmo.framework.world.WorldTaskController", "ID_MOVE"};
//
// Saves hold these texts, so they stay as they are when a class is renamed.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace library {

class InputStream;
class OutputStream;

class Id {
public:
    constexpr Id() = default;  // none: −1
    // The texts outlive the id: give literals, or what Regist returns. `type` is the full name of the owning
    // class, `name` that of the constant in it.
    constexpr explicit Id(int32_t value, std::string_view type = {}, std::string_view name = "Unknown")
        : type_(type), name_(name), value_(value) {}

    static const Id Empty;

    constexpr int32_t Value() const { return value_; }
    constexpr operator int32_t() const { return value_; }
    constexpr std::string_view Type() const { return type_; }
    constexpr std::string_view Name() const { return name_; }
    std::string Key() const;       // "velmo.nexa.ui.CommonControl.4"; empty for −1
    std::string ToString() const;  // "CommonControl.EVT_EXIT(4)"

    // By value, whatever the owner. `switch (id)` works too.
    friend constexpr bool operator==(const Id& a, const Id& b) { return a.value_ == b.value_; }
    friend constexpr bool operator==(const Id& a, int32_t b) { return a.value_ == b; }

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

    // A copy that lives until the program ends; equal texts share it. Any thread.
    static std::string_view Regist(std::string_view text);

private:
    std::string_view type_;
    std::string_view name_ = "Unknown";
    int32_t value_ = -1;
};

inline constexpr Id Id::Empty{};

}  // namespace library

template <>
struct std::hash<library::Id> {
    std::size_t operator()(const library::Id& id) const noexcept { return static_cast<std::size_t>(id.Value()); }
};
