// The base of the library's own forms: touch areas that select an entry or press a key, soft keys, and the
// window in which most of them ask.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "library/app/forms/form_base.h"
#include "library/app/touch/touch_event.h"
#include "library/types/geometry/size.h"

namespace library {

class Canvas;
class IApplication;
class SurfaceBase;

class LibraryFormBase : public FormBase {
public:
    // Kinds of touch areas.
    static constexpr int32_t ID_DLGCMD = 2;   // selects an entry; let go, it also presses a key
    static constexpr int32_t ID_ARROW = 18;   // selects an entry when it is clicked
    static constexpr int32_t ID_SWITCH = 31;  // for subclasses

    // Kinds of touch values.
    static constexpr int32_t VALUE_KEY = 0x10000;      // clicks the key with the bit of this number
    static constexpr int32_t VALUE_SELECT = 0x20000;   // the selected entry
    static constexpr int32_t VALUE_SELMENU = 0x30000;  // for subclasses
    static constexpr int32_t VALUE_BOOL = 0x50000;     // for subclasses

    explicit LibraryFormBase(int32_t id) : FormBase(id) {}

    // A subclass calls these from its own.
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    virtual bool OnTouchEvent(const TouchEvent& event);  // false: taken

    // The soft key that shows this text, or `key` (0: none), was pressed.
    bool IsPushSoftLabel(std::string_view softlabel, int32_t key);
    void OnTouchDlgCmd(int32_t type, int32_t v, const TouchEvent& event);
    void OnTouchArrow(int32_t type, int32_t v, const TouchEvent& event);

    // Touch values of the top form, or of `va`. The area may name more values that change with it.
    static void Set(int32_t value, const TouchComponent& c);
    static void Set(int32_t type, int32_t value, const TouchComponent& c);
    static void Set(TouchValueAccessor& va, int32_t value, const TouchComponent& c);
    static void Set(TouchValueAccessor& va, int32_t type, int32_t value, const TouchComponent& c);
    static int32_t Get(int32_t type);
    static int32_t Get(TouchValueAccessor& va, int32_t type);
    static TouchValueAccessor* GetTouchValueAccessor();  // null: there is no form
    static constexpr int32_t Tv(int32_t type, int32_t value) { return type | (value & 0xFFFF); }
    static constexpr int32_t Join(int32_t type, int32_t v);  // `type` may also be given without its low 16 bits
    static int32_t GetKey(const TouchComponent& c, int32_t defaultKey);

    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, int64_t arg);
    static std::string Replace(std::string_view text, std::string_view arg);
    static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);

    // On the surface that is being drawn, for the top form alone; with `g`, counted from its origin.
    using TouchOptionPtr = std::shared_ptr<TouchOption>;
    static void AddTouch(int32_t ID, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                         TouchOptionPtr option = nullptr);
    static void AddTouch(Graphics& g, int32_t ID, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                         TouchOptionPtr option = nullptr);
    static void AddTouch(int32_t ID, TouchOptionPtr option = nullptr);  // the whole screen

protected:
    // Colours of the window.
    static constexpr uint32_t COLOR_TITLE = 0xFFFAFAE1;
    static constexpr uint32_t COLOR_TEXT = 0xFF2C150A;
    static constexpr uint32_t COLOR_SELECTED = 0xFF30B5EC;

    static library::Size GetScreenSize();            // in the game's pixels
    static library::Size GetViewSize();              // of the surface that is being drawn
    static void Darken(Graphics& g, int32_t alpha);  // the whole screen
    // Of the given size inside its frame. The title's bar is 21 high.
    static void DrawWindow(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, std::string_view title);
    // Moves the selection among `count` entries with two keys.
    void SelectByKeys(int32_t previousKey, int32_t nextKey, int32_t count);

    IApplication* app_ = nullptr;
    Canvas* canvas_ = nullptr;
    std::weak_ptr<SurfaceBase> view_;  // the game's; none where there is no such surface
    int32_t update_ = 0, draw_ = 0;    // times since Init
    int32_t select_ = 0;               // the selected entry
};

constexpr int32_t LibraryFormBase::Join(int32_t type, int32_t v) {
    const uint32_t kind =
        type == static_cast<int16_t>(type) ? static_cast<uint32_t>(type) : static_cast<uint32_t>(type) >> 16;
    return Tv(static_cast<int32_t>(kind << 16), v);
}

}  // namespace library
