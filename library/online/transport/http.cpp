/*
 * Gives each request an HttpObject of its own and remembers it in two places: for the thread that
 * made it, and in a list that all threads share under a mutex. The list is how Interrupt reaches
 * requests of other threads; the questions about errors go through AskLastConnection, which
 * prefers the thread's own connection. Shared ownership keeps a connection alive for as long as
 * somebody may still ask it.
 */
#include "library/online/transport/http.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <mutex>

#include "engine/system/main_thread.h"
#include "library/io/config.h"
#include "library/native/velmo_plugin.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http_object.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::size_t HTTP_THREADS_KEPT = 20;

// The connections of the last requests, the newest first.
struct HttpThreads {
    std::mutex mutex;
    std::vector<std::shared_ptr<HttpObject>> list;
};

HttpThreads& TheHttpThreads() {
    static HttpThreads* const threads = new HttpThreads;  // workers may outlive the statics
    return *threads;
}

// Held apart from the list, so a thread can still ask about its request after the list has dropped
// it.
thread_local std::shared_ptr<HttpObject> own_connection;

void RememberConnection(const std::shared_ptr<HttpObject>& http) {
    HttpThreads& threads = TheHttpThreads();
    const std::lock_guard lock(threads.mutex);
    // The exchange makes `http` the thread's own connection and yields the former one, which
    // leaves the list; a thread thus has one entry at most. On its first request the former one is
    // null and nothing is erased.
    std::erase(threads.list, std::exchange(own_connection, http));
    // The oldest idle connection makes room. Running ones stay, or Interrupt would miss them, so
    // the list grows past the limit while all are busy.
    if (threads.list.size() >= HTTP_THREADS_KEPT) {
        const auto idle =
            std::find_if_not(threads.list.rbegin(), threads.list.rend(), std::mem_fn(&HttpObject::IsConnect));
        // The base of a reverse iterator lies one behind its element, hence the step before it.
        if (idle != threads.list.rend()) threads.list.erase(std::next(idle).base());
    }
    threads.list.insert(threads.list.begin(), http);
}

template <class Question>
auto AskLastConnection(Question question) -> std::invoke_result_t<Question, HttpObject&> {
    std::shared_ptr<HttpObject> http = own_connection;
    HttpThreads& threads = TheHttpThreads();
    if (const std::lock_guard lock(threads.mutex); !http && !threads.list.empty()) {
        const auto idle = std::ranges::find_if_not(threads.list, &HttpObject::IsConnect);
        http = idle == threads.list.end() ? threads.list.front() : *idle;
    }
    // Without any connection the answer is a default value: an empty text, or 0, which is HTTP_OK.
    if (!http) return {};
    return std::invoke(question, *http);
}

}  // namespace

Blocks Http::Connect(const std::string& url, const Body& send, Reply form) {
    const auto http = std::make_shared<HttpObject>(IsRetryEnable);
    RememberConnection(http);
    if (Config::DEBUG && engine::MainThread::IsCurrent()) {
        VelmoPlugin::ShowToast(
            "UIスレッドで通信が行われました。\niOS版ではフリーズします。\n" + url.substr(0, url.find('?')), 0);
    }
    return http->Connect(url, send, form);
}

void Http::Interrupt() {
    HttpThreads& threads = TheHttpThreads();
    const std::lock_guard lock(threads.mutex);
    for (const auto& http : threads.list) http->Interrupt();
}

int32_t Http::GetErrorCode() { return AskLastConnection(&HttpObject::GetErrorCode); }
std::string Http::GetErrorText() { return AskLastConnection(&HttpObject::GetErrorText); }
std::string Http::GetErrorText2() { return AskLastConnection(&HttpObject::GetErrorText2); }
std::string Http::GetErrorUrl() { return AskLastConnection(&HttpObject::GetErrorUrl); }
int32_t Http::PopErrorCode() { return AskLastConnection(&HttpObject::PopErrorCode); }
std::string Http::PopErrorText() { return AskLastConnection(&HttpObject::PopErrorText); }
std::string Http::PopErrorUrl() { return AskLastConnection(&HttpObject::PopErrorUrl); }

std::string Http::GetHttpsUrl(std::string url) {
    if (!Config::HTTPS) return url;
    // The pairs apply one after another to the whole address: with "a" to "b" and then "b" to "c",
    // an "a" ends as "c".
    for (const auto& [before, now] : ServiceSettings::Get().https_hosts) url = ReplaceAll(url, before, now);
    return ReplaceAll(url, "http://", "https://");
}

}  // namespace library
