// The coins of the shop, which each game has for itself. Free ones are a count; paid ones are kept by purchase, since
// each may expire and its use is booked with the payment server. Main thread.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "framework/service/i_velmo_service_data.h"
#include "library/online/records/payment_data_record.h"
#include "library/types/masked/x_int.h"

namespace framework {

struct BillingItem;

struct CoinSet {
    static constexpr int32_t FREE = -1, NEVER = -1;

    library::XInt ItemId{FREE};
    library::XInt Num;            // that are left
    library::XLong PurchaseTime;  // milliseconds
    library::XLong RemainDays{NEVER};
    bool Expiration = false;  // they have expired
    std::optional<std::string> OrderId;

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

struct CoinLogRecord {
    library::XInt NameId, Before, After;
    library::XLong Time;  // milliseconds

    const std::string& Name() const;  // what they came from or went for
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

class CoinManager : public IVelmoServiceData {
public:
    enum class LogType { Etc, Login, Net, Game, Recovery, Take, Tapjoy, Install, Friend };
    static constexpr int32_t NO_LIMIT = -1;

    int32_t GetCoin() const;
    int32_t GetFreeCoin() const { return conList_.front().Num; }
    int32_t GetPayCoin() const;
    const std::vector<CoinSet>& GetCoinList() const { return conList_; }  // the free ones first
    const std::vector<CoinLogRecord>& GetLog() const { return log_; }     // the oldest first
    const std::string& GetLogName(int32_t id) const;

    // Without an item they are free. A number below 0 does the opposite.
    void AddCoin(int32_t num, const BillingItem* item, const std::string& logName);
    void AddCoin(int32_t num, const BillingItem* item);
    void AddCoin(int32_t num, LogType logType);
    // Free ones for something outside the game, once for each id. Where they cannot be in a save, they come as a gift.
    void HandOut(const std::string& id, int32_t num, LogType logType);
    void UseCoin(int32_t num, const std::string& logName);  // as far as they go: paid ones first, by their expiry

    std::string_view TAG() const override { return "COIN"; }
    void Init() override { NewGame(false); }
    void NewGame(bool take) override;
    void LoadGame(std::span<const uint8_t> data) override;
    library::Bytes WriteGame() override;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    int32_t GetCoinMax() const { return COIN_MAX; }
    int32_t GetExpireDays() const { return EXPIRE_DAYS; }
    void SendPaymentRecord(bool async);  // on a worker, unless `async`

protected:
    int32_t COIN_MAX = NO_LIMIT;     // up to which free coins are given
    int32_t EXPIRE_DAYS = NO_LIMIT;  // of paid ones

private:
    void ReadGame(std::span<const uint8_t> data);
    CoinSet& NextToSpend();
    void NoteUse(const CoinSet& set, int32_t amount);
    void AddLog(const std::string& name, int32_t before);
    void UpdateExpiration();

    std::vector<CoinSet> conList_{1};
    std::vector<library::PaymentDataRecord> paymentBuffer_;  // uses that are still to be booked
    std::vector<std::string> logNameTable_;
    std::vector<CoinLogRecord> log_;
};

class VfCoin : public CoinManager {
public:
    VfCoin();
    static VfCoin& GetInstance();
};

}  // namespace framework
