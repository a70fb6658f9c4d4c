// The one door from the library to the device's own side. Any thread may call: the work runs on the main
// thread, the caller waits for it, and an error there is thrown here.
//
// Where none differs from empty the answer is an optional.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace library {

class BridgeApplication;
class Bundle;
class Image;
struct Size;
struct SizeF;
enum class Alignment : int32_t;

class VelmoPlugin {
public:
    using Bytes = std::vector<uint8_t>;
    using Texts = std::vector<std::string>;
    using OptionalTexts = std::vector<std::optional<std::string>>;
    using Extras = std::vector<std::pair<std::string, std::string>>;  // name and value

    VelmoPlugin() = delete;

    // Buttons of the text-entry panel.
    static constexpr int32_t INPUT_IDOK = 1;
    static constexpr int32_t INPUT_IDCANCEL = 2;

    // Places in the answer of GetSafeArea.
    static constexpr int32_t SAFEAREA_LEFT = 0;
    static constexpr int32_t SAFEAREA_TOP = 1;
    static constexpr int32_t SAFEAREA_RIGHT = 2;
    static constexpr int32_t SAFEAREA_BOTTOM = 3;
    static constexpr int32_t SAFEAREA_MAX = 4;

    static constexpr std::array<std::string_view, 7> REGION_NAMES = {"jp", "us", "eu", "asia", "hk", "ko", "tw"};

    // Start and end. `application` outlives the calls in between; none is allowed.
    static void Init(BridgeApplication* application, int32_t language, bool log);
    static void Finish();
    static void SetParam(const std::string& key, const std::string& value);
    static std::string GetParam(const std::string& key);
    static void LogAndroidOnly(std::string_view text);

    // Device and screen. Sizes are in the program's rendering pixels.
    static int32_t GetSDK();
    static std::string GetRelease();
    static std::string GetReleaseNumber();
    static int32_t GetNexaVarsion();  // of the engine, 560 for 5.6.0
    static std::string GetModel();
    static std::string GetPackageName();
    static bool IsTablet();
    static int64_t GetSerialNumberForUser();
    static bool SupportsDepth24();

    static int32_t GetWidth();
    static int32_t GetHeight();
    static int32_t GetAppWidth();
    static int32_t GetAppHeight();
    static void UpdateAppSize();  // after a rotation
    static void ResetResolution();
    static float GetScaleRatio(int32_t width, int32_t height);  // per cent at which such an area fills the screen
    static void Fullscreen(bool enable);
    static bool IsFullscreen();
    static int32_t GetSystemBarHeight();
    static int32_t GetStatusBarHeight();
    static int32_t GetStatusBarPosition();
    static std::optional<std::array<int32_t, SAFEAREA_MAX>> GetSafeArea(bool asymmetrical = false);
    static bool IsBezelless();
    static Alignment GetSensorHousing();       // the side of the camera notch
    static Alignment sensorHousingAlignment_;  // the one that the editor plays

    // Milliseconds since 1970. They answer on the calling thread, without waiting for a frame.
    static int64_t GetClockTime();
    static bool SetClockTime(int64_t time, int32_t precision);  // false: the device keeps no clock for us

    // The device's store of small values, and files by path.
    static void PutPreference(const std::string& key, const Bytes& data);
    static std::optional<Bytes> GetPreference(const std::string& key);
    static void RemovePreference(const std::string& key);
    static Texts GetPreferenceKeys();
    static bool FileExists(const std::string& path);
    static std::optional<Bytes> ReadFile(const std::string& path);

    // Notifications, permissions, advertising id.
    static void SendNotification(int64_t delay, const std::string& text, const std::string& option);
    static void CancelNotifications(bool notify, bool alarm);
    static std::optional<std::string> GetGCMRegistrationId();
    static Texts GetNotificationData();
    static void RemoveNotificationData();
    static void SetNotificationFilter(int32_t filterLevel);
    static int32_t GetNotificationFilter();
    static void SetNotificationBackground(bool enable);
    static void RequestPermission2(const std::string& permissionName);
    static bool HasPermission(const std::string& permissionName);
    static bool CheckPermissionConfirmAfter(const std::string& permissionName);
    static void ShowDetailsSettings();
    static void StartAdvertisingId();
    static int32_t CheckAdvertisingId();  // 0 or 1 once it has ended
    static std::string GetAdvertisingId();
    static std::optional<std::string> GetInstallReferrer(const std::optional<std::string>& key);

