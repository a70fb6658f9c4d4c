/*
 * Fetches and sends data over the web without holding up the caller, and hands addresses to the
 * desktop's browser. Each request becomes a Download with a thread of its own that drives curl;
 * the caller polls IsDone and then reads the error or the bytes. Requests that cannot start come
 * back as a FailedDownload, so callers handle failure in one way. Destroying a Download stops its
 * transfer and waits for its thread.
 */
#include "engine/system/network.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <atomic>
#include <optional>
#include <stdexcept>
#include <thread>

#include "engine/system/curl_library.h"
#include "engine/system/log.h"

// Passed on so that xdg-open finds the display and the desktop session in its environment.
extern char** environ;

namespace engine {

namespace {

// 256 shifted by 20 bits is 268,435,456 bytes, or 256 MiB.
constexpr std::size_t LARGEST_DOWNLOAD = std::size_t{256} << 20;
constexpr long STANDSTILL_SECONDS = 60;  // a busy server may think for so long; also until there is a connection

// With the program that the desktop provides for this. It gets the address as one argument.
bool OpenInBrowser(const std::string& address) {
    if (!IsWebAddress(address)) {
        LogLine("An address was not opened, since it is none of the web");
        return false;
    }
    // Copies, because the argument list wants writable characters. No shell takes part in the
    // spawn, so '&' or ';' in the address needs no quoting.
    std::string program = "xdg-open", argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawnattr_t attributes;
    posix_spawn_file_actions_init(&actions);
    posix_spawnattr_init(&attributes);
    // Keeps what the started program prints out of this program's standard output.
    posix_spawn_file_actions_addopen(&actions, 1, "/dev/null", O_WRONLY, 0);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);  // the browser outlives this program
    pid_t process = 0;
    const int error = posix_spawnp(&process, program.c_str(), &actions, &attributes, arguments, environ);
    posix_spawn_file_actions_destroy(&actions);
    posix_spawnattr_destroy(&attributes);
    if (error != 0) {
        LogLine("There is no xdg-open to show " + address.substr(0, address.find('?')));  // the query may hold a key
        return false;
    }
    // An ended child remains as a zombie until someone waits for it. A thread does so, since the
    // caller must not block.
    std::thread([process] { ::waitpid(process, nullptr, 0); }).detach();
    // The program was started; whether a page appeared is not known here.
    return true;
}

// It is done from the start, so a caller that polls sees the error the first time it looks.
class FailedDownload final : public Download {
public:
    explicit FailedDownload(std::string error) : error_(std::move(error)) {}
    bool IsDone() const override { return true; }
    float Progress() const override { return 0; }
    const std::string& Error() const override { return error_; }
    const std::vector<uint8_t>& Bytes() const override { return bytes_; }

private:
    std::string error_;
    std::vector<uint8_t> bytes_;
};

// Opening an address still works, as that goes through the desktop and not through a download.
class NoNetwork final : public Network {
public:
    bool IsReachable() const override { return false; }
    std::unique_ptr<Download> Get(const std::string&) override { return Fail(); }
    std::unique_ptr<Download> Post(const std::string&, const Form&) override { return Fail(); }
    std::unique_ptr<Download> PostBytes(const std::string&, std::span<const uint8_t>) override { return Fail(); }
    bool OpenAddress(const std::string& address) override { return OpenInBrowser(address); }

private:
    static std::unique_ptr<Download> Fail() { return std::make_unique<FailedDownload>("offline"); }
};

// Names and values are escaped one by one, so the separators stay unambiguous: a = "1 2" and b =
// "x&y" give a=1%202&b=x%26y.
std::string EncodeForm(const Network::Form& form) {
    const auto encode = [](const std::string& text) {
        char* encoded = Curl().easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
        const std::string result = encoded ? encoded : "";
        // The text was allocated by curl and has to go back through curl's own free.
        Curl().free(encoded);
        return result;
    };
    std::string body;
    for (const auto& [name, value] : form) {
        if (!body.empty()) body += '&';
        body += encode(name) + '=' + encode(value);
    }
    return body;
}

// Curl and the thread keep pointers into this object, so it must stay at one address for as long
// as it lives.
class CurlDownload final : public Download {
public:
    CurlDownload(const std::string& address, std::optional<std::string> body, const std::string& certificates,
                 bool is_raw)
        : body_(std::move(body)) {
        request_ = Curl().easy_init();
        transfers_ = Curl().multi_init();
        Configure(address);
        if (!certificates.empty()) Set(CURLOPT_CAINFO, certificates.c_str());
        if (is_raw) Set(CURLOPT_HTTPHEADER, &raw_header_);
        // Last, because the thread uses the handles, the options and the body as soon as it
        // starts.
        thread_ = std::thread([this] { Run(); });
    }

