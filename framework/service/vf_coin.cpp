/*
 * Keeps a game's coins, adds and spends them, and writes them with their log into the game's save.
 * The first set of conList_ holds the free coins and each later one a purchase, so the list must
 * not be empty. AddCoin and UseCoin pass negative amounts to each other, and a change ends in
 * AddLog, which needs the total from before it. Uses of some paid coins also go into
 * paymentBuffer_, which waits for SendPaymentRecord. Loading starts from a new game and ends by
 * working out what has expired.
 */
#include "framework/service/vf_coin.h"

#include <algorithm>
#include <array>

#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_velmo_service.h"
#include "library/app/application.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/time_util.h"
#include "library/language/language.h"
#include "library/types/jcalendar.h"

namespace framework {

using library::ClockTime;
using library::StreamUtil;

namespace {

// LogType is the index into this table, so both must keep the same order: Login is 1 and gives the
// second name. A new type needs its name at the same place.
constexpr std::array LOGTYPENAMES = {"その他", "起動ﾎﾞｰﾅｽ", "通信関連", "ｹﾞｰﾑ中", "ﾘｶﾊﾞﾘ",
                                     "引継",   "Tapjoy",    "ｲﾝｽﾄｰﾙ",   "ﾌﾚﾝﾄﾞ"};
constexpr std::size_t COIN_LOG_LENGTH = 29, MOST_UNBOOKED_USES = 1000;

// Caps the upper end only. Negating the lowest int32_t in 64 bits gives 2147483648, which becomes
// 2147483647 here instead of overflowing.
int32_t SaturateCoins(int64_t coins) { return static_cast<int32_t>(std::min<int64_t>(coins, INT32_MAX)); }

}  // namespace

// --- Records ------------------------------------------------------------------------------------------------

void CoinSet::Serialize(library::OutputStream& stream) const {
    // The order and widths of these fields are the save format; Deserialize must read them in the
    // same order.
    StreamUtil::WriteInt(stream, ItemId);
    StreamUtil::WriteInt(stream, Num);
    StreamUtil::WriteLong(stream, PurchaseTime);
    StreamUtil::WriteLong(stream, RemainDays);
    StreamUtil::WriteBoolean(stream, Expiration);
    StreamUtil::WriteObject(stream, OrderId);
}

void CoinSet::Deserialize(library::InputStream& stream) {
    ItemId = StreamUtil::ReadInt(stream);
    Num = StreamUtil::ReadInt(stream);
    PurchaseTime = StreamUtil::ReadLong(stream);
    RemainDays = StreamUtil::ReadLong(stream);
    Expiration = StreamUtil::ReadBoolean(stream);
    OrderId = StreamUtil::ReadString(stream);
}

const std::string& CoinLogRecord::Name() const { return VfCoin::GetInstance().GetLogName(NameId); }

void CoinLogRecord::Serialize(library::OutputStream& stream) const {
    for (const int32_t number : {NameId, Before, After}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteLong(stream, Time);
}

void CoinLogRecord::Deserialize(library::InputStream& stream) {
    for (library::XInt* const number : {&NameId, &Before, &After}) *number = StreamUtil::ReadInt(stream);
    Time = StreamUtil::ReadLong(stream);
}

// --- Gaining and spending -----------------------------------------------------------------------------------

// Japanese law treats coins that last longer than half a year as money.
VfCoin::VfCoin() {
    // Elsewhere EXPIRE_DAYS stays NO_LIMIT, and UpdateExpiration then leaves the sets alone.
    if (library::Config::APPLI_TYPE == library::Config::APPLITYPE_ANDROID && library::Language::Japanese())
        EXPIRE_DAYS = 180;
}

VfCoin& VfCoin::GetInstance() { return VfVelmoService::GetInstance().Coin(); }

int32_t CoinManager::GetCoin() const { return SaturateCoins(int64_t{GetFreeCoin()} + GetPayCoin()); }

int32_t CoinManager::GetPayCoin() const {
    int64_t sum = 0;
    // Starts behind the free set. Expired sets stay in the list with their number but count as 0
    // here.
    for (const CoinSet& set : std::span(conList_).subspan(1)) sum += set.Expiration ? 0 : int32_t{set.Num};
    return SaturateCoins(sum);
}

const std::string& CoinManager::GetLogName(int32_t id) const { return library::At(logNameTable_, id); }

void CoinManager::AddCoin(int32_t num, const BillingItem* item) {
    item ? AddCoin(num, item, VfBilling::GetItemName(*item)) : AddCoin(num, LogType::Etc);
}

void CoinManager::AddCoin(int32_t num, LogType logType) {
    AddCoin(num, nullptr, library::At(LOGTYPENAMES, static_cast<int>(logType)));
}

void CoinManager::AddCoin(int32_t num, const BillingItem* item, const std::string& logName) {
    if (num == 0) return;
    if (num < 0) return UseCoin(SaturateCoins(-int64_t{num}), logName);
    const int32_t before = GetCoin();
    if (item) {
        CoinSet& set = conList_.emplace_back();
        set.ItemId = item->id_;
        // COIN_MAX does not apply to bought coins; they are added in full.
        set.Num = num;
        set.PurchaseTime = ClockTime::GetTime();
        // Without this the set keeps NEVER and UpdateExpiration passes over it. NO_LIMIT has the
        // same value as NEVER, so without a term the coins do not expire either.
        if (item->Check(BillingItem::FLAG_CONSUME)) set.RemainDays = EXPIRE_DAYS;
        if (item->purchase_) set.OrderId = item->purchase_->mOrderId;
    } else {
        // The limit is compared with the total, paid coins included. With a limit of 1000 and 950
        // in hand, 100 becomes 50; with 1200 in hand it becomes 0, since the inner max keeps the
        // limit from taking coins away.
        if (COIN_MAX != NO_LIMIT) num = std::min(num, std::max(COIN_MAX - before, 0));
        conList_.front().Num = SaturateCoins(int64_t{GetFreeCoin()} + num);
    }
    AddLog(logName, before);
}

void CoinManager::HandOut(const std::string& id, int32_t num, LogType logType) {
    if (num < 1) return;
    VfVelmoService& service = VfVelmoService::GetInstance();
    // The promise is saved before a coin is given, so that it outlasts a program that stops here.
    // As a gift, 50 coins are written "medal_50".
    service.PromiseGift({Gift::Creators::Compensation, "medal_" + std::to_string(num), id});
    service.Save();
    Ledger& ledger = service.Billing().GetLedger();
    // If the promise is not due now, it stays in the ledger and no coins are added here.
    if (!ledger.IsDue(id)) return;
    // The coins and the ledger's entry change together, with no save between them. A save in
    // between could hold the coins along with a promise that is still open.
    AddCoin(num, logType);
    ledger.Keep(id);
}

void CoinManager::UseCoin(int32_t num, const std::string& logName) {
    if (num == 0) return;
    if (num < 0) return AddCoin(SaturateCoins(-int64_t{num}), nullptr, logName);
    const int32_t before = GetCoin();
    // Takes from one set after another: for 70 coins, with 30 in the only paid set and 100 free,
    // it takes 30 and then 40. If all of them are too few, it takes what there is and gives no
    // sign of it, so callers must check GetCoin first.
    while (num > 0) {
        CoinSet& set = NextToSpend();
        const int32_t amount = std::min<int32_t>(set.Num, num);
        // NextToSpend falls back on the free set even when that is empty; without this exit the
        // loop would not end.
        if (amount < 1) break;
        set.Num -= amount;
        num -= amount;
        NoteUse(set, amount);
    }
    AddLog(logName, before);
}

// Expired and empty sets are passed over. The free set is the answer when no paid set has coins,
// so the reference is valid in either case.
CoinSet& CoinManager::NextToSpend() {
    CoinSet* next = nullptr;
    for (CoinSet& set : std::span(conList_).subspan(1)) {
        if (set.Expiration || set.Num < 1) continue;
        if (!next || (set.RemainDays != CoinSet::NEVER && set.RemainDays < next->RemainDays)) next = &set;
    }
    return next ? *next : conList_.front();
}

void CoinManager::NoteUse(const CoinSet& set, int32_t amount) {
    const std::shared_ptr<BillingItem> item = VfBilling::GetInstance().GetItem(set.ItemId);
    // Only uses of products with FLAG_CONSUME are noted, and the product must still be in the
    // shop's list. A full buffer takes no more entries, though the coins are spent all the same.
    if (!item || !item->Check(BillingItem::FLAG_CONSUME) || paymentBuffer_.size() >= MOST_UNBOOKED_USES) return;
    paymentBuffer_.push_back({item->productId_, set.OrderId.value_or(""), "ex", ClockTime::GetTime(), true, amount,
                              library::PaymentDataRecord::ACT_NORMAL_USE});
}

void CoinManager::SendPaymentRecord(bool async) {
    using library::IApplication;
    using library::VelmoBase;
    // Works on a copy, because the game may spend coins on the main thread while the report is
    // under way.
    const VelmoBase::Payments uses = IApplication::RunOnUiThread([this] { return paymentBuffer_; });
    // After a failure the buffer stays as it is, and the next call sends the same uses again.
    if (VelmoBase::GetInstance().ConnectPaymemtMoney(VelmoBase::PAY_MODE_USE, uses, async) == VelmoBase::PAY_FAILED)
        return;
    const auto forget = [&] {
        // New uses are appended at the end, so only as many as were sent go from the front: with 5
        // sent and 2 added meanwhile, 2 remain. The minimum keeps the range valid if the buffer
        // has become shorter.
        paymentBuffer_.erase(paymentBuffer_.begin(),
                             paymentBuffer_.begin() + std::min(std::ssize(uses), std::ssize(paymentBuffer_)));
    };
    IApplication::RunOnUiThread(forget, true);
}

void CoinManager::AddLog(const std::string& name, int32_t before) {
    const std::string known = name.empty() ? "etc" : name;
    // Each name is stored once and records hold its index. A name that is not found gives the
    // table's size, which is the index it gets when it is appended. Names must therefore not be
    // removed or reordered while records use them.
    const auto id = static_cast<int32_t>(std::ranges::find(logNameTable_, known) - logNameTable_.begin());
    if (id == std::ssize(logNameTable_)) logNameTable_.push_back(known);
    using library::XInt;
    // GetCoin is read here as the total afterwards, so the change must be complete before AddLog
    // is called.
    log_.push_back({XInt(id), XInt(before), XInt(GetCoin()), library::XLong(library::TimeUtil::GetTimeMillis())});
    if (log_.size() > COIN_LOG_LENGTH) log_.erase(log_.begin(), log_.end() - COIN_LOG_LENGTH);
}

// By days of the calendar, not by spans of 24 hours.
void CoinManager::UpdateExpiration() {
    constexpr int64_t DAY = 86'400'000;
    if (EXPIRE_DAYS == NO_LIMIT) return;
    const int64_t today = library::JCalendar::StartOfDay(ClockTime::GetTime());
    for (CoinSet& set : conList_) {
        // NEVER is below 1, so sets without a term are skipped along with those that are used up
        // or expired.
        if (set.Expiration || set.Num < 1 || set.RemainDays < 1) continue;
        // Both times are cut to the start of their day: coins bought at 23:00 have aged one day at
        // 01:00 that night.
        const int64_t days = (today - library::JCalendar::StartOfDay(set.PurchaseTime)) / DAY;
        // With a term of 180 days, day 179 leaves 1 and day 180 leaves 0. The lower bound matters
        // on day 181, where -1 would mean NEVER; the upper one holds when the clock is behind the
        // purchase.
        set.RemainDays = std::clamp<int64_t>(EXPIRE_DAYS - days, 0, EXPIRE_DAYS);
        set.Expiration = set.RemainDays == 0;
    }
}

// --- With a game --------------------------------------------------------------------------------------------

void CoinManager::NewGame(bool /*take*/) {
    // One default set is the empty purse: its ItemId is FREE and it does not expire.
    conList_.assign(1, {});
    conList_.front().PurchaseTime = ClockTime::GetTime();
    paymentBuffer_.clear();
    logNameTable_.clear();
    log_.clear();
}

void CoinManager::LoadGame(std::span<const uint8_t> data) {
    // Empty data therefore gives a new game, not the coins of the one before.
    NewGame(false);
    if (data.empty()) return;
    try {
        ReadGame(data);
    } catch (const library::Error& error) {
        // Only a debug build goes on with unreadable coins. ReadGame may have replaced some of the
        // lists by then, so all are reset again; other builds pass the error to the caller.
        if (!library::Config::DEBUG) throw;
        library::Log::Info("The coins of another build", error);
        NewGame(false);
    }
    UpdateExpiration();
}

void CoinManager::ReadGame(std::span<const uint8_t> data) {
    library::ByteArrayInputStream stream(data);
    StreamUtil::ReadInt(stream);  // the version
    auto sets = StreamUtil::ReadArray<std::vector<CoinSet>>(stream, 4);
    // Checked before conList_ is replaced, since GetFreeCoin and NextToSpend use its front without
    // asking.
    if (sets.empty()) throw library::FormatError("coins without the free ones");
    conList_ = std::move(sets);
    paymentBuffer_ = StreamUtil::ReadArray<decltype(paymentBuffer_)>(stream, 4);
    logNameTable_ = StreamUtil::ReadArray<decltype(logNameTable_)>(stream, 4);
    log_ = StreamUtil::ReadArray<decltype(log_)>(stream, 4);
    for (const CoinLogRecord& record : log_) GetLogName(record.NameId);  // refuses one without its name
}

library::Bytes CoinManager::WriteGame() {
    library::ByteArrayOutputStream stream;
    // ReadGame takes this number off the stream without using it; the four lists must follow in
    // the order in which it reads them.
    StreamUtil::WriteInt(stream, 0);
    StreamUtil::WriteArray(stream, conList_, 4);
    StreamUtil::WriteArray(stream, paymentBuffer_, 4);
    StreamUtil::WriteArray(stream, logNameTable_, 4);
    StreamUtil::WriteArray(stream, log_, 4);
    return std::move(stream).ToByteArray();
}

}  // namespace framework
