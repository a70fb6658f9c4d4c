// Places the surfaces, draws them and gives each touch to the highest area under it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace library {

class Graphics;
class MeasuringTool;
class SurfaceBase;
class TouchComponent;
struct KeyEvent;

class SurfaceManagerBase {
public:
    SurfaceManagerBase();
    virtual ~SurfaceManagerBase();
    SurfaceManagerBase(const SurfaceManagerBase&) = delete;
    SurfaceManagerBase& operator=(const SurfaceManagerBase&) = delete;

    using SurfaceList = std::vector<std::shared_ptr<SurfaceBase>>;
    SurfaceList& GetSurfaceList() { return surfaceList_; }  // later ones lie above
    const SurfaceList& GetSurfaceList() const { return surfaceList_; }
    SurfaceBase* GetFirstSurface() const { return surfaceList_.empty() ? nullptr : surfaceList_.front().get(); }

    // The surface that is being drawn: touch areas are added to it. Null between draws.
    static SurfaceBase* CurrentSurface() { return currentSurface_; }

    virtual void AdjustSurfaceLayout() = 0;  // gives each its place and scale
    void DoAdjustSurfaceLayout();

    void DoEvents();  // the touches of this frame
    void ClearTouchComponent();
    void BeginTouchRegist(Graphics& g);
    virtual void Draw(Graphics& g);
    void EndTouchRegist(Graphics& g);
    virtual void DrawComponents(Graphics& g);

    void OnKeyDown(int32_t key);
    void OnKeyDown(int32_t keyCode, const KeyEvent& event);
    void OnKeyUp(int32_t /*key*/) {}
    void OnKeyUp(int32_t keyCode, const KeyEvent& event);
    bool CheckTouchRightComponent(int32_t x, int32_t y) const;  // there is one for the right mouse button

    void CheckScreenRotation(bool /*skip*/ = false) {}

    // Whether each surface is drawn in a batch.
    static void SetAutoGLRender(bool use, bool clipEnable) {
        autoGLRender_ = use, autoGLRenderClipEnable_ = clipEnable;
    }
    static bool IsAutoGLRender() { return autoGLRender_; }

    static bool IsDrawAutoSafeArea();
    static int32_t GetAutoSafeArea(int32_t safeIndex);  // left, top, right, bottom

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    std::array<int32_t, 4> GetBoundingRect() const;  // of all surfaces: x, y, width, height
    void DisposeRotatingBuffer() {}
    bool CheckRotatingBuffer() const { return false; }
    bool CheckNativeRotation() const { return true; }
    static void UpdateAutoSafeArea();
    virtual bool IsRotating() const { return false; }

protected:
    SurfaceList surfaceList_;

private:
    using Area = std::shared_ptr<TouchComponent>;
    using Areas = std::vector<const Area*>;
    void CollectAreas(const SurfaceBase& surface, Areas& areas) const;
    static void Sort(Areas& areas);
    void OfferTouch(const Areas& areas) const;
    static bool ClickByButton(const Area& area);
    static void TurnNotch();
    void DrawSafeArea(Graphics& g) const;
    static void DrawNotch(Graphics& g);
    void DrawSkippedTime(Graphics& g) const;

    Areas components_;  // of all surfaces, the lowest first; only while events are made
    std::unique_ptr<MeasuringTool> measuringTool_;

    static inline std::optional<std::array<int32_t, 4>> safeArea_;  // left, top, right, bottom
    static inline SurfaceBase* currentSurface_ = nullptr;
    static inline bool autoGLRender_ = false, autoGLRenderClipEnable_ = false;
};

}  // namespace library
