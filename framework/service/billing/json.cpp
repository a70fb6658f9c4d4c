/*
 * Reads single values out of store texts by plain search, without building a tree, and rewrites
 * receipts of several forms as one flat text. For that, a receipt first loses its backslashes,
 * then its fields are picked according to platform and form, and those that are not empty are
 * joined into an object. Nesting is not tracked: a key is found at whatever depth it stands, and
 * its first fitting place wins. Nothing is kept between calls.
 */
#include "framework/service/billing/json.h"

#include <algorithm>

#include "library/io/codecs/base64.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"
#include "library/types/text/jstring.h"

namespace framework {

using library::Config;

namespace {

using ReceiptFields = std::vector<std::pair<std::string, std::string>>;

std::string_view SkipJsonBlanks(std::string_view text) {
    // For blanks alone the search gives npos, which min turns into the size. The result is then
    // empty, where substr(npos) would throw.
    return text.substr(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
}

std::optional<std::string> FindJsonValue(std::string_view json, const std::string& quoted_key, char sign) {
    // The quoted key may also stand as a value, so a place counts only if the sign follows it. In
    // {"a":"id","id":7} the search for "id" passes over the first place, where a comma follows,
    // and reads 7 at the second.
    for (std::size_t at = 0; (at = json.find(quoted_key, at)) != std::string_view::npos; ++at) {
        std::string_view rest = SkipJsonBlanks(json.substr(at + quoted_key.size()));
        if (!rest.starts_with(sign)) continue;
        rest = SkipJsonBlanks(rest.substr(1));
        // Quoted text ends at the very next quote. Without a closing quote, or for a value such as
        // true or -5, the number scan below stops at once and gives an empty text.
        const std::size_t closing = rest.starts_with('"') ? rest.find('"', 1) : std::string_view::npos;
        if (closing != std::string_view::npos) return std::string(rest.substr(1, closing - 1));
        return std::string(rest.substr(0, rest.find_first_not_of("0123456789.")));
    }
    return std::nullopt;
}

// "-1,200.50" is "-1200.50". None: it is no number.
std::optional<std::string> AsPlainNumber(std::string text) {
    const std::string sign = text.starts_with('-') ? "-" : "";
    if (text.starts_with('-') || text.starts_with('+')) text.erase(0, 1);
    std::erase(text, ',');
    if (text.find_first_not_of("0123456789.") != std::string::npos || std::ranges::count(text, '.') > 1)
        return std::nullopt;
    // Refuses texts without a digit, such as "", "-" or ".", which pass the check above.
    if (std::ranges::none_of(text, library::IsAsciiDigit)) return std::nullopt;
    // JSON allows no leading zeros: "007" becomes "7". "000" is erased whole and gets its single
    // "0" back below, as does ".5", which becomes "0.5".
    text.erase(0, text.find_first_not_of('0'));
    if (text.ends_with('.')) text.pop_back();
    return sign + (text.empty() || text.front() == '.' ? "0" : "") + text;
}

ReceiptFields ReadReceiptFields(const std::string& receipt, const std::string& productId,
                                const std::string& purchaseTime) {
    const auto value = [](std::string_view json, std::string_view key) {
        return Json::ReadJSon(json, key).value_or("");
    };
    ReceiptFields fields;
    // The editor takes the last branch whatever the platform. Where no branch fits, the list stays
    // empty.
    if (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::NEXA_EDITOR) {
        for (const char* const name : {"orderId", "packageName", "productId", "purchaseTime", "purchaseState",
                                       "developerPayload", "token", "purchaseToken", "signature"}) {
            fields.emplace_back(name, value(receipt, name));
        }
    } else if (const std::string info = value(receipt, "purchase-info"); !info.empty() && !Config::NEXA_EDITOR) {
        // This form carries its fields in a Base64 text under names of its own, which are mapped
        // to the common ones. The token keeps the text as it was before decoding.
        std::string inner = library::JString::New(library::Base64::Decode(info).value_or(library::Bytes()));
        std::erase(inner, '\\');
        fields = {{"orderId", value(inner, "transaction-id")},
                  {"productId", value(inner, "product-id")},
                  {"purchaseTime", value(inner, "purchase-date-ms")},
                  {"purchaseState", "0"},
                  {"developerPayload", "develop"},
                  {"token", info}};
    } else if (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE || Config::NEXA_EDITOR) {
        fields = {{"orderId", value(receipt, "TransactionID")},
                  {"packageName", library::VelmoPlugin::GetPackageName()},
                  {"productId", productId},
                  {"purchaseTime", Config::NEXA_EDITOR ? "0" : purchaseTime},
                  {"purchaseState", "0"},
                  {"developerPayload", Config::NEXA_EDITOR ? "" : "develop"},
                  {"token", value(receipt, "Payload")}};
    }
    return fields;
}

}  // namespace

std::optional<std::string> Json::ReadJSon(std::string_view json, std::string_view key) {
    const std::string quoted = '"' + std::string(key) + '"';
    // A key with a colon settles it even if its value is empty. The "=" is tried only when no
    // place of the key has a colon.
    std::optional<std::string> value = FindJsonValue(json, quoted, ':');
    return value ? value : FindJsonValue(json, quoted, '=');
}

std::string Json::Record(const std::string& type, const std::string& value) {
    // "1,200" is written as 1200 without quotes, "a1" as "a1" with them.
    return '"' + type + "\":" + AsPlainNumber(value).value_or('"' + library::StringUtil::Escape(value) + '"');
}

std::string Json::MakeJson(const std::vector<std::string>& records) {
    return "{" + library::StringUtil::Join(",", records) + "}";
}

std::string Json::AdjustJson(std::string receipt, const std::string& productId, const std::string& purchaseTime) {
    // A receipt nested as a string has its quotes escaped, as in {\"orderId\":\"A1\"}. Without the
    // backslashes the search for "orderId" finds them.
    std::erase(receipt, '\\');
    std::vector<std::string> records;
    for (const auto& [name, value] : ReadReceiptFields(receipt, productId, purchaseTime)) {
        // An empty field must be left out, not written as "": Purchase turns to purchaseToken only
        // when there is no token at all.
        if (!value.empty()) records.push_back(Record(name, value));
    }
    return MakeJson(records);
}

std::optional<std::vector<std::string>> Json::GetSplitReceipt(std::string_view json, std::string_view key) {
    // The key is searched without quotes. If it is missing the result is none; if no '[' follows
    // it, an empty list.
    const std::size_t at = json.find(key);
    if (at == std::string_view::npos) return std::nullopt;
    std::string_view list = json.substr(std::min(json.find('[', at), json.size()));
    list = list.substr(0, list.find(']'));
    std::vector<std::string> objects;
    // The objects must be flat, as the first '}' ends one. [{"a":1},{"b":2}] gives "a":1 and
    // "b":2. The loop stops when either brace is missing from the rest.
    for (std::size_t begin, end; (begin = list.find('{')) < (end = list.find('}')) && end != list.npos;
         list.remove_prefix(end + 1)) {
        objects.emplace_back(list.substr(begin + 1, end - begin - 1));
    }
    return objects;
}

std::optional<std::array<int64_t, 2>> Json::GetSubscriptionTime(std::string_view json, const std::string& productId) {
    const auto span = [](std::string_view text, const char* from,
                         const char* to) -> std::optional<std::array<int64_t, 2>> {
        // Both times or none: a missing one is parsed as an empty text, and the error becomes
        // none.
        try {
            return std::array{library::JLong::ParseLong(ReadJSon(text, from).value_or("")),
                              library::JLong::ParseLong(ReadJSon(text, to).value_or(""))};
        } catch (const library::Error&) { return std::nullopt; }
    };
    if (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) return span(json, "startTimeMillis", "expiryTimeMillis");
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE) return std::nullopt;
    std::optional<std::array<int64_t, 2>> last;
    for (const std::string& entry : GetSplitReceipt(json, "latest_receipt_info").value_or(std::vector<std::string>())) {
        // A later entry of the product replaces an earlier one, even when its own times cannot be
        // read.
        if (ReadJSon(entry, "product_id") == productId) last = span(entry, "purchase_date_ms", "expires_date_ms");
    }
    return last;
}

}  // namespace framework
