#pragma once

#include <string>

namespace framework {

// The shop for real money. Nothing is sold yet.
class StoreBase {
public:
    StoreBase() = delete;

    static bool IsInitialized() { return initialized_; }
    static inline bool initialized_ = false;  // the store answers

    static inline bool On = false;
    // Kinds of products, with commas between them: paid for once, and monthly.
    static inline std::string PAYMENT_PRODUCT = "medal", SUBS_PRODUCT = "ad";
};

}  // namespace framework
