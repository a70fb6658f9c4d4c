// The library's own resource package: art that all screens share.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "library/media/resource_manager.h"

namespace library {

// Has no instances: the package, the switch and the addresses are static and shared by all
// callers. The named accessors pass their index to Get and hand out references that own nothing.
class Dedazive {
public:
    Dedazive() = delete;

    // A number among the pictures, not among the sprite sets: DrawTouchEffect gives it to
    // GetImage.
    static constexpr int32_t IMG_TOUCH_EFFECT = 25;
    static constexpr int32_t SCREEN_CURSOR_WINDOW = 0, SCREEN_CURSOR_FINGER = 1, SCREEN_CURSOR_DORAVURE = 2,
                             SCREEN_CURSOR_DORAVURE_PS4 = 3;

    // The position of a name is the number of its sprite set in the package: BUTTON_LANGUAGE is 0,
    // BALLOON 3, REVIEW 30. A name inserted in the middle shifts all that follow, so the package's
    // list would have to be renumbered with it.
    enum SebIndex : int32_t {
        BUTTON_LANGUAGE,
        CONNECTING_BG,
        CONNECTING_ANIM,
        BALLOON,
        BUTTON_CANCEL,
        RANKING,
        LINKED,
        UNLINKED,
        SAFEAREA_BG,
        IPHONEX,
        SCREEN_CURSOR,
        BUTTON_MIGRATION,
        DATA_TRANSFER,
        BUTTONS_SWITCH,
        WINDOW,
        PRIVACY_POLICY,
        CURRENCY_POLICY,
        AUTO_SAVE,
        DORAVURE,
        BUTTONS_PS4,
        EMOJI,
        NEW,
        STEAM_BG,
        BUTTON_GAMEPAD,
        SPLASH,
        BUTTON_KEYBOARD,
        BUTTON_REVIEW,
        RIGHT_CLICK,
        BUTTON_STORAGE_DELETE,
        BUTTONS_XBOX,
        REVIEW
    };

    // Null before it is loaded: then every sprite set is empty and every picture missing.
    static inline std::shared_ptr<ResourceManager> resource;
    // Gives a reference in either case, so callers can draw at once without asking whether the
    // package is there.
    static Seb& Get(SebIndex index);
    // Callers have to reckon with null here, unlike with Get.
    static Image* GetImage(int32_t index);

    static Seb& ButtonLanguage() { return Get(BUTTON_LANGUAGE); }
    static Seb& ConnectingBg() { return Get(CONNECTING_BG); }
    static Seb& ConnectingAnim() { return Get(CONNECTING_ANIM); }
    static Seb& Balloon() { return Get(BALLOON); }
    static Seb& ButtonCancel() { return Get(BUTTON_CANCEL); }
    static Seb& Ranking() { return Get(RANKING); }
    static Seb& Linked() { return Get(LINKED); }
    static Seb& Unlinked() { return Get(UNLINKED); }
    static Seb& SafeareaBg() { return Get(SAFEAREA_BG); }
    static Seb& IPhoneX() { return Get(IPHONEX); }
    static Seb& ScreenCursor() { return Get(SCREEN_CURSOR); }
    static Seb& ButtonMigration() { return Get(BUTTON_MIGRATION); }
    static Seb& DataTransfer() { return Get(DATA_TRANSFER); }
    static Seb& ButtonsSwitch() { return Get(BUTTONS_SWITCH); }
    static Seb& Window() { return Get(WINDOW); }
    static Seb& PrivacyPolicy() { return Get(PRIVACY_POLICY); }
    static Seb& CurrencyPolicy() { return Get(CURRENCY_POLICY); }
    static Seb& AutoSave() { return Get(AUTO_SAVE); }
    static Seb& Doravure() { return Get(DORAVURE); }
    static Seb& ButtonsPs4() { return Get(BUTTONS_PS4); }
    static Seb& Emoji() { return Get(EMOJI); }
    static Seb& NewText() { return Get(NEW); }
    static Seb& SteamBg() { return Get(STEAM_BG); }
    static Seb& ButtonGamePad() { return Get(BUTTON_GAMEPAD); }
    static Seb& Splash() { return Get(SPLASH); }
    static Seb& ButtonKeyboard() { return Get(BUTTON_KEYBOARD); }
    static Seb& ButtonReview() { return Get(BUTTON_REVIEW); }
    static Seb& RightClick() { return Get(RIGHT_CLICK); }
    static Seb& ButtonStorageDelete() { return Get(BUTTON_STORAGE_DELETE); }
    static Seb& ButtonsXbox() { return Get(BUTTONS_XBOX); }
    static Seb& Review() { return Get(REVIEW); }

    // Turns by 30 degrees every 100 ms; without a place, in the middle of the game's area.
    static void DrawConnectingAnim(Graphics& g, bool bg);
    // Both overloads advance one shared animation that follows the clock, so drawing it in two
    // places does not make it turn faster.
    static void DrawConnectingAnim(Graphics& g, int32_t x, int32_t y, bool bg);
    // Holds for all later calls of DrawAutoSaveAnim until it is set again; before the first call
    // the place is 0, 0.
    static void SetAutoSavePosition(int32_t x, int32_t y);
    // Turns by 30 degrees at each call, whatever the time between calls. With `scaling` both place
    // and size follow the scale of the screen.
    static void DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling);
    // Draws the button and adds its touch area in one call. `touchId` may be shared with
    // DrawCurrencyPolicy, as it is by default, because the two areas carry different values.
    static void DrawPrivacyPolicy(Graphics& g, int32_t x, int32_t y, int32_t anchor, int32_t touchId = 3);
    // What the law on payment services asks for; only where it applies.
    static void DrawCurrencyPolicy(Graphics& g, int32_t x, int32_t y, int32_t style, int32_t anchor,
                                   int32_t touchId = 3);
    // A button of the connected controller.
    static void DrawButtons(Graphics& g, int32_t x, int32_t y, int32_t buttonFrame, int32_t layer, bool autoKeyReverse,
                            bool force = false);
    // The animation repeats after 16 frames, so a running counter can be passed.
    static void DrawNewText(Graphics& g, float x, float y, int32_t frame, float scale);
    // `frame` counts from 0 towards `maxFrame`; once the effect has faded out the call draws
    // nothing.
    static void DrawTouchEffect(Graphics& g, float x, float y, int32_t frame, int32_t maxFrame);

    // Read at each DrawButtons; when false the form is left alone.
    static inline bool AutoCancelJoystick = true;  // the current form is told which button is shown
    // Has no slash at its end, since DrawPrivacyPolicy appends a path that begins with one.
    static inline std::string SiteAddress = "https://www.miyako.invalid";       // with the privacy policy
    // The same holds here for DrawCurrencyPolicy.
    static inline std::string PortalAddress = "https://portal.miyako.invalid";  // with the notices
};

}  // namespace library
