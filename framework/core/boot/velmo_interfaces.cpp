/*
 * Builds three lists that tie setting names to members and to the actions that pass those members
 * on to the config, screen, sound, forms, saves, service and store. An entry holds a name, the
 * address of a member or nothing, and a callable. The callables keep references and read the
 * member when they run, not when the list is built, so a value written to the member in between is
 * the one that takes effect. The interface object must therefore outlive its list. VfMain owns one
 * object of each class and drives them through OnCreate and OnStart.
 */
#include "framework/core/boot/velmo_interfaces.h"

#include "framework/core/boot/analytics_tracker.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/service/billing/store_base.h"
#include "framework/service/vf_velmo_service.h"
#include "framework/ui/view/surface_manager.h"
#include "framework/ui/view/vf_game_pad.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/media/seb.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace framework {

using library::Config;
using library::Graphics;
using library::IApplication;
using library::SoundBase;
using library::SoundPlayer;

namespace {
// The first value of both volumes, 3, reaches the sound player as 3 * 51 = 153, and 5 as 255.
constexpr int32_t VOLUME_STEP = 51;  // five of them are as loud as it gets
// Stands as the fourth value in the entries for back labels, volumes and mutes; entries without it
// take the default of Field.
constexpr bool AT_START = false;
}  // namespace

std::vector<InterfaceBase::Field> VelmoEngineInterface::GetFields() {
    // The viewport and scale actions use this after the function has returned. What they capture
    // is the application object itself and not the local name, so it must live as long as they do.
    IApplication& app = IApplication::GetCurrentApp();
    // The name and the title go with the product's number.
    const auto unless_in_config = [](std::string_view name, auto& target, const auto& value) {
        // The config is asked when the action runs. If it has the name, the target keeps what it
        // holds: with PID there, the number, the name and the title are all left alone.
        return [name, &target, &value] {
            if (!IsInMyConfig(name)) target = value;
        };
    };
    // Unlike the one above, this does not ask the config: the member replaces whatever the target
    // held.
    const auto copy = [](auto& target, const auto& value) { return [&target, &value] { target = value; }; };
    // The type is captured by value because the parameter ends with this call; the volume refers
    // to a member and is read later.
    const auto set_volume = [](int32_t type, const int32_t& volume) {
        return [type, &volume] { SoundPlayer::GetInstance().SetVolume(type, volume * VOLUME_STEP); };
    };
    const auto set_mute = [](int32_t type, const bool& mute) {
        return [type, &mute] { SoundPlayer::GetInstance().SetMute(type, mute); };
    };
    // The address and the action of an entry must name the same member, or a setting would be
    // stored in one place and applied from another. For the label colour, the cast to unsigned
    // keeps the bits: an ARGB of -1 becomes 0xFFFFFFFF.
    return {
        {"pid", &pid_, unless_in_config("PID", Config::PID, pid_)},
        {"appliName", &appliName_, unless_in_config("PID", Config::APPLI_NAME, appliName_)},
        {"appliTitle", &appliTitle_, unless_in_config("PID", Config::APPLI_TITLE, appliTitle_)},
        {"version", &version_, unless_in_config("APPLI_VERSION", Config::APPLI_VERSION, version_)},
        {"debug", &debug_, unless_in_config("DEBUG", Config::DEBUG, debug_)},
        {"lowDepthTest", &lowDepthTest_, unless_in_config("LOWDEPTH_TEST", Config::LOWDEPTH_TEST, lowDepthTest_)},
        {"viewport", &viewport_,
         [&] { app.SetViewport(library::ToInt(viewport_.Width), library::ToInt(viewport_.Height)); }},
        {"resolutionScale", &resolutionScale_, [&] { app.SetResolutionScaleRatio(resolutionScale_); }},
        {"landscapeGame", &landscapeGame_, [&] { SetLandscapeGame(); }},
        {"rotation", &rotation_, unless_in_config("SCREEN_ROTATION", Config::SCREEN_ROTATION, rotation_)},
        {"statusBar", &statusBar_, copy(SurfaceManager::StatusBar, statusBar_)},
        {"outlineQuality", &outlineQuality_, [&] { Graphics::SetOutlineQuality(outlineQuality_); }},
        {"outlineWidth", &outlineWidth_, [&] { Graphics::SetOutlineWidth(outlineWidth_); }},
        {"backLabels", &backLabels_, [&] { SetBackLabels(); }, AT_START},
        {"labelColor", &labelColor_, [&] { VfSoftLabel::labelColor = static_cast<uint32_t>(labelColor_.GetArgb()); }},
        {"SebAutoAnimation", &sebAutoAnimation_, [&] { library::Seb::SetAutoAnimation(sebAutoAnimation_); }},
        {"bgmVolume", &bgmVolume_, set_volume(SoundBase::TYPE_BGM, bgmVolume_), AT_START},
        {"bgmMute", &bgmMute_, set_mute(SoundBase::TYPE_BGM, bgmMute_), AT_START},
        {"seVolume", &seVolume_, set_volume(SoundBase::TYPE_SE, seVolume_), AT_START},
        {"seMute", &seMute_, set_mute(SoundBase::TYPE_SE, seMute_), AT_START},
        {"logCompress", &logCompress_, copy(Config::LOG_COMPRESS, logCompress_)},
        {"logNetwork", &logNetwork_, copy(Config::TRACE_URL, logNetwork_)},
        {"logTapjoy", &logTapjoy_, copy(Config::LOG_TAPJOY, logTapjoy_)},
        {"logStore", &logStore_, copy(Config::LOG_STORE, logStore_)},
    };
}

