/*
 * Carries one request from the address to the parsed reply. Connect repeats TryOnce for as long as
 * no answer comes and the player agrees; TryOnce stamps the address, has Fetch wait for the bytes
 * and records what fails. A refusal by the service goes to the caller without a retry. The failure
 * is guarded by a mutex and the two flags are atomic, because other threads interrupt a request
 * and ask about it while it runs.
 */
#include "library/online/transport/http_object.h"

#include <utility>

#include "engine/host.h"
#include "library/app/dialog.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/jthread.h"
#include "library/language/language.h"
#include "library/native/plugin_base.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/jcalendar.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int64_t REQUEST_LIMIT = 60'000, REQUEST_POLL = 10, RETRY_PAUSE = 500;  // milliseconds

}  // namespace

Blocks HttpObject::Connect(const std::string& url, const Body& send, Reply form) {
    if (url.find("get_score.php") != std::string::npos) return {ToBytes("OK\n0,0")};  // that script was retired
    for (bool is_first = true;; is_first = false) {
        try {
            return TryOnce(url, send, form);
        } catch (const ConnectionException&) {
            if (!IsRetryEnable) throw;
            // The first failure brings up the question at once. From the second on there is a
            // pause of 500 ms, so that a request that fails immediately does not throw the dialog
            // back at the player.
            if (!is_first) JThread::Sleep(RETRY_PAUSE);
            // A "no" passes on the exception being handled; a "yes" goes round the loop, where
            // TryOnce makes a new time stamp and clears the old failure.
            if (!AskRetry(Trouble::NoAnswer)) throw;
        }
    }
}

Blocks HttpObject::TryOnce(const std::string& url, const Body& send, Reply form) {
    // "a.php" gets "?_ts=…", while "a.php?x=1" gets "&_ts=…".
    const std::string stamped = url + (url.find('?') == std::string::npos ? '?' : '&') + GetTimeStampParam();
    interrupted_ = false;
    SetFailure({});
    if (Config::TRACE_URL) Log::Info("[URL] " + url.substr(0, url.find('?')));  // the query may hold a password
    // Declared outside the try block, so that the handler for a refusal can still keep the bytes
    // as they came.
    Bytes reply;
    try {
        reply = Fetch(stamped, send);
        return ParseReply(reply, form);
    } catch (const ServiceError& error) {
        Log::Info("Http\t\t[error]" + std::to_string(error.Code()) + ":" + error.DisplayMessage());
        // A refusal may itself carry the code 0: "NG\n0\ntext" is parsed as code 0. It is stored
        // as HTTP_NG, since 0 would read as success to whoever asks later; the exception thrown on
        // keeps its 0.
        SetFailure(
            {error.Code() == HTTP_OK ? HTTP_NG : error.Code(), stamped, error.DisplayMessage(), ReplyText(reply)});
        throw;
    } catch (const std::exception&) {
        // No text is stored here, so GetErrorText falls back to its general advice about the
        // connection.
        SetFailure({HTTP_NG, stamped, "", ""});
        throw;
    }
}

Bytes HttpObject::Fetch(const std::string& url, Body send) {
    if (!Config::INTERNET) throw IoError("インターネット通信は無効です！。Config.INTERNETを確認してください。");
    // `send` is this method's own copy. The trailer does not reach the caller's body, and a retry
    // therefore does not append it twice.
    if (send && UseMark && Config::POST_MARK) {
        const Bytes& trailer = ServiceSettings::Get().body_trailer;
        send->insert(send->end(), trailer.begin(), trailer.end());
    }
    connecting_ = true;
    // Runs on return and on each exception. A flag left set would make the connection look busy
    // for good, and the list in Http would not drop it.
    const ScopeExit end([this] { connecting_ = false; });
    engine::Network& network = *engine::GetHost().network;
    const std::string address = Http::GetHttpsUrl(url);
    const std::unique_ptr<engine::Download> download = send ? network.PostBytes(address, *send) : network.Get(address);
    const int64_t limit = JSystem::CurrentTimeMillis() + REQUEST_LIMIT;
    // An interruption or the end of the 60 seconds is noticed at the next poll, about 10 ms later.
    // The limit counts for one attempt, and running into it is a ConnectionException, so the
    // player may be asked to retry.
    while (!download->IsDone()) {
        if (interrupted_) throw ThreadInterruptedException("interrupted");
        if (JSystem::CurrentTimeMillis() > limit) throw ConnectionException("timeout");
        JThread::Sleep(REQUEST_POLL);
    }
    // An error that the download reports also counts as no answer and can be retried.
    if (!download->Error().empty()) throw ConnectionException(download->Error());
    return download->Bytes();
}

bool HttpObject::AskRetry(Trouble trouble) {
    return OnMainThread([trouble] {
        const bool is_japanese = Language::Japanese(), has_network = trouble == Trouble::NoAnswer;
        Dialog dialog(Config::GUI_DIALOG ? Dialog::DIALOG_ERROR : Dialog::DIALOG_YESNO,
                      is_japanese ? "接続確認" : "Connection");
        if (is_japanese) {
            dialog.SetText(
                std::string(has_network ? "ネットワーク接続に失敗しました。" : "ネットワークが検出されませんでした。") +
                "\n電波が無いか、通信が許可されていない可能性があります。");
        } else {
            dialog.SetText(std::string(has_network ? "Failure to network connection. " : "Network was not detected. ") +
                           "\nOr radio waves do not, there is a possibility that the communication is not permitted.");
        }
        if (!Config::GUI_DIALOG) dialog.SetButtons({is_japanese ? "再接続" : "Retry", is_japanese ? "中止" : "Cancel"});
        return dialog.ShowSelection() == Dialog::BUTTON_YES;
    });
}

std::string HttpObject::GetTimeStampParam() {
    return JCalendar::Format(ClockTime::GetTime(), "_ts=[YYYY][MM][DD][HH][mm][ss]");
}

// --- What went wrong ----------------------------------------------------------------------------------------

void HttpObject::SetFailure(Failure failure) {
    const std::lock_guard lock(mutex_);
    failure_ = std::move(failure);
}

int32_t HttpObject::GetErrorCode() const {
    const std::lock_guard lock(mutex_);
    return failure_.code;
}

std::string HttpObject::GetErrorText() const {
    // The lock lasts for the if statement only. The general text also appears after a request that
    // went well, as no text is stored then.
    if (const std::lock_guard lock(mutex_); !failure_.text.empty()) return failure_.text;
    return Language::Japanese() ? "通信を許可し電波状況<br>を確認して下さい"
                                : "Make sure to allow connection to network and<br>check your signal quality.";
}

std::string HttpObject::GetErrorText2() const {
    const std::lock_guard lock(mutex_);
    return failure_.raw;
}

std::string HttpObject::GetErrorUrl() const {
    const std::lock_guard lock(mutex_);
    return failure_.url;
}

int32_t HttpObject::PopErrorCode() {
    const std::lock_guard lock(mutex_);
    // Resets the code alone; text and address stay until they are popped themselves.
    return std::exchange(failure_.code, HTTP_OK);
}

std::string HttpObject::PopErrorText() {
    // GetErrorText locks the mutex itself, and a std::mutex cannot be locked twice by one thread,
    // so the lock here has to come after it.
    std::string text = GetErrorText();
    const std::lock_guard lock(mutex_);
    failure_.text.clear();
    return text;
}

std::string HttpObject::PopErrorUrl() {
    const std::lock_guard lock(mutex_);
    return std::exchange(failure_.url, {});
}

}  // namespace library
