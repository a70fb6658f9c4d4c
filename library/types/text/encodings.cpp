#include "library/types/text/encodings.h"

#include "library/types/errors.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

std::string DecodeUtf8(std::string_view text) { return IsValidUtf8(text) ? std::string(text) : ToUtf8(ToUtf32(text)); }

// Bytes that form no character must not get out: whoever reads them takes the whole text for Shift_JIS.
Bytes EncodeUtf8(std::string_view text) {
    if (IsValidUtf8(text)) return Bytes(text.begin(), text.end());
    const std::string repaired = DecodeUtf8(text);
    return Bytes(repaired.begin(), repaired.end());
}

std::string DecodeUtf16(std::span<const uint8_t> bytes, bool big_endian) {
    const auto unit = [&](std::size_t i) -> char32_t {
        const int high = bytes[i + (big_endian ? 0 : 1)];
        return static_cast<char32_t>(high << 8 | bytes[i + (big_endian ? 1 : 0)]);
    };
    std::string text;
    std::size_t i = 0;
    for (; i + 2 <= bytes.size(); i += 2) {
        char32_t character = unit(i);
        const bool pair = character >= 0xD800 && character < 0xDC00 && i + 4 <= bytes.size();
        if (pair && unit(i + 2) >= 0xDC00 && unit(i + 2) < 0xE000) {
            character = 0x10000 + ((character - 0xD800) << 10) + (unit(i + 2) - 0xDC00);
            i += 2;
        }
        AppendCharacter(text, character);  // half a pair is none
    }
    if (i < bytes.size()) AppendCharacter(text, engine::REPLACEMENT_CHARACTER);
    return text;
}

void AppendUtf16(Bytes& bytes, char32_t character, bool big_endian) {
    if (character >= 0x10000) {
        AppendUtf16(bytes, 0xD800 + ((character - 0x10000) >> 10), big_endian);
        character = 0xDC00 + ((character - 0x10000) & 0x3FF);
    }
    const auto high = static_cast<uint8_t>(character >> 8);
    const auto low = static_cast<uint8_t>(character);
    bytes.push_back(big_endian ? high : low);
    bytes.push_back(big_endian ? low : high);
}

}  // namespace

Encoding FindEncoding(std::string_view name) {
    const std::string lower = ToLowerCase(name);
    if (lower == "utf-8") return Encoding::Utf8;
    if (lower == "utf-16" || lower == "utf-16le") return Encoding::Utf16;
    if (lower == "utf-16be") return Encoding::Utf16BigEndian;
    if (lower == "ascii" || lower == "us-ascii") return Encoding::Ascii;
    if (lower == "iso-8859-1" || lower == "latin1") return Encoding::Latin1;
    throw ArgumentError("no encoding " + std::string(name));
}

std::span<const uint8_t> WithoutByteOrderMark(std::span<const uint8_t> bytes) {
    const bool marked = bytes.size() > 2 && bytes[0] == 0xEF && bytes[1] == 0xBB && bytes[2] == 0xBF;
    return marked ? bytes.subspan(3) : bytes;
}

std::string DecodeText(std::span<const uint8_t> bytes, Encoding encoding) {
    switch (encoding) {
    case Encoding::Utf8: return DecodeUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    case Encoding::Utf16: return DecodeUtf16(bytes, false);
    case Encoding::Utf16BigEndian: return DecodeUtf16(bytes, true);
    case Encoding::Ascii:
    case Encoding::Latin1: break;
    }
    std::string text;
    for (const uint8_t byte : bytes) {
        AppendCharacter(text, encoding == Encoding::Ascii && byte >= 0x80 ? U'?' : char32_t{byte});
    }
    return text;
}

Bytes EncodeText(std::string_view text, Encoding encoding) {
    if (encoding == Encoding::Utf8) return EncodeUtf8(text);
    const char32_t limit = encoding == Encoding::Ascii ? 0x80 : 0x100;
    Bytes bytes;
    for (std::size_t offset = 0; offset < text.size();) {
        const char32_t character = NextCharacter(text, offset);
        if (encoding == Encoding::Utf16 || encoding == Encoding::Utf16BigEndian) {
            AppendUtf16(bytes, character, encoding == Encoding::Utf16BigEndian);
        } else {
            bytes.push_back(character < limit ? static_cast<uint8_t>(character) : '?');
        }
    }
    return bytes;
}

}  // namespace library
