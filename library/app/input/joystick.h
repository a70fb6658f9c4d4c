// Pictures of a controller's buttons beside what they press, some of them only until they were used once.
#pragma once

#include <cstdint>
#include <string_view>

namespace library {

class Graphics;

class Joystick {
public:
    Joystick() = delete;

    // Also the frames of their pictures.
    enum Buttons : int32_t { None = -1, A = 0, B = 1, X = 2, Y = 3, L = 6, R = 7, ZL = 8, ZR = 9 };

    static inline bool AutoDisplayAssign = false;  // forms give way to a button that is shown

    static bool IsShown();
    static void ShowButton(Graphics& g, Buttons button, float x, float y, int32_t scaleRatio);
    static void ShowFadeButton(Graphics& g, Buttons button, float x, float y, int32_t registerID, int32_t scaleRatio);
    static void ShowOnceButton(Graphics& g, Buttons button, float x, float y, std::string_view key, int32_t scaleRatio);
    static void ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, std::string_view key,
                                   int32_t scaleRatio);
    static void ReadOnceButtons();  // anew; at the first use they are read anyway
    static void SaveOnceButtons();
    static void UpdateOnceButtons();  // once a frame, before the forms are drawn
    static void ResetOnceButtons();

    static bool CheckKeyPulse(Buttons button);
    static bool CheckKeyState(Buttons button);
    static bool CheckKeyRepeat(Buttons button);
};

}  // namespace library
