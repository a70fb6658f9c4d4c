// What the bridge needs of the application that it serves. The application object is one; what it does
// not say keeps these answers.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace library {

class BridgeApplication {
public:
    virtual ~BridgeApplication() = default;

    virtual float GetResolutionScaleRatio() const { return 100; }  // per cent of the display's own pixels
    virtual int32_t GetTotalFrames() const { return 0; }           // run so far
    virtual bool IsScreenLimited() const { return false; }         // the width has an upper limit
    virtual bool IsCapturing() const { return false; }             // takes a screenshot
    virtual int32_t GetBannerHeight() const { return 0; }

    virtual void Deactivate() {}  // a dialog of the device takes the foreground
    virtual void OpenBrowser(const std::string& /*address*/) {}

    virtual void RequestPermission(const std::string& /*name*/, bool /*reboot*/) {}

    // The application's own language selection. Its results are none before the player has chosen.
    virtual void StartLanguageSelectForm(const std::vector<std::string>& /*languages*/, int32_t /*index*/,
                                         const std::string& /*customPackLocation*/) {}
    virtual std::vector<std::optional<std::string>> TakeLanguageSelectResults() { return {std::nullopt, std::nullopt}; }

    // The text entry inside the application, for builds that have no panel of the device.
    virtual void StartGUI_Input(const std::string& /*title*/, const std::string& /*text*/, int32_t /*mode*/,
                                const std::string& /*positive*/, const std::string& /*negative*/) {}
    virtual bool IsEndGUI() const { return true; }
    virtual std::optional<std::string> GetGUIInput() const { return std::nullopt; }  // none: not by the first button
};

}  // namespace library
