// What a build can set in packaged texts (see InterfaceBase).
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/boot/interface_base.h"

namespace framework {

// The application, its screen, fonts, soft keys, sound and logs.
class VelmoEngineInterface : public InterfaceBase {
protected:
    const char* ClassName() const override { return "VelmoEngineInterface"; }
    std::vector<Field> GetFields() override;

private:
    void SetLandscapeGame() const;
    void SetBackLabels() const;

    int32_t pid_ = 1;
    std::string appliName_, appliTitle_;
    int32_t version_ = 100;  // 100 is 1.00
    bool debug_ = true;
    bool lowDepthTest_ = true;
    library::RectF viewport_{0, 0, 240, 240};  // the least that must be seen
    float resolutionScale_ = 100;              // per cent
    bool landscapeGame_ = false;
    bool rotation_ = false;
    bool statusBar_ = true;
    int32_t outlineQuality_ = 0;  // 0 to 3
    float outlineWidth_ = 0.5f;   // 0.1 to 1
    std::string backLabels_ = "戻る,";
    library::Color labelColor_ = -1;
    bool sebAutoAnimation_ = true;
    int32_t bgmVolume_ = 3, seVolume_ = 3;  // 0 to 5
    bool bgmMute_ = false, seMute_ = false;
    bool logCompress_ = true, logNetwork_ = true, logTapjoy_ = true, logStore_ = true;
};

// The game's frames, pad, world and saves.
class VelmoGameInterface : public InterfaceBase {
public:
    static inline int32_t* WorldDensity = nullptr;  // WorldComponent::DefaultDensity, which lies above this folder

protected:
    const char* ClassName() const override { return "VelmoGameInterface"; }
    std::vector<Field> GetFields() override;

private:
    int32_t frameRate_ = 20;
    bool fullPad_ = true;
    int32_t density_ = 1;  // pixels of the world's picture for one of the screen, along each side
    bool backup_ = true;
};

// The online service, the shop, advertisements and page counts.
class VelmoServiceInterface : public InterfaceBase {
protected:
    const char* ClassName() const override { return "VelmoServiceInterface"; }
    std::vector<Field> GetFields() override;

private:
    bool offlineMode_ = true;
    std::string developHost_, publicHost_;
    bool autoConnect_ = true;
    bool isUpdateAppList_ = false, isUpdateLineup_ = false;
    bool billingOn_ = false;
    std::string paymentProduct_ = "medal", subscription_ = "ad";
    bool admobOn_ = false;
    std::string admobUnitId_;
    std::string analyticsId_;
};

}  // namespace framework
