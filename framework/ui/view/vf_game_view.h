// The surface on which all forms draw. They add the areas that can be touched while they draw, in every frame anew;
// what a touch does is said by the area's id:
//
//     VfGameView::AddTouch(g, VfGameView::ID_DLGSEL, x, y, width, 16, VfGameView::VALUE_SELECT | row);
//
// A touch on that row tells the form SetTouchValue(VALUE_SELECT, row), and lifting the finger clicks the select key.
// So a form that obeys the keys obeys the finger too.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/ui/view/vf_surface_base.h"
#include "library/graphics/font.h"
#include "library/types/geometry/rect.h"

namespace library {
class Image;
class Seb;
class TouchValueAccessor;
}  // namespace library

namespace framework {

class VfTouchEffect;

class VfGameView : public VfSurfaceBase<VfGameView> {
public:
    // Kinds of areas. "Sets" is said of the area's value; where a key is pressed, the option may name another.
    static constexpr int32_t ID_DLGPAGE = 100;  // an arrow that holds the key whose number is its value
    static constexpr int32_t ID_DLGCMD = 101;   // a button: sets, and clicks select
    static constexpr int32_t ID_DLGSEL = 102;  // a row that can be chosen: the same, with FLAG_MARKER at the second tap
    static constexpr int32_t ID_KEYCLICK = 103;  // these four set, or press the key of that number; 0 is select
    static constexpr int32_t ID_KEYPRESS = 104;  // held without being new
    static constexpr int32_t ID_KEYDOWN = 105;
    static constexpr int32_t ID_KEYUP = 106;
    static constexpr int32_t ID_LIST = 107;   // a row as wide as the view
    static constexpr int32_t ID_SLIST = 108;  // a row beside a scroll bar
    // The option's args: all rows, visible rows; perhaps the kind of a cursor that moves along, and its step.
    static constexpr int32_t ID_VSCROLLBAR = 109;
    static constexpr int32_t ID_VSCROLLBTN = 110;   // above and below such rows while a finger comes from them
    static constexpr int32_t ID_VSCROLLBAR2 = 111;  // of a list with two columns
    static constexpr int32_t ID_VSCROLLBAR3 = 112;  // that its owner draws
    static constexpr int32_t ID_UNMARKER = 113;
    static constexpr int32_t ID_CAMERA = 114;
    static constexpr int32_t ID_ARROW = 115;  // as ID_DLGPAGE, with less room around it
    static constexpr int32_t ID_TRACKBAR = 116;
    static constexpr int32_t ID_PLUS = 117;
    static constexpr int32_t ID_MINUS = 118;
    static constexpr int32_t ID_OVER = 119;          // sets for as long as it is held
    static constexpr int32_t ID_ARROWPRESS = 120;    // sets, or holds the key of that number
    static constexpr int32_t ID_ARROWPRESS_L = 121;  // these four set and hold the left or right key
    static constexpr int32_t ID_ARROWPRESS_R = 122;
    static constexpr int32_t ID_PAGE_L = 123;
    static constexpr int32_t ID_PAGE_R = 124;
    static constexpr int32_t ID_NOTES = 125;
    static constexpr int32_t ID_BUTTON = 126;
    static constexpr int32_t ID_CHAT = 127;  // opens ChatAddress
    static constexpr int32_t ID_SHARE_BUTTON = 128;
    static constexpr int32_t ID_APPLINK = 129;
    static constexpr int32_t ID_TAB = 130;       // only sets
    static constexpr int32_t ID_BACK = 131;      // clicks the soft key that leads back
    static constexpr int32_t ID_SCROLLBG = 132;  // a drag on it moves the scroll bar

    // Kinds of touch values. The low 16 bits of a value are an index with a sign.
    static constexpr int32_t VALUE_KEY = 0x10000;
    static constexpr int32_t VALUE_SELECT = 0x20000;  // the chosen row
    static constexpr int32_t VALUE_SELECT2 = 0x30000;
    static constexpr int32_t VALUE_SELECT3 = 0x40000;
    static constexpr int32_t VALUE_SCROLL = 0x50000;  // the first visible row
    static constexpr int32_t VALUE_CATEGORY = 0x60000;
    static constexpr int32_t VALUE_QUALITY = 0x70000;
    static constexpr int32_t VALUE_GAMESPEED = 0x80000;
    static constexpr int32_t VALUE_BGM_VOLUME = 0x90000;
    static constexpr int32_t VALUE_SE_VOLUME = 0xA0000;
    static constexpr int32_t VALUE_CURRENCY = 0xB0000;
    static constexpr int32_t VALUE_ORIENTATION = 0xC0000;
    static constexpr int32_t VALUE_PAGE = 0xD0000;
    static constexpr int32_t VALUE_TAB = 0xE0000;
    static constexpr int32_t VALUE_DUMMY = 0xF0000;  // means nothing