    // How the program was started, and other applications.
    static bool HasIntent();
    static std::string GetLaunchArguments();
    static OptionalTexts LaunchBonusFlow(const std::string& data, int32_t requestCode);
    static void ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath);

    // Blocks until a button is chosen, also on the main thread. `buttons` are labels joined by commas, `focus` is the
    // answer of the one that the decide key presses at first; 0 is the first button.
    // Answers 1 OK, 2 cancel, 4 yes, 8 no; −1 when the application shows its own dialogs instead.
    static int32_t ShowDialog(int32_t type, const std::string& title, const std::string& msg,
                              const std::string& buttons, int32_t focus = 0);
    static std::string ImeOnBlock(const std::string& text, int32_t displayMode, int32_t inputMode);
    static void ShowToast(const std::string& text, int32_t duration);
    static void Vibrator(const std::vector<int64_t>& pattern);  // milliseconds off, on, off, …

    // A name without a point is taken as an extension; "{date}" becomes the date. `save` gets the name used.
    static bool SaveToSd(const std::string& file, const Bytes& data, std::string* save = nullptr);
    static bool SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data, std::string* save = nullptr);
    static void DeleteTmpCaptureDirectory();

    static void StartLanguagePanel(const Texts& languages, int32_t index, const std::string& customPackLocation,
                                   int32_t mode);
    static bool IsLanguagePanelFinish();
    static OptionalTexts GetLanguagePanelResult();

    // The text-entry panel. A result has two entries: the first is there when the first button closed it,
    // the second is the text.
    static OptionalTexts ShowFepPanel(const std::string& title, const std::string& text, int32_t mode,
                                      const std::string& positive, const std::string& negative, int32_t maxLength);
    static void StartFepPanel(const std::string& title, const std::string& text, int32_t mode,
                              const std::string& positive, const std::string& negative, int32_t maxLength);
    static bool IsFepPanelFinish();
    static OptionalTexts GetFepPanelResult();

    // Texts drawn by the device.
    static std::shared_ptr<Image> MakeFontTexture(const std::string& text, int32_t color, int32_t size);
    static std::shared_ptr<Image> MakeFontTextureBold(const std::string& text, int32_t color, int32_t size,
                                                      int32_t outlineWidth, int32_t outlineQuality);
    static std::shared_ptr<Image> MakeFontTexture(const Bytes& data);
    static SizeF GetFontTextureSize(const std::string& text, int32_t size);

    // What other platforms offer has one answer here.
    static bool IsWeakDrawDevice() { return false; }
    static bool IsWeakDrawDevice(const Texts& /*devNG*/) { return false; }
    static bool iCloudCheckUpdateSync() { return false; }
    static bool IsEndArcadeSplash() { return true; }
    static void SendScore(const std::string& /*scoreID*/, int64_t /*score*/) {}
    static void StartRankingLoad(const std::string& /*scoreIDs*/) {}
    static int32_t IsEndRankingLoad() { return -1; }
    static std::string GetResultRankingLoad() { return {}; }
    static void AchievementSend(const std::string& /*achievementID*/, int32_t /*progress*/) {}
    static void AchievementResetAll();

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static bool IsDeviceSoundStopOnResume();
    static std::array<std::string, 2> GetLanguageCode(bool reCheck = false);
    static void ResetAppSize();
    static int32_t CopySaveDirectory(const std::string& src, const std::string& dst);
    static void ClearNotifications(bool notify, bool alarm);
    static bool CheckPlayServices();
    static Texts GetNotificationDataDirect();
    static void StartNotificationEnableDialog();
    static void RequestPermission(const std::string& permissionName, bool changeReboot);
    static void LaunchSetting();
    static std::optional<std::string> GetIntentAction();
    static std::optional<std::string> GetIntentPackage();
    static std::optional<std::string> GetIntentScheme();
    static void setEmptyIntent();
    static std::optional<std::string> InstalledApplicationList();
    // What other platforms offer has one answer here, too.
    static float Get_iOSVersionF() { return 0; }
    static std::string Get_iOSVersionS() { return "Unknown"; }
    static void startInputPanel(const std::string& /*title*/, const std::string& /*text*/, int32_t /*maxLength*/) {}
    static bool isEndInputPanel() { return true; }
    static std::optional<std::string> getResultInputPanel() { return std::nullopt; }
    static void jumpStore(const std::string& /*ID*/) {}
    static void JumpStore(int64_t /*appID*/) {}
    static void jumpStoreVelmoworks() {}
    static void jumpNotificationSettings() {}
    static bool CheckNotification() { return true; }
    static void QuestionDialog_PushNotify() {}
    static bool IsTapjoyRestriction() { return false; }
    static void BackupCreate() {}
    static bool BackupExists() { return false; }
    static bool BackupRestore() { return false; }
    static bool TrophyIsUnlock(int32_t /*trophyId*/) { return false; }
    static int32_t GetRegionIndex() { return 0; }
    static std::string GetRegionName() { return std::string(REGION_NAMES.front()); }
    static void iCloudLoadStart(const std::string& /*key*/) {}
    static int32_t iCloudLoadingCount() { return 0; }
    static void iCloudLoadEnded() {}
    static void iCloudSave(const std::string& /*key*/, const Bytes& /*dat*/) {}
    static void StartArcadeSplash() {}
    static std::optional<std::string> GetAuthenticateNativeUserName() { return std::nullopt; }
    static std::shared_ptr<Image> GetAuthenticateNativeUserImage() { return nullptr; }
    static int64_t GetServerResponseTime() { return 0; }
    static void Share(const std::string& /*text*/, const std::string& /*url*/, const std::string& /*textureUrl*/) {}
    static bool IsOwner();                           // the device's first user
    static std::array<int32_t, 2> GetBatteryInfo();  // charging when the first is 2; level
    static Size GetSteamScreenSize();
    static bool ExistsSaveDirectory(const std::string& dirName);
    static void CopyDirectory(const std::string& src, const std::string& dst);
    static void SetGCMRegistrationId(const std::string& regId);
    static std::shared_ptr<Bundle> GetIntentExtras();
    static void SetResult(int32_t resultCode, const Extras& extras);
    static bool LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket);
    static bool IsInstalledApplication(const std::string& packageName);
    static void AuthenticateNativeUser() {}
    static bool IsAuthenticateNativeUser() { return false; }
    static void ShowScores() {}
    static void AchievementShow() {}
    static void AchievementLoad() {}
};

}  // namespace library
