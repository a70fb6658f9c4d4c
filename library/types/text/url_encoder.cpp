#include "library/types/text/url_encoder.h"

#include <algorithm>

#include "library/types/text/encodings.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

std::string Escape(char32_t character, Encoding encoding) {
    constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string escaped;
    for (const uint8_t byte : EncodeText(ToUtf8({&character, 1}), encoding)) {
        escaped += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
    return escaped;
}

// Two characters, of which one may be a blank.
uint8_t ReadByte(std::string_view text, std::size_t offset) {
    std::size_t end = offset;
    for (int i = 0; i < 2; ++i) {
        if (end >= text.size()) ThrowOutOfRange(static_cast<long long>(end), text.size());
        NextCharacter(text, end);
    }
    return static_cast<uint8_t>(JInteger::ParseInt(Trim(text.substr(offset, end - offset)), 16));
}

}  // namespace

std::string URLEncoder::Encode(std::string_view text, std::string_view encoding) {
    const Encoding bytes_of = FindEncoding(encoding);
    std::string encoded;
    for (std::size_t offset = 0; offset < text.size();) {
        const char32_t character = NextCharacter(text, offset);
        if (character == U' ') {
            encoded += '+';
        } else if (character < 0x80 &&
                   std::string_view("*-._").find(static_cast<char>(character)) != std::string_view::npos) {
            encoded += static_cast<char>(character);
        } else if (character < 0x10000) {
            encoded += Escape(character, bytes_of);
        } else {
            // The service knows such a character as its two halves, each unreadable.
            const std::string half = Escape(engine::REPLACEMENT_CHARACTER, bytes_of);
            encoded += half + half;
        }
    }
    return encoded;
}

std::string URLDecoder::Decode(std::string_view text, std::string_view encoding) {
    const Encoding bytes_of = FindEncoding(encoding);
    const std::string escaped = ReplaceAll(text, "+", Escape(U' ', bytes_of));
    Bytes bytes;
    for (std::size_t i = 0; i < escaped.size();) {
        if (escaped[i] == '%') {
            bytes.push_back(ReadByte(escaped, i + 1));
            i += 3;
        } else {
            const std::size_t begin = i;
            NextCharacter(escaped, i);
            const Bytes plain = EncodeText(std::string_view(escaped).substr(begin, i - begin), bytes_of);
            bytes.insert(bytes.end(), plain.begin(), plain.end());
        }
    }
    return DecodeText(bytes, bytes_of);
}

}  // namespace library
