// The soft keys, with the marks that lead the player into the menu.
#pragma once

#include <cstdint>
#include <string_view>

#include "framework/ui/view/vf_game_pad.h"
#include "game/shared/touch_guide.h"

namespace game {

class GamePad : public framework::VfGamePad {
public:
    GamePad();
    static GamePad& GetInstance() { return static_cast<GamePad&>(VfGamePad::GetInstance()); }
    const char* ClassName() const override { return "GamePad"; }

    static bool IsNew();       // something in the menu is
    static bool IsGuide();     // the finger points into the menu
    static bool IsGameMain();  // the play screen is on top, and the player only watches

    using VfGamePad::Draw;
    void Draw(library::Graphics& g, const library::Rect& rect) override;
    void DrawBackground(library::Graphics& g, const library::Rect& rect) override;
    uint32_t GetLabelColor(std::string_view label) const override;

private:
    void PointAtKey(library::Graphics& g, const library::Rect& key, const TouchGuide::Hand& beside) const;
};

}  // namespace game
