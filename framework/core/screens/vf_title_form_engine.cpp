/*
 * Runs what title screens have in common: the language and Steam buttons with their keys, the way
 * to the support screen, and what follows a change of language. PreDraw clears the flags of the
 * buttons, the draw operation called by the title form sets them again, and PostUpdate lets a
 * button's key work only while its flag is set. The callback given to the language button leads to
 * OnLanguageChanged, which chooses by setting and platform how the game restarts or ends.
 */
#include "framework/core/screens/vf_title_form_engine.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/service/language_form.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/screens/dialog_form.h"
#include "library/app/screens/gameover_form.h"
#include "library/app/platforms/steam_input_manager.h"
#include "library/app/forms/ui_component.h"
#include "library/app/platforms/xbox_manager.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/language/language.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::Graphics;
using library::Language;
using Platforms = Config::Platforms;

void VfTitleFormEngine::PreInit() { library::UIComponent::RemoveKeepComponents(); }

void VfTitleFormEngine::PostFinish() {
    // Applied when the title ends: where there is a keyboard, the shared default of the pads
    // becomes keyboard mode, except in the editor.
    if (Canvas::GetInstance().HasKeyboard() && !Config::NEXA_EDITOR) VfGamePad::defaultKeyMode = KeyModes::Keyboard;
}

bool VfTitleFormEngine::OnTouchEvent(const library::TouchEvent& event) { return LanguageForm::OnTouchButton(event); }

// Whoever has keys opens with them what others touch.
void VfTitleFormEngine::PostUpdate() {
    Canvas& canvas = Canvas::GetInstance();
    constexpr Platforms PLATFORM = Config::Platform();
    constexpr int32_t SUPPORT_BUTTON = 8, SUPPORT_FRAMES = 100;
    const auto asks_for_support = [&] { return canvas.GetJoystickHoldDown(SUPPORT_BUTTON, SUPPORT_FRAMES); };
    // The flag comes from the last drawing, so the key does nothing where no language button was
    // shown.
    if (isShownLanguageButton_ && canvas.CheckKeyPulse(Canvas::KEY_ZR)) {
        FormManager::GetInstance().Push(std::make_shared<LanguageForm>());
    }
    // On PS4 holding the button for 100 frames is enough; on the Switch it also takes a debug
    // build, where a key does as well.
    if (PLATFORM == Platforms::PS4 && asks_for_support()) VfSpFormEngine::Show();
    if (PLATFORM == Platforms::NSwitch && Config::DEBUG &&
        (canvas.CheckKeyPulse(Canvas::KEY_SOFT3) || asks_for_support())) {
        VfSpFormEngine::Show();
    }
    // The same key opens the support screen on the Switch, but this flag is raised on x86 only, so
    // the two uses do not collide.
    if (isShownSteamButton_ && canvas.CheckKeyPulse(Canvas::KEY_SOFT3)) library::SteamInputManager::ShowBindingPanel();
}

// --- What the player sees -----------------------------------------------------------------------------------

bool VfTitleFormEngine::PreDraw(Graphics& /*g*/) {
    isShownLanguageButton_ = isShownSteamButton_ = false;
    return true;
}

void VfTitleFormEngine::PostDraw(Graphics& g) {
    if (ShowGamerTag) library::XboxManager::DrawGamerTag(g);
}

