// The maker's companion app: its account, a copy of data under that account, and the players' chat.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class VelmoClub {
public:
    VelmoClub() = delete;

    static constexpr const char* APP_NAME = "ヴェルモクラブ";
    static constexpr const char* PACKAGE_NAME = "net.velmoworks.android.velmoclub";
    static constexpr const char* CLASS_NAME = "net.velmoworks.android.velmoclub.Main";
    static constexpr const char* RURO_CLASS_NAME = "net.velmoworks.android.velmoclub.RuroMain";
    static std::string SITE_URL();

    static bool IsInstalledVelmoClub();
    static std::optional<std::string> GetAccount();
    static void LaunchRuro(const std::string& data, int32_t type);  // where it is not installed, its page opens

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static std::optional<Bytes> GetCloudData();  // these two on a worker; without an account they do nothing
    static void SetCloudData(const Bytes& data);
    static bool FinishActivity();
};

// Opens the chat. A game that has one derives its own.
class RuroManager {
public:
    static constexpr int32_t TYPE_CHAT = 0, TYPE_RANKING = 1;

    RuroManager();
    virtual ~RuroManager();
    static RuroManager* GetInstance() { return instance_; }  // null: the game has none

    bool IsEnabled() const { return IsGlobal() || country_ == "JP"; }
    void Open(int32_t type, int32_t number) const;
    Bytes WriteSendData(int32_t type, int32_t number) const;

protected:
    virtual std::vector<std::vector<int64_t>> GetScoreList() const = 0;
    virtual bool IsGlobal() const = 0;

private:
    static inline RuroManager* instance_ = nullptr;
    std::string country_;
};

}  // namespace library
