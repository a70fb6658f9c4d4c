// All of the maker's servers in one, over HTTPS on a loopback port. It shares no code with the client: it uncovers the
// hidden query and checks the digests by itself, and refuses a request whose digests are wrong.
#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace httplib {
class SSLServer;
}

namespace game {

class MakerServer {
public:
    struct Request {
        std::string script;  // "login.php"
        std::map<std::string, std::string> query;
        std::string body;  // without the trailer
        std::string operator[](const std::string& name) const { return query.contains(name) ? query.at(name) : ""; }
    };
    using Script = std::function<std::string(const Request&)>;
    enum class Trouble { None, Maintenance, Silence, CutReply };

    static constexpr int64_t TIME = 1'700'000'000'000;

    MakerServer();
    ~MakerServer();

    std::string Address() const;
    const std::string& Certificate() const { return certificate_; }  // the file of the only one that it shows

    void Answer(const std::string& script, Script how);
    void Answer(const std::string& script, const std::string& reply);
    std::vector<Request> Heard(const std::string& script) const;  // what it has answered
    std::atomic<Trouble> trouble = Trouble::None;

    // Parts of replies.
    static std::string Int(int32_t value);
    static std::string Block(const std::string& bytes) { return Int(static_cast<int32_t>(bytes.size())) + bytes; }

private:
    std::string Serve(const Request& request);

    std::string certificate_;
    std::unique_ptr<httplib::SSLServer> server_;
    int port_ = 0;
    std::thread listener_;
    mutable std::mutex mutex_;
    std::map<std::string, Script> scripts_;
    std::vector<Request> heard_;
};

}  // namespace game
