#include "library/online/apps/intent_util.h"

#include "library/io/codecs/base64.h"
#include "library/io/codecs/compressor.h"
#include "library/io/codecs/crc64.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/streams/byte_order.h"
#include "library/online/service_settings.h"
#include "library/types/errors.h"

namespace library {

std::string IntentUtil::PackSendData(std::span<const uint8_t> sendData) {
    return EncodeSendData(AddCrcTo(Compressor::Compress(sendData)));
}

Bytes IntentUtil::UnpackReceivedData(std::string_view receivedData) {
    return Compressor::Expand(RemoveCrcFrom(DecodeReceivedData(receivedData)));
}

Bytes IntentUtil::AddCrcTo(std::span<const uint8_t> data) {
    Bytes checked(CRC64::SIZE);
    StoreBig(checked.data(), static_cast<uint64_t>(CRC64::GetValue(data)));
    checked.insert(checked.end(), data.begin(), data.end());
    return checked;
}

Bytes IntentUtil::RemoveCrcFrom(std::span<const uint8_t> data) {
    if (data.size() < CRC64::SIZE ||
        LoadBig<uint64_t>(data.data()) != static_cast<uint64_t>(CRC64::GetValue(data.subspan(CRC64::SIZE)))) {
        throw FormatError("the data fails its check");
    }
    return {data.begin() + CRC64::SIZE, data.end()};
}

std::string IntentUtil::EncodeSendData(Bytes data) {
    Encrypter::Encode(data, ServiceSettings::Get().intent_key);
    return Base64::Encode(data);
}

Bytes IntentUtil::DecodeReceivedData(std::string_view text) {
    std::optional<Bytes> data = Base64::Decode(text);
    if (!data) throw FormatError("no Base64");
    Encrypter::Decode(*data, ServiceSettings::Get().intent_key);
    return std::move(*data);
}

}  // namespace library
