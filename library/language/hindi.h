// Hindi for a font whose glyphs lie at Latin characters, in the order in which they are seen: the sign of the
// short i stands in front of its consonants, the r above behind its syllable.
//
// The font brings the table of its glyphs, "hindi_glyphs.txt": on each line a text, a tab and what it becomes, longer
// texts first. Without it Hindi is drawn as it is written.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace library {

class HindiGlyphs {
public:
    explicit HindiGlyphs(std::string_view table);
    static std::shared_ptr<const HindiGlyphs> Load();  // null without a table

    std::string Convert(std::string_view text) const;

private:
    std::vector<std::pair<std::u32string, std::u32string>> glyphs_;
};

class TranslationCache;
TranslationCache& HindiCache();

}  // namespace library
