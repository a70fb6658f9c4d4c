// The game's client of the maker's service: its purchases, coins and notifications, and the gifts that wait for the player.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "library/online/client/velmo_base.h"
#include "library/online/client_services.h"

namespace framework {

class IVelmoServiceData;
class VfBilling;
class VfCoin;
class VfNotify;

struct Gift {
    enum class Creators : int32_t { Compensation, Push };  // Push: it came with a notification

    Creators Creator = Creators::Compensation;
    std::string Data;
    std::string Id = {};  // under which the ledger promises it; empty: the game's save alone has it

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

class VfVelmoService : public library::VelmoBase {
public:
    static constexpr const char* SETTINGS_FILE = "online.txt";

    VfVelmoService();
    ~VfVelmoService() override;

    static VfVelmoService& GetInstance();  // made on first use
    static void Release();                 // the program ends
    // The hosts that the data folder names, if any. With a game host the program is online.
    static void ReadSettings();

    // Of the build.
    static inline std::string DefaultDevHost, DefaultPubHost;
    static inline int32_t DefaultNetworkLevel = NETLEVEL_HIGH;
    static inline bool AutoConnect = true;  // the boot form signs in

    bool Enable = false;  // it is set up before the boot form, with what the build says

    // They are in the system save when this returns, and are shown while a game is played. What comes before that is for
    // the next game that is opened. Any thread.
    void AddGift(Gift::Creators creator, const std::string& data);
    void AddGifts(std::vector<Gift> gifts);
    void PromiseGift(const Gift& gift);                        // alone: neither saved nor shown yet
    const std::vector<Gift>& Gifts() const { return gifts_; }  // the first one comes next
    void TakeGift();                                           // the player gets the first one in this very step
    void ShowGifts();                                          // those that wait, unless a notice does already

    VfBilling& Billing() const { return *billing_; }
    VfCoin& Coin() const { return *coin_; }
    VfNotify& Notify() const { return *notify_; }

    void Finish() override;
    void Save() override;
    void SaveAll() override;

protected:
    void OnInit() override;
    void OnStartProcess(const std::string& processName) override;
    void OnLoad(library::InputStream& stream) override;
    void OnWrite(library::OutputStream& stream) override;
    void OnNewGame(bool take) override;
    void OnLoadGame(library::InputStream& stream) override;
    void OnWriteGame(library::OutputStream& stream) override;

private:
    std::array<IVelmoServiceData*, 3> Modules() const;
    void ReadModules(library::InputStream& stream, void (IVelmoServiceData::*load)(std::span<const uint8_t>));
    void WriteModules(library::OutputStream& stream, library::Bytes (IVelmoServiceData::*write)());
    void AddPromisedGifts();
    void AskToUpdate() const;
    void StartBilling();

    library::ClientServices services_;
    std::shared_ptr<VfBilling> billing_;
    std::shared_ptr<VfCoin> coin_;
    std::shared_ptr<VfNotify> notify_;
    std::vector<Gift> gifts_;
};

}  // namespace framework
