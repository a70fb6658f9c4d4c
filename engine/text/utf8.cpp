/*
 * Converts between UTF-8 and code points. Decode judges the bytes and reports broken ones with
 * length 0; NextCharacter then steps over one byte and yields REPLACEMENT_CHARACTER, while
 * IsValidUtf8 gives up.
 */
#include "engine/text/utf8.h"

namespace engine {

namespace {

struct Decoded {
    char32_t character;
    std::size_t length;  // 0 when the bytes form no character
};

// `offset` must lie before the end of the text, as the first byte is read unasked.
Decoded Decode(std::string_view text, std::size_t offset) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[offset + i]); };
    const unsigned char first = byte(0);
    if (first < 0x80) return {first, 1};
    const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    // Below 0xC2 are continuation bytes and leads that could only begin overlong forms; above 0xF4
    // all would exceed 0x10FFFF.
    if (first < 0xC2 || first > 0xF4 || text.size() - offset < length) return {REPLACEMENT_CHARACTER, 0};
    // The mask keeps the lead's payload, four bits for length 3. E3 81 8B gives 3, 1 and 0x0B,
    // together 0x304B, か.
    char32_t character = first & (0x7F >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return {REPLACEMENT_CHARACTER, 0};
        character = character << 6 | (byte(i) & 0x3F);
    }
    // Refuses longer forms than needed: E0 80 80 would be 0, which belongs in one byte.
    const char32_t smallest = length == 4 ? 0x10000 : length == 3 ? 0x800 : 0x80;
    const bool surrogate = character >= 0xD800 && character < 0xE000;
    if (character < smallest || character > 0x10FFFF || surrogate) return {REPLACEMENT_CHARACTER, 0};
    return {character, length};
}

}  // namespace

char32_t NextCharacter(std::string_view text, std::size_t& offset) {
    const Decoded decoded = Decode(text, offset);
    // Moves on by at least one byte, so that loops end even on broken text.
    offset += decoded.length == 0 ? 1 : decoded.length;
    return decoded.character;
}

void AppendCharacter(std::string& text, char32_t character) {
    // Replaced here, so that the bytes added are always valid UTF-8.
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) character = REPLACEMENT_CHARACTER;
    const auto append = [&](char32_t bits) { text += static_cast<char>(bits); };
    if (character < 0x80) {
        append(character);
        return;
    }
    if (character < 0x800) {
        append(0xC0 | character >> 6);
    } else {
        if (character < 0x10000) {
            append(0xE0 | character >> 12);
        } else {
            append(0xF0 | character >> 18);
            append(0x80 | (character >> 12 & 0x3F));
        }
        append(0x80 | (character >> 6 & 0x3F));
    }
    append(0x80 | (character & 0x3F));
}

bool IsValidUtf8(std::string_view text) {
    for (std::size_t offset = 0; offset < text.size();) {
        const std::size_t length = Decode(text, offset).length;
        if (length == 0) return false;
        offset += length;
    }
    return true;
}

std::u32string ToUtf32(std::string_view text) {
    std::u32string characters;
    // Enough for any text, since each character uses up at least one byte.
    characters.reserve(text.size());
    for (std::size_t offset = 0; offset < text.size();) characters += NextCharacter(text, offset);
    return characters;
}

std::string ToUtf8(std::u32string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (const char32_t character : text) AppendCharacter(bytes, character);
    return bytes;
}

}  // namespace engine
