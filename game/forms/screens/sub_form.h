// Every pop-up, list, notice, menu and talk of the game is a sub-screen: a dialog on the form stack. This is the frame
// that they share. The screens themselves derive from Screen (shared/screen.h), a file each, and are made by the
// functions of openers.h or, where the rules raise them, by those of game/state/screens.h:
//
//     Push(screens::MakeCharaInfo(walker));
//     Push(SubForm::Make(SubForm::TYPE_SAVE));
//
// A screen hands its answer back in `result_`, which stays −1 when the player went back.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/forms/parts/my_form_base.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/screen_type.h"
#include "game/shared/touch_guide.h"
#include "library/types/geometry/point.h"

namespace game {

class EventMessageData;
class TalkData;

// What an event page is about; it chooses the picture, the people in it and the jingle.
enum class EventKind : int32_t { Happy, Unhappy, Special, Immigrant, Invite, Departure, Gyoji, Prize, Shikigami };

class SubForm : public MyFormBase {
public:
    using enum ScreenType;
    using Ptr = std::shared_ptr<SubForm>;

    static constexpr int32_t RESULT_DONE = 1;  // something was done: the screens that led here close too

    // --- Ready-made screens. `arg` has tabs between the texts for "<0>", "<1>" … -------------------------------

    static Ptr Make(ScreenType type);  // an ArgumentError for a type that needs to be told what it is about

    // `buttons` has tabs between the captions; without any there is "了解". The result is the index of the chosen one.
    static Ptr MakeDialog(const std::string& text, const std::string& buttons = "", int32_t defaultSelect = 0);
    static Ptr MakeTalk(int32_t charaId, const std::string& text, const std::string& arg = "");
    static Ptr MakeTalkForm(int32_t charaId, std::vector<std::string> textList, const std::string& arg);
    static Ptr MakeTalkForm(const TalkData& talk, const std::string& arg);
    static Ptr MakeEvent(EventKind kind, const std::string& text);
    static Ptr MakeEvent(const EventMessageData& message, const std::string& arg);  // null: it has no pages
    static Ptr MakeNews(int32_t biwaId, const std::string& arg);

    // --- The stack ----------------------------------------------------------------------------------------------

    static SubForm* Find(ScreenType type);  // the topmost that has not been closed; null: there is none
    static bool IsOnTop(ScreenType type);

    ScreenType Type() const { return static_cast<ScreenType>(type_.Value()); }
    bool IsMenu() const;
    bool IsUnfinished() const override;  // unless one can go back from it

    // --- The steps of a form ------------------------------------------------------------------------------------

    const char* ClassName() const override { return "SubForm"; }
    bool Init() final;
    bool Update() final;
    void Draw(library::Graphics& g) final;
    bool Finish() final;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

protected:
    explicit SubForm(ScreenType type);

    // --- What a screen does. For soft keys that change it also overrides OnUpdateSoftLabel ----------------------

    virtual void OnInit() {}
    virtual void OnUpdate() {}
    virtual void OnBack() { Pop(); }  // the back key, unless OnUpdate has closed or covered the screen
    virtual void OnDraw(library::Graphics& /*g*/) {}
    virtual void OnFinish() {}
    virtual library::Point GetWindowShift() const { return {0, 0}; }

    // What both keys and touches move.
    int32_t select_ = 0, select2_ = 0;  // cursors
    int32_t scrollValue_ = 0;           // the first visible row
    int32_t page_ = 0, tab_ = 0, focus_ = 0;

    int32_t frame_ = 0;                           // counted before each OnUpdate; a screen with stages sets it back
    std::optional<TouchGuide::Hand> touchGuide_;  // OnDraw shows a new player where to touch

private:
    int32_t* FindTouchValue(int32_t type);
    library::Point GetWindowOffset() const;
};

}  // namespace game
