/*
 * Splits source text into blocks of lines and gives their readers the means to take each line
 * apart. ReadBlocks makes a Line of each line of text and hangs it on the block it belongs to,
 * except for the rows of a grid, which are kept as plain letters. Readers then remove words from a
 * Line, from the front or by a key, and call End, which fails on any word left over. As taking
 * changes the line, one that is needed twice must be copied first. Mistakes are thrown as a
 * SourceError with the place of the line.
 */
#include "tools/maps/map_source.h"

#include <algorithm>
#include <sstream>

#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace pack {

Line::Line(Place place, std::string_view text) : place_(std::move(place)) {
    std::istringstream stream{std::string(text)};
    for (std::string word; stream >> word;) {
        // The letter of a legend may be # itself: in "legend # WALL" it is kept as the first word.
        // Elsewhere only a # at the start of a word begins a comment.
        const bool is_letter = keyword_ == "legend" && words_.empty();
        if (word[0] == '#' && !is_letter) break;
        if (keyword_.empty()) keyword_ = word;
        else words_.push_back(word);
    }
}

void Line::End() const {
    if (!words_.empty()) Fail(Quoted(words_[0]) + " has no meaning here");
}

std::string Line::Next(std::string_view what) {
    if (words_.empty()) Fail(keyword_ + " needs " + std::string(what));
    std::string word = std::move(words_[0]);
    words_.erase(words_.begin());
    return word;
}

bool Line::Take(std::string_view word) {
    const auto found = std::ranges::find(words_, word);
    if (found == words_.end()) return false;
    words_.erase(found);
    return true;
}

// The order of `words` decides, not that of the line. Of "down up" TakeSide takes "up", and "down"
// is left for End to complain of.
std::optional<int32_t> Line::TakeOneOf(std::initializer_list<std::string_view> words) {
    const auto found = std::ranges::find_if(words, [this](std::string_view word) { return Take(word); });
    return found == words.end() ? std::nullopt : std::optional(static_cast<int32_t>(found - words.begin()));
}

std::optional<std::string> Line::TakeAfter(std::string_view key) {
    const auto found = std::ranges::find(words_, key);
    if (found == words_.end()) return std::nullopt;
    if (found + 1 == words_.end()) Fail("something must follow " + Quoted(key));
    std::string word = found[1];
    words_.erase(found, found + 2);
    return word;
}

// Only a written number is held against the range, so `otherwise` may lie outside it, as a -1 for
// "not given" does.
int32_t Line::TakeNumber(std::string_view key, int32_t otherwise, Range range) {
    const std::optional<std::string> word = TakeAfter(key);
    return word ? ToNumber(*word, key, range) : otherwise;
}

// Takes the whole word, such as "4,2", and leaves it to the caller to parse it.
std::optional<std::string> Line::TakeNumeric() {
    const auto found = std::ranges::find_if(
        words_, [](const std::string& word) { return word[0] == '-' || (word[0] >= '0' && word[0] <= '9'); });
    if (found == words_.end()) return std::nullopt;
    std::string word = *found;
    words_.erase(found);
    return word;
}

int32_t Line::ToNumber(std::string_view word, std::string_view what, Range range) const {
    const std::optional<int32_t> number = library::JInteger::TryParseInt(word);
    if (!number || *number < range.least || *number > range.most) {
        Fail(std::string(what) + " must be a whole number from " + std::to_string(range.least) + " to " +
             std::to_string(range.most) + ", not " + Quoted(word));
    }
    return *number;
}

std::vector<int32_t> Line::ToNumbers(std::string_view word, std::string_view separator, std::string_view what,
                                     Range range) const {
    std::vector<int32_t> numbers;
    for (const std::string& piece : library::SplitAll(word, separator)) numbers.push_back(ToNumber(piece, what, range));
    return numbers;
}

std::array<int32_t, 2> Line::ToPair(std::string_view word, std::string_view separator, std::string_view what,
                                    Range range) const {
    // Counting the parts first gives a message about the form and makes both indices below valid.
    if (library::SplitAll(word, separator).size() != 2) {
        Fail(std::string(what) + " is written like 2" + std::string(separator) + "1, not " + Quoted(word));
    }
    const std::vector<int32_t> numbers = ToNumbers(word, separator, "each part of " + std::string(what), range);
    return {numbers[0], numbers[1]};
}

std::vector<Block> ReadBlocks(const std::string& file, std::string_view text) {
    std::vector<Block> blocks;
    Place place{file};
    bool in_grid = false;
    for (const std::string& raw : library::SplitAll(text, "\n")) {
        ++place.line;
        if (!library::IsValidUtf8(raw)) throw SourceError(place, "this line is not UTF-8");
        // A blank line ends a grid. Until then rows are not parsed, so one at the margin opens no
        // block and a # in it is a letter.
        in_grid = in_grid && !library::Trim(raw).empty();
        if (in_grid) {
            blocks.back().grid.push_back({place, library::ToUtf32(library::Trim(raw))});
            continue;
        }
        Line line(place, raw);
        if (line.Keyword().empty()) continue;
        if (raw[0] != ' ' && raw[0] != '\t') {
            blocks.push_back({std::move(line)});
            continue;
        }
        if (blocks.empty()) line.Fail("this line is indented, but no block begins above it");
        // The keyword must be read before the line is moved away.
        in_grid = line.Keyword() == "grid";
        blocks.back().lines.push_back(std::move(line));
    }
    return blocks;
}

}  // namespace pack
