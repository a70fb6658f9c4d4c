// What the host's boxes are made of: lacquer, gold, brocade and paper, in pieces that fit any size.
#pragma once

#include <array>
#include <cstddef>

#include "engine/dialogs/gui.h"

namespace engine {

enum class PanelPiece : std::size_t {
    Window,
    TitleBar,  // 24 high
    Plaque,    // for the title, on its bar
    Field,     // holds the text that is being entered
    RedButton,
    RedButtonDown,
    PaperButton,
    PaperButtonDown,
    Scroll,  // 36 high
    Finger,  // points at a button; 20 x 13
    Count
};

class PanelArt {
public:
    explicit PanelArt(Gpu& gpu);
    ~PanelArt();
    PanelArt(const PanelArt&) = delete;
    PanelArt& operator=(const PanelArt&) = delete;

    // `area` in pixels of the art, each of which is `scale` wide on the screen.
    void Draw(Gui& gui, PanelPiece piece, GuiRect area, int scale, uint32_t argb = 0xFFFFFFFF) const;

private:
    Gpu& gpu_;
    TextureId texture_ = 0;
    float texture_width_ = 0, texture_height_ = 0;
    std::array<GuiRect, static_cast<std::size_t>(PanelPiece::Count)> places_;  // on the texture, from its top
};

}  // namespace engine
