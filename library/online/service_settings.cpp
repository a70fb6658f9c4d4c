/*
 * Reads "name = value" lines into the settings that the online code shares, and derives addresses
 * from them. Load splits the text and hands each pair to SetServiceSetting, which looks the name
 * up in tables of pointers to members; the table that has the name decides how the value is
 * converted. The table of addresses also serves Addresses. Nothing here locks, so loading has to
 * be over before other threads read the settings.
 */
#include "library/online/service_settings.h"

#include <map>

#include "library/app/input/action_replay.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace library {

namespace {

std::string WithClosingSlash(const std::string& address) {
    return address.empty() || address.ends_with('/') ? address : address + '/';
}

// Takes two digits a byte from the front: "4D79" gives 0x4D, 0x79. With an odd count the last
// digit is a byte by itself, so "4D7" gives 0x4D, 0x07. An empty value is refused, so a line
// cannot empty a key.
Bytes FromHexadecimal(std::string_view digits) {
    Bytes bytes;
    for (; !digits.empty(); digits.remove_prefix(std::min<std::size_t>(digits.size(), 2))) {
        bytes.push_back(static_cast<uint8_t>(JInteger::ParseInt(digits.substr(0, 2), 16)));
    }
    if (bytes.empty()) throw FormatError("a key needs bytes");
    return bytes;
}

// The pointers lead into `s`, so the map must not outlive it. Being a std::map, it is walked in
// the order of the names, not in the order written here.
std::map<std::string_view, std::string*> AddressesByName(ServiceSettings& s) {
    return {{"game", &s.game.production},
            {"game.development", &s.game.development},
            {"common", &s.common.production},
            {"common.development", &s.common.development},
            {"payment", &s.payment.production},
            {"payment.development", &s.payment.development},
            {"backup", &s.backup.production},
            {"backup.development", &s.backup.development},
            {"coin_log", &s.coin_log},
            {"transfer", &s.transfer},
            {"notification", &s.notification},
            {"account", &s.account},
            {"portal", &s.portal},
            {"analytics", &s.analytics}};
}

void SetServiceSetting(ServiceSettings& s, const std::string& name, const std::string& value) {
    const std::map<std::string_view, std::string*> addresses = AddressesByName(s);
    const std::map<std::string_view, std::string*> texts = {{"install_tracking_id", &s.install_tracking_id},
                                                            {"language_tracking_id", &s.language_tracking_id},
                                                            {"rental_domain", &s.rental_domain},
                                                            {"transfer_path", &s.transfer_path}};
    const std::map<std::string_view, Bytes*> keys = {{"query_key", &s.query_key},
                                                     {"text_key", &s.text_key},
                                                     {"body_trailer", &s.body_trailer},
                                                     {"receipt_key", &s.receipt_key},
                                                     {"intent_key", &s.intent_key}};
    if (addresses.contains(name)) {
        *addresses.at(name) = WithClosingSlash(value);
    } else if (texts.contains(name)) {
        *texts.at(name) = value;
    } else if (keys.contains(name)) {
        *keys.at(name) = FromHexadecimal(value);
    } else if (name == "https_host") {
        // The old name comes first, then the new one, with a space between. Each such line adds a
        // pair, whereas a repeated line of another setting replaces the earlier value.
        const std::vector<std::string> pair = StringUtil::Split(value, " ", true);
        s.https_hosts.emplace_back(At(pair, 0), At(pair, 1));
    } else if (name == "second_id_products") {
        s.second_id_products = StringUtil::SplitIntegers(value, ",");
    } else if (name == "request_id_products") {
        s.request_id_products = StringUtil::SplitIntegers(value, ",");
    } else {
        throw FormatError("there is no online setting \"" + name + "\"");
    }
}

}  // namespace

ServiceSettings& ServiceSettings::Get() {
    static ServiceSettings* const settings = new ServiceSettings;  // workers may outlive the statics
    return *settings;
}

// A run that records or replays actions counts as development even without DEBUG, which keeps it
// on the development hosts of Hosts::Current.
bool ServiceSettings::IsDevelopmentRun() { return Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None; }

void ServiceSettings::Load(std::string_view text) {
    for (const std::string& line : StringUtil::Split(text, "\n", true)) {
        if (line.starts_with('#')) continue;
        // Only the first "=" divides the line, so "transfer_path = a=b" sets the value "a=b".
        const std::size_t sign = line.find('=');
        if (sign == std::string::npos) throw FormatError("an online setting without a value: " + line);
        // Settings are stored line by line: when a later line throws, those before it have already
        // taken effect.
        SetServiceSetting(*this, std::string(Trim(line.substr(0, sign))), std::string(Trim(line.substr(sign + 1))));
    }
}

std::vector<std::string> ServiceSettings::Addresses() const {
    // The table holds pointers to strings that can be changed, which a const object cannot give,
    // so it is built over a copy. The strings are copied out before that copy goes.
    ServiceSettings settings = *this;
    std::vector<std::string> addresses;
    for (const auto& [name, address] : AddressesByName(settings)) {
        if (!address->empty()) addresses.push_back(*address);
    }
    return addresses;
}

std::string ServiceSettings::AccountScripts() const {
    return account.empty() ? Config::NUMB_SERVER : account + "numb/";
}

std::string ServiceSettings::AccountPages() const {
    return account.empty() ? Config::VELMO_ACOUNT_SERVER : account + "web/";
}

}  // namespace library
