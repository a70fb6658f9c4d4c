// The bonus for installing another app of the maker: once a day, and once for each app. Main thread.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/types/bytes.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

struct GameAppliState {
    static constexpr int32_t FLAG_RECEIVED = 1;

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    int32_t gid = 0, flag = 0;
};

struct BonusItem {
    explicit BonusItem(std::span<const uint8_t> record);

    int32_t gid, bonusValue;
    int64_t receivedTimeMillis;
    int32_t state;
    int32_t installDataGid;  // the app that it is for
    std::vector<GameAppliState> gameAppliStateList;
};

// The same bonus by way of the companion app, on a device that has it.
struct IbHelper {
    static constexpr int32_t REQUEST_CODE = 11000;
    static constexpr int32_t RESPONSE_RESULT_OK = 0, IBHELPER_BAD_RESPONSE = -1;

    struct IbResult {
        int32_t response;
        std::string message;
        std::optional<BonusItem> bonus;
        bool IsSuccess() const { return response == RESPONSE_RESULT_OK; }
    };
    static IbResult LaunchBonusFlow(const std::string& data, int32_t requestCode = REQUEST_CODE);
};

class InstallManager {
public:
    static constexpr const char* BONUS_NAME = "メダル";
    static constexpr int32_t BONUS_MAX = 999;
    static constexpr int32_t STATE_NONE = -1, STATE_RECEIVE = 0;

    static InstallManager& GetInstance();

    library::Bytes WriteSendData(const std::string& objId) const;  // all that the server is to know
    bool EnableTodayBonus() const;
    bool EnableBonusItemData(const BonusItem& item) const;
    void ExecuteApplyBonus(const BonusItem& item);  // the player has it, and is told

    void Load(std::span<const uint8_t> data);
    library::Bytes Write() const;

private:
    struct InstallDataInfo {
        int32_t gid;
        int64_t gottenTime;
    };

    void WriteInstallList(library::OutputStream& stream) const;

    int64_t lastReceivedTimeMillis = 0;  // 0: never
    int32_t state = STATE_NONE;
    std::vector<InstallDataInfo> installList;        // that have paid
    std::vector<GameAppliState> gameAppliStateList;  // as the server has last told them
};

}  // namespace game