    // Numbers of keys: the bits of Canvas::KEY_….
    enum KeyId : int32_t {
        KEYID_0,
        KEYID_1,
        KEYID_2,
        KEYID_3,
        KEYID_4,
        KEYID_5,
        KEYID_6,
        KEYID_7,
        KEYID_8,
        KEYID_9,
        KEYID_ASTERISK,
        KEYID_POUND,
        KEYID_LEFT = 16,
        KEYID_UP,
        KEYID_RIGHT,
        KEYID_DOWN,
        KEYID_SELECT,
        KEYID_SOFT1,
        KEYID_SOFT2,
        KEYID_SOFT3,
        KEYID_SOFT4,
        KEYID_USER1,
        KEYID_USER2,
        KEYID_USER3,
        KEYID_USER4,
        KEYID_USER5,
        KEYID_USER6
    };

    static inline uint32_t TOUCH_RECT_COLOR = 0xFFEF9A16;  // of the cues that an option asks for
    static inline std::string ChatAddress;                 // of the players' group; empty: there is none

    VfGameView();
    ~VfGameView() override;
    static VfGameView& GetInstance();  // a StateError before the screen is set up
    static void Load();                // the pictures of its controls

    // --- Touch areas. Null: none was added. An id that the view does not know is an ArgumentError. ----------------

    using Option = library::TouchOption::Ptr;
    using Area = library::TouchComponent;

    static Area* AddTouch(int32_t id, Option opt = {}) { return AddTouch(id, 0, std::move(opt)); }
    static Area* AddTouch(int32_t id, int32_t value, Option opt = {});  // all of the view but its rim
    // In the coordinates of `g`. Scroll bars, the track bar, plus and minus are drawn too.
    static Area* AddTouch(library::Graphics& g, int32_t id, float x, float y, float w, float h, int32_t value,
                          Option opt = {});
    static Area* AddTouch(std::nullptr_t, int32_t id, float x, float y, float w, float h, int32_t value,
                          Option opt = {});  // in the view's own units
    static Area* AddTouch(library::Graphics& g, int32_t id, library::Image* img, const library::RectF& area,
                          const library::Point& source, int32_t value,
                          Option opt = {});  // draws the part of the picture that begins at `source`
    // Over a frame that the caller draws, or around a point. For the ids of arrows `frame` is the direction, and the
    // arrow is drawn.
    static Area* AddTouch(library::Graphics& g, int32_t id, float x, float y, const library::Seb& seb, int32_t frame,
                          int32_t value, Option opt = {});
    static Area* AddTouch(library::Graphics& g, int32_t id, float x, float y, int32_t value, Option opt = {});

    // --- Controls: each is drawn and can be touched ---------------------------------------------------------------

    // Dir::LEFT or Dir::RIGHT. A touch sets `value`, again and again after half a second, and holds that key.
    static void DrawArrow(library::Graphics& g, int32_t x, int32_t y, int32_t dir, int32_t value, bool animation,
                          int32_t anchor);
    // Those of a window, which take a quarter of the view each. `value` −1: none.
    static void DrawPageArrow(library::Graphics& g, int32_t x, int32_t y, int32_t dir, int32_t value, bool animation,
                              int32_t anchor, library::TouchOption::OnTouchEventDelegate onTouchMethod = {});
    static void DrawPlusButton(library::Graphics& g, int32_t x, int32_t y, int32_t value, int32_t anchor,
                               Option opt = {});
    static void DrawMinusButton(library::Graphics& g, int32_t x, int32_t y, int32_t value, int32_t anchor,
                                Option opt = {});
    // `value` is a kind, whose index the knob moves from 0 to `max`.
    static void DrawTrackBar(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t value, int32_t max,
                             int32_t anchor, Option opt = {});
    // Only drawn. Returns the top and the length of its thumb.
    static std::array<int32_t, 2> DrawVerticalScroll(library::Graphics& g, const library::Rect& bar, int32_t value,
                                                     int32_t maximum, int32_t largeChange, bool touch, int32_t type);

    // --- Touch values: of the current component when it knows the kind, else of the form -------------------------

    static library::TouchValueAccessor* GetTouchValueAccessor();  // the topmost form that lives; null: none
    static int32_t Get(int32_t type) { return Get(GetTouchValueAccessor(), type); }
    static int32_t Get(library::TouchValueAccessor* va, int32_t type);
    // With the further values that the area's option has.
    static void Set(int32_t value, const Area* c = nullptr) { Set(GetTouchValueAccessor(), value, c); }
    static void Set(int32_t type, int32_t value, const Area* c) { Set(GetTouchValueAccessor(), type, value, c); }
    static void Set(library::TouchValueAccessor* va, int32_t value, const Area* c);
    static void Set(library::TouchValueAccessor* va, int32_t type, int32_t value, const Area* c);
    static constexpr int32_t Join(int32_t type, int32_t v) {  // `type` is a kind, or its number
        return (type == static_cast<int16_t>(type) ? type : type >> 16) << 16 | (v & 0xFFFF);
    }
    static int32_t GetKey(const Area* c, int32_t defaultKey);  // that its option names

