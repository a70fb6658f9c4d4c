// The device's side on a desktop: the host's window, dialogs and files stand in for the phone's.
#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "library/native/device_side.h"

namespace engine {
class Preferences;
}

namespace library {

// Calls come in by name through CallStatic and GetStatic. A Method is a plain function pointer
// that gets the device as its first argument, so one static table can serve every instance. The
// methods behind the names stay private and use ordinary C++ types.
class DesktopDevice final : public IDeviceSide {
public:
    DesktopDevice();
    // Declared here and defined elsewhere because store_ points to a type that is only forward
    // declared above. Deleting it needs the complete engine::Preferences, which an inline
    // destructor would not have.
    ~DesktopDevice() override;

    JValue CallStatic(JavaClassRef javaClass, std::string_view method, const JValues& arguments) override;
    JValue GetStatic(JavaClassRef javaClass, std::string_view field) override;

private:
    using Bytes = std::vector<uint8_t>;
    using Texts = std::vector<std::string>;
    using Method = JValue (*)(DesktopDevice& device, const JValues& arguments);
    // As a nested type it may use the private members of this class.
    struct Binding;
    // The keys are views, so the names they refer to must live as long as the map.
    static const std::map<std::string_view, Method>& Methods();

    void Finish();
    void SetParam(const std::string& key, const std::string& value);
    std::string GetParam(const std::string& key);

    int32_t GetAppWidth();
    int32_t GetAppHeight();
    float GetScaleRatio(int32_t width, int32_t height, int32_t left_out, int32_t ad_offset);
    int64_t GetClockTime();
    void SetClockTime(int64_t time, int32_t precision);

    void PutPreference(const std::string& key, const Bytes& data);
    bool ExistPreference(const std::string& key);
    JValue GetPreference(const std::string& key);
    void RemovePreference(const std::string& key);
    std::string GetPreferenceKeys();
    bool FileExists(const std::string& path);
    JValue ReadFile(const std::string& path);
    void SetNotificationFilter(int32_t level) { notification_filter_ = level; }
    int32_t GetNotificationFilter() { return notification_filter_; }

    int32_t ShowDialog(int32_t type, const std::string& title, const std::string& text, const std::string& buttons,
                       int32_t focus);
    std::string ImeOnBlock(const std::string& text, int32_t display_mode, int32_t input_mode);
    void ShowToast(const std::string& text, int32_t duration);
    bool SaveToSd(const std::string& name, const Bytes& data);
    void Share(const std::string& type, const std::string& text, const std::string& picture);
    void StartLanguagePanel(const Texts& languages, int32_t index, const std::string& pack, int32_t mode);
    // The answer is complete as soon as StartLanguagePanel returns. It is empty before the first
    // panel and stays until the next one replaces it.
    std::string GetLanguagePanelResult() { return language_result_; }

    // StartInputPanel only opens the entry. The caller then polls IsInputPanelFinish and fetches
    // the answer with GetInputPanelResult, while ShowInputPanel does all of this in one call that
    // waits.
    void StartInputPanel(const std::string& title, const std::string& text, int32_t mode, const std::string& positive,
                         const std::string& negative, int32_t max_length);
    std::string ShowInputPanel(const std::string& title, const std::string& text, int32_t mode,
                               const std::string& positive, const std::string& negative, int32_t max_length);
    bool IsInputPanelFinish();
    std::string GetInputPanelResult();

    // Both pictures are a width and a height, then the pixels as alpha, red, green and blue. No
    // bytes at all come back when there is nothing to draw.
    Bytes MakeFontTexture(const std::string& text, int32_t color, int32_t size);
    Bytes MakeFontTextureBold(const std::string& text, int32_t color, int32_t size, int32_t outline, int32_t quality);
    Bytes GetFontTextureSize(const std::string& text, int32_t size);

    engine::Preferences& Store();

    std::map<std::string, std::string> params_;
    std::unique_ptr<engine::Preferences> store_;
    int32_t notification_filter_ = 3;
    std::string language_result_;
    // Atomic because calls of the clock may come from any thread, unlike the other calls.
    std::atomic<int64_t> clock_offset_;  // milliseconds from the steady clock to the time of day
};

}  // namespace library
