/*
 * Keeps the receipts of purchases for real money, in memory and in a stream, and answers what is
 * still to be booked. KeepReceipt packs a purchase into a Receipt; the searches unpack each
 * receipt and parse it into a Purchase again, so a damaged one is passed over. Saving and loading
 * copy the packed texts as they are, together with the flags. The switch On governs the restore
 * request and the list of open payments.
 */
#include "framework/service/billing/store_base.h"

#include <algorithm>

#include "framework/service/billing/json.h"
#include "framework/service/http_form.h"
#include "library/io/codecs/base64.h"
#include "library/io/codecs/compressor.h"
#include "library/io/codecs/crc64.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/config.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/jcalendar.h"

namespace framework {

using library::Bytes;
using library::StreamUtil;

namespace {

constexpr int32_t RECEIPTS_VERSION = 103, RECEIPTS_BEFORE_RESTORING = 100, RECEIPTS_WITH_RESTORE_FLAG = 101;
constexpr std::string_view RESTORE_KEY = "_restore_transactions";

// The underscore keeps longer words apart: with the stem "medal", "medal" and "medal_100" match,
// "medals" does not.
bool HasStem(const std::string& productId, const std::string& stems) {
    return std::ranges::any_of(library::StringUtil::Split(stems, ",", true), [&](const std::string& stem) {
        return productId == stem || productId.starts_with(stem + "_");
    });
}

// With its lowest byte first.
Bytes ReceiptCheck(std::span<const uint8_t> data) {
    const auto check = static_cast<uint64_t>(library::CRC64::GetValue(data));
    Bytes bytes;
    // Taking the bytes by shifts gives the same order on every machine: a check of 0x0102 starts
    // with the bytes 02 and 01.
    for (int i = 0; i < library::CRC64::SIZE; ++i) bytes.push_back(static_cast<uint8_t>(check >> 8 * i));
    return bytes;
}

}  // namespace

// --- A receipt ----------------------------------------------------------------------------------------------

Receipt::Receipt(const Purchase& purchase)
    : productID_(PasswordEncode(purchase.mSku)),
      receipt_(PasswordEncode(purchase.mOriginalJson)),
      purchaseTime_(purchase.mPurchaseTime) {}

std::string Receipt::GetJson() const {
    // Product and time are handed over for the receipt form that AdjustJson cannot read them from;
    // for the other forms it takes them from the text.
    return Json::AdjustJson(GetReceipt(), GetProductID(), std::to_string(purchaseTime_));
}

// An empty result means either a damaged receipt or a purchase without an order id.
std::string Receipt::GetOrderId() const { return GetPurchase().value_or(Purchase()).mOrderId; }

std::optional<Purchase> Receipt::GetPurchase() const {
    try {
        // Kind and signature are not stored: the kind follows from the product id, and the
        // signature stays empty. A receipt that fails its check decodes to an empty text, which
        // has no purchase time and so ends in the catch.
        return Purchase(StoreBase::IsSubscriptionProduct(GetProductID()) ? ITEM_TYPE_SUBS : ITEM_TYPE_INAPP,
                        GetReceipt(), "");
    } catch (const library::Error&) { return std::nullopt; }
}

bool Receipt::IsTicketProduct() const { return StoreBase::IsPaymentProduct(GetProductID()); }

// Load reads these fields in exactly this order, so a change here needs the same change there, and
// a new version for receipts already saved.
void Receipt::Save(library::OutputStream& stream) const {
    StreamUtil::WriteString(stream, std::string_view(productID_));
    StreamUtil::WriteString(stream, std::string_view(receipt_));
    StreamUtil::WriteInt(stream, consumed_ ? 1 : 0);
    StreamUtil::WriteInt(stream, 0);  // reserved
    StreamUtil::WriteBoolean(stream, paymentComplete_);
    StreamUtil::WriteLong(stream, purchaseTime_);
}

void Receipt::Load(library::InputStream& stream) {
    productID_ = StreamUtil::ReadString(stream).value_or("");
    receipt_ = StreamUtil::ReadString(stream).value_or("");
    consumed_ = StreamUtil::ReadInt(stream) == 1;
    // Skips the reserved number; otherwise the fields after it would be read from the wrong place.
    StreamUtil::ReadInt(stream);
    paymentComplete_ = StreamUtil::ReadBoolean(stream);
    purchaseTime_ = StreamUtil::ReadLong(stream);
}

// Compresses, puts the check of the compressed bytes in front, encrypts both together and writes
// them as Base64. PasswordDecode undoes this backwards with the same key, so texts already saved
// depend on that key staying as it is.
std::string Receipt::PasswordEncode(const std::string& text) {
    const Bytes packed = library::Compressor::Compress(library::ToBytes(text));
    Bytes coded = ReceiptCheck(packed);
    coded.insert(coded.end(), packed.begin(), packed.end());
    library::Encrypter::Encode(coded, library::ServiceSettings::Get().receipt_key);
    return library::Base64::Encode(coded);
}

std::optional<std::string> Receipt::PasswordDecode(const std::string& coded) {
    Bytes bytes = library::Base64::Decode(coded).value_or(Bytes());
    // Text that is no Base64 counts as empty and ends here too. The spans below need at least this
    // many bytes.
    if (bytes.size() < library::CRC64::SIZE) return std::nullopt;
    library::Encrypter::Decode(bytes, library::ServiceSettings::Get().receipt_key);
    const std::span<const uint8_t> packed = std::span(bytes).subspan(library::CRC64::SIZE);
    // The check covers the compressed bytes, so it is compared before anything is expanded.
    if (!std::ranges::equal(ReceiptCheck(packed), std::span(bytes).first(library::CRC64::SIZE))) return std::nullopt;
    return library::ReplyText(library::Compressor::Expand(packed));
}

// --- The shop -----------------------------------------------------------------------------------------------

bool StoreBase::IsPaymentProduct(const std::string& productId) { return HasStem(productId, PAYMENT_PRODUCT); }
bool StoreBase::IsSubscriptionProduct(const std::string& productId) { return HasStem(productId, SUBS_PRODUCT); }

std::string StoreBase::GetRealTimeStr(int64_t timeMillis) {
    return library::JCalendar::Format(timeMillis, "[YYYY]年[M]月[DD]日[HH]時[mm]分[ss]秒");
}

// While purchases are off the answer is 0, not -1, so LoadReceipts sees the request as known and
// leaves the setting alone.
int32_t StoreBase::GetRestoreRequest() { return On ? library::PlayerPrefs::GetInt(RESTORE_KEY, -1) : 0; }

void StoreBase::SetRestoreRequest(int32_t request) {
    if (!On) return;
    library::PlayerPrefs::SetInt(RESTORE_KEY, request);
    library::PlayerPrefs::Save();
}

void StoreBase::CheckOn() {
    if (On) return;
    ShowErrorDialog(
        "課金の利用が許可されていません。\nInspectorウィンドウのVelmoService.Billing.Onをチェックしてください。");
    throw library::StateError("purchases are switched off");
}

// Nobody is to pay for coins that cannot be booked.
void StoreBase::CheckPaymentMaintenance() {
    // The balance is asked for only to see whether the server answers; the amount is not used.
    if (library::VelmoBase::GetInstance().GetPaymentMoney() != library::VelmoBase::PAY_FAILED) return;
    ShowErrorDialog(library::Http::GetErrorCode() != library::HTTP_OK ? library::Http::GetErrorText()
                                                                      : "通信に失敗しました");
    throw library::IoError("the payment server does not answer");
}

// Each call unpacks receipts one by one until the id fits. The pointer holds only until receipts_
// changes.
const Receipt* StoreBase::FindReceipt(const std::string& purchaseId) const {
    const auto found = std::ranges::find_if(receipts_, [&](const Receipt& each) {
        const std::optional<Purchase> purchase = each.GetPurchase();
        return purchase && purchase->Id() == purchaseId;
    });
    return found != receipts_.end() ? &*found : nullptr;
}

Receipt& StoreBase::KeepReceipt(const Purchase& purchase) {
    const Receipt* const known = FindReceipt(purchase.Id());
    // A known receipt is returned with its flags untouched, so a purchase reported twice does not
    // lose its mark as booked. The distance from the first element is its index, 2 for the third,
    // and gives access that may change it. Adding a receipt may move the others and invalidate
    // references to them.
    return known ? library::At(receipts_, static_cast<int32_t>(known - receipts_.data()))
                 : receipts_.emplace_back(purchase);
}

std::vector<Purchase> StoreBase::GetIncompletePayments() const {
    std::vector<Purchase> purchases;
    for (const Receipt& receipt : receipts_) {
        // consumed_ plays no part: a receipt the store has used up is still listed until it is
        // booked.
        if (!On || library::Config::NEXA_EDITOR || receipt.paymentComplete_ || !receipt.IsTicketProduct()) continue;
        if (std::optional<Purchase> purchase = receipt.GetPurchase()) purchases.push_back(std::move(*purchase));
    }
    return purchases;
}

void StoreBase::SaveReceipts(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, RECEIPTS_VERSION);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(receipts_.size()));
    for (const Receipt& receipt : receipts_) receipt.Save(stream);
}

void StoreBase::LoadReceipts(library::InputStream& stream) {
    // Belongs to the layout that Receipt::Save writes, and has to change with it.
    constexpr int32_t SMALLEST_RECEIPT = 25;  // bytes
    // An empty stream leaves the present receipts as they are.
    if (stream.Available() == 0) return;
    const int32_t version = StreamUtil::ReadInt(stream);
    receipts_.assign(static_cast<std::size_t>(StreamUtil::ReadCount(stream, SMALLEST_RECEIPT)), {});
    for (Receipt& receipt : receipts_) receipt.Load(stream);
    // A request already known is not overwritten by an old save. Otherwise version 100 gives 1,
    // and version 101 gives 1 or 0 by the number that follows its receipts, which is why this
    // comes after the loop. Other versions leave it unknown.
    if (GetRestoreRequest() != -1) return;
    if (version == RECEIPTS_BEFORE_RESTORING) SetRestoreRequest(1);
    if (version == RECEIPTS_WITH_RESTORE_FLAG) SetRestoreRequest(StreamUtil::ReadInt(stream) == 1 ? 1 : 0);
}

}  // namespace framework
