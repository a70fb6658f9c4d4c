// The small menu over a used slot. Its result is what the player has chosen and confirmed, or −1.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/forms/parts/my_form_base.h"

namespace game {

class MenuComponent;

class MenuForm : public MyFormBase {
public:
    static constexpr Setting TYPE_SAVE_MENU{0, "TYPE_SAVE_MENU", framework::VfSoftLabel::NONE,
                                            framework::VfSoftLabel::MODORU};
    enum : int32_t { RESULT_CONTINUE, RESULT_NEW_GAME, RESULT_DELETE };

    explicit MenuForm(std::string newGameQuestion);
    const char* ClassName() const override { return "MenuForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;

    void SetMenuPosition(const library::PointF& pos);  // in the view

private:
    void Confirm(const std::string& question, int32_t result);

    const std::string newGameQuestion_;
    std::shared_ptr<MenuComponent> menu_;
};

}  // namespace game
