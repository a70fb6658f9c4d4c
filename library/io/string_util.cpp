/*
 * Fills, splits, pads and widens UTF-8 texts, and makes texts out of stored bytes. Filling splits
 * its arguments at tabs, translates each and puts it in before the next one is looked at.
 * Splitting takes one part after another from ReadPart, which settles which separators count, and
 * then unescapes and trims it. Stored bytes are first tested as UTF-8; only when that fails does
 * the guess of GetCode choose the decoder. Positions and lengths are in bytes throughout.
 */
#include "library/io/string_util.h"

#include <algorithm>

#include "library/language/language.h"
#include "library/types/text/encodings.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::string_view SAN = "さん";
constexpr std::string_view COLOUR_END = "</co>";

// How long さんさん or さん</co>さん is at this place, without the second さん; 0 where neither stands.
std::size_t DoubledSan(std::string_view text, std::size_t place) {
    std::string_view rest = text.substr(place);
    if (!rest.starts_with(SAN)) return 0;
    rest.remove_prefix(SAN.size());
    // In UTF-8 さん takes 6 bytes and </co> takes 5, so the result is 6 or 11: the distance to the
    // second さん.
    if (rest.starts_with(SAN)) return SAN.size();
    if (!rest.starts_with(COLOUR_END) || !rest.substr(COLOUR_END.size()).starts_with(SAN)) return 0;
    return SAN.size() + COLOUR_END.size();
}

bool HasDoubledSan(std::string_view text) {
    for (std::size_t i = text.find(SAN); i != std::string_view::npos; i = text.find(SAN, i + 1)) {
        if (DoubledSan(text, i) > 0) return true;
    }
    return false;
}

// Copies the text in stretches and leaves out each second さん. In さん</co>さんx the first 11 bytes are
// kept, the next 6 skipped, and copying goes on at 17.
std::string WithoutDoubledSan(std::string_view text) {
    std::string result;
    std::size_t begin = 0;
    for (std::size_t i = text.find(SAN); i != std::string_view::npos;) {
        const std::size_t kept = DoubledSan(text, i);
        if (kept > 0) {
            result.append(text.substr(begin, i + kept - begin));
            begin = i + kept + SAN.size();
        }
        i = text.find(SAN, kept > 0 ? begin : i + 1);
    }
    return result.append(text.substr(begin));
}

std::string_view TrimControls(std::string_view text) {
    // The cast matters where char is signed: bytes of Japanese characters would be negative there
    // and count as blank.
    const auto is_blank = [](char c) { return static_cast<unsigned char>(c) <= 32; };
    while (!text.empty() && is_blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && is_blank(text.back())) text.remove_suffix(1);
    return text;
}

// Where the part that begins at `begin` ends. With `escape`, separators after a backslash belong to the
// part, and `part` gets its text without those backslashes.
std::size_t ReadPart(std::string_view text, std::string_view sep, std::size_t begin, bool escape, std::string& part) {
    std::size_t copied = begin;
    std::size_t end = text.find(sep, begin);
    for (; end != std::string_view::npos; end = text.find(sep, end + sep.size())) {
        // Counts back over the backslashes right before the separator, but not into text that is
        // already copied. An odd number escapes the separator, an even one is made of pairs that
        // Escape resolves later. With a comma as separator, a\,b stays one part, while a\\,b
        // splits.
        std::size_t first = end;
        while (escape && first > copied && text[first - 1] == '\\') --first;
        if ((end - first) % 2 == 0) break;
        // Only the last backslash is dropped. Of three before a separator two remain, and Escape
        // makes one of them.
        part.append(text.substr(copied, end - 1 - copied)).append(sep);
        copied = end + sep.size();
    }
    // Without a further separator the part runs to the end of the text. Split then adds the
    // separator's length, gets past the end and stops.
    end = std::min(end, text.size());
    part.append(text.substr(copied, end - copied));
    return end;
}

std::string_view AsText(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Anything may be Shift_JIS that does not end within a character.
bool MayBeShiftJis(std::span<const uint8_t> bytes) {
    std::size_t i = 0;
    while (i < bytes.size()) i += JString::IsSJISLead(bytes[i]) ? 2 : 1;
    // A lead byte in the last place steps over the end: of 3 bytes, `i` goes from 2 to 4 and the
    // test fails.
    return i == bytes.size();
}

}  // namespace

std::string StringUtil::Replace(std::string_view value, std::string_view args) {
    std::string text(value);
    if (args.empty()) return text;
    // Empty parts are kept, since the position of an argument is its number: in "a", tab, tab, "b"
    // the "b" belongs to <2>.
    const std::vector<std::string> arguments = Split(args, "\t", false, false, false);
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = Language::TranslateText(arguments[i], false);
        // The search covers what earlier arguments brought in, so a "<1>" inside argument 0 is
        // filled in the next round.
        std::string filled = Replace(text, "<" + std::to_string(i) + ">", argument);
        // Removes a doubling only where filling created it. If the text or the argument already
        // had one, nothing is taken out in this round.
        const bool remove = SanSanRemove() && !HasDoubledSan(text) && !HasDoubledSan(argument);
        text = remove ? WithoutDoubledSan(filled) : std::move(filled);
    }
    return text;
}

