// Words that stand for others, and texts without their tags.
#include <algorithm>
#include <span>

#include "library/io/string_util.h"
#include "library/media/text_layout.h"
#include "library/media/text_markup.h"
#include "library/types/text.h"

namespace library {

namespace {

struct ReplaceWord {
    std::string from, to;
};
std::vector<ReplaceWord>& ReplaceWords() {
    static auto* const words = new std::vector<ReplaceWord>;
    return *words;
}

bool IsAsciiLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

// Tags that are taken out of a text.
struct TagFilter {
    std::span<const std::string_view> names;
    std::string_view signs;  // in arguments, besides letters and digits
    bool is_strict;          // opening tags have an argument, closing ones none

    // Of the tag that the text begins with; 0: none of these.
    std::size_t Length(std::string_view text) const {
        // Remove calls this with a text that begins with "<", so position 1 is not past its end.
        std::size_t i = 1;
        const bool is_closing = text.substr(i).starts_with('/');
        if (is_closing) ++i;
        const std::size_t name = i;
        while (i < text.size() && IsAsciiLetter(text[i])) ++i;
        if (std::ranges::find(names, text.substr(name, i - name)) == names.end()) return 0;
        const std::size_t argument = i;
        if (text.substr(i).starts_with('=')) {
            const auto belongs = [this](char c) {
                return IsAsciiLetter(c) || (c >= '0' && c <= '9') || signs.find(c) != std::string_view::npos;
            };
            for (++i; i < text.size() && belongs(text[i]);) ++i;
            // "<co=>" has an equals sign but no argument, and stays in the text.
            if (i == argument + 1) return 0;
        }
        // i > argument means that an argument was read. Strictly, "<co=1>" and "</co>" pass,
        // "<co>" and "</co=1>" do not.
        if (!text.substr(i).starts_with('>') || (is_strict && is_closing == (i > argument))) return 0;
        return i + 1;
    }

    std::string Remove(std::string_view text) const {
        std::string rest;
        for (std::size_t tag; (tag = text.find('<')) != std::string_view::npos;) {
            rest += text.substr(0, tag);
            text.remove_prefix(tag);
            const std::size_t length = Length(text);
            if (length == 0) rest += '<';
            // A "<" that begins no tag is kept and passed over alone, so the search goes on right
            // behind it and still comes to an end: "<<co=1>a" becomes "<a".
            text.remove_prefix(std::max(length, std::size_t{1}));
        }
        return rest += text;
    }
};

constexpr std::string_view ALL_TAGS[] = {"co", "si", "st", "bl", "po", "pic", "bo", "br"};
constexpr std::string_view PLACE_TAG[] = {"po"};
constexpr std::string_view COLOR_TAG[] = {"co"};

}  // namespace

void TextLayout::SetReplaceWord(std::string_view from, std::string_view to) {
    // An empty text names no word that Replace could look for.
    if (from.empty()) return;
    std::vector<ReplaceWord>& words = ReplaceWords();
    // A known word keeps its place, and the place matters: Replace goes through the words in this
    // order.
    const auto known = std::ranges::find(words, from, &ReplaceWord::from);
    // PlainText keeps a "<" in the new word from beginning a tag.
    if (known == words.end()) words.push_back({std::string(from), PlainText(to)});
    else known->to = PlainText(to);
    ClearCache();
}

std::string TextLayout::Replace(std::string_view text, std::string_view args) {
    std::string replaced = StringUtil::Replace(text, args);
    // Each word works on the result of the ones before: with a to b, then b to c, an "a" ends as
    // "c". The arguments are in place by then, so words in them are replaced too.
    for (const ReplaceWord& word : ReplaceWords()) replaced = ReplaceAll(replaced, word.from, word.to);
    return replaced;
}

std::string TextLayout::PlainText(std::string_view text) {
    // Markup::Read takes the pair as one letter of length 2, so the "<" begins no tag.
    static const std::string PLAIN = "<" + ToUtf8({&PLAIN_MARK, 1});
    return ReplaceAll(text, "<", PLAIN);
}

std::string TextLayout::RemoveTag(std::string_view text) { return TagFilter{ALL_TAGS, "-+,", false}.Remove(text); }
std::string TextLayout::RemovePositionTag(std::string_view text) { return TagFilter{PLACE_TAG, "", true}.Remove(text); }
std::string TextLayout::RemoveColorTag(std::string_view text) { return TagFilter{COLOR_TAG, ",", true}.Remove(text); }

}  // namespace library
