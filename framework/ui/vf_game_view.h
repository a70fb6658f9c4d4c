// The surface on which all forms draw.
#pragma once

#include <cstdint>
#include <string>

#include "library/app/surface_base.h"

namespace framework {

class VfGameView : public library::SurfaceBase {
public:
    static constexpr int32_t ID_DLGSEL = 102;  // a row that can be chosen
    static constexpr int32_t ID_PAGE_L = 123;
    static constexpr int32_t ID_PAGE_R = 124;

    // Kinds of touch values.
    static constexpr int32_t VALUE_SELECT = 0x20000;  // the chosen row
    static constexpr int32_t VALUE_DUMMY = 0xF0000;   // means nothing
    static std::string GetTouchValueName(int32_t kind) { return std::to_string(kind >> 16); }

    VfGameView() { instance_ = this; }
    ~VfGameView() override;
    static VfGameView& GetInstance();  // a StateError before the screen is set up

    // In the coordinates of `g`. Null while no touch areas are taken.
    static library::TouchComponent* AddTouch(library::Graphics& g, int32_t id, int32_t x, int32_t y, int32_t w,
                                             int32_t h, int32_t value,
                                             std::shared_ptr<library::TouchOption> option = nullptr);

    const char* ClassName() const override { return "VfGameView"; }
    void Draw(library::Graphics& g) override;
    void OnTouchEvent(const library::TouchEvent& event) override;
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}

private:
    static inline VfGameView* instance_ = nullptr;
};

}  // namespace framework