std::string StringUtil::Replace(std::string_view value, std::string_view oldStr, std::string_view newStr) {
    return ReplaceAll(value, oldStr, newStr);
}

std::vector<std::string> StringUtil::Split(std::string_view text, std::string_view sep, bool trim,
                                           bool excludeZeroLength, bool escape) {
    // An empty separator would be found at every place with no length, and the loop below would
    // never advance.
    if (sep.empty()) throw ArgumentError("no separator");
    std::vector<std::string> parts;
    if (text.empty()) return parts;
    // `begin` may equal the size: after a separator at the very end one more round adds the empty
    // last part, so "a," gives "a" and "".
    for (std::size_t begin = 0; begin <= text.size();) {
        std::string part;
        begin = ReadPart(text, sep, begin, escape, part) + sep.size();
        // Unescaping comes before trimming, so a tab written as \t at either end is trimmed too,
        // and a part emptied by that counts as empty below.
        if (escape) part = Escape(part);
        if (trim) part = TrimControls(part);
        if (!excludeZeroLength || !part.empty()) parts.push_back(std::move(part));
    }
    return parts;
}

std::vector<std::string> StringUtil::Split(std::string_view text, std::string_view sep, bool zeroSkip) {
    return Split(text, sep, true, zeroSkip, false);
}

std::vector<int32_t> StringUtil::SplitIntegers(std::string_view text, std::string_view sep) {
    std::vector<int32_t> numbers;
    // `true` is zeroSkip here: "1,,2" gives 1 and 2, and ParseInt gets no empty part.
    for (const std::string& part : Split(text, sep, true)) numbers.push_back(JInteger::ParseInt(part));
    return numbers;
}

std::string StringUtil::Escape(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size();) {
        if (text[i] != '\\') {
            result += text[i++];
            continue;
        }
        // A lone backslash at the end of the text is dropped.
        if (++i == text.size()) break;
        // Takes a whole character, not a byte, so that an unknown one of several bytes disappears
        // completely.
        switch (NextCharacter(text, i)) {
        case U't': result += '\t'; break;
        case U'n': result += '\n'; break;
        case U'\\': result += '\\'; break;
        default: break;
        }
    }
    return result;
}

void StringUtil::AppendText(std::string& text, std::string_view sep, std::string_view piece) {
    // The separator depends on the text so far, not on the piece: joining "", "a" and "" with
    // commas gives "a,".
    if (!text.empty()) text.append(sep);
    text.append(piece);
}

std::string StringUtil::FormatString(std::string_view value, int32_t width, char32_t padding, bool left) {
    const std::string piece = JString::ValueOf(padding);
    // The padding goes in as whole characters, so one of several bytes can overshoot: a value of 1
    // byte, width 3 and a 3-byte padding give 4 bytes. The comparison is signed, so that a
    // negative width adds nothing.
    std::string fill;
    while (static_cast<int64_t>(fill.size() + value.size()) < width) fill += piece;
    return left ? std::string(value) + fill : fill.append(value);
}

std::string StringUtil::ToWideString(std::string_view text) {
    std::string wide;
    for (std::size_t offset = 0; offset < text.size();) {
        const char32_t character = NextCharacter(text, offset);
        // Shifts printable ASCII to the full-width forms: 33 becomes 65281 and 126 becomes 65374.
        // The space, 32, stays as it is.
        AppendCharacter(wide, character >= 33 && character <= 126 ? character + 65248 : character);
    }
    return wide;
}

std::string StringUtil::GetString(std::span<const uint8_t> bytes) {
    // Nearly every stored text is UTF-8, and is read in one go.
    if (IsValidUtf8(AsText(bytes))) return std::string(AsText(WithoutByteOrderMark(bytes)));
    const std::string_view code = GetCode(bytes);
    if (code.empty() || code == "JIS") return JString::New(bytes);  // no table for JIS
    return JString::New(bytes, code);
}

std::string_view StringUtil::GetCode(std::span<const uint8_t> bytes) {
    // The bytes are tested, not the text: a text may hold U+FFFD itself.
    if (IsValidUtf8(AsText(bytes))) return "UTF-8";
    if (MayBeShiftJis(bytes)) return "Shift_JIS";

    // The Shift_JIS test accepts nearly anything, so only bytes that end within a two-byte
    // character get this far.
    bool is_text = true;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        const uint8_t byte = bytes[i];
        // A zero byte before one below 0x80 is how an ASCII character looks in big-endian UTF-16:
        // "A" is 00 41.
        if (byte == 0 && i + 1 < bytes.size() && bytes[i + 1] < 0x80) return "UTF-16";
        if (byte <= 0x06 || byte == 0x7F || byte == 0xFF) is_text = false;
    }
    if (!is_text) return {};
    for (const std::string_view escape :
         {"\x1B$@", "\x1B$B", "\x1B(B", "\x1B(I", "\x1B(J", "\x1B$(D", "\x1B&@\x1B$B"}) {
        if (AsText(bytes).find(escape) != std::string_view::npos) return "JIS";
    }
    return {};
}

}  // namespace library
