#include "library/online/transport/reply.h"

#include <algorithm>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"
#include "library/types/text/jstring.h"

namespace library {

namespace {

// A code and a text on a line each; of anything else, such as a proxy's page, the beginning is shown without its markup.
ServiceError ReadRefusal(const std::string& rest) {
    const std::vector<std::string> lines = SplitAll(rest, "\n");
    if (const std::optional<int32_t> code = JInteger::TryParseInt(Trim(lines.front()))) {
        return {*code, lines.size() > 1 ? ReplaceAll(Trim(lines[1]), "|", "\n") : ""};
    }
    constexpr int32_t LONGEST = 200;  // characters; the text of a whole page would take seconds to lay out
    std::string text = Length(rest) > LONGEST ? Substring(rest, 0, LONGEST) + "…" : rest;
    for (const auto& [from, to] : {std::pair{'<', '('}, {'>', ')'}, {'\n', ' '}}) std::ranges::replace(text, from, to);
    return {HTTP_NG, text};
}

}  // namespace

Blocks ParseReply(std::span<const uint8_t> reply, Reply form) {
    if (form != Reply::Raw) {
        if (reply.size() < 2) throw IoError("response " + std::to_string(reply.size()) + " bytes");
        const bool is_ok = reply[0] == 'O' && reply[1] == 'K';
        reply = reply.subspan(std::min<std::size_t>(reply.size(), 3));
        if (!is_ok) throw ReadRefusal(ReplyText(reply));
    }
    if (form != Reply::Split) return {Bytes(reply.begin(), reply.end())};
    Blocks blocks;
    ByteArrayInputStream stream(reply);
    while (stream.Available() > 0) blocks.push_back(*StreamUtil::Read(stream, StreamUtil::ReadCount(stream, 1)));
    return blocks;
}

bool HasErrorCode(const std::exception& error, ErrorCode code) {
    const auto* const refusal = dynamic_cast<const ServiceError*>(&error);
    return refusal && refusal->Code() == code;
}

std::string ReplyText(std::span<const uint8_t> block) { return JString::New(block); }

}  // namespace library
