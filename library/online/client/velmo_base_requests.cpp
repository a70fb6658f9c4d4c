// From a script with its parameters to an address, and on to the server.
#include <algorithm>
#include <utility>

#include "library/io/codecs/base64.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/codecs/md5.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/clock_time.h"
#include "library/language/language.h"
#include "library/native/plugin_base.h"
#include "library/native/velmo_plugin.h"
#include "library/online/client/velmo_base.h"
#include "library/online/notify_manager.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/text.h"
#include "library/types/text/url_encoder.h"

namespace library {

namespace {

constexpr int32_t USUAL_LOG_LEVEL = 222;

thread_local ConnectObject* this_threads_connection = nullptr;

bool Mentions(std::string_view text, std::string_view what) { return text.find(what) != std::string_view::npos; }

// "/gm25/cgi/" lies in it.
bool NamesItsProduct(std::string_view script) {
    for (std::size_t at = 0; (at = script.find("/gm", at)) != std::string_view::npos;) {
        at += 3;
        const std::size_t end = script.find_first_not_of("0123456789", at);
        if (end != at && end != std::string_view::npos && script.substr(end).starts_with("/cgi/")) return true;
    }
    return false;
}

std::string GameScriptUrl(const std::string& host, const std::string& script) {
    if (NamesItsProduct(script)) return host + script.substr(script.starts_with('/') && host.ends_with('/') ? 1 : 0);
    const bool is_phone =
        Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
    return host + (is_phone ? "android/gm" : "gm") + std::to_string(Config::PID) + "/cgi/" + script;
}

std::string HideQuery(std::string_view query) {
    Bytes bytes = ToBytes(query);
    Encrypter::Encode(bytes, ServiceSettings::Get().query_key);
    const std::string hidden = Base64::Encode(bytes);
    return "_1=" + URLEncoder::Encode(hidden) + "&_2=" + MD5::GetValue(ToBytes(hidden));
}

std::string UncoverQuery(std::string_view hidden) {
    std::optional<Bytes> bytes = Base64::Decode(URLDecoder::Decode(hidden));
    if (!bytes) throw FormatError("no hidden query");
    Encrypter::Decode(*bytes, ServiceSettings::Get().query_key);
    return ReplyText(*bytes);
}

}  // namespace

ConnectObject::ConnectObject() : HttpObject(false), outer_(std::exchange(this_threads_connection, this)) {}
ConnectObject::~ConnectObject() { this_threads_connection = outer_; }
ConnectObject* ConnectObject::OfThisThread() { return this_threads_connection; }

// --- Addresses ----------------------------------------------------------------------------------------------

std::string VelmoBase::MakeQuery(std::string_view key, std::string value) {
    if (value.empty()) return "";
    std::erase(value, '\b');  // the end mark of what a player has typed
    return (key.starts_with('&') ? "" : "&") + std::string(key) + (key.ends_with('=') ? "" : "=") +
           URLEncoder::Encode(value);
}

std::string VelmoBase::MakeUrl(const std::string& cgi, const Body& send) {
    return MakeUrl(this, appliVersion_, GetUserId(), host_, cgi, send);
}

std::string VelmoBase::MakeUrl(VelmoBase* client, int32_t appliVersion, const std::string& userId,
                               const std::string& host, std::string cgi, const Body& send) {
    const std::size_t end = Mentions(cgi, "?") ? cgi.find('?') : cgi.find('&');
    const std::string script = cgi.substr(0, end);
    std::string query = end == std::string::npos ? "" : "&" + cgi.substr(end + 1);
    const std::pair<std::string, std::string> standard[] = {{"&pid=", std::to_string(Config::PID)},
                                                            {"&ver=", std::to_string(appliVersion)},
                                                            {"&userid=", userId},
                                                            {"&pkg=", PackageName()}};
    for (const auto& [key, value] : standard) {
        if (!Mentions(query, key)) query += MakeQuery(key, value);
    }
    cgi = script + "?" + ReplaceAll(query, "&&", "&").substr(1);

    std::string url = cgi;
    if (script.starts_with("http://") || script.starts_with("https://")) {
        // It names its own server.
    } else if (Mentions(script, "virtual_currency.php")) {
        url = (client ? *client : GetInstance()).GetPaymentHost() + "vc/cgi/" + cgi;
    } else {
        url = GameScriptUrl(host, cgi);
        if (client) url = client->Proc_changeUrl(url, cgi);
    }

    const std::size_t mark = url.find('?');
    std::string sent = mark == std::string::npos ? "" : "&" + HideQuery(url.substr(mark + 1));
    if (send) sent += "&_3=" + MD5::GetValue(*send);
    sent += OnMainThread(Language::Japanese) ? "&hl=ja" : "&hl=en";
    sent += "&log=" + std::to_string(client ? client->GetLogLevel(script) : USUAL_LOG_LEVEL);
    sent += "&pkg=" + PackageName();
    if (Mentions(cgi, "startUpSync")) sent += "&sus=1";
    return url.substr(0, mark) + "?" + sent.substr(1);
}

std::string VelmoBase::DecodeUrl(std::string url) {
    if (const std::size_t begin = url.find("_1="); begin != std::string::npos) {
        const std::size_t end = std::min(url.find('&', begin), url.size());
        url.replace(begin, end - begin, UncoverQuery(url.substr(begin + 3, end - begin - 3)));
    }
    url = URLDecoder::Decode(url);
    const std::size_t mark = url.find('?');
    if (mark == std::string::npos) return url;
    std::vector<std::string> kept;
    std::string query;
    for (const std::string& parameter : SplitAll(url.substr(mark + 1), "&")) {
        const bool varies =
            parameter.starts_with("_2=") || parameter.starts_with("hl=") || parameter.starts_with("log=");
        if (varies || std::ranges::find(kept, parameter) != kept.end()) continue;
        query += (kept.empty() ? "" : "&") + parameter;
        kept.push_back(parameter);
    }
    return url.substr(0, mark + 1) + query;
}

void VelmoBase::SetLogLevel(const std::string& cgi, int32_t send, int32_t recv, int32_t query) {
    const std::lock_guard lock(mutex_);
    cgiLogLevel_[cgi] = (send == -1 ? 2 : send) * 100 + (recv == -1 ? 2 : recv) * 10 + (query == -1 ? 3 : query);
}

int32_t VelmoBase::GetLogLevel(const std::string& cgi) const {
    const std::string file = cgi.substr(cgi.rfind('/') + 1);
    const std::lock_guard lock(mutex_);
    const auto found = cgiLogLevel_.find(file.substr(0, file.rfind('.')));
    return found == cgiLogLevel_.end() ? USUAL_LOG_LEVEL : found->second;
}

// --- Sending ------------------------------------------------------------------------------------------------

Bytes VelmoBase::Connect(const std::string& cgi, const Body& send) {
    return Connect(cgi, send, Reply::Checked).front();
}

Blocks VelmoBase::Connect(const std::string& cgi, const Body& send, Reply form, bool autoLogin) {
    VelmoBase& client = GetInstance();
    autoLogin = autoLogin && !OfflineMode;
    if (autoLogin && !client.login_) client.ConnectLogin(false, false);
    Blocks reply = client.HttpConnect(client.MakeUrl(cgi, send), send, form);
    if (autoLogin) client.Connected();
    return reply;
}

Blocks VelmoBase::HttpConnect(const std::string& url, const Body& send, Reply form) {
    if (std::optional<Blocks> answer = batching_.Answer(url, send, form)) return std::move(*answer);
    ConnectObject* const connection = ConnectObject::OfThisThread();
    return connection ? connection->Connect(url, send, form) : Http::Connect(url, send, form);
}

Bytes VelmoBase::SConnect(const std::string& host, const std::string& cgi, const Body& send) {
    constexpr int32_t VERSION = 100;
    return Http::Connect(MakeUrl(nullptr, VERSION, "", AddressOf(host), cgi, send), send, Reply::Checked).front();
}

// Each of these stays to be done when it fails.
void VelmoBase::Connected() {
    try {
        const NotifyManager* const notices = NotifyManager::GetInstance();
        const std::string id =
            notices && notices->IsPushEnable() ? VelmoPlugin::GetGCMRegistrationId().value_or("") : "";
        std::unique_lock lock(mutex_);
        if (!id.empty() && id != gcmId_) {
            lock.unlock();
            ConnectNotificationRegist(id);
            lock.lock();
            gcmId_ = id;
        }
    } catch (const std::exception& error) { Log::Info("Registering for push messages", error); }
    try {
        ConnectAccessCounter();
    } catch (const std::exception& error) { Log::Info("Sending the counters", error); }
    ExecuteConnectTask();
}

// --- Later, and together ------------------------------------------------------------------------------------

void VelmoBase::ConnectAsync(const std::string& cgi, const Body& send, int32_t count, int32_t day) {
    constexpr int32_t MOST = 100;  // they are saved in a byte
    VelmoBase& client = GetInstance();
    client.connectTasks_.Add({.url_ = client.MakeUrl(cgi, send),
                              .send_ = send,
                              .time_ = ClockTime::GetTime(),
                              .dayMax_ = std::min(day, MOST),
                              .countMax_ = std::min(count, MOST)});
}

// Offline they keep their attempts.
void VelmoBase::ExecuteConnectTask() {
    if (!login_ || OfflineMode) return;
    connectTasks_.Run([this](const ConnectTask& task) {
        // They lie in the system save, which may come from a stranger, and carry the player's id.
        if (!IsOwnServer(task.url_)) {
            Log::Info("A request for an unknown server was dropped");
            return;
        }
        HttpConnect(
            Mentions(task.url_, "&userid=") ? task.url_ : task.url_ + "&userid=" + URLEncoder::Encode(GetUserId()),
            task.send_, Reply::Checked);
    });
}

void VelmoBase::StartConnectBatching(const std::vector<std::string>& extCgiList) {
    if (OfflineMode) return;
    batching_.Start(extCgiList,
                    [this](const Bytes& body) { return HttpConnect(MakeUrl("batch.php", body), body, Reply::Split); });
}

std::string VelmoBase::Encode(std::string_view text) {
    if (!Config::DEBUG) return "";
    Bytes bytes = ToBytes(Base64::Encode(text));
    Encrypter::Encode(bytes, ServiceSettings::Get().text_key);
    std::string numbers;
    for (const uint8_t byte : bytes) numbers += (numbers.empty() ? "" : ",") + std::to_string(byte);
    return numbers;
}

std::string VelmoBase::Decode(std::span<const uint8_t> values) {
    Bytes bytes(values.begin(), values.end());
    Encrypter::Decode(bytes, ServiceSettings::Get().text_key);
    return ReplyText(Deref(Base64::Decode(bytes)));
}

}  // namespace library