    ~CurlDownload() override {
        // Set before the wakeup, or the thread could wake, see no reason to stop and poll again.
        // The handles are freed after the join, since the thread uses them until then.
        stopped_ = true;
        Curl().multi_wakeup(transfers_);
        thread_.join();
        Curl().multi_cleanup(transfers_);
        Curl().easy_cleanup(request_);
    }

    bool IsDone() const override { return done_.load(std::memory_order_acquire); }
    float Progress() const override { return progress_; }
    // Until the thread is done, callers get a separate, unchanging string, so they do not read
    // error_ while it is being written. Bytes does the same.
    const std::string& Error() const override { return IsDone() ? error_ : running_; }
    const std::vector<uint8_t>& Bytes() const override { return IsDone() ? bytes_ : nothing_; }

private:
    template <class Value>
    void Set(CURLoption option, Value value) {
        Curl().easy_setopt(request_, option, value);
    }

    void Configure(const std::string& address) {
        Set(CURLOPT_URL, address.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        // What was sent encrypted is not sent on in the clear.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, address.starts_with("https:") ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 5L);
        // A status of 400 or above becomes an error; otherwise the server's error page would pass
        // for the result.
        Set(CURLOPT_FAILONERROR, 1L);
        Set(CURLOPT_CONNECTTIMEOUT, STANDSTILL_SECONDS);
        // Less than one byte per second for the whole standstill time ends the request. There is
        // no limit on the total time, so a slow but steady download can finish.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, STANDSTILL_SECONDS);
        Set(CURLOPT_ACCEPT_ENCODING, "");
        // Curl must not use signals for its timeouts in a program with several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // a stopped request does not wait for the name server
        Set(CURLOPT_ERRORBUFFER, message_);
        Set(CURLOPT_WRITEFUNCTION, &OnBytes);
        Set(CURLOPT_WRITEDATA, this);
        // Progress reports are off by default, and OnProgress would not be called.
        Set(CURLOPT_NOPROGRESS, 0L);
        Set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
        Set(CURLOPT_XFERINFODATA, this);
        if (body_) {
            // The size is given because raw bytes may contain zeros, at which curl would otherwise
            // stop. Curl does not copy the body, which is why body_ is a member. An empty body
            // still makes a POST; only a missing one makes a GET.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body_->size()));
            Set(CURLOPT_POSTFIELDS, body_->c_str());
        }
    }

    void Run() {
        Curl().multi_add_handle(transfers_, request_);
        int running = 1;
        while (running > 0 && !stopped_) {
            if (Curl().multi_perform(transfers_, &running) != CURLM_OK) break;
            // Sleeps until the connection has something to do, for a second at most; the
            // destructor's wakeup ends it early.
            if (running > 0) Curl().multi_poll(transfers_, nullptr, 0, 1000, nullptr);
        }
        int left = 0;
        const CURLMsg* message = Curl().multi_info_read(transfers_, &left);
        // There is no message when the loop was left early, by a stop or by an error of curl. That
        // counts as aborted. The result is copied now, as the message does not outlive the removal
        // of the handle.
        const CURLcode result = message ? message->data.result : CURLE_ABORTED_BY_CALLBACK;
        Curl().multi_remove_handle(transfers_, request_);
        if (result == CURLE_OK) {
            progress_ = 1;
        } else {
            error_ = message_[0] ? message_ : Curl().easy_strerror(result);
            // What arrived before the failure is not offered as a result.
            bytes_.clear();
        }
        // Must stay the last step: it publishes error_ and bytes_ to whoever sees IsDone return
        // true.
        done_.store(true, std::memory_order_release);
    }

    static std::size_t OnBytes(const char* bytes, std::size_t size, std::size_t count, void* self) {
        std::vector<uint8_t>& received = static_cast<CurlDownload*>(self)->bytes_;
        // Returning fewer bytes than were offered makes curl end the transfer with an error.
        // Exactly the limit is still accepted.
        if (received.size() + size * count > LARGEST_DOWNLOAD) return 0;
        received.insert(received.end(), bytes, bytes + size * count);
        return size * count;
    }

    static int OnProgress(void* self, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
        // The total is 0 while the length is unknown, and progress then stays as it is until Run
        // sets it to 1. With 50 of 200 bytes it is 0.25. Uploaded bytes are not counted.
        if (total > 0) {
            static_cast<CurlDownload*>(self)->progress_ = static_cast<float>(received) / static_cast<float>(total);
        }
        return 0;
    }

    const std::optional<std::string> body_;
    std::string raw_type_ = "Content-Type: application/octet-stream";  // else a server takes it for a form
    // A list of one entry that points into raw_type_, which therefore has to be declared before
    // it.
    curl_slist raw_header_{raw_type_.data(), nullptr};
    const std::string running_;
    const std::vector<uint8_t> nothing_;
    CURL* request_ = nullptr;
    CURLM* transfers_ = nullptr;
    char message_[CURL_ERROR_SIZE] = "";
    std::vector<uint8_t> bytes_;  // these two belong to the thread until done_ is set
    std::string error_;
    std::atomic<float> progress_ = 0;
    std::atomic<bool> stopped_ = false, done_ = false;
    std::thread thread_;
};

class CurlNetwork final : public Network {
public:
    explicit CurlNetwork(std::string certificates) : certificates_(std::move(certificates)) {}

