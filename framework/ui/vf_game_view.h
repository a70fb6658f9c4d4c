// The surface on which all forms draw. They add the areas that can be touched while they draw; what a touch does is
// said by the area's id.
#pragma once

#include <cstdint>
#include <string>

#include "library/app/surface_base.h"

namespace framework {

class VfGameView : public library::SurfaceBase {
public:
    static constexpr int32_t ID_DLGCMD = 101;  // a button
    static constexpr int32_t ID_DLGSEL = 102;  // a row that can be chosen
    static constexpr int32_t ID_LIST = 107;    // one of a list
    static constexpr int32_t ID_SLIST = 108;   // one of a list that moves
    static constexpr int32_t ID_VSCROLLBAR = 109;
    static constexpr int32_t ID_ARROWPRESS_L = 121;  // choose a row and press the left or right key
    static constexpr int32_t ID_ARROWPRESS_R = 122;
    static constexpr int32_t ID_PAGE_L = 123;
    static constexpr int32_t ID_PAGE_R = 124;
    static constexpr int32_t ID_BACK = 131;  // presses the soft key that leads back

    // Kinds of touch values. The rest of the number is an index.
    static constexpr int32_t VALUE_SELECT = 0x20000;  // the chosen row
    static constexpr int32_t VALUE_SCROLL = 0x50000;  // the first visible row
    static constexpr int32_t VALUE_PAGE = 0xD0000;
    static constexpr int32_t VALUE_DUMMY = 0xF0000;  // means nothing
    static std::string GetTouchValueName(int32_t kind) { return std::to_string(kind >> 16); }

    VfGameView() { instance_ = this; }
    ~VfGameView() override;
    static VfGameView& GetInstance();  // a StateError before the screen is set up

    // In the coordinates of `g`. Null while no touch areas are taken.
    static library::TouchComponent* AddTouch(library::Graphics& g, int32_t id, int32_t x, int32_t y, int32_t w,
                                             int32_t h, int32_t value,
                                             std::shared_ptr<library::TouchOption> option = nullptr);
    static library::TouchComponent* AddTouch(int32_t id);  // over the whole view

    // A small arrow, centred there, that steps outward and back.
    static void DrawArrow(library::Graphics& g, int32_t x, int32_t y, bool is_right, uint32_t argb);

    // Of the topmost form that lives.
    static int32_t Get(int32_t type);
    static void Set(int32_t value);

    // Of the soft keys, where they lie beside the view. They never do yet.
    int32_t GetSideSoftHeight() const { return 0; }
    int32_t GetSideSoftWidth() const { return 0; }

    const char* ClassName() const override { return "VfGameView"; }
    void Draw(library::Graphics& g) override;
    void OnTouchEvent(const library::TouchEvent& event) override;
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}

private:
    static void OnTouchChoice(const library::TouchEvent& event);
    static void OnTouchArrowPress(const library::TouchEvent& event);
    static void OnTouchBack(const library::TouchEvent& event);

    static inline VfGameView* instance_ = nullptr;
};

}  // namespace framework
