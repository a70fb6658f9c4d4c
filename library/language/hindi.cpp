#include "library/language/hindi.h"

#include <span>

#include "library/io/storage/storage.h"
#include "library/language/language.h"
#include "library/language/language_tables.h"
#include "library/language/translation_cache.h"
#include "library/types/text/jstring.h"
#include "library/types/text.h"

namespace library {

namespace {

using HindiText = std::u32string;
using TextView = std::u32string_view;

struct Replacement {
    TextView from, to;
};

// Letters with a dot below them are one character.
constexpr Replacement WITH_DOTS[] = {{U"\u0915\u093c", U"\u0958"}, {U"\u0916\u093c", U"\u0959"},
                                     {U"\u0917\u093c", U"\u095a"}, {U"\u091c\u093c", U"\u095b"},
                                     {U"\u0921\u093c", U"\u095c"}, {U"\u0922\u093c", U"\u095d"},
                                     {U"\u0928\u093c", U"\u0929"}, {U"\u092b\u093c", U"\u095e"},
                                     {U"\u092f\u093c", U"\u095f"}, {U"\u0930\u093c", U"\u0931"}};

// Clusters with the sign of the short i.
constexpr Replacement CLUSTERS[] = {{U"\u092c\u094d\u095b\u093f", U"\u00e7\u0139\u00c1\u00b8"},
                                    {U"\u0938\u094d\u0915\u094d\u0935\u093f", U"\u0144\u0113\u0120\u00a4"},
                                    {U"\u0915\u094d\u0924\u093f", U"\u00e7\u0136\u00cc"},
                                    {U"\u0915\u094d\u0932\u093f", U"\u0144\u0136\u00dc"}};

// Consonants that grow together.
constexpr Replacement CONJUNCTS[] = {{U"\u0926\u094d\u0926\u0942", U"\u00ce\u00f7\u00ce\u00ea"},
                                     {U"\u092b\u094d\u0930\u0942", U"\u00c8\u00ea\u00a4\u0142"},
                                     {U"\u095e\u094d\u0924", U"\u0140\u00b8\u00a4\u00cc"},
                                     {U"\u095e\u094d\u0930", U"\u00c8\u00b8\u00a4\u0142"},
                                     {U"\u092b\u094d\u0930\u0947", U"\u00c8\u00f0\u00a4\u0142"},
                                     {U"\u0915\u094d\u0938\u094d\u091a", U"\u0136\u0113\u00bf"},
                                     {U"\u091f\u094d\u092f", U"\u00c5\u0115\u010b"},
                                     {U"\u092b\u094d\u0932", U"\u0140\u0143\u00dc"},
                                     {U"\u092b\u094d\u0924", U"\u0140\u0143\u00cc"},
                                     {U"\u0938\u094d\u0915\u094d\u0930", U"\u0113\u013f"},
                                     {U"\u0938\u094d\u0915\u094d", U"\u0113\u00b7\u00f7"},
                                     {U"\u092b\u094d\u0930", U"\u00c8\u00a4\u0142"},
                                     {U"\u092e\u094d\u0930", U"\u00d7\u00fd"},
                                     {U"\u092c\u094d\u0930", U"\u00d5\u00fd"},
                                     {U"\u092c\u094d\u0927", U"\u0139\u00cf"},
                                     {U"\u0930\u094d\u091f", U"\u00c5\u00fc"},
                                     {U"\u0921\u094d\u092f", U"\u00c7\u010b"},
                                     {U"\u092d\u094d\u092f", U"\u013a\u00d8"}};

// Consonants without a vowel, in front of others.
constexpr Replacement HALVES[] = {{U"\u0915\u094d", U"\u0136"},
                                  {U"\u092e\u094d", U"\u013b"},
                                  {U"\u0916\u094d", U"\u0137"},
                                  {U"\u092c\u094d", U"\u0139"}};

constexpr Replacement CONJUNCTS_OF_R[] = {{U"\u0936\u094d\u0930\u094d", U"\u0178"},
                                          {U"\u0924\u094d\u0930\u094d\u092f", U"\u02dc\u00d8"}};

// Signs that change their places in the end.
constexpr Replacement LAST[] = {{U"\u00fc\u00e8", U"\u00e8\u00fc"},
                                {U"\u00fc\u00f4", U"\u00f4\u00fc"},
                                {U"\u00fc\u00e6", U"\u00e6\u00fc"},
                                {U"\u00fc\u00b4", U"\u011a"},
                                {U"\u00f7 \u00fc", U"\u00f7\u00fc"},
                                {U"\u00c7\u00e7\u00b8", U"\u00e7\u00c7\u00b8"},
                                {U"\u00c9\u00e7\u00b8", U"\u00e7\u00c9\u00b8"},
                                {U"\u00c8\u00a4\u00e7\u00b8", U"\u00e7\u00c8\u00b8\u00a4"},
                                {U"\u010c\u00a4", U"\u010c\u0141"}};

constexpr char32_t SHORT_I = U'\u093f', VIRAMA = U'\u094d';
constexpr char32_t SEEN_SHORT_I = U'\u00e7';
constexpr TextView R_ABOVE = U"\u0930\u094d";
constexpr char32_t SEEN_R_ABOVE = U'\u00fc';
constexpr TextView VOWEL_SIGNS = U"\u093e\u093f\u0940\u0941\u0942\u0943\u0947\u0948\u094b\u094c\u0902:\u0901\u0945";

// Characters for which the font has no glyph.
constexpr TextView NO_GLYPHS =
    U"\"&#-,; \u0081\u008d\u008f\u0090\u017d\u017e\u0929\u0931\u094d\u0958\u0959\u095a\u095b\u095c\u095d\u095e\u095f\u20ac";

// 0 outside the text.
char32_t Get(const HindiText& text, std::size_t index) { return index < text.size() ? text[index] : 0; }

void ReplaceLetters(HindiText& text, TextView from, TextView to) {
    for (std::size_t i = text.find(from); i != HindiText::npos; i = text.find(from, i + to.size())) {
        text.replace(i, from.size(), to);
    }
}

void ReplaceLetters(HindiText& text, std::span<const Replacement> replacements) {
    for (const Replacement& replacement : replacements) ReplaceLetters(text, replacement.from, replacement.to);
}

void MoveShortI(HindiText& text) {
    for (std::size_t i = text.find(SHORT_I, 1); i != HindiText::npos; i = text.find(SHORT_I, i + 1)) {
        std::size_t begin = i - 1;
        while (begin >= 2 && text[begin - 1] == VIRAMA) begin -= 2;  // in front of all that has grown together
        text.erase(i, 1);
        text.insert(begin, 1, SEEN_SHORT_I);
    }
}

bool IsConsonant(char32_t c) { return (c >= 2325 && c <= 2361) || (c >= 2392 && c <= 2399); }

bool KeepsK(char32_t next) { return next == U'\u0930' || next == U'\u0935' || next == U'\u0937'; }

void HalveConsonants(HindiText& text) {
    for (const Replacement& half : HALVES) {
        for (std::size_t i = text.find(half.from); i != HindiText::npos; i = text.find(half.from, i + 1)) {
            const char32_t next = Get(text, i + 2);
            if (IsConsonant(next) && !(half.from == HALVES[0].from && KeepsK(next))) text.replace(i, 2, half.to);
        }
    }
}

void MoveR(HindiText& text) {
    for (std::size_t i = text.find(R_ABOVE, 1); i != HindiText::npos; i = text.find(R_ABOVE, 1)) {
        const std::size_t begin = i + R_ABOVE.size();
        std::size_t end = begin;
        while (VOWEL_SIGNS.find(Get(text, end)) != TextView::npos) ++end;
        while (Get(text, end + 1) == VIRAMA) end += 2;
        const HindiText syllable = text.substr(begin, end + 1 - begin);
        ReplaceLetters(text, HindiText(R_ABOVE) + syllable, syllable + SEEN_R_ABOVE);
    }
}

// The font's own characters lie higher.
HindiText ToGlyphs(HindiText text) {
    for (char32_t& c : text) {
        if (c >= 64 && c <= 125) c += 192;
    }
    return text;
}

}  // namespace

HindiGlyphs::HindiGlyphs(std::string_view table) {
    for (const std::string& line : SplitAll(table, "\n")) {
        const std::size_t tab = line.find('\t');
        if (tab == 0 || tab == std::string::npos) continue;
        HindiText to = ToUtf32(std::string_view(line).substr(tab + 1));
        if (to.ends_with(U'\r')) to.pop_back();
        if (to.find_first_of(NO_GLYPHS) != HindiText::npos) continue;
        glyphs_.emplace_back(ToUtf32(std::string_view(line).substr(0, tab)), ToGlyphs(std::move(to)));
    }
}

std::shared_ptr<const HindiGlyphs> HindiGlyphs::Load() {
    const std::optional<Bytes> table = Storage::Read(Storage::MEDIA_RESOURCE, false, "hindi_glyphs.txt");
    return table ? std::make_shared<const HindiGlyphs>(JString::New(*table)) : nullptr;
}

std::string HindiGlyphs::Convert(std::string_view written) const {
    HindiText text = ToUtf32(written);
    ReplaceLetters(text, WITH_DOTS);
    ReplaceLetters(text, CLUSTERS);
    MoveShortI(text);
    ReplaceLetters(text, CONJUNCTS);
    HalveConsonants(text);
    ReplaceLetters(text, CONJUNCTS_OF_R);
    MoveR(text);
    for (const auto& [from, to] : glyphs_) {
        // What has come together may be such a text again.
        for (int pass = 0; pass < 10 && text.find(from) != HindiText::npos; ++pass) ReplaceLetters(text, from, to);
    }
    ReplaceLetters(text, LAST);
    return ToUtf8(text);
}

TranslationCache& HindiCache() {
    static TranslationCache* const cache = new TranslationCache;  // workers may outlive the statics
    return *cache;
}

std::string Language::UnicodeToChanakya(std::string_view str) {
    if (!UnicodeToChanakyaEnable || str.empty() || GetLanguageCode() != "hi") return std::string(str);
    const std::shared_ptr<const HindiGlyphs> glyphs = GetLanguageTables()->hindi;
    if (!glyphs) return std::string(str);
    return HindiCache().Get({str, {}, false, 0}, [&] { return glyphs->Convert(str); });
}

}  // namespace library
