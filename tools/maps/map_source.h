// The lines and blocks of the map compiler's sources.
#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "tools/packer/source_error.h"

namespace pack {

struct Range {
    int32_t least = -32768, most = 32767;
};

// Words are taken out as they are understood; End complains of what is left.
class Line {
public:
    Line(Place place, std::string_view text);

    const Place& Where() const { return place_; }
    const std::string& Keyword() const { return keyword_; }  // empty: nothing but blanks or a comment
    bool IsEmpty() const { return words_.empty(); }
    [[noreturn]] void Fail(const std::string& what) const { throw SourceError(place_, what); }
    void End() const;

    // The first that is left. `what` is for the message, such as "a frame".
    std::string Next(std::string_view what);
    int32_t NextNumber(std::string_view what, Range range) { return ToNumber(Next(what), what, range); }

    // From anywhere.
    bool Take(std::string_view word);
    std::optional<int32_t> TakeOneOf(std::initializer_list<std::string_view> words);  // its index
    std::optional<int32_t> TakeSide() { return TakeOneOf({"up", "right", "down", "left"}); }
    std::optional<std::string> TakeAfter(std::string_view key);
    int32_t TakeNumber(std::string_view key, int32_t otherwise, Range range = {});
    std::optional<std::string> TakeNumeric();  // the first word that begins like a number

    int32_t ToNumber(std::string_view word, std::string_view what, Range range) const;
    std::vector<int32_t> ToNumbers(std::string_view word, std::string_view separator, std::string_view what,
                                   Range range) const;
    std::array<int32_t, 2> ToPair(std::string_view word, std::string_view separator, std::string_view what,
                                  Range range) const;

private:
    Place place_;
    std::string keyword_;
    std::vector<std::string> words_;
};

struct Block {
    struct GridRow {
        Place place;
        std::u32string letters;
    };

    Line head;
    std::vector<Line> lines = {};
    std::vector<GridRow> grid = {};
};

std::vector<Block> ReadBlocks(const std::string& file, std::string_view text);

inline std::string Quoted(std::string_view word) { return '"' + std::string(word) + '"'; }

}  // namespace pack
