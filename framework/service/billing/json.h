// Single values out of the flat texts in which stores describe purchases and products, and such a text for a receipt.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace framework {

class Json {
public:
    Json() = delete;

    // The text or the number behind the key's first ":", else its first "=". Any other value is empty.
    static std::optional<std::string> ReadJSon(std::string_view json, std::string_view key);
    static std::string Record(const std::string& type, const std::string& value);  // a number is not quoted
    static std::string MakeJson(const std::vector<std::string>& records);
    // The same fields, whichever store the receipt is from.
    static std::string AdjustJson(std::string receipt, const std::string& productId, const std::string& purchaseTime);

    // The objects of the key's list, without their braces.
    static std::optional<std::vector<std::string>> GetSplitReceipt(std::string_view json, std::string_view key);
    // When a subscription begins and ends, in milliseconds.
    static std::optional<std::array<int64_t, 2>> GetSubscriptionTime(std::string_view json,
                                                                     const std::string& productId);
};

}  // namespace framework
