/*
 * Turns a product id into the goods that it stands for, keeps the state of each product, and
 * describes one delivery and one record of the purchase log. Provision::Of cuts the id into type
 * and text; the constructors of BillingItem and ApplyTask build on that result. ApplyTask goes
 * back to the product list of VfBilling when it is read from a stream or when a gift brings no
 * name, so that list has to be filled before. Each Deserialize reads the fields in the order in
 * which its Serialize writes them, with no tags between them, so both must change together.
 */
#include "framework/service/billing/billing_item.h"

#include <algorithm>
#include <utility>

#include "framework/service/billing/vf_billing.h"
#include "library/io/config.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/io/system/clock_time.h"
#include "library/language/language.h"
#include "library/types/jcalendar.h"
#include "library/types/jnumbers.h"

namespace framework {

using library::Config;
using library::JInteger;
using library::StreamUtil;
using library::StringUtil;

namespace {

// The beginning of the part decides, so "base1" matches as well as "base". A type or an amount
// that began like this would be taken for such an ending.
bool EndsProductName(const std::string& part) { return part.starts_with("base") || part.starts_with("case"); }

// That of the product which is most like it: of the same amount, else one of several when it is several, else any.
std::string NameForGift(const Provision& goods) {
    std::string name;
    // Starting at 0 lets any product of the type give a name, and none of the type leaves it
    // empty. For "medal_100", "medal_50" scores 1 and "medal_100" scores 2; a later "medal_300"
    // scores 1 and is passed over.
    int32_t best = 0;
    for (const std::shared_ptr<BillingItem>& item : VfBilling::GetInstance().GetItemListAll()) {
        if (item->goods_.type != goods.type) continue;
        const int32_t likeness = item->goods_.text == goods.text                        ? 2
                                 : item->GetProvisionValue(0) > 1 && goods.Value(0) > 1 ? 1
                                                                                        : 0;
        // An equal score goes on, so among equals the last one in the list gives the name.
        if (likeness < best) continue;
        best = likeness;
        name = item->name_;
    }
    return name;
}

}  // namespace

Provision Provision::Of(const std::string& productId) {
    const std::vector<std::string> parts = StringUtil::Split(productId, "_");
    if (parts.empty()) return {};
    // "medal_100_base" gives the type "medal" and the text "100". "ad_base" gives "ad" and an
    // empty text, since its second part is an ending and no amount.
    return {parts[0], parts.size() > 1 && !EndsProductName(parts[0]) && !EndsProductName(parts[1]) ? parts[1] : ""};
}

// "100x20" gives 100 for index 0, 20 for index 1 and 0 for index 2, which lies behind the last
// part.
int32_t Provision::Value(int32_t index) const {
    if (index > 0) {
        const std::vector<std::string> amounts = StringUtil::Split(text, "x");
        return index < std::ssize(amounts) ? JInteger::TryParseInt(library::At(amounts, index)).value_or(0) : 0;
    }
    if (text == "on") return 1;
    // Index 0 takes the first run of digits, wherever it stands: "lv5" gives 5. Without a digit
    // the search returns npos, from which substr would throw; the size of the text gives an empty
    // string instead.
    const std::string digits = text.substr(std::min(text.find_first_of("0123456789"), text.size()));
    return JInteger::TryParseInt(digits.substr(0, digits.find_first_not_of("0123456789"))).value_or(0);
}

// --- A product ----------------------------------------------------------------------------------------------

BillingItem::BillingItem(int32_t id, int32_t flag, const std::string& productId, int32_t type)
    : id_(id), flag_(flag), type_(type), productId_(GetPlatformProductID(productId)), goods_(Provision::Of(productId)) {
    // The parts come from the id of the table and not from productId_, whose prefix may bring
    // underscores of its own and shift every part.
    const std::vector<std::string> parts = StringUtil::Split(productId, "_");
    const auto last = std::ranges::find_if(parts, EndsProductName);
    testProduct_ = last != parts.end() && last->starts_with("base");
    // A series needs four parts: "medal_100_sale_2" is number 2 of "medal_100_sale". With fewer
    // the series name stays empty and the number -1.
    if (parts.size() < 4) return;
    seriesName_ = parts[0] + "_" + parts[1] + "_" + parts[2];
    seriesNumber_ = JInteger::ParseInt(parts[3]);
}

// That store has one list of products for all apps.
std::string BillingItem::GetPlatformProductID(const std::string& productId) {
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE || productId.empty()) return productId;
    const std::string prefix = "gm" + std::to_string(Config::PID) +
                               (Config::LANGUAGE == -1         ? "_"
                                : library::Language::English() ? "_EN_"
                                                               : "_JA_");
    // An id that has the prefix already comes back unchanged, so a second call does no harm. With
    // PID 12 and LANGUAGE -1, "medal_100" becomes "gm12_medal_100".
    return productId.starts_with(prefix) ? productId : prefix + productId;
}

// purchase_ and purchaseNow_ are not written and last for one run.
void BillingItem::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteByte(stream, state_);
    StreamUtil::WriteByte(stream, flag_);
    StreamUtil::WriteBoolean(stream, provision_);
    StreamUtil::WriteBoolean(stream, consuming_);
}

