// Typed pictures: rows of letters, one letter a pixel. '.' and ' ' are clear. What a letter stands
// for is the business of the reader: a colour (picture.h) or a dyed material (people/layer.h).
#pragma once
#include <string_view>
#include <vector>

namespace art {

// The rows of a typed picture; empty rows are skipped. Frames may stand side by side, parted by
// '|': a missing frame is the last one again.
inline std::vector<std::string_view> RowsOf(std::string_view text, int frame = 0) {
    std::vector<std::string_view> rows;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        std::string_view row = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        for (int skip = frame; skip > 0 && row.find('|') != row.npos; --skip) row.remove_prefix(row.find('|') + 1);
        if (row = row.substr(0, row.find('|')); !row.empty()) rows.push_back(row);
    }
    return rows;
}

}  // namespace art
