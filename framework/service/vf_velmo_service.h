// The game's client of the maker's service, and the gifts that wait for the player.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "library/online/velmo_base.h"

namespace framework {

class VfBilling;
class VfCoin;
class VfNotify;

struct Gift {
    enum class Creators : int32_t { Compensation, Push };  // Push: it came with a notification
    Creators Creator;
    std::string Data;
};

class VfVelmoService : public library::VelmoBase {
public:
    VfVelmoService();
    ~VfVelmoService() override;

    static VfVelmoService& GetInstance();  // made on first use
    static void Release();                 // the program ends

    // Of the build.
    static inline std::string DefaultDevHost, DefaultPubHost;
    static inline int32_t DefaultNetworkLevel = NETLEVEL_HIGH;
    static inline bool AutoConnect = true;  // the boot form signs in

    bool Enable = false;  // it is set up before the boot form, with what the build says

    void AddGift(Gift::Creators creator, const std::string& data);  // and shows it; any thread
    std::vector<Gift>& Gifts() { return gifts_; }                   // the first one comes next
    // The gifts behind a code. On a worker; an error tells in its display message why the code is refused.
    virtual std::vector<std::string> ConnectGift(const std::string& /*code*/) { return {}; }

    VfBilling& Billing() const { return *billing_; }
    VfCoin& Coin() const { return *coin_; }
    VfNotify& Notify() const { return *notify_; }

private:
    std::shared_ptr<VfNotify> notify_;
    std::shared_ptr<VfBilling> billing_;
    std::shared_ptr<VfCoin> coin_;
    std::vector<Gift> gifts_;
};

}  // namespace framework
