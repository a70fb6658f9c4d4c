/*
 * Keeps a width and a height, as whole numbers or as floats, together with the empty mark of the
 * base. BasicSize holds what both kinds share and gets the derived type as Self. A Size turns into
 * a SizeF by itself and keeps its empty mark; no conversion leads back.
 */
#pragma once

#include "library/types/geometry/geometry_value.h"

namespace library {

template <class Self, class T>
struct BasicSize : GeometryValue<Self> {
    static constexpr std::array<std::string_view, 2> LABELS = {"Width", "Height"};

    T Width = 0, Height = 0;

    constexpr BasicSize() = default;
    constexpr BasicSize(T width, T height, bool empty = false)
        : GeometryValue<Self>(empty), Width(width), Height(height) {}

    constexpr void Set(T width, T height) { Width = width, Height = height; }

    constexpr std::array<T, 2> Numbers() const { return {Width, Height}; }
    constexpr std::array<T*, 2> Fields() { return {&Width, &Height}; }
};

struct Size : BasicSize<Size, int32_t> {
    using BasicSize::BasicSize;
    static const Size Null;
};

struct SizeF : BasicSize<SizeF, float> {
    using BasicSize::BasicSize;
    constexpr SizeF(const Size& s)
        : BasicSize(static_cast<float>(s.Width), static_cast<float>(s.Height), s.IsEmpty()) {}
};

inline constexpr Size Size::Null{0, 0, true};

}  // namespace library
