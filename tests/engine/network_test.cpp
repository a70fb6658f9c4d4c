#include "engine/system/network.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <thread>

#include "tests/engine/temporary_folder.h"

namespace engine {
namespace {

// Answers one request on this machine and keeps what it was asked.
class OneAnswer {
public:
    explicit OneAnswer(std::string answer) : answer_(std::move(answer)) {
        socket_ = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // The port is left at 0, so the system picks a free one, and getsockname tells which. The
        // socket listens before the thread starts, so a client can connect as soon as the
        // constructor is done.
        socklen_t size = sizeof(address);
        ::bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(socket_, 1);
        ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { Serve(); });
    }
    ~OneAnswer() { Stop(); }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }
    const std::string& Request() {
        Stop();
        return request_;
    }

private:
    void Stop() {
        // Request() and the destructor both come here; the second time there is nothing left to
        // do. Shutting the socket down wakes an accept that no client has reached, else the join
        // would wait forever.
        if (!thread_.joinable()) return;
        ::shutdown(socket_, SHUT_RDWR);
        thread_.join();
        ::close(socket_);
    }

    void Serve() {
        const int client = ::accept(socket_, nullptr, nullptr);
        if (client < 0) return;
        char buffer[4096];
        const ssize_t count = ::read(client, buffer, sizeof(buffer));
        // A failed read gives -1, which would become a huge size if it were not raised to 0.
        request_.assign(buffer, static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
        if (!answer_.empty()) {
            EXPECT_GT(::write(client, answer_.data(), answer_.size()), 0);
        } else {
            // Ends when the client closes its side. The Download must therefore be gone before
            // Stop joins this thread.
            while (::read(client, buffer, sizeof(buffer)) > 0) {}  // never answers
        }
        ::close(client);
    }

    std::string answer_, request_;
    int socket_ = -1;
    int port_ = 0;
    std::thread thread_;
};

void Wait(const Download& download) {
    for (int i = 0; i < 5000 && !download.IsDone(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // A failed ASSERT leaves only this helper; the calling test goes on. The wait lasts about 5
    // seconds at least before it fails.
    ASSERT_TRUE(download.IsDone());
}

TEST(Network, PostsAFormAndReadsTheAnswer) {
    OneAnswer server("HTTP/1.0 200 OK\r\nContent-Length: 3\r\n\r\nOK!");
    const auto network = CreateNetwork();
    const auto download = network->Post(server.Address(), {{"a b", "1&2"}, {"都", ""}});
    Wait(*download);
    EXPECT_EQ(download->Error(), "");
    EXPECT_EQ(download->Progress(), 1);
    EXPECT_EQ(std::string(download->Bytes().begin(), download->Bytes().end()), "OK!");
    // Names and values are escaped as UTF-8 bytes, so the '&' inside a value becomes %26 and
    // cannot split it. An empty value keeps its '='.
    EXPECT_TRUE(server.Request().ends_with("\r\n\r\na%20b=1%262&%E9%83%BD=")) << server.Request();
}

TEST(Network, RefusalsAndForeignAddressesAreErrors) {
    OneAnswer missing("HTTP/1.0 404 Not Found\r\n\r\nno"),
        elsewhere("HTTP/1.0 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n");
    const auto network = CreateNetwork();
    // A refusal's body, here "no", must not be passed on as a result, and a redirect must not lead
    // from http to a local file.
    for (const std::string& address : {missing.Address(), elsewhere.Address(), std::string("file:///etc/passwd"),
                                       std::string("http://127.0.0.1:1/")}) {
        const auto download = network->Get(address);
        Wait(*download);
        EXPECT_NE(download->Error(), "") << address;
        EXPECT_TRUE(download->Bytes().empty()) << address;
    }
    EXPECT_TRUE(CreateOfflineNetwork()->Get("http://127.0.0.1/")->IsDone());
}

TEST(Network, GivenUpRequestEndsAtOnce) {
    OneAnswer silent("");
    const auto network = CreateNetwork();
    auto download = network->Get(silent.Address());
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(download->IsDone());
    const auto begin = std::chrono::steady_clock::now();
    // Destroying the Download gives the request up. The server would stay silent for good, so this
    // must not wait for an answer.
    download.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(500));
}

TEST(Network, BrowserGetsTheAddressAsOneArgument) {
    TemporaryFolder folder;
    const std::string program = folder.path + "/xdg-open", seen = folder.path + "/seen";
    // The script writes the number of its arguments and then each one, all followed by '|'. It
    // renames the finished file into place, so the loop that waits for `seen` cannot find it half
    // written.
    std::ofstream(program) << "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" >" << seen << ".new\nmv " << seen << ".new "
                           << seen << "\n";
    ASSERT_EQ(::chmod(program.c_str(), 0755), 0);
    const std::string path = std::getenv("PATH");
    ::setenv("PATH", (folder.path + ":" + path).c_str(), 1);
    const auto network = CreateOfflineNetwork();
    EXPECT_TRUE(network->OpenAddress("https://example.invalid/?a=$(id)&b=';touch"));
    for (const char* address : {"market://details?id=a", "file:///etc/passwd", "javascript:alert(1)", "--help",
                                "https://", "http://a b", "http://a\n", ""}) {
        EXPECT_FALSE(network->OpenAddress(address)) << address;
    }
    ::setenv("PATH", path.c_str(), 1);
    for (int i = 0; i < 5000 && !std::filesystem::exists(seen); ++i) ::usleep(1000);
    std::string arguments;
    std::getline(std::ifstream(seen), arguments);
    // The leading 1 proves that `$(id)`, the quote and the semicolon went through no shell and
    // split nothing.
    EXPECT_EQ(arguments, "1|https://example.invalid/?a=$(id)&b=';touch|");
}

}  // namespace
}  // namespace engine
