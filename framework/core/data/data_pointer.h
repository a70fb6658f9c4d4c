// The cells of one line of a data table, and a place among them. Each Read takes a cell and goes on to the next.
//
// A list stands in one cell, with a separator for each depth: "1,2&3" is {{1, 2}, {3}}. From the inside out
// they are , & @ # $. Texts spell what they cannot hold by its code: %09 a tab, %0A a line end, %2C a comma.
//
// What is no such value is a FormatError, what does not fit an OverflowError, a missing cell a RangeError.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/types/fixed_float.h"

namespace framework {

// Lists of a depth: NestedList<int32_t, 2> is a vector of vectors.
template <class T, int depth>
struct MakeNestedList {
    using Type = std::vector<typename MakeNestedList<T, depth - 1>::Type>;
};
template <class T>
struct MakeNestedList<T, 0> {
    using Type = T;
};
template <class T, int depth>
using NestedList = typename MakeNestedList<T, depth>::Type;

class DataPointer {
public:
    using Cells = std::vector<std::string_view>;

    // The text is not copied: it must outlive the pointer.
    DataPointer() = default;
    explicit DataPointer(std::string_view source) { Reset(source); }
    explicit DataPointer(Cells cells) : splits_(std::move(cells)) {}
    void Reset(std::string_view source);  // another line

    std::string_view Text() const;  // the current cell as it is written
    int32_t Position() const { return position_; }
    int32_t Length() const { return static_cast<int32_t>(splits_.size()); }
    const std::optional<std::string_view>& Source() const { return source_; }  // none when made of cells
    const Cells& GetCells() const { return splits_; }
    std::string ToString() const;  // the current cell, "[EOL]" behind the last one

    void Next(int32_t step = 1) { position_ += step; }
    DataPointer& operator++() { return *this += 1; }
    DataPointer& operator--() { return *this += -1; }
    DataPointer& operator+=(int32_t step) {
        Next(step);
        return *this;
    }
    friend DataPointer operator+(DataPointer pointer, int32_t step) { return pointer += step; }
    friend DataPointer operator-(DataPointer pointer, int32_t step) { return pointer += -step; }

    std::string_view Read();  // the cell as it is written
    std::string ReadString() { return std::string(Read()); }
    int32_t ReadInt();
    int64_t ReadLong();
    float ReadFloat();
    bool ReadBool() { return ReadInt() == 1; }
    library::FixedFloat ReadFixedFloat();

    // Texts as they are written, but for "\,", which is a comma that separates nothing.
    std::vector<std::string> ReadStrings() { return GetStrings(Read()); }
    NestedList<std::string, 2> ReadStrings2() { return GetStrings2(Read()); }
    NestedList<std::string, 3> ReadStrings3() { return GetStrings3(Read()); }
    NestedList<std::string, 4> ReadStrings4() { return GetStrings4(Read()); }
    NestedList<std::string, 5> ReadStrings5() { return GetStrings5(Read()); }
    std::vector<int32_t> ReadInts();
    NestedList<int32_t, 2> ReadInts2();
    NestedList<int32_t, 3> ReadInts3();
    NestedList<int32_t, 4> ReadInts4();
    NestedList<int32_t, 5> ReadInts5();
    std::vector<int64_t> ReadLongs();
    NestedList<int64_t, 2> ReadLongs2();
    std::vector<bool> ReadBools();
    NestedList<bool, 2> ReadBools2();
    std::vector<library::FixedFloat> ReadFixedFloats();

    static std::vector<std::string> GetStrings(std::string_view text);
    static NestedList<std::string, 2> GetStrings2(std::string_view text);
    static NestedList<std::string, 3> GetStrings3(std::string_view text);
    static NestedList<std::string, 4> GetStrings4(std::string_view text);
    static NestedList<std::string, 5> GetStrings5(std::string_view text);

    static std::string TextDecode(std::string_view text);
    template <class Element>
    static std::vector<Element> TextDecode(std::vector<Element> texts) {
        for (Element& text : texts) text = TextDecode(std::move(text));
        return texts;
    }

private:
    std::optional<std::string_view> source_;
    Cells splits_;
    int32_t position_ = 0;
};

}  // namespace framework
