// The base of every form of the game: it knows the game and its surfaces, asks questions, and answers the touch
// values of the settings.
#pragma once

#include <cstdint>
#include <string_view>

#include "framework/core/forms/vf_form_base.h"
#include "game/shared/macro.h"

namespace framework {
class FormManager;
}

namespace game {

class AppData;
class GamePad;
class GameView;
class SubForm;

class MyFormBase : public framework::VfFormBase, public Macro {
public:
    static constexpr std::string_view YES_NO = "はい\tいいえ";  // the buttons of a question
    static constexpr int32_t YES = 0, NO = 1, NO_ANSWER = -1;   // and its results

    explicit MyFormBase(framework::FormStyles formStyle) : VfFormBase(formStyle) {}
    MyFormBase(int32_t id, framework::FormStyles formStyle) : VfFormBase(id, formStyle) {}
    const char* ClassName() const override { return "MyFormBase"; }

    bool Init() override;
    bool Finish() override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    // A message, or a question whose buttons are `cmds` with tabs between them. Its result is the chosen button.
    using VfFormBase::Push;
    bool Push(std::string_view text, OnDialogResultDelegate onDialogResult = {});
    bool Push(std::string_view text, std::string_view cmds, OnDialogResultDelegate onDialogResult);
    bool Push(std::string_view text, std::string_view cmds, int32_t defaultSelect,
              OnDialogResultDelegate onDialogResult = {});
    SubForm* Sub() const;  // the last question; null: there is none

    static constexpr int32_t VOLUME_PER_LEVEL = 51;
    // Gives the two channels of sound the levels of the system save.
    static void ApplyVolumes();
    static bool HasSite();  // of the maker, to be opened in the browser

    using Macro::Check;
    using Macro::En;
    using Macro::Jp;

    // What it announces or decides is still to be done, so that the town cannot be saved below it.
    virtual bool IsUnfinished() const { return false; }

    // From Init on.
    AppData* apdat_ = nullptr;
    framework::FormManager* formMan_ = nullptr;
    GameView* view_ = nullptr;
    GamePad* pad_ = nullptr;
};

// What the developer's key opens on the play screen. It has nothing to show, and closes at once.
class DebugForm : public framework::VfFormBase {
public:
    DebugForm() : VfFormBase(framework::FormStyles::FullDialog) {}
    const char* ClassName() const override { return "DebugForm"; }
    bool Init() override { return Pop(); }
};

}  // namespace game