    // --- The marker: an area with FLAG_MARKER is marked by the first tap and acts at the second --------------------

    void SetMarker(int32_t id, int32_t value);
    static void ClearMarker();
    static bool CheckMarker(int32_t id, int32_t value) { return CheckMarker(Area::GetKey(id, value)); }
    static bool CheckMarker(int64_t key);
    static bool DoMarker(const Area& com);  // true: it may act; else it is marked now

    enum class MarkerKinds : int32_t { Rectangle, Corners };
    // Pulses above all forms in this frame. The box is in the units of `g`, from the corner of the view.
    static void AddDelayPaintBuffer(const library::Graphics& g, MarkerKinds kind, const library::Rect& box);
    static void DrawMarker(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height);

    // --- The surface ----------------------------------------------------------------------------------------------

    // Of what each soft key covers in a lower corner; 0 when they lie below the view.
    int32_t GetSideSoftWidth() const { return GetSoftKeyWidth(); }
    int32_t GetSideSoftHeight() const;

    VfTouchEffect& AddEffect(int32_t id, int32_t x, int32_t y, library::Seb* seb, int32_t frame, const Area* c);
    void AddArrowEffect(const Area& arrow, bool looks_left, bool moves_left);  // one that was clicked flies away

    const char* ClassName() const override { return "VfGameView"; }
    void Draw(library::Graphics& g) override;
    void EndTouchRegist(library::Graphics& g) override;
    void OnTouchEvent(const library::TouchEvent& event) override;
    using SurfaceBase::OnKeyDown;
    void OnKeyDown(int32_t /*key*/) override { ClearMarker(); }
    bool IsGameSurface() const override { return true; }
    void RotateClear() override { ClearMarker(); }

private:
    friend VfSurfaceBase;
    static TouchTable MakeTouchTable();

    static constexpr int64_t NO_MARK = -1;
    static constexpr bool IsScrollBar(int32_t id) {
        return id == ID_VSCROLLBAR || id == ID_VSCROLLBAR2 || id == ID_VSCROLLBAR3;
    }
    static void AddFlag(Option& opt, int32_t flag);

    // An area on its way in.
    struct Request {
        int32_t id, value;
        library::RectF box;
        Option opt;
    };
    struct Edges {
        int32_t left, top, right, bottom;
    };
    Area* Add(library::Graphics* g, Request request);
    void DrawCues(library::Graphics& g, const Request& request, const library::Point& paint);
    Edges Shape(Request& request, const std::array<int32_t, 4>& margin) const;
    void ShapeScrollList();
    void AddScrollButton(const Area& bar, int32_t index, const library::Rect& box);
    void DrawDeveloperInfo(library::Graphics& g) const;

    void DrawControl(library::Graphics& g, Request& request);
    void DrawTrack(library::Graphics& g, Request& request) const;
    void DrawScrollBar(library::Graphics& g, Request& request);
    library::RectF PlaceArrow(library::Graphics& g, int32_t id, float x, float y, int32_t dir, int32_t value) const;
    static bool LooksLeft(int32_t id, int32_t dir);  // of an arrow
    void DrawMarkers(library::Graphics& g);

    void Handle(const library::TouchEvent& e);
    void OnTouchDlgPage(const library::TouchEvent& e);
    void OnTouchUnMarker(const library::TouchEvent& e);
    void OnTouchArrowPress(const library::TouchEvent& e);
    void OnTouchPagePress(const library::TouchEvent& e);
    bool HasScrollBarEvent(int32_t type) const;

    static inline VfGameView* instance_ = nullptr;

    library::Font font_;
    int64_t markComponentKey_ = NO_MARK;
    std::weak_ptr<library::UIComponent> markComponentCom_;
    bool markHasComponent_ = false;  // also when that is gone
    int32_t markComponentFrame_ = 0;
    struct DelayPaint {
        MarkerKinds kind;
        library::Rect box;
        float scale;
    };
    std::vector<DelayPaint> delayPaintBuffer_;
    bool addScrollMargin_ = false;  // the last scroll bar lets its rows reach further to the right
    int32_t loopFrame_ = 0;         // pictures, for what blinks
    int64_t PagePressTime_ = 0;     // since when a page arrow is held, ms; 0: none is
};

}  // namespace framework
