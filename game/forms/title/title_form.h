// The title: the logo above a street, and the menu that leads to the slots and the high scores.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "game/forms/parts/my_form_base.h"

namespace library {
class Offscreen;
}

namespace game {

class TitleStreet;

class TitleForm : public MyFormBase {
public:
    static constexpr Setting STATE_MENU{0, "STATE_MENU", framework::VfSoftLabel::SITE, framework::VfSoftLabel::SYURYOU};
    enum : int32_t { MENU_START, MENU_RANKING, MENU_END };

    TitleForm();
    ~TitleForm() override;
    const char* ClassName() const override { return "TitleForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    bool Finish() override;
    void OnUpdateSoftLabel(framework::SoftButton& softL, framework::SoftButton& softR,
                           framework::SoftButton& softM) override;
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    static void ContinueGame(int32_t slot);  // loads it, and a new play screen takes the place of all forms

private:
    static constexpr int32_t HIDE_MENU_WAIT = 150;  // updates without input

    void UpdateMenu();
    void UpdateHiddenMenu();
    void UpdateLoading();
    void OpenSlots();
    bool IsHorizontalMenu() const;
    int32_t GetUsableWidth() const;  // between the soft keys

    void DrawLogo(library::Graphics& g);
    void DrawMenu(library::Graphics& g);
    void DrawMenuEntry(library::Graphics& g, int32_t entry, int32_t x, int32_t y) const;
    void DrawLoadingBox(library::Graphics& g) const;
    void DrawDeveloperInfo(library::Graphics& g) const;

    std::unique_ptr<TitleStreet> street_;
    std::shared_ptr<library::Offscreen> offscreen_;  // of the street
    int32_t frame_ = 0;
    int32_t shineFrame_ = 0;  // of the logo
    int32_t select_ = MENU_START, page_ = 0;
    bool showMenu_ = false;
    int32_t hideMenuWait_ = 0;
    int32_t alphaMenu_ = 0;
    std::optional<int32_t> saveSlot_;  // that is about to be continued
    bool loadingShown_ = false;        // the player has been told so
};

}  // namespace game
