/*
 * Cuts a line at its tabs into views and turns the cell at a moving position into numbers, truth
 * values, lists or texts. Values other than texts go through Read and then ReadCell, while lists
 * of texts are split here. Read moves on before the conversion starts, so a cell that fails to
 * convert has already been passed.
 */
#include "framework/core/data/data_pointer.h"

#include <algorithm>

#include "framework/core/data/cell_values.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace framework {

namespace {

template <class T>
T ReadValue(std::string_view cell) {
    T value{};
    ReadCell(cell, value);
    return value;
}

// Cuts at the outermost separator and recurses inward: at depth 2, "1,2&3" is cut at & into "1,2"
// and "3", then each of these at its commas. The pieces end up as copies, so the result may
// outlive the cell.
template <int depth>
NestedList<std::string, depth> SplitTexts(std::string_view text) {
    if constexpr (depth == 1) {
        // Escapes matter only at the innermost depth, since the outer separators have none.
        if (text.find("\\,") != text.npos) return SplitEscaped(text);
        const std::vector<std::string_view> pieces = SplitList(text, ',');
        return {pieces.begin(), pieces.end()};
    } else {
        NestedList<std::string, depth> list;
        // Depth counts from 1 and the index from 0: depth 2 takes &, depth 5 takes $.
        for (const std::string_view piece : SplitList(text, ",&@#$"[depth - 1])) {
            list.push_back(SplitTexts<depth - 1>(piece));
        }
        return list;
    }
}

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

}  // namespace

// Neighbouring tabs enclose an empty cell, and what follows the last tab is a cell too: "a", tab,
// tab, "b" makes three, and an empty line makes one.
void DataPointer::Reset(std::string_view source) {
    source_ = source;
    position_ = 0;
    splits_.clear();
    for (std::size_t end = source.find('\t'); end != source.npos; end = source.find('\t')) {
        splits_.push_back(source.substr(0, end));
        source.remove_prefix(end + 1);
    }
    splits_.push_back(source);
}

std::string_view DataPointer::Text() const { return library::At(splits_, position_); }

// The length is asked first because Text throws behind the last cell.
std::string DataPointer::ToString() const { return position_ >= Length() ? "[EOL]" : std::string(Text()); }

std::string_view DataPointer::Read() {
    // A missing cell throws here, before the position moves.
    const std::string_view text = Text();
    ++position_;
    return text;
}

int32_t DataPointer::ReadInt() { return ReadValue<int32_t>(Read()); }
int64_t DataPointer::ReadLong() { return ReadValue<int64_t>(Read()); }
float DataPointer::ReadFloat() { return ReadValue<float>(Read()); }
library::FixedFloat DataPointer::ReadFixedFloat() { return ReadValue<library::FixedFloat>(Read()); }

std::vector<int32_t> DataPointer::ReadInts() { return ReadValue<std::vector<int32_t>>(Read()); }
NestedList<int32_t, 2> DataPointer::ReadInts2() { return ReadValue<NestedList<int32_t, 2>>(Read()); }
NestedList<int32_t, 3> DataPointer::ReadInts3() { return ReadValue<NestedList<int32_t, 3>>(Read()); }
NestedList<int32_t, 4> DataPointer::ReadInts4() { return ReadValue<NestedList<int32_t, 4>>(Read()); }
NestedList<int32_t, 5> DataPointer::ReadInts5() { return ReadValue<NestedList<int32_t, 5>>(Read()); }
std::vector<int64_t> DataPointer::ReadLongs() { return ReadValue<std::vector<int64_t>>(Read()); }
NestedList<int64_t, 2> DataPointer::ReadLongs2() { return ReadValue<NestedList<int64_t, 2>>(Read()); }
std::vector<bool> DataPointer::ReadBools() { return ReadValue<std::vector<bool>>(Read()); }
NestedList<bool, 2> DataPointer::ReadBools2() { return ReadValue<NestedList<bool, 2>>(Read()); }
std::vector<library::FixedFloat> DataPointer::ReadFixedFloats() {
    return ReadValue<std::vector<library::FixedFloat>>(Read());
}

std::vector<std::string> DataPointer::GetStrings(std::string_view text) { return SplitTexts<1>(text); }
NestedList<std::string, 2> DataPointer::GetStrings2(std::string_view text) { return SplitTexts<2>(text); }
NestedList<std::string, 3> DataPointer::GetStrings3(std::string_view text) { return SplitTexts<3>(text); }
NestedList<std::string, 4> DataPointer::GetStrings4(std::string_view text) { return SplitTexts<4>(text); }
NestedList<std::string, 5> DataPointer::GetStrings5(std::string_view text) { return SplitTexts<5>(text); }

// Replaces each %XX by the character of that code: %2C is 2 * 16 + 12 = 44, a comma. The result is
// not scanned again, so "%2541" becomes "%41".
std::string DataPointer::TextDecode(std::string_view text) {
    std::string decoded;
    decoded.reserve(text.size());
    while (!text.empty()) {
        // Without a percent sign find gives npos, which min turns into the whole rest.
        const std::size_t percent = std::min(text.find('%'), text.size());
        decoded.append(text.substr(0, percent));
        text.remove_prefix(percent);
        if (text.empty()) break;
        const int high = text.size() > 2 ? HexDigit(text[1]) : -1;
        const int low = text.size() > 2 ? HexDigit(text[2]) : -1;
        const bool code = high >= 0 && low >= 0;
        if (code) library::AppendCharacter(decoded, static_cast<char32_t>(high * 16 + low));
        else decoded += '%';
        // What is no code keeps its percent sign and loses just that one character from the input,
        // so the text behind it is still scanned: "5%" stays "5%".
        text.remove_prefix(code ? 3 : 1);
    }
    return decoded;
}

}  // namespace framework
