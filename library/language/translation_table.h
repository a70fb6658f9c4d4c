// Texts and their translations. A text is found however its colours, its wave dash and the ends of its marks
// are written. Of rows with the same text the first counts.
#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace library {

struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
using TextMap = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;

class TranslationTable {
public:
    // With yenSigns every backslash becomes ¥, as it does in texts that are looked up.
    explicit TranslationTable(bool yenSigns) : yen_signs_(yenSigns) {}

    void Add(std::string_view text, std::string_view translation);
    void AddPlain(std::string_view text, std::string_view translation);  // found only as it is written
    const std::string* Find(std::string_view text) const;                // null when it is unknown

private:
    TextMap texts_;
    bool yen_signs_;
};

}  // namespace library