void VelmoEngineInterface::SetLandscapeGame() const {
    constexpr int32_t WIDE_BANNER = 4;
    Config::LANDSCAPE_GAME = landscapeGame_;
    // With false only the flag is written; FULLSCREEN and AD_SIZE keep what they had, whoever set
    // them.
    if (!landscapeGame_) return;
    Config::FULLSCREEN = true;
    // A size that is already chosen wins: 2 stays 2, while 0 becomes 4.
    if (Config::AD_SIZE == 0) Config::AD_SIZE = WIDE_BANNER;
}

void VelmoEngineInterface::SetBackLabels() const {
    for (const std::string& label : library::StringUtil::Split(backLabels_, ",", false)) {
        // The default text ends with a comma; the check keeps an empty piece behind it from being
        // registered as a label.
        if (!label.empty()) library::Canvas::GetInstance().RegistBackSoftLabel(label);
    }
}

// WorldDensity starts as null and must point at its target before the density action runs, since
// the action writes through it.
std::vector<InterfaceBase::Field> VelmoGameInterface::GetFields() {
    return {
        {"frameRate", &frameRate_, [&] { FormManager::GetInstance().SetFrameRate(frameRate_); }},
        {"fullPad", &fullPad_, [&] { VfGamePad::FullPad = fullPad_; }},
        {"density", &density_, [&] { library::Deref(WorldDensity) = density_; }},
        {"backup", &backup_, [&] { VfSaveManager::UseBackup = backup_; }},
    };
}

// networkLevel and admobLocation have no member behind them: their actions store a fixed value and
// use nothing from this object.
std::vector<InterfaceBase::Field> VelmoServiceInterface::GetFields() {
    const auto copy = [](auto& target, const auto& value) { return [&target, &value] { target = value; }; };
    return {
        {"offlineMode", &offlineMode_, copy(VfVelmoService::OfflineMode, offlineMode_)},
        {"developHost", &developHost_, copy(VfVelmoService::DefaultDevHost, developHost_)},
        {"publicHost", &publicHost_, copy(VfVelmoService::DefaultPubHost, publicHost_)},
        {"networkLevel", {}, [] { VfVelmoService::DefaultNetworkLevel = VfVelmoService::NETLEVEL_HIGH; }},
        {"autoConnect", &autoConnect_, copy(VfVelmoService::AutoConnect, autoConnect_)},
        {"isUpdateAppList", &isUpdateAppList_, copy(VfVelmoService::IsUpdateAppList, isUpdateAppList_)},
        {"isUpdateLineup", &isUpdateLineup_, copy(VfVelmoService::IsUpdateLineup, isUpdateLineup_)},
        {"billingOn", &billingOn_, copy(StoreBase::On, billingOn_)},
        {"paymentProduct", &paymentProduct_, copy(StoreBase::PAYMENT_PRODUCT, paymentProduct_)},
        {"subscription", &subscription_, copy(StoreBase::SUBS_PRODUCT, subscription_)},
        {"admobOn", &admobOn_, copy(Config::ADMOB_ENABLE, admobOn_)},
        {"admobUnitId", &admobUnitId_, copy(Config::AD_UNIT_ID, admobUnitId_)},
        {"admobLocation", {}, [] { Config::AD_LOCATION = 0; }},  // at the top
        {"analyticsId", &analyticsId_, copy(AnalyticsTracker::PROPERTY_ID, analyticsId_)},
    };
}

}  // namespace framework
