#include "game/online/install_manager.h"

#include <algorithm>
#include <array>

#include "framework/service/vf_coin.h"
#include "game/online/records.h"
#include "game/online/service_forms.h"
#include "game/online/velmo_service.h"
#include "library/app/application.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/property.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/system/clock_time.h"
#include "library/native/velmo_plugin.h"
#include "library/online/apps/intent_util.h"
#include "library/types/jcalendar.h"
#include "library/types/jnumbers.h"

namespace game {

using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::StreamUtil;

namespace {
enum : std::size_t { INSTALLSAVEB_STATE = 2, INSTALLSAVEB_APPS, INSTALLSAVEB_END };
}

void GameAppliState::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, gid);
    StreamUtil::WriteInt(stream, flag);
}

void GameAppliState::Deserialize(library::InputStream& stream) {
    gid = StreamUtil::ReadInt(stream);
    flag = StreamUtil::ReadInt(stream);
}

BonusItem::BonusItem(std::span<const uint8_t> record) {
    ByteArrayInputStream stream(record);
    gid = StreamUtil::ReadInt(stream);
    bonusValue = StreamUtil::ReadInt(stream);
    receivedTimeMillis = StreamUtil::ReadLong(stream);
    state = StreamUtil::ReadInt(stream);
    installDataGid = StreamUtil::ReadInt(stream);
    gameAppliStateList = ReadRecords<GameAppliState>(stream);
}

IbHelper::IbResult IbHelper::LaunchBonusFlow(const std::string& data, int32_t requestCode) {
    auto answer = library::VelmoPlugin::LaunchBonusFlow(data, requestCode);
    answer.resize(3);
    try {
        IbResult result{library::JInteger::ParseInt(answer[0].value_or("")), answer[1].value_or(""), std::nullopt};
        if (answer[2]) result.bonus.emplace(library::IntentUtil::UnpackReceivedData(*answer[2]));
        return result;
    } catch (const library::Error& error) {
        library::Log::Info("Install bonus error", error);
        return {IBHELPER_BAD_RESPONSE, "Failed to read install bonus data.", std::nullopt};
    }
}

InstallManager& InstallManager::GetInstance() { return VelmoService::GetInstance().Installs(); }

Bytes InstallManager::WriteSendData(const std::string& objId) const {
    constexpr int32_t LAYOUT_TYPE_ONEDAY_ONCE = 0;
    constexpr std::array<std::array<int32_t, 2>, 2> RATES = {
        {{0, 1000}, {100, 3000}}};  // the server knows what they mean
    ByteArrayOutputStream stream;
    StreamUtil::WriteString(stream, objId.empty() ? " " : std::string_view(objId));
    StreamUtil::WriteInt(stream, library::Config::PID);
    StreamUtil::WriteString(stream, std::string_view(VelmoService::PackageName()));
    StreamUtil::WriteByte(stream, 0);  // the table is there
    StreamUtil::WriteInt(stream, int32_t{RATES.size()});
    for (const auto& row : RATES) {
        StreamUtil::WriteInt(stream, static_cast<int32_t>(row.size()));
        for (const int32_t rate : row) StreamUtil::WriteInt(stream, rate);
    }
    StreamUtil::WriteString(stream, BONUS_NAME);
    StreamUtil::WriteBoolean(stream, EnableTodayBonus());
    StreamUtil::WriteLong(stream, lastReceivedTimeMillis);
    StreamUtil::WriteInt(stream, LAYOUT_TYPE_ONEDAY_ONCE);
    StreamUtil::WriteByte(stream, 1);
    StreamUtil::WriteInt(stream, state);
    StreamUtil::WriteInt(stream, BONUS_MAX);
    WriteInstallList(stream);
    WriteRecords(stream, gameAppliStateList);
    return std::move(stream).ToByteArray();
}

void InstallManager::WriteInstallList(library::OutputStream& stream) const {
    StreamUtil::WriteShort(stream, static_cast<int32_t>(installList.size()));
    for (const InstallDataInfo& install : installList) {
        StreamUtil::WriteInt(stream, install.gid);
        StreamUtil::WriteLong(stream, install.gottenTime);
    }
}

bool InstallManager::EnableTodayBonus() const {
    if (lastReceivedTimeMillis <= 0) return lastReceivedTimeMillis == 0;
    return lastReceivedTimeMillis < library::JCalendar::StartOfDay(library::ClockTime::GetTime());
}

bool InstallManager::EnableBonusItemData(const BonusItem& item) const {
    return std::ranges::find(installList, item.installDataGid, &InstallDataInfo::gid) == installList.end();
}

void InstallManager::ExecuteApplyBonus(const BonusItem& item) {
    lastReceivedTimeMillis = std::max(lastReceivedTimeMillis, item.receivedTimeMillis);
    if (item.state == STATE_NONE || item.state == STATE_RECEIVE) state = item.state;
    std::erase_if(installList, [&](const InstallDataInfo& install) { return install.gid == item.installDataGid; });
    installList.push_back({item.installDataGid, item.receivedTimeMillis});
    gameAppliStateList = item.gameAppliStateList;
    VelmoService::GetInstance().On(
        VelmoService::FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA);  // there is something to save now
    framework::VfCoin::GetInstance().HandOut("install " + std::to_string(item.installDataGid), item.bonusValue,
                                             framework::VfCoin::LogType::Install);
    ShowMessage(VelmoText::LT("ボーナスを<0>受け取りました!", std::to_string(item.bonusValue)));
}

Bytes InstallManager::Write() const {
    ByteArrayOutputStream own, apps;
    StreamUtil::WriteByte(own, 1);
    StreamUtil::WriteLong(own, lastReceivedTimeMillis);
    StreamUtil::WriteInt(own, state);
    WriteInstallList(own);
    WriteRecords(apps, gameAppliStateList);
    library::Property block;
    block.ints.emplace(1);
    block.strs = {{std::string()}};
    block.bins = {{Bytes(), Bytes(), own.ToByteArray(), apps.ToByteArray()}};
    return block.ToByteArray();
}

void InstallManager::Load(std::span<const uint8_t> data) {
    library::Property block;
    block.bins.emplace(INSTALLSAVEB_END);
    block.Load(data);
    *this = {};
    if (ByteArrayInputStream own((*block.bins)[INSTALLSAVEB_STATE].value_or(Bytes())); own.Available() > 0) {
        StreamUtil::ReadByte(own);
        lastReceivedTimeMillis = StreamUtil::ReadLong(own);
        state = StreamUtil::ReadInt(own);
        for (int32_t left = StreamUtil::ReadShort(own); left > 0; --left) {
            installList.push_back({StreamUtil::ReadInt(own), StreamUtil::ReadLong(own)});
        }
    }
    if (ByteArrayInputStream apps((*block.bins)[INSTALLSAVEB_APPS].value_or(Bytes())); apps.Available() > 0) {
        gameAppliStateList = ReadRecords<GameAppliState>(apps);
    }
}

}  // namespace game
