// Bytes as a text that the maker's apps hand to each other: compressed, with a check value, and disguised.
#pragma once

#include <span>
#include <string>
#include <string_view>

#include "library/types/bytes.h"

namespace library {

class IntentUtil {
public:
    IntentUtil() = delete;

    static std::string PackSendData(std::span<const uint8_t> sendData);
    static Bytes UnpackReceivedData(std::string_view receivedData);  // a FormatError when it was changed

    static Bytes AddCrcTo(std::span<const uint8_t> data);
    static Bytes RemoveCrcFrom(std::span<const uint8_t> data);
    static std::string EncodeSendData(Bytes data);
    static Bytes DecodeReceivedData(std::string_view text);
};

}  // namespace library
