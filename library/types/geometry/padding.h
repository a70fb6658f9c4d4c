// The free space along the four sides of something.
#pragma once

#include "library/types/geometry/size.h"

namespace library {

// Extent is the matching size type; inside the struct the name Size means the method.
template <class Self, class T, class Extent>
struct BasicPadding : GeometryValue<Self> {
    static constexpr std::array<std::string_view, 4> LABELS = {"Left", "Top", "Right", "Bottom"};

    T Left = 0, Top = 0, Right = 0, Bottom = 0;

    constexpr BasicPadding() = default;
    // Explicit, so that a bare number does not turn into a padding unnoticed.
    constexpr explicit BasicPadding(T all) : BasicPadding(all, all, all, all) {}
    constexpr BasicPadding(T left, T top, T right, T bottom, bool empty = false)
        : GeometryValue<Self>(empty), Left(left), Top(top), Right(right), Bottom(bottom) {}

    constexpr void Set(T all) { Set(all, all, all, all); }
    // Sets the sides only; an empty padding stays empty.
    constexpr void Set(T left, T top, T right, T bottom) { Left = left, Top = top, Right = right, Bottom = bottom; }

    // What the padding adds to the width and the height: (1, 2, 3, 4) gives 4 by 6. The flag is
    // not passed on.
    constexpr Extent Size() const { return {Left + Right, Top + Bottom}; }

    // Same order as LABELS and Fields, since printing and storing pair them by position.
    constexpr std::array<T, 4> Numbers() const { return {Left, Top, Right, Bottom}; }
    constexpr std::array<T*, 4> Fields() { return {&Left, &Top, &Right, &Bottom}; }
};

struct Padding : BasicPadding<Padding, int32_t, Size> {
    using BasicPadding::BasicPadding;
    static const Padding Null;
};

struct PaddingF : BasicPadding<PaddingF, float, SizeF> {
    using BasicPadding::BasicPadding;
    constexpr PaddingF(const Padding& p)
        : BasicPadding(static_cast<float>(p.Left), static_cast<float>(p.Top), static_cast<float>(p.Right),
                       static_cast<float>(p.Bottom), p.IsEmpty()) {}
    static const PaddingF Null;

    // Each side is cut on its own, so sums can shrink: 1.5 left and 1.5 right make a width of 3,
    // but 2 after the conversion.
    constexpr explicit operator Padding() const {  // cuts the fractions off
        return {ToInt(Left), ToInt(Top), ToInt(Right), ToInt(Bottom), IsEmpty()};
    }
};

// Differs from Padding(0), which is a real padding without any space.
inline constexpr Padding Padding::Null{0, 0, 0, 0, true};
inline constexpr PaddingF PaddingF::Null{0, 0, 0, 0, true};

}  // namespace library
