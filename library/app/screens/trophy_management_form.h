// The developer's list of all trophies, to unlock and lock them.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "library/app/screens/library_form_base.h"

namespace library {

class TrophyManagementForm : public LibraryFormBase {
public:
    TrophyManagementForm() : LibraryFormBase(FORMID_TROPHY_MANAGER) {}
    const char* ClassName() const override { return "TrophyManagementForm"; }

    void Log(std::string text);  // shows it for 20 frames

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool OnTouchEvent(const TouchEvent& event) override;

private:
    // They follow the trophies.
    enum Actions : int32_t { ALL_UNLOCK, ALL_RESET, THANKS_RESET, ACTIONS };

    int32_t GetTrophyCount() const { return static_cast<int32_t>(trophyList_.size()); }
    void Choose(int32_t entry);
    void Switch(const std::string& id);
    void ResetThanks();
    void DrawText(Graphics& g, int32_t entry, std::string_view text, int32_t x, int32_t y) const;
    void DrawAction(Graphics& g, int32_t action, std::string_view text, int32_t x, int32_t y) const;
    void DrawTrophy(Graphics& g, int32_t index, int32_t x, int32_t y, int32_t width) const;

    std::vector<std::string> trophyList_;  // their ids
    std::string log_;
    int32_t logTime_ = 0;  // frames that it is shown
};

}  // namespace library
