// The developer's menu that tries a device's game service: its pages, ranks, scores and achievements.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "library/app/screens/library_form_base.h"

namespace library {

class DialogForm;
class Image;

class SocialForm : public LibraryFormBase {
public:
    static constexpr int32_t STATE_MAINSELECT = 0;
    static constexpr int32_t STATE_LEADERBOARD = 1;
    static constexpr int32_t STATE_ACHIEVEMENT = 2;
    static constexpr int32_t STATE_LEADERBOARD_RECV = 3;  // ranks are being loaded

    static constexpr int32_t MENU_SHOW_SCORES = 0;
    static constexpr int32_t MENU_LOAD_SCORES = 1;
    static constexpr int32_t MENU_SEND_SCORE = 2;
    static constexpr int32_t MENU_SHOW_ACHIEVEMENTS = 3;
    static constexpr int32_t MENU_LOAD_ACHIEVEMENTS = 4;
    static constexpr int32_t MENU_UNLOCK_ACHIEVEMENT = 5;
    static constexpr int32_t MENU_RESET_ACHIEVEMENT = 6;
    static constexpr int32_t MENU_MAX = 7;

    SocialForm() : LibraryFormBase(FORMID_SOCIAL) {}
    const char* ClassName() const override { return "SocialForm"; }
    std::string ToString() const override { return "SocialForm:" + std::to_string(state_); }

    void SetState(int32_t state);
    void ChangeState(int32_t state) { SetState(state); }
    static bool IsLogin();
    static std::shared_ptr<DialogForm> MakeInductionDialog();  // how to log in
    static bool IsEnabledMenu(int32_t menuIndex);
    std::optional<std::string> GetMenuStringID(int32_t menuIndex) const;  // what the service calls the chosen one
    // Centred; with the focus it is lighter and larger.
    static void DrawButtonImage(Graphics& g, Image* img, int32_t buttonX, int32_t buttonY, int32_t buttonW,
                                int32_t buttonH, bool focus);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;

private:
    void UpdateMenu();
    void ChooseByKeys();
    void Run(int32_t menuIndex);
    void SendScore() const;
    void LoadRanks();
    void ShowRanks(int32_t result);

    void DrawMenu(Graphics& g) const;
    void DrawMenuItem(Graphics& g, int32_t index, int32_t x, int32_t y) const;
    static void DrawArrow(Graphics& g, int32_t index, int32_t x, int32_t y, int32_t button, int32_t key);
    void DrawList(Graphics& g) const;

    int32_t state_ = -1;
    std::shared_ptr<DialogForm> dialogForm_;  // shows the ranks
    int32_t selectLDB_ = 0, selectACV_ = 0;   // the chosen board and achievement
};

}  // namespace library
