#include "library/types/text/letters.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <span>

#include "library/types/text.h"

namespace library {

namespace {

struct LetterRange {
    uint32_t first, last;
    uint8_t step;
    int32_t distance;
};

#include "library/types/text/letters.inc"

// Two neighbouring ranges may lie into each other, with every second character each.
const LetterRange* Find(std::span<const LetterRange> ranges, char32_t character) {
    auto next = std::upper_bound(ranges.begin(), ranges.end(), character,
                                 [](char32_t c, const LetterRange& range) { return c < range.first; });
    for (int i = 0; i < 2 && next != ranges.begin(); ++i) {
        --next;
        if (character <= next->last && (character - next->first) % next->step == 0) return &*next;
    }
    return nullptr;
}

char32_t Map(std::span<const LetterRange> ranges, char32_t character) {
    const LetterRange* range = Find(ranges, character);
    return range ? character + static_cast<char32_t>(range->distance) : character;
}

std::string MapAll(std::span<const LetterRange> ranges, std::string_view text) {
    const LetterRange& latin = ranges.front();
    std::string mapped;
    mapped.reserve(text.size());
    for (std::size_t offset = 0; offset < text.size();) {
        if (const auto byte = static_cast<unsigned char>(text[offset]); byte < 0x80) {  // nearly always
            mapped += static_cast<char>(byte >= latin.first && byte <= latin.last ? byte + latin.distance : byte);
            ++offset;
        } else {
            AppendCharacter(mapped, Map(ranges, NextCharacter(text, offset)));
        }
    }
    return mapped;
}

}  // namespace

bool IsDigit(char32_t character) { return Find(DIGITS, character); }
bool IsLowerCase(char32_t character) { return Find(LOWER_CASE, character); }
bool IsUpperCase(char32_t character) { return Find(UPPER_CASE, character); }
char32_t ToLowerCase(char32_t character) { return Map(TO_LOWER, character); }
char32_t ToUpperCase(char32_t character) { return Map(TO_UPPER, character); }
std::string ToLowerCase(std::string_view text) { return MapAll(TO_LOWER, text); }
std::string ToUpperCase(std::string_view text) { return MapAll(TO_UPPER, text); }

}  // namespace library
