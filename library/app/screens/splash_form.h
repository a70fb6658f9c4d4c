// A first form that says that the system gets ready, looks at the saves and then hands over to the next one.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "library/app/screens/library_form_base.h"
#include "library/io/system/jthread.h"

namespace library {

class DialogForm;

class SplashForm : public LibraryFormBase {
public:
    static constexpr int32_t STATE_SPLASHWAIT = 0;  // the first one
    static constexpr int32_t STATE_FADEIN = 1;
    static constexpr int32_t STATE_CHECKBROKEN = 2;
    static constexpr int32_t STATE_TROPHYINIT = 3;
    static constexpr int32_t STATE_CHECKSPACE = 4;
    static constexpr int32_t STATE_CHECKSPACE_C = 5;
    static constexpr int32_t STATE_RESTART = 6;  // asks whether broken saves may go
    static constexpr int32_t STATE_RESTORE = 7;
    static constexpr int32_t STATE_AUTOSAVE = 8;  // tells of the automatic saves
    static constexpr int32_t STATE_READY = 9;     // hands over
    static constexpr int32_t STATE_EXITGAME = 10;
    static constexpr int32_t STATE_ARCADESPLASH = 11;
    static constexpr int32_t STATE_CLOUDLOAD = 12;
    static constexpr int32_t STATE_CLOUDWAIT = 13;
    static constexpr int32_t STATE_RESUMECHECK = 14;  // another device may have saved meanwhile

    enum VELMO_PS4_RATING : int32_t { NORMAL, vsMONSTER, vsHUMAN, vsWARS };

    SplashForm() : LibraryFormBase(FORMID_SPLASH) {}
    const char* ClassName() const override { return "SplashForm"; }
    std::string ToString() const override { return "SplashForm:" + std::to_string(state_); }

    void SetState(int32_t state);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void SetNextForm(std::shared_ptr<FormBase> form) { nextForm_ = std::move(form); }
    void ChangeState(int32_t state) { SetState(state); }
    void StartCloudCheck();                 // on a worker; leads to STATE_RESUMECHECK
    void SetTrophyData(int32_t trophyMax);  // −1: no trophies, in a developer's build
    void SetVelmoRating(int32_t /*pattern*/) {}
    void SetReserveSaveSize(int32_t /*reserveSize*/) {}

private:
    void Act();
    void CheckBroken();
    void Restart();
    void ExitGame();
    void HandOver();
    void CheckResume();
    void Ask(int32_t type, std::string_view message);
    void Show(std::shared_ptr<DialogForm> dialog);
    std::optional<int32_t> TakeAnswer();
    static void DrawReady(Graphics& g, const SizeF& view);

    int32_t state_ = -1;
    int32_t frame_ = 0;  // updates in this state
    std::shared_ptr<FormBase> nextForm_;
    std::shared_ptr<DialogForm> dialogForm_;  // that it waits for
    bool trophySkip_ = false;
    std::atomic<bool> tagChange_ = false;     // another device has saved
    JThread th_;                              // finds that out
    std::optional<bool> saveAutoTextLayout_;  // as it was before
};

}  // namespace library
