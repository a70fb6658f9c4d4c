// The soft keys: below the view on an upright screen, in its lower corners on a wide one. The pad shows the labels of
// the top form and turns a tap on one into a press of that key. It can be pulled out to cursor keys, and in a debug
// build it carries the developer's keys.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "framework/ui/view/vf_surface_base.h"
#include "library/graphics/font.h"
#include "library/types/geometry/rect.h"

namespace library {
class Seb;
}

namespace framework {

enum class KeyModes : int32_t { None, Keyboard, Joystick };

class VfGamePad : public VfSurfaceBase<VfGamePad> {
public:
    enum class Styles : int32_t {
        Plain,    // below the view
        Overlap,  // on it, at its sides
        Hide,
        Tiny,  // the same, narrow
        Full   // below it, with cursor keys
    };
    enum class PlainSize : int32_t { Full, Smart, Mini };           // of the plain style, as the screen has room
    enum class PanelStates : int32_t { Hide, Pull, Return, Show };  // of the developer's keys above a wide view

    // Its keys, which are the ids of its touch areas.
    static constexpr int32_t ID_SOFT1 = 100;  // left
    static constexpr int32_t ID_SOFT2 = 101;  // right
    static constexpr int32_t ID_SOFT3 = 102;
    static constexpr int32_t ID_SOFT4 = 103;
    static constexpr int32_t ID_SOFTM = 104;  // the third or fourth when it is alone
    static constexpr int32_t ID_WEB = 105;    // one whose label is the makers' site
    static constexpr int32_t ID_DEBUG = 106;  // the developer's, up to ID_PROFILE
    static constexpr int32_t ID_SKIP = 107;
    static constexpr int32_t ID_DIALOG = 108;
    static constexpr int32_t ID_HITTEST = 109;
    static constexpr int32_t ID_SLOW = 110;
    static constexpr int32_t ID_OPTION = 111;
    static constexpr int32_t ID_LAYOUT = 112;
    static constexpr int32_t ID_PAUSE = 113;
    static constexpr int32_t ID_CAPTCHA = 114;
    static constexpr int32_t ID_HIDE = 115;
    static constexpr int32_t ID_INFO = 116;
    static constexpr int32_t ID_TRANSLATE = 117;
    static constexpr int32_t ID_PROFILE = 118;
    static constexpr int32_t ID_UP = 119;
    static constexpr int32_t ID_DOWN = 120;
    static constexpr int32_t ID_LEFT = 121;
    static constexpr int32_t ID_RIGHT = 122;
    static constexpr int32_t ID_SELECT = 123;
    static constexpr int32_t ID_PAD = 124;    // pulls the cursor keys out, and puts them back
    static constexpr int32_t ID_SKIP2 = 125;  // the developer's
    static constexpr int32_t ID_PAD_MINI = 126;

    // Heights below the view, in its units.
    static constexpr int32_t SIZE_PLAIN_DEFAULT = 67;
    static inline int32_t SIZE_FULL = 120, SIZE_PLAIN = SIZE_PLAIN_DEFAULT, SIZE_PLAIN_SMART = 48, SIZE_PLAIN_MIN = 45;
    static constexpr float ART_SCALE = 0.667f;  // pictures of the package "system" are drawn at it
    static constexpr float TINY_SCALE = 0.7f;   // of the width of that style's keys
    static constexpr std::string_view PREF_SETTING = "@GAMEPAD_SETTING";

    static inline Styles DefaultStyle = Styles::Plain;
    static inline bool FullPad = true;  // there are cursor keys
    static inline KeyModes defaultKeyMode = KeyModes::None;

    VfGamePad();
    ~VfGamePad() override;
    static VfGamePad& GetInstance();  // a StateError before the screen is set up
    static void Load();               // its pictures

    // --- How it lies --------------------------------------------------------------------------------------------

    Styles Style() const { return style_; }
    virtual bool IsOverlapStyle() const { return style_ == Styles::Overlap || style_ == Styles::Tiny; }
    virtual Styles OnUpdateStyle(Styles style) { return style; }  // the last word on what the layout has chosen
    virtual bool IsSoftTouchMinimum() const;  // a menu lies close to the keys, which then take less room

    KeyModes GetKeyMode() const;  // with what the player steers, when not with a finger
    bool IsKeyMode() const { return GetKeyMode() != KeyModes::None; }

