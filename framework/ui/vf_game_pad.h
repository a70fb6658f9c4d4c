// How the soft keys are shown around the view, and with what the player steers.
#pragma once

#include <cstdint>

namespace framework {

enum class KeyModes : int32_t { None, Keyboard, Joystick };

class VfGamePad {
public:
    enum class Styles : int32_t {
        Plain,    // below the view
        Overlap,  // at its sides
        Hide,
        Tiny,  // small, at its sides
        Full   // below it, with cursor keys
    };

    virtual ~VfGamePad() = default;
    static VfGamePad& GetInstance();

    Styles Style() const { return style_; }
    virtual bool IsOverlapStyle() const { return style_ == Styles::Overlap || style_ == Styles::Tiny; }
    KeyModes GetKeyMode() const;
    bool PullFullPad() const { return pullFullPad_; }  // the player has pulled the cursor keys out
    void SetPullFullPad(bool pull) { pullFullPad_ = pull; }
    void SaveSetting() const;
    void CloseDebugPanel() {}  // there is none yet
    void ShowDebugPanel() {}

    static inline bool FullPad = true;  // there are cursor keys
    static inline KeyModes defaultKeyMode = KeyModes::None;

private:
    Styles style_ = Styles::Plain;
    bool pullFullPad_ = false;
};

}  // namespace framework
