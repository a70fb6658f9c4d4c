/*
 * Formats a payment's time as text and stores its fields in a fixed binary order.
 */
#include "library/online/records/payment_data_record.h"

#include "library/io/streams/stream_util.h"
#include "library/types/jcalendar.h"

namespace library {

std::string PaymentDataRecord::GetTimeStamp(bool dayling) const {
    // A timestamp of zero or below counts as not set and gives an empty text instead of a date.
    if (timestamp_ < 1) return "";
    return JCalendar::Format(timestamp_, dayling ? "[YYYY]-[MM]-[DD]" : "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]");
}

void PaymentDataRecord::Serialize(OutputStream& stream) const {
    // The stream carries no field names, so Deserialize must read the same types in the same
    // order. A field added to one method alone would shift everything after it.
    for (const std::string* text : {&productId_, &orderId_, &purchaseToken_})
        StreamUtil::WriteString(stream, std::string_view(*text));
    StreamUtil::WriteLong(stream, timestamp_);
    StreamUtil::WriteBoolean(stream, send_);
    StreamUtil::WriteInt(stream, amount_);
    StreamUtil::WriteInt(stream, actCode_);
}

void PaymentDataRecord::Deserialize(InputStream& stream) {
    for (std::string* const text : {&productId_, &orderId_, &purchaseToken_})
        *text = StreamUtil::ReadString(stream).value_or("");
    timestamp_ = StreamUtil::ReadLong(stream);
    send_ = StreamUtil::ReadBoolean(stream);
    amount_ = StreamUtil::ReadInt(stream);
    actCode_ = StreamUtil::ReadInt(stream);
}

}  // namespace library
