// The coins of the shop. Without a store nobody has any yet.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace framework {

// One purchase of coins.
struct CoinSet {
    int32_t ItemId = -1;       // −1: they were free
    int32_t Num = 0;           // that are left
    int64_t PurchaseTime = 0;  // ms
    int64_t RemainDays = -1;   // −1: they never expire
    bool Expiration = false;   // they have expired
};

struct CoinLogRecord {
    int32_t Before = 0, After = 0;
    int64_t Time = 0;  // ms
    std::string Name;  // what they came from or went for
};

class VfCoin {
public:
    virtual ~VfCoin() = default;
    static VfCoin& GetInstance();

    std::vector<CoinSet> conList_;
    std::vector<CoinLogRecord> log_;  // the oldest first

    int32_t GetPayCoin() const { return Count(true); }
    int32_t GetFreeCoin() const { return Count(false); }

private:
    int32_t Count(bool paid) const;
};

}  // namespace framework
