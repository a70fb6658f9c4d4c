// Downloads, and the way to the player's own browser.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// One request. It begins at once and runs by itself; ask until it is done. Any one thread.
class Download {
public:
    virtual ~Download() = default;
    virtual bool IsDone() const = 0;
    virtual float Progress() const = 0;            // 0 to 1
    virtual const std::string& Error() const = 0;  // empty when it went well
    virtual const std::vector<uint8_t>& Bytes() const = 0;
};

class Network {
public:
    using Form = std::vector<std::pair<std::string, std::string>>;
    virtual ~Network() = default;
    virtual bool IsReachable() const = 0;
    virtual std::unique_ptr<Download> Get(const std::string& address) = 0;
    virtual std::unique_ptr<Download> Post(const std::string& address, const Form& form) = 0;
    virtual std::unique_ptr<Download> PostBytes(const std::string& address, std::span<const uint8_t> body) = 0;
    // Opens the player's browser, never through a shell. False for anything but http and https.
    virtual bool OpenAddress(const std::string& address) = 0;
};

// Every request fails at once.
std::unique_ptr<Network> CreateOfflineNetwork();

// Requests over http and https, each on a thread of its own. One that cannot connect within a minute, or
// stands still for as long, fails. Certificates are checked: against the system's, or against those of a file.
std::unique_ptr<Network> CreateNetwork(std::string trusted_certificates = "");

bool IsWebAddress(std::string_view address);  // http or https, and nothing that no address contains

}  // namespace engine