void VfTitleFormEngine::DrawLanguageButtonIfNeeded(Graphics& g, int32_t offsetX, int32_t offsetY, int32_t anchor) {
    constexpr int32_t MARGIN = 20;
    const VfGameView& view = VfGameView::GetInstance();
    // The middle bit wins over the far one, and without either the near margin holds. A length of
    // 240 gives 120, 220 or 20.
    const auto place = [anchor](int32_t length, int32_t middle, int32_t far) {
        return (anchor & middle) != 0 ? length / 2 : (anchor & far) != 0 ? length - MARGIN : MARGIN;
    };
    const int32_t x = place(view.GetGameWidth(), Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT);
    const int32_t y = place(view.GetGameHeight(), Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM);
    g.PushOrigin(0, 0, false);
    // Pops the origin on every way out, including the early return below for platforms other than
    // x86.
    const library::ScopeExit end([&] { g.PopOrigin(); });
    if (Language::IsLanguageSwitch()) {
        // The callback holds the engine weakly, so it does not keep it alive and does nothing once
        // it is gone. During the call the locked pointer keeps the engine, even when
        // OnLanguageChanged removes all forms.
        const std::weak_ptr<FormEngine> self = weak_from_this();
        LanguageForm::DrawButton(g, offsetX + x, offsetY + y, [self] {
            if (const auto engine = std::static_pointer_cast<VfTitleFormEngine>(self.lock())) {
                engine->OnLanguageChanged();
            }
        });
        isShownLanguageButton_ = true;
    }
    // The Steam buttons have fixed places, whatever the anchor and offsets, and appear even if the
    // language cannot be switched.
    if (Config::Platform() != Platforms::x86) return;
    const auto add_touch = [](Graphics& target, int32_t id, int32_t left, int32_t top, int32_t w, int32_t h,
                              int32_t value, library::TouchOption::Ptr option) {
        return VfGameView::AddTouch(target, id, left, top, w, h, value, std::move(option));
    };
    library::SteamInputManager::DrawButton(g, MARGIN, MARGIN, VfGameView::ID_DLGCMD, add_touch);
    library::SteamInputManager::DrawKeyboardButton(g, MARGIN + 1, 51, VfGameView::ID_DLGCMD, add_touch);
    isShownSteamButton_ = true;
}

void VfTitleFormEngine::DrawSubtitlesIfNeeded(Graphics& g, int32_t x, int32_t y) {
    const std::string& code = Language::GetLanguageCode();
    // The prefix covers regional codes such as en-GB, and an empty code draws nothing.
    if (Language::Japanese() || code.empty() || code.starts_with("en")) return;
    constexpr int32_t NARROWEST = 80;
    g.PushFont(9);
    // Measured after PushFont, because the width depends on the font. A title 60 wide is raised to
    // 80, so the bar is 82 wide and begins at x - 41, one unit beyond each side.
    const int32_t width = std::max(g.StringWidth(Config::APPLI_TITLE), NARROWEST);
    g.FillRect(static_cast<float>(x - width / 2 - 1), static_cast<float>(y) - 0.5F, static_cast<float>(width + 2), 10,
               Graphics::GetColorOfRGB(0, 0, 0, 96));
    g.DrawString(Config::APPLI_TITLE, static_cast<float>(x), static_cast<float>(y), Graphics::ANCHOR_CENTER,
                 Graphics::WHITE);
    g.PopFont();
}

// --- Another language ---------------------------------------------------------------------------------------

void VfTitleFormEngine::OnLanguageChanged() {
    constexpr const char *TITLE = "ﾒｯｾｰｼﾞ", *TEXT = "ゲームを終了します";
    FormManager& forms = FormManager::GetInstance();
    // AllowReboot is asked first and so overrides the choice by platform.
    if (AllowReboot) {
        VelmoEngine::GetInstance().Reboot();
    } else if (Config::Platform() == Platforms::NSwitch || Config::Platform() == Platforms::PS4) {
        forms.Push(std::make_shared<library::GameoverForm>());
    } else if (Config::Platform() == Platforms::iOS) {
        // The forms must go before the dialog is pushed, or it would be removed with them.
        forms.RemoveAllForms();
        forms.Push(std::make_shared<library::DialogForm>(library::Dialog::DIALOG_INFO, Language::LT(TITLE),
                                                         Language::LT(TEXT)));
    } else {
        library::Dialog dialog(library::Dialog::DIALOG_INFO, TITLE);
        dialog.SetText(TEXT);
        // The game ends only when the dialog calls back, whatever value it passes: first the forms
        // go, then the application.
        dialog.Show([](int32_t) {
            FormManager::GetInstance().RemoveAllForms();
            VelmoEngine::App().Terminate();
        });
    }
}

}  // namespace framework
