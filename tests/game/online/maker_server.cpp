/*
 * An HTTPS server on localhost that plays the maker's part in the online tests. Each request
 * passes the current trouble, has its digests checked and its covered query opened, and is then
 * noted and answered by the function kept for its script. The notes and the scripts are shared
 * between the test and the server's threads under mutex_. The constructor returns only when the
 * server is listening, and the destructor first releases requests that are being held.
 */
#include "tests/game/online/maker_server.h"

#include <httplib.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <optional>

namespace game {

namespace {

constexpr std::string_view QUERY_KEY = "Myk", BODY_TRAILER = "MYKO";

// Two lower-case digits for each byte, the high half first: 0x4f becomes "4f". The digests are
// compared as text, so the case matters.
std::string Md5Of(const std::string& bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < size; ++i)
        text += {"0123456789abcdef"[digest[i] >> 4], "0123456789abcdef"[digest[i] & 15]};
    return text;
}

// Undoes Base64 and then the XOR with the key, which is repeated over the whole length.
std::string Uncover(const std::string& hidden) {
    std::vector<unsigned char> coded(hidden.begin(), hidden.end()), bytes(hidden.size());
    // EVP_DecodeBlock counts padding as zero bytes, so one is taken off for each '=': "TQ=="
    // decodes to 3 bytes, of which 3 - 2 = 1 is real.
    bytes.resize(EVP_DecodeBlock(bytes.data(), coded.data(), static_cast<int>(coded.size())) -
                 std::ranges::count(hidden, '='));
    std::string query;
    for (const unsigned char byte : bytes)
        query += static_cast<char>(byte ^ QUERY_KEY[query.size() % QUERY_KEY.size()]);
    return query;
}

// None: a digest is wrong.
std::optional<MakerServer::Request> Understand(const httplib::Request& raw) {
    // The script is what follows the last slash of the path.
    MakerServer::Request request{raw.path.substr(raw.path.rfind('/') + 1), {}, raw.body};
    httplib::Params query = raw.params;
    // The trailer goes first: the digest is taken without it, and tests see the body as the game
    // meant it.
    if (request.body.ends_with(BODY_TRAILER)) request.body.resize(request.body.size() - BODY_TRAILER.size());
    // A request without "_1" has no digests and is taken as it is.
    if (raw.has_param("_1")) {
        // This digest is over the text while still covered, so it is checked before uncovering.
        if (raw.get_param_value("_2") != Md5Of(raw.get_param_value("_1"))) return std::nullopt;
        if (raw.method == "POST" && raw.get_param_value("_3") != Md5Of(request.body)) return std::nullopt;
        httplib::detail::parse_query_text(Uncover(raw.get_param_value("_1")), query);
    }
    request.query.insert(query.begin(), query.end());
    return request;
}

// Makes a new key each time, so the certificate of one server does not vouch for another. The
// certificate is also written to a file, which the client needs in order to accept it.
std::unique_ptr<httplib::SSLServer> MakeSelfSignedServer(const std::string& certificate_file) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"),
                                                                  EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509_NAME* const name = X509_get_subject_name(certificate.get());
    const unsigned char host[] = "localhost";
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, host, -1, -1, 0);
    // The issuer is the subject itself, which makes it self-signed.
    X509_set_issuer_name(certificate.get(), name);
    // Valid from an hour ago to an hour ahead, so a small difference between clocks does no harm.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    // The signature covers the fields set above, so it must come last.
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    const std::unique_ptr<BIO, decltype(&BIO_free)> file(BIO_new_file(certificate_file.c_str(), "w"), BIO_free);
    PEM_write_bio_X509(file.get(), certificate.get());
    return std::make_unique<httplib::SSLServer>(certificate.get(), key.get());
}

}  // namespace

MakerServer::MakerServer() {
    // The process id keeps programs that run side by side apart, the count the servers within one
    // program.
    static int count = 0;
    certificate_ = std::filesystem::temp_directory_path() /
                   ("miyako-" + std::to_string(getpid()) + "-" + std::to_string(++count) + ".pem");
    // Writing to a connection that the game has already closed would otherwise end the whole test
    // program.
    std::signal(SIGPIPE, SIG_IGN);
    server_ = MakeSelfSignedServer(certificate_);
    // After the OK come the version, the time, the user id 4711 and the friend id 815; the last
    // line holds the arguments.
    Answer("login.php", "OK\n102\n" + std::to_string(TIME) + "\n4711\n815\n3\n0\nspring,7");
    Answer("time.php", "OK\n" + std::to_string(TIME));

    // A silent server holds the request here and looks every 5 ms whether the trouble is over;
    // then it answers by whatever trouble is set by that time.
    const auto handle = [this](const httplib::Request& raw, httplib::Response& response) {
        while (trouble == Trouble::Silence) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        // Promises 100 bytes, sends 4 and gives up, so the client sees a reply that breaks off.
        if (trouble == Trouble::CutReply) {
            return response.set_content_provider(100, "text/plain",
                                                 [](std::size_t, std::size_t, httplib::DataSink& sink) {
                                                     sink.write("OK\n1", 4);
                                                     return false;
                                                 });
        }
        const std::optional<Request> request = Understand(raw);
        // Only Serve notes a request, so Heard does not list those with a wrong digest or those
        // refused for maintenance.
        response.set_content(!request                          ? "NG\n3\nWrong digest"
                             : trouble == Trouble::Maintenance ? "NG\n2\nServer is under maintenance."
                                                               : Serve(*request),
                             "application/octet-stream");
    };
    // One request for each connection, so that an idle one does not occupy one of the two threads.
    server_->Get(".*", handle).Post(".*", handle).set_keep_alive_max_count(1);
    server_->new_task_queue = [] { return new httplib::ThreadPool(2); };
    // Takes any free port, so several servers can run at once.
    port_ = server_->bind_to_any_port("127.0.0.1");
    listener_ = std::thread([this] { server_->listen_after_bind(); });
    while (!server_->is_running()) std::this_thread::yield();
}

MakerServer::~MakerServer() {
    // Must come first: a request held by the silence would never return, and the server could not
    // finish.
    trouble = Trouble::None;
    server_->stop();
    listener_.join();
    std::filesystem::remove(certificate_);
}

std::string MakerServer::Address() const { return "https://localhost:" + std::to_string(port_) + "/"; }

// Replaces an earlier answer for the same script, also while the server is running.
void MakerServer::Answer(const std::string& script, Script how) {
    const std::scoped_lock lock(mutex_);
    scripts_[script] = std::move(how);
}

void MakerServer::Answer(const std::string& script, const std::string& reply) {
    Answer(script, [reply](const Request&) { return reply; });
}

// The scripts run under the lock and thus one at a time, so they must not call Answer or Heard
// themselves. A script without an answer gets a plain "OK".
std::string MakerServer::Serve(const Request& request) {
    const std::scoped_lock lock(mutex_);
    heard_.push_back(request);
    return scripts_.contains(request.script) ? scripts_[request.script](request) : "OK\n";
}

// Returns copies in the order of arrival, which stay as they are when more requests come in.
std::vector<MakerServer::Request> MakerServer::Heard(const std::string& script) const {
    const std::scoped_lock lock(mutex_);
    std::vector<Request> requests = heard_;
    std::erase_if(requests, [&](const Request& request) { return request.script != script; });
    return requests;
}

// Four bytes, the highest first: 815 is 0x032F and becomes 00 00 03 2F.
std::string MakerServer::Int(int32_t value) {
    return {static_cast<char>(value >> 24), static_cast<char>(value >> 16), static_cast<char>(value >> 8),
            static_cast<char>(value)};
}

}  // namespace game