    bool PullFullPad() const { return pullFullPad_; }  // the player has pulled the cursor keys out
    void SetPullFullPad(bool pull) { pullFullPad_ = pull; }
    void SaveSetting() const;
    void LoadSetting();

    // Where the keys were drawn last; empty for one that was not.
    const library::Rect& LeftSoftRect() const { return leftSoftRect_; }
    const library::Rect& RightSoftRect() const { return rightSoftRect_; }
    void SetGLRender(bool use) { useGLRender_ = use; }  // it is drawn in one batch

    library::Point Offset;  // of all keys

    // --- Drawing ------------------------------------------------------------------------------------------------

    void Draw(library::Graphics& g) override;
    virtual void Draw(library::Graphics& g, const library::Rect& rect);  // the keys
    virtual void DrawBackground(library::Graphics& g, const library::Rect& rect);
    virtual uint32_t GetLabelColor(std::string_view /*label*/) const { return 0; }  // 0: the usual one

    // Draws a key and adds its area. `value` is the key of the canvas that it presses.
    void AddTouch(library::Graphics& g, float x, float y, int32_t id, int32_t value, int32_t anchor) {
        AddTouch(g, x, y, id, value, true, nullptr, anchor);
    }
    void AddTouch(library::Graphics& g, float x, float y, int32_t id, int32_t value, bool enable,
                  library::TouchOption::Ptr opt, int32_t anchor);
    // Only an area; null while none are taken.
    library::TouchComponent* AddTouch(int32_t id, const library::RectF& box, int32_t value,
                                      library::TouchOption::Ptr opt = {});

    // A frame at the scale of the soft keys, and its box when `scale` is ART_SCALE.
    static void Draw(library::Graphics& g, float x, float y, library::Seb& seb, int32_t frame, int32_t anchor = 0,
                     float scale = ART_SCALE);
    static library::RectF GetBRect(const library::Seb& seb, int32_t frame);

    static const std::optional<std::string>& GetSoftLabel(int32_t id);  // that the canvas has for this key
    uint32_t GetButtonLabelColor(int32_t texId);                        // that can be read on this frame of the keys
    // Left, right and middle of one of `max` equal cells.
    static std::array<float, 3> GetDivisionArea(float left, float right, float padding, int32_t index, int32_t max);
    static void DrawVersion(library::Graphics& g, float x, float y, int32_t fontSize);
    void DrawWatch(library::Graphics& g, float x, float y);  // it ends at x
    static void DrawBattery(library::Graphics& g, float x, float y);

    // --- The developer's keys -----------------------------------------------------------------------------------

    bool ShowDebug() const { return !hide_; }
    void ShowDebugPanel() { panelState_ = PanelStates::Show; }
    void CloseDebugPanel() { panelState_ = PanelStates::Hide; }
    void SetLayoutMode(int32_t mode);  // 1: the view is no higher than the viewport; 0: as usual
    bool IsTouchRangeVisible() const { return visibleTouchRange_; }

    // --- The surface --------------------------------------------------------------------------------------------

    const char* ClassName() const override { return "VfGamePad"; }
    void OnTouchEvent(const library::TouchEvent& event) override;
    bool IsGameSurface() const override { return false; }
    void RotateClear() override {}

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    bool TapCursorKey() const { return tapCursorKey_; }  // a finger slides over the cursor keys
    void SetPullPadOffset(int32_t x, int32_t y) { pullPadOffset_ = {x, y}; }
    int32_t GetOptionPage() const { return optionPage_; }
    void SetOptionPage(int32_t page) { optionPage_ = page; }
    const library::Rect& MiddleSoftRect() const { return middleSoftRect_; }
    library::Rect GetPullPadRect(bool offset) const;
    void ShowCommand(std::string_view labels, bool show);  // of the keys with these labels, between commas
    void SetShowDebug(bool show) { hide_ = !show; }
    PanelStates PanelState() const { return panelState_; }
    int32_t GetLayoutMode() const { return layoutMode_; }

private:
    friend class SurfaceManager;
    friend VfSurfaceBase;
    static TouchTable MakeTouchTable() { return {}; }

    // A label may name the colours of its text and of its key: "skip|255,0,0|0,255,0,64". 0: none.
    struct Label {
        std::string text;
        uint32_t color = 0, background = 0;
    };
    struct Key;  // one that is being drawn

    static constexpr uint32_t DARK = 0xFF1E1E1E;  // of letters and their outlines

