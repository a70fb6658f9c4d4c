// The base of the library's own forms: touch areas that select an entry or press a key.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "library/app/form_base.h"
#include "library/app/touch_event.h"

namespace library {

class Canvas;
class IApplication;
class SurfaceBase;

class LibraryFormBase : public FormBase {
public:
    // Kinds of touch areas.
    static constexpr int32_t ID_DLGCMD = 2;
    static constexpr int32_t ID_ARROW = 18;
    static constexpr int32_t ID_SWITCH = 31;

    // Kinds of touch values.
    static constexpr int32_t VALUE_KEY = 0x10000;
    static constexpr int32_t VALUE_SELECT = 0x20000;
    static constexpr int32_t VALUE_SELMENU = 0x30000;
    static constexpr int32_t VALUE_BOOL = 0x50000;

    explicit LibraryFormBase(int32_t id) : FormBase(id) {}

    // A subclass calls these from its own.
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    virtual bool OnTouchEvent(const TouchEvent& event);  // false: taken

    bool IsPushSoftLabel(std::string_view softlabel, int32_t key);
    void OnTouchDlgCmd(int32_t type, int32_t v, const TouchEvent& event);
    void OnTouchArrow(int32_t type, int32_t v, const TouchEvent& event);

    // Touch values of the top form, or of `va`.
    void Set(int32_t value, const TouchComponent& c);
    void Set(int32_t type, int32_t value, const TouchComponent& c);
    void Set(TouchValueAccessor& va, int32_t value, const TouchComponent& c);
    void Set(TouchValueAccessor& va, int32_t type, int32_t value, const TouchComponent& c);
    int32_t Get(int32_t type) const;
    static int32_t Get(TouchValueAccessor& va, int32_t type);
    static TouchValueAccessor* GetTouchValueAccessor();
    static constexpr int32_t Tv(int32_t type, int32_t value) { return type | (value & 0xFFFF); }
    static int32_t Join(int32_t type, int32_t v);
    static int32_t GetKey(const TouchComponent& c, int32_t defaultKey);

    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, int64_t arg);
    static std::string Replace(std::string_view text, std::string_view arg);
    static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);

    // On the surface that is being drawn; with `g`, counted from its origin.
    static void AddTouch(int32_t ID, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                         std::shared_ptr<TouchOption> option = nullptr);
    static void AddTouch(Graphics& g, int32_t ID, int32_t x, int32_t y, int32_t w, int32_t h, int32_t value,
                         std::shared_ptr<TouchOption> option = nullptr);
    static void AddTouch(int32_t ID, std::shared_ptr<TouchOption> option = nullptr);  // the whole screen

protected:
    IApplication* app_ = nullptr;
    Canvas* canvas_ = nullptr;
    std::weak_ptr<SurfaceBase> view_;
    int32_t update_ = 0, draw_ = 0;  // since Init
    int32_t select_ = 0;
};

}  // namespace library
