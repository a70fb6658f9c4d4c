// The engine of title screens: the language button and what follows from it, and a line with the application's name
// for those who cannot read the logo. The title form calls the Draw… operations.
#pragma once

#include <cstdint>

#include "framework/core/forms/form_engine.h"

namespace framework {

class VfTitleFormEngine : public FormEngine {
public:
    bool AllowReboot = false;  // in another language the game starts anew by itself, else the player starts it
    bool ShowGamerTag = true;  // of a console's player

    // In the corner or the middle that the anchor says.
    void DrawLanguageButtonIfNeeded(library::Graphics& g, int32_t anchor) {
        DrawLanguageButtonIfNeeded(g, 0, 0, anchor);
    }
    void DrawLanguageButtonIfNeeded(library::Graphics& g, int32_t offsetX, int32_t offsetY, int32_t anchor);
    void DrawSubtitlesIfNeeded(library::Graphics& g, int32_t x, int32_t y);  // centred on x
    void OnLanguageChanged();                                                // the player has chosen another one

    void PreInit() override;
    void PostUpdate() override;
    bool PreDraw(library::Graphics& g) override;
    void PostDraw(library::Graphics& g) override;
    void PostFinish() override;
    bool OnTouchEvent(const library::TouchEvent& event) override;

private:
    bool isShownLanguageButton_ = false;  // in this frame
    bool isShownSteamButton_ = false;     // the buttons of the PC, too
};

}  // namespace framework
