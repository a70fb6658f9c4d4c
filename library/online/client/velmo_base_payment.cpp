// Booking paid coins with the payment server, and the daily sums of all coins.
#include <algorithm>

#include "engine/system/main_thread.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/byte_order.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jthread.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/types/jcalendar.h"

namespace library {

namespace {

// Sends purchases and uses of paid coins to the payment server, and daily totals of coin changes
// to the coin log. AddPaymentMoney and UsePaymentMoney go through BookPayment, which sends at once
// where it may and otherwise queues. ConnectPaymemtMoney writes the records as text, and
// SendPayment repeats the request and sorts the replies; a confirming text is kept in
// paymentResponses_ under mutex_. SendCoinLog adds up what is newer than lastCoinTime_ and moves
// that time on when ConnectCoinLog reports success.
constexpr const char* PAYMENT_CGI = "virtual_currency.php";
constexpr std::array CONNECT_TRY = {1, 2, 3, 1};  // by mode
constexpr int64_t CONNECT_TRY_SLEEP = 100;        // milliseconds
constexpr int32_t QUEUED_PAYMENT_TRIES = 15;

// Trying again is of no use: the player has to do something first.
bool AsksForPendingPurchases(const std::exception& error) {
    const auto* const refusal = dynamic_cast<const VelmoException*>(&error);
    // Other kinds of exception give an empty text and so the answer no.
    const std::string text = refusal ? refusal->DisplayMessage() : "";
    return text.find("Process pending purchases") != std::string::npos ||
           text.find("保留中の購入を処理して下さい") != std::string::npos;
}

// Both sums are zero or more; the time is that of the first change in the row.
struct CoinSum {
    int64_t time, plus, minus;
};

std::string DayInTokyo(int64_t time) {
    // Days change at midnight in Tokyo, so 14:59 and 15:00 UTC fall on two days.
    JCalendar calendar(JTimeZone::GetTimeZone("Asia/Tokyo").value_or(JTimeZone::GetDefault()));
    calendar.SetTimeInMillis(time);
    return calendar.GetString("[YYYY]/[MM]/[DD]");
}

// A row for each day, and another where a sum would not fit.
void AddToCoinSums(std::vector<CoinSum>& sums, VelmoBase::CoinChange entry) {
    constexpr int64_t LARGEST = 1'000'000'000;
    while (entry.change != 0) {
        // A change of 2,500,000,000 is cut into 1,000,000,000 twice and 500,000,000, which makes
        // three rows, each small enough for the four bytes a sum is written in.
        const int64_t piece = std::clamp(entry.change, -LARGEST, LARGEST);
        entry.change -= piece;
        const CoinSum more{entry.time, std::max<int64_t>(piece, 0), std::max<int64_t>(-piece, 0)};
        CoinSum* const last = sums.empty() ? nullptr : &sums.back();
        // Compared with the last row alone, so the entries must come in order of time for a day to
        // stay together.
        if (last && DayInTokyo(last->time) == DayInTokyo(more.time) && last->plus + more.plus < LARGEST &&
            last->minus + more.minus < LARGEST) {
            last->plus += more.plus;
            last->minus += more.minus;
        } else {
            sums.push_back(more);
        }
    }
}

}  // namespace

std::string VelmoBase::GetPaymentHost() const {
    const ServiceSettings::Hosts& hosts = ServiceSettings::Get().payment;
    // An account whose type is not known yet goes to the development host as well.
    return accountType_ == ACCOUNT_PRODUCTION ? hosts.Current() : hosts.development;
}

int32_t VelmoBase::ConnectPaymemtMoney(int32_t mode, const Payments& records, bool async) {
    if (!CheckUserId() || mode < PAY_MODE_GET || mode > PAY_MODE_USE) return PAY_FAILED;
    const bool names_user = mode == PAY_MODE_USE && Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
    std::string lines;
    for (const PaymentDataRecord& r : records) {
        if (!r.send_) continue;
        if (!lines.empty()) lines += '\t';
        lines += StringUtil::Join(",", mode, r.orderId_ + (names_user ? "_" + GetUserId() : ""), r.productId_,
                                  PackageName(), r.amount_, r.actCode_, r.timestamp_, r.purchaseToken_);
        if (mode == PAY_MODE_ADD) lines += ",1";
    }
    if (lines.empty()) return PAY_FAILED;

    int32_t answer = PAY_QUEUED;
    if (async) {
        ConnectAsync(PAYMENT_CGI + MakeQuery("startUpSync", "1"), ToBytes(lines), QUEUED_PAYMENT_TRIES,
                     ConnectTask::UNLIMITED);
    } else {
        if (mode == PAY_MODE_USE) ExecuteConnectTask();  // the coins must have been booked as bought
        answer = SendPayment(mode, ToBytes(lines));
    }
    // Also reached when the booking failed or was queued, but not when SendPayment threw.
    if (mode != PAY_MODE_GET && IsAutoBackup()) BackupUploadReserve();
    return answer;
}

// The reply is a number of four bytes, or a longer text that confirms.
int32_t VelmoBase::SendPayment(int32_t mode, const Bytes& body) {
    for (int32_t tries = At(CONNECT_TRY, mode); tries > 0; --tries, JThread::Sleep(CONNECT_TRY_SLEEP)) {
        try {
            const Bytes reply = Connect(PAYMENT_CGI, body);
            // Four bytes are a number with the high byte first: 0, 0, 1, 44 is 300.
            if (reply.size() == sizeof(int32_t)) return static_cast<int32_t>(LoadBig<uint32_t>(reply.data()));
            // Too short to be an answer, so it counts as a failed try; the pause in the loop
            // header still applies.
            if (reply.size() < sizeof(int32_t)) continue;
            const std::lock_guard lock(mutex_);
            paymentResponses_.push_back(ReplyText(reply));
            return PAY_CONFIRMED;
        } catch (const std::exception& error) {
            if (AsksForPendingPurchases(error)) throw;
            Log::Info("Payment", error);
        }
    }
    return PAY_FAILED;
}

// The main thread must not wait, so it only queues.
bool VelmoBase::BookPayment(int32_t mode, const Payments& records, bool async) {
    const bool sends_now = !async && !engine::MainThread::IsCurrent();
    // An error that asks for pending purchases leaves the method here, before anything is queued.
    if (sends_now && ConnectPaymemtMoney(mode, records, false) == PAY_CONFIRMED) return true;
    if (ConnectPaymemtMoney(mode, records, true) != PAY_QUEUED) return false;
    TrySave();
    // A caller who wanted the booking at once gets false for one that was queued, though it may
    // still be sent later.
    return async;
}

bool VelmoBase::AddPaymentMoney(const std::string& product_id, const std::string& order_code,
                                const std::string& purchaseToken, int32_t amount, int32_t action, bool async) {
    // A refusal thrown by SendPayment goes on to the caller here, while UsePaymentMoney turns a
    // VelmoException into false.
    return BookPayment(PAY_MODE_ADD,
                       {{product_id, order_code, purchaseToken, ClockTime::GetTime(), true, amount, action}}, async);
}

bool VelmoBase::UsePaymentMoney(int32_t use_amount, int32_t action, bool async) {
    return UsePaymentMoney({{"", "", "ex", ClockTime::GetTime(), true, use_amount, action}}, async);
}

bool VelmoBase::UsePaymentMoney(const Payments& payList, bool async) {
    try {
        return BookPayment(PAY_MODE_USE, payList, async);
    } catch (const VelmoException&) { return false; }
}

int32_t VelmoBase::GetPaymentMoney() {
    try {
        return ConnectPaymemtMoney(PAY_MODE_GET,
                                   {{.productId_ = "get_order", .orderId_ = "get_product", .send_ = true}}, false);
    } catch (const VelmoException&) { return PAY_FAILED; }
}

std::vector<std::string> VelmoBase::GetPaymentResponses() const {
    // The list is copied under the lock, since SendPayment may add to it from another thread.
    const std::lock_guard lock(mutex_);
    return paymentResponses_;
}

void VelmoBase::SendCoinLog(std::span<const CoinChange> log, bool async) {
    std::vector<CoinSum> sums;
    for (const CoinChange& entry : log) {
        if (entry.time > lastCoinTime_) AddToCoinSums(sums, entry);
    }
    if (sums.empty()) return;
    ByteArrayOutputStream body;
    for (const CoinSum& sum : sums) {
        // Twelve bytes a row: the time in seconds, then plus, then minus.
        for (const int64_t number : {sum.time / 1000, sum.plus, sum.minus})
            StreamUtil::WriteInt(body, static_cast<int32_t>(number));
    }
    // The time moves on after success alone; if the request throws, the same entries are taken
    // again next time. The log cannot be empty here, as max requires, or there would be no sums.
    if (ConnectCoinLog(std::move(body).ToByteArray(), async))
        lastCoinTime_ = std::ranges::max(log, {}, &CoinChange::time).time;
}

bool VelmoBase::ConnectCoinLog(const Bytes& body, bool async) {
    // Offline counts as success, so these entries are passed over later.
    if (OfflineMode) return true;
    if (!CheckUserId()) return false;
    const std::string host = ServiceSettings::IsDevelopmentRun() ? GetCommonServer() : ServiceSettings::Get().coin_log;
    const std::string cgi = host + "com/cgi/coin.php" + MakeQuery("userid", GetUserId()) +
                            MakeQuery("pkg", PackageName()) + MakeQuery("c", Country());
    if (async) {
        ConnectAsync(cgi, body, ConnectTask::UNLIMITED, ConnectTask::UNLIMITED);
    } else {
        Connect(cgi, body);
    }
    return true;
}

}  // namespace library
