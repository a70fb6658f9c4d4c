// Small rules that the whole game shares: chance, prices and levels, the two views of the ground, columns, lists of
// numbers in a text, and a cursor over pages. The game's own class derives from it. Main thread only.
#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <limits>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/point.h"
#include "library/types/jmath.h"
#include "library/types/numbers.h"
#include "library/types/random_source.h"

namespace framework {

class VfUtil {
public:
    VfUtil() = delete;

    // --- Chance. Every rule of the game draws here. -------------------------------------------------------------

    static int32_t Random(int32_t n) { return RandomBelow(n); }  // 0 to |n| − 1; the whole draw for 0
    static int64_t Random(int64_t n) { return RandomBelow(n); }

    // An index, each as likely as its weight. −1 when the weights add up to nothing.
    static int32_t RandomChoice(std::span<const int32_t> ratio);
    static int32_t RandomChoice(std::initializer_list<int32_t> ratio) { return RandomChoice(std::span(ratio)); }
    static int32_t RandomChoice(std::span<const std::vector<int32_t>> ratio, int32_t index);  // weights in that column

    static void SetRandomSeed(int64_t seed);
    // What is drawn in between depends only on the seed, and what is drawn afterwards not on how much that was.
    static void PushRandomSeed(int64_t seed);
    static void PopRandomSeed();  // one too many does nothing

    // --- Limits. What is not a number lies below every number. --------------------------------------------------

    template <class T>
    static constexpr T Clamp(T val, std::type_identity_t<T> min, std::type_identity_t<T> max) {  // min wins
        return ClampMin(ClampMax(val, max), min);
    }
    template <class T>
    static constexpr T ClampMax(T val, std::type_identity_t<T> max) {
        return IsBelow(max, val) ? max : val;
    }
    template <class T>
    static constexpr T ClampMin(T val, std::type_identity_t<T> min) {
        return IsBelow(val, min) ? min : val;
    }
    template <class T>
    static constexpr T Max(T v1, std::type_identity_t<T> v2) {
        return IsBelow(v1, v2) ? v2 : v1;
    }
    template <class T>
    static constexpr T Min(T v1, std::type_identity_t<T> v2) {
        return IsBelow(v1, v2) ? v1 : v2;
    }

    // --- Numbers ------------------------------------------------------------------------------------------------

    // A price that reads well: two digits and zeros, three from 100,000 on.
    static int64_t GetRoundValue(int64_t value);
    static int32_t GetRoundValue(int32_t value) { return static_cast<int32_t>(GetRoundValue(int64_t{value})); }
    static int32_t GetNumFigures(int64_t value);

    // base + add·l + mul·l², where l counts the levels above the first. The narrow form ends at 1,000,000,000.
    static int32_t GetLevelValue(float baseValue, float add, float mul, int32_t level);
    static int64_t GetLevelValue(float baseValue, float add, float mul, int64_t level);

    static int32_t Sum(std::span<const int32_t> ary);
    static std::string Comma(int64_t value);  // "1,234,567"

    // --- The ground, seen from above and as it is drawn ---------------------------------------------------------

    static library::PointF GetTopView(float isoX, float isoY);
    static library::Point GetTopView(int32_t isoX, int32_t isoY);
    static library::PointF GetIsometricView(float topX, float topY);
    static library::Point GetIsometricView(int32_t topX, int32_t topY);

    // The corners of the ways from one place to another along the grid: one of them, or that of `true` and the other.
    static library::PointF GetCrossPointIsometric(float x1, float y1, float x2, float y2, bool side);
    static std::array<library::PointF, 2> GetCrossPointIsometric(float x1, float y1, float x2, float y2);

    // Where a cell of an area lies after the area has made so many quarter turns clockwise.
    static library::Location GetRotateLocation(int32_t rot, const library::Location& loc, int32_t width,
                                               int32_t height);

    // --- Texts --------------------------------------------------------------------------------------------------

    // From the innermost list outwards the separators are , & @ # $. What is no number is an Error.
    template <class T>
    using List = std::vector<T>;
    static List<int32_t> GetIntArray(std::string_view src);
    static List<List<int32_t>> GetInt2Array(std::string_view src);
    static List<List<List<int32_t>>> GetInt3Array(std::string_view src);
    static List<List<List<List<int32_t>>>> GetInt4Array(std::string_view src);

    // Zero bytes are added until the text ends with "==". Readers leave them unread.
    static std::string Base64EncodePadding(std::span<const uint8_t> bytes);

    // --- Screens ------------------------------------------------------------------------------------------------

    struct DivisionArea {
        int32_t Left = 0, Right = 0;

        constexpr int32_t Width() const { return Right - Left; }
        constexpr int32_t Center() const { return Left + Width() / 2; }
        constexpr int32_t operator[](int32_t index) const { return index == 0 ? Left : index == 1 ? Right : Center(); }
    };
    // One of `max` columns with `padding` between them. `percents` gives the first ones a width, of an even share; the
    // others, and those with −1, share the rest. With `fix` the last one ends at `right`, whatever was rounded off.
    static DivisionArea GetDivisionArea(int32_t left, int32_t right, int32_t padding, int32_t index, int32_t max,
                                        bool fix = false, std::initializer_list<int32_t> percents = {});

    // The cursor keys move `select` over items in rows of `max`. `table` has the number of items on each page.
    static void ControlTable(int32_t& page, int32_t& select, std::span<const int32_t> table, int32_t max);
    static void ControlTable(int32_t& select, int32_t table, int32_t max);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static void SetRandomTable(std::vector<int64_t> table);  // draws go round in it; an empty one ends that
    static void BeginRandomLogger();
    static std::string EndRandomLogger();  // the draws since then, written as such a table
    static int64_t GetRiseValue(int64_t init, int64_t add, int64_t mul, int32_t count, bool round);
    static int64_t IntsToLong(int32_t hi, int32_t lo);
    static List<List<List<List<List<int32_t>>>>> GetInt5Array(std::string_view src);

private:
    template <class T>
    static constexpr bool IsBelow(const T& a, const T& b) {
        if constexpr (std::floating_point<T>) {
            if (a != a) return b == b;
        }
        return a < b;
    }

    static library::RandomSource& TheChance() {
        static library::RandomSource chance;
        return chance;
    }
    template <class T>
    static T RandomBelow(T n) {
        const T value = library::JMath::Abs(library::Mod(static_cast<T>(TheChance().Draw()), n));
        return value < 0 ? std::numeric_limits<T>::max() : value;  // the smallest number has no magnitude of its width
    }
};

}  // namespace framework
