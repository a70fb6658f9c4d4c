/*
 * Stores each translation under several spellings of its text, since Find looks a text up as given
 * and converts nothing. Entries are made with try_emplace, so an earlier row keeps its place when
 * spellings meet.
 */
#include "library/language/translation_table.h"

#include "library/language/text_marks.h"
#include "library/types/text.h"

namespace library {

void TranslationTable::Add(std::string_view text, std::string_view translation) {
    const std::string_view shown = WithoutPositionMark(translation);
    // A shorter result means that a position mark was taken off; only then is the macro scope of
    // the translation adjusted.
    const std::string result = shown.size() < translation.size() ? AdjustMacroScope(shown) : std::string(shown);
    const std::string key(WithoutPositionMark(ToHexColorMarks(text)));
    const std::string closed = ToDecimalColorMarks(AdjustMacroScope(key));
    AddPlain(key, result);
    AddPlain(closed, result);
    AddPlain(ReplaceAll(closed, "～", "〜"), result);
}

void TranslationTable::AddPlain(std::string_view text, std::string_view translation) {
    if (yen_signs_) {
        texts_.try_emplace(ReplaceAll(text, "\\", "¥"), ReplaceAll(translation, "\\", "¥"));
    } else {
        texts_.try_emplace(std::string(text), translation);
    }
}

const std::string* TranslationTable::Find(std::string_view text) const {
    const auto found = texts_.find(text);
    return found == texts_.end() ? nullptr : &found->second;
}

}  // namespace library