// The other flags are the table's.
void BillingItem::Deserialize(library::InputStream& stream) {
    state_ = StreamUtil::ReadByte(stream);
    // With 5 in the table and 10 in the save this gives 13: the 8 comes from the save, the rest
    // from the table. So a changed table takes effect on old saves.
    flag_ = (flag_ & ~FLAG_NEW) | (StreamUtil::ReadByte(stream) & FLAG_NEW);
    provision_ = StreamUtil::ReadBoolean(stream);
    consuming_ = StreamUtil::ReadBoolean(stream);
}

// --- What is to be handed over ------------------------------------------------------------------------------

ApplyTask::ApplyTask(std::shared_ptr<BillingItem> item, std::string gift, int32_t type, bool notice,
                     std::string promise)
    : item_(std::move(item)), gift_(std::move(gift)), type_(type), notice_(notice), promise_(std::move(promise)) {
    // The item goes before the gift, and its name and goods are copied now; a name that the store
    // sends later does not reach this task.
    if (item_) {
        name_ = item_->name_;
        productId_ = item_->productId_;
        goods_ = item_->goods_;
    } else if (const std::size_t tab = gift_.find('\t'); tab != std::string::npos) {
        // The number before the first tab is the person, or -1 if it can't be read; further tabs
        // stay in the words.
        talkCharaId_ = JInteger::TryParseInt(gift_.substr(0, tab)).value_or(-1);
        talkText_ = gift_.substr(tab + 1);
    } else if (!gift_.empty() && !IsGiftScript()) {
        const std::vector<std::string> parts = StringUtil::Split(gift_, ",");
        // The id stays as the gift has it, while that of an item has the platform's prefix.
        productId_ = parts[0];
        goods_ = Provision::Of(productId_);
        name_ = parts.size() > 1 && !parts[1].empty() ? parts[1] : NameForGift(goods_);
    }
}

bool ApplyTask::Equals(const ApplyTask& other) const {
    // Two purchases of one product differ in their promise, so both can wait side by side.
    if (item_ && other.item_) return item_ == other.item_ && type_ == other.type_ && promise_ == other.promise_;
    // Gifts are compared by their text alone. With both texts empty, a task with an item and one
    // without differ.
    return gift_ == other.gift_ && (!gift_.empty() || item_ == other.item_);
}

void ApplyTask::Serialize(library::OutputStream& stream) const {
    // SetTable admits no negative id, so -1 finds no item on reading. The promise and the lock are
    // left out.
    StreamUtil::WriteInt(stream, item_ ? item_->id_ : -1);
    StreamUtil::WriteString(stream, std::string_view(gift_));
    StreamUtil::WriteByte(stream, type_);
    StreamUtil::WriteBoolean(stream, notice_);
}

ApplyTask ApplyTask::Deserialize(library::InputStream& stream) {
    std::shared_ptr<BillingItem> item = VfBilling::GetInstance().GetItem(StreamUtil::ReadInt(stream));
    std::string gift = StreamUtil::ReadString(stream).value_or("");
    const int32_t type = StreamUtil::ReadByte(stream);
    return {std::move(item), std::move(gift), type, StreamUtil::ReadBoolean(stream)};
}

// --- The log ------------------------------------------------------------------------------------------------

void PurchaseRecord::ChangeState(int32_t state, const std::optional<Purchase>& purchase) {
    // Reaching the same state again changes nothing, so the first time stands. The state is also
    // the index of its time and must be 0 to 2.
    if (std::exchange(state_, state) == state) return;
    const int64_t time = state == PURCHASE && purchase ? purchase->mPurchaseTime : library::ClockTime::GetTime();
    const auto seconds = static_cast<int32_t>(time / 1000);
    // Only a new time makes the record one to be sent; 1700000000500 milliseconds are kept as
    // 1700000000.
    if (std::exchange(library::At(timestamp_, state), seconds) != seconds) send_ = true;
}

std::string PurchaseRecord::GetTimeStamp(int32_t state) const {
    const int64_t seconds = library::At(timestamp_, state);
    // A time of -1 means that the state was not reached. The seconds are 64 bits wide here, as the
    // product with 1000 would not fit into 32.
    return seconds < 1 ? "" : library::JCalendar::Format(seconds * 1000, "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]");
}

std::string PurchaseRecord::ToString() const {
    return productId_ + " (" + std::to_string(state_) + ") [" + GetTimeStamp(PURCHASE) + "][" + GetTimeStamp(CONSUME) +
           "][" + GetTimeStamp(PROVISION) + "]\n" + orderId_;
}

void PurchaseRecord::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteString(stream, std::string_view(productId_));
    StreamUtil::WriteString(stream, std::string_view(orderId_));
    // The number of times is not written, so the size of the array is part of the format.
    for (const int32_t stamp : timestamp_) StreamUtil::WriteInt(stream, stamp);
    StreamUtil::WriteByte(stream, state_);
    StreamUtil::WriteBoolean(stream, send_);
}

void PurchaseRecord::Deserialize(library::InputStream& stream) {
    productId_ = StreamUtil::ReadString(stream).value_or("");
    orderId_ = StreamUtil::ReadString(stream).value_or("");
    for (int32_t& stamp : timestamp_) stamp = StreamUtil::ReadInt(stream);
    state_ = StreamUtil::ReadByte(stream);
    send_ = StreamUtil::ReadBoolean(stream);
}

}  // namespace framework
