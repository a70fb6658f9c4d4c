// A purchase or a use of paid coins, as the payment server books it.
#pragma once

#include <cstdint>
#include <string>

namespace library {

class InputStream;
class OutputStream;

struct PaymentDataRecord {
    static constexpr int32_t ACT_NONE = 0, ACT_NORMAL_BUY = 1, ACT_NORMAL_USE = 2;

    std::string productId_, orderId_;
    std::string purchaseToken_ = " ";
    int64_t timestamp_ = -1;  // milliseconds
    bool send_ = false;       // it is still to be booked
    int32_t amount_ = 0;
    int32_t actCode_ = ACT_NONE;

    std::string GetTimeStamp(bool dayling) const;  // `dayling`: the day alone
    std::string ToString() const { return productId_ + "[" + std::to_string(timestamp_) + "]\n" + orderId_; }
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

}  // namespace library