    // Nothing is probed. A server that cannot be reached shows in the Download's error.
    bool IsReachable() const override { return true; }
    std::unique_ptr<Download> Get(const std::string& address) override {
        return Start(address, [] { return std::nullopt; });
    }
    std::unique_ptr<Download> Post(const std::string& address, const Form& form) override {
        return Start(address, [&] { return EncodeForm(form); });
    }
    std::unique_ptr<Download> PostBytes(const std::string& address, std::span<const uint8_t> body) override {
        // The bytes are copied before this returns, so the caller's span need not outlive the
        // call.
        return Start(
            address, [&] { return std::string(body.begin(), body.end()); }, true);
    }
    bool OpenAddress(const std::string& address) override { return OpenInBrowser(address); }

private:
    // Making the body may need the library, which may be missing.
    template <class MakeBody>
    std::unique_ptr<Download> Start(const std::string& address, MakeBody make_body, bool is_raw = false) const {
        if (!IsWebAddress(address)) return std::make_unique<FailedDownload>("no web address");
        try {
            // The body is made inside the try, so a library that fails to load while a form is
            // encoded also ends as a FailedDownload.
            return std::make_unique<CurlDownload>(address, make_body(), certificates_, is_raw);
        } catch (const std::runtime_error& error) { return std::make_unique<FailedDownload>(error.what()); }
    }

    const std::string certificates_;
};

}  // namespace

std::unique_ptr<Network> CreateOfflineNetwork() { return std::make_unique<NoNetwork>(); }

std::unique_ptr<Network> CreateNetwork(std::string trusted_certificates) {
    // Goes to curl as the name of its certificate file; when empty, curl's own setting stays.
    return std::make_unique<CurlNetwork>(std::move(trusted_certificates));
}

bool IsWebAddress(std::string_view address) {
    // Without "://" the whole text counts as the scheme and is refused below.
    std::string scheme(address.substr(0, address.find("://")));
    std::transform(scheme.begin(), scheme.end(), scheme.begin(),
                   [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    // Something must follow the scheme and its three separators: with http the address needs at
    // least 4 + 3 + 1 = 8 characters.
    if ((scheme != "http" && scheme != "https") || address.size() <= scheme.size() + 3) return false;
    // Refuses spaces and control characters. The cast lets bytes of UTF-8 text through: 0xC3 is
    // 195 as unsigned, but would be negative as a signed char.
    return std::all_of(address.begin(), address.end(),
                       [](char c) { return static_cast<unsigned char>(c) > ' ' && c != 127; });
}

}  // namespace engine
