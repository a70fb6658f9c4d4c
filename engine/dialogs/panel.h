// A box with a title, words, perhaps a field to type in, and buttons: where all of it lies and how it is
// drawn. Positions are in pixels of the art, each `scale` pixels wide on the screen.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/dialogs/gui.h"
#include "engine/dialogs/panel_art.h"
#include "engine/dialogs/text_field.h"

namespace engine {

struct PanelWords {
    std::string title, text;
    std::vector<std::string> buttons;
    float field_width = 0;  // 0 for none
};

struct PanelPlan {
    int scale = 1;
    GuiRect window, title, field;  // empty where there is none
    std::vector<std::string> lines;
    float first_line = 0;  // its top
    std::vector<GuiRect> buttons;
};

// As large as whole pixels allow, and smaller only when the words would not fit else.
PanelPlan PlanPanel(const PanelWords& words, int screen_width, int screen_height);

// Breaks words as Japanese is broken: no line begins with a closing mark or ends with an opening one, and
// Latin words stay whole where they can.
std::vector<std::string> BreakLines(std::string_view text, float width);

class Panel {
public:
    explicit Panel(Gpu& gpu) : art_(gpu) {}

    // `pressed` and `pointed_at` are buttons, −1 for none.
    void Draw(Gui& gui, const PanelPlan& plan, const PanelWords& words, int pressed, int pointed_at) const;
    // `composition` is what an input method still holds. Returns where the caret is, in pixels of the screen.
    GuiRect DrawField(Gui& gui, const PanelPlan& plan, const TextField& field, const std::string& composition,
                      bool shows_caret) const;
    void DrawNote(Gui& gui, std::string_view text, int screen_width, int screen_height, float opacity) const;

private:
    PanelArt art_;
};

// The place in the text that lies nearest to `x`.
std::size_t PlaceInField(const PanelPlan& plan, const TextField& field, float x);

}  // namespace engine