    static constexpr bool IsCursorKey(int32_t id) { return ID_UP <= id && id <= ID_RIGHT; }
    static constexpr bool IsDebugKey(int32_t id) { return (ID_DEBUG <= id && id <= ID_PROFILE) || id == ID_SKIP2; }
    static bool IsSiteLabel(const std::optional<std::string>& label);
    static bool HasSiteKey();  // the left one is
    static void DrawNote(library::Graphics& g, std::string_view text, float x, float y, int32_t fontSize,
                         int32_t anchor);
    static bool IsOnFirstScreens();  // the boot or the title form is the lowest

    // One key
    bool DrawKey(library::Graphics& g, const Key& key, bool enable);
    bool DrawLabelledKey(library::Graphics& g, const Key& key);
    void DrawLabel(library::Graphics& g, const Key& key, const std::string& text, uint32_t color);
    void DrawButtonHint(library::Graphics& g, const Key& key) const;
    void DrawKeyName(library::Graphics& g, const Key& key) const;
    library::RectF GetTouchBox(const Key& key) const;
    library::TouchOption::Ptr GetTouchOption(int32_t id, library::TouchOption::Ptr opt) const;
    const Label& ParseLabel(const std::string& label);
    void OnTouchWeb(const library::TouchEvent& event);
    void OnTouchCursor(const library::TouchEvent& event);
    void AddKeyEffect(const library::TouchComponent& area);

    // The styles
    void DrawBand(library::Graphics& g) const;
    library::Rect DrawGround(library::Graphics& g);
    void DrawPlain(library::Graphics& g, const library::Rect& rect);
    void DrawOverlap(library::Graphics& g, const library::Rect& rect);
    void DrawTiny(library::Graphics& g, const library::Rect& rect);
    void DrawFull(library::Graphics& g, const library::Rect& rect);
    void AddSoftKey(library::Graphics& g, float x, float y, int32_t id);
    bool CanPull() const;

    // The developer's
    std::string GetDebugLabel(int32_t id) const;
    void UpdateDebugPanel();
    void DrawDebugKeys(library::Graphics& g, const library::Rect& rect, const library::Rect& area);
    void DrawDebugStrip(library::Graphics& g, const library::Rect& area);
    void DrawDebugPanel(library::Graphics& g);
    void DrawDebugCorner(library::Graphics& g, const library::Rect& rect);
    void AddDebugKey(library::Graphics& g, float x, float y, int32_t id, int32_t anchor, int32_t flag = 0);
    void DrawBuildStamp(library::Graphics& g, const library::Rect& rect) const;
    void DrawInformation(library::Graphics& g) const;
    void OnTouchDebugKey(const library::TouchEvent& event);

    static inline VfGamePad* instance_ = nullptr;

    // The layout sets these.
    Styles style_ = Styles::Plain;
    PlainSize plainSize_ = PlainSize::Full;
    int32_t padHeight_ = 0;         // in its units
    bool fullPadCapacity_ = false;  // the screen has room for cursor keys

    library::Font font_;
    bool useGLRender_ = false;
    bool pullFullPad_ = false;
    library::Point pullPadOffset_;
    library::Rect leftSoftRect_ = library::Rect::Null, rightSoftRect_ = library::Rect::Null,
                  middleSoftRect_ = library::Rect::Null;
    bool isStacked_ = false;  // while the middle key is drawn right above the right one
    bool tapCursorKey_ = false;
    std::array<bool, 4> tapCursorState_{};  // held, from ID_UP on
    int64_t webTouchBegin_ = 0;             // ms; 0: the site's key is not held
    std::map<std::string, bool, std::less<>> commandVisibility_;
    std::map<std::string, Label, std::less<>> dicLabels_;
    std::map<int32_t, uint32_t> labelColorTable_;
    struct {
        int64_t begin = 0, end = 0;  // ms
        int32_t hour = 0, minute = 0;
    } watch_;  // the minute that the clock shows

    bool hide_ = false;  // the developer's keys
    int64_t hideOnTime_ = 0;
    bool visibleTouchRange_ = false, infomation_ = false;
    int32_t optionPage_ = 0, layoutMode_ = 0;
    PanelStates panelState_ = PanelStates::Hide;
    int64_t panelBeginTime_ = 0;
    int32_t updatedId_ = 0;    // of its listener with the application
    bool onDebugKey_ = false;  // F1 or the middle mouse button went down in this frame
    bool mouseDown_ = false;   // the same, when the pad was drawn last
};

}  // namespace framework
