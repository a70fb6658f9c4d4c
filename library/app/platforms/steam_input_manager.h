// The small buttons that the PC build shows on the screen, and the shop's way to a controller, which this
// platform does not have: no controller is ever connected.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "library/app/input/joystick.h"
#include "library/app/touch/touch_option.h"

namespace library {

class Graphics;
class Image;
class Seb;
class TouchComponent;

// A button or stick of the controller by its name.
class SteamButton {
public:
    constexpr explicit SteamButton(std::string_view name) : name_(name) {}
    std::string_view Name() const { return name_; }
    float X() const { return x_; }
    float Y() const { return y_; }
    bool State() const { return state_; }  // held
    explicit operator bool() const { return state_; }
    bool Pulse() { return std::exchange(pulse_, false); }  // newly pressed; true only once
    void SetPulse(bool pulse) { pulse_ = pulse; }
    void Update();
    std::shared_ptr<Image> GetImage() const { return nullptr; }
    bool Check() const { return false; }
    // Turns a white picture dark, for a light background. One with colours stays.
    static void CreateVisibility(Image& img);

private:
    std::string_view name_;
    float x_ = 0, y_ = 0;
    bool state_ = false, pulse_ = false;
};
class SteamInputManager {
public:
    SteamInputManager() = delete;

    // Adds a touch area to the caller's view.
    using AddTouchDelegate = std::function<TouchComponent*(Graphics& g, int32_t id, int32_t x, int32_t y, int32_t w,
                                                           int32_t h, int32_t value, TouchOption::Ptr opt)>;

    // These show the controller's keys, the keyboard's keys and the shop's page for a review, which is offered
    // until it was opened once.
    static void DrawButton(Graphics& g, int32_t x, int32_t y, int32_t id, const AddTouchDelegate& method);
    static void DrawKeyboardButton(Graphics& g, int32_t x, int32_t y, int32_t id, const AddTouchDelegate& method);

    static constexpr std::string_view PREF_STEAM_REVIEW = "@STEAM_THANKS";  // 1: it was opened

    using Button = SteamButton;
    struct Buttons {
        static constinit inline Button Up{"Up"}, Down{"Down"}, Left{"Left"}, Right{"Right"}, SoftL{"L"}, SoftR{"R"},
            TriggerL{"TriggerL"}, TriggerR{"TriggerR"}, Start{"Start"}, Option{"Option"}, Select{"A"}, Back{"B"},
            X{"X"}, Y{"Y"}, StickL{"StickL"}, StickR{"StickR"};
    };

    static constexpr bool HasController() { return false; }
    static void ShowBindingPanel() {}

    static inline std::string HelpAddress = "https://www.miyako.invalid";  // with the map of the keys
    static inline std::string ShopAddress = "https://shop.miyako.invalid";

    static void ReadReviewAgain() { steamThanksState_ = -1; }  // the preference has changed

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static constexpr bool IsSteamDeck() { return false; }
    static void Update() {}
    static void Vibrator(int64_t /*ms*/) {}
    static void StartVibration() {}
    static void StopVibration() {}
    static void Dipose() {}
    static std::shared_ptr<Image> GetDPadImage() { return nullptr; }
    static std::shared_ptr<Image> GetMouseButtonImage(int32_t button);
    static void DrawReviewButton(Graphics& g, int32_t x, int32_t y, float scale, int32_t anchor, int32_t id,
                                 const AddTouchDelegate& method, Joystick::Buttons button = Joystick::None);
    static void DrawReviewButton(Graphics& g, int32_t x, int32_t y, int32_t anchor, int32_t id,
                                 const AddTouchDelegate& method, Joystick::Buttons button = Joystick::None) {
        DrawReviewButton(g, x, y, 1, anchor, id, method, button);
    }

private:
    static void DrawSeb(Graphics& g, Seb& seb, float x, float y, float scale, int32_t id, int32_t value);
    static void WatchPress(int32_t type);
    static void OpenReview();

    static inline int32_t steamThanksState_ = -1;  // of the preference; −1: not read yet
    static inline int64_t downButtonTime_ = 0;     // when a button was pressed
};

}  // namespace library
