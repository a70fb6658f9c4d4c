// The screen is three surfaces: the view with the forms, the pad with the soft keys, and a strip for advertisements.
// Before each picture they are fitted to the screen as it is held.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "framework/ui/view/vf_game_pad.h"
#include "library/app/touch/surface_manager_base.h"

namespace framework {

class VfGameBanner;
class VfGameView;

class SurfaceManager : public library::SurfaceManagerBase {
public:
    static constexpr std::string_view PREF_AUTO_ROTATION = "@PREF_AUTO_ROTATION";
    static constexpr std::string_view PREF_SCREEN_ORIENTATION = "@PREF_SCREEN_ORIENTATION";

    static inline bool StatusBar = true;  // the device's own bar stays visible while it is held upright

    static void Setup();                   // once; later calls do nothing
    static SurfaceManager& GetInstance();  // a StateError before that
    ~SurfaceManager() override;

    // The player's choice whether the picture turns with the device. Else it stays as it is now. Only in a game that
    // can turn, and not with advertisements.
    static void SetAutoRotation(bool enable);
    static bool IsAutoRotation();

    static int32_t GetSafeAreaBottom();                        // pixels below the pad that belong to the device
    void SetLayoutMode(bool enable) { layoutMode_ = enable; }  // the view is no higher than the viewport
    bool IsLayoutMode() const { return layoutMode_; }
    static void UpdateAdMobView();

    void AdjustSurfaceLayout() override;
    void Draw(library::Graphics& g) override;
    void DrawComponents(library::Graphics& g) override;

private:
    struct Room;

    SurfaceManager();
    void LoadOrientation();
    void UpdateOrientation() const;
    void UpdateFullscreen() const;
    Room MeasureRoom();
    VfGamePad::Styles ChooseStyle() const;
    int32_t FitPlainPad(const Room& room);
    void PlaceSurfaces(const Room& room, int32_t pad_height);

    static inline SurfaceManager* instance_ = nullptr;

    std::shared_ptr<VfGameView> view_;
    std::shared_ptr<VfGamePad> gpad_;
    std::shared_ptr<VfGameBanner> gban_;
    bool wide_ = false;  // the device is, when it is not turned
    bool layoutMode_ = false;
    bool showSafeArea_ = false;
    bool adjusted_ = false;  // at least once
    bool autoRotation_ = true;
    int32_t screenOrientation_ = -1;  // without it; as IApplication::GetOrientation
};

}  // namespace framework
